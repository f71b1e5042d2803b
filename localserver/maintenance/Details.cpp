// The fleet page by page, one aircraft in full with its flights, and its sale.
#include "localserver/maintenance/Details.h"

#include <algorithm>
#include <set>

#include "localserver/Pages.h"
#include "localserver/company/Profile.h"
#include "localserver/fleet/Catalogue.h"
#include "localserver/fleet/Leases.h"
#include "localserver/fleet/Refits.h"
#include "localserver/flying/FlightDetails.h"
#include "localserver/flying/Planning.h"
#include "localserver/maintenance/Incidents.h"

namespace Local {

namespace AIRCRAFTS = APIJSON::AIRCRAFTS;

namespace {

void TellLease(const State& state, const Aircraft& aircraft, const Lease& lease, AIRCRAFTS::AircraftProfile& told) {
  told.isRental = true;
  told.guarantee = PriceInAnInt(lease.deposit);
  told.rentPerWeek = static_cast<double>(lease.rentPerWeek);
  told.rentalEndDate = Date(lease.endsAt);
  told.rentalIsPermanent = RenewsItself(state, lease);
  const int longest = aircraft.Model().mdr;
  told.contractDurationMax = longest / 7;
  int days = DaysLeft(state, lease);
  // Offers extensions in steps of a week, the last one cut to the longest duration. With 10 days
  // left and at most 30, the steps are 17, 24 and 30. As the body runs first, there is at least
  // one step even when the lease is already at its longest.
  do {
    days = std::min(days + 7, longest);
    told.rentalSteps.push_back(days);
  } while (days < longest);
}

Money PricePaidFor(const Aircraft& aircraft) {
  // An aircraft without a recorded price counts as bought at its model's price. ProfileOf divides
  // by this result.
  return aircraft.price > 0 ? aircraft.price : ModelPrice(aircraft.Model());
}

}  // namespace

AIRCRAFTS::AircraftProfile ProfileOf(const State& state, const Aircraft& aircraft) {
  constexpr Time month = 30 * Day;
  const Airline& airline = state.Get<Airline>(aircraft.airline);
  const Classes& cabin = aircraft.cabin;
  AIRCRAFTS::AircraftProfile told;
  told.id = aircraft.id;
  told.name = aircraft.name;
  told.model = Describe(state, airline, aircraft.Model());
  told.skins = {.id = aircraft.livery, .picturePath = LiveryPath(aircraft.livery)};
  told.seats = {cabin.eco + cabin.bus + cabin.first, cabin.eco, cabin.bus, cabin.first, cabin.bus};
  told.payload = cabin.cargo;
  // Without a hub that can be found, the reply keeps its default one.
  if (const Hub* hub = state.Find<Hub>(aircraft.hub)) {
    told.hub = {hub->id, hub->Place().Title(), FlagPath(hub->Place().country), hub->airport};
  }

  told.price = static_cast<double>(PricePaidFor(aircraft));
  // An aircraft can be paid for before it is built, and then the later date is told. For a used
  // one that is the day it was bought.
  told.purchasedAt = Date(std::max(aircraft.boughtAt, aircraft.builtAt));
  told.sellPrice = PriceInAnInt(ResalePrice(state, aircraft));
  told.benefits = static_cast<double>(EarningsOf(state, aircraft).result);  // as in the lists
  // Net earnings in percent of the price: 30 million earned, 5 million of it spent on repairs, and
  // a price of 100 million give 25.
  told.rentability = static_cast<float>(100 * static_cast<double>(aircraft.earned - aircraft.repairCosts) / told.price);
  told.utilization = static_cast<float>(Utilization(state, aircraft));
  told.flightStats = {aircraft.flights, static_cast<double>(aircraft.timeFlown) / Hour};

  told.wear = static_cast<float>(aircraft.wear);
  told.wearSpeed = static_cast<float>(100 * WearAnHour(state, aircraft));
  told.mark = MarkText(MarkOf(state, aircraft));
  // Divided as whole numbers before the cast, so 75 days are told as 2 months. It counts from the
  // building, and a check D doesn't make it younger as it does the mark.
  told.age = static_cast<double>((state.GameNow(airline) - aircraft.builtAt) / month);
  told.repairAmount = aircraft.repairCosts;
  const auto [a, d] = CheckPrices(state, aircraft);
  told.maintenanceCost = {PriceInAnInt(a), PriceInAnInt(d)};
  for (const Incident& incident : state.Where(&Incident::aircraft, aircraft.id)) {
    // Incidents stay with the aircraft when it changes hands. Those under another airline aren't
    // told to this one.
    if (incident.airline == airline.id) told.maintenanceIncidents.push_back(Describe(state, incident));
  }
  // A lease goes by the id of its aircraft, so this finds one exactly when the aircraft is rented.
  if (const Lease* lease = state.Find<Lease>(aircraft.id)) TellLease(state, aircraft, *lease, told);
  return told;
}

// ---------------------------------------------------------------- Its sale

Money MostForResale(const Aircraft& aircraft) {
  constexpr Money percent = 80;
  // Multiplied before it is divided, since percent / 100 would be 0 in whole numbers.
  return PricePaidFor(aircraft) * percent / 100;
}

Money ResalePrice(const State& state, const Aircraft& aircraft) {
  constexpr Money resalePercent = 60;
  if (const Lease* lease = state.Find<Lease>(aircraft.id)) return lease->deposit;
  // The cap ties the sale to the price paid. An aircraft worth 150 million but bought for 100
  // would bring 90, and is held to 80.
  return std::min(WorthOf(aircraft) * resalePercent / 100, MostForResale(aircraft));
}

void SellAircraft(State& state, const Aircraft& aircraft) {
  if (!state.Find<Lease>(aircraft.id)) {  // the end of a lease books its deposit itself
    Book(state, state.Get<Airline>(aircraft.airline), AircraftSales, ResalePrice(state, aircraft),
         {.label = aircraft.name, .subject = aircraft.id});
  }
  // Has to come last: the booking above still reads the aircraft's price, name and id.
  RemoveAircraft(state, aircraft);
}

namespace {

// A leased one belongs to the lessor. Of it, only the deposit is the airline's.
void ValueLeases(const State& state, const Airline& airline, Money& value) {
  for (const Lease& lease : state.AllOf<Lease>(airline)) {
    const Aircraft* aircraft = state.Find<Aircraft>(lease.id);
    // Replaces the aircraft's worth in the sum by the deposit: a worth of 50 million with a
    // deposit of 2 lowers the value by 48. A lease whose aircraft isn't found only adds its
    // deposit.
    value += lease.deposit - (aircraft ? WorthOf(*aircraft) : 0);
  }
}
HOOK(Valuing, ValueLeases)

}  // namespace

const Aircraft& AircraftToPartWith(const Visit& visit, int id) {
  const Aircraft& aircraft = AircraftToChange(visit, id);
  // Asked before the maintenance, so an aircraft whose check was ordered in the air is refused for
  // its flight first.
  if (FlightUnderWay(visit.state, aircraft, visit.state.GameNow(visit.Airline()))) {
    throw Refusal(visit.state.Find<Lease>(id) ? GivenBackInFlight : SoldInFlight,
                  aircraft.name + " is in the air. Clear its week, and try again once it has landed");
  }
  if (AwaitsCheck(visit.state, aircraft)) throw Refusal(aircraft.name + " is in maintenance");
  return aircraft;
}

namespace {

AIRCRAFTS::SoldAircraft SellOrGiveBack(Visit& visit) {
  // AircraftToPartWith refuses by throwing, so nothing is booked or removed unless its checks have
  // passed.
  SellAircraft(visit.state, AircraftToPartWith(visit, visit.Number("aircraftId")));
  return {};
}
ANSWER("POST /aircraft/sellOrStopRent", SellOrGiveBack)

// ---------------------------------------------------------------- Its details

AIRCRAFTS::AircraftId TellOfAircraft(Visit& visit) {
  AIRCRAFTS::AircraftId reply;
  reply.profile = ProfileOf(visit.state, visit.Own<Aircraft>(visit.Number(0)));
  return reply;
}
ANSWER("GET /aircraft/*", TellOfAircraft)

// Those that were flown, then those to come: what these carry depends on the other flights of their routes.
APIJSON::FLIGHT::FlightDetail::Aircraft_ShowFlightsResult ListFlightsOfAircraft(Visit& visit) {
  constexpr int flightsAPage = 10;
  const State& state = visit.state;
  const Aircraft& aircraft = visit.Own<Aircraft>(visit.Number(0));
  const Time midnight = DayAskedFor(visit);
  std::vector<Flight> flights;
  for (const Flight& flight : state.Where(&Flight::aircraft, aircraft.id)) {
    // The aircraft may have flown for another airline before, and those flights aren't the
    // caller's to see.
    if (Midnight(flight.takeOff) == midnight && flight.airline == visit.caller) flights.push_back(flight);
  }
  // A set, because an aircraft can have several planned flights on one route. Going through that
  // route more than once would list its flights again each time.
  std::set<int> routes;
  for (const PlannedFlight& planned : state.Where(&PlannedFlight::aircraft, aircraft.id)) routes.insert(planned.route);
  for (const int route : routes) {
    std::ranges::copy_if(FlightsOfRouteOn(state, state.Get<Route>(route), midnight), std::back_inserter(flights),
                         [&](const Flight& flight) { return flight.id == 0 && flight.aircraft == aircraft.id; });
  }
  // The list was gathered by source and by route, and needs one common order before it is cut into
  // pages.
  std::ranges::stable_sort(flights, {}, &Flight::takeOff);

  APIJSON::FLIGHT::FlightDetail::Aircraft_ShowFlightsResult reply;
  for (const Flight& flight : PageOf(flights, visit.Number(2, {.min = 1}), flightsAPage, reply)) {
    reply.aircraftFlightsData.flights.push_back(DescribeFlight(state, flight));
  }
  return reply;
}
ANSWER("GET /aircraft/*/flights/*/*", ListFlightsOfAircraft)

// ---------------------------------------------------------------- The fleet in pages

bool IsOfType(const Aircraft& aircraft, std::string_view type) {
  const bool isFreighter = aircraft.Model().snb == 0;
  // A model whose snb is 0 matches "cargo" and never its haul, so each aircraft belongs to one
  // type. An empty type lets all through.
  return type.empty() || type == (isFreighter ? "cargo" : KeyOfHaul(HaulOf(aircraft.Model())));
}

// "wearPlus" has the most worn first. Equal ones stay as they were.
void SortFleet(const State& state, Rows<Aircraft>& fleet, std::string_view sort) {
  const bool isDescending = sort.ends_with("Plus");
  if (sort.empty() || sort.starts_with("name")) {
    const Engine::TextOrder isBefore;
    std::ranges::stable_sort(fleet, [&](const Aircraft& a, const Aircraft& b) {
      return isDescending ? isBefore(b.name, a.name) : isBefore(a.name, b.name);
    });
    return;
  }
  const auto valueOf = [&](const Aircraft& aircraft) -> double {
    if (sort.starts_with("wear")) return aircraft.wear;
    if (sort.starts_with("profits")) return static_cast<double>(EarningsOf(state, aircraft).result);
    if (sort.starts_with("use")) return Utilization(state, aircraft);
    if (sort.starts_with("range")) return aircraft.Model().r;
    throw Refusal("There is no such order");
  };
  std::unordered_map<int, double> values;
  // Each value is worked out once and not at every comparison. Descending order comes from the
  // changed sign, as turning the sorted list round would also reverse equal ones.
  for (const Aircraft& aircraft : fleet) values[aircraft.id] = isDescending ? -valueOf(aircraft) : valueOf(aircraft);
  std::ranges::stable_sort(fleet, {}, [&](const Aircraft& aircraft) { return values.at(aircraft.id); });
}

APIJSON::DUV_AIRCRAFT::AircraftsListResult ListPageOfFleet(Visit& visit) {
  constexpr int mostAPage = 500;
  const State& state = visit.state;
  const bool ofOneHub = !visit.TextOrEmpty("hubId").empty();
  Rows<Aircraft> fleet = ofOneHub ? state.Where(&Aircraft::hub, visit.Own<Hub>(visit.Number("hubId")).id)
                                  : state.AllOf<Aircraft>(visit.Airline());
  const std::string ownership = visit.TextOrEmpty("purchaseType");
  const std::string type = visit.TextOrEmpty("aircraftType");
  const std::string name = visit.TextOrEmpty("aircraftName");
  const bool withFrozenHubs = visit.IsOn("withFrozenHubs");
  std::erase_if(fleet, [&](const Aircraft& aircraft) {
    // "leased" keeps the aircraft with a lease, and any other text that isn't empty keeps those
    // without one.
    if (!ownership.empty() && (ownership == "leased") != (state.Find<Lease>(aircraft.id) != nullptr)) return true;
    if (!IsOfType(aircraft, type) || (!withFrozenHubs && BelongsToSubsidiary(state, aircraft))) return true;
    // The search goes over the model and the name joined together, so a text that spans both, such
    // as the end of one and the start of the other, is found too.
    return !name.empty() && !Engine::ContainsIgnoringCaseAndAccents(aircraft.Model().n + " - " + aircraft.name, name);
  });
  SortFleet(state, fleet, visit.TextOrEmpty("sorts[]"));

  // PageOf needs a message to write its paging into before the reply exists, so it is caught here
  // and copied over afterwards.
  BaseMessage paged;
  // Page 0 is accepted and means the first page.
  const int page = std::max(visit.Number("page", {.min = 0}), 1);
  auto reply = ListInShort(state, PageOf(fleet, page, visit.Number("itemPerPage", {1, mostAPage}), paged));
  reply.pagination = paged.paging;
  return reply;
}
ANSWER("GET /duv/paged/aircraft", ListPageOfFleet)

}  // namespace
}  // namespace Local
