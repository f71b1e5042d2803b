/*
 * Follows a player from the landing page into the game: by e-mail, as a new guest or
 * automatically, with the maintenance check on the way. Tests act through the form or start a
 * loading step directly, and then look at the stored credentials, the dialogs and the number of
 * requests. Credentials are kept apart for the two games, Pro and Magnate, and the speed flag
 * tells which one is meant. Much depends on that: which account is used, whether maintenance
 * concerns the player and whether a guest would be replaced.
 */
#include "game/api/RequestErrors.h"
#include "game/foundation/settings/Connection.h"
#include "game/startup/LoginStep.h"
#include "game/startup/LoginView.h"
#include "game/startup/Maintenance.h"
#include "game/world/AirlineInfo.h"
#include "game/world/ServerInfoContainer.h"
#include "tests/game/startup/StartUp.h"

namespace {

constexpr const char* Guest = "guest1@ridiridoguest.example";

// Shows the page alone, without the loading scene before it. The two frames let it settle before a
// test types or taps.
struct LandingPage : StartUp, testing::Test {
  LandingPage() { game.Show("startup/landing").Frames(2); }
};

TEST(LoginStep, TakesWhatIsTypedElseWhatIsStored) {
  struct Case {
    const char* email;
    const char* password;
    bool knowsPro;
    bool knowsMagnate;
    bool isSpeed;
    const char* login;  // null: there is nothing to log in with
  };
  const Case cases[] = {
      {"ada@x", "secret", true, true, false, "ada@x"},
      {"ada@x", "", true, false, false, "pro"},  // half a form counts as none
      {"", "", true, true, true, "magnate"},
      {"", "", true, false, true, "pro"},  // the other game's
      {"ada@x", "", false, false, false, nullptr},
  };
  for (const Case& one : cases) {
    StartUp start;
    if (one.knowsPro) start.Store("pro", false);
    if (one.knowsMagnate) start.Store("magnate", true);
    // With accounts for both games stored, this flag picks the one to use. Where the flagged game
    // has none, the other game's account is taken.
    API_CV_Info::SetIsSpeed(one.isSpeed);
    start.Email().SetValue(one.email);
    start.Password().SetValue(one.password);

    std::string error;
    Engine::TheAsset<LoginLoadingStep>()->Start() |
        Subscribe([] {}, [&](const std::exception_ptr& failure) { error = Engine::Describe(failure); });
    start.game.Frames(4);
    if (one.login) {
      EXPECT_EQ(start.LoggedInAs(), one.login);
      EXPECT_EQ(start.Email().Value(), one.login);
    } else {
      EXPECT_EQ(error, "No account detected");
    }
  }
}

TEST(LoginStep, TheSpeedOfTheServerTellsTheGame) {
  // The multiplier in the login's answer decides the mode: 1 is Pro, 2 is Magnate.
  for (const auto& [multiplier, mode] : {std::pair(1, GameMode::Pro), std::pair(2, GameMode::Magnate)}) {
    StartUp start;
    start.AnswerLogin(multiplier);
    Engine::TheAsset<LoginLoadingStep>()->ChangeCredentials("ada@x", "secret");
    Engine::TheAsset<LoginLoadingStep>()->Start() | Subscribe();
    start.game.Frames(4);
    EXPECT_EQ(Engine::FindAsset<GameModeReactiveVariable>("startup/login/gameMode")->Value(), mode);
  }
}

TEST(LoginStep, NothingStaysOfALoginWhoseLoadingFailed) {
  StartUp start;
  const auto load = [&](const std::string& airline) {
    start.game.Server().Answer("/loading/1", R"({"status":1,"profile":{"id":)" + airline + "}}");
    Engine::FindAsset<LoadingStep>("startup/setups/request1")->Start() | Subscribe();
    start.game.Frames(6);
  };
  start.game.Server().Release();
  // Airline 7 is loaded before the login and 42 after it. The id must be 42 in the end, so nothing
  // of the earlier profile may survive the new login.
  load("7");
  Engine::TheAsset<LoginLoadingStep>()->ChangeCredentials("ada@x", "secret");
  Engine::TheAsset<LoginLoadingStep>()->Start() | Subscribe();
  start.game.Frames(6);
  load("42");
  EXPECT_EQ(Single<AirlineInfo>().Id(), 42);
}

// ---------------------------------------------------------------- The form

TEST_F(LandingPage, SaysWhatIsMissing) {
  game.Tap("Log in").WaitFor("Please enter your e-mail and your password.");
  game.Type("Password", "secret").Tap("Log in").WaitFor("Please enter your e-mail.");
  // A password of nothing but spaces counts as missing. None of the three attempts may reach the
  // server.
  game.Type("Email", "ada@x").Type("Password", "   ").Tap("Log in").WaitFor("Please enter your password.");
  EXPECT_EQ(game.Server().Count("/oauth"), 0);
}

TEST_F(LandingPage, AWrongPasswordLeavesThePlayerWhereHeWas) {
  game.Server().Answer("/oauth/v2/token", R"({"errorCode":3003,"message":"Wrong password"})");
  game.ExpectError("Wrong password");
  // The spaces around the e-mail are cut off, those around the password are sent as typed, since
  // they may belong to it.
  game.Type("Email", " ada@x ").Type("Password", " secret ").Tap("Log in").WaitFor("Wrong password");
  EXPECT_EQ(LoggedInAs(), "ada@x");
  EXPECT_EQ(game.Server().Last("/oauth").Field("password"), " secret ");
  game.Seconds(0.5);
  AnswerLogin(1);
  game.Tap("Log in").Frames(8);
  EXPECT_EQ(game.Server().Count("/oauth"), 2) << "taps work again";
}

TEST_F(LandingPage, SaysThatNoServerAnswers) {
  game.Server().Fail("/oauth/v2/token");
  game.ExpectError("unreachable");
  game.Type("Email", "ada@x").Type("Password", "secret").Tap("Log in");
  game.WaitFor("The connection is too weak. Please try again.");

  // An answer that can't be read gets another message than no answer at all, so the player isn't
  // told that his connection is weak.
  game.ExpectError("Unreadable JSON");
  game.Server().Answer("/oauth/v2/token", "half an ans");
  game.Frames(5).Tap("Log in").WaitFor("The server gave an answer that makes no sense. Please try again.");
}

TEST_F(LandingPage, WhileItLoadsOnlyDialogsCanBeTapped) {
  // The form is empty, so a tap on "Log in" that got through would show "Error". That it doesn't
  // appear now, but does after EnableClicks, shows that the tap was blocked. The retry dialog must
  // stay usable in between, or a failed loading could not be repeated.
  LoginView::PreventClicks();
  game.TapNow("Log in").Frames(2);
  EXPECT_FALSE(CanRead("Error"));
  bool retried = false;
  Api::WebRequest::ShowDefaultRetryPopup([&] { retried = true; });
  game.Seconds(0.5).Tap("Try again");
  EXPECT_TRUE(retried);
  LoginView::EnableClicks();
  game.Seconds(0.5).Tap("Log in").WaitFor("Error");
}

TEST_F(LandingPage, AnAutomaticLoginThatFailsLeavesItsCredentialsInTheForm) {
  Store("ada@x", false);
  game.Server().Answer("/oauth/v2/token", R"({"errorCode":3003,"message":"Wrong password"})");
  game.ExpectError("Wrong password");
  Engine::TheAsset<LoadingManager>()->TriggerAutoLogin();
  // The form was never typed into, so the address on the page can only come from the stored
  // account.
  game.WaitFor("Wrong password").WaitFor("ada@x");
}

// ---------------------------------------------------------------- Maintenance

TEST(Maintenance, WhoCanPlayNowhereIsTold) {
  struct Case {
    bool magnate;
    bool pro;
    bool isGuest;
    bool isSpeed;
    bool isTold;
  };
  // Everybody is told when both games are closed. With one closed, a player with an e-mail can go
  // to the other game, but a guest has only the one he was stored for: Pro closed concerns a guest
  // with isSpeed false, and not one with isSpeed true.
  const Case cases[] = {
      {true, true, false, false, true},  {true, true, true, false, true},  {false, true, false, false, false},
      {false, true, true, false, true},  {false, true, true, true, false}, {true, false, true, true, true},
      {false, false, true, true, false},
  };
  for (const Case& one : cases) {
    StartUp start;
    start.Store(one.isGuest ? Guest : "ada@x", one.isSpeed);
    start.AnswerServerList(one.magnate ? 2 : 0, one.pro ? 2 : 0);
    Engine::FindAsset<LoadingStep>("startup/setups/maintenance")->Start() | Subscribe();
    start.game.Frames(10);
    EXPECT_EQ(CanRead("Back in a moment"), one.isTold) << one.magnate << one.pro << one.isGuest << one.isSpeed;
  }
}

TEST_F(LandingPage, ShowsWhichGameIsClosedAndLetsTheLoginGoOnWhenItCantAsk) {
  // Only one of the games is closed here, so "Play" must remain for the other.
  AnswerServerList(0, 2);
  Engine::TheAsset<MaintenanceCheckerScriptable>()->RefreshServersAvailabilities() | Subscribe();
  game.WaitFor("In maintenance");
  EXPECT_TRUE(CanRead("Play"));

  // One failed request for the server list must not lock the player out: the login goes on as if
  // nothing were closed.
  game.Server().FailOnce("/server/list");
  game.ExpectError("unreachable");
  game.Type("Email", "ada@x").Type("Password", "secret").Tap("Log in").Frames(12);
  EXPECT_EQ(LoggedInAs(), "ada@x");
}

TEST_F(LandingPage, TheMaintenanceSceneCanBeLeft) {
  // With both games closed the login stops at the maintenance scene, before any request for a
  // token.
  AnswerServerList(2, 2);
  game.Type("Email", "ada@x")
      .Type("Password", "secret")
      .Tap("Log in")
      .WaitFor("Back in a moment")
      .Tap("Leave the game");
  EXPECT_TRUE(game.Game().Quitting());
  EXPECT_EQ(game.Server().Count("/oauth"), 0) << "the login has ended with its page";
}

TEST(Maintenance, TwoWhoAskAtTheSameTimeShareTheAnswer) {
  StartUp start;
  const auto& checker = *Engine::TheAsset<MaintenanceCheckerScriptable>();
  int answers = 0;
  // Both subscribe before a frame has passed, so the second joins the running request: two
  // answers, one request.
  for (int i = 0; i < 2; ++i) checker.RefreshServersAvailabilities() | Subscribe([&] { ++answers; });
  start.game.Frames(3);
  EXPECT_EQ(answers, 2);
  EXPECT_EQ(start.game.Server().Count("/server/list"), 1);
}

// ---------------------------------------------------------------- A new game

TEST_F(LandingPage, ANewGameRegistersAGuestAndLogsHimIn) {
  game.Server().Answer("/register", R"({"status":1})");
  game.Tap("Play").Frames(12);
  const std::string guest = Email().Value();
  EXPECT_NE(guest.find("guest"), std::string::npos);
  EXPECT_EQ(LoggedInAs(), guest);
  EXPECT_EQ(game.Server().Count("/server/list"), 2) << "of the page and of the login, none before the registration";
}

TEST_F(LandingPage, AGuestWhoseLoginFailedEntersTheAirlineThatHeFounded) {
  game.Server().Answer("/register", R"({"status":1})");
  // The registration succeeds and only the login after it fails. The guest then exists on the
  // server, so his credentials must be stored at once. The second "Play" has to use them: one
  // registration, two logins and the same name, where a new registration would leave the first
  // airline orphaned.
  game.Server().FailOnce("/oauth/v2/token");
  game.ExpectError("unreachable");
  game.Tap("Play").WaitFor("The connection is too weak. Please try again.").Seconds(1);
  const std::string guest = LoggedInAs();
  EXPECT_EQ(DatabaseHandler::GetCredentials().first, guest) << "for the next start";
  game.Tap("Play").Frames(12);
  EXPECT_EQ(game.Server().Count("/register"), 1);
  EXPECT_EQ(game.Server().Count("/oauth"), 2);
  EXPECT_EQ(LoggedInAs(), guest);
}

TEST_F(LandingPage, ALogoutEndsTheLoading) {
  game.Type("Email", "ada@x").Type("Password", "secret").Tap("Log in").Frames(12);
  // Makes sure that the loading has begun, otherwise the missing requests after the logout would
  // prove nothing.
  ASSERT_EQ(game.Server().Count("/loading/1"), 1);
  Connection::LogoutSubject().Next();
  game.Frames(12);
  EXPECT_EQ(game.Server().Count("/duv"), 0);
}

TEST(NewGame, AsksBeforeItTakesThePlaceOfAGuest) {
  struct Case {
    const char* pro;
    const char* magnate;
    bool lastWasMagnate;
    std::string begun;
    bool isAsked;
  };
  // The question comes when the account stored for the game to be begun is a guest's. The other
  // game's account doesn't matter, nor does the game played last: the first two rows differ in
  // that alone and both ask. A guest in Pro is no reason to ask before a Magnate game, as he keeps
  // his place there.
  const Case cases[] = {
      {Guest, "", false, "Pro", true},       {Guest, "", true, "Pro", true},
      {Guest, "", false, "Magnate", false},  {Guest, "ada@x", true, "Magnate", false},
      {"ada@x", Guest, false, "Pro", false}, {"ada@x", Guest, false, "Magnate", true},
  };
  for (const Case& one : cases) {
    StartUp start;
    if (*one.pro) start.Store(one.pro, false);
    if (*one.magnate) start.Store(one.magnate, true);
    API_CV_Info::SetIsSpeed(one.lastWasMagnate);
    start.AnswerLogin(one.begun == "Magnate" ? 7 : 1);
    start.game.Server().Answer("/register", R"({"status":1})");
    start.game.Show("startup/landing").Frames(2).Tap("Play", one.begun).Seconds(0.5);
    ASSERT_EQ(CanRead("Leave your airline?"), one.isAsked) << one.pro << " " << one.magnate << " " << one.begun;
    if (one.isAsked) {
      // "No" must leave everything as it was, with no registration. The same tap followed by "Yes"
      // then makes exactly one, which is also the count where no question is asked.
      start.game.Tap("No").WaitUntilGone("Leave your airline?");
      EXPECT_EQ(start.game.Server().Count("/register"), 0);
      start.game.Tap("Play", one.begun).Tap("Yes").Frames(4);
    }
    EXPECT_EQ(start.game.Server().Count("/register"), 1);
  }
}

TEST_F(LandingPage, AnEmailLoginAsksBeforeItTakesThePlaceOfAGuest) {
  Store(Guest, false);
  game.Type("Email", "ada@x").Type("Password", "secret").Tap("Log in").WaitFor("Leave your airline?").Tap("No");
  game.WaitUntilGone("Leave your airline?").WaitForRest();
  // Refusing ends the loading without an error dialog and keeps the guest stored.
  EXPECT_EQ(game.Server().Count("/loading/1"), 0) << "there is no login to go on with";
  EXPECT_EQ(DatabaseHandler::GetProCredentials().first, Guest);
  EXPECT_FALSE(CanRead("Error"));
  EXPECT_EQ(Email().Value(), Guest) << "the only way back";
  // Both fields are typed again because the refusal has put the guest back into the form. This
  // time "Yes" lets the new account take his place.
  game.Type("Email", "ada@x").Type("Password", "secret").Tap("Log in").Tap("Yes").Frames(12);
  EXPECT_EQ(game.Server().Count("/loading/1"), 1);
  EXPECT_EQ(DatabaseHandler::GetProCredentials().first, "ada@x");
}

TEST_F(LandingPage, ARegistrationThatFailsSaysSo) {
  game.Server().Fail("/register");
  game.ExpectError("unreachable");
  // The message speaks of the founding and not of the connection, although the server was
  // unreachable.
  game.Tap("Play").WaitFor("Your airline couldn't be founded. Please try again.");
}

// ---------------------------------------------------------------- A new password

TEST_F(LandingPage, SendsANewPassword) {
  struct Case {
    const char* reply;
    int status;
    const char* feedback;
    std::size_t pages;
  };
  // The last column is the total of pages opened so far, not those of one row. Status 202 opens
  // the address in fullErrorMessage, which makes 1. With status 200 that field is shown as text
  // instead, and the 500 shows a fixed text with the code and opens nothing more, so the total
  // stays at 1.
  const Case cases[] = {
      {R"({"status":1,"message":"Look into your mails."})", 200, "Look into your mails.", 0},
      {R"({"status":0,"fullErrorMessage":"Nobody has this address."})", 200, "Nobody has this address.", 0},
      {R"({"status":0,"fullErrorMessage":"user.not_found"})", 200, "user.not_found", 0},
      {R"({"message":"Later.","fullErrorMessage":"status.example/today"})", 202, "Later.", 1},
      {"", 500, "That didn't work. Please try again later.\n500", 1},
  };
  game.Server().Answer("/ping", R"({"status":1})");
  game.ExpectError("HttpError: True");
  game.Tap("Forgotten password?").Seconds(0.5).Tap("Send").WaitFor("Please enter your e-mail.");
  // Typed once for all the cases, with spaces that must be gone in each request.
  game.Type("Address", " ada@x ");
  for (const Case& one : cases) {
    game.Server().Answer("/regenPassword", one.reply, one.status);
    game.Tap("Send").WaitFor(one.feedback);
    EXPECT_EQ(game.Server().Last("/regenPassword").Field("regenEmail"), "ada@x");
    EXPECT_EQ(game.Device().openedAddresses.size(), one.pages);
  }
}

}  // namespace
