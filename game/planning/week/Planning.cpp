/*
 * Keeps the week of one aircraft as lists of shared flight records, one list a day, and answers
 * lookups in them. The Planning constructor turns the nodes it is given into records and files
 * them by day; later changes go through the same WeekFlights functions. A lookup that misses gives
 * null, and a removal that misses changes nothing. Changing a record's day with SetTakeOff doesn't
 * move it to another list, so whoever does that must also refile it.
 */
#include "game/planning/week/Planning.h"

#include <algorithm>
#include <stdexcept>

#include "game/foundation/logging/Logs.h"
#include "game/foundation/text/Colors.h"

namespace {

bool IsADay(int day) { return day >= Planning::Monday && day <= Planning::Sunday; }

// Null when there is none.
template <class Days>
auto* EntryOfDay(Days& days, int day) {
  // The pointer leads into the vector itself, so adding an entry or clearing the week can leave it
  // dangling: fetch it anew after either.
  const auto entry = std::ranges::find(days, day, &DayFlights::day);
  return entry == days.end() ? nullptr : &*entry;
}

}  // namespace

// ---------------------------------------------------------------- A flight

FlightInfo::FlightInfo(int lineID, std::string name, int takeOffTime, int dailyTakeOffTime, int duration,
                       const Color& color, std::int64_t flightID, int day, int distance)
    : lineID(lineID),
      flightID(flightID),
      takeOffTime(takeOffTime),
      dailyTakeOffTime(dailyTakeOffTime),
      duration(duration),
      name(std::move(name)),
      color(color),
      flightDay(day),
      distance(distance) {}

// Whole days give the day, the rest the time of day: 100800 becomes Tuesday (1) and 14400, which
// is 4h. Expects 0 up to just under OneWeek, which itself would give day 7.
void FlightInfo::SetTakeOff(int time) {
  takeOffTime = time;
  dailyTakeOffTime = time % OneDay;
  flightDay = time / OneDay;
}

bool FlightInfo::IsACopyOf(const FlightInfo& flight) const {
  // It takes the flight by reference because the tie holds references to its fields; with a copy
  // they would dangle once the lambda returns.
  const auto essentials = [](const FlightInfo& one) {
    return std::tie(one.lineID, one.flightID, one.takeOffTime, one.dailyTakeOffTime, one.duration, one.name,
                    one.flightDay);
  };
  return essentials(*this) == essentials(flight);
}

std::string FlightInfo::ToString() const {
  const Engine::DateStyle english;
  // A day outside the week prints as "None", since DaysToDayOfWeek would throw for it.
  return Format(
      "Flight Info: (LineID:{0})(FlightID:{1})(TakeOffTime:{2})(DailyTakeOffTime:{3})(Duration:{4})(Name:{5})"
      "(Color:{6})(FlightDay:{7})(ValidPlace:{8})",
      lineID, flightID, takeOffTime, dailyTakeOffTime, duration, name, color.ToHexWithAlpha(),
      IsADay(flightDay) ? english.days[static_cast<std::size_t>(Planning::DaysToDayOfWeek(flightDay))] : "None",
      validPlace);
}

// ---------------------------------------------------------------- The days

Ptr<FlightInfo> DayFlights::Find(const Predicate& matches) const {
  const auto found = std::ranges::find_if(flights, [&](const Ptr<FlightInfo>& flight) { return matches(*flight); });
  return found == flights.end() ? nullptr : *found;
}

const FlightList* WeekFlights::operator[](int day) const {
  const DayFlights* entry = EntryOfDay(dayFlights, day);
  return entry ? &entry->flights : nullptr;
}

// An entry that is already there keeps its flights and the new list is dropped. AddFlight relies
// on that when it passes an empty one.
void WeekFlights::Add(int day, FlightList flights) {
  if (!ContainsKey(day)) dayFlights.push_back({day, std::move(flights)});
}

void WeekFlights::AddFlight(int day, Ptr<FlightInfo> flight) {
  Add(day, {});
  EntryOfDay(dayFlights, day)->Add(std::move(flight));
}

void WeekFlights::Override(int day, FlightList flights) {
  if (DayFlights* entry = EntryOfDay(dayFlights, day)) entry->flights = std::move(flights);
}

// Temporary flights share one ID, so passing TemporaryFlightId removes all of them. A day that
// becomes empty keeps its entry.
void WeekFlights::RemoveFlight(std::int64_t flightID) {
  for (DayFlights& entry : dayFlights) {
    std::erase_if(entry.flights, [flightID](const Ptr<FlightInfo>& flight) { return flight->flightID == flightID; });
  }
}

FlightList WeekFlights::All() const {
  FlightList all;
  for (const DayFlights& entry : dayFlights) all.insert(all.end(), entry.flights.begin(), entry.flights.end());
  return all;
}

// ---------------------------------------------------------------- The week

Planning::Planning(const Nodes& nodePlanning, const Lines& allLinesInfo, Ptr<LineInfoAgenda> currentLineInfo)
    : _lineInfos(std::move(currentLineInfo)) {
  // Any plan gets a Monday entry, and gets it first, even if nothing flies on Monday.
  if (!nodePlanning.empty()) WeekFlights.Add(Monday, {});
  for (const auto& node : nodePlanning) {
    if (node.dayKey < 1 || node.dayKey > DaysInAWeek || node.duration > OneWeek) {
      Logs::Error.Error().Write(Format("The flight {0} lies outside the week", node.id));
      continue;
    }
    const int day = node.dayKey - 1;
    // A flight whose route isn't in the list is still kept, in grey and with distance 0.
    const Ptr<LineInfoAgenda> line = FindLine(allLinesInfo, node.lineId);
    AddFlight(day,
              Make<FlightInfo>(node.lineId, node.name, node.takeOffTime, node.dailyTakeOffTime, node.duration,
                               line ? line->lineColor : CVColors::LineGrey, node.id, day, line ? line->distance : 0));
  }
}

DayOfWeek Planning::DaysToDayOfWeek(int day) {
  if (day == None) {
    throw std::out_of_range(
        "You can't convert None to a day of week. You must manage this case in your code implementation.");
  }
  if (!IsADay(day)) throw std::out_of_range(Format("day: {0}", day));
  // DayOfWeek starts with Sunday, DAYS with Monday: Monday 0 becomes 1, Sunday 6 becomes 7 % 7 =
  // 0.
  return static_cast<DayOfWeek>((day + 1) % DaysInAWeek);
}

Planning::Lines Planning::ReadLines(const std::vector<APIJSON::PLANNING::PlanningLine>& lines) {
  Lines records;
  for (const auto& line : lines) records.push_back(Make<LineInfoAgenda>(line));
  return records;
}

Ptr<LineInfoAgenda> Planning::FindLine(const Lines& lines, int id) {
  const auto found = std::ranges::find_if(lines, [id](const Ptr<LineInfoAgenda>& line) { return line->id == id; });
  return found == lines.end() ? nullptr : *found;
}

Ptr<LineInfoAgenda> Planning::FirstLineToPlan(const Lines& lines) const {
  if (std::ranges::count(lines, _lineInfos) > 0) return _lineInfos;
  return lines.empty() ? nullptr : lines.front();
}

// The flight may be null, as when the overload by time finds none; then nothing is erased.
void Planning::RemoveFlight(int day, const Ptr<FlightInfo>& flight) {
  if (DayFlights* entry = EntryOfDay(WeekFlights.dayFlights, day)) entry->Remove(flight);
}

Ptr<FlightInfo> Planning::GetFlight(int day, float dailyTakeOffTime) const {
  const DayFlights* entry = EntryOfDay(WeekFlights.dayFlights, day);
  if (!entry) return nullptr;
  // Comparing floats for equality works here: whole seconds of a day stay below 86400, which a
  // float holds exactly.
  return entry->Find(
      [&](const FlightInfo& flight) { return static_cast<float>(flight.dailyTakeOffTime) == dailyTakeOffTime; });
}
