/*
 * Asks the device to keep its screen awake when the component starts.
 */
#include "engine/device/Device.h"
#include "game/foundation/Engine.h"

namespace {

class PreventScreenFromSleeping : public Component {
  void OnStart() override { Game::Current().Platform().device.KeepScreenAwake(); }
};
COMPONENT(PreventScreenFromSleeping)

}  // namespace
