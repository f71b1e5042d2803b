#pragma once

#include <cstddef>
#include <cstdint>
#include <limits>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/Geometry.h"
#include "engine/base/Ref.h"
#include "engine/draw/Look.h"

namespace Engine {

class Sprite;

enum class TextAlignment { Left, Center, Right };
ENUM_NAMES(TextAlignment, Left, Center, Right)
enum class TextAnchor { Top, Middle, Bottom };
ENUM_NAMES(TextAnchor, Top, Middle, Bottom)

// Which tags of a text are read; the others show as they were typed.
//   Tags      <b> <i> <u> <s> <sub> <sup> <br> <nobr> <color=#RRGGBB[AA]> <#RRGGBB> <color=action> <alpha=#80>
//             <mark=#RRGGBBAA> <size=40> <size=80%> <sprite name="Emoji_Dollars"> <sprite name="Emoji_People",
//             color=#FFD400FF> <link="id"> <noparse>
//   Brackets  [b] [i] [u] [s] [sub] [sup] [RRGGBB] [RRGGBBAA] [-] [url=address], whatever their case
enum class TextMarkup { None, Tags, Brackets, Both };
ENUM_NAMES(TextMarkup, None, Tags, Brackets, Both)

struct TextFormat {
  TextFormat() = default;
  explicit TextFormat(const TextStyle& style)
      : weight(style.weight), size(style.size), lineSpacing(style.lineSpacing) {}

  FontWeight weight = FontWeight::Regular;
  float size = 36;
  float smallestSize = 0;   // above 0: the text shrinks down to this size until it fits its box
  float lineSpacing = 1;    // times the font's own line height
  float letterSpacing = 0;  // added after each letter, in units of the design
  TextAlignment alignment = TextAlignment::Left;
  TextAnchor anchor = TextAnchor::Top;
  bool wrap = true;       // at the box's width; line feeds always break
  int maximumLines = 0;   // 0: as many as there are
  bool ellipsis = false;  // what doesn't fit the lines or the box ends in "…"
  TextMarkup markup = TextMarkup::Tags;

  bool operator==(const TextFormat&) const = default;
};

constexpr float InlineSpriteHeight = 1.15f;  // times the size of the text around it

constexpr float Unlimited = std::numeric_limits<float>::infinity();

// A text laid out in a box, ready to be drawn and asked. Units are those of the design, the origin is the box's top
// left corner, y grows downward. Places inside the text are bytes of PlainText(), which is the text itself when no
// markup is read. Make it anew when text, format or box change: shaped words are kept elsewhere.
class TextLayout {
 public:
  TextLayout() = default;
  // An unlimited side of the box takes the text's own size.
  TextLayout(std::string_view text, const TextFormat& format, Vector2 box = {Unlimited, Unlimited});

  struct Line {
    std::size_t start = 0;  // of its text
    std::size_t end = 0;    // without the space or line feed at which it breaks
    Rectangle place;        // as wide as its letters, as high as the line
    float baseline = 0;
    std::size_t firstGlyph = 0;
    std::size_t endGlyph = 0;
  };
  struct Link {
    std::string id;
    std::string text;                   // as it is shown
    std::vector<Rectangle> rectangles;  // one a line
  };
  struct Glyph {
    std::uint16_t font = 0;
    std::uint16_t style = 0;  // of Styles()
    std::uint32_t glyph = 0;
    std::uint32_t start = 0;  // its place in the text
    float x = 0;
    float y = 0;  // of the baseline; of a sprite its top
    float advance = 0;
  };
  // What a stretch of the text has in common. Without a colour it takes the one that the text is drawn with.
  struct Style {
    float size = 0;
    float opacity = 1;
    std::optional<Color> color;
    Ref<Sprite> sprite;  // in place of letters
  };
  struct Bar {
    Rectangle place;
    std::uint16_t style = 0;
    std::optional<Color> color;  // else that of the letters
  };

  const std::string& PlainText() const { return _plainText; }
  bool Empty() const { return _glyphs.empty(); }

  Vector2 Box() const { return _box; }
  Vector2 Size() const { return _bounds.Size(); }  // that the text takes up
  const Rectangle& Bounds() const { return _bounds; }
  float FontSize() const { return _fontSize; }  // after shrinking
  bool Cut() const { return _cut; }             // something didn't fit and isn't shown
  const std::vector<Line>& Lines() const { return _lines; }

  const std::vector<Link>& Links() const { return _links; }
  const Link* LinkAt(Vector2 place) const;

  // For text fields. A place between two letters, as high as its line and without width.
  Rectangle Caret(std::size_t position) const;
  std::size_t PositionAt(Vector2 place) const;  // the nearest one
  std::vector<Rectangle> Selection(std::size_t start, std::size_t end) const;
  // One visible character on, never into the middle of one.
  std::size_t Next(std::size_t position) const;
  std::size_t Previous(std::size_t position) const;

  // For whoever draws it.
  const std::vector<Glyph>& Glyphs() const { return _glyphs; }
  const std::vector<Style>& Styles() const { return _styles; }
  const std::vector<Bar>& Marks() const { return _marks; }      // behind the letters
  const std::vector<Bar>& Strokes() const { return _strokes; }  // under and through them

 private:
  friend class TextComposer;

  float EdgeOn(const Line& line, std::size_t position) const;

  std::string _plainText;
  Vector2 _box;
  Rectangle _bounds;
  float _fontSize = 0;
  bool _cut = false;
  std::vector<Line> _lines;
  std::vector<Link> _links;
  std::vector<Glyph> _glyphs;
  std::vector<Style> _styles;
  std::vector<Bar> _marks;
  std::vector<Bar> _strokes;
};

// The size that a text asks for, in one line or within a width.
Vector2 PreferredSize(std::string_view text, const TextFormat& format, float width = Unlimited);
// The text without the tags that `markup` reads.
std::string WithoutMarkup(std::string_view text, TextMarkup markup = TextMarkup::Tags);

}  // namespace Engine
