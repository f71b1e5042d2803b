/*
 * Takes players through the life of an account: registering, redeeming coupons and friends' codes,
 * starting over, deleting, and catching up after an absence. Each test builds its own Visitor,
 * which acts as the client, and gives it a world through SetState, Play or PlayAirline before
 * asking for anything. Many checks repeat a request, because a gift, a code or a piece of news may
 * count only once. Where replies tell too little, WithAirline looks into the server's state.
 */
#include <gtest/gtest.h>

#include "game/world/records/BadgeNotifications.h"
#include "game/world/records/StartUp.h"
#include "localserver/alliances/Alliances.h"
#include "localserver/flying/Flights.h"
#include "tests/localserver/Visitor.h"

namespace Local {
namespace {

using APIJSON::ACCOUNT::COUPON_CODE::CouponCode;
using APIJSON::GLOBAL::BaseMessage;
using APIJSON::LOADING::BadgeNotification;
using APIJSON::LOADING::Loading1;

// A friend's code needs a giver and a taker on the same server; LogIn switches the one visitor
// between them.
constexpr const char* TwoFriends = R"({"accounts": [
    {"email": "ada@b", "password": "secret", "airline": {"name": "Ada Air"}},
    {"email": "ben@b", "password": "secret", "airline": {"name": "Ben Jet"}}]})";

CouponCode Redeem(Visitor& visitor, const std::string& code) {
  return visitor.Post<CouponCode>("/account/codeCoupon", Engine::WebForm().Add("codeCoupon", code));
}

TEST(Players, GetTheirRegistrationGiftOnce) {
  Visitor visitor;
  visitor.server.SetState(
      R"({"accounts":[{"email":"guest1@ridiridoguest.example","password":"secret","airline":{"dollars":100}}]})");
  visitor.LogIn("guest1@ridiridoguest.example", "secret");
  // The first address makes the guest a registered player and brings the gift. Sending it again,
  // going back to the guest address and registering anew must all leave the balance at 100 plus
  // one gift.
  for (const char* email :
       {"ada@example.org", "ada@example.org", "guest1@ridiridoguest.example", "byron@example.org"}) {
    const auto reply = visitor.Post<BaseMessage>("/account/update/email", Engine::WebForm().Add("newEmail", email));
    EXPECT_EQ(reply.ressources.dollar, 100 + RegistrationGift) << email;
  }
}

TEST(Players, RedeemACouponOnce) {
  Visitor visitor;
  visitor.PlayAirline(R"("zuRedod": 1)");
  // Spaces and lower case are forgiven, and 1 + 50 makes 51.
  EXPECT_EQ(Redeem(visitor, " welcome50 ").ressources.zuRedod, 51);
  EXPECT_EQ(Redeem(visitor, "WELCOME50").status, 0);
  EXPECT_EQ(Redeem(visitor, "unheard of").status, 0);
}

TEST(Players, BringEachOtherIntoTheGame) {
  Visitor visitor;
  visitor.server.SetState(TwoFriends);
  visitor.LogIn("ada@b", "secret");
  using APIJSON::ACCOUNT::SPONSORSHIP::Sponsorship;
  const std::string code = visitor.Get<Sponsorship>("/account/sponsorship").sponsorshipProfile.sponsorshipCode;
  EXPECT_EQ(Redeem(visitor, code).message, "This is your own code.");

  visitor.LogIn("ben@b", "secret");
  EXPECT_EQ(Redeem(visitor, code).status, 1);
  EXPECT_EQ(Redeem(visitor, code).status, 0);

  visitor.LogIn("ada@b", "secret");
  const auto news = [&] {
    return visitor.Get<BadgeNotification>("/loading/notification").sponsorship.sponsorshipStatus.news;
  };
  // Asking is what marks the news as told, so the first request finds Ben and the second nobody.
  EXPECT_EQ(news().countNewSponsees, 1);
  EXPECT_EQ(news().countNewSponsees, 0);
}

TEST(Players, BringNobodyAfterAWeek) {
  Visitor visitor;
  visitor.server.SetState(TwoFriends);
  visitor.LogIn("ada@b", "secret");
  // Has to be built before Ben logs in, as visitor.airline goes with the login.
  const std::string code = Format("CEO{0}", visitor.airline);
  visitor.LogIn("ben@b", "secret");
  // Exactly seven days are already too many.
  visitor.Wait(7 * Day);
  EXPECT_EQ(Redeem(visitor, code).message, "The time for a friend's code is over.");
}

TEST(Players, BeginAnewWithTheirLoginAndNothingElse) {
  Visitor visitor;
  visitor.Play("alliance-member");
  const int id = visitor.airline;
  // Redeemed before the reset, so that the refusal further down shows that used coupons are
  // remembered through it.
  Redeem(visitor, "WELCOME50");
  EXPECT_EQ(visitor.Post<BaseMessage>("/account/reset").status, 1);
  EXPECT_EQ(visitor.airline, id);
  const auto profile = visitor.Get<Loading1>("/loading/1").profile;
  EXPECT_EQ(profile->fleet.count, 0);
  EXPECT_EQ(profile->network.hub.count, 0);
  EXPECT_EQ(Redeem(visitor, "WELCOME50").status, 0);
  visitor.WithAirline([](const State& state, const Airline& airline) {
    EXPECT_FALSE(state.Find<Membership>(airline.id));
    EXPECT_EQ(Balance(state, airline), StartingCapital().dollars);
  });
}

TEST(Players, LeaveNoAllianceWithoutADirector) {
  Visitor visitor;
  visitor.Play("alliance-director");
  visitor.Post<BaseMessage>("/account/reset");
  visitor.WithAirline([](const State& state, const Airline& airline) {
    const Alliance* const left = FindAllianceByAcronym(state, "WIND");
    ASSERT_TRUE(left);
    // 0 would mean that nobody directs the alliance, and the airline's own id that it kept the
    // post despite its reset.
    EXPECT_NE(DirectorOf(state, *left), 0);
    EXPECT_NE(DirectorOf(state, *left), airline.id);
  });

  // Here nobody else is there to take over, so the alliance itself has to go.
  visitor.PlayAirline(R"("alliance": {"acronym": "NEW", "name": "Newcomers"})");
  visitor.Post<BaseMessage>("/account/reset");
  visitor.WithAirline([](const State& state, const Airline&) { EXPECT_FALSE(FindAllianceByAcronym(state, "NEW")); });
}

TEST(Players, NeverComeBackOnceDeleted) {
  Visitor visitor;
  visitor.PlayAirline("");
  // The key marks both deletions as one request, so the second gets the first one's answer instead
  // of failing on an account that is gone.
  visitor.headers = {{"Idempotency-Key", "one"}};
  EXPECT_EQ(visitor.Post<BaseMessage>("/account/soft_delete").status, 1);
  EXPECT_EQ(visitor.Post<BaseMessage>("/account/soft_delete").status, 1) << "its first reply was lost";
  EXPECT_NE(visitor.Get<BaseMessage>("/loading/1").status, 1);
  EXPECT_NE(visitor.LogIn("a@b", "secret").errorCode, 0);
}

TEST(Players, HearTheNewsUntilTheyHaveReadIt) {
  Visitor visitor;
  visitor.PlayAirline("");
  const auto news = [&] { return visitor.Get<BadgeNotification>("/loading/notification").wordOfTheDay; };
  ASSERT_EQ(news().size(), 3u);
  EXPECT_EQ(news().size(), 3u);
  visitor.Ask(Engine::HttpMethod::Get, "/../../.." + news()[1].image);
  // Two of the three are marked as read, which leaves the one that links to the shop.
  visitor.Post<BaseMessage>("/news/read", Engine::WebForm().Add("wordsOfTheDay[0]", "1").Add("wordsOfTheDay[1]", "3"));
  ASSERT_EQ(news().size(), 1u);
  EXPECT_EQ(news()[0].link, "shop");
}

TEST(Players, HearOfANewStarOnce) {
  Visitor visitor;
  visitor.PlayAirline(R"("stars": 6, "toldStars": 5)");
  EXPECT_TRUE(visitor.Get<Loading1>("/loading/1").profile->hasNewStar);
  EXPECT_FALSE(visitor.Get<Loading1>("/loading/1").profile->hasNewStar);
}

TEST(Players, HearWhatHasFlownWithoutThem) {
  Visitor visitor;
  visitor.now = visitor.now.Date();  // of a long absence, only whole days count
  visitor.Play("new-star");
  const DateTime left = visitor.now;
  const auto flown = [&] {
    Money sum = 0;
    visitor.WithAirline([&](const State& state, const Airline& airline) {
      for (const Line& line : state.AllOf<Line>(airline)) sum += line.category.starts_with("flight.") ? line.amount : 0;
    });
    return sum;
  };
  const Money before = flown();
  // The waits add up while left stays put, so the second round covers 20 days and 20 hours. The
  // flights have to outnumber about 8 in the first round and 200 in the second.
  for (const Time absence : {20 * Hour, 20 * Day}) {
    visitor.Wait(absence);
    const auto since =
        visitor.Get<APIJSON::AIRLINE::Airline>(Format("/airline/{0}", left.UnixSeconds())).profile->flightsSince;
    EXPECT_GT(since.flightsCount, 10 * absence / Day);
    EXPECT_GT(since.paxCarried, since.flightsCount);
    // The bookings from before the absence are taken off, so both sides count from the same
    // moment.
    EXPECT_EQ(since.flightsBenefSince, WriteNumber(flown() - before));
  }
}

}  // namespace
}  // namespace Local
