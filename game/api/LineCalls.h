/*
 * Describes the route requests as constant rows: to look at a route, open or close it, and set or
 * simulate its prices. Only opening has a handler, which adds the new route to the local world;
 * after the other calls the caller has to use the reply. The three price rows share one form and
 * differ in path and reply.
 */
#pragma once

#include <string>
#include <vector>

#include "game/api/ServerCall.h"
#include "game/world/models/Purchases.h"
#include "game/world/records/FlightDetails.h"
#include "game/world/records/Lines.h"
#include "game/world/records/Models.h"

// Routes, which the server calls lines.
namespace Api::LineCalls {

namespace LINE = APIJSON::LINE;

// Gets the hub and airport code from the call's own arguments, as the handler looks up both ends
// of the route by them.
void AddOpenedRoute(const LINE::LineOpenResult& reply, int hubID, const std::string& iata);

// clang-format off
inline constexpr ServerCall<LINE::LineDemandResult(int lineId)>
    LineDemand{"LINES_LineDemand", "GET /line/{0}/demand"};
// Its reply has the same type as that of SendLinePrice, so one piece of code can take in a route
// both when it is read and when its prices have changed.
inline constexpr ServerCall<LINE::LineProfileResult(int lineId)>
    Line{"LINES_Line", "GET /line/{0}"};
inline constexpr ServerCall<LINE::UpdateProfileResult(int lineId)>
    UpdateProfile{"LINES_UpdateProfile", "GET /line/{0}/updateProfile"};
inline constexpr ServerCall<LINE::LineEfficiencyResult(int lineId)>
    LineEfficiency{"LINES_LineEfficiency", "GET /line/{0}/efficiency"};
// The flights of the day that the timestamp lies in.
inline constexpr ServerCall<APIJSON::FLIGHT::FlightDetail::Line_ShowFlightsResult(std::string lineID,
                                                                                  std::string timestamp, int page)>
    ShowFlight{"LINES_ShowFlightEnded", "GET /line/{0}/showFlights/{1}/{2}"};

// The argument order matters twice: it fills the form and is repeated in the parameters of
// AddOpenedRoute.
inline constexpr ServerCall<LINE::LineOpenResult(int hubID, std::string IATA)>
    OpenLine{"LINES_LinesOpened", "POST /line/open", "hubId={0}&iata={1}", Standard, &AddOpenedRoute};
inline constexpr ServerCall<LINE::LineClose(std::string lineID)>
    CloseLine{"LINES_LinesClosed", "POST /line/close", "lineId={0}"};

// Four prices as texts: economy, business, first, cargo.
using Prices = std::vector<std::string>;
inline constexpr const char* PriceForm = "lineId={0}&priceEco={1.0}&priceBus={1.1}&priceFirst={1.2}&priceCargo={1.3}";
inline constexpr ServerCall<LINE::LineProfileResult(std::string lineID, Prices values)>
    SendLinePrice{"LINES_LinePrice", "POST /line/price", PriceForm};
inline constexpr ServerCall<LINE::SimulationResult(std::string lineID, Prices values)>
    SendLineSimulation{"LINES_LinesSimulation", "POST /line/price/simulation", PriceForm};
inline constexpr ServerCall<LINE::SuperSimulationResult(std::string lineID, Prices values)>
    SendLineSuperSimulation{"LINES_LinesSuperSimulation", "POST /line/price/supersimulation", PriceForm};
// clang-format on

// Where a hub can open a route to in a country.
Observable<LINE::OpenHubLine> AvailableAirportsForOpenLineLegacy(int hubId, int countryId, bool allowSpam);
// The reference aircraft may be none.
Observable<RouteCreationListModel> AvailableAirportsForOpenRoute(
    int hubId, const Ptr<APIJSON::DUV_WORLD::Territory>& territory,
    const Ptr<APIJSON::DUV_MODEL::Model>& referenceAircraft);

}  // namespace Api::LineCalls
