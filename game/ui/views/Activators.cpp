/*
 * Switches objects on and off by a condition. The views follow an entry of their model, while the
 * last three components ask the game's state once, in OnCreated, and don't follow later changes.
 */
#include "game/ui/views/Activators.h"

#include "game/ui/views/Appliers.h"
#include "game/world/AirlineInfo.h"
#include "game/world/LoadingContainer.h"

COMPONENT(GameObjectActivatorFunctionOfRight)

// Objects that are there under a condition. Those of a portrait's stars and wings stand with the portraits.
namespace {

// Each line makes a component of its own out of Activator by giving it the name of an entry. This
// one alone also passes a bound, in place of Activator's default FromCreation.
VIEW("GameObjectActivatorFunctionOfAuditDone", Activator, "IsAuditDone", View::Bound::FromStart)
VIEW("GameObjectActivatorFunctionOfClassic", Activator, "IsClassic")
VIEW("GameObjectActivatorFunctionOfIsFullCargo", Activator, "IsFullCargo")
VIEW("GameObjectActivatorFunctionOfPromotion", Activator, "IsThereAPromotion")
VIEW("GameObjectActivatorFunctionOfUnlocked", Activator, "IsUnlocked")

class GameObjectActivatorFunctionOfIndexParity : public ViewOf<int> {
 public:
  GameObjectActivatorFunctionOfIndexParity() : ViewOf("Index", Bound::FromCreation) {}
  FIELDS(GameObjectActivatorFunctionOfIndexParity, View, _activeIfOdd)

 private:
  // Index 3 leaves 1, so its object is active only with _activeIfOdd; index 4 leaves 0 and is
  // active only without it. Indices are expected from 0 up: a negative odd one leaves -1, which
  // matches neither.
  void Show(const int& index) override { Object()->SetActive(index % 2 == (_activeIfOdd ? 1 : 0)); }
  bool _activeIfOdd = false;
};
COMPONENT(GameObjectActivatorFunctionOfIndexParity)

// These ask once, when they are made.
class GameObjectActivatorFunctionOfAlliancesEnabled : public Component {
  void OnCreated() override { Object()->SetActive(Single<LoadingContainer>().IsAllianceEnabled()); }
};
COMPONENT(GameObjectActivatorFunctionOfAlliancesEnabled)

class GameObjectActivatorFunctionOfCargoResearch : public Component {
  void OnCreated() override { Object()->SetActive(Single<AirlineInfo>().HasCargo()); }
};
COMPONENT(GameObjectActivatorFunctionOfCargoResearch)

class GameObjectDesactivatorFunctionOfCargoResearch : public Component {
  // The mirror of the component above: for the same answer of HasCargo one of the two shows its
  // object and the other hides it.
  void OnCreated() override { Object()->SetActive(!Single<AirlineInfo>().HasCargo()); }
};
COMPONENT(GameObjectDesactivatorFunctionOfCargoResearch)

}  // namespace
