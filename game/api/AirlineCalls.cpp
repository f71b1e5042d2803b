/*
 * Passes a received airline profile on to the one shared AirlineInfo.
 */
#include "game/api/AirlineCalls.h"

#include "game/world/AirlineInfo.h"

namespace Api::AirlineCalls {

void RefreshOwnAirline(const AIRLINE::Airline& reply, int, const std::string&) {
  Single<AirlineInfo>().RefreshAirlineInfo(reply);
}

}  // namespace Api::AirlineCalls
