// The catalogue as rows of the shop's list.
#include "engine/reflect/Json.h"
#include "game/shop/cards/ShopOfferViews.h"
#include "game/shop/screen/ShopOffersAdapter.h"
#include "tests/game/shop/cards/ShopOffers.h"

namespace {

using Shop::Constants::ShopOfferViewTypes;
using testing::ElementsAre;

// Gives offers straight to the organizer, without the store or a screen, and compares the stable
// ids of the rows that it returns. Rows, positions and views are kept in the fixture, so a test
// can look at them after calling Rows.
struct ShopRows : testing::Test {
  Ptr<ShopSubCategory> NewSubCategory(std::int64_t id, bool hasHeader) {
    return Make<ShopSubCategory>(
        ShopSubCategory{.Id = id, .Title = Vudide::LocalizedString::FromText("Title"), .IsVisible = hasHeader});
  }
  template <class Offer>
  void Sell(std::int64_t id, const Ptr<ShopCategory>& category, const Ptr<ShopSubCategory>& subCategory) {
    const auto offer = NewOffer<Offer>(id);
    // Replaces the sub-category that NewOffer made, which is a new object for each offer. Offers
    // belong together here when they share the same pointer.
    offer->ShopCategory = category;
    offer->ShopSubCategory = subCategory;
    offers.push_back(offer);
  }
  std::vector<std::string> Rows() {
    std::vector<std::string> ids;
    rows = ShopOffersAdapterOrganizer(offers).Organize(positions, views);
    for (const auto& row : rows) ids.push_back(RidiridoRV::StableIdOf(row.Data));
    return ids;
  }

  GameTest game;
  const Ptr<ShopCategory> first = Make<ShopCategory>(), second = Make<ShopCategory>();
  const Ptr<ShopSubCategory> framed = NewSubCategory(1, true), framedToo = NewSubCategory(2, true),
                             plain = NewSubCategory(3, false);
  std::vector<Ptr<IShopOffer>> offers;
  std::vector<RidiridoRV::TypedItem> rows;
  ShopOffersAdapterOrganizer::CategoryPositions positions;
  ShopOffersAdapterOrganizer::OfferViews views;
};

TEST_F(ShopRows, AFrameAroundEachSubCategoryWithAHeader) {
  Sell<PackShopOffer>(10, first, framed);
  Sell<PackShopOffer>(11, first, framed);
  Sell<PackShopOffer>(12, first, framedToo);
  Sell<PackShopOffer>(13, second, plain);
  Sell<PackShopOffer>(14, second, plain);
  // The rows in between are named after the offer that follows them, as "cat_11_inside" before 11,
  // or after the sub-category that they open or close. Without a header there is no start and no
  // end, just spaces.
  EXPECT_THAT(Rows(), ElementsAre("subCat_1_start", "10", "cat_11_inside", "11", "subCat_1_end",  //
                                  "subCat_2_space", "subCat_2_start", "12", "subCat_2_end",       //
                                  "subCat_3_space", "13", "pack_14_space", "14"));
  // Both numbers are rows and both count as inside. The first category runs from its start at 0 to
  // the end of its second frame at 8, including the space between the frames; the second begins
  // with its space at 9 and ends with offer 14 at 12.
  EXPECT_EQ(positions.At(first), std::pair(0, 8));
  EXPECT_EQ(positions.At(second), std::pair(9, 12)) << "from the space before its first card";
}

TEST_F(ShopRows, SmallOffersOfOneSubCategoryStandInPairs) {
  // Three small offers make one pair and one left over. Offer 22 stays alone although 23 is small
  // too, because 23 belongs to the next sub-category.
  for (int id = 20; id < 23; ++id) Sell<SingleContentShopOffer>(id, first, framed);
  Sell<SingleContentShopOffer>(23, first, framedToo);
  Sell<PackShopOffer>(24, first, framedToo);
  EXPECT_THAT(Rows(), ElementsAre("subCat_1_start", "20_21", "cat_22_inside", "22", "subCat_1_end",  //
                                  "subCat_2_space", "subCat_2_start", "23", "cat_24_inside", "24", "subCat_2_end"));
  // Both offers of a pair lead to the same view, so either of them can find the row that they
  // share.
  EXPECT_EQ(views.at(offers[0]), views.at(offers[1]));
  EXPECT_TRUE(Entry<bool>(rows[1].Data, "DisplaySubCategory"));
  EXPECT_EQ(rows[1].ViewType, static_cast<std::uint32_t>(ShopOfferViewTypes::SingleContent));
}

TEST_F(ShopRows, OffersFromNowhereAreFramedLikeThoseWithoutAHeader) {
  Sell<PackShopOffer>(30, first, framed);
  Sell<PackShopOffer>(31, nullptr, nullptr);
  Sell<PackShopOffer>(32, nullptr, nullptr);
  Sell<PackShopOffer>(33, second, plain);
  EXPECT_THAT(Rows(), ElementsAre("subCat_1_start", "30", "subCat_1_end", "cat_31_space", "31", "pack_32_space", "32",
                                  "subCat_3_space", "33"));
  // Offers without a category get rows but no position. They don't stretch the category before
  // them either: it ends at row 2, with its frame.
  EXPECT_EQ(positions.Count(), 2u);
  EXPECT_EQ(positions.At(first), std::pair(0, 2));
}

// ---------------------------------------------------------------- On the screen

struct ShopList : testing::Test {
  ShopList() {
    // The categories are there before the list is shown, but no offers, so a test starts with the
    // shapes that stand for cards still to come. The first sub-category has a header and the
    // second has none, which decides the rows around their offers.
    TheShop().UpdateCategories(Engine::FromJson<APIJSON::Shop::CategoriesRaw>(
        R"({"categories":[{"id":1,"isVisibleInFooter":true,"subCategories":[{"id":1,"name":"Pairs","isVisible":true}]},
                          {"id":2,"isVisibleInFooter":true,"subCategories":[{"id":2}]}]})"));
    list = &game.ShowWritten(R"(<list size="1640 900"><ShopOffersAdapter><itemViewHolders>
        <item value="shop/cards/singlecontent"/><item value="shop/cards/pack"/><item value="shop/screen/categorybegin"/>
        <item value="shop/screen/categoryinside"/><item value="shop/screen/categoryend"/><item value="shop/screen/offerspace"/>
        <item value="shop/screen/categoryspace"/><item value="shop/screen/skeleton"/><item value="shop/screen/bigskeleton"/>
      </itemViewHolders></ShopOffersAdapter><ShopOfferConfirmationChecker/></list>)");
    game.Frames(3);
  }

  static ShopDataContainer& TheShop() { return Single<ShopDataContainer>(); }
  void Sell(const char* kind, std::vector<int> subCategories) {
    APIJSON::Shop::OffersRaw reply;
    for (const int subCategory : subCategories) {
      // The ids follow the place in the reply: the first offer is 10, the next 11 and so on. The
      // tests ask the store for them by these numbers.
      reply.offers.push_back({.id = static_cast<int>(reply.offers.size()) + 10,
                              .subCategoryId = subCategory,
                              .template_ = kind,
                              .content = {{}}});
    }
    TheShop().UpdateOffers(reply);
    game.Frames(3);
  }
  ShopOffersAdapter& Adapter() { return *list->GetDownward<ShopOffersAdapter>(); }
  // Row 0 is the beginning of the frame, so the first pair is row 1. Its model holds the two cards
  // under "First" and "Second".
  AnyModel Half(const char* which) { return Entry<AnyModel>(Adapter().GetItemAt(1), which); }

  GameTest game;
  Engine::Object* list = nullptr;
};

TEST_F(ShopList, ShowsShapesUntilThereAreOffers) {
  EXPECT_EQ(Adapter().Count(), 22);
  bool isReady = false;
  // The 22 shapes don't count as ready. The signal comes with the first offers, whose one card
  // stands at row 1 between the beginning and the end of its frame, three rows in all.
  Adapter().OnAdapterInitialized() | Subscribe([&] { isReady = true; });
  EXPECT_FALSE(isReady);
  Sell("pack", {1});
  EXPECT_TRUE(isReady);
  EXPECT_EQ(Adapter().Count(), 3);
  EXPECT_EQ(Adapter().GetOfferPosition(TheShop().GetOffer(10)), 1);
  EXPECT_EQ(Adapter().GetOfferPosition(nullptr), ShopOffersAdapter::NoRow);
}

TEST_F(ShopList, AnOfferIsBoundAgainInItsPair) {
  // Two small offers of one sub-category share a single row. A question to either has to bind that
  // row again with the right half asking; the number of rows stays at 3.
  Sell("iapSmall", {1, 1});
  const auto isAsking = [&](const char* half) { return Entry<bool>(Half(half), "IsInConfirmationState"); };
  TheShop().GetOffer(11)->AskToConfirm();
  EXPECT_FALSE(isAsking("First"));
  EXPECT_TRUE(isAsking("Second"));
  EXPECT_EQ(Text(Half("Second"), "SubCategoryTitle"), "") << "only the upper half has it";
  // One offer asks at a time: the question to 10 takes back the one to 11, in the same row.
  TheShop().GetOffer(10)->AskToConfirm();
  EXPECT_TRUE(isAsking("First"));
  EXPECT_FALSE(isAsking("Second"));
  EXPECT_EQ(Text(Half("First"), "SubCategoryTitle"), "Pairs");
  EXPECT_EQ(Adapter().Count(), 3);
}

TEST_F(ShopList, AQuestionBindsTwoRowsAgainAtMost) {
  Sell("pack", {1, 1, 1, 1});
  // Asked before the counting starts, so that the next question has an earlier one to end.
  TheShop().GetOffer(10)->AskToConfirm();
  int bound = 0;
  Adapter().Items().ObserveReplace() | Subscribe([&] { ++bound; });
  TheShop().GetOffer(12)->AskToConfirm();
  // One row for offer 10, which stops asking, and one for 12, which starts. Cancelling binds just
  // the row of 12 again, which makes three.
  EXPECT_EQ(bound, 2);
  TheShop().GetOffer(12)->CancelConfirmation();
  EXPECT_EQ(bound, 3);
}

TEST_F(ShopList, TheOthersStillAskWhenAnOfferHasGone) {
  Sell("pack", {1, 1, 1});
  const auto last = TheShop().GetOffer(12);
  // With one left, the purchase uses the offer up and removes it from the store. The list shrinks
  // from 7 rows to 5: three cards with two gaps and the frame become two cards with one gap.
  Cast<ILimitedOffer>(last)->SetRemaining(1);
  TheShop().ProcessOfferPurchase(last);
  game.Frames(3);
  ASSERT_EQ(Adapter().Count(), 5);
  // The list has been rebuilt by now. A question must still reach the row of an offer that stayed.
  TheShop().GetOffer(10)->AskToConfirm();
  EXPECT_TRUE(Entry<bool>(Adapter().GetItemAt(1), "IsInConfirmationState"));
}

TEST_F(ShopList, TheCategoryIsTheOneThatFillsTheScreen) {
  // Gives 11 rows: the first category has 0 to 8, a frame with four cards and three gaps, and the
  // second has 9 and 10, a space and one card.
  Sell("pack", {1, 1, 1, 1, 2});
  const auto first = TheShop().CategoriesProperty().Value()[0], second = TheShop().CategoriesProperty().Value()[1];
  const auto category = [&](int from, int to) { return Adapter().GetCategoryFromPositions(from, to, true); };
  EXPECT_EQ(category(2, 4), first);
  // Of rows 3 to 10 the first category fills six and the second two, yet the second wins because
  // none of its rows is cut off. A range that starts at -1 gives no category.
  EXPECT_EQ(category(3, 10), second) << "it is there as a whole";
  EXPECT_FALSE(category(-1, 4));
  // A hidden category can't be the answer, so the same rows now give the first one.
  second->IsVisible = false;
  EXPECT_EQ(category(3, 10), first);
}

}  // namespace
