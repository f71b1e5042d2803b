/*
 * Registers the icon types and lets only the first icon container in a scene stay.
 */
#include "game/notifications/NotificationIcons.h"

ASSET(MobileNotificationIconIdentifierData)
ASSET(MobileAppIconData)
COMPONENT(CVMobileNotificationIconIdentifierContainer)

void CVMobileNotificationIconIdentifierContainer::OnCreated() {
  if (!SceneSingle<CVMobileNotificationIconIdentifierContainer>::Register(this, Wins::First)) Destroy();
}
