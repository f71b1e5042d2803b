/*
 * Plays the cavern's card wheel through its layout with scripted server replies and checks where
 * it stops, what it pays and which requests it sends. The fixture holds one rules reply and one
 * play reply, which tests edit and hand to Answer before the page or a tap asks for them. The
 * irlDateTime in these replies sets the clock, so the midnight tests begin seconds before the day
 * ends. Two tests without the fixture cover the cavern's badge and the vibration pattern.
 */
#include "engine/assets/LayoutEvents.h"
#include "engine/reflect/Json.h"
#include "engine/ui/Display.h"
#include "game/notifications/Doors.h"
#include "game/notifications/GameNotificationHandler.h"
#include "game/progression/cavern/TCWheel.h"
#include "game/progression/cavern/WheelVibrations.h"
#include "game/ui/home/HeaderResources.h"
#include "game/ui/popups/PopupOpener.h"
#include "game/world/ResourcesContainer.h"
#include "game/world/records/Account.h"
#include "game/world/records/BadgeNotifications.h"
#include "tests/support/PopupTest.h"
#include "tests/support/ScriptedAdverts.h"

namespace {

using namespace APIJSON::WHEELTCGAME;

struct TravelCardsWheel : PopupTest {
  TravelCardsWheel() {
    APIJSON::USER::AuthenticatedUser::SetInstance({});
    game.Server().Answer("/videoLog", R"({"status":1})");
    Put("ui/home/backkey", 0);
    rules.irlDateTime = {"2026-06-01 12:00:00"};
    rules.rules = {.isAllowToPlay = true,
                   .winnings = {10, 20, 30, 40, 50, 60, 70, 80},
                   .multiplierBonus = 1.5f,
                   .multiplierList = {1, 1.5f, 2}};
    // indexScore counts from 0: entry 3 of the winnings is 40, and 40 x 1.5 gives the kept 60.
    // Eight sections take 45 degrees each, so the wheel has to stop at 3 x 45 = 135.
    result.result = {
        .indexScore = 3, .multiplierBonus = 1.5f, .gain = 40, .keptGain = 60, .scores = {40}, .keptScore = 40};
  }
  TCWheel& Open() {
    Answer("/wheelTCGame/rules", rules);
    PopupOpener::OpenTCWheel();
    game.WaitFor("TCWheel").WaitForRest();
    return *Engine::FindFirst<TCWheel>(false);
  }
  // Drops whole turns, so 1215 degrees reads as 135. The result lies between -180 and 180.
  static float Angle() {
    return std::remainder(Engine::Rect::Of(*Engine::FindTarget("Turning").object).Rotation(), 360.f);
  }

  RulesResult rules;
  PlayResult result;
};

TEST_F(TravelCardsWheel, StopsOnTheServersSectionAndPaysWithTheMultiplier) {
  TCWheel& wheel = Open();
  EXPECT_TRUE(CanRead("x1.5"));
  EXPECT_FALSE(CanRead("Day 4"));
  Answer("/wheelTCGame/play", result);
  // The tab is tapped while the wheel turns; three seconds later the page must still be there and
  // playing.
  game.Tap("PlayLabel").TapNow("CardsTab").Seconds(3);
  EXPECT_TRUE(wheel.IsPlaying().Value());
  EXPECT_TRUE(CanRead("TCWheel"));
  game.WaitFor("You have won");
  EXPECT_NEAR(Angle(), 135, 0.1f);
  EXPECT_TRUE(CanRead("*40* x1.5"));
  EXPECT_TRUE(CanRead("*60*"));
  EXPECT_EQ(game.Server().Count("/wheelTCGame/play"), 1);
}

TEST_F(TravelCardsWheel, ASecondSpinStartsFromNoRotationAndNeedsAnAdvertOnlyIfThereIsOne) {
  ScriptedAdverts& adverts = ScriptedAdverts::Use();
  Open();
  result.result.isAllowToReplay = true;
  Answer("/wheelTCGame/play", result);
  game.Tap("PlayLabel").WaitFor("Once more");
  // This spin lands on entry 1, worth 20, but the first score of 40 is the one kept, so the prize
  // stays 40 x 1.5 = 60.
  result.result = {
      .indexScore = 1, .multiplierBonus = 1.5f, .gain = 20, .keptGain = 60, .scores = {40, 20}, .keptScore = 40};
  Answer("/wheelTCGame/replay", result);
  adverts.outcome = ScriptedAdverts::NoFill;
  game.Tap("Once more").Tap("OK").WaitFor("Your prize");
  // 1 x 45 degrees; added to the first spin's 135 it would read 180.
  EXPECT_NEAR(Angle(), 45, 0.1f);
  EXPECT_FALSE(game.Server().Last("/wheelTCGame/replay").Field("hash").empty());
  game.Tap("Confirm").WaitFor("You have won");
}

TEST_F(TravelCardsWheel, AFailedSecondSpinLeavesThePrizeOfTheFirst) {
  ScriptedAdverts::Use();
  KeepPopupsAfterFailures();
  game.ExpectError("No more today");
  Open();
  result.result.isAllowToReplay = true;
  Answer("/wheelTCGame/play", result);
  game.Server().Answer("/wheelTCGame/replay", R"({"status":0,"message":"No more today"})");
  game.Tap("PlayLabel").Tap("Once more").WaitFor("No more today").Tap("OK").WaitFor("You have won");
  EXPECT_TRUE(CanRead("*60*"));
  EXPECT_FALSE(CanRead("PlayLabel"));
}

TEST_F(TravelCardsWheel, ADialogThatOutlivesThePageDoesNothing) {
  TCWheel& wheel = Open();
  result.result.isAllowToReplay = true;
  Answer("/wheelTCGame/play", result);
  game.Tap("PlayLabel").WaitFor("Keep");
  wheel.CloseCategory();
  game.Seconds(1);
  EXPECT_FALSE(CanRead("Keep"));
  EXPECT_FALSE(wheel.IsPlaying().Value());
  EXPECT_FALSE(CanRead("You have won"));
}

TEST_F(TravelCardsWheel, CountsDownOnceAndAsksAgainAtMidnight) {
  rules.rules.isAllowToPlay = false;
  // Ten seconds are left, so the 12 waited below pass midnight. Exactly two requests, one on
  // opening and one at midnight, show that no second countdown is running.
  rules.irlDateTime = {"2026-06-01 23:59:50"};
  Open();
  EXPECT_TRUE(CanRead("HasPlayed"));
  rules.irlDateTime = {"2026-06-02 00:00:01"};
  rules.rules.isAllowToPlay = true;
  Answer("/wheelTCGame/rules", rules);
  game.Seconds(12).WaitFor("PlayLabel");
  EXPECT_EQ(game.Server().Count("/wheelTCGame/rules"), 2);
}

TEST_F(TravelCardsWheel, CanBeTurnedAgainAtMidnightWhileThePrizeIsStillShown) {
  rules.irlDateTime = result.irlDateTime = {"2026-06-01 23:59:40"};
  Open();
  Answer("/wheelTCGame/play", result);
  game.Tap("PlayLabel").WaitFor("The next spin is free tomorrow.");
  game.Seconds(20).WaitFor("PlayLabel");
  EXPECT_FALSE(CanRead("You have won"));
}

TEST_F(TravelCardsWheel, ShowsThePrizeOfAWheelThatTurnsAtMidnight) {
  // A spin takes longer than the one second left, so midnight falls while the wheel turns. The
  // prize must still get its time on screen before the next spin is offered.
  rules.irlDateTime = result.irlDateTime = {"2026-06-01 23:59:59"};
  Open();
  Answer("/wheelTCGame/play", result);
  game.Tap("PlayLabel").WaitFor("You have won").Seconds(2);
  EXPECT_TRUE(CanRead("You have won"));
  game.Seconds(5).WaitFor("PlayLabel");
}

TEST_F(TravelCardsWheel, LayoutsHaveFiveWaysIntoASpin) {
  TCWheel& wheel = Open();
  // Operations are looked up by text, so each name must match the wheel's own spelling, Width
  // included. The flag says whether the request has to carry a hash.
  for (const auto& [way, withAds] : {std::pair("StartPlayRequestWithNoAds", false),
                                     {"RequestPlayNoAds", false},
                                     {"StartPlayRequestWidthAds", true},
                                     {"RequestPlayWithAds", true},
                                     {"OnAdCompleted", true}}) {
    for (const auto& [replay, path] : {std::pair(false, "/wheelTCGame/play"), {true, "/wheelTCGame/replay"}}) {
      Answer(path, result);
      const int before = game.Server().Count(path);
      const Engine::FoundOperation found = Engine::FindOperation(wheel, way);
      found.operation->call(found.record, &replay);
      game.Frames(2);
      EXPECT_EQ(game.Server().Count(path), before + 1) << way;
      EXPECT_EQ(game.Server().Last(path).Field("hash").empty(), !withAds) << way;
    }
  }
}

TEST_F(TravelCardsWheel, AFailedSpinCanBeTriedAgain) {
  KeepPopupsAfterFailures();
  game.ExpectError("Something went wrong");
  TCWheel& wheel = Open();
  game.Server().Answer("/wheelTCGame/play", "", 500);
  game.Tap("PlayLabel").Tap("OK").WaitFor("PlayLabel");
  EXPECT_FALSE(wheel.IsPlaying().Value());
}

TEST_F(TravelCardsWheel, RefusedRulesSayWhyAndCloseTheCavern) {
  // Open isn't used here, since it would register valid rules over this refusal.
  game.Server().Answer("/wheelTCGame/rules", R"({"status":0,"message":"Closed today"})");
  PopupOpener::OpenTCWheel();
  game.WaitFor("Closed today").Tap("OK").WaitUntilGone("TCWheel");
}

TEST(CavernBadge, ShowsThatSomethingThereIsFreeAndNotLocked) {
  GameTest game;
  auto& handler = Engine::ShowLayout("notifications/handlers")->Require<GameNotificationHandler>();
  game.ShowWritten(R"(<object at="fill"><object template="notifications/badges/badge" at="center">
      <ZuzCavernNotificationBadge marker="#Marker" label="#Count"/></object></object>)");
  bool isLocked = false;
  Lifetime doors;
  // The door captures isLocked by reference, so setting it later changes the answer without
  // opening the door again.
  Doors::FeatureIsLocked.Open(doors, [&](std::string_view feature) { return isLocked && feature == "viz"; });
  const auto isShownFor = [&](const char* waiting) {
    handler.OnAutoBadgeNotificationSuccess(
        GameNotificationHandler::Model(Engine::FromJson<APIJSON::LOADING::BadgeNotification>(waiting)));
    game.Frames(2);
    return Engine::FindTarget("!").object != nullptr;
  };
  EXPECT_TRUE(isShownFor(R"({"vizIsFree":true})"));
  EXPECT_FALSE(isShownFor("{}"));
  EXPECT_TRUE(isShownFor(R"({"cardHolder":{"hasOneFree":true}})"));
  EXPECT_TRUE(isShownFor(R"({"wheelTCGame":{"isAllowToPlay":true}})"));
  isLocked = true;
  EXPECT_FALSE(isShownFor(R"({"vizIsFree":true})"));
}

TEST(WheelVibration, TicksAtEachSectionAndNeverWaitsBackwards) {
  GameTest game;
  auto& vibrations = *Object::New("Wheel")->Add<WheelVibrations>();
  vibrations.Init(3, 1, Engine::Curve::Line());
  // One second has section borders at 333 and 666 ms. After each 10 ms span the wait is shortened
  // to meet the next border: 666 - 343 = 323, then 1000 - 676 = 324.
  EXPECT_EQ(vibrations.Timings(), (std::vector<std::int64_t>{333, 10, 323, 10, 324}));
  EXPECT_EQ(vibrations.Amplitudes(), (std::vector<std::int32_t>{0, 0, 100, 0, 100}));
  vibrations.Init(2, 0.01f, Engine::Curve::Line());
  // With two sections in 10 ms the first border is at 5. The 10 ms span after it ends at 15, which
  // would leave a wait of -5, so it is held at 0.
  EXPECT_EQ(vibrations.Timings().back(), 0);
}

}  // namespace
