// The flights of one aircraft, day by day: those that were flown, and those to come.
#include "game/api/AircraftCalls.h"
#include "game/api/ServerPages.h"
#include "game/fleet/list/AircraftWays.h"
#include "game/fleet/list/IncidentLevel.h"
#include "game/foundation/text/DomainFormatter.h"
#include "game/foundation/text/NumberPatterns.h"
#include "game/foundation/text/Wording.h"
#include "game/ui/controls/DateSelector.h"
#include "game/ui/network/AirportViews.h"
#include "game/ui/network/SubsidiaryDisplay.h"
#include "game/ui/popups/CVPopupStandard.h"
#include "game/world/DUVContainer.h"

namespace AircraftFlight {
namespace {

using APIJSON::DUV_HUBS::HubStatus;
using APIJSON::FLIGHT::FlightDetail::ComplexFlightDetail;

// A flight to come shows _activeFlight, one already flown shows _inactiveFlight. The menu makes
// one entry from its template for each flight, fills it once with Set, and sorts the entries by
// the take-off time they keep.
class AircraftFlightEntry : public Component {
 public:
  // Both actions are added to the buttons' click signals, not put in place of earlier ones, so Set
  // belongs to a newly made entry.
  void Set(const ComplexFlightDetail& flight, Action planningAction, Action incidentAction, HubStatus hubStatus,
           bool isFakePast) {
    _departure = flight.takeOffTime.GetDateTime();
    // A flight the server still marks as future is shown as flown when the caller says that its
    // take-off lies in the fake past.
    const bool isFuture = flight.isInFuture && !isFakePast;
    _inactiveFlight->SetActive(!isFuture);
    _activeFlight->SetActive(isFuture);
    const auto& [id, from, to] = flight.line;
    ShowFlag(from.flagPath, *_fromFlag);
    ShowFlag(to.flagPath, *_toFlag);
    _route->SetText(from.iata + " / " + to.iata);
    _departureTime->SetText(Culture::OfPlayer().Write(_departure, "t"));
    _arrivalTime->SetText(Culture::OfPlayer().Write(flight.endTime.GetDateTime(), "t"));

    // Id 0 means that nothing happened. A flown flight with id 0 shows _noIncidents, one with id 7
    // shows the button, and a flight to come shows neither. The test of isFuture comes first, so
    // the incident of such a flight isn't even read.
    const bool hasIncident = !isFuture && flight.incidentModel->id != 0;
    _noIncidents->SetActive(!isFuture && !hasIncident);
    _incidentButton->Object()->SetActive(hasIncident);
    _incidentLevel->Object()->SetActive(false);
    if (hasIncident) ShowIncidentLevel(*_incidentLevel, flight.incidentModel->lvl);
    _incidentButton->Clicked().Add(std::move(incidentAction));
    _planningButton->Clicked().Add(std::move(planningAction));

    // In a subsidiary's hub the text of the benefits is left as it is; the displays get the hub's
    // status in either case.
    if (!SubsidiaryDisplay::IsSubsidiary(hubStatus))
      _benefits->SetText(Wording::Dollars(flight.financialDetails.benefits));
    SubsidiaryDisplay::InitAll(_subsidiaryDisplays, hubStatus);
  }

  const DateTime& GetDepartureTime() const { return _departure; }

 private:
  Ref<Engine::RawImage> _fromFlag, _toFlag;
  Ref<Engine::Label> _route, _departureTime, _arrivalTime, _benefits;
  Ref<Engine::Object> _activeFlight, _inactiveFlight, _noIncidents;
  Ref<Engine::Image> _incidentLevel;
  Ref<Engine::Button> _incidentButton, _planningButton;
  std::vector<Ref<SubsidiaryDisplay>> _subsidiaryDisplays;
  FIELDS(AircraftFlightEntry, Component, _fromFlag, _toFlag, _route, _departureTime, _arrivalTime, _benefits,
         _activeFlight, _inactiveFlight, _noIncidents, _incidentLevel, _incidentButton, _planningButton,
         _subsidiaryDisplays)

  DateTime _departure;
};
COMPONENT(AircraftFlightEntry)

// Takes "aircraft" (an AircraftProfile) and "timestamp" (now in the game, in seconds).
class AircraftFlightsMenu : public CVPopupStandard {
  DateSelector _dateSelector;
  Ref<Engine::Label> _aircraftName, _paxCount, _cargoCount;
  Ref<SubsidiaryDisplay> _subsidiaryDisplay;
  Helper::GridWithScrollView _flights;
  Ref<Engine::Object> _flightTemplate, _noFlight;
  FIELDS(AircraftFlightsMenu, CVPopupStandard, _dateSelector, _aircraftName, _paxCount, _cargoCount, _subsidiaryDisplay,
         _flights, _flightTemplate, _noFlight)
  OPERATIONS(AircraftFlightsMenu, SetDatedElements)

  void OnCreated() override {
    CVPopupStandard::OnCreated();
    _dateSelector.OnDayChanged.Add(Lifetime(), [this] { ReloadFlights(); });
    // The server's pages are merged here by take-off time, whatever order their flights came in.
    _flights.SetCustomSorting([](const Engine::Object& a, const Engine::Object& b) {
      return a.Require<AircraftFlightEntry>().GetDepartureTime() < b.Require<AircraftFlightEntry>().GetDepartureTime();
    });
    // Pulling the list down at its start begins again at the first page, but only once a later
    // page has been loaded.
    _flights.GetSpring().PulledBeforeStart().Add(Lifetime(), [this] {
      if (_pages.Page() > 1) ReloadFlights();
    });
    _flights.GetSpring().EndReached().Add(Lifetime(), [this] { _pages.LoadNext(); });
  }

  void InitWithParams(const Parameters& hash) override {
    // The profile and the hub's status come first because the header and the date selector read
    // them. The flights come last because their request reads the selector's timestamp.
    CVPopupStandard::InitWithParams(hash);
    _profile = hash.Get<APIJSON::AIRCRAFTS::AircraftProfile>("aircraft");
    const auto hub = Single<DUVContainer>().GetHubWithId(_profile.hub.id);
    // A hub that the world data doesn't have counts as Normal.
    _hubStatus = hub ? hub->Status() : HubStatus::Normal;
    ShowAircraft();
    _dateSelector.Init(hash.Get<std::int64_t>("timestamp"), SubsidiaryDisplay::IsSubsidiary(_hubStatus));
    _subsidiaryDisplay->Init(_hubStatus);
    ReloadFlights();
  }

  void OnClose() override {
    CVPopupStandard::OnClose();
    // A reply that comes after closing then no longer reaches Show.
    _request.Clear();
  }

  void SetDatedElements() { _dateSelector.Refresh(); }

  void ShowAircraft() const {
    _paxCount->SetText(DomainFormatter::FormatSeats(_profile.seats.eco, _profile.seats.GetBusiness(),
                                                    _profile.seats.first, "{0} ({1},{2},{3})"));
    _cargoCount->SetText(WriteByPattern(_profile.payload, ""));
    _aircraftName->SetText(ModelUtils::ModelAndName(_profile.model.name, _profile.name));
  }

  void ReloadFlights() {
    // The rows and the notice go before the request is sent, so the old day's flights don't stand
    // under the new date while the reply is on its way.
    _flights.Clear();
    _noFlight->SetActive(false);
    _pages.Begin(
        _request,
        [this](int page) {
          return Api::AircraftCalls::FlightList(WriteNumber(_profile.id), WriteNumber(_dateSelector.Timestamp()), page);
        },
        [this](const Api::AircraftCalls::Aircraft_ShowFlightsResult& reply) { Show(reply); });
  }

  void Show(const Api::AircraftCalls::Aircraft_ShowFlightsResult& reply) {
    // Taken before the rows are added: only the first page moves the list to its start. A second
    // page leaves the player where he had scrolled to.
    const bool wasEmpty = _flights.IsEmpty();
    for (const ComplexFlightDetail& flight : reply.aircraftFlightsData.flights) {
      _flights.AddSceneObject<AircraftFlightEntry>(*_flightTemplate)
          ->Set(
              flight, [this] { AircraftWays::OpenPlanning(_profile, "aircraftFlight"); },
              [this] { AircraftWays::OpenIncidents(_profile); }, _hubStatus,
              _dateSelector.IsDateInTheFakePast(flight.takeOffTime.GetDateTime()));
    }
    _flights.Sort();
    // Judged by all the rows, not by this page, so an empty later page doesn't bring up the
    // notice.
    _noFlight->SetActive(_flights.IsEmpty());
    if (wasEmpty) _flights.SpringToZero();
  }

  APIJSON::AIRCRAFTS::AircraftProfile _profile;
  HubStatus _hubStatus = HubStatus::Normal;
  ServerPages _pages;
  Engine::Lifetime _request;
};
COMPONENT(AircraftFlightsMenu)

}  // namespace
}  // namespace AircraftFlight
