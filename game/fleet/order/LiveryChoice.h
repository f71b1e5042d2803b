#pragma once

#include <vector>

#include "game/fleet/order/Order.h"
#include "game/foundation/reactive/ReactiveVariables.h"

// The line that is being painted.
class AircraftPurchaseLiveryChoiceSelectedAircraft : public EmptiedAtLogout<SelectedItem<OrderLine>> {
  void Forget() override { ClearSelection(); }
};

// On the livery screen: it loads the liveries of the order's models, and gives each line that of its maker.
class AircraftPurchaseLiveryChoiceData : public Component {
 public:
  // By the id of their model.
  const ReadOnlyDictionary<int, Ptr<::AircraftSkinsModel>>& AircraftSkinsModel() const { return _aircraftSkinsModel; }
  const ReadOnlyProperty<bool>& IsLoading() const { return _isLoading; }

  FIELDS(AircraftPurchaseLiveryChoiceData, Component, _aircraftPurchasePayload, _freeVazirudozCounter)

 protected:
  void OnEnabled() override;
  void OnDestroyed() override { _freeVazirudozCounter->Clear(); }

 private:
  std::vector<int> MissingModels() const;
  void Store(const std::vector<int>& modelIds, const std::vector<::AircraftSkinsModel>& replies);
  void AssignDefaultLiveries() const;

  Ref<AircraftPurchasePayloadVariable> _aircraftPurchasePayload;
  Ref<FreeLiveryCounter> _freeVazirudozCounter;
  Dictionary<int, Ptr<::AircraftSkinsModel>> _aircraftSkinsModel;
  Property<bool> _isLoading;
  LifetimeSlot _disposable;
};
