/*
 * Plays the slot machine through its layout with scripted replies and checks its reels, its
 * counters and the state it ends in. The fixture begins with 3 tickets and 2 of 50 games left;
 * Open registers the rules and shows the page, Play registers a game's reply and taps the button.
 * The server decides symbols and balance in one reply, while the page holds back won tickets until
 * the reels stand still. Failures, empty balances, exchanges and adverts follow the same path with
 * other replies.
 */
#include "game/progression/slot/SlotMachine.h"
#include "engine/ui/EndlessStrip.h"
#include "engine/ui/Reading.h"
#include "game/services/AudioManager.h"
#include "game/ui/popups/PopupOpener.h"
#include "game/world/ResourcesContainer.h"
#include "game/world/records/Account.h"
#include "tests/support/PopupTest.h"
#include "tests/support/ScriptedAdverts.h"

namespace {

using namespace APIJSON::SlotCockpitGame;
using State = SlotCockpitStates::State;

struct SlotMachineTest : PopupTest {
  SlotMachineTest() {
    APIJSON::USER::AuthenticatedUser::SetInstance({});
    game.Server().Answer("/videoLog", R"({"status":1})");
    Put("ui/home/backkey", 0);
    Put("ui/rewards/popups", 65);
    KeepPopupsAfterFailures();
    rules.irlDateTime = {"2026-06-01 12:00:00"};
    rules.rules.isAllowToPlay = true;
    rules.rules.nbOfTickets = 3;
    rules.rules.nbRemainingGames = 2;
    rules.rules.maxGameByDay = 50;
    rules.rules.nbTicketsToWinWithVideo = 4;
    rules.rules.nbTicketsToWinWithZuRedod = 5;
    rules.rules.nbZuRedodToUseToWinTickets = 10;
    // The balance after the game: 3 tickets less the one it cost.
    played.result.nbOfTickets = 2;
    played.result.isAllowToPlay = true;
    played.result.wheels = {2, 5, 8};
    played.result.gain.gainLabel = "Nothing";
  }
  void Open() {
    Answer("/cockpitASous/rules", rules);
    PopupOpener::OpenSlotCockpit(false);
    game.WaitFor("Machine").WaitForRest();
  }
  void Play() {
    Answer("/cockpitASous/play", played);
    // Half a second is enough for the reply to arrive while the reels still turn.
    game.Tap("Play").Seconds(0.5);
  }
  static SlotCockpitStates& States() { return *Engine::FindFirst<SlotCockpitStates>(false); }
  static State Now() { return States().PlayingState().Value(); }
  static std::string Read(const char* name) { return Engine::ReadText(name); }
  // The symbol in the middle of a reel.
  static std::string Shown(const char* reel) {
    const Engine::Object* strip = Engine::FindTarget(reel).object->FindBelow("Strip");
    for (const Engine::Object* cell : strip->Children()) {
      // The strip moves its cells, so the visible symbol is the one whose position is within 1 of
      // the centre, whatever its index.
      if (std::abs(Engine::Rect::Of(*const_cast<Engine::Object*>(cell)).AnchoredPosition().y) < 1) return cell->Name();
    }
    return "";
  }

  RulesResult rules;
  PlayResults played;
};

TEST_F(SlotMachineTest, StopsOnTheServersSymbolsAndCountsTheGame) {
  Open();
  EXPECT_EQ(Read("GameCount"), "2/50");
  Play();
  EXPECT_EQ(Now(), State::Rolling);
  game.Seconds(9);
  EXPECT_EQ(Now(), State::Idle);
  EXPECT_EQ(Shown("Reel1") + Shown("Reel2") + Shown("Reel3"), "Symbol2Symbol5Symbol8");
  // The first number counts the games left today, not those played.
  EXPECT_EQ(Read("GameCount"), "1/50");
  EXPECT_EQ(Read("TicketCount"), "2");
  EXPECT_EQ(Read("Won"), "Nothing");
}

TEST_F(SlotMachineTest, WonTicketsComeWhenTheReelsHaveStopped) {
  played.result.nbOfTickets = 12;
  played.result.gain = {false, "+5", "t", 5};
  Open();
  Play();
  // The reply's 12 already includes the 5 won tickets, so 12 - 5 = 7 is shown while the reels
  // turn.
  EXPECT_EQ(Read("TicketCount"), "7");
  game.Seconds(11);
  EXPECT_EQ(Read("TicketCount"), "12");
  played.result.gain = {false, "+35 000 $", "d", 35'000};
  Play();
  // This gain is money, so nothing is held back from the ticket count.
  EXPECT_EQ(Read("TicketCount"), "12");
  game.Seconds(8);
  // The label is read raw to check the colour tags; the server's plus sign is gone and its $ has
  // become the :dollars: symbol.
  EXPECT_EQ(Engine::FindTarget("Won").object->Require<Engine::Label>().Text(), "[FFD400]35 000 :dollars:[-]");
}

TEST_F(SlotMachineTest, AnEventDressesTheMachineUntilItsEnd) {
  rules.rules.specialEvent = {
      .startDate = {"2026-06-01 11:00:00"}, .endDate = {"2026-06-01 12:00:20"}, .imageOrnament = "/images/sun.png"};
  Open();
  const auto isShown = [](const char* name) { return Engine::FindTarget(name).object != nullptr; };
  EXPECT_TRUE(isShown("LeftOrnament"));
  EXPECT_FALSE(isShown("HandleDress"));  // the event has no picture for it
  // Opening has already used some of the 20 seconds after noon, so this wait passes the event's
  // end.
  game.Seconds(20);
  EXPECT_FALSE(isShown("LeftOrnament"));
}

TEST_F(SlotMachineTest, AFailedGameEndsAtRest) {
  Open();
  game.ExpectError("Out of order");
  States().SetAutoPlay(true);
  game.Server().Answer("/cockpitASous/play", R"({"status":0,"errorCode":20,"message":"Out of order"})");
  game.WaitFor("Out of order");
  EXPECT_EQ(Now(), State::Idle);
  // Automatic play has to be switched off by the failure; otherwise closing the message would let
  // another game begin and the count below would exceed 1.
  EXPECT_FALSE(States().ShouldAutoPlay().Value());
  game.Tap("OK");
  EXPECT_EQ(game.Server().Count("/cockpitASous/play"), 1);
}

TEST_F(SlotMachineTest, WheelsThatCantBeShownEndTheGameWithItsBalance) {
  Open();
  // Two symbols can't fill three reels. The game then ends within a second instead of rolling, but
  // the balance in its reply still counts.
  for (const std::vector<int>& wheels : {std::vector{1, 2}, {1, 2, 9}, {0, 1, 1}}) {
    played.result.wheels = wheels;
    --played.result.nbOfTickets;
    Play();
    game.Seconds(0.5);
    EXPECT_EQ(Now(), State::Idle);
    EXPECT_EQ(Read("TicketCount"), WriteNumber(std::max(played.result.nbOfTickets, 0)));
    if (played.result.nbOfTickets <= 0) break;
  }
}

TEST_F(SlotMachineTest, ALostConnectionKeepsTheGameUntilTheRetry) {
  Open();
  game.Server().FailOnce("/cockpitASous/play");
  game.ExpectError("Network error");
  played.ressources.dollar = 140'000;  // the lost game had won, this one doesn't
  Answer("/cockpitASous/play", played);
  game.Tap("Play").WaitFor("Try again");
  // The machine keeps rolling behind the question, since the game isn't over until the retry has
  // been answered.
  EXPECT_EQ(Now(), State::Rolling);
  game.Tap("Try again").Seconds(9);
  EXPECT_EQ(Now(), State::Idle);
  EXPECT_EQ(Single<ResourcesContainer>().Dollars.Displayed().Value(), 140'000);
}

TEST_F(SlotMachineTest, SaysWhyNoGameBegins) {
  rules.rules.nbRemainingGames = 0;
  Open();
  game.Tap("Play").WaitFor("all of today's 50 games").Tap("OK");
  game.Back().WaitUntilGone("Machine");
  // Both reasons apply now, no games and no tickets, and the missing tickets are the one that is
  // named.
  rules.rules.nbOfTickets = 0;
  Open();
  game.Tap("Play").WaitFor("No tickets left");
  EXPECT_EQ(game.Server().Count("/cockpitASous/play"), 0);
}

TEST_F(SlotMachineTest, TicketsForCoinsAndForAnAdvert) {
  ScriptedAdverts& adverts = ScriptedAdverts::Use();
  rules.rules.nbOfTickets = 0;
  Open();
  // Exactly the price of the offer, 10 for 5 tickets.
  Single<ResourcesContainer>().ZuRedod.SetValue(10);
  game.Tap("Play").WaitFor("No tickets left");
  EXPECT_FALSE(CanRead("Offer2"));  // the rules have but one
  Exchange bought;
  bought.exchangeResult.nbOfTickets = 5;
  Answer("/cockpitASous/exchange", bought);
  game.Tap("Offer1").Tap("Yes").Seconds(1);
  EXPECT_EQ(Read("TicketCount"), "5");
  EXPECT_EQ(game.Server().Last("/cockpitASous/exchange").Field("exchangeOption"), "");

  ValidateAds paid;
  paid.data.nbOfTickets = 9;
  Answer("/cockpitASous/validateAds", paid);
  // A skipped advert must not be reported to the server; only the watched one below brings the
  // balance to 9.
  adverts.outcome = ScriptedAdverts::Skipped;
  game.Tap("Advert").Seconds(3);
  EXPECT_EQ(game.Server().Count("/cockpitASous/validateAds"), 0);
  adverts.outcome = ScriptedAdverts::Watched;
  game.Tap("Advert").WaitFor("More tickets");
  EXPECT_EQ(game.Server().Count("/cockpitASous/validateAds"), 1);
  EXPECT_EQ(Read("TicketCount"), "9");
}

TEST_F(SlotMachineTest, ATableOfAnotherShapeIsBuiltAnew) {
  const auto row = [](std::vector<int> lots) { return Gains{std::move(lots), {"d", 0, 1000, 200}}; };
  rules.rules.winnings = {{"Jackpots", {row({1, 1, 1})}}};
  Open();
  // From one group with one row to two groups with three rows in all. Each group adds a heading,
  // so the table must end with 2 + 3 = 5 children.
  rules.rules.winnings = {{"Jackpots", {row({1, 1, 1}), row({2, 9})}}, {"More", {row({3, 3, 3})}}};
  Answer("/cockpitASous/rules", rules);
  Engine::FindFirst<SlotCockpitData>(false)->RefreshRules();
  game.Seconds(1).Tap("All winnings");
  EXPECT_EQ(Engine::FindTarget("Combinations").object->ChildCount(), 5);
}

TEST_F(SlotMachineTest, TheLeverStartsAGameOnlyWhenItIsPulledFarEnough) {
  Open();
  Answer("/cockpitASous/play", played);
  // A short pull is let go without starting a game; the longer one below starts exactly one.
  game.Drag("Handle", {0, -200}).Seconds(1);
  EXPECT_EQ(game.Server().Count("/cockpitASous/play"), 0);
  game.Drag("Handle", {0, -900}).Seconds(1);
  EXPECT_EQ(game.Server().Count("/cockpitASous/play"), 1);
}

}  // namespace
