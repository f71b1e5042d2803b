// The rows of the mass tools' four lists, and what lights them up once they are marked.
#include "game/foundation/reactive/ModelHolder.h"
#include "game/foundation/text/DomainFormatter.h"
#include "game/foundation/text/Wording.h"
#include "game/planning/masstools/MassToolsDestinations.h"
#include "game/ui/controls/ButtonLooks.h"
#include "game/ui/controls/OlderButtons.h"
#include "game/ui/network/AirportViews.h"
#include "game/world/DUVContainer.h"

namespace {

// A row is filled once: the list makes new ones when it changes.
template <class T>
class MassToolsItem : public Component {
 public:
  FIELDS(MassToolsItem, Component, _highlighter)

 protected:
  // Fills the row from its model. It is called from the subscription in OnCreated, and each row
  // also sets up its own highlight here.
  virtual void Show(const Ptr<T>& data) = 0;

  void Highlight(bool isEdited) const { _highlighter->SetActive(isEdited); }
  // Lights the row while at least one of the two is true: true and false light it, false and false
  // don't. CombineLatest waits for a first value from both, so the constant false lets a row with
  // a single source work without a second one.
  void HighlightWhile(const Observable<bool>& one, const Observable<bool>& other = Just(false)) {
    CombineLatest(one, other) | Subscribe(Lifetime(), [this](bool a, bool b) { Highlight(a || b); });
  }

 private:
  void OnCreated() override {
    // The model may be set after the row is created, so it is awaited rather than read. Nulls are
    // filtered out, which is why the Show methods dereference their data without a test.
    GetModelObservableNotNull<T>(this) | Subscribe(Lifetime(), [this](const Ptr<T>& data) { Show(data); });
  }

  Ref<Engine::Object> _highlighter;
};

// ---------------------------------------------------------------- An active route

class MassToolsSelectRouteButtonView : public RazezurudButton {
 public:
  // Has to come before the first click, which passes on whatever route is held.
  void Init(Ptr<MassTools::Route> route) { _route = std::move(route); }

 private:
  void ClickAction() override { MassToolsDataAbove(*this).SelectActiveRoute(_route); }

  Ptr<MassTools::Route> _route;
};
COMPONENT(MassToolsSelectRouteButtonView)

// Where the route leads. For an airport that the world doesn't know both stay empty.
void ShowDestination(const MassTools::Route& route, Engine::RawImage& flag, Engine::Label& country) {
  // The lookup can fail twice: the airport may be unknown, or it may have no territory. Both end
  // in a null territory.
  const auto airport = Single<DUVContainer>().GetAirportWithIATA(route.airportTwo.iata);
  const auto territory = airport ? airport->Territory() : nullptr;
  // Set before the early return, so that a flag without a territory is switched off rather than
  // left showing an image of the prefab.
  flag.SetEnabled(static_cast<bool>(territory));
  if (!territory) return;
  country.SetText(territory->Name());
  // A territory is only ever read from a found airport, so airport isn't null here.
  ShowFlagOf(*airport, flag);
}

class ActiveRouteItem : public MassToolsItem<ActiveRouteData> {
  Ref<Engine::Label> _routeNameLabel;
  Ref<Engine::Label> _countryName;
  Ref<Engine::RawImage> _flagImage;
  Ref<Engine::Label> _aircraftCountLabel;
  Ref<Engine::Label> _maintenanceRunningLabel;
  Ref<Engine::Label> _flightPlannedLabel;
  Ref<Engine::Label> _flightRunningLabel;
  Ref<MassToolsSelectRouteButtonView> _button;
  FIELDS(ActiveRouteItem, MassToolsItem<ActiveRouteData>, _routeNameLabel, _countryName, _flagImage,
         _aircraftCountLabel, _maintenanceRunningLabel, _flightPlannedLabel, _flightRunningLabel, _button)

  Ptr<MassTools::Route> _route;

  void Show(const Ptr<ActiveRouteData>& data) override {
    // Kept for later, as RefreshHighlight needs the route each time the row is enabled again, long
    // after Show has run.
    _route = data->Route;
    _routeNameLabel->SetText(_route->ToString());
    ShowDestination(*_route, *_flagImage, *_countryName);
    _aircraftCountLabel->SetText(Wording::Count(_route->aircraftList.size()));
    _maintenanceRunningLabel->SetText(Wording::Count(_route->totalMaintenance));
    _flightPlannedLabel->SetText(Wording::Count(_route->totalFlight));
    _flightRunningLabel->SetText(Wording::Count(_route->totalIsFlying));
    _button->Init(_route);
    // This row doesn't use HighlightWhile: it asks the data whether the route has changes, once
    // here and again whenever it is enabled.
    RefreshHighlight();
  }

  // Its marks are made in another view.
  void OnEnabled() override { RefreshHighlight(); }
  void RefreshHighlight() const {
    // OnEnabled can come before the model has arrived. Without this test the row would dereference
    // a null route.
    if (_route) Highlight(MassToolsDataAbove(*this).IsThereAnyChangeOnRoute(*_route));
  }
};
COMPONENT(ActiveRouteItem)

// ---------------------------------------------------------------- An aircraft of the selected route

// It can't be taken off while the whole planning is marked.
class DeleteRouteFlightCheckbox : public GroupedCheckboxData {
 public:
  // Besides its own data it takes the planning's, only to watch the mark. Marking the planning
  // disables this checkbox and unmarking it enables it again, without the row being filled anew.
  void Init(const Ptr<SelectedRouteFlightData>& data, const SelectedRoutePlanningData& planningData) {
    GroupedCheckboxData::Init(data);
    planningData.CheckboxDataState() |
        Subscribe(Lifetime(), [this](bool isMarked) { Object()->Require<UIElementToggler>().Enable(!isMarked); });
  }
  FIELDS(DeleteRouteFlightCheckbox, GroupedCheckboxData)
};
COMPONENT(DeleteRouteFlightCheckbox)

class SelectedRouteAircraftItem : public MassToolsItem<SelectedRouteData> {
  // Decides which one of three blocks a row shows: a single checkbox for an aircraft that flies
  // this route alone, a notice for one with no flights here, or two checkboxes, for this route's
  // flights and for the whole planning.
  enum class ButtonStatus { MonoRoute = 0, NoFlight = 1, SeveralRoutes = 2 };

  Ref<Engine::Label> _aircraftNameLabel;
  Ref<Engine::Label> _scheduledFlightLabel;
  Ref<Engine::Label> _statusLabel;
  Ref<Engine::Object> _flightRelatedButtonsContent;
  Ref<Engine::Object> _noFlightContent;
  Ref<Engine::Object> _flightUniqueRelatedButton;
  Ref<GroupedCheckboxData> _deletePlanningCheckboxData;
  Ref<DeleteRouteFlightCheckbox> _deleteRouteFlightCheckboxData;
  Ref<GroupedCheckboxData> _deleteMonoRoutePlanningCheckboxData;
  FIELDS(SelectedRouteAircraftItem, MassToolsItem<SelectedRouteData>, _aircraftNameLabel, _scheduledFlightLabel,
         _statusLabel, _flightRelatedButtonsContent, _noFlightContent, _flightUniqueRelatedButton,
         _deletePlanningCheckboxData, _deleteRouteFlightCheckboxData, _deleteMonoRoutePlanningCheckboxData)

  void Show(const Ptr<SelectedRouteData>& data) override {
    const MassTools::RouteAircraft& aircraft = data->RouteAircraft;
    _aircraftNameLabel->SetText(aircraft.model.name + "\n" + aircraft.name);
    _scheduledFlightLabel->SetText(
        Wording::WithCount("Popup/MassTools/SelectedRoute/Item/FlightWithNumber", aircraft.totalFlight));
    _statusLabel->SetText(StatusText(aircraft));
    ShowCheckboxes(*data);
    // Either mark lights the row. Both are observed, so it follows the checkboxes as they change.
    HighlightWhile(data->FlightData->CheckboxDataState(), data->PlanningData->CheckboxDataState());
  }

  // Maintenance and flight are tested separately and may both apply, which gives two lines. The
  // text for an available aircraft is used only when neither does.
  static std::string StatusText(const MassTools::RouteAircraft& aircraft) {
    std::vector<std::string> lines;
    if (aircraft.isInMaintenance) lines.push_back(Translation("Popup/MassTools/ActiveRoute/Header/TitleMaintenance"));
    if (aircraft.isFlying) lines.push_back(Translation("Popup/MassTools/SelectedRoute/Item/FlightRunning"));
    return lines.empty() ? Translation("BaseTranslation/Available") : Join(lines, "\n");
  }

  static ButtonStatus StatusOf(const SelectedRouteData& data) {
    // Tested before IsMonoRoute, so that no flights on this line wins: 0 flights give NoFlight
    // whatever the planning is, while 5 flights give MonoRoute or SeveralRoutes.
    if (data.RouteAircraft.planningWithThisLine.totalFlightForThisLine == 0) return ButtonStatus::NoFlight;
    return data.PlanningData->IsMonoRoute ? ButtonStatus::MonoRoute : ButtonStatus::SeveralRoutes;
  }

  void ShowCheckboxes(const SelectedRouteData& data) {
    const ButtonStatus status = StatusOf(data);
    // Each block is compared with the same status, so exactly one is active and the other two are
    // switched off.
    _noFlightContent->SetActive(status == ButtonStatus::NoFlight);
    _flightUniqueRelatedButton->SetActive(status == ButtonStatus::MonoRoute);
    _flightRelatedButtonsContent->SetActive(status == ButtonStatus::SeveralRoutes);
    // Only the checkboxes of the visible block are bound to data; those of the hidden blocks stay
    // uninitialized.
    if (status == ButtonStatus::MonoRoute) _deleteMonoRoutePlanningCheckboxData->Init(data.PlanningData);
    if (status != ButtonStatus::SeveralRoutes) return;
    _deleteRouteFlightCheckboxData->Init(data.FlightData, *data.PlanningData);
    // Bound to this row's planning first, then set from the marks, which are looked up by aircraft
    // id and not by route.
    _deletePlanningCheckboxData->Init(data.PlanningData);
    // It may have been marked on another of its routes.
    _deletePlanningCheckboxData->SetToggleProperty(
        MassToolsDataAbove(*this).IsPlanningMarkedToBeDeleted(data.RouteAircraft.id));
  }
};
COMPONENT(SelectedRouteAircraftItem)

// ---------------------------------------------------------------- What doesn't fly

class InactiveRouteItem : public MassToolsItem<InactiveRouteData> {
  Ref<Engine::Label> _routeName;
  Ref<Engine::Label> _countryName;
  Ref<Engine::RawImage> _flagImage;
  Ref<GroupedCheckboxData> _checkboxData;
  FIELDS(InactiveRouteItem, MassToolsItem<InactiveRouteData>, _routeName, _countryName, _flagImage, _checkboxData)

  void Show(const Ptr<InactiveRouteData>& data) override {
    const MassTools::Route& route = data->Route;
    _checkboxData->Init(data);
    // Both codes, then the name of the second airport alone, as in "CDG - JFK John F. Kennedy".
    _routeName->SetText(Format("{0} - {1} {2}", route.airportOne.iata, route.airportTwo.iata, route.airportTwo.name));
    ShowDestination(route, *_flagImage, *_countryName);
    // The checkbox is the only mark of an inactive route, so the second source keeps its default
    // of false.
    HighlightWhile(data->CheckboxDataState());
  }
};
COMPONENT(InactiveRouteItem)

class InactiveAircraftItem : public MassToolsItem<InactiveAircraftData> {
  Ref<Engine::Label> _aircraftName;
  Ref<GroupedCheckboxData> _checkboxData;
  Ref<Engine::Object> _sell;
  Ref<Engine::Object> _maintenance;
  Ref<Engine::Object> _sellName;
  Ref<Engine::Object> _returnName;
  Ref<HubListItemDropdownButton> _dropdownButton;
  FIELDS(InactiveAircraftItem, MassToolsItem<InactiveAircraftData>, _aircraftName, _checkboxData, _sell, _maintenance,
         _sellName, _returnName, _dropdownButton)

  void Show(const Ptr<InactiveAircraftData>& data) override {
    const MassTools::Aircraft& aircraft = data->Aircraft;
    _checkboxData->Init(data);
    // The checkbox and the dropdown share one data object, as an aircraft can be marked by the one
    // or moved to another hub by the other.
    _dropdownButton->Initialize(data);
    const std::string name = ModelUtils::ModelAndName(aircraft.type, aircraft.name);
    _aircraftName->SetText(name);
    Object()->SetName(name);
    // Two independent pairs follow, each with exactly one side active: maintenance decides between
    // _sell and _maintenance, rental between _returnName and _sellName. A rented aircraft in
    // maintenance thus has _maintenance and _returnName switched on.
    _sell->SetActive(!aircraft.isInMaintenance);
    _maintenance->SetActive(aircraft.isInMaintenance);
    _sellName->SetActive(!aircraft.isRental);
    _returnName->SetActive(aircraft.isRental);
    // HubInfosExtensions::Empty() stands for no destination, so every other hub counts as a move.
    // Choosing the empty one again takes this reason for the highlight away.
    const auto moves = _dropdownButton->HubSelected() |
                       Map([](const HubListDropdownButton::Hub& hub) { return hub != HubInfosExtensions::Empty(); });
    HighlightWhile(moves, data->CheckboxDataState());
  }
};
COMPONENT(InactiveAircraftItem)

}  // namespace
