/*
 * Converts tickets and obstacles into percent of wear by the server's exchange rules; obstacles
 * are first turned into tickets, so both share one rate.
 */
#pragma once

#include "game/world/records/Viz.h"

// How many percent of wear the repair game's tickets and obstacles are worth. Rules that divide by 0 give nothing.
namespace VizScoreComputationHelper {

using APIJSON::MAINTENANCE::Conversions;

inline float GetTicketRepareRate(const Conversions& conversions) {
  const auto& [tickets, percent] = conversions.billetsToWear;
  // 10 tickets for 5 percent make 0.5 each. The cast keeps the fraction.
  return tickets == 0 ? 0 : percent / static_cast<float>(tickets);
}

inline float GetTicketRepareAmount(const Conversions& conversions, int tickets) {
  return GetTicketRepareRate(conversions) * static_cast<float>(tickets);
}

inline float GetBouncingRepareAmount(const Conversions& conversions, int obstacles) {
  const auto& [objects, tickets] = conversions.objectsToBillet;
  if (objects == 0) return 0;
  // If 4 objects make 2 tickets, 8 obstacles are worth 4 tickets, or 2 percent at that rate.
  const float ticketsAnObstacle = static_cast<float>(tickets) / static_cast<float>(objects);
  return GetTicketRepareRate(conversions) * ticketsAnObstacle * static_cast<float>(obstacles);
}

inline float ComputeRepairPourcent(const Conversions& conversions, int tickets, int obstacles) {
  // The sum isn't capped and can exceed 100.
  return GetTicketRepareAmount(conversions, tickets) + GetBouncingRepareAmount(conversions, obstacles);
}

}  // namespace VizScoreComputationHelper
