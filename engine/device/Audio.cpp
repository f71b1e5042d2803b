/*
 * Keeps the definitions of events and mixes by path, and implements the audio that only counts.
 * SilentAudio shares one table of counts with the sounds it creates: they write to it when they
 * start and stop, and Started and IsPlaying read it. A path has no entry until a sound of it is
 * started.
 */
#include "engine/device/Audio.h"

namespace Engine {

void Sound::SetParameter(std::string_view name, float value) { _parameters.Set(std::string(name), value); }

float Sound::Parameter(std::string_view name) const {
  const float* value = _parameters.Find(name);
  return value ? *value : 0;
}

void Audio::Define(const std::string& path, SoundEvent event) { _events.Set(path, std::move(event)); }
void Audio::DefineMix(const std::string& path, SoundMix mix) { _mixes.Set(path, std::move(mix)); }
const SoundEvent* Audio::FindEvent(std::string_view path) const { return _events.Find(path); }
const SoundMix* Audio::FindMix(std::string_view path) const { return _mixes.Find(path); }

struct SilentAudio::Played {
  int started = 0;
  int playing = 0;
};

class SilentAudio::SilentSound : public Sound {
 public:
  // Shares ownership of the table, so a sound may outlive the audio that made it.
  SilentSound(std::shared_ptr<OrderedMap<std::string, Played>> played, std::string path, bool goesOn)
      : _played(std::move(played)), _path(std::move(path)), _goesOn(goesOn) {}

  void Start() override {
    // Takes back the earlier start first, so a restart counts twice as started but once as
    // playing.
    Stop(SoundStop::AtOnce);
    ++(*_played)[_path].started;
    if (!_goesOn) return;
    ++(*_played)[_path].playing;
    _state = SoundState::Playing;
  }
  void Stop(SoundStop) override {
    // A paused sound still counts as playing. Checking the state keeps a second Stop from lowering
    // the count again.
    if (_state != SoundState::Stopped) --(*_played)[_path].playing;
    _state = SoundState::Stopped;
  }
  void Pause(bool paused) override {
    if (_state != SoundState::Stopped) _state = paused ? SoundState::Paused : SoundState::Playing;
  }
  void SetVolume(float) override {}
  SoundState State() const override { return _state; }

 private:
  std::shared_ptr<OrderedMap<std::string, Played>> _played;
  std::string _path;
  bool _goesOn;
  SoundState _state = SoundState::Stopped;
};

SilentAudio::SilentAudio() : _played(std::make_shared<OrderedMap<std::string, Played>>()) {}

std::shared_ptr<Sound> SilentAudio::Create(std::string_view path) {
  const SoundEvent* event = FindEvent(path);
  // A mix has no end of its own, so it goes on like a looping event. An undefined path doesn't,
  // but its starts are counted.
  const bool goesOn = (event && event->loops) || FindMix(path);
  return std::make_shared<SilentSound>(_played, std::string(path), goesOn);
}

int SilentAudio::Started(std::string_view path) const {
  const Played* played = _played->Find(path);
  return played ? played->started : 0;
}

bool SilentAudio::IsPlaying(std::string_view path) const {
  const Played* played = _played->Find(path);
  return played && played->playing > 0;
}

}  // namespace Engine
