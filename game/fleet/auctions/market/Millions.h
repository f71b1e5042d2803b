#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

#include "engine/ui/InputField.h"

// Prices of auctions are typed in whole millions of dollars. The field's layout: "fleet/auctions/millions".
namespace Millions {

inline constexpr std::int64_t One = 1'000'000;

// Digits, with the groups of the player's language or without. None for anything else.
std::optional<std::int64_t> Read(std::string_view text);
// With its groups, and without telling the field's listeners. The caret keeps its distance from the end.
void Write(Engine::InputField& field, std::int64_t millions);
std::string Zeros();  // what stands behind the field: ",000,000"

}  // namespace Millions
