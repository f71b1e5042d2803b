#pragma once

#include <optional>
#include <string>
#include <vector>

#include "game/api/ServerCall.h"
#include "game/world/models/AircraftLiveries.h"
#include "game/world/records/Liveries.h"
#include "game/world/records/LiveryMarket.h"

// Liveries, which the server calls skins: the shop, the market of those that players draw, and their sales.
namespace Api::SkinCalls {

namespace SKINSSHOP = APIJSON::SKINSSHOP;
using APIJSON::GLOBAL::BaseMessage;

// clang-format off
inline constexpr ServerCall<SKINSSHOP::SkinsResult(int aircraftID)>
    SkinsByAircraft{"SKINSSHOP_SkinsByAircraftID", "GET /shop/skin/{0}/getSkins"};
inline constexpr ServerCall<SKINSSHOP::AircraftsResult(bool playerOnly, std::string orderBy, std::string type)>
    GetAircraft{"SKINSSHOP_Aircrafts",
        "GET /shop/skin/getAircrafts/noPagination?playerOnly={0:1}&type={2}&orderBy={1}&"};
inline constexpr ServerCall<SKINSSHOP::HistoryResult(int page, std::string orderBy)>
    History{"SKINSSHOP_History", "GET /shop/skin/history/{0}?&orderBy={1}"};

inline constexpr ServerCall<APIJSON::DUV_SKINS::SkinBuyResult(int skinID, bool payPublicPrice)>
    Buy{"SKINSSHOP_BuySkin", "POST /shop/skin/buy", "skin_id={0}&payPublicPrice={1}"};
inline constexpr ServerCall<SKINSSHOP::SkinMarketResult(int skinId)>
    MarketSubmit{"SKINSSHOP_MarketSubmit", "POST /shop/skin/marketSubmit", "skin_id={0}"};
// clang-format on

// An aircraftID of -1 is none; without aircraftIDs the liveries of all models come. "all" stands for every origin and
// every haul. By name they are sorted upwards, by anything else downwards.
Observable<SKINSSHOP::SkinsResult> GetSkins(int page, int aircraftID,
                                            const std::optional<std::vector<int>>& aircraftIDs, const std::string& from,
                                            const std::string& type, bool onlyFree, const std::string& search,
                                            const std::string& orderBy);
Observable<AircraftSkinsModel> SkinsByAircraftModelIDs(const std::vector<int>& aircraftIDs);
Observable<AircraftSkinsModel> SkinsByAircraftModelID(int aircraftModelID);
// With `allowSpam` several pages may load at once.
Observable<SKINSSHOP::AircraftsListResult> AircraftListForModelId(int page, int modelID, bool allowSpam);

Observable<BaseMessage> ApplySkin(int skinID, bool selectAll, const std::vector<int>& aircraftListSelected);
Observable<SKINSSHOP::RemovedSkin> Remove(int skinId);

}  // namespace Api::SkinCalls
