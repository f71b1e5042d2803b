/*
 * Paints the guide out of flat filled outlines and returns or writes the results as PNGs. Each
 * helper fills shapes on the canvas it is given, and a later shape covers an earlier one, so the
 * order of the calls is the depth of the picture: hair, body, hand, then head. The two public
 * functions choose the canvas, its units, the background and whether the hand appears; whatever
 * reaches beyond the canvas is cut off.
 */
#include "localserver/world/guide/Guide.h"

#include <cmath>
#include <numbers>

#include "engine/base/Files.h"
#include "localserver/world/sideviews/Canvas.h"

// Places are counted from between her eyes; her face is about 90 units high.
namespace Local {
namespace {

const Color Skin = Color::FromRgba(0xF2C6A0FF), Shade = Color::FromRgba(0xDFA77EFF),
            Blush = Color::FromRgba(0xEE8F7A66), Lips = Color::FromRgba(0xB5483FFF), Hair = Color::FromRgba(0x5A3422FF),
            Eyes = Color::FromRgba(0x23303CFF), Jacket = Color::FromRgba(0x2E6DA8FF),
            Sleeve = Color::FromRgba(0x25598AFF), Lapel = Color::FromRgba(0x1C456CFF),
            Skirt = Color::FromRgba(0x17364FFF), Shirt = Color::FromRgba(0xF5F7F9FF),
            Scarf = Color::FromRgba(0xFEC00DFF), Knot = Color::FromRgba(0xD99A00FF),
            Headset = Color::FromRgba(0xF5F7F9FF);

void DrawHair(Canvas& canvas) { canvas.Fill(Outline::Rounded({0, -20}, 98, 118, 44), Hair); }

// The face reaches from y = 48 down to -44. The fringe peaks near y = 54, so it hides the top edge
// of the face, and its lower edge rises to a point at {-8, 40}, off centre, like a parting.
void DrawFace(Canvas& canvas) {
  canvas.Fill(Outline::Ellipse({0, 2}, 78, 92), Skin);
  canvas.Fill(Outline({-42, 6})
                  .Curve({-50, 70}, {50, 70}, {42, 6})
                  .Curve({34, 34}, {6, 34}, {-8, 40})
                  .Curve({-24, 34}, {-36, 24}, {-42, 6}),
              Hair);
  for (const double side : {-1.0, 1.0}) {
    canvas.Fill(Outline::Ellipse({side * 16, 2}, 8, 10), Eyes);
    // Not mirrored by `side`: both glints sit 1.5 to the right of the eye's middle, as from one
    // light.
    canvas.Fill(Outline::Ellipse({side * 16 + 1.5, 4}, 3, 3), Color::White());
    canvas.Fill(Outline::Ellipse({side * 24, -12}, 14, 9), Blush);
  }
  canvas.Fill(Outline({-13, -17}).Curve({-6, -26}, {6, -26}, {13, -17}).Curve({6, -22}, {-6, -22}, {-13, -17}), Lips);
}

void DrawHeadset(Canvas& canvas) {
  // The band peaks at 10 + 0.75 * 66 = 59.5, which must stay below the 66 units that
  // DrawGuidePictures leaves above the eyes.
  canvas.Fill(Outline({-47, 10})  // from ear to ear, over the top of her head
                  .Curve({-50, 76}, {50, 76}, {47, 10})
                  .Line({41, 10})
                  .Curve({42, 66}, {-42, 66}, {-41, 10})
                  .Line({-47, 10}),
              Headset);
  for (const double side : {-1.0, 1.0}) canvas.Fill(Outline::Rounded({side * 45, 0}, 15, 30, 7), Headset);
  canvas.Fill(Outline({-48, -12})
                  .Curve({-46, -34}, {-34, -36}, {-20, -34})
                  .Line({-20, -30})
                  .Curve({-34, -32}, {-42, -30}, {-44, -12}),
              Headset);
  canvas.Fill(Outline::Ellipse({-18, -32}, 12, 8), Eyes);
}

// A bar with round ends.
Outline Limb(Spot from, Spot to, double width) {
  // The bar is built upright around the origin and is half a width longer at each end, so its
  // round ends are centred on `from` and `to`. From {0, 0} to {10, 0} at width 4 it reaches from x
  // = -2 to 12.
  const double dx = to.x - from.x, dy = to.y - from.y;
  const double length = std::hypot(dx, dy);
  const Outline upright = Outline::Rounded({0, 0}, width, length + width, width / 2);
  // Turned goes anticlockwise, but atan2(dx, dy) measures clockwise from straight up, hence the
  // minus: a limb that points right needs -90.
  const double degrees = -std::atan2(dx, dy) * 180 / std::numbers::pi;
  return upright.Turned(degrees).Placed({(from.x + to.x) / 2, (from.y + to.y) / 2});
}

// This first arm comes before the skirt and the jacket, which hide its inner edges; the other arm
// comes last and lies in front of them.
void DrawBody(Canvas& canvas) {
  canvas.Fill(Limb({78, -112}, {92, -226}, 42), Sleeve);  // the hand rests on her hip
  canvas.Fill(Limb({92, -226}, {58, -286}, 36), Sleeve);

  canvas.Fill(Outline({-58, -270})
                  .Curve({-74, -310}, {-80, -360}, {-82, -430})
                  .Line({82, -430})
                  .Curve({80, -360}, {74, -310}, {58, -270}),
              Skirt);
  // The hem at -304 overlaps the skirt, which begins at -270, so no gap opens between them.
  canvas.Fill(Outline({-30, -66})  // waisted
                  .Curve({-70, -72}, {-98, -84}, {-98, -116})
                  .Curve({-92, -170}, {-66, -200}, {-62, -236})
                  .Curve({-62, -260}, {-70, -284}, {-76, -304})
                  .Line({76, -304})
                  .Curve({70, -284}, {62, -260}, {62, -236})
                  .Curve({66, -200}, {92, -170}, {98, -116})
                  .Curve({98, -84}, {70, -72}, {30, -66}),
              Jacket);
  canvas.Fill(Outline::Rounded({0, -56}, 30, 48, 12), Shade);
  canvas.Fill(Outline::Polygon({{-26, -68}, {26, -68}, {0, -176}}), Shirt);
  for (const double side : {-1.0, 1.0}) {
    canvas.Fill(
        Outline::Polygon({{side * 24, -66}, {side * 46, -78}, {side * 40, -124}, {side * 2, -186}, {side * 1, -174}}),
        Lapel);
  }
  canvas.Fill(Outline::Polygon({{-6, -82}, {6, -82}, {20, -126}, {2, -118}, {-14, -130}}), Scarf);
  canvas.Fill(Outline({-27, -62})
                  .Curve({-12, -78}, {12, -78}, {27, -62})
                  .Line({24, -78})
                  .Curve({12, -92}, {-12, -92}, {-24, -78}),
              Scarf);
  // Covers the place where the hanging end and the loop of the scarf meet, so it must follow both.
  canvas.Fill(Outline::Rounded({0, -86}, 16, 14, 5), Knot);
  for (const double y : {-204.0, -232.0, -260.0}) canvas.Fill(Outline::Ellipse({0, y}, 9, 9), Scarf);
  canvas.Fill(Outline::Rounded({58, -138}, 34, 7, 3.5), Scarf);  // her wings
  canvas.Fill(Outline::Ellipse({58, -138}, 12, 12), Scarf);

  // She shows to her side.
  canvas.Fill(Limb({-78, -112}, {-90, -218}, 40), Sleeve);
  canvas.Fill(Limb({-92, -222}, {-117, -138}, 32), Sleeve);
  canvas.Fill(Outline::Rounded({0, 0}, 36, 11, 3).Turned(16).Placed({-121, -125}), Shirt);
}

void DrawHand(Canvas& canvas) {
  Outline hand = Outline::Rounded({0, 12}, 28, 30, 12);
  for (const int finger : {0, 1, 2, 3}) {
    // x is -10.5, -3.5, 3.5 and 10.5. The outer fingers, 0 and 3, end 6 lower than the middle two,
    // and the factor 1.35 spreads the tips.
    const double x = finger * 7 - 10.5, tip = finger % 3 == 0 ? 40 : 46;
    // Turned works about the origin, so it comes before Placed; fingers, palm and thumb need the
    // same angle and place to stay joined at the wrist.
    canvas.Fill(Limb({x, 18}, {x * 1.35, tip}, 7.6).Turned(14).Placed({-125, -122}), Skin);
  }
  canvas.Fill(hand.Turned(14).Placed({-125, -122}), Skin);
  canvas.Fill(Limb({10, 10}, {22, 26}, 8).Turned(14).Placed({-125, -122}), Skin);
}

void DrawHead(Canvas& canvas) {
  DrawFace(canvas);
  DrawHeadset(canvas);
}

}  // namespace

// DrawHand is left out because the hand lies wholly left of x = -100, the edge of this picture.
std::string DrawGuidePortrait() {
  constexpr double size = 200, dots = 2;
  Canvas canvas(size * dots, size * dots);
  canvas.SetUnits({size * dots / 2, size * dots / 2}, dots);
  // Opaque from edge to edge, whereas the pictures for the client stay transparent around her.
  canvas.Fill(Outline::Rounded({}, size, size, 0),
              {{0, size / 2}, {0, -size / 2}, {{0, Color::FromRgba(0x2E6DA8FF)}, {1, Color::FromRgba(0xF0A35EFF)}}});
  DrawHair(canvas);
  DrawBody(canvas);
  DrawHead(canvas);
  return canvas.ToPng();
}

void DrawGuidePictures(const std::filesystem::path& folder) {
  constexpr double dots = 3.2;
  constexpr double width = 276, height = 440, aboveEyes = 66;
  Canvas figure(width * dots, height * dots);
  // With 58% of the width on the left, the view runs from x = -160 to 116, just enough for the
  // fingertips near -152 and the elbow at 113. Below the eyes 440 - 66 = 374 units remain, so the
  // skirt, drawn down to -430, is cut off.
  figure.SetUnits({width * dots * 0.58, aboveEyes * dots}, dots);
  DrawHair(figure);
  DrawBody(figure);
  DrawHand(figure);
  DrawHead(figure);
  Engine::WriteFile(folder / "guide.png", figure.ToPng());

  constexpr double size = 150;
  // 480 dots square, which shows 75 units to each side of her and 84 below the eyes.
  Canvas head(size * dots, size * dots);
  head.SetUnits({size * dots / 2, aboveEyes * dots}, dots);
  DrawHair(head);
  DrawBody(head);
  DrawHead(head);
  Engine::WriteFile(folder / "guidehead.png", head.ToPng());
}

}  // namespace Local
