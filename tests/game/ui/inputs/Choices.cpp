/*
 * Plays three kinds of input through a simulated game: drop-downs that fill themselves from world
 * data, tooltips, and touches that may close a screen or press a button. Each test shows a small
 * layout, lets frames or seconds pass so that answers and layout can arrive, and then reads
 * captions, options, positions or open screens. The drop-down tests share a canned route answer
 * and the selected ids in DataFlowManager, which the drop-downs both read and write. The tooltip
 * tests work on the one current tooltip that TooltipManager holds.
 */
#include "engine/ui/Reading.h"
#include "engine/ui/ScrollView.h"
#include "game/foundation/text/Clocks.h"
#include "game/ui/controls/SpriteStyles.h"
#include "game/ui/controls/SpritesLibrary.h"
#include "game/ui/inputs/DataDropdowns.h"
#include "game/ui/inputs/Tooltips.h"
#include "game/world/DUVContainer.h"
#include "game/world/DataFlowManager.h"
#include "tests/game/ui/filters/SmallWorld.h"
#include "tests/game/ui/navigation/TestScreens.h"

using Engine::ReadText;
using namespace Tooltips;

namespace {

// ---------------------------------------------------------------- Drop-downs that a layout names

struct DataDropdowns : TestScreens {
  DataDropdowns() {
    SmallWorld::Install();
    // Of these four routes, the hub selected below owns 5, 6 and 8, while 7 belongs to hub 12. The
    // tests expect just 5 and 6 as options, so route 8, whose a2 is 77, has to drop out as well.
    game.Server().Answer("/duv/route", R"({"status":1,"lineList":[{"id":5,"h":11,"a1":2,"a2":1},
        {"id":6,"h":11,"a1":1,"a2":2},{"id":7,"h":12,"a1":1,"a2":3},{"id":8,"h":11,"a1":1,"a2":77}]})");
    flow.SelectedHubId = 11;
    flow.SelectedRouteId = 5;
  }
  Object& ShowRoutes() {
    return Show(R"(<object name="Routes" template="ui/lists/dropdown"><ReferenceRouteFilterDropdown/></object>)");
  }

  DataFlowManager& flow = Single<DataFlowManager>();
};

TEST_F(DataDropdowns, RoutesAreAskedForOnceAndOpenOnTheSelectedOne) {
  // The second round shows a new drop-down after the first was destroyed. It has to fill itself
  // from what is already known, and neither round may change the selected route while it sets up
  // its options.
  for (int showing = 0; showing < 2; ++showing) {
    Object& routes = ShowRoutes();
    game.Seconds(1);
    // Route 6 comes before route 5 here although the answer has them the other way round, so the
    // options do not keep the order of the server.
    EXPECT_THAT(routes.Require<CustomDropdown>().Options(), testing::ElementsAre("Any route", "CDG/ZRH", "ZRH/CDG"));
    EXPECT_EQ(ReadText("Routes"), "ZRH/CDG") << showing;
    EXPECT_EQ(flow.SelectedRouteId, 5) << showing;
    routes.DestroyNow();
  }
  EXPECT_EQ(game.Server().Count("/duv/route"), 1);
}

TEST_F(DataDropdowns, TwoThatAppearTogetherShareOneCall) {
  Object& first = Show(R"(<object template="ui/lists/dropdown"/>)");
  Object& second = Show(R"(<object template="ui/lists/dropdown"/>)");
  first.Add<ReferenceRouteFilterDropdown>();
  second.Add<ReferenceRouteFilterDropdown>();
  // The one that appeared first is switched off before the answer is there. The shared call must
  // not end with it, or the second would stay without its three options.
  first.SetActive(false);
  game.Seconds(1);
  EXPECT_EQ(second.Require<CustomDropdown>().Options().size(), 3u);
  EXPECT_EQ(game.Server().Count("/duv/route"), 1);
}

TEST_F(DataDropdowns, RoutesThatComeLateSelectNothing) {
  // Route 7 belongs to hub 12, so it is not among the options of the selected hub 11.
  flow.SelectedRouteId = 7;
  Object& routes = Show(R"(<object template="ui/lists/dropdown"/>)");
  routes.Add<ReferenceRouteFilterDropdown>();
  // While the drop-down is inactive, the answer may arrive but must leave the selection alone.
  // Once it is active again it applies its options, does not find 7 among them and puts the
  // selection to -1.
  routes.SetActive(false);
  game.Seconds(1);
  EXPECT_EQ(flow.SelectedRouteId, 7);
  routes.SetActive(true);
  game.Seconds(1);
  EXPECT_EQ(flow.SelectedRouteId, -1);
}

TEST_F(DataDropdowns, TheWeekOpensOnToday) {
  Single<GameTime>().SetTime(DateTime(2026, 6, 3, 14, 5, 0));  // a Wednesday
  Show(R"(<object name="Days" template="ui/lists/dropdown"><DaysOfWeekDropdown/></object>)");
  game.Frames(2);
  EXPECT_EQ(ReadText("Days"), "Today");
}

// ---------------------------------------------------------------- Tooltips

struct Hint : ITooltip {
  std::string Title = "Category 10";
  std::string TooltipText = "The longest runways.";
  std::string ImagePath;
  Color TextColor = Color::White();
  Ref<Engine::Sprite> LayoutSprite = SpritesLibrary::Instance().MetalCommon();
  // Empty means that the hint names no bounds of its own, which is what Open passes by default.
  std::optional<Rectangle> bounds;

  const Object& TooltipSceneObjectModel() const override { return TooltipsModelsScriptable::Instance().Generic(); }
  std::optional<Rectangle> BoundingRect() const override { return bounds; }
  ENTRIES(Hint, void, Title, TooltipText, ImagePath, TextColor, LayoutSprite)
};

struct Hints : TestScreens {
  // In design units.
  Rectangle Open(Object& source, std::optional<Rectangle> bounds = {}) {
    // Shows a new hint at the source, waits two frames for its layout, and measures the bubble.
    // Both corners are turned from screen into design units before the size is taken, so the
    // expectations hold for whatever size the screen has.
    const auto hint = Make<Hint>();
    hint->bounds = bounds;
    TooltipManager::Show(hint, &source);
    game.Frames(2);
    const Rectangle bubble = Engine::Rect::Of(*Engine::FindTarget("Bubble").object).Bounds();
    const Vector2 min = Engine::Player::InDesign(bubble.Min());
    const Vector2 size = Engine::Player::InDesign(bubble.Max()) - min;
    return {min.x, min.y, size.x, size.y};
  }
};

TEST_F(Hints, StayInsideTheirBounds) {
  Object& source = Show(R"(<object size="88"/>)");
  // Each case presses the bubble against one edge: right at 1200, left at 1100, top at 700, bottom
  // at 300 + 50 = 350.
  EXPECT_NEAR(Open(source, Rectangle{0, 0, 1200, 1080}).Right(), 1200, 1);
  EXPECT_NEAR(Open(source, Rectangle{1100, 0, 100, 1080}).x, 1100, 1);
  EXPECT_NEAR(Open(source, Rectangle{0, 700, 1920, 380}).y, 700, 1);
  EXPECT_NEAR(Open(source, Rectangle{0, 300, 1920, 50}).Bottom(), 350, 1);
  // Four hints were opened in a row and none was closed by hand, so a single child proves that
  // each new one took the place of the one before.
  EXPECT_EQ(TooltipManager::Current()->Object()->Parent()->ChildCount(), 1);
}

TEST_F(Hints, HandADragToTheListBelow) {
  Object& list = Show(R"(<object size="800 600"><ScrollView content="#Rows"/>
      <object name="Rows" at="top wide" height="3000"><object name="Row" at="top" size="88"/></object></object>)");
  const float before = Engine::Rect::Of(*list.FindBelow("Row")).Position().y;
  Open(*list.FindBelow("Row"));
  int closings = 0;
  Lifetime lifetime;
  // The closer is subscribed to before the drag, because afterwards there is no current tooltip
  // left to ask.
  TooltipManager::Current()->Object()->Require<ITooltipCloser>().OnClose() | Subscribe(lifetime, [&] { ++closings; });
  game.Drag("Bubble", {0, 200});
  EXPECT_EQ(TooltipManager::Current(), nullptr);
  EXPECT_EQ(closings, 1);
  // The drag began on the bubble and not on the list, yet the row has to move with it. Half of the
  // 200 units is enough to pass.
  EXPECT_GT(Engine::Rect::Of(*list.FindBelow("Row")).Position().y, before + 100);
}

// ---------------------------------------------------------------- What takes a touch

using Touches = TestScreens;

TEST_F(Touches, OutsideItsLayersCloseAScreen) {
  Show(R"(<object at="fill"><CloseScreenOnClickOuterLayersView screenElement="nav/P" lockLayerMask="7"/>
      <object size="400" layer="7"><TouchArea/></object>
      <object size="100"><TouchArea/></object>
      <object at="left tall" width="300"><TouchArea/></object></object>)");
  // The layered area reaches from 760 to 1160. At 960 the small area lies on top of it and at 1100
  // it is alone, and both keep the screen. 200 hits the area at the left and 1600 hits none, and
  // both close it.
  const struct {
    float x;
    const char* left;
  } cases[] = {{960, "P0"}, {1100, "P0"}, {200, ""}, {1600, ""}};
  for (const auto& one : cases) {
    // A case that closed the screen leaves no entries, so the next one has to open it again.
    // Otherwise 1600 would find nothing to close and pass for the wrong reason.
    if (Entries().empty()) Element("P").Open(ScreenLayer::FullScreen);
    game.Frames(2).Player().Touch({one.x, 540});
    game.Frames(2);
    EXPECT_EQ(Entries(), one.left) << one.x;
  }
}

TEST_F(Touches, GoThroughTheButtonsOfAHiddenState) {
  Object& card = Show(R"(<object size="400"><UIStateSwitcher useWidgetAlpha="true">
      <stateObjects><item sceneObject="#Buy" state="Normal"/><item sceneObject="#Sell" state="Active"/></stateObjects>
      </UIStateSwitcher>
      <button name="Buy" at="center" text="Buy"/><button name="Sell" at="center" text="Sell"/></object>)");
  std::vector<std::string> tapped;
  Lifetime lifetime;
  for (const char* name : {"Buy", "Sell"}) {
    // The name is captured by value, since the loop variable is gone by the time a button is
    // tapped.
    card.FindBelow(name)->Require<Engine::Button>().Clicked().Add(lifetime, [&, name] { tapped.push_back(name); });
  }
  using enum UIStateSwitcher::State;
  // Both buttons lie at the centre, so each touch could reach either. Locked has no object in the
  // switcher, and its touch must press neither, which is why three touches give two taps.
  for (const auto state : {Normal, Locked, Active}) {
    card.Require<UIStateSwitcher>().SetState(state);
    game.Seconds(1).Player().Touch({960, 540});
  }
  EXPECT_THAT(tapped, testing::ElementsAre("Buy", "Sell"));
}

}  // namespace
