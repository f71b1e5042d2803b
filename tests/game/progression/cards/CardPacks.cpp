/*
 * Opens the card wallet on a prepared offer and follows a pack from its tile through price and
 * purchase to the turning of its cards. A test changes the offer first, because Open makes it the
 * server's answer; Buy then prepares the answer to the purchase and taps through to the closed
 * pack. Waits count from the offer's own date, noon, so a few seconds of play make a tile free,
 * available or dearer without a new request.
 */
#include "engine/ui/Display.h"
#include "game/foundation/text/Clocks.h"
#include "game/progression/cards/CardPackDetails.h"
#include "game/progression/cards/CardPackOpening.h"
#include "game/progression/cards/CardReward.h"
#include "game/progression/cards/CardWallet.h"
#include "game/ui/popups/PopupOpener.h"
#include "game/world/AirlineInfo.h"
#include "game/world/ResourcesContainer.h"
#include "game/world/records/Account.h"
#include "game/world/records/MiniGames.h"
#include "tests/support/PopupTest.h"

namespace {

using namespace APIJSON::OLD_SHOP::CARDHOLDER;
using APIJSON::OLD_SHOP::CurrentBonus;

struct CardPacks : PopupTest {
  CardPacks() {
    APIJSON::USER::AuthenticatedUser::SetInstance({});
    offer.irlDateTime = {"2026-06-01 12:00:00"};
    for (int i = 0; i < 4; ++i) {
      CardHolder pack{
          .id = i + 1, .typeId = 5 + i, .title = Format("Pack {0}", i + 1), .amount = 30, .isAvailable = true};
      pack.minCardNbByRarity = {{3, 1}, {1, 2}};
      pack.pointsGift20 = 200;
      offer.cardHolderList.push_back(pack);
    }
    offer.currentPointsGift = 500;
    // With 100 to spend, prices of 20 and 30 are within reach and 130 is not. The tests that wait
    // for GetMore rest on this.
    Single<ResourcesContainer>().TravelCards.SetValue(100);
    Answer("/wheelTCGame/rules", APIJSON::WHEELTCGAME::RulesResult());
  }
  // Counts from 1, as the titles do. Changes made after Open no longer reach the wallet's offer.
  CardHolder& Pack(int number) { return offer.cardHolderList[static_cast<std::size_t>(number - 1)]; }
  void Open() {
    Answer("/shop/cardHolder", offer);
    PopupOpener::OpenCardWallet();
    game.WaitFor("Pack 1").WaitForRest();
  }
  static BonusesActivated Card(int rarity, std::string label) {
    return {.rarity = static_cast<CardRarity>(rarity), .effectType = "dollarBonus", .label = std::move(label)};
  }
  void Buy(CardHolderBuy bought) {
    Answer("/shop/cardHolder/buy", std::move(bought));
    game.Tap("Buy", "Pack 1").Tap("BuyPack").WaitFor("ClosedPack").WaitForRest();
  }
  static std::string Read(const char* name, const char* row) {
    return Engine::FindTarget(name, {.row = row}).object->GetDownward<Engine::Label>(true)->PlainText();
  }

  CardHolderList offer;
};

TEST_F(CardPacks, TilesFollowTheirWaitsAndTheWalletAsksOnce) {
  Pack(1).canBeFree = true;
  Pack(1).isAvailable = false;
  Pack(1).freeAfterDate = {"2026-06-01 12:00:06"};
  Pack(2).amount = 20;
  Pack(2).rawAmount = 130;
  Pack(2).promoEndDate = {"2026-06-01 12:00:06"};
  Pack(3).isAvailable = false;
  Pack(3).availableAfterDate = {"2026-06-01 12:00:06"};
  Open();
  EXPECT_EQ(Read("State", "Pack 1"), "Unavailable");
  EXPECT_TRUE(CanRead("RawPrice"));
  // All three waits end after 6 seconds, and the tiles must change by themselves.
  game.Seconds(7);
  EXPECT_EQ(Read("State", "Pack 1"), "Free");
  EXPECT_EQ(Read("State", "Pack 3"), "Open");
  EXPECT_FALSE(CanRead("RawPrice"));
  game.Tap("WheelTab")
      .WaitForRest()
      .Tap("CardsTab")
      .Tap("Buy", "Pack 2")
      .Tap("BuyPack")
      .WaitFor("GetMore");  // 130 now, not 20
  // A purchase would be counted here too, so a single request means that the change of tabs asked
  // for nothing and that nothing was bought.
  EXPECT_EQ(game.Server().Count("/shop/cardHolder"), 1);
}

TEST_F(CardPacks, APriceThatRisesIsShownBeforeItIsPaid) {
  Pack(2).amount = 20;
  Pack(2).rawAmount = 130;
  Pack(2).promoEndDate = {"2026-06-01 12:00:30"};
  Open();
  // The lower price ends after 30 seconds, while the popup is open. The first tap may only bring
  // up the new 130; the second accepts it and finds 100 too little.
  game.Tap("Buy", "Pack 2").WaitFor("BuyPack").Seconds(31).Tap("BuyPack").Seconds(1);
  EXPECT_FALSE(CanRead("GetMore"));
  game.Tap("BuyPack").WaitFor("GetMore");
  EXPECT_EQ(game.Server().Count("/shop/cardHolder/buy"), 0);
}

TEST_F(CardPacks, ShortListsLeaveTilesOut) {
  offer.cardHolderList.resize(2);
  // Equal labels are counted together: A twice and B once.
  offer.currentBonuses = {{.label = "A"}, {.label = "B"}, {.label = "A"}};
  Open();
  EXPECT_FALSE(CanRead("Pack 3"));
  EXPECT_TRUE(CanRead("x2"));
  EXPECT_TRUE(CanRead("x1"));
}

TEST_F(CardPacks, CardsAreTurnedOneByOneThenTheGiftPackComes) {
  Open();
  CardHolderBuy bought;
  bought.bonusesActivated = {Card(0, "5 :dollar:"), Card(3, "second"), Card(1, "third")};
  bought.gift20BonusesActivated = {Card(2, "gift")};
  Buy(bought);
  EXPECT_EQ(game.Server().Last("/shop/cardHolder/buy").Field("isAdWatched"), "false");
  EXPECT_EQ(game.Server().Count("/shop/cardHolder"), 3);  // twice the offer, once the purchase
  game.Tap("ClosedPack").WaitFor("OpenAll").WaitForRest();
  EXPECT_FALSE(CanRead("Done"));
  game.Tap("Card1").WaitForRest().Tap("Card2").WaitForRest().Tap("Card3").WaitFor("Done");
  EXPECT_FALSE(CanRead("OpenAll"));
  // Leaving the first pack brings the gift pack, which is closed again and has its own card to
  // turn.
  game.Tap("Done").WaitFor("Your gift pack").Tap("ClosedPack").Tap("OpenAll").WaitFor("gift").Tap("Done");
  game.WaitUntilGone("Done").WaitForRest();
  EXPECT_TRUE(CanRead("Pack 1"));
}

TEST_F(CardPacks, AllAtOnceGoOnFromTheFirstThatLiesFaceDown) {
  Open();
  CardHolderBuy bought;
  for (const char* label : {"one", "two", "three", "four"}) bought.bonusesActivated.push_back(Card(0, label));
  Buy(bought);
  // Card1 is already turned, so the run begins with the second. After 0.2 seconds only that one
  // has followed, after 2.1 the third as well, and the fourth is still to come.
  game.Tap("ClosedPack").Tap("Card1").WaitForRest().Tap("OpenAll").Seconds(0.2);
  EXPECT_TRUE(CanRead("two"));
  EXPECT_FALSE(CanRead("three"));
  game.Seconds(1.9);
  EXPECT_TRUE(CanRead("three"));
  EXPECT_FALSE(CanRead("Done"));
  game.WaitFor("Done");
}

TEST_F(CardPacks, NoCardTurnsOverOnceThePackIsClosed) {
  Open();
  CardHolderBuy bought;
  for (const char* label : {"one", "two", "three", "four"}) bought.bonusesActivated.push_back(Card(0, label));
  Buy(bought);
  game.Tap("ClosedPack").Tap("OpenAll").Seconds(0.2);
  auto& opening = *Engine::FindFirst<CardPackOpening>();
  // The run has only just begun. Closing must stop it, or it would go on to the last card during
  // the seconds that follow.
  opening.CloseCardsPackOpeningPopup();
  game.Seconds(5);
  EXPECT_FALSE(opening.Object()->FindBelow("Card4")->Require<CardReward>().IsFlipped());
}

TEST_F(CardPacks, APackWithoutCardsCanBeClosedAtOnce) {
  Open();
  // With no card to turn, Done must come without OpenAll.
  Buy({});
  game.Tap("ClosedPack").WaitFor("Done").Tap("Done").WaitUntilGone("Done");
}

TEST_F(CardPacks, TheBackKeyClosesAPackBeforeTheCavern) {
  Put("ui/home/backkey", 0);
  Open();
  CardHolderBuy bought;
  bought.bonusesActivated = {Card(0, "one")};
  bought.gift20BonusesActivated = {Card(2, "gift")};
  Buy(bought);
  // The first press closes the bought pack and lets the gift pack come, the second closes that
  // one. The wallet beneath stays open.
  game.Back().WaitFor("Your gift pack").WaitForRest().Back().WaitUntilGone("ClosedPack");
  EXPECT_TRUE(CanRead("Pack 1"));
}

TEST_F(CardPacks, ARefusedPurchaseSaysWhyAndGivesNothing) {
  Open();
  KeepPopupsAfterFailures();
  game.ExpectError("Sold out");
  game.Server().Answer("/shop/cardHolder/buy", R"({"status":0,"message":"Sold out"})");
  game.Tap("Buy", "Pack 1").Tap("BuyPack").WaitFor("Sold out").Tap("OK").WaitForRest();
  EXPECT_FALSE(CanRead("BuyPack"));
  EXPECT_TRUE(CanRead("Pack 1"));
}

TEST_F(CardPacks, TheGiftGaugeShowsWhatThePackAdds) {
  Open();
  game.Tap("Buy", "Pack 1").Seconds(2);
  const Object* details = Engine::FindFirst<CardPackDetails>(false)->Object();
  const auto fill = [details](const char* bar) { return details->FindBelow(bar)->Require<Engine::Image>().Fill(); };
  // The pack's 200 points add 0.2 to the bar, yet the fill is not simply points over 1000: 500
  // points stand at 0.47.
  EXPECT_FLOAT_EQ(fill("GiftNow"), 0.47f);
  EXPECT_FLOAT_EQ(fill("GiftThen"), 0.67f);
}

TEST_F(CardPacks, RunningBonusesLeaveTheirListAlsoWhenHidden) {
  const auto bonus = [](const char* label, const char* end) {
    return CurrentBonus{.label = label, .isRealTime = true, .endDate = {end}};
  };
  // Two bonuses end after 9 seconds, one in each list. Counted has uses left instead of an end
  // date, so time must not remove it.
  offer.currentBonuses = {bonus("From a card", "2026-06-01 12:00:09"), {.label = "Counted", .remainingCount = 3}};
  offer.currentWorkshopBonuses = {bonus("From the workshop", "2026-06-01 12:00:09")};
  Open();
  game.Tap("Effects").WaitFor("From a card").WaitFor("3 left");
  EXPECT_FALSE(CanRead("From the workshop"));
  game.Seconds(10);
  EXPECT_FALSE(CanRead("From a card"));
  // The workshop's bonus ran out while its tab was hidden, so the list must be empty when it is
  // first shown.
  game.Tap("WorkshopTab").WaitFor("No bonus is active*");
  game.Tap("AllTab").WaitFor("Counted");
}

TEST_F(CardPacks, TheCollectionIsInColumnsOfTwoTheRarestFirst) {
  const std::pair<CardRarity, int> cards[] = {
      {CardRarity::Common, 4}, {CardRarity::Gold, 5}, {CardRarity::Bronze, 3}};  // none in silver
  for (const auto& [rarity, count] : cards) {
    for (int i = 0; i < count; ++i) Pack(4).bonusList.push_back({.rarity = rarity, .label = "card"});
  }
  Open();
  game.Tap("AllCards").WaitFor("GoldTab").Seconds(1);
  const Object* row = Engine::FindTarget("Column").object->Parent();
  std::string order;
  for (const Object* child : row->Children()) order += child->Name().front();
  // Each C is a Column of up to two cards: five gold need three, three bronze two and four common
  // two. One S stands between neighbouring rarities, and silver keeps its place though it is
  // empty, which gives two in a row.
  EXPECT_EQ(order, "CCCSSCCSCC");
}

}  // namespace
