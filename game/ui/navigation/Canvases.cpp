/*
 * Searches the object hierarchy for the root canvas and defines the log channels.
 */
#include "game/ui/navigation/Canvases.h"

namespace Virazaz {

Engine::UICanvas* Extensions::Canvases::GetRootCanvas(const Object& sceneObject) {
  Engine::UICanvas* root = nullptr;
  for (const Object* object = &sceneObject; object; object = object->Parent()) {
    // An inactive object is skipped, but the climb goes on, and each canvas found higher up
    // replaces the one before.
    if (!object->ActiveInHierarchy()) continue;
    if (auto* canvas = object->Get<Engine::UICanvas>()) root = canvas;
  }
  return root;
}

const LogBuilder Logging::Logs::ScreenStack{"Virazaz.ScreenStack"};
const LogBuilder Logging::Logs::InputBlocker{"Virazaz.InputBlocker"};
const LogBuilder Logging::Logs::CanvasActivator{"Virazaz.CanvasActivator"};

}  // namespace Virazaz
