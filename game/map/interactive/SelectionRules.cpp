/*
 * Decides whether the locked airports can be used and, if not, words the refusal. GetErrorIfExists
 * sends a lone airport and a pair to their own WhyRefused, where the first rule that fails gives
 * the reason. The result carries both ends so that the texts can name them.
 */
#include "game/map/interactive/SelectionRules.h"

#include "game/foundation/text/FlightConstants.h"
#include "game/foundation/text/LocalizedString.h"
#include "game/map/routes/OwnRoutes.h"
#include "game/world/ApiExtensions.h"

namespace {

using Refusal = InteractiveMapSelectionError;

std::optional<Refusal::Reason> WhyRefused(const Refusal::Airport& alone) {
  // An airport that isn't available still passes if it is a hub.
  if (!alone.IsAvailable() && !ApiExtensions::IsHub(alone)) return Refusal::Reason::NotAvailableError;
  return std::nullopt;
}

std::optional<Refusal::Reason> WhyRefused(const Refusal::Airport& origin, const Refusal::Airport& destination) {
  using enum Refusal::Reason;
  // A distance equal to the minimum is allowed. This rule goes first, so a pair that is too close
  // gets this reason whatever hubs it has.
  if (Refusal::Airport::GetDistance(origin, destination) < FlightConstants::MinRouteDistanceKM) {
    return AirportsTooCloseError;
  }
  if (!ApiExtensions::IsHub(origin))
    return ApiExtensions::IsHub(destination) ? OriginNotOwnedError : NoAirportsAreAHubError;
  // From a subsidiary, only routes that exist already can be picked.
  if (OwnRoutes::IsSubsidiary(origin) && !OwnRoutes::Find(origin, destination)) {
    return DestinationIsNotPartOfAFrozenRouteError;
  }
  // With JFK to CDG flown, CDG to JFK is refused here, provided it has passed the checks above.
  if (OwnRoutes::Find(destination, origin)) return OwnReverseRouteError;
  return std::nullopt;
}

std::string WithBothCodes(const char* key, const Refusal& refusal) {
  // Reads both ends, so it must be used only for refusals of a pair.
  return Vudide::LocalizedString::FromKey(key)
      .Replace("#DEP", refusal.Departure->IATA())
      .Replace("#DEST", refusal.Destination->IATA());
}

}  // namespace

std::optional<Refusal> InteractiveMapSelectionErrorHandler::GetErrorIfExists(const Ptr<Refusal::Airport>& origin,
                                                                             const Ptr<Refusal::Airport>& destination) {
  if (!origin && !destination) return std::nullopt;
  const auto reason =
      origin && destination ? WhyRefused(*origin, *destination) : WhyRefused(origin ? *origin : *destination);
  return reason ? std::optional(Refusal{*reason, origin, destination}) : std::nullopt;
}

std::string InteractiveMapSelectionError::GetTitle() const {
  if (Departure && Destination) return WithBothCodes("InteractiveMap/Error/Title", *this);
  return (Departure ? Departure : Destination)->IATA();
}

std::string InteractiveMapSelectionError::GetErrorMessage() const {
  using enum Reason;
  switch (reason) {
    case NotAvailableError:
      return ReplaceAll(Translation("InteractiveMap/Error/HubNotAvailable"), "#HUB",
                        (Departure ? Departure : Destination)->IATA());
    case AirportsTooCloseError: return Translation("InteractiveMap/Error/AirportsTooClose");
    case DestinationIsNotPartOfAFrozenRouteError: return Translation("InteractiveMap/Error/NotAFrozenRoute");
    case OwnReverseRouteError: return WithBothCodes("InteractiveMap/Error/OwnReverseRouteError", *this);
    case OriginNotOwnedError: return WithBothCodes("InteractiveMap/Error/OwnDestinationAsHubError", *this);
    case NoAirportsAreAHubError: return Translation("InteractiveMap/Error/NoHubSelected");
  }
  return {};
}

bool InteractiveMapSelectionError::AllowLockRedirection() const {
  using enum Reason;
  // These reasons come from pairs, so one airport is left when the other is dropped.
  return reason == AirportsTooCloseError || reason == DestinationIsNotPartOfAFrozenRouteError ||
         reason == NoAirportsAreAHubError;
}
