#include "game/api/LiveryApp.h"

#include <string>

#include "engine/device/Device.h"
#include "engine/reflect/Json.h"
#include "game/foundation/Engine.h"
#include "game/foundation/settings/ConnectionSettings.h"
#include "game/foundation/text/Secrets.h"
#include "game/world/records/Account.h"

namespace {

constexpr const char* VazirudozDeepLink = "cvVazirudoz://loginInfos";

Engine::Device& TheDevice() { return Game::Current().Platform().device; }
const std::string& Vazirudoz() { return Single<ConnectionSettings>().liveryAppPackage; }

}  // namespace

bool ExternalAppDeepLinkingManager::IsVazirudozInstalled() { return TheDevice().IsAppInstalled(Vazirudoz()); }

void ExternalAppDeepLinkingManager::OpenVazirudoz() {
  if (!IsVazirudozInstalled()) return TheDevice().OpenStorePage(Vazirudoz());
  // Only that app may receive it, and no log: the login is in it.
  const std::string login = CVTools::Base64Encode(Engine::ToJson(*APIJSON::USER::AuthenticatedUser::Instance()));
  if (!TheDevice().OpenInApp(Vazirudoz(), std::string(VazirudozDeepLink) + "=" + login)) {
    LogError("Intent failed: " + Vazirudoz() + " didn't open");
  }
}

void ExternalAppDeepLinkingManager::OpenPlayStorePage() {
  TheDevice().OpenStorePage(Single<ConnectionSettings>().gamePackage);
}
