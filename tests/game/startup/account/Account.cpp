/*
 * Checks the rules for e-mails and passwords directly, then types into the account popups and the
 * options' page as a player would. The popup tests start as a guest with the password "old"; what
 * they type goes to the server, and its answer decides what reaches the local database and the
 * login form's variables. Both places are compared, because the next login depends on them.
 */
#include "game/startup/account/AccountPopups.h"
#include "game/ui/Doors.h"
#include "tests/game/startup/links/InTheGame.h"

namespace {

namespace ACCOUNT = APIJSON::ACCOUNT;

// Letters outside ASCII, a plus sign and brackets pass, even a closing bracket alone. Endings of
// two or three letters pass, while one of one letter and one of five are refused. A space is
// refused also at the end.
TEST(Account, KnowsAnEmail) {
  for (const char* good :
       {"ada.b@example.org", "ada+news@example.org", "ada@[10.0.0.1]", "ada@example.org]", "zoë@example.de"}) {
    EXPECT_TRUE(EditEmailInputView::IsEmail(good)) << good;
  }
  for (const char* bad :
       {"", "ada", "ada@example", "ada@example.o", "ada@example.world", "ada@example.org ", "a b@c.de"}) {
    EXPECT_FALSE(EditEmailInputView::IsEmail(bad)) << bad;
  }
}

// Each bad password fails for one reason: "abcdefg1" has no special character, "abcdefg!" no
// number, "1234567!" no letter, and "ab1!" has all three but is too short. A space counts as
// special, and Cyrillic letters count as letters.
TEST(Account, KnowsASafePassword) {
  const auto isSafe = [](const std::string& password) {
    return EditPasswordInputView::IsLongEnough(password) &&
           EditPasswordInputView::HasSpecialAndNumberAndLetterCharacter(password);
  };
  for (const char* good : {"abcdef1!", "abc def1", "дождь12!"}) EXPECT_TRUE(isSafe(good)) << good;
  for (const char* bad : {"", "abcdefg1", "abcdefg!", "1234567!", "ab1!"}) EXPECT_FALSE(isSafe(bad)) << bad;
}

struct AccountPopups : InTheGame {
  AccountPopups() {
    Single<API_CV_Info>()._id_player = 42;
    DatabaseHandler::SaveCredentialsIntoLocalDB("guest1@ridiridoguest.example", "old");
    Answer("/account/update/password", ACCOUNT::New_Password());
    Answer("/account/update/email", ACCOUNT::New_Email());
    // Comes last, when the login is stored and the answers are ready. The gift of 5000 is the one
    // that the welcome text shows as "5,000".
    Enter({.id = 42, .money = 1000, .registerMailGift = 5000});
  }

  // The part is "email" or "password", the end of the path of the login form's variable.
  static std::string NextLogin(std::string_view part) {
    return Engine::FindAsset<StringReactiveVariable>("startup/login/" + std::string(part))->Value();
  }
  static std::string Typed(std::string_view field) { return Named<Engine::InputField>(field).Text(); }
  static bool Works(std::string_view button) { return Named<Engine::Button>(button).CanInteract(); }
  // Relies on the naming of the fields: the repetition of "Email" is "EmailAgain".
  void TypeTwice(const std::string& field, const std::string& text) {
    game.Type(field, text).Type(field + "Again", text);
  }
};

TEST_F(AccountPopups, SignAGuestUp) {
  AccountPopupManager::SubscriptionPopup()->OpenWithEmail(false);
  game.WaitForRest();
  EXPECT_TRUE(CanRead("Later"));
  // The two differ in a capital letter alone, which is enough to keep "Next" from working.
  game.Type("Email", "ada@example.org").Type("EmailAgain", "Ada@example.org");
  EXPECT_FALSE(Works("Next"));
  game.Type("EmailAgain", "ada@example.org").Tap("Next");
  TypeTwice("Password", "take-off1");
  game.Tap("Finish").WaitFor("Welcome aboard! Your gift is 5,000.");
  EXPECT_EQ(DatabaseHandler::GetCurrentLogin(), "ada@example.org");
  EXPECT_EQ(NextLogin("email"), "ada@example.org");
  EXPECT_EQ(NextLogin("password"), "take-off1");
  game.Tap("OK").WaitForRest();

  // The popup is the same object as before, so what was typed in the first round must be gone from
  // both of its pages.
  AccountPopupManager::SubscriptionPopup()->Open();
  game.WaitForRest();
  EXPECT_EQ(Typed("Email"), "");
  TypeTwice("Email", "ada@example.org");
  game.Tap("Next");
  EXPECT_EQ(Typed("Password"), "");
}

TEST_F(AccountPopups, KeepTheNewPasswordWhenTheEmailIsTaken) {
  ACCOUNT::New_Email refusal;
  refusal.message = refusal.fullErrorMessage = "This e-mail has an account already";
  refusal.errorCode = 1;
  // Replaces the good answer of the constructor for the e-mail alone. The password is still
  // accepted, so the server has the new one from then on, and the guest's login must be stored
  // with it or he could not get in again.
  game.Server().Answer("/account/update/email", Engine::ToJson(refusal));
  AccountPopupManager::SubscriptionPopup()->Open();
  TypeTwice("Email", "ada@example.org");
  game.Tap("Next");
  TypeTwice("Password", "take-off1");
  game.Tap("Finish").WaitFor("This e-mail has an account already");
  // The typed e-mail stays in its field, so that the player can correct it.
  EXPECT_EQ(Typed("Email"), "ada@example.org");
  EXPECT_EQ(DatabaseHandler::GetCurrentLogin(), "guest1@ridiridoguest.example");
  EXPECT_EQ(DatabaseHandler::GetCurrentPassword(), "take-off1");
  EXPECT_EQ(NextLogin("password"), "take-off1");
}

TEST_F(AccountPopups, HandTheNewPasswordToTheNextLoginAndForgetIt) {
  AccountPopupManager::EditPasswordPopup()->Open();
  TypeTwice("Password", "take-off1");
  game.Tap("SavePassword").WaitForRest();
  EXPECT_FALSE(MicroPopup::IsMicroPopupOpen());
  EXPECT_EQ(NextLogin("password"), "take-off1");
  AccountPopupManager::EditPasswordPopup()->Open();
  game.WaitForRest();
  EXPECT_EQ(Typed("Password"), "");

  // Left unsaved on purpose: the logout has to empty the field though the popup was not closed.
  // The loop looks at hidden fields too.
  game.Type("Password", "half a secret");
  LogOut();
  for (const auto* field : Engine::FindAll<Engine::InputField>(true)) EXPECT_EQ(field->Text(), "");
}

// ---------------------------------------------------------------- The options' page

struct AccountPage : AccountPopups {
  AccountPage() {
    ACCOUNT::SPONSORSHIP::Sponsorship sponsorship;
    sponsorship.sponsorshipProfile.sponsorshipCode = "CEO42";
    auto& status = sponsorship.sponsorshipProfile.sponsorshipStatus;
    status.numberMaxOfSponsees = 10;
    status.numberOfSponsees = 3;
    // With 3 of 10 sponsees the page shows 3 × 1,000,000,000 earned of 10 × 1,000,000,000. Both
    // products exceed 2,147,483,647, the largest signed 32-bit number, so they must be reckoned in
    // a wider type.
    status.sponsorGain.dollarPerSponsor = 1'000'000'000;
    Answer("/account/sponsorship", sponsorship);
    Answer("/account/soft_delete", APIJSON::GLOBAL::BaseMessage());
    game.Show("progression/agenda/manager");
    Put("ui/home/panels", 1);
    game.Frames(1);
    Doors::OpenOptions();
    game.Tap("AccountTab").WaitForRest();
  }
};

TEST_F(AccountPage, ReckonsLargeSums) {
  EXPECT_EQ(Named<Engine::Label>("Collected").Text(), "Earned: :dollars:3,000,000,000 of :dollars:10,000,000,000");
}

TEST_F(AccountPage, DeletesAnAccountOnlyForTheRightSentence) {
  game.Player().ScrollTo("DeleteAccount");
  // A wrong sentence brings up a message with an "OK" and sends nothing.
  game.Type("DeletionSentence", "delete everything").Tap("DeleteAccount").Tap("OK").WaitForRest();
  EXPECT_EQ(game.Server().Count("/account/soft_delete"), 0);

  game.Type("DeletionSentence", "DELETE pro").Tap("DeleteAccount").Seconds(1);
  EXPECT_EQ(game.Server().Count("/account/soft_delete"), 1);
  EXPECT_EQ(DatabaseHandler::GetCurrentLogin(), "");
  EXPECT_FALSE(AndroidLoginDatabaseBackupHandler::HasLoginKey(false));
  // Joined, the two are empty if and only if each of them is.
  EXPECT_EQ(NextLogin("email") + NextLogin("password"), "");
}

}  // namespace
