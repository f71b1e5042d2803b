#pragma once

#include <algorithm>
#include <string>
#include <utility>
#include <vector>

#include "game/world/DUVContainer.h"
#include "game/world/records/Alliances.h"
#include "game/world/records/AuctionRules.h"
#include "game/world/records/Fleet.h"
#include "game/world/records/FlightRadar.h"
#include "game/world/records/Lines.h"
#include "game/world/records/OldShop.h"

namespace Models::Alliance {
struct AllianceProfile;
}

// Questions that many ask about the server's records.
namespace ApiExtensions {

inline Ptr<APIJSON::DUV_HUBS::Hub> GetHub(const APIJSON::DUV_WORLD::Airport& airport) {
  return Single<DUVContainer>().GetHubAt(airport);
}
inline bool IsHub(const APIJSON::DUV_WORLD::Airport& airport) { return static_cast<bool>(GetHub(airport)); }
// One that is only being frozen counts as not frozen.
inline bool IsHubAndNotFrozen(const APIJSON::DUV_WORLD::Airport& airport) {
  const auto hub = GetHub(airport);
  return hub && !hub->IsFrozen({.beingUnfrozenIncluded = true});
}

inline bool IsDone(const APIJSON::LINE::Audit& audit) { return audit.pax.eco != 0 || audit.pax.cargo != 0; }

inline int GetMinCategory(const ALL_ROUTES::MinimalRoute& route) {
  return std::min(route.Airport1()->cat, route.Airport2()->cat);
}

inline bool IsInAlliance(const APIJSON::ALLIANCE::CV_JSON_Alliance::MyAllianceRaw& reply) {
  return reply.allianceProfile.id != 0;
}
bool IsInAlliance(const Models::Alliance::AllianceProfile& profile);

// What an offer of the older shop gives, one line each: its amounts at that date, its aircraft, its liveries.
std::vector<std::string> GetOfferContentLabels(const APIJSON::OLD_SHOP::Offer& offer,
                                               const DateTime& shopRequestIrlDateTime);
std::vector<std::string> GetAircraftLabels(const APIJSON::OLD_SHOP::Offer& offer);
std::vector<std::string> GetSkinLabels(const APIJSON::OLD_SHOP::Offer& offer);

}  // namespace ApiExtensions

namespace CVTools {

// Why the reply says no: the whole story, else the short one.
inline const std::string& GetBaseMessageError(const APIJSON::GLOBAL::BaseMessage& baseMessage) {
  return IsBlank(baseMessage.fullErrorMessage) ? baseMessage.message : baseMessage.fullErrorMessage;
}

}  // namespace CVTools

namespace AuctionPoolHelper {

// An empty one when the server has told none.
APIJSON::LOADING::AuctionPool GetPoolByStar(int stars);

}  // namespace AuctionPoolHelper

namespace FlightConstants {

std::pair<Ptr<AirportOnMap>, Ptr<AirportOnMap>> GetDepartureAndArrival(const APIJSON::FLIGHT::Flights& flight);

}  // namespace FlightConstants

namespace ModelUtils {

// With its model in front: "A320 - Ada".
std::string ShortenAircraftNameIfNeeded(const APIJSON::DUV_AIRCRAFT::SimpleAircraftProfile& aircraft, int maxChar,
                                        bool additionalCheck);

}  // namespace ModelUtils
