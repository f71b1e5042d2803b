/*
 * Checks the shop tiles of the home screen by writing small layouts as text, giving them data and
 * then tapping buttons or reading what is shown. Featured offers go into ShopHomeOffersContainer,
 * from where a setter spreads them over named tiles. Older tiles get their model through a
 * ModelHolder and buy through a test class that counts. The clock is set before a layout is shown,
 * because promotions and offers end by it, and a few frames must pass before changes can be seen.
 */
#include "engine/assets/Layout.h"
#include "engine/ui/Button.h"
#include "engine/ui/Reading.h"
#include "game/foundation/reactive/ModelHolder.h"
#include "game/foundation/settings/Connection.h"
#include "game/foundation/text/Clocks.h"
#include "game/services/Records.h"
#include "game/shop/home/ShopHomeOffers.h"
#include "game/shop/home/ShopPurchasable.h"
#include "game/ui/Doors.h"
#include "game/ui/controls/Layouts.h"
#include "game/world/records/CardHolders.h"
#include "tests/support/GameTest.h"
#include "tests/support/Screens.h"

namespace {

using APIJSON::OLD_SHOP::FeaturedOffer;

// ---------------------------------------------------------------- Featured offers

struct FeaturedTiles : testing::Test {
  FeaturedTiles() {
    Single<ServerTime>().SetTime(DateTime(2026, 6, 1, 12, 0, 0));
    game.ShowWritten(R"(<row size="600 200" spacing="12">
        <ShopHomeOfferDataSetter offerDataList="#First, #Second, #Third"/>
        <object template="shop/home/featured" name="First"/>
        <object template="shop/home/featured" name="Second"/>
        <object template="shop/home/featured" name="Third"/>
      </row>)");
  }
  static FeaturedOffer Offer(std::int64_t id, const char* endDate) {
    FeaturedOffer offer;
    offer.offerId = id;
    offer.offerType = "inapp.shop.tc";
    offer.endDate.date = endDate;
    return offer;
  }

  GameTest game;
  // Declared after game, since members are initialised in this order and the container is fetched
  // once the game is there.
  ShopHomeOffersContainer& offers = Single<ShopHomeOffersContainer>();
};

TEST_F(FeaturedTiles, AreThereWhileTheirOffersAre) {
  // There are three tiles and two offers, which fill the tiles in order and leave the third
  // hidden.
  offers.SetOffers({Offer(42, "2026-06-01 12:00:20"), Offer(43, "2026-06-02 12:00:00")});
  game.Frames(3);
  EXPECT_TRUE(CanRead("First"));
  EXPECT_TRUE(CanRead("Second"));
  EXPECT_FALSE(CanRead("Third"));
  // One second more than the 20 that the first offer had left. Its tile goes, and the second offer
  // stays in its own tile instead of moving up.
  game.Seconds(21);
  EXPECT_FALSE(CanRead("First"));
  EXPECT_TRUE(CanRead("Second"));
  // The second offer would last until the next day, so it is the logout that removes it.
  Connection::LogoutSubject().Next();
  game.Frames(2);
  EXPECT_FALSE(CanRead("Second"));
}

// ---------------------------------------------------------------- Older tiles

class TestPurchasable : public ShopPurchasable {
 public:
  // Counts instead of buying, so that a test can tell how often a tap got through.
  void BuyPurchasable() override { ++bought; }
  int bought = 0;
};
COMPONENT(TestPurchasable)

struct OlderTiles : testing::Test {
  OlderTiles() {
    Single<ServerTime>().SetTime(DateTime(2026, 6, 1, 12, 0, 0));
    Engine::Object& shown = game.ShowWritten(R"(<object name="Tile" size="600 400">
        <ModelHolder/>
        <TestPurchasable buyButton="#Usual"/>
        <LoneLayout/>
        <ShopPurchasablePromotion promotionLayout="#Tile" rawPrice="#Raw">
          <default button="#Usual"/>
          <promotion button="#Cheaper" countdownTransform="#Left" countdownPosY="-40"/>
        </ShopPurchasablePromotion>
        <button name="Usual" text="Usual"/><button name="Cheaper" text="Cheaper" at="bottom"/>
        <text name="Raw"/><text name="Left"/>
      </object>)");
    tile = &shown.Require<TestPurchasable>();
    game.Frames(2);
  }
  Signal<>& ClicksOf(const char* button) {
    return Engine::FindTarget(button).object->Require<Engine::Button>().Clicked();
  }

  GameTest game;
  TestPurchasable* tile = nullptr;
};

// Initialize may run more than once on the same tile. A second call has to replace the click
// handler and not add another, or one tap would buy twice.
TEST_F(OlderTiles, BuyOncePerTap) {
  tile->Initialize();
  tile->Initialize();
  game.Tap("Usual");
  EXPECT_EQ(tile->bought, 1);

  Lifetime tour;
  int steps = 0;
  Doors::GuidedTourInProgress.Open(tour, [] { return true; });
  // The first child is the usual button. A listener from outside, here a step of the tour, must
  // survive Initialize: one tap gives one step and one purchase.
  tile->Object()->Child(0)->Require<Engine::Button>().Clicked().Add(tour, [&] { ++steps; });
  tile->Initialize();
  tile->Initialize();
  game.Tap("Usual");
  EXPECT_EQ(tile->bought, 2);
  EXPECT_EQ(steps, 1);
}

TEST_F(OlderTiles, LoseTheirPromotionWhenItEnds) {
  const auto pack = Make<APIJSON::OLD_SHOP::CARDHOLDER::CardHolder>();
  pack->rawAmount = 4'000;
  pack->isAvailable = true;
  // Ten seconds after the clock of the fixture. Until then the promotion button buys; 11 seconds
  // later the usual one is back and buys in its place.
  pack->promoEndDate.date = "2026-06-01 12:00:10";
  // The tile gets its model before its layout is shown.
  tile->Object()->Require<ModelHolder>().SetModel(pack);
  tile->Object()->Require<LoneLayout>().Show();
  game.Frames(2).Tap("Cheaper");
  EXPECT_EQ(tile->bought, 1);
  EXPECT_EQ(Engine::ReadText("Raw"), "4,000");
  game.Seconds(11);
  game.Tap("Usual");
  EXPECT_EQ(tile->bought, 2);
}

TEST(OlderShopPopup, TellsThatTheWorkshopIsOpened) {
  GameTest game;
  game.ShowWritten(
      R"(<object name="Popup"><ShopPopup/><button name="Workshop" text="Open" onClick="#Popup.LogOpenWorkshopToFirebase"/></object>)");
  game.Tap("Workshop");
  const AnalyticsEvent* event = Single<AnalyticsService>().Last("workshop_open");
  // Ends the test when there is no event, because the next line reads from it.
  ASSERT_TRUE(event);
  EXPECT_EQ(event->Find("hasAlreadyPaid")->Text(), "False");
}

}  // namespace
