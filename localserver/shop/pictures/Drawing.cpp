/*
 * Paints shop pictures from filled outlines: piles of currency, medallions, gifts, card
 * backgrounds and stickers. Later fills cover earlier ones, so everything is drawn from back to
 * front, beginning with its shadow where it has one. Most pictures use SetUnits to put the origin
 * near the middle, with y growing upwards. For a pile, the currency picks a Piece, its shape and
 * the size pick a list of Items, and PilePainter draws these in order. Light and dark faces are
 * derived from a few base colours through Lit and Shaded, so one changed colour carries through.
 */
#include "localserver/shop/pictures/Drawing.h"

#include <array>
#include <cmath>
#include <span>
#include <stdexcept>

#include "localserver/world/IconPictures.h"

namespace Local::ShopPictures {
namespace {

constexpr Color Dark = Color::FromRgba(0x0B1A2BFF);
constexpr Color White = Color::White();
constexpr double Flat = 0.4;  // how high a circle that lies on the table looks, for its width

// A share of 0 keeps `from`, 1 gives `to`: a channel of 0.2 goes a quarter of the way to white as
// 0.2 + 0.8 * 0.25 = 0.4. The alpha stays that of `from`.
Color Mix(const Color& from, const Color& to, float share) {
  const auto channel = [share](float a, float b) { return a + (b - a) * share; };
  return {channel(from.r, to.r), channel(from.g, to.g), channel(from.b, to.b), from.a};
}
Color Lit(const Color& color, float share) { return Mix(color, White, share); }
Color Shaded(const Color& color, float share) { return Mix(color, Dark, share); }

// The two heights are in the units of the canvas, not of the shape. Callers that move a shape must
// move them too, and `top` is the larger number because y grows upwards.
Ink Downward(double top, double bottom, const Color& above, const Color& below) {
  return {{0, top}, {0, bottom}, {{0, above}, {1, below}}};
}

// Moves the lettering left by half its width, and down by half its visible height. The "$" of size
// 96 goes down by 96 * 0.36 = 34.56.
Outline Centred(Outline::Font font, std::string_view text, double size) {
  const Outline line = Outline::Lettering(font, text, size);
  // Icons fill their square, capitals stand on its line.
  return line.Placed({-line.Right() / 2, font == Outline::Font::Icon ? -size / 2 : -size * 0.36});
}

// Three ellipses lie on each other, so the shadow is densest where all overlap, about 1 - 0.88³ =
// 0.32, and fades in steps to 0.12 at the rim. Must be drawn before the thing that casts it.
void DropShadow(Canvas& canvas, Spot middle, double width, double height) {
  for (const double spread : {1.0, 1.12, 1.24}) {
    canvas.Fill(Outline::Ellipse(middle, width * spread, height * spread), Color::Black().WithAlpha(0.12f));
  }
}

// ---------------------------------------------------------------- Piles

// One piece of a currency: round, or a card.
struct Piece {
  // The key by which DrawPile finds the piece.
  std::string_view currency;
  Color color;
  Outline::Font font;
  std::string_view symbol;
  double symbolSize;
  // Decides both how PilePainter draws the piece and which arrangement ItemsOf returns.
  bool isRound;
  // Notches the sides in CardShape; without meaning for round pieces, which don't use that shape.
  bool isTicket = false;
};
constexpr std::array Pieces{
    Piece{"coins", Color::FromRgba(0xFFC53DFF), Outline::Font::Icon, "airplanemode_active", 84, true},
    Piece{"dollars", Color::FromRgba(0x83C323FF), Outline::Font::Name, "$", 96, true},
    Piece{"research", Color::FromRgba(0x4FB3F6FF), Outline::Font::Name, "R$", 68, true},
    Piece{"cards", Color::FromRgba(0xFEC00DFF), Outline::Font::Icon, "flight", 78, false},
    Piece{"tickets", Color::FromRgba(0xFF9A3DFF), Outline::Font::Icon, "flight_takeoff", 64, false, true},
};

// A stack of so many on the table, or one that stands and leans by `tilt` degrees.
struct Item {
  // For a stack, the middle of its lowest piece; for a standing piece, its own middle.
  Spot place;
  // 0 means one standing piece, not an empty stack.
  int count = 0;
  double tilt = 0;
};

// Draws Items in the look of one Piece. It holds references to the canvas and the piece, so both
// must outlive it.
class PilePainter {
 public:
  PilePainter(Canvas& canvas, const Piece& piece) : _canvas(canvas), _piece(piece) {}

  void Draw(const Item& item) {
    if (item.count == 0) {
      _piece.isRound ? DrawStandingDisc(item) : DrawStandingCard(item);
    } else {
      // Goes from the bottom up, so that each piece covers the one below. The sideways shift runs
      // through -3.2, 0, 3.2, -1.6, 1.6 and repeats after five; as it depends on `i` alone, the
      // same pile always looks the same.
      for (int i = 0; i < item.count; ++i) {
        // Nobody stacks them quite straight.
        const Spot place{item.place.x + (i * 7 % 5 - 2) * 1.6, item.place.y + i * Thickness()};
        _piece.isRound ? DrawLyingDisc(place) : DrawLyingCard(place);
      }
    }
  }

 private:
  static constexpr double Width = 132;
  // Also the step from one piece of a stack to the next. A disc therefore begins exactly where the
  // top of the one below lies.
  double Thickness() const { return _piece.isRound ? 17 : 9; }

  Outline CardShape(double width, double height) const {
    const Outline card = Outline::Rounded({}, width, height, 14);
    if (!_piece.isTicket) return card;
    // The bites sit halfway up both sides. A curve reaches three quarters of the way to its
    // control points: k is 17.29, and 0.75 * 17.29 is about 13, so each bite is as deep as half
    // its opening and looks like a half circle.
    const double x = width / 2, y = height / 2, bite = 13, k = bite * 1.33;
    return Outline({-x, y})
        .Line({x, y})
        .Line({x, bite})
        .Curve({x - k, bite}, {x - k, -bite}, {x, -bite})
        .Line({x, -y})
        .Line({-x, -y})
        .Line({-x, -bite})
        .Curve({-x + k, -bite}, {-x + k, bite}, {-x, bite});
  }

  void DrawLyingDisc(Spot place) {
    const double thick = Thickness(), height = Width * Flat;
    // Runs from left to right across the disc. The bright stop at 0.3 and the dark ends make the
    // flat edge look round.
    const Ink side{{place.x - Width / 2, 0},
                   {place.x + Width / 2, 0},
                   {{0, Shaded(_piece.color, 0.45f)},
                    {0.3, Lit(_piece.color, 0.25f)},
                    {0.55, Shaded(_piece.color, 0.2f)},
                    {1, Shaded(_piece.color, 0.6f)}}};
    const Outline top = Outline::Ellipse({place.x, place.y + thick}, Width, height);
    // The lower curve must follow the front of an ellipse as large as the top. With control points
    // 0.66 of the height down it sinks 0.75 * 0.66 = 0.495 of it, almost the half that the ellipse
    // has.
    const Outline edge = Outline({place.x - Width / 2, place.y + thick})
                             .Line({place.x - Width / 2, place.y})
                             .Curve({place.x - Width / 2, place.y - height * 0.66},
                                    {place.x + Width / 2, place.y - height * 0.66}, {place.x + Width / 2, place.y})
                             .Line({place.x + Width / 2, place.y + thick});
    _canvas.Fill(edge, side);
    _canvas.Stroke(edge, Shaded(_piece.color, 0.7f).WithAlpha(0.5f), 1.5);
    // Covers the straight upper border of the edge, so it has to come after it.
    _canvas.Fill(top, Downward(place.y + thick + height / 2, place.y + thick - height / 2, Lit(_piece.color, 0.35f),
                               _piece.color));
    _canvas.Stroke(Outline::Ellipse({place.x, place.y + thick}, Width * 0.8, height * 0.8), Shaded(_piece.color, 0.25f),
                   3);
    // Squeezed like the disc itself: 0.72 of its size across, but only 0.72 * 0.4 = 0.288 in
    // height, so that it seems to lie on the top.
    _canvas.Fill(Symbol().Mapped({0.72, 0}, {0, 0.72 * Flat}).Placed({place.x, place.y + thick}),
                 Shaded(_piece.color, 0.55f));
  }

  void DrawStandingDisc(const Item& item) {
    // Turns about the origin first and moves afterwards. The other way round, the tilt would also
    // swing the disc away from its place.
    const auto at = [&](const Outline& outline) { return outline.Turned(item.tilt).Placed(item.place); };
    const double size = Width * 1.16;
    // The same disc a little to the side and darker: what sticks out is its thickness.
    _canvas.Fill(at(Outline::Ellipse({7, -2}, size, size)), Shaded(_piece.color, 0.55f));
    // The inks aren't turned with the shape, so the light comes from above at any tilt.
    _canvas.Fill(at(Outline::Ellipse({}, size, size)), Downward(item.place.y + size / 2, item.place.y - size / 2,
                                                                Lit(_piece.color, 0.55f), Shaded(_piece.color, 0.15f)));
    // Here the dark end is at the top, the reverse of the rim, which makes the field look sunk.
    _canvas.Fill(at(Outline::Ellipse({}, size * 0.82, size * 0.82)),
                 Downward(item.place.y + size / 2, item.place.y - size / 2, Shaded(_piece.color, 0.1f),
                          Lit(_piece.color, 0.25f)));
    _canvas.Fill(at(Symbol()), Dark);
    _canvas.Fill(at(Outline({-size * 0.36, size * 0.1})
                        .Curve({-size * 0.34, size * 0.3}, {-size * 0.1, size * 0.4}, {size * 0.06, size * 0.38})
                        .Curve({-size * 0.1, size * 0.34}, {-size * 0.26, size * 0.24}, {-size * 0.36, size * 0.1})),
                 White.WithAlpha(0.6f));
  }

  void DrawLyingCard(Spot place) {
    // Where one unit to the right and one unit up end on the table. The corner (88, 58) of the
    // card lands at (92.4 - 24.36, 10.56 + 23.2) = (68.04, 33.76).
    const Spot right{1.05, 0.12}, up{-0.42, 0.4};
    const auto at = [&](const Outline& outline, double lift) {
      return outline.Mapped(right, up).Placed({place.x, place.y + lift});
    };
    const Outline card = CardShape(176, 116);
    // The dark copy below shows as the edge of the card; the face lies 9 * 0.6 = 5.4 higher.
    _canvas.Fill(at(card, 0), Shaded(_piece.color, 0.5f));
    _canvas.Fill(at(card, Thickness() * 0.6),
                 Downward(place.y + 50, place.y - 50, Lit(_piece.color, 0.3f), _piece.color));
    _canvas.Fill(at(Symbol(), Thickness() * 0.6), Shaded(_piece.color, 0.7f));
  }

  void DrawStandingCard(const Item& item) {
    // It turns about a spot below itself, as cards in a hand do.
    const auto at = [&](const Outline& outline) {
      // Lifts the card by 130, turns it about the origin and lowers it again. At a tilt of 0 its
      // middle is at the place; at 18 degrees it moves sideways by 130 * sin 18°, about 40. This
      // is what spreads the cards into a fan.
      return outline.Placed({0, 130}).Turned(item.tilt).Placed({item.place.x, item.place.y - 130});
    };
    const Outline card = CardShape(132, 190);
    _canvas.Fill(at(card.Placed({5, -5})), Color::Black().WithAlpha(0.3f));
    _canvas.Fill(at(card), Downward(item.place.y + 100, item.place.y - 100, Lit(_piece.color, 0.4f),
                                    Shaded(_piece.color, 0.08f)));
    // 20 smaller both ways, so the frame runs 10 inside the border and repeats the bites of a
    // ticket.
    _canvas.Stroke(at(CardShape(112, 170)), White.WithAlpha(0.5f), 3);
    _canvas.Fill(at(Symbol().Placed({0, 12})), Dark);
    for (const double y : {-52, -66}) {
      _canvas.Fill(at(Outline::Rounded({0, y}, y == -52 ? 72 : 44, 7, 3)), Dark.WithAlpha(0.45f));
    }
  }

  Outline Symbol() const { return Centred(_piece.font, _piece.symbol, _piece.symbolSize); }

  Canvas& _canvas;
  const Piece& _piece;
};

// From the back to the front.
std::span<const Item> ItemsOf(bool areRound, int size) {
  // These arrays must be static, because the returned span only points into them. Their order is
  // the order of drawing: a new item belongs where it is covered by what stands before it.
  static constexpr std::array Discs1{Item{{-56, -84}, 2}, Item{{44, -50}, 0, -8}};
  static constexpr std::array Discs2{Item{{-74, -66}, 4}, Item{{66, -74}, 2}, Item{{10, -66}, 0, -8}};
  static constexpr std::array Discs3{Item{{-100, -50}, 5}, Item{{24, -34}, 8}, Item{{118, -66}, 3}, Item{{-62, -98}, 2},
                                     Item{{52, -86}, 0, -10}};
  static constexpr std::array Discs4{Item{{-52, -10}, 10}, Item{{80, -14}, 8},   Item{{-138, -50}, 6},
                                     Item{{20, -44}, 7},   Item{{146, -62}, 5},  Item{{-78, -96}, 3},
                                     Item{{110, -106}, 2}, Item{{20, -92}, 0, 8}};
  static constexpr std::array Cards1{Item{{-18, 0}, 0, 8}, Item{{18, -4}, 0, -10}};
  static constexpr std::array Cards2{Item{{-30, 0}, 0, 18}, Item{{0, 4}, 0, 0}, Item{{30, -4}, 0, -18}};
  static constexpr std::array Cards3{Item{{-6, -112}, 5}, Item{{-40, 16}, 0, 28}, Item{{-16, 26}, 0, 9},
                                     Item{{12, 26}, 0, -10}, Item{{38, 14}, 0, -29}};
  static constexpr std::array Cards4{Item{{-86, -80}, 14},   Item{{92, -84}, 12}, Item{{-62, 22}, 0, 40},
                                     Item{{-36, 38}, 0, 20}, Item{{0, 44}, 0, 0}, Item{{34, 36}, 0, -20},
                                     Item{{60, 18}, 0, -40}, Item{{2, -134}, 6}};
  switch (size) {
    case 1: return areRound ? std::span<const Item>(Discs1) : Cards1;
    case 2: return areRound ? std::span<const Item>(Discs2) : Cards2;
    case 3: return areRound ? std::span<const Item>(Discs3) : Cards3;
    case 4: return areRound ? std::span<const Item>(Discs4) : Cards4;
    default: throw std::invalid_argument("Piles have four sizes");
  }
}

}  // namespace

Canvas DrawPile(std::string_view currency, int size) {
  const auto piece = std::ranges::find(Pieces, currency, &Piece::currency);
  if (piece == Pieces.end()) throw std::invalid_argument("No piles of " + std::string(currency));
  // Throws for sizes outside 1 to 4, and so must come before `size - 1` is used as an index below.
  const std::span<const Item> items = ItemsOf(piece->isRound, size);
  // Small piles are enlarged to fill the same canvas: the shadow of size 1 is 240 units wide and
  // 240 * 1.5 = 360 on the canvas, that of size 4 is 390 at a scale of 1.
  constexpr std::array Scales{1.5, 1.3, 1.1, 1.0};
  Canvas canvas(448, 448);
  canvas.SetUnits({224, 224}, Scales[static_cast<std::size_t>(size - 1)]);
  DropShadow(canvas, {0, -112}, 190 + 50 * size, 44 + 8 * size);
  PilePainter painter(canvas, *piece);
  for (const Item& item : items) painter.Draw(item);
  return canvas;
}

// ---------------------------------------------------------------- Other things

Canvas DrawMedallion(std::string_view icon, int hue) {
  const Outline symbol = Centred(Outline::Font::Icon, icon, 190);
  Canvas canvas(448, 448);
  canvas.SetUnits({224, 216}, 1);
  const Color gold = Color::FromRgba(0xFFC53DFF);
  DropShadow(canvas, {0, -186}, 250, 26);
  // The dark disc lies 6 lower than the gold one and shows beneath it as the thickness of the
  // medal.
  canvas.Fill(Outline::Ellipse({0, -6}, 380, 380), Shaded(gold, 0.6f));
  canvas.Fill(Outline::Ellipse({}, 380, 380), Downward(190, -190, Lit(gold, 0.6f), Shaded(gold, 0.25f)));
  canvas.Fill(Outline::Ellipse({}, 326, 326), Shaded(gold, 0.55f));
  // 5 smaller all round than the dark disc below, but 3 lower: the groove is 8 wide at the top and
  // 2 at the bottom, so the face looks set in.
  const Outline face = Outline::Ellipse({0, -3}, 316, 316);
  // The remainder keeps the second hue on the colour circle: 350 + 24 becomes 14.
  canvas.Fill(face, Downward(160, -160, ColorOfHue(hue, 0.55f, 0.92f), ColorOfHue((hue + 24) % 360, 0.85f, 0.42f)));
  // The gleam is wider than the face, so it has to be clipped to it.
  canvas.Inside(face, [&] { canvas.Fill(Outline::Ellipse({-40, 150}, 420, 260), White.WithAlpha(0.14f)); });
  canvas.Fill(symbol.Placed({4, -8}), Dark.WithAlpha(0.35f));
  canvas.Fill(symbol, Downward(95, -95, White, Color::FromRgba(0xDCE8F4FF)));
  return canvas;
}

Canvas DrawGift(int hue) {
  const Color light = ColorOfHue(hue, 0.62f, 0.95f), deep = ColorOfHue((hue + 14) % 360, 0.85f, 0.5f);
  const Color ribbon = Color::FromRgba(0xFFD65CFF);
  Canvas canvas(448, 448);
  canvas.SetUnits({224, 252}, 1);
  DropShadow(canvas, {0, -166}, 350, 40);

  // The box from its edge: a bright face on the left, one in the shade on the right.
  const auto wall = [](double inner, double outer, double top, double bottom) {
    // The edge nearest to the viewer is at `inner` and hangs lower. With 44 and -176 it runs from
    // 20 to -176, the outer edge from 44 to -142.
    return Outline::Polygon({{inner, top - 24}, {outer, top}, {outer, bottom + 34}, {inner, bottom}});
  };
  canvas.Fill(wall(0, -140, 44, -176), Downward(40, -170, light, deep));
  canvas.Fill(wall(0, 140, 44, -176), Downward(40, -170, Shaded(light, 0.3f), Shaded(deep, 0.35f)));
  // The corners follow the slope of the wall: at x = 50 its top is at 20 + 24 * 50 / 140, about
  // 28. Whoever changes the wall must work these out again.
  canvas.Fill(Outline::Polygon({{-86, 34}, {-50, 28}, {-50, -164}, {-86, -155}}),
              Downward(40, -170, ribbon, Shaded(ribbon, 0.3f)));
  canvas.Fill(Outline::Polygon({{86, 34}, {50, 28}, {50, -164}, {86, -155}}),
              Downward(40, -170, Shaded(ribbon, 0.25f), Shaded(ribbon, 0.5f)));

  // The lid.
  canvas.Fill(Outline::Polygon({{-160, 84}, {0, 122}, {160, 84}, {0, 46}}), Lit(light, 0.2f));
  // The lid reaches out to 160, the box only to 140. Drawn later, it hides the upper border of the
  // box.
  canvas.Fill(Outline::Polygon({{-160, 84}, {0, 46}, {0, -4}, {-160, 36}}), Downward(80, 0, light, deep));
  canvas.Fill(Outline::Polygon({{160, 84}, {0, 46}, {0, -4}, {160, 36}}),
              Downward(80, 0, Shaded(light, 0.25f), Shaded(deep, 0.3f)));
  canvas.Fill(Outline::Polygon({{-100, 70}, {-56, 59}, {100, 98}, {56, 109}}), Lit(ribbon, 0.3f));
  canvas.Fill(Outline::Polygon({{100, 70}, {56, 59}, {-100, 98}, {-56, 109}}), Lit(ribbon, 0.2f));
  // Shares its upper corners with the band on the lid, so that the ribbon seems to bend over the
  // edge.
  canvas.Fill(Outline::Polygon({{-100, 70}, {-56, 59}, {-56, 10}, {-100, 21}}), ribbon);
  canvas.Fill(Outline::Polygon({{100, 70}, {56, 59}, {56, 10}, {100, 21}}), Shaded(ribbon, 0.25f));

  // The bow.
  for (const double side : {-1.0, 1.0}) {
    // `side` mirrors the loop. It begins and ends at (0, 92), where the knot covers the joint and
    // thus has to be drawn last.
    const Outline loop = Outline({0, 92})
                             .Curve({side * 40, 190}, {side * 150, 216}, {side * 146, 142})
                             .Curve({side * 142, 84}, {side * 50, 76}, {0, 92});
    canvas.Fill(loop, Downward(200, 80, Lit(ribbon, 0.35f), Shaded(ribbon, 0.3f)));
    canvas.Fill(Outline({side * 34, 104})
                    .Curve({side * 60, 150}, {side * 116, 168}, {side * 114, 138})
                    .Curve({side * 110, 108}, {side * 60, 98}, {side * 34, 104}),
                Shaded(ribbon, 0.55f));
  }
  canvas.Fill(Outline::Ellipse({0, 100}, 58, 48), Downward(124, 76, Lit(ribbon, 0.5f), Shaded(ribbon, 0.2f)));
  return canvas;
}

Canvas DrawBackground(int hue) {
  constexpr double width = 1024, height = 256;
  Canvas canvas(width, height);
  // No SetUnits here: the origin is a corner, so the middle is half the width and height.
  const Outline all = Outline::Rounded({width / 2, height / 2}, width, height, 0);
  canvas.Fill(
      all,
      {{0, 0}, {width, height}, {{0, ColorOfHue(hue, 0.72f, 0.56f)}, {1, ColorOfHue((hue + 30) % 360, 0.8f, 0.2f)}}});
  // All eight ellipses overlap in the middle, where the white adds up to 1 - 0.982⁸, about 0.13;
  // outside the largest there is none. The glow stays faint enough for letters.
  for (int ring = 8; ring > 0; --ring) {
    canvas.Fill(Outline::Ellipse({width * 0.12, height * 0.45}, 70.0 * ring, 60.0 * ring), White.WithAlpha(0.018f));
  }
  return canvas;
}

Canvas DrawSticker(std::string_view shape, int hue) {
  // Adding 350 goes back by 10 without a negative remainder: 5 becomes 355.
  const Color light = ColorOfHue(hue, 0.75f, 0.95f), deep = ColorOfHue((hue + 350) % 360, 0.95f, 0.6f);
  if (shape == "disc") {
    Canvas canvas(256, 256);
    canvas.SetUnits({128, 128}, 1);
    Outline seal;
    constexpr int teeth = 24;
    // Two corners to a tooth, 48 in all and 7.5 degrees apart, in turn 122 and 112 from the
    // middle.
    for (int i = 0; i < teeth * 2; ++i) {
      const double angle = i * Engine::Pi / teeth, out = i % 2 ? 112 : 122;
      const Spot corner{out * std::cos(angle), out * std::sin(angle)};
      i == 0 ? seal.Move(corner) : seal.Line(corner);
    }
    canvas.Fill(seal.Placed({0, -5}), Color::Black().WithAlpha(0.3f));
    canvas.Fill(seal, Downward(120, -120, light, deep));
    canvas.Stroke(Outline::Ellipse({}, 200, 200), White.WithAlpha(0.7f), 4);
    return canvas;
  }
  if (shape != "ribbon") throw std::invalid_argument("No stickers like a " + std::string(shape));
  Canvas canvas(448, 168);
  canvas.SetUnits({224, 84}, 1);
  // The ends are notched by 220 - 192 = 28.
  const Outline band = Outline::Polygon({{-220, 70}, {220, 70}, {192, 0}, {220, -70}, {-220, -70}, {-192, 0}});
  canvas.Fill(band.Placed({0, -6}), Color::Black().WithAlpha(0.3f));
  canvas.Fill(band, Downward(70, -70, light, deep));
  // At this height the band still reaches to 192 + 28 * 56 / 70 = 214.4, so lines that end at 200
  // stay inside it.
  for (const double y : {56, -56}) canvas.Fill(Outline::Rounded({0, y}, 400, 4, 0), White.WithAlpha(0.6f));
  return canvas;
}

}  // namespace Local::ShopPictures
