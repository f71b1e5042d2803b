#pragma once

// The companion app in which players draw liveries, and the store pages of both apps.
namespace ExternalAppDeepLinkingManager {

bool IsVazirudozInstalled();
// With the player already logged in; its store page when it isn't installed.
void OpenVazirudoz();
void OpenPlayStorePage();  // of the game itself

}  // namespace ExternalAppDeepLinkingManager
