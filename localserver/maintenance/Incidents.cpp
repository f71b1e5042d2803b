// What goes wrong in worn aircraft, and the book that tells of it.
#include "localserver/maintenance/Incidents.h"

#include <algorithm>
#include <cmath>
#include <numeric>

#include "localserver/Pages.h"
#include "localserver/fleet/Refits.h"
#include "localserver/flying/FlightDetails.h"
#include "localserver/maintenance/Condition.h"
#include "localserver/research/Research.h"
#include "localserver/world/IconPictures.h"

namespace Local {

namespace MAINTENANCE = APIJSON::MAINTENANCE;

FIELDS_DEFINED(Incident, Row, kind, cost, takeOff, route, from, to, hub, aircraft, name, model, livery, wear)

namespace {

// Wear up to this never causes an incident, and it is also deducted from the wear that sets the
// risk, so the chance rises from nothing instead of jumping.
constexpr double WearWithoutIncidents = 10;
constexpr double RiskOfAllWear = 0.2;  // of a flight

// The stored kind is a place in IncidentKinds and starts at 0, while the id told to clients starts
// at 1. Label, level and icon are looked up when asked for, so a change to that table also changes
// how old incidents are told.
MAINTENANCE::IncidentModel ModelOfIncident(const Incident& incident) {
  const IncidentKind& kind = IncidentKinds[incident.kind];
  return {incident.kind + 1, kind.label, kind.level, {IconPicturePath(kind.icon, kind.hue)}};
}

}  // namespace

// The dice are those of this aircraft at this time: the state's would write a row for each flight.
void RiskIncident(State& state, const Flight& flight, const Aircraft& aircraft) {
  if (aircraft.wear <= WearWithoutIncidents) return;
  const Airline& airline = state.Get<Airline>(aircraft.airline);
  // The researched effect counts in points of wear: an effect of 5 moves the start of the risk
  // from 10 to 15.
  const double excess = aircraft.wear - WearWithoutIncidents - ResearchedEffect(state, airline, "IncidentFrom");
  // The shift binds tighter than the xor, so the id fills the upper half and the take-off is mixed
  // in below it. The same flight thus throws the same numbers again. The throws follow one another
  // from here (whether, which kind, what cost), so one put in between changes those after it.
  Random dice(static_cast<std::uint64_t>(aircraft.id) << 32 ^ static_cast<std::uint64_t>(flight.takeOff));
  // At a wear of 60 without research the excess is 50, and 0.2 * 50 / 100 gives an incident on one
  // flight in ten.
  if (dice.Value() >= RiskOfAllWear * excess / 100) return;

  constexpr int mildKinds = 4, wearForAWorseKind = 12;
  constexpr Money costOfATonneAndLevel = 300;
  // Each full 12 points of wear open one more kind of the table. At a wear of 30 that is 2, so the
  // throw is among the first 4 + 2 = 6 kinds; from 60 on it is among all nine, where the minimum
  // stops it at the table's end.
  const int worse = static_cast<int>(aircraft.wear) / wearForAWorseKind;
  const int kind = dice.Range(0, std::min<int>(mildKinds + worse, std::size(IncidentKinds)));
  const int level = IncidentKinds[kind].level;
  // The level counts squared, so an incident of level 3 costs nine times one of level 1 in the
  // same model. With a p of 20 and level 2 it is 300 * 25 * 4 = 30,000, which the next line
  // spreads from 80 to 120 percent before research.
  const Money usual = costOfATonneAndLevel * (5 + aircraft.Model().p) * level * level;
  const Money cost = AfterResearch(state, airline, "IncidentCost", usual * dice.Range(80, 121) / 100);
  const Route& route = state.Get<Route>(flight.route);
  // The row takes the flight's own id, by which AddIncidentToFlight finds it again. The values
  // stand in the order of the struct's fields, so moving a field there means moving it here.
  state.Put(Incident{{flight.id, airline.id},
                     kind,
                     cost,
                     flight.takeOff,
                     route.id,
                     route.From().airport->i,
                     route.To().airport->i,
                     aircraft.hub,
                     aircraft.id,
                     aircraft.name,
                     aircraft.model,
                     aircraft.livery,
                     aircraft.wear});
  Book(state, airline, IncidentRepairs, -cost, {.label = aircraft.name, .subject = aircraft.id});
  // Only the sum of its repair costs grows. The wear stays, so an incident doesn't lower the risk
  // of the next flight.
  state.Change(aircraft, [&](Aircraft& mended) { mended.repairCosts += cost; });
}

MAINTENANCE::Incident Describe(const State& state, const Incident& incident) {
  const Aircraft* present = state.Find<Aircraft>(incident.aircraft);
  // An aircraft that still exists but flies for another airline counts as sold, too. Then name,
  // livery and hub are those stored with the incident; otherwise they are the present ones. Wear
  // and model come from the incident in both cases.
  const bool isSold = !present || present->airline != incident.airline;
  const MAINTENANCE::Aircraft aircraft{.id = incident.aircraft,
                                       .name = isSold ? incident.name : present->name,
                                       .wear = static_cast<float>(incident.wear),
                                       .model = {TheWorld().Model(incident.model).n},
                                       .skins = {LiveryPath(isSold ? incident.livery : present->livery)},
                                       .isSold = isSold,
                                       .hubId = isSold ? incident.hub : present->hub};
  return {incident.id,
          static_cast<int>(incident.cost),
          ModelOfIncident(incident),
          {aircraft, {{incident.from}, {incident.to}}, Date(incident.takeOff)}};
}

namespace {

void ForgetOldIncidents(State& state, const Airline& airline, Time midnight) {
  // Today is one of the days kept, hence the minus one: when day 100 begins, what took off before
  // day 71 goes, and 71 to 100 stay. The search by time spans all airlines, so the owner is
  // compared inside.
  for (const Incident& incident : state.Between(&Incident::takeOff, 0, midnight - (DaysOfIncidents - 1) * Day)) {
    if (incident.airline == airline.id) state.Remove(incident);
  }
}
HOOK(DayBegins, ForgetOldIncidents)

void AddIncidentToFlight(const State& state, const Flight& flight,
                         APIJSON::FLIGHT::FlightDetail::ComplexFlightDetail& told) {
  if (const Incident* incident = state.Find<Incident>(flight.id))
    told.incidentModel.Make() = ModelOfIncident(*incident);
}
HOOK(DescribingFlight, AddIncidentToFlight)

// ---------------------------------------------------------------- Answers

// The latest first.
MAINTENANCE::IncidentHistoryResult ListIncidents(Visit& visit) {
  constexpr int incidentsAPage = 10;
  // An id that is left out becomes 0 and then filters nothing. Filters that are given must all
  // match.
  const int route = visit.NumberOr("lineId", 0), aircraft = visit.NumberOr("aircraftId", 0);
  const std::string day = visit.TextOrEmpty("day");
  Rows<Incident> incidents = visit.state.AllOf<Incident>(visit.Airline());
  std::erase_if(incidents, [&](const Incident& one) {
    return (route != 0 && one.route != route) || (aircraft != 0 && one.aircraft != aircraft) ||
           (!day.empty() && !Date(one.takeOff).date.starts_with(day));
  });
  // This has to come before the pages are cut, or the first page would show the other end of the
  // list.
  std::ranges::reverse(incidents);
  MAINTENANCE::IncidentHistoryResult reply;
  for (const Incident& incident : PageOf(incidents, visit.Number(0, {.min = 1}), incidentsAPage, reply)) {
    reply.maintenanceIncidents.push_back(Describe(visit.state, incident));
  }
  return reply;
}
ANSWER("GET /maintenance/incidents/*", ListIncidents)

// Today is the last day. The average is of the week up to each day, and today has none yet.
void TellIncidentsByDay(const State& state, const Airline& airline, MAINTENANCE::MaintenanceBook& book) {
  // Index 0 is the oldest day and index 29 is today.
  const Time firstDay = state.Today(airline) - (DaysOfIncidents - 1) * Day;
  std::vector<int>& counts = book.incidentsLast30Days;
  counts.resize(DaysOfIncidents);
  std::vector<Money> costs(DaysOfIncidents);
  for (const Incident& incident : state.AllOf<Incident>(airline)) {
    // Older rows would get a wrong index: one less than a day too old is cut to 0 and would count
    // for the first day, and one older still would be negative.
    if (incident.takeOff < firstDay) continue;
    const auto day = static_cast<std::size_t>((incident.takeOff - firstDay) / Day);
    ++counts.at(day);
    costs.at(day) += incident.cost;
  }
  for (int day = 0; day + 1 < DaysOfIncidents; ++day) {
    // The first six days have fewer days behind them and are divided by those they have: day 2
    // takes days 0 to 2 and divides by 3, day 10 takes days 4 to 10 and divides by 7.
    const int from = std::max(day - 6, 0);
    const double sum = std::accumulate(counts.begin() + from, counts.begin() + day + 1, 0);
    book.avgIncidentsLast30Days.push_back(static_cast<int>(std::lround(sum / (day + 1 - from))));
  }
  // The worst day of each ten, far enough apart to be labelled.
  constexpr int daysOfAPeak = 10, margin = 2;
  for (int first = 0; first < DaysOfIncidents; first += daysOfAPeak) {
    // The end is exclusive, so of days 10 to 19 only 12 to 18 are searched. Two labels are
    // therefore at least four days apart, as 8 and 12 are. Of equal days the earliest wins.
    const auto peak = std::max_element(counts.begin() + first + margin, counts.begin() + first + daysOfAPeak - 1);
    const auto day = peak - counts.begin();
    // The day is chosen by its number of incidents but labelled with what they cost. Ten days
    // without any get no label.
    if (*peak > 0) book.incidentsHighPoints.push_back({static_cast<int>(day), static_cast<double>(costs[day])});
  }
}

MAINTENANCE::MaintenanceBookResult ShowMaintenanceBook(Visit& visit) {
  const State& state = visit.state;
  MAINTENANCE::MaintenanceBookResult reply;
  MAINTENANCE::MaintenanceBook& book = reply.maintenanceBook;
  TellIncidentsByDay(state, visit.Airline(), book);
  book.costOfLastRepair = PriceInAnInt(CostOfLastRepair(state, visit.Airline()));
  book.wearRanges = {{0, 10}, {10, 40}, {40, 80}, {80, 100}};
  book.aircraftNumberByWear.resize(book.wearRanges.size());
  book.aircraftNumberByMark.resize(OldestMark);
  for (const Aircraft& aircraft : state.AllOf<Aircraft>(visit.Airline())) {
    if (BelongsToSubsidiary(state, aircraft)) continue;
    // The ranges must rise and begin at 0, because the number of lower ends reached, less one, is
    // the index. A wear of 45 reaches 0, 10 and 40, so it counts in the third range; exactly 10
    // counts in the second.
    const auto reached = std::ranges::count_if(book.wearRanges, [&](auto range) { return aircraft.wear >= range.min; });
    ++book.aircraftNumberByWear.at(static_cast<std::size_t>(reached - 1));
    // The cast cuts off the fraction of a mark, and NewestMark has index 0.
    ++book.aircraftNumberByMark.at(static_cast<std::size_t>(MarkOf(state, aircraft)) - NewestMark);
    reply.hasAircraftToRepair |= aircraft.wear > 0 && !AwaitsCheck(state, aircraft);
  }
  return reply;
}
ANSWER("GET /maintenance/book", ShowMaintenanceBook)

// Subsidiaries look after their aircraft themselves.
MAINTENANCE::MaintenanceAircraftHubs ListHubsForChecks(Visit& visit) {
  const State& state = visit.state;
  const Time weekAgo = state.GameNow(visit.Airline()) - Week;
  MAINTENANCE::MaintenanceAircraftHubs reply;
  for (const Hub& hub : state.AllOf<Hub>(visit.Airline())) {
    const Rows<Aircraft> fleet = state.Where(&Aircraft::hub, hub.id);
    // The first aircraft speaks for the whole hub. The test for an empty fleet must come first,
    // since front() needs an element; it also keeps the averages below from dividing by zero.
    if (fleet.empty() || BelongsToSubsidiary(state, fleet.front())) continue;
    MAINTENANCE::HubInfo told{hub.id, hub.Place().Title(), static_cast<int>(fleet.size())};
    for (const Aircraft& aircraft : fleet) {
      told.avgwear += static_cast<float>(aircraft.wear / told.aircraftcount);
      told.avgmark += static_cast<float>(MarkOf(state, aircraft) / told.aircraftcount);
    }
    // These go by the hub the aircraft had at that take-off, so they stay with this hub when it
    // has moved since.
    for (const Incident& incident : state.Where(&Incident::hub, hub.id)) {
      if (incident.takeOff <= weekAgo) continue;
      ++told.weekincidents;
      told.weekcost += incident.cost;
    }
    reply.hubs.push_back(told);
  }
  return reply;
}
ANSWER("GET /maintenance/aircrafts/hubs", ListHubsForChecks)

}  // namespace
}  // namespace Local
