/*
 * Checks when a scrolled list reports that its end was reached or that it was pulled back before
 * its start. MakeList has to come first: it builds the view and lets both signals write into one
 * list of events, whose order and length the tests compare.
 */
#include "engine/ui/Graphic.h"
#include "engine/ui/ScrollPaging.h"
#include "engine/ui/ScrollView.h"
#include "tests/engine/ui/TestScreen.h"

namespace Engine {
namespace {

using Events = std::vector<std::string>;

struct Paging : TestScreen {
  void MakeList(Vector2 contentSize) {
    view = Add<ScrollView>("View", {600, 600});
    // The content's width picks the axis: 600, as wide as the view, scrolls up and down, and
    // another width sideways.
    view->SetScrolls(Axis::Horizontal, contentSize.x != 600);
    view->SetScrolls(Axis::Vertical, contentSize.x == 600);
    Add("Content", contentSize, {}, view->Object());
    view->SetPlace({0, 1});
    paging = view->Object()->Add<ScrollPaging>();
    paging->EndReached().Add([this] { events.push_back("end"); });
    paging->PulledBeforeStart().Add([this] { events.push_back("start"); });
    game.Frames();
  }
  void Pull(Vector2 by, int restingFrames = 15) {
    // Resting before the release takes the speed out of the pull. With no resting frames the list
    // glides on.
    Drag(middle, middle + by, 10);
    game.Frames(restingFrames);
    Release(middle + by);
    game.Frames(90);
  }

  const Vector2 middle{960, 540};
  ScrollView* view = nullptr;
  ScrollPaging* paging = nullptr;
};

TEST_F(Paging, AShortListIsPulledPastBothEnds) {
  MakeList({600, 200});
  Pull({0, 100});
  Pull({0, -100});
  EXPECT_EQ(events, Events{"end"}) << "a little before the start is nothing";
  Pull({0, -500});
  EXPECT_EQ(events, (Events{"end", "start"}));
}

TEST_F(Paging, AStripEndsOnTheRight) {
  // 900 units in a view of 600 leave 300 to scroll. The first pull of 200 stops short, the second
  // goes past the end.
  MakeList({900, 600});
  Pull({-200, 0});
  EXPECT_EQ(events, Events{});
  Pull({-400, 0});
  EXPECT_EQ(events, Events{"end"});
}

TEST_F(Paging, GlideAndWheelReachTheEnd) {
  MakeList({600, 1200});
  // There are 600 units to scroll and the pull covers 400, so the glide has to do the rest.
  Pull({0, 400}, 0);
  EXPECT_EQ(events, Events{"end"});
  view->SetPlace({0, 1});
  for (const float steps : {1.f, -1.f, -20.f}) {
    Hand().AddWheel(middle, {0, steps});
    game.Frames(2);
  }
  EXPECT_EQ(events, (Events{"end", "end"}));
}

TEST_F(Paging, IsSilentWhileDisabled) {
  MakeList({600, 200});
  paging->SetEnabled(false);
  Pull({0, 300});
  EXPECT_EQ(events, Events{});
}

}  // namespace
}  // namespace Engine
