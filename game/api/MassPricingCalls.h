/*
 * Offers the calls for reading, auditing, simulating and setting the prices of many routes. Each
 * returns an Observable of a finished model, so callers needn't know the raw replies.
 */
#pragma once

#include <optional>
#include <utility>
#include <vector>

#include "game/api/WebRequest.h"
#include "game/world/models/MassPricing.h"

// The ticket prices of many routes of one hub.
namespace Api::MassPricingCalls {

namespace MASSPRICING = APIJSON::MASSPRICING;

using HubPage = std::pair<MassPricingGeneral, std::vector<MASSPRICING::Route>>;
// A page holds part of the hub's routes; the paging needed to ask for more is in the first half of
// the pair.
Observable<HubPage> RequestHubsPageForRoutesAtDay(int hubID, int page, int dayOfWeekID);
// Without ids: of all routes.
Observable<MassPricingCarriedPax> RequestCarriedPAXForRoutesAtDay(const std::optional<std::vector<int>>& routesID,
                                                                  int dayOfWeekID);

Observable<MassPricingAudit> RequestMultipleAudits(const std::vector<int>& linesID);
Observable<MassPricingSimulation> RequestMultipleSimulations(
    const std::vector<MASSPRICING::SimulationPayloadElement>& simulationPayload);
// One day applies to all the routes given.
Observable<MassPricingSuperSimulation> RequestMultipleSuperSimulation(const std::vector<int>& routesID, int dayOfWeek);
Observable<MassPricingPriceApplication> ApplyNewPrices(const std::vector<MASSPRICING::PricesPayloadElement>& payload);

}  // namespace Api::MassPricingCalls
