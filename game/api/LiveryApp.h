#pragma once

#include <string>

// The companion app in which players draw liveries, and the store pages of both apps.
namespace ExternalAppDeepLinkingManager {

bool IsPackageInstalled(const std::string& bundleId);
// Only that app receives the link. When it can't be opened, `storeUrl` is.
void OpenExternalPackageNative(const std::string& bundleId, const std::string& deepLink, const std::string& storeUrl);
inline void OpenExternalApp(const std::string& bundleId, const std::string& deepLink, const std::string& storeUrl) {
  OpenExternalPackageNative(bundleId, deepLink, storeUrl);
}
// A page, a store page, or a link that some app has claimed.
void OpenApp(const std::string& deepLinkToOpen);

bool IsVazirudozInstalled();
// With the player already logged in; its store page when it isn't installed.
void OpenVazirudoz();
void OpenPlayStorePage();  // of the game itself

}  // namespace ExternalAppDeepLinkingManager
