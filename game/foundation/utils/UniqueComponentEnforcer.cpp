#include <typeindex>
#include <unordered_map>

#include "game/foundation/Engine.h"

namespace {

// Keeps a component the only one of its class: the object of a second one goes as soon as it comes.
class UniqueComponentEnforcer : public Component {
  struct ActiveInstances {
    std::unordered_map<std::type_index, Ref<Component>> all;
  };

  void OnCreated() override {
    Ref<Component>& active = Single<ActiveInstances>().all[*_behaviour->Class().id];
    if (active) {
      Object()->Destroy();
    } else {
      active = _behaviour;
    }
  }

  Ref<Component> _behaviour;
  FIELDS(UniqueComponentEnforcer, Component, _behaviour)
};
COMPONENT(UniqueComponentEnforcer)

}  // namespace
