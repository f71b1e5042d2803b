/*
 * Tests small components that layouts attach to fields, panels, bars and grids. The tests write a
 * layout, work it through its buttons and measure the result after the animation or the layout
 * pass. Several repeat or interrupt an action, since that is where a leftover animation or a
 * doubled offset would show.
 */
#include <gmock/gmock.h>

#include "engine/ui/Reading.h"
#include "game/foundation/text/Texts.h"
#include "game/ui/controls/BetterUIInput.h"
#include "tests/support/GameTest.h"

namespace {

struct SmallControls : testing::Test {
  // The name must exist in the layout: the found object is dereferenced without a check.
  static Engine::Rect& Below(Object& shown, const char* name) { return Engine::Rect::Of(*shown.FindBelow(name)); }

  GameTest game;
};

TEST_F(SmallControls, AnOlderFieldTellsWhenItIsEnteredAndLeft) {
  Object& shown = game.ShowWritten(R"(<column size="600 300">
      <input name="Field" size="600 88"><BetterUIInput placeholderKey="Lists/Search"/></input>
      <button name="Other" text="Other"/></column>)");
  auto& field = shown.RequireDownward<BetterUIInput>();
  std::string heard;
  field.OnSelectDelegates.Add([&] { heard += "in "; });
  field.OnDeSelectDelegates.Add([&] { heard += "out"; });
  EXPECT_TRUE(Engine::FindTarget(Translation("Lists/Search")).object);
  game.Type("Field", " Air [b]One ").Tap("Other");
  // Trimming takes the outer spaces and leaves the markup in the text as it was typed.
  EXPECT_EQ(field.GetTrimedValue(), "Air [b]One");
  // Typing enters the field, and tapping the other button leaves it, once each.
  EXPECT_EQ(heard, "in out");
}

TEST_F(SmallControls, AFieldMayBeginWithATranslatedText) {
  game.ShowWritten(R"(<input name="Field" size="600 88"><SetUIInputValueByKey key="BaseTranslation/Ok"/></input>)");
  EXPECT_TRUE(Engine::FindTarget(Translation("BaseTranslation/Ok")).object);
}

TEST_F(SmallControls, APanelThatIsOpenedWhileItClosesStays) {
  Object& shown = game.ShowWritten(R"(<column size="600 600">
      <button name="Open" text="Open" onClick="#Reset.Open"/><button name="Close" text="Close" onClick="#Reset.Close"/>
      <object name="Reset" size="200"><ResetHandler popup="#Panel" duration="1"/><image name="Panel" size="200"/></object>
      </column>)");
  // This is the object with the ResetHandler, not the image named Panel. It starts inactive
  // although the layout doesn't say so, and its Open can still be called.
  const Object& panel = *shown.FindBelow("Reset");
  EXPECT_FALSE(panel.Active());
  // Open comes three frames into a closing that lasts a second. If that closing ran on, its end
  // would switch the panel off within the 2 seconds waited.
  game.Tap("Open").Seconds(1.2).TapNow("Close").Frames(3).TapNow("Open").Seconds(2);
  EXPECT_TRUE(panel.Active());
  // Equal widths, both 200 in the layout, show that the panel didn't stay partly shrunk.
  EXPECT_NEAR(Below(shown, "Panel").Bounds().width, Below(shown, "Reset").Bounds().width, 0.1);
  game.Tap("Close").Seconds(1.2);
  EXPECT_FALSE(panel.Active());
}

TEST_F(SmallControls, ABarSlidesByItsGapOnlyOnce) {
  Object& shown = game.ShowWritten(R"(<object size="900">
      <button name="Down" at="top left" text="Down" onClick="#Bar.PlayForward"/>
      <button name="Up" at="top right" text="Up" onClick="#Bar.PlayReverse"/>
      <object name="Bar" at="center" size="200"><BottomHandler ecart="120" iPhoneXEcart="120"/></object></object>)");
  game.Tap("Down").Seconds(1).Tap("Down").Seconds(1);
  // The second tap adds nothing: the bar is at -120 and not at -240.
  EXPECT_FLOAT_EQ(Below(shown, "Bar").AnchoredPosition().y, -120);
  game.Tap("Up").Seconds(1);
  EXPECT_FLOAT_EQ(Below(shown, "Bar").AnchoredPosition().y, 0);
}

TEST_F(SmallControls, AGridScalesItsChildrenIntoItsCells) {
  Object& shown = game.ShowWritten(R"(<object size="1000 900">
      <button name="Fit" at="top" text="Fit" onClick="#Cells.ExecuteUpdateAction"/>
      <object name="Cells" at="bottom" size="960 600"><GridLayout resizesCells="false"/><UIGridFollowsResize/>
      <image name="Card" size="400 140"/></object></object>)");
  game.Tap("Fit").Frames(2);
  // Bounds are in the units of the screen; dividing by the width of the grid and multiplying by
  // its 960 gives the width in the layout. The card of 400 is then 200, scaled by half.
  const float card = Below(shown, "Card").Bounds().width / Below(shown, "Cells").Bounds().width * 960;
  EXPECT_NEAR(card, 200, 1);
}

}  // namespace
