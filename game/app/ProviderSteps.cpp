/*
 * Lets a road steer the house providers: one step sets what HouseAdverts supplies, the other
 * delivers a push message through HousePush.
 */
#include "engine/host/Road.h"
#include "game/services/providers/HouseAdverts.h"
#include "game/services/providers/HousePush.h"

namespace {

using Engine::Road;
using Engine::Words;

void ChooseAdverts(Road&, const Words& words) {
  using enum HouseAdverts::Supply;
  constexpr std::pair<std::string_view, HouseAdverts::Supply> supplies[] = {
      {"fill", Fill}, {"nofill", NoFill}, {"hang", Hang}, {"broken", Broken}};
  for (const auto& [name, supply] : supplies) {
    if (name == words[0]) return Single<HouseAdverts>().SetSupply(supply);
  }
  // Reached only when no name has matched, so a misspelt supply stops the road instead of leaving
  // the earlier one in force.
  throw std::runtime_error("Adverts are fill, nofill, hang or broken");
}

void DeliverPush(Road&, const Words& words) {
  PushNotification notification{.title = std::string(words[0])};
  // "push Sale shop" gives the title "Sale" and the entry goto = "shop".
  notification.additionalData.emplace().Set("goto", std::string(words[1]));
  Single<HousePush>().Deliver(notification);
}

const Engine::RoadSteps providerSteps{
    {.form = "adverts SUPPLY", .play = &ChooseAdverts, .outlastsRestart = true},
    {"push TITLE GOTO", &DeliverPush},
};

}  // namespace
