// The ledger's dollars line by line, and the flights behind a line.
#include <algorithm>

#include "localserver/Answers.h"
#include "localserver/Pages.h"
#include "localserver/finance/Books.h"
#include "localserver/flying/FlightDetails.h"

namespace Local {
namespace {

namespace FINANCES = APIJSON::FINANCES;

constexpr int StatementLinesAPage = 30;
// Added to the id of a flight, it stands for all of that flight's route and day.
constexpr std::int64_t WholeDayOfRoute = std::int64_t{1} << 32;

// About a closed route, whose latest flights are still listed.
struct FormerRoute : Row {
  std::string name;

  FIELDS(FormerRoute, Row, name)
};

void KeepNameOfRoute(State& state, const Route& route) { state.Put(FormerRoute{route, route.Name()}); }
HOOK(ClosingRoute, KeepNameOfRoute)

void ForgetFormerRoutes(State& state, const Airline& airline, Time /*midnight*/) {
  for (const FormerRoute& route : state.AllOf<FormerRoute>(airline)) {
    if (state.Where(&Flight::route, route.id).empty()) state.Remove(route);
  }
}
HOOK(DayBegins, ForgetFormerRoutes)

struct StatementEntry {
  Time date;
  const Category* category;
  Money amount;
  const Line* line = nullptr;
  const Flight* flight = nullptr;  // in place of a line
  bool isGroup = false;

  bool IsOfFlights() const { return category->type == Tickets.type; }
  int RouteId() const { return flight ? flight->route : line->subject; }
  // 0: nothing more can be told of it.
  std::int64_t Id() const {
    if (flight) return flight->id + (isGroup ? WholeDayOfRoute : 0);
    return IsOfFlights() ? 0 : line->id;
  }
  std::string Name(const State& state) const {
    if (flight) {
      const Route* const route = state.Find<Route>(flight->route);
      return route ? route->Name() : state.About<FormerRoute>({flight->route}).name;
    }
    if (line->folded == 0) return line->label;
    return line->folded == 1 ? "1 flight" : Format("{0} flights", line->folded);
  }
};

// Newest first. Since yesterday the flights stand one by one, in place of their days' lines.
std::vector<StatementEntry> EntriesOf(const State& state, const Airline& airline, Time first, Time end) {
  const Time yesterday = state.Today(airline) - Day;
  std::vector<StatementEntry> entries;
  for (const Line& line : LinesOf(state, airline, first, end)) {
    const Time date = line.folded == 0 ? line.date : Midnight(line.date) + Day - 1;  // after what the day began with
    const StatementEntry entry{date, &CategoryOf(line), line.amount, &line};
    if (line.currency != CurrencyType::Dollars || (entry.IsOfFlights() && line.date >= yesterday)) continue;
    entries.push_back(entry);
  }
  for (const Flight& flight : state.Between(&Flight::takeOff, std::max(first, yesterday), end)) {
    if (flight.airline != airline.id) continue;
    for (const auto& [category, amount] : BookingsOf(flight)) {
      if (amount != 0) entries.push_back({flight.takeOff, category, amount, nullptr, &flight});
    }
  }
  std::ranges::stable_sort(entries, {}, &StatementEntry::date);
  std::ranges::reverse(entries);
  return entries;
}

// Those of a route and day become one.
void GroupFlights(std::vector<StatementEntry>& entries) {
  std::map<std::pair<Time, int>, std::size_t> groups;
  std::vector<StatementEntry> grouped;
  for (const StatementEntry& entry : entries) {
    if (entry.IsOfFlights()) {
      const auto [group, isNew] = groups.try_emplace({Midnight(entry.date), entry.RouteId()}, grouped.size());
      if (!isNew) {
        StatementEntry& sum = grouped[group->second];
        sum.amount += entry.amount;
        // An empty flight is missing where it earned nothing.
        if (entry.line && entry.line->folded > sum.line->folded) sum.line = entry.line;
        continue;
      }
    }
    grouped.push_back(entry);
    grouped.back().isGroup = entry.IsOfFlights();
  }
  entries = std::move(grouped);
}

// Nothing can be told of those whose route or aircraft has been sold.
Rows<Flight> FlightsBehind(const State& state, const Flight& one, bool isGroup) {
  if (!state.Find<Route>(one.route)) return {};
  Rows<Flight> flights = state.Where(&Flight::route, one.route);
  std::erase_if(flights, [&](const Flight& flight) {
    if (!state.Find<Aircraft>(flight.aircraft)) return true;
    return isGroup ? Midnight(flight.takeOff) != Midnight(one.takeOff) : flight.id != one.id;
  });
  return flights;
}

FINANCES::StatementPeriode ShowStatement(Visit& visit) {
  const std::string& period = visit.words[0];
  if (period != "today" && period != "yesterday" && period != "all") throw Refusal(Format("{0} is no period", period));
  const Time today = visit.state.Today(visit.Airline());
  const Time end = period == "yesterday" ? today : today + Day;
  std::vector<StatementEntry> entries = EntriesOf(visit.state, visit.Airline(), period == "all" ? 0 : end - Day, end);
  if (visit.words[1] == "true") GroupFlights(entries);

  FINANCES::StatementPeriode reply;
  for (const StatementEntry& entry : PageOf(entries, visit.Number(2, {.min = 1}), StatementLinesAPage, reply)) {
    const Category& category = *entry.category;
    // The same on each page: a client knows by it what it has already.
    const std::int64_t id = std::ranges::find(Categories(), &category) - Categories().begin() + 1;
    if (std::ranges::find(reply.categories, id, &FINANCES::Category::id) == reply.categories.end()) {
      reply.categories.push_back({id, std::string(category.key)});
    }
    reply.statements.push_back({.id = entry.Id(),
                                .amount = entry.amount,
                                .date = Date(entry.date).date,
                                .name = entry.Name(visit.state),
                                .categoryname = std::string(entry.isGroup ? "Flights" : category.name),
                                .categorytype = std::string(category.type),
                                .categoryid = id});
  }
  return reply;
}
ANSWER("GET /finance/statements/*/*/*", ShowStatement)

APIJSON::FLIGHT::FlightDetail::FlightFromAccounting ShowFlightsOfEntry(Visit& visit) {
  const std::int64_t id = Engine::ParseInt64(visit.Text("accountingId")).value_or(0);
  const Flight& one = visit.Own<Flight>(static_cast<int>(id % WholeDayOfRoute));
  APIJSON::FLIGHT::FlightDetail::FlightFromAccounting reply;
  for (const Flight& flight : FlightsBehind(visit.state, one, id >= WholeDayOfRoute)) {
    reply.flightList.push_back(DescribeFlight(visit.state, flight));
  }
  return reply;
}
ANSWER("GET /flight/fromAccounting", ShowFlightsOfEntry)

}  // namespace
}  // namespace Local
