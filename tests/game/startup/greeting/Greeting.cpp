/*
 * Tests the popup that greets a returning player with a summary of his absence and the pages of
 * news. The usual path is Greet: the player enters, news arrive, the popup is asked to open, and
 * the test waits until it is at rest. Other tests take these steps apart to put a logout, a link,
 * newer news or a closed door between them. The last test needs no popup and checks where the
 * links in news lead.
 */
#include "game/foundation/text/Texts.h"
#include "game/notifications/Doors.h"
#include "game/startup/greeting/NewsLinks.h"
#include "game/startup/greeting/WordOfTheDayReconnectionPopup.h"
#include "game/ui/Doors.h"
#include "tests/game/startup/links/InTheGame.h"

namespace {

using News = NewsPages::WordOfTheDay;

struct Greeting : InTheGame {
  // The profits are a text, as in the record, so a test can pass one that is no number.
  static Profile Away(std::string profits = "1234567") {
    Profile profile{.id = 42, .rank = 3, .maxRank = 2, .money = 1000};
    profile.structuralProfit = 500;
    profile.flightsSince = {.flightsCount = 12, .paxCarried = 3456, .flightsBenefSince = std::move(profits)};
    return profile;
  }

  Greeting() {
    game.AddAsset("notifications/test", R"(<object><GameNotificationHandler/></object>)");
    game.Show("notifications/test");
    Put("startup/greeting/popup", 64);
    StoredPreferences().SetInt("42_sawFinderReward", 1);
    // The same id as in the profile of Away() and at the beginning of the preference's key above.
    Single<API_CV_Info>()._id_player = 42;
    Answer("/news/read", APIJSON::GLOBAL::BaseMessage());
  }

  static WordOfTheDayReconnectionPopup& Popup() { return *WordOfTheDayReconnectionPopup::Instance(); }
  static ReconnectionPopupState State() {
    return Engine::FindAsset<ReconnectionPopupEvents>("ui/rewards/reconnection")->State().Value();
  }
  static void Receive(std::vector<News> news) { Doors::WordsOfTheDayReceived({std::move(news)}); }

  // News have to arrive before the popup is asked to open. A failed ASSERT_TRUE leaves this method
  // but not the test that called it, so further failures may follow from the first.
  void Greet(std::vector<News> news = {}, const Profile& profile = Away()) {
    Enter(profile);
    Receive(std::move(news));
    ASSERT_TRUE(Popup().DisplayIfPossible());
    game.Seconds(1);
    game.WaitForRest();
  }
  static std::string TextOf(std::string_view name) { return Named<Engine::Label>(name).Text(); }
};

// The message is made from the id: 3 gives "News 3", which the tests look for on the screen.
News Text(int id, std::string link = "") {
  return {.Id = id, .Message = Format("News {0}", id), .Link = std::move(link)};
}

TEST_F(Greeting, SumsUpWhatHasHappened) {
  Greet();
  EXPECT_EQ(State(), ReconnectionPopupState::Opened);
  EXPECT_TRUE(CanRead("While you were away"));
  // Without news there is no way back to them, and closing reports nothing as read.
  EXPECT_FALSE(CanRead("BackToNews"));
  EXPECT_EQ(TextOf("FlightCount"), "12");
  EXPECT_EQ(TextOf("Rank"), "3 / 2");
  EXPECT_FALSE(CanRead("Incidents"));
  game.Tap("OK").Seconds(1);
  EXPECT_EQ(State(), ReconnectionPopupState::AllReconectionInfoDisplayed);
  EXPECT_EQ(game.Server().Count("/news/read"), 0);
}

TEST_F(Greeting, WritesItsNumbersInANewLanguage) {
  Greet();
  EXPECT_EQ(TextOf("Passengers"), "3,456");
  // The popup stays open while the language changes, and no frame runs before the check: 3456
  // turns from "3,456" into "3.456" at once.
  Single<Texts>().SetLanguage("German");
  EXPECT_EQ(TextOf("Passengers"), "3.456");
}

TEST_F(Greeting, LeavesOutAProfitThatIsNoNumber) {
  Greet({}, Away("a lot"));
  EXPECT_EQ(TextOf("Profit"), "");
}

TEST_F(Greeting, TurnsThePagesOfTheNews) {
  Greet({Text(1), {.Id = 2}, Text(3), Text(4)});
  EXPECT_TRUE(CanRead("News 1"));
  EXPECT_EQ(Engine::FindTarget("Dots").object->Children().size(), 3u);  // the second has nothing to show
  // Going back from the first page leads round to the last, as going on from the last leads to the
  // first.
  game.Tap("PreviousNews").WaitForRest();
  EXPECT_TRUE(CanRead("News 4"));
  for (const char* next : {"News 1", "News 3", "News 4"}) {
    game.Tap("NextNews").WaitForRest();
    EXPECT_TRUE(CanRead(next)) << next;
  }
  // A tap holds the page longer than the usual turn: News 4 is still there after 10 seconds and
  // gone after 14, while the next page turns within 6.
  game.Seconds(10);  // he reads
  EXPECT_TRUE(CanRead("News 4"));
  game.Seconds(4);
  EXPECT_TRUE(CanRead("News 1"));
  game.Seconds(6);
  EXPECT_TRUE(CanRead("News 3"));

  // The first step back leads from the news to the summary, the second closes the popup.
  game.Back();
  EXPECT_TRUE(CanRead("While you were away"));
  game.Back().WaitForRest();
  EXPECT_FALSE(MicroPopup::IsMicroPopupOpen());
  EXPECT_EQ(game.Server().Count("/news/read"), 1);
  // The index counts from zero. The third entry is 3, so the ids run 1, 2, 3 and the news without
  // content is reported as read too.
  EXPECT_EQ(game.Server().Last("/news/read").Field("wordsOfTheDay[2]"), "3");
}

TEST_F(Greeting, FadesFromItsSummaryToTheNews) {
  Greet({Text(1), Text(2)});
  const Engine::Group& page = Engine::FindFirst<NewsPages>()->CurrentContent().GetWidget();
  Popup().GoToReconnectionScreen();
  // The pages are 0 and 1, so 2 must be ignored and must not disturb the fade that follows.
  Popup().FadeOutAndIn(2);  // there is none
  Popup().FadeOutAndIn(0);
  // The fade has two halves: after 0.3 seconds the summary can still be read, after 0.6 the news
  // are coming in, and after 1.1 they are fully opaque.
  game.Seconds(0.3);
  EXPECT_TRUE(CanRead("While you were away"));
  game.Seconds(0.3);
  EXPECT_LT(page.Alpha(), 1);
  game.Seconds(0.5);
  EXPECT_EQ(page.Alpha(), 1);
  EXPECT_TRUE(CanRead("News 1"));
}

TEST_F(Greeting, EndsASlideOnItsPageAlsoWhenItStartsDuringAnother) {
  Greet({Text(1), Text(2), Text(3)});
  Popup().GoToNextPage();
  game.Seconds(0.3);
  // Starts 0.3 seconds into the first slide. The row must still end at exactly minus two page
  // widths, the place of the third page, and not at a distance reckoned from where it was caught.
  Popup().GoToNextPage();
  game.Seconds(1);
  EXPECT_TRUE(CanRead("News 3"));
  const Engine::Rect& row = Engine::Rect::Of(*Engine::FindTarget("NewsRow").object);
  EXPECT_FLOAT_EQ(row.AnchoredPosition().x, -2 * NewsPages::WordOfTheDayWidth);
}

TEST_F(Greeting, TakesNewerNewsOnceItIsClosed) {
  Greet({Text(1), Text(2)});
  // The open popup keeps its pages, so the player does not lose what he reads. The new list
  // replaces the old one after closing: one dot is left, not three.
  Receive({Text(5)});
  EXPECT_TRUE(CanRead("News 1"));
  game.Tap("Close").Seconds(1);
  Doors::OpenReconnectionSummary();
  game.Seconds(1);
  EXPECT_TRUE(CanRead("News 5"));
  EXPECT_EQ(Engine::FindTarget("Dots").object->Children().size(), 1u);
}

TEST_F(Greeting, RedeemsACouponAfterItHasClosed) {
  APIJSON::ACCOUNT::COUPON_CODE::CouponCode gift;
  gift.message = "You get 50 coins";
  Answer("/account/codeCoupon", gift);
  // The part after "code=" is what is sent to the server, here "ABC".
  Greet({Text(1, "code=ABC")});
  game.Tap("Get my gift").WaitFor("You get 50 coins");
  EXPECT_EQ(game.Server().Last("/account/codeCoupon").Field("codeCoupon"), "ABC");
}

TEST_F(Greeting, RedeemsACouponOnceForADoubleTap) {
  Answer("/account/codeCoupon", APIJSON::ACCOUNT::COUPON_CODE::CouponCode());
  Greet({Text(1, "code=ABC")});
  Engine::Button& page = Named<Engine::Button>("TextPage");
  // Raises the click itself twice with no frame between, so nothing that happens in a later frame
  // can hold back the second.
  for (int tap = 0; tap < 2; ++tap) page.Clicked()();
  game.Seconds(1);
  EXPECT_EQ(game.Server().Count("/account/codeCoupon"), 1);
}

TEST_F(Greeting, CanBeUsedAfterItWasClosedDuringASlide) {
  Greet({Text(1), Text(2), Text(3)});
  Receive({Text(5), Text(6)});
  game.Tap("NextNews");
  // Closes in the middle of a slide while newer news wait. Once reopened, the popup must turn its
  // pages again; which of the two new ones is shown does not matter here.
  Popup().ClosePopup("button");
  game.Seconds(2);
  Doors::OpenReconnectionSummary();
  game.Seconds(1).Tap("NextNews").WaitForRest();
  EXPECT_TRUE(CanRead("News 5") || CanRead("News 6"));
}

TEST_F(Greeting, MindsNoNewsThatComeBeforeItOpens) {
  Enter(Away());
  Receive({Text(1), Text(2)});
  Popup().DisplayIfPossible();
  game.Seconds(0.2);
  // The list becomes empty while the popup is opening. The 8 seconds after it are longer than the
  // time in which a page turns by itself, so a turn without pages would show.
  Receive({});
  game.Seconds(8);
  EXPECT_TRUE(CanRead("While you were away"));
}

TEST_F(Greeting, ComesAlsoWhenTheGameWasStartedByAnEmptyLink) {
  // After the scheme there is nothing but a space, which must not count as a link that goes first.
  game.Device().linkFollowed("cv2:// ");
  Greet();
  EXPECT_TRUE(CanRead("While you were away"));
}

TEST_F(Greeting, IsRefusedWhileSomethingIsInTheWay) {
  Enter(Away());
  Receive({});
  Lifetime doors;
  // The door answers for as long as the lifetime exists, here until the end of the test.
  Doors::ComesFromTutorialEnd.Open(doors, [] { return true; });
  EXPECT_FALSE(Popup().DisplayIfPossible());
  EXPECT_EQ(State(), ReconnectionPopupState::CannotBeDisplayed);
}

TEST_F(Greeting, LosesNothingWhileItWaits) {
  Enter(Away());
  Receive({});
  Lifetime repairGame;
  Doors::MaintenanceGameRuns.Open(repairGame, [] { return true; });
  // The first airline has a new star, the second has none. The later one must not wipe out the
  // star of the earlier, which is still celebrated at the end, once the door has closed and the
  // summary was read.
  for (const bool hasNewStar : {true, false}) {
    Profile profile = Away();
    profile.hasNewStar = hasNewStar;
    const auto airline = Make<APIJSON::AIRLINE::Airline>();
    airline->profile = Make<Profile>(profile);
    airline->irlDateTime.date = "2026-06-01 12:00:00";
    Popup().DisplayWhenPossible(airline);
    game.Seconds(1);
  }
  EXPECT_FALSE(MicroPopup::IsMicroPopupOpen());
  repairGame.Clear();
  game.WaitFor("While you were away").WaitForRest();
  EXPECT_EQ(CVPlayerPrefs::LastAirlineCall(), "") << "he may leave again before he has read it";
  game.Tap("OK").WaitFor("Congratulations!");
  EXPECT_NE(CVPlayerPrefs::LastAirlineCall(), "");
}

TEST_F(Greeting, LetsALinkGoFirst) {
  std::string shop = "none";
  Lifetime doors;
  Doors::OpenShop.Open(doors, [&](const std::string& category, std::int64_t, bool) { shop = category; });
  // The link is there before the player enters. The shop opens first, and the popup, though
  // already asked for, follows within the next two seconds.
  game.Device().linkFollowed("cv2://shop_packs");
  Enter(Away());
  Receive({});
  Popup().DisplayIfPossible();
  game.Seconds(0.7);
  EXPECT_EQ(shop, "Packs");
  EXPECT_FALSE(MicroPopup::IsMicroPopupOpen());
  game.Seconds(2);
  EXPECT_TRUE(CanRead("While you were away"));
}

TEST_F(Greeting, OpensFromTheSettingsWithoutNewsOrWheelWhenNobodyHasSentThem) {
  Enter(Away());
  // Nothing was received here, so the summary has to do with the profile alone.
  Doors::OpenReconnectionSummary();
  game.Seconds(1);
  EXPECT_EQ(TextOf("FlightCount"), "12");
  EXPECT_FALSE(CanRead("Wheel"));
}

TEST_F(Greeting, ClosesAtALogoutAndCelebratesNothing) {
  Profile rising = Away();
  rising.stars = 6;
  rising.hasNewStar = true;
  Greet({Text(1)}, rising);
  LogOut();
  game.Seconds(2);
  EXPECT_FALSE(MicroPopup::IsMicroPopupOpen());
  EXPECT_EQ(game.Server().Count("/news/read"), 0);

  // The same star again: the logout cut the first greeting short, and the celebration comes after
  // the second.
  Greet({}, rising);
  game.Tap("OK").WaitFor("Congratulations!");
}

TEST_F(Greeting, OffersAGuestToSignUpOnceUnlessHeGoesElsewhere) {
  DatabaseHandler::SaveCredentialsIntoLocalDB("guest1@ridiridoguest.example", "x");
  Greet();
  // "Later" is followed by a question that "Yes" answers. After that, closing the summary again in
  // the same session brings no second offer.
  game.Tap("OK").WaitFor("Keep your airline safe").Tap("Later").Tap("Yes").WaitForRest();
  Doors::OpenReconnectionSummary();
  game.Seconds(1).Tap("OK").WaitForRest();
  EXPECT_FALSE(MicroPopup::IsMicroPopupOpen());

  LogOut();
  Greet({Text(1, "sponsorship")});
  game.Tap("Close").WaitForRest();
  EXPECT_FALSE(MicroPopup::IsMicroPopupOpen());
}

TEST(NewsLinks, LeadWhereTheirKeywordSays) {
  GameTest game;
  std::string coupon;
  // Collects the code in a variable instead of asking the server, so the test sees what a link
  // would redeem.
  const auto find = [&](const std::string& link) {
    return FindNewsRedirection(link, [&](const std::string& code) { coupon = code; });
  };
  EXPECT_FALSE(find("").buttonKey);
  EXPECT_FALSE(find("elsewhere").isRedirection);
  // An unknown link has an empty function, so a caller must check it before calling.
  EXPECT_FALSE(find("elsewhere").go);
  EXPECT_TRUE(find("sponsorship").isRedirection);
  find("code=").go();
  EXPECT_EQ(coupon, "");
  find("http://example.org/a").go();
  EXPECT_EQ(game.Device().openedAddresses, std::vector<std::string>{"http://example.org/a"});
  EXPECT_TRUE(find("https://rezuriv.example/get").isOurStorePage);
}

}  // namespace
