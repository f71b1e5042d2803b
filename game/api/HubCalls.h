/*
 * Describes the hub requests as constant rows that are called like functions. Buying and marking
 * name handlers that update the local world from the reply; selling, freezing and unfreezing have
 * none, so their callers must act on the reply themselves. Where a reply is better used as a
 * model, a function wraps the call and converts it.
 */
#pragma once

#include <string>

#include "game/api/ServerCall.h"
#include "game/world/models/Purchases.h"
#include "game/world/models/Subsidiaries.h"
#include "game/world/records/HubTrade.h"
#include "game/world/records/Subsidiaries.h"

// Hubs: to buy, to sell, to mark, to freeze into subsidiaries.
namespace Api::HubCalls {

namespace HUBS = APIJSON::HUBS;
using APIJSON::GLOBAL::BaseMessage;

// The code of the airport is unused, but has to be there: a handler is given the arguments of its
// call after the reply.
void AddBoughtHub(const HUBS::HubBuy& reply, const std::string& iata);
void MarkFavorite(const BaseMessage& reply, int hubId);
void UnmarkFavorite(const BaseMessage& reply, int hubId);

// clang-format off
inline constexpr ServerCall<HUBS::HubBuy(std::string IATA)>
    RequestBuyHub{"BuyTheHub", "POST /hub/buy", "iata={0}", Standard, &AddBoughtHub};
// Both selling rows take hub ids as texts, while the rows below take them as numbers.
inline constexpr ServerCall<HUBS::HubSellPrices(std::string hubID)>
    HubPrices{"HUBS_HubPrices", "GET /hub/sell/prices?hubId={0}"};
// The other hub receives the aircraft.
inline constexpr ServerCall<HUBS::HubSell(std::string hubID, std::string assignAircraftToHubId)>
    Sell{"HUBS_SellHub", "POST /hub/sell", "hubId={0}&assignAircraftToHubId={1}"};

// For hub 12 this posts to /hub/favorite/12 with an empty form, and MarkFavorite then gets the
// same 12, since the reply alone doesn't tell it which hub to mark.
inline constexpr ServerCall<BaseMessage(int hubId)>
    AddToFavorite{"HUBS_Favorite", "POST /hub/favorite/{0}", "", {.unique = false, .loader = false}, &MarkFavorite};
inline constexpr ServerCall<BaseMessage(int hubId)>
    RemoveFromFavorite{"HUBS_Unfavorite", "POST /hub/unfavorite/{0}", "", {.unique = false, .loader = false},
        &UnmarkFavorite};

// The flag is the wanted state, not the current one: true adds the mark, false removes it.
inline Observable<BaseMessage> ManageFavorite(int hubId, bool isFavorite) {
  return isFavorite ? AddToFavorite(hubId) : RemoveFromFavorite(hubId);
}

inline constexpr ServerCall<HUBS::FrozenHubResult(int hubId)>
    FrozenHub{"HUBS_FrozenHubList", "GET /frozenhub/{0}"};
inline constexpr ServerCall<HUBS::UnfreezeDetailResult(int hubId)>
    UnfreezeDetails{"HUBS_UnfreezeDetails", "GET /hub/{0}/unfreeze/details"};
// One argument may fill several places: hub 12 appears in the path, /hub/12/freeze/description,
// and again in the form as hubId=12.
inline constexpr ServerCall<HUBS::FreezeDescriptionRequest(int hubId, std::string description)>
    FreezeDescription{"HUBS_FreezeDescription", "POST /hub/{0}/freeze/description", "hubId={0}&description={1}"};
inline constexpr ServerCall<HUBS::FreezeHubResult(int hubId)>
    Freeze{"HUBS_Freeze", "POST /hub/{0}/freeze", "hubId={0}"};
inline constexpr ServerCall<HUBS::UnFreezeHubResult(int hubId)>
    UnFreeze{"HUBS_Unfreeze", "POST /hub/{0}/unfreeze", "hubId={0}"};
inline constexpr ServerCall<BaseMessage(int hubId)>
    FreezeResolveRoutesConflicts{"HUBS_ResolveRoutesConflict", "POST /hub/{0}/freeze/resolve-conflict-auto"};
// clang-format on

// On what terms the hub can be frozen.
Observable<AffiliateFreezeDetailsDataModel> FreezeDetails(int hubId);

// Those for sale in a country. Without its code nothing is sent.
Observable<HUBS::HubToBuy> HubToBuy(const std::string& countryCode);
// Sends the same request as HubToBuy and fails in the same way on an empty code.
Observable<HubsPurchaseModel> RequestHubsToPurchase(const std::string& countryCode);

}  // namespace Api::HubCalls
