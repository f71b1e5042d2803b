/*
 * Plays music and sounds by their event paths and applies the player's mute choices. An AudioTheme
 * wraps one sound of the device, and the first one made loads the definitions, so that the device
 * knows the events before a sound is created. AudioManager switches between the intro and the pair
 * of background and main theme, and it mutes by starting a snapshot instead of stopping what
 * plays. Clips from PlaySound can be reached by path until they are stopped or OnUpdate finds that
 * they have ended.
 */
#include "game/services/AudioManager.h"

#include <utility>

#include "engine/draw/DataFiles.h"
#include "game/foundation/logging/Logs.h"
#include "game/foundation/storage/StoredPreferences.h"

using Engine::SoundState;
using Engine::SoundStop;

namespace {

const Engine::Path SoundFolder = "/usr/share/sounds/freedesktop/stereo";
const Engine::Path MusicFolder = "/usr/share/games/singularity/music";

Engine::Audio& TheAudio() { return Game::Current().Platform().audio; }

// Tells the device what assets/sounds/ says of each event and each mix. Once a game.
struct SoundFiles {
  SoundFiles() { Engine::EachDataElement("sounds", Define); }

  // None is silence: the game is played without its music, too.
  static Engine::Path FileOf(const Engine::DataElement& sound) {
    // A file is taken without a look at the disk, a track only if it exists: "bell" gives bell.oga
    // in the sound folder, a missing track gives an empty path.
    if (sound.Has("file")) return SoundFolder / (sound.Text("file") + ".oga");
    const Engine::Path track = MusicFolder / (sound.Text("track") + ".ogg");
    return std::filesystem::exists(track) ? track : Engine::Path();
  }

  static void Define(const Engine::DataElement& element) {
    if (element.Name() == "sound") {
      Engine::SoundEvent event;
      event.file = FileOf(element);
      if (element.Has("group")) event.group = element.Text("group");
      // Only the exact text "true" makes a sound loop.
      event.loops = element.Text("loops") == "true";
      event.volume = element.Number("volume", 1);
      TheAudio().Define(element.Text("event"), std::move(event));
    } else if (element.Name() == "mix") {
      Engine::SoundMix mix;
      for (const Engine::DataElement& group : element.Children())
        mix.Set(group.Text("name"), group.Number("volume", 1));
      TheAudio().DefineMix(element.Text("event"), std::move(mix));
    } else {
      element.Complain("neither a sound nor a mix");
    }
  }
};

}  // namespace

AudioTheme::AudioTheme(std::string_view name) : _themeName(name) {
  Single<SoundFiles>();
  _themeEv = TheAudio().Create(name);
}

void AudioTheme::Start() {
  if (IsValid()) _themeEv->Start();
}
void AudioTheme::Stop(SoundStop how) {
  if (IsValid()) _themeEv->Stop(how);
}
void AudioTheme::Pause(bool paused) {
  if (IsValid()) _themeEv->Pause(paused);
}
void AudioTheme::SetParamValue(std::string_view name, float value) {
  if (IsValid()) _themeEv->SetParameter(name, value);
}
float AudioTheme::GetParamValue(std::string_view name) const { return IsValid() ? _themeEv->Parameter(name) : 0; }
void AudioTheme::SetVolume(float volume) {
  if (IsValid()) _themeEv->SetVolume(volume);
}
// A theme without a sound counts as stopped, so OnUpdate also drops clips that never got one.
SoundState AudioTheme::GetState() const { return IsValid() ? _themeEv->State() : SoundState::Stopped; }

namespace {

// Returns whether it is muted now.
bool Switch(Property<bool>& activated, AudioTheme& cut) {
  // What was on is muted now: if activated is true, it becomes false, the cut starts and the
  // result is true.
  const bool isMuted = activated.Value();
  activated.SetValue(!isMuted);
  isMuted ? cut.Start() : cut.Stop(SoundStop::FadeOut);
  return isMuted;
}

}  // namespace

COMPONENT(AudioManager)

AudioManager& AudioManager::Instance() {
  AudioManager* manager = SceneSingle<AudioManager>::Get();
  return manager ? *manager : *Object::New("AudioManager")->Add<AudioManager>();
}

void AudioManager::OnCreated() {
  // A second manager leaves here, before it can change the settings or start any music.
  if (!SceneSingle<AudioManager>::Register(this, Wins::First)) return Object()->DestroyNow();
  Object()->KeepAcrossScenes();
  // Both properties begin as true, so one change mutes and writes the same setting back. This
  // comes before the intro theme, so that muted music isn't heard first.
  if (SettingsPlayerPrefs::MuteMusicSettings.Value()) ChangeMusicState();
  if (SettingsPlayerPrefs::MuteSoundsSettings.Value()) ChangeSoundsState();

  const auto isMain = [](const std::string& scene) { return scene == "Main"; };
  Engine::Scenes& scenes = Game::Current().Scenes();
  if (scenes.IsLoaded("Main")) return StartIntroTheme();
  // Without First(), a later load of Main would bring the intro back in place of the main theme.
  scenes.Loaded() | Where(isMain) | First() | Subscribe(Lifetime(), [this] { StartIntroTheme(); });
}

// Sounds that have ended are let go.
void AudioManager::OnUpdate() {
  for (auto clip = _audioClips.begin(); clip != _audioClips.end();) {
    // The iterator moves on before its entry may be removed. Remove gets a copy of the path,
    // because the key goes away with the entry.
    const auto& [path, sound] = *clip++;
    if (sound->GetState() == SoundState::Stopped) _audioClips.Remove(std::string(path));
  }
}

void AudioManager::StartIntroTheme() {
  if (_introTheme.GetState() == SoundState::Playing) return;
  _introTheme.Start();
  // Background and main theme play as a pair, for which _currentTheme points to the background
  // alone. Before the first theme it is null, and nothing has to fade.
  if (_currentTheme == &_backgroundTheme) {
    _backgroundTheme.Stop(SoundStop::FadeOut);
    _mainTheme.Stop(SoundStop::FadeOut);
  }
  _currentTheme = &_introTheme;
}

void AudioManager::StartMainTheme() {
  if (_backgroundTheme.GetState() == SoundState::Playing) return;
  _backgroundTheme.Start();
  _mainTheme.Start();
  if (_currentTheme == &_introTheme) _introTheme.Stop(SoundStop::FadeOut);
  _currentTheme = &_backgroundTheme;
}

void AudioManager::SetCurrentThemeParamValue(std::string_view param, float value) {
  if (!_currentTheme) return Logs::Audio.Warning().Write("Current theme is null");
  _currentTheme->SetParamValue(param, value);
  if (_currentTheme == &_backgroundTheme) _mainTheme.SetParamValue(param, value);
}

void AudioManager::SetLobbyMusicMode(bool lower) {
  // The exchange stores the new mode and returns the old one, so repeating a mode doesn't start or
  // stop the snapshot again.
  if (lower == std::exchange(_lobbyMusicIsLower, lower)) return;
  lower ? _lowerLobbySnap.Start() : _lowerLobbySnap.Stop(SoundStop::FadeOut);
}

void AudioManager::ChangeMusicState() {
  SettingsPlayerPrefs::SetMuteMusicSettings(Switch(_musicActivated, _cutMusicSnap));
}
void AudioManager::ChangeSoundsState() {
  SettingsPlayerPrefs::SetMuteSoundsSettings(Switch(_soundsActivated, _cutSFXSnap));
}

void AudioManager::MuteOrUnmuteGame() {
  // Both are read first, since ChangeMusicState alters a value that the second condition needs.
  // With music on and sounds off, only the music changes and both end up off; with both off, both
  // change and come on.
  const bool music = _musicActivated.Value();
  const bool sounds = _soundsActivated.Value();
  if (music || !sounds) ChangeMusicState();
  if (sounds || !music) ChangeSoundsState();
}

void AudioManager::PlayOneShot(std::string_view path) { AudioTheme(path).Start(); }

void AudioManager::PlayOneShot(std::string path, float delay) {
  // The routine goes on after this call has returned, so it keeps its own copy of the path.
  Start([this, path = std::move(path), delay]() -> Routine {
    co_await Seconds(delay);
    PlayOneShot(path);
  });
}

Ptr<KeepLoadedAudioClip> AudioManager::PlaySound(const std::string& path) {
  auto clip = Make<KeepLoadedAudioClip>(path);
  // There is one entry for a path: a second clip takes the place of the first, which SetSoundParam
  // and StopSound then no longer reach.
  _audioClips.Set(path, clip);
  return clip;
}

void AudioManager::SetSoundParam(std::string_view path, std::string_view param, float value) {
  if (const auto* clip = _audioClips.Find(path)) (*clip)->SetParamValue(param, value);
}

// Stop must come before Release, which gives up the sound. A caller that still holds the clip from
// PlaySound can go on using it, but its calls do nothing. An unknown path is ignored.
void AudioManager::StopSound(std::string_view path, SoundStop how) {
  const auto* clip = _audioClips.Find(path);
  if (!clip) return;
  (*clip)->Stop(how);
  (*clip)->Release();
  _audioClips.Remove(path);
}

Ptr<KeepLoadedAudioClip> AudioManager::PlaySoundWithoutSaveWithParam(std::string_view path, std::string_view param,
                                                                     int value) {
  auto clip = Make<KeepLoadedAudioClip>(path);
  clip->SetParamValue(param, static_cast<float>(value));
  // The constructor has already started the clip; this starts it from the beginning again, now
  // with the parameter set.
  clip->Start();
  return clip;
}
