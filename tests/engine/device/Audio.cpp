#include "engine/device/Audio.h"

#include <gtest/gtest.h>

#include <chrono>
#include <cstdlib>
#include <thread>

#include "tests/engine/device/ExpectedErrors.h"

using namespace Engine;

constexpr const char* Bell = "/usr/share/sounds/freedesktop/stereo/bell.oga";

TEST(SilentAudio, CountsWhatWouldBeHeard) {
  SilentAudio audio;
  audio.Define("event:/music", {.loops = true});
  const auto music = audio.Create("event:/music");
  EXPECT_EQ(audio.Started("event:/music"), 0);
  music->Start();
  music->Start();
  audio.PlayOnce("event:/never defined");
  EXPECT_EQ(audio.Started("event:/music"), 2);
  EXPECT_TRUE(audio.IsPlaying("event:/music"));
  EXPECT_EQ(audio.Started("event:/never defined"), 1);
  EXPECT_FALSE(audio.IsPlaying("event:/never defined"));
  music->Stop(SoundStop::FadeOut);
  EXPECT_FALSE(audio.IsPlaying("event:/music"));
}

// Speakers that nobody hears: SDL has them on every machine.
struct MixerAudioTest : testing::Test {
  static std::unique_ptr<Audio> OpenOn(const char* driver) {
    setenv("SDL_AUDIODRIVER", driver, 1);
    auto audio = OpenAudio();
    unsetenv("SDL_AUDIODRIVER");
    return audio;
  }
};

TEST_F(MixerAudioTest, PlaysEventsAsInstances) {
  const auto audio = OpenOn("dummy");
  audio->Define("event:/music", {.file = Bell, .loops = true, .fadeOut = 0.05f});
  audio->DefineMix("snapshot:/cut", {{"effects", 0.f}});
  const auto one = audio->Create("event:/music");
  const auto other = audio->Create("event:/music");
  const auto unheard = audio->Create("event:/music");
  const auto mix = audio->Create("snapshot:/cut");
  EXPECT_EQ(one->State(), SoundState::Stopped);
  one->Start();
  other->Start();
  unheard->Start();
  mix->Start();
  EXPECT_EQ(one->State(), SoundState::Playing);
  EXPECT_EQ(mix->State(), SoundState::Playing);
  other->Pause(true);
  audio->PauseAll(true);
  audio->PauseAll(false);
  EXPECT_EQ(other->State(), SoundState::Paused);
  other->Stop(SoundStop::FadeOut);
  EXPECT_EQ(other->State(), SoundState::Stopped);
  unheard->Stop(SoundStop::FadeOut);
  EXPECT_EQ(unheard->State(), SoundState::Stopped);
  mix->Stop(SoundStop::FadeOut);
  one->Stop(SoundStop::FadeOut);
  EXPECT_EQ(one->State(), SoundState::Stopping);
  for (int i = 0; i < 200 && one->State() != SoundState::Stopped; ++i) {
    std::this_thread::sleep_for(std::chrono::milliseconds(10));
  }
  EXPECT_EQ(one->State(), SoundState::Stopped);
}

TEST_F(MixerAudioTest, StaysSilentWithoutSpeakersOrFile) {
  const auto none = OpenOn("no such driver");
  none->Define("event:/bell", {.file = Bell});
  none->PlayOnce("event:/bell");

  const auto audio = OpenOn("dummy");
  ExpectedErrors errors;
  audio->Define("event:/lost", {.file = "lost.ogg"});
  audio->PlayOnce("event:/lost");
  audio->PlayOnce("event:/lost");
  audio->PlayOnce("event:/unknown");
  EXPECT_EQ(errors.texts.size(), 1u);
}
