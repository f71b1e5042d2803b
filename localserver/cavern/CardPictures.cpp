// The packs, and both sides of the cards, in green and three metals.
#include <array>

#include "localserver/Answers.h"
#include "localserver/world/sideviews/Canvas.h"

namespace Local {
namespace {

struct Metal {
  Color light, body, dark;
  const char* icon;  // on the pack
};
// The order is the link to the rest: the index is a card's rarity, and a pack's type less 5. It
// also sets the number of stars, index + 1. Moving an entry would give cards and packs another
// metal without any change in Packs.cpp.
constexpr std::array Metals{
    Metal{Color::FromRgba(0xC6F08AFF), Color::FromRgba(0x6FB01EFF), Color::FromRgba(0x2F5A0AFF), "flight_takeoff"},
    Metal{Color::FromRgba(0xF3C49AFF), Color::FromRgba(0xC07A42FF), Color::FromRgba(0x5E3413FF), "luggage"},
    Metal{Color::FromRgba(0xF4F9FFFF), Color::FromRgba(0xA3B6C9FF), Color::FromRgba(0x46596CFF), "local_bar"},
    Metal{Color::FromRgba(0xFFF0B0FF), Color::FromRgba(0xF0B21EFF), Color::FromRgba(0x7A4F00FF), "workspace_premium"}};

constexpr Color Night = Color::FromRgba(0x0F2236FF);
// Pixels to a unit: a card of 396 by 554 units becomes 594 by 831 pixels.
constexpr double Dots = 1.5;

Ink Sheen(double width, double height, const Metal& metal) {
  return {{-width / 2, height / 2},
          {width / 2, -height / 2},
          {{0, metal.body},
           {0.25, metal.light},
           {0.45, metal.body},
           {0.7, metal.dark},
           {0.85, metal.body},
           {1, metal.dark}}};
}

// The row is centred on its middle, with steps of 1.1 sizes. Four stars of 46 stand at -75.9,
// -25.3, 25.3 and 75.9; a single one stands at 0.
void DrawStars(Canvas& canvas, int count, double size, Spot middle, const Color& color) {
  for (int i = 0; i < count; ++i) {
    const double x = middle.x + size * 1.1 * (i - (count - 1) / 2.0);
    canvas.Fill(CentredIcon("star", size, {x, middle.y}), color);
  }
}

Canvas BeginPicture(double width, double height) {
  Canvas canvas(static_cast<int>(width * Dots), static_cast<int>(height * Dots));
  canvas.SetUnits({width * Dots / 2, height * Dots / 2}, Dots);
  return canvas;
}

// A foil bag: a sealed edge at the top and the foot, and a window in its middle.
std::string DrawPack(int kind) {
  constexpr double width = 420, height = 560, bagWidth = 396, bagHeight = 536;
  const Metal& metal = Metals[static_cast<std::size_t>(kind)];
  Canvas canvas = BeginPicture(width, height);
  const Outline bag = Outline::Rounded({}, bagWidth, bagHeight, 26);
  canvas.Fill(bag, Sheen(bagWidth, bagHeight, metal));
  // The beams are 460 units long, while the bag reaches only 198 and 268 from its middle, so they
  // have to be cut at its outline.
  canvas.Inside(bag, [&] {
    for (const double side : {1.0, -1.0}) {
      const double edge = side * (bagHeight / 2 - 26);
      canvas.Fill(Outline::Rounded({0, edge}, bagWidth, 52, 0), metal.dark.WithAlpha(0.45f));
      // Half a step in from the edge, the 22 ribs run from -189 to 189 and so lie evenly on both
      // sides.
      for (double x = -bagWidth / 2 + 9; x < bagWidth / 2; x += 18)
        canvas.Fill(Outline::Rounded({x, edge}, 5, 52, 0), metal.light.WithAlpha(0.35f));
    }
    for (int ray = 0; ray < 12; ++ray) {
      const Outline beam = Outline::Polygon({{0, 0}, {-34, 460}, {34, 460}}).Turned(ray * 30.0);
      canvas.Fill(beam, Color::White().WithAlpha(0.07f));
    }
    canvas.Fill(Outline::Polygon({{-260, -40}, {-120, 290}, {-30, 290}, {-170, -40}}), Color::White().WithAlpha(0.16f));
  });
  // The dark disc is 12 units wider than the window and sits 4 lower, so its rim is 10 wide at one
  // end and 2 at the other. It has to be drawn first, as the window covers its middle.
  canvas.Fill(Outline::Ellipse({0, 22}, 268, 268), metal.dark);
  canvas.Fill(Outline::Ellipse({0, 26}, 256, 256), Night);
  canvas.Stroke(Outline::Ellipse({0, 26}, 232, 232), metal.light, 5);
  canvas.Fill(CentredIcon(metal.icon, 150, {0, 26}), metal.light);
  DrawStars(canvas, kind + 1, 46, {0, -164}, Color::White());
  return canvas.ToPng();
}

constexpr double CardWidth = 396, CardHeight = 554, CardRadius = 26;

std::string DrawBack(int rarity) {
  const Metal& metal = Metals[static_cast<std::size_t>(rarity)];
  Canvas canvas = BeginPicture(CardWidth, CardHeight);
  canvas.Fill(Outline::Rounded({}, CardWidth, CardHeight, CardRadius), Sheen(CardWidth, CardHeight, metal));
  const Outline inner = Outline::Rounded({}, CardWidth - 36, CardHeight - 36, CardRadius - 10);
  canvas.Fill(inner, Ink({0, CardHeight / 2}, {0, -CardHeight / 2}, {{0, Color::FromRgba(0x2B5A87FF)}, {1, Night}}));
  canvas.Inside(inner, [&] {
    for (int row = -4; row <= 4; ++row) {
      for (int column = -3; column <= 3; ++column) {
        // Odd rows are shifted by half a step, like bricks. For negative odd rows row % 2 is -1,
        // which counts as true as well, so the pattern holds on both sides of the middle. The
        // outer columns pass the card's edge and are cut by the inner outline.
        const Spot place{column * 76.0 + (row % 2 ? 38 : 0), row * 66.0};
        canvas.Fill(CentredIcon("flight", 34, place), Color::White().WithAlpha(0.07f));
      }
    }
  });
  canvas.Stroke(inner, metal.light, 4);
  canvas.Fill(Outline::Ellipse({}, 196, 196), Sheen(196, 196, metal));
  canvas.Fill(Outline::Ellipse({}, 168, 168), Night);
  canvas.Fill(CentredIcon("flight", 112, {}), metal.light);
  return canvas.ToPng();
}

// The client lays the prize on its upper half, and the words below.
std::string DrawFront(int rarity) {
  const Metal& metal = Metals[static_cast<std::size_t>(rarity)];
  Canvas canvas = BeginPicture(CardWidth, CardHeight);
  canvas.Fill(Outline::Rounded({}, CardWidth, CardHeight, CardRadius), Sheen(CardWidth, CardHeight, metal));
  const Outline inner = Outline::Rounded({}, CardWidth - 28, CardHeight - 28, CardRadius - 8);
  canvas.Fill(inner, Ink({0, CardHeight / 2}, {0, -CardHeight / 2}, {{0, Color::FromRgba(0x1D3B57FF)}, {1, Night}}));
  canvas.Inside(inner, [&] {
    // The discs are translucent and lie over each other: three layers within 300, two up to 410
    // and one up to 520, so the glow fades outwards.
    for (const double halo : {300, 410, 520})
      canvas.Fill(Outline::Ellipse({0, 98}, halo, halo), metal.body.WithAlpha(0.13f));
    // The strip has the same centre height as the stars drawn below, so the two have to move
    // together.
    canvas.Fill(Outline::Rounded({0, -CardHeight / 2 + 46}, CardWidth, 64, 0), metal.body.WithAlpha(0.35f));
  });
  canvas.Stroke(inner, metal.light.WithAlpha(0.7f), 2.5);
  DrawStars(canvas, rarity + 1, 38, {0, -CardHeight / 2 + 46}, metal.light);
  return canvas.ToPng();
}

Engine::WebReply ServeCardPicture(Visit& visit) {
  // Has to match the types in Packs.cpp, which run from 5 to 8 and so give metals 0 to 3.
  constexpr int firstPack = 5;  // the client counts them from there
  std::string_view name = visit.words[1];
  const std::string& kind = visit.words[0];
  // A name without the ending or without a number in front of it has no value. It then counts as
  // -1, which fails the range check for any kind.
  const auto number = name.ends_with(".png") ? Engine::ParseInt32(name.substr(0, name.size() - 4)) : std::nullopt;
  const int metal = number.value_or(-1) - (kind == "packs" ? firstPack : 0);
  // The drawing functions index Metals without a check, so the range has to be settled here.
  const bool exists = metal >= 0 && metal < std::ssize(Metals);
  if (exists && kind == "packs") return Engine::ScriptedWebClient::Reply(DrawPack(metal), 200);
  if (exists && kind == "backs") return Engine::ScriptedWebClient::Reply(DrawBack(metal), 200);
  if (exists && kind == "fronts") return Engine::ScriptedWebClient::Reply(DrawFront(metal), 200);
  return Engine::ScriptedWebClient::Reply("", 404);
}
ANSWER_ANYBODY("GET /images/cards/*/*", ServeCardPicture)

}  // namespace
}  // namespace Local
