/*
 * Checks the rules that apply when aircraft are bought: how full a cabin may be, what discount an
 * order earns, how a catalogue entry becomes a model and which liveries cost nothing. The cabin
 * and discount rules are mostly plain calculations, but cargo depends on the airline held in
 * AirlineInfo, which CarryCargo sets. The livery tests work on one shared counter: it is filled
 * with an allowance, uses are added and taken away, and the price of a skin follows from what the
 * counter has granted so far.
 */
#include <gtest/gtest.h>

#include "engine/reflect/Json.h"
#include "game/foundation/settings/Connection.h"
#include "game/world/AircraftConfigurationUtils.h"
#include "game/world/AirlineInfo.h"
#include "game/world/LoadingContainer.h"
#include "game/world/models/AircraftCatalogue.h"
#include "game/world/models/FreeLiveries.h"
#include "game/world/records/Aircrafts.h"
#include "tests/support/GameTest.h"

namespace {

namespace Rules = AircraftConfigurationUtils;
using AircraftPurchaseUtils::AircraftSkinStatus;

void CarryCargo() {
  Single<AirlineInfo>().RefreshAirlineInfo(
      Engine::FromJson<APIJSON::AIRLINE::Airline>(R"({"profile": {"hasCargo": true}})"));
}

TEST(CabinRules, TheFullerOfLoadAndSpaceLimitsACabin) {
  // A hundred passengers fill half of 200 places and, at a tenth of the payload each, 10 of 20, so
  // both come to 50; a tie is put down to space. Five units of cargo raise the load to 15 of 20,
  // which is 75 and now decides.
  const Rules::Fill tie = Rules::GetBestFillPercent(100, 0, 0, 0, 200, 20);
  EXPECT_EQ(tie.percent, 50);
  EXPECT_FALSE(tie.fromLoad);
  const Rules::Fill heavy = Rules::GetBestFillPercent(100, 0, 0, 5, 200, 20);
  EXPECT_EQ(heavy.percent, 75);
  EXPECT_TRUE(heavy.fromLoad);
  // With no places at all, the share of space is 0 instead of a division by zero.
  EXPECT_EQ(Rules::GetBestFillPercent(0, 0, 0, 10, 0, 20).loadVolumePrc, 0);
  // A tiny excess over 100 is let through so that rounding in the sums can't forbid a full cabin.
  // The limit lies between these two values.
  EXPECT_TRUE((Rules::Fill{100.000004}.IsAllowed()));
  EXPECT_FALSE((Rules::Fill{100.00001}.IsAllowed()));
  EXPECT_FALSE(Rules::IsAllowed(0, 0, 0, 0, 100, 0)) << "nothing fits without a payload";
  EXPECT_EQ(Rules::GetEmptiness(0, 0, 0, 0, 200, 20), 100);
  // 139 of 200 places are 69.5 percent, and the 30.5 left over is given as 30. The next case is
  // filled to 150 percent and stops at 0 instead of going to -50.
  EXPECT_EQ(Rules::GetEmptiness(139, 0, 0, 0, 200, 30), 30);
  EXPECT_EQ(Rules::GetEmptiness(300, 0, 0, 0, 200, 20), 0);
}

TEST(CabinRules, ANewCabinTakesTheCargoThatIsLeft) {
  GameTest game;
  EXPECT_EQ(Rules::GetCargoInitValue(true, 12.7, 0, 0, 0), 0);
  CarryCargo();
  // What is left of the payload is cut to whole units, 12.7 to 12. A hundred passengers take 10
  // off it, so 20 leaves 10, while 5 would leave -5 and gives 0.
  EXPECT_EQ(Rules::GetCargoInitValue(true, 12.7, 0, 0, 0), 12);
  EXPECT_EQ(Rules::GetCargoInitValue(false, 20, 100, 0, 0), 10);
  EXPECT_EQ(Rules::GetCargoInitValue(false, 5, 100, 0, 0), 0);
}

TEST(Discounts, FollowTheirCurves) {
  const std::pair<int, double> byCount[] = {{-1, 0},    {2, 0.5},   {4, 1.25},  {8, 2.2}, {13, 3.25}, {17, 4.17},
                                            {20, 4.67}, {23, 5.12}, {25, 5.38}, {30, 6},  {31, 10}};
  for (const auto& [count, percent] : byCount) EXPECT_EQ(Rules::GetDiscountBasedOnAircraftNumber(count), percent);
  const std::pair<double, double> byPrice[] = {{0, 0},      {50e6, 0.22}, {225e6, 1},  {300e6, 1.29}, {500e6, 2.05},
                                               {1e9, 3.83}, {2e9, 5.7},   {5e9, 8.17}, {7.6e9, 10}};
  for (const auto& [price, percent] : byPrice) EXPECT_EQ(Rules::GetDiscountBasedOnTotalPrice(price), percent);

  // A single aircraft earns nothing, however high its price.
  EXPECT_EQ(Rules::GetGeneralDiscount(1, 8e9, 12), 0);
  EXPECT_EQ(Rules::GetGeneralDiscount(2, 100e6, 12), 0.72);
  EXPECT_EQ(Rules::GetGeneralDiscount(3, 225e6, 12), 1.5);
  // The two discounts aren't simply added: 1e9 alone earns 3.83 and eight aircraft already 2.2,
  // but ten for 1e9 get 5.13. The last argument is an upper limit, which the next case reaches.
  EXPECT_EQ(Rules::GetGeneralDiscount(10, 1e9, 12), 5.13);
  EXPECT_EQ(Rules::GetGeneralDiscount(31, 8e9, 12), 12);
  EXPECT_EQ(Rules::ApplyReductionOnPrice(Models::Dollars(100'000'000), 3.9).Value(), 96'100'000);
  // Halves go to the even neighbour: 12.5 becomes 12 and 7.5 becomes 8.
  EXPECT_EQ(Rules::ApplyReductionOnPrice(Models::Dollars(25), 50).Value(), 12);
  EXPECT_EQ(Rules::ApplyReductionOnPrice(Models::Dollars(15), 50).Value(), 8);
}

TEST(AircraftCatalogue, AnEntryBecomesAModel) {
  GameTest game;
  CarryCargo();
  auto entry = Engine::FromJson<APIJSON::AIRCRAFTS::AircraftBuy>(R"({
    "name": "Heron", "manufacturer": {"name": "Avia"}, "speed": 800, "payload": 20, "haul": "cargo",
    "price": {"raw": 1234.99, "final": 1000, "zuredod": 7}, "seats": {"eco": 100, "bus": 0, "business": 12}})");
  const AircraftPurchaseModel model(entry, 3, 0);
  EXPECT_EQ(model.ModelFullName.ToString(), "Avia Heron");
  EXPECT_EQ(model.GrossPrice.Value(), 1234);
  EXPECT_EQ(model.PriceDollarsAndZURedod.ZURedod.Value(), 7);
  // The 12 comes from business, as bus is 0. The 112 passengers take 11.2 of the payload of 20,
  // and the 8.8 left is cut to 8 units of cargo.
  EXPECT_EQ(model.SeatAmounts, (SeatsModel{100, 12, 0, 8}));
  EXPECT_EQ(model.Haul, AircraftHaul::SH);
  EXPECT_EQ(model.RoundTripMinutesDuration, 0);
  EXPECT_EQ(AircraftPurchaseModel(model, 4, 810).RoundTripMinutesDuration, 255);

  // A licence takes the ZURedod price of 7 away. A speed of 0 must give a duration of 0, since no
  // time can be worked out by dividing by it.
  entry.hasLicence = true;
  entry.speed = 0;
  const AircraftPurchaseModel licensed(entry, 3, 810);
  EXPECT_EQ(licensed.PriceDollarsAndZURedod.ZURedod.Value(), 0);
  EXPECT_EQ(licensed.RoundTripMinutesDuration, 0);
}

TEST(AircraftCatalogue, ALiveryFindsTheBadgeOfItsKind) {
  GameTest game;
  const AircraftLivery early({}, AircraftLiveryType::Market, "", "");
  EXPECT_EQ(early.PastillePath(), "");
  Single<LoadingContainer>().UpdateLoading1(Engine::FromJson<APIJSON::LOADING::Loading1>(
      R"({"pastilles": [{"label": "", "image": "none"}, {"label": "skin.market", "image": "stall"}]})"));
  // PastillePath keeps what was found when the livery was built, before the list arrived.
  // GetPastillePath searches at the moment of the call and so finds the badge.
  EXPECT_EQ(early.PastillePath(), "");
  EXPECT_EQ(early.GetPastillePath(), "stall");
  EXPECT_EQ(AircraftExtensions::GetAircraftLiveryPastille(AircraftLiveryType::Constructor), "");
}

class FreeLiveries : public testing::Test {
 protected:
  // The asset has to be added before FindAsset can return it. Since game is declared ahead of
  // counter, it exists when this body runs and outlives the reference.
  FreeLiveries() {
    game.AddAsset("counter", "<AircraftPurchaseLiveryChoiceFreeVazirudozCounterScriptable/>");
    counter = Engine::FindAsset<FreeLiveryCounter>("counter");
  }
  AircraftSkin Own(int id) const {
    AircraftSkin skin;
    skin.ID = id;
    skin.ZURedod = Models::ZURedod(30);
    skin.IsFreeVazirudoz = true;
    skin.FreeVazirudozCounter = counter;
    return skin;
  }
  void Use(std::initializer_list<int> ids) const {
    for (const int id : ids) counter->IncreaseSkinUsage(Own(id));
  }
  std::int64_t PriceOf(int id) const { return Own(id).GetPriceToPaid().Value(); }

  GameTest game;
  Ref<FreeLiveryCounter> counter;
};

TEST_F(FreeLiveries, AReleasedAllowanceGoesToTheOneThatWaits) {
  counter->FillAndReinit(2, {1, 2, 3});
  // Three uses of skin 1 take up one allowance, not three, so skin 2 gets the second and skin 3
  // has to be paid for.
  Use({1, 1, 1, 2, 3});
  Lifetime lifetime;
  AircraftSkinStatus third{};
  AircraftPurchaseUtils::GetAircraftSkinStatusWithVazirudozFreeCheck(Own(3)) |
      Subscribe(lifetime, [&](AircraftSkinStatus status) { third = status; });
  EXPECT_EQ((std::vector{PriceOf(1), PriceOf(2), PriceOf(3)}), (std::vector<std::int64_t>{0, 0, 30}));
  EXPECT_EQ(third, AircraftSkinStatus::MustBePaid);

  counter->DecreaseSkinUsage(Own(2));
  game.Frames(1);
  EXPECT_EQ((std::vector{PriceOf(1), PriceOf(2), PriceOf(3)}), (std::vector<std::int64_t>{0, 30, 0}));
  EXPECT_EQ(third, AircraftSkinStatus::VazirudozFree);
}

TEST_F(FreeLiveries, NeverMoreAreFreeThanTheAllowance) {
  counter->FillAndReinit(1, {1, 2, 3});
  Use({1, 2, 2, 3});
  counter->DecreaseSkinUsage(Own(2));
  EXPECT_EQ(PriceOf(2), 30) << "one use fewer makes nothing free";
  // Skin 2 queued before skin 3 but has no uses left, so the allowance that skin 1 gives back
  // passes it by.
  counter->DecreaseSkinUsage(Own(2));
  counter->DecreaseSkinUsage(Own(1));
  EXPECT_TRUE(counter->SequentialFreeVazirudozRegisteredForSkinID(3)) << "what nobody uses doesn't wait";
  EXPECT_EQ(counter->SequentialCurrentFreeVazirudoz(), 1);

  counter->FillAndReinit(0, {});
  EXPECT_EQ(PriceOf(3), 30);
  // No use has been added since the refill, yet skin 3 gets the allowance: its earlier use
  // survived FillAndReinit.
  counter->FillAndReinit(1, {});
  EXPECT_TRUE(counter->SequentialFreeVazirudozRegisteredForSkinID(3));

  Connection::LogoutSubject().Next();
  EXPECT_TRUE(counter->IsCleared());
}

TEST_F(FreeLiveries, WhatIsOwnedOrHasNoPriceCostsNothing) {
  AircraftSkin skin = Own(1);
  // The skin is marked as free, but the counter was never filled, so there is no allowance to
  // cover it.
  EXPECT_EQ(skin.GetPriceToPaid().Value(), 30);
  skin.Purchased = true;
  EXPECT_EQ(AircraftPurchaseUtils::GetAircraftSkinStatus(skin), AircraftSkinStatus::Possessed);
  EXPECT_EQ(skin.GetPriceToPaid().Value(), 0);
  EXPECT_EQ(AircraftPurchaseUtils::GetAircraftSkinStatus({}), AircraftSkinStatus::Free);
}

}  // namespace
