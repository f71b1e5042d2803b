#pragma once

#include <optional>
#include <string>
#include <string_view>

#include "game/foundation/Engine.h"

namespace Murmurat::JsonHelper {

// None when the key is missing or has no whole number.
inline std::optional<int> TryGetIntValue(const OrderedMap<std::string, std::string>& dictionary, std::string_view key) {
  const std::string* text = dictionary.Find(key);
  return text ? Engine::ParseInt32(*text) : std::nullopt;
}

}  // namespace Murmurat::JsonHelper
