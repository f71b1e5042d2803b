/*
 * Keeps a slider's value as a 64-bit whole number and treats the float position as a mere picture
 * of it. A drag turns position into amount in OnMoved, a button steps the amount in MoveBy, and
 * both end in SetAmount, which clamps it and moves the handle. The rest reads and writes such
 * numbers in text fields.
 */
#include "game/ui/controls/AmountSlider.h"

#include <algorithm>
#include <cmath>

#include "game/foundation/text/Culture.h"
#include "game/foundation/text/Numbers.h"

COMPONENT(AmountSlider)

void AmountSlider::OnCreated() {
  BetterUISlider::OnCreated();
  Changed().Add(Lifetime(), [this] { OnMoved(); });
}

void AmountSlider::SetBounds(std::int64_t minimum, std::int64_t maximum) {
  // SetBounds(5, 3) makes both bounds 3, as std::clamp needs a low bound that isn't above the high
  // one.
  _lowest = std::min(minimum, maximum);
  _highest = maximum;
  SetAmount(_lowest);
}

void AmountSlider::SetAmount(std::int64_t amount) {
  _amount = Clamp(amount);
  const auto range = static_cast<double>(_highest - _lowest);
  Set(range > 0 ? static_cast<float>(static_cast<double>(_amount - _lowest) / range) : 0, false);

  // Its buttons look at it again.
  const bool wasPlacing = std::exchange(_isPlacing, true);
  // OnMoved hears this as well; without the flag it would work the amount out again from the
  // rounded float.
  Changed()(Value());
  _isPlacing = wasPlacing;
}

void AmountSlider::OnMoved() {
  if (_isPlacing) return;
  const std::int64_t range = _highest - _lowest;
  const double way = static_cast<double>(PercentageValue()) * static_cast<double>(range);
  // With a range of 10 and a position of 0.75 the way is 7.5: Down gives 7, ToEven gives 8.
  const auto whole = static_cast<std::int64_t>(_rounding == Rounding::Down ? way : std::nearbyint(way));
  // At the right end the range is added as it is, since a double can't hold every whole number
  // above 2^53.
  SetAmount(_lowest + (PercentageValue() < 1 ? whole : range));
  _amountChanged(std::int64_t{_amount});
}

void AmountSlider::MoveBy(float share, bool up) {
  // A range of 1000, a share of 0.25 and a step of 100 give 250 / 100 = 2 steps, so 200. A smaller
  // share still moves one step.
  const auto steps = static_cast<std::int64_t>(share * static_cast<double>(_highest - _lowest)) / _step;
  SetAmount(_amount + std::max<std::int64_t>(steps, 1) * (up ? _step : -_step));
  _amountChanged(std::int64_t{_amount});
}

// ---------------------------------------------------------------- Fields

std::optional<std::int64_t> AmountField::ReadSigned(std::string_view text) {
  // Keyboards have no narrow blank: a plain one does as well.
  const std::string& separator = Culture::OfPlayer().numbers.groupSeparator;
  return Engine::ParseInt64(ReplaceAll(ReplaceAll(text, separator, ""), " ", ""));
}

std::optional<std::int64_t> AmountField::Read(std::string_view text) {
  return text.find_first_of("+-") == std::string_view::npos ? ReadSigned(text) : std::nullopt;
}

void AmountField::Write(Engine::InputField& field, std::int64_t amount) {
  const auto isDigit = [](char character) { return character >= '0' && character <= '9'; };
  // Counted before the text is replaced, and in digits only, because separators come and go.
  auto digitsBehind = std::ranges::count_if(std::string_view(field.Text()).substr(field.CaretPlace()), isDigit);
  const std::string text = WriteGrouped(amount, Culture::OfPlayer().numbers);
  if (text == field.Text()) return;
  field.SetText(text, false);
  if (!field.Focused()) return;

  std::size_t caret = field.Text().size();
  // "1234" with the caret after the 2 has two digits behind it; in "1,234" the loop passes 4 and 3
  // and stops after the 2 again. Separators directly before the caret are passed too.
  while (caret > 0 && (digitsBehind > 0 || !isDigit(field.Text()[caret - 1]))) {
    digitsBehind -= isDigit(field.Text()[--caret]);
  }
  field.Select(caret, caret);
}
