/*
 * Opens SetScreenResolution for the component's lifetime and answers it by changing the display's
 * detail.
 */
#include "engine/ui/Display.h"
#include "game/foundation/Engine.h"
#include "game/startup/Doors.h"

namespace {

class ScreenResolutionDoor : public Component {
  void OnCreated() override {
    Doors::SetScreenResolution.Open(Lifetime(), [](int width, int /*height*/, bool /*fullScreen*/) {
      Engine::Display& display = Single<Engine::Display>();
      // Width 960 on a display 1920 wide at detail 1 gives 0.5.
      display.SetDetail(static_cast<float>(width) * display.Detail() / display.Size().x);
    });
  }
};
COMPONENT(ScreenResolutionDoor)

}  // namespace
