/*
 * Copies a planning record into the route that the agenda uses, parsing the colour and the opening
 * date on the way.
 */
#include "game/world/models/LineInfoAgenda.h"

#include <algorithm>

#include "game/foundation/text/Colors.h"
#include "game/foundation/text/Dates.h"

LineInfoAgenda::LineInfoAgenda(const APIJSON::PLANNING::PlanningLine& line)
    : available(line.available),
      reachable(line.reachable),
      demand(line.demand),
      id(line.id),
      name(line.name),
      duration(line.flightDuration),
      lineColor(CVTools::HexToColor(line.color)),
      cityStart(line.city.start),
      cityEnd(line.city.end),
      openingDate(CVTools::GetDateTime(line.purchasedate.date)),
      idCountryDestination(line.country.id),
      nameCountryDestination(line.country.name),
      airportName(line.destinationAirportName),
      distance(line.distance),
      isFreezable(line.isFreezable),
      _airportCategory(line.category),
      _countryFlagPath(line.country.flagPath) {
  // The target is a fixed array of seven and transform doesn't check its end, so the record must
  // not give more than seven days.
  std::ranges::transform(line.RemainingDemand(), remainingDemand.begin(), [](const auto& day) { return Demand(day); });
}
