/*
 * Writes each token to the Adjust log and then hands it to the attribution provider as an event.
 */
#include "game/services/AdjustUtils.h"

#include "game/foundation/logging/Logs.h"
#include "game/services/providers/Attribution.h"

using Adjust::AdjustToken;
using Trackings::Adjust::AdjustTokensScriptable;

ASSET(AdjustToken)
ASSET(AdjustTokensScriptable)

void AdjustUtils::TrackEvent(std::string_view token) {
  Logs::Adjust.Write(token);
  AttributionProvider().TrackEvent(token);
}
