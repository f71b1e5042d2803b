/*
 * Tests the options panel and what it changes: sound, vibrations, language, login and game mode.
 * The fixture opens the panel over the home page, and the tests tap its entries and then check the
 * settings, the requests to the test server or the doors that were called. Two tests at the end
 * need no panel and show the language popup and a sound button alone.
 */
#include <gmock/gmock.h>

#include "game/api/Doors.h"
#include "game/api/RequestErrors.h"
#include "game/foundation/settings/API_CV_Info.h"
#include "game/foundation/storage/DatabaseHandler.h"
#include "game/foundation/storage/StoredPreferences.h"
#include "game/foundation/text/Texts.h"
#include "game/services/AudioManager.h"
#include "game/ui/home/LanguageSelection.h"
#include "game/ui/home/OverlayPanelManager.h"
#include "game/ui/popups/PopupOpener.h"
#include "game/ui/shared/VibrationsSettings.h"
#include "tests/game/ui/home/HomeScreens.h"

namespace {

struct OptionsPanel : HomeScreens, testing::Test {
  OptionsPanel() {
    ShowHome();
    PopupOpener::OpenOverlayOptions();
    // Waits until the panel has come in, so the first tap of a test meets it at rest.
    game.Seconds(0.7);
  }
};

TEST_F(OptionsPanel, SwitchesMusicSoundsAndVibrations) {
  // Both kinds of sound start switched on. One tap turns off the music and must leave the sounds
  // alone.
  game.Tap("Music");
  EXPECT_FALSE(AudioManager::Instance().MusicActivated().Value());
  EXPECT_TRUE(AudioManager::Instance().SoundsActivated().Value());
  game.Tap("Vibrations");
  EXPECT_FALSE(Single<VibrationsSettings>().VibrationsEnabled().Value());
  EXPECT_TRUE(VibrationsSettings::MuteVibrationsSettings());
}

TEST_F(OptionsPanel, ChangesTheLanguageEvenWithoutAServer) {
  // The request fails and its error is expected, yet the texts have to change: the choice does not
  // depend on the server's consent.
  game.Server().Fail("/account/update/locale");
  game.ExpectError("unreachable");
  game.Tap("Français").WaitFor("Musique");
  EXPECT_EQ(Single<Texts>().Language(), "French");
}

TEST_F(OptionsPanel, TellsTheServerAndThePlayerOfTheLanguage) {
  game.Server().Answer("/account/update/locale", R"({"status":1})");
  game.Tap("Deutsch").WaitFor("Das Spiel spricht jetzt deine Sprache.");
  EXPECT_EQ(game.Server().Count("/account/update/locale"), 1);
  game.Tap("OK").WaitFor("Optionen").WaitFor("Magnate spielen");  // what is open follows
}

TEST_F(OptionsPanel, TellsTheServerTheLastOfSeveralLanguages) {
  // The first request gets no reply while the second language is chosen. The server still has to
  // hear of the later one, "es" for Spanish.
  game.Server().Hold("/account/update/locale");
  game.Tap("Deutsch").Tap("Español").Frames(2);
  EXPECT_EQ(game.Server().Last("/account/update/locale").Field("locale"), "es");
}

TEST_F(OptionsPanel, LogsOutOnceEverythingHasClosed) {
  // Declared before the lifetime of the door, so the vector is still there when the door closes.
  std::vector<Doors::LogoutOrder> orders;
  Engine::Lifetime connection;
  Doors::Logout.Open(connection, [&](const Doors::LogoutOrder& order) { orders.push_back(order); });
  SettingsPlayerPrefs::SetGuestKey("1");
  game.Tap("Log out").WaitFor("Log out?").Tap("Yes").Frames(3);
  // Three frames after "Yes" the popup and the panel are still closing, so the order to log out
  // must wait. Half a second later it has come exactly once.
  EXPECT_TRUE(orders.empty());
  game.Seconds(0.5);
  ASSERT_EQ(orders.size(), 1u);
  EXPECT_TRUE(orders[0].deleteLoginAndPassword && orders[0].unregisterPushToken);
  EXPECT_FALSE(RightOverlayPanelManager::Instance()->IsOpen());
}

TEST_F(OptionsPanel, ClosesWhenTheLoginHasExpired) {
  int logouts = 0;
  Engine::Lifetime connection;
  Doors::Logout.Open(connection, [&](const Doors::LogoutOrder&) { ++logouts; });
  game.ExpectError("Your login has expired");
  Api::WebRequest::ShowAuthenticationErrorPopup(Vudide::LocalizedString::FromText("Your login has expired"));
  // Confirming the message logs the player out once and closes the panel that was open behind it.
  game.WaitFor("Your login has expired").Tap("OK").Seconds(0.5);
  EXPECT_EQ(logouts, 1);
  EXPECT_FALSE(RightOverlayPanelManager::Instance()->IsOpen());
}

TEST_F(OptionsPanel, OpensTheHelpWithoutTheToken) {
  // The characters & and = have a meaning in addresses, so a token like this would disturb the
  // address if it were added.
  DatabaseHandler::SetAccessToken("a&b=c");
  Single<Texts>().SetLanguage("Brazilian Portuguese");
  // The entry lies further down, so the panel is scrolled first. Its texts already follow the
  // language set just above.
  game.Drag("Vibrações", {0, 900}).Seconds(1).Tap("Vídeos de ajuda");
  ASSERT_EQ(game.Device().openedAddresses.size(), 1u);
  // The address ends with the locale, so no token can follow it, and the space in the language
  // name is written as a plus.
  EXPECT_THAT(game.Device().openedAddresses[0], testing::EndsWith("help_video/?locale=Brazilian+Portuguese"));
}

TEST_F(OptionsPanel, NamesTheOtherModeOnItsSwitch) {
  game.WaitFor("Play Magnate");
  RightOverlayPanelManager::StaticClose();
  game.Seconds(1);
  // The switch offers the mode that is not active: Magnate at first, and Pro once speed is set.
  // The label is read after the panel has been opened anew.
  API_CV_Info::SetIsSpeed(true);
  PopupOpener::OpenOverlayOptions();
  game.WaitFor("Play Pro");
}

TEST(LanguagePopup, ForgetsAChoiceThatIsNotConfirmed) {
  GameTest game;
  game.Show("ui/home/languagepopup");
  auto& popup = *Engine::FindFirst<LanguagePopup>(true);
  popup.Open();
  // "Italiano" is picked but the popup is closed without "Choose", so the language stays English.
  game.Seconds(0.5).Tap("Italiano").Tap("Close").Seconds(0.5);
  EXPECT_EQ(Single<Texts>().Language(), "English");
  popup.Open();
  // Confirms without picking anything. Had the popup kept the earlier pick, the language would
  // turn to Italian here.
  game.Seconds(0.5).Tap("Choose").Seconds(0.5);
  EXPECT_EQ(Single<Texts>().Language(), "English");
  popup.Open();
  game.Seconds(0.5).Tap("Italiano").Tap("Choose");
  EXPECT_EQ(Single<Texts>().Language(), "Italian");
}

TEST(SoundButton, MutesEverythingAndBringsItBack) {
  GameTest game;
  game.ShowWritten(R"(<button name="Mute" icon="volume_up"><SoundButton soundSprite="#Icon"/></button>)");
  const AudioManager& audio = AudioManager::Instance();
  game.Tap("Mute");
  // One button governs both music and sounds, so neither may still be on after the first tap, and
  // both must be back after the second.
  EXPECT_FALSE(audio.MusicActivated().Value() || audio.SoundsActivated().Value());
  game.Tap("Mute");
  EXPECT_TRUE(audio.MusicActivated().Value() && audio.SoundsActivated().Value());
}

}  // namespace
