/*
 * Opens the airline ranking and the ranking of a past season and compares their rows, read from
 * the top, with what the server sent. Page builds a reply from a list of ranks, and Rows turns the
 * visible list into one string, so order and headings are checked together. Scrolling is replaced
 * by calling EndReached directly, which asks for the next page as a pull at the end would.
 */
#include "game/world/records/Rankings.h"
#include "engine/ui/Reading.h"
#include "engine/ui/ScrollPaging.h"
#include "game/ui/Doors.h"
#include "game/world/AirlineInfo.h"
#include "tests/support/PopupTest.h"

namespace {

namespace SEASON = APIJSON::RANKINGMAGNATESEASON;
using APIJSON::RANKING::RankingResult;

struct RankingTest : PopupTest {
  RankingTest() {
    Single<API_CV_Info>()._id_player = 7;
    Engine::ShowLayout("progression/agenda/manager");
    Put("ui/home/panels", 0);
  }
  static RankingResult Page(int page, int pages, const std::vector<int>& ranks) {
    RankingResult reply;
    reply.paging.current = page;
    reply.paging.pageCount = pages;
    // The rank serves as the airline's id too, so a name such as "Airline 7" tells which rank a
    // row has.
    for (const int rank : ranks) reply.list.push_back({rank, {rank, Format("Airline {0}", rank)}, 1000, 10, rank});
    return reply;
  }
  // The names from the top.
  static std::string Rows(const char* list) {
    std::vector<std::string> names;
    for (const Object* row : Engine::FindTarget(list).object->Children()) {
      const Object* name = row->FindBelow("AirlineName");
      // A row without an airline's name is a heading, and its Ranks label is read instead.
      names.push_back((name ? name : row->FindBelow("Ranks"))->Require<Engine::Label>().Text());
    }
    return Join(names, ", ");
  }
  static Engine::ScrollPaging& Ends() {
    return *Engine::FindTarget("RankedScroll").object->Get<Engine::ScrollPaging>();
  }
};

TEST_F(RankingTest, OpensOnThePlayersPageByRankAndGoesOnAtItsEnds) {
  // The request without a page number returns the player's page, here 2 of 3, with the ranks out
  // of order on purpose of the sorting check.
  Answer("/ranking", Page(2, 3, {8, 7, 9}));
  Doors::OpenRanking();
  game.WaitFor("Airline 7").WaitForRest();
  EXPECT_EQ(Rows("RankedRows"), "Airline 7, Airline 8, Airline 9");
  Answer("/ranking/3", Page(3, 3, {10}));
  Ends().EndReached()();
  game.WaitFor("Airline 10");
  // Page 3 is the last, so reaching the end again must not ask for a fourth.
  Ends().EndReached()();
  EXPECT_EQ(game.Server().Count("/ranking/4"), 0);
}

TEST_F(RankingTest, AfterAFailedPageTheNextPullAsksAgain) {
  KeepPopupsAfterFailures();
  game.ExpectError("Not now");
  Answer("/ranking", Page(1, 2, {7}));
  Doors::OpenRanking();
  game.WaitFor("Airline 7").WaitForRest();
  game.Server().Answer("/ranking/2", R"({"status":0,"errorCode":20,"message":"Not now"})");
  Ends().EndReached()();
  game.WaitFor("Not now").Tap("OK");
  // Paging has to stay enabled after the failure, or no later pull could ask for page 2 again.
  EXPECT_TRUE(Ends().Enabled());
  EXPECT_TRUE(CanRead("Airline 7"));
}

TEST_F(RankingTest, ABandStandsBeforeItsFirstAirlineOnce) {
  Single<API_CV_Info>().SetIsSpeed(true);
  AirlineInfo::Airline own;
  own.profile = Make<AirlineInfo::Profile>();
  own.profile->id = 7;
  own.profile->picture = "avatar1";
  own.profile->rankingsMagnate.resize(2);
  own.profile->rankingsMagnate[0].rank = -1;
  own.profile->rankingsMagnate[0].message = "You weren't there";
  own.profile->rankingsMagnate[1].season = 4;
  Single<AirlineInfo>().RefreshAirlineInfo(own);
  Answer("/airline", own);

  SEASON::RankingResult reply;
  reply.paging = {1, 1, 20, 1, 4};
  // Sorted by rank this becomes 1, 1, 2, 4. Both airlines of rank 1 share one heading and keep the
  // order they came in, and rank 4 falls under "4th to 10th". Id 0 marks an airline that is gone,
  // as the tap at the end shows.
  for (const auto& [rank, id] : {std::pair{4, 5}, {1, 0}, {1, 3}, {2, 4}}) {
    SEASON::RankedPlayer& player = reply.list.emplace_back();
    player.rank = rank;
    player.airline.id = id;
    player.airline.name = Format("Airline {0}", id);
  }
  Answer("/rankingMagnateSeason/null/4", reply);
  Doors::OpenMyProfile();
  game.Tap("Seasons").WaitFor("You weren't there").Tap("Ranking of season 4").WaitFor("Airline 0");
  Engine::Object& page = *Engine::FindTarget("SeasonRankingRoot").object;
  std::vector<std::string> rows;
  for (const Object* row : page.FindBelow("RankedRows")->Children()) {
    const Object* name = row->FindBelow("AirlineName");
    rows.push_back((name ? name : row->FindBelow("Ranks"))->Require<Engine::Label>().Text());
  }
  EXPECT_EQ(Join(rows, ", "), "One airline, Airline 0, Airline 3, One airline, Airline 4, 4th to 10th, Airline 5");
  game.Tap("Airline 0").WaitFor("This airline no longer exists.");
}

}  // namespace
