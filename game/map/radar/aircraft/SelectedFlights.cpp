/*
 * Carries a selection on the radar over to the marks on the map, the panel on the left and the
 * list of several aircraft. The components do not call each other: each listens to the selector by
 * itself. A tapped row, the back action and the close button in turn change the selector, and the
 * rest follows from its next report. The marks and the rows depend on further sources as well, the
 * list of shown flights and the visibility of the list's screen.
 */
#include <unordered_set>

#include "game/foundation/text/LocalizedString.h"
#include "game/map/radar/ShownFlights.h"
#include "game/ui/navigation/BaseControls.h"
#include "game/ui/navigation/ScreenStack.h"
#include "game/ui/recycler/RecyclerView.h"
#include "game/ui/recycler/TypedAdapters.h"

// What follows from a selection on the radar: its marks, its panel, and the list of several.
namespace {

class AircraftOnRadarParticlesSelectedView : public Component {
  Ref<FlightRadarSelectorScriptable> _selector;
  Ref<FlightRadarFlightsDataScriptable> _flightsData;
  FIELDS(AircraftOnRadarParticlesSelectedView, Component, _selector, _flightsData)

  // By the aircraft, so that the marks outlast a new list of flights.
  void OnStart() override {
    _selector->OnFlightsSelected() | Subscribe(Lifetime(), [this](const FlightHandlers& flights) {
      // The set is rebuilt from each selection, so an aircraft that has dropped out of it loses
      // its mark in the pass below.
      _aircraftIds.clear();
      for (const Ptr<FlightHandler>& flight : flights) _aircraftIds.insert(flight->Aircraft().id);
      Mark();
    });
    // A new list brings flights that have not been marked yet; the ids kept from the last
    // selection are applied to them.
    _flightsData->FlightHandlersProperty() | Subscribe(Lifetime(), [this] { Mark(); });
  }
  void Mark() const {
    // Goes through all shown flights and sets both ways: with the ids {7}, a flight of aircraft 7
    // is selected and one of aircraft 5 unselected. An empty set unmarks them all.
    for (const Ptr<FlightHandler>& flight : _flightsData->FlightHandlersProperty().Value()) {
      _aircraftIds.contains(flight->Aircraft().id) ? flight->SelectFlight() : flight->UnSelectFlight();
    }
  }

  std::unordered_set<std::int64_t> _aircraftIds;
};
COMPONENT(AircraftOnRadarParticlesSelectedView)

// That one alone: a dialog above it stays.
void TakeOffTheStack(ScreenElement& screen) { screen.Stack()->RemoveAt(screen.Stack()->FindIndexInStack(screen)); }

class AircraftOnRadarScreens : public Component {
  Ref<FlightRadarSelectorScriptable> _selector;
  Ref<ScreenElement> _selectorScreen;
  Ref<ScreenElement> _overviewScreen;
  FIELDS(AircraftOnRadarScreens, Component, _selector, _selectorScreen, _overviewScreen)

  void OnCreated() override {
    _selector->OnFlightsSelected() |
        Subscribe(Lifetime(), [this](const FlightHandlers& flights) { OnFlightsSelectedCountChanged(flights.size()); });
  }

  void OnFlightsSelectedCountChanged(std::size_t count) const {
    // With several selected, an overview that is already in the stack is left there.
    if (count > 1) return Open(*_selectorScreen);
    TakeOffTheStack(*_selectorScreen);
    // One aircraft opens the overview, none takes both screens off.
    count == 1 ? Open(*_overviewScreen) : TakeOffTheStack(*_overviewScreen);
  }

  void Open(ScreenElement& screen) const {
    // Going from one aircraft to another keeps the open screen instead of stacking it again.
    if (screen.IsInStack().Value()) return;
    // Going back only clears the selection; the empty selection then takes the screens off through
    // OnFlightsSelectedCountChanged. The lambda holds its own copy of the reference and so does
    // not depend on this component.
    const auto onBack = [selector = _selector] {
      selector->Clear();
      return true;
    };
    screen.Open(ScreenLayer::LeftPanel, onBack, true);
  }
};
COMPONENT(AircraftOnRadarScreens)

class AircraftOnRadarOverviewCloseButtonView : public BaseButton {
  Ref<ScreenElement> _screenElement;
  Ref<FlightRadarSelectorScriptable> _selector;
  FIELDS(AircraftOnRadarOverviewCloseButtonView, BaseButton, _screenElement, _selector)

  void OnClick() override {
    TakeOffTheStack(*_screenElement);
    // Without this the aircraft would stay selected and marked although its panel is gone.
    _selector->Clear();
  }
};
COMPONENT(AircraftOnRadarOverviewCloseButtonView)

// ---------------------------------------------------------------- The list

struct AircraftOnRadarViewModel {
  using Text = Vudide::LocalizedString;

  // The airports are crossed on purpose, as the row tells of the way home: for a trip from the hub
  // A to B it shows B as departure and A as arrival.
  AircraftOnRadarViewModel(const FlightHandler& flight, Action selectAction)
      : Name(Text::FromText(flight.Flight().immat)),
        ModelName(Text::FromText(flight.Flight().model)),
        FlightArrivalIATAText(Text::FromText(flight.FlightDeparture().IATA)),
        FlightDepartureIATAText(Text::FromText(flight.FlightArrival().IATA)),
        Date(flight.Flight().takeOffTime.AddSeconds(flight.Flight().timeTravel)),
        ImagePath(flight.Flight().skin),
        SelectAction(std::move(selectAction)) {}

  Text Name;
  Text ModelName;
  Text FlightArrivalIATAText;  // the hub, where the round trip ends
  Text FlightDepartureIATAText;
  // Take-off plus timeTravel in seconds: 10:00 and 7200 give 12:00.
  DateTime Date;
  std::string ImagePath;
  Action SelectAction;

  ENTRIES(AircraftOnRadarViewModel, void, Name, ModelName, FlightArrivalIATAText, FlightDepartureIATAText, Date,
          ImagePath, SelectAction)
};

class AircraftOnRadarAdapter : public RidiridoRV::SingleViewTypeAdapter<Ptr<AircraftOnRadarViewModel>> {
  Ref<FlightRadarSelectorScriptable> _selector;
  Ref<ScreenElement> _selectorScreen;
  FIELDS(AircraftOnRadarAdapter, SingleViewTypeAdapter, _selector, _selectorScreen)

  // It keeps its rows while it slides out.
  void OnStart() override {
    SingleViewTypeAdapter::OnStart();
    // Both sources are combined because either can come last: a selection made while the screen is
    // still hidden is listed once it becomes visible.
    CombineLatest(_selector->OnFlightsSelected(), _selectorScreen->IsVisible()) |
        Subscribe(Lifetime(), [this](const FlightHandlers& flights, bool isVisible) {
          if (isVisible && flights.size() > 1) Show(flights);
        });
  }

  void Show(const FlightHandlers& flights) {
    Clear();  // and so back to the top
    for (const Ptr<FlightHandler>& flight : flights) {
      // Each row's action carries its own flight, so a tap needs no look-up by position.
      Add(Make<AircraftOnRadarViewModel>(*flight, Action(this, &AircraftOnRadarAdapter::OnAircraftSelected, flight)));
    }
  }
  // Opens nothing itself; the panel follows from what the selector reports next.
  void OnAircraftSelected(const Ptr<FlightHandler>& flight) { _selector->AddToSelector(flight); }
};
COMPONENT(AircraftOnRadarAdapter)

}  // namespace
