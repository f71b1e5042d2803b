#include "engine/ui/Display.h"
#include "game/foundation/Engine.h"

namespace {

// A hint that goes away with the next touch or key.
class GameObjectDestroyItselfOnAnyKey : public Component {
 public:
  FIELDS(GameObjectDestroyItselfOnAnyKey, Component)

 private:
  void OnUpdate() override {
    const Engine::Input& input = Single<Engine::Display>().Input();
    if (!input.Touches().empty() || !input.Keys().empty()) Object()->Destroy();
  }
};
COMPONENT(GameObjectDestroyItselfOnAnyKey)

}  // namespace
