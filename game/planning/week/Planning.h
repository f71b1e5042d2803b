#pragma once

#include <cstdint>
#include <functional>
#include <string>
#include <vector>

#include "game/world/models/LineInfoAgenda.h"

// The week of one aircraft. Its times are seconds since Monday 00:00. It knows no server: screens send a change, then
// make it here.

inline constexpr int OneHour = 3600;
inline constexpr int OneDay = 24 * OneHour;
inline constexpr int DaysInAWeek = 7;
inline constexpr int OneWeek = DaysInAWeek * OneDay;

// A round trip. The model and the block that shows it share one record.
struct FlightInfo {
  static constexpr std::int64_t TemporaryFlightId = -1;  // the server hasn't stored it yet

  FlightInfo(int lineID, std::string name, int takeOffTime, int dailyTakeOffTime, int duration, const Color& color,
             std::int64_t flightID, int day, int distance);

  int lineID;
  std::int64_t flightID;
  int takeOffTime;
  int dailyTakeOffTime;  // since midnight
  int takeOffHour = 0;
  int duration;
  std::string name;
  Color color;
  int flightDay;
  int distance;
  bool validPlace = true;

  void SetTakeOff(int time);  // and with it the day and the time of day
  Ptr<FlightInfo> Clone() const { return Make<FlightInfo>(*this); }
  bool IsACopyOf(const FlightInfo& flight) const;  // whatever their colours and distances are
  std::string ToString() const;
};
using FlightList = std::vector<Ptr<FlightInfo>>;

struct DayFlights {
  using Predicate = std::function<bool(const FlightInfo&)>;

  int day = 0;
  FlightList flights;

  const Ptr<FlightInfo>& operator[](int index) const { return flights.at(static_cast<std::size_t>(index)); }
  void Add(Ptr<FlightInfo> flight) { flights.push_back(std::move(flight)); }
  void Remove(Ptr<FlightInfo> flight) { std::erase(flights, flight); }
  bool Exists(const Predicate& matches) const { return static_cast<bool>(Find(matches)); }
  Ptr<FlightInfo> Find(const Predicate& matches) const;
  int Count() const { return static_cast<int>(flights.size()); }
};

// At most one entry a day, in the order in which they came.
struct WeekFlights {
  std::vector<DayFlights> dayFlights;

  const FlightList* operator[](int day) const;  // null for a day without an entry
  void Add(int day, FlightList flights);        // only for such a day
  void AddFlight(int day, Ptr<FlightInfo> flight);
  void Override(int day, FlightList flights);  // only for a day with an entry
  void RemoveFlight(std::int64_t flightID);
  void Clear() { dayFlights.clear(); }
  int Count() const { return static_cast<int>(dayFlights.size()); }
  bool ContainsKey(int day) const { return (*this)[day] != nullptr; }

  FlightList All() const;  // entry after entry
};

class Planning {
 public:
  enum DAYS { None = -1, Monday, Tuesday, Wednesday, Thursday, Friday, Saturday, Sunday };
  using Lines = std::vector<Ptr<LineInfoAgenda>>;
  using Nodes = std::vector<APIJSON::PLANNING::LineAircraftPlanning>;

  Planning() = default;
  Planning(const Nodes& nodePlanning, const Lines& allLinesInfo, Ptr<LineInfoAgenda> currentLineInfo);

  static DayOfWeek DaysToDayOfWeek(int day);  // throws std::out_of_range for what is no day
  static Lines ReadLines(const std::vector<APIJSON::PLANNING::PlanningLine>& lines);
  static Ptr<LineInfoAgenda> FindLine(const Lines& lines, int id);

  ::WeekFlights WeekFlights;

  // The route that the screen was opened for; may be none.
  const Ptr<LineInfoAgenda>& LineInfos() const { return _lineInfos; }
  // That route as one of `lines`, else the first of them.
  Ptr<LineInfoAgenda> FirstLineToPlan(const Lines& lines) const;

  void AddFlight(int day, Ptr<FlightInfo> flight) { WeekFlights.AddFlight(day, std::move(flight)); }
  void RemoveFlight(int day, const Ptr<FlightInfo>& flight);
  void RemoveFlight(int day, float dailyTakeOffTime) { RemoveFlight(day, GetFlight(day, dailyTakeOffTime)); }
  void RemoveAllFlights() { WeekFlights.Clear(); }
  bool doFlightExist(int day, float dailyTakeOffTime) const {
    return static_cast<bool>(GetFlight(day, dailyTakeOffTime));
  }
  Ptr<FlightInfo> GetFlight(int day, float dailyTakeOffTime) const;

 private:
  Ptr<LineInfoAgenda> _lineInfos;
};
