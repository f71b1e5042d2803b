/*
 * Checks at single dots how meshes, lines, kept layers, covers and snapshots are drawn, once with
 * OpenGL and once in software. The tests place things in units of a 1920 x 1080 canvas and read
 * dots of a 480 x 270 picture, so four units make one dot. Where the question is whether something
 * was drawn at all, they use a frame that counts its own drawing.
 */
#include "engine/draw/Shapes.h"
#include "engine/draw/Window.h"
#include "engine/ui/KeptLayer.h"
#include "engine/ui/Lines.h"
#include "tests/engine/ui/TestScreen.h"

namespace Engine {
namespace {

constexpr Color Red{1, 0, 0, 1};

// A red frame around a hole, on a screen of 480 x 270 dots. It counts how often it is drawn.
class Frame : public Graphic {
 public:
  Frame() : Graphic(Draws, Red) {}
  // Mutable because Draw is const and still has to count.
  mutable int drawn = 0;

 protected:
  void Draw(Canvas& canvas, Vector2) const override {
    ++drawn;
    canvas.DrawMesh(FillRings({{{0, 0}, {1920, 0}, {1920, 1080}, {0, 1080}}, {{800, 400}, {1120, 400}, {960, 800}}}),
                    {.color = GetColor()});
  }
};

struct Meshes : TestScreen, testing::WithParamInterface<bool> {
  Meshes() { SetScreen({480, 270}, {0, 0, 480, 270}); }
  Picture Shot() {
    game.Frames();
    return window.Capture(1, [](Canvas& canvas) { Single<Display>().Draw(canvas); });
  }
  Window window{{.width = 480, .height = 270, .onScreen = false, .software = GetParam()}};
};
INSTANTIATE_TEST_SUITE_P(WithAndWithoutOpenGl, Meshes, testing::Bool());

TEST_P(Meshes, AreFilledEvenOddAndClipped) {
  // The clip is centred, so it spans units 160 to 1760, which are dots 40 to 440. Dot 60 is inside
  // it and dot 20 outside, while dot (240, 135) lies in the triangular hole.
  Object* clip = Add<Clip>("Clip", {1600, 1080})->Object();
  Add<Frame>("Frame", {1920, 1080}, {}, clip);
  const Picture shot = Shot();
  EXPECT_EQ(shot.At(60, 20), Red);
  EXPECT_NE(shot.At(240, 135), Red);
  EXPECT_NE(shot.At(20, 20), Red);
}

TEST_P(Meshes, LinesKeepTheirWidthAtAnyScale) {
  Add<Image>("Ground", {1920, 1080})->SetColor(Color::Black());
  Lines* lines = Add<Lines>("Lines", {100, 100});
  // The repeated points make pieces without length, which must neither break the line nor thicken
  // it.
  lines->SetPoints({{-40, 5}, {0, 5}, {0, 5}, {0, 5}, {0, 5}, {40, 5}});
  lines->SetWidth(3);
  for (const float scale : {4.f, 40.f}) {
    Rect::Of(*lines).SetScale(scale);
    const Picture shot = Shot();
    float ink = 0;
    // Adds up the red of one column of dots over the black ground, which gives the line's width in
    // dots even where its edges are soft. The line lies 5 dots above the middle at scale 4 and 50
    // at scale 40, so the upper half holds it both times.
    for (int y = 0; y < 135; ++y) ink += shot.At(250, y).r;
    EXPECT_NEAR(ink, 3, 0.25) << scale;
  }
}

TEST_P(Meshes, AKeptLayerIsDrawnAnewOnlyAfterAChange) {
  Frame* frame = Add<Frame>("Frame", {1920, 1080}, {}, Add<KeptLayer>("Layer", {100, 100})->Object());
  const Picture first = Shot();
  Shot();
  // Counting starts after two shots, so the drawing that fills the layer is left out. The card
  // lies outside the layer and may come and go without a new drawing of the frame.
  frame->drawn = 0;
  Image* card = Add<Image>("Card", {40, 40});
  EXPECT_EQ(Shot().At(20, 20), Red);
  card->Object()->SetActive(false);
  EXPECT_EQ(Shot(), first);
  EXPECT_EQ(frame->drawn, 0);

  frame->SetColor(Color::Black());
  EXPECT_EQ(Shot().At(20, 20), Color::Black());
  Shot();
  // 200 units are 50 dots, so dot 20 is now left of the frame and shows the bare background.
  Rect::Of(*frame).SetAnchoredPosition({200, 0});
  EXPECT_EQ(Shot().At(20, 20), Color::White());
}

TEST_P(Meshes, NothingIsDrawnUnderACover) {
  Frame* frame = Add<Frame>("Frame", {1920, 1080});
  Image* cover = Add<Image>("Cover", {1920, 1080});
  cover->Object()->Add<Cover>();
  Shot();
  EXPECT_EQ(frame->drawn, 0);
  Rect::Of(*cover).SetAnchoredPosition({200, 0});
  EXPECT_EQ(Shot().At(20, 20), Red);
}

TEST_P(Meshes, ASnapshotOutlastsWhatItShows) {
  Add<Image>("Ground", {1920, 1080})->SetColor(Color::Black());
  Object* frame = Add<Frame>("Frame", {1920, 1080})->Object();
  // The card covers dots 15 to 65 across and rows 210 to 260, with (40, 235) in its middle. Red
  // there proves that the snapshot holds the frame without the card above it. At half alpha over
  // the black card the red becomes 0.5.
  Add<Image>("Card", {200, 200}, {-800, -400})->SetColor(Color::Black());
  Snapshot* snapshot = Add<Snapshot>("Snapshot", {1920, 1080});
  snapshot->Take(*frame);
  frame->SetActive(false);
  EXPECT_EQ(Shot().At(40, 235), Red);
  frame->DestroyNow();
  snapshot->SetAlpha(0.5f);
  EXPECT_NEAR(Shot().At(40, 235).r, 0.5, 0.02);
}

TEST_P(Meshes, ASnapshotIsMadeOnceAndAgainForAnotherSize) {
  Frame* frame = Add<Frame>("Frame", {1920, 1080});
  Add<Snapshot>("Snapshot", {1920, 1080})->Take(*frame->Object());
  frame->Object()->SetActive(false);
  Shot();
  Shot();
  EXPECT_EQ(frame->drawn, 1);
  // Another detail needs a picture of another size, so the frame is drawn a second time although
  // it is switched off.
  window.SetDetail(0.5f);
  Shot();
  EXPECT_EQ(frame->drawn, 2);
}

}  // namespace
}  // namespace Engine
