/*
 * Lets a field take dollars in whole millions, with grey zeros standing for the rest, and reads
 * the number back whatever separators are in it.
 */
#include "game/alliances/money/Millions.h"

#include "engine/base/Numbers.h"
#include "game/foundation/text/Numbers.h"
#include "game/ui/dialogs/Popup.h"

void MillionsInputField::OnCreated() {
  BaseInputField::OnCreated();
  // With a comma as separator this is ",000,000", so a typed 25 looks like 25,000,000.
  _suffixGreyPlaceholder->SetText(Format("{0}000{0}000", CVTools::GetSeparator()));
}

void MillionsInputField::Correct(const std::string& text) const {
  // Text that is already right is left alone, and the caret with it.
  if (InputField().Text() == text) return;
  InputField().SetText(text, false);
  InputField().Select(text.size(), text.size());
}

std::optional<int> MillionsInputField::ReadMillions(const std::string& text) {
  std::string digits = text;
  // Grouped text can be read back this way: "1,250" becomes "1250".
  std::erase_if(digits, [](char letter) { return letter < '0' || letter > '9'; });
  return Engine::ParseInt32(digits);
}

void ShowMissingDollars(std::int64_t missing) { Popup::CreateMissingResource(missing, CurrencyType::Dollars).Show(); }
