/*
 * Breaks a text with markup into lines and places its glyphs, then answers questions about
 * positions in it. The constructor of TextLayout runs a TextComposer, which shapes the words at
 * full size, picks a scale, breaks and cuts the rows, and writes glyphs, lines, marks, strokes and
 * links into the layout. Carets, selections and hits are later worked out from what it left there.
 * Positions are byte offsets into the UTF-8 plain text, and ICU reports its boundaries in the same
 * way. Styles are shared by index between the markup, the layout and the composer's fonts.
 */
#include "engine/draw/TextLayout.h"

#include <unicode/ubrk.h>
#include <unicode/utext.h>

#include <algorithm>
#include <cmath>

#include "engine/base/Text.h"
#include "engine/draw/Fonts.h"
#include "engine/draw/Markup.h"
#include "engine/draw/Sprite.h"
#include "engine/scene/Game.h"

namespace Engine {
namespace {

constexpr std::string_view Ellipsis = "…";
constexpr float SpriteGap = 0.1f;  // on both sides of a sprite between letters, in ems
constexpr float TabWidth = 2;
constexpr float ShrinkStep = 2;         // each size that is used has glyphs of its own in the atlas
constexpr float Tolerance = 1 + 1e-5f;  // a text fits the width that it asked for

// Finds boundaries in texts; made once, because opening one costs more than a whole screen of texts.
template <UBreakIteratorType Kind>
class Boundaries {
 public:
  Boundaries() {
    UErrorCode error = U_ZERO_ERROR;
    _iterator = ubrk_open(Kind, "", nullptr, 0, &error);
  }
  ~Boundaries() {
    if (_iterator) ubrk_close(_iterator);
  }
  Boundaries(const Boundaries&) = delete;
  Boundaries& operator=(const Boundaries&) = delete;

  template <class F>
  auto Read(std::string_view text, F read) {
    // The UText reads the UTF-8 in place, so ICU counts in bytes and its boundaries can be used as
    // indexes into the text. The iterator is lent to read only for this call, as the source is
    // closed after it; the next call sets another text.
    UErrorCode error = U_ZERO_ERROR;
    UText source = UTEXT_INITIALIZER;
    utext_openUTF8(&source, text.data(), static_cast<std::int64_t>(text.size()), &error);
    ubrk_setUText(_iterator, &source, &error);
    auto result = read(_iterator);
    utext_close(&source);
    return result;
  }

 private:
  UBreakIterator* _iterator = nullptr;
};
using LineBoundaries = Boundaries<UBRK_LINE>;
using CharacterBoundaries = Boundaries<UBRK_CHARACTER>;

bool IsSpace(char character) { return character == ' ' || character == '\t' || character == '\r'; }

}  // namespace

class TextComposer {
 public:
  TextComposer(TextLayout& layout, std::string_view text, const TextFormat& format, Vector2 box)
      : _layout(layout),
        _format(format),
        _box(box),
        _fonts(TheFonts()),
        _marked(ReadMarkup(text, format.markup, format.size)) {}

  // The order matters: shaping needs the fonts and sizes of the styles, Place multiplies those
  // sizes by the scale, and Decorate needs the placed glyphs. The plain text is moved out last,
  // because the steps before still read it.
  void Compose() {
    ReadStyles();
    Shape();
    const float scale = ChooseScale();
    std::vector<Row> rows = BreakRows(scale);
    CutRows(rows, scale);
    Place(rows, scale);
    Decorate();
    _layout._fontSize = _format.size * scale;
    _layout._plainText = std::move(_marked.text);
  }

 private:
  struct Letter {
    TextLayout::Glyph glyph;  // x, y and advance as they are at the full size
    bool space = false;
    bool lineFeed = false;
  };
  struct Dots {
    ShapedGlyph shaped;
    std::uint16_t style = 0;
  };
  struct Row {
    std::size_t first = 0;
    std::size_t end = 0;  // of its letters, the spaces that hang over included
    float width = 0;      // without them
    float height = 0;
    std::optional<Dots> dots;  // in place of what was cut off
  };

  // Fills _layout._styles and _styleFonts in step with _marked.styles, so that one index serves
  // all three. The metrics of the upright font of the format hold for the whole text, so all lines
  // share one proportion of ascent to descent.
  void ReadStyles() {
    for (const MarkedText::Style& marked : _marked.styles) {
      TextLayout::Style style;
      style.size = marked.size;
      style.opacity = marked.opacity;
      style.color = marked.color;
      if (!marked.sprite.empty()) style.sprite = FindSprite(marked.sprite);
      _layout._styles.push_back(std::move(style));
      const FontWeight weight = marked.bold ? FontWeight::Bold : _format.weight;
      _styleFonts.push_back(_fonts.Text(weight, marked.italic));
    }
    _metrics = _fonts.Metrics(_fonts.Text(_format.weight, false));
  }

  void Shape() {
    _letters.reserve(_marked.text.size());
    for (const MarkedText::Stretch& stretch : _marked.stretches) {
      // An empty stretch stands for a sprite between the letters.
      if (stretch.start == stretch.end) {
        AddSprite(stretch);
        continue;
      }
      // Words are shaped whole, blanks one at a time. Comparing single bytes is enough, as the
      // bytes of a longer UTF-8 character are never equal to an ASCII one.
      for (std::size_t start = stretch.start; start < stretch.end;) {
        std::size_t end = start;
        while (end < stretch.end && !IsSpace(_marked.text[end]) && _marked.text[end] != '\n') ++end;
        if (end == start) {
          AddBlank(start++, stretch.style);
        } else {
          AddWord(start, end, stretch.style);
          start = end;
        }
      }
    }
  }

  void AddSprite(const MarkedText::Stretch& stretch) {
    const TextLayout::Style& style = _layout._styles[stretch.style];
    if (!style.sprite || !(style.sprite->Size().y > 0)) return;
    const float width = InlineSpriteHeight * style.sprite->Size().x / style.sprite->Size().y + 2 * SpriteGap;
    Letter letter;
    letter.glyph.style = stretch.style;
    letter.glyph.start = static_cast<std::uint32_t>(stretch.start);
    letter.glyph.advance = width * style.size;
    letter.glyph.x = SpriteGap * style.size;
    // y grows downwards from the baseline. Half the sprite's height below this value lies
    // -capHeight / 2, the middle of the capitals.
    letter.glyph.y = -(_metrics.capHeight + InlineSpriteHeight) / 2 * style.size;  // centred on the capitals
    _letters.push_back(letter);
  }

  void AddBlank(std::size_t place, std::uint16_t style) {
    const char character = _marked.text[place];
    Letter letter;
    letter.glyph.font = _styleFonts[style];
    letter.glyph.style = style;
    letter.glyph.start = static_cast<std::uint32_t>(place);
    letter.space = true;
    letter.lineFeed = character == '\n';
    const ShapedGlyph space = _fonts.Shape(" ", _styleFonts[style]).front();
    letter.glyph.glyph = space.glyph;  // also for a line break: a letter that a font doesn't have is drawn as a box
    if (character == ' ' || character == '\t') {
      const float width = character == ' ' ? space.advance : TabWidth;
      letter.glyph.advance = width * _layout._styles[style].size + _format.letterSpacing;
    }
    _letters.push_back(letter);
  }

  void AddWord(std::size_t start, std::size_t end, std::uint16_t style) {
    const float size = _layout._styles[style].size;
    const float rise = _marked.styles[style].rise;
    const std::string_view word = std::string_view(_marked.text).substr(start, end - start);
    for (const ShapedGlyph& shaped : _fonts.Shape(word, _styleFonts[style])) {
      Letter letter;
      letter.glyph.font = shaped.font;
      letter.glyph.style = style;
      letter.glyph.glyph = shaped.glyph;
      letter.glyph.start = static_cast<std::uint32_t>(start + shaped.start);
      letter.glyph.x = shaped.x * size;
      letter.glyph.y = -shaped.y * size - rise;
      // Marks without an advance get no letter spacing, or the gap after their letter would be
      // counted twice.
      letter.glyph.advance = shaped.advance * size + (shaped.advance > 0 ? _format.letterSpacing : 0);
      _letters.push_back(letter);
    }
  }

  // Places at which a line may end. Asked only when a text doesn't fit in one line.
  const std::vector<bool>& Breaks() {
    if (!_breaks.empty()) return _breaks;
    // One more than the bytes, for the boundary at the end of the text. So the vector is never
    // empty once filled, and the check above works for an empty text too.
    _breaks.resize(_marked.text.size() + 1);
    Single<LineBoundaries>().Read(_marked.text, [this](UBreakIterator* iterator) {
      for (int place = ubrk_first(iterator); place != UBRK_DONE; place = ubrk_next(iterator)) {
        _breaks[static_cast<std::size_t>(place)] = true;
      }
      return true;
    });
    for (const MarkedText::Stretch& stretch : _marked.stretches) {
      if (!_marked.styles[stretch.style].unbroken) continue;
      // The boundary at the start of the stretch stays as it is: for bytes 5 to 9 the places 6, 7
      // and 8 are closed, while a line may still end before 5.
      for (std::size_t place = stretch.start + 1; place < stretch.end; ++place) _breaks[place] = false;
    }
    return _breaks;
  }

  // Expects a letter after the first one. Glyphs with the same start belong to the same piece of
  // text and aren't parted; the same holds for a sprite and a letter that starts where it stands.
  bool CanBreakBefore(std::size_t letter) {
    const TextLayout::Glyph& glyph = _letters[letter].glyph;
    // A sprite stands between letters and stays with what it follows.
    if (_layout._styles[glyph.style].sprite) return _letters[letter - 1].space;
    return glyph.start != _letters[letter - 1].glyph.start && Breaks()[glyph.start];
  }

  Row Finish(std::size_t first, std::size_t end, float scale) const {
    Row row;
    row.first = first;
    row.end = end;
    std::size_t shown = end;
    while (shown > first && _letters[shown - 1].space) --shown;
    for (std::size_t i = first; i < end; ++i) {
      if (i < shown) row.width += _letters[i].glyph.advance * scale;
      row.height = std::max(row.height, LineHeight(_marked.styles[_letters[i].glyph.style]) * scale);
    }
    // Gives an empty text, or the empty row after a last line feed, a height for the caret.
    if (first == end) row.height = LineHeight(_format.size) * scale;
    return row;
  }

  float LineHeight(float size) const { return (_metrics.ascent + _metrics.descent) * size; }
  // What is raised or lowered is small and leaves the line as high as it is.
  float LineHeight(const MarkedText::Style& style) const {
    return LineHeight(style.rise == 0 ? style.size : std::min(style.size, _format.size));
  }

  // The last place at or before `edge` at which the row may end; inside a word when there is no other.
  std::size_t EndOfRow(std::size_t first, std::size_t edge) {
    for (std::size_t place = edge; place > first; --place) {
      if (CanBreakBefore(place)) return place;
    }
    // Tells Fits that this size is too large, as a word had to be split.
    _brokenWord = true;
    // The row keeps at least one letter, so that BreakRows gets on. Glyphs with the same start,
    // such as a letter and its mark, stay together.
    std::size_t place = std::max(edge, first + 1);
    while (place > first + 1 && _letters[place].glyph.start == _letters[place - 1].glyph.start) --place;
    return place;
  }

  // Fills each row up to the first letter that is too wide, then goes back to the last break. With
  // letters 10 wide and a box of 50, ab cdef overflows at e; the row ends after the space with a
  // width of 20, and the next one starts again at c.
  std::vector<Row> BreakRows(float scale) {
    _brokenWord = false;
    const float width = _format.wrap ? _box.x * Tolerance : Unlimited;
    std::vector<Row> rows;
    std::size_t first = 0;
    float x = 0;
    for (std::size_t i = 0; i < _letters.size(); ++i) {
      x += _letters[i].glyph.advance * scale;
      const bool tooWide = x > width && !_letters[i].space && i > first;
      if (!tooWide && !_letters[i].lineFeed) continue;
      const std::size_t end = tooWide ? EndOfRow(first, i) : i + 1;
      rows.push_back(Finish(first, end, scale));
      first = end;
      i = end - 1;
      x = 0;
    }
    rows.push_back(Finish(first, _letters.size(), scale));
    return rows;
  }

  // The last row counts without line spacing: three rows of 20 with a spacing of 1.2 make 24 + 24
  // + 20 = 68.
  float HeightOf(const std::vector<Row>& rows, std::size_t count) const {
    float height = 0;
    for (std::size_t i = 0; i < count; ++i) {
      height += rows[i].height * (i + 1 < count ? _format.lineSpacing : 1);
    }
    return height;
  }

  bool Fits(float scale) {
    const std::vector<Row> rows = BreakRows(scale);
    if (_brokenWord || HeightOf(rows, rows.size()) > _box.y * Tolerance) return false;
    if (_format.maximumLines > 0 && std::ssize(rows) > _format.maximumLines) return false;
    return std::all_of(rows.begin(), rows.end(), [this](const Row& row) { return row.width <= _box.x * Tolerance; });
  }

  // Tries the full size first, then searches the sizes from smallestSize upwards in steps of 2 by
  // halving. From 30 down to 13 there are steps 0 to 8: if 21 fits, 25 doesn't and 23 does, the
  // result is 23 / 30. Step 0 is taken without a trial, so CutRows may still have to cut.
  float ChooseScale() {
    if (!(_format.smallestSize > 0) || _format.smallestSize >= _format.size || Fits(1)) return 1;
    int low = 0;
    int high = static_cast<int>((_format.size - _format.smallestSize) / ShrinkStep);
    const auto scaleOf = [this](int step) {
      return (_format.smallestSize + static_cast<float>(step) * ShrinkStep) / _format.size;
    };
    while (low < high) {
      // Rounded up, or low = middle would change nothing when high is low + 1, and the loop would
      // not end.
      const int middle = (low + high + 1) / 2;
      if (Fits(scaleOf(middle))) {
        low = middle;
      } else {
        high = middle - 1;
      }
    }
    return scaleOf(low);
  }

  void CutRows(std::vector<Row>& rows, float scale) {
    std::size_t count = rows.size();
    // maximumLines holds with or without the ellipsis; rows are dropped for their height only with
    // it, and the first one always stays.
    if (_format.maximumLines > 0) count = std::min(count, static_cast<std::size_t>(_format.maximumLines));
    while (_format.ellipsis && count > 1 && HeightOf(rows, count) > _box.y * Tolerance) --count;

    const bool missing = count < rows.size();
    rows.resize(count);
    _layout._cut = missing;
    if (!_format.ellipsis || _letters.empty()) return;  // a box may be narrower than nothing
    for (std::size_t i = 0; i < count; ++i) {
      if (rows[i].width > _box.x * Tolerance || (missing && i + 1 == count)) EndInEllipsis(rows[i], scale);
    }
  }

  // Takes letters off the end until the dots fit: with letters and dots 10 wide and a box of 50,
  // abcdef ends as abcd and the dots. In a very narrow box the dots remain alone. The row keeps
  // its height, so the heights that CutRows added up still hold.
  void EndInEllipsis(Row& row, float scale) {
    std::size_t end = row.end;
    while (end > row.first && _letters[end - 1].space) --end;
    const std::uint16_t style = end > row.first ? _letters[end - 1].glyph.style : 0;
    const ShapedGlyph dots = _fonts.Shape(Ellipsis, _styleFonts[style]).front();
    const float width = dots.advance * _layout._styles[style].size * scale;

    float rowWidth = Finish(row.first, end, scale).width;
    while (end > row.first && (rowWidth + width > _box.x || _letters[end - 1].space)) {
      rowWidth -= _letters[--end].glyph.advance * scale;
    }
    row.end = end;
    row.width = Finish(row.first, end, scale).width + width;
    row.dots = Dots{dots, style};
    _layout._cut = true;
  }

  void Place(const std::vector<Row>& rows, float scale) {
    const float height = HeightOf(rows, rows.size());
    float width = 0;
    for (const Row& row : rows) width = std::max(width, row.width);
    _layout._box = {std::isinf(_box.x) ? width : _box.x, std::isinf(_box.y) ? height : _box.y};

    // From here on the sizes include the scale. PlaceRow and DecorateStretch rely on it, while
    // EndInEllipsis, which ran before, multiplies by the scale itself.
    for (TextLayout::Style& style : _layout._styles) style.size *= scale;
    // The share of the free room that lies before the text: none, half or all of it.
    const float above = static_cast<float>(_format.anchor) / 2;
    const float before = static_cast<float>(_format.alignment) / 2;
    float y = (_layout._box.y - height) * above;
    const float top = y;
    float left = _layout._box.x;
    _layout._glyphs.reserve(_letters.size());
    for (const Row& row : rows) {
      const float x = (_layout._box.x - row.width) * before;
      // Splits the height of the row as the font does: with an ascent of 0.9, a descent of 0.3 and
      // a height of 24 the baseline lies 18 below y.
      const float baseline = y + row.height * _metrics.ascent / (_metrics.ascent + _metrics.descent);
      left = std::min(left, x);

      TextLayout::Line line;
      line.firstGlyph = _layout._glyphs.size();
      PlaceRow(row, x, baseline, scale);
      line.endGlyph = _layout._glyphs.size();
      line.start = StartOf(row.first);
      std::size_t shown = row.end;
      while (shown > row.first && _letters[shown - 1].space) --shown;
      // Spaces that hang over lie behind the end of the line, though their glyphs are in it.
      line.end = std::max(line.start, shown < row.end ? StartOf(shown) : StartOf(row.end));
      line.place = {x, y, row.width, row.height};
      line.baseline = baseline;
      _layout._lines.push_back(line);
      y += row.height * _format.lineSpacing;
    }
    if (!_letters.empty()) _layout._bounds = {left, top, width, height};
  }

  std::size_t StartOf(std::size_t letter) const {
    return letter < _letters.size() ? _letters[letter].glyph.start : _marked.text.size();
  }

  void PlaceRow(const Row& row, float x, float baseline, float scale) {
    for (std::size_t i = row.first; i < row.end; ++i) {
      TextLayout::Glyph glyph = _letters[i].glyph;
      glyph.x = x + glyph.x * scale;
      glyph.y = baseline + glyph.y * scale;
      glyph.advance *= scale;
      x += glyph.advance;
      _layout._glyphs.push_back(glyph);
    }
    if (!row.dots) return;
    const auto& [shaped, style] = *row.dots;
    const auto start = static_cast<std::uint32_t>(StartOf(row.end));
    _layout._glyphs.push_back(
        {shaped.font, style, shaped.glyph, start, x, baseline, shaped.advance * _layout._styles[style].size});
  }

  // Bars and links run on for as long as neighbours on a line share them.
  void Decorate() {
    // One entry for each link of the markup, in the same order, since the styles refer to them by
    // index.
    for (const std::string& id : _marked.links) _layout._links.push_back({id, {}, {}});
    if (std::none_of(_marked.styles.begin(), _marked.styles.end(), [](const MarkedText::Style& style) {
          return style.mark || style.underlined || style.struck || style.link >= 0;
        })) {
      return;
    }
    const std::vector<TextLayout::Glyph>& glyphs = _layout._glyphs;
    for (const TextLayout::Line& line : _layout._lines) {
      for (std::size_t i = line.firstGlyph; i < line.endGlyph;) {
        const std::size_t first = i;
        while (i < line.endGlyph && glyphs[i].style == glyphs[first].style) ++i;
        // Stops at the width of the row, so that spaces hanging over get no bar.
        const float end = std::min(glyphs[i - 1].x + glyphs[i - 1].advance, line.place.Right());
        DecorateStretch(line, glyphs[first].style, glyphs[first].x, end);
      }
    }
    for (const MarkedText::Stretch& stretch : _marked.stretches) {
      const int link = _marked.styles[stretch.style].link;
      if (link < 0) continue;
      _layout._links[static_cast<std::size_t>(link)].text +=
          std::string_view(_marked.text).substr(stretch.start, stretch.end - stretch.start);
    }
  }

  void DecorateStretch(const TextLayout::Line& line, std::uint16_t styleIndex, float start, float end) {
    if (end <= start) return;
    const MarkedText::Style& marked = _marked.styles[styleIndex];
    const float size = _layout._styles[styleIndex].size;
    // The size is already scaled. At size 50 the bar is 3 thick and an underline starts 6 below
    // the baseline.
    const float thickness = size * 0.06f;
    const Rectangle whole{start, line.place.y, end - start, line.place.height};
    if (marked.mark) _layout._marks.push_back({whole, styleIndex, *marked.mark});
    if (marked.underlined) {
      _layout._strokes.push_back({{start, line.baseline + size * 0.12f, end - start, thickness}, styleIndex, {}});
    }
    if (marked.struck) {
      const float middle = line.baseline - size * _metrics.xHeight / 2;
      _layout._strokes.push_back({{start, middle - thickness / 2, end - start, thickness}, styleIndex, {}});
    }
    if (marked.link < 0) return;
    std::vector<Rectangle>& rectangles = _layout._links[static_cast<std::size_t>(marked.link)].rectangles;
    // Neighbouring stretches of a link on one line, such as a plain and a bold word, grow into one
    // rectangle; each further line gets its own. The y values can be compared exactly, as they are
    // copies of the line's.
    if (!rectangles.empty() && rectangles.back().y == whole.y) {
      rectangles.back() = rectangles.back().Union(whole);
    } else {
      rectangles.push_back(whole);
    }
  }

  TextLayout& _layout;
  const TextFormat& _format;
  Vector2 _box;
  Fonts& _fonts;
  MarkedText _marked;
  FontMetrics _metrics;
  std::vector<FontIndex> _styleFonts;
  std::vector<Letter> _letters;
  std::vector<bool> _breaks;
  bool _brokenWord = false;
};

TextLayout::TextLayout(std::string_view text, const TextFormat& format, Vector2 box) {
  TextComposer(*this, text, format, box).Compose();
}

const TextLayout::Link* TextLayout::LinkAt(Vector2 place) const {
  for (const Link& link : _links) {
    for (const Rectangle& rectangle : link.rectangles) {
      if (rectangle.Contains(place)) return &link;
    }
  }
  return nullptr;
}

// Where a position lies on its line. A ligature is shared out among its letters.
float TextLayout::EdgeOn(const Line& line, std::size_t position) const {
  float edge = line.place.x;
  for (std::size_t i = line.firstGlyph; i < line.endGlyph; ++i) {
    const Glyph& glyph = _glyphs[i];
    if (glyph.start >= position) break;
    const std::size_t next = i + 1 < _glyphs.size() ? _glyphs[i + 1].start : _plainText.size();
    // A glyph for three letters from byte 4 to 7, at x 100 and 30 wide, has position 5 a third of
    // the way along, at 110. The share is 1 for a glyph whose text ends at or before the position.
    const float share =
        next > position ? static_cast<float>(position - glyph.start) / static_cast<float>(next - glyph.start) : 1;
    edge = glyph.x + glyph.advance * share;
  }
  return edge;
}

Rectangle TextLayout::Caret(std::size_t position) const {
  if (_lines.empty()) return {};
  // Searches from the last line upwards, so a position where one line ends and the next one starts
  // belongs to the later line.
  std::size_t line = _lines.size() - 1;
  while (line > 0 && _lines[line].start > position) --line;
  return {EdgeOn(_lines[line], position), _lines[line].place.y, 0, _lines[line].place.height};
}

std::size_t TextLayout::PositionAt(Vector2 place) const {
  if (_lines.empty()) return 0;
  std::size_t index = 0;
  while (index + 1 < _lines.size() && place.y >= _lines[index + 1].place.y) ++index;
  const Line& line = _lines[index];
  // Other lines stop before the spaces that hang over, since the place after them is the start of
  // the next line.
  const std::size_t end = index + 1 == _lines.size() ? _plainText.size() : line.end;

  std::size_t nearest = line.start;
  for (std::size_t position = line.start; position < end;) {
    const std::size_t next = std::min(Next(position), end);
    if (place.x < (EdgeOn(line, position) + EdgeOn(line, next)) / 2) break;
    nearest = position = next;
  }
  return nearest;
}

std::vector<Rectangle> TextLayout::Selection(std::size_t start, std::size_t end) const {
  std::vector<Rectangle> rectangles;
  for (std::size_t i = 0; i < _lines.size(); ++i) {
    const Line& line = _lines[i];
    // Reaches to the start of the next line, so selected spaces that hang over are covered as
    // well.
    const std::size_t lineEnd = i + 1 < _lines.size() ? _lines[i + 1].start : _plainText.size();
    if (end <= line.start || start >= lineEnd) continue;
    const float left = EdgeOn(line, std::max(start, line.start));
    const float right = EdgeOn(line, std::min(end, lineEnd));
    if (right > left) rectangles.push_back({left, line.place.y, right - left, line.place.height});
  }
  return rectangles;
}

std::size_t TextLayout::Next(std::size_t position) const {
  // At the end there is no boundary to follow: ICU would return UBRK_DONE, which is -1 and no
  // position.
  if (position >= _plainText.size()) return _plainText.size();
  return Single<CharacterBoundaries>().Read(_plainText, [position](UBreakIterator* iterator) {
    return static_cast<std::size_t>(ubrk_following(iterator, static_cast<std::int32_t>(position)));
  });
}

std::size_t TextLayout::Previous(std::size_t position) const {
  if (position == 0) return 0;
  return Single<CharacterBoundaries>().Read(_plainText, [position](UBreakIterator* iterator) {
    return static_cast<std::size_t>(ubrk_preceding(iterator, static_cast<std::int32_t>(position)));
  });
}

// Measures without shrinking or dots in a box of unlimited height, so the result shows the room
// that the text wants at its full size; maximumLines still holds.
Vector2 PreferredSize(std::string_view text, const TextFormat& format, float width) {
  TextFormat whole = format;
  whole.smallestSize = 0;
  whole.ellipsis = false;
  return TextLayout(text, whole, {width, Unlimited}).Size();
}

}  // namespace Engine
