/*
 * Presses the buttons of shop cards and counts the purchase requests that reach the test server. A
 * paid offer needs two presses, since the first only puts it into its confirmation state, while a
 * free one is bought at once. The offer waiting for an answer is held in the shared shop data, so
 * cards built later from the same offer know of it.
 */
#include "game/world/ResourcesContainer.h"
#include "tests/game/shop/cards/ShopOffers.h"

namespace {

constexpr const char* Purchase = "/shop2023/store/purchase/item";

// What the price and the cancel button of a card do.
struct CardButtons : testing::Test {
  CardButtons() {
    game.Server().Answer(Purchase, R"({"status":1})");
    game.Server().Answer("/shop2023/in-game/purchase/item", R"({"status":1})");
    // A large balance, so that a purchase that does not happen has another cause than missing
    // money.
    Single<ResourcesContainer>().ZuRedod.SetValue(10'000);
    Single<ShopDataContainer>().OnOfferClicked() | Subscribe([this] { ++clicks; });
  }
  void Press(const Ptr<IShopOffer>& offer, const char* button = "PurchaseAction") {
    // Builds a new card for each press. What one press changed must therefore live in the offer or
    // the shared data, not in the card.
    Entry<Action>(CardOf(offer), button)();
    game.Frames(3);
  }

  GameTest game;
  int clicks = 0;
};

TEST_F(CardButtons, AskBeforeMoneyIsSpent) {
  const auto pack = NewOffer<PackShopOffer>();
  Press(pack);
  EXPECT_TRUE(Entry<bool>(CardOf(pack), "IsInConfirmationState"));
  EXPECT_FALSE(Entry<bool>(CardOf(pack), "Interactable"));
  EXPECT_EQ(game.Server().Count(Purchase), 0);
  Press(pack);
  EXPECT_EQ(game.Server().Count(Purchase), 1);
  // The press that asks and the press that buys count as one click together.
  EXPECT_EQ(clicks, 1);
}

TEST_F(CardButtons, TakeAGiftAtOnce) {
  const auto gift = NewOffer<GiftShopOffer>();
  gift->Price = Models::Free();
  Press(gift);
  EXPECT_EQ(game.Server().Count(Purchase), 1);
}

TEST_F(CardButtons, SellNothingForRealMoney) {
  const auto pack = NewOffer<PackShopOffer>();
  pack->Price = Models::RealMoney();
  // The promotion's final price is real money as well, so the discount offers no way round the
  // block and no old price is struck out.
  pack->Promo = ShopOfferPromo{.Value = 20, .FinalPrice = Models::RealMoney()};
  EXPECT_EQ(Text(CardOf(pack), "PriceText"), "Unavailable");
  EXPECT_FALSE(Entry<bool>(CardOf(pack), "DisplayStrikethroughPrice"));
  EXPECT_FALSE(Entry<bool>(CardOf(pack), "Interactable"));
  Press(pack);
  EXPECT_EQ(game.Server().Count(Purchase), 0);
  EXPECT_EQ(clicks, 0);
}

TEST_F(CardButtons, GoNowhereForAnUnknownKindOfOffer) {
  const auto gift = NewOffer<GiftShopOffer>();
  gift->LegacyOfferType = "lottery";
  // The kind is only looked at when the button is pressed; it then ends in this error and no
  // request is sent.
  game.ExpectError("Not Implemented purchase action.");
  Press(gift);
  EXPECT_EQ(game.Server().Count(Purchase), 0);
}

TEST_F(CardButtons, CancelOnceTheQuestionHasClosed) {
  const auto pack = NewOffer<PackShopOffer>();
  const auto bonus = NewOffer<WorkshopShopOffer>();
  const auto isAsked = [] {
    return static_cast<bool>(Single<ShopDataContainer>().CurrentOfferInConfirmation().Value());
  };
  pack->AskToConfirm();
  Press(pack, "CancelAction");
  // The question takes a moment to close, and the offer keeps waiting meanwhile. Three frames
  // after the press it is still there, 0.4 seconds later it is gone.
  EXPECT_TRUE(isAsked());
  game.Seconds(0.4);
  EXPECT_FALSE(isAsked());

  pack->AskToConfirm();
  Press(bonus, "CancelAction");  // a small card has none to close, and clears whichever offer waits
  EXPECT_FALSE(isAsked());
}

}  // namespace
