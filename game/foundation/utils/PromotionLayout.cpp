/*
 * Shows or hides a promotion badge and writes its percentage.
 */
#include "game/foundation/utils/PromotionLayout.h"

#include "game/foundation/text/Texts.h"

void PromotionLayout::Init(bool isPromo, int percent, bool isTextLong) const {
  // Leaves the layout as it stands, neither shown nor hidden.
  if (hidePromotion) return;
  layout->SetActive(isPromo);
  const std::string word = isTextLong ? Translation("Popup/AircraftPurchaseConfirmation/Promo") : "";
  percentLabel->SetText(word + WriteNumber(percent) + "%");
}
