/*
 * Runs reward popups, their coin effects and the popup scheduler inside a whole game that shows a
 * demo page. The tests request a popup from the manager or scheduler, or tap a demo button, and
 * then let game time pass before they read the screen. Callbacks write into a shared list whose
 * order is compared at the end. The coin tests set the amount a resource holds against the amount
 * its header displays. Time moves only when a test advances it, so an expectation placed too early
 * sees a popup or effect that has not yet opened, closed or landed.
 */
#include <gmock/gmock.h>

#include "engine/ui/Proofreading.h"
#include "engine/ui/Reading.h"
#include "game/foundation/images/ImageStorage.h"
#include "game/foundation/settings/API_CV_Info.h"
#include "game/foundation/settings/Connection.h"
#include "game/foundation/storage/StoredPreferences.h"
#include "game/ui/Doors.h"
#include "game/ui/dialogs/HighlanderCanvas.h"
#include "game/ui/dialogs/Loader.h"
#include "game/ui/rewards/CurrencyParticles.h"
#include "game/ui/rewards/PopupScheduler.h"
#include "game/ui/rewards/RewardPopupManager.h"
#include "game/ui/shared/VibrationsSettings.h"
#include "game/world/records/Events.h"
#include "game/world/records/MassTools.h"
#include "game/world/records/News.h"
#include "tests/support/GameTest.h"

namespace {

using Manager = RewardPopupManager;
using Particles::CurrenciesParticlesManager;
using testing::ElementsAre;

// The constructor prepares the picture server and storage before the demo page is shown, so a
// livery picture requested by a test can be answered. The 1.5 seconds let the page settle before
// the first tap.
struct RewardsTest : testing::Test {
  RewardsTest() {
    Single<API_CV_Info>().ROOT_URL = "http://pictures";
    Single<Tilemint::ImageStorage>().Init(game.Folder() / "pictures.db", 4, 1) | Subscribe();
    game.Server().Answer("/images/liveries/1.png", Engine::Picture(4, 1).ToPng());
    game.Show("ui/demo/rewards").Seconds(1.5);
  }
  // A text counts as seen when a target with exactly this text is found and nothing is reported
  // against tapping it. A label that exists but is covered or hidden therefore has to come with a
  // problem to be counted as unseen.
  static bool Sees(std::string_view text) {
    const Engine::Target target = Engine::FindTarget(text, {.wholeOnly = true});
    return target.object && target.problem.empty();
  }
  // Needs an open popup that has a child of this name, because both pointers are followed
  // unchecked. Tests that are unsure assert on the current popup first.
  static Object& InFront(std::string_view name) { return *MicroPopup::CurrentPopup()->Object()->FindBelow(name); }
  static std::string Says(std::string_view name) { return Engine::ReadText(InFront(name)); }
  // Looks through the popups below the manager's object, so it also notices one that is open
  // without being the current popup.
  static bool AnyPopupLeft() {
    return std::ranges::any_of(Manager::Instance()->Object()->GetAllDownward<RewardPopup>(), &RewardPopup::IsOpen);
  }
  static std::vector<Engine::ParticleSet*> Coins() {
    std::vector<Engine::ParticleSet*> sets;
    for (auto* effect : Engine::FindAll<Particles::UICurrencyParticles>()) {
      sets.push_back(&effect->Object()->RequireDownward<Engine::ParticleSet>());
    }
    return sets;
  }
  // The text is captured by value, since the action usually runs long after the call to Note has
  // returned. The captured this ties the action to the fixture.
  Action Note(std::string what) {
    return [this, what] { done.push_back(what); };
  }

  // Members are destroyed in reverse order: the game goes first, then the doors, then this list. A
  // callback that fires while the game shuts down still finds the list alive, so keep this order.
  std::vector<std::string> done;
  Lifetime doors;
  GameTest game;
  // Declared after the game so that the game has been constructed by the time this resource is
  // looked up.
  CurrencyResource& dollars = Single<ResourcesContainer>().Dollars;
};

// ---------------------------------------------------------------- The popups

TEST_F(RewardsTest, EveryTypeOpensWithItsWordsAndGoes) {
  std::vector<std::int64_t> big;
  for (const Engine::EnumName& type : EnumNames(RewardType())) {
    // The demo page has a button named after each enum entry, so a new reward type is covered here
    // as soon as it has such a button.
    game.Tap(type.name).WaitForRest();
    ASSERT_TRUE(MicroPopup::CurrentPopup()) << type.name;
    // The whole text must be non-empty and free of slashes and hashes. An untranslated key such as
    // BaseTranslation/Yes contains a slash and would fail.
    EXPECT_THAT(Says("Title"), testing::MatchesRegex("[^/#]+")) << type.name;
    EXPECT_THAT(Says("Main"), testing::MatchesRegex("[^/#]+")) << type.name;
    EXPECT_THAT(Engine::Proofread(), testing::IsEmpty()) << type.name;
    // Collects the types that open as the big popup, in the order of the enum names. Changing the
    // popup class of a type, or adding a big one, requires a change to the list below.
    if (dynamic_cast<BigRewardPopup*>(MicroPopup::CurrentPopup())) big.push_back(type.value);
    game.Tap("Main").WaitForRest();
    ASSERT_FALSE(AnyPopupLeft()) << type.name;
  }
  EXPECT_THAT(big, ElementsAre(0, 1, 7, 8, 14, 15, 16, 17, 18, 19, 27, 28, 31));
}

TEST_F(RewardsTest, EachShowingHasItsOwnButtonsAndPicture) {
  Manager::ShowLiveryReward("/images/liveries/1.png", "", "Blue", Note("livery"));
  game.WaitFor("Apply the livery").WaitForRest();
  EXPECT_FALSE(InFront("Plate").Active()) << "the livery is there";
  Manager::ShowReward(RewardType::Finder, {.actionFooter = Note("first")});
  // Asked for twice before a tap, the popup keeps the buttons of the later request: one tap notes
  // "second" and "first" is never called.
  Manager::ShowReward(RewardType::Finder, {.actionFooter = Note("second")});
  game.Tap("Try it now");
  EXPECT_THAT(done, ElementsAre("second"));
  EXPECT_FALSE(Sees("Apply the livery"));
  Manager::ShowReward(RewardType::Shop);
  game.WaitForRest();
  EXPECT_FALSE(Sees("Try it now"));
  EXPECT_TRUE(InFront("Plate").Active());
  // The same popup object may be used again, so the picture of the livery shown earlier must be
  // gone and the plate back in its place.
  EXPECT_FALSE(InFront("Picture").Require<Engine::RawImage>().Texture());
}

TEST_F(RewardsTest, TheSharedButtonsStandOnWhicheverIsOpen) {
  Manager::ShowReward(RewardType::LinePurchase, {.action2 = Note("lease"), .actionFooter = Note("schedule")});
  // The two extra buttons leave the popup open, otherwise Main could not be tapped afterwards. The
  // footer button of the livery popup, tapped next, closes it.
  game.Tap("Lease an aircraft").Tap("Plan flights").Tap("Main").WaitForRest();
  Manager::ShowLiveryReward("", "", "Blue", Note("livery"));
  game.Tap("Apply the livery").WaitForRest();
  EXPECT_THAT(done, ElementsAre("lease", "schedule", "livery"));
  EXPECT_FALSE(AnyPopupLeft());
}

TEST_F(RewardsTest, InTheTutorialOnlyTheButtonCloses) {
  Doors::NextTutorialSlide.Open(doors, Note("next"));
  Manager::ShowAircraftTutoReward({});
  // Outside the tutorial the request is ignored, which is why the same call is repeated once the
  // flag is set.
  EXPECT_FALSE(AnyPopupLeft());
  Single<API_CV_Info>().IsInTuto = true;
  Manager::ShowAircraftTutoReward({});
  game.WaitForRest();
  // The return button must not close this popup: Main can still be tapped afterwards, and it is
  // Main that opens the next slide, once.
  MicroPopup::ReturnButtonUse();
  EXPECT_FALSE(Sees("Close"));
  game.Tap("Main").WaitForRest();
  EXPECT_THAT(done, ElementsAre("next"));
  EXPECT_FALSE(AnyPopupLeft());
}

TEST_F(RewardsTest, DelayedOnesWaitForTheLoaderAndForEachOther) {
  LoaderScreen loader;
  HighlanderCanvas::Instance();
  loader.Open();
  game.Frames(2);
  Manager::ShowRewardPopupWithDelay(RewardType::Loan);
  Manager::ShowRewardPopupWithDelay(RewardType::Jackpot);
  Manager::ShowRewardPopupWithDelay(RewardType::Hiring);
  game.Seconds(1);
  // While the loader is open nothing is shown, yet the manager already reports itself as busy
  // because of the waiting requests.
  EXPECT_FALSE(AnyPopupLeft());
  EXPECT_FALSE(Manager::IsAvailable());
  loader.Close();
  game.WaitFor("Loan granted").Tap("Main").WaitFor("Jackpot!");

  // At this point Jackpot is open and Hiring still waits. The logout has to close the one and drop
  // the other, or a popup would be left a second later.
  Connection::LogoutSubject().Next({});
  game.Seconds(1);
  EXPECT_FALSE(AnyPopupLeft());
  EXPECT_TRUE(Manager::IsAvailable());
  // A logout must not leave the manager blocked: a direct request afterwards opens and closes as
  // usual.
  Manager::ShowReward(RewardType::Loan);
  game.Tap("Close").WaitForRest();
  EXPECT_FALSE(AnyPopupLeft());
}

TEST_F(RewardsTest, TellOfDeliveredAircraft) {
  game.Tap("Deliver three").WaitForRest();
  EXPECT_EQ(Says("Title"), "3 × A320-200 delivered!");
  EXPECT_EQ(Says("Text"), "New in your fleet: A320-200 x3");
  // The offer to open a route appears for a single aircraft, not for three. The title changes
  // likewise, from a count with the model to the name of the one aircraft.
  EXPECT_FALSE(Sees("Open a route"));
  game.Tap("Main").Tap("Deliver one").WaitForRest();
  EXPECT_EQ(Says("Title"), "F-HBNA is yours!");
  EXPECT_EQ(Says("Main"), "Plan flights");
  EXPECT_TRUE(Sees("Open a route"));
}

TEST_F(RewardsTest, LeadToTheirFeatures) {
  Doors::OpenMassToolsReport.Open(doors, [this](const auto&) { done.push_back("report"); });
  Doors::StartRoutesFinder.Open(doors, Note("finder"));
  Manager::ShowMassToolsReward({});
  // Each tap depends on the one before: the Finder button opens the popup that holds the last
  // button. Showing that popup also has to leave its mark in the stored preferences.
  game.Tap("Activity report").Tap("Finder").Tap("Try it now").WaitForRest();
  EXPECT_TRUE(CVPlayerPrefs::HasSeenFinderReward());

  dollars.SetValueWithoutNotifyNorAnimation(7);
  Manager::ShowShopReward({.onClose = Note("shop")});
  game.Tap("Close").Seconds(1.5);
  EXPECT_THAT(done, ElementsAre("report", "finder", "shop"));
  EXPECT_EQ(dollars.Displayed().Value(), 7);

  Manager::ShowGazetteReward({}, {.bonusLabel = "+5%", .targetLabel = "CDG"});
  EXPECT_EQ(InFront("Text").Require<Engine::Label>().Text(), "Your reward:\n\nCDG: +5%");
  // The door supplies a translation key, not a finished text, so the reward value must contain the
  // translated "Yes".
  Doors::CompanyBonusCaptionKey.Open(doors, [](std::string_view) { return "BaseTranslation/Yes"; });
  EXPECT_EQ(Manager::GetObjectiveRewardValue(4, "caracEco"), "+1 Yes");
}

// ---------------------------------------------------------------- Coins

TEST_F(RewardsTest, TheHeaderCountsWhenTheLastCoinHasLanded) {
  game.Tap("Earn dollars").Tap("Main");
  ASSERT_EQ(Coins().size(), 1u);
  EXPECT_EQ(Coins()[0]->Particles().size(), 40u);
  // The header has to stand still for as long as coins are in flight. The limit of 120 frames
  // turns an effect that never ends into a failure instead of an endless loop.
  for (int frame = 0; CurrenciesParticlesManager::Instance()->AnyRunning(); ++frame) {
    ASSERT_LT(frame, 120);
    ASSERT_EQ(dollars.Displayed().Value(), 48'500'000);
    game.Frames(1);
  }
  // The count up to 49,900,000 starts after the last coin has landed, so it needs time of its own.
  // The forty coins together cause a single vibration.
  game.Seconds(1.2);
  EXPECT_TRUE(Sees("49,900,000"));
  EXPECT_TRUE(Coins().empty());
  EXPECT_EQ(game.Device().vibrations.size(), 1u);
  EXPECT_FALSE(Single<Particles::ParticlesOptions>().TriggerVibration());
}

TEST_F(RewardsTest, CoinsLandAlsoWhenFramesAreSlow) {
  game.Tap("Earn dollars").Tap("Main");
  // Forty steps of a quarter second make ten seconds in very coarse frames. A coin may pass its
  // goal within one step and must still count as landed.
  for (int frame = 0; frame < 40; ++frame) Game::Current().Frame(0.25);
  EXPECT_TRUE(Coins().empty());
  EXPECT_TRUE(Sees("49,900,000"));
}

TEST_F(RewardsTest, ADialogLetsItsCoinsFly) {
  Single<VibrationsSettings>().SetVibrationsEnabled(false);
  // The OK tap ends the dialog, but half a second later the coins must still be running, so their
  // effect cannot depend on the dialog staying open.
  game.Tap("Dialog with coins").Tap("OK").Seconds(0.5);
  EXPECT_TRUE(CurrenciesParticlesManager::Instance()->AnyRunning());
  game.Seconds(5);
  EXPECT_EQ(Single<ResourcesContainer>().ZuRedod.Displayed().Value(), 30);
  EXPECT_TRUE(game.Device().vibrations.empty());
}

TEST_F(RewardsTest, EveryEffectEndsAndTheHeaderCatchesUp) {
  CurrenciesParticlesManager& manager = *CurrenciesParticlesManager::Instance();
  // The element type is spelled out because nested braces alone give the loop no type to deduce.
  // The cases are a currency without a counter, an amount of zero, and an amount far above the
  // particle limit.
  for (const Particles::UIParticlesParameters& effect : std::initializer_list<Particles::UIParticlesParameters>{
           {CurrencyType::Tickets, 5},  // no counter
           {CurrencyType::Dollars, 0},
           {CurrencyType::Dollars, 5'000, Vector3(10, 10), Vector3(900, 500)},
       }) {
    // Raising the value silently by one gives the header something to catch up with, even in the
    // cases where no coins fly.
    dollars.SetValueWithoutNotifyNorAnimation(dollars.Value() + 1);
    manager.InitCurrenciesParticles({effect, {CurrencyType::None, 3}}, false);
    manager.Emit();
    game.Frames(1);
    // A second Emit while the effect runs must not add particles. For 5'000 dollars each set found
    // still holds min(5'000, 100) = 100.
    manager.Emit();
    for (const Engine::ParticleSet* set : Coins()) {
      EXPECT_EQ(set->Particles().size(), static_cast<std::size_t>(std::min(effect.Amount, 100)));
    }
    game.Seconds(5);
    EXPECT_TRUE(Coins().empty());
    EXPECT_EQ(dollars.Displayed().Value(), dollars.Value());
  }
}

// ---------------------------------------------------------------- The scheduler

struct SchedulerTest : RewardsTest {
  // All queued popups use the same reward type and are told apart by title. The title is copied
  // into the action because the popup is built later, when the caller's string may be gone.
  void Enqueue(int priority, PopupScheduler::Events events, const std::string& title) {
    scheduler.EnqueueCustomPopup([title] { Manager::ShowReward(RewardType::Loan, {.title = title}); }, priority,
                                 events);
  }
  PopupScheduler& scheduler = *Engine::FindAsset<PopupScheduler>("ui/rewards/scheduler");
  ReconnectionPopupEvents& greeting = *Engine::FindAsset<ReconnectionPopupEvents>("ui/rewards/reconnection");
};

// Nothing opens before the greeting is over. Then "Director" with 1000 precedes "Sold" with 100,
// although it was queued later. "For the alliance" outranks "Sold" with 500 but names only
// MyAlliance, so it stays away here. "Sold again" does not follow within the two seconds checked.
TEST_F(SchedulerTest, ShowsOneAtEachQuietMomentAfterTheGreeting) {
  using enum PopupSetupEvent;
  Enqueue(100, {FlightRadar}, "Sold");
  Enqueue(1000, {MyAlliance, FlightRadar}, "Director");
  Enqueue(100, {FlightRadar}, "Sold again");
  Enqueue(500, {MyAlliance}, "For the alliance");
  game.Seconds(3);
  EXPECT_FALSE(AnyPopupLeft());
  greeting.ReconnectionInfoAllDisplayed(false);
  game.Seconds(3);
  EXPECT_EQ(Says("Title"), "Director");
  // There is a pause between two popups: none is open 0.4 seconds after the tap, the next one is
  // there a second later.
  game.Tap("Main").Seconds(0.4);
  EXPECT_FALSE(AnyPopupLeft());
  game.Seconds(1);
  EXPECT_EQ(Says("Title"), "Sold");
  game.Tap("Main").Seconds(2);
  EXPECT_FALSE(AnyPopupLeft());
}

TEST_F(SchedulerTest, ShowsAtOnceWhatArrivesInAQuietMoment) {
  greeting.ReconnectionInfoAllDisplayed(false);
  game.Seconds(3);
  Enqueue(100, {PopupSetupEvent::FlightRadar}, "Sold");
  game.Seconds(1);
  // An assertion that stops the test, because reading the title would otherwise follow a null
  // popup.
  ASSERT_TRUE(AnyPopupLeft());
  EXPECT_EQ(Says("Title"), "Sold");
}

TEST_F(SchedulerTest, ForgetsThemAtALogout) {
  Enqueue(100, {PopupSetupEvent::FlightRadar}, "Sold");
  // The logout comes before the greeting, so the popup was still waiting; the greeting that
  // follows must find the queue empty.
  Connection::LogoutSubject().Next({});
  greeting.ReconnectionInfoAllDisplayed(true);
  game.Seconds(3);
  EXPECT_FALSE(AnyPopupLeft());
}

TEST_F(SchedulerTest, WaitsForTheAllianceToComeToTheFront) {
  game.AddAsset("alliance", R"(<assets><ScreenElement name="screen" stack="ui/navigation/main"/>
      <PopupScheduler name="scheduler" reconnectionEvents="ui/rewards/reconnection" screenStack="ui/navigation/main"
                      gameScreensManager="ui/navigation/opened" myAllianceScreenElement="alliance/screen"/></assets>)");
  auto& own = *Engine::FindAsset<PopupScheduler>("alliance/scheduler");
  // This scheduler comes from assets added by the test and is launched by hand. Its alliance
  // screen is closed at first, so the two seconds that pass must not run the action; opening the
  // screen does.
  own.Launch();
  own.EnqueueCustomPopup(Note("director"), PopupPriority::IsNewDirector, {PopupSetupEvent::MyAlliance});
  game.Seconds(2);
  EXPECT_TRUE(done.empty());
  Engine::FindAsset<ScreenElement>("alliance/screen")->Open(ScreenLayer::FullScreen);
  game.Seconds(1);
  EXPECT_THAT(done, ElementsAre("director"));
}

// ---------------------------------------------------------------- Helpers of particles

TEST(ParticleHelpers, FollowAWidgetAndFadeWhatLeaves) {
  GameTest game;
  Object& root = game.ShowWritten(R"(<image name="Box" size="200" depth="5"><object size="10">
      <ParticleSet speed="200 200" life="9 9"/><RenderQueueModifier findClosestWidget="true" addQueue="2"/>
      <FadeParticleOnExit ps="#ParticleSet" volume="#Box" fadeDuration="0.5"/></object></image>)");
  auto& set = root.RequireDownward<Engine::ParticleSet>();
  set.Emit(3);
  // From the middle of a box 200 wide, a speed of 200 carries a particle out after about 0.5
  // seconds, and the fade takes another 0.5. All three still exist at 0.9 seconds and are gone at
  // 1.4, long before their life of 9 ends.
  game.Seconds(0.9);
  EXPECT_EQ(set.Depth(), 6);
  EXPECT_EQ(set.Particles().size(), 3u);
  game.Seconds(0.5);
  EXPECT_FALSE(set.IsAlive());
}

}  // namespace
