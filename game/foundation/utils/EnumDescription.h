#pragma once

#include <cstdint>
#include <string>
#include <string_view>

#include "game/foundation/Engine.h"

namespace CVTools {

// What EnumDescription(value) says where there is such a function beside the enumeration, else the value's name.
template <class E>
std::string GetEnumDescription(E value) {
  if constexpr (requires { EnumDescription(value); }) {
    const std::string_view description = EnumDescription(value);
    if (!description.empty()) return std::string(description);
  }
  for (const Engine::EnumName& entry : EnumNames(value)) {
    if (entry.value == static_cast<std::int64_t>(value)) return std::string(entry.name);
  }
  return WriteNumber(static_cast<std::int64_t>(value));
}

}  // namespace CVTools
