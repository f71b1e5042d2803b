/*
 * Plays the music and effects of the game through the one AudioManager, so that the pieces of the
 * course need not know any event paths. Only the theme has state here, since it runs until it is
 * stopped.
 */
#pragma once

#include <string>

#include "game/services/AudioManager.h"

class VizAudioManager : public Component {
 public:
  void PlayVizTheme();
  void StopVizTheme(bool restartLobbyMusic);
  void PlayCollisionSound() const { AudioManager::Instance().PlayOneShot(_collisionSound); }
  /* The box's value goes along as a parameter, so one event serves every multiplier. */
  void PlayRewardSound(int value) const { AudioManager::PlaySoundWithoutSaveWithParam(_rewardSound, "reward", value); }
  void PlayCollectSound() const { AudioManager::Instance().PlayOneShot(_collectSoundPath); }
  void PlayEndGameSound() const { AudioManager::Instance().PlayOneShot(_finalSound); }

  FIELDS(VizAudioManager, Component, _vizTheme, _collisionSound, _rewardSound, _collectSoundPath, _finalSound)

 private:
  std::string _vizTheme = "event:/Musiques/mainTenance_game";
  std::string _collisionSound = "event:/Specials/maintenance_game_collisions";
  std::string _rewardSound = "event:/Specials/maintenance_game_reward";
  std::string _collectSoundPath = "event:/Specials/maintenance_game_ticket";
  std::string _finalSound = "event:/Specials/FW_win";
  bool _vizThemeIsRunning = false;
};
