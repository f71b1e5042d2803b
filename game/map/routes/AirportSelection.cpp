/*
 * Changes the ends of the picked route, and lets the lock holder repeat each change on its own
 * pair. Both setters compare first, so giving an end the airport it already has notifies nobody.
 */
#include "game/map/routes/AirportSelection.h"

#include "game/foundation/reactive/Same.h"

ASSET(AirportSelectionHolder)
ASSET(AirportLockHolder)
ASSET(AirportSelectionParameters)

bool AirportSelectionHolder::IsSelected(const Ptr<Airport>& airport) const {
  return Same(airport, Origin()) || Same(airport, Destination());
}

void AirportSelectionHolder::SetOrigin(const Ptr<Airport>& airport) {
  if (!Same(airport, Origin())) _origin.SetValue(airport);
}

void AirportSelectionHolder::SetDestination(const Ptr<Airport>& airport) {
  if (!Same(airport, Destination())) _destination.SetValue(airport);
}

// Once there is an origin, every further pick replaces the destination.
void AirportSelectionHolder::Select(const Ptr<Airport>& airport) { SetEnd(!HasOrigin(), airport); }

void AirportSelectionHolder::Unselect(const Ptr<Airport>& airport) { SetEnd(Same(airport, Origin()), nullptr); }

void AirportLockHolder::OnEnabled() {
  for (const bool isOrigin : {false, true}) {
    // isOrigin is captured by value, so each subscription keeps to its own end.
    _selectionHolder->End(isOrigin).Changes() |
        Subscribe(_disposable, [this, isOrigin](const Ptr<Airport>& airport) { SetEnd(isOrigin, airport); });
  }
}
