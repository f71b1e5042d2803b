/*
 * On request, drops the singleton at each logout, through a subscription that Drop itself leaves
 * alone.
 */
#include "game/foundation/reactive/ReactiveSingleton.h"

#include "game/foundation/settings/Connection.h"

ReactiveSingleton::ReactiveSingleton(bool autoDropOnLogout) {
  if (autoDropOnLogout) Connection::OnLogout() | Subscribe(_wholeLife, [this] { Drop(); });
}
