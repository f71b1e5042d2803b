/*
 * Shows an amount, coloured by its sign, and fits the row of dots to the room left over.
 */
#include "game/foundation/text/LabelWithDots.h"

#include <cmath>

#include "engine/ui/Rect.h"
#include "game/foundation/settings/API_CV_Info.h"
#include "game/foundation/text/Numbers.h"

using Engine::Rect;

COMPONENT(LabelWithDots)

void LabelWithDots::SetNumberValue(int number) {
  SetValue(CVTools::FormatNumberWithSeparator(number) + " $");
  _value->SetColor(number < 0 ? API_CV_Info::_negativeFigureColor : Color::FromBytes(0x57, 0x5D, 0x68));
  // Measured after the text is set, because its width counts: a value at 300, with widths of 80
  // and 60, leaves 160.
  const float free = Rect::Of(*_value).LocalPosition().x - _parent->PreferredSize().x - _value->PreferredSize().x;
  Rect::Of(*_dots).SetWidth(std::trunc(free));
}
