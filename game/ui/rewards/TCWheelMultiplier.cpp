/*
 * Spreads a list of daily multipliers over the slot components below this object, in the order in
 * which GetAllDownward yields them. Each slot writes its own day and value and switches between
 * its active and inactive look. The bonus is kept for MultiplierBonus.
 */
#include "game/ui/rewards/TCWheelMultiplier.h"

#include <cmath>

#include "game/foundation/text/LocalizedString.h"
#include "game/foundation/text/NumberPatterns.h"

COMPONENT(TCWheelMultiplier)
COMPONENT(TCWheelMultiplier::Multiplier)

std::string TCWheelMultiplier::Write(float multiplier) { return WriteByPattern(multiplier, "0.####"); }

void TCWheelMultiplier::SetMultiplier(const std::vector<float>& multipliers, float bonus) {
  constexpr float Tolerance = 0.0001f;
  std::size_t day = 0;
  for (Multiplier* slot : Object()->GetAllDownward<Multiplier>(true)) {
    slot->Object()->SetActive(day < multipliers.size());
    if (day < multipliers.size()) {
      // Floats are matched within 0.0001 rather than exactly, and days with equal multipliers are
      // all marked. Index 0 with 1.5 becomes day 1.
      slot->SetState(std::abs(multipliers[day] - bonus) < Tolerance, static_cast<int>(day), multipliers[day]);
    }
    ++day;
  }
  _multiplierBonus = bonus;
}

void TCWheelMultiplier::Multiplier::SetState(bool isActive, int index, float value) {
  _dayLabel->SetText(ReplaceAll(Translation("Popup/TCWheelPopup/Day"), "#DAY", WriteNumber(index + 1)));
  _multiplierLabel->SetText("x" + Write(value));
  _multiplierLabel->SetColor(isActive ? "ground" : "text");
  _dayLabel->SetColor(isActive ? "ground" : "secondary");
  _active->SetActive(isActive);
  _inactive->SetActive(!isActive);
}
