/*
 * Writes an amount of dollars into a label and colours it by its sign, with the colour of zero
 * left to the caller.
 */
#pragma once

#include <cstdint>

#include "engine/ui/Graphic.h"
#include "game/foundation/text/Colors.h"
#include "game/foundation/text/Wording.h"

namespace Finance {

// Green above 0, red below.
inline Color ColorOfAmount(double amount, const Color& ofZero) {
  return amount > 0 ? CVColors::PositiveNumberColor : amount < 0 ? CVColors::NegativeRedColor : ofZero;
}

// The cast to double may round very large amounts but never changes their sign, which is all that
// the colour depends on.
inline void ShowAmount(Engine::Label& label, std::int64_t amount, const Color& colorOfZero) {
  label.SetText(Wording::Dollars(amount));
  label.SetColor(ColorOfAmount(static_cast<double>(amount), colorOfZero));
}

}  // namespace Finance
