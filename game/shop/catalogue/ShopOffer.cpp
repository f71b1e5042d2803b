/*
 * Behaviour of the catalogue's offers and categories that needs more than their own data.
 * Selecting and confirming are passed on to the shared ShopDataContainer, so the state lives there
 * and not in the offer. The stored origin of a shop visit is also set and cleared here.
 */
#include "game/shop/catalogue/ShopOffer.h"

#include "game/foundation/logging/Logs.h"
#include "game/shop/catalogue/ShopDataContainer.h"
#include "game/shop/catalogue/ShopOriginTracker.h"
#include "game/ui/inputs/Tooltips.h"

using Tooltips::TooltipsModelsScriptable;

AircraftFigures::AircraftFigures(const APIJSON::DUV_MODEL::Model& model)
    : Category(model.Category()),
      RangeKm(model.r),
      WearRate(model.ws),
      TotalSeats(model.snb),
      Payload(static_cast<float>(model.p)),
      Speed(model.sp) {}

const Object& OfferContent::TooltipSceneObjectModel() const {
  const auto& templates = TooltipsModelsScriptable::Instance();
  return IsBonusContent ? templates.Bonus() : templates.Generic();
}

const Object& AircraftOfferContent::TooltipSceneObjectModel() const {
  return TooltipsModelsScriptable::Instance().Aircraft();
}

// The category must already be owned by a shared pointer, or shared_from_this throws.
void ShopCategory::SelectManually() { Single<ShopDataContainer>().SelectCategory(shared_from_this(), true); }

bool IShopOffer::PurchaseNeedsConfirmation() const {
  return Converters::CurrencyConverter::NeedPurchaseConfirmation(Price);
}
bool IShopOffer::IsInConfirmation() const { return Single<ShopDataContainer>().IsInConfirmation(*this); }
void IShopOffer::AskToConfirm() { Single<ShopDataContainer>().SetConfirmation(Ptr<IShopOffer>(shared_from_this())); }
void IShopOffer::CancelConfirmation() { Single<ShopDataContainer>().SetConfirmation(nullptr); }

// The server's 0 means no limit: 3 gives a limited offer with three left, 0 an unlimited one.
void ILimitedOffer::SetRemaining(int remaining) {
  Remaining.SetValue(remaining);
  IsUnlimited = remaining == 0;
}

void ILimitedOffer::DecreaseRemainingOnPurchase() {
  // Writes the property directly, because going through SetRemaining would turn the last
  // purchase's 0 into "unlimited".
  if (!IsUnlimited) Remaining.SetValue(Remaining.Value() - 1);
}

void ShopOriginTracker::SetOrigin(const std::string& origin) {
  _origin = origin;
  Logs::Shop.Write("Set shop origin " + origin);
}

void ShopOriginTracker::ClearOrigin() {
  Logs::Shop.Write("Clear shop origin");
  _origin.clear();
}
