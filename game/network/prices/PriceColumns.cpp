/*
 * Shows a price with its demand, remaining demand and turnover, in one column for the current
 * price and one where another can be tried. In the second, OnInputChanged reads what is typed and
 * SetPrice limits it and writes it back formatted. The simulated numbers stay at "?" after Init
 * until SetSimulation and SetSimulatedRemainingDemand bring them.
 */
#include "game/network/prices/PriceColumns.h"

#include <algorithm>

#include "game/foundation/text/Colors.h"
#include "game/foundation/text/Culture.h"
#include "game/foundation/text/Numbers.h"
#include "game/foundation/text/WidgetMarkup.h"
#include "game/foundation/text/Wording.h"

COMPONENT(PricesManagementPaxDisplay)
COMPONENT(PricesManagementEditablePaxDisplay)

using FrozenStatus = SubsidiaryDisplay::FrozenStatus;

// ---------------------------------------------------------------- Now

void PricesManagementPaxDisplay::Init(int price, int demand, FrozenStatus hubStatus) {
  // Kept for SetRemainingDemand, which does nothing for a subsidiary, so Init has to be called
  // first.
  _hubStatus = hubStatus;
  _priceLabel->SetText(Wording::Dollars(price));
  _demandLabel->SetText(Wording::Count(demand));
  // Widened before multiplying: a price of 50,000 and a demand of 50,000 make 2.5 billion, more
  // than a 32-bit int holds.
  _turnoverLabel->SetText(Wording::Dollars(std::int64_t{price} * demand));
  _subsidiaryDisplay->Init(hubStatus);
}

void PricesManagementPaxDisplay::SetRemainingDemand(int remainingDemand) {
  if (SubsidiaryDisplay::IsSubsidiary(_hubStatus)) return;
  CVTools::SetNumberTextAndColor(*_remainingDemandLabel, remainingDemand, "", {.withColor = true});
}

// ---------------------------------------------------------------- At another price

namespace {

constexpr const char* NotSimulated = "?";

bool IsPriceDigit(char character) { return character >= '0' && character <= '9'; }

// Digits and the group separators of the player's language. Anything else makes it 0.
int ReadTypedPrice(const std::string& typed) {
  const std::string separator = Culture::OfPlayer().numbers.groupSeparator;
  const std::string digits = ReplaceAll(ReplaceAll(typed, separator, ""), CVTools::GetSeparator(), "");
  // An empty text passes all_of, and value_or then covers whatever doesn't parse. A minus sign
  // isn't a digit, so "-5" gives 0.
  return std::ranges::all_of(digits, IsPriceDigit) ? Engine::ParseInt32(digits).value_or(0) : 0;
}

// The leftmost place that has so many digits behind it.
std::size_t PlaceBeforeLastDigits(const std::string& text, std::ptrdiff_t digits) {
  std::size_t place = text.size();
  for (; place > 0; --place) {
    // In "1,234" with two digits wanted behind, 4 and 3 are counted off and the loop stops at the
    // 2, giving place 3. With three wanted it also steps over the comma and gives place 1.
    if (IsPriceDigit(text[place - 1]) && digits-- == 0) break;
  }
  return place;
}

void SetLabelValueWithColor(Engine::Label& label, int value) {
  label.SetText(Wording::Count(value));
  label.SetColor(value > 0 ? CVColors::PositiveNumberColor : value < 0 ? CVColors::NegativeRedColor : Color::White());
}

}  // namespace

void PricesManagementEditablePaxDisplay::Init(const State& state) {
  // For any other status the price and the labels stay untouched, and only the subsidiary display
  // is updated.
  if (state.hubStatus == FrozenStatus::Normal) {
    SetPrice(state.price);
    _editedPriceInput->SetInteractable(state.active);
    _recommendedPrice = state.recommendedPrice;
    _recommendedPriceLabel->SetText(_recommendedPrice ? Wording::Dollars(*_recommendedPrice) : NotSimulated);
    _recommendedPriceToggler->Enable(state.active && _recommendedPrice);
    for (const Ref<Engine::Label>& label : {_demandLabel, _remainingDemandLabel, _turnoverLabel}) {
      label->SetText(NotSimulated);
      label->SetColor(CVColors::BaseColor);
    }
  }
  _subsidiaryDisplay->Init(state.hubStatus);
}

void PricesManagementEditablePaxDisplay::SetPrice(int price) {
  _price = std::clamp(price, 0, MaximumValue);
  _editedPriceInput->SetText(Wording::Count(_price), false);
}

void PricesManagementEditablePaxDisplay::SetRecommendedPrice(int price) {
  _recommendedPrice = price;
  _recommendedPriceLabel->SetText(Wording::Dollars(price));
  _recommendedPriceToggler->Enable(true);
}

void PricesManagementEditablePaxDisplay::SetSimulation(int demand, int price) {
  _demandLabel->SetText(Wording::Count(demand));
  _turnoverLabel->SetText(Wording::Dollars(std::int64_t{demand} * price));
}

void PricesManagementEditablePaxDisplay::SetSimulatedRemainingDemand(int remainingDemand) {
  SetLabelValueWithColor(*_remainingDemandLabel, remainingDemand);
}

void PricesManagementEditablePaxDisplay::ModifyPrice() {
  if (_recommendedPrice) SetPrice(*_recommendedPrice);
}

// Separators come and go as the player types: the caret keeps its place among the digits.
void PricesManagementEditablePaxDisplay::OnInputChanged() {
  const std::string typed = _editedPriceInput->Text();
  // Counted before SetPrice rewrites the text. A 5 typed into "1,234" after the 2 gives "1,2534"
  // with two digits behind the caret; the field becomes "12,534" and the caret goes to place 4,
  // again right after the 5.
  const auto digitsBehind = std::ranges::count_if(typed.substr(_editedPriceInput->CaretPlace()), IsPriceDigit);
  SetPrice(ReadTypedPrice(typed));
  const std::size_t caret = PlaceBeforeLastDigits(_editedPriceInput->Text(), digitsBehind);
  _editedPriceInput->Select(caret, caret);
}
