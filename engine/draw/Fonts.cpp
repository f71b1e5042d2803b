/*
 * Turns text into positioned glyphs with HarfBuzz and glyphs into pictures with FreeType, for the
 * fonts that the look's files name. A font is an index into one list of files, and its file is
 * opened when first needed. Shape cuts a piece of text into runs by which font has the characters,
 * shapes each run and caches the result. Positions are in ems, so one result serves text of any
 * size; Draw then makes a glyph's picture at a given size. The faces share one FreeType library
 * and one HarfBuzz buffer, so calls must not overlap.
 */
#include "engine/draw/Fonts.h"

#include <ft2build.h>
#include FT_FREETYPE_H
#include FT_OUTLINE_H
#include FT_TRUETYPE_TABLES_H
#include <hb-ot.h>
#include <hb.h>
#include <unicode/uchar.h>
#include <unicode/utf8.h>

#include <algorithm>
#include <array>
#include <cmath>

#include "engine/base/Log.h"
#include "engine/draw/DataFiles.h"
#include "engine/scene/Game.h"

namespace Engine {
namespace {

// The limit for one generation of the cache: with the older one, up to twice as many are held.
constexpr std::size_t KeptPieces = 4096;  // a few screens full of words
constexpr char32_t EmojiVariation = 0xFE0F;
constexpr char32_t Joiner = 0x200D;

template <class T, void (*Free)(T*)>
struct Freed {
  void operator()(T* object) const { Free(object); }
};
using HbFont = std::unique_ptr<hb_font_t, Freed<hb_font_t, hb_font_destroy>>;
using HbBuffer = std::unique_ptr<hb_buffer_t, Freed<hb_buffer_t, hb_buffer_destroy>>;

// What can't stand alone and takes the font of what it follows.
bool BelongsToPrevious(char32_t character) {
  return character == Joiner || character == EmojiVariation || u_hasBinaryProperty(character, UCHAR_EMOJI_MODIFIER) ||
         (U_GET_GC_MASK(character) & U_GC_M_MASK) != 0;
}

// Screens mix colours too darkly at the edges of light letters, which makes them look thin.
std::uint8_t Strengthened(unsigned char coverage) {
  // Worked out once, on the first call. The exponent below 1 lifts the middle and leaves the ends
  // alone: 0 stays 0, 128 becomes 147, 255 stays 255.
  static const auto table = [] {
    std::array<std::uint8_t, 256> values{};
    for (std::size_t i = 0; i < values.size(); ++i) {
      values[i] = static_cast<std::uint8_t>(std::lround(255 * std::pow(static_cast<float>(i) / 255, 0.8f)));
    }
    return values;
  }();
  return table[coverage];
}

Picture CoverageOf(const FT_Bitmap& bitmap) {
  Picture picture(static_cast<int>(bitmap.width), static_cast<int>(bitmap.rows));
  for (int y = 0; y < picture.Height(); ++y) {
    // Rows are `pitch` bytes apart, which can be more than the width because of padding.
    const unsigned char* row = bitmap.buffer + static_cast<std::ptrdiff_t>(y) * bitmap.pitch;
    for (int x = 0; x < picture.Width(); ++x) picture.Texel(x, y)[3] = Strengthened(row[x]);
  }
  return picture;
}

// The emoji font stores blue first and every colour already multiplied by alpha.
Picture ColorsOf(const FT_Bitmap& bitmap) {
  Picture picture(static_cast<int>(bitmap.width), static_cast<int>(bitmap.rows));
  for (int y = 0; y < picture.Height(); ++y) {
    const unsigned char* from = bitmap.buffer + static_cast<std::ptrdiff_t>(y) * bitmap.pitch;
    for (int x = 0; x < picture.Width(); ++x, from += 4) {
      std::uint8_t* to = picture.Texel(x, y);
      const int alpha = from[3];
      // Nothing to divide by: a clear texel stays as the new picture has it.
      if (alpha == 0) continue;
      for (int channel = 0; channel < 3; ++channel) {
        // Divides alpha out again, rounding to nearest, and turns the order to red first. A stored
        // 64 at alpha 128 gives (64 * 255 + 64) / 128 = 128. The limit catches colours stored
        // brighter than their alpha.
        to[channel] = static_cast<std::uint8_t>(std::min(255, (from[2 - channel] * 255 + alpha / 2) / alpha));
      }
      to[3] = from[3];
    }
  }
  return picture;
}

// Fonts of coloured bitmaps have one size for all.
GlyphPicture BitmapOf(FT_Face face, std::uint32_t glyph) {
  // Selecting the first fixed size fails for fonts that have none, so a font of pure outlines
  // gives an empty result here.
  if (!face || FT_Select_Size(face, 0) != 0 || FT_Load_Glyph(face, glyph, FT_LOAD_COLOR) != 0) return {};
  const FT_GlyphSlot slot = face->glyph;
  if (slot->bitmap.pixel_mode != FT_PIXEL_MODE_BGRA) return {};
  return {ColorsOf(slot->bitmap), slot->bitmap_left, slot->bitmap_top};
}

// Finds the smallest box around all texels that aren't fully clear. `right` and `bottom` lie one
// past the last such texel: with columns 3 to 7 in use, left is 3, right is 8 and the width 5.
Picture WithoutEmptyEdges(const Picture& picture) {
  int left = picture.Width(), top = picture.Height(), right = 0, bottom = 0;
  for (int y = 0; y < picture.Height(); ++y) {
    for (int x = 0; x < picture.Width(); ++x) {
      if (picture.Texel(x, y)[3] == 0) continue;
      left = std::min(left, x);
      right = std::max(right, x + 1);
      top = std::min(top, y);
      bottom = y + 1;
    }
  }
  return picture.Part(left, top, right - left, bottom - top);
}

}  // namespace

struct Fonts::Library {
  FT_Library freeType = nullptr;
  HbBuffer buffer{hb_buffer_create()};

  Library() {
    if (FT_Init_FreeType(&freeType) != 0) LogError("The font library doesn't start");
  }
  ~Library() { FT_Done_FreeType(freeType); }
};

// The same file opened twice: by FreeType for drawing and by HarfBuzz for shaping. Glyph numbers
// from one are valid in the other because both read the same font. `face` is null when the file
// couldn't be read, while `font` is set either way.
struct Fonts::Face {
  FT_Face face = nullptr;
  HbFont font;
  float unitsPerEm = 1000;
  FontMetrics metrics;

  // A file that can't be read gives a font without glyphs.
  Face(FT_Library library, const Path& path) {
    if (FT_New_Face(library, path.c_str(), 0, &face) != 0) {
      LogError("Unreadable font " + path.string());
      face = nullptr;
      font = HbFont(hb_font_create(hb_face_get_empty()));
      return;
    }
    hb_blob_t* blob = hb_blob_create_from_file(path.c_str());
    hb_face_t* shaped = hb_face_create(blob, 0);
    font = HbFont(hb_font_create(shaped));
    // The font holds its own reference to the face, and the face to the blob, so only ours are
    // given up here.
    hb_face_destroy(shaped);
    hb_blob_destroy(blob);

    // HarfBuzz gives positions in these units unless told otherwise, and ShapeRun divides by them;
    // hence at least 1.
    unitsPerEm = static_cast<float>(std::max(1u, hb_face_get_upem(hb_font_get_face(font.get()))));
    if (FT_IS_SCALABLE(face)) {
      metrics.ascent = static_cast<float>(face->ascender) / unitsPerEm;
      // FreeType counts the descender as negative below the baseline, the metrics as positive:
      // -250 of 1000 units becomes 0.25.
      metrics.descent = static_cast<float>(-face->descender) / unitsPerEm;
    }
    const auto* os2 = static_cast<const TT_OS2*>(FT_Get_Sfnt_Table(face, FT_SFNT_OS2));
    // Without this table, or without a cap height in it, the defaults of FontMetrics stay.
    if (os2 && os2->sCapHeight > 0) {
      metrics.capHeight = static_cast<float>(os2->sCapHeight) / unitsPerEm;
      metrics.xHeight = static_cast<float>(os2->sxHeight) / unitsPerEm;
    }
  }
  ~Face() {
    if (face) FT_Done_Face(face);
  }

  bool Has(char32_t character) const {
    hb_codepoint_t glyph = 0;
    return hb_font_get_nominal_glyph(font.get(), character, &glyph) != 0;
  }
};

// Only notes down paths. The order of the <font> elements matters: Text uses the weight as an
// index into them. Upright and italic lists grow together, so the same index means the same weight
// in both.
Fonts::Fonts() : _library(std::make_unique<Library>()) {
  EachDataElement("look", [this](const DataElement& element) {
    const Path file = FontFolder / element.Text("file");
    if (element.Name() == "font") {
      _upright.push_back(AddFile(file));
      _italic.push_back(AddFile(FontFolder / element.Text("italic")));
    } else if (element.Name() == "icons") {
      _icons = AddFile(file);
    } else if (element.Name() == "emoji") {
      _emoji = AddFile(file);
    } else if (element.Name() == "fallback" && std::filesystem::exists(file)) {
      _fallbacks.push_back(AddFile(file));
    }
  });
  if (_upright.empty()) {
    LogError("No fonts are named in assets/look");
    // A folder can't be opened as a font, so this one has no glyphs, but it keeps the lists from
    // being empty, which Text relies on when it subtracts 1 from their size.
    _upright = _italic = {AddFile(FontFolder)};
  }
}

// The faces go before the library: FT_Done_FreeType frees those still open, and closing them
// afterwards would free them twice.
Fonts::~Fonts() { _files.clear(); }

// The index is the position in `_files`, where entries are only added until the end, so indexes
// stay valid.
FontIndex Fonts::AddFile(Path path) {
  _files.push_back({std::move(path), nullptr});
  return static_cast<FontIndex>(_files.size() - 1);
}

// Opened when it is first needed: most runs never show a bold italic.
Fonts::Face& Fonts::Open(FontIndex font) const {
  File& file = _files[font];
  if (!file.face) file.face = std::make_unique<Face>(_library->freeType, file.path);
  return *file.face;
}

FontIndex Fonts::Text(FontWeight weight, bool italic) {
  const std::vector<FontIndex>& fonts = italic ? _italic : _upright;
  // A weight beyond the last font gets the last one: with three fonts, weight 5 gives index 2.
  return fonts[std::min(static_cast<std::size_t>(weight), fonts.size() - 1)];
}

const FontMetrics& Fonts::Metrics(FontIndex font) const { return Open(font).metrics; }

bool Fonts::AddFallback(const Path& file) {
  const auto isThis = [&](FontIndex font) { return _files[font].path == file; };
  if (std::any_of(_fallbacks.begin(), _fallbacks.end(), isThis)) return true;  // each start asks for the same ones
  const FontIndex font = AddFile(file);
  if (!Open(font).face) return false;
  _fallbacks.push_back(font);
  // Pieces shaped earlier may hold missing glyphs that the new font has, so they must be shaped
  // anew. This also ends the life of references that Shape returned.
  _recent.clear();
  _older.clear();
  return true;
}

// The font itself comes first, then the emoji, then the fallbacks in the order they were added.
// When none has the character, the font asked for is kept and shows its own sign for a missing
// glyph.
FontIndex Fonts::FontFor(char32_t character, FontIndex font) const {
  if (Open(font).Has(character)) return font;
  if (Open(_emoji).Has(character)) return _emoji;
  for (const FontIndex fallback : _fallbacks) {
    if (Open(fallback).Has(character)) return fallback;
  }
  return font;
}

const std::vector<ShapedGlyph>& Fonts::Shape(std::string_view piece, FontIndex font) {
  _key.assign(piece);
  // The font takes one byte at the end of the key, so indexes must stay below 256 to be told
  // apart.
  _key.push_back(static_cast<char>(font));
  if (const auto found = _recent.find(_key); found != _recent.end()) return found->second;

  // What nobody asked for while the recent ones filled up is forgotten.
  if (_recent.size() >= KeptPieces) {
    // The full generation becomes the older one, and what was older until now is dropped. A piece
    // found there later is copied back into the recent ones, so what is in use survives.
    _older = std::move(_recent);
    _recent.clear();
  }
  std::vector<ShapedGlyph>& glyphs = _recent[_key];
  if (const auto found = _older.find(_key); found != _older.end()) return glyphs = found->second;

  const auto length = static_cast<std::int32_t>(piece.size());
  std::size_t runStart = 0;
  FontIndex runFont = font;
  // Cuts a run wherever the wanted font changes. With an emoji of four bytes between "a" and "b",
  // the runs are bytes 0 to 1, 1 to 5 and 5 to 6. Malformed bytes and marks stay in the current
  // run, since a mark shaped apart from its letter couldn't be placed on it.
  for (std::int32_t next = 0; next < length;) {
    const auto start = static_cast<std::size_t>(next);
    UChar32 character = 0;
    U8_NEXT(piece.data(), next, length, character);
    if (character < 0 || (start > 0 && BelongsToPrevious(static_cast<char32_t>(character)))) continue;

    std::int32_t after = next;
    UChar32 following = 0;
    // Looks one character ahead without moving `next`. A variation sign there asks for the
    // coloured form, even where the text font has a plain one.
    if (next < length) U8_NEXT(piece.data(), after, length, following);
    const bool asEmoji =
        following == static_cast<UChar32>(EmojiVariation) && Open(_emoji).Has(static_cast<char32_t>(character));
    const FontIndex wanted = asEmoji ? _emoji : FontFor(static_cast<char32_t>(character), font);
    if (wanted == runFont) continue;
    ShapeRun(piece, runStart, start, runFont, glyphs);
    runStart = start;
    runFont = wanted;
  }
  ShapeRun(piece, runStart, piece.size(), runFont, glyphs);
  return glyphs;
}

void Fonts::ShapeRun(std::string_view piece, std::size_t start, std::size_t end, FontIndex font,
                     std::vector<ShapedGlyph>& glyphs) const {
  // Happens when the first character already wants another font, and for empty text.
  if (start == end) return;
  const Face& face = Open(font);
  hb_buffer_t* buffer = _library->buffer.get();
  hb_buffer_clear_contents(buffer);
  // HarfBuzz gets the whole piece, not just the run, so that it sees the neighbours when it joins
  // letters, and so that clusters are byte offsets into the piece.
  hb_buffer_add_utf8(buffer, piece.data(), static_cast<int>(piece.size()), static_cast<unsigned>(start),
                     static_cast<int>(end - start));
  hb_buffer_guess_segment_properties(buffer);
  constexpr hb_feature_t features[] = {
      {HB_TAG('t', 'n', 'u', 'm'), 1, HB_FEATURE_GLOBAL_START, HB_FEATURE_GLOBAL_END}};  // columns of numbers line up
  hb_shape(face.font.get(), buffer, features, std::size(features));

  unsigned count = 0;
  const hb_glyph_info_t* infos = hb_buffer_get_glyph_infos(buffer, &count);
  const hb_glyph_position_t* places = hb_buffer_get_glyph_positions(buffer, &count);
  for (unsigned i = 0; i < count; ++i) {
    const auto ems = [&face](hb_position_t units) { return static_cast<float>(units) / face.unitsPerEm; };
    glyphs.push_back({font, infos[i].codepoint, infos[i].cluster, ems(places[i].x_advance), ems(places[i].x_offset),
                      ems(places[i].y_offset)});
  }
}

// For text that the font must merge into one glyph, such as an icon's name or a joined emoji.
// Several glyphs mean that it has no such ligature, and glyph 0 is the sign for a missing
// character. Neither the cache nor other fonts are consulted.
std::optional<ShapedGlyph> Fonts::SingleGlyph(std::string_view text, FontIndex font) const {
  std::vector<ShapedGlyph> glyphs;
  ShapeRun(text, 0, text.size(), font, glyphs);
  if (glyphs.size() != 1 || glyphs.front().glyph == 0) return std::nullopt;
  return glyphs.front();
}

std::optional<ShapedGlyph> Fonts::Icon(std::string_view name) { return SingleGlyph(name, _icons); }

Picture Fonts::EmojiPicture(std::string_view text) {
  const std::optional<ShapedGlyph> emoji = SingleGlyph(text, _emoji);
  return emoji ? WithoutEmptyEdges(BitmapOf(Open(_emoji).face, emoji->glyph).picture) : Picture();
}

GlyphPicture Fonts::Draw(FontIndex font, std::uint32_t glyph, float size, float shift) {
  FT_Face face = Open(font).face;
  // Written this way round, the test also turns away NaN.
  if (!face || !(size > 0)) return {};

  if (!FT_IS_SCALABLE(face)) {
    const GlyphPicture whole = BitmapOf(face, glyph);
    if (whole.picture.Empty()) return {};
    // BitmapOf has just selected the fixed size, so these metrics belong to it. Size 32 from
    // bitmaps of 128 gives 0.25, and the offsets shrink along with the picture.
    const float scale = size / static_cast<float>(face->size->metrics.y_ppem);
    const auto scaled = [scale](int length) {
      return static_cast<int>(std::lround(static_cast<float>(length) * scale));
    };
    const Picture picture =
        whole.picture.Resized(std::max(1, scaled(whole.picture.Width())), std::max(1, scaled(whole.picture.Height())));
    return {picture, scaled(whole.left), scaled(whole.top)};
  }

  // Hinted downward only: the feet of the letters are sharp and their widths stay true.
  const FT_Int32 hinting = font == _icons ? FT_LOAD_NO_HINTING : FT_LOAD_TARGET_LIGHT;
  // FreeType counts in 64ths of a point, and at 72 dots per inch a point is one dot: size 12.5 is
  // passed as 800.
  if (FT_Set_Char_Size(face, 0, static_cast<FT_F26Dot6>(std::lround(size * 64)), 72, 72) != 0 ||
      FT_Load_Glyph(face, glyph, FT_LOAD_NO_BITMAP | hinting) != 0) {
    return {};
  }
  const FT_GlyphSlot slot = face->glyph;
  if (slot->format != FT_GLYPH_FORMAT_OUTLINE) return {};
  // Moves the outline by a part of a dot before it is rendered, so that letters can stand between
  // whole dots: a shift of 0.25 is 16 of 64. Bitmap fonts ignore `shift`.
  FT_Outline_Translate(&slot->outline, std::lround(shift * 64), 0);
  if (FT_Render_Glyph(slot, FT_RENDER_MODE_NORMAL) != 0 || slot->bitmap.pixel_mode != FT_PIXEL_MODE_GRAY) return {};
  return {CoverageOf(slot->bitmap), slot->bitmap_left, slot->bitmap_top};
}

Fonts& TheFonts() { return Single<Fonts>(); }

}  // namespace Engine
