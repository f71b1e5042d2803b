/*
 * Turns the contents of an offer into what a card shows: a miniature for each, and the tooltip
 * that a tap on it opens. ExtractView picks the miniature, whose constructor asks GetTooltipView
 * for the tooltip, so the two are built together. Both look for an aircraft first and treat the
 * rest as plain content. The tooltips share ContentTooltip and differ in the scene model they name
 * and in the facts they add.
 */
#include "game/shop/cards/OfferContentViews.h"

#include "engine/ui/Display.h"
#include "game/shop/cards/AircraftFacts.h"
#include "game/shop/catalogue/ShopConstants.h"

using Vudide::LocalizedString;
namespace Colors = Shop::Constants::Colors;
namespace Sprites = Shop::Constants::Sprites;

namespace {

// ---------------------------------------------------------------- Tooltips

namespace TooltipsConstants {

// Free of the shop's header and of its tabs.
Rectangle GetBoundingRect() {
  constexpr Vector2 Least{20, 108}, ToTheFarCorner{20, 250};
  const Engine::Display& display = Single<Engine::Display>();
  // Size divided by scale gives the units of the layout. At 1920 by 1080 and scale 2 that is 960
  // by 540, so the far corner is at 940, 290 and the rectangle is 920 wide and 182 high. The
  // height is positive only above 358 units, the sum of both vertical margins.
  const Vector2 most = display.Size() / display.Scale() - ToTheFarCorner;
  return {Least.x, Least.y, most.x - Least.x, most.y - Least.y};
}

}  // namespace TooltipsConstants

struct ContentTooltip : Tooltips::ITooltip {
  // The image and the promoted look are passed in because they differ by kind: an aircraft brings
  // its big image, and a bonus tooltip is promoted in any case.
  ContentTooltip(const OfferContent& content, std::string imagePath, bool isPromoted)
      : TooltipText(content.TooltipText),
        Title(content.TooltipTitle),
        ImagePath(std::move(imagePath)),
        TextColor(isPromoted ? Colors::PromoPriceColor : Colors::BaseColor),
        LayoutSprite(isPromoted ? Sprites::PromoLayout() : Sprites::DefaultLayout()) {}

  std::optional<Rectangle> BoundingRect() const override { return TooltipsConstants::GetBoundingRect(); }

  LocalizedString TooltipText;
  LocalizedString Title;
  std::string ImagePath;
  Color TextColor;
  Ref<Engine::Sprite> LayoutSprite;

  FIELDS(ContentTooltip, void, TooltipText, Title, ImagePath, TextColor, LayoutSprite)
};

// For content that isn't an aircraft and has no earlier title, so only added bonus content gets
// the promotional look here.
struct ShopDefaultTooltipViewModel : ContentTooltip {
  explicit ShopDefaultTooltipViewModel(const OfferContent& content)
      : ContentTooltip(content, content.ImagePath, content.IsBonusContent) {}
  const Object& TooltipSceneObjectModel() const override {
    return Tooltips::TooltipsModelsScriptable::Instance().Generic();
  }
};

// Also says what there was before the promotion.
struct BonusTooltipViewModel : ContentTooltip {
  // Needs a TitleBeforePromo, which GetTooltipView checks before it chooses this one.
  explicit BonusTooltipViewModel(const OfferContent& content)
      : ContentTooltip(content, content.ImagePath, true), Subtitle(content.TitleBeforePromo) {}
  const Object& TooltipSceneObjectModel() const override {
    return Tooltips::TooltipsModelsScriptable::Instance().Bonus();
  }

  LocalizedString Subtitle;
  bool DisplayStrikethroughPrice = true;
  FIELDS(BonusTooltipViewModel, ContentTooltip, Subtitle, DisplayStrikethroughPrice)
};

struct AircraftTooltipViewModel : WithAircraftFacts<ContentTooltip> {
  // The first content supplies the aircraft's figures; the remaining arguments are forwarded to
  // the constructor of ContentTooltip.
  explicit AircraftTooltipViewModel(const AircraftOfferContent& content)
      : WithAircraftFacts(content, content, content.BigImagePath, content.IsBonusContent) {}
  const Object& TooltipSceneObjectModel() const override {
    return Tooltips::TooltipsModelsScriptable::Instance().Aircraft();
  }
};

// ---------------------------------------------------------------- Miniatures

struct OfferContentMiniatureViewModel {
  explicit OfferContentMiniatureViewModel(const OfferContent& content)
      : ImagePath(content.ImagePath),
        Title(content.Title),
        TextColor(OfferContentExtensions::HasPromo(content) ? Colors::PromoPriceColor : Colors::BaseColor),
        ContentSize(content.Size),
        Tooltip(OfferContentExtensions::GetTooltipView(content)) {}

  std::string ImagePath;
  LocalizedString Title;
  Color TextColor;
  std::string ContentSize;
  Tooltips::TooltipView Tooltip;
  // Must stay below Tooltip: members are initialised in the order of their declaration, and this
  // one copies from it.
  AnyModel Explained = Tooltip.model;  // of two tooltips, what they say is compared
  std::string LiveryStickerPath;       // none of what is no aircraft
  bool HasIcon = false;                // an aircraft without a livery to show

  // Explained is listed among the fields in place of Tooltip, which is only an entry.
  FIELDS(OfferContentMiniatureViewModel, void, ImagePath, Title, TextColor, ContentSize, Explained, LiveryStickerPath,
         HasIcon)
  ENTRIES(OfferContentMiniatureViewModel, void, Tooltip)
};

struct AircraftOfferContentMiniatureViewModel : OfferContentMiniatureViewModel {
  explicit AircraftOfferContentMiniatureViewModel(const AircraftOfferContent& content)
      : OfferContentMiniatureViewModel(content) {
    // Without a livery the path stays empty, and no sticker is named.
    if (content.Livery) LiveryStickerPath = content.Livery->PastillePath();
    HasIcon = content.ImagePath.empty();
  }
};

}  // namespace

Tooltips::TooltipView OfferContentExtensions::GetTooltipView(const OfferContent& content) {
  // Tested before the promotion, so an aircraft with an earlier title still gets the tooltip with
  // its figures.
  if (const auto* aircraft = dynamic_cast<const AircraftOfferContent*>(&content)) {
    return Make<AircraftTooltipViewModel>(*aircraft);
  }
  if (content.TitleBeforePromo) return Make<BonusTooltipViewModel>(content);
  return Make<ShopDefaultTooltipViewModel>(content);
}

// The content must not be null, as it is dereferenced when the cast fails. The cast matters
// because the plain miniature would leave the livery and the icon at their defaults.
AnyModel OfferContentExtensions::ExtractView(const Ptr<OfferContent>& content) {
  if (const auto aircraft = Cast<AircraftOfferContent>(content)) {
    return Make<AircraftOfferContentMiniatureViewModel>(*aircraft);
  }
  return Make<OfferContentMiniatureViewModel>(*content);
}
