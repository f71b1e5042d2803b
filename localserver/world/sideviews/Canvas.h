#pragma once

#include <initializer_list>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/Geometry.h"

struct _cairo;

namespace Local {

using Engine::Color;

struct Spot {
  double x = 0;
  double y = 0;
};

// A closed outline of lines and curves.
class Outline {
 public:
  Outline() = default;
  explicit Outline(Spot start) { Move(start); }
  static Outline Polygon(std::initializer_list<Spot> corners);
  static Outline Rounded(Spot middle, double width, double height, double radius);
  static Outline Ellipse(Spot middle, double width, double height);

  enum class Font { Name, Icon };
  // `size` is an em; the text stands on y = 0 and begins at x = 0. An icon is written by its name.
  static Outline Lettering(Font font, std::string_view text, double size);

  Outline& Move(Spot to);  // begins another loop
  Outline& Line(Spot to);
  Outline& Curve(Spot first, Spot second, Spot to);
  Outline& Add(const Outline& other);

  Outline Placed(Spot offset, double scale = 1) const;
  // A unit to the right and one upward land there: turned, slanted, or seen from above.
  Outline Mapped(Spot right, Spot up) const;
  Outline Turned(double degrees) const;
  double Right() const;

 private:
  friend class Canvas;
  enum class Verb { Move, Line, Curve };
  std::vector<Verb> _verbs;
  std::vector<Spot> _spots;
};

Outline CentredIcon(std::string_view icon, double size, Spot middle = {});

// One colour, or a gradient along a line.
struct Ink {
  struct Stop {
    double at;
    Color color;
  };
  Ink(Color color) : stops{{0, color}} {}
  Ink(Spot from, Spot to, std::vector<Stop> stops) : from(from), to(to), stops(std::move(stops)) {}

  Spot from, to;
  std::vector<Stop> stops;
};

// A transparent picture to draw on. At first its units are dots, from the top left.
class Canvas {
 public:
  Canvas(int width, int height);

  // From now on: that origin, so many dots a unit, and y upward.
  void SetUnits(Spot origin, double dotsPerUnit);

  void Fill(const Outline& outline, const Ink& ink);
  void Stroke(const Outline& outline, const Ink& ink, double width);
  // What `draw` draws shows only inside the outline.
  template <class Draw>
  void Inside(const Outline& outline, Draw draw) {
    BeginClip(outline);
    draw();
    EndClip();
  }
  void Paste(const Canvas& other, Spot place);

  std::string ToPng() const;

 private:
  void Trace(const Outline& outline);
  void Dip(const Ink& ink);
  void BeginClip(const Outline& outline);
  void EndClip();

  std::unique_ptr<_cairo, void (*)(_cairo*)> _pen;
};

// In lines of at most so many letters.
std::vector<std::string> Wrapped(const std::string& text, std::size_t length);

}  // namespace Local
