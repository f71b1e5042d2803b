/*
 * Turns the radar's options into published lines and flight handlers. Map starts and resumes, the
 * globe's arrival and option changes are gathered into one Evaluate, which asks the options data
 * for lines. OnFlights publishes those lines at once and has a worker build the handlers, which
 * follow later; failures are sorted by OnError. Doors opened at creation let other code change the
 * same data, and a logout empties it through Reset.
 */
#include "game/map/radar/FlightsInit.h"

#include "engine/scene/Rest.h"
#include "game/api/ConsumeCalls.h"
#include "game/api/ErrorDialog.h"
#include "game/foundation/reactive/Operators.h"
#include "game/foundation/settings/Connection.h"
#include "game/map/globe/PlanetLife.h"
#include "game/map/radar/FlightRadarMapOptions.h"
#include "game/ui/Doors.h"
#include "game/ui/dialogs/GameScreensStack.h"
#include "game/ui/dialogs/Popup.h"
#include "game/world/ApiExtensions.h"

FIELDS_DEFINED(FlightsInit, Component, _mapEvents, _flightsData, _selector, _planetLife, _gameScreensManager,
               _informativePopupModel, _panelPlanisphere)
COMPONENT(FlightsInit)

namespace {

// On a worker: it reads only what it is given.
FlightHandlers BuildFlightHandlers(const RadarLines& lines, const RadarCatalogue& catalogue) {
  FlightHandlers handlers;
  for (const RadarLine& line : lines) {
    const auto [departure, arrival] = FlightConstants::GetDepartureAndArrival(*line);
    for (const APIJSON::FLIGHT::Aircraft& aircraft : line->aircrafts) {
      // An aircraft without a flight gets no handler, so a later lookup by its id finds nothing.
      if (aircraft.flight) handlers.push_back(Make<FlightHandler>(aircraft, departure, arrival, catalogue));
    }
  }
  return handlers;
}

}  // namespace

auto FlightsInit::GetAircraftOption(bool aircraftVisibility) -> Options::second_type {
  return aircraftVisibility ? Options::second_type::All : Options::second_type::None;
}

// With aircraft and routes both off the answer is None whatever the hub switches say, and Evaluate
// then asks for nothing. With aircraft on, owned hubs off and frozen hubs on, it is Frozen.
auto FlightsInit::GetHubOption(bool aircraftVisibility, bool ownedHubVisibility, bool frozenHubVisibility,
                               bool routesVisibility) -> Options::first_type {
  using enum FlightConstants::HubOption::FlightRadarHubsOption;
  if (!aircraftVisibility && !routesVisibility) return None;
  if (ownedHubVisibility) return frozenHubVisibility ? All : Normal;
  return frozenHubVisibility ? Frozen : None;
}

void FlightsInit::OnCreated() {
  SceneSingle<FlightsInit>::Register(this, Wins::Latest);
  // Must be filled before the doors open: their handlers dereference it without a check.
  _optionsData.emplace();
  OpenDoors();
  // The flag covers the wait between a change and its Evaluate, the slot covers the worker's
  // build.
  Single<Engine::Rest>().NotWhile(Lifetime(), "the radar looks for flights",
                                  [this] { return _willEvaluate || _build.Occupied(); });
}

void FlightsInit::OpenDoors() {
  using APIJSON::DUV_HUBS::HubStatus;
  Doors::AddRouteToRadar.Open(
      Lifetime(), [this](const Ptr<AirportOnMap>& departure, const Ptr<AirportOnMap>& arrival, int hubId,
                         HubStatus status) { _optionsData->AddRoute(*departure, *arrival, hubId, status); });
  Doors::RemoveRouteFromRadar.Open(Lifetime(), [this](int from, int to) { _optionsData->RemoveRoute(from, to); });
  Doors::RemoveHubFromRadar.Open(Lifetime(), [this](int hubId) { _optionsData->RemoveHub(hubId); });
  Doors::FreezeHubOnRadar.Open(Lifetime(), [this](int airportId, bool frozen) {
    _optionsData->ChangeHubStatus(airportId, frozen ? HubStatus::Frozen : HubStatus::Normal);
  });
  // Asks the shown handlers, so an aircraft hidden by SelectHubToView counts as absent.
  Doors::RadarShowsAircraft.Open(Lifetime(), [this](int id) { return _flightsData->GetFlightHandler(id) != nullptr; });
  Doors::FollowAircraft.Open(Lifetime(), [this](int id) { Follow(id); });
}

// The radar may be past its start by now.
void FlightsInit::OnStart() {
  // First keeps Initialize to a single run: another would double each subscription it makes.
  _mapEvents->State() | Where([this] { return _mapEvents->IsMapAlive(); }) | First() |
      Subscribe(Lifetime(), [this] { Initialize(); });
}

void FlightsInit::Initialize() {
  using MapStateExtensions::Filter;
  // Every change of the opened screens clears the selection, which is why Follow has to wait for
  // it.
  _gameScreensManager->OpenedStatus() | Subscribe(Lifetime(), [this] { ResetFlightsSelected(); });
  _mapEvents->State() | Filter({MapState::Stopping}) | Subscribe(Lifetime(), [this] { ResetFlightsSelected(); });
  Connection::OnLogout() | Subscribe(Lifetime(), [this] { Reset(); });
  Api::WebRequest::OnErrorDialogClosed().Add(Lifetime(), [this] { _tellsOfLostConnection = false; });

  const FlightRadarMapOptions& shown = FlightRadarMapOptions::Instance();
  // CombineLatest stays silent until each source has spoken, so StartWith(false) lets the radar
  // look for flights before the globe has ever been active. The state, the globe and the favorites
  // switch serve only as triggers here: their values are dropped by the Map below.
  CombineLatest(_mapEvents->State() | Filter({MapState::Resumed, MapState::Starting}),
                _planetLife->IsActive() | WhereTrue() | StartWith(false), shown.FavoriteHubsOnlyVisibility(),
                shown.AircraftVisibilityProperty(), shown.OwnedHubVisibility(), shown.FrozenHubVisibility(),
                shown.RoutesVisibilityProperty()) |
      Map([](MapState, bool, bool, bool aircraft, bool owned, bool frozen, bool routes) {
        // Hubs come first in the pair, aircraft second. Equal pairs must pass: switching favorites
        // gives the same pair as before, yet has to lead to a new look. The debounce then lets a
        // burst of changes end in one Evaluate.
        return Options(GetHubOption(aircraft, owned, frozen, routes), GetAircraftOption(aircraft));
      }) |
      Do([this] { _willEvaluate = true; }) | Debounce(Seconds(0.1)) |
      Subscribe(Lifetime(), [this](const Options& options) { Evaluate(options); });
}

void FlightsInit::Evaluate(const Options& options) {
  // Lowered before the early return, or an option of None would leave it up and keep holding off
  // Rest.
  _willEvaluate = false;
  if (options.first == Options::first_type::None || _bigCompanyDetected || !_mapEvents->IsMapAlive()) return;
  _optionsData->GetFlightsFromOptions(options) | Subscribe(
                                                     Lifetime(), [this](const RadarLines& lines) { OnFlights(lines); },
                                                     [this](const std::exception_ptr& error) { OnError(error); });
}

void FlightsInit::OnFlights(const RadarLines& lines) {
  // Lines go out before their handlers exist, so routes need not wait for the worker. Until the
  // build ends, the handlers are still those of the list before.
  _flightsData->SetFlights(lines);
  // The catalogue is fetched here, while the lambda is being made, and travels with the lines as a
  // capture: the worker looks up nothing itself.
  _build.Set(
      Engine::OnWorker([lines, world = RadarCatalogue::OfTheWorld()] { return BuildFlightHandlers(lines, world); }) |
      Subscribe([this](const FlightHandlers& handlers) {
        // Kept out of BuildFlightHandlers, which only reads what it is given.
        for (const Ptr<FlightHandler>& handler : handlers) handler->ReportIfLiveryIsMissing();
        _flightsData->SetFlightHandlers(handlers);
      }));
  // Says that lines have arrived, not that handlers have: the build may still be running.
  _isInitDone.SetValue(true);
}

// Rethrows the error to sort it by type. The two timeouts differ: the web request's gets the
// default dialog, while the engine's is taken to mean that the company is too big for the radar.
void FlightsInit::OnError(const std::exception_ptr& error) {
  namespace WebRequest = Api::WebRequest;
  try {
    std::rethrow_exception(error);
  } catch (const WebRequest::ConnectionLost& lost) {
    OnConnectionLost(lost.what());
  } catch (const WebRequest::TimeoutException&) {
    WebRequest::HandleDefaultError(error);
  } catch (const Engine::TimeoutException&) {
    OnBigCompany();
  } catch (...) {
    WebRequest::HandleDefaultError(error);
  }
}

// In the player's words, not the network library's. And once: the start and the globe's arrival each ask.
void FlightsInit::OnConnectionLost(const char* reason) {
  // The exchange raises the flag and returns its old value, so the first loss is told and later
  // ones are silent until the error dialog closes or Reset runs.
  if (std::exchange(_tellsOfLostConnection, true)) return;
  Api::WebRequest::HandleDefaultError(std::make_exception_ptr(Api::WebRequest::TimeoutException(reason)));
}

void FlightsInit::OnBigCompany() {
  using Vudide::LocalizedString;
  // Makes Evaluate return early from now on; only Reset lowers it.
  _bigCompanyDetected = true;
  Popup::Create(*_informativePopupModel)
      .SetTitle(LocalizedString::FromKey("Popup/Informative/BigCompany/Title"))
      .SetMessage(LocalizedString::FromKey("Popup/Informative/BigCompany/Body"))
      .SetOk()
      .Show();
}

// Only when the screen that asks has gone: its closing clears the selection.
void FlightsInit::Follow(int aircraftId) {
  // Closing the full screen also fires the subscription that clears the selection. The two frames
  // put this choice after that clearing, which would otherwise wipe it out.
  _following.Set(_gameScreensManager->OpenedStatus() |
                 Where([](const OpenedScreens& open) { return !open.FullScreen; }) | First() | Delay(Frames(2)) |
                 Subscribe([this, aircraftId] {
                   // Looked up after the wait, since the list may have changed meanwhile; if the
                   // aircraft has gone, nothing is selected.
                   if (const auto flight = _flightsData->GetFlightHandler(aircraftId)) _selector->AddToSelector(flight);
                 }));
}

// The slots go first: a build or a pending choice that finished after the data was emptied would
// bring back flights of the session that has ended.
void FlightsInit::Reset() {
  _build.Clear();
  _following.Clear();
  _flightsData->Clear();
  _optionsData->ClearData();
  _bigCompanyDetected = false;
  _tellsOfLostConnection = false;
  _isInitDone.SetValue(false);
}

void FlightsInit::ResetFlightsSelected() {
  _flightsData->UnselectFlights();
  _selector->Clear();
}
