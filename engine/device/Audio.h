#pragma once

#include <memory>
#include <string>
#include <string_view>

#include "engine/base/Files.h"
#include "engine/base/OrderedMap.h"

namespace Engine {

// What sounds when an event is played. Events and mixes are known by their paths, like "event:/Feedbacks/wrong".
struct SoundEvent {
  Path file;
  std::string group = "effects";  // what a mix can lower together
  float volume = 1;
  bool loops = false;
  float fadeOut = 0.5f;  // seconds
};

// While a mix is started, each group that it names sounds by that factor.
using SoundMix = OrderedMap<std::string, float>;

enum class SoundState { Playing, Paused, Stopping, Stopped };
enum class SoundStop { FadeOut, AtOnce };

// One playable instance of an event or a mix. An event that nobody holds any more plays to its end; a mix ends.
class Sound {
 public:
  virtual ~Sound() = default;

  virtual void Start() = 0;  // from the beginning, also when it plays
  virtual void Stop(SoundStop how) = 0;
  virtual void Pause(bool paused) = 0;
  virtual void SetVolume(float volume) = 0;
  virtual SoundState State() const = 0;

  // Named values that go with the sound. The last one set is given back, 0 before that.
  void SetParameter(std::string_view name, float value);
  float Parameter(std::string_view name) const;

 private:
  OrderedMap<std::string, float> _parameters;
};

class Audio {
 public:
  virtual ~Audio() = default;

  void Define(const std::string& path, SoundEvent event);
  void DefineMix(const std::string& path, SoundMix mix);

  // Not started. A path that nobody defined gives a sound that is never heard.
  virtual std::shared_ptr<Sound> Create(std::string_view path) = 0;
  void PlayOnce(std::string_view path) { Create(path)->Start(); }
  // Silence while the app is in the background.
  virtual void PauseAll(bool paused) = 0;

 protected:
  const SoundEvent* FindEvent(std::string_view path) const;
  const SoundMix* FindMix(std::string_view path) const;

 private:
  OrderedMap<std::string, SoundEvent> _events;
  OrderedMap<std::string, SoundMix> _mixes;
};

// Plays Ogg Vorbis, WAV and MP3 files on this machine's speakers; a SilentAudio where there are none.
std::unique_ptr<Audio> OpenAudio();

// Never heard, but counted. Whatever loops plays until it is stopped; anything else has ended as soon as it began.
class SilentAudio : public Audio {
 public:
  SilentAudio();
  std::shared_ptr<Sound> Create(std::string_view path) override;
  void PauseAll(bool) override {}

  int Started(std::string_view path) const;  // how often
  bool IsPlaying(std::string_view path) const;

 private:
  struct Played;
  class SilentSound;
  std::shared_ptr<OrderedMap<std::string, Played>> _played;
};

}  // namespace Engine
