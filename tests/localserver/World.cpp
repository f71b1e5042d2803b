/*
 * Checks the local server's airports and rival airlines from two sides: directly through
 * Local::TheWorld() and Local::Rivals(), and through the replies that a logged-in Visitor gets.
 * The direct tests hold the data to ranges and known places; the others show that locale, closed
 * airports and passing time reach the client.
 */
#include "localserver/world/World.h"

#include <gmock/gmock.h>

#include <algorithm>

#include "game/world/records/HubTrade.h"
#include "game/world/records/StartUp.h"
#include "localserver/fleet/Aircraft.h"
#include "localserver/rivals/Rivals.h"
#include "tests/localserver/Visitor.h"

using namespace APIJSON;

namespace {

TEST(World, IsTheRealOneWithCategories) {
  const auto& places = Local::TheWorld().Places();
  EXPECT_EQ(places.size(), 3214u);
  int counts[11] = {};
  for (const Local::Place& place : places) {
    // Fatal on purpose, as the category is the index into counts on the next line: outside 0 to 10
    // it would write past the array. Slot 0 stays unused.
    ASSERT_TRUE(place.airport->cat >= (place.isLarge ? 6 : 1) && place.airport->cat <= 10);
    ++counts[place.airport->cat];
  }
  for (int category = 1; category <= 10; ++category) EXPECT_GT(counts[category], 60) << category;
  EXPECT_NEAR(counts[9] + counts[10], 150, 10);
  for (const char* iata : {"BOD", "BSL"}) EXPECT_LT(Local::TheWorld().At(iata).airport->cat, 9) << iata;
  for (const char* iata : {"CDG", "LAX", "SYD", "JNB"}) EXPECT_GE(Local::TheWorld().At(iata).airport->cat, 9) << iata;

  const Local::Place& heathrow = Local::TheWorld().At("LHR");
  const Local::Place& easterIsland = Local::TheWorld().At("IPC");
  EXPECT_EQ(heathrow.airport->cat, 10);
  EXPECT_GT(Local::HubPrice(heathrow), Local::HubPrice(easterIsland) * 10);
  // Compares addresses: looking up by id and by code must lead to the same object, not to an equal
  // copy.
  EXPECT_EQ(&Local::TheWorld().At(heathrow.airport->id), &heathrow);

  const auto countries = Local::TheWorld().Airports("en").countryList;
  const auto fiji = std::find_if(countries.begin(), countries.end(), [](const auto& one) { return one->n == "Fiji"; });
  // A plain mean of longitudes such as 179 and -179 would be 0, in the wrong half of the world;
  // 177 to 181 is accepted here.
  EXPECT_NEAR((*fiji)->lg, 179, 2);  // on both sides of the date line
}

TEST(World, NamesACityWithoutWhatLiesAroundIt) {
  for (const Local::Place& place : Local::TheWorld().Places()) {
    EXPECT_EQ(place.airport->ct.find_first_of("/("), std::string::npos) << place.airport->ct;
  }
}

TEST(World, IsNamedInTheLanguageOfTheAccount) {
  Visitor visitor;
  visitor.PlayAirline("");
  // Changes the account's locale before asking for the world, then puts countries and continents
  // into one list, so that one matcher covers both.
  const auto names = [&](const char* locale) {
    visitor.Post<GLOBAL::BaseMessage>("/account/update/locale", Engine::WebForm().Add("locale", locale));
    const auto world = visitor.Get<DUV_WORLD::AirportList>("/duv/world");
    std::vector<std::string> all;
    for (const auto& country : world.countryList) all.push_back(country->n);
    for (const auto& continent : world.continentList) all.push_back(continent->n);
    return all;
  };
  EXPECT_THAT(names("fr"), testing::IsSupersetOf({"Allemagne", "Amérique du Nord"}));
  EXPECT_THAT(names("ru"), testing::IsSupersetOf({"Германия", "Европа"}));
  EXPECT_THAT(names("en"), testing::IsSupersetOf({"Germany", "North America"}));
}

TEST(World, AClosedAirportIsNotForSale) {
  Visitor visitor;
  visitor.PlayAirline("");
  const auto offers = visitor.Get<HUBS::HubToBuy>("/hubtobuy/FR").hubs;
  int closed = 0;
  for (const Local::Place& place : Local::TheWorld().Places()) {
    if (place.country != "FR") continue;
    closed += !place.airport->av;
    const auto isIt = [&](const auto& offer) { return offer.id == place.airport->id; };
    // Must hold in both directions: an open airport is offered, a closed one is missing.
    EXPECT_EQ(std::any_of(offers.begin(), offers.end(), isIt), place.airport->av) << place.airport->i;
  }
  // Without this count the loop would also pass if no French airport were closed, and would prove
  // nothing about closed ones.
  EXPECT_EQ(closed, 1);
}

TEST(Rivals, HaveNetworksAndOvertakeWhoStandsStill) {
  ASSERT_EQ(Local::Rivals().size(), 40u);
  for (const Local::Rival& rival : Local::Rivals()) {
    EXPECT_EQ(Local::FindRival(rival.id), &rival);
    EXPECT_FALSE(rival.routes.empty() || rival.fleet.empty()) << rival.name;
    for (const auto& route : rival.routes) EXPECT_THAT(rival.hubs, testing::Contains(route.from));
  }
  Visitor visitor;
  visitor.PlayAirline(R"("dollars":5000000000)", 8);
  const auto rank = [&] { return visitor.Get<LOADING::Loading1>("/loading/1").profile->rank; };
  const int first = rank();
  // Forty rivals and the player make ranks 1 to 41. Starting from 2 to 40 means that there are
  // rivals on both sides and room to fall.
  EXPECT_TRUE(first > 1 && first < 41) << first;
  visitor.Wait(50 * Local::Day);
  // A greater number is a worse rank. The lambda asks the server anew, so this is the rank after
  // the 50 days.
  EXPECT_GT(rank(), first);
}

}  // namespace
