/*
 * Plays the change between the normal and the speed account of one device against canned server
 * replies. The fixture shows a small hand-written page with one button for the switch and one that
 * goes straight to the link form. A test first stores logins, then sets the reply to the login,
 * then taps. The outcome is read from the last token request, the stored credentials and the login
 * email variable, which stays empty as long as no switch takes place.
 */
#include "game/startup/modes/ModePopups.h"
#include "tests/game/startup/links/InTheGame.h"

namespace {

constexpr const char* Guest = "guest1@ridiridoguest.example";

struct Modes : InTheGame {
  Modes() {
    Put("startup/modes/popups", 67);
    game.ShowWritten(R"(<image name="Switch" size="400">
        <Button onClick="#Switch.SwitchAccount"/>
        <AccountPlayModeSwitcher loadingManager="startup/setups/manager" loginStep="startup/setups/credentials"/>
        <image name="LinkAtOnce" at="top" size="100"><Button onClick="#Switch.OpenLinkAccountPopup"/></image>
      </image>)");
    Enter();
  }
  void Store(const std::string& login, bool isSpeed) {
    // The flag goes first because the credentials are filed under the mode that is current at that
    // moment. The last Store of a test therefore also decides which mode the player stands in.
    API_CV_Info::SetIsSpeed(isSpeed);
    DatabaseHandler::SaveCredentialsIntoLocalDB(login, "secret");
  }
  void AnswerLogin(int multiplier) {
    APIJSON::USER::AuthenticatedUser user;
    user.access_token = "access";
    user.airlineId = 7;
    user.gameServer = "127.0.0.1";
    user.locale = "en";
    // The multiplier tells which mode an account belongs to: to a player in the normal mode, 7 is
    // an account of the other one, while 1 is refused.
    user.multiplier = multiplier;
    game.Server().Answer("/oauth/v2/token", Engine::ToJson(user));
  }
  static std::string NextLogin() { return Engine::FindAsset<StringReactiveVariable>("startup/login/email")->Value(); }
};

TEST_F(Modes, SwitchAtOnceWhenTheDeviceKnowsBothLogins) {
  Store("ben@example.org", true);
  Store("ada@example.org", false);
  AnswerLogin(7);
  game.Tap("Switch").Seconds(2);
  EXPECT_EQ(game.Server().Last("/oauth/v2/token").Field("username"), "ben@example.org");
  EXPECT_EQ(NextLogin(), "ben@example.org");
  EXPECT_FALSE(MicroPopup::IsMicroPopupOpen());
}

TEST_F(Modes, LinkAnAccountOfTheOtherOne) {
  Store("ada@example.org", false);
  AnswerLogin(7);
  game.Tap("Switch").Tap("Link my Magnate account").WaitForRest();
  EXPECT_TRUE(CanRead("Both fields are needed."));
  game.Type("OtherEmail", " ben@example.org ").Type("OtherPassword", " secret ").Tap("Link").Seconds(2);
  EXPECT_EQ(game.Server().Last("/oauth/v2/token").Field("username"), "ben@example.org");
  // The email loses the blanks around it, but the password keeps them, since they may be part of
  // it.
  EXPECT_EQ(game.Server().Last("/oauth/v2/token").Field("password"), " secret ");
  EXPECT_EQ(DatabaseHandler::GetProCredentials().first, "ada@example.org");
}

TEST_F(Modes, LeaveAGuestHisLoginWhenTheAccountIsOfHisOwn) {
  Store(Guest, false);
  AnswerLogin(1);
  game.Tap("Switch").Tap("Link my Magnate account");
  game.Type("OtherEmail", "ada@example.org").Type("OtherPassword", "secret").Tap("Link");
  game.WaitFor("This account isn't from the other mode.").Tap("OK").Seconds(2);
  EXPECT_EQ(DatabaseHandler::GetCurrentLogin(), Guest);
  EXPECT_EQ(NextLogin(), "") << "he plays on";
}

TEST_F(Modes, AskBeforeTheGuestOfTheOtherOneLosesHisAirline) {
  Store(Guest, true);
  Store("ada@example.org", false);
  AnswerLogin(7);
  game.Tap("LinkAtOnce").Type("OtherEmail", "ben@example.org").Type("OtherPassword", "secret").Tap("Link");
  // No leaves the form open with what was typed, so the next tap on Link needs no new input.
  game.WaitFor("Leave your airline?").Tap("No").WaitUntilGone("Leave your airline?").Seconds(2);
  EXPECT_EQ(DatabaseHandler::GetSpeedCredentials().first, Guest);
  EXPECT_EQ(NextLogin(), "");
  game.Tap("Link").Tap("Yes").Seconds(2);
  EXPECT_EQ(DatabaseHandler::GetSpeedCredentials().first, "ben@example.org");
  EXPECT_EQ(NextLogin(), "ben@example.org");
}

}  // namespace
