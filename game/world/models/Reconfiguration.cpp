/*
 * Prices a cabin change by the seats that differ, weighted by kind, plus a fixed cost.
 */
#include "game/world/models/Reconfiguration.h"

#include <cstdlib>

int ComputeReconfigurationPrice(const SeatsModel& before, const SeatsModel& after) {
  const auto delta = [&](int SeatsModel::*count) { return static_cast<float>(std::abs(before.*count - after.*count)); };
  const float places = delta(&SeatsModel::Business) * 1.8f + delta(&SeatsModel::Economic) +
                       delta(&SeatsModel::First) * 4.2f + delta(&SeatsModel::Cargo);
  const int work = Engine::ToInt32(Engine::RoundHalfToEven(places * 1000));
  // One economic seat more or less costs 1000 + 100000 = 101000.
  return work > 0 ? work + StaticReconfigurationCost : 0;
}
