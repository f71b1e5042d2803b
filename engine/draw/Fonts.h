#pragma once

#include <cstdint>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <unordered_map>
#include <vector>

#include "engine/base/Files.h"
#include "engine/base/OrderedMap.h"
#include "engine/draw/Look.h"
#include "engine/draw/Picture.h"

namespace Engine {

inline const Path FontFolder = "/usr/share/fonts";

using FontIndex = std::uint16_t;

// Lengths are in ems: times the size of the text.
struct FontMetrics {
  float ascent = 0.97f;
  float descent = 0.24f;  // downward
  float capHeight = 0.73f;
  float xHeight = 0.55f;
};

struct ShapedGlyph {
  FontIndex font = 0;
  std::uint32_t glyph = 0;
  std::uint32_t start = 0;  // the byte of the piece that it stands for
  float advance = 0;
  float x = 0;
  float y = 0;  // upward
};

// The dots of a glyph: white or in its own colours, with its place relative to the pen.
struct GlyphPicture {
  Picture picture;
  int left = 0;
  int top = 0;  // upward
};

// Faces, shaping and glyphs. What was shaped is kept for as long as it is asked for now and then.
class Fonts {
 public:
  Fonts();
  ~Fonts();
  Fonts(const Fonts&) = delete;
  Fonts& operator=(const Fonts&) = delete;

  FontIndex Text(FontWeight weight, bool italic);
  const FontMetrics& Metrics(FontIndex font) const;
  bool AddFallback(const Path& file);

  // A piece of text without line feeds. The result holds until the next call.
  const std::vector<ShapedGlyph>& Shape(std::string_view piece, FontIndex font);

  // An icon of the icon font by its name; nothing when it has none of that name.
  std::optional<ShapedGlyph> Icon(std::string_view name);
  // One emoji or flag in the one size that its font has, without empty edges. Empty when there is none.
  Picture EmojiPicture(std::string_view text);

  // `size` in dots an em; `shift`, below 1, moves the glyph to the right by a part of a dot.
  GlyphPicture Draw(FontIndex font, std::uint32_t glyph, float size, float shift = 0);

  // Gone when this is: so others know that their pictures of glyphs are out of date.
  std::weak_ptr<const void> Identity() const { return _identity; }

 private:
  struct Face;
  struct Library;
  struct File {
    Path path;
    std::unique_ptr<Face> face;
  };
  using Pieces = std::unordered_map<std::string, std::vector<ShapedGlyph>, KeyHash<std::string>, std::equal_to<>>;

  FontIndex AddFile(Path path);
  Face& Open(FontIndex font) const;
  FontIndex FontFor(char32_t character, FontIndex font) const;
  void ShapeRun(std::string_view piece, std::size_t start, std::size_t end, FontIndex font,
                std::vector<ShapedGlyph>& glyphs) const;
  std::optional<ShapedGlyph> SingleGlyph(std::string_view text, FontIndex font) const;

  std::unique_ptr<Library> _library;
  mutable std::vector<File> _files;
  std::vector<FontIndex> _upright;  // by weight
  std::vector<FontIndex> _italic;
  FontIndex _icons = 0;
  FontIndex _emoji = 0;
  std::vector<FontIndex> _fallbacks;
  Pieces _recent;
  Pieces _older;
  std::string _key;
  std::shared_ptr<const void> _identity = std::make_shared<char>();
};

Fonts& TheFonts();

}  // namespace Engine
