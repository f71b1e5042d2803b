/*
 * Describes the requests for models, skins, airports, hubs, routes and aircraft as constants: a
 * name, a method with its address, a form, options and, for some, a function that stores the
 * reply. The arguments in each signature fill the numbered places of the address in their order,
 * so changing one means changing the other.
 */
#pragma once

#include "game/api/ServerCall.h"
#include "game/world/records/Fleet.h"
#include "game/world/records/Routes.h"

// The world data. Replies about the whole world go into DUVContainer by themselves.
namespace Api::DuvCalls {

namespace DUV_AIRCRAFT = APIJSON::DUV_AIRCRAFT;
namespace DUV_HUBS = APIJSON::DUV_HUBS;
namespace DUV_LINE = APIJSON::DUV_LINE;
namespace DUV_MODEL = APIJSON::DUV_MODEL;
namespace DUV_SKINS = APIJSON::DUV_SKINS;
namespace DUV_WORLD = APIJSON::DUV_WORLD;

// Shared by the five calls that load a whole list and store it; the calls with arguments keep the
// default.
inline constexpr int RetryCount = 3;

// These stand before the calls because the constants below take their addresses.
void StoreModels(const DUV_MODEL::ModelsListResult& reply);
void StoreSkins(const DUV_SKINS::SkinsListResult& reply);
void StoreAirports(const DUV_WORLD::AirportList& reply);
void StoreHubs(const DUV_HUBS::HubsListResult& reply);
void StoreRoutes(const ALL_ROUTES::AllRoutesResult& reply);

// clang-format off
inline constexpr ServerCall<DUV_MODEL::ModelsListResult()>
    Models{"AIRCRAFTS_AllModelsOptimized", "GET /duv/model", "", {.attempts = RetryCount}, &StoreModels};
inline constexpr ServerCall<DUV_SKINS::SkinsListResult()>
    Skins{"SKINSSHOP_SkinsListOptimized", "GET /duv/aircraft/skin", "", {.attempts = RetryCount}, &StoreSkins};
inline constexpr ServerCall<DUV_WORLD::AirportList()>
    Airports{"AIRPORT_DUV", "GET /duv/world", "", {.attempts = RetryCount}, &StoreAirports};
inline constexpr ServerCall<DUV_HUBS::HubsListResult()>
    Hubs{"HUBS_AllHubsOptimized", "GET /duv/hub", "", {.attempts = RetryCount}, &StoreHubs};
inline constexpr ServerCall<ALL_ROUTES::AllRoutesResult()>
    AllRoutes{"LINES_AllRoutes", "GET /duv/route", "", {.attempts = RetryCount}, &StoreRoutes};

// No store function is given here or in the two aircraft calls, so whoever sends them has to use
// the reply.
inline constexpr ServerCall<DUV_LINE::RouteListResult(int hubId)>
    AllRoutesForHub{"LINES_LinesDUV", "GET /duv/route/{0}"};

// Without a hub (-1) those of every hub.
inline constexpr ServerCall<DUV_AIRCRAFT::AircraftsListResult(int hubId)>
    AllAircraftOptimized{"AIRCRAFTS_AllAircraftsOpt", "GET /duv/aircraft/{0+}"};
// Page 0 with 20 items, hub -1, empty texts and true gives
// "page=0&itemPerPage=20&withFrozenHubs=true". Hub 0 would be sent as "hubId=0", since "|" drops
// only missing values, unlike the "+" of the call above.
inline constexpr ServerCall<DUV_AIRCRAFT::AircraftsListResult(
    int page, int numberAircraftRequested, int hubId, std::string purchaseTypeKey, std::string aircraftTypeKey,
    std::string sortKey, std::string aircraftName, bool withFrozenHubs)>
    GetPaginatedAircraft{"AIRCRAFTS_PaginatedAircraft",
        "GET /duv/paged/aircraft?page={0}&itemPerPage={1}&hubId={2|}&purchaseType={3|}&aircraftType={4|}&sorts[]={5|}"
        "&aircraftName={6|}&withFrozenHubs={7}"};
// clang-format on

}  // namespace Api::DuvCalls
