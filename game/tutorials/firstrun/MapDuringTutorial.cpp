// While a new player learns, the flat map shows the whole world and keeps still.
#include "engine/ui/DragView.h"
#include "game/foundation/settings/Connection.h"
#include "game/map/flat/PlanisphereAutoFocuser.h"
#include "game/tutorials/firstrun/TutoManager.h"
#include "game/ui/shared/SharedAssets.h"

namespace {

class TutoInitPlanisphereZoomer : public Component {
 public:
  FIELDS(TutoInitPlanisphereZoomer, Component, _animationParameter, _autoFocuser)

 protected:
  void OnStart() override {
    const TutoManager* tutorial = TutoManager::Instance();
    if (!tutorial) return;  // a map on its own
    tutorial->OnTutorialStarted() | Subscribe(Lifetime(), [this] {
      // Read when the tutorial starts, not when the map does. The same animation serves both
      // parameters of the zoom.
      const AnimationParameters& animation = _animationParameter->Value();
      _autoFocuser->ZoomOutOnWorld(animation, animation);
    });
  }

 private:
  Ref<AnimationParametersAssetVariable> _animationParameter;
  Ref<PlanisphereAutoFocuser> _autoFocuser;
};
COMPONENT(TutoInitPlanisphereZoomer)

class TutoMapScrollDisabler : public Component {
 public:
  FIELDS(TutoMapScrollDisabler, Component)

 protected:
  void OnStart() override {
    const TutoManager* tutorial = TutoManager::Instance();
    // Without a manager there is nothing to follow, and dragging stays as it is.
    if (!tutorial) return;
    tutorial->OnTutorialStarted() |
        Subscribe(Lifetime(), [this] { Object()->Require<Engine::DragView>().Hold(_tutorial); });
    // A logout counts as an end too, so a tutorial broken off halfway doesn't leave the map held.
    Merge(tutorial->OnTutorialFinished(), Connection::OnLogout()) |
        Subscribe(Lifetime(), [this] { _tutorial.Clear(); });
  }

 private:
  // How long the drag is held. It is apart from the component's own lifetime, so that the map can
  // be released while the component lives on.
  Engine::Lifetime _tutorial;
};
COMPONENT(TutoMapScrollDisabler)

}  // namespace
