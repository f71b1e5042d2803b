// How a funnel reaches a screen, and how what stands on it ends a step.
#include <gmock/gmock.h>

#include "engine/assets/Asset.h"
#include "game/map/state/MapEvents.h"
#include "game/tutorials/funnels/FunnelActions.h"
#include "game/tutorials/funnels/FunnelHighlight.h"
#include "game/ui/dialogs/GameScreensStack.h"
#include "game/ui/dialogs/Loader.h"
#include "game/ui/popups/CVPopupManager.h"
#include "game/ui/popups/CVPopupStandard.h"
#include "tests/game/company/deliveries/DeliveryScreens.h"
#include "tests/game/tutorials/funnels/FunnelTest.h"

namespace {

using testing::ElementsAre;

// A popup without behaviour of its own, registered so that the layouts below can name it.
class PlainPopup : public CVPopupStandard {
 public:
  FIELDS(PlainPopup, CVPopupStandard)
};
COMPONENT(PlainPopup)

struct FunnelNavigation : FunnelTest {
  FunnelNavigation() {
    // The detail popup is also the screen "Go", the other one is no screen at all. A way to "Go"
    // may thus close the upper popup but has to keep the lower.
    game.AddAsset("company/bank/detail", R"(<object at="fill"><PlainPopup/><GameScreenView key="test/go"/></object>)");
    game.AddAsset("company/bank/banks", R"(<object at="fill"><PlainPopup/></object>)");
  }

  void Open(const char* popup) {
    CVPopupManager::Instance()->OpenPopup(popup);
    game.Seconds(1.5);
  }
  static int Popups() { return CVPopupManager::Instance()->NPopupsOpened(); }

  // How long it takes to get there.
  double Display(const char* key) {
    // Measured on the game's clock. A way that ends as soon as it is started takes 0, and after
    // 600 frames the wait is given up and reported as a failure.
    const double start = game.Game().Clock().Time();
    const RoutineHandle way = game.Game().Start(Navigator::Instance().DisplayScreen(key));
    for (int frame = 0; way.Running() && frame < 600; ++frame) game.Frames(1);
    EXPECT_FALSE(way.Running()) << key;
    return game.Game().Clock().Time() - start;
  }
};

TEST_F(FunnelNavigation, ClosesWhatCoversTheScreen) {
  Open("Bank Detail");
  Open("Bank");
  EXPECT_EQ(Popups(), 2);
  EXPECT_LT(Display("Home"), 5);
  EXPECT_EQ(Popups(), 0);
  Open("Bank Detail");
  Open("Bank");
  // Only the bank on top has to go. The second call finds the screen already free and takes no
  // time.
  Display("Go");
  EXPECT_EQ(Popups(), 1);
  EXPECT_EQ(Display("Go"), 0);

  CVPopupManager::ClosePopup();  // it is still there while it leaves
  game.Frames(3);
  // A popup that is leaving doesn't count as the screen that was reached, so the way takes time
  // and ends with no popup open.
  EXPECT_GT(Display("Go"), 0);
  EXPECT_EQ(Popups(), 0);
}

TEST_F(FunnelNavigation, NeverWaitsForWhatDoesNotCome) {
  game.ShowWritten(R"(<object><GameScreenView key="test/stay"/></object>)");  // nothing closes it
  // What covers the page can't be closed, so the way gives up quickly. For a key that no screen
  // has it looks longer, but it ends too.
  EXPECT_LT(Display("Home"), 0.5);
  EXPECT_LT(Display("Nowhere"), 4);

  // A button that leads nowhere: the step ends all the same, but not before a loader has gone.
  manager.StartFunnel(FunnelOf(1), 4);
  UntilArmed();
  Tap("Go");
  // Opened right after the tap. Six seconds are longer than a step usually takes to settle, so
  // only the loader can be what keeps the funnel alive.
  LoaderScreen loader;
  loader.Open();
  game.Seconds(6);
  EXPECT_TRUE(manager.InTeachingFunnel());
  loader.CloseAll();
  game.Seconds(1);
  EXPECT_FALSE(manager.InTeachingFunnel());
}

class BrokenAction : public FunnelAction {
  FIELDS(BrokenAction, FunnelAction)
  Routine Execute() override {
    // Lets one frame pass, so that the failure comes on the way and not at the start.
    co_await Frames(1);
    throw std::runtime_error("It broke off");
  }
};
COMPONENT(BrokenAction)

TEST_F(FunnelNavigation, AStepIsShownThoughTheWayToItBreaksOff) {
  game.ShowWritten(R"(<object><BrokenAction key="tutorials/funnels/keys/radar"/></object>)");
  Funnel funnel = FunnelOf(2);
  // The way to this screen runs into the broken action. The error is reported, yet the step is
  // shown and the funnel can still move on.
  funnel.steps[0].screen = "Staff";
  game.ExpectError("It broke off");
  manager.StartFunnel(funnel, 4);
  game.Seconds(0.5);
  EXPECT_THAT(Said(), ElementsAre("Starting", "shown 1"));
  manager.NextStep();
  game.Seconds(0.5);
  EXPECT_THAT(Said(), ElementsAre("shown 2"));
}

TEST_F(FunnelNavigation, ReachesTheRadarThoughAnotherModeIsOnItsWay) {
  game.ShowWritten(R"(<object><SwitchMapAction key="tutorials/funnels/keys/radar"
      mapEvents="map/state/flightRadar"/></object>)");
  MapEvents& radar = *Engine::FindAsset<MapEvents>("map/state/flightRadar");
  MapEvents& finder = *Engine::FindAsset<MapEvents>("map/state/finder");
  // Started but not resumed, so this mode is still on its way. The radar has to stay inactive
  // until it has arrived.
  finder.StartMap();
  const RoutineHandle way = game.Game().Start(Single<FunnelActionsStorage>().Execute("Radar"));
  game.Seconds(1);
  EXPECT_EQ(radar.State().Value(), MapState::Inactive);
  finder.ResumeMap();
  game.Seconds(1);
  EXPECT_EQ(radar.State().Value(), MapState::Starting);
  // The action ends only when the radar itself has arrived, not when it has begun to start.
  radar.ResumeMap();
  game.Frames(2);
  EXPECT_FALSE(way.Running());
}

TEST_F(FunnelNavigation, GoesByTheLatestActionOfEachKey) {
  const auto execute = [&](const char* key) {
    game.Game().Start([key] { return Single<FunnelActionsStorage>().Execute(key); });
    // Read without a frame in between: the press must happen while the action is being started.
    return Said();
  };
  // Takes the same key as the button on the home page. Being the later one, it is the one that is
  // pressed.
  game.ShowWritten(R"(<button name="Newer"><FunnelButton key="test/go"/></button>)");
  Engine::Button& newer = Engine::FindTarget("Newer").object->Require<Engine::Button>();
  newer.Clicked().Add(lifetime, [this] { said.push_back("Newer"); });
  EXPECT_THAT(execute("Go"), ElementsAre("Newer"));
  // Leaving and coming back makes the older button the latest again.
  Button("Go").Object()->SetActive(false);
  Button("Go").Object()->SetActive(true);
  EXPECT_THAT(execute("Go"), ElementsAre("Go"));
  // The button that isn't pressed is still known under the key. It drops out when it is destroyed.
  EXPECT_EQ(Single<FunnelActionsStorage>().GetNextStepInteractibleIfExists("Go").size(), 2);
  newer.Object()->DestroyNow();
  EXPECT_EQ(Single<FunnelActionsStorage>().GetNextStepInteractibleIfExists("Go").size(), 1);
  game.ExpectError("Trying to access incorrect button with key: <b>Gone</b>");
  EXPECT_THAT(execute("Gone"), ElementsAre());
}

TEST_F(FunnelNavigation, TheHighlighterFramesWhereverItsWidgetGoes) {
  Object& highlighter = *Put("tutorials/funnels/highlighter", 55);
  Object& panel = *highlighter.FindBelow("Panel");
  auto& widgets = Single<FunnelHighlightedWidgetStorage>();
  const auto isFramed = [&](const Engine::Rect& widget) {
    const Rectangle frame = Engine::Rect::Of(*panel.FindBelow("Area")).Bounds();
    const Rectangle wanted = widget.Bounds();
    // Compares two opposite corners, each to within one unit, so both the place and the size of
    // the frame are checked.
    return panel.Active() && Distance(frame.Min(), wanted.Min()) < 1 && Distance(frame.Max(), wanted.Max()) < 1;
  };
  Engine::Rect& go = Engine::Rect::Of(Button("Go"));
  Engine::Rect& other = Engine::Rect::Of(Button("Other"));
  // Of two stored widgets the first is framed, and the second has its turn when the first is
  // removed.
  widgets.StoreWidget(go);
  widgets.StoreWidget(other);
  game.Seconds(0.2);
  EXPECT_TRUE(isFramed(go));
  EXPECT_EQ(panel.Require<Engine::UICanvas>().Order(), 17);
  // Moves the whole page, and the button with it. The frame has to follow within one frame of the
  // game.
  home->Require<Engine::Rect>().SetAnchoredPosition({300, 50});
  game.Frames(1);
  EXPECT_TRUE(isFramed(go));
  widgets.RemoveWidget(go);
  game.Seconds(0.2);
  EXPECT_TRUE(isFramed(other));
  other.Object()->DestroyNow();  // its screen has closed
  game.Frames(1);
  EXPECT_FALSE(panel.Active());
}

// ---------------------------------------------------------------- What ends a step

TEST_F(FunnelNavigation, ButtonsAreThemselvesAgainAfterTheirStep) {
  IFunnelNextStepInteractible& element = Button("Go").Object()->Require<FunnelButton>();
  int steps = 0;
  // Adding an action twice must still count as one step, hence 1 below.
  for (int i = 0; i < 2; ++i) element.AddNextStepAction([&] { ++steps; });
  Tap("Go");
  // The first click is still settling, and until then the button swallows further taps. After the
  // wait it can be pressed again, without counting a step.
  Tap("Go");  // no funnel blocks it
  EXPECT_THAT(Said(), ElementsAre("Go"));
  game.Seconds(4);
  EXPECT_EQ(steps, 1);
  Tap("Go");
  EXPECT_THAT(Said(), ElementsAre("Go"));

  // One whose step begins again before its first click has settled.
  for (int i = 0; i < 2; ++i) {
    // Each round counts its tap once, which makes 3 after two rounds. The action added while the
    // click settles must survive it, so the tap after the loop brings the count to 4.
    element.AddNextStepAction([&] { ++steps; });
    Tap("Go");
    game.Seconds(1);
    element.AddNextStepAction([&] { ++steps; });
    game.Seconds(4);
  }
  Tap("Go");
  game.Seconds(4);
  EXPECT_EQ(steps, 4);

  // One that isn't there when its step ends.
  manager.StartFunnel(FunnelOf(2), 4);
  UntilArmed();
  // The funnel ends while the button is inactive. When it comes back it must act as a plain
  // button, without an action left over from the step.
  Button("Go").Object()->SetActive(false);
  manager.ExitFunnel();
  Button("Go").Object()->SetActive(true);
  Said();
  Tap("Go");
  game.Seconds(4);
  EXPECT_THAT(Said(), ElementsAre("Go"));
}

TEST_F(FunnelNavigation, ASliderEndsItsStepOnceAtItsEnd) {
  game.ShowWritten(R"(<object name="Amount" size="800 88"><Image/><BetterUISlider/>
    <FunnelSlider key="test/stay" minusButton="#Minus" plusButton="#Plus"/>
    <object name="Minus"/><object name="Plus"/></object>)");
  auto& slider = Engine::FindTarget("Amount").object->Require<BetterUISlider>();
  IFunnelNextStepInteractible& element = slider.Object()->Require<FunnelSlider>();
  int steps = 0;
  for (int i = 0; i < 2; ++i) element.AddNextStepAction([&] { ++steps; });
  // Reaches the end, leaves it and reaches it again, yet the step is counted once.
  for (const float position : {0.5f, 0.9999f, 1.f, 0.5f, 1.f}) slider.Set(position);
  game.Frames(5);
  EXPECT_EQ(steps, 1);

  // It can be dragged again when the funnel is over.
  manager.StartFunnel(FunnelOf(1), 4);
  manager.ExitFunnel();
  // Starts at the far end, so that a drag to the left has to lower the value if the slider answers
  // at all.
  slider.Set(1);
  game.Drag("Amount", {-500, 0});
  EXPECT_LT(slider.PercentageValue(), 1);
}

// Builds on the delivery screens and not on the home page of FunnelTest, so its tests bring their
// own screen, "Here".
struct FunnelDeliveries : testing::Test, DeliveryScreens {};

TEST_F(FunnelDeliveries, OnlyTheFunnelsOwnDeliveryAnswers) {
  for (const int id : {1, 2}) {
    Event event = MakeEvent(id, 600, 0, "loan");
    // The action gets the same number as the delivery, so the step's action 2 means the delivery
    // No. 2.
    event.cvcoinsactionid = id;
    Add(event);
  }
  AnswerValidations();
  ShowAll();
  // The home page of the other tests carries this view; here it has to be added for the steps to
  // find what ends them.
  game.ShowWritten("<object><TeachingFunnelNextStepActionSetterView/></object>");
  WaitingList::Open();
  game.Seconds(1);

  APIJSON::GUIDED_TOUR::Funnel funnel;
  funnel.steps.resize(2);
  funnel.steps[0] = {.id = 1, .endStepTrigger = "Deliver", .isValidationRequired = true, .incomingEventActionIds = {2}};
  game.AddAsset("test", R"(<assets><StringVariable name="here" value="Here"/></assets>)");
  game.ShowWritten(R"(<object><GameScreenView key="test/here"/></object>)");
  for (auto& step : funnel.steps) step.screen = "Here";
  TeachingFunnelManager::Instance().StartFunnel(funnel, 4);
  game.Seconds(1.5);
  game.TapNow("Pay", "No. 1").Seconds(1);
  // Paying the other delivery is blocked, so not even a request goes out.
  EXPECT_EQ(game.Server().Count("/event/validate?"), 0);
  game.TapNow("Pay", "No. 2").Seconds(1);
  EXPECT_EQ(game.Server().Last("/event/validate?").Field("eventId[]"), "2");
  EXPECT_EQ(TeachingFunnelManager::Instance().GetEventIdsToValidateFromCurrentStep(), std::nullopt);  // the next step
}

TEST_F(FunnelDeliveries, TheirPanelClosesForAScreenBelowIt) {
  ShowAll();
  game.AddAsset("test", R"(<assets><StringVariable name="here" value="Here"/></assets>)");
  game.ShowWritten(R"(<object><GameScreenView key="test/here"/></object>)");
  WaitingList::Open();
  game.Seconds(1);
  // The open list covers the screen, and the way to it has to close the list first.
  EXPECT_FALSE(Single<GameScreensStack>().IsScreenDisplayed("Here"));
  game.Game().Start(Navigator::Instance().DisplayScreen("Here"));
  game.Seconds(2);
  EXPECT_TRUE(Single<GameScreensStack>().IsScreenDisplayed("Here"));
}

}  // namespace
