/*
 * Starts and stops the theme of the game and sets the lobby music mode to match;
 * _vizThemeIsRunning makes a repeated start do nothing until StopVizTheme clears it.
 */
#include "game/fleet/viz/VizAudioManager.h"

COMPONENT(VizAudioManager)

void VizAudioManager::PlayVizTheme() {
  if (std::exchange(_vizThemeIsRunning, true)) return;
  AudioManager::Instance().SetLobbyMusicMode(true);
  AudioManager::Instance().PlaySound(_vizTheme);
}

void VizAudioManager::StopVizTheme(bool restartLobbyMusic) {
  AudioManager::Instance().SetLobbyMusicMode(!restartLobbyMusic);
  AudioManager::Instance().StopSound(_vizTheme, Engine::SoundStop::FadeOut);
  _vizThemeIsRunning = false;
}
