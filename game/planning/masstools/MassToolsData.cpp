/*
 * Keeps what the player has marked for sale, move or deletion at a hub, and turns it into the
 * payload for the server and the sums of profit. A hub id from MassToolsPopup loads that hub's
 * reply, which drops the marks made before. The rows' data objects hold the state of a checkbox
 * and pass its changes on to the marking methods, which end in UpdateFlags so that the modified
 * properties follow. Payload and sums read the reply, so one must have come before they are asked
 * for.
 */
#include "game/planning/masstools/MassToolsData.h"

#include <unordered_map>

#include "game/api/ConsumeCalls.h"
#include "game/api/MassToolsCalls.h"
#include "game/planning/masstools/MassToolsPopup.h"
#include "game/world/DUVContainer.h"

COMPONENT(MassToolsData)

// ---------------------------------------------------------------- Loading

void MassToolsData::OnCreated() {
  Object()->Require<MassToolsPopup>().HubIdInfoProperty().Changes() |
      Subscribe(Lifetime(), [this](int hubId) { Load(hubId); });
}

void MassToolsData::Load(int hubId) {
  // Changes at once, while _hubInfo keeps its former value until the reply comes.
  _hubName = MassToolsHubCode(hubId);
  Api::MassToolsCalls::MassToolsForHub(hubId) |
      SubscribeWithDefaultErrorAndRetryPopup(Lifetime(), [this](const MassTools::MassToolResponse& content) {
        // Done before SetValue, so whoever reacts to the new reply already finds the marks empty.
        DropMarks();  // the new rows have none
        _hubInfo.SetValue(Make<MassTools::MassToolResponse>(content));
      });
}

// ---------------------------------------------------------------- Marks

void MassToolsData::DropMarks() {
  _deleteAircraftAllPlannings.Clear();
  _deleteAircraftPlanningsFromRoutes.Clear();
  _sellRoutes.Clear();
  _sellAircraftList.Clear();
  _moveAircraft.Clear();
  UpdateFlags();
}

// An id is added only when it is missing. ToValidationData sends these lists as they are and
// SumOfMarked adds a price for each entry, so a double id would be sent and counted twice.
void MassToolsData::Mark(Collection<Id>& marks, Id id, bool isMarked) {
  if (!isMarked) {
    marks.Remove(id);
  } else if (!marks.Contains(id)) {
    marks.Add(id);
  }
  UpdateFlags();
}

// An aircraft has one destination at most: marking it again with another hub replaces the first.
// When the mark is taken away, hubId plays no part.
void MassToolsData::MarkAircraftToBeMovedForHub(Id aircraftId, Id hubId, bool moveAircraft) {
  if (moveAircraft) {
    _moveAircraft.Set(aircraftId, hubId);
  } else {
    _moveAircraft.Remove(aircraftId);
  }
  UpdateFlags();
}

void MassToolsData::MarkPlanningToBeDeletedForRoute(Id aircraftId, Id routeId, bool deletePlanning) {
  // Makes an empty list for an aircraft that has none yet, even when a mark is only being taken
  // away.
  std::vector<Id>& routes = _deleteAircraftPlanningsFromRoutes[aircraftId];
  if (!deletePlanning) {
    std::erase(routes, routeId);
  } else if (std::ranges::count(routes, routeId) == 0) {
    routes.push_back(routeId);
  }
  // An empty list left behind would count as a change in UpdateFlags and go into the payload as an
  // aircraft without routes. The reference above must not be used after this.
  if (routes.empty()) _deleteAircraftPlanningsFromRoutes.Remove(aircraftId);
  UpdateFlags();
}

void MassToolsData::UpdateFlags() {
  _activeRoutesModified.SetValue(!_deleteAircraftAllPlannings.Empty() || !_deleteAircraftPlanningsFromRoutes.Empty());
  _inactiveRoutesModified.SetValue(!_sellRoutes.Empty());
  _inactiveAircraftModified.SetValue(!_sellAircraftList.Empty() || !_moveAircraft.Empty());
  // Put together from the three values above, so it has to be set after them.
  _modified.SetValue(_activeRoutesModified.Value() || _inactiveRoutesModified.Value() ||
                     _inactiveAircraftModified.Value());
}

// A route has changed when it stands in some aircraft's list, or when an aircraft that flies it is
// marked to lose all its flights. The second mark may have been made on another route: it counts
// for each route with that aircraft.
bool MassToolsData::IsThereAnyChangeOnRoute(const MassTools::Route& route) const {
  for (const auto& [aircraft, routes] : _deleteAircraftPlanningsFromRoutes) {
    if (std::ranges::count(routes, route.id) > 0) return true;
  }
  return std::ranges::any_of(route.aircraftList, [this](const MassTools::RouteAircraft& aircraft) {
    return IsPlanningMarkedToBeDeleted(aircraft.id);
  });
}

// ---------------------------------------------------------------- What they come to

MassTools::DataPayload MassToolsData::ToValidationData() const {
  MassTools::DataPayload payload;
  payload.sellLines = _sellRoutes.All();
  for (const auto& [aircraft, hub] : _moveAircraft) payload.moveAircrafts.push_back({aircraft, hub});
  payload.sellAircrafts = _sellAircraftList.All();
  for (const auto& [aircraft, routes] : _deleteAircraftPlanningsFromRoutes) {
    payload.deleteAircraftPlanningsFromLines.push_back({aircraft, routes});
  }
  payload.deleteAircraftAllPlannings = _deleteAircraftAllPlannings.All();
  payload.hubId = _hubInfo.Value()->hub.hubId;
  return payload;
}

namespace {

// The member pointer names the price to add, so routes and aircraft share this. Prices are int,
// the sum has 64 bits. A marked id that isn't among the things adds 0: with 7 and 9 marked and
// only 7 known, at 500, the sum is 500.
template <class T>
std::int64_t SumOfMarked(const std::vector<std::int64_t>& marked, const std::vector<T>& things, int T::*price) {
  std::unordered_map<std::int64_t, int> prices;
  for (const T& thing : things) prices.emplace(thing.id, thing.*price);
  std::int64_t sum = 0;
  for (const std::int64_t id : marked) sum += prices[id];
  return sum;
}

}  // namespace

std::int64_t MassToolsData::GetProfitFromInactiveRouteSell() const {
  return SumOfMarked(_sellRoutes.All(), _hubInfo.Value()->hub.inactiveLines, &MassTools::Route::soldPrice);
}

std::int64_t MassToolsData::GetProfitFromAircraftSell() const {
  return SumOfMarked(_sellAircraftList.All(), _hubInfo.Value()->hub.inactiveAircrafts.aircraft,
                     &MassTools::Aircraft::sellingPrice);
}

// ---------------------------------------------------------------- Inactive routes and aircraft

void InactiveRouteData::SetCheckboxDataState(bool value) {
  MassToolsSpecificsData::SetCheckboxDataState(value);
  Data().MarkRouteToBeSelled(Route.id, value);
}

namespace {

MassTools::AircraftModel ModelOfInactive(const MassTools::Aircraft& aircraft) {
  const auto model = Single<DUVContainer>().GetModelWithName(aircraft.type);
  return {model ? model->id : 0, aircraft.type};
}

std::vector<InactiveAircraftData::Hub> HubsThatTake(std::vector<InactiveAircraftData::Hub> hubs,
                                                    const MassTools::Aircraft& aircraft) {
  // Empty entries go too, so the hubs left in the list can be read without a test.
  std::erase_if(hubs, [&](const auto& hub) { return !hub || !InactiveAircraftData::CanTake(*hub, aircraft); });
  return hubs;
}

}  // namespace

// Model and HubList are made from the member Aircraft, as the parameter has been moved from by
// then. This relies on Aircraft being declared before them. Without a destination the property
// starts with Empty(), which stands for staying.
InactiveAircraftData::InactiveAircraftData(MassToolsData& massToolsData, const std::vector<Hub>& availableHubList,
                                           std::string currentHubName, MassTools::Aircraft aircraft,
                                           const Hub& markToBeRemovedToHub, bool markToBeSelled)
    : MassToolsSpecificsData(massToolsData, markToBeSelled),
      CurrentHubName(std::move(currentHubName)),
      Aircraft(std::move(aircraft)),
      Model(ModelOfInactive(Aircraft)),
      HubList(HubsThatTake(availableHubList, Aircraft)),
      _markToBeMovedToHub(markToBeRemovedToHub ? markToBeRemovedToHub : HubInfosExtensions::Empty()) {}

// A hub takes aircraft up to its own category: one of 5 takes a 3 but not a 6. An aircraft without
// a category fits nowhere.
bool InactiveAircraftData::CanTake(const MassTools::HubInfos& hub, const MassTools::Aircraft& aircraft) {
  const std::optional<int> needed = aircraft.Category();
  return needed && hub.Category() >= needed;
}

void InactiveAircraftData::TryToMoveAircraftToHub(const Hub& hub) {
  // Staying is accepted though it needn't be in HubList, and takes the move mark away. Any other
  // hub outside the list leaves both the property and the record as they were.
  const bool stays = hub == HubInfosExtensions::Empty();
  if (!stays && std::ranges::find(HubList, hub) == HubList.end()) return;
  _markToBeMovedToHub.SetValue(hub);
  Data().MarkAircraftToBeMovedForHub(Aircraft.id, hub->id, !stays);
}

// Select-all marks those that are marked already, too: their destination is the one saved before.
void InactiveAircraftData::SetCheckboxDataState(bool value) {
  // Read before the base changes it. Say the aircraft was to go to hub A: the first mark saves A
  // and sets the destination to Empty(). A second mark must not save that Empty() over A, or
  // unmarking couldn't bring A back.
  const bool wasMarked = IsMarked();
  MassToolsSpecificsData::SetCheckboxDataState(value);
  Data().MarkAircraftToBeSelled(Aircraft.id, value);
  if (value) {
    if (!wasMarked) _hubInfosBackup = _markToBeMovedToHub.Value();
    TryToMoveAircraftToHub(HubInfosExtensions::Empty());
  } else if (_hubInfosBackup) {
    // Nothing is saved for a row that was marked from the start, so its destination then stays as
    // it is.
    TryToMoveAircraftToHub(_hubInfosBackup);
  }
}

// ---------------------------------------------------------------- The aircraft of a route

void SelectedRouteFlightData::SetCheckboxDataState(bool value) {
  MassToolsSpecificsData::SetCheckboxDataState(value);
  // The route is the one selected at the time of this call, so there must be one.
  Data().MarkPlanningToBeDeletedForRoute(_aircraftId, Data().CurrentSelectedRoute().Value()->id, value);
}

// Mono means that the flights on this route are all the aircraft has: 14 of 14 is, 10 of 14 isn't.
SelectedRoutePlanningData::SelectedRoutePlanningData(MassToolsData& massToolsData,
                                                     Ptr<SelectedRouteFlightData> flightData,
                                                     const MassTools::RouteAircraft& routeAircraft, bool mark)
    : MassToolsSpecificsData(massToolsData, mark),
      IsMonoRoute(routeAircraft.planningWithThisLine.totalFlightForThisLine == routeAircraft.totalFlight),
      _aircraftId(routeAircraft.id),
      _selectedRouteFlightData(std::move(flightData)) {}

void SelectedRoutePlanningData::SetCheckboxDataState(bool value) {
  MassToolsSpecificsData::SetCheckboxDataState(value);
  // Deleting all flights includes those of this route, so its box is marked along. Unmarking
  // clears that box only when the aircraft flies nothing else and both marks mean the same;
  // otherwise the route's mark stays.
  if (value || IsMonoRoute) _selectedRouteFlightData->SetCheckboxDataState(value);
  Data().MarkPlanningToBeDeletedForAircraft(_aircraftId, value);
}

// PlanningData keeps the pointer to FlightData, so FlightData has to be made first; the order of
// the members sees to that.
SelectedRouteData::SelectedRouteData(MassToolsData& massToolsData, MassTools::RouteAircraft routeAircraft,
                                     bool isFlightMark, bool isPlanningMark)
    : RouteAircraft(std::move(routeAircraft)),
      FlightData(Make<SelectedRouteFlightData>(massToolsData, RouteAircraft, isFlightMark)),
      PlanningData(Make<SelectedRoutePlanningData>(massToolsData, FlightData, RouteAircraft, isPlanningMark)) {}
