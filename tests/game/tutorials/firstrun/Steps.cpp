/*
 * Walks through the founding of an airline popup by popup, from the director over the money, the
 * chapters and the star to the airline's name and the end. The fixture lays down good answers for
 * the /welcome calls and starts the tutorial at step 1. A test then replaces a single answer with
 * AnswerOnce, opens the popup it is about, types and taps, and checks the request that was sent,
 * the texts on the screen and the step that was reached.
 */
#include "game/company/deliveries/WaitingList.h"
#include "game/foundation/text/Clocks.h"
#include "game/ui/Doors.h"
#include "game/world/DataContainer.h"
#include "tests/game/tutorials/TutorialTest.h"

namespace {

// The two refusals share code 11103 and propose a name, which the player can accept. Broken has
// another code and no proposal, and its message is reported as an error, so tests that use it call
// ExpectError first.
constexpr const char* Refused = R"({"status":0,"errorCode":11103,"message":"Taken","nameExample":"Al Winter"})";
// The proposal holds a tag and a :cvc: token. Both must appear as plain characters instead of
// being turned into formatting.
constexpr const char* RefusedOddly = R"({"status":0,"errorCode":11103,"nameExample":"<b>Al</b> :cvc:"})";
constexpr const char* Broken = R"({"status":0,"errorCode":7,"message":"Not today"})";

struct FoundingTest : TutorialTest {
  FoundingTest() {
    Put("tutorials/firstrun/guide", 63);
    KeepPopupsAfterFailures();
    game.Server().Answer("/welcome/step1/ceo", R"({"status":1})");
    game.Server().Answer("/welcome/step2", R"({"status":1,"list":{"startingMoneyAmount":50000000}})");
    game.Server().Answer("/welcome/step9", R"({"status":1,"list":{"zuRedodAmount":15}})");
    game.Server().Answer("/welcome/companyname", R"({"status":1})");
    // The last call is held instead of answered; the tests here only count whether it was sent.
    game.Server().Hold("/welcome/end");
    manager->StartTuto({.step = 1, .status = 1});
    game.Seconds(1);
  }
};

// ---------------------------------------------------------------- The director

TEST_F(FoundingTest, AProposedNameIsShownAsItWasTyped) {
  for (const auto& [step, button] : {std::pair("Tuto Choose Director", "Next"), {"Tuto Company Name", "Take off"}}) {
    SCOPED_TRACE(step);
    Open(step);
    // The short path serves both rounds, since one popup asks /welcome/step1/ceo and the other
    // /welcome/companyname. It is laid down after Open, so that the tap is what meets it.
    game.Server().AnswerOnce("/welcome/", RefusedOddly);
    game.Type("Name", "Al").Tap(button).Seconds(0.5);
    EXPECT_TRUE(CanRead("This name*<b>Al</b> :cvc:*"));
    // Leaves the question about the name before the next popup is opened.
    game.Back().Seconds(1);
  }
}

TEST_F(FoundingTest, ADirectorHasThePortraitAndTheNameThatWereChosen) {
  Open("Tuto Choose Director");
  EXPECT_EQ(Engine::FindTarget("Portraits").object->GetAllDownward<Engine::Image>().size(), 10 + 3);  // one is marked
  // The two blanks at the end are cut off before the name is sent: the server, the airline and the
  // label all get "Amelia".
  game.Type("Name", "Amelia  ").Tap("Next").Seconds(1);
  const auto& call = game.Server().Last("/welcome/step1/ceo");
  EXPECT_EQ(call.Field("ceoName"), "Amelia");
  EXPECT_EQ(call.Field("ceoAvatar"), Single<AirlineInfo>().ProfilePicture());
  EXPECT_EQ(Single<AirlineInfo>().Username(), "Amelia");
  EXPECT_EQ(manager->Object()->FindBelow("Airline")->Require<Engine::Label>().Text(), "Amelia");
  EXPECT_EQ(Step(), "Tuto Money Congrats");
}

TEST_F(FoundingTest, ARefusedDirectorGetsAnotherName) {
  // Holds for one call. The second Next finds the fixture's good answer again, so the proposed
  // name goes through.
  game.Server().AnswerOnce("/welcome/step1/ceo", Refused);
  Open("Tuto Choose Director");
  game.Type("Name", "Al").Tap("Next").Seconds(0.5);
  EXPECT_TRUE(CanRead("*Al Winter*"));
  game.Tap("OK").Seconds(0.5);
  EXPECT_EQ(Engine::ReadText("Name"), "Al Winter");
  game.Tap("Next").Seconds(1);
  EXPECT_EQ(game.Server().Last("/welcome/step1/ceo").Field("ceoName"), "Al Winter");
  EXPECT_EQ(Step(), "Tuto Money Congrats");
}

// ---------------------------------------------------------------- Money and chapters

TEST_F(FoundingTest, WithoutMoneyThePlayerIsADirectorAgain) {
  game.ExpectError("Not today");
  // The request for the money fails once. After the message is closed the player stands before the
  // director's popup, not before the first chapter.
  game.Server().AnswerOnce("/welcome/step2", Broken);
  Open("Tuto Money Congrats");
  game.Seconds(2).Tap("OK").Seconds(1);
  EXPECT_EQ(InFront(), "Tuto Choose Director");
}

TEST_F(FoundingTest, TheMoneyOpensTheFirstChapter) {
  Open("Tuto Money Congrats");
  // The fixture's 50000000, written with separators.
  EXPECT_TRUE(CanRead("*50,000,000*"));
  game.Tap("OK").Seconds(2);
  EXPECT_EQ(Step(), "Tuto Transition Hub");
  EXPECT_TRUE(CanRead("Your first hub"));
}

TEST_F(FoundingTest, TheAircraftChapterNeedsItsCoins) {
  game.ExpectError("Not today");
  game.Server().AnswerOnce("/welcome/step9", Broken);
  Open("Tuto Transition Aircraft");
  // The broken answer is used up by the first attempt. The Next after OK gets the 15 coins of the
  // fixture's answer but stays in the chapter; it takes another Next to move on.
  game.Seconds(1).Tap("OK").Tap("Next").Seconds(1);
  EXPECT_EQ(Step(), "Tuto Transition Aircraft");
  EXPECT_TRUE(CanRead("Your first aircraft"));
  EXPECT_EQ(game.Preferences().GetInt("tutoCVC"), 15);
  game.Tap("Next").Frames(2);
  EXPECT_EQ(Step(), "Tuto Aircraft Selection");
}

TEST_F(FoundingTest, AnUnknownTransitionShowsNothing) {
  // Step 1 has no chapter to announce, so the popup, opened directly through its manager, must
  // stay without a title.
  manager->SetStep(1);
  CVPopupManager::Instance()->OpenPopup("Tuto Transition Hub");
  game.Seconds(1);
  EXPECT_FALSE(CanRead("Your first*"));
}

// ---------------------------------------------------------------- The star

TEST_F(FoundingTest, OnlyMagnatesLearnAboutTime) {
  Open("Tuto First Star Reward");
  game.Tap("OK").Seconds(1);
  EXPECT_EQ(InFront(), "Tuto Company Name");

  // The first half ran without speed and went straight to the airline's name. With speed on and a
  // multiplier of 8 the explanation comes in between and quotes the 8.
  API_CV_Info::SetIsSpeed(true);
  Single<API_CV_Info>().SetMultiplier(8);
  Open("Tuto First Star Reward");
  game.Tap("OK").Seconds(1);
  EXPECT_EQ(InFront(), "Tuto Magnate Explanation");
  EXPECT_TRUE(CanRead("*8 times faster*"));
}

TEST_F(FoundingTest, TheMadeUpDeliveryGoesByTheServersClockAndMakesRoomForTheRealOnes) {
  // Half an hour before midnight, so the 1.5 hours to the end lead into the next day, to 01:00,
  // while the creation lies at 22:30. The differences come out right only if both dates are
  // reckoned from the server's time.
  const DateTime now(2030, 6, 1, 23, 30);
  Single<ServerTime>().SetTime(now);
  // The server has no events of its own, so the one delivery counted below is the made-up one.
  Answer("/event", APIJSON::EVENT::EventList());
  Open("Tuto Magnate Explanation Delivery");
  const auto& deliveries = Single<DataContainer>().DeliveryList();
  ASSERT_EQ(deliveries.Count(), 1u);
  EXPECT_NEAR((deliveries[0].EndDate() - now).TotalHours(), 1.5, 0.01);
  EXPECT_NEAR((now - deliveries[0].CreationDate()).TotalHours(), 1, 0.01);
  game.Tap("Next").Tap("Next").Seconds(1);
  EXPECT_EQ(Step(), "Tuto Company Name");
}

// ---------------------------------------------------------------- The airline's name

TEST_F(FoundingTest, EnterOnlyAsksWhetherTheNameIsFree) {
  Open("Tuto Company Name");
  game.Type("Name", "Skylark").Player().PressKey(Engine::Key::Enter);
  game.Seconds(1);
  EXPECT_EQ(game.Server().Last("/welcome/companyname").Field("companyName"), "Skylark");
  EXPECT_TRUE(CanRead("Mark"));
  // Enter has sent the name and brought the mark, but the end is asked for only by the button.
  EXPECT_EQ(game.Server().Count("/welcome/end"), 0);
  game.Tap("Take off").Frames(5);
  EXPECT_EQ(game.Server().Count("/welcome/end"), 1);
}

TEST_F(FoundingTest, AProposedNameEndsTheTutorial) {
  game.Server().AnswerOnce("/welcome/companyname", Refused);
  Open("Tuto Company Name");
  // Declining keeps the typed name in the field. The refusal is spent by then and has to be laid
  // down again for the second attempt.
  game.Type("Name", "Al").Tap("Take off").Seconds(0.5).Tap("No").Seconds(0.5);
  EXPECT_EQ(Engine::ReadText("Name"), "Al");
  game.Server().AnswerOnce("/welcome/companyname", Refused);
  game.Tap("Take off").Seconds(0.5).Tap("Yes").Frames(5);
  // Accepting sends the proposed name by itself, and once it is granted the end follows without
  // another tap.
  EXPECT_EQ(game.Server().Last("/welcome/companyname").Field("companyName"), "Al Winter");
  EXPECT_EQ(game.Server().Count("/welcome/end"), 1);
}

// A loading step that fails as soon as it is started, to see what the tutorial does when its end
// can't be loaded.
struct FailingStep : LoadingStep {
  FailingStep() : LoadingStep("") {}
  Observable<Unit> StartObservable() override { return Fail<Unit>(std::runtime_error("No home page today")); }
};
ASSET(FailingStep)

TEST_F(FoundingTest, AnEndThatFailsLeadsToTheLogin) {
  game.ExpectError("No home page today");
  game.AddAsset("ending", R"(<assets>
      <LoadingManager name="manager"/>
      <LoadingSetup name="setup" manager="ending/manager"><steps><item value="ending/step"/></steps></LoadingSetup>
      <FailingStep name="step"/>
    </assets>)");
  // A manager of its own, wired to a setup whose only step is the failing one, in place of the one
  // the fixture has started.
  auto& failing = game.ShowWritten(R"(<object at="fill">
      <TutoManager endOfTutoSetup="ending/setup" homepageLayout="#HomePage"/><object template="ui/home/page"/>
    </object>)")
                      .Require<TutoManager>();
  Lifetime door;
  int logouts = 0;
  Doors::Logout.Open(door, [&](const Doors::LogoutOrder&) { ++logouts; });
  failing.EndTuto();
  game.Seconds(1);
  EXPECT_TRUE(CanRead("The game couldn't be loaded*"));
  // The failure alone logs nobody out. The order comes after the player has closed the message.
  EXPECT_EQ(logouts, 0);
  game.Tap("OK").Seconds(1);
  EXPECT_EQ(logouts, 1);
}

}  // namespace
