// How much of a route's demand its planned flights carry: over a week, and flight by flight on one of its days.
#include <algorithm>

#include "game/api/ConsumeCalls.h"
#include "game/api/LineCalls.h"
#include "game/foundation/images/ImageStorageExtensions.h"
#include "game/foundation/logging/Logs.h"
#include "game/foundation/text/Dates.h"
#include "game/foundation/text/Texts.h"
#include "game/foundation/text/Wording.h"
#include "game/network/flights/FlightPages.h"
#include "game/ui/controls/Checkboxes.h"
#include "game/ui/controls/GraphBarDisplay.h"
#include "game/ui/controls/WeekDayHelper.h"
#include "game/ui/network/AirportViews.h"
#include "game/ui/network/RouteViews.h"
#include "game/ui/popups/PopupOpener.h"
#include "game/world/AirlineInfo.h"
#include "game/world/DUVContainer.h"

namespace {

namespace LINE = APIJSON::LINE;

constexpr int DaysOfAWeek = 7;

// This order is shared: the graphs take four values per day in it, and _warningIcons is matched to
// it by index. A change here alone would put warnings over the wrong bars.
std::vector<float> InClassOrder(const LINE::Pax& percentages) {
  return {percentages.eco, percentages.bus, percentages.first, percentages.cargo};
}

// Monday is 0. A day that the server left out has nothing.
LINE::Pax FillingOn(const std::vector<LINE::FillingByDay>& week, int day) {
  // The lower bound is tested before the cast, since -1 as a size_t would become a huge index.
  // With five days in the reply, day 6 gets a default Pax instead of a read past the end.
  return day >= 0 && day < std::ssize(week) ? week[static_cast<std::size_t>(day)].percentages : LINE::Pax();
}

// A plane whose flightByDay is shorter than the week doesn't fly on the days it lacks, so callers
// may ask for any day without checking the size.
bool FliesOn(const LINE::Aircraft& aircraft, std::size_t day) {
  return day < aircraft.flightByDay.size() && aircraft.flightByDay[day].hasFlight;
}

// Around the four bars of a day.
class LineTypicalWeekDayGraphElement : public Component {
 public:
  void Init(const LINE::Pax& percentages, int warningThreshold, bool hasCargo) const {
    _cargoObject->SetActive(hasCargo);
    const std::vector<float> values = InClassOrder(percentages);
    // The loop runs over the icons, not over the values: fewer than four icons leave the last
    // classes without a warning, while a fifth would make at() throw.
    for (std::size_t i = 0; i < _warningIcons.size(); ++i) {
      // The limit itself doesn't warn: with the 200 that the day popup passes, a class at 200
      // keeps its icon off and one at 201 gets it.
      _warningIcons[i]->SetActive(values.at(i) > static_cast<float>(warningThreshold));
    }
  }

  FIELDS(LineTypicalWeekDayGraphElement, Component, _warningIcons, _cargoObject)

 private:
  std::vector<Ref<Engine::Object>> _warningIcons;
  Ref<Engine::Object> _cargoObject;
};
COMPONENT(LineTypicalWeekDayGraphElement)

// ---------------------------------------------------------------- The week

class LineTypicalWeekPlaneElement : public Component {
 public:
  // Has to run before either button is used, because both work from the _aircraft that is built
  // here.
  void Init(const LINE::Aircraft& aircraft, const Ptr<DUVContainer::Hub>& hub, int routeId) {
    _aircraft = Make<APIJSON::DUV_AIRCRAFT::SimpleAircraftProfile>(aircraft.id, aircraft.name, aircraft.seats.eco,
                                                                   aircraft.seats.business, aircraft.seats.first,
                                                                   aircraft.payload, hub, aircraft.model.id);
    _routeId = routeId;
    _aircraftName->SetText(aircraft.model.name + "\n" + aircraft.name);
    if (const std::string& path = aircraft.skin->picturePath; !path.empty()) {
      ImageStorageExtensions::DisplayImageFromUrl(path, *_aircraftTexture);
    }
    // The checkbox's index is the index into flightByDay, so the boxes must be listed in the order
    // of the reply's days, Monday first.
    for (std::size_t day = 0; day < _days.size(); ++day) _days[day]->EnableOrDisable(FliesOn(aircraft, day));
    _subsidiaryDisplay->Init(hub->Status());
  }

  void OnGoToPlanningButtonClicked() { RouteFlights::OpenPlanning(Lifetime(), _aircraft, _routeId); }
  void GoToPlaneDetail() { PopupOpener::HashOpenAircraftDetails({{"id", _aircraft->id}}); }

  FIELDS(LineTypicalWeekPlaneElement, Component, _aircraftName, _aircraftTexture, _days, _subsidiaryDisplay)
  OPERATIONS(LineTypicalWeekPlaneElement, OnGoToPlanningButtonClicked, GoToPlaneDetail)

 private:
  Ref<Engine::Label> _aircraftName;
  Ref<Engine::RawImage> _aircraftTexture;
  std::vector<Ref<Checkbox>> _days;
  Ref<SubsidiaryDisplay> _subsidiaryDisplay;
  // Init sees the reply's aircraft only by reference, so what the buttons need later is kept here.
  // Null until Init has run.
  Ptr<APIJSON::DUV_AIRCRAFT::SimpleAircraftProfile> _aircraft;
  int _routeId = 0;
};
COMPONENT(LineTypicalWeekPlaneElement)

// Of "route" and its "hub".
class LineTypicalWeekPopup : public CVPopupStandard {
  Ref<RouteHeaderView> _routeHeader;
  // Percentage above which a class gets its warning icon, the same for each day of the week. The
  // day popup has a limit of its own, CappedPaxValue.
  int _warningThreshold = 0;
  // One graph for the whole week, filled by a flat list of bars and not day by day.
  Ref<GraphBarDisplay> _weekGraph;
  std::vector<Ref<LineTypicalWeekDayGraphElement>> _days;  // each has its toggler and its "NoFlight"
  Helper::GridWithScrollView _aircraftList;
  Ref<Engine::Object> _aircraftTemplate;
  Ref<Engine::Object> _noScheduledFlight;
  Ref<Engine::Object> _noAircraftPanel;
  Ref<SubsidiaryDisplay> _subsidiaryDisplay;
  FIELDS(LineTypicalWeekPopup, CVPopupStandard, _routeHeader, _warningThreshold, _weekGraph, _days, _aircraftList,
         _aircraftTemplate, _noScheduledFlight, _noAircraftPanel, _subsidiaryDisplay)
  OPERATIONS(LineTypicalWeekPopup, OnDayButtonClicked, GoToPlanningAircraftSelectionPopup)

  void Init() override {
    // The hub and the route come only with parameters. On this path _route stays null, and
    // StartAfterReset then requests nothing.
    Logs::Error.Error().Write("Use Init with param instead");
    CVPopupStandard::Init();
  }

  // The hub and the route have to be stored before RequestEfficiency, which reads the route's id
  // at once and whose reply hands both on to the rows.
  void InitWithParams(const Parameters& hash) override {
    CVPopupStandard::InitWithParams(hash);
    _hub = hash.Get<Ptr<DUVContainer::Hub>>("hub");
    _route = hash.Get<Ptr<DUVContainer::Route>>("route");
    _routeHeader->Init(*_route);
    // For a route from CDG to JFK the header reads "CDG / JFK". Either airport may be missing,
    // hence the detour through OrUnknown before IATA() is called.
    _routeHeader->SetRouteName(
        Format("{0} / {1}", OrUnknown(_route->Departure())->IATA(), OrUnknown(_route->Destination())->IATA()));
    RequestEfficiency();
    _subsidiaryDisplay->Init(_hub->Status());
  }

  void StartAfterReset() override {
    CVPopupStandard::StartAfterReset();
    // Asks for the numbers anew after a reset. Before InitWithParams there is no route, and
    // RequestEfficiency would dereference null.
    if (_route) RequestEfficiency();
  }

  void RequestEfficiency() {
    Api::LineCalls::LineEfficiency(_route->id) |
        SubscribeWithDefaultErrorAndRetryPopup(Disposable(), [this](const LINE::LineEfficiencyResult& reply) {
          // Stored before the panels are refreshed, since RefreshTopPanel reads the fillings from
          // the field and not from an argument.
          _fillingByDay = reply.fillingByDay;
          RefreshTopPanel(reply.aircrafts);
          RefreshAircraftPanel(reply.aircrafts);
        });
  }

  // Needs _fillingByDay to be set, for it dereferences the optional unchecked. The bars of all
  // days go into one list, four per day: with seven days that makes 28, and Tuesday's are those at
  // 4 to 7.
  void RefreshTopPanel(const std::vector<LINE::Aircraft>& aircrafts) const {
    _noScheduledFlight->SetActive(aircrafts.empty());
    std::vector<float> bars;
    for (std::size_t day = 0; day < _days.size(); ++day) {
      const LINE::Pax percentages = FillingOn(*_fillingByDay, static_cast<int>(day));
      std::ranges::copy(InClassOrder(percentages), std::back_inserter(bars));
      _days[day]->Init(percentages, _warningThreshold, Single<AirlineInfo>().HasCargo());

      // The planned flights decide this, not the filling: one aircraft that flies on the day is
      // enough, even if the day's percentages are all zero.
      const bool isFlown = std::ranges::any_of(aircrafts, [day](const auto& one) { return FliesOn(one, day); });
      const Engine::Object& column = *_days[day]->Object();
      column.Require<UIElementToggler>().Enable(isFlown);
      // Shown only when the route has aircraft but none of them flies on this day. With no
      // aircraft at all, _noScheduledFlight says it once for the week and the days don't repeat
      // it.
      Ref(column.FindBelow("NoFlight"))->SetActive(!isFlown && !aircrafts.empty());
    }
    _weekGraph->Init(bars);
  }

  // Runs at each reply, so also after a reset. The old rows are cleared first, or the aircraft
  // would be listed a second time.
  void RefreshAircraftPanel(const std::vector<LINE::Aircraft>& aircrafts) {
    _noAircraftPanel->SetActive(aircrafts.empty());
    _aircraftList.Clear();
    for (const LINE::Aircraft& aircraft : aircrafts) {
      Engine::Object& row = *_aircraftList.AddSceneObject(*_aircraftTemplate);
      row.Require<LineTypicalWeekPlaneElement>().Init(aircraft, _hub, _route->id);
    }
    _aircraftList.ResetPosition();
  }

  // Sunday is 0 here.
  void OnDayButtonClicked(int weekday) {
    // Before the first reply there is no filling to hand to the day popup, so the click is
    // dropped. Later the field is only given new values and never emptied, so this check still
    // holds when the answer to the request below arrives.
    if (!_fillingByDay) return;
    // The day popup wants a line profile and the in-game time, and both are taken from this reply.
    Api::LineCalls::Line(_route->id) |
        SubscribeWithDefaultErrorAndRetryPopup(Disposable(), [this, weekday](const LINE::LineProfileResult& reply) {
          // Two ways to count days meet here: the button's, with Sunday at 0, and that of the
          // fillings, with Monday at 0. Both go to the day popup, which needs the first to find
          // the date and the second to find the filling.
          const int dayAPIIndex = WeekDayHelper::GetDayIndex(static_cast<DayOfWeek>(weekday));
          PopupOpener::HashOpenLineTypicalDay({{"hub", _hub},
                                               {"line", reply.line},
                                               {"weekdaySelected", weekday},
                                               {"inGameDateTime", reply.GetInGameDateTime()},
                                               {"dayAPIIndex", dayAPIIndex},
                                               {"dayPax", FillingOn(*_fillingByDay, dayAPIIndex)}});
        });
  }

  void GoToPlanningAircraftSelectionPopup() {
    PopupOpener::HashOpenPlanningAircraftSelection({{"hub", _hub}, {"route", _route}});
  }

  Ptr<DUVContainer::Hub> _hub;
  Ptr<DUVContainer::Route> _route;
  std::optional<std::vector<LINE::FillingByDay>> _fillingByDay;  // none before the reply
};
COMPONENT(LineTypicalWeekPopup)

// ---------------------------------------------------------------- One of its days

class LineTypicalDayFlightElement : public RouteFlightRow {
 public:
  // Fills the labels of this row and leaves the rest to Finish of the base, which gets the hub's
  // status as well.
  void Initialize(const ComplexFlightDetail& flight, const Ptr<DUVContainer::Hub>& hub, int routeId) {
    const int turnover = flight.financialDetails.turnover.ca;
    _aircraftName->SetText(flight.aircraft.model.name + "\n" + flight.aircraft.name);
    _departure->SetText(RouteFlights::TimeOfDay(flight.takeOffTime));
    // Only a turnover below 0 takes the first colour, so a flight that earns exactly 0 is coloured
    // like a gain. The closing "[-]" ends the colour.
    _revenueCA->SetText((turnover < 0 ? "[fe070f]" : "[66ff00]") + Wording::Dollars(turnover) + "[-]");
    _carried->ShowPlain(RouteFlights::CapacityOf(flight.aircraft));
    Finish(flight, hub, routeId, hub->Status());
  }

  FIELDS(LineTypicalDayFlightElement, RouteFlightRow, _aircraftName, _departure, _revenueCA, _carried)

 private:
  Ref<Engine::Label> _aircraftName;
  Ref<Engine::Label> _departure;
  Ref<Engine::Label> _revenueCA;
  Ref<PaxRepartition> _carried;
};
COMPONENT(LineTypicalDayFlightElement)

class LineTypicalDayPopup : public RouteFlightPages {
  // Percentage above which ShowGraph lets a class show its warning icon.
  static constexpr int CappedPaxValue = 200;

  Ref<RouteHeaderView> _routeHeader;
  Ref<Engine::Label> _title;
  Ref<GraphBarDisplay> _graph;
  Ref<LineTypicalWeekDayGraphElement> _dayGraphElement;
  FIELDS(LineTypicalDayPopup, RouteFlightPages, _routeHeader, _title, _graph, _dayGraphElement)
  OPERATIONS(LineTypicalDayPopup, RequestFirstPage, RequestNextPage, StartRequestFlights, RefreshPopupContent)

  void InitWithParams(const Parameters& hash) override {
    RouteFlightPages::InitWithParams(hash);
    const auto& line = hash.Get<LINE::LineProfile>("line");
    _hub = hash.Get<Ptr<DUVContainer::Hub>>("hub");
    _routeId = line.id;
    _dailyDemand = Demand(line.demand);
    _dayAPIIndex = hash.Get<int>("dayAPIIndex");
    // The flights are asked for on a real date, so the weekday is turned into the next such day
    // after the in-game one. This has to be done before StartRequestFlights below, since
    // DayTimestamp() would still give 0.
    _timestampWeekdaySelected =
        CVTools::TimeStamp(NextWeekday(hash.Get<DateTime>("inGameDateTime"), hash.Get<int>("weekdaySelected")));

    const auto airport = OrUnknown(_hub->Airport());
    _routeHeader->Init(FlagPathOf(*airport), airport->IATA(), line);
    // Every index outside Monday to Saturday is treated as Sunday, so the title gets a valid day
    // even for an index out of range.
    const bool isWeekday = _dayAPIIndex >= WeekDayHelper::Monday && _dayAPIIndex < WeekDayHelper::Sunday;
    const std::string day = WeekDayHelper::GetDayTranslationKey(isWeekday ? _dayAPIIndex : WeekDayHelper::Sunday);
    _title->SetText(ReplaceAll(Translation("Popup/LineTypicalDay/PaxDemandePerDay"), "#DAY", Translation(day)));
    // The percentages come from the week popup, so the graph is there without a request of its
    // own. Only a reset asks the server for them again.
    ShowGraph(hash.Get<LINE::Pax>("dayPax"));
    StartRequestFlights();
    SubsidiaryDisplay::InitAll(_subsidiaryDisplays, _hub->Status());
  }

  // Never today, whose flights are partly gone.
  static DateTime NextWeekday(const DateTime& today, int weekday) {
    // With today a Wednesday (3), Friday (5) gives 2 days ahead, and Monday (1) gives -2, which
    // becomes 5. Wednesday itself gives 0 and becomes 7, a full week later.
    const int ahead = weekday - static_cast<int>(today.DayOfWeek());
    return today.AddDays(ahead > 0 ? ahead : ahead + DaysOfAWeek);
  }

  void StartAfterReset() override {
    RouteFlightPages::StartAfterReset();
    RefreshPopupContent();
  }

  void StartRequestFlights() { RequestFirstPage(); }

  void RefreshPopupContent() {
    // The flights are requested only once this reply has come, so a failed one leaves the list as
    // it was along with the graph.
    Api::LineCalls::LineEfficiency(_routeId) |
        SubscribeWithDefaultErrorAndRetryPopup(Lifetime(), [this](const LINE::LineEfficiencyResult& reply) {
          ShowGraph(FillingOn(reply.fillingByDay, _dayAPIIndex));
          StartRequestFlights();
        });
  }

  void ShowGraph(const LINE::Pax& dayPaxPercent) const {
    _graph->Init(InClassOrder(dayPaxPercent));
    _dayGraphElement->Init(dayPaxPercent, CappedPaxValue, Single<AirlineInfo>().HasCargo());
  }

  std::int64_t DayTimestamp() const override { return _timestampWeekdaySelected; }

  // Each row object must carry a LineTypicalDayFlightElement. It is returned as its base type, so
  // that the shared paging code needn't know this popup's row.
  RouteFlightRow& FillRow(Engine::Object& row, const ComplexFlightDetail& flight) override {
    auto& element = row.Require<LineTypicalDayFlightElement>();
    element.Initialize(flight, _hub, _routeId);
    return element;
  }

  Ptr<DUVContainer::Hub> _hub;
  // Counted from Monday, as FillingOn expects. Kept so that a refresh can pick the same day out of
  // a new reply.
  int _dayAPIIndex = 0;
  std::int64_t _timestampWeekdaySelected = 0;
};
COMPONENT(LineTypicalDayPopup)

}  // namespace
