// The guide's portrait: she speaks into a headset, before an evening sky.
#include "localserver/Answers.h"
#include "localserver/world/sideviews/Canvas.h"

namespace Local {
namespace {

const Color Skin = Color::FromRgba(0xF2C6A0FF), Shade = Color::FromRgba(0xDFA77EFF), Hair = Color::FromRgba(0x5A3422FF),
            Uniform = Color::FromRgba(0x13293DFF), Scarf = Color::FromRgba(0xFEC00DFF),
            Headset = Color::FromRgba(0xF5F7F9FF), Ground = Color::FromRgba(0x23303CFF);

Outline Smile() {
  return Outline({-13, -17}).Curve({-6, -26}, {6, -26}, {13, -17}).Curve({6, -22}, {-6, -22}, {-13, -17});
}

// A band from ear to ear, over the top of her head.
Outline Band() {
  return Outline({-47, 10})
      .Curve({-50, 76}, {50, 76}, {47, 10})
      .Line({41, 10})
      .Curve({42, 66}, {-42, 66}, {-41, 10})
      .Line({-47, 10});
}

std::string DrawGuide() {
  constexpr double size = 200, dots = 2;
  Canvas canvas(size * dots, size * dots);
  canvas.SetUnits({size * dots / 2, size * dots / 2}, dots);
  canvas.Fill(Outline::Rounded({}, size, size, 0),
              {{0, size / 2}, {0, -size / 2}, {{0, Color::FromRgba(0x2E6DA8FF)}, {1, Color::FromRgba(0xF0A35EFF)}}});

  canvas.Fill(Outline::Rounded({0, -20}, 98, 118, 44), Hair);
  canvas.Fill(Outline::Rounded({0, -106}, 154, 92, 42), Uniform);
  canvas.Fill(Outline::Rounded({0, -52}, 30, 44, 12), Shade);
  canvas.Fill(Outline::Polygon({{-24, -58}, {24, -58}, {6, -78}, {14, -100}, {-14, -100}, {-6, -78}}), Scarf);

  canvas.Fill(Outline::Ellipse({0, 2}, 78, 92), Skin);
  canvas.Fill(Outline({-42, 6})
                  .Curve({-50, 70}, {50, 70}, {42, 6})
                  .Curve({34, 34}, {6, 34}, {-8, 40})
                  .Curve({-24, 34}, {-36, 24}, {-42, 6}),
              Hair);
  for (const double side : {-1.0, 1.0}) {
    canvas.Fill(Outline::Ellipse({side * 16, 2}, 8, 10), Ground);
    canvas.Fill(Outline::Ellipse({side * 16 + 1.5, 4}, 3, 3), Color::White());
    canvas.Fill(Outline::Ellipse({side * 24, -12}, 14, 9), Color::FromRgba(0xEE8F7A66));
  }
  canvas.Fill(Smile(), Color::FromRgba(0xB5483FFF));

  canvas.Fill(Band(), Headset);
  for (const double side : {-1.0, 1.0}) canvas.Fill(Outline::Rounded({side * 45, 0}, 15, 30, 7), Headset);
  canvas.Fill(Outline({-48, -12})
                  .Curve({-46, -34}, {-34, -36}, {-20, -34})
                  .Line({-20, -30})
                  .Curve({-34, -32}, {-42, -30}, {-44, -12}),
              Headset);
  canvas.Fill(Outline::Ellipse({-18, -32}, 12, 8), Ground);
  return canvas.ToPng();
}

Engine::WebReply ServeGuide(Visit&) { return Engine::ScriptedWebClient::Reply(DrawGuide()); }
ANSWER_ANYBODY("GET /images/guide.png", ServeGuide)

}  // namespace
}  // namespace Local
