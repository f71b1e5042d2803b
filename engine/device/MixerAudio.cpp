/*
 * Plays sounds and music with SDL_mixer. Create looks a path up and gives a sound that plays a
 * file or a mix that changes the volume of groups while it is started; an unknown path is left to
 * SilentAudio. The sounds share one Mixer, which keeps the loaded chunks, the state of each
 * channel and the running mixes. An EventSound remembers its channel and a number, and checks by
 * them that the channel is still its own before it touches it.
 */
#include <SDL.h>
#include <SDL_mixer.h>

#include <algorithm>
#include <cstdint>
#include <vector>

#include "engine/base/Geometry.h"
#include "engine/base/Log.h"
#include "engine/base/Text.h"
#include "engine/device/Audio.h"
#include "engine/device/OggStream.h"

namespace Engine {
namespace {

constexpr int Channels = 64;
constexpr std::uintmax_t LongestKeptFile = 512 * 1024;  // bytes; a longer one is read while it plays

// A file that can't be measured counts as short, so a missing one goes to Load, which logs it.
// Exactly 524288 bytes is still short.
bool IsLong(const Path& file) {
  std::error_code missing;
  const std::uintmax_t size = std::filesystem::file_size(file, missing);
  return !missing && size > LongestKeptFile;
}

// The open device. It stays open as long as a sound is held.
class Mixer {
 public:
  // What a channel plays; the number tells a sound whether the channel is still its own.
  struct Voice {
    std::uint64_t number = 0;
    std::string group;
    float volume = 1;
    bool paused = false;
  };

  Mixer() : _voices(Channels), _silence(Mix_QuickLoad_RAW(_zeros, sizeof _zeros)) { Mix_AllocateChannels(Channels); }
  ~Mixer() {
    // Comes first: no channel may still play a chunk that is freed, and halting also ends the
    // effects, which deletes their streams.
    Mix_HaltChannel(-1);
    for (const auto& [file, chunk] : _chunks) Mix_FreeChunk(chunk);
    Mix_FreeChunk(_silence);
    Mix_CloseAudio();
  }
  Mixer(const Mixer&) = delete;
  Mixer& operator=(const Mixer&) = delete;

  // The channel it plays on; -1 when all are taken or the file can't be played.
  int Play(const SoundEvent& event, float volume) {
    const int channel = IsLong(event.file) ? PlayStreamed(event) : PlayKept(event);
    if (channel < 0) return -1;
    _voices[channel] = {++_lastNumber, event.group, event.volume * volume, false};
    ApplyVolume(channel);
    // A sound started during PauseAll waits. Its own `paused` stays false, so the end of the
    // common pause lets it run.
    if (_paused) Mix_Pause(channel);
    return channel;
  }
  std::uint64_t NumberOn(int channel) const { return _voices[channel].number; }

  void SetVolume(int channel, float volume) {
    _voices[channel].volume = volume;
    ApplyVolume(channel);
  }
  // Two pauses overlap, the sound's own and that of PauseAll, and a channel runs only when neither
  // holds. A sound released during PauseAll just notes it and runs on later.
  void Pause(int channel, bool paused) {
    _voices[channel].paused = paused;
    if (paused) Mix_Pause(channel);
    if (!paused && !_paused) Mix_Resume(channel);
  }
  bool IsPaused(int channel) const { return _voices[channel].paused; }
  void PauseAll(bool paused) {
    _paused = paused;
    for (int channel = 0; channel < Channels; ++channel) {
      paused || _voices[channel].paused ? Mix_Pause(channel) : Mix_Resume(channel);
    }
  }

  void Begin(const SoundMix& mix) {
    // Keeps the address, not a copy: the mix must stay in place until End, which finds it by that
    // address.
    _mixes.push_back(&mix);
    ApplyVolumes();
  }
  void End(const SoundMix& mix) {
    std::erase(_mixes, &mix);
    ApplyVolumes();
  }

 private:
  int PlayKept(const SoundEvent& event) {
    Mix_Chunk* chunk = event.file.empty() ? _silence : Load(event.file);
    return chunk ? Mix_PlayChannel(-1, chunk, event.loops ? -1 : 0) : -1;
  }

  // The mixer streams one piece only, and themes overlap. So a channel plays silence, and the stream writes over it.
  int PlayStreamed(const SoundEvent& event) {
    auto stream = OggStream::Open(event.file, event.loops);
    if (!stream) return PlayKept(event);
    // The silence repeats without end, and the time limit stops it: a stream of 90 seconds gets
    // 90000 milliseconds, one that loops has no limit.
    const int channel = Mix_PlayChannelTimed(-1, _silence, -1, event.loops ? -1 : stream->Milliseconds());
    if (channel < 0) return -1;
    Mix_Volume(channel, 0);  // until it has its own
    // SDL_mixer calls the first function on the audio thread for each piece, the second once the
    // channel is done. After release() it is the second that frees the stream.
    Mix_RegisterEffect(
        channel, [](int, void* samples, int bytes, void* from) { static_cast<OggStream*>(from)->Read(samples, bytes); },
        [](int, void* over) { delete static_cast<OggStream*>(over); }, stream.release());
    return channel;
  }

  Mix_Chunk* Load(const Path& file) {
    if (Mix_Chunk** kept = _chunks.Find(file.string())) return *kept;
    Mix_Chunk* chunk = Mix_LoadWAV(file.c_str());
    if (!chunk) LogError(Format("{0} can't be played: {1}", file.string(), Mix_GetError()));
    // A failure is kept too, as null, so that a broken file is tried and logged only once.
    _chunks.Set(file.string(), chunk);
    return chunk;
  }

  void ApplyVolumes() {
    for (int channel = 0; channel < Channels; ++channel) ApplyVolume(channel);
  }
  // Multiplies in the factor of each running mix that names the group. A volume of 0.8 under two
  // mixes of 0.5 gives 0.2, which is 25 of SDL's 128 steps, the fraction cut off.
  void ApplyVolume(int channel) {
    float volume = _voices[channel].volume;
    for (const SoundMix* mix : _mixes) {
      if (const float* factor = mix->Find(_voices[channel].group)) volume *= *factor;
    }
    Mix_Volume(channel, static_cast<int>(Clamp01(volume) * MIX_MAX_VOLUME));
  }

  OrderedMap<std::string, Mix_Chunk*> _chunks;
  std::vector<Voice> _voices;
  // The chunk _silence points into these bytes without copying them, so they are declared before
  // it and have to live as long.
  Uint8 _zeros[6 * 4096] = {};
  Mix_Chunk* _silence;
  std::vector<const SoundMix*> _mixes;
  std::uint64_t _lastNumber = 0;
  bool _paused = false;
};

class EventSound : public Sound {
 public:
  EventSound(std::shared_ptr<Mixer> mixer, SoundEvent event) : _mixer(std::move(mixer)), _event(std::move(event)) {}

  void Start() override {
    Stop(SoundStop::AtOnce);
    _channel = _mixer->Play(_event, _volume);
    _number = _channel < 0 ? 0 : _mixer->NumberOn(_channel);
  }
  void Stop(SoundStop how) override {
    if (!IsMine()) return;
    const int fade = how == SoundStop::FadeOut ? static_cast<int>(_event.fadeOut * 1000) : 0;
    // A channel that is silent anyway would never begin to fade, and play on.
    const bool heard = Mix_Volume(_channel, -1) > 0 && !_mixer->IsPaused(_channel);
    fade > 0 && heard ? Mix_FadeOutChannel(_channel, fade) : Mix_HaltChannel(_channel);
  }
  void Pause(bool paused) override {
    if (IsMine()) _mixer->Pause(_channel, paused);
  }
  void SetVolume(float volume) override {
    _volume = volume;
    if (IsMine()) _mixer->SetVolume(_channel, _event.volume * volume);
  }
  SoundState State() const override {
    if (!IsMine()) return SoundState::Stopped;
    if (Mix_FadingChannel(_channel) == MIX_FADING_OUT) return SoundState::Stopping;
    return _mixer->IsPaused(_channel) ? SoundState::Paused : SoundState::Playing;
  }

 private:
  // Suppose this sound got channel 3 with number 7 and ended, and another now plays there with
  // number 8: the numbers differ, so nothing here touches it. Mix_Playing also holds for a paused
  // channel.
  bool IsMine() const { return _channel >= 0 && _mixer->NumberOn(_channel) == _number && Mix_Playing(_channel); }

  std::shared_ptr<Mixer> _mixer;
  SoundEvent _event;
  float _volume = 1;
  int _channel = -1;
  std::uint64_t _number = 0;
};

// Starting it twice is starting it once.
class MixSound : public Sound {
 public:
  MixSound(std::shared_ptr<Mixer> mixer, SoundMix mix) : _mixer(std::move(mixer)), _mix(std::move(mix)) {}
  // The mixer holds the address of _mix, which has to be taken out before it goes.
  ~MixSound() override { Stop(SoundStop::AtOnce); }

  void Start() override {
    if (!_started) _mixer->Begin(_mix);
    _started = true;
  }
  void Stop(SoundStop) override {
    if (_started) _mixer->End(_mix);
    _started = false;
  }
  void Pause(bool) override {}
  void SetVolume(float) override {}
  SoundState State() const override { return _started ? SoundState::Playing : SoundState::Stopped; }

 private:
  std::shared_ptr<Mixer> _mixer;
  SoundMix _mix;
  bool _started = false;
};

class MixerAudio : public Audio {
 public:
  MixerAudio() : _mixer(std::make_shared<Mixer>()) {}

  std::shared_ptr<Sound> Create(std::string_view path) override {
    if (const SoundMix* mix = FindMix(path)) return std::make_shared<MixSound>(_mixer, *mix);
    const SoundEvent* event = FindEvent(path);
    if (event) return std::make_shared<EventSound>(_mixer, *event);
    return _unknown.Create(path);
  }
  void PauseAll(bool paused) override { _mixer->PauseAll(paused); }

 private:
  std::shared_ptr<Mixer> _mixer;
  SilentAudio _unknown;
};

}  // namespace

// Without an audio device the program goes on in silence. Mixer expects the device to be open and
// closes it at its end, so it is made only after success.
std::unique_ptr<Audio> OpenAudio() {
  if (Mix_OpenAudio(44100, MIX_DEFAULT_FORMAT, 2, 1024) != 0) return std::make_unique<SilentAudio>();
  return std::make_unique<MixerAudio>();
}

}  // namespace Engine
