/*
 * Checks that logins, passwords and tokens survive what can happen to them. Credentials are saved
 * in a database table and also outside it, so the tests empty or damage the database and then ask
 * for the same pair again. API_CV_Info::SetIsSpeed() chooses which of two servers the calls are
 * about, and the tests switch it to see where the accounts are kept apart and where one stands in
 * for the other.
 */
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "game/foundation/settings/API_CV_Info.h"
#include "game/foundation/storage/DatabaseHandler.h"
#include "game/foundation/storage/PathHolder.h"
#include "tests/support/GameTest.h"

namespace {

using testing::IsEmpty;
using testing::Pair;
using namespace DatabaseHandler;

class Logins : public testing::Test {
 protected:
  // After this, credentials can no longer come from the parameters table and have to be found in
  // the second copy.
  void LoseTheDatabase() { Database().DeleteFromWhere(DatabaseContants::ParamsTable, ""); }
  GameTest game;
};

TEST_F(Logins, ComeBackAsTheyWereTyped) {
  // Quotes would break SQL put together carelessly. Semicolons matter because the stored password
  // text begins with the login and a semicolon, so neither part may be cut at the wrong one. The
  // count stays at 3, as saving again overwrites the entries.
  for (const char* login : {"ada@mail.com", "o'neill; DROP TABLE Parametres;--", "é;a;b"}) {
    SaveCredentialsIntoLocalDB(login, "pass;'word");
    EXPECT_THAT(GetCredentials(), Pair(login, "pass;'word"));
    EXPECT_EQ(GetCurrentLogin(), login);
    EXPECT_EQ(Database().CountLinesFromTable("Parametres", "key"), 3);

    LoseTheDatabase();
    EXPECT_TRUE(ProLoginKeyExists());
    EXPECT_THAT(GetCredentials(), Pair(login, "pass;'word"));
  }
}

TEST_F(Logins, OutliveADamagedDatabase) {
  SaveCredentialsIntoLocalDB("ada", "secret");
  const Engine::Path file = Single<PathHolder>().SavePath() / DatabaseContants::MainDatabase;
  const std::string sound = *Engine::ReadFile(file);
  // Three kinds of damage: plain text, a file cut in half, and one whose first 4096 bytes are
  // intact with rubbish after them. The last needs a file of at least 4096 bytes, because the
  // subtraction is unsigned.
  for (const std::string& damaged : {std::string("no database at all"), sound.substr(0, sound.size() / 2),
                                     sound.substr(0, 4096) + std::string(sound.size() - 4096, 'x')}) {
    Engine::WriteFile(file, damaged);
    // Opens the file anew, which is when the damage is met. The broken file is kept beside it
    // under ".damaged", byte for byte, and the new one is readable and writable by its owner
    // alone.
    Database() = SQLiteAPI(DatabaseContants::MainDatabase);
    EXPECT_THAT(GetCredentials(), Pair("ada", "secret"));
    EXPECT_EQ(GetCurrentLogin(), "ada");
    EXPECT_EQ(Engine::ReadFile(file.string() + ".damaged"), damaged);
    using std::filesystem::perms;
    EXPECT_EQ(std::filesystem::status(file).permissions(), perms::owner_read | perms::owner_write);
  }
}

TEST_F(Logins, KeepNoPasswordInTheClear) {
  SaveCredentialsIntoLocalDB("ada", "secret");
  EXPECT_THAT(GetParamValue("password"),
              testing::AllOf(testing::StartsWith("ada;"), testing::Not(testing::HasSubstr("secret"))));
  EXPECT_THAT(game.Preferences().GetText("passwordProKey"), testing::Not(testing::HasSubstr("secret")));
}

// GetCredentials() falls back to the account of the other server, but GetCurrentLogin() doesn't
// and stays empty. As soon as the second server has its own account, that one wins.
TEST_F(Logins, OfTheOtherServerDoWhenThereAreNoOthers) {
  EXPECT_THAT(GetCredentials(), Pair("", ""));
  SaveCredentialsIntoLocalDB("pro", "1");
  API_CV_Info::SetIsSpeed(true);
  EXPECT_THAT(GetCredentials(), Pair("pro", "1"));
  EXPECT_EQ(GetCurrentLogin(), "");
  SaveCredentialsIntoLocalDB("magnate", "2");
  EXPECT_THAT(GetCredentials(), Pair("magnate", "2"));
  EXPECT_TRUE(ProAndMagnateAccountExist());
}

TEST_F(Logins, AreDeletedWithTheirTokensAndNothingElse) {
  SaveCredentialsIntoLocalDB("pro", "1");
  SetRefreshToken("pro token");
  API_CV_Info::SetIsSpeed(true);
  SaveCredentialsIntoLocalDB("magnate", "2");
  SetRefreshToken("magnate token");
  SetAccessToken("access");
  EXPECT_EQ(GetTokens().size(), 1u);

  // Acts on the server chosen at that moment. The other server's login and refresh token have to
  // be there again after switching back.
  DeleteLoginAndPassword();
  EXPECT_FALSE(SpeedLoginKeyExists());
  EXPECT_EQ(GetRefreshToken(), "");
  EXPECT_THAT(GetTokens(), IsEmpty());
  API_CV_Info::SetIsSpeed(false);
  EXPECT_THAT(GetCredentials(), Pair("pro", "1"));
  EXPECT_EQ(GetRefreshToken(), "pro token");
}

// Without the "crypt_pro" entry, the stored text is taken as the password itself. With it, the
// same text "plain" can't be decoded and gives an empty password instead of an error.
TEST_F(Logins, ReadAnOldPasswordAsItStandsAndADamagedOneAsNone) {
  UpdateOrAddEntryInParametersTable("password", "plain");
  EXPECT_EQ(GetPassword(false), "plain");
  UpdateOrAddEntryInParametersTable("crypt_pro", "0");
  EXPECT_EQ(GetPassword(false), "");
}

TEST(SaveFolder, IsPrivateAndPrefersAnExternalOneWithFiles) {
  GameTest game;
  PathHolder folders;
  folders.SetLocalDir(game.Folder() / "local");
  folders.SetExternalDir(game.Folder() / "external");
  EXPECT_EQ(folders.SavePath(), game.Folder() / "local");
  EXPECT_EQ(std::filesystem::status(folders.SavePath()).permissions(), std::filesystem::perms::owner_all);

  // An external folder that exists but is empty doesn't count. The choice is made again at each
  // SavePath(), so one file is enough to change the answer.
  std::filesystem::create_directory(game.Folder() / "external");
  EXPECT_EQ(folders.SavePath(), game.Folder() / "local");
  Engine::WriteFile(game.Folder() / "external/file", "");
  EXPECT_EQ(folders.SavePath(), game.Folder() / "external");
}

}  // namespace
