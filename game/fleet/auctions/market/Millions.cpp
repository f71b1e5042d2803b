/*
 * Converts between a number of millions and the grouped text in an input field, keeping the caret
 * where the player is typing.
 */
#include "game/fleet/auctions/market/Millions.h"

#include <algorithm>

#include "game/foundation/text/Culture.h"
#include "game/foundation/text/Numbers.h"

std::optional<std::int64_t> Millions::Read(std::string_view text) {
  // "1,250" becomes "1250" and is read as 1250. A sign or a decimal point that isn't a separator
  // gives none.
  const std::string digits =
      ReplaceAll(ReplaceAll(text, Culture::OfPlayer().numbers.groupSeparator, ""), CVTools::GetSeparator(), "");
  if (digits.find_first_not_of("0123456789") != std::string::npos) return std::nullopt;
  return Engine::ParseInt64(digits);
}

void Millions::Write(Engine::InputField& field, std::int64_t millions) {
  const std::string text = WriteGrouped(millions, {.groupSeparator = std::string(CVTools::GetSeparator())});
  // Unchanged text is left alone, so the caret and any selection stay.
  if (text == field.Text()) return;
  // With "1250" and the caret at 2, two characters lie behind it; "1,250" has 5, so the caret goes
  // to 3. The min keeps the unsigned subtraction from wrapping when the new text is shorter than
  // that distance.
  const std::size_t caret = text.size() - std::min(field.Text().size() - field.CaretPlace(), text.size());
  field.SetText(text, false);
  field.Select(caret, caret);
}

std::string Millions::Zeros() { return Format("{0}000{0}000", CVTools::GetSeparator()); }
