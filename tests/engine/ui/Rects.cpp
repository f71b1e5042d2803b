/*
 * Checks the arithmetic of rects and of the layouts that arrange them, from the canvas down to
 * nested rows and columns. Numbers are compared exactly where they are whole, and with a small
 * tolerance after turning and scaling. Bounds count from the lower left corner of the screen,
 * while Places turns them into distances from the parent's upper left corner. Layouts are worked
 * out during frames, so tests run some before they measure, or call RebuildLayout.
 */
#include <gmock/gmock.h>

#include "engine/ui/Arrange.h"
#include "engine/ui/Motion.h"
#include "engine/ui/UITree.h"
#include "tests/engine/ui/TestScreen.h"

namespace Engine {
namespace {

struct Rects : TestScreen {};

// Counts how often its object is told of a new size, which shows both missing and needless calls.
struct SizeCounter : Component {
  void OnSizeChanged() override { ++count; }
  int count = 0;
};

TEST_F(Rects, CanvasFitsEveryScreen) {
  const auto size = [&] { return Rect::Of(*canvas).Size(); };
  EXPECT_EQ(size(), Vector2(1920, 1080));
  SetScreen({2400, 1080}, {0, 0, 2400, 1080});  // a long phone: as high as designed, wider
  EXPECT_EQ(size(), Vector2(2400, 1080));
  // 1920 / 2048 x 1536 = 1440.
  SetScreen({2048, 1536}, {0, 0, 2048, 1536});  // a tablet: as wide as designed, higher
  EXPECT_EQ(size(), Vector2(1920, 1440));
}

TEST_F(Rects, StretchWithTheirParentAndTellIt) {
  Object* panel = Add("Panel", {400, 200});
  Object* inside = Add("Inside", {}, {}, panel);
  auto* counter = inside->Add<SizeCounter>();
  Rect& rect = Rect::Of(*inside);
  // Margins are left, top, right and bottom: 400 - 10 - 30 = 360 and 200 - 20 - 40 = 140.
  rect.Fill({10, 20, 30, 40});
  EXPECT_EQ(rect.Size(), Vector2(360, 140));
  counter->count = 0;
  Rect::Of(*panel).SetSize({500, 200});
  EXPECT_EQ(rect.Size(), Vector2(460, 140));
  // The same size again must not tell the children anything, so the count stays at 1.
  Rect::Of(*panel).SetSize({500, 200});
  EXPECT_EQ(counter->count, 1);
  EXPECT_EQ(rect.Bounds(), Rectangle(960 - 250 + 10, 540 - 100 + 40, 460, 140));
}

TEST_F(Rects, TurnAndScaleWithAllThatIsBelow) {
  Rect& outer = Rect::Of(*Add("Outer", {200, 100}, {100, 0}));
  Rect& inner = Rect::Of(*Add("Inner", {20, 10}, {50, 0}, outer.Object()));
  outer.SetRotation(90);
  outer.SetScale(2);
  // The outer centre is at (1060, 540). The offset of 50 doubles to 100 and the quarter turn
  // points it upwards, which gives (1060, 640).
  const Vector3 place = inner.Position();
  EXPECT_NEAR(place.x, 1060, 0.01);
  EXPECT_NEAR(place.y, 640, 0.01);
  const Vector2 back = inner.ToLocal(inner.ToScreen({3, 4}));
  EXPECT_NEAR(back.x, 3, 0.01);
  EXPECT_NEAR(back.y, 4, 0.01);
  inner.SetPosition({1000, 500});
  EXPECT_NEAR(inner.Position().x, 1000, 0.01);
  EXPECT_NEAR(inner.Position().y, 500, 0.01);
}

TEST_F(Rects, KeepTheirPlaceUnderAnotherParentWhenAsked) {
  Object* from = Add("From", {200, 200}, {-300, 100});
  Object* to = Add("To", {100, 100}, {400, -50});
  // The new parent is twice as large, so keeping the place also means making up for its scale.
  // That is why the width is compared too.
  Rect::Of(*to).SetScale(2);
  Rect& moved = Rect::Of(*Add("Moved", {50, 50}, {10, 20}, from));
  const Rectangle before = moved.Bounds();
  moved.Object()->SetParent(to, true);
  EXPECT_NEAR(moved.Bounds().x, before.x, 0.01);
  EXPECT_NEAR(moved.Bounds().width, before.width, 0.01);
  EXPECT_EQ(Rect::Of(*moved.Object()->Copy(canvas, true)).Bounds(), moved.Bounds());
}

TEST_F(Rects, SafeAreaKeepsFreeOfNotches) {
  auto* safe = Add<SafeArea>("Safe", {});
  SetScreen({2400, 1080}, {100, 0, 2200, 1040});
  // The safe area is given from the top and ends 40 above the bottom, so its bounds start at y =
  // 40.
  EXPECT_EQ(Rect::Of(*safe).Bounds(), Rectangle(100, 40, 2200, 1040));
}

TEST_F(Rects, AListInTheSafeAreaIsSeenUpToTheGlass) {
  SetScreen({2400, 1080}, {100, 0, 2200, 1040});
  // As wide as the safe area, from 100 to 2300. A list that reaches its sides is clipped at the
  // edges of the screen instead, from 0 to 2400.
  auto* list = Add<Clip>("List", {2200, 500});
  Add<Image>("Row", {3000, 80}, {}, list->Object());
  const auto clipOfRow = [] { return Single<Display>().Tree().Items().back().clip; };
  EXPECT_EQ(clipOfRow(), Rectangle(0, 290, 2400, 500));

  // From 700 to 1700 the list touches neither side, so its clip is its own width.
  Rect::Of(*list).SetSize({1000, 500});
  game.Frames();
  EXPECT_EQ(clipOfRow(), Rectangle(700, 290, 1000, 500));
}

TEST_F(Rects, MoveWithinARoutine) {
  Rect& rect = Rect::Of(*Add("Moved", {10, 10}));
  std::vector<float> places;
  // The routine uses rect and places by reference across several frames, so both have to outlive
  // it.
  const auto goThereAndBack = [&]() -> Routine {
    // The last argument asks for whole units: the move to 100.4 ends at 100.
    co_await MoveTo(rect, {100.4f, 0}, 0.1, true).UntilOver();
    places.push_back(rect.LocalPosition().x);
    co_await MoveAnchoredTo(rect, {}, 0.1).UntilOver();
    places.push_back(rect.LocalPosition().x);
  };
  game->Start(goThereAndBack);
  game.Frames(10);
  EXPECT_THAT(places, testing::ElementsAre(100, 0));
}

struct Layouts : TestScreen {
  std::vector<Rectangle> Places(const Object* parent) {
    game.Frames();
    std::vector<Rectangle> places;
    const Rectangle around = parent->Get<Rect>()->Bounds();
    for (const Object* child : parent->Children()) {
      const Rectangle place = child->Get<Rect>()->Bounds();
      // Both rectangles count upwards, so Bottom() is the upper edge as seen. The difference of
      // the two is the distance from the parent's top.
      places.push_back({place.x - around.x, around.Bottom() - place.Bottom(), place.width, place.height});
    }
    return places;
  }
  void Fill(Object* parent, std::initializer_list<Vector2> sizes) {
    for (const Vector2 size : sizes) Add("Child" + std::to_string(parent->ChildCount()), size, {}, parent);
  }
};

TEST_F(Layouts, RowPutsChildrenSideBySide) {
  auto* row = Add<RowLayout>("Row", {400, 100});
  row->SetSpacing(10);
  row->SetPadding({20, 5, 0, 0});
  // The second child starts at 20 + 100 + 10 = 130.
  Fill(row->Object(), {{100, 50}, {60, 95}});
  EXPECT_THAT(Places(row->Object()), testing::ElementsAre(Rectangle(20, 5, 100, 50), Rectangle(130, 5, 60, 95)));

  // An inactive child takes up neither room nor spacing, so the other moves to the start.
  row->Object()->Child(0)->SetActive(false);
  EXPECT_EQ(Places(row->Object())[1], Rectangle(20, 5, 60, 95));
  row->Object()->Child(0)->SetActive(true);
  // The order of the children decides, not their age: the wider one now follows at 20 + 60 + 10 =
  // 90.
  row->Object()->Child(1)->SetSiblingIndex(0);
  EXPECT_EQ(Places(row->Object())[1], Rectangle(90, 5, 100, 50));

  // The children and the gap take 170, so they start at 400 - 170 = 230. The higher one gets (100
  // - 95) / 2 = 2.5 above it.
  row->SetAlignment(Align::MiddleRight);
  row->SetPadding({});
  EXPECT_THAT(Places(row->Object()), testing::ElementsAre(Rectangle(230, 2.5, 60, 95), Rectangle(300, 25, 100, 50)));
}

TEST_F(Layouts, FlexibleChildrenShareWhatIsLeft) {
  auto* row = Add<RowLayout>("Row", {400, 100});
  row->SetFit(Axis::Horizontal, true);
  Fill(row->Object(), {{1, 40}, {1, 40}, {1, 40}});
  const auto wish = [&](int child, float preferred, float flexible) {
    auto* size = row->Object()->Child(child)->Add<LayoutSize>();
    size->SetPreferred({preferred, -1});
    size->SetFlexible({flexible, -1});
  };
  // A flexible share of -1 takes nothing. The wishes add up to 200 of 400, and the other 200 are
  // split one to three: 50 + 50 = 100 and 50 + 150 = 200.
  wish(0, 100, -1);
  wish(1, 50, 1);
  wish(2, 50, 3);
  const auto places = Places(row->Object());
  EXPECT_EQ(places[0].width, 100);
  EXPECT_EQ(places[1].width, 100);
  EXPECT_EQ(places[2].width, 200);

  // 100 is half of the 200 wished for, so the first child gets half of its 100.
  Rect::Of(*row).SetWidth(100);  // too narrow: all shrink alike
  EXPECT_EQ(Places(row->Object())[0].width, 50);
}

TEST_F(Layouts, FittersFollowTheirContentThroughNestedGroups) {
  auto* column = Add<ColumnLayout>("Column", {10, 10});
  column->SetPadding({5, 5, 5, 5});
  auto* fitter = column->Object()->Add<SizeFitter>();
  fitter->SetFit(Axis::Horizontal, Fit::Preferred);
  fitter->SetFit(Axis::Vertical, Fit::Preferred);
  column->SetFit(Axis::Horizontal, true);
  column->SetFit(Axis::Vertical, true);
  auto* row = Add<RowLayout>("Row", {1, 1}, {}, column->Object());
  Fill(row->Object(), {{100, 50}, {60, 70}});
  game.Frames();
  // 100 + 60 and a padding of 5 on both sides make 170. The higher child's 70 and the same padding
  // make 80.
  EXPECT_EQ(Rect::Of(*column).Size(), Vector2(170, 80));

  // At once, and without the frame, when somebody needs to know.
  Fill(row->Object(), {{40, 90}});
  Rect::Of(*column).RebuildLayout();
  EXPECT_EQ(Rect::Of(*column).Size(), Vector2(210, 100));
  row->Object()->Child(2)->Destroy();
  // The destroyed child must stop counting at once, before another frame has run.
  Rect::Of(*column).RebuildLayout();
  EXPECT_EQ(Rect::Of(*column).Size(), Vector2(170, 80));
}

TEST_F(Layouts, GridFillsRowByRowAndTableMakesRoomForTheWidest) {
  // Two cells and a gap take 210 of the 230. A third would need 320, so it starts the next row.
  auto* grid = Add<GridLayout>("Grid", {230, 300});
  grid->SetCellSize({100, 50});
  grid->SetSpacing({10, 10});
  Fill(grid->Object(), {{1, 1}, {1, 1}, {1, 1}});
  EXPECT_THAT(Places(grid->Object()),
              testing::ElementsAre(Rectangle(0, 0, 100, 50), Rectangle(110, 0, 100, 50), Rectangle(0, 60, 100, 50)));

  auto* table = Add<TableLayout>("Table", {400, 300});
  table->SetColumns(2);
  // The first column is as wide as its widest child, 80, and the first row as high as its highest,
  // 40. The children keep their own sizes.
  Fill(table->Object(), {{30, 10}, {20, 40}, {80, 10}, {10, 10}});
  EXPECT_THAT(Places(table->Object()), testing::ElementsAre(Rectangle(0, 0, 30, 10), Rectangle(80, 0, 20, 40),
                                                            Rectangle(0, 40, 80, 10), Rectangle(80, 40, 10, 10)));
}

TEST_F(Layouts, AspectKeeperFitsItsParent) {
  Object* frame = Add("Frame", {400, 100});
  auto* keeper = Add<AspectKeeper>("Picture", {1, 1}, {}, frame);
  // Width is twice the height. In 400 x 100 the height is the limit and gives 200 x 100, in 100 x
  // 400 the width is and gives 100 x 50.
  keeper->SetAspect(2);
  game.Frames();
  EXPECT_EQ(Rect::Of(*keeper).Size(), Vector2(200, 100));
  Rect::Of(*frame).SetSize({100, 400});
  game.Frames();
  EXPECT_EQ(Rect::Of(*keeper).Size(), Vector2(100, 50));
}

TEST_F(Layouts, CostNothingWhileNothingChanges) {
  auto* row = Add<RowLayout>("Row", {400, 100});
  Fill(row->Object(), {{100, 50}, {60, 95}});
  game.Frames();
  // Added after the first layout, so it sees just the three idle frames.
  auto* counter = row->Object()->Child(0)->Add<SizeCounter>();
  game.Frames(3);
  EXPECT_EQ(counter->count, 0);
}

TEST_F(Rects, APictureThatLetsTouchesThroughIsDrawnOnce) {
  auto* shade = Add<Image>("Shade", {100, 100});
  shade->SetCatchesTouches(false);
  shade->Object()->Copy(canvas);  // the copy learns it before it is first shown
  // One item for the image and one for its copy.
  EXPECT_EQ(Single<Display>().Tree().Items().size(), 2u);
}

}  // namespace
}  // namespace Engine
