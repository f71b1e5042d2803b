#pragma once

#include <string>
#include <string_view>

// A number in the player's language, by a pattern that a designer wrote: "0", "0.00", "0.#", "#,0", or a letter with
// its decimals, "F1" and the grouped "N2". Without a pattern, as short as it can be.
std::string WriteByPattern(double value, std::string_view pattern);
