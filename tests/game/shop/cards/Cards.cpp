/*
 * Checks the models that shop cards, stickers, tooltips and categories are drawn from, and at the
 * end that the layouts can show them. Most tests change an offer, build its card with CardOf and
 * read single entries by name; a card is a picture of the offer at that moment, so it is built
 * again after each change. The rules covered decide which price, colour, sticker, header,
 * countdown and view type an offer gets. Offers that cannot be turned into a card must still yield
 * an empty one, so a list never breaks.
 */
#include <gmock/gmock.h>

#include "engine/assets/Layout.h"
#include "game/foundation/images/ImageStorage.h"
#include "game/shop/cards/OfferContentViews.h"
#include "game/shop/cards/ShopOfferViews.h"
#include "game/shop/catalogue/ShopConstants.h"
#include "game/ui/recycler/TypedAdapters.h"
#include "tests/game/shop/cards/ShopOffers.h"

namespace {

namespace Colors = Shop::Constants::Colors;
using Vudide::LocalizedString;

struct Cards : testing::Test {
  GameTest game;
};

// The default final price of 350 lies below the 500 that the offers cost, so it counts as a
// reduction unless a test passes 500.
ShopOfferPromo Promo(int value, bool isBasedOnValue, int finalPrice = 350) {
  return {.Value = value, .IsBasedOnValue = isBasedOnValue, .FinalPrice = Models::ZURedod(finalPrice)};
}

TEST_F(Cards, ShowAPromotionByItsKind) {
  // A price is struck out when the final price differs from 500, whatever the kind of promotion.
  // The bar, the trigger and the sticker depend on the value instead: 50 percent more at 500
  // colours the bar without striking, and a value of 0 at 350 strikes without colouring it.
  const struct {
    std::optional<ShopOfferPromo> promo;
    const char *price, *trigger;
    bool isStruck;
    Color priceColor, layout;
  } cases[] = {
      {{}, "500", "Idle", false, Colors::BaseColor, Colors::LayoutBarDefaultColor},
      {Promo(30, false), "350", "Promo", true, Colors::PromoPriceColor, Colors::LayoutPromoColor},
      {Promo(50, true, 500), "500", "Promo", false, Colors::BaseColor, Colors::LayoutPromoColor},
      {Promo(0, false), "350", "Idle", true, Colors::PromoPriceColor, Colors::LayoutBarDefaultColor},
  };
  for (const auto& one : cases) {
    const auto pack = NewOffer<PackShopOffer>();
    pack->Promo = one.promo;
    const AnyModel card = CardOf(pack);
    // Looks for a part only, since the price text may hold more than the number.
    EXPECT_THAT(Text(card, "PriceText"), testing::HasSubstr(one.price));
    EXPECT_EQ(Text(card, "StrikethroughPriceText"), "500");
    EXPECT_EQ(Entry<bool>(card, "DisplayStrikethroughPrice"), one.isStruck);
    EXPECT_EQ(Entry<std::string>(card, "PriceAnimationTrigger"), one.trigger);
    EXPECT_EQ(Entry<Color>(card, "PriceTextColor"), one.priceColor);
    EXPECT_EQ(Entry<Color>(card, "LayoutColor"), one.layout);
    EXPECT_EQ(static_cast<bool>(Entry<AnyModel>(card, "Sticker")), one.promo && one.promo->Value != 0);
  }
}

TEST_F(Cards, SayOnTheStickerWhatThePromotionGives) {
  // Takes each offer by its own type, because the subtitle depends on the kind: a pack promises
  // more value, an aircraft offer more aircraft, a swap nothing.
  const auto sticker = [](auto offer, const ShopOfferPromo& promo) {
    offer->Promo = promo;
    const AnyModel shown = ShopOfferExtensions::ExtractStickerView(*offer);
    return Text(shown, "StickerText") + "/" + Text(shown, "StickerSubtitleText");
  };
  EXPECT_EQ(sticker(NewOffer<SwapShopOffer>(), Promo(20, false)), "-20%/");
  // A promotion on the value has no minus sign, as the player gets more and does not pay less.
  EXPECT_EQ(sticker(NewOffer<PackShopOffer>(), Promo(50, true)), "50%/more value");
  EXPECT_EQ(sticker(NewOffer<SwapShopOffer>(), Promo(300, true)), "x3/");
  // Large values become a factor: 300 gives x3. Halves go to the even number, so 150, or 1.5, and
  // 250, or 2.5, both give x2.
  EXPECT_EQ(sticker(NewOffer<AircraftShopOffer>(), Promo(150, true)), "x2/more aircraft");
  EXPECT_EQ(sticker(NewOffer<AircraftShopOffer>(), Promo(250, true)), "x2/more aircraft");
}

TEST_F(Cards, LetAStateTakeThePlaceOfThePromotion) {
  const auto special = NewOffer<SpecialShopOffer>();
  const auto text = [&] { return Text(ShopOfferExtensions::ExtractStickerView(*special), "StickerText"); };
  // The state with the highest number wins, and of the two with 4 the earlier one.
  special->States = {{"", 1, "flash", "low"}, {"", 4, "flash", "first"}, {"", 4, "flash", "second"}};
  EXPECT_EQ(text(), "first");
  special->Promo = Promo(30, false);
  // A promotion comes before the states as long as none of them has the type discountPrice.
  EXPECT_EQ(text(), "-30%");
  // One state of this type is enough to put the states first again. The text shown is still that
  // of the winning state, not of the one that carries the type.
  special->States[2].Type = "discountPrice";
  EXPECT_EQ(text(), "first");
}

TEST_F(Cards, CarryTheHeaderOnTheFirstOfItsBlockOnly) {
  const auto pack = NewOffer<PackShopOffer>();
  EXPECT_EQ(Text(CardOf(pack, true), "SubCategoryTitle"), "Packs");
  // A later card of the block has no title but still reports that it displays the sub-category.
  // Title and display are therefore separate entries.
  EXPECT_FALSE(Entry<LocalizedString>(CardOf(pack), "SubCategoryTitle"));
  EXPECT_TRUE(Entry<bool>(CardOf(pack), "DisplaySubCategory"));
  pack->ShopSubCategory = nullptr;  // the catalogue lacks it
  EXPECT_FALSE(Entry<bool>(CardOf(pack, true), "DisplaySubCategory"));
}

TEST_F(Cards, CountDownInOnePlace) {
  const auto shown = [](const Ptr<IShopOffer>& offer) {
    const AnyModel card = CardOf(offer);
    return std::pair(Entry<bool>(card, "DisplayCountdown"), Entry<bool>(card, "DisplaySubCategory"));
  };
  const auto pack = NewOffer<PackShopOffer>();
  const auto special = NewOffer<SpecialShopOffer>();
  const auto small = NewOffer<SingleContentShopOffer>();
  EXPECT_EQ(shown(special), std::pair(false, true));
  EXPECT_EQ(Entry<DateTime>(CardOf(special), "CountdownEndDate"), DateTime());
  // The pointers are converted by hand because a braced list in a loop needs elements of one type.
  for (const Ptr<IShopOffer>& offer : {Ptr<IShopOffer>(pack), Ptr<IShopOffer>(special), Ptr<IShopOffer>(small)}) {
    offer->EndDate = DateTime(2030, 1, 1);
  }
  // With an end date the three kinds differ. The special offer gives up its header for the
  // countdown, the small one shows both, and the pack keeps the header and moves the countdown to
  // the secondary place.
  EXPECT_EQ(shown(special), std::pair(true, false));
  EXPECT_EQ(shown(small), std::pair(true, true));
  EXPECT_EQ(shown(pack), std::pair(false, true));
  EXPECT_TRUE(Entry<bool>(CardOf(pack), "DisplaySecondaryCountdown"));
  // Without a visible header the pack has no secondary place, so its countdown moves to the main
  // one.
  pack->ShopSubCategory->IsVisible = false;
  EXPECT_EQ(shown(pack), std::pair(true, false));
  EXPECT_FALSE(Entry<bool>(CardOf(pack), "DisplaySecondaryCountdown"));
}

TEST_F(Cards, AreOfTheKindThatFitsTheOffer) {
  const auto typeOf = [](const AnyModel& card) { return Entry<std::uint32_t>(card, "ViewType"); };
  const auto workshop = NewOffer<WorkshopShopOffer>();
  // The numbers select the row layout in the list, so they have to stay in step with the adapters
  // that read them.
  EXPECT_EQ(typeOf(CardOf(workshop)), 16u);
  EXPECT_TRUE(ShopOfferViewExtensions::IsSmallOffer(CardOf(workshop)));
  EXPECT_EQ(Entry<Color>(CardOf(workshop), "LayoutColor"), Colors::BaseColor);
  // The template alone makes the same offer a big card, and IsSmallOffer follows the view type.
  workshop->Template = "workshopBig";
  EXPECT_EQ(typeOf(CardOf(workshop)), 15u);
  EXPECT_FALSE(ShopOfferViewExtensions::IsSmallOffer(CardOf(workshop)));

  const auto gift = NewOffer<GiftShopOffer>();
  gift->Price = Models::Free();
  EXPECT_EQ(typeOf(CardOf(gift)), 10u);
  EXPECT_EQ(Text(CardOf(gift), "PriceText"), "Free");
  // Collecting changes both the layout, from 10 to 11, and the text in place of the price.
  gift->SetAsCollected();
  EXPECT_EQ(typeOf(CardOf(gift)), 11u);
  EXPECT_EQ(Text(CardOf(gift), "PriceText"), "Collected");
  const auto aircraft = NewOffer<AircraftGiftShopOffer>();
  EXPECT_EQ(typeOf(CardOf(aircraft)), 8u);
  EXPECT_TRUE(Entry<bool>(CardOf(aircraft), "DisplayCargo"));  // it has no seats
  // An empty offer and a missing one both give type 0, so callers need not check for null first.
  EXPECT_EQ(typeOf(CardOf(Make<EmptyShopOffer>())), 0u);
  EXPECT_EQ(typeOf(CardOf(nullptr)), 0u);
}

// So that a list which is filled anew leaves their rows alone.
TEST_F(Cards, OfAnUnchangedOfferAreEqual) {
  const auto pack = NewOffer<PackShopOffer>();
  pack->Promo = Promo(30, false);
  pack->Contents = {Make<OfferContent>()};
  const AnyModel before = CardOf(pack);
  // The second card is a new object, so the comparison has to go by content, including the nested
  // sticker and contents.
  EXPECT_TRUE(RidiridoRV::IsUnchanged(before, CardOf(pack)));
  // The number left is part of the card, so a purchase has to make it unequal and have the row
  // drawn again.
  pack->DecreaseRemainingOnPurchase();
  EXPECT_FALSE(RidiridoRV::IsUnchanged(before, CardOf(pack)));
}

TEST_F(Cards, ThatCannotBeMadeAreReportedAndLeaveASpace) {
  const auto workshop = NewOffer<WorkshopShopOffer>();
  // The card cannot be built without its content. The failure becomes an error line that names the
  // offer, and the list gets a space of type 0.
  workshop->Content = nullptr;
  // The empty title is what leaves two spaces in the expected message.
  workshop->Title = {};
  game.ExpectError("Is magnate False / Offer Title  /Offer Id 7 /");
  const AnyModel card = CardOf(workshop);
  EXPECT_EQ(Entry<std::uint32_t>(card, "ViewType"), 0u);
  // Both sides read the same entry of the same card. A space makes a new id at each reading, so it
  // is never taken for a row that was there before.
  EXPECT_NE(Entry<std::string>(card, "StableId"), Entry<std::string>(card, "StableId"));
}

TEST_F(Cards, OfContentsExplainThemselves) {
  OfferContent content;
  content.TooltipTitle = LocalizedString::FromText("120 coins");
  const auto tooltip = [](const OfferContent& of) { return OfferContentExtensions::GetTooltipView(of).model; };
  EXPECT_EQ(Entry<Color>(tooltip(content), "TextColor"), Colors::BaseColor);
  content.IsBonusContent = true;
  EXPECT_EQ(Entry<Color>(tooltip(content), "TextColor"), Colors::PromoPriceColor);
  // Taken back so that the next check rests on the earlier title alone. Either a bonus or a title
  // from before the promotion is enough for the promotion colour.
  content.IsBonusContent = false;
  content.TitleBeforePromo = LocalizedString::FromText("80 coins");
  EXPECT_EQ(Entry<Color>(tooltip(content), "TextColor"), Colors::PromoPriceColor);
  EXPECT_EQ(Text(tooltip(content), "Subtitle"), "80 coins");

  AircraftOfferContent aircraft;  // without a livery
  aircraft.TotalSeats = 180;
  EXPECT_EQ(Text(tooltip(aircraft), "SeatText"), "180");
  // The view takes a shared content, so the local one is copied. A missing livery leaves only the
  // sticker path empty; the icon is still shown.
  const AnyModel miniature = OfferContentExtensions::ExtractView(Make<AircraftOfferContent>(aircraft));
  EXPECT_EQ(Entry<std::string>(miniature, "LiveryStickerPath"), "");
  EXPECT_TRUE(Entry<bool>(miniature, "HasIcon"));
}

TEST_F(Cards, OfCategoriesRiseWhenTheyAreChosen) {
  const auto category = Make<ShopCategory>();
  const auto other = Make<ShopCategory>();
  // The action belongs to a view model that is thrown away at once. The choice must be kept
  // outside it, or the one bound next would not appear chosen.
  Entry<Action>(CategoryViewModel::Bind(category, true, false), "SelectAction")();
  const AnyModel chosen = CategoryViewModel::Bind(category, true, false);
  EXPECT_EQ(Entry<int>(chosen, "TextSize"), 40);
  EXPECT_EQ(Entry<std::string>(chosen, "AnimationTrigger"), "Pressed");
  EXPECT_TRUE(Entry<bool>(chosen, "DisplayNotification"));
  EXPECT_TRUE(Entry<bool>(chosen, "DisplaySeparator"));
  // The last argument marks the end of the row, where no separator follows.
  const AnyModel last = CategoryViewModel::Bind(other, false, true);
  EXPECT_EQ(Entry<int>(last, "TextSize"), 30);
  EXPECT_EQ(Entry<std::string>(last, "AnimationTrigger"), "Normal");
  EXPECT_FALSE(Entry<bool>(last, "DisplaySeparator"));
}

// A view that misses its entry is an error line, which fails this.
TEST_F(Cards, HaveALayoutThatKnowsThem) {
  // Has to come before the first layout, whose views ask the storage for their pictures.
  Single<Tilemint::ImageStorage>().Init(game.Folder() / "pictures.db", 4, 1) | Subscribe();
  const auto show = [&](const char* layout, const AnyModel& card) {
    Engine::Object* row = Engine::ShowLayout(std::string("shop/cards/") + layout);
    // A failed ASSERT only leaves this lambda, so the remaining layouts are still tried.
    ASSERT_TRUE(row) << layout;
    row->Require<ModelHolder>().SetModel(card);
    // The views read their entries during these frames. Destroying the row earlier could hide a
    // missing one.
    game.Frames(3);
    row->Destroy();
  };
  // Switches on the optional parts of a card, namely sticker, countdown, light rays, question and
  // header, so that the views behind them are bound too.
  const auto promoted = [](auto offer) {
    offer->Promo = Promo(50, true);
    offer->EndDate = DateTime(2030, 1, 1);
    offer->DisplayRayLightFx = true;
    offer->AskToConfirm();
    return CardOf(offer, true);
  };
  const auto pack = NewOffer<PackShopOffer>();
  // One content of each kind, so that both miniatures are built.
  pack->Contents = {Make<OfferContent>(), Make<AircraftOfferContent>()};
  const auto special = NewOffer<SpecialShopOffer>();
  special->Contents = pack->Contents;
  show("pack", promoted(pack));
  show("bigoffer", promoted(special));
  show("swap", promoted(NewOffer<SwapShopOffer>()));
  show("aircraft", promoted(NewOffer<AircraftShopOffer>()));
  const auto workshop = NewOffer<WorkshopShopOffer>();
  // Small cards share a row of two. Second stays unset, which also tries a row that is only half
  // filled.
  const auto pair = [](const AnyModel& card) {
    ShopDoubleViewModel row;
    row.First = card;
    return AnyModel::Of(row);
  };
  show("workshopsmall", pair(promoted(workshop)));
  show("singlecontent", pair(promoted(NewOffer<SingleContentShopOffer>())));
  // Changed only after the small layout was shown, because the same offer now gives the card for
  // the big one.
  workshop->Template = "workshopBig";
  show("workshopbig", promoted(workshop));
  const auto gift = NewOffer<GiftShopOffer>();
  const auto aircraft = NewOffer<AircraftGiftShopOffer>();
  show("gift", CardOf(gift));
  show("aircraftgift", CardOf(aircraft));
  // The collected cards have layouts of their own, so the same two gifts are shown once more in
  // this state.
  gift->SetAsCollected();
  aircraft->SetAsCollected();
  show("giftcollected", CardOf(gift));
  show("aircraftgiftcollected", CardOf(aircraft));
}

}  // namespace
