#pragma once

#include "game/fleet/order/Order.h"
#include "game/foundation/reactive/ReactiveVariables.h"

// The model that the player has just picked, until the order has taken it.
class AircraftPurchaseModelReactiveVariable : public EmptiedAtLogout<ReactiveVariable<Ptr<AircraftPurchaseModel>>> {
  void Forget() override { SetValue(nullptr); }
};

// The catalogue that the selection screen has fetched.
class AircraftPurchaseFlowModelVariable : public EmptiedAtLogout<ShareableVariable<Ptr<AircraftPurchaseFlowModel>>> {
  void Forget() override { SetValue(nullptr); }
};

// Above a list of models to pick from.
class IAircraftPurchaseFlowModelContainer {
 public:
  virtual ~IAircraftPurchaseFlowModelContainer() = default;
  virtual const ReadOnlyProperty<Ptr<AircraftPurchaseFlowModel>>& AircraftPurchaseFlowData() const = 0;
};
