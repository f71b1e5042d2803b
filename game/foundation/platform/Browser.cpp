/*
 * Hands an address to the device after WithoutSecretFields has dropped the secret query fields.
 */
#include "game/foundation/platform/Browser.h"

#include "engine/device/Device.h"
#include "game/foundation/Engine.h"
#include "game/foundation/logging/WithoutSecrets.h"

void OpenInBrowser(std::string_view address) {
  Game::Current().Platform().device.OpenAddress(WithoutSecretFields(address));
}
