/*
 * Paints the layers of a sprite into one picture, dot by dot on the processor. DrawLayers makes a
 * paper that is larger than the sprite by its margins, works out the box of each layer and hands
 * both to the function for that kind of layer. These all end in Paper::Add, which lays a colour
 * over what is there already, so the order of the layers is the order of painting. At the end the
 * paper is turned back into plain colours. A sprite that is a single icon takes a shorter way
 * without a paper.
 */
#include "engine/draw/Layers.h"

#include <algorithm>
#include <cmath>
#include <numbers>
#include <utility>
#include <vector>

#include "engine/draw/Fonts.h"

namespace Engine {
namespace {

constexpr float LettersHeight = 0.62f;  // of capitals, in a sprite of height 1

// Colours multiplied by alpha, as they add up.
class Paper {
 public:
  Paper(int width, int height)
      : _width(width), _height(height), _texels(static_cast<std::size_t>(width * height), Color::Clear()) {}

  int Width() const { return _width; }
  int Height() const { return _height; }

  // Takes a plain colour, not yet multiplied. White at half coverage on an empty texel is kept as
  // 0.5, 0.5, 0.5, 0.5. Places outside the paper are ignored, so callers need not clip.
  void Add(int x, int y, const Color& color, float coverage) {
    if (x < 0 || y < 0 || x >= _width || y >= _height) return;
    const float alpha = color.a * coverage;
    if (alpha <= 0) return;
    Color& texel = _texels[static_cast<std::size_t>(y * _width + x)];
    const float rest = 1 - alpha;
    texel = {color.r * alpha + texel.r * rest, color.g * alpha + texel.g * rest, color.b * alpha + texel.b * rest,
             alpha + texel.a * rest};
  }

  Picture ToPicture() const {
    Picture picture(_width, _height);
    for (int y = 0; y < _height; ++y) {
      for (int x = 0; x < _width; ++x) {
        const Color& texel = _texels[static_cast<std::size_t>(y * _width + x)];
        // Divides the alpha out again: 0.5 of each colour at alpha 0.5 becomes white at 0.5. Empty
        // texels are left out, as they would divide by 0.
        if (texel.a > 0) picture.Set(x, y, {texel.r / texel.a, texel.g / texel.a, texel.b / texel.a, texel.a});
      }
    }
    return picture;
  }

 private:
  int _width;
  int _height;
  std::vector<Color> _texels;
};

// How far a point lies outside a rectangle with round corners; below 0 inside.
float DistanceTo(const Rectangle& box, float radius, Vector2 point) {
  const Vector2 half = box.Size() / 2;
  const Vector2 fromCenter = point - box.Center();
  // Measured from the rectangle that is smaller by the radius on every side, so that the round
  // corners are circles around its corners. For a box of 10 x 10 with radius 2 the center gives
  // -3, -3 and so -5 in the end; the sharp corner gives 2, 2 and so 2.83 - 2 = 0.83, just outside.
  const Vector2 beyond{std::abs(fromCenter.x) - half.x + radius, std::abs(fromCenter.y) - half.y + radius};
  return Max(beyond, {}).Length() + std::min(std::max(beyond.x, beyond.y), 0.f) - radius;
}

// How much of a side that is out of focus lies at each dot. Two make a box, whose corners are round by themselves.
std::vector<float> BlurredSide(float start, float end, float spread, int dots) {
  std::vector<float> shares;
  for (int i = 0; i < dots; ++i) {
    const float at = static_cast<float>(i) + 0.5f;
    // The share of a bell curve around the dot that falls between start and end: about 1 deep
    // inside a long side, 0.5 at its end, and so 0.25 at the corner of a box, where two sides are
    // multiplied.
    shares.push_back((std::erf((at - start) / spread) - std::erf((at - end) / spread)) / 2);
  }
  return shares;
}

// `distance` is how far a dot lies outside, in spreads.
float BlurredEdge(float distance) {
  constexpr float Reach = 3;  // beyond it nobody sees a difference
  return distance > Reach ? 0 : distance < -Reach ? 1 : std::erfc(distance) / 2;
}

void DrawShape(Paper& paper, const SpriteLayer& layer, const Rectangle& box, float scale) {
  if (box.Empty()) return;
  // No more than half the shorter side, or the corners would overlap.
  const float radius = std::min(layer.radius * scale, std::min(box.width, box.height) / 2);
  const float line = layer.line * scale;
  // The factor √2 belongs to erf: the blur gets a standard deviation of half its length, so 8 dots
  // of blur give 4, and a spread of 5.66.
  const float spread = layer.blur * scale / 2 * std::numbers::sqrt2_v<float>;
  std::vector<float> columns, rows;
  // Multiplying columns by rows is right only for a filled box with sharp corners. It is used
  // where the blur is wider than the radius and hides the rounding; otherwise the distance to the
  // edge decides.
  if (spread > radius && line == 0) {
    columns = BlurredSide(box.x, box.Right(), spread, paper.Width());
    rows = BlurredSide(box.y, box.Bottom(), spread, paper.Height());
  }
  const auto coverageAt = [&](int x, int y) {
    if (!rows.empty()) return columns[static_cast<std::size_t>(x)] * rows[static_cast<std::size_t>(y)];
    float distance = DistanceTo(box, radius, {static_cast<float>(x) + 0.5f, static_cast<float>(y) + 0.5f});
    // Turns the filled shape into a ring that lies inward from its edge. With a line of 4, a
    // distance of -2 stays -2, the middle of the line, while 0 and -4 both become 0, its two
    // edges.
    if (line > 0) distance = std::abs(distance + line / 2) - line / 2;
    // Without blur the edge is one dot wide: a dot whose middle lies right on it is half covered.
    return spread > 0 ? BlurredEdge(distance / spread) : Clamp01(0.5f - distance);
  };
  for (int y = 0; y < paper.Height(); ++y) {
    // Taken at the middle of the row: in a box of ten whole dots 0.05 for the first row and 0.95
    // for the last.
    const float share = (static_cast<float>(y) + 0.5f - box.y) / box.height;
    const Color color = Lerp(layer.color, layer.endColor, share);
    for (int x = 0; x < paper.Width(); ++x) paper.Add(x, y, color, coverageAt(x, y));
  }
}

void DrawPicture(Paper& paper, const Picture& picture, int left, int top, const Color& color) {
  for (int y = 0; y < picture.Height(); ++y) {
    for (int x = 0; x < picture.Width(); ++x) {
      // The colour multiplies the texels, so white glyphs take it on, and pictures with colours of
      // their own are tinted by it.
      if (picture.Texel(x, y)[3] != 0) paper.Add(left + x, top + y, picture.At(x, y) * color, 1);
    }
  }
}

int Rounded(float value) { return static_cast<int>(std::lround(value)); }

// Icons are drawn on a square, of which they leave a rim free.
void DrawIcon(Paper& paper, const SpriteLayer& layer, const Rectangle& box) {
  const std::optional<ShapedGlyph> icon = TheFonts().Icon(layer.text);
  if (!icon) return;
  const float size = std::min(box.width, box.height);
  const Vector2 corner = box.Center() - Vector2{size, size} / 2;
  // Rows count downward but a glyph's top counts upward from the baseline, so it is subtracted
  // below. With size 100, ascent 0.97 and top 90 the glyph begins 7 dots below the corner.
  const float baseline = corner.y + size * TheFonts().Metrics(icon->font).ascent;
  const GlyphPicture glyph = TheFonts().Draw(icon->font, icon->glyph, size);
  DrawPicture(paper, glyph.picture, Rounded(corner.x) + glyph.left, Rounded(baseline) - glyph.top, layer.color);
}

// Nothing lies below it, so it needs no paper.
std::optional<Picture> IconAlone(const SpriteLayer& layer, int width, int height) {
  const std::optional<ShapedGlyph> icon = TheFonts().Icon(layer.text);
  if (!icon) return std::nullopt;
  const auto size = static_cast<float>(std::min(width, height));
  const Vector2 corner = Vector2{static_cast<float>(width) - size, static_cast<float>(height) - size} / 2;
  const GlyphPicture glyph = TheFonts().Draw(icon->font, icon->glyph, size);
  const int left = Rounded(corner.x) + glyph.left;
  const int top = Rounded(corner.y + size * TheFonts().Metrics(icon->font).ascent) - glyph.top;
  const std::uint32_t rgba = layer.color.ToRgba();
  Picture picture(width, height);
  // The bounds clip the glyph to the picture, since texels are written directly here. With left -3
  // and a width of 10, x runs from 3 to 12 at most and lands on 0 to 9.
  for (int y = std::max(0, -top); y < std::min(glyph.picture.Height(), height - top); ++y) {
    for (int x = std::max(0, -left); x < std::min(glyph.picture.Width(), width - left); ++x) {
      const int coverage = glyph.picture.Texel(x, y)[3];
      if (coverage == 0) continue;
      std::uint8_t* const texel = picture.Texel(left + x, top + y);
      for (int channel = 0; channel < 3; ++channel)
        texel[channel] = static_cast<std::uint8_t>(rgba >> (24 - 8 * channel));
      // Adding 127 rounds to the nearest: coverage 128 with alpha 128 gives 16511 / 255 = 64.
      texel[3] = static_cast<std::uint8_t>((coverage * static_cast<int>(rgba & 255) + 127) / 255);
    }
  }
  return picture;
}

void DrawLetters(Paper& paper, const SpriteLayer& layer, const Rectangle& box) {
  Fonts& fonts = TheFonts();
  const FontIndex font = fonts.Text(FontWeight::Bold, false);
  // A copy, because what Shape returns holds only until its next call.
  const std::vector<ShapedGlyph> letters = fonts.Shape(layer.text, font);
  float width = 0;
  for (const ShapedGlyph& letter : letters) width += letter.advance;
  const float capitals = fonts.Metrics(font).capHeight;
  // The smaller of two sizes: the one that gives capitals their height and the one at which the
  // line just fits the width. A box of 100 x 100 allows 62 / 0.73 = 85 dots an em by height, but
  // letters 2 em wide allow 50. The lower limit of the width keeps empty text from dividing by 0.
  const float size = std::min(box.height * LettersHeight / capitals, box.width / std::max(width, 0.01f));

  float x = box.Center().x - width * size / 2;
  const int baseline = Rounded(box.Center().y + capitals * size / 2);
  for (const ShapedGlyph& letter : letters) {
    // Rounded down, so that the shift stays from 0 to below 1 also left of the paper: -0.25
    // becomes -1 and 0.75.
    const float left = std::floor(x);
    const GlyphPicture glyph = fonts.Draw(letter.font, letter.glyph, size, x - left);
    DrawPicture(paper, glyph.picture, static_cast<int>(left) + glyph.left, baseline - glyph.top, layer.color);
    x += letter.advance * size;
  }
}

void DrawEmoji(Paper& paper, const SpriteLayer& layer, const Rectangle& box) {
  const Picture picture = TheFonts().EmojiPicture(layer.text);
  if (picture.Empty()) return;
  const float scale =
      std::min(box.width / static_cast<float>(picture.Width()), box.height / static_cast<float>(picture.Height()));
  // At least one dot, however flat the picture is: 128 x 64 in a box of 32 x 32 becomes 32 x 16.
  const int width = std::max(1, Rounded(static_cast<float>(picture.Width()) * scale));
  const int height = std::max(1, Rounded(static_cast<float>(picture.Height()) * scale));
  const Vector2 center = box.Center();
  DrawPicture(paper, picture.Resized(width, height), Rounded(center.x - static_cast<float>(width) / 2),
              Rounded(center.y - static_cast<float>(height) / 2), layer.color);
}

}  // namespace

Margins MarginsOf(const Sprite& sprite, float scale) {
  const Borders& overhang = sprite.Overhang();
  // Rounded up, so that the overhang fits whole: 3 units at scale 1.5 take 5 dots.
  const auto dots = [scale](float units) { return static_cast<int>(std::ceil(units * scale)); };
  return {dots(overhang.left), dots(overhang.top), dots(overhang.right), dots(overhang.bottom)};
}

Picture DrawLayers(const Sprite& sprite, int width, int height, float scale) {
  const Margins margins = MarginsOf(sprite, scale);
  if (sprite.Layers().size() == 1 && sprite.Overhang().None()) {
    const SpriteLayer& only = sprite.Layers().front();
    if (only.kind == SpriteLayer::Kind::Icon && only.inset.None()) {
      // If the font lacks the icon, the general way below still returns a picture of the right
      // size.
      if (std::optional<Picture> icon = IconAlone(only, width, height)) return std::move(*icon);
    }
  }
  Paper paper(width + margins.left + margins.right, height + margins.top + margins.bottom);
  for (const SpriteLayer& layer : sprite.Layers()) {
    const Borders& inset = layer.inset;
    // The box in dots of the paper: with a margin of 5, an inset of 2 and scale 1.5 it starts at
    // 8.
    const Rectangle box = Rectangle::Between(
        {static_cast<float>(margins.left) + inset.left * scale, static_cast<float>(margins.top) + inset.top * scale},
        {static_cast<float>(margins.left + width) - inset.right * scale,
         static_cast<float>(margins.top + height) - inset.bottom * scale});
    switch (layer.kind) {
      case SpriteLayer::Kind::Shape: DrawShape(paper, layer, box, scale); break;
      case SpriteLayer::Kind::Icon: DrawIcon(paper, layer, box); break;
      case SpriteLayer::Kind::Emoji: DrawEmoji(paper, layer, box); break;
      case SpriteLayer::Kind::Letters: DrawLetters(paper, layer, box); break;
    }
  }
  return paper.ToPicture();
}

}  // namespace Engine
