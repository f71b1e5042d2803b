/*
 * Tests how an airline without an alliance finds, founds and joins one on the local server. The
 * fixture plays a prepared airline, and its helpers send the same calls as the game and address
 * alliances by acronym. Refusals show as status 0 or an error code, and the tests then look at the
 * state again to see that nothing has happened. Time passes only through Wait, so deadlines can be
 * tested to the second.
 */
#include <gtest/gtest.h>

#include <set>

#include "localserver/alliances/Territories.h"
#include "tests/localserver/Visitor.h"

using namespace APIJSON::ALLIANCE::CV_JSON_Alliance;
using APIJSON::GLOBAL::BaseMessage;
using Engine::WebForm;

namespace {

struct AllianceSeeker : testing::Test {
  AllianceSeeker() { client.Play("alliance-seeker"); }

  std::vector<AllianceProfileRaw> Search(const std::string& query) {
    return client.Get<AllianceListBase>("/alliance/search?page=1&" + query).alliances;
  }
  // Asks the server anew each time, so fields such as `canceled` are current. Throws if nothing is
  // found.
  AllianceProfileRaw Called(const std::string& acronym) { return Search("acronymOrName=" + acronym).at(0); }
  BaseMessage Order(const std::string& what, const std::string& acronym) {
    return client.Post<BaseMessage>("/alliance/" + what, WebForm().Add("allianceId", WriteNumber(Called(acronym).id)));
  }
  std::string OwnAcronym() { return client.Get<MyAllianceRaw>("/alliance/myAlliance").allianceProfile.acronym; }
  // The airport is CDG whatever the country, so another `country` gives an order whose two places
  // don't match.
  AlliancesBoardingDeskExitBase Found(const std::string& acronym, int coins, const char* country = "CDG") {
    return client.Post<AlliancesBoardingDeskExitBase>(
        "/alliance/create", WebForm()
                                .Add("airportId", WriteNumber(Local::TheWorld().At("CDG").airport->id))
                                .Add("countryId", WriteNumber(Local::TheWorld().At(country).airport->TerritoryId()))
                                .Add("name", "Blue Sky")
                                .Add("acronym", acronym)
                                .Add("languageId", "2")
                                .Add("visibility", "private")
                                .Add("cvc", WriteNumber(coins)));
  }

  Visitor client;
};

// For LIS the list has its ctry; for JFK it has ty instead, and ctry must be absent. The counts of
// the places must add up to the total that the server gives elsewhere.
TEST_F(AllianceSeeker, TheWorldHasEveryPlaceToFoundInButNoDividedCountry) {
  std::set<int> listed;
  int alliances = 0;
  for (const auto& place : client.Get<ClustersByCountriesBase>("/alliance/arroundtheworld").alliancesArroundTheWorld) {
    listed.insert(place.territoryId);
    alliances += place.allianceCount;
  }
  EXPECT_EQ(alliances, client.Get<AllianceCountBase>("/alliance/count").alliancesCount);
  EXPECT_TRUE(listed.contains(Local::TheWorld().At("LIS").airport->ctry));
  EXPECT_TRUE(listed.contains(Local::TheWorld().At("JFK").airport->ty));
  EXPECT_FALSE(listed.contains(Local::TheWorld().At("JFK").airport->ctry));
}

TEST_F(AllianceSeeker, FoundsOnlyWhatHeCanPayForUnderAFreeAcronym) {
  // The acronym is taken even though it is written in small letters here.
  EXPECT_EQ(Found("aur", 200).errorCode, 30509);
  // 601 is one more than he has: further down, 400 are left after paying 200.
  for (const int coins : {99, 601, 1001}) EXPECT_EQ(Found("BLUE", coins).status, 0) << coins;
  EXPECT_EQ(Found("BLUE", 200, "LIS").status, 0);
  EXPECT_EQ(OwnAcronym(), "");

  const AlliancesBoardingDeskExitBase founded = Found("BLUE", 200);
  EXPECT_EQ(founded.airlineRoleId, 0);
  // The division drops what is below a million, so just the whole millions are compared.
  EXPECT_EQ(founded.allianceProfile.money / 1'000'000, 244);
  EXPECT_EQ(founded.ressources.zuRedod, 400);
  // The same kind of order fails now, because he already belongs to an alliance.
  EXPECT_EQ(Found("RED", 200).status, 0);
}

TEST_F(AllianceSeeker, ProposesAcronymsThatAreFree) {
  const auto proposals = client.Get<AcronymGeneratorBase>("/alliance/acronymGenerator?name=Aurora").acronyms;
  ASSERT_EQ(proposals.size(), 5u);
  EXPECT_EQ(proposals[0].acronym, "AURO");
  EXPECT_EQ(client.Get<AcronymGeneratorBase>("/alliance/acronymGenerator").acronyms.size(), 5u);
}

TEST_F(AllianceSeeker, FiltersNarrowTheSearch) {
  EXPECT_EQ(Search("filter=default&languageId=2").size(), 2u);
  EXPECT_EQ(Search(Format("territoryId={0}", Called("RIM").territoryId)).size(), 1u);
  EXPECT_EQ(Search("filter=invitation").size(), 2u);
  Order("refuseInvite", "SOL");
  EXPECT_EQ(Search("filter=invitation").size(), 1u);
  // The invitation is gone after the first refusal, so refusing it again fails.
  EXPECT_EQ(Order("refuseInvite", "SOL").status, 0);
  EXPECT_FALSE(client.Get<AllianceListBase>("/alliance/search").alliances.empty());
}

TEST_F(AllianceSeeker, APrivateAllianceTakesHimAnHourAfterHeApplied) {
  // A private alliance can't be joined directly, one has to apply.
  EXPECT_EQ(Order("join", "HEXA").errorCode, 30563);
  Order("apply", "HEXA");
  EXPECT_EQ(Search("filter=applied").size(), 1u);
  Order("cancelApplication", "HEXA");
  // 86400 is a day in seconds. Until it is over, a new application to the same alliance is
  // refused.
  EXPECT_EQ(Called("HEXA").canceled, 86400);
  EXPECT_EQ(Order("apply", "HEXA").status, 0);

  client.Wait(Local::Day);
  // The cancelled application must not have been accepted while the day passed.
  EXPECT_EQ(OwnAcronym(), "");
  Order("apply", "HEXA");
  Order("apply", "GULF");
  // One second short of the hour nothing has happened; the next second brings him into HEXA, where
  // he applied first. The application to GULF disappears with it.
  client.Wait(Local::Hour - 1);
  EXPECT_EQ(OwnAcronym(), "");
  client.Wait(1);
  EXPECT_EQ(OwnAcronym(), "HEXA");
  EXPECT_TRUE(Search("filter=applied").empty());
  EXPECT_FALSE(client.Get<MyAllianceRoutesBase>("/alliance/myallianceroutes").allianceRoutes.empty());
}

TEST_F(AllianceSeeker, WhoWasBanishedIsTakenAgainADayLater) {
  client.Play("chatters");
  // Makes the alliance public, since join is refused by a private one and the end of the test
  // depends on it.
  client.Post<BaseMessage>("/alliance/editProfile", WebForm().Add("visibility", "public").Add("cvc", "0"));
  EXPECT_EQ(client.Post<BaseMessage>("/alliance/kick", WebForm().Add("airlineId", "802")).status, 1);
  client.LogIn("ben@example.com", "take-off");
  // Seen by the banished member, who has to wait a day, just as after a cancelled application.
  EXPECT_EQ(Called("SKY").canceled, 86400);
  EXPECT_EQ(Order("join", "SKY").status, 0);
  client.Wait(Local::Day);
  EXPECT_EQ(Order("join", "SKY").status, 1);
}

}  // namespace
