// What the mass pricing screen shows and hides by the state of its routes and prices.
#include <functional>

#include "engine/ui/Arrange.h"
#include "engine/ui/Group.h"
#include "engine/ui/Selectable.h"
#include "game/planning/pricing/PricingLists.h"
#include "game/planning/pricing/views/RowViews.h"
#include "game/world/AirlineInfo.h"

namespace {

// ---------------------------------------------------------------- An analysis of a row: one of three objects

class MassPricingAnalysisSwitcher : public Component {
 public:
  FIELDS(MassPricingAnalysisSwitcher, Component, _unknown, _toggle, _equalToBase)

 protected:
  // The three states exclude one another, and each has one object of the row.
  enum class State { Unknown, EqualToBase, Activable };

  // Nothing is left to switch on while the analysis, the route and the fields all have the same prices.
  static Observable<State> ObserveEqualToBase(const MassPricingData& data,
                                              const MassPricingEqualBaseRouteStorage& equal, int routeID) {
    // Follows the route's entry in the store of equal prices, then the pending prices for as long
    // as that entry stands. StartWith covers a route without an entry, which is Activable.
    // LastOfFrame matters because Replace clears the store before it fills it again: a route that
    // stays equal would otherwise flip to the toggle and back.
    return ObserveValueChangeForKey(equal.RoutesEqual(), routeID) |
           SwitchMap([&data, routeID](CollectionOperation operation, const SeatsModel& prices) {
             // Once the entry is gone, SwitchMap drops the comparison with its old prices, so
             // later typing can't bring EqualToBase back.
             const bool isGone = operation == CollectionOperation::Remove || operation == CollectionOperation::Clear;
             // With the route and the analysis both at 500, a field at 500 leaves nothing to
             // apply. Typing 550 brings the toggle back as a way to return to 500.
             return isGone ? Just(false) : data.ArePending(routeID, prices);
           }) |
           StartWith(false) | LastOfFrame() |
           Map([](bool isEqual) { return isEqual ? State::EqualToBase : State::Activable; });
  }

 private:
  // Asked again for each route that the row gets; the stream of the former route is dropped then.
  // An override must give Unknown itself when the analysis is missing, as ObserveEqualToBase knows
  // only the other two states.
  virtual Observable<State> ObserveState(const MassPricingData& data, const PricedRoute& route) const = 0;

  void OnStart() override {
    RoutesOfRow(*this) |
        SwitchMap([this](const PricedRoute& route) { return ObserveState(PricingDataOf(*this), route); }) |
        Subscribe(Lifetime(), [this](State state) {
          // All three are set on every state, so whatever the former route had shown is switched
          // off.
          _unknown->SetActive(state == State::Unknown);
          _equalToBase->SetActive(state == State::EqualToBase);
          _toggle->SetActive(state == State::Activable);
        });
  }

  Ref<Engine::Object> _unknown;
  Ref<Engine::Object> _toggle;
  Ref<Engine::Object> _equalToBase;
};

class MassPricingGameObjectActivatorFunctionAudit : public MassPricingAnalysisSwitcher {
  // Whether there is an audit is looked up once per route given by the row, not observed. An audit
  // that arrives later shows only when the row gives its route again.
  Observable<State> ObserveState(const MassPricingData& data, const PricedRoute& route) const override {
    return route->Audit.IsThereAnAudit() ? ObserveEqualToBase(data, data.EqualAudits(), route->ID)
                                         : Just(State::Unknown);
  }
};
COMPONENT(MassPricingGameObjectActivatorFunctionAudit)

class MassPricingGameObjectActivatorFunctionSuperSimulation : public MassPricingAnalysisSwitcher {
  // Compares with the super simulations' equal routes, not with those of the audits, so one
  // analysis can offer its toggle while the other shows that it equals the base.
  Observable<State> ObserveState(const MassPricingData& data, const PricedRoute& route) const override {
    return route->SuperSimulation.IsThereASuperSimulation()
               ? ObserveEqualToBase(data, data.EqualSuperSimulations(), route->ID)
               : Just(State::Unknown);
  }
};
COMPONENT(MassPricingGameObjectActivatorFunctionSuperSimulation)

// ---------------------------------------------------------------- Their own object, while a fact equals their flag

class MassPricingActivator : public Component {
 protected:
  // With `is` true the object shows while the fact holds, with false while it doesn't, so two
  // objects with opposite flags take turns. The subscription must last for the component's whole
  // lifetime: one that ended on disabling would be cut off by its own SetActive(false), and the
  // object could never come back.
  void ShowWhile(const Observable<bool>& fact, bool is) {
    fact | Subscribe(Lifetime(), [this, is](bool value) { Object()->SetActive(value == is); });
  }
};

class MassPricingGameObjectActivatorFunctionOfAllAudits : public MassPricingActivator {
  // Left at false, the object shows as long as some route still lacks an audit.
  bool _activeIfAllAudited = false;
  FIELDS(MassPricingGameObjectActivatorFunctionOfAllAudits, Component, _activeIfAllAudited)
  void OnStart() override { ShowWhile(PricingDataOf(*this).AllAuditedProperty(), _activeIfAllAudited); }
};
COMPONENT(MassPricingGameObjectActivatorFunctionOfAllAudits)

class MassPricingGameObjectActivatorFunctionOfAllSuperSimulation : public MassPricingActivator {
  // Left at false, the object shows until the property turns true, as for the audits above.
  bool _activeIfAllSuperSimulated = false;
  FIELDS(MassPricingGameObjectActivatorFunctionOfAllSuperSimulation, Component, _activeIfAllSuperSimulated)
  void OnStart() override { ShowWhile(PricingDataOf(*this).AllSuperSimulatedProperty(), _activeIfAllSuperSimulated); }
};
COMPONENT(MassPricingGameObjectActivatorFunctionOfAllSuperSimulation)

class MassPricingGameObjectActivatorFunctionOfAllUnknownDemand : public MassPricingActivator {
  // Left at false, the object shows while no demand is unknown: here false stands for the complete
  // state, the other way round from the two classes above.
  bool _activeIfThereAnUnknownDemand = false;
  FIELDS(MassPricingGameObjectActivatorFunctionOfAllUnknownDemand, Component, _activeIfThereAnUnknownDemand)
  void OnStart() override {
    ShowWhile(PricingDataOf(*this).AtLeastOneUnknownDemandProperty(), _activeIfThereAnUnknownDemand);
  }
};
COMPONENT(MassPricingGameObjectActivatorFunctionOfAllUnknownDemand)

class MassPricingGameObjectActivatorFunctionOfDateLocker : public MassPricingActivator {
  bool _activeIfIsLocked = false;
  FIELDS(MassPricingGameObjectActivatorFunctionOfDateLocker, Component, _activeIfIsLocked)
  void OnStart() override {
    // The declared return type turns the route's property into the Observable that SwitchMap
    // takes. Following the property, and not reading it once, lets the object change when a lock
    // ends while the row keeps its route.
    const auto isLocked = [](const PricedRoute& route) -> Observable<bool> { return route->IsTimeLockedProperty(); };
    ShowWhile(RoutesOfRow(*this) | SwitchMap(isLocked), _activeIfIsLocked);
  }
};
COMPONENT(MassPricingGameObjectActivatorFunctionOfDateLocker)

class MassPricingGameObjectActivatorFunctionOfUnknownDemand : public MassPricingActivator {
  bool _activeIfThereAnUnknownDemand = false;
  FIELDS(MassPricingGameObjectActivatorFunctionOfUnknownDemand, Component, _activeIfThereAnUnknownDemand)
  void OnStart() override {
    // Asks by route ID, so the answer is for this row alone, whereas the class above follows one
    // flag for the shared data.
    const auto isUnknown = [&data = PricingDataOf(*this)](const PricedRoute& route) {
      return data.ThereIsAnUnknownDemandFor(route->ID);
    };
    ShowWhile(RoutesOfRow(*this) | SwitchMap(isUnknown), _activeIfThereAnUnknownDemand);
  }
};
COMPONENT(MassPricingGameObjectActivatorFunctionOfUnknownDemand)

// The next two are hidden until the first page has come.
Observable<bool> NoRouteIsListed(const MassPricingData& data, const MassPricingRoutesAdapter& adapter) {
  // CombineLatest is silent until both sides have given a value, so neither side can show anything
  // alone. One true side is then enough: a hub that has routes still counts as empty when the
  // adapter lists none.
  return CombineLatest(HubHasNoRoutes(data), adapter.ObserveIsEmpty()) | Map(std::logical_or<bool>());
}

class MassPricingGameObjectActivatorFunctionOfRouteIsEmpty : public MassPricingActivator {
  Ref<MassPricingRoutesAdapter> _adapter;
  bool _activeIfIsEmpty = false;
  FIELDS(MassPricingGameObjectActivatorFunctionOfRouteIsEmpty, Component, _adapter, _activeIfIsEmpty)
  void OnCreated() override {
    // Subscribed at creation, before the object switches itself off; waiting for OnStart could
    // leave a hidden object without its subscription.
    ShowWhile(NoRouteIsListed(PricingDataOf(*this), *_adapter), _activeIfIsEmpty);
    // Comes after the subscription, so it also overrides a value given while subscribing. The next
    // value decides.
    Object()->SetActive(false);
  }
};
COMPONENT(MassPricingGameObjectActivatorFunctionOfRouteIsEmpty)

class MassPricingGameObjectActivatorFunctionOfRoutesIsEmptyOrAllLocked : public MassPricingActivator {
  Ref<MassPricingRoutesAdapter> _adapter;
  bool _activeIfIsEmptyOrAllLocked = false;
  FIELDS(MassPricingGameObjectActivatorFunctionOfRoutesIsEmptyOrAllLocked, Component, _adapter,
         _activeIfIsEmptyOrAllLocked)
  void OnCreated() override {
    // True when nothing is listed or when everything listed is locked: with five routes, all
    // locked, false and true give true. An object with its flag at false therefore needs at least
    // one listed route that isn't locked.
    ShowWhile(CombineLatest(NoRouteIsListed(PricingDataOf(*this), *_adapter), _adapter->ObserveIfAllLocked()) |
                  Map(std::logical_or<bool>()),
              _activeIfIsEmptyOrAllLocked);
    Object()->SetActive(false);
  }
};
COMPONENT(MassPricingGameObjectActivatorFunctionOfRoutesIsEmptyOrAllLocked)

// Out of sight for an airline without cargo, but never off: the toggles of a row need all four fields at work.
class MassPricingCargoColumn : public Component {
  void OnCreated() override {
    // Read once, at creation; this component doesn't follow a later change.
    const bool hasCargo = Single<AirlineInfo>().HasCargo();
    // Hiding and leaving the layout go together: a column that is only hidden would keep its place
    // in the row.
    Object()->Require<Engine::Group>().SetShown(hasCargo);
    Object()->Require<Engine::LayoutSize>().SetIgnored(!hasCargo);
  }
};
COMPONENT(MassPricingCargoColumn)

// ---------------------------------------------------------------- The way to the summary

class MassPricingGoToNextStepSelectableIsInteractableFunctionOfPayload : public Component {
  void OnStart() override { EnableButton(false); }

  // Adding, replacing and resetting are handled apart because they need different knowledge. A
  // reset leaves no entries, so the button goes off at once. An added change is enough to switch
  // it on. A replaced entry may have gone back to its old price, so all the entries must be looked
  // at.
  void OnEnabled() override {
    const MassPricingPayload& payload = PricingDataOf(*this).Payload();
    const auto& entries = payload.RoutesPayload();
    entries.ObserveReset() | Subscribe(EnabledLifetime(), [this] { EnableButton(false); });
    // An added entry without a change says nothing about the others, so it leaves the button as it
    // is. Such entries are common: a price field stores 500 over 500 when it is bound to a route
    // with nothing pending.
    entries.ObserveAdd() | Where([](const auto& added) { return added.value.IsChanged(); }) |
        Subscribe(EnabledLifetime(), [this] { EnableButton(true); });
    // A toggle can replace the entries of four seats in one go; the debounce makes HasChanges walk
    // the dictionary once for them all. If 550 goes back to 500, the button stays on only if
    // another entry is still changed.
    entries.ObserveReplace() | Debounce(Frames(1)) |
        Subscribe(EnabledLifetime(), [this, &payload] { EnableButton(payload.HasChanges()); });
  }

  void EnableButton(bool enable) { Object()->Require<Engine::Selectable>().SetInteractable(enable); }
};
COMPONENT(MassPricingGoToNextStepSelectableIsInteractableFunctionOfPayload)

}  // namespace
