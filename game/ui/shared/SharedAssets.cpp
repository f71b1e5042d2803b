/*
 * Registers the shared assets and defines two components that act once, on creation: one logs the
 * name of an asset, the other puts its own object into a holder asset, where components of other
 * scenes can watch for it.
 */
#include "game/ui/shared/SharedAssets.h"

#include "game/foundation/logging/Logs.h"

ASSET(BooleanVariable)
ASSET(StringVariable)
ASSET(TriggerReactiveVariable)
ASSET(GameModeReactiveVariable)
ASSET(LocalizedStringReactiveVariable)
ASSET(AnimationParametersAssetVariable)
ASSET(ObjectHolderScriptable)

namespace {

// Says when an asset is there because a scene needs it.
class ReferenceInScene : public Component {
  // Any kind of asset will do, since only its name is read.
  Ref<Engine::Asset> _scriptable;
  FIELDS(ReferenceInScene, Component, _scriptable)
  void OnCreated() override { LogInformation(_scriptable->Name() + "  has been loaded!"); }
};
COMPONENT(ReferenceInScene)

class GameObjectHolderAutoSetter : public Component {
  // Must be set, as OnCreated writes to it without asking.
  Ref<ObjectHolderScriptable> _holder;
  FIELDS(GameObjectHolderAutoSetter, Component, _holder)
  void OnCreated() override { _holder->Set(Object()); }
};
COMPONENT(GameObjectHolderAutoSetter)

}  // namespace
