/*
 * Checks the silent audio, which just counts, and the mixer behind OpenAudio, which runs on SDL's
 * test drivers. Environment variables choose the driver, so they have to be set before the audio
 * is opened. The dummy driver serves for states and timing, while the disk driver records samples
 * whose loudness can be measured. The sound files come from the system and must be installed
 * there.
 */
#include "engine/device/Audio.h"

#include <SDL.h>
#include <gtest/gtest.h>

#include <chrono>
#include <cstdlib>
#include <thread>

#include "engine/device/OggStream.h"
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
  // Counts calls of Start, not instances: one instance was started twice.
  EXPECT_EQ(audio.Started("event:/music"), 2);
  EXPECT_TRUE(audio.IsPlaying("event:/music"));
  // An event that was never defined is counted too, but a single play doesn't leave it playing.
  EXPECT_EQ(audio.Started("event:/never defined"), 1);
  EXPECT_FALSE(audio.IsPlaying("event:/never defined"));
  music->Stop(SoundStop::FadeOut);
  EXPECT_FALSE(audio.IsPlaying("event:/music"));
}

// Speakers that nobody hears: SDL has them on every machine.
struct MixerAudioTest : testing::Test {
  static std::unique_ptr<Audio> OpenOn(const char* driver) {
    SDL_QuitSubSystem(SDL_INIT_AUDIO);  // it would keep the driver of the test before
    // SDL reads this when its audio starts. It's removed after opening so that it can't decide the
    // driver for later code.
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
  // Paused by itself, this instance must stay paused when PauseAll(false) resumes the rest.
  other->Pause(true);
  audio->PauseAll(true);
  audio->PauseAll(false);
  EXPECT_EQ(other->State(), SoundState::Paused);
  // A paused sound can't play out its fade, so it stops at once.
  other->Stop(SoundStop::FadeOut);
  EXPECT_EQ(other->State(), SoundState::Stopped);
  // The order counts here: while the mix is on, this fade-out ends at once. After the mix has
  // stopped, the same call leaves the first instance in Stopping.
  unheard->Stop(SoundStop::FadeOut);
  EXPECT_EQ(unheard->State(), SoundState::Stopped);
  mix->Stop(SoundStop::FadeOut);
  one->Stop(SoundStop::FadeOut);
  EXPECT_EQ(one->State(), SoundState::Stopping);
  // Waits up to 200 * 10 ms = 2 seconds for a fade of 0.05 seconds.
  for (int i = 0; i < 200 && one->State() != SoundState::Stopped; ++i) {
    std::this_thread::sleep_for(std::chrono::milliseconds(10));
  }
  EXPECT_EQ(one->State(), SoundState::Stopped);
}

TEST_F(MixerAudioTest, StaysSilentWithoutSpeakersOrFile) {
  // An unknown driver must still give an object that takes calls.
  const auto none = OpenOn("no such driver");
  none->Define("event:/bell", {.file = Bell});
  none->PlayOnce("event:/bell");

  const auto audio = OpenOn("dummy");
  ExpectedErrors errors;
  audio->Define("event:/lost", {.file = "lost.ogg"});
  audio->PlayOnce("event:/lost");
  audio->PlayOnce("event:/lost");
  audio->PlayOnce("event:/unknown");
  // Three plays that can't be heard add up to one error, so playing the lost file again doesn't
  // report it again.
  EXPECT_EQ(errors.texts.size(), 1u);
}

TEST_F(MixerAudioTest, AStreamThatLoopsIsHeardBeyondItsEnd) {
  const auto audio = OpenOn("dummy");
  const auto isHeardInFifthSecond = [](bool loops) {
    const auto stream = OggStream::Open(Bell, loops);
    std::vector<std::int16_t> second;
    for (int i = 0; i < 5; ++i) {
      // Cleared before each read, so a stream that has ended leaves silence rather than the second
      // before. After five rounds the buffer holds the fifth second, by which time the bell is
      // over unless it loops.
      second.assign(2 * 44100, 0);
      stream->Read(second.data(), static_cast<int>(second.size() * sizeof second[0]));
    }
    return std::ranges::max(second) > 100;
  };
  EXPECT_TRUE(isHeardInFifthSecond(true));
  EXPECT_FALSE(isHeardInFifthSecond(false));
  EXPECT_FALSE(OggStream::Open("README.md", false));
}

// SDL's "disk" speakers write what would be heard into a file.
TEST_F(MixerAudioTest, LongFilesPlaySideBySideAndAMixSilencesTheirGroup) {
  const auto loudest = [](const SoundMix& mix) {
    const TemporaryFolder folder;
    setenv("SDL_DISKAUDIOFILE", (folder / "heard").c_str(), 1);
    // A delay of one millisecond per buffer lets the driver write much faster than the sound would
    // play.
    setenv("SDL_DISKAUDIODELAY", "1", 1);
    {
      const auto audio = OpenOn("disk");
      audio->Define("event:/theme", {.file = "/usr/share/games/singularity/music/Nebula.ogg", .group = "music"});
      audio->DefineMix("snapshot:/mix", mix);
      // The mix stands first so that it's in force before the themes start.
      const std::shared_ptr<Sound> sounds[] = {audio->Create("snapshot:/mix"), audio->Create("event:/theme"),
                                               audio->Create("event:/theme")};
      for (const auto& sound : sounds) sound->Start();
      // Four bytes per frame: two channels of 16 bits. The wait adds this to the file's present
      // size, since the driver may already have written silence.
      constexpr std::uintmax_t fiveSeconds = 5 * 44100 * 4;
      const std::uintmax_t enough = std::filesystem::file_size(folder / "heard") + fiveSeconds;
      while (std::filesystem::file_size(folder / "heard") < enough) {
        std::this_thread::sleep_for(std::chrono::milliseconds(10));
      }
      for (const auto& sound : sounds) EXPECT_EQ(sound->State(), SoundState::Playing);
      audio->PauseAll(true);  // the mix ends before the themes
    }
    // Read after the block has closed the audio, so that nothing is still being written.
    const std::string heard = *ReadFile(folder / "heard");
    return std::ranges::max(std::span(reinterpret_cast<const std::int16_t*>(heard.data()), heard.size() / 2));
  };
  EXPECT_GT(loudest({{"effects", 0.f}}), 500);
  // Exactly 0: not one sample may slip through before the mix takes hold. The line above shows
  // that a mix for another group leaves the themes audible.
  EXPECT_EQ(loudest({{"music", 0.f}}), 0);
}
