/*
 * Calls Connection::Logout with different options and checks what is left in the stored login, the
 * login form's variables, the resources, the server's requests and the landing page. Each test
 * builds its own StartUp, which prepares the database and the server's answers first, so that
 * nothing carries over from one logout to the next.
 */
#include "game/startup/Logout.h"

#include "game/startup/LoginStep.h"
#include "game/startup/LoginView.h"
#include "game/world/AirlineInfo.h"
#include "game/world/ResourcesContainer.h"
#include "tests/game/startup/StartUp.h"

namespace {

// Both passes ask for the deletion of login and password, so the kind of login alone makes the
// difference: "ada@x" leaves empty fields behind, the guest keeps his e-mail and a password. The
// dollars drop from 1000 to 0 for both.
TEST(Logout, ForgetsAPlayerButKeepsTheCredentialsOfAGuest) {
  for (const bool isGuest : {false, true}) {
    StartUp start;
    const std::string login = isGuest ? "guest1@ridiridoguest.example" : "ada@x";
    start.Store(login, false);
    Engine::TheAsset<LoginLoadingStep>()->ChangeCredentials(login, "stored");
    Single<ResourcesContainer>().Dollars.SetValue(1000);

    bool isAnnounced = false;
    // The subscription has to come before the logout, because the flag is checked right after the
    // call, without a frame in between.
    Connection::OnLogout() | Subscribe([&] { isAnnounced = true; });
    Connection::Logout(42, "http://127.0.0.1/api", "access", {.deleteLoginAndPassword = true});
    EXPECT_TRUE(isAnnounced);
    EXPECT_EQ(DatabaseHandler::GetCurrentLogin(), isGuest ? login : "");
    EXPECT_EQ(start.Email().Value(), isGuest ? login : "");
    EXPECT_EQ(start.Password().Value().empty(), !isGuest);
    EXPECT_EQ(Single<ResourcesContainer>().Dollars.Value(), 0);
  }
}

TEST(Logout, DeletesTheTokensOfTheLoginThatItLeft) {
  StartUp start;
  start.game.Server().Answer("/ping", R"({"status":1})");
  start.game.Server().Answer("/device/update", R"({"status":1})");
  start.game.Server().Answer("/account/deleteTokens", R"({"status":1})");
  Connection::Logout(42, "http://127.0.0.1/api", "access",
                     {.deleteLoginAndPassword = true, .unregisterPushToken = true});
  // The token changes before a frame has run. The late request still has to carry "access", the
  // token handed to Logout, and not the one that is current when it is sent.
  Single<API_CV_Info>()._access_token = "of the next";
  start.game.Frames(10);
  EXPECT_EQ(start.game.Server().Count("/api/42/device/update"), 1);
  EXPECT_EQ(start.game.Server().Last("/api/42/account/deleteTokens").Query("access_token"), "access");
}

TEST(Logout, BringsTheLandingPageBackOnce) {
  StartUp start;
  start.game.Game().Scenes().Load("Main");
  start.game.WaitFor("Welcome back");
  Connection::Logout(42, "", "");  // it is still there: the login had only begun
  start.game.Frames(2);
  // Counts views that are not visible too, so a second landing page hidden behind the first would
  // be noticed.
  EXPECT_EQ(Engine::FindAll<LoginView>(true).size(), 1u);

  // The landing page goes once the menu is visible. From then on a logout has something to bring
  // back.
  Engine::FindAsset<BooleanReactiveVariable>("startup/menu/visible")->SetValue(true);
  start.game.WaitUntilGone("Welcome back");
  Connection::Logout(42, "", "");
  start.game.WaitFor("Welcome back");
}

}  // namespace
