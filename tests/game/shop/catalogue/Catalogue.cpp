// The server's catalogue as offers, and the one store that holds them.
#include "engine/reflect/Json.h"
#include "game/api/ABTestingEvents.h"
#include "game/foundation/text/Clocks.h"
#include "game/shop/catalogue/AlwaysOneSpecialOffer.h"
#include "game/shop/catalogue/ShopDataContainer.h"
#include "game/ui/inputs/Tooltips.h"
#include "game/world/DUVContainer.h"
#include "tests/support/GameTest.h"

namespace {

using testing::ElementsAre;
using Offer = Ptr<IShopOffer>;

// Each test feeds JSON to the one ShopDataContainer and looks at the offers that come out. The
// member game is constructed before the body of the constructor, so the clock, the aircraft models
// and the categories are set up within it, and a test has just its offers left to read.
struct Catalogue : testing::Test {
  Catalogue() {
    // End dates are judged against this clock, so the dates in the tests lie just before or after
    // noon.
    Single<ServerTime>().SetTime("2026-06-01 12:00:00");
    Single<DUVContainer>().UpdateModels(Engine::FromJson<APIJSON::DUV_MODEL::ModelsListResult>(
        R"({"modelList":[{"id":3,"n":"A320","r":6100,"sp":830,"p":20,"td":2100,"ws":0.5,"snb":180},
                         {"id":4,"n":"777F","r":9200,"sp":890,"p":103,"td":2900,"ws":0.4,"snb":0}]})"));
    // Category 7 is read first but has the higher displayOrder, 3 against 2. The tests rely on
    // both orders: the list keeps the order of reading, so Value()[0] is 7 and Value()[1] is 8,
    // while the choice of the first category goes by displayOrder.
    ReadCategories(R"({"id":7,"name":"Packs","displayOrder":3,"isVisibleInFooter":true,
                       "subCategories":[{"id":70,"name":"Good ones","displayOrder":1,"isVisible":true},{"id":71}]},
                      {"id":8,"name":"Gifts","displayOrder":2,"subCategories":[{"id":80}]})");
  }

  static ShopDataContainer& TheShop() { return Single<ShopDataContainer>(); }
  static void ReadCategories(const std::string& categories) {
    TheShop().UpdateCategories(Engine::FromJson<APIJSON::Shop::CategoriesRaw>("{\"categories\":[" + categories + "]}"));
  }
  static void ReadOffers(const std::string& offers) {
    TheShop().UpdateOffers(Engine::FromJson<APIJSON::Shop::OffersRaw>("{\"offers\":[" + offers + "]}"));
  }
  // Reads a catalogue of one offer, with id 5 in sub-category 70, and returns it as a T. The
  // result is null if the store doesn't hold exactly one offer afterwards or if the offer is of
  // another kind, so a plain EXPECT_TRUE checks both.
  template <class T = IShopOffer>
  static Ptr<T> Read(const std::string& fields, const std::string& contents = R"({"effectType":"cvCoinBonus"})") {
    // The fields are spliced in between two commas, so they must not be empty. The contents may
    // be: that gives an empty list.
    ReadOffers(R"({"id":5,"subCategoryId":70,)" + fields + R"(,"content":[)" + contents + "]}");
    return TheShop().Offers().Count() == 1 ? Cast<T>(TheShop().Offers()[0]) : nullptr;
  }
  static std::vector<std::int64_t> Ids() {
    std::vector<std::int64_t> ids;
    for (const Offer& offer : TheShop().Offers()) ids.push_back(offer->Id);
    return ids;
  }

  GameTest game;
};

// The template doesn't decide alone. A gift with an aircraft inside becomes an
// AircraftGiftShopOffer when it is available or already collected, and a template that nobody
// knows falls back to a pack.
TEST_F(Catalogue, TellsTheKindsApart) {
  const std::string aircraft = R"({"effectType":"aircraft","aircraftModelId":3})";
  EXPECT_TRUE(Read<SpecialShopOffer>(R"("template":"big")"));
  EXPECT_TRUE(Read<SwapShopOffer>(R"("template":"swap")"));
  EXPECT_TRUE(Read<SingleContentShopOffer>(R"("template":"iapSmall")"));
  EXPECT_TRUE(Read<WorkshopShopOffer>(R"("template":"workshopSmall","isAvailable":true)"));
  EXPECT_TRUE(Read<AircraftShopOffer>(R"("template":"aircraft")", aircraft));
  EXPECT_TRUE(Read<GiftShopOffer>(R"("template":"gift")", aircraft)) << "one that can't be taken is a plain gift";
  EXPECT_TRUE(Read<AircraftGiftShopOffer>(R"("template":"gift","isAvailable":true)", aircraft));
  EXPECT_TRUE(Read<AircraftGiftShopOffer>(R"("template":"gift","hasBeenCollected":true)", aircraft));
  EXPECT_TRUE(Read<PackShopOffer>(R"("template":"something new")"));
  EXPECT_TRUE(Read<PackShopOffer>(R"("template":"pack")", "")) << "without contents";
}

TEST_F(Catalogue, ReadsPrices) {
  struct Case {
    const char* price;
    Models::Currency expected;
  };
  // Each text closes the currency and adds the cost behind it, so the first case reads
  // "purchaseCurrency":"tc","purchaseCost":30. The cost doesn't count everywhere: 30 still means
  // one ad, real money carries no amount, a cost of 0 makes the offer free, and an unknown
  // currency is taken for dollars.
  const Case cases[] = {{R"("tc","purchaseCost":30)", Models::TC(30)},
                        {R"("tc","purchaseCost":0)", Models::Free()},
                        {R"("cvc","purchaseCost":30)", Models::ZURedod(30)},
                        {R"("advertisment","purchaseCost":30)", Models::Ads(1)},
                        {R"("realMoney","purchaseCost":30)", Models::RealMoney()},
                        {R"("free","purchaseCost":30)", Models::Free()},
                        {R"("pesos","purchaseCost":30)", Models::Dollars(30)}};
  for (const auto& [price, expected] : cases)
    EXPECT_EQ(Read(Format(R"("purchaseCurrency":{0})", price))->Price, expected) << price;
}

// The promotion has a price of its own, which replaces the usual 200 unless the promotion is based
// on value.
TEST_F(Catalogue, APromotionChangesThePriceOrTheContents) {
  const auto promoted = [](const char* currency, const char* promo) {
    return Read<PackShopOffer>(Format(R"("purchaseCurrency":"{0}","purchaseCost":200,"promo":{1})", currency, promo))
        ->Promo;
  };
  const auto cheaper = promoted("cvc", R"({"value":-25,"purchaseCost":150,"picture":"p"})");
  // The value -25 is kept without its sign, and the final price is the 150 of the promotion.
  EXPECT_EQ(*cheaper, (ShopOfferPromo{"p", 25, false, Models::ZURedod(150)}));
  // Based on value, the promotion leaves the price at 200, and its own cost of 1 is ignored.
  EXPECT_EQ(promoted("cvc", R"({"value":50,"isBasedOnValue":true,"purchaseCost":1})")->FinalPrice,
            Models::ZURedod(200));
  // A free offer stays free whatever the promotion asks, and a value of 0 makes no promotion at
  // all.
  EXPECT_EQ(promoted("free", R"({"value":-25,"purchaseCost":150})")->FinalPrice, Models::Free());
  EXPECT_FALSE(promoted("cvc", R"({"value":0,"purchaseCost":150})"));
}

TEST_F(Catalogue, OfSeveralStatesTheLastOfTheHighestCounts) {
  // Two states share the highest priority, 5. A pack keeps one state, and of "a" and "b" the later
  // wins; "c" with priority 1 is dropped. A big offer keeps all three.
  const std::string states =
      R"("states":[{"priority":5,"type":"a"},{"priority":5,"type":"b"},{"priority":1,"type":"c"}])";
  const auto pack = Read<PackShopOffer>(states);
  ASSERT_EQ(pack->States.size(), 1u);
  EXPECT_EQ(pack->States[0].Type, "b");
  EXPECT_EQ(Read<SpecialShopOffer>(R"("template":"big",)" + states)->States.size(), 3u);
}

// The clock stands at 12:00:00. An end one second earlier is dropped while the offer itself stays
// in the catalogue; an end five seconds later is kept as it is.
TEST_F(Catalogue, AnEndThatHasPassedIsNone) {
  EXPECT_FALSE(Read(R"("endDate":{"date":"2026-06-01 11:59:59"})")->EndDate);
  EXPECT_EQ(Read(R"("endDate":{"date":"2026-06-01 12:00:05"})")->EndDate, DateTime(2026, 6, 1, 12, 0, 5));
}

TEST_F(Catalogue, ABigOfferHasRoomForItsContents) {
  // The contents arrive as 3x1, and the result shows that a big offer sets their size by their
  // number: up to the four tried here they are 2x2, with five they shrink to 1x1.
  const auto sizes = [](int count) {
    std::string contents;
    for (int i = 0; i < count; ++i) contents += R"({"effectType":"fees","size":"3x1"},)";
    // Takes off the comma after the last content. The count must be at least 1, since an empty
    // string has nothing to take off.
    contents.pop_back();
    std::string all;
    for (const auto& content : Read<SpecialShopOffer>(R"("template":"big")", contents)->Contents)
      all += content->Size + " ";
    return all;
  };
  EXPECT_EQ(sizes(4), "2x2 2x2 2x2 2x2 ");
  EXPECT_EQ(sizes(5), "1x1 1x1 1x1 1x1 1x1 ");
}

TEST_F(Catalogue, AnAircraftHasItsFiguresAndItsPicture) {
  const std::string skin = R"(,"skin":{"id":7,"label":"Dawn","type":2,"picturePath":{"medium":"m","big":"b"}})";
  const auto offer = Read<AircraftShopOffer>(R"("template":"aircraft","picturePath":"own")",
                                             R"({"effectType":"aircraft","aircraftModelId":4)" + skin + "}");
  // The big picture of the skin goes before the picture of the offer, "own", which is used further
  // down where there is no skin.
  EXPECT_EQ(offer->ImagePath, "b");
  // The range is looked up by aircraftModelId among the models that the fixture read: model 4 has
  // 9200.
  EXPECT_EQ(offer->RangeKm, 9200);
  EXPECT_TRUE(offer->IsFullCargo());
  EXPECT_EQ(offer->AircraftLivery->Type, AircraftLiveryType::Vazirudoz);

  const auto unpainted = Read<AircraftShopOffer>(R"("template":"aircraft","picturePath":"own")",
                                                 R"({"effectType":"aircraft","aircraftModelId":3})");
  EXPECT_EQ(unpainted->ImagePath, "own");
  EXPECT_FALSE(unpainted->AircraftLivery);
}

// Model 99 isn't among the models of the fixture. Its content is dropped with an error, but the
// pack stays with the contents that could be read, here the fees with their amount of 2 as
// quantity.
TEST_F(Catalogue, AnUnknownAircraftIsLeftOutOfAPack) {
  game.ExpectError("Could not retrieve aircraft model from the aircraft data 99");
  const auto pack = Read<PackShopOffer>(
      R"("template":"pack")", R"({"effectType":"aircraft","aircraftModelId":99},{"effectType":"fees","amount":2})");
  ASSERT_EQ(pack->Contents.size(), 1u);
  EXPECT_EQ(pack->Contents[0]->Quantity, 2);
  EXPECT_EQ(pack->Contents[0]->TooltipText.ToString(), "Not implemented");
}

TEST_F(Catalogue, WhatCannotBeReadIsLeftOutAlone) {
  // Offer 2 has no content to swap, so it turns into an EmptyShopOffer, whose id is 0; that is why
  // the next error names 0 and not 2. Offer 3 is a workshop offer without isAvailable, and offer 4
  // has an end that is no date. Offer 6 names an unknown sub-category, which is an error too but
  // doesn't remove it.
  game.ExpectError("No content for a swap offer");
  game.ExpectError("Removed EmptyShopOffer with id 0");
  game.ExpectError("Removed WorkshopShopOffer with id 3");
  game.ExpectError("date = soon");
  game.ExpectError("The date <soon> couldn't be parsed");
  game.ExpectError("Could not read the offer 4: its end is no date");
  game.ExpectError("Unknown subcategory ID : 12");
  ReadOffers(R"({"id":1,"subCategoryId":70},{"id":2,"subCategoryId":70,"template":"swap"},
                {"id":3,"subCategoryId":70,"template":"workshopBig","content":[{"effectType":"fees"}]},
                {"id":4,"subCategoryId":70,"endDate":{"date":"soon"}},{"id":6,"subCategoryId":12},{"id":5,"subCategoryId":70})");
  // The offers keep the order of the reply and aren't sorted by id. GetNextOffer and
  // GetPreviousOffer walk in this order and give null at either end.
  EXPECT_THAT(Ids(), ElementsAre(1, 6, 5));
  EXPECT_FALSE(TheShop().GetOffer(6)->ShopCategory);
  EXPECT_EQ(TheShop().GetNextOffer(TheShop().GetOffer(6))->Id, 5);
  EXPECT_FALSE(TheShop().GetNextOffer(TheShop().GetOffer(5)));
  EXPECT_FALSE(TheShop().GetPreviousOffer(TheShop().GetOffer(1)));
}

// A purchase takes one from what remains and also ends the question to confirm. Offer 1 goes from
// 2 to 1 and stays, then from 1 to 0 and leaves the store. Offer 2 has no limit, so buying it
// changes nothing in the list.
TEST_F(Catalogue, APurchaseCountsDown) {
  ReadOffers(R"({"id":1,"subCategoryId":70,"remaining":2},{"id":2,"subCategoryId":70})");
  const Offer limited = TheShop().GetOffer(1), unlimited = TheShop().GetOffer(2);
  limited->AskToConfirm();
  EXPECT_TRUE(limited->IsInConfirmation());
  TheShop().ProcessOfferPurchase(limited);
  EXPECT_FALSE(limited->IsInConfirmation());
  EXPECT_EQ(Cast<ILimitedOffer>(limited)->Remaining.Value(), 1);
  TheShop().ProcessOfferPurchase(unlimited);
  EXPECT_THAT(Ids(), ElementsAre(1, 2));
  TheShop().ProcessOfferPurchase(limited);
  EXPECT_THAT(Ids(), ElementsAre(2));
}

TEST_F(Catalogue, ACollectedGiftStaysButNoLongerWaits) {
  // The fragment closes its own brace, so the line that joins the two gifts just opens them.
  // Sub-category 80 puts them into category 8.
  const std::string gift =
      R"("template":"gift","isAvailable":true,"subCategoryId":80,"content":[{"effectType":"fees"}]})";
  ReadOffers(R"({"id":1,)" + gift + R"(,{"id":2,)" + gift);
  const Ptr<ShopCategory> gifts = TheShop().CategoriesProperty().Value()[1];
  // The category is listed once, however many gifts wait in it, and leaves the list with the last
  // one. The gifts themselves stay in the store after they are collected, so the count is still 2.
  EXPECT_THAT(TheShop().GetCategoriesWithGift(), ElementsAre(gifts));
  TheShop().ProcessOfferPurchase(TheShop().GetOffer(1));
  EXPECT_THAT(TheShop().GetCategoriesWithGift(), ElementsAre(gifts));
  TheShop().ProcessOfferPurchase(TheShop().GetOffer(2));
  EXPECT_TRUE(TheShop().GetCategoriesWithGift().empty());
  EXPECT_EQ(TheShop().Offers().Count(), 2u);
}

TEST_F(Catalogue, TheFirstCategoryIsTheLowestWithOffers) {
  ReadOffers(R"({"id":1,"subCategoryId":70})");
  // By displayOrder category 8 would come before 7, but it has no offers and is passed over.
  TheShop().SelectFirstVisibleCategory();
  const Ptr<ShopCategory> packs = TheShop().CategoriesProperty().Value()[0];
  EXPECT_EQ(TheShop().SelectedCategory().Value(), packs) << "the gifts come first, but there are none";

  int chosen = 0;
  // The subscription comes after the automatic choice, so it counts manual choices alone; choosing
  // the selected category again isn't reported.
  TheShop().OnCategorySelectedManually() | Subscribe([&] { ++chosen; });
  packs->SelectManually();
  EXPECT_EQ(chosen, 0) << "it was selected already";
  TheShop().ClearOffers();
  // With no offers left no category qualifies, and the selection becomes null instead of keeping
  // the old category.
  TheShop().SelectFirstVisibleCategory();
  EXPECT_FALSE(TheShop().SelectedCategory().Value());
}

// ---------------------------------------------------------------- The test group

struct SpecialOfferGroup : Catalogue {
  // Puts the player into the group before a test reads its offers. The base constructor has read
  // the categories by then, but no offers.
  SpecialOfferGroup() { Single<ABTestingEvents>().Update("special_offer_auto_fill", true); }

  // Makes the JSON of one offer with a promotion, from effect types separated by spaces. Format
  // fills in the numbered braces and leaves those of the JSON as they are.
  static std::string Pack(int id, const std::string& effects, const char* kind = "pack") {
    std::string contents;
    for (const std::string& effect : Engine::Split(effects, " ")) contents += R"({"effectType":")" + effect + "\"},";
    contents.pop_back();
    return Format(R"({"id":{0},"subCategoryId":70,"template":"{1}","promo":{"value":20},"content":[{2}]})", id, kind,
                  contents);
  }
};

TEST_F(SpecialOfferGroup, GetsAPromotionAsItsBigOffer) {
  // All three have a promotion, but pack 3 holds two currencies, so it is turned into the big
  // offer and moved to the front, before 1 and 2.
  ReadOffers(Pack(1, "dollarBonus fees fees") + "," + Pack(2, "cvCoinBonus", "swap") + "," +
             Pack(3, "travelCardBonus cvCoinBonus"));
  EXPECT_THAT(Ids(), ElementsAre(3, 1, 2)) << "a pack of two currencies before a swap";
  const auto special = Cast<SpecialShopOffer>(TheShop().GetOffer(3));
  ASSERT_TRUE(special);
  EXPECT_EQ(special->BackgroundImagePath, AlwaysOneSpecialOfferUtils::DefaultBackgroundImage);
  const auto& categories = TheShop().CategoriesProperty().Value();
  // The big offer gets a category of its own, put before the two of the fixture. It reports to
  // analytics under the id of the category that stood first until then, 7.
  ASSERT_EQ(categories.size(), 3u);
  EXPECT_EQ(special->ShopCategory, categories[0]);
  EXPECT_EQ(categories[0]->AnalyticId, 7) << "that of the one that was first";

  ReadOffers(Pack(1, "dollarBonus fees fees") + "," + Pack(2, "cvCoinBonus", "swap"));
  EXPECT_TRUE(Cast<SpecialShopOffer>(TheShop().GetOffer(2))) << "a swap before a pack of one";
}

// One big offer is enough to leave the catalogue as it is, even though pack 1 would have been
// chosen. Without a big offer a pack still needs a currency: one with nothing but fees isn't
// turned into one.
TEST_F(SpecialOfferGroup, LeavesACatalogueWithABigOfferAlone) {
  ReadOffers(Pack(1, "travelCardBonus cvCoinBonus") + "," + Pack(2, "fees", "big"));
  EXPECT_THAT(Ids(), ElementsAre(1, 2));
  ReadOffers(Pack(1, "fees fees"));
  EXPECT_FALSE(Cast<SpecialShopOffer>(TheShop().GetOffer(1))) << "nothing fits";
}

TEST_F(SpecialOfferGroup, WithoutCategoriesTheNewOneReportsItsOwnId) {
  // Clear takes the categories away too, so there is no first one whose id could be borrowed, and
  // the new category falls back to its fake id.
  TheShop().Clear();
  ReadOffers(Pack(1, "travelCardBonus cvCoinBonus"));
  const auto& categories = TheShop().CategoriesProperty().Value();
  ASSERT_EQ(categories.size(), 1u);
  EXPECT_EQ(categories[0]->AnalyticId, AlwaysOneSpecialOfferUtils::SpecialOfferCategoryFakeId);
}

}  // namespace
