/*
 * Passes the player's tags on to the push provider, after turning each value into text.
 */
#include "game/services/OneSignalHelper.h"

#include "game/services/providers/PushService.h"

void OneSignalHelper::SendTag(std::string_view key, const Engine::FormatArgument& value) {
  PushProvider().SendTag(key, value.Text());
}

void OneSignalHelper::DeleteTag(std::string_view key) { PushProvider().DeleteTag(key); }
