// On an idle machine no frame of the repair game takes more than 8 ms, and physics less than 1 ms of it.
#include <benchmark/benchmark.h>

#include "game/fleet/viz/VizGame.h"
#include "tests/benchmarks/BenchedPopups.h"

namespace {

constexpr double WorkPerFrame = 8;  // milliseconds
constexpr double PhysicsPerFrame = 1;

// With the steps of its frames timed apart. What the pieces do when they are hit counts among those.
class BenchedRepairGame : public BenchedPopups {
 public:
  BenchedRepairGame() {
    Game::Current().EachFrame(Engine::Phase::Input, _lifetime, [this] {
      _stepsBegan = Engine::WorkedSoFar();
      physics = 0;
    });
    Game::Current().EachFrame(Engine::Phase::FixedStep, _lifetime,
                              [this] { physics = Engine::WorkedSoFar() - _stepsBegan; });
    Engine::FindAsset<VizRulesData>("fleet/viz/rules")->SetRules([] {
      VizGameManager::Rules rules;
      rules.explainConversion = {{1, 0.5f}, {4, 1}};
      return rules;
    }());
    manager.PlayGameDebugMode();
    Frames(2);  // its sprites are drawn and its bodies made
  }

  VizGameManager& manager = Put("fleet/viz/game", 20)->Require<VizGameManager>();
  double physics = 0;  // of the last frame

 private:
  double _stepsBegan = 0;
  Lifetime _lifetime;
};

// A game with its fall, its count and the next one's set-up. The time is that of the mean frame.
void PlayTheRepairGame(benchmark::State& state) {
  for (auto _ : state) {
    BenchedRepairGame game;
    const auto& isFalling = *Engine::FindAsset<BooleanVariable>("fleet/viz/isFalling");
    double sum = 0, worst = 0, worstPhysics = 0;
    int frames = 0;
    for (bool isNextDropped = false; !isNextDropped; ++frames) {
      const bool wasFalling = isFalling.Value;
      const double work = game.Frame();
      isNextDropped = isFalling.Value && !wasFalling;
      sum += work;
      worst = std::max(worst, work);
      worstPhysics = std::max(worstPhysics, game.physics);
    }
    state.SetIterationTime(sum / frames / 1000);
    state.counters["worst"] = worst;
    state.counters["worstPhysics"] = worstPhysics;
    if (worst > WorkPerFrame || worstPhysics >= PhysicsPerFrame) {
      state.SkipWithError(Format("a frame took {0} ms, physics {1}", float(worst), float(worstPhysics)).c_str());
    }
  }
}
BENCHMARK(PlayTheRepairGame)->Iterations(1)->UseManualTime()->Unit(benchmark::kMillisecond);

// The longest frame while the list opens.
void ListFiveThousandRepairs(benchmark::State& state) {
  const std::vector<APIJSON::MAINTENANCE::AircraftChecked> fleet(5'000, {"Ada", 4.5f, "2.0/5", {"A320"}, 12.5f});
  for (auto _ : state) {
    BenchedRepairGame game;
    const double start = Engine::WorkedSoFar();
    game.manager.UIManager().ShowRepairDetailsPopup(fleet, 8);
    const double opening = Engine::WorkedSoFar() - start;
    const double first = opening + game.Frame();
    state.SetIterationTime(std::max(first, game.Frames(30)) / 1000);
  }
}
BENCHMARK(ListFiveThousandRepairs)->Iterations(1)->UseManualTime()->Unit(benchmark::kMillisecond);

}  // namespace
