// The flights of a route, day by day: those that were flown, and those to come.
#include "game/foundation/text/Colors.h"
#include "game/foundation/text/Dates.h"
#include "game/foundation/text/DomainFormatter.h"
#include "game/foundation/text/Wording.h"
#include "game/network/flights/FlightPages.h"
#include "game/ui/controls/DateSelector.h"
#include "game/ui/network/RouteViews.h"
#include "game/world/AirlineInfo.h"
#include "game/world/DUVContainer.h"

namespace {

using APIJSON::DUV_HUBS::HubStatus;

// Fills the popup that shows a route's flights for a chosen day, and each of its rows. LineFlights
// takes the route from its parameters, gives the base class the selected day and the daily demand,
// and asks for the first page on opening, on refresh and when the day changes. For every flight in
// a reply the base calls FillRow, which hands it to a LineFlightElement. That row tells flights to
// come from flown ones and marks serious incidents, then leaves the aircraft to the base class for
// its buttons.
class LineFlightElement : public RouteFlightRow {
 public:
  void Init(const ComplexFlightDetail& flight, const std::string& hubIata, int lineId, HubStatus hubStatus,
            bool isFakePast) {
    _modelName->SetText(flight.aircraft.model.name);
    _aircraftName->SetText(flight.aircraft.name);
    _departure->SetText(RouteFlights::TimeOfDay(flight.takeOffTime));
    _arrival->SetText(RouteFlights::TimeOfDay(flight.endTime));

    // The date selector's fake past overrules the flight's own flag: a flight that is marked as
    // future but ends in that past is shown as flown.
    const bool isFuture = flight.isInFuture && !isFakePast;
    const Demand capacity = RouteFlights::CapacityOf(flight.aircraft);
    const auto& [eco, bus, first, payload] = flight.financialDetails.turnover.carriedCa.carried;
    // A flight to come has carried nobody yet, so its full capacity there and back stands in for
    // the figures.
    _carried->ShowGrouped(isFuture ? capacity : Demand(eco, bus, first, payload));
    ShowConfiguration(capacity);
    ShowMoney(flight.financialDetails);

    // Both a picture and a level above 1 are needed: a level of 1 doesn't count as an incident
    // here. The incident model is dereferenced unchecked, so each flight has to come with one.
    const bool hasIncident = !flight.incidentModel->category.picture.empty() && flight.incidentModel->lvl > 1;
    // An incident outranks the time of the flight, while the forecast marks below depend on the
    // time alone. A future flight with an incident thus gets the incident style and its forecast
    // marks too.
    _background->SetStyle(hasIncident ? _incidentStyle : isFuture ? _futureStyle : _pastStyle);
    _incidents->SetActive(hasIncident);
    for (const auto& mark : _forecastObjects) mark->SetActive(isFuture);
    // The base class keeps the aircraft, hub and route for the buttons, which do nothing before
    // this call. It also sets the row's subsidiary displays.
    Finish(flight, Single<DUVContainer>().GetHubWithIATA(hubIata), lineId, hubStatus);
  }

  FIELDS(LineFlightElement, RouteFlightRow, _modelName, _aircraftName, _departure, _arrival, _carried,
         _seatConfiguration, _cargoConfiguration, _turnover, _profit, _background, _pastStyle, _futureStyle,
         _incidentStyle, _forecastObjects, _incidents)

 private:
  void ShowConfiguration(const Demand& capacity) const {
    _seatConfiguration->SetText(
        DomainFormatter::FormatSeats(capacity.eco, capacity.business, capacity.first, "{0} ({1},{2},{3})"));
    _cargoConfiguration->SetText(Format("{0}T", capacity.cargo));
    // Hides the label's whole object for an airline without cargo, as PaxRepartition does with its
    // own cargo figure.
    _cargoConfiguration->Object()->SetActive(Single<AirlineInfo>().HasCargo());
  }

  void ShowMoney(const APIJSON::FLIGHT::FlightDetail::FinancialDetails& money) const {
    _turnover->SetText(Wording::Dollars(money.turnover.ca));
    _profit->SetText(Wording::Dollars(money.benefits));
    // A profit of exactly 0 is neither gain nor loss and stays white.
    _profit->SetColor(money.benefits == 0  ? Color::White()
                      : money.benefits < 0 ? CVColors::NegativeRedColor
                                           : CVColors::PositiveNumberColor);
  }

  Ref<Engine::Label> _modelName;
  Ref<Engine::Label> _aircraftName;
  Ref<Engine::Label> _departure;
  Ref<Engine::Label> _arrival;
  Ref<PaxRepartition> _carried;
  Ref<Engine::Label> _seatConfiguration;
  Ref<Engine::Label> _cargoConfiguration;
  Ref<Engine::Label> _turnover;
  Ref<Engine::Label> _profit;
  Ref<UISpriteStyleApplier> _background;
  Ref<UISpriteStyleData> _pastStyle;
  Ref<UISpriteStyleData> _futureStyle;
  Ref<UISpriteStyleData> _incidentStyle;
  std::vector<Ref<Engine::Object>> _forecastObjects;
  Ref<Engine::Object> _incidents;
};
COMPONENT(LineFlightElement)

// Takes "line" (a LineProfile), "lineId", "timestamp", "hubFlagPath", "hubIata" and "hubStatus" (a number).
class LineFlights : public RouteFlightPages {
  Ref<RouteHeaderView> _routeHeader;
  Ref<PaxRepartition> _totalDemand;
  DateSelector _dateSelector;
  FIELDS(LineFlights, RouteFlightPages, _routeHeader, _totalDemand, _dateSelector)
  OPERATIONS(LineFlights, RequestFirstPage, RequestNextPage, RefreshLineFlights)

  void OnCreated() override {
    RouteFlightPages::OnCreated();
    // Another day always starts at its first page, since a page number or a total of demand from
    // the former day would mean nothing there.
    _dateSelector.OnDayChanged.Add(Lifetime(), [this] { RequestFirstPage(); });
  }

  // Everything that Request, ShowPage and FillRow read has to be set before the request at the
  // end: route id, daily demand, hub and the selector's day. The demand is taken from the line
  // once, so a later refresh fetches flights but still counts down from this figure.
  void InitWithParams(const Parameters& hash) override {
    RouteFlightPages::InitWithParams(hash);
    const auto& line = hash.Get<APIJSON::LINE::LineProfile>("line");
    _routeId = hash.Get<int>("lineId");
    _dailyDemand = Demand(line.demand);
    _hubIata = hash.Get<std::string>("hubIata");
    // The status travels as a plain number and is cast without a range check, so the caller must
    // pass a valid HubStatus value.
    _hubStatus = static_cast<HubStatus>(hash.Get<int>("hubStatus"));
    _dateSelector.Init(hash.Get<std::int64_t>("timestamp"), SubsidiaryDisplay::IsSubsidiary(_hubStatus));
    _routeHeader->Init(hash.Get<std::string>("hubFlagPath"), _hubIata, line);
    _totalDemand->ShowColored(_dailyDemand);
    SubsidiaryDisplay::InitAll(_subsidiaryDisplays, _hubStatus);
    RequestFirstPage();
  }

  void StartAfterReset() override {
    RefreshLineFlights();
    RouteFlightPages::StartAfterReset();
  }

  // The selector goes first because Request reads the day from it through DayTimestamp. If the day
  // is still the same, the old rows stay until the reply comes; if it has changed, the base class
  // empties the list at once.
  void RefreshLineFlights() {
    _dateSelector.Refresh();
    RequestFirstPage();
  }

  std::int64_t DayTimestamp() const override { return _dateSelector.Timestamp(); }

  // The template must have a LineFlightElement on its row object. It is returned so that the base
  // class can add the demand left after this flight, which only it can count.
  RouteFlightRow& FillRow(Engine::Object& row, const ComplexFlightDetail& flight) override {
    auto& element = row.Require<LineFlightElement>();
    element.Init(flight, _hubIata, _routeId, _hubStatus,
                 _dateSelector.IsDateInTheFakePast(CVTools::GetDateTime(flight.endTime.date)));
    return element;
  }

  std::string _hubIata;
  HubStatus _hubStatus = HubStatus::Normal;
};
COMPONENT(LineFlights)

}  // namespace
