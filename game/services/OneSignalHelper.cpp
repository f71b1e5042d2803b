#include "game/services/OneSignalHelper.h"

#include "game/services/providers/PushService.h"

void OneSignalHelper::SendTag(std::string_view key, const Engine::FormatArgument& value) {
  Single<PushService>().tags.Set(std::string(key), value.Text());
}

void OneSignalHelper::DeleteTag(std::string_view key) { Single<PushService>().tags.Remove(key); }
