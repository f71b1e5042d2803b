/*
 * Checks small interface helpers: callback lists, reversed curves, the choice of a font file,
 * links in a text, picture scaling and the edges of rectangles. The pure helpers are called
 * directly with small values. The font collection and the link opener need a GameTest, which takes
 * assets written as XML, shows them and runs frames; the test then reads what reached the event
 * door or the device.
 */
#include "engine/assets/Layout.h"
#include "engine/ui/Display.h"
#include "game/foundation/Doors.h"
#include "game/foundation/text/Colors.h"
#include "game/foundation/text/WidgetMarkup.h"
#include "game/foundation/utils/AnimationCurves.h"
#include "game/foundation/utils/Callbacks.h"
#include "game/foundation/utils/OsFonts.h"
#include "game/foundation/utils/PromotionLayout.h"
#include "game/foundation/utils/RectUtils.h"
#include "game/foundation/utils/TextureScale.h"
#include "tests/support/GameTest.h"

namespace {

TEST(SetCallBack, TakesThePlaceOfAllOthers) {
  Signal<int> list;
  std::string calls;
  list.Add([&] { calls += "a"; });
  Razezuruds::SetCallBack(list, [&](int i) { calls += WriteNumber(i); });
  list(1);
  // A null callback empties the list, so the call with 2 adds nothing and the text stays "1".
  Razezuruds::SetCallBack(list, nullptr);
  list(2);
  EXPECT_EQ(calls, "1");
}

TEST(AnimationCurves, ReverseLeadsFromValuesToTimes) {
  const Engine::Curve curve({{0, 0, 0, 0}, {2, 10, 10, 10}});
  const Engine::Curve reverse = AnimationCurves::GetReverse(curve, 100);
  for (const float time : {0.5f, 1.f, 1.7f}) EXPECT_NEAR(reverse.At(curve.At(time)), time, 0.01) << time;
  // Four samples of the straight line fall at 0, 0.25, 0.5 and 0.75, so the last key stops one
  // step short of the end.
  EXPECT_EQ(AnimationCurves::GetReverse(Engine::Curve::Line(), 4).Keys().back().value, 0.75f);
  // A flat curve has one value for all times and so can't be reversed.
  EXPECT_THROW(AnimationCurves::GetReverse(Engine::Curve::Constant(1), 4), std::invalid_argument);
}

TEST(OsFontFinder, PrefersTheExactName) {
  const std::vector<Engine::Path> files = {"/f/Other-Regular.ttf", "/f/AbcDefGh-Bold.ttf", "/f/AbcDefGh-Regular.ttf",
                                           "/f/Xyz.Bold.ttf", "/f/OnlyLight.ttf"};
  const auto find = [&](std::vector<std::string> names) {
    return OsFontFinder::FindTargetFont(files, names).value_or("none").string();
  };
  // Spaces and hyphens in the wanted name don't count, and the regular face wins although the bold
  // one stands earlier in the list.
  EXPECT_EQ(find({"Abc Def-Gh"}), "/f/AbcDefGh-Regular.ttf");
  // The first name has files too, yet the answer belongs to the second. Case doesn't matter.
  EXPECT_EQ(find({"Abc Def-Gh", "xyz"}), "/f/Xyz.Bold.ttf");
  EXPECT_EQ(find({"only"}), "/f/OnlyLight.ttf");
  EXPECT_EQ(find({"Missing"}), "none");
}

TEST(OsFontCollection, ReportsADeviceWithoutAnyOfItsFonts) {
  GameTest game;
  game.AddAsset("fonts", R"(
      <assets>
        <OsFontFinder name="emoji" targetFontNames="Noto Color Emoji"/>
        <OsFontFinder name="none" targetFontNames="No Such Font"/>
        <OsFontCollection name="some" singleFontFinders="fonts/none, fonts/emoji"/>
        <OsFontCollection name="missing" singleFontFinders="fonts/none"/>
      </assets>)");
  // The first finder of this collection finds nothing. One that succeeds is enough to keep the
  // event from being sent.
  game.AddAsset("some", R"(<object><OsFontInitializer fontCollection="fonts/some"/></object>)");
  game.AddAsset("missing", R"(<object><OsFontInitializer fontCollection="fonts/missing"/></object>)");
  std::vector<std::string> events;
  Lifetime lifetime;
  Doors::TrackEvent.Open(lifetime, [&](std::string_view name, std::string_view value) {
    events.push_back(std::string(name) + " " + std::string(value));
  });
  game.Show("some");
  EXPECT_TRUE(events.empty());
  game.Show("missing");
  EXPECT_EQ(events, std::vector<std::string>{"CJKFallbackFontNotFound Recorder | None"});
}

TEST(TextUrlLinkOpener, OpensTheLinkUnderTheFinger) {
  GameTest game;
  // The tags are escaped for the XML, so the label receives them as markup. Both links carry the
  // same id, so only the place of the touch can tell them apart.
  game.AddAsset("text", R"(
      <text at="fill" text="&lt;link=a&gt;http://a.example&lt;/link&gt; or &lt;link=a&gt;http://b.example&lt;/link&gt;">
        <TextUrlLinkOpener/>
      </text>)");
  game.Show("text").Frames(1);
  const auto& label = *Engine::FindFirst<Engine::Label>();
  const auto& rect = Engine::Rect::Of(label);
  const Vector2 link = label.Layout().Links().at(1).rectangles.at(0).Center();
  // The y of a link runs against that of the label's rectangle, hence the subtraction from
  // Bottom().
  const Vector2 place = rect.ToScreen({rect.Local().x + link.x, rect.Local().Bottom() - link.y});
  for (const auto phase : {Engine::TouchPhase::Began, Engine::TouchPhase::Ended}) {
    Single<Engine::Display>().Input().Add(Engine::Touch{0, phase, place, {}});
    game.Frames(1);
  }
  EXPECT_EQ(game.Device().openedAddresses, std::vector<std::string>{"http://b.example"});
}

TEST(TextureScale, StaysInsideThePicture) {
  Engine::Picture picture(2, 1);
  picture.Set(0, 0, Color::Black());
  picture.Set(1, 0, Color::White());
  Engine::Texture texture(picture);
  TextureScale::Bilinear(texture, 4, 3);
  EXPECT_EQ(texture.Size(), (Vector2{4, 3}));
  // The source has a single row, so row 2 of the result must repeat it and not read beyond it.
  EXPECT_EQ(texture.Content().At(0, 2), Color::Black());
  EXPECT_NEAR(texture.Content().At(2, 2).r, 0.5, 0.01);
}

TEST(RectUtils, DontCountFarEdges) {
  using namespace Stackwise::Rects::RectUtils;
  const Rectangle rect{0, 0, 10, 10};
  EXPECT_FALSE(IsContaining(rect, rect));
  EXPECT_TRUE(IsContaining(rect, {0, 0, 9, 9}));
  EXPECT_TRUE(AreColliding(rect, rect));
  EXPECT_FALSE(AreColliding(rect, {10, 0, 5, 5}));
}

}  // namespace
