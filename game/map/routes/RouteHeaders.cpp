/*
 * Fills the two headers from a pair of airports; both work only when Init is called and follow no
 * later change.
 */
#include "game/map/routes/RouteHeaders.h"

#include <algorithm>

#include "game/foundation/text/DomainFormatter.h"
#include "game/ui/network/AirportViews.h"

COMPONENT(RouteHeaderWithFlagsView)
COMPONENT(RouteRoundTripInformationView)

void RouteHeaderWithFlagsView::Init(const Airport& origin, const Airport& destination) {
  _title->SetText(origin.IATA() + " - " + destination.IATA());
  ShowFlagOf(origin, *_originFlagTexture);
  ShowFlagOf(destination, *_destinationFlagTexture);
  if (_hubAndLineCategoryTextureAdapter) {
    // The lower category of the two counts: 8 and 5 show the texture of 5.
    _hubAndLineCategoryTextureAdapter->SetCategoryTexture(std::min(origin.Category(), destination.Category()));
  }
  if (_airportNameLabel) _airportNameLabel->SetText(destination.Name());
}

void RouteRoundTripInformationView::Init(const Airport& origin, const Airport& destination,
                                         const Ptr<APIJSON::AIRCRAFTS::Aircraft>& aircraft) {
  constexpr float StepMinutes = 15;
  // The fraction of a kilometre is cut off, 1234.9 becoming 1234, and the duration is worked out
  // from this same number, so both labels agree.
  const int distanceKm = static_cast<int>(Airport::GetDistance(origin, destination));
  _distanceLabel->SetText(DomainFormatter::FormatDistance(distanceKm));
  _flightDurationLabel->SetText(DomainFormatter::FormatRoundTripDuration(aircraft ? aircraft->speed : 0,
                                                                         static_cast<float>(distanceKm), StepMinutes));
}
