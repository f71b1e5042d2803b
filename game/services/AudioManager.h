#pragma once

#include <memory>
#include <string>
#include <string_view>

#include "engine/device/Audio.h"
#include "game/foundation/Engine.h"
#include "game/services/SoundConstants.h"

class VizAudioManager;

// One playable instance of a sound.
class AudioTheme {
 public:
  explicit AudioTheme(std::string_view name);

  const std::string& ThemeName() const { return _themeName; }

  void Start();  // from the beginning
  void Stop(Engine::SoundStop how);
  void Pause(bool paused);
  void SetParamValue(std::string_view name, float value);
  float GetParamValue(std::string_view name) const;
  void SetVolume(float volume);
  Engine::SoundState GetState() const;
  // It plays to its end, but this theme has no say in it any more.
  void Release() { _themeEv.reset(); }
  bool IsValid() const { return _themeEv != nullptr; }

 private:
  std::string _themeName;
  std::shared_ptr<Engine::Sound> _themeEv;
};

// One that begins to play at once.
class KeepLoadedAudioClip : public AudioTheme {
 public:
  explicit KeepLoadedAudioClip(std::string_view name) : AudioTheme(name) { Start(); }
};

// All music and sound of the game: AudioManager::Instance().PlayOneShot(SoundConstants::Confirm). A path that
// assets/sounds/ doesn't know is silent.
class AudioManager : public Component {
 public:
  enum class MiniGamePlaying { None = 0, SlotCockpit = 1, TcWheel = 2, Viz = 3 };

  // The one that a scene has brought, else one of its own.
  static AudioManager& Instance();

  void StartIntroTheme();                                     // before the login
  void StartMainTheme();                                      // after it
  AudioTheme* CurrentTheme() const { return _currentTheme; }  // null before the first
  // Of the music that plays now.
  void SetCurrentThemeParamValue(std::string_view param, float value);
  // While a feature plays its own music.
  void SetLobbyMusicMode(bool lower);

  // The player's choices hold in the next run, too.
  const ReadOnlyProperty<bool>& MusicActivated() const { return _musicActivated; }
  const ReadOnlyProperty<bool>& SoundsActivated() const { return _soundsActivated; }
  void ChangeMusicState();
  void ChangeSoundsState();
  void MuteOrUnmuteGame();  // off when anything is on

  void PlayOneShot(std::string_view path);
  void PlayOneShot(std::string path, float delay);  // in seconds of the game, on the next frame at the earliest
  void PlayErrorSound() { PlayOneShot(SoundConstants::Wrong); }

  // A sound that can be changed and stopped by its path while it plays.
  Ptr<KeepLoadedAudioClip> PlaySound(const std::string& path);
  void SetSoundParam(std::string_view path, std::string_view param, float value);
  void StopSound(std::string_view path, Engine::SoundStop how);
  // Only the caller can change this one.
  static Ptr<KeepLoadedAudioClip> PlaySoundWithoutSaveWithParam(std::string_view path, std::string_view param,
                                                                int value);

  MiniGamePlaying CurrentMiniGamePlayed() const { return _currentMiniGamePlayed; }
  void SetCurrentMiniGamePlayed(MiniGamePlaying game) { _currentMiniGamePlayed = game; }
  // That of the maintenance game while it runs, so that others can stop its music.
  const Ref<::VizAudioManager>& VizAudioManager() const { return _vizAudioManager; }
  void SetVizAudioManager(Ref<::VizAudioManager> manager) { _vizAudioManager = std::move(manager); }

  FIELDS(AudioManager, Component)

 protected:
  void OnCreated() override;

 private:
  void OnUpdate() override;

  AudioTheme _introTheme{"event:/Musiques/mainTheme"};
  AudioTheme _backgroundTheme{"event:/Ambiances/main"};
  AudioTheme _mainTheme{"event:/Musiques/Lobby"};
  AudioTheme* _currentTheme = nullptr;  // the intro or the background
  AudioTheme _cutMusicSnap{"snapshot:/cutMusiques"};
  AudioTheme _cutSFXSnap{"snapshot:/cutSFX"};
  AudioTheme _lowerLobbySnap{"snapshot:/openFlight"};
  OrderedMap<std::string, Ptr<KeepLoadedAudioClip>> _audioClips;  // those that play, by their paths
  Property<bool> _musicActivated{true};
  Property<bool> _soundsActivated{true};
  bool _lobbyMusicIsLower = false;
  MiniGamePlaying _currentMiniGamePlayed = MiniGamePlaying::None;
  Ref<::VizAudioManager> _vizAudioManager;
};
