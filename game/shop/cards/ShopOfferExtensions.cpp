/*
 * Decides what the buttons of an offer's card do and what the card says: its price, stickers,
 * animations and sizes. PurchaseAction asks for confirmation where needed and then hands the offer
 * to the purchase that fits its legacy type. Promotions and states are found by casting the offer
 * to the interface that carries them, so the helpers take offers of different kinds. ToViewModel
 * keeps a card that can't be built from spoiling the rest.
 */
#include "game/shop/cards/ShopOfferExtensions.h"

#include <algorithm>

#include "game/foundation/logging/Logs.h"
#include "game/foundation/settings/API_CV_Info.h"
#include "game/foundation/text/Colors.h"
#include "game/services/Records.h"
#include "game/shop/cards/ShopOfferViews.h"
#include "game/shop/catalogue/ApiConstants.h"
#include "game/shop/catalogue/ShopConstants.h"
#include "game/shop/catalogue/ShopDataContainer.h"
#include "game/shop/purchase/ShopManager.h"
#include "game/ui/recycler/ListItems.h"

namespace Api = Shop::Constants::ApiConstants;
using ViewModels::StickerSize;
using ViewModels::StickerViewModel;
using Vudide::LocalizedString;

// ---------------------------------------------------------------- What its buttons do

void IShopOffer::PurchaseAction() {
  // One purchase at a time: while one runs, a tap is dropped before it is reported as a click or
  // opens a question.
  ShopOffersPurchase& purchase = Single<ShopManager>().OffersPurchase();
  if (purchase.IsRunning()) return;
  if (ShopOfferExtensions::GetPurchasePrice(*this).Is<Models::RealMoney>()) return;  // no store sells it here
  // The purchase gets shared ownership of the offer, so the offer must already be held by a shared
  // pointer when this is called.
  const Ptr<IShopOffer> offer = shared_from_this();
  const bool asksFirst = PurchaseNeedsConfirmation();
  // A click is reported once per purchase. If a question is needed, the first tap reports and
  // asks, and the second, now in confirmation, only buys; without a question a single tap does
  // both.
  if (!asksFirst || !IsInConfirmation()) Single<ShopDataContainer>().NotifyOfferClicked(offer);
  if (asksFirst && !IsInConfirmation()) return AskToConfirm();

  if (LegacyOfferType == Api::LegacyOfferTypes::Shop) {
    purchase.PurchaseSwap(offer);
  } else if (LegacyOfferType == Api::LegacyOfferTypes::Workshop) {
    purchase.PurchaseWorkshop(offer, false);
  } else if (LegacyOfferType == Api::LegacyOfferTypes::WorkshopSpecialNewAirline) {
    purchase.PurchaseWorkshop(offer, true);
  } else {
    // Any other legacy type ends here: its click has been reported, but nothing is bought.
    LogError("Not Implemented purchase action.");
  }
}

// The card is still closing its question then, and may be gone before that ends.
void IShopOffer::CancelAction(float animationDelay) {
  if (!IsInConfirmation()) return;
  const Ptr<IShopOffer> offer = shared_from_this();
  // The captured pointer keeps the offer alive until the timer fires, whatever has become of the
  // card.
  Timer(Seconds(animationDelay)) | Subscribe([offer] { offer->CancelConfirmation(); });
}

namespace ShopOfferExtensions {
namespace {

// Null both for an offer that can't have a promotion and for one that has none now. The pointer
// leads into the offer, so it must not outlive it.
const ShopOfferPromo* PromoOf(const IShopOffer& offer) {
  const auto* promoted = dynamic_cast<const ICanHaveShopPromo*>(&offer);
  return promoted && promoted->Promo ? &*promoted->Promo : nullptr;
}
template <class Kind>
bool Is(const IShopOffer& offer) {
  // True for derived kinds as well, which is why the order of such tests matters.
  return dynamic_cast<const Kind*>(&offer) != nullptr;
}

// ---------------------------------------------------------------- Stickers

bool IsPromoState(const ShopOfferState& state) {
  return state.Type == Api::OfferStateTypes::PromoContent || state.Type == Api::OfferStateTypes::PromoPrice;
}

StickerSize GetStickerSize(std::string_view stateType) {
  // Only promotional content gets the rectangle; a promotional price and every other state get the
  // disc.
  return stateType == Api::OfferStateTypes::PromoContent ? StickerSize::Rectangular : StickerSize::Circular;
}

AnyModel ToStickerView(const ShopOfferState& state) {
  return AnyModel::Of(StickerViewModel{
      .StickerPath = state.ImagePath,
      .StickerSize = GetStickerSize(state.Type),
      .StickerText = LocalizedString::FromText(state.Value),
  });
}

LocalizedString GetPromoStickerText(const ShopOfferPromo& promo, const IShopOffer& offer) {
  // A lower price shows as a discount, so 30 gives "-30%". More for the same price shows as
  // "150%", but for aircraft and swaps as a multiple: 200 gives "x2".
  if (!promo.IsBasedOnValue) return LocalizedString::FromText(Format("-{0}%", promo.Value));
  if (!Is<IAircraftOffer>(offer) && !Is<SwapShopOffer>(offer))
    return LocalizedString::FromText(Format("{0}%", promo.Value));
  // Halves go to the even number, so 150 and 250 both give "x2" and 350 gives "x4".
  return LocalizedString::FromText(Format("x{0}", Engine::ToInt32(Engine::RoundHalfToEven(promo.Value / 100.0))));
}

LocalizedString GetPromoStickerSubtitleText(const IShopOffer& offer) {
  // A swap's multiple stands alone, without words below it.
  if (Is<SwapShopOffer>(offer)) return {};
  return LocalizedString::FromKey(Is<IAircraftOffer>(offer) ? "PromotionalSticker/Aircraft"
                                                            : "PromotionalSticker/Value");
}

// More for the same price stands on a ribbon, a lower price on a disc.
AnyModel ToStickerView(const ShopOfferPromo& promo, const IShopOffer& offer) {
  StickerViewModel sticker{
      .StickerPath = promo.ImagePath,
      .StickerSize = promo.IsBasedOnValue ? StickerSize::Rectangular : StickerSize::Circular,
      .StickerText = GetPromoStickerText(promo, offer),
  };
  if (promo.IsBasedOnValue) sticker.StickerSubtitleText = GetPromoStickerSubtitleText(offer);
  return AnyModel::Of(sticker);
}

// ---------------------------------------------------------------- For the log

std::string_view KindOf(const IShopOffer& offer) {
  // The first match wins, so a kind that derives from another in this list has to stand above it
  // to get its own name.
  if (Is<SpecialShopOffer>(offer)) return "specialShopOffer";
  if (Is<SwapShopOffer>(offer)) return "swapShopOffer";
  if (Is<PackShopOffer>(offer)) return "packShopOffer";
  if (Is<IGiftOffer>(offer)) return "giftShopOffer";
  if (Is<WorkshopShopOffer>(offer)) return "workshopShopOffer";
  if (Is<AircraftShopOffer>(offer)) return "aircraftShopOffer";
  if (Is<SingleContentShopOffer>(offer)) return "singleContentShopOffer";
  return "Unknown default";
}

const char* TrueOrFalse(bool value) { return value ? "True" : "False"; }

}  // namespace

// Runs when a card has already failed, so it describes an offer that may be incomplete: a missing
// title, content or price is written down instead of being relied on.
std::string GetViewModelBindExceptionMessage(const IShopOffer& shopOffer, const std::exception_ptr& exception) {
  std::string text = Format("Is magnate {0} / ", TrueOrFalse(API_CV_Info::IsSpeed()));
  text += Format("Offer Title {0} /", shopOffer.Title ? shopOffer.Title.ToString() : "");
  text += Format("Offer Id {0} /Offer API Id {1} /", shopOffer.Id, shopOffer.ApiId());
  text += Format("Offer Legacy Type {0} /Type : {1} /", shopOffer.LegacyOfferType, KindOf(shopOffer));
  if (const auto* several = dynamic_cast<const IOfferContents*>(&shopOffer)) {
    text += Format("Offer Content is null or empty: {0} /", TrueOrFalse(several->Contents.empty()));
  }
  if (const auto* single = dynamic_cast<const IUniqueContentOffer*>(&shopOffer)) {
    text += Format("Offer unique content is null: {0} /", TrueOrFalse(!single->Content));
  }
  if (!shopOffer.Price) text += "Price is null: true /";
  return text + "\nException details:\n" + Engine::Describe(exception);
}

AnyModel ToViewModel(const Ptr<IShopOffer>& shopOffer, bool firstItemOfSubCategory) {
  try {
    // A card that comes back empty falls through to the empty view without a log entry; only an
    // exception is reported.
    if (const AnyModel card = BindCard(shopOffer, firstItemOfSubCategory)) return card;
  } catch (...) {
    // Dereferences the offer, so the caller must not pass null.
    const std::string message = GetViewModelBindExceptionMessage(*shopOffer, std::current_exception());
    Single<CrashReporter>().LogException(message);
    Logs::Error.Error().Write(message);
  }
  return AnyModel::Of(EmptyShopOfferViewModel());
}

// ---------------------------------------------------------------- Prices

bool HasPromo(const IShopOffer& shopOffer) {
  const ShopOfferPromo* promo = PromoOf(shopOffer);
  // A promotion with the value 0 doesn't count here, so it brings neither a sticker of its own nor
  // the price animation.
  return promo && promo->Value != 0;
}

bool HasPromoBasedOnPrice(const IShopOffer& shopOffer) {
  const ShopOfferPromo* promo = PromoOf(shopOffer);
  // Unlike HasPromo, this doesn't look at the value: a price promotion of 0 still counts.
  return promo && !promo->IsBasedOnValue;
}

Models::Currency GetPurchasePrice(const IShopOffer& shopOffer) {
  const ShopOfferPromo* promo = PromoOf(shopOffer);
  // The final price holds whenever a promotion is set, even one whose value is 0. PurchaseAction
  // tests this price too, not the one before the promotion.
  return promo ? promo->FinalPrice : shopOffer.Price;
}

// Only the platform's store knows what costs real money, and there is none here.
LocalizedString GetPriceText(const Models::Currency& price) {
  if (price.Is<Models::RealMoney>()) return LocalizedString::FromKey("BaseTranslation/Unavailable");
  return Converters::CurrencyConverter::ToStandardView(price);
}

// ---------------------------------------------------------------- Looks and words

std::string GetPriceAnimationTrigger(const IShopOffer& shopOffer) {
  return HasPromo(shopOffer) ? Shop::Constants::Animations::PricePromo : Shop::Constants::Animations::PriceIdle;
}

std::string GetCategoryAnimationTrigger(const Ptr<ShopCategory>& category) {
  return category == Single<ShopDataContainer>().SelectedCategory().Value()
             ? Shop::Constants::Animations::CategoryPressed
             : Shop::Constants::Animations::CategoryIdle;
}

LocalizedString GetSwapSubtitle(const SwapShopOffer& shopOffer) {
  const LocalizedString currency = Converters::CurrencyConverter::GetCurrencySmallString(shopOffer.Price);
  return LocalizedString::FromKey("Shop/Swap/Subtitle")
      .Replace("#VALUE", DizaduzExtensions::WithSize(currency.ToString(), 50));
}

std::pair<int, int> GetContentSize(const std::string& contentSize) {
  if (contentSize == Api::ContentSizes::TwoByTwo) return {2, 2};
  if (contentSize == Api::ContentSizes::ThreeByOne) return {3, 1};
  // An unknown or empty size takes a single cell, so a card can still be laid out.
  return {1, 1};
}

CurrencyType GetCurrencyType(const OfferContent& content) {
  const std::string& type = content.EffectType;
  if (type == Api::EffectTypes::TravelCardBonus) return CurrencyType::TravelCards;
  if (type == Api::EffectTypes::ZURedodBonus) return CurrencyType::ZURedod;
  if (type == Api::EffectTypes::TicketBonus) return CurrencyType::Tickets;
  if (type == Api::EffectTypes::ResearchDollarBonus) return CurrencyType::ResearchDollars;
  if (type == Api::EffectTypes::DollarBonus) return CurrencyType::Dollars;
  // Content that is no currency, or has an unknown effect, gives None, so callers must be ready
  // for it.
  return CurrencyType::None;
}

AnyModel ExtractStickerView(const IShopOffer& shopOffer) {
  // Lives as long as the program, so the reference below can bind to it without copying when the
  // offer has no states.
  static const std::vector<ShopOfferState> None;
  const auto* stated = dynamic_cast<const ICanHaveShopOfferStates*>(&shopOffer);
  const std::vector<ShopOfferState>& states = stated ? stated->States : None;
  // The promotion makes its own sticker only if no state already speaks of one. It then goes
  // before the states, whatever their priority.
  if (HasPromo(shopOffer) && std::ranges::none_of(states, &IsPromoState)) {
    return ToStickerView(*PromoOf(shopOffer), shopOffer);
  }
  // Has to come before max_element, which returns the end of an empty range, and that must not be
  // dereferenced.
  if (states.empty()) return {};
  // The highest priority wins, and among equals the earlier one: of 1, 5, 5 the second state is
  // shown.
  return ToStickerView(*std::ranges::max_element(states, {}, &ShopOfferState::Priority));
}

}  // namespace ShopOfferExtensions
