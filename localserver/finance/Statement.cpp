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
// Added to the id of a line, it stands for all flights of that line's route and day.
constexpr std::int64_t WholeDayOfRoute = std::int64_t{1} << 32;

struct StatementEntry {
  const Line* line;
  Money amount;
  bool isGroup = false;
};

// Newest first.
std::vector<StatementEntry> EntriesOf(const Rows<Line>& lines, bool groupsFlights) {
  std::vector<StatementEntry> entries;
  std::map<std::pair<Time, int>, std::size_t> groups;  // by day and route
  for (auto line = lines.rbegin(); line != lines.rend(); ++line) {
    const Line& booked = *line;
    if (booked.currency != CurrencyType::Dollars) continue;
    if (groupsFlights && (booked.flight != 0 || booked.folded != 0)) {
      const auto [group, isNew] = groups.try_emplace({Midnight(booked.date), booked.subject}, entries.size());
      if (isNew) entries.push_back({&booked, 0, true});
      entries[group->second].amount += booked.amount;
    } else {
      entries.push_back({&booked, booked.amount});
    }
  }
  return entries;
}

// Nothing can be told of those whose route or aircraft has been sold.
Rows<Flight> FlightsBehind(const State& state, const Line& line, bool isGroup) {
  if (line.flight == 0 || !state.Find<Route>(line.subject)) return {};
  Rows<Flight> flights = state.Where(&Flight::route, line.subject);
  std::erase_if(flights, [&](const Flight& flight) {
    if (!state.Find<Aircraft>(flight.aircraft)) return true;
    return isGroup ? Midnight(flight.takeOff) != Midnight(line.date) : flight.id != line.flight;
  });
  return flights;
}

FINANCES::StatementPeriode ShowStatement(Visit& visit) {
  const std::string& period = visit.words[0];
  if (period != "today" && period != "yesterday" && period != "all") throw Refusal(Format("{0} is no period", period));
  const Time today = visit.state.Today(visit.Airline());
  const Time end = period == "yesterday" ? today : today + Day;
  const Rows<Line> lines = LinesOf(visit.state, visit.Airline(), period == "all" ? 0 : end - Day, end);

  FINANCES::StatementPeriode reply;
  const std::vector<StatementEntry> entries = EntriesOf(lines, visit.words[1] == "true");
  for (const auto& [line, amount, isGroup] : PageOf(entries, visit.Number(2, {.min = 1}), StatementLinesAPage, reply)) {
    const Category& category = CategoryOf(*line);
    auto told = std::find_if(reply.categories.begin(), reply.categories.end(),
                             [&](const auto& one) { return one.name == category.key; });
    if (told == reply.categories.end())
      told = reply.categories.insert(told, {std::ssize(reply.categories) + 1, std::string(category.key)});
    reply.statements.push_back({.id = line->folded != 0 ? 0 : line->id + (isGroup ? WholeDayOfRoute : 0),
                                .amount = amount,
                                .date = Date(line->date).date,
                                .name = line->label,
                                .categoryname = std::string(isGroup ? "Flights" : category.name),
                                .categorytype = std::string(category.type),
                                .categoryid = told->id});
  }
  return reply;
}
ANSWER("GET /finance/statements/*/*/*", ShowStatement)

APIJSON::FLIGHT::FlightDetail::FlightFromAccounting ShowFlightsOfLine(Visit& visit) {
  const std::int64_t id = Engine::ParseInt64(visit.Text("accountingId")).value_or(0);
  const Line& line = visit.Own<Line>(static_cast<int>(id % WholeDayOfRoute));
  APIJSON::FLIGHT::FlightDetail::FlightFromAccounting reply;
  for (const Flight& flight : FlightsBehind(visit.state, line, id >= WholeDayOfRoute)) {
    reply.flightList.push_back(DescribeFlight(visit.state, flight));
  }
  return reply;
}
ANSWER("GET /flight/fromAccounting", ShowFlightsOfLine)

}  // namespace
}  // namespace Local
