/*
 * Checks when the aircraft models are requested, by counting the requests at the server. A
 * finished loading fetches them, later reads share that answer, and a logout drops it so that the
 * next read asks again.
 */
#include "game/api/AircraftModelsContainer.h"
#include "game/foundation/settings/Connection.h"
#include "game/ui/loading/LoadingPipeline.h"
#include "tests/support/GameTest.h"

namespace {

TEST(AircraftModelsSetter, FetchesAtTheEndOfEachLoadingAndForgetsAtTheLogout) {
  GameTest game;
  game.AddAsset("test", R"(<assets>
    <LoadingManager name="manager" endOfLoadingSetups="test/last"/>
    <LoadingSetup name="last" manager="test/manager"/>
  </assets>)");
  game.ShowWritten(R"(<object>
    <AircraftModelsContainerDataSetter loadingManager="test/manager" modelsContainer="api/aircraftModels"/>
  </object>)");
  const auto load = [&game] {
    Engine::FindAsset<LoadingSetup>("test/last")->Start() | Subscribe();
    game.Frames(15);
  };
  const auto read = [&game] {
    AircraftModelsContainer::Shared().GetValue() | Subscribe();
    game.Frames(5);
    return game.Server().Count("/aircraft/model");
  };
  game.Server().Answer("/aircraft/model", R"({"status":1})");
  game.Frames(2);
  EXPECT_EQ(game.Server().Count("/aircraft/model"), 0);

  load();
  EXPECT_EQ(game.Server().Count("/aircraft/model"), 1);
  EXPECT_EQ(read(), 1);
  Connection::LogoutSubject().Next();
  EXPECT_EQ(read(), 2);

  game.Server().Answer("/aircraft/model", R"({"status":0,"message":"No models today"})");
  game.ExpectError("No models today");
  // The count goes from 2 to 5, so a loading whose answer has status 0 sends three requests before
  // the error is accepted.
  load();
  EXPECT_EQ(game.Server().Count("/aircraft/model"), 5);
}

}  // namespace
