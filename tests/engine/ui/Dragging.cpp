/*
 * Drags a magnified content with a simulated finger and checks where it ends up and which events
 * come. Finger distances are in screen units while Place is in the content's own, so with the lens
 * at scale 2 a finger moves it by half its way.
 */
#include "engine/ui/Button.h"
#include "engine/ui/DragView.h"
#include "engine/ui/Graphic.h"
#include "tests/engine/ui/TestScreen.h"

namespace Engine {
namespace {

// A content that is magnified twice, with a button in its middle.
struct Dragging : TestScreen {
  Dragging() {
    Rect::Of(*lens).SetScale(2);
    view->SetContent(&Rect::Of(*content));
    // With x from -300 and a width of 600, the content can go no further than 300.
    view->SetLimits({-300, -300, 600, 600});
    content->Add<TouchArea>();
    content->Add<Button>()->Clicked().Add([this] { events.push_back("tap"); });
    view->DragStarted().Add([this] { events.push_back("started"); });
    view->DragFinished().Add([this] { events.push_back("finished"); });
    view->StoppedMoving().Add([this] { events.push_back("stopped"); });
    game.Frames();
  }
  Vector2 Place() const { return view->Content().LocalPosition().XY(); }

  // These three are built in this order, each inside the one before, and are ready when the
  // constructor's body runs.
  DragView* view = Add<DragView>("View", {1920, 1080});
  Object* lens = Add("Lens", {0, 0}, {}, view->Object());
  Object* content = Add("Content", {2000, 2000}, {}, lens);
};

TEST_F(Dragging, FollowsTheFingerThenGlidesInsideItsLimits) {
  Drag({960, 540}, {1160, 500});
  // The finger went by (200, -40), halved by the lens. No "tap" follows, although the button lies
  // under the finger.
  EXPECT_EQ(Place(), Vector2(100, -20));
  Release({1160, 500});
  EXPECT_THAT(events, testing::ElementsAre("started", "finished"));
  game.Frames(90);
  EXPECT_THAT(events, testing::ElementsAre("started", "finished", "stopped"));
  EXPECT_NEAR(Place().x, 275, 10);

  Drag({960, 540}, {1500, 540});
  // 540 on the screen would add 270 to about 275, so the limit holds it at 300.
  EXPECT_EQ(Place().x, 300);
}

TEST_F(Dragging, ComesBackFromWhereCodePutIt) {
  view->Content().SetLocalPosition({400, 0});
  Drag({960, 540}, {1000, 540});
  // Already outside, it isn't moved further out by the 20 that the finger asks for; after the
  // release it glides back to the edge.
  EXPECT_EQ(Place().x, 400);
  Release({1000, 540});
  game.Frames(60);
  EXPECT_EQ(Place().x, 300);
}

TEST_F(Dragging, StopsWhileAnybodyHoldsIt) {
  Lifetime first, second;
  Drag({960, 540}, {1060, 540});
  view->Hold(first);
  view->Hold(second);
  // Holding in the middle of a drag finishes it and stops the content at once, at 50. The finger's
  // further way to 1260 has no effect.
  EXPECT_THAT(events, testing::ElementsAre("started", "finished", "stopped"));
  Release({1260, 540});
  // One holder is left, so the next drag neither moves anything nor adds an event.
  first.End();
  Drag({960, 540}, {1060, 540});
  Release({1060, 540});
  EXPECT_EQ(Place().x, 50);
  EXPECT_EQ(events.size(), 3u);
  second.End();
  Drag({960, 540}, {1060, 540});
  EXPECT_EQ(Place().x, 100);
}

TEST_F(Dragging, SceneryIsNoInterface) {
  view->Object()->Add<Scenery>();
  Add<Image>("Card", {200, 200});
  Add("Container", {1920, 1080});
  EXPECT_TRUE(Single<Pointers>().IsOnInterface({960, 540}));
  // Only the view, which is scenery now, and the container, which has no graphic, lie under this
  // point; the card covers the middle.
  EXPECT_FALSE(Single<Pointers>().IsOnInterface({100, 540}));
}

}  // namespace
}  // namespace Engine
