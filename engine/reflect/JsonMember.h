#pragma once

#include <optional>
#include <string>
#include <string_view>

namespace Engine {

// One member of an object, of whatever kind, as compact JSON. Nothing when the text is no object or has none such.
std::optional<std::string> JsonMember(std::string_view object, std::string_view key);

}  // namespace Engine
