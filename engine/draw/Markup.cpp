/*
 * Splits marked text into plain text and stretches of it that share a style. The Reader goes
 * through the source once; tags change its stacks and counters, and Current() makes a style of
 * them. A stretch has to be ended before that state changes, or text already read would get the
 * new style. Whatever is not recognised as a tag or sprite stays in the text as it is. Sprites
 * become stretches of length 0 at their place in the text.
 */
#include "engine/draw/Markup.h"

#include <algorithm>
#include <cstdlib>

#include "engine/base/Text.h"
#include "engine/draw/RunTimeSprites.h"
#include "engine/draw/Sprite.h"

namespace Engine {
namespace {

// Limits the search for the closing character, so that a lone bracket does not cost a walk through
// the whole text.
constexpr std::size_t LongestTag = 2048;
constexpr std::size_t LongestSymbol = 32;
// The bytes from 0x80 to 0xBF continue a character, so a sprite is never looked for in the middle
// of one.
constexpr unsigned char FirstOfWideCharacters = 0xC0;  // their first bytes, in UTF-8
constexpr float SmallSize = 0.6f;                      // of <sub> and <sup>
constexpr float SubscriptRise = -0.12f;
constexpr float SuperscriptRise = 0.36f;

std::string_view Unquoted(std::string_view text) {
  while (!text.empty() && (text.front() == '"' || text.front() == '\'')) text.remove_prefix(1);
  while (!text.empty() && (text.back() == '"' || text.back() == '\'')) text.remove_suffix(1);
  return text;
}

struct Tag {
  std::string name;  // lower case
  bool closing = false;
  // A view into the source, which has to outlive the tag.
  std::string_view rest;  // all after the name

  explicit Tag(std::string_view inside) : closing(inside.starts_with('/')) {
    if (closing) inside.remove_prefix(1);
    const std::size_t end = std::min(inside.find_first_of("= "), inside.size());
    name = ToLower(inside.substr(0, end));
    rest = inside.substr(end);
  }

  // <name=value>
  std::string_view Value() const { return rest.starts_with('=') ? Unquoted(rest.substr(1)) : std::string_view(); }
  // <name one="value", other=value>
  std::string_view Attribute(std::string_view key) const {
    const std::size_t place = rest.find(" " + std::string(key) + "=");
    if (place == std::string_view::npos) return {};
    // The 2 stands for the blank before the key and the equals sign after it. A quoted value runs
    // to the next quote, an unquoted one to the next comma or blank.
    const std::string_view value = rest.substr(place + key.size() + 2);
    const bool quoted = value.starts_with('"');
    return Unquoted(value.substr(0, value.find_first_of(quoted ? "\"" : ", ", quoted ? 1 : 0)));
  }
};

template <class T>
void Pop(std::vector<T>& stack) {
  // A closing tag without an opening one changes nothing, but still vanishes from the text.
  if (!stack.empty()) stack.pop_back();
}

class Reader {
 public:
  Reader(std::string_view text, TextMarkup markup, float size) : _text(text), _size(size) {
    _angles = markup == TextMarkup::Tags || markup == TextMarkup::Both;
    _brackets = markup == TextMarkup::Brackets || markup == TextMarkup::Both;
    // The result is never longer than the source, as even a line break replaces a whole tag.
    _result.text.reserve(text.size());
  }

  MarkedText Read() {
    while (_place < _text.size()) {
      const char character = _text[_place];
      // Angles are tried in literal text too, or its own closing tag would never be found. Each
      // Take method moves _place only when it succeeds; otherwise the character is copied below.
      if (character == '<' && _angles && TakeTag('>')) continue;
      if (character == '[' && _brackets && !_literal && TakeTag(']')) continue;
      if (character == ':' && _brackets && !_literal && TakeSymbol()) continue;
      if (static_cast<unsigned char>(character) >= FirstOfWideCharacters && (_angles || _brackets) && TakeCharacter())
        continue;
      _result.text.push_back(character);
      ++_place;
    }
    EndStretch();
    return std::move(_result);
  }

 private:
  bool TakeTag(char end) {
    const std::size_t close = _text.substr(0, _place + LongestTag).find(end, _place);
    if (close == std::string_view::npos) return false;
    const std::string_view inside = _text.substr(_place + 1, close - _place - 1);
    if (end == '>' ? !ApplyAngle(inside) : !ApplyBracket(inside)) return false;
    _place = close + 1;
    return true;
  }

  // ":dollars:", if that is the symbol of a sprite.
  bool TakeSymbol() {
    // Starts after the first colon. In "a: b :dollars:" the piece ": b :" fails, only its first
    // colon is copied, and the second can still open the symbol.
    const std::size_t close = _text.substr(0, _place + LongestSymbol).find(':', _place + 1);
    if (close == std::string_view::npos) return false;
    const std::string_view symbol = _text.substr(_place, close + 1 - _place);
    if (!HasSprite(symbol)) return false;
    AddSprite(symbol, std::nullopt);
    _place = close + 1;
    return true;
  }

  bool TakeCharacter() {
    const std::string_view character = CharacterWithSprite(_text.substr(_place));
    // AddSprite turns down an empty name, so success always moves on by at least one byte.
    if (!AddSprite(character, std::nullopt)) return false;
    _place += character.size();
    return true;
  }

  bool ApplyAngle(std::string_view inside) {
    const Tag tag(inside);
    if (tag.name == "noparse") {
      _literal = !tag.closing;
      return true;
    }
    if (_literal) return false;
    if (tag.name == "br") {
      _result.text.push_back('\n');
      return true;
    }
    if (tag.name == "sprite") {
      return !tag.closing && AddSprite(tag.Attribute("name"), ColorOf(tag.Attribute("color")));
    }
    // A tag that turns out to be unknown has then only split a stretch into two of the same style.
    EndStretch();
    if (tag.name.starts_with('#')) return PushColor(Color::FromHex(tag.name));
    if (tag.name == "color") return tag.closing ? (Pop(_colors), true) : PushColor(ColorOf(tag.Value()));
    if (tag.name == "alpha") return SetOpacity(tag.closing ? "#FF" : tag.Value());
    if (tag.name == "mark") return tag.closing ? (Pop(_marks), true) : PushMark(tag.Value());
    if (tag.name == "size") return tag.closing ? (Pop(_sizes), true) : PushSize(std::string(tag.Value()));
    if (tag.name == "link") return tag.closing ? (Pop(_links), true) : PushLink(tag.Value());
    // These tags take no values, so "<b and c>" stays as text.
    return tag.rest.empty() && Count(tag.name, tag.closing);
  }

  bool ApplyBracket(std::string_view inside) {
    if (inside.empty()) return false;
    const Tag tag(inside);
    EndStretch();
    if (tag.name == "-") return Pop(_colors), true;
    // Has to come before the test of the length: "url=42" has six characters too and would be
    // tried as a colour.
    if (tag.name == "url") return tag.closing ? (Pop(_links), true) : PushLink(tag.Value());
    if (inside.size() == 6 || inside.size() == 8) return PushColor(Color::FromHex(inside));
    return tag.rest.empty() && Count(tag.name, tag.closing);
  }

  // Counters rather than flags, so that in "<b><b>x</b>y</b>" the y is still bold. They stop at 0,
  // or a stray closing tag would cancel the next opening one.
  bool Count(std::string_view name, bool closing) {
    int* const count = name == "b"      ? &_bold
                       : name == "i"    ? &_italic
                       : name == "u"    ? &_underlined
                       : name == "s"    ? &_struck
                       : name == "sub"  ? &_lowered
                       : name == "sup"  ? &_raised
                       : name == "nobr" ? &_unbroken
                                        : nullptr;
    if (!count) return false;
    *count = std::max(0, *count + (closing ? -1 : 1));
    return true;
  }

  static std::optional<Color> ColorOf(std::string_view value) {
    // Asked first, because FindColor would log an unknown name and return white. Here the caller
    // needs to know, so that the tag can stay in the text.
    if (HasColor(value)) return FindColor(value);
    return Color::FromHex(value);
  }
  bool PushColor(std::optional<Color> color) {
    if (color) _colors.push_back(*color);
    return color.has_value();
  }
  bool PushMark(std::string_view value) {
    const std::optional<Color> color = ColorOf(value);
    if (color) _marks.push_back(*color);
    return color.has_value();
  }
  // There is no stack for it: a new value replaces the last one, and closing the tag returns to
  // full opacity. "#80" gives 128 / 255 = 0.502.
  bool SetOpacity(std::string_view value) {
    if (value.size() != 3 || value[0] != '#') return false;
    _opacity = static_cast<float>(std::strtol(std::string(value.substr(1)).c_str(), nullptr, 16)) / 255;
    return true;
  }
  bool PushLink(std::string_view id) {
    // Each opening tag gets a number of its own, even if the same id came before, so two links
    // side by side stay apart.
    _links.push_back(static_cast<int>(_result.links.size()));
    _result.links.emplace_back(id);
    return true;
  }

  // 40, 40px, #40px, 80%, 1.5em, +4, -4
  bool PushSize(std::string value) {
    if (value.starts_with('#')) value.erase(0, 1);
    char* unit = nullptr;
    float size = std::strtof(value.c_str(), &unit);
    if (unit == value.c_str()) return false;
    // Relative sizes go by the size of the whole text, not by an enclosing tag. If that is 40,
    // "80%" gives 32, "1.5em" 60, "+4" 44 and "-4" 36.
    if (*unit == '%') {
      size = _size * size / 100;
    } else if (*unit == 'e') {
      size *= _size;
    } else if (value[0] == '+' || value[0] == '-') {
      size += _size;
    }
    _sizes.push_back(std::clamp(size, 1.f, 1000.f));
    return true;
  }

  // It keeps its own colours unless the tag itself tints it.
  bool AddSprite(std::string_view name, std::optional<Color> color) {
    if (name.empty()) return false;
    EndStretch();
    MarkedText::Style style = Current();
    style.sprite = name;
    style.color = color;
    // The text before it was ended above, so the stretches stay in the order of their places.
    _result.stretches.push_back({_result.text.size(), _result.text.size(), StyleIndex(std::move(style))});
    return true;
  }

  MarkedText::Style Current() const {
    MarkedText::Style style;
    style.size = _sizes.empty() ? _size : _sizes.back();
    if (_lowered + _raised > 0) {
      // Taken from the full size, so before that shrinks: at size 40 a subscript gets a rise of
      // -4.8 and size 24. Nesting shrinks no further, and if both kinds are open, the subscript
      // decides the rise.
      style.rise = style.size * (_lowered > 0 ? SubscriptRise : SuperscriptRise);
      style.size *= SmallSize;
    }
    style.opacity = _opacity;
    if (!_colors.empty()) style.color = _colors.back();
    if (!_marks.empty()) style.mark = _marks.back();
    style.bold = _bold > 0;
    style.italic = _italic > 0;
    style.underlined = _underlined > 0;
    style.struck = _struck > 0;
    style.unbroken = _unbroken > 0;
    if (!_links.empty()) style.link = _links.back();
    return style;
  }

  std::uint16_t StyleIndex(MarkedText::Style style) {
    const auto found = std::find(_result.styles.begin(), _result.styles.end(), style);
    // Worked out before push_back, which may move the styles and make the iterator invalid.
    const auto index = static_cast<std::uint16_t>(found - _result.styles.begin());
    if (found == _result.styles.end()) _result.styles.push_back(std::move(style));
    return index;
  }

  // Called before a tag changes the style of what follows.
  void EndStretch() {
    // Tags in a row leave no empty stretches of text. Places are bytes of the result, not of the
    // source.
    if (_stretchStart == _result.text.size()) return;
    _result.stretches.push_back({_stretchStart, _result.text.size(), StyleIndex(Current())});
    _stretchStart = _result.text.size();
  }

  std::string_view _text;
  float _size;
  bool _angles = false;
  bool _brackets = false;
  bool _literal = false;
  std::size_t _place = 0;
  std::size_t _stretchStart = 0;

  std::vector<Color> _colors;
  std::vector<Color> _marks;
  std::vector<float> _sizes;
  std::vector<int> _links;
  float _opacity = 1;
  int _bold = 0, _italic = 0, _underlined = 0, _struck = 0, _lowered = 0, _raised = 0, _unbroken = 0;
  MarkedText _result;
};

}  // namespace

MarkedText ReadMarkup(std::string_view text, TextMarkup markup, float size) {
  return Reader(text, markup, size).Read();
}

// The size does not matter here, as only the text is kept. Sprites leave no trace in it.
std::string WithoutMarkup(std::string_view text, TextMarkup markup) { return ReadMarkup(text, markup, 1).text; }

}  // namespace Engine
