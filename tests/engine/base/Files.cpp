/*
 * Checks that files are replaced whole, that failed writes throw and leave no extra file, and that
 * names can't lead out of their folder. Each test that touches the disk works in a temporary
 * folder of its own.
 */
#include "engine/base/Files.h"

#include <gtest/gtest.h>

#include <system_error>

using namespace Engine;

TEST(Files, ReplacesWholeFiles) {
  const TemporaryFolder folder;
  EXPECT_FALSE(ReadFile(folder / "state"));
  // The explicit length keeps the null byte and what follows it. The shorter text written next
  // must leave no tail of this one.
  WriteFile(folder / "state", std::string("old\0text", 8));
  WriteFile(folder / "state", "new");
  EXPECT_EQ(ReadFile(folder / "state"), "new");
  EXPECT_EQ(std::distance(std::filesystem::directory_iterator(folder.Path()), {}), 1);  // no draft is left
  EXPECT_FALSE(ReadFile(folder.Path()));
}

TEST(Files, SaysWhenNothingWasWritten) {
  const TemporaryFolder folder;
  // A folder in the file's place makes the write fail; afterwards it must still be the sole entry.
  std::filesystem::create_directory(folder / "taken");
  EXPECT_THROW(WriteFile(folder / "taken", "x"), std::system_error);
  EXPECT_THROW(WriteFile(folder / "missing/state", "x"), std::system_error);
  EXPECT_EQ(std::distance(std::filesystem::directory_iterator(folder.Path()), {}), 1);
}

TEST(Files, NamesFromOutsideStayInTheirFolder) {
  EXPECT_EQ(PathInside("/data", "hubs/12.png"), Path("/data/hubs/12.png"));
  EXPECT_EQ(PathInside("/data", "..."), Path("/data/..."));
  for (const char* name : {"", ".", "./", "..", "../x", "a/../../x", "/etc/passwd"}) {
    EXPECT_FALSE(PathInside("/data", name)) << name;
  }
  // C functions would end this path at the null byte and open "a" instead.
  EXPECT_FALSE(PathInside("/data", std::string_view("a\0b", 3)));
}

TEST(Files, PrivateFoldersAreForThisUser) {
  const TemporaryFolder folder;
  MakePrivateFolder(folder / "a/b");
  MakePrivateFolder(folder / "a/b");
  EXPECT_EQ(std::filesystem::status(folder / "a/b").permissions(), std::filesystem::perms::owner_all);
}
