#pragma once

#include "game/foundation/Engine.h"

namespace APIJSON::AIRLINE {
struct Airline;
}

namespace RoutesFinderUnlockConditions {

inline bool ShouldHaveFinder(const APIJSON::AIRLINE::Airline&) { return true; }  // it is open to all
Observable<bool> IsUnlockedObservable();                                         // silent until the airline is known
Observable<bool> ShouldDisplayBadgeObservable();

}  // namespace RoutesFinderUnlockConditions
