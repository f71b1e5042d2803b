// A visit to the shop, from the door to the report.
#include "engine/reflect/Json.h"
#include "game/foundation/assets/SceneManagerUtils.h"
#include "game/shop/cards/ShopOfferExtensions.h"
#include "game/shop/catalogue/ShopDataContainer.h"
#include "game/shop/catalogue/ShopOriginTracker.h"
#include "game/shop/purchase/ShopManager.h"
#include "game/shop/screen/ShopOffersAdapter.h"
#include "game/shop/screen/ShopOpener.h"
#include "game/ui/Doors.h"
#include "game/ui/popups/CVPopupManager.h"
#include "game/ui/popups/PopupOpener.h"
#include "game/ui/recycler/RecyclerView.h"
#include "game/world/ResourcesContainer.h"
#include "game/world/records/ShopSession.h"
#include "tests/support/PopupTest.h"

namespace {

constexpr const char* Report = "/reporting/session-shop";
constexpr const char* Purchase = "/shop2023/store/purchase/item";

// The server's answers are in place before the opener is shown, because opening the shop asks for
// categories and offers at once. Packs 100 to 107 belong to subcategory 10, so to "Packs", and the
// free gift 200 belongs to 20, so to "Presents". Tests lean on that order: the gift stands below
// the eight packs.
struct ShopVisit : PopupTest {
  ShopVisit() {
    game.Server().Answer("/shop2023/categories", R"({"status":1,"categories":[
        {"id":1,"name":"Packs","displayOrder":1,"isVisibleInFooter":true,"subCategories":[{"id":10}]},
        {"id":2,"name":"Presents","displayOrder":2,"isVisibleInFooter":true,"subCategories":[{"id":20}]}]})");
    std::string offers;
    // Each pack ends in a comma, which holds only because gift 200 always follows as the last
    // element of the array.
    for (int id = 100; id < 108; ++id) {
      offers += Format(R"({"id":{0},"subCategoryId":10,"template":"pack","title":"Pack {0}","purchaseCurrency":"cvc",
                           "purchaseCost":50,"remaining":2,"legacyOfferType":"shop"},)",
                       id);
    }
    game.Server().Answer("/shop2023/offers", "{\"status\":1,\"offers\":[" + offers + R"({"id":200,"subCategoryId":20,
        "template":"gift","title":"Surprise","purchaseCurrency":"free","isAvailable":true,"legacyOfferType":"shop",
        "content":[{"effectType":"cvCoinBonus","amount":5}]}]})");
    game.Server().Answer(Report, R"({"status":1})");
    game.Server().Answer(Purchase, R"({"status":1})");
    game.ShowWritten(
        R"(<object><ShopOpener redirectionData="shop/screen/redirection" shopScreen="shop/screen/screen"/></object>)");
    Single<ResourcesContainer>().ZuRedod.SetValue(1000);
  }

  // An empty category and offer -1 express no wish. Waiting for "Pack 100" and then for rest means
  // that the rows are in place when a test goes on.
  void Open(const std::string& category = "", std::int64_t offer = -1) {
    Doors::OpenShop(category, offer, false);
    game.WaitFor("Pack 100").WaitForRest();
  }
  // Takes whatever is on top of the stack, so a dialog over the shop must be closed before this is
  // called. The second is for the closing, since the scene is still open a few frames after the
  // pop.
  void Leave() {
    Engine::TheAsset<ScreenStack>()->PopLast();
    game.Seconds(1);
    EXPECT_FALSE(IsOpen());
  }
  static bool IsOpen() { return SceneManagerUtils::IsSceneOpened("Shop"); }
  static ShopDataContainer& TheShop() { return Single<ShopDataContainer>(); }
  static int FirstRow() { return Engine::FindFirst<RecyclerView>()->Scroller().AdapterPosition().Value(); }
  // The report is read from the request that the server got last, so call this after Leave, as the
  // visit's totals are complete then.
  ShopAnalyticsAPI::SessionData LastReport() {
    return Engine::FromJson<ShopAnalyticsAPI::SessionData>(game.Server().Last(Report).Field("data"));
  }
};

// The second call comes before the first has finished, yet the categories are fetched once. Its
// wish for offer 200 replaces the one for "Packs": the first row lies beyond 5, towards the gift.
// A third call on the open shop only scrolls, back to row 0.
TEST_F(ShopVisit, OpensOnceHoweverOftenItIsAskedTo) {
  Doors::OpenShop("Packs", -1, false);
  Doors::OpenShop("", 200, false);
  game.WaitFor("Surprise").WaitForRest();
  EXPECT_EQ(game.Server().Count("/shop2023/categories"), 1);
  EXPECT_GT(FirstRow(), 5) << "the last wish counts";
  Doors::OpenShop("Packs", -1, false);
  game.Seconds(0.5);
  EXPECT_EQ(game.Server().Count("/shop2023/categories"), 1);
  EXPECT_EQ(FirstRow(), 0);
  Leave();
}

// Two frames after the pop the scene still counts as open, which is the moment under test. The
// request must lead to a fresh opening, hence the second fetch of the categories.
TEST_F(ShopVisit, OpensAgainWhenItWasClosing) {
  Open();
  Engine::TheAsset<ScreenStack>()->PopLast();
  game.Frames(2);
  ASSERT_TRUE(IsOpen());
  // The origin has to be set before the opening that it describes. It lasts for that visit, is
  // emptied when the player leaves, and still reaches the report.
  Doors::SetShopOrigin("viz");
  // Neither category is called "Gift"; the word matches the template of offer 200, and the list is
  // expected to go down there.
  Open("Gift");
  EXPECT_EQ(game.Server().Count("/shop2023/categories"), 2);
  EXPECT_EQ(Single<ShopOriginTracker>().Origin(), "viz");
  EXPECT_GT(FirstRow(), 5);
  Leave();
  EXPECT_EQ(Single<ShopOriginTracker>().Origin(), "");
  EXPECT_EQ(LastReport().data.origin, "viz");
}

TEST_F(ShopVisit, WhatFailsInItLeavesThePageBelow) {
  // This popup is the page below. It must be the one popup left at the end, after a refused
  // purchase and after an opening that failed.
  PopupOpener::OpenLineCreationHubSelection();
  game.Seconds(1);
  Open();
  game.Server().Answer(Purchase, R"({"status":0,"errorCode":20,"message":"Sold out"})");
  game.ExpectError("Sold out");
  Single<ShopManager>().OffersPurchase().PurchaseSwap(TheShop().GetOffer(100));
  game.Tap("OK").Seconds(1);
  Leave();

  // Now the opening itself fails. Nobody calls Leave here: once the message is confirmed, the shop
  // has to close by itself.
  game.Server().Fail("/shop2023/offers", Engine::WebResult::HttpError);
  game.ExpectError("Something went wrong");
  Doors::OpenShop("", -1, false);
  game.Tap("OK").Seconds(3);
  EXPECT_FALSE(IsOpen());
  EXPECT_EQ(CVPopupManager::Instance()->NPopupsOpened(), 1);
}

TEST_F(ShopVisit, TellsTheServerWhatThePlayerDid) {
  Open();
  game.Seconds(5);
  // Two clicks on one offer make a single entry with clicked = 2, not two entries. Choosing the
  // second category by hand is what its footerClicked of 1 counts, while the five seconds before
  // it go to the first.
  TheShop().NotifyOfferClicked(TheShop().GetOffer(100));
  TheShop().NotifyOfferClicked(TheShop().GetOffer(100));
  TheShop().CategoriesProperty().Value()[1]->SelectManually();
  game.Seconds(0.5);
  Leave();
  const auto report = LastReport();
  ASSERT_EQ(report.durationPerCategories.size(), 2u);
  const auto& packs = report.durationPerCategories[0];
  EXPECT_GE(packs.duration, 5);
  EXPECT_EQ(packs.data.visits, 1);
  ASSERT_EQ(packs.data.offers.size(), 1u);
  EXPECT_EQ(packs.data.offers[0].clicked, 2);
  EXPECT_EQ(report.durationPerCategories[1].data.footerClicked, 1);
}

TEST_F(ShopVisit, AQuestionHalfOutsideComesIntoView) {
  Open();
  auto& list = *Engine::FindFirst<RecyclerView>();
  // Rounding down to an even number gives a row with an offer: if the last visible row is 7, 7 / 2
  // * 2 is 6, and that row shows offer 100 + 6 / 2 = 103.
  const int row = list.Scroller().VisiblePositionBounds().Value().second / 2 * 2;  // every other one is a space
  const auto isWhole = [&] { return list.Layout().GetViewHolderForAdapterPosition(row)->IsFullyVisible(); };
  const Ptr<IShopOffer> offer = TheShop().GetOffer(100 + row / 2);
  // Without a row that is partly cut off, the check after the question would prove nothing.
  ASSERT_FALSE(isWhole());
  offer->AskToConfirm();
  game.Seconds(1);
  EXPECT_TRUE(isWhole());
  EXPECT_TRUE(offer->IsInConfirmation());
  list.ScrollToPosition(row);
  game.Frames(2);
  EXPECT_FALSE(offer->IsInConfirmation()) << "whoever scrolls on has forgotten it";
}

// Counts the object itself too, so one with two childless children gives 3.
int CountBelow(const Engine::Object& object) {
  int count = 1;
  for (const Engine::Object* child : object.Children()) count += CountBelow(*child);
  return count;
}

TEST_F(ShopVisit, LeavesNothingBehind) {
  const auto countObjects = [] {
    int count = 0;
    for (const Engine::Scene* scene : Engine::LoadedScenes()) {
      for (const Engine::Object* root : scene->Roots()) count += CountBelow(*root);
    }
    return count;
  };
  Open();
  Leave();
  // The first visit is the baseline, as it may create things that stay for good. Five more visits
  // must not add a single object.
  const int afterTheFirst = countObjects();
  for (int visit = 0; visit < 5; ++visit) {
    Open();
    Leave();
  }
  EXPECT_EQ(countObjects(), afterTheFirst);
}

// ---------------------------------------------------------------- Purchases

TEST_F(ShopVisit, OnePurchaseAtATime) {
  int told = 0;
  Lifetime page;
  Doors::ShopPurchases() | Subscribe(page, [&] { ++told; });
  Open();
  // With the reply held back, the second purchase surely arrives while the first is running. It is
  // dropped, not queued: one request goes out, offer 100 falls from 2 to 1 and offer 101 stays at
  // 2.
  game.Server().Hold(Purchase);
  const auto buy = [](int id) { Single<ShopManager>().OffersPurchase().PurchaseSwap(TheShop().GetOffer(id)); };
  buy(100);
  buy(101);
  game.Frames(3);
  EXPECT_EQ(game.Server().Count(Purchase), 1);
  game.Server().Release();
  game.WaitFor("It's yours").Frames(5);
  EXPECT_EQ(Cast<ILimitedOffer>(TheShop().GetOffer(100))->Remaining.Value(), 1);
  EXPECT_EQ(Cast<ILimitedOffer>(TheShop().GetOffer(101))->Remaining.Value(), 2);
  EXPECT_EQ(told, 1) << "the pages below";
}

TEST_F(ShopVisit, WhoLeavesGivesUpTheReply) {
  Open();
  game.Server().Hold(Purchase);
  // The pointer is taken before leaving, so that the offer can still be read once the shop is
  // closed. Its count stays at 2 because the late reply is ignored, and the manager no longer
  // counts as running.
  const Ptr<IShopOffer> offer = TheShop().GetOffer(100);
  Single<ShopManager>().OffersPurchase().PurchaseSwap(offer);
  game.Frames(2);
  Leave();
  game.Server().Release();
  game.Seconds(1);
  EXPECT_EQ(Cast<ILimitedOffer>(offer)->Remaining.Value(), 2);
  EXPECT_FALSE(Single<ShopManager>().OffersPurchase().IsRunning());
}

}  // namespace
