/*
 * Drives the micro popups of the home screen the way a player would: a test opens one from code,
 * finds and taps it by the text on it, then checks counters raised by its callbacks. The fixture
 * shows the home screens before any test body runs, and a second fixture adds two hubs and a
 * priced offer on top. Many tests let half a second pass between opening and tapping, because a
 * tap that comes too soon after opening is ignored. Errors that the game is meant to log have to
 * be announced before the call that logs them.
 */
#include "game/api/RequestErrors.h"
#include "game/foundation/settings/Connection.h"
#include "game/foundation/text/Texts.h"
#include "game/services/CrashlyticsCustomKeys.h"
#include "game/ui/Doors.h"
#include "game/ui/micro/ConfirmationPopupWithHubSelection.h"
#include "game/ui/micro/HubBuyMicroPopup.h"
#include "game/ui/micro/MissingResources.h"
#include "game/ui/popups/CVPopupManager.h"
#include "game/ui/popups/PopupOpener.h"
#include "game/world/DUVContainer.h"
#include "tests/game/ui/home/HomeScreens.h"

namespace {

struct MicroPopups : HomeScreens, testing::Test {
  MicroPopups() { ShowHome(); }
  template <class T>
  T& Make(const char* layout) {
    // The component may sit below the root of the layout, so it is searched for downward. The
    // result is dereferenced unchecked, so the layout must hold a T.
    return *Put(layout, 25)->GetDownward<T>(true);
  }
};

// The popup closes twice but the counter ends at 1: the tap on OK uses the close action up, and
// the second closing finds none. The second Open passes no title, so seeing "Good news" again
// shows that the old one was kept.
TEST_F(MicroPopups, RunTheirCloseActionsOnceAndKeepTheirTitle) {
  MicroPopup& popup = *HomePopupManager::InformationPopup();
  int closed = 0;
  popup.AddCloseAction([&closed] { ++closed; });
  popup.SetContent("Fuel is cheap today :dollars:");
  popup.Open("Good news");
  game.WaitFor("Fuel is cheap today").Tap("OK").WaitUntilGone("Good news");
  popup.Open();
  game.WaitFor("Good news");
  popup.CloseWithoutAnimation();
  EXPECT_EQ(closed, 1);
  // No frame passes after CloseWithoutAnimation, so the current popup and the open property must
  // both be reset within that call.
  EXPECT_EQ(MicroPopup::CurrentPopup(), nullptr);
  EXPECT_FALSE(popup.IsOpenProperty().Value());
}

// A close action may register another one and reopen the same popup. Closing "First" registers the
// step to "Third" and opens "Second"; closing that opens "Third". Actions added while others run
// have to survive that run, or the chain would stop at "Second".
TEST_F(MicroPopups, MaySayTheNextThingWhenTheyClose) {
  OneChoiceMicroPopup& popup = *HomePopupManager::InformationWithCustomActionPopup();
  int answers = 0;
  // The action is set anew for each title. The "Close" button does not run it, so of the three
  // popups only the one answered with "Go" counts.
  const auto say = [&](const char* title) {
    popup.SetAction([&] {
      ++answers;
      popup.Close();
    });
    popup.Open(title);
  };
  popup.AddCloseAction([&] {
    popup.AddCloseAction([&] { say("Third"); });
    say("Second");
  });
  say("First");
  game.Seconds(0.5).Tap("Close").WaitFor("Second").Seconds(0.5).Tap("Close").WaitFor("Third").Seconds(0.5);
  // The label changes while the popup is already open, and the tap that follows finds the button
  // by its new text.
  popup.SetActionLabel("Go");
  game.Tap("Go").WaitUntilGone("Third");
  EXPECT_EQ(answers, 1);
}

TEST_F(MicroPopups, CountAsOpenOnlyOverTheFullScreenPopupWhereTheyOpened) {
  HomePopupManager::InformationPopup()->Open("Hello");
  EXPECT_TRUE(MicroPopup::IsMicroPopupOpen());
  PopupOpener::HashOpenTransitionPopup({{"catName", "Planning"}});
  game.Seconds(1);
  // The micro popup was never closed here. It merely does not count while a full-screen popup that
  // opened after it lies on top, and it counts again once that one is gone.
  EXPECT_FALSE(MicroPopup::IsMicroPopupOpen());
  CVPopupManager::ClosePopup();
  game.Seconds(1);
  EXPECT_TRUE(MicroPopup::IsMicroPopupOpen());
}

TEST_F(MicroPopups, CanBeKeptFromBeingClosedByThePlayer) {
  MicroPopup& popup = *HomePopupManager::InformationPopup();
  popup.DisableManualClose();
  popup.Open("Please wait");
  // The wait after the back key leaves time for a closing animation, so a popup that had wrongly
  // begun to close would be noticed.
  game.Seconds(0.5).Back().Seconds(1.5);
  EXPECT_FALSE(CanRead("Close"));
  EXPECT_TRUE(popup.IsOpenProperty().Value());
  // Closing from code still works, and it ends the ban too: the next Open, without any further
  // setting, can be closed by the player again.
  popup.Close();
  game.Seconds(0.5);
  popup.Open();
  game.Frames(2).TapNow("Beside");  // the second half of a double tap on what has opened it
  EXPECT_TRUE(popup.IsOpenProperty().Value());
  game.Seconds(0.5).Tap("Close");
  // Checked right after the tap, so the property must turn false when closing begins and not when
  // the animation is over.
  EXPECT_FALSE(popup.IsOpenProperty().Value());
}

TEST_F(MicroPopups, TellTheCrashReporterWhereThePlayerIs) {
  CrashlyticsCustomKeys::SetScreenKey("HomeScreen");
  MicroPopup& popup = *HomePopupManager::InformationPopup();
  // The name given here becomes the last part of the key: "HomeScreen" and "Fuel" make
  // "HomeScreen_MicroPopup-Fuel". Closing puts the plain screen key back at once.
  popup.SetMicroPopupSpecificScreenKey("Fuel");
  popup.Open("Hello");
  EXPECT_EQ(CrashlyticsCustomKeys::GetCurrentScreenKey(), "HomeScreen_MicroPopup-Fuel");
  popup.Close();
  EXPECT_EQ(CrashlyticsCustomKeys::GetCurrentScreenKey(), "HomeScreen");
}

TEST_F(MicroPopups, ThatConfirmAreNewForEachQuestion) {
  ConfirmationPopup& first = *HomePopupManager::ConfirmationPopup();
  // As long as the question has not been opened, the manager hands out the same popup, so it can
  // be set up over several calls.
  EXPECT_EQ(HomePopupManager::ConfirmationPopup(), &first);
  first.UpdatePopupButtonLabelsWithKeys("BaseTranslation/Retry", "BaseTranslation/Ok");
  bool confirmed = false;
  first.SetAction1([&] {
    confirmed = true;
    first.Close();
  });
  first.Open("Really?");
  game.Tap("Try again");
  EXPECT_TRUE(confirmed);
  // This question comes while the first may still be fading out. It shows "Yes" and not "Try
  // again", so labels changed for one question do not leak into the next.
  HomePopupManager::ConfirmationPopup()->Open("And this?");
  game.WaitFor("Yes").WaitUntilGone("Really?");
}

TEST_F(MicroPopups, AskInRedOnlyWhatCannotBeUndone) {
  // Action1 is the button that says yes; its image is compared with the colour registered as
  // "bad".
  const auto isRed = [](const ConfirmationPopup& question) {
    return question.Object()->FindBelow("Action1")->Require<Engine::Image>().GetColor() == Engine::FindColor("bad");
  };
  EXPECT_TRUE(isRed(HomePopupManager::AskGravely("Hubs", "Sell them all?", [] {})));
  game.WaitFor("Sell them all?").Seconds(0.5).Tap("No").WaitUntilGone("Sell them all?");
  // Asked right after a grave question, so the red must not linger on the button of a harmless
  // one.
  EXPECT_FALSE(isRed(HomePopupManager::Ask("Hubs", "Buy them all?", [] {})));
}

TEST_F(MicroPopups, ThatConfirmLeaveWithThePlayerWhomTheyAsk) {
  bool confirmed = false;
  HomePopupManager::Ask("Hubs", "Sell them all?", [&] { confirmed = true; }).DisableManualClose();
  game.WaitFor("Sell them all?");
  // A logout closes the question within one frame, even though the player could not have closed
  // it, and does not run its action. Otherwise an answer would be carried out for a player who has
  // left.
  Connection::LogoutSubject().Next();
  game.Frames(1);
  EXPECT_FALSE(CanRead("Sell them all?"));
  EXPECT_EQ(MicroPopup::CurrentPopup(), nullptr);
  EXPECT_FALSE(confirmed);
}

// The callback is handed out three times: as a close action, for the error before the logout and
// for the error after it. Only the last may run, so the count ends at 1. The logout has to drop
// the other two along with the popups they belong to.
TEST_F(MicroPopups, LeaveWithThePlayerAndThenLeadNowhere) {
  int followed = 0;
  const auto follow = [&followed] { ++followed; };
  HomePopupManager::InformationPopup()->AddCloseAction(follow);
  HomePopupManager::Tell("Fuel", "It is cheap today");
  HubBuyMicroPopup::OpenBuyHub();
  MissingRessourcesPopupManager::OpenedMissingResourcesOverlay(CurrencyType::TravelCards, 3);
  ErrorPopup::DisplayConnectionError(follow);
  game.WaitFor("Try again");

  Connection::LogoutSubject().Next();
  ErrorPopup::DisplayConnectionError(follow);  // of the next login
  game.Seconds(0.5).Tap("Try again").Seconds(0.5);
  EXPECT_EQ(MicroPopup::CurrentPopup(), nullptr);
  // Closing the topmost popup must not bring back those that were open beneath it before the
  // logout.
  for (const char* text : {"Get more", "New hub", "It is cheap today"}) EXPECT_FALSE(CanRead(text)) << text;
  EXPECT_EQ(followed, 1);
}

TEST_F(MicroPopups, ThatAreKeptAnswerInTheNewLanguage) {
  auto& popup = Make<ConfirmationPopup>("ui/micro/confirmation");
  // The language changes after the popup was made, so labels read only at creation would still be
  // in the old language when it opens.
  Single<Texts>().SetLanguage("French");
  popup.Open("Simulation");
  game.WaitFor("Oui").WaitFor("Non");
}

TEST_F(MicroPopups, ThatWarnHideTheWarningWithoutAText) {
  auto& popup = Make<ConfirmationPopupWithTable>("ui/micro/confirmationtable");
  popup.UpdateWarningWithKey("BaseTranslation/LostConnection");
  popup.Open("Simulation");
  const std::string warning = Translation("BaseTranslation/LostConnection");
  game.WaitFor(warning);
  popup.Close();
  game.Seconds(0.5);
  // The warning is not set again, so it must not be carried over from the opening before.
  popup.Open("Simulation");
  game.Seconds(0.5);
  EXPECT_FALSE(CanRead(warning));
}

// ---------------------------------------------------------------- Errors

TEST_F(MicroPopups, OfferToTryAgainAndNothingElse) {
  int tries = 0;
  // The first retry reports a new error from inside its own callback. That error must stay open
  // and keep its callback: the first tap brings the count to 1, the second to 2.
  ErrorPopup::DisplayConnectionError([&tries] {
    if (++tries == 1) ErrorPopup::DisplayConnectionError([&tries] { ++tries; });  // it fails again at once
  });
  // The back key comes first and must not dismiss the error, since "Try again" is still there to
  // tap 1.5 seconds later.
  game.Seconds(0.5).Back().Seconds(1.5).Tap("Try again").Seconds(0.5);
  EXPECT_EQ(tries, 1);
  game.Tap("Try again").WaitUntilGone("Try again");
  EXPECT_EQ(tries, 2);
}

TEST_F(MicroPopups, AskForEachOfTwoCallsThatFailedTogether) {
  int tries = 0;
  ErrorPopup::DisplayConnectionError([&tries] { ++tries; });
  // The second error joins the first instead of replacing its callback, so a single tap runs both
  // and the count is 2.
  ErrorPopup::DisplayConnectionError([&tries] { ++tries; });
  game.Seconds(0.5).Tap("Try again");
  EXPECT_EQ(tries, 2);
}

TEST_F(MicroPopups, EndTheGameDuringAMaintenance) {
  APIJSON::GLOBAL::BaseMessage reply;
  reply.errorCode = ServerConstants::AuthMaintenanceCode;
  ErrorPopup::DisplayErrorFromServer(reply);
  game.WaitFor(Translation("Popup/Error/Maintenance/Body"));
  // Showing the message does not quit the game yet; only the tap on OK does.
  EXPECT_FALSE(game.Game().Quitting());
  game.Tap("OK");
  EXPECT_TRUE(game.Game().Quitting());
}

TEST_F(MicroPopups, ComplainOfErrorsThatSayNothing) {
  game.ExpectError("Please set a specific content for this error!");
  ErrorPopup::DisplayStandardError(true);
  game.WaitFor(Translation(ErrorPopup::GenericErrorMessageKey)).WaitFor("problem");
  EXPECT_FALSE(CanRead("Contact us"));  // nobody is there yet

  int asked = 0;
  ErrorPopup::Instance().SetContactSupportCallback([&asked] { ++asked; });
  game.Seconds(0.5).Tap("Contact us").Tap("OK").Seconds(0.5);
  Engine::Lifetime support;
  Doors::ContactSupport.Open(support, [&asked] { asked += 10; });
  ErrorPopup::DisplayErrorWithContent("Too late", true);
  game.Seconds(0.5).Tap("Contact us");
  // The callback adds 1 and the door adds 10, so 11 means that each has answered exactly once.
  EXPECT_EQ(asked, 11);
}

// ---------------------------------------------------------------- What a purchase lacks

TEST_F(MicroPopups, SayWhatIsMissingInItsOwnCurrency) {
  ResourcesContainer& balances = Single<ResourcesContainer>();
  balances.Dollars.SetValue(500);
  balances.ZuRedod.SetValue(200);
  struct Case {
    Models::Currency price;
    const char* missing;  // none: it is enough
  };
  // A price equal to the balance is covered, as with 500 dollars out of 500. Free, ads, real money
  // and an empty price never count as lacking. 500 ZuRedod against 200 do, and so does a single
  // alliance dollar, for which no balance is set.
  const Case cases[] = {
      {Models::Dollars(500), nullptr},
      {Models::Free(), nullptr},
      {Models::Ads(3), nullptr},
      {Models::RealMoney(5), nullptr},
      {{}, nullptr},
      {Models::ZURedod(500), "MenuRoot/HomePage/MissingResourcesOverlay/Title/CVC"},
      {Models::AlliancesDollars(1), "MenuRoot/HomePage/MissingResourcesOverlay/Title/ADollars"},
  };
  for (const Case& one : cases) {
    // The question has a side effect: when the answer is no, it opens the popup whose title is
    // awaited next. That popup must be gone before the next case starts.
    EXPECT_EQ(MissingRessourcesUtils::HasEnoughResources(one.price), one.missing == nullptr);
    if (one.missing) game.WaitFor(Translation(one.missing)).Tap("Close").WaitUntilGone(Translation(one.missing));
  }
}

TEST_F(MicroPopups, LeadToTheShopUnlessATourRuns) {
  std::string category;
  bool askedToEndTour = false;
  Engine::Lifetime shop;
  Engine::Lifetime tour;
  Doors::OpenShop.Open(shop, [&](const std::string& name, int, bool) { category = name; });
  // Both tour doors share one lifetime, so ending it closes them together while the shop, with a
  // lifetime of its own, stays open.
  Doors::GuidedTourInProgress.Open(tour, [] { return true; });
  Doors::ConfirmEndOfGuidedTour.Open(tour, [&] { askedToEndTour = true; });
  EXPECT_TRUE(MissingRessourcesPopupManager::OpenedMissingResourcesOverlay(CurrencyType::TravelCards, 3));
  game.Tap("Get more").Seconds(0.5);
  EXPECT_TRUE(askedToEndTour);
  // While the tour runs, "Get more" only asks whether to end it; the shop must not open behind
  // that question.
  EXPECT_EQ(category, "");
  tour.End();
  MissingRessourcesPopupManager::OpenedMissingResourcesOverlay(CurrencyType::TravelCards, 3);
  game.Tap("Get more");
  EXPECT_EQ(category, "TravelCards");
}

TEST_F(MicroPopups, LogCurrenciesWithoutAWayToMore) {
  game.ExpectError("There is no way to more Tickets");
  MissingRessourcesPopupManager::OpenedMissingResourcesOverlay(CurrencyType::Tickets, 1);
  EXPECT_EQ(MicroPopup::CurrentPopup(), nullptr);
}

// ---------------------------------------------------------------- Hubs

struct HubOffer : MicroPopups {
  HubOffer() {
    APIJSON::DUV_WORLD::AirportList world;
    APIJSON::DUV_HUBS::HubsListResult hubs;
    // The offered aircraft has category 5, so CDG with 10 can take it and LBG with 2 is too small.
    // Each hub shares the id of its airport, so a chosen id of 1 means CDG.
    for (const auto& [id, iata, category] : {std::tuple(1, "CDG", 10), std::tuple(2, "LBG", 2)}) {
      const auto airport = ::Make<APIJSON::DUV_WORLD::Airport>();
      airport->id = id;
      airport->i = iata;
      airport->cat = category;
      world.airportList.push_back(airport);
      const auto hub = ::Make<APIJSON::DUV_HUBS::Hub>();
      hub->id = hub->a1 = id;
      hubs.hubList.push_back(hub);
    }
    Single<DUVContainer>().UpdateAirports(world);
    Single<DUVContainer>().UpdateHubs(hubs);
    // The price equals the balance of 10 set below, just enough; a test that sets 9 is one card
    // short.
    offer.amount = 10;
    offer.aircraftDetails.category = 5;
    Single<ResourcesContainer>().TravelCards.SetValue(10);
  }
  void Ask(std::vector<Ptr<APIJSON::DUV_HUBS::Hub>> hubs) {
    popup.SetParameters(std::move(hubs));
    popup.SetConfirmationCallback(offer, [this] { ++requests; });
    popup.Open("Your aircraft");
    game.Seconds(0.5);
  }
  // Created after the home screens are shown but before the constructor body fills the containers,
  // so the popup gets its hubs only through SetParameters.
  ConfirmationPopupWithHubSelection& popup = Make<ConfirmationPopupWithHubSelection>("ui/micro/confirmationhub");
  APIJSON::OLD_SHOP::WORKSHOP::WorkshopBonus offer;
  int requests = 0;
};

// Nobody picks a hub here: the first of the list is chosen from the start.
TEST_F(HubOffer, GoesToTheChosenHub) {
  Ask(Single<DUVContainer>().Hubs().Value());
  game.Tap("Yes");
  EXPECT_EQ(requests, 1);
  EXPECT_EQ(ConfirmationPopupWithHubSelection::HubChosen()->id, 1);
}

TEST_F(HubOffer, WarnsOfAHubThatIsTooSmall) {
  Action goOn;
  Engine::Lifetime warning;
  // The door receives the rest of the purchase as an action. Keeping it lets the test show that no
  // request is made until the warning is accepted.
  Doors::WarnOfIncompatibleHub.Open(warning, [&](const Action& action) { goOn = action; });
  Ask(Single<DUVContainer>().Hubs().Value());
  game.Tap("Hubs").Tap("LBG").Seconds(0.3).Tap("Yes");
  EXPECT_EQ(requests, 0);
  goOn();
  EXPECT_EQ(requests, 1);
}

TEST_F(HubOffer, NeedsItsPriceAndAHub) {
  Single<ResourcesContainer>().TravelCards.SetValue(9);
  Ask(Single<DUVContainer>().Hubs().Value());
  game.Tap("Yes").WaitFor("Get more");
  MicroPopup::CurrentPopup()->Close();
  game.Seconds(0.5);
  game.ExpectError("There is no hub to choose");
  // With an empty list the popup logs the announced error, and "Yes" leads to no request.
  Ask({});
  game.Tap("Yes");
  EXPECT_EQ(requests, 0);
}

// With 2 the popup opens and with 3 it does not, so the limit lies between them. Closing the first
// popup matters, as the last check expects that none is current.
TEST_F(MicroPopups, AskOnlyNewPlayersWhetherTheyWantAHubOrARoute) {
  SetAirline("Sky Express", 2);
  HubBuyMicroPopup::OpenBuyHub();
  game.WaitFor("New hub");
  MicroPopup::CurrentPopup()->Close();
  game.WaitUntilGone("New hub");
  SetAirline("Sky Express", 3);
  HubBuyMicroPopup::OpenBuyHub();
  EXPECT_EQ(MicroPopup::CurrentPopup(), nullptr);
}

}  // namespace
