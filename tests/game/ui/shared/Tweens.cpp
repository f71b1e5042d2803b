/*
 * Checks that a tween respects its duration and easing, and that setting a list callback replaces
 * the handlers already there.
 */
#include "game/ui/shared/Tweens.h"

#include "game/ui/pickers/PopupListCallbacks.h"
#include "tests/support/GameTest.h"

namespace {

TEST(Tweens, TakeTheTimeAndEaseThatTheyAreGiven) {
  GameTest game;
  Engine::Rect& rect = Engine::Rect::Of(game.ShowWritten(R"(<object size="100 100"/>)"));
  rect.SetLocalPosition({0, 0, 0});
  Tweens::DoLocalMove(rect, {100, 0, 0}, {2, Engine::Ease::Linear});
  game.Seconds(1);
  // Half of a linear two-second move over 100 is 50; the tolerance of 4 absorbs the length of a
  // frame.
  EXPECT_NEAR(rect.LocalPosition().x, 50, 4);
}

TEST(PopupListCallbacks, TakeThePlaceOfTheFormerOnes) {
  GameTest game;
  auto& list = game.ShowWritten(R"(<object template="ui/pickers/popuplist"/>)").RequireDownward<UIPopupListCustom>();
  std::string calls;
  list.onClick.Add([&] { calls += "former "; });
  Razezuruds::SetOnClick(list, [&] { calls += "click "; });
  Razezuruds::SetOnChange(list, [&] { calls += "change"; });
  list.onClick();
  list.onChange();
  // The handler added first must not be heard.
  EXPECT_EQ(calls, "click change");
}

}  // namespace
