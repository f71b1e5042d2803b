#pragma once

#include <algorithm>

#include "game/world/DUVContainer.h"
#include "game/world/records/Lines.h"

// Questions that many ask about the server's records.
namespace ApiExtensions {

inline Ptr<APIJSON::DUV_HUBS::Hub> GetHub(const APIJSON::DUV_WORLD::Airport& airport) {
  return Single<DUVContainer>().GetHubAt(airport);
}
inline bool IsHub(const APIJSON::DUV_WORLD::Airport& airport) { return static_cast<bool>(GetHub(airport)); }
// One that is only being frozen counts as not frozen.
inline bool IsHubAndNotFrozen(const APIJSON::DUV_WORLD::Airport& airport) {
  const auto hub = GetHub(airport);
  return hub && !hub->IsFrozen(false, true);
}

inline bool IsDone(const APIJSON::LINE::Audit& audit) { return audit.pax.eco != 0 || audit.pax.cargo != 0; }

inline int GetMinCategory(const ALL_ROUTES::MinimalRoute& route) {
  return std::min(route.Airport1()->cat, route.Airport2()->cat);
}

}  // namespace ApiExtensions
