#pragma once

#include <optional>
#include <string>

#include "game/world/records/Airports.h"

// Why nothing can be done with what the player has picked.
struct InteractiveMapSelectionError {
  using Airport = APIJSON::DUV_WORLD::Airport;
  enum class Reason {
    NotAvailableError,
    AirportsTooCloseError,
    DestinationIsNotPartOfAFrozenRouteError,
    OwnReverseRouteError,
    OriginNotOwnedError,  // but the destination is a hub
    NoAirportsAreAHubError,
  };

  Reason reason;
  Ptr<Airport> Departure;  // one of them is none when the other isn't available
  Ptr<Airport> Destination;

  std::string GetTitle() const;
  std::string GetErrorMessage() const;
  bool AllowLockRedirection() const;  // whether it makes sense to go on with one of the two alone
};

namespace InteractiveMapSelectionErrorHandler {

// Either may be none.
std::optional<InteractiveMapSelectionError> GetErrorIfExists(const Ptr<APIJSON::DUV_WORLD::Airport>& origin,
                                                             const Ptr<APIJSON::DUV_WORLD::Airport>& destination);

}  // namespace InteractiveMapSelectionErrorHandler
