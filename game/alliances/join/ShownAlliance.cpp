/*
 * Registers the asset below and empties it at logout, while its lifetime lasts.
 */
#include "game/alliances/join/ShownAlliance.h"

#include "game/foundation/settings/Connection.h"

ASSET(AlliancesProfileDataScriptables)

void AlliancesProfileDataScriptables::OnEnabled() {
  Connection::OnLogout() | Subscribe(_lifetime, [this] { ClearAlliance(); });
}
