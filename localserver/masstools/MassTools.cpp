// One hub tidied up at once. What has no planned flights is inactive, and only that can be sold or moved.
#include "game/world/records/MassTools.h"

#include "engine/reflect/Json.h"
#include "localserver/Recipes.h"
#include "localserver/fleet/Leases.h"
#include "localserver/maintenance/Details.h"
#include "localserver/network/Sales.h"
#include "localserver/staff/Staff.h"

namespace Local {
namespace {

namespace MassTools = APIJSON::MassTools;

// ---------------------------------------------------------------- What the hub has

// Clients filter by the code of an airport's territory, which is its region where it has one.
MassTools::Airport AirportForTools(const Place& place) {
  const auto& airport = *place.airport;
  return {airport.i, airport.ct, airport.n, {airport.ty != 0 ? place.region : place.country}};
}

MassTools::HubInfos DestinationForTools(const State& state, const Hub& hub) {
  MassTools::HubInfos told;
  told.id = hub.id;
  told.name = hub.Place().airport->n;
  told.iata = hub.Place().airport->i;
  told.city = hub.Place().airport->ct;
  told.code2 = hub.Place().country;
  const Earnings earnings = EarningsOf(state, hub);
  told.ca = PriceInAnInt(earnings.turnover);
  told.benefits = PriceInAnInt(earnings.result);
  told.totalDistance = LengthOfRoutes(state, hub);
  told.totalLines = static_cast<int>(state.Where(&Route::hub, hub.id).size());
  told.totalAircraft = static_cast<int>(state.Where(&Aircraft::hub, hub.id).size());
  return told;
}

using RoutesById = OrderedMap<int, MassTools::Route>;

// To each route that it is planned on, and to the one that it is flying.
void AddToItsRoutes(const State& state, const Aircraft& aircraft, Time now, RoutesById& routes) {
  const Flight* const flight = FlightUnderWay(state, aircraft, now);
  MassTools::RouteAircraft told{.id = aircraft.id,
                                .name = aircraft.name,
                                .isRental = state.Find<Lease>(aircraft.id) != nullptr,
                                .isInMaintenance = IsInHangar(state, aircraft, now),
                                .model = {aircraft.model, aircraft.Model().n}};
  std::map<int, MassTools::AircraftPlanningWithThisRoute> shares;
  // The route being flown gets an entry even if no planned flight is left on it, with zero flights
  // and hours. Contains leaves it out when it isn't one of this hub's routes.
  if (flight && routes.Contains(flight->route)) shares[flight->route] = {};
  for (const PlannedFlight& planned : state.Where(&PlannedFlight::aircraft, aircraft.id)) {
    const float hours = static_cast<float>(planned.duration) / Hour;
    // Two sums grow in one pass: that of the aircraft over all its routes, and that of the route
    // at hand. The first must be complete before the loop below copies it into the routes.
    ++told.totalFlight;
    told.nbHour += hours;
    ++shares[planned.route].totalFlightForThisLine;
    shares[planned.route].nbHourForThisLine += hours;
  }
  // The same record serves for all routes; just the share and the flying flag change before it is
  // copied into each. With 5 flights to one place and 3 to another, both copies say 8 in total,
  // one with a share of 5 and the other of 3.
  for (const auto& [routeId, share] : shares) {
    told.planningWithThisLine = share;
    told.isFlying = flight && flight->route == routeId;
    MassTools::Route& route = routes.At(routeId);
    route.aircraftList.push_back(told);
    route.totalFlight += share.totalFlightForThisLine;
    // The flags add as 0 or 1, so these are numbers of aircraft, while totalFlight is a number of
    // flights.
    route.totalIsFlying += told.isFlying;
    route.totalMaintenance += told.isInMaintenance;
  }
}

// Also while it waits there for its check to be collected.
bool IsInMaintenance(const State& state, const Aircraft& aircraft, Time now) {
  return IsInHangar(state, aircraft, now) || AwaitsCheck(state, aircraft);
}

MassTools::Aircraft InactiveForTools(const State& state, const Aircraft& aircraft, Time now) {
  MassTools::Aircraft told;
  told.id = aircraft.id;
  told.name = aircraft.name;
  told.type = aircraft.Model().n;
  told.isRental = state.Find<Lease>(aircraft.id) != nullptr;
  told.sellingPrice = PriceInAnInt(ResalePrice(state, aircraft));
  told.isInMaintenance = IsInMaintenance(state, aircraft, now);
  return told;
}

bool HasFlights(const State& state, const Aircraft& aircraft) {
  return !state.Where(&PlannedFlight::aircraft, aircraft.id).empty();
}
bool HasFlights(const State& state, const Route& route) {
  return !state.Where(&PlannedFlight::route, route.id).empty();
}

MassTools::MassToolResponse TellMassTools(Visit& visit) {
  const State& state = visit.state;
  const Hub& hub = OwnNormalHub(visit, visit.Number(0));
  const Time now = state.GameNow(visit.Airline());
  MassTools::MassToolResponse reply;
  MassTools::HubContent& content = reply.hub;
  content.hubId = hub.id;

  // Filled with the hub's routes before any aircraft is looked at, because AddToItsRoutes only
  // adds to entries that it finds here.
  RoutesById routes;
  for (const Route& route : state.Where(&Route::hub, hub.id)) {
    routes.Set(route.id,
               {route.id, AirportForTools(route.From()), AirportForTools(route.To()), PriceInAnInt(SalePrice(route))});
  }
  for (const Aircraft& aircraft : state.Where(&Aircraft::hub, hub.id)) {
    ++content.totalAircrafts;
    AddToItsRoutes(state, aircraft, now, routes);
    // An aircraft without planned flights is inactive even while it is still flying its last one.
    // It is then listed here and also with the route it is on.
    if (HasFlights(state, aircraft)) continue;
    auto& inactive = content.inactiveAircrafts;
    // emplace_back returns the entry just added, whose flag adds 0 or 1 to the total.
    inactive.totalMaintenance += inactive.aircraft.emplace_back(InactiveForTools(state, aircraft, now)).isInMaintenance;
  }
  content.totalLines = static_cast<int>(routes.Count());
  for (auto& [id, route] : routes) {
    (route.totalFlight > 0 ? content.activeLines : content.inactiveLines).push_back(std::move(route));
  }
  for (const Hub& other : state.AllOf<Hub>(visit.Airline())) {
    // The hubs that an aircraft could move to, as Move accepts no other status. Whether the
    // airport is large enough is checked there.
    if (other.id == hub.id || other.status != HubStatus::Normal) continue;
    content.hubList.push_back(Make<MassTools::HubInfos>(DestinationForTools(state, other)));
  }
  return reply;
}
ANSWER("GET /hub/masstool/*", TellMassTools)

// ---------------------------------------------------------------- What is done to it

// One request's work. Whatever is refused takes all of it back.
class Tidying {
 public:
  // The posts are counted here, before any order is carried out, so that Summary can tell how many
  // were freed.
  Tidying(Visit& visit, std::int64_t hubId)
      : _visit(visit),
        _state(visit.state),
        _hub(OwnNormalHub(visit, AsId(hubId))),
        _now(_state.GameNow(visit.Airline())),
        _postsBefore(PostsOf(_state, _hub)) {}

  void ClearPlanning(std::int64_t aircraftId) {
    const Aircraft& aircraft = OfHub<Aircraft>(aircraftId);
    // An aircraft that had no plan doesn't count as changed, and so neither does one that is named
    // twice.
    if (!HasFlights(_state, aircraft)) return;
    ClearWeek(_state, aircraft);
    ++_summary.plannings.countRemoved;
    CountIfFlying(aircraft);
  }

  void StrikeFlights(const MassTools::DeleteAircraftPlanningsFromLines& order) {
    const Aircraft& aircraft = OfHub<Aircraft>(order.aircraftId);
    std::set<int> routes;
    // OfHub checks all the routes before the first flight is struck. The set takes care of a route
    // named twice.
    for (const std::int64_t id : order.lineIds) routes.insert(OfHub<Route>(id).id);
    bool hasChanged = false;
    for (const PlannedFlight& flight : _state.Where(&PlannedFlight::aircraft, aircraft.id)) {
      if (!routes.contains(flight.route)) continue;
      Unplan(_state, flight);
      hasChanged = true;
    }
    // An order that met no flight of these routes isn't counted.
    if (!hasChanged) return;
    ++_summary.plannings.countModified;
    CountIfFlying(aircraft);
  }

  void SellLine(std::int64_t routeId) {
    const Route& route = OfHub<Route>(routeId);
    if (HasFlights(_state, route)) throw Refusal(route.Name() + " still has flights");
    // The price has to be read while the route is still there; SellRoute comes last.
    _summary.sellProfit.lines += SalePrice(route);
    ++_summary.sellProfit.countLineSold;
    SellRoute(_state, route);
  }

  void SellAircraft(std::int64_t aircraftId) {
    const Aircraft& aircraft = Inactive(aircraftId);
    _summary.sellProfit.aircraft += ResalePrice(_state, aircraft);
    ++_summary.sellProfit.countAircraftSold;
    // Without the namespace this would name the method itself, which hides the function and takes
    // an id.
    Local::SellAircraft(_state, aircraft);
  }

  void Move(const MassTools::MoveAircraft& order) {
    const Aircraft& aircraft = Inactive(order.aircraftId);
    const Hub& receiver = OwnNormalHub(_visit, AsId(order.hubId));
    // Staying where it is gets refused, and so does an airport of a lower category than the
    // model's: a model of category 5 can't go to an airport of category 4.
    if (receiver.id == _hub.id || receiver.Place().airport->cat < aircraft.Model().Category()) {
      throw Refusal(Format("{0} can't move to {1}", aircraft.name, receiver.Place().airport->i));
    }
    _state.Change(aircraft, [&](Aircraft& moved) { moved.hub = receiver.id; });
    // Takes the moved aircraft's posts out of the count made at the start, so they don't look
    // freed. If the hub had 100 posts, an aircraft with 12 moves away and one with 8 is sold, 88
    // is compared with 80 and 8 are freed.
    _postsBefore -= PostsOf(aircraft);  // they go with it
    ++_summary.inactiveRemaining.countAircraftMoved;
  }

  // Meant for after the last order: what remains inactive and the posts are counted in the state
  // as it is now. It fills a copy, so calling it changes nothing.
  MassTools::SummaryContent Summary() const {
    MassTools::SummaryContent summary = _summary;
    summary.sellProfit.total = summary.sellProfit.lines + summary.sellProfit.aircraft;
    for (const Route& route : _state.Where(&Route::hub, _hub.id)) {
      summary.inactiveRemaining.countLine += !HasFlights(_state, route);
    }
    for (const Aircraft& aircraft : _state.Where(&Aircraft::hub, _hub.id)) {
      summary.inactiveRemaining.countAircraft += !HasFlights(_state, aircraft);
    }
    summary.iata = {_postsBefore - PostsOf(_state, _hub), IdleEmployees(_state, _visit.Airline())};
    return summary;
  }

 private:
  template <class T>
  const T& OfHub(std::int64_t id) const {
    const T& thing = _visit.Own<T>(AsId(id));
    // Being the caller's own isn't enough: an order for one hub must not touch what belongs to
    // another of his hubs.
    if (thing.hub != _hub.id) throw Refusal(Format("Something of this isn't at {0}", _hub.Place().airport->i));
    return thing;
  }

  const Aircraft& Inactive(std::int64_t id) const {
    const Aircraft& aircraft = OfHub<Aircraft>(id);
    if (HasFlights(_state, aircraft)) throw Refusal(aircraft.name + " still has flights");
    if (IsInMaintenance(_state, aircraft, _now)) throw Refusal(aircraft.name + " is in maintenance");
    return aircraft;
  }

  void CountIfFlying(const Aircraft& aircraft) {
    // Taking flights out of the plan doesn't end the one in the air, so clients are told how many
    // are still flying and how long the last of them needs.
    if (!FlightUnderWay(_state, aircraft, _now)) return;
    ++_summary.flying.count;
    const auto left = static_cast<int>(aircraft.busyUntil - _now);
    _summary.flying.maxTimeRemaining = std::max(_summary.flying.maxTimeRemaining, left);
  }

  // Members are initialised in the order in which they are declared here. _hub and _now need what
  // stands above them and _postsBefore needs _state and _hub, so this order must stay.
  Visit& _visit;
  State& _state;
  const Hub& _hub;
  const Time _now;  // in the game
  int _postsBefore;
  MassTools::SummaryContent _summary;
};

MassTools::Summary ApplyMassTools(Visit& visit) {
  const auto orders = Engine::TryFromJson<MassTools::DataPayload>(visit.Text("data"));
  if (!orders) throw Refusal("These changes can't be read");
  Tidying tidying(visit, orders->hubId);
  // The order matters: plans are cleared first, so routes and aircraft that become inactive by
  // this very request can be sold or moved in it. An aircraft that is both sold and moved is gone
  // by the time of the move.
  for (const std::int64_t aircraft : orders->deleteAircraftAllPlannings) tidying.ClearPlanning(aircraft);
  for (const auto& order : orders->deleteAircraftPlanningsFromLines) tidying.StrikeFlights(order);
  for (const std::int64_t route : orders->sellLines) tidying.SellLine(route);
  for (const std::int64_t aircraft : orders->sellAircrafts) tidying.SellAircraft(aircraft);
  for (const auto& order : orders->moveAircrafts) tidying.Move(order);

  MassTools::Summary reply;
  reply.summary = tidying.Summary();
  return reply;
}
ANSWER("POST /hub/masstool/apply", ApplyMassTools)

// ---------------------------------------------------------------- In a state

// The aircraft of that name flies this route, too.
struct SecondRouteRecipe {
  std::string aircraft;
  std::string to;
  std::vector<Time> takeOffs;

  FIELDS(SecondRouteRecipe, void, aircraft, to, takeOffs)
};

void AddSecondRoutes(State& state, const Airline& airline, const std::vector<SecondRouteRecipe>& recipes) {
  const Rows<Aircraft> fleet = state.AllOf<Aircraft>(airline);
  for (const SecondRouteRecipe& recipe : recipes) {
    // Names needn't be unique; the first match is taken.
    const auto named = std::ranges::find_if(fleet, [&](const Aircraft& one) { return one.name == recipe.aircraft; });
    if (named == fleet.end()) throw Refusal("There is no aircraft " + recipe.aircraft);
    // The route starts at the hub where the aircraft is based, so the recipe names just the
    // destination.
    const Route* const route = FindRoute(state, state.Get<Hub>(named->get().hub), TheWorld().At(recipe.to));
    if (!route) throw Refusal("There is no route to " + recipe.to);
    for (const Time takeOff : recipe.takeOffs) Plan(state, *named, *route, takeOff);
  }
}
RECIPE("secondRoutes", Stage::Company, AddSecondRoutes)

}  // namespace
}  // namespace Local
