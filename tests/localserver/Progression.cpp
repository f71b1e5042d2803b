/*
 * Follows what an airline earns over time: agenda steps, collection aircraft, stars, ranks,
 * seasons and the prizes of the slot game. The tests act through requests, move the clock with
 * Wait, and use WithAirline to change or read what no request offers. Rewards are checked by the
 * balance, which many tests start at 0 so that it holds nothing but what was paid. SeasonsOfServer
 * builds on the Progression fixture and adds the reading of seasons and their rankings.
 */
#include <gtest/gtest.h>

#include <set>

#include "game/world/records/Agenda.h"
#include "game/world/records/Airline.h"
#include "game/world/records/BadgeNotifications.h"
#include "game/world/records/MiniGames.h"
#include "game/world/records/OldShop.h"
#include "game/world/records/Rankings.h"
#include "localserver/agenda/Agenda.h"
#include "localserver/fleet/Aircraft.h"
#include "localserver/network/Routes.h"
#include "tests/localserver/Visitor.h"

namespace {

using namespace APIJSON;

struct Progression : testing::Test, Visitor {
  // More than a look: steps finished since the last time are named in objective, and asking again
  // leaves them out.
  AGENDA::AgendaBase List() { return Get<AGENDA::AgendaBase>("/agenda/2.0/0"); }
  Local::Money Balance(CurrencyType currency) {
    Local::Money balance = 0;
    // The Local:: is needed, because inside the fixture the plain name would find this method and
    // not the function.
    WithAirline(
        [&](Local::State& state, const Local::Airline& own) { balance = Local::Balance(state, own, currency); });
    return balance;
  }
  // Notes a step directly in the state, for steps that the tests don't reach by a request. As no
  // reply goes with it, the step is named when the agenda is next asked for.
  void Note(const char* name) {
    WithAirline([&](Local::State& state, const Local::Airline& own) { NoteDone(state, own, name); });
  }
};

TEST_F(Progression, AStepIsPaidAndNamedOnce) {
  // Seven steps are done beforehand. The gift, the wheel and the card holder bring them to ten,
  // and the agenda then goes on to its second page.
  PlayAirline(R"("zuRedod":0,"hubs":[{"iata":"CDG"}],"agenda":{"done":["workshop_dashboard","services_activate",
      "audit_route_internal_makeOne","tuto_3.0_followTheGuide1_aircraftDetail","tuto_3.0_followTheGuide2_hubDetail",
      "tuto_3.0_followTheGuide3_planning","tuto_3.0_followTheGuide4_researchDetail"]})");
  const int gift = Get<LOADING::BadgeNotification>("/loading/notification").gift.giftProfile.id;
  const auto take = [&] {
    return Post<OLD_SHOP::WORKSHOP::WorkshopEnabled>(
        "/shop/workshop/enable", Engine::WebForm().Add("bonusId", WriteNumber(gift)).Add("isGiftBonus", "true"));
  };
  // A step finished by the request itself is named in the reply to it.
  EXPECT_EQ(take().objective.at(0).appName, "gift_get");
  EXPECT_EQ(take().status, 0);
  Note("tcwheel_play");
  // Noted twice on purpose: the agenda below must name it once and not pay it again.
  Note("tcwheel_play");
  // The wheel is still waiting to be named here, but this reply doesn't name it.
  EXPECT_TRUE(
      Post<GLOBAL::BaseMessage>("/airline/researchbudget", Engine::WebForm().Add("amount", "1")).objective.empty());
  EXPECT_EQ(List().objective.size(), 1u);
  EXPECT_TRUE(List().objective.empty());
  // Everything paid so far, as the balance started at 0; a step paid twice would show here.
  EXPECT_EQ(Balance(CurrencyType::ZURedod), 10);
  Note("cardHolder_play");
  EXPECT_EQ(List().agenda.at(0).agendaId, 2);
}

TEST_F(Progression, PricesCountOnceAnAuditHasRecommendedThem) {
  PlayAirline(R"("hubs":[{"iata":"CDG"}],"routes":[{"to":"FCO"},{"to":"MAD"}])");
  std::vector<int> routes;
  WithAirline([&](Local::State& state, const Local::Airline& own) {
    for (const Local::Route& route : state.AllOf<Local::Route>(own)) routes.push_back(route.id);
  });
  // Each route is priced only once, since a new price locks it for a day. That is why the test
  // needs two routes.
  const auto price = [&](int route) {
    const auto form = Engine::WebForm()
                          .Add("lineId", WriteNumber(route))
                          .Add("priceEco", "100")
                          .Add("priceBus", "200")
                          .Add("priceFirst", "300")
                          .Add("priceCargo", "0");
    return Post<GLOBAL::BaseMessage>("/line/price", form).objective;
  };
  // There is no audit yet, so this price doesn't count, nor does the audit of the same route that
  // follows it.
  EXPECT_TRUE(price(routes.at(0)).empty());
  EXPECT_TRUE(Post<GLOBAL::BaseMessage>("/audit/internal/new/" + WriteNumber(routes.at(0))).objective.empty());
  EXPECT_TRUE(Post<GLOBAL::BaseMessage>("/audit/internal/new/" + WriteNumber(routes.at(1))).objective.empty());
  // Puts the price clearly later than the audit it has to follow.
  Wait(Local::Minute);
  const auto finished = price(routes.at(1));
  ASSERT_EQ(finished.size(), 1u);
  EXPECT_EQ(finished.at(0).appName, "audit_route_internal_makeOne");
}

TEST_F(Progression, WhatWasReachedBeforeIsntPaid) {
  PlayAirline(R"("hubs":[{"iata":"CDG"}],"routes":[{"from":"CDG","count":6}],"agenda":{"page":3})");
  const auto agenda = List();
  EXPECT_TRUE(agenda.objective.empty());
  EXPECT_EQ(agenda.agenda.size(), 5u);
  const auto& routes = agenda.agenda.at(3).achievementList.at(0);
  // The six routes show as progress, yet nothing is named as newly reached, because they were
  // there before the agenda was first asked for.
  EXPECT_EQ(routes.currentStep, 1);
  EXPECT_EQ(routes.currentValue, 6);
}

TEST_F(Progression, MoreDaysOfCollectionAircraftFollowTheFirst) {
  PlayAirline(R"("hubs":[{"iata":"CDG"}],"agenda":{"page":3})");
  const auto hasThem = [&] {
    bool isPremium = false;
    WithAirline([&](Local::State& state, const Local::Airline& own) {
      isPremium = state.Get<Local::Account>(own.id).isPremium;
    });
    return isPremium;
  };
  // The first reason for collection aircraft is the stars, the second the money booked below. The
  // agenda is asked for after each, before the clock goes on.
  WithAirline([](Local::State& state, const Local::Airline& own) {
    state.Change(own, [](Local::Airline& airline) { airline.stars = 10; });
  });
  List();
  Wait(20 * Local::Day);
  EXPECT_TRUE(hasThem());
  WithAirline([](Local::State& state, const Local::Airline& own) {
    static const Local::Category gift{"test.gift", "gift", "Test"};
    Local::Book(state, own, gift, 2'000'000'000, {.label = "Test"});
  });
  List();
  Wait(20 * Local::Day);
  // Forty days after the first reward the aircraft are still there, so the second added its days
  // to the first. They belong to the account, which is why a reset of the airline doesn't take
  // them.
  Post<GLOBAL::BaseMessage>("/account/reset");
  EXPECT_TRUE(hasThem());
  // 20 + 20 + 21 days: by day 61 both rewards have run out.
  Wait(21 * Local::Day);
  EXPECT_FALSE(hasThem());
}

TEST_F(Progression, StarsAreEarnedAtMidnightAndKept) {
  PlayAirline(R"("dollars":150000000,"zuRedod":0,"agenda":{"page":3})");
  const auto stars = [&] { return Get<AIRLINE::Airline>("/airline").profile->stars; };
  // The money is there from the start, but stars are counted only when a day ends.
  EXPECT_EQ(stars(), 1);
  Wait(Local::Day);
  EXPECT_EQ(stars(), 3);
  EXPECT_EQ(Balance(CurrencyType::ZURedod), 5) << "A name to remember";
  WithAirline([](Local::State& state, const Local::Airline& own) {
    static const Local::Category loss{"test.loss", "finance", "Test"};
    // Takes away 140 of the 150 million, so a count from scratch might give fewer stars; those
    // once earned have to stay.
    Local::Book(state, own, loss, -140'000'000, {.label = "Test"});
  });
  Wait(Local::Day);
  EXPECT_EQ(stars(), 3);
}

TEST_F(Progression, RowProfileAndOwnRankAgree) {
  PlayAirline("");
  const auto own = Get<RANKING::RankingResult>("/ranking");
  const auto row = std::ranges::find(own.list, airline, [](const auto& player) { return player.airline.id; });
  ASSERT_NE(row, own.list.end());
  const auto profile = Get<AIRLINE::Airline>("/airline").profile;
  EXPECT_EQ(row->rank, profile->rank);
  EXPECT_EQ(own.paging.totalCount, profile->maxRank);
  const auto top = Get<RANKING::RankingResult>("/ranking/1").list.at(0);
  // The base path holds the airline's id, so exchanging the id lets the same requests ask about
  // the leading airline. The old path is kept in home.
  const std::string home = std::exchange(base, ReplaceAll(base, WriteNumber(airline), WriteNumber(top.airline.id)));
  const auto other = Get<AIRLINE::Airline>("/airline");
  EXPECT_EQ(other.profile->rank, 1);
  EXPECT_EQ(other.profile->valorization, top.valorization);
  // The ranking around an airline is given to its own player only.
  EXPECT_EQ(Get<RANKING::RankingResult>("/ranking").status, 0);
  // Has to come before the report, which the player's own airline must send.
  base = home;
  const std::string report = "/airline/report/" + WriteNumber(top.airline.id);
  const auto form = Engine::WebForm().Add("reportName", "1").Add("reportLiveries", "0").Add("reportCommunication", "0");
  EXPECT_EQ(Post<AIRLINE::ReportResponse>(report, form).reportsLeft, 2);
  // The same airline can't be reported again, though two reports are left.
  EXPECT_EQ(Post<AIRLINE::ReportResponse>(report, form).status, 0);
}

TEST_F(Progression, WhoCameLaterTookNoPartInTheSeasons) {
  constexpr int magnate = 8;
  PlayAirline("", magnate);
  const auto veteran = Get<AIRLINE::Airline>("/airline").profile;
  EXPECT_EQ(veteran->rankingsMagnate.front().rank, 7);
  EXPECT_EQ(veteran->badges.size(), 2u);
  // Moves the clock on, so that the new founding date is later than the seasons that have already
  // ended.
  Wait(Local::Minute);
  WithAirline([&](Local::State& state, const Local::Airline& own) {
    state.Change(own, [&](Local::Airline& founded) { founded.foundedAt = state.Now(); });
  });
  const auto newcomer = Get<AIRLINE::Airline>("/airline").profile;
  // -1 stands for a season without the airline, and the ranking of that season must not list it
  // either.
  EXPECT_EQ(newcomer->rankingsMagnate.front().rank, -1);
  EXPECT_TRUE(newcomer->badges.empty());
  const auto ranking = Get<RANKINGMAGNATESEASON::RankingResult>("/rankingMagnateSeason/null/3").list;
  EXPECT_EQ(std::ranges::count(ranking, airline, [](const auto& player) { return player.airline.id; }), 0);
}

struct SeasonsOfServer : Progression {
  static constexpr int Magnate = 8;
  static constexpr Local::Time SeasonLength = 28 * Local::Day;

  std::vector<AIRLINE::RankingsMagnate> Seasons() { return Get<AIRLINE::Airline>("/airline").profile->rankingsMagnate; }
  // Puts the first three pages one after the other, so the airline with rank r is at index r - 1.
  std::vector<RANKINGMAGNATESEASON::RankedPlayer> Ranking(int season) {
    std::vector<RANKINGMAGNATESEASON::RankedPlayer> all;
    for (int page = 1; page <= 3; ++page) {
      const std::string path = Format("/rankingMagnateSeason/{0}/{1}", page, season);
      std::ranges::copy(Get<RANKINGMAGNATESEASON::RankingResult>(path).list, std::back_inserter(all));
    }
    return all;
  }
};

TEST_F(SeasonsOfServer, OneEndsEveryFourWeeksAlsoWhileThePlayerIsAway) {
  PlayAirline(R"("dollars":20000000000,"zuRedod":0,"travelCards":0)", Magnate);
  // 27 days pass without an end. After 56 more, at day 83, the ends of day 28 and day 56 are past
  // and the one of day 84 is still to come, so 3 seasons become 5.
  Wait(SeasonLength - Local::Day);
  EXPECT_EQ(Seasons().size(), 3u);
  Wait(2 * SeasonLength);

  const auto profile = Get<AIRLINE::Airline>("/airline").profile;
  ASSERT_EQ(profile->rankingsMagnate.size(), 5u);
  const auto& last = profile->rankingsMagnate.front();
  EXPECT_EQ(last.season, 5);
  EXPECT_EQ(last.startDate.GetDateTime(), profile->rankingsMagnate[1].endDate.GetDateTime().AddDays(1));
  std::int64_t coins = 0, cards = 0;
  for (int season = 4; season <= 5; ++season) {
    // The newest season comes first: season 5 is at index 0 and season 4 at index 1.
    const auto& told = profile->rankingsMagnate[static_cast<std::size_t>(5 - season)];
    EXPECT_EQ(Ranking(season).at(static_cast<std::size_t>(told.rank) - 1).airline.id, airline);
    coins += told.gains.rewards.ZuRedod;
    cards += told.gains.rewards.TC;
  }
  EXPECT_GT(coins, 0);
  // The airline began with no coins and no cards, so it must own exactly what the two seasons say
  // they gave.
  EXPECT_EQ(Balance(CurrencyType::ZURedod), coins);
  EXPECT_EQ(Balance(CurrencyType::TravelCards), cards);
  std::set<int> badges;
  // insert reports false in second when the id was there already.
  for (const auto& badge : profile->badges) EXPECT_TRUE(badges.insert(badge.id).second) << "A badge is shown once";
}

TEST_F(SeasonsOfServer, OnlyWhoWasThereTookPart) {
  PlayAirline(R"("zuRedod":0)", Magnate);
  const auto setTutorial = [&](bool isRunning) {
    WithAirline([=](Local::State& state, const Local::Airline& own) {
      state.Change(own, [=](Local::Airline& changed) { changed.isInTutorial = isRunning; });
    });
  };
  // An airline in its tutorial takes no part. The season ends while it is still running, and
  // ending it afterwards brings no rank and no coins.
  setTutorial(true);
  Wait(SeasonLength);
  setTutorial(false);
  Wait(Local::Day);
  EXPECT_EQ(Seasons().front().season, 4);
  EXPECT_EQ(Seasons().front().rank, -1);
  EXPECT_EQ(Balance(CurrencyType::ZURedod), 0);

  Wait(SeasonLength);
  // Kept before the reset, because the profile forgets the rank with it.
  const int rank = Seasons().front().rank;
  EXPECT_EQ(Ranking(5).at(static_cast<std::size_t>(rank) - 1).airline.id, airline);
  Post<GLOBAL::BaseMessage>("/account/reset");
  EXPECT_EQ(Seasons().front().rank, -1);
  // The row keeps its place, so the ranks of the others don't move, but with id 0 it no longer
  // leads to an airline.
  EXPECT_EQ(Ranking(5).at(static_cast<std::size_t>(rank) - 1).airline.id, 0);
}

// As in a store whose server didn't go on with them.
TEST_F(SeasonsOfServer, ThoseThatAreBehindEndTogether) {
  PlayAirline("");
  Wait(2 * SeasonLength);
  WithAirline([](Local::State& state, const Local::Airline& own) {
    // Two seasons' time has passed in another game. Only now does the airline belong to Magnate,
    // so the next day has two ends to catch up on.
    state.Change(own, [](Local::Airline& changed) { changed.game = Magnate; });
  });
  Wait(Local::Day);
  // The base path names the game as well, and has to follow the change.
  base = ReplaceAll(base, "/pro", "/magnate");
  EXPECT_EQ(Seasons().size(), 5u);
  // The older of the two must be ranked too, not only the newest.
  EXPECT_GT(Seasons()[1].rank, 0);
}

TEST_F(Progression, AGamePaysWhatItsWheelsSay) {
  PlayAirline(R"("dollars":0,"slot":{"tickets":60,"draws":[3,0]})");
  const auto rules = Get<SlotCockpitGame::RulesResult>("/cockpitASous/rules").rules;
  EXPECT_EQ(rules.nbOfTickets, 60);
  Local::Money won = 0;
  for (int game = 0; game < 50; ++game) {
    const auto result = Post<SlotCockpitGame::PlayResults>("/cockpitASous/play").result;
    // Stays 0 when no entry matches the wheels, so a game without a win has to pay nothing.
    int expected = 0;
    for (const auto& category : rules.winnings) {
      for (const auto& gains : category.gains) {
        if (gains.lots == result.wheels) expected = gains.label.amountVip + gains.label.amountBonus;
      }
    }
    EXPECT_EQ(result.gain.gainAmount, expected);
    // Only gains of type d are dollars; the others are checked against the rules but left out of
    // the sum.
    if (result.gain.gainType == "d") won += expected;
  }
  EXPECT_EQ(Balance(CurrencyType::Dollars), won);
  EXPECT_GE(won, 5'700'000);
  // After 50 games the next one is refused, although the airline started with 60 tickets.
  EXPECT_EQ(Post<SlotCockpitGame::PlayResults>("/cockpitASous/play").status, 0);
}

TEST_F(Progression, TheAircraftOfAnEventComesToNoSubsidiary) {
  // The first hub is the subsidiary. The 2 expected below is the id of the other hub, not the
  // status of this one.
  PlayAirline(R"("hubs":[{"iata":"CDG","status":2},{"id":2,"iata":"LHR"}],"slot":{"tickets":5,"hasEvent":true})");
  for (int game = 0; game < 5; ++game) Post<SlotCockpitGame::PlayResults>("/cockpitASous/play");
  WithAirline([](Local::State& state, const Local::Airline& own) {
    EXPECT_EQ(state.AllOf<Local::Aircraft>(own).at(0).get().hub, 2);
  });
}

TEST_F(Progression, AnAdvertIsPaidOnce) {
  PlayAirline(R"("slot":{"tickets":0})");
  const auto form = Engine::WebForm().Add("transactionDate", "now").Add("hash", "proof");
  EXPECT_EQ(Post<SlotCockpitGame::ValidateAds>("/cockpitASous/validateAds", form).data.nbOfTickets, 3);
  // The same proof sent again must leave 3 tickets, not make 6.
  EXPECT_EQ(Post<SlotCockpitGame::ValidateAds>("/cockpitASous/validateAds", form).data.nbOfTickets, 3);
}

}  // namespace
