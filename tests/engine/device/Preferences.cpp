/*
 * Checks that preferences outlast the end of the object, a crash, a full disk and a damaged file.
 * Most tests write through one object and read through a second one on the same file, so that
 * values must come from the disk and not from memory. FullDisk makes writing fail, and
 * ExpectedErrors counts the complaints.
 */
#include "engine/device/Preferences.h"

#include <gtest/gtest.h>

#include "tests/engine/device/ExpectedErrors.h"
#include "tests/engine/device/FullDisk.h"

using namespace Engine;

struct PreferencesTest : testing::Test {
  // Must come before the file, whose path is made from it.
  TemporaryFolder folder;
  Path file = folder / "preferences";
};

TEST_F(PreferencesTest, KeepsValuesWithTheirTypes) {
  {
    Preferences preferences(file);
    preferences.SetInt("MuteMusic", 1);
    preferences.SetFloat("zoom", 0.1f);
    // The length of 4 keeps the zero byte and the "b" behind it. The quote would end a text pasted
    // into a database command.
    preferences.SetText("name", std::string("a'\0b", 4));
    preferences.SetText("empty", "");
    preferences.SetInt("old", 1);
    preferences.Delete("old");
  }
  const Preferences preferences(file);
  EXPECT_EQ(preferences.GetInt("MuteMusic"), 1);
  EXPECT_EQ(preferences.GetFloat("zoom"), 0.1f);
  EXPECT_EQ(preferences.GetText("name"), std::string("a'\0b", 4));
  EXPECT_TRUE(preferences.Has("empty"));
  EXPECT_FALSE(preferences.Has("old"));
  // A value of another type counts as absent, so the default comes back.
  EXPECT_EQ(preferences.GetInt("name", 7), 7);
  EXPECT_EQ(preferences.GetText("MuteMusic", "none"), "none");
  EXPECT_EQ(std::filesystem::status(file).permissions(),
            std::filesystem::perms::owner_read | std::filesystem::perms::owner_write);
}

TEST_F(PreferencesTest, LosesNothingInACrash) {
  Preferences preferences(file);
  preferences.SetInt("stars", 3);
  preferences.Save();
  preferences.SetInt("stars", 4);
  // What a killed process leaves behind.
  const TemporaryFolder after;
  // Copied while the object still lives, so nothing done at its end can help. The whole folder is
  // taken, as part of the data may lie in files beside the main one.
  std::filesystem::copy(folder.Path(), after.Path());
  EXPECT_EQ(Preferences(after / "preferences").GetInt("stars"), 4);
}

TEST_F(PreferencesTest, LosesNothingOnAFullDisk) {
  {
    Preferences preferences(file);
    preferences.SetText("before", "safe");

    ExpectedErrors errors;
    {
      // 500,000 bytes can't fit below a limit of 100,000. The value stays in memory, and Save
      // writes it once the limit is gone.
      const FullDisk full(100'000);
      preferences.SetText("large", std::string(500'000, 'x'));
      EXPECT_EQ(Preferences(file).GetText("before"), "safe");
    }
    EXPECT_EQ(errors.texts.size(), 1u);
    EXPECT_EQ(preferences.GetText("large").size(), 500'000u);
    preferences.Save();
  }
  EXPECT_EQ(Preferences(file).GetText("large").size(), 500'000u);
}

TEST_F(PreferencesTest, ReadsOnAFullDiskWhatWasStoredBefore) {
  Preferences(file).SetInt("stars", 3);
  int stars = 0;
  {
    const FullDisk full(20'000);  // less than the index of several readers takes
    Preferences preferences(file);
    stars = preferences.GetInt("stars");
    preferences.SetInt("stars", 4);
  }
  EXPECT_EQ(stars, 3);
  EXPECT_EQ(Preferences(file).GetInt("stars"), 4);
}

TEST_F(PreferencesTest, StartsAnewFromABrokenFile) {
  WriteFile(file, "this is no database, though it is long enough to be taken for one at first sight");
  {
    ExpectedErrors errors;
    Preferences preferences(file);
    EXPECT_EQ(errors.texts.size(), 1u);
    EXPECT_EQ(preferences.GetInt("stars", 5), 5);
    preferences.SetInt("stars", 2);
  }
  EXPECT_EQ(Preferences(file).GetInt("stars"), 2);
  // The unreadable file is kept under another name, not overwritten.
  EXPECT_TRUE(std::filesystem::exists(folder / "preferences.broken"));
}

TEST_F(PreferencesTest, SavesWhatCanBeReadOfADamagedFile) {
  {
    Preferences preferences(file);
    for (int i = 0; i < 2000; ++i) preferences.SetText("key" + std::to_string(i), std::string(50, 'x'));
  }
  // Cuts the file to about half, at a multiple of 4096: 200,704 bytes give 24 whole parts of 8192,
  // so 98,304 remain.
  std::filesystem::resize_file(file, std::filesystem::file_size(file) / 8192 * 4096);
  ExpectedErrors errors;
  Preferences(file).SetInt("stars", 2);
  EXPECT_EQ(errors.texts.size(), 1u);
  EXPECT_EQ(Preferences(file).GetInt("stars"), 2);
}

TEST_F(PreferencesTest, LiveWithoutAFile) {
  ExpectedErrors errors;
  // The folder doesn't exist, so the values live in memory only.
  Preferences preferences(folder / "missing/preferences");
  preferences.SetInt("stars", 2);
  EXPECT_EQ(preferences.GetInt("stars"), 2);
  EXPECT_EQ(errors.texts.size(), 1u);
}
