/*
 * Draws an aircraft from the side as layers of flat shapes and gradients, either painted in its
 * livery or as landing gear alone. Both drawings begin with CanvasFor, which puts x = 0 at the
 * nose and y = 0 on the body's centre line, in metres, so at the same size they lie exactly over
 * each other. For the painted view a Painter combines the shapes of the Airframe with the colours
 * of the PaintScheme. Whatever is drawn later covers what came before, so the order of the calls
 * is part of the picture.
 */
#include "localserver/world/sideviews/SideView.h"

#include <algorithm>
#include <cmath>

#include "localserver/world/sideviews/Airframe.h"

namespace Local {
namespace {

constexpr Color Glass = Color::FromBytes(22, 34, 50);
constexpr Color Metal = Color::FromBytes(170, 181, 195);
constexpr Color Exhaust = Color::FromBytes(58, 64, 74);
constexpr Color Rim = Color::FromBytes(214, 230, 246, 110);
constexpr double WindowPitch = 0.53;

// The weights add up to 1, so a grey keeps its own value and the limits used below can be read as
// shares of white.
float Brightness(const Color& color) { return 0.3f * color.r + 0.59f * color.g + 0.11f * color.b; }

// The first of two colours that can be read on that ground, else black or white.
Color ReadableOn(const Color& ground, const Color& first, const Color& second) {
  // The order of the two matters, as the first to pass is taken. On a ground of 0.6, a first
  // colour of 0.4 is too close and a second of 0.2 is chosen.
  for (const Color& color : {first, second}) {
    if (std::abs(Brightness(color) - Brightness(ground)) > 0.33f) return color;
  }
  return Brightness(ground) > 0.55f ? Glass : Color::White();
}

// The sun from above on something round.
Ink Light(double top, double bottom) {
  // The highlight has faded out at 0.4 and the shade begins from nothing at 0.45, so the change
  // from white to black falls where neither shows.
  return {{0, top},
          {0, bottom},
          {{0, Color::Black().WithAlpha(0.1f)},
           {0.08, Color::White().WithAlpha(0.04f)},
           {0.2, Color::White().WithAlpha(0.26f)},
           {0.4, Color::White().WithAlpha(0)},
           {0.45, Color::Clear()},
           {1, Color::Black().WithAlpha(0.35f)}}};
}

// Measures are shares of the body's height and length, so one set of numbers suits every model.
// Canvas, airframe and paint are held by reference and must outlive the painter.
class Painter {
 public:
  Painter(Canvas& canvas, const Airframe& frame, const PaintScheme& paint, double dot)
      : _canvas(canvas), _frame(frame), _paint(paint), _d(frame.height), _l(frame.length), _dot(dot) {}

  // From what is farthest to what is nearest.
  void Draw() {
    // The body covers the foot of the fin, and the wing covers the tops of the engines hung
    // beneath it. Engines at the rear and propellers come last because they stand in front of the
    // body.
    DrawFin();
    DrawBody();
    DrawMetal(_frame.Tailplane(), _frame.hasTTail ? _frame.Aft(0, 2).y : _frame.Aft(0, 0.3).y, _d * 0.2);
    if (_frame.engines == Airframe::Engines::UnderWing) DrawWingEngine(0);
    if (_frame.engineCount == 4) DrawWingEngine(1);
    DrawMetal(_frame.Wing(), (_frame.WingRoot().y + _frame.WingTip().y) / 2, _d * 0.26);
    if (_frame.hasWinglets) DrawEdged(_frame.Winglet(), _paint.tail);
    if (_frame.engines == Airframe::Engines::Rear) DrawNacelle(_frame.Aft(3.05, 0.24), _frame.fan * 1.3, 2.3);
    if (_frame.engines == Airframe::Engines::Propeller) DrawTurboprop();
  }

 private:
  // Reaches a metre beyond nose and tail and three body heights up and down. It serves to wash
  // colour over a whole part, so it is filled only within a clip.
  Outline Everything() const { return Outline::Rounded({_l / 2, 0}, _l + 2, _d * 6, 0); }
  double Roof() const { return _d * (_frame.decks == Airframe::Decks::Hump ? 0.76 : 0.5); }
  double MainDeck() const { return _d * (_frame.decks == Airframe::Decks::Two ? -0.05 : 0.07); }

  // The stroke lies half inside the outline and the fill then hides that half, which leaves a rim
  // of 0.8 dots outside. Filling first would let the rim eat into the shape.
  void DrawEdged(const Outline& outline, const Ink& ink) {
    _canvas.Stroke(outline, Rim, _dot * 1.6);
    _canvas.Fill(outline, ink);
  }

  void DrawMetal(const Outline& outline, double middle, double reach) {
    _canvas.Stroke(outline, Color::Black().WithAlpha(0.22f), _dot * 1.6);
    _canvas.Fill(outline, {{0, middle + reach},
                           {0, middle - reach},
                           {{0, Lerp(Metal, Color::White(), 0.35f)}, {0.55, Metal}, {1, Lerp(Metal, Exhaust, 0.55f)}}});
  }

  // ---------------------------------------------------------------- Paint

  // Leans as the fin does, and begins so many body heights before the tail's end.
  Outline Band(double forward, double width) const {
    // The edges move 0.84 body heights aft for each one they rise. They start 0.84 forward at
    // height -0.5, so `forward` holds exactly at height 0.5, the top of a plain body.
    constexpr double lean = 0.84 * 3;
    return Outline::Polygon({_frame.Aft(forward + lean / 3, -0.5), _frame.Aft(forward - lean * 2 / 3, 2.5),
                             _frame.Aft(forward - width - lean * 2 / 3, 2.5),
                             _frame.Aft(forward - width + lean / 3, -0.5)});
  }

  // All that lies under a line which runs level from the nose, and then rises to the tail.
  Outline Sweep(double level, double lift) const {
    // A higher `lift` raises the curve and ends it further forward. PaintBody lays one sweep over
    // another, at -0.13 and -0.2, so a strip of accent 0.07 body heights thick stays visible along
    // the front and widens toward the tail.
    return Outline({-1, _d * level})
        .Line({_l * 0.4, _d * level})
        .Curve({_l * 0.68, _d * level}, _frame.Aft(2, level + 0.2 + lift), _frame.Aft(1.2 + lift * 2, 0.6))
        .Line(_frame.Aft(-1, 0.6))
        .Line(_frame.Aft(-1, -1))
        .Line({-1, -_d});
  }

  Outline Swell(double level, double swing) const {
    // `share` runs along the length and `up` counts swings above the level. For Swell(-0.17,
    // 0.13), the point at 0.84 of the length lies at -0.17 + 3 * 0.13 = 0.22 body heights.
    const auto at = [&](double share, double up) { return Spot{_l * share, _d * (level + up * swing)}; };
    return Outline(at(-0.01, -1))
        .Curve(at(0.12, 1.4), at(0.24, 0.6), at(0.38, -0.3))
        .Curve(at(0.56, -1.4), at(0.72, 0), at(0.84, 3))
        .Curve(at(0.9, 4.4), at(0.96, 4.6), at(1.01, 4))
        .Line({_l + 1, -_d})
        .Line({-1, -_d});
  }

  void PaintBody() {
    // Its upper edge is at -0.77 + 0.5 = -0.27 body heights; the clip of the hull cuts off the
    // rest.
    const Outline belly = Outline::Rounded({_l / 2, -_d * 0.77}, _l + 2, _d, 0);
    _canvas.Fill(Everything(), _paint.body);
    switch (_paint.pattern) {
      case PaintPattern::WindowStripe:
        _canvas.Fill(belly, _paint.belly);
        // The stripe is centred on the windows of the main deck, and DrawDeck picks their colour
        // to suit it. In a body 4 m high it is 0.66 m tall, and the thin line below leaves about
        // 0.15 m of paint between them.
        _canvas.Fill(Outline::Rounded({_l / 2, MainDeck()}, _l + 2, 0.5 + _d * 0.04, 0), _paint.accent);
        _canvas.Fill(Outline::Rounded({_l / 2, MainDeck() - 0.38 - _d * 0.04}, _l + 2, _d * 0.028, 0), _paint.tail);
        break;
      case PaintPattern::BellySweep:
        _canvas.Fill(Sweep(-0.13, 0.14), _paint.accent);
        _canvas.Fill(Sweep(-0.2, 0), _paint.belly);
        break;
      case PaintPattern::TailIntoBody:
        _canvas.Fill(belly, _paint.belly);
        // This band ends at 2.36 - 0.22 = 2.14 and the next begins at 2.04, so a tenth of a body
        // height of the paint beneath shows between them.
        _canvas.Fill(Band(2.36, 0.22), _paint.accent);
        _canvas.Fill(Band(2.04, 3), _paint.tail);
        break;
      case PaintPattern::DiagonalBands:
        _canvas.Fill(belly, _paint.belly);
        for (int band = 0; band < 4; ++band) {
          // Toward the nose the bands start at 1.5, 2.06, 2.62 and 3.18 and thin from 0.44 to
          // 0.14, while accent and tail colour take turns.
          _canvas.Fill(Band(1.5 + band * 0.56, 0.44 - band * 0.1), band % 2 ? _paint.tail : _paint.accent);
        }
        break;
      case PaintPattern::Wave:
        _canvas.Fill(Swell(-0.17, 0.13), _paint.accent);
        _canvas.Fill(Swell(-0.28, 0.14), _paint.belly);
        break;
      case PaintPattern::Fade:
        _canvas.Fill(belly, _paint.belly);
        // The fade begins with the accent at no alpha, so it comes in with its own hue. It lies
        // over the belly too, as that was filled before.
        _canvas.Fill(Everything(), {{_l * 0.42, 0},
                                    _frame.Aft(1.7, 0),
                                    {{0, _paint.accent.WithAlpha(0)}, {0.55, _paint.accent}, {1, _paint.tail}}});
        break;
    }
  }

  void DrawFin() {
    const Outline fin = _frame.Fin();
    // The rim lies outside the fin, so it has to be drawn before the clip begins.
    DrawEdged(fin, _paint.tail);
    _canvas.Inside(fin, [&] {
      if (_paint.emblem.empty()) {
        _canvas.Fill(Band(1.44, 0.2), _paint.accent);
        _canvas.Fill(Band(1.14, 0.09), Color::White());
      } else {
        const double size = _d * 0.74;
        const Spot middle = _frame.Aft(_frame.hasTTail ? 0.98 : 0.92, 1.1);
        // Lettering starts at x = 0 and stands on y = 0, so moving it half an em left and down
        // puts the middle of its em square on `middle`.
        _canvas.Fill(Outline::Lettering(Outline::Font::Icon, _paint.emblem, size)
                         .Placed({middle.x - size / 2, middle.y - size / 2}),
                     ReadableOn(_paint.tail, _paint.accent, _paint.body));
      }
      _canvas.Fill(Everything(), {_frame.Aft(0, 2),
                                  _frame.Aft(0, 0.4),
                                  {{0, Color::White().WithAlpha(0.16f)},
                                   {0.7, Color::White().WithAlpha(0)},
                                   {0.71, Color::Clear()},
                                   {1, Color::Black().WithAlpha(0.12f)}}});
    });
  }

  void DrawBody() {
    const Outline body = _frame.Body();
    const Outline fairing = _frame.Fairing();
    // Add changes the outline it is called on, hence the copy. With both loops in one hull, a
    // single clip lets the paint run over body and fairing without a seam.
    const Outline hull = Outline(body).Add(fairing);
    _canvas.Stroke(hull, Rim, _dot * 1.6);
    _canvas.Inside(hull, [&] {
      PaintBody();
      _canvas.Fill(Outline::Rounded(_frame.Aft(0, 0.27), _d * 0.26, _d * 0.4, 0), Lerp(Metal, Exhaust, 0.4f));
      DrawOpenings();
      DrawName();
      // The light comes after paint, doors and name so that it shades them all alike. The cockpit
      // glass follows it and stays flat.
      _canvas.Fill(Everything(), Light(Roof(), -_d * 0.55));
      _canvas.Fill(fairing, Color::Black().WithAlpha(0.05f));
      _canvas.Fill(_frame.Cockpit(), Glass);
    });
  }

  // ---------------------------------------------------------------- Doors, windows, name

  double FirstDoor() const { return _d * (_frame.decks == Airframe::Decks::Two ? 0.85 : 1.3) + 0.3; }

  void DrawDoor(Spot middle, double width, double height) {
    // A door's line is at least 0.6 dots wide, or it would fade away in small pictures.
    _canvas.Stroke(Outline::Rounded(middle, width, height, 0.16),
                   ReadableOn(_paint.body, Glass, Metal).WithAlpha(0.45f), std::max(0.045, _dot * 0.6));
  }

  // Doors at even distances from `from` to `to`, and windows between them.
  void DrawDeck(double level, double from, double to, int doors) {
    const double doorHeight = std::min(1.85, _d * 0.52);
    // A single door would divide by zero; counted as one gap, its windows fill the whole way to
    // `to`.
    const double gap = (to - from) / std::max(doors - 1, 1);
    Outline windows;
    for (int door = 0; door < doors; ++door) {
      const double x = from + door * gap;
      DrawDoor({x, level - doorHeight * 0.1}, doorHeight * 0.46, doorHeight);
      // No windows follow the last door, but a deck's only door is also its first and still gets
      // its row.
      if (door > 0 && door == doors - 1) break;
      // Keeps 1.9 m clear for the doors. A gap of 10 m gives 8.1 / 0.53, cut to 15 steps and so 16
      // windows, set evenly about the middle of the gap. A gap too short for that makes the count
      // negative and leaves no windows.
      const int count = static_cast<int>((gap - 1.9) / WindowPitch);
      for (int window = 0; window <= count; ++window) {
        windows.Add(Outline::Rounded({x + gap / 2 + (window - count / 2.0) * WindowPitch, level}, 0.26, 0.37, 0.12));
      }
    }
    // Comparing doubles exactly works here because DrawOpenings passes the very result of
    // MainDeck() for that deck.
    const bool isStriped = _paint.pattern == PaintPattern::WindowStripe && level == MainDeck();
    const bool isDark = Brightness(isStriped ? _paint.accent : _paint.body) < 0.25f;
    _canvas.Fill(windows, isDark ? Color::FromBytes(170, 200, 228) : Glass);
  }

  void DrawOpenings() {
    if (_frame.isFreighter) {
      // Freighters get a crew door and one large cargo door behind it, and no windows. DrawName
      // relies on this when it sets the name lower and further back.
      DrawDoor({FirstDoor(), MainDeck()}, 0.8, std::min(1.7, _d * 0.5));
      DrawDoor({FirstDoor() + 1 + _d * 0.45, _d * 0.12}, _d * 0.72, _d * 0.5);
      return;
    }
    // With engines at the rear, whose intake is at 3.05, the last door must stay ahead of them.
    const double end = _frame.Aft(_frame.engines == Airframe::Engines::Rear ? 3.1 : 2.1, 0).x;
    DrawDeck(MainDeck(), FirstDoor(), end, _l < 43 ? 2 : _l < 56 ? 3 : _l < 70 ? 4 : 5);
    if (_frame.decks == Airframe::Decks::Two) DrawDeck(_d * 0.26, _d * 1.35, end - _d * 0.2, 3);
    if (_frame.decks == Airframe::Decks::Hump) DrawDeck(_d * 0.5, _d * 1.6, _frame.HumpEnd() + _d * 0.2, 1);
  }

  // Between the windows and the roof, or between two decks.
  void DrawName() {
    const bool isOneDeck = _frame.decks == Airframe::Decks::One;
    double left = FirstDoor() + (_frame.decks == Airframe::Decks::Two ? _d * 0.65 : 0) + 1;
    double foot = MainDeck() + 0.3 + _d * 0.025;
    // The height left between the windows and the roof or the upper deck. With one deck and a body
    // 4 m high, the foot is at 0.68 and the top at 1.72, so capitals may be 1.04 m tall.
    double capitals = (isOneDeck ? _d * 0.43 : MainDeck() + _d * 0.27) - foot;
    if (_frame.isFreighter) {
      left += _d * 1.05;
      foot = MainDeck() + (_paint.pattern == PaintPattern::WindowStripe ? 0.34 + _d * 0.025 : 0);
      capitals = _d * 0.4 - foot;
    }
    // Lettering wants an em, and capitals are taken as 0.73 of one: 1.04 m asks for about 1.42.
    const Outline name = Outline::Lettering(Outline::Font::Name, _paint.name, capitals / 0.73);
    if (_frame.hasHighWing) left = _frame.WingRoot().x + _frame.Chord() * 1.1;  // the engine would hide it
    const double right = _frame.hasHighWing ? _frame.Aft(2.6, 0).x : _l * 0.58;
    // A long name shrinks to fit but a short one is never enlarged: 15 m of letters in 12 m of
    // room are scaled by 0.8.
    _canvas.Fill(name.Placed({left, foot}, std::min(1.0, (right - left) / name.Right())),
                 ReadableOn(_paint.body, _paint.tail, _paint.accent));
  }

  // ---------------------------------------------------------------- Engines

  // At the rear the tail's colour would vanish in the body's paint.
  Color EngineColor() const {
    const bool isPlain = _paint.pattern == PaintPattern::WindowStripe || _frame.engines == Airframe::Engines::Rear;
    return isPlain ? _paint.body : _paint.tail;
  }

  // `intake` is the middle of its front; `stretch` its length in diameters.
  void DrawNacelle(Spot intake, double diameter, double stretch) {
    // Shapes are written in diameters from the intake, so `stretch` moves only the rear parts and
    // the front keeps its curve.
    const auto shape = [&](const Outline& outline) { return outline.Placed(intake, diameter); };
    const Ink light = Light(intake.y + diameter / 2, intake.y - diameter / 2);
    const Outline core = shape(Outline::Polygon({{stretch - 0.1, 0.28},
                                                 {stretch + 0.3, 0.17},
                                                 {stretch + 0.3, 0.09},
                                                 {stretch + 0.58, 0},
                                                 {stretch + 0.3, -0.09},
                                                 {stretch + 0.3, -0.17},
                                                 {stretch - 0.1, -0.28}}));
    // The core starts 0.1 diameters inside the cowl's end, and the cowl, drawn later, hides the
    // joint.
    DrawEdged(core, Exhaust);
    _canvas.Fill(core, light);

    const Outline cowl = shape(Outline({0, 0.36})
                                   .Curve({0, 0.47}, {0.25, 0.5}, {0.55, 0.5})
                                   .Curve({stretch * 0.6, 0.5}, {stretch * 0.85, 0.43}, {stretch, 0.34})
                                   .Line({stretch, -0.34})
                                   .Curve({stretch * 0.85, -0.43}, {stretch * 0.6, -0.52}, {0.55, -0.52})
                                   .Curve({0.25, -0.52}, {0.04, -0.48}, {0.04, -0.37}));
    // Wider than the rim that DrawEdged lays over it, so a thin shadow sets the engine off from
    // the body or wing behind.
    _canvas.Stroke(cowl, Color::Black().WithAlpha(0.3f), _dot * 2.4);
    DrawEdged(cowl, EngineColor());
    _canvas.Inside(cowl, [&] {
      _canvas.Fill(shape(Outline::Polygon({{-0.1, 0.6}, {0.1, 0.6}, {0.15, -0.6}, {-0.1, -0.6}})),
                   Lerp(Metal, Color::White(), 0.6f));
      _canvas.Fill(Everything(), light);
    });
  }

  // The outer one hangs further back and higher, as the wing sweeps and rises.
  void DrawWingEngine(int outward) {
    constexpr double stretch = 1.45;
    const double diameter = _frame.fan * 1.2;
    const Spot root = _frame.WingRoot(), tip = _frame.WingTip();
    const double along = outward ? 0.5 : 0.14;
    const Spot edge{root.x + (tip.x - root.x) * along, root.y + (tip.y - root.y) * along};
    // Most of the engine sticks out ahead of the wing's front edge. An inner one of 2 m has its
    // intake 2 * 1.45 * 0.92 = 2.67 m before the edge and 1.2 m below it.
    const Spot intake{edge.x - diameter * stretch * 0.92, edge.y - diameter * (outward ? 0.72 : 0.6)};
    // The pylon goes first so that the nacelle covers its lower end.
    DrawMetal(Outline::Polygon({{intake.x + diameter * 0.5, intake.y + diameter * 0.46},
                                {edge.x, edge.y + diameter * 0.03},
                                {edge.x + diameter * 1.3, edge.y},
                                {edge.x + diameter * 0.2, intake.y + diameter * 0.15}}),
              edge.y - diameter * 0.2, diameter * 0.4);
    DrawNacelle(intake, diameter, stretch);
  }

  void DrawTurboprop() {
    const Spot root = _frame.WingRoot();
    // Under a high wing the engine hangs a little below the root, while on a low one it sits
    // above.
    const Spot hub{root.x - _d * 0.62, root.y + _d * (_frame.hasHighWing ? -0.13 : 0.16)};
    const auto shape = [&](const Outline& outline) { return outline.Placed(hub, _d); };
    const Outline nacelle = shape(Outline({0, 0.1})
                                      .Curve({0.3, 0.17}, {0.9, 0.17}, {1.55, 0.06})
                                      .Curve({1.3, -0.14}, {0.7, -0.3}, {0.12, -0.24})
                                      .Line({0, -0.1}));
    DrawEdged(nacelle, EngineColor());
    _canvas.Fill(nacelle, Light(hub.y + _d * 0.17, hub.y - _d * 0.27));
    // The turning propeller is a narrow, half transparent ellipse, and the spinner drawn after it
    // covers its middle.
    const Outline disc = Outline::Ellipse({hub.x - _d * 0.04, hub.y}, _frame.fan * 0.1, _frame.fan);
    _canvas.Fill(disc, Color::FromBytes(130, 146, 166, 110));
    _canvas.Stroke(disc, Rim, _dot * 0.8);
    DrawEdged(shape(Outline({0, 0.1})
                        .Curve({-0.12, 0.1}, {-0.24, 0.04}, {-0.26, 0})
                        .Curve({-0.24, -0.04}, {-0.12, -0.1}, {0, -0.1})),
              Exhaust);
  }

  Canvas& _canvas;
  const Airframe& _frame;
  const PaintScheme& _paint;
  double _d;    // the body's height
  double _l;    // and length
  double _dot;  // the thinnest line that shows
};

// A canvas in the model's metres, and the thinnest line that shows on it.
std::pair<Canvas, double> CanvasFor(const Airframe& frame, PictureSize size) {
  const int width = 384 << static_cast<int>(size);
  const int height = width * 3 / 8;

  // Small aircraft look smaller, but far less than they are.
  const double share = std::lerp(0.6, 0.96, (frame.length - 20) / (76 - 20));
  // An aircraft of 38 m takes about 0.72 of the width, or some 14.5 dots a metre on 768. The share
  // goes on growing beyond 76 m and would pass the full width at about 82 m.
  const double scale = width * share / frame.length;
  const double middle = frame.height * 0.6;  // between the fin's top and the engines
  Canvas canvas(width, height);
  canvas.SetUnits({width * (1 - share) / 2, height / 2.0 + middle * scale}, scale);
  // One dot up to a width of 768 and two at 1536, turned into metres so that strokes can use it
  // directly.
  return {std::move(canvas), std::max(1.0, width / 768.0) / scale};
}

// A leg from the body down to a row of wheels.
void DrawGear(Canvas& canvas, const Airframe& frame, double x, int axles, double diameter) {
  const double axle = frame.Ground() + diameter / 2, pitch = diameter * 1.1, thick = diameter * 0.26;
  // The ground is below y = 0, so `axle` is negative and -axle is the leg's length, from the
  // centre line down to the wheels.
  canvas.Fill(Outline::Rounded({x, axle / 2}, thick, -axle, 0), Lerp(Metal, Exhaust, 0.35f));
  canvas.Fill(Outline::Rounded({x, axle}, (axles - 1) * pitch + thick, thick, 0), Exhaust);
  for (int i = 0; i < axles; ++i) {
    // Centres the row on x: two axles stand at -0.5 and +0.5 pitches, three at -1, 0 and 1. A
    // tenth of a diameter stays free between wheels.
    const Spot middle{x + (i - (axles - 1) / 2.0) * pitch, axle};
    canvas.Fill(Outline::Ellipse(middle, diameter, diameter), Glass);
    canvas.Fill(Outline::Ellipse(middle, diameter * 0.42, diameter * 0.42), Metal);
  }
}

}  // namespace

Canvas DrawSideView(int livery, PictureSize size) {
  const PaintScheme paint = PaintOf(livery);
  const Airframe& frame = Airframe::Of(ModelOfLivery(livery));
  auto [canvas, dot] = CanvasFor(frame, size);
  Painter(canvas, frame, paint, dot).Draw();
  // A structured binding is not moved by a plain return, and a Canvas cannot be copied because it
  // owns its pen through a unique_ptr.
  return std::move(canvas);
}

Canvas DrawWheels(int model) {
  const Airframe& frame = Airframe::Of(model);
  // The picture fits over the Big side view only, since scale and origin depend on the size.
  Canvas canvas = CanvasFor(frame, PictureSize::Big).first;
  const double diameter = 0.25 + frame.height * 0.23;
  const int axles = frame.height < 5 ? 1 : frame.length < 70 ? 2 : 3;
  DrawGear(canvas, frame, frame.Fore(1.1, 0).x, 1, diameter * 0.8);
  DrawGear(canvas, frame, frame.WingRoot().x + frame.Chord() * 0.75, axles, diameter);
  return canvas;
}

}  // namespace Local
