/*
 * Opens other apps, store pages and web pages through the device. OpenApp chooses the way by the
 * form of the link, while OpenExternalPackageNative addresses one app and can fall back to a
 * second link. The livery app is started through the latter with the player's login in the link,
 * or its store page is shown if it isn't installed.
 */
#include "game/api/LiveryApp.h"

#include <string>

#include "engine/device/Device.h"
#include "engine/reflect/Json.h"
#include "game/foundation/Engine.h"
#include "game/foundation/logging/WithoutSecrets.h"
#include "game/foundation/platform/Browser.h"
#include "game/foundation/settings/ConnectionSettings.h"
#include "game/foundation/text/Secrets.h"
#include "game/world/records/Account.h"

namespace {

constexpr const char* VazirudozDeepLink = "cvVazirudoz://loginInfos";
constexpr std::string_view StoreLink = "market://details?id=";
// Given as the store address, it means that there is no fallback.
constexpr const char* NoPage = "about:blank";

Engine::Device& TheDevice() { return Game::Current().Platform().device; }
void OpenStorePage(const std::string& app) {
  TheDevice().OpenStorePage(app, Single<ConnectionSettings>().storePage + app);
}
const std::string& Vazirudoz() { return Single<ConnectionSettings>().liveryAppPackage; }

}  // namespace

bool ExternalAppDeepLinkingManager::IsPackageInstalled(const std::string& bundleId) {
  return TheDevice().IsAppInstalled(bundleId);
}

// The link goes into no log: a login may be in it.
void ExternalAppDeepLinkingManager::OpenExternalPackageNative(const std::string& bundleId, const std::string& deepLink,
                                                              const std::string& storeUrl) {
  LogInformation(Format("OpenExternalPackageNative bundleId: {0}, storeUrl: {1}", bundleId, storeUrl));
  if (TheDevice().OpenInApp(bundleId, deepLink)) return;
  LogError("Intent failed: " + bundleId + " didn't open");
  // Goes through OpenApp, so the fallback may be a web page or a store link.
  if (storeUrl != NoPage) OpenApp(storeUrl);
}

void ExternalAppDeepLinkingManager::OpenApp(const std::string& deepLinkToOpen) {
  LogInformation("OpenApp: " + WithoutSecrets(deepLinkToOpen));
  if (Engine::IsWebAddress(deepLinkToOpen)) return OpenInBrowser(deepLinkToOpen);
  if (deepLinkToOpen.starts_with(StoreLink)) return OpenStorePage(deepLinkToOpen.substr(StoreLink.size()));
  // A link of the livery app names its package, because it may carry a login that no other app
  // should receive. Other links go out with an empty package name.
  TheDevice().OpenInApp(deepLinkToOpen.starts_with(VazirudozDeepLink) ? Vazirudoz() : "", deepLinkToOpen);
}

bool ExternalAppDeepLinkingManager::IsVazirudozInstalled() { return IsPackageInstalled(Vazirudoz()); }

void ExternalAppDeepLinkingManager::OpenVazirudoz() {
  if (!IsVazirudozInstalled()) return OpenStorePage(Vazirudoz());
  // The login is the user record as JSON, in Base64 so that it fits into the link as one piece of
  // text.
  const std::string login = CVTools::Base64Encode(Engine::ToJson(*APIJSON::USER::AuthenticatedUser::Instance()));
  // The app is known to be installed here, so a failed start is only logged and opens no store
  // page.
  OpenExternalPackageNative(Vazirudoz(), std::string(VazirudozDeepLink) + "=" + login, NoPage);
}

void ExternalAppDeepLinkingManager::OpenPlayStorePage() { OpenStorePage(Single<ConnectionSettings>().gamePackage); }
