/*
 * Lists the fields of the records for tidying up a hub and fills in what they don't carry
 * themselves. Aircraft and hubs get their category, and the hub content its airport code, from the
 * shared DUVContainer, so these answers depend on what it holds at the time of the call. The end
 * of the code makes the two list entries that stand for no hub and for several hubs, and chooses
 * the text shown for a hub or for one of these.
 */
#include "game/world/records/MassTools.h"

#include "game/foundation/text/LocalizedString.h"
#include "game/world/DUVContainer.h"

namespace APIJSON::MassTools {

// The private links _model of Aircraft and _airport of HubInfos are left out of these lists, since
// they are looked up here and are no part of the data.
FIELDS_DEFINED(Country, void, code2)
FIELDS_DEFINED(Airport, void, iata, city, name, country)
FIELDS_DEFINED(AircraftModel, void, id, name)
FIELDS_DEFINED(AircraftPlanningWithThisRoute, void, totalFlightForThisLine, nbHourForThisLine)
FIELDS_DEFINED(RouteAircraft, void, id, name, isRental, totalFlight, nbHour, isInMaintenance, isFlying, model,
               planningWithThisLine)
FIELDS_DEFINED(Route, void, id, airportOne, airportTwo, soldPrice, aircraftList, totalMaintenance, totalFlight,
               totalIsFlying)
FIELDS_DEFINED(Aircraft, void, id, name, type, isRental, sellingPrice, isInMaintenance)
FIELDS_DEFINED(InactiveAircraft, void, aircraft, totalMaintenance)
FIELDS_DEFINED(HubInfos, void, id, name, iata, isSharing, city, code2, ca, benefits, totalDistance, totalAircraft,
               totalLines)
FIELDS_DEFINED(HubContent, void, hubId, inactiveLines, activeLines, inactiveAircrafts, totalLines, totalAircrafts,
               hubList)
FIELDS_DEFINED(MassToolResponse, GLOBAL::BaseMessage, hub)
FIELDS_DEFINED(MoveAircraft, void, aircraftId, hubId)
FIELDS_DEFINED(DeleteAircraftPlanningsFromLines, void, aircraftId, lineIds)
FIELDS_DEFINED(DataPayload, void, sellLines, moveAircrafts, sellAircrafts, deleteAircraftPlanningsFromLines,
               deleteAircraftAllPlannings, hubId)
FIELDS_DEFINED(SellProfit, void, lines, aircraft, total, countAircraftSold, countLineSold)
FIELDS_DEFINED(InactiveRemaining, void, countLine, countAircraft, countAircraftMoved)
FIELDS_DEFINED(Plannings, void, countModified, countRemoved)
FIELDS_DEFINED(IATA, void, removedPositions, idleWorkers)
FIELDS_DEFINED(Flying, void, count, maxTimeRemaining)
FIELDS_DEFINED(SummaryContent, void, sellProfit, inactiveRemaining, plannings, iata, flying)
FIELDS_DEFINED(Summary, GLOBAL::BaseMessage, summary)

std::optional<int> Aircraft::Category() const {
  // The lookup goes by type, which holds the model's name, as an Aircraft has no model id. An
  // unknown model gives no category rather than a number from 1 to 10.
  const auto model = _model.Or([this] { return Single<DUVContainer>().GetModelWithName(type); });
  return model ? std::optional(model->Category()) : std::nullopt;
}

std::optional<int> HubInfos::Category() const {
  const auto airport = _airport.Or([this] { return Single<DUVContainer>().GetAirportWithIATA(iata); });
  return airport ? std::optional(airport->cat) : std::nullopt;
}

// Goes from the hub's id to the hub and on to its airport. Either step may find nothing, and both
// cases end in the empty string.
std::string HubContent::GetHubName() const {
  const auto hub = Single<DUVContainer>().GetHubWithId(hubId);
  const auto airport = hub ? hub->Airport() : nullptr;
  return airport ? airport->i : "";
}

}  // namespace APIJSON::MassTools

namespace HubInfosExtensions {

namespace {

// Held by Single, so each entry is made once and its pointer can serve as its identity. A HubInfos
// also starts with id 0, the id of multiple, which is why comparing ids would not tell them apart.
struct SpecialHubs {
  Ptr<HubInfos> empty = WithId(-1);
  Ptr<HubInfos> multiple = WithId(0);

  static Ptr<HubInfos> WithId(int id) {
    const auto hub = Make<HubInfos>();
    hub->id = id;
    return hub;
  }
};

}  // namespace

const Ptr<HubInfos>& Empty() { return Single<SpecialHubs>().empty; }
const Ptr<HubInfos>& Multiple() { return Single<SpecialHubs>().multiple; }

// Compares pointers, so a copy of Empty() or Multiple() would be taken for a real hub and give its
// empty iata. The hub must not be null, since its code is read once neither entry matches.
std::string GetCodeName(const Ptr<HubInfos>& hub) {
  if (hub == Empty()) return Translation("BaseTranslation/Hub");
  if (hub == Multiple()) return Translation("BaseTranslation/Hubs");
  return hub->iata;
}

}  // namespace HubInfosExtensions
