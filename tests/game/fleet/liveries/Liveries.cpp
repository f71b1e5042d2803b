/*
 * Exercises the livery market, the player's own liveries, the painting of aircraft and the sales
 * history, with a scripted server behind them. LiveryShops answers from shop and pageCount as they
 * stand at each request, so a test can change them before or between requests. Painting adds pages
 * of aircraft for the popup that applies a livery. Swipe stands in for the player's scrolling, and
 * Asked and LastPage read back what the last request carried.
 */
#include "engine/ui/Proofreading.h"
#include "engine/ui/ScrollView.h"
#include "game/fleet/liveries/LiveryCards.h"
#include "game/ui/Doors.h"
#include "tests/game/fleet/cabin/AircraftPopups.h"

namespace {

namespace SKINSSHOP = APIJSON::SKINSSHOP;
using Call = Engine::ScriptedWebClient::Sent;

struct LiveryShops : AircraftPopups {
  LiveryShops() {
    Put("ui/rewards/popups", 65);
    Put("fleet/liveries/popups", 70);
    game.Server().Answer("/shop/skin/", R"({"status":1,"skin":{"id":1,"picturePath":{"big":"/images/1.png"}}})");
    SKINSSHOP::AircraftsResult models;
    models.aircrafts = {{23, "A320", Picture(), "mc"}, {2, "ATR 72", Picture(), "cc"}};
    Answer("/getAircrafts/", models);
    // Pages up to pageCount repeat the same liveries; one beyond it is empty. The filters in the
    // query are not applied, so tests of them look at the request, not at the cards.
    game.Server().AnswerWith("/getSkins/", [this](const Call& call) {
      SKINSSHOP::SkinsResult reply = shop;
      reply.paging.pageCount = pageCount;
      if (PageOf(call) > pageCount) reply.skins.clear();
      return Engine::ScriptedWebClient::Reply(Told(reply));
    });
  }

  static APIJSON::GLOBAL::FullPicturePath Picture() { return APIJSON::GLOBAL::FullPicturePath("/images/1.png"); }
  static int PageOf(const Call& call) { return Engine::ParseInt32(Split(call.path, "/").back()).value(); }
  SKINSSHOP::Skin& AddLivery(int model = 23) {
    const int id = static_cast<int>(shop.skins.size()) + 1;
    return shop.skins.emplace_back(SKINSSHOP::Skin{.id = id,
                                                   .aircraftListId = model,
                                                   .name = Format("Livery {0}", id),
                                                   .price = 60,
                                                   .picture = Picture(),
                                                   .from = WriteNumber(AirlineId),
                                                   .submitToMarketPrice = 100});
  }
  void Visit(const PopupOpener::Opener& opener) {
    opener();
    WaitForPopup();
    game.Seconds(1.5);
  }
  int LastPage(std::string_view path = "/getSkins/") { return PageOf(game.Server().Last(path)); }
  std::string Asked(std::string_view name) { return game.Server().Last("/getSkins/").Query(name); }
  static std::size_t Cards() { return Engine::FindAll<LiverySkin>().size(); }
  void Swipe(float by) {
    // Centred on x = 1400: -800 goes from 1800 to 1000, which moves on towards the next page, and
    // 800 goes back.
    game.Player().Swipe({1400 - by / 2, 500}, {by, 0});
    game.Seconds(3);
  }

  SKINSSHOP::SkinsResult shop;
  int pageCount = 1;
};

TEST_F(LiveryShops, TheMarketAsksForWhatItsControlsSay) {
  AddLivery();
  // Model 99 is not among the models that the server names, so its livery gets no card.
  AddLivery(99);
  Visit(PopupOpener::OpenLiveryMarket);
  EXPECT_EQ(Cards(), 1u);
  EXPECT_EQ(Asked("aircraftIds") + Asked("from") + Asked("orderBy"), "23,2marketAndRidiridonew");
  game.Tap("ATR 72").Tap("Newest first").Tap("Best sellers").Tap("All liveries").Tap("Players' liveries").Seconds(1);
  EXPECT_EQ(Asked("aircraftId") + Asked("from") + Asked("orderBy"), "2marketsales");
  game.Tap("All aircraft").Tap("Medium-haul").WaitUntilGone("ATR 72").Tap("OwnedOnly").Seconds(1);
  // A chosen range takes the place of the model ids, so both of those are empty in the joined
  // text.
  EXPECT_EQ(Asked("aircraftId") + Asked("aircraftIds") + Asked("type"), "mc");
  game.Tap("Medium-haul").Tap("Short-haul").Seconds(1);
  EXPECT_EQ(game.Server().Last("/getAircrafts/").Query("type"), "all");
}

TEST_F(LiveryShops, OnlyThePlayersScrollingTurnsPages) {
  for (int i = 0; i < 8; ++i) AddLivery();
  pageCount = 3;
  Visit(PopupOpener::OpenLiveryMarket);
  // The first swipe only reaches the end and shows the hint; it takes a second one to turn the
  // page.
  Swipe(-800);
  EXPECT_EQ(LastPage(), 1);
  EXPECT_TRUE(CanRead("Pull again for page 2"));
  Swipe(-800);
  EXPECT_EQ(LastPage(), 2);
  EXPECT_EQ(game.Server().Count("/getSkins/"), 2);
  Swipe(800);
  EXPECT_EQ(LastPage(), 1);

  Swipe(-800);
  Swipe(-800);
  // The filtered answer is empty, which shortens the list under the place scrolled to. That must
  // not count as scrolling: two changed controls make just two requests, the last of them for page
  // 1.
  pageCount = 0;
  const int asked = game.Server().Count("/getSkins/");
  game.Tap("Newest first").Tap("Only free ones").WaitFor("Nothing here matches").Seconds(2);
  EXPECT_EQ(LastPage(), 1);
  EXPECT_EQ(game.Server().Count("/getSkins/"), asked + 2);
}

TEST_F(LiveryShops, ANewListStopsTheCardsOfTheOld) {
  for (int i = 0; i < 20; ++i) AddLivery();
  Visit(PopupOpener::OpenLiveryMarket);
  // Not all 20 cards are made at the start; the rest follow as the player scrolls.
  EXPECT_EQ(Cards(), 16u);
  auto& models = *Engine::FindAll<LiveryModel>().at(1)->Object();
  // Each click replaces the list while cards may still be coming in. Cards of the replaced list
  // that kept arriving would push the count past 16.
  for (int times = 0; times < 2; ++times) {
    models.Require<Engine::Button>().Click();
    game.Frames(8);
  }
  game.Seconds(2);
  EXPECT_EQ(Cards(), 16u);
  for (int times = 0; times < 3; ++times) Swipe(-800);
  EXPECT_EQ(Cards(), 20u);
}

TEST_F(LiveryShops, AFailedPageLeavesTheShopAsItWas) {
  AddLivery();
  Visit(PopupOpener::OpenLiveryMarket);
  game.ExpectError("");
  game.Server().FailOnce("/getSkins/");
  game.Tap("ATR 72").WaitFor("connection was lost").Tap("OK").Seconds(1);
  EXPECT_EQ(Cards(), 1u);
  game.Server().FailOnce("/getAircrafts/");
  game.Tap("OwnedOnly").WaitFor("connection was lost").Tap("OK").Seconds(1);
  EXPECT_TRUE(CanRead("Mark"));
  // A new request shows which model the shop remembers: the page for ATR 72 failed, so that model
  // must not be sent as the choice.
  game.Tap("Newest first").Tap("Best sellers").Seconds(1);
  EXPECT_EQ(Asked("aircraftId"), "");
}

TEST_F(LiveryShops, WithoutModelsItCloses) {
  Answer("/getAircrafts/", SKINSSHOP::AircraftsResult());
  Visit(PopupOpener::OpenLiveryMarket);
  game.WaitFor("no aircraft to paint").Tap("OK").Seconds(1);
  EXPECT_EQ(OpenPopups(), 0);
}

TEST_F(LiveryShops, TheAllowanceCountsOnlyAmongThePlayersOwn) {
  // One less than the price of 60, so a purchase request from the market could come only from
  // counting the allowance.
  Own(0, 59);
  shop.vazirudoz = {.nbFreeSkin = 1, .isFreePeriodicSkinAvailable = true};
  AddLivery();
  Visit(PopupOpener::OpenLiveryMarket);
  game.Tap("Buy").Tap("Yes").WaitForRest();
  EXPECT_EQ(game.Server().Count("/skin/buy"), 0);
  MicroPopup::ReturnButtonUse();
  game.Tap("Back").Seconds(1);

  Visit(PopupOpener::OpenMyLiveries);
  // One free livery and the periodic one make two; among the player's own, the purchase therefore
  // costs 0.
  game.WaitFor("2 free liveries").WaitFor("Free").Tap("Buy").WaitFor("*for 0*").Tap("Yes").WaitFor("is ready for");
  EXPECT_EQ(Sent("/skin/buy", "skin_id"), "1");
  EXPECT_TRUE(Single<DUVContainer>().GetSkinWithID(1));
}

TEST_F(LiveryShops, OnlyArtistsSell) {
  StartUp({.isArtist = false});
  AddLivery();
  AddLivery().canBeSubmittedToMarket = true;
  // June 1, 12:00 to June 3, 15:00 is the 2d 03h waited for below.
  shop.vazirudoz.dateNextFreeSkin.date = "2026-06-03 15:00:00";
  shop.irlDateTime.date = "2026-06-01 12:00:00";
  Visit(PopupOpener::OpenMyLiveries);
  game.WaitFor("2d 03h").SavePicture("my-liveries-no-artist");
  game.Tap("NotAnArtist").WaitFor("For artists only").Tap("OK");
  game.Tap("Buy", "Livery 2").Tap("ToMarket").WaitFor("For artists only");
  EXPECT_EQ(game.Server().Count("/marketSubmit"), 0);
}

TEST_F(LiveryShops, ComingBackFromTheAppReloads) {
  Visit(PopupOpener::OpenMyLiveries);
  game.SavePicture("my-liveries-empty");
  Lifetime lifetime;
  // Requests add up over the loop: opening makes the first, and of the three returns only the last
  // adds another.
  for (const auto& [origin, requests] : {std::pair{"", 1}, {"cv2://cvVazirudozLogin", 1}, {"cv2://liveries", 2}}) {
    Doors::LaunchOrigin.Open(lifetime, [origin = origin] { return std::string(origin); });
    game.Game().SetFocus(false);
    game.Game().SetFocus(true);
    game.Seconds(1);
    EXPECT_EQ(game.Server().Count("/getSkins/"), requests) << origin;
  }
}

// ---------------------------------------------------------------- Painting, and sales

struct Painting : LiveryShops {
  // Jets are numbered page times 100 plus place, so Jet 100 opens page 1 and Jet 200 page 2.
  void Paint(int pages, int aPage) {
    game.Server().AnswerWith("/getAircraftsForId/23/", [=](const Call& call) {
      SKINSSHOP::AircraftsListResult reply;
      reply.paging.pageCount = pages;
      for (int i = 0; i < aPage; ++i)
        reply.playerAircrafts.push_back({PageOf(call) * 100 + i, Format("Jet {0}", PageOf(call) * 100 + i), Picture()});
      return Engine::ScriptedWebClient::Reply(Told(reply));
    });
    Open(PopupOpener::HashOpenApplyLiveries, {{"skin", AddLivery()}});
  }
  std::string Applied() {
    game.Tap("Paint").WaitFor("Fresh paint");
    return Sent("/skin/apply", "apply_to_all") + "|" + Sent("/skin/apply", "aircraftsSelectedCount");
  }
};

TEST_F(Painting, AllCoversThePagesThatComeLaterOneAtATime) {
  Paint(3, 16);
  game.Tap("Select all").Server().Hold("/getAircraftsForId/");
  auto& list = Engine::FindTarget("Jet 100").object->RequireUpward<Engine::ScrollView>();
  // While the next page is held back, three moves near the end must not send more than one request
  // for it.
  for (const float place : {0.8f, 0.9f, 1.f}) list.SetPlace({place, 1});
  game.Frames(3).Server().Release();
  game.Server().Hold("/images/");
  game.Seconds(1).WaitFor("Unselect all");
  EXPECT_EQ(game.Server().Count("/getAircraftsForId/"), 2);
  // Two loaded pages of 16 make 32, yet the flag is 1 and so covers page 3, which was not fetched.
  EXPECT_EQ(Applied(), "1|32");
}

TEST_F(Painting, OneUntickedIsNotAll) {
  Paint(1, 3);
  game.Tap("Select all").Tap("Jet 101");
  EXPECT_EQ(Applied(), "0|2");
}

TEST_F(Painting, NoAircraftAreNotAll) {
  Paint(0, 0);
  game.WaitFor("no aircraft of this model").Tap("Select all").SavePicture("apply-liveries-empty");
  // With nothing to tick, the button keeps its wording instead of turning to Unselect all.
  EXPECT_TRUE(CanRead("Select all"));
  EXPECT_EQ(Engine::FindTarget("Paint", {.wholeOnly = true}).problem, "disabled");
}

TEST_F(LiveryShops, AnEmptyPageEndsTheSales) {
  game.Server().AnswerWith("/history/", [](const Call& call) {
    SKINSSHOP::HistoryResult reply;
    reply.gate = {.start = 10, .end = 10, .current = 1200, .reward = 5};
    // The reply sets no page count; the empty second page is what stops further requests, so three
    // swipes end at two.
    if (PageOf(call) == 1) reply.history.assign(6, {Picture(), "Aurora", {"2026-05-30 10:00:00"}, 200});
    return Engine::ScriptedWebClient::Reply(Told(reply));
  });
  Visit(PopupOpener::OpenLiverySalesHistory);
  game.WaitFor("Sales in all: 1,200").WaitFor("Last sale: 5/30/2026");
  for (int times = 0; times < 3; ++times) Swipe(-800);
  EXPECT_EQ(game.Server().Count("/history/"), 2);
}

}  // namespace
