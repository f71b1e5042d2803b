/*
 * Checks that an image drawn right after a change of scale may be rough, but asks for one more
 * frame and is then exactly as sharp as one drawn at that scale from the start. ShotAt scales,
 * runs a frame and captures, so the order of the shots matters.
 */
#include "engine/draw/Window.h"
#include "engine/ui/Graphic.h"
#include "tests/engine/ui/TestScreen.h"

namespace Engine {
namespace {

struct Growth : TestScreen {
  Picture ShotAt(float scale) {
    Rect::Of(*icon).SetScale(scale);
    game.Frames(1);
    return window.Capture(1, [](Canvas& canvas) { Single<Display>().Draw(canvas); });
  }
  Image* icon = Add<Image>("Icon", {400, 400});
  Window window{{.width = 480, .height = 270, .onScreen = false}};
};

TEST_F(Growth, EndsWithOneMoreFrameThatIsSharp) {
  SetScreen({480, 270}, {0, 0, 480, 270});
  for (const char* sprite : {"icon/flight", "card"}) {
    icon->SetSprite(sprite);
    const Picture atOnce = ShotAt(1.2f);
    EXPECT_FALSE(Single<Display>().NeedsDrawing());
    // Leaves 1.2 for a moment, so that the next shot is a growth from 0.7.
    ShotAt(0.7f);
    EXPECT_NE(ShotAt(1.2f), atOnce) << sprite;
    EXPECT_TRUE(Single<Display>().NeedsDrawing());
    EXPECT_EQ(ShotAt(1.2f), atOnce) << sprite;
    EXPECT_FALSE(Single<Display>().NeedsDrawing());
  }
}

}  // namespace
}  // namespace Engine
