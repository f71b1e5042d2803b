// The catalogue: what is listed, and what picking a model does.
#include "tests/game/fleet/purchase/PurchaseScreens.h"

namespace {

// Models gives the names in the order they stand on the screen, so comparing it checks the sorting
// as well as the filter.
struct ModelList : PurchaseScreens {
  static std::string Models() { return Shown("ModelList", {"Heron", "Crane", "Mule", "Swift"}); }
};

TEST_F(ModelList, IsNarrowedByHaulCategoryAndRoute) {
  // Changes to the catalogue must come before OpenCatalogue, which hands it to the server.
  catalogue.aircrafts[3].unlocked = false;
  OpenCatalogue();
  EXPECT_EQ(Models(), "Swift Heron Mule Crane");
  const std::pair<const char*, const char*> hauls[] = {{"Short-haul", "Swift Heron Mule"},
                                                       {"Long-haul", "Crane"},
                                                       {"Cargo", "Mule"},
                                                       {"Available only", "Heron Mule Crane"},
                                                       {"Available short-haul", "Heron Mule"}};
  for (const auto& [haul, models] : hauls) {
    Pick("Haul", haul);
    EXPECT_EQ(Models(), models) << haul;
  }
  // The haul is still Available short-haul, which no model for this route meets. Showing all
  // models clears the haul and the route alike.
  Pick("Route", "CDG/JFK");
  game.WaitFor("No model matches").Tap("Show all models").Seconds(1);
  EXPECT_EQ(Models(), "Swift Heron Mule Crane");

  Pick("Route", "CDG/JFK");
  // The route is 5800 long; the Crane reaches 9000, the others 2000.
  EXPECT_EQ(Models(), "Crane") << "the others lack the range";
  EXPECT_TRUE(CanRead("16h 30m"));
  Pick("Route", "CDG/NCE");
  // NCE has category 5 and the Crane needs 7.
  EXPECT_EQ(Models(), "Swift Heron Mule") << "the runway is too short for the other";
}

TEST_F(ModelList, KeepsItsSortForTheNextVisit) {
  catalogue.aircrafts[2].price.final = catalogue.aircrafts[0].price.final;
  OpenCatalogue();
  Pick("Sort", "Maker Z to A");
  // Within Avia the models stay in the order of the reply, not of their prices.
  EXPECT_EQ(Models(), "Swift Heron Crane Mule") << "equals keep their order";
  game.Back().Seconds(1);
  EXPECT_FALSE(CanRead("Choose a model"));
  // 77 matches no haul choice, so the screen must fall back to all aircraft while the stored sort
  // survives.
  game.Preferences().SetInt("AircraftPurchaseTypeFilter", 77);
  OpenCatalogue();
  EXPECT_EQ(Models(), "Swift Heron Crane Mule");
  EXPECT_EQ(Read("Haul"), "All aircraft");
  EXPECT_EQ(game.Server().Count("/aircraft/buy/list/"), 2);
}

TEST_F(ModelList, ALockedModelLeadsToResearchAndAClassicExplainsItself) {
  catalogue.aircrafts.resize(1);
  catalogue.aircrafts[0].unlocked = false;
  catalogue.aircrafts[0].isClassic = true;
  OpenCatalogue();
  EXPECT_TRUE(CanRead("Research"));
  EXPECT_FALSE(Engine::FindTarget("Choose", {.wholeOnly = true}).object);
  game.Tap("Classic").WaitFor("no longer built");
}

TEST_F(ModelList, ANewLineGoesToTheHubOfTheRouteElseToAWorkingOne) {
  Single<DUVContainer>().UpdateRoutes(Engine::FromJson<ALL_ROUTES::AllRoutesResult>(
      R"({"lineList": [{"id": 23, "h": 12, "a1": 2, "a2": 5, "dis": 900}]})"));
  // Category 1 would suit each hub. SIN comes first in the list but is frozen, so the line goes to
  // CDG.
  catalogue.aircrafts[0].category = 1;
  Begin("Heron");
  EXPECT_EQ(Line().HubId().Value(), 11);
  game.Tap("AddButton").Seconds(1);
  EXPECT_EQ(Models(), "Heron Mule Crane") << "of one maker only";
  Pick("Route", "GIB/NCE");
  Choose("Heron");
  EXPECT_EQ(Line(1).HubId().Value(), 12);
  EXPECT_EQ(Line(1).SelectedRouteProperty().Value()->ID, 23);
  // An ID of -1 stands for no route; choosing one for the new line must not touch the older line.
  EXPECT_EQ(Line(0).SelectedRouteProperty().Value()->ID, -1);
}

TEST_F(ModelList, ClosesWhenTheCatalogueIsRefused) {
  game.Server().AnswerOnce("/aircraft/buy/list/", R"({"status":0,"errorCode":20,"message":"Not today"})");
  // Opened directly, because OpenCatalogue would set the normal answer for the list.
  VezududUIScreenOpenUtils::LoadSceneIfNeededAndOpenScreen(
      *Engine::FindAsset<ScreenElement>("fleet/purchase/selection"));
  game.ExpectError("Not today");
  game.WaitFor("Not today").Tap("OK").Seconds(1);
  EXPECT_FALSE(CanRead("Choose a model"));
}

}  // namespace
