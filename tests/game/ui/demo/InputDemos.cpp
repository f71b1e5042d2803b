/*
 * Drives the demo layouts of input controls through a simulated player, and compares the texts on
 * the screen with the values that the controls hold. Most tests call Show first, which loads a
 * layout with its sample and lets a second pass, then tap, drag or hold, and let frames go by
 * before they check. Route and hub choices live in singletons, so a test fills these itself where
 * it depends on them.
 */
#include "engine/ui/Proofreading.h"
#include "engine/ui/Reading.h"
#include "game/foundation/storage/PathHolder.h"
#include "game/ui/controls/Sliders.h"
#include "game/ui/inputs/DataDropdowns.h"
#include "game/ui/inputs/GenericSlider.h"
#include "game/ui/inputs/HubChoicePopup.h"
#include "game/ui/inputs/Tooltips.h"
#include "game/ui/views/Samples.h"
#include "game/world/DUVContainer.h"
#include "game/world/DataFlowManager.h"
#include "tests/support/GameTest.h"
#include "tests/support/Screens.h"

using Engine::ReadText;

namespace {

struct InputDemos : testing::Test {
  void Show(const char* demo) {
    // The folder is set before the layout loads, so that code that runs during loading already
    // finds the test's own folder.
    Single<PathHolder>().SetLocalDir(game.Folder());
    ShowLayoutWithSample(std::string("ui/demo/") + demo);
    game.Seconds(1);
  }
  // The target is dereferenced unchecked, so the name has to be on the screen at the time of the
  // call.
  static Rectangle PlaceOf(const char* name) { return Engine::Rect::Of(*Engine::FindTarget(name).object).Bounds(); }
  static GenericSlider& Slider() { return *Engine::FindFirst<GenericSlider>(); }

  GameTest game;
};

TEST_F(InputDemos, PagesLoadAtBothEnds) {
  Show("pages");
  game.Player().ScrollTo("72.  *");
  game.Player().ScrollTo("1.  *");
  EXPECT_TRUE(CanRead("* aircraft"));
}

TEST_F(InputDemos, GraphsSayWhatTheyShow) {
  Show("graphs");
  for (const char* text : {"-300,000", "Sun", "60", "Seats offered"}) EXPECT_TRUE(CanRead(text)) << text;
}

TEST_F(InputDemos, TheChosenRouteBecomesTheSelectedOne) {
  // The id is set before the dropdown exists, because the dropdown has to take its first choice
  // from it: 3 reads as CDG/ZRH. Choosing CDG/JFK then writes 2 back.
  Single<DataFlowManager>().SelectedRouteId = 3;
  Show("pickers");
  EXPECT_EQ(ReadText("Routes"), "CDG/ZRH");
  game.Tap("Routes").Tap("CDG/JFK");
  EXPECT_EQ(Single<DataFlowManager>().SelectedRouteId, 2);

  // A filter that leaves no route has to clear the shared id to -1 as well, or others would go on
  // using a route that is no longer offered.
  Engine::FindFirst<ReferenceRouteFilterDropdown>()->FilterOptionsByHub(99, 2);
  game.Frames(1);
  EXPECT_EQ(ReadText("Routes"), "No route from this hub");
  EXPECT_EQ(Single<DataFlowManager>().SelectedRouteId, -1);
  EXPECT_EQ(ReadText("Days"), "Today");
}

TEST_F(InputDemos, TheSliderStopsAtItsLimiters) {
  Show("pickers");
  game.Tap("Plus");
  EXPECT_EQ(ReadText("Value"), "51 %");
  // One tap on Plus made 50 into 51; this long drag ends at the upper limiter, 80. The property
  // and the inner slider are both compared, since they have to agree.
  game.Drag("Handle", {600, 0}).Frames(6);
  EXPECT_EQ(Slider().ValueProperty().Value(), 80);
  EXPECT_EQ(Slider().GetSlider().Value(), 80);
  EXPECT_EQ(Engine::FindTarget("Plus").problem, "disabled");
  const auto& handle = Engine::FindTarget("Handle").object->Require<Engine::Image>();
  EXPECT_NE(handle.GetColor(), Color::White());
  game.Seconds(1.2);
  EXPECT_EQ(handle.GetColor(), Color::White());

  Slider().SetMinMax(200, 800, {.setMinLimiter = true, .setMaxLimiter = true});
  // The fraction is cut off, not rounded: 500.7 becomes 500, where rounding would give 501.
  Slider().SetValue(500.7f, true);
  EXPECT_EQ(Slider().ValueProperty().Value(), 500);
}

TEST_F(InputDemos, AHeldButtonStepsUntilItGoes) {
  Show("pickers");
  const Ref<Object> minus = Engine::FindTarget("Minus").object;
  game.Player().Press("Minus");
  game.Seconds(0.5);
  EXPECT_EQ(Slider().ValueProperty().Value(), 50);
  // After 0.5 seconds of holding the value is still 50; after 0.72 seconds it is 40.
  game.Seconds(0.22);
  EXPECT_EQ(Slider().ValueProperty().Value(), 40);
  // The finger is never lifted. Hiding the button has to end the stepping, or the value would fall
  // further during the next second.
  minus->SetActive(false);
  game.Seconds(1);
  EXPECT_EQ(Slider().ValueProperty().Value(), 40);
}

TEST_F(InputDemos, ATooltipOpensTowardsTheMiddleAndAnyTapClosesIt) {
  Show("pickers");
  for (const std::string corner : {"TopLeft", "TopRight", "BottomLeft", "BottomRight"}) {
    const Rectangle button = PlaceOf(corner.c_str());
    game.Tap(corner).Seconds(0.3);
    const Rectangle bubble = PlaceOf("Bubble");
    // The gap is measured on the side that faces the middle: right of a left button, left of a
    // right one. It may lie between -0.5 and 4.5.
    EXPECT_NEAR(corner.ends_with("Left") ? bubble.x - button.Right() : button.x - bubble.Right(), 2, 2.5) << corner;
    EXPECT_NEAR(corner.starts_with("Top") ? bubble.Bottom() - button.Bottom() : bubble.y - button.y, 0, 2.5) << corner;
    game.Tap("Bubble").Frames(1);
    EXPECT_EQ(Tooltips::TooltipManager::Current(), nullptr);
  }
  game.ExpectError("Cannot open an empty tooltip");
  Tooltips::TooltipManager::Show({}, nullptr);
}

TEST_F(InputDemos, AnAircraftGoesToAnActiveHub) {
  Show("pickers");
  APIJSON::DUV_HUBS::HubsListResult hubs;
  // The hubs get the ids 71, 72 and 73, and just the second has s set to 2. JFK is then not
  // offered, while choosing ZRH reports 73.
  for (const int id : {1, 2, 3}) {
    const auto hub = hubs.hubList.emplace_back(Make<APIJSON::DUV_HUBS::Hub>());
    hub->id = 70 + id;
    hub->a1 = id;
    hub->s = id == 2 ? 2 : 0;
  }
  Single<DUVContainer>().UpdateHubs(hubs);
  std::vector<int> chosen;
  const auto ask = [&] {
    VezududUIPopup::Generics::HubChoicePopup::ShowForAircraftLocation("", [&](int id) { chosen.push_back(id); });
  };
  ask();
  game.Tap("Hubs").WaitFor("ZRH").WaitForRest();
  EXPECT_FALSE(CanRead("JFK"));
  game.Tap("ZRH").WaitForRest();
  EXPECT_THAT(Engine::Proofread(), testing::IsEmpty());
  game.Tap("Yes").Seconds(1);

  // With no hubs, Yes closes the popup without calling back, so the list of choices still holds 73
  // alone.
  Single<DUVContainer>().UpdateHubs({});
  ask();
  game.Tap("Yes").WaitUntilGone("Choose its hub");
  EXPECT_EQ(chosen, std::vector{73});
}

TEST_F(InputDemos, AThumbStaysBetweenItsLimits) {
  auto& slider = game.ShowWritten(R"(<object name="Track" size="600 88"><Image/>
      <BetterUISlider sliderMinValue="0.2" sliderMaxValue="0.8"/></object>)")
                     .Require<BetterUISlider>();
  EXPECT_FLOAT_EQ(slider.Value(), 0.2f);
  game.Drag("Track", {500, 0});
  EXPECT_FLOAT_EQ(slider.Value(), 0.8f);
  slider.Set(0.5f);
  EXPECT_FLOAT_EQ(slider.PercentageValue(), 0.5f);
}

TEST_F(InputDemos, GalleryOfOpenThings) {
  Show("pickers");
  // The bubble is tapped away after its picture, so that it is gone before the hub choice opens.
  game.Tap("BottomRight").Seconds(0.3).SavePicture("tooltip").Tap("Bubble");
  game.Tap("HubChoice").Seconds(1).SavePicture("hub-choice");
}

}  // namespace
