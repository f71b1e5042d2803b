/*
 * Turns an offer of the catalogue into the model of the card that shows it, and a category into
 * the model of its tab. BindCard asks for the concrete kind of the offer and makes the matching
 * card, which takes its values in its constructor, so a later change of the offer shows only on a
 * card made anew. The cards are built in layers: what all have, what an open offer adds, then
 * prices and promotions, then what may run out. The outermost layer may overwrite what the layers
 * below it have set, so the order of construction matters. Buttons name a method of the offer to
 * call.
 */
#include "game/shop/cards/ShopOfferViews.h"

#include "game/shop/cards/AircraftFacts.h"
#include "game/shop/cards/OfferContentViews.h"
#include "game/shop/cards/ShopOfferExtensions.h"
#include "game/shop/catalogue/ApiConstants.h"
#include "game/shop/catalogue/ShopConstants.h"
#include "game/shop/catalogue/ShopDataContainer.h"

using Shop::Constants::ShopOfferViewTypes;
using Vudide::LocalizedString;
namespace Colors = Shop::Constants::Colors;
namespace Sprites = Shop::Constants::Sprites;

namespace {

// ---------------------------------------------------------------- What many cards have

struct OfferCard {
  // Copies what it needs and keeps no reference to the offer, which is why a card without buttons
  // can be built from a plain reference.
  OfferCard(ShopOfferViewTypes viewType, const IShopOffer& offer, bool isFirstElement)
      : ViewType(static_cast<std::uint32_t>(viewType)),
        StableId(WriteNumber(offer.Id)),
        Title(offer.Title),
        BackgroundImagePath(offer.BackgroundImagePath),
        ImagePath(offer.ImagePath),
        DisplaySubCategory(offer.ShopSubCategory && offer.ShopSubCategory->IsVisible) {
    // DisplaySubCategory is set on each card of a visible sub-category, the title on the first one
    // alone. A hidden sub-category still gives its title here, so the title by itself doesn't mean
    // that a header is to be shown.
    if (isFirstElement && offer.ShopSubCategory) SubCategoryTitle = offer.ShopSubCategory->Title;
  }

  std::uint32_t ViewType;
  // Written from the offer's id, so a card made again for the same offer has the same StableId as
  // the one it replaces.
  std::string StableId;
  LocalizedString Title;
  std::string BackgroundImagePath;
  std::string ImagePath;
  bool DisplaySubCategory;
  LocalizedString SubCategoryTitle;  // of the first card below the header

  FIELDS(OfferCard, void, ViewType, StableId, Title, BackgroundImagePath, ImagePath, DisplaySubCategory,
         SubCategoryTitle)
};

// Of a gift that was taken: nothing happens there any more.
struct CollectedCard : OfferCard {
  using OfferCard::OfferCard;
  LocalizedString PriceText() const { return LocalizedString::FromKey("BaseTranslation/Collected"); }
  ENTRIES(CollectedCard, void, PriceText)
};

// Two cards of one offer have equal buttons.
struct OfferBehind {
  Ptr<IShopOffer> offer;
  bool operator==(const OfferBehind&) const = default;
};

struct OpenCard : OfferCard {
  // The offer must not be null, as it is dereferenced for the base. PriceText is the price to be
  // paid now, with a promotion already counted in. Without an end date CountdownEndDate is a
  // default DateTime, which means nothing unless DisplayCountdown is true.
  OpenCard(ShopOfferViewTypes viewType, const Ptr<IShopOffer>& offer, bool isFirstElement)
      : OfferCard(viewType, *offer, isFirstElement),
        PriceText(ShopOfferExtensions::GetPriceText(ShopOfferExtensions::GetPurchasePrice(*offer))),
        CountdownEndDate(offer->EndDate.value_or(DateTime())),
        DisplayCountdown(offer->EndDate.has_value()),
        DisplayRayLightFx(offer->DisplayRayLightFx),
        Behind{offer},
        PurchaseAction(offer, &IShopOffer::PurchaseAction) {}

  LocalizedString PriceText;
  DateTime CountdownEndDate;
  bool DisplayCountdown;
  bool DisplayRayLightFx;
  OfferBehind Behind;
  Action PurchaseAction;

  FIELDS(OpenCard, OfferCard, PriceText, CountdownEndDate, DisplayCountdown, DisplayRayLightFx, Behind)
  ENTRIES(OpenCard, void, PurchaseAction)
};

struct GiftCard : OpenCard {
  using OpenCard::OpenCard;
  // Constant, for this card exists only while the gift is open: once it is collected, BindCard
  // chooses a CollectedCard, which has no such entry.
  bool DisplayNotification() const { return true; }
  ENTRIES(GiftCard, OpenCard, DisplayNotification)
};

struct ForSaleCard : OpenCard {
  static constexpr float CancelDelay = 0.35f;  // until the question has closed

  // The offer's Price is the one before a promotion and goes into the strikethrough text, while
  // the base has put the price to pay into PriceText. With a promotion from 100 to 80, PriceText
  // tells 80 and the strikethrough text 100. That text is filled in without a promotion too, so
  // DisplayStrikethroughPrice has to be asked first.
  ForSaleCard(ShopOfferViewTypes viewType, const Ptr<IShopOffer>& offer, bool isFirstElement)
      : OpenCard(viewType, offer, isFirstElement),
        IsPromoted(ShopOfferExtensions::HasPromo(*offer)),
        IsCheaper(ShopOfferExtensions::HasPromoBasedOnPrice(*offer)),
        IsForRealMoney(offer->Price.Is<Models::RealMoney>()),
        StrikethroughPriceText(Converters::CurrencyConverter::ToStandardView(offer->Price, {.displayCurrency = false})),
        DisplayStrikethroughPrice(IsCheaper && !IsForRealMoney),
        LayoutColor(IsPromoted ? Colors::LayoutPromoColor : Colors::LayoutBarDefaultColor),
        LayoutSprite(IsPromoted ? Sprites::PromoLayout() : Sprites::DefaultLayout()),
        TimerBackgroundColor(IsPromoted ? Colors::LayoutPromoColor : Colors::BaseTimerColor),
        PriceAnimationTrigger(ShopOfferExtensions::GetPriceAnimationTrigger(*offer)),
        Sticker(ShopOfferExtensions::ExtractStickerView(*offer)),
        IsInConfirmationState(offer->IsInConfirmation()),
        CancelAction(offer, &IShopOffer::CancelAction, CancelDelay) {}

  LocalizedString ConfirmationText() const { return LocalizedString::FromKey("Shop/PurchaseConfirmation"); }
  // Off while the question is open, and off at all times for an offer that costs real money.
  bool Interactable() const { return !IsInConfirmationState && !IsForRealMoney; }

  // These three stand before the others because members are initialised in the order of their
  // declaration, and the strikethrough flag, the colours and the layout sprite are worked out from
  // them. Further down they would be read before they have a value.
  bool IsPromoted;
  bool IsCheaper;  // not just more for the same price
  bool IsForRealMoney;
  LocalizedString StrikethroughPriceText;
  bool DisplayStrikethroughPrice;
  Color LayoutColor;
  Ref<Engine::Sprite> LayoutSprite;
  Color TimerBackgroundColor;
  std::string PriceAnimationTrigger;
  AnyModel Sticker;
  // As it was when the card was made: opening or closing the question takes a new card to show.
  bool IsInConfirmationState;
  Action CancelAction;

  FIELDS(ForSaleCard, OpenCard, IsForRealMoney, StrikethroughPriceText, DisplayStrikethroughPrice, LayoutColor,
         LayoutSprite, TimerBackgroundColor, PriceAnimationTrigger, Sticker, IsInConfirmationState)
  ENTRIES(ForSaleCard, OpenCard, ConfirmationText, Interactable, CancelAction)
};

// Of an offer that may run out.
struct LimitedCard : ForSaleCard {
  // A template because Remaining and IsUnlimited are read from the offer's own type, while the
  // base takes any IShopOffer. The base is complete by then, so IsCheaper can be used here.
  template <class Offer>
  LimitedCard(ShopOfferViewTypes viewType, const Ptr<Offer>& offer, bool isFirstElement)
      : ForSaleCard(viewType, offer, isFirstElement),
        PriceTextColor(IsCheaper ? Colors::PromoPriceColor : Colors::BaseColor),
        RemainingText(TextConverters::ShopOffer::GetRemainingText(offer->Remaining.Value())),
        DisplayRemaining(!offer->IsUnlimited) {}

  Color PriceTextColor;
  // Made for an unlimited offer as well; DisplayRemaining is false then.
  LocalizedString RemainingText;
  bool DisplayRemaining;

  FIELDS(LimitedCard, ForSaleCard, PriceTextColor, RemainingText, DisplayRemaining)
};

// Gives one view for each content, in the offer's order. Without contents the list is empty.
std::vector<AnyModel> MiniaturesOf(const IOfferContents& offer) {
  std::vector<AnyModel> miniatures;
  for (const Ptr<OfferContent>& content : offer.Contents) {
    miniatures.push_back(OfferContentExtensions::ExtractView(content));
  }
  return miniatures;
}

// ---------------------------------------------------------------- Aircraft

template <class Card>
struct AircraftCard : WithAircraftFacts<Card> {
  // The offer comes in twice: once for the facts about the aircraft, and once as forCard, in the
  // form that the constructor of Card expects. Cards with buttons need the pointer for their
  // actions, while CollectedCard takes a reference, so its model passes *offer. An offer without a
  // livery gets an empty sticker path.
  template <class Offer, class ForCard>
  AircraftCard(const Ptr<Offer>& offer, ShopOfferViewTypes viewType, const ForCard& forCard, bool isFirstElement)
      : WithAircraftFacts<Card>(*offer, viewType, forCard, isFirstElement),
        LiveryStickerPath(offer->AircraftLivery ? offer->AircraftLivery->PastillePath() : ""),
        AircraftWheelPath(offer->AircraftWheelPath) {}

  std::string LiveryStickerPath;
  std::string AircraftWheelPath;
  FIELDS(AircraftCard, WithAircraftFacts<Card>, LiveryStickerPath, AircraftWheelPath)
};

struct AircraftOfferViewModel : AircraftCard<LimitedCard> {
  AircraftOfferViewModel(const Ptr<AircraftShopOffer>& offer, bool isFirstElement)
      : AircraftCard(offer, ShopOfferViewTypes::Aircraft, offer, isFirstElement) {}
};
struct AircraftGiftViewModel : AircraftCard<GiftCard> {
  AircraftGiftViewModel(const Ptr<AircraftGiftShopOffer>& offer, bool isFirstElement)
      : AircraftCard(offer, ShopOfferViewTypes::AircraftGift, offer, isFirstElement) {}
};
struct AircraftGiftCollectedViewModel : AircraftCard<CollectedCard> {
  AircraftGiftCollectedViewModel(const Ptr<AircraftGiftShopOffer>& offer, bool isFirstElement)
      : AircraftCard(offer, ShopOfferViewTypes::AircraftGiftCollected, *offer, isFirstElement) {}
};

// ---------------------------------------------------------------- Gifts

struct GiftOfferViewModel : GiftCard {
  GiftOfferViewModel(const Ptr<GiftShopOffer>& offer, bool isFirstElement)
      : GiftCard(ShopOfferViewTypes::Gift, offer, isFirstElement) {}
};
struct GiftCollectedViewModel : CollectedCard {
  GiftCollectedViewModel(const Ptr<GiftShopOffer>& offer, bool isFirstElement)
      : CollectedCard(ShopOfferViewTypes::GiftCollected, *offer, isFirstElement) {}
};

// ---------------------------------------------------------------- Several things at once

// Below a header the countdown stands in its second place.
struct PackOfferViewModel : LimitedCard {
  // The initialisers save the state of the timer before the body changes it. A pack with an end
  // date in a visible sub-category starts with DisplayCountdown true, so the secondary countdown
  // is turned on and the first one then off. Without a visible sub-category the first stays and
  // the secondary is off. Computed after the body, the secondary one would never show.
  PackOfferViewModel(const Ptr<PackShopOffer>& offer, bool isFirstElement)
      : LimitedCard(ShopOfferViewTypes::Pack, offer, isFirstElement),
        Contents(MiniaturesOf(*offer)),
        DisplaySecondaryCountdown(DisplayCountdown && DisplaySubCategory),
        SecondaryTimerBackgroundColor(TimerBackgroundColor) {
    if (DisplaySubCategory) DisplayCountdown = false;
    // Changes something only without a promotion: with one, both colours are LayoutPromoColor
    // already. The secondary timer keeps the colour from before.
    TimerBackgroundColor = LayoutColor;
  }

  std::vector<AnyModel> Contents;
  bool DisplaySecondaryCountdown;
  Color SecondaryTimerBackgroundColor;
  FIELDS(PackOfferViewModel, LimitedCard, Contents, DisplaySecondaryCountdown, SecondaryTimerBackgroundColor)
};

// Its countdown takes the place of the header.
struct SpecialOfferViewModel : LimitedCard {
  SpecialOfferViewModel(const Ptr<SpecialShopOffer>& offer, bool isFirstElement)
      : LimitedCard(ShopOfferViewTypes::BigOffer, offer, isFirstElement),
        Description(offer->Description),
        Contents(MiniaturesOf(*offer)) {
    // Without an end date the header stays as OfferCard has set it.
    if (DisplayCountdown) DisplaySubCategory = false;
    // LimitedCard has already chosen the colour by IsCheaper. Only the ordinary one is replaced,
    // so a reduced price keeps its promotion colour.
    if (!IsCheaper) PriceTextColor = Colors::BigOfferPriceColor;
    TimerBackgroundColor = LayoutColor;
  }

  LocalizedString Description;
  std::vector<AnyModel> Contents;
  FIELDS(SpecialOfferViewModel, LimitedCard, Description, Contents)
};

// ---------------------------------------------------------------- One thing

struct SwapOfferViewModel : LimitedCard {
  // The text is coloured when the promotion lies in something other than the price. When the offer
  // is cheaper, LimitedCard colours the price instead, so one promotion never colours both.
  SwapOfferViewModel(const Ptr<SwapShopOffer>& offer, bool isFirstElement)
      : LimitedCard(ShopOfferViewTypes::Swap, offer, isFirstElement),
        TextColor(IsPromoted && !IsCheaper ? Colors::PromoPriceColor : Colors::BaseColor),
        Subtitle(ShopOfferExtensions::GetSwapSubtitle(*offer)) {}

  Color TextColor;
  LocalizedString Subtitle;
  FIELDS(SwapOfferViewModel, LimitedCard, TextColor, Subtitle)
};

struct SingleContentSmallOfferViewModel : ForSaleCard {
  // Built on ForSaleCard and not on LimitedCard, so it tells no remaining number and has no colour
  // for its price. Here any promotion colours the text, a cheaper price included.
  SingleContentSmallOfferViewModel(const Ptr<SingleContentShopOffer>& offer, bool isFirstElement)
      : ForSaleCard(ShopOfferViewTypes::SingleContent, offer, isFirstElement),
        TextColor(IsPromoted ? Colors::PromoPriceColor : Colors::BaseColor) {}

  Color TextColor;
  FIELDS(SingleContentSmallOfferViewModel, ForSaleCard, TextColor)
};

struct WorkshopCard : LimitedCard {
  // Content must be set, which ReadWithContent sees to: without a content it returns an empty
  // offer and no workshop offer. The text colour follows the promotion of the content, while the
  // layout follows that of the offer.
  WorkshopCard(ShopOfferViewTypes viewType, const Ptr<WorkshopShopOffer>& offer, bool isFirstElement)
      : LimitedCard(viewType, offer, isFirstElement),
        TextColor(OfferContentExtensions::HasPromo(*offer->Content) ? Colors::PromoPriceColor : Colors::BaseColor) {}

  Color TextColor;
  FIELDS(WorkshopCard, LimitedCard, TextColor)
};

struct WorkshopBigOfferViewModel : WorkshopCard {
  WorkshopBigOfferViewModel(const Ptr<WorkshopShopOffer>& offer, bool isFirstElement)
      : WorkshopCard(ShopOfferViewTypes::WorkshopBig, offer, isFirstElement) {}
};

// It has no room for a question that closes slowly.
struct WorkshopSmallOfferViewModel : WorkshopCard {
  WorkshopSmallOfferViewModel(const Ptr<WorkshopShopOffer>& offer, bool isFirstElement)
      : WorkshopCard(ShopOfferViewTypes::WorkshopSmall, offer, isFirstElement) {
    // Only the layout changes. TimerBackgroundColor was chosen by ForSaleCard before this and
    // keeps its value.
    if (!IsPromoted) LayoutColor = Colors::BaseColor;
    // Takes the place of the action set by ForSaleCard: CancelConfirmation is called, and
    // CancelDelay isn't passed along.
    CancelAction = Action(Ptr<IShopOffer>(offer), &IShopOffer::CancelConfirmation);
  }
};

}  // namespace

// The tests run from top to bottom and the first kind that fits decides. A new kind that derives
// from one of these has to be tested before it, or it would get the card of its base.
AnyModel BindCard(const Ptr<IShopOffer>& offer, bool isFirst) {
  if (const auto special = Cast<SpecialShopOffer>(offer)) return Make<SpecialOfferViewModel>(special, isFirst);
  if (const auto swap = Cast<SwapShopOffer>(offer)) return Make<SwapOfferViewModel>(swap, isFirst);
  if (const auto pack = Cast<PackShopOffer>(offer)) return Make<PackOfferViewModel>(pack, isFirst);
  if (const auto gift = Cast<GiftShopOffer>(offer)) {
    // Collected is read at this moment, and the two cards differ in type and ViewType, so a gift
    // that is taken later needs to be bound again.
    if (gift->Collected) return Make<GiftCollectedViewModel>(gift, isFirst);
    return Make<GiftOfferViewModel>(gift, isFirst);
  }
  if (const auto workshop = Cast<WorkshopShopOffer>(offer)) {
    // Both sizes share one offer class, so the template that ReadWithContent keeps on the offer
    // tells them apart. Whatever isn't workshopBig gets the small card.
    const bool isBig = workshop->Template == Shop::Constants::ApiConstants::OfferTemplates::WorkshopBig;
    if (isBig) return Make<WorkshopBigOfferViewModel>(workshop, isFirst);
    return Make<WorkshopSmallOfferViewModel>(workshop, isFirst);
  }
  if (const auto aircraft = Cast<AircraftShopOffer>(offer)) return Make<AircraftOfferViewModel>(aircraft, isFirst);
  if (const auto single = Cast<SingleContentShopOffer>(offer)) {
    return Make<SingleContentSmallOfferViewModel>(single, isFirst);
  }
  if (const auto gift = Cast<AircraftGiftShopOffer>(offer)) {
    if (gift->Collected) return Make<AircraftGiftCollectedViewModel>(gift, isFirst);
    return Make<AircraftGiftViewModel>(gift, isFirst);
  }
  return {};
}

// Goes by the type of the model and not by its ViewType. The big workshop card doesn't count,
// though it shares WorkshopCard with the small one. A new small card must be added here to be
// treated as one.
bool ShopOfferViewExtensions::IsSmallOffer(const AnyModel& card) {
  return card.As<SingleContentSmallOfferViewModel>() || card.As<WorkshopSmallOfferViewModel>();
}

AnyModel CategoryViewModel::Bind(const Ptr<ShopCategory>& category, bool hasGift, bool isLast) {
  constexpr int DefaultTextSize = 30, SelectedTextSize = 40;
  // Read once, so after a change of the selection both the old and the new tab have to be bound
  // again. The selected one differs in colour, effect and text size, 40 in place of 30.
  const bool isSelected = category == Single<ShopDataContainer>().SelectedCategory().Value();
  return AnyModel::Of(CategoryViewModel{
      .Title = category->Title,
      .TextColor = isSelected ? Colors::SelectedColor : Colors::BaseColor,
      .DisplaySelectEffect = isSelected,
      .DisplayNotification = hasGift,
      .SelectAction = Action(category, &ShopCategory::SelectManually),
      .DisplaySeparator = !isLast,
      .TextSize = isSelected ? SelectedTextSize : DefaultTextSize,
      .AnimationTrigger = ShopOfferExtensions::GetCategoryAnimationTrigger(category),
  });
}
