/*
 * Checks the summary of everything that waits for the player, from the server's reply to the
 * badges on the buttons. The handler asks for it, turns the reply into a Model, and publishes its
 * parts as lists, values and doors that badges and rewards react to. Tests either let it ask the
 * scripted server or hand it a Model directly, which skips the request and its cache. Time matters
 * throughout: there is a poll every seven minutes and a short cache in front of the other
 * requests, and a logout ends both.
 */
#include <gmock/gmock.h>

#include "engine/reflect/Json.h"
#include "game/api/Doors.h"
#include "game/foundation/settings/API_CV_Info.h"
#include "game/foundation/settings/Connection.h"
#include "game/notifications/Doors.h"
#include "game/notifications/GameNotificationHandler.h"
#include "game/notifications/badges/NotificationBadge.h"
#include "game/ui/dialogs/Loader.h"
#include "game/world/LoadingContainer.h"
#include "tests/game/ui/home/HomeScreens.h"
#include "tests/support/Replies.h"

namespace {

using APIJSON::LOADING::BadgeNotification;
using Model = GameNotificationHandler::Model;
using testing::ElementsAre;
using testing::IsEmpty;

constexpr const char* SummaryPath = "/loading/notification";

// Parts that the text leaves out keep their defaults, so a test can write just the one that it is
// about.
Model ModelOf(const std::string& json) { return Model(Engine::FromJson<BadgeNotification>(json)); }

// Everything waits, but no reward pops up.
BadgeNotification FullSummary() {
  auto reply = Engine::FromJson<BadgeNotification>(ReadSample("LOADING.BadgeNotification"));
  reply.status = 1;
  // Without a code the Model has no sponsorship, and so no reward covers the screen.
  reply.sponsorship.sponsorshipCode.clear();
  return reply;
}

// Gives the handler a server with a full answer and an empty loading record to write the auction
// rules into. Nothing is requested until a test initializes the handler, refreshes it or lets time
// pass.
struct Summaries : testing::Test, HomeScreens {
  Summaries() {
    Single<API_CV_Info>().ROOT_URL = "http://game";
    Single<LoadingContainer>().UpdateLoading1({});
    game.Server().Answer(SummaryPath, Engine::ToJson(FullSummary()));
  }
  void Refresh() {
    // An ordinary request, which the cache may answer, so calling this doesn't have to raise
    // Asked. The frames let a reply arrive.
    handler.RefreshBadgeNotification();
    game.Frames(5);
  }
  int Asked() { return game.Server().Count(SummaryPath); }
  static Object& ButtonNamed(std::string_view name) {
    for (const Engine::Button* button : Engine::FindAll<Engine::Button>(true)) {
      if (button->Object()->Name() == name) return *button->Object();
    }
    // Throws instead of returning null, so that a misspelt name isn't taken for a hidden badge.
    throw std::runtime_error("There is no button " + std::string(name));
  }
  // Of the badge on that button; empty while it is hidden.
  static std::string BadgeOn(const char* button) {
    Object* marker = ButtonNamed(button).FindBelow("Marker");
    return marker->Active() ? marker->RequireDownward<Engine::Label>().Text() : "";
  }

  // Initialized before the constructor's body runs, so the handler exists before the address and
  // the answer are set. This works because it asks for nothing on being shown.
  GameNotificationHandler& handler = Engine::ShowLayout("notifications/handlers")->Require<GameNotificationHandler>();
  // Subscriptions and doors opened with this end when the fixture does, so they don't reach into
  // the next test.
  Lifetime doors;
};

TEST(SummaryModel, KeepsWhatTheReplySays) {
  GameTest game;
  const Model full = ModelOf(ReadSample("LOADING.BadgeNotification"));
  EXPECT_THAT(full.WordsOfTheDay.WordOfTheDays, ElementsAre(Model::BadgeNotificationsWordsOfTheDay::WordOfTheDay{
                                                    12, "message text", "image text", "link text", true, true}));
  EXPECT_EQ(full.Sponsorship->TotalNewGains, 84);
  EXPECT_THAT(full.Wheel.Multipliers, ElementsAre(52.5f));

  // New sponsees count for nothing without a sponsorship code, so the sponsorship is missing here,
  // though a default Model has one. The ids keep the server's order, and a list that wasn't sent
  // is absent, not empty. The large number is the highest of 64 bits and would be damaged by a
  // signed or floating type on the way.
  const Model sparse = ModelOf(R"({"sponsorship":{"sponsorshipStatus":{"news":{"countNewSponsees":2}}},
    "auctionNotifications":{"auction":[3,1,2]},"auctionRules":{"maxSpentInBidSince":18446744073709551615}})");
  EXPECT_FALSE(sparse.Sponsorship);
  EXPECT_THAT(sparse.AuctionNotifications.Auction.value(), ElementsAre(3, 1, 2));
  EXPECT_FALSE(sparse.AuctionNotifications.Bidding);
  EXPECT_EQ(sparse.AuctionRules.MaxSpentInBidSince, UINT64_MAX);
  EXPECT_TRUE(Model().Sponsorship);
}

TEST_F(Summaries, AnAnswerIsPublishedAndItsRulesLoseTheirPriceBounds) {
  int voteTypesTold = 0, wordsTold = 0;
  handler.VoteTypes().Changes() | Subscribe(doors, [&] { ++voteTypesTold; });
  Doors::WordsOfTheDayReceived.Open(doors, [&](const auto&) { ++wordsTold; });
  handler.Initialize() | Subscribe();
  // The handler counts as enabled only after the first answer, not after the request.
  EXPECT_FALSE(handler.Enabled());
  game.Frames(5);
  EXPECT_TRUE(handler.Enabled());
  EXPECT_EQ(game.Server().Last(SummaryPath).Query("mobileOS"), "android");
  EXPECT_THAT(handler.FinishedSaleList().All(), ElementsAre(77));
  EXPECT_THAT(handler.FinishedAuctionList().All(), ElementsAre(43));
  EXPECT_TRUE(handler.HasNewAircraftSoldOnAuctionMarket().Value() && handler.IsNewAllianceDirector().Value() &&
              handler.HasNewAircraftPurchasedOnAuctionMarket().Value() && handler.IsGazetteAvailable().Value());
  APIJSON::LOADING::AuctionRules rules = FullSummary().auctionRules;
  // The two percentages are cleared before the rules are published. Everything else in them has to
  // equal the reply.
  rules.minAuctionPricePercentAllowed = rules.maxAuctionPricePercentAllowed = 0;
  EXPECT_EQ(Single<LoadingContainer>().Loading1()->auctionRules, rules);

  // One second more than the interval, so exactly one poll has come by now.
  game.Seconds(7 * 60 + 1);
  Doors::VoteTypesReceived({});
  EXPECT_EQ(voteTypesTold, 3);
  EXPECT_THAT(handler.VoteTypes().Value()->VoteTypes, IsEmpty());
  EXPECT_EQ(wordsTold, 1) << "a poll brings none";

  // An empty list and a missing one differ: the empty bids clear the finished auctions, while the
  // sales, which weren't sent, keep 77. The gift in a poll doesn't replace the one from the first
  // answer.
  handler.OnAutoBadgeNotificationSuccess(
      ModelOf(R"({"auctionNotifications":{"bidding":[]},"gift":{"giftProfile":{"id":5}}})"));
  EXPECT_THAT(handler.FinishedSaleList().All(), ElementsAre(77));
  EXPECT_THAT(handler.FinishedAuctionList().All(), IsEmpty());
  EXPECT_EQ(handler.WelcomeGiftId(), 12);
}

TEST_F(Summaries, ForTenSecondsTheLastAnswerComesAgainAsItWas) {
  Refresh();
  // Changes the published state but must not touch the cached answer. The refresh nine seconds
  // later therefore brings the free one back without a request.
  handler.DisableFreeViz();
  game.Seconds(9);
  Refresh();
  EXPECT_EQ(Asked(), 1);
  EXPECT_TRUE(handler.Notifications().VizIsFree);
  // The cache has to measure time by something other than the device's clock. Set back by an hour,
  // that clock would make the answer seem fresh for much longer.
  game.Game().Clock().SetUtcNow(game.Game().Clock().UtcNow().AddHours(-1));  // the device's clock is set right
  game.Seconds(1);
  Refresh();
  EXPECT_EQ(Asked(), 2);

  game.Server().AnswerOnce(SummaryPath, "", 500);
  // The forced call skips the cache and is the third request. It fails, so the refresh two seconds
  // later must be a fourth one, although less than ten seconds have passed.
  handler.Request({.forceCall = true}) | Subscribe([] {}, [] {});
  game.Seconds(2);
  Refresh();
  EXPECT_EQ(Asked(), 4) << "after a failure the cache doesn't count";
}

TEST_F(Summaries, AreAskedForEverySevenMinutesAlsoAfterAFailureButNotWithoutAPlayer) {
  game.Server().AnswerOnce(SummaryPath, R"({"message":"Out of order"})", 500);
  game.ExpectError("Out of order");
  // One second short of the first poll. The 422 seconds below bring the total to 841, just past
  // the polls at 420 and 840. The first of these fails, and the second has to come all the same.
  game.Seconds(7 * 60 - 1);
  EXPECT_EQ(Asked(), 0);
  game.Seconds(7 * 60 + 2);
  EXPECT_EQ(Asked(), 2);
  // A poll works in the background and must not put up the loader.
  EXPECT_FALSE(Loader::Instance());
  EXPECT_EQ(handler.Notifications().NewsUnreadCount, 69);
  Connection::LogoutSubject().Next();
  // After the logout a whole interval passes without a request.
  game.Seconds(7 * 60);
  EXPECT_EQ(Asked(), 2);
}

TEST_F(Summaries, ALogoutLeavesNothingForTheNextPlayer) {
  ShowHome();
  Refresh();
  Connection::LogoutSubject().Next();
  EXPECT_EQ(handler.Notifications(), Model());
  EXPECT_EQ(handler.WelcomeGiftId(), 0);
  EXPECT_TRUE(handler.FinishedSaleList().Empty() && handler.FinishedAuctionList().Empty());
  EXPECT_FALSE(handler.IsNewAllianceDirector().Value() || handler.HasNewAircraftSoldOnAuctionMarket().Value() ||
               handler.VoteTypes().Value());
  game.Seconds(1);
  EXPECT_EQ(BadgeOn("Aircraft"), "");
  // The logout has also emptied the cache: this refresh comes well within ten seconds and still
  // asks the server.
  Refresh();
  EXPECT_EQ(Asked(), 2);
}

TEST_F(Summaries, NewSponseesBringTheirReward) {
  ShowHome();
  Put("ui/rewards/popups", 16);
  // A code without new sponsees brings no reward. The sample that follows has both.
  handler.OnAutoBadgeNotificationSuccess(ModelOf(R"({"sponsorship":{"sponsorshipCode":"A"}})"));
  game.Seconds(1);
  EXPECT_FALSE(CanRead("Main"));
  handler.OnAutoBadgeNotificationSuccess(ModelOf(ReadSample("LOADING.BadgeNotification")));
  game.WaitFor("*51*");
}

// ---------------------------------------------------------------- Badges

TEST_F(Summaries, EachBadgeOfTheHomePageShowsItsOwnPart) {
  ShowHome();
  // An empty button name means that no badge may show. The slot game needs both the permission and
  // a game left, and the gazette needs to be available as well as to have news. The aircraft
  // button adds both auction lists: 2 + 1 = 3.
  const struct {
    const char *json, *button, *text;
  } cases[] = {
      {R"({"news":{"count":4}})", "Alliance", "4"},
      {R"({"auctionNotifications":{"auction":[1,2],"bidding":[3]}})", "Aircraft", "3"},
      {R"({"cockpitASous":{"isAllowToPlay":true,"nbRemainingGames":1}})", "SlotCockpit", "!"},
      {R"({"cockpitASous":{"isAllowToPlay":true}})", "", ""},
      {R"({"cockpitASous":{"nbRemainingGames":1}})", "", ""},
      {R"({"gazetteV2":{"isAvailable":true,"hasNewEvent":true}})", "Gazette", "!"},
      {R"({"gazetteV2":{"hasNewEvent":true}})", "", ""},
      {R"({"workshopGifts":[{}]})", "Shop", "!"},
  };
  for (const auto& [json, shownOn, text] : cases) {
    handler.OnAutoBadgeNotificationSuccess(ModelOf(json));
    game.Frames(2);
    // All buttons are checked for each case, so a badge left over from the case before, or one
    // that reacts to another's part, is found.
    for (const char* button : {"Alliance", "Aircraft", "SlotCockpit", "Gazette", "Shop", "Agenda"}) {
      EXPECT_EQ(BadgeOn(button), std::string_view(button) == shownOn ? text : "") << json << " on " << button;
    }
  }
  Refresh();
  game.Seconds(1).SavePicture("badges-home");
}

TEST_F(Summaries, TheLuggageOpensForAGameThatIsNotLocked) {
  const Object& shown = game.ShowWritten(R"(<object at="fill"><image name="Luggage" size="96"/>
    <object template="notifications/badges/games" luggageSprite="#Luggage"/></object>)");
  const auto& luggage = shown.FindBelow("Luggage")->Require<Engine::Image>();
  handler.OnAutoBadgeNotificationSuccess(ModelOf(R"({"vizIsFree":true})"));
  EXPECT_EQ(luggage.Sprite(), Engine::FindSprite("Picto_Games_open"));
  Doors::FeatureIsLocked.Open(doors, [](std::string_view name) { return name == "viz"; });
  // Opening the door doesn't tell the badges that something has changed, so they are refreshed by
  // hand. The viz is still free, and the lock alone closes the luggage.
  BadgeList::RefreshBadges();
  EXPECT_EQ(luggage.Sprite(), Engine::FindSprite("Picto_Games_closed"));
}

// Each auction tab leaves out the other list: Sales shows the 2 sold, Bids the 1 that was bid on.
// Reading one list clears its badge and leaves the other list and its count as they were.
TEST_F(Summaries, ATabCountsItsOwnListUntilThatIsRead) {
  game.ShowWritten(R"(<row spacing="200">
    <button name="Sales"><object template="notifications/badges/auctions" countBidding="false"/></button>
    <button name="Bids"><object template="notifications/badges/auctions" countMyAuctions="false"/></button>
    <button name="Mail"><object template="notifications/badges/badge">
      <MailNotificationBadge marker="#Marker" label="#Count"/></object></button></row>)");
  handler.OnAutoBadgeNotificationSuccess(
      ModelOf(R"({"auctionNotifications":{"auction":[1,2],"bidding":[3]},"messages":{"unread":5}})"));
  const auto all = [&] {
    BadgeList::RefreshBadges();
    game.Frames(2);
    return BadgeOn("Sales") + "," + BadgeOn("Bids") + "," + BadgeOn("Mail");
  };
  EXPECT_EQ(all(), "2,1,5");
  handler.OnMyAuctionsRead();
  EXPECT_EQ(all(), "2,,5");
  EXPECT_EQ(handler.FinishedSaleList().Count(), 2u);
  handler.OnMyAuctionSalesRead();
  handler.AllMessagesRead();
  EXPECT_EQ(all(), ",,");
}

TEST_F(Summaries, TheAgendaWigglesWhileGuidedObjectivesAreLeft) {
  bool isGuided = false;
  // Reads the flag by reference, so the test can switch guidance off halfway.
  Doors::AgendaIsGuided.Open(doors, [&] { return isGuided; });
  Doors::RemainingObjectives.Open(doors, [] { return 3; });
  ShowHome();
  const Engine::Rect& icon = Engine::Rect::Of(*ButtonNamed("Agenda").FindBelow("Symbol"));
  // Counts the starts of wiggles: frames in which the icon leaves its rest position. At 30 frames
  // a second this covers 270 frames, and three starts mean one every three seconds.
  const auto wigglesInNineSeconds = [&] {
    BadgeList::RefreshBadges();
    int wiggles = 0;
    for (int frame = 0; frame < 9 * 30; ++frame) {
      const bool rested = icon.Rotation() == 0;
      game.Frames(1);
      wiggles += rested && icon.Rotation() != 0;
    }
    return wiggles;
  };
  isGuided = true;
  EXPECT_EQ(wigglesInNineSeconds(), 3);
  EXPECT_EQ(BadgeOn("Agenda"), "3");
  // Three objectives are still left, but without guidance neither the movement nor the number may
  // remain.
  isGuided = false;
  EXPECT_EQ(wigglesInNineSeconds(), 0);
  EXPECT_EQ(BadgeOn("Agenda"), "");
}

}  // namespace
