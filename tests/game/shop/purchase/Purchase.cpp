// What flies to the header after a purchase, and what analytics hears.
#include "game/foundation/text/Clocks.h"
#include "game/services/Records.h"
#include "game/shop/catalogue/ApiConstants.h"
#include "game/shop/purchase/ShopOfferPurchaseTracking.h"
#include "game/shop/purchase/ShopPurchaseParticles.h"
#include "game/world/UserInfoContainer.h"
#include "tests/game/shop/cards/ShopOffers.h"

namespace {

namespace EffectTypes = Shop::Constants::ApiConstants::EffectTypes;
using Particles::UIParticlesParameters;
using testing::ElementsAre;

struct Bought : testing::Test {
  // Makes a content with just an effect and a quantity, the two values that these tests vary.
  static Ptr<OfferContent> Content(std::string_view effect, int quantity) {
    const auto content = Make<OfferContent>();
    content->EffectType = effect;
    content->Quantity = quantity;
    return content;
  }
  GameTest game;
};

TEST_F(Bought, CurrenciesFlyInHandfuls) {
  // Travel cards give one particle for 500: 12,000 make 24, and 499 make none. The number stops at
  // 40, so 25,000 cards give 40 and not 50. ZURedod count one by one up to the same limit: 25 stay
  // 25, and 90 become 40.
  const std::tuple<CurrencyType, int, int> cases[] = {
      {CurrencyType::TravelCards, 12'000, 24}, {CurrencyType::TravelCards, 499, 0},
      {CurrencyType::TravelCards, 25'000, 40}, {CurrencyType::Dollars, 300, 40},
      {CurrencyType::ZURedod, 25, 25},         {CurrencyType::ZURedod, 90, 40}};
  for (const auto& [type, quantity, amount] : cases)
    EXPECT_EQ(ShopPurchaseParticles::GetParticleAmount(type, quantity), amount) << quantity;
}

TEST_F(Bought, OneBurstForEachCurrencyThatTheHeaderShows) {
  const auto pack = NewOffer<PackShopOffer>();
  pack->Contents = {Content(EffectTypes::TravelCardBonus, 5'000), Content(EffectTypes::Fees, 3),
                    Content(EffectTypes::TravelCardBonus, 2'000)};
  // The header must be on the screen first, as a currency that it doesn't show gets no burst. The
  // two travel card contents share one burst: 5,000 and 2,000 give 10 and 4, together 14. Fees
  // give none.
  game.Show("ui/home/balances");
  EXPECT_THAT(ShopPurchaseParticles::GetParticlesToEmit(*pack),
              ElementsAre(UIParticlesParameters{CurrencyType::TravelCards, 14}));
}

TEST_F(Bought, AnalyticsTellsGiftsFromPurchases) {
  const auto& events = Single<AnalyticsService>();
  const auto offer = NewOffer<WorkshopShopOffer>();
  offer->Content = Content(EffectTypes::Fees, 3);
  ShopOfferPurchaseTracking::TrackWorkshopSuccess(*offer, false);
  ASSERT_TRUE(events.Last("workshop_bought"));
  EXPECT_EQ(events.Last("workshop_bought")->Find("type")->Text(), "fees");

  // The quantity is the one thing that differs from the call before. With 0 instead of 3 the same
  // offer, at the same price, is reported as a gift.
  offer->Content = Content(EffectTypes::Fees, 0);
  ShopOfferPurchaseTracking::TrackWorkshopSuccess(*offer, false);
  EXPECT_EQ(events.Count("workshop_gift"), 1);

  ShopOfferPurchaseTracking::TrackWorkshopSuccess(*offer, true);
  EXPECT_EQ(events.Count("newplayer_gift"), 0) << "nobody knows when the airline was founded";
  const auto airline = Make<APIJSON::AIRLINE::Airline>();
  airline->profile = Make<APIJSON::AIRLINE::Profile>();
  // From 18:00 on 29 May to 12:00 on 1 June are two days and 18 hours. The gift number counts
  // whole days, so it is "2" and not 3.
  airline->profile->createdAt.date = "2026-05-29 18:00:00";
  Single<UserInfoContainer>().UpdateAirline(airline);
  Single<ServerTime>().SetTime("2026-06-01 12:00:00");
  ShopOfferPurchaseTracking::TrackWorkshopSuccess(*offer, true);
  EXPECT_EQ(events.Last("newplayer_gift")->Find("giftNumber")->Text(), "2");
}

}  // namespace
