/*
 * Checks that the list of aircraft models comes from one request, can then grow by models that
 * DUVContainer knows, and reports an error once three requests have failed.
 */
#include "game/api/AircraftModelsContainer.h"

#include "engine/reflect/Json.h"
#include "game/world/DUVContainer.h"
#include "tests/support/GameTest.h"

namespace {

struct AircraftModels : testing::Test {
  AircraftModels() {
    // Swift has range 1 here and 2000 in the server's reply, so the text in told shows which
    // source was used. Heron is known only here.
    Single<DUVContainer>().UpdateModels(Engine::FromJson<APIJSON::DUV_MODEL::ModelsListResult>(
        R"({"status":1,"modelList":[{"id":1,"n":"Swift","r":1},{"id":2,"n":"Heron","r":9000,"sp":850}]})"));
    game.Server().Answer("/aircraft/model", R"({"status":1,"models":[{"id":1,"name":"Swift","range":2000}]})");
  }
  void Ask() {
    models.GetValue() | Subscribe(lifetime, [this](const AircraftModelsContainer::ModelList& list) {
      told.clear();
      for (const auto& model : list.models) told += Format("{0} {1};", model.name, model.range);
    });
  }

  GameTest game;
  AircraftModelsContainer& models = AircraftModelsContainer::Shared();
  Lifetime lifetime;
  std::string told;
};

TEST_F(AircraftModels, GrowByNewNamesOnlyAndOnlyOnceTheyAreThere) {
  Ask();
  models.AddAircraftModel("Heron");  // mustn't answer those who wait
  game.Frames(5);
  EXPECT_EQ(told, "Swift 2000;");

  // Swift is already listed and Dodo is unknown to DUVContainer, so only Heron is added, with its
  // 9000. The earlier Heron came before the list and left no trace.
  for (const char* name : {"Swift", "Dodo", "Heron"}) models.AddAircraftModel(name);
  Ask();
  EXPECT_EQ(told, "Swift 2000;Heron 9000;");
  EXPECT_EQ(game.Server().Count("/aircraft/model"), 1);
}

TEST_F(AircraftModels, AreAskedForThreeTimes) {
  game.Server().Answer("/aircraft/model", R"({"status":0})");
  bool hasFailed = false;
  models.GetValue() | Subscribe(
                          lifetime, [] {}, [&](const std::exception_ptr&) { hasFailed = true; });
  game.Frames(20);
  EXPECT_TRUE(hasFailed);
  EXPECT_EQ(game.Server().Count("/aircraft/model"), 3);
}

}  // namespace
