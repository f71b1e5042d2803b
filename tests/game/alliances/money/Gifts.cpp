/*
 * Checks how gifts to the members' aircraft orders are collected, shown and sent. A gift counts at
 * once in the store and in the displayed dollars, while the call to the server waits up to five
 * seconds and carries the sums by order id. Tests steer that clock with Seconds, hold or refuse
 * the donate call, and compare the last call's field with the amounts in the store. Order 1 lacks
 * 10,000,000 and order 2 lacks 200,000,000, against a balance of 100,000,000.
 */
#include "engine/ui/Button.h"
#include "engine/ui/InputField.h"
#include "game/alliances/money/Orders.h"
#include "game/foundation/reactive/ReactiveVariables.h"
#include "tests/game/alliances/money/TreasuryTabs.h"

namespace {

struct Gifts : TreasuryTabs {
  static constexpr const char* Donate = "/purchaseassistancedonate";

  Gifts() {
    told.purchaseAssistanceList = {OrderOf(1, 8, "A320", 10 * Million, "11:00:00"),
                                   OrderOf(2, 912, "A330", 200 * Million, "10:00:30")};
    told.ressources.dollar = 100 * Million;
    AnswerWith("/alliance/purchaseassistance?", [this] { return told; });
    AnswerWith(Donate, [this] { return told; });
  }
  static CV_JSON_Alliance::PurchaseAssistanceElementRaw OrderOf(int id, int buyer, const char* model,
                                                                std::int64_t total, const std::string& end) {
    return {.id = id,
            .airlineId = buyer,
            .endDate = {"2024-12-31 " + end},
            .totalMoney = total,
            .aircraftArray = {{.n = model, .q = 1, .p = 5000, .pa = {1, 99}}}};
  }

  void Open() {
    TreasuryTabs::Open("assistance", "money/assistancetab", R"(<object template="alliances/money/scene"/>)");
  }
  // Also from under a loader, as a finger that was down already would.
  void Give(const char* model) {
    Engine::FindTarget("Give", {.row = model}).object->RequireUpward<Engine::Button>().Click();
    game.Frames(1);
  }
  std::string LastGifts() { return Sent(Donate, "purchaseAssistanceList"); }
  static AlliancesPurchaseAssistanceDataScriptable& Store() {
    return TheStore<AlliancesPurchaseAssistanceDataScriptable>();
  }
  static std::int64_t Given(int id) { return Store().Find(id)->AirlineMoney; }

  // The reply to both the list call and the donate call, read anew each time. Tests change it to
  // say what the server knows by then.
  CV_JSON_Alliance::PurchaseAssistanceBaseRaw told;
};

TEST_F(Gifts, LeaveTogetherFiveSecondsAfterTheFirstAlsoFromAHiddenTab) {
  Open();
  Give("*A320");
  Give("*A330");
  game.Seconds(3);
  Give("*A320");
  Tab("assistance").Close();
  game.Seconds(1.5);
  // Some 4.5 seconds after the first gift the three millions are off the shown balance, though
  // nothing has been sent. The later gifts don't extend the wait, so 0.7 seconds more are enough.
  EXPECT_EQ(Dollars().Displayed().Value(), 97 * Million);
  EXPECT_EQ(game.Server().Count(Donate), 0);
  game.Seconds(0.7);
  EXPECT_EQ(LastGifts(), R"({"1":2000000,"2":1000000})");
  game.Seconds(10);
  EXPECT_EQ(game.Server().Count(Donate), 1);
}

TEST_F(Gifts, LeaveAtOnceWithTheFocusAndWithTheScene) {
  Open();
  Give("*A320");
  game.Game().SetFocus(false);
  EXPECT_EQ(game.Server().Count(Donate), 1);
  game.Game().SetFocus(true);
  game.Frames(5);

  Give("*A330");
  told.ressources.dollar = 98 * Million;
  scene->Destroy();
  game.Seconds(2);
  EXPECT_EQ(LastGifts(), R"({"2":1000000})");
  EXPECT_EQ(Dollars().Displayed().Value(), 98 * Million);
}

TEST_F(Gifts, NeverGoOutUnderAnotherLogin) {
  Open();
  Give("*A320");
  // The logout has to come before the scene goes, because the end of the scene alone would send
  // the waiting gift.
  Connection::LogoutSubject().Next();
  scene->Destroy();
  game.Seconds(6);
  EXPECT_EQ(game.Server().Count(Donate), 0);
  EXPECT_TRUE(Store().PurchaseAssistance().Empty());
}

TEST_F(Gifts, WaitForARunningCallAndCountInTheListThatItBrings) {
  Open();
  game.Server().Hold(Donate);
  Give("*A320");
  game.Seconds(5.2);
  Give("*A330");
  game.Seconds(5.2);
  Give("*A330");
  EXPECT_EQ(game.Server().Count(Donate), 1);

  // The reply knows the first gift only. After it, one gift to the A330 leaves in a second call,
  // while the other is still waiting: the store counts both as 2,000,000, the call carries
  // 1,000,000.
  told.purchaseAssistanceList[0].airlineGivenMoney = told.purchaseAssistanceList[0].givenMoney = Million;
  game.Server().Release();
  game.Frames(1);
  // Held again at once, so that no reply to the second call can replace the list checked below.
  game.Server().Hold(Donate);
  game.Frames(10);
  EXPECT_EQ(Given(1), Million);
  EXPECT_EQ(Given(2), 2 * Million);
  EXPECT_EQ(LastGifts(), R"({"2":1000000})");
}

TEST_F(Gifts, ThatAreRefusedAreTakenBack) {
  Open();
  Refuse(Donate, 20);
  game.ExpectError("No way");
  Give("*A320");
  game.Seconds(7);
  EXPECT_TRUE(CanRead("No way"));
  EXPECT_EQ(Given(1), 0);
  EXPECT_EQ(Dollars().Displayed().Value(), 100 * Million);
  EXPECT_EQ(game.Server().Count("/alliance/purchaseassistance?"), 2);
}

TEST_F(Gifts, AreCutToWhatIsLackingAndTestedAgainstWhatIsLeft) {
  Open();
  // Order 1 takes only the 10,000,000 it lacks of the 85,000,000 typed, though the question about
  // the cash still comes. That leaves 90,000,000, so 95,000,000 is 5,000,000 too much.
  game.Type("GiftAmount", "85").Tap("Give", "*A320").WaitFor("nearly all of your cash").Tap("Yes").Frames(20);
  EXPECT_EQ(Given(1), 10 * Million);
  EXPECT_FALSE(Works("Give", "*A320"));

  game.Type("GiftAmount", "95").Tap("Give", "*A330").WaitFor("5,000,000");
  EXPECT_EQ(Given(2), 0);
}

TEST_F(Gifts, TheRestIsPaidByACallOfItsOwn) {
  Open();
  Give("*A320");
  // 10,000,000 less the waiting gift of 1,000,000 is 9,000,000. The rest goes out first, and the
  // gift follows when its own five seconds are over.
  game.TapNow("Pay the rest", "*A320").WaitFor("*needs*9,000,000*").Tap("Yes").Frames(5);
  EXPECT_EQ(LastGifts(), R"({"1":9000000})");
  game.Seconds(5);
  EXPECT_EQ(LastGifts(), R"({"1":1000000})");
}

TEST_F(Gifts, TheAmountIsAtLeastAMillion) {
  Open();
  auto& field = scene->FindBelow("GiftAmount")->Require<Engine::InputField>();
  const auto& amount = *Ref(Engine::FindAsset<IntReactiveVariable>("alliances/money/giftInMillions"));
  // The order of the rows matters: abc is no number and leaves the amount at the 1500 of the row
  // before.
  for (const auto& [typed, shown, millions] : {std::tuple("1500", "1,500", 1500),
                                               {"abc", "abc", 1500},
                                               {"0", "1", 1},
                                               {"5,000", "5,000", 5000},
                                               {" ", "1", 1}}) {
    field.SetText(typed);
    EXPECT_EQ(field.Text(), shown);
    EXPECT_EQ(amount.Value(), millions) << typed;
  }
}

TEST_F(Gifts, OrdersAreSearchedAndGoWhenTheirTimeIsUp) {
  told.purchaseAssistanceList.push_back(OrderOf(3, 55, "A380", Million, "12:00:00"));
  game.ExpectError("Member 55 not found !");
  Open();
  EXPECT_TRUE(CanRead("<b>Ada"));
  // The buyer's id 912 contains 12. That order ends at 10:00:30, half a minute after the clock's
  // start, which leaves the search empty. Member 55 is not in the member list, so one of the three
  // orders remains.
  game.Type("Search", "12").Player().PressKey(Engine::Key::Enter);
  game.WaitUntilGone("<b>Ada").WaitFor("Émile").Seconds(30).WaitFor("No order found");
  EXPECT_EQ(Store().PurchaseAssistance().Count(), 1u);
}

TEST_F(Gifts, TheDetailsFollowTheChosenOrder) {
  Open();
  game.Tap("ShowOrder", "*A320").WaitFor("x1").Tap("Give").Frames(3);
  EXPECT_TRUE(CanRead("9,000,000"));
  Back().Tap("ShowOrder", "*A330").Frames(3);
  EXPECT_TRUE(CanRead("Émile"));
  EXPECT_FALSE(CanRead("<b>Ada"));
}

}  // namespace
