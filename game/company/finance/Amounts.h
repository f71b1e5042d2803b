#pragma once

#include <string>

#include "engine/ui/Graphic.h"
#include "game/foundation/text/Colors.h"
#include "game/foundation/text/Numbers.h"

namespace Finance {

// In full: the books never shorten an amount.
inline std::string InDollars(double amount) { return CVTools::AddCurrencyAndFormat(amount, ":dollars:"); }

// Green above 0, red below.
inline Color ColorOfAmount(double amount, const Color& ofZero) {
  return amount > 0 ? CVColors::PositiveNumberColor : amount < 0 ? CVColors::NegativeRedColor : ofZero;
}

inline void ShowAmount(Engine::Label& label, double amount, const Color& colorOfZero) {
  label.SetText(InDollars(amount));
  label.SetColor(ColorOfAmount(amount, colorOfZero));
}

}  // namespace Finance
