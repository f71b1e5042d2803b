/*
 * Checks how the audio manager starts, replaces, mutes and tunes sounds, with the test game's
 * audio recording what plays and how often a path was started. The fixture defines looping events
 * first, and the tests then reach the manager through its singleton. A mute shows in two places
 * that have to agree: the manager's observable values and the cut snapshots that play while a
 * channel is off. The last test leaves the manager aside and compares the sound table with the
 * files on disk.
 */
#include <gtest/gtest.h>

#include "engine/draw/DataFiles.h"
#include "game/foundation/storage/StoredPreferences.h"
#include "game/services/AudioManager.h"
#include "tests/support/GameTest.h"

namespace {

constexpr const char* Intro = "event:/Musiques/mainTheme";
constexpr const char* Ambience = "event:/Ambiances/main";
constexpr const char* Lobby = "event:/Musiques/Lobby";
constexpr const char* CutMusic = "snapshot:/cutMusiques";
constexpr const char* CutSounds = "snapshot:/cutSFX";

// A game whose music would be heard.
class Sounds : public testing::Test {
 protected:
  Sounds() {
    // These events loop, so they play on until something stops them. A theme found silent was
    // therefore stopped and did not simply run out.
    for (const char* path : {Intro, Ambience, Lobby, "event:/engine"}) game.Audio().Define(path, {.loops = true});
  }
  bool Plays(std::string_view path) { return game.Audio().IsPlaying(path); }

  GameTest game;
};

TEST_F(Sounds, ThemesFollowTheLogin) {
  AudioManager& audio = AudioManager::Instance();
  audio.StartIntroTheme();
  // A repeated start must leave the running theme alone. Had it been restarted, the start count
  // below would be 2.
  audio.StartIntroTheme();
  EXPECT_TRUE(Plays(Intro));
  EXPECT_EQ(game.Audio().Started(Intro), 1);

  audio.StartMainTheme();
  audio.StartMainTheme();
  EXPECT_FALSE(Plays(Intro));
  EXPECT_TRUE(Plays(Ambience) && Plays(Lobby));
  EXPECT_EQ(game.Audio().Started(Ambience), 1);

  audio.StartIntroTheme();
  EXPECT_TRUE(Plays(Intro));
  EXPECT_FALSE(Plays(Ambience) || Plays(Lobby));
}

TEST_F(Sounds, AThemeThatIsStartedAgainNeverStopsItself) {
  AudioManager& audio = AudioManager::Instance();
  audio.StartIntroTheme();
  // The next start finds a theme that is current but paused. It has to come out playing, not be
  // stopped as if it were the theme to replace.
  audio.CurrentTheme()->Pause(true);
  audio.StartIntroTheme();
  EXPECT_TRUE(Plays(Intro));
  audio.StartMainTheme();
  audio.CurrentTheme()->Pause(true);
  audio.StartMainTheme();
  EXPECT_TRUE(Plays(Ambience) && Plays(Lobby));
}

TEST_F(Sounds, OneSwitchForBothTurnsOffFirst) {
  AudioManager& audio = AudioManager::Instance();
  // This makes the two channels differ: music on, sounds off. The common switch must then turn
  // both off; flipping each by itself would give music off and sounds on.
  audio.ChangeSoundsState();
  audio.MuteOrUnmuteGame();
  EXPECT_FALSE(audio.MusicActivated().Value() || audio.SoundsActivated().Value());
  EXPECT_TRUE(Plays(CutMusic) && Plays(CutSounds));
  audio.MuteOrUnmuteGame();
  EXPECT_TRUE(audio.MusicActivated().Value() && audio.SoundsActivated().Value());
  EXPECT_FALSE(Plays(CutMusic) || Plays(CutSounds));
}

TEST_F(Sounds, StayOffInTheNextRun) {
  // Written before the test first asks for the manager, so it stands for a value saved by an
  // earlier run.
  SettingsPlayerPrefs::MuteMusicSettings.SetValue(true);
  AudioManager& audio = AudioManager::Instance();
  EXPECT_FALSE(audio.MusicActivated().Value());
  EXPECT_TRUE(audio.SoundsActivated().Value());
  EXPECT_TRUE(Plays(CutMusic));
  EXPECT_TRUE(SettingsPlayerPrefs::MuteMusicSettings.Value());

  std::string told;
  // The listener reads the manager's value during the event, so the manager must have changed it
  // before telling anyone. A single "on" also shows that one change is told once.
  SettingsPlayerPrefs::OnEnableMusicChanged().Add([&] { told += audio.MusicActivated().Value() ? "on" : "off"; });
  audio.ChangeMusicState();
  EXPECT_EQ(told, "on");
  EXPECT_FALSE(SettingsPlayerPrefs::MuteMusicSettings.Value());
}

TEST_F(Sounds, AreKeptByTheirPathUntilTheyEnd) {
  AudioManager& audio = AudioManager::Instance();
  const auto first = audio.PlaySound("event:/engine");
  const auto second = audio.PlaySound("event:/engine");
  // Both sounds share one path, and the parameter reaches the one started last: second gets 2
  // while first stays at 0.
  audio.SetSoundParam("event:/engine", "speed", 2);
  EXPECT_EQ(first->GetParamValue("speed"), 0);
  EXPECT_EQ(second->GetParamValue("speed"), 2);

  second->Stop(Engine::SoundStop::AtOnce);
  // The manager needs this frame to notice that the sound has ended and let go of it. The 3 set
  // afterwards then no longer reaches it.
  game.Frames(1);
  audio.SetSoundParam("event:/engine", "speed", 3);
  EXPECT_EQ(second->GetParamValue("speed"), 2);  // it is nobody's now
}

TEST_F(Sounds, ADelayOfNothingIsOneFrame) {
  AudioManager& audio = AudioManager::Instance();
  audio.PlayOneShot(SoundConstants::Login, 0);
  EXPECT_EQ(game.Audio().Started(SoundConstants::Login), 0);
  game.Frames(1);
  EXPECT_EQ(game.Audio().Started(SoundConstants::Login), 1);
}

TEST_F(Sounds, ASecondManagerGoesAway) {
  AudioManager& audio = AudioManager::Instance();
  Object* second = Object::New("Second");
  second->Add<AudioManager>();
  // The duplicate gives up its whole object while it is being added, so no frame has to pass
  // before this holds.
  EXPECT_TRUE(second->Destroyed());
  EXPECT_EQ(&AudioManager::Instance(), &audio);
}

TEST_F(Sounds, EveryFileIsThere) {
  int files = 0;
  Engine::EachDataElement("sounds", [&files](const Engine::DataElement& element) {
    if (!element.Has("file") && !element.Has("track")) return;
    ++files;
    // An element that names both is looked up as a track.
    const Engine::Path file = element.Has("track")
                                  ? "/usr/share/games/singularity/music/" + element.Text("track") + ".ogg"
                                  : "/usr/share/sounds/freedesktop/stereo/" + element.Text("file") + ".oga";
    EXPECT_TRUE(std::filesystem::exists(file)) << file;
  });
  // Without this the test would also pass if the table were empty and no file had been looked at.
  EXPECT_GT(files, 0);
}

}  // namespace
