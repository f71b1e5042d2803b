/*
 * Announces purchases through the shop's event and checks that the home offers are fetched again,
 * with the server's answers held back or failing.
 */
#include "game/shop/home/ShopHomeOffers.h"
#include "game/shop/purchase/ShopManager.h"
#include "tests/support/GameTest.h"

namespace {

constexpr const char* FeaturedOffers = "/shop/featured-offers";

TEST(HomeOffers, AreFetchedAnewAfterAPurchaseInTheShop) {
  GameTest game;
  game.Frames(2);
  const auto buy = [&] {
    Single<ShopEvents>().PurchasableBoughtEvent(nullptr);
    game.Frames(5);
  };
  game.Server().Answer(FeaturedOffers, R"({"status":1,"offers":[{"offerId":42},{"offerId":43}]})");
  // Holding the answer lets the second purchase fall into the running fetch. It must still cause
  // another request, since the first answer may be out of date.
  game.Server().Hold(FeaturedOffers);
  buy();
  buy();  // while the first answer is on its way
  game.Server().Release();
  game.Frames(5);
  EXPECT_GE(game.Server().Count(FeaturedOffers), 2);
  EXPECT_EQ(Single<ShopHomeOffersContainer>().Offers().Value().size(), 2u);

  game.Server().Fail(FeaturedOffers, Engine::WebResult::HttpError);
  buy();
  EXPECT_EQ(Single<ShopHomeOffersContainer>().Offers().Value().size(), 2u) << "a failure leaves what is there";
}

}  // namespace
