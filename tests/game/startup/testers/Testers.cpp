/*
 * Covers what the landing page offers to testers and support: a stored list of test accounts, a
 * button that makes a new one, and a login in a player's name with a lent password. The base
 * fixture turns on the development build, which brings these tools out; PlayersLanding leaves that
 * out and finds none of them. Support adds a developer who is already logged in, so that a test
 * can tell his data from the player's. The lent password has to be given back however the login
 * ends.
 */
#include "engine/assets/Layout.h"
#include "game/api/AuthenticationCalls.h"
#include "game/api/Doors.h"
#include "game/devtools/DebugCanvas.h"
#include "game/foundation/settings/Connection.h"
#include "game/startup/testers/TestCredentials.h"
#include "game/ui/Doors.h"
#include "game/ui/dialogs/Loader.h"
#include "tests/game/startup/StartUp.h"
#include "tests/support/DevelopmentBuild.h"

namespace {

using testing::ElementsAre;
using testing::HasSubstr;
using testing::Not;

struct Testers : testing::Test, StartUp {
  explicit Testers(bool isDevelopment = true) {
    if (isDevelopment) BecomeDevelopmentBuild();
  }

  static CredentialsStorageDebugScriptable& Storage() {
    return *Engine::FindAsset<CredentialsStorageDebugScriptable>("startup/testers/credentials");
  }
  static std::vector<std::string> Accounts() {
    std::vector<std::string> accounts;
    for (const auto& account : Storage().CredentialsCollection()) {
      accounts.push_back(account.Email + ":" + account.Password);
    }
    return accounts;
  }
  static void Add(const char* email, const char* password, int id) {
    Storage().AddCredential(CredentialDebug::OnThisServer(email, password, id));
  }
};

TEST_F(Testers, AnAirlineIsListedOnceWithItsLatestLoginAndNeverInTheClear) {
  Add("a@x", "first", 1);
  Add("b@x", "other", 2);
  // The id decides what counts as the same airline, not the email. Id 1 comes again and replaces
  // its old entry at the front; below, c@x takes the place of b@x because both have id 2, and
  // moves ahead of a@x.
  Add("a@x", "second", 1);
  EXPECT_THAT(Accounts(), ElementsAre("a@x:second", "b@x:other"));
  Add("c@x", "other", 2);
  EXPECT_THAT(Accounts(), ElementsAre("c@x:other", "a@x:second"));
  EXPECT_THAT(game.Preferences().GetText("CredentialsDebug"), Not(HasSubstr("second")));
}

TEST_F(Testers, RemovingAnAccountBeforeTheListWasReadKeepsTheOthers) {
  Add("a@x", "one", 1);
  Add("b@x", "two", 2);
  const std::string stored = game.Preferences().GetText("CredentialsDebug");
  // Init reads an empty list here, and the full text is put back only afterwards. So the object in
  // memory knows no account while the preferences hold two. The removal has to read them first: if
  // it wrote back what it has in memory, a@x would be lost along with b@x.
  game.Preferences().SetText("CredentialsDebug", "[]");
  Storage().Init();
  game.Preferences().SetText("CredentialsDebug", stored);
  Doors::RemoveTestCredential(2);
  Storage().Init();
  EXPECT_THAT(Accounts(), ElementsAre("a@x:one"));
}

TEST_F(Testers, TheLandingPageOffersTheLatestAccountAndAnyOther) {
  Add("a@x", "one", 1);
  Add("b@x", "two", 2);
  game.Show("startup/landing").Frames(3);
  EXPECT_EQ(Email().Value(), "b@x");
  game.Tap("Accounts").Tap("#P1 | a@x");
  // Both fields are joined into one text, so "a@xone" proves that email and password were replaced
  // together.
  EXPECT_EQ(Email().Value() + Password().Value(), "a@xone");
}

struct PlayersLanding : Testers {
  PlayersLanding() : Testers(false) {}
};

TEST_F(PlayersLanding, HasNoTesterTools) {
  game.Show("startup/landing").Frames(2);
  EXPECT_FALSE(CanRead("Accounts") || CanRead("Impersonate"));
  // Called directly, as the page has no button for it. Even then a player's build may write
  // nothing to the preferences.
  Doors::StoreTestCredential();
  EXPECT_FALSE(game.Preferences().Has("CredentialsDebug"));
}

TEST_F(Testers, ATestAccountThatFailsLeavesNoLoader) {
  game.Server().Answer("/register", R"({"status":0,"message":"No more airlines"})");
  game.ExpectError("No more airlines");
  DebugCanvas::Show();
  game.Tap("TestAccount").WaitFor("No more airlines").Seconds(1);
  EXPECT_FALSE(LoaderUtil::AnyLoading());
  EXPECT_TRUE(Engine::FindAll<DebugCanvas>().empty());
}

// ---------------------------------------------------------------- The support's login

struct Support : Testers {
  Support() {
    // The developer's login and refresh token are stored before the player's come in, so that
    // overwriting either of them would show.
    Store("developer@x", false);
    DatabaseHandler::SetRefreshToken("developers");
    game.Server().Answer("/accounts", R"({"pwd":"lent","changekey":"key"})");
    game.Server().Answer("/oauth/v2/token", R"({"access_token":"a","refresh_token":"players","airlineId":7,
                                                "gameServer":"127.0.0.1","locale":"en","multiplier":1})");
    // Blanks around the email and the tail of the token don't reach the server: it gets "player@x"
    // and "tokenV".
    game.Show("startup/landing").Type("Email", " player@x ").Type("Token", "tokenVvv");
  }
  const auto& LastCall() { return game.Server().Last("/accounts"); }
};

TEST_F(Support, NothingOfThePlayerIsKeptAndHisTokenIsRenewedUntilTheLogout) {
  game.Tap("Impersonate").Seconds(1);
  EXPECT_EQ(LastCall().Field("email") + LastCall().Field("token"), "player@xtokenV");
  EXPECT_EQ(game.Server().Last("/oauth/v2/token").Field("password"), "lent");
  EXPECT_EQ(DatabaseHandler::GetCurrentLogin() + DatabaseHandler::GetRefreshToken(), "developer@xdevelopers");
  Doors::StoreTestCredential();
  EXPECT_THAT(Accounts(), ElementsAre());
  // The player's refresh token is used for the renewal although the stored one is still the
  // developer's, so it must be kept apart from the stored credentials.
  EXPECT_THAT(Api::AuthenticationCalls::RefreshToken().Url(), HasSubstr("refresh_token=players"));

  // The logout triggers the return of the password, which is recognised by the change key that
  // came with the loan.
  Connection::LogoutSubject().Next();
  game.Seconds(1);
  EXPECT_FALSE(Doors::ImpersonatingThisLogin());
  EXPECT_EQ(LastCall().Field("changekey"), "key");
  EXPECT_EQ(Password().Value(), "");
}

TEST_F(Support, AfterAFailedLoginThreeFailedRestoresEndInAMail) {
  game.Server().Hold("/oauth/v2/token");
  game.Tap("Impersonate").Seconds(1);
  // The loan has already been answered by now, so this reply meets only the attempts to give the
  // password back. The login itself is held and runs into its timeout.
  game.Server().Answer("/accounts", R"({"error":"Down"})");
  game.ExpectError("timed out");
  game.ExpectError("- error: Down");
  game.Seconds(20);
  EXPECT_FALSE(Doors::ImpersonatingThisLogin());
  // One call for the loan and three failed attempts to return it make four.
  EXPECT_EQ(game.Server().Count("/accounts"), 4);
  // The mail carries all three values of the return call, so that somebody can still do it by
  // hand.
  EXPECT_THAT(game.Device().LastHandedOver(), HasSubstr("email: player@x\ntoken: tokenV\nchangekey: key"));
}

TEST_F(Support, ThePasswordComesBackAlsoWhenAMaintenanceTakesTheLoginAway) {
  AnswerServerList(2, 2);
  game.Tap("Impersonate").WaitFor("Back in a moment").Seconds(1);
  EXPECT_EQ(LastCall().Field("changekey"), "key");
}

TEST_F(Support, ARefusalStandsInTheForm) {
  game.Server().Answer("/accounts", R"({"error":"Wrong token"})");
  game.Tap("Impersonate").WaitFor("Wrong token");
  EXPECT_EQ(game.Server().Count("/oauth/v2/token"), 0);
}

}  // namespace
