/*
 * Tests gauges, the slider with its step buttons and the week's bar graph by comparing the numbers
 * given with the fill, height and text of the parts that draw them. Gauges take percent unless
 * told otherwise, while images fill from 0 to 1, so many expectations are a conversion between the
 * two. Values that are too large, sum to zero or come in the wrong number have their own checks.
 */
#include "engine/ui/Button.h"
#include "game/ui/controls/GraphBarDisplay.h"
#include "game/ui/controls/Sliders.h"
#include "game/ui/controls/UIGauge.h"
#include "tests/game/ui/controls/ControlScreen.h"

namespace {

using Engine::Image;
using Engine::Label;

struct Gauges : ControlScreen {};

TEST_F(Gauges, ShowWhatTheyWereToldBeforeTheyWereShown) {
  // The gauge lies under an inactive parent, so what it is told has to be kept until the parent is
  // activated.
  Show(R"(<object><object name="Hidden" active="false"><object template="ui/controls/gauge"/></object></object>)");
  auto& gauge = The<UIGauge>("Gauge");
  gauge.SetGaugeFill(80, "80 %");
  // The last argument makes the value a fraction instead of a percentage: 0.3 fills 0.3 of the
  // bar, and it replaces the 80 before.
  gauge.SetGaugeFill(0.3f, std::nullopt, true);
  gauge.SetString("almost");
  gauge.Object()->Parent()->SetActive(true);
  game.Frames(1);
  EXPECT_FLOAT_EQ(The<Image>("Bar").Fill(), 0.3f);
  EXPECT_EQ(The<Label>("Text").Text(), "almost");

  // 150 is held at 100 percent, which fills the bar to 1. A call without a text leaves the old
  // text standing.
  gauge.SetGaugeFill(150);
  EXPECT_FLOAT_EQ(The<Image>("Bar").Fill(), 1);
  EXPECT_FLOAT_EQ(gauge.FillAmount(), 100);
  EXPECT_EQ(The<Label>("Text").Text(), "almost");
}

TEST_F(Gauges, GrowToBothSides) {
  Show(
      R"(<object><object name="Hidden" active="false">
    <object template="ui/controls/doublegauge"/></object></object>)");
  auto& gauge = The<UIDoubleGauge>("DoubleGauge");
  gauge.SetGaugeFill(50, "+50", {.isRight = true});
  gauge.Object()->Parent()->SetActive(true);
  game.Frames(1);
  EXPECT_FLOAT_EQ(The<Image>("RightBar").Fill(), 0.5f);
  EXPECT_FLOAT_EQ(The<Image>("LeftBar").Fill(), 0);
  EXPECT_EQ(The<Label>("Text").Text(), "+50");
}

TEST_F(Gauges, ShareATotal) {
  Show(
      R"(<object name="Diagram"><GaugeDiagram>
    <gauges><item value="#A"/><item value="#B"/><item value="#C"/></gauges></GaugeDiagram>
    <image name="A"><UIGauge gaugeSprite="#A"/></image><image name="B"><UIGauge gaugeSprite="#B"/></image>
    <image name="C"><UIGauge gaugeSprite="#C"/></image></object>)");
  auto& diagram = The<GaugeDiagram>("Diagram");
  // The fills add up from the first gauge on: 1/4, then (1 + 1)/4, then (1 + 1 + 2)/4, so that the
  // last one closes the whole.
  diagram.SetGaugeValues({1, 1, 2});
  EXPECT_FLOAT_EQ(The<Image>("A").Fill(), 0.25f);
  EXPECT_FLOAT_EQ(The<Image>("B").Fill(), 0.5f);
  EXPECT_FLOAT_EQ(The<Image>("C").Fill(), 1);
  // A total of zero must give empty gauges and not a division by zero.
  diagram.SetGaugeValues({0, 0, 0});
  EXPECT_FLOAT_EQ(The<Image>("C").Fill(), 0);
  game.ExpectError("don't have the same size");
  diagram.SetGaugeValues(std::vector<float>{1});
}

TEST_F(Gauges, StepFasterWhileAButtonIsHeld) {
  Show("<object at=\"fill\"><object template=\"ui/controls/slider\"/></object>");
  auto& slider = The<BetterUISlider>("Slider");
  auto& plus = The<UISliderButton>("Plus");
  EXPECT_FALSE(The<Engine::Button>("Minus").Interactable());

  game.Tap("Plus");
  EXPECT_NEAR(slider.PercentageValue(), 0.01f, 1e-5);
  EXPECT_TRUE(The<Engine::Button>("Minus").Interactable());

  // Tap would release at once, so the press and the release are sent by hand with time between
  // them.
  Engine::PointerEvent finger;
  plus.Object()->Get<Engine::Button>()->OnPress(finger);
  // The press has made one step of 0.01, and the repeating hasn't begun after 0.45 seconds.
  game.Seconds(0.45);
  EXPECT_NEAR(slider.PercentageValue(), 0.02f, 1e-5);  // nothing more yet
  game.Seconds(1);
  // One more second brings over eight further steps.
  EXPECT_GT(slider.PercentageValue(), 0.1f);
  plus.Object()->Get<Engine::Button>()->OnRelease(finger);
  const float reached = slider.PercentageValue();
  game.Seconds(1);
  EXPECT_EQ(slider.PercentageValue(), reached);

  slider.Set(1);
  EXPECT_FALSE(The<Engine::Button>("Plus").Interactable());
  slider.DisableAndResetSlider();
  EXPECT_EQ(slider.PercentageValue(), 0);
  // At 0 there would be room to go up; Plus is locked because the slider is disabled.
  EXPECT_FALSE(The<Engine::Button>("Plus").Interactable());
}

TEST_F(Gauges, DrawBarsAgainstOneAxis) {
  Show("<object at=\"fill\"><object template=\"ui/controls/weekgraph\"/></object>");
  auto& graph = The<GraphBarDisplay>("WeekGraph");
  // The highest value sets the scale: 40 is 300 high, so 10 is 10 / 40 * 300 = 75. The axis reads
  // 0, half and the highest, and a value of 0 hides its bar.
  graph.Init({10, 40, 20, 0, 40, 40, 40});
  EXPECT_FLOAT_EQ(The<Image>("Bar1").Rect().Height(), 75);
  EXPECT_FLOAT_EQ(The<Image>("Bar2").Rect().Height(), 300);
  EXPECT_EQ(The<Image>("Bar4").Alpha(), 0);
  EXPECT_EQ(The<Label>("Axis1").Text(), "0");
  EXPECT_EQ(The<Label>("Axis2").Text(), "20");
  EXPECT_EQ(The<Label>("Axis3").Text(), "40");
  graph.Init({1, 2});  // ignored
  EXPECT_EQ(The<Label>("Axis3").Text(), "40");
}

}  // namespace
