// The switches that take the prices of audits and of super simulations.
#include "engine/ui/Toggle.h"
#include "game/planning/pricing/PricingLists.h"
#include "game/planning/pricing/views/RowViews.h"

namespace {

// ---------------------------------------------------------------- Of a row

// Only shows the state. What the player does to it reaches the row's price fields.
class MassPricingRowToggle : public Component {
  // Answers with a stream rather than a plain value, so the switch follows later changes of the
  // route's prices as well as the state it has when the row is shown.
  virtual Observable<bool> IsApplied(const MassPricingData& data, const MassPricingRoutes::Route& route) const = 0;

  void OnEnabled() override {
    // SwitchMap drops the previous route's stream as soon as the row is given another route, so a
    // reused row never shows the state of the one before. The subscription ends when the view is
    // disabled and is made again by the next enabling.
    RoutesOfRow(*this) |
        SwitchMap([this](const PricedRoute& route) { return IsApplied(PricingDataOf(*this), *route); }) |
        Subscribe(EnabledLifetime(), [this](bool isOn) { Object()->Require<Engine::Toggle>().SetOn(isOn, false); });
  }
};

class MassPricingAuditToggle : public MassPricingRowToggle {
  Observable<bool> IsApplied(const MassPricingData& data, const MassPricingRoutes::Route& route) const override {
    // A route without an audit still sends a false. Without it the switch would keep the position
    // that the row's previous route had left.
    return route.Audit.IsThereAnAudit() ? data.ThereIsAnAuditAppliedFor(route) : Just(false);
  }
};
COMPONENT(MassPricingAuditToggle)

class MassPricingSuperSimulationToggle : public MassPricingRowToggle {
  Observable<bool> IsApplied(const MassPricingData& data, const MassPricingRoutes::Route& route) const override {
    return route.SuperSimulation.IsThereASuperSimulation() ? data.ThereIsASuperSimulationAppliedFor(route)
                                                           : Just(false);
  }
};
COMPONENT(MassPricingSuperSimulationToggle)

// ---------------------------------------------------------------- For all shown routes

// Switched off, it takes back every change of those routes, typed ones too.
class MassPricingAllToggle : public Component {
  virtual Observable<bool> State(const MassPricingData& data) const = 0;
  // Returned by reference and read at once in the loop of OnToggleStatusChanged, so it has to
  // refer to prices the route itself holds, not to a temporary.
  virtual const SeatsModel& ProposedPrices(const MassPricingRoutes::Route& route) const = 0;
  virtual Engine::Toggle& OtherToggle() const = 0;

  void OnStart() override {
    auto& toggle = Object()->Require<Engine::Toggle>();
    State(PricingDataOf(*this)) | Subscribe(Lifetime(), [&toggle](bool isOn) { toggle.SetOn(isOn, false); });
    toggle.Changed().Add(Lifetime(), [this](bool isToggled) { OnToggleStatusChanged(isToggled); });
  }

  void OnToggleStatusChanged(bool isToggled) {
    // Stands before the loop because the other switch has the same handler: if going off reaches
    // it, it stores the current prices for these same routes, and run later it would overwrite the
    // proposals. Going off never touches the other switch, so the two can't call each other in
    // circles.
    if (isToggled) OtherToggle().SetOn(false);
    MassPricingData& data = PricingDataOf(*this);
    for (const PricedRoute& route : data.Adapter().ViewItems()) {
      // Time-locked routes are passed over in both directions, so they keep whatever is stored for
      // them.
      if (route->IsTimeLockedProperty().Value()) continue;
      // With a current eco price of 100 and a proposed one of 120, switching on passes 120 beside
      // 100, and switching off passes 100 beside 100, which is no change.
      data.StorePayloadsForAllSeatsFor(route->ID, isToggled ? ProposedPrices(*route) : route->Price, route->Price,
                                       true);
    }
  }
};

class MassPricingAuditAllToggle : public MassPricingAllToggle {
  // Has to be set before the player first switches this one on, since OtherToggle dereferences it.
  Ref<Engine::Toggle> _superSimulationToggle;
  FIELDS(MassPricingAuditAllToggle, Component, _superSimulationToggle)

  Observable<bool> State(const MassPricingData& data) const override { return data.AtLeastOneAuditUnappliedProperty(); }
  const SeatsModel& ProposedPrices(const MassPricingRoutes::Route& route) const override { return route.Audit.Price; }
  Engine::Toggle& OtherToggle() const override { return *_superSimulationToggle; }
};
COMPONENT(MassPricingAuditAllToggle)

class MassPricingSuperSimulationAllToggle : public MassPricingAllToggle {
  Ref<Engine::Toggle> _auditToggle;
  FIELDS(MassPricingSuperSimulationAllToggle, Component, _auditToggle)

  Observable<bool> State(const MassPricingData& data) const override {
    return data.AtLeastOneSuperSimulationUnappliedProperty();
  }
  const SeatsModel& ProposedPrices(const MassPricingRoutes::Route& route) const override {
    return route.SuperSimulation.Price;
  }
  Engine::Toggle& OtherToggle() const override { return *_auditToggle; }
};
COMPONENT(MassPricingSuperSimulationAllToggle)

}  // namespace
