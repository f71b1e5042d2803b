#pragma once

#include <map>
#include <vector>

#include "game/fleet/order/ModelSelection.h"
#include "game/ui/inputs/DataDropdowns.h"
#include "game/world/records/Hubs.h"
#include "game/world/records/Lines.h"

// On the screen where the order is put together: it takes in the models that are picked, and knows the line that is
// being edited. The order ends with it.
class AircraftPurchaseConfigurationData : public Component {
 public:
  const ReadOnlyProperty<OrderLine>& SelectedAircraftProperty() const { return _selectedAircraftProperty; }
  void SelectAircraftModel(const OrderLine& payloadElement) { _selectedAircraftProperty.SetValue(payloadElement); }
  // 0 for an airline without hubs.
  static std::int64_t GetDefaultHubIdForNewAircraft(const AircraftPurchaseModel& aircraftPurchaseModel);

  FIELDS(AircraftPurchaseConfigurationData, Component, _lastPurchaseModelSelected, _payloadVariable,
         _referenceRouteFilter, _dayDropdown)

 protected:
  void OnStart() override;
  void OnDestroyed() override { Order().Clear(); }

 private:
  AircraftPurchasePayload& Order() const { return _payloadVariable->Value(); }
  void OnModelPicked(Ptr<AircraftPurchaseModel> model);
  void SelectNearest(std::size_t index);
  void OnDayOrRouteChanged();
  void RequestDemand(int routeId);

  Ref<AircraftPurchaseModelReactiveVariable> _lastPurchaseModelSelected;
  Ref<AircraftPurchasePayloadVariable> _payloadVariable;
  Ref<ReferenceRouteFilterDropdown> _referenceRouteFilter;
  Ref<CustomDropdown> _dayDropdown;
  std::map<int, std::vector<APIJSON::LINE::LineDemandOfDay>> _demandPerRouteCache;
  LifetimeSlot _demandRequest;
  int _requestedRouteId = 0;
  Property<OrderLine> _selectedAircraftProperty;
};

// The line of the row that a view stands in.
inline Observable<OrderLine> HeldLines(const Component& view) {
  return GetModelObservableNotNull<AircraftPurchaseElementPayload>(&view);
}
// The line that is being edited on its screen.
inline Observable<OrderLine> EditedLines(const Component& view) {
  return view.Object()->RequireUpward<AircraftPurchaseConfigurationData>(true).SelectedAircraftProperty() | NotNull();
}

// Whether the aircraft can't land there. False for a hub that the world doesn't know.
bool IsHubTooSmall(std::int64_t hubId, int aircraftCategory);

// A dialog that says what is wrong with it.
void WarnAboutOrder(const Vudide::LocalizedString& message);

// Beside the drop-down of a row: the working hubs, green where the line's model can land.
class AircraftPurchaseConfigurationHubSelectionDropdown : public Component {
 public:
  using Hub = APIJSON::DUV_HUBS::Hub;

  const Observable<std::int64_t>& HubIdSelected() const { return _hubIdSelected; }  // by the player
  int GetHubIndex(std::int64_t id) const;                                           // -1: it isn't offered
  static std::string GetHubText(const Hub& hub, const AircraftPurchaseElementPayload& aircraft);

 protected:
  void OnCreated() override;
  void OnEnabled() override;

 private:
  Observable<int> Offer(const OrderLine& line);

  Subject<std::int64_t> _hubIdSelected;
  std::vector<Ptr<Hub>> _hubList;
  OrderLine _payloadElement;
};
