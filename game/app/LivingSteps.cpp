#include "engine/host/Road.h"
#include "game/foundation/reactive/Countdown.h"

// Nobody sees what a login leaves behind, but each makes the game slower.
namespace {

struct Living {
  std::int64_t components = 0;
  std::int64_t countdowns = 0;
  std::int64_t subscriptions = 0;

  std::string Text() const {
    return Format("{0} components, {1} countdowns and {2} subscriptions", components, countdowns, subscriptions);
  }
};

Living CountLiving(Engine::Road& road) {
  road.Player().WaitForRest();
  road.Player().Frames(600);  // pictures still load, and pages that have closed wait to be taken away
  return {std::ssize(Engine::FindAll<Component>(true)), RunningCountdowns(), Engine::Scheduler::Current().Living()};
}

void Remember(Engine::Road& road, const Engine::Words&) { Single<Living>() = CountLiving(road); }

// A page of the greeting or a card in a corner more is no leak: a screen left behind has hundreds of them.
bool IsMore(std::int64_t now, std::int64_t before) { return now > before + before / 100; }

void ExpectNoMore(Engine::Road& road, const Engine::Words&) {
  const Living& before = Single<Living>();
  const Living now = CountLiving(road);
  if (IsMore(now.components, before.components) || IsMore(now.countdowns, before.countdowns) ||
      IsMore(now.subscriptions, before.subscriptions)) {
    throw std::runtime_error(Format("{0} are alive, after {1}", now.Text(), before.Text()));
  }
}

const Engine::RoadSteps livingSteps{
    {"remember what lives", &Remember},
    {"expect no more alive", &ExpectNoMore},
};

}  // namespace
