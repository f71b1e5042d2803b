/*
 * Tests the purchase order without its screens: lines are added, changed and removed directly,
 * then totals, limits and the payload for the server are read back. The tests work on the order
 * held by the asset fleet/order/order, through lines that Add puts at hub 7. A cabin is limited
 * both by space and by load, while the price of a livery is settled across the lines together.
 */
#include "game/fleet/order/Order.h"

#include "engine/reflect/Json.h"
#include "game/world/DUVContainer.h"
#include "tests/game/fleet/order/SmallCatalogue.h"
#include "tests/support/GameTest.h"

namespace {

using Models::Seats;
using Error = AircraftConfigurationIntegrityError;

struct Order : testing::Test {
  OrderLine Add(const APIJSON::AIRCRAFTS::AircraftBuy& model) { return order.AddModel({model, 0, 0}, 7); }
  static AircraftSkin Livery(int id, int price) {
    AircraftSkin skin;
    skin.ID = id;
    skin.ZURedod = Models::ZURedod(price);
    return skin;
  }

  GameTest game;
  AircraftPurchasePayload& order = Engine::FindAsset<AircraftPurchasePayloadVariable>("fleet/order/order")->Value();
  APIJSON::AIRCRAFTS::AircraftBuy heron = ModelForSale(1, "Avia", "Heron", 50'000'000);
  Lifetime lifetime;
};

TEST_F(Order, CountsEveryLineAndNeverPassesItsLimit) {
  const OrderLine first = Add(heron);
  Add(ModelForSale(2, "Borea", "Swift", 1));
  EXPECT_EQ(order.AircraftTotalCountProperty().Value(), 2);
  const auto isFull = order.AircraftLimitReachedProperty();
  first->SetQuantity(97);
  EXPECT_FALSE(isFull.Value());
  // 97 + 1 + 1 = 99 fills the order, so the next Add returns an empty line.
  EXPECT_TRUE(Add(heron));
  EXPECT_TRUE(isFull.Value());
  EXPECT_FALSE(Add(heron));
  order.RemoveModel(first);
  EXPECT_EQ(order.AircraftTotalCountProperty().Value(), 2);
  // The Swift is now the oldest line left, yet the maker is still Avia. It changes once the logout
  // has emptied the order and a new first line is added.
  EXPECT_EQ(order.Manufacturer(), "Avia");

  Connection::LogoutSubject().Next();
  EXPECT_EQ(order.AircraftTotalCountProperty().Value(), 0);
  Add(ModelForSale(2, "Borea", "Swift", 1));
  EXPECT_EQ(order.Manufacturer(), "Borea");
}

TEST_F(Order, ARefusedCountStopsAtTheMostThatFitsAndSaysWhy) {
  heron.seats = {.eco = 150, .bus = 10};
  const OrderLine line = Add(heron);
  std::vector<Error> errors;
  line->IntegrityError() | Subscribe(lifetime, [&](const Error& error) { errors.push_back(error); });

  EXPECT_FALSE(line->SetSeat(Seats::Business, 17));
  // Economy takes 150 of 180 places and a business seat 1.8, so the other 30 hold 16. The load is
  // then 150 * 0.1 + 16 * 0.125 = 17 of 20, which leaves 3 for cargo.
  EXPECT_EQ(line->GetSeat(Seats::Business), 16);
  EXPECT_FALSE(line->SetSeat(Seats::Cargo, 2'000'000'000));
  EXPECT_EQ(line->GetSeat(Seats::Cargo), 3);
  EXPECT_EQ(errors, (std::vector<Error>{{Seats::Business, true, false}, {Seats::Cargo, false, true}}));
  // A negative count becomes 0 and is not a refusal. What stays aboard weighs 16 * 0.125 + 3 = 5.
  EXPECT_TRUE(line->SetSeat(Seats::Economic, -3));
  EXPECT_EQ(line->GetSeat(Seats::Economic), 0);
  game.Frames(1);
  EXPECT_EQ(line->CurrentLoadProperty().Value(), 5);
}

TEST_F(Order, ACabinThatCameOverfullStepsDown) {
  heron.seats = {.eco = 300, .bus = 10};
  const OrderLine line = Add(heron);
  EXPECT_FALSE(line->SetSeat(Seats::First, 1));
  EXPECT_EQ(line->GetSeat(Seats::First), 0);
  EXPECT_FALSE(line->SetSeat(Seats::Economic, 299));
  // The 10 business seats take 18 places, so 180 - 18 = 162 remain.
  EXPECT_EQ(line->GetSeat(Seats::Economic), 162);
}

TEST_F(Order, AddsUpItsPricesAndPaysALiveryOnce) {
  order.SetDiscount(AircraftPurchaseDiscountModel({12, 2, 10}));
  EXPECT_EQ(order.GetTotalPersonalPrice().Value(), 0);
  heron.price.zuredod = 5;
  const OrderLine first = Add(heron);
  const OrderLine second = Add(heron);
  EXPECT_EQ(order.GetTotalPersonalPrice().Value(), 99'280'000);
  // 2 % off 100,000,000; the total below takes a further 10 % off this.
  EXPECT_EQ(order.GetSubTotalWithoutAssistance().Value(), 98'000'000);
  EXPECT_EQ(order.GetTotalAssistancePrice().Value(), 88'200'000);

  first->SetQuantity(3);
  first->SetSkin(Livery(9, 40));
  second->SetSkin(Livery(9, 40));
  Add(heron);
  // Five aircraft cost 5 each, and livery 9 is charged once, to the first line that wears it.
  // Removing that line moves the 40 to the second at the next computation.
  order.ComputeSkinPriceToPaidForEachElement();
  EXPECT_EQ(order.ObservableGetZURedodPrice().Value().Value(), 5 * 5 + 40);
  EXPECT_EQ(second->SkinPriceToPaid().Value(), 0);
  order.RemoveModel(first);
  order.ComputeSkinPriceToPaidForEachElement();
  EXPECT_EQ(second->SkinPriceToPaid().Value(), 40);
}

TEST_F(Order, ADeletedLineGivesItsFreeLiveryBack) {
  const Ref counter = Engine::FindAsset<FreeLiveryCounter>("fleet/order/freeLiveries");
  counter->FillAndReinit(1, {9});
  AircraftSkin own = Livery(9, 40);
  own.IsFreeVazirudoz = true;
  own.FreeVazirudozCounter = counter;
  const OrderLine line = Add(heron);
  counter->IncreaseSkinUsage(own);
  line->SetSkin(own);
  EXPECT_EQ(counter->SequentialRemainingFreeVazirudoz(), 0);
  order.RemoveModel(line);
  EXPECT_EQ(counter->SequentialRemainingFreeVazirudoz(), 1);
}

TEST_F(Order, ALineWithoutALiveryIsSentInThatOfItsModel) {
  heron.seats = {.eco = 150, .bus = 10, .first = 2};
  const OrderLine line = Add(heron);
  EXPECT_FALSE(line->SkinIdToOrder());
  // The livery of the model arrives after the line was added, so the line must look it up when
  // asked.
  Single<DUVContainer>().UpdateModels(
      Engine::FromJson<APIJSON::DUV_MODEL::ModelsListResult>(R"({"modelList": [{"id": 1, "ds": 31}]})"));
  EXPECT_EQ(Engine::ToJson(order.ToWebPayload()),
            R"([{"aircraftId":1,"hubId":7,"quantity":1,"name":null,"aircraftSkinId":31,)"
            R"("seatsEco":150,"seatsBus":10,"seatsFirst":2,"payload":0}])");
}

}  // namespace
