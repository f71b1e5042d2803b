/*
 * Builds vector outlines and paints them with cairo. An Outline is a list of verbs beside a list
 * of points; its makers and transforms work on these alone, and lettering is turned into the same
 * form from HarfBuzz glyphs. Canvas replays an outline as a cairo path, sets the ink, then fills,
 * strokes or clips. SetUnits decides how the points map to dots and turns y upward, so it comes
 * before the drawing that relies on it.
 */
#include "localserver/world/sideviews/Canvas.h"

#include <cairo/cairo.h>
#include <hb.h>

#include <algorithm>
#include <cmath>
#include <stdexcept>

#include "engine/base/Text.h"
#include "engine/draw/Fonts.h"

namespace Local {
namespace {

// Pairs a C library's object with its release function, so it is freed on every way out,
// exceptions included.
template <class T>
using Owned = std::unique_ptr<T, void (*)(T*)>;

Owned<hb_font_t> OpenFont(const char* file) {
  const Engine::Path path = Engine::FontFolder / file;
  const Owned<hb_blob_t> blob(hb_blob_create_from_file_or_fail(path.c_str()), hb_blob_destroy);
  if (!blob) throw std::runtime_error("The local server can't read " + path.string());
  const Owned<hb_face_t> face(hb_face_create(blob.get(), 0), hb_face_destroy);
  // HarfBuzz counts references: the font keeps the face and the face keeps the blob, so both local
  // owners may let go here.
  return {hb_font_create(face.get()), hb_font_destroy};
}

// Collects a glyph in font units through callbacks that get the outline as `to`. Quadratic curves
// need no callback, because HarfBuzz passes them on as cubic ones by default, and closing is left
// to Canvas::Trace.
Outline GlyphOutline(hb_font_t* font, hb_codepoint_t glyph) {
  using Funcs = hb_draw_funcs_t;
  using Pen = hb_draw_state_t;
  const Owned<Funcs> funcs(hb_draw_funcs_create(), hb_draw_funcs_destroy);
  hb_draw_funcs_set_move_to_func(
      funcs.get(),
      [](Funcs*, void* to, Pen*, float x, float y, void*) {
        static_cast<Outline*>(to)->Move({x, y});
      },
      nullptr, nullptr);
  hb_draw_funcs_set_line_to_func(
      funcs.get(),
      [](Funcs*, void* to, Pen*, float x, float y, void*) {
        static_cast<Outline*>(to)->Line({x, y});
      },
      nullptr, nullptr);
  hb_draw_funcs_set_cubic_to_func(
      funcs.get(),
      [](Funcs*, void* to, Pen*, float x1, float y1, float x2, float y2, float x, float y, void*) {
        static_cast<Outline*>(to)->Curve({x1, y1}, {x2, y2}, {x, y});
      },
      nullptr, nullptr);
  Outline outline;
  hb_font_get_glyph_shape(font, glyph, funcs.get(), &outline);
  return outline;
}

cairo_t* NewPen(int width, int height) {
  const Owned<cairo_surface_t> surface(cairo_image_surface_create(CAIRO_FORMAT_ARGB32, width, height),
                                       cairo_surface_destroy);
  // The pen holds its own reference to the surface, so the image lives as long as the pen and is
  // reached again by cairo_get_target.
  return cairo_create(surface.get());
}

}  // namespace

// ---------------------------------------------------------------- Outline

Outline Outline::Polygon(std::initializer_list<Spot> corners) {
  // Needs at least one corner, since the first is read unchecked. The last edge isn't added here;
  // Trace closes the contour.
  Outline outline(*corners.begin());
  for (const auto* corner = corners.begin() + 1; corner != corners.end(); ++corner) outline.Line(*corner);
  return outline;
}

Outline Outline::Rounded(Spot middle, double width, double height, double radius) {
  const double x = width / 2, y = height / 2;
  // Each radius is capped at half its side, so a large one makes the corners meet. At radius 10
  // the handles end 4.48 from the corner, 5.52 from where the curve starts, the usual fit to a
  // circle.
  const double rx = std::min(radius, x), ry = std::min(radius, y);
  const double kx = rx * 0.448, ky = ry * 0.448;  // where the handles of a quarter circle end
  return Outline({-x + rx, y})
      .Line({x - rx, y})
      .Curve({x - kx, y}, {x, y - ky}, {x, y - ry})
      .Line({x, -y + ry})
      .Curve({x, -y + ky}, {x - kx, -y}, {x - rx, -y})
      .Line({-x + rx, -y})
      .Curve({-x + kx, -y}, {-x, -y + ky}, {-x, -y + ry})
      .Line({-x, y - ry})
      .Curve({-x, y - ky}, {-x + kx, y}, {-x + rx, y})
      .Placed(middle);
}

Outline Outline::Ellipse(Spot middle, double width, double height) {
  // A radius this large is capped to both half sides: 78 by 92 gives 39 and 46, and the straight
  // edges shrink to nothing.
  return Rounded(middle, width, height, std::max(width, height));
}

Outline Outline::Lettering(Font which, std::string_view text, double size) {
  // Each font is opened on first use and kept until the program ends.
  static const auto names = OpenFont("opentype/inter/Inter-BoldItalic.otf");
  static const auto icons = OpenFont("truetype/material-design-icons-iconfont/MaterialIcons-Regular.ttf");
  hb_font_t* const font = which == Font::Name ? names.get() : icons.get();

  const Owned<hb_buffer_t> buffer(hb_buffer_create(), hb_buffer_destroy);
  hb_buffer_add_utf8(buffer.get(), text.data(), static_cast<int>(text.size()), 0, -1);
  // Sets direction and script from the text; hb_shape needs a direction.
  hb_buffer_guess_segment_properties(buffer.get());
  hb_shape(font, buffer.get(), nullptr, 0);
  unsigned count = 0;
  const hb_glyph_info_t* const glyphs = hb_buffer_get_glyph_infos(buffer.get(), &count);
  const hb_glyph_position_t* const places = hb_buffer_get_glyph_positions(buffer.get(), nullptr);
  // The icon font joins a whole icon name into one glyph, so several glyphs mean that the name
  // wasn't recognised.
  if (which == Font::Icon && count > 1) throw std::runtime_error("The icon font has no " + std::string(text));

  Outline line;
  double x = 0;
  for (unsigned i = 0; i < count; ++i) {
    line.Add(GlyphOutline(font, glyphs[i].codepoint).Placed({x, 0}));
    x += places[i].x_advance;
  }
  // Glyphs and advances are in font units, so the finished line is scaled once: at 2048 units to
  // the em and size 24, an advance of 1024 becomes 12.
  return line.Placed({}, size / hb_face_get_upem(hb_font_get_face(font)));
}

Outline CentredIcon(std::string_view icon, double size, Spot middle) {
  // Centres the em square, not the visible shape: size 24 around {0, 0} puts its lower left corner
  // at {-12, -12}.
  return Outline::Lettering(Outline::Font::Icon, icon, size).Placed({middle.x - size / 2, middle.y - size / 2});
}

// Move and Line store one point for their verb, Curve three, and Trace counts on exactly that. The
// reference returned allows chains, but one that starts from a temporary must be copied before the
// statement ends.
Outline& Outline::Move(Spot to) {
  _verbs.push_back(Verb::Move);
  _spots.push_back(to);
  return *this;
}

Outline& Outline::Line(Spot to) {
  _verbs.push_back(Verb::Line);
  _spots.push_back(to);
  return *this;
}

Outline& Outline::Curve(Spot first, Spot second, Spot to) {
  _verbs.push_back(Verb::Curve);
  _spots.insert(_spots.end(), {first, second, to});
  return *this;
}

Outline& Outline::Add(const Outline& other) {
  _verbs.insert(_verbs.end(), other._verbs.begin(), other._verbs.end());
  _spots.insert(_spots.end(), other._spots.begin(), other._spots.end());
  return *this;
}

// Scales about the origin first and then shifts, so the offset isn't scaled: {2, 3} with offset
// {10, 0} and scale 2 becomes {14, 6}.
Outline Outline::Placed(Spot offset, double scale) const {
  Outline placed = *this;
  for (Spot& spot : placed._spots) spot = {offset.x + spot.x * scale, offset.y + spot.y * scale};
  return placed;
}

// `right` and `up` are where {1, 0} and {0, 1} end up; every other point follows from them.
Outline Outline::Mapped(Spot right, Spot up) const {
  Outline mapped = *this;
  for (Spot& spot : mapped._spots) spot = {spot.x * right.x + spot.y * up.x, spot.x * right.y + spot.y * up.y};
  return mapped;
}

Outline Outline::Turned(double degrees) const {
  const double angle = degrees * Engine::Pi / 180;
  return Mapped({std::cos(angle), std::sin(angle)}, {-std::sin(angle), std::cos(angle)});
}

// Starts at 0, so an outline that is empty or wholly left of the origin gives 0. Curve handles
// count too, so the result can lie beyond the visible edge.
double Outline::Right() const {
  double right = 0;
  for (const Spot& spot : _spots) right = std::max(right, spot.x);
  return right;
}

// ---------------------------------------------------------------- Canvas

Canvas::Canvas(int width, int height) : _pen(NewPen(width, height), cairo_destroy) {
  cairo_set_line_join(_pen.get(), CAIRO_LINE_JOIN_ROUND);
}

void Canvas::SetUnits(Spot origin, double dotsPerUnit) {
  // The minus turns y upward, and `origin` is in dots from the top left. With origin {200, 200}
  // and 2 dots per unit, {0, 100} lands on {200, 0}, the top edge. This replaces earlier units
  // instead of adding to them.
  const cairo_matrix_t units{dotsPerUnit, 0, 0, -dotsPerUnit, origin.x, origin.y};
  cairo_set_matrix(_pen.get(), &units);
}

void Canvas::Fill(const Outline& outline, const Ink& ink) {
  Trace(outline);
  Dip(ink);
  // Filling also clears the path, as stroking does, so the next Trace starts afresh.
  cairo_fill(_pen.get());
}

void Canvas::Stroke(const Outline& outline, const Ink& ink, double width) {
  Trace(outline);
  Dip(ink);
  // In units, not dots, as the current matrix scales the line too.
  cairo_set_line_width(_pen.get(), width);
  cairo_stroke(_pen.get());
}

void Canvas::Paste(const Canvas& other, Spot place) {
  // `place` is in this canvas's current units, and those units scale and flip the pasted image as
  // well.
  cairo_set_source_surface(_pen.get(), cairo_get_target(other._pen.get()), place.x, place.y);
  cairo_paint(_pen.get());
}

std::string Canvas::ToPng() const {
  std::string file;
  const auto append = [](void* to, const unsigned char* bytes, unsigned count) {
    static_cast<std::string*>(to)->append(reinterpret_cast<const char*>(bytes), count);
    return CAIRO_STATUS_SUCCESS;
  };
  // The encoder hands over the file in pieces, which `append` joins in order.
  const cairo_status_t status = cairo_surface_write_to_png_stream(cairo_get_target(_pen.get()), append, &file);
  if (status != CAIRO_STATUS_SUCCESS) throw std::runtime_error(cairo_status_to_string(status));
  return file;
}

void Canvas::Trace(const Outline& outline) {
  cairo_t* const pen = _pen.get();
  const Spot* spot = outline._spots.data();
  for (const Outline::Verb verb : outline._verbs) {
    switch (verb) {
      case Outline::Verb::Move:
        // Ends the contour before, so that a stroke draws its last edge too; on an empty path it
        // does nothing.
        cairo_close_path(pen);
        cairo_move_to(pen, spot->x, spot->y);
        break;
      case Outline::Verb::Line: cairo_line_to(pen, spot->x, spot->y); break;
      case Outline::Verb::Curve:
        cairo_curve_to(pen, spot[0].x, spot[0].y, spot[1].x, spot[1].y, spot[2].x, spot[2].y);
        // With the step after the switch this makes three, the points a curve has used.
        spot += 2;
        break;
    }
    ++spot;
  }
  cairo_close_path(pen);
}

// One stop is a flat colour, otherwise the stops form a gradient along from-to, in the units that
// hold at this moment. The pen keeps its own reference to the gradient.
void Canvas::Dip(const Ink& ink) {
  if (ink.stops.size() == 1) {
    const Color& color = ink.stops[0].color;
    return cairo_set_source_rgba(_pen.get(), color.r, color.g, color.b, color.a);
  }
  const Owned<cairo_pattern_t> gradient(cairo_pattern_create_linear(ink.from.x, ink.from.y, ink.to.x, ink.to.y),
                                        cairo_pattern_destroy);
  for (const auto& [at, color] : ink.stops) {
    cairo_pattern_add_color_stop_rgba(gradient.get(), at, color.r, color.g, color.b, color.a);
  }
  cairo_set_source(_pen.get(), gradient.get());
}

void Canvas::BeginClip(const Outline& outline) {
  // Saves the whole state, so EndClip also undoes units set in between. Each BeginClip needs its
  // EndClip, and nested clips intersect.
  cairo_save(_pen.get());
  Trace(outline);
  cairo_clip(_pen.get());
}

void Canvas::EndClip() { cairo_restore(_pen.get()); }

std::vector<std::string> Wrapped(const std::string& text, std::size_t length) {
  // One empty line from the start keeps back() valid and is the result for a text without words.
  std::vector<std::string> lines{""};
  for (const std::string& word : Engine::SplitWords(text)) {
    std::string& line = lines.back();
    // The 1 is the joining space: at length 10, "hello big" has 9 and fits, and "world" would make
    // 15 and starts a new line. A word longer than `length` stays whole on its own line.
    if (!line.empty() && Engine::Utf16Length(line) + Engine::Utf16Length(word) + 1 > length) {
      // May move the strings, so `line` mustn't be used after this.
      lines.push_back(word);
    } else {
      line += (line.empty() ? "" : " ") + word;
    }
  }
  return lines;
}

}  // namespace Local
