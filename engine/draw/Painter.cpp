/*
 * Draws through SDL and keeps what it has uploaded from frame to frame. Begin chooses the target,
 * drops what is stale and clears; then small polygons gather in one list for as long as their
 * texture stays the same, while meshes and kept pictures are drawn at once; End sends what still
 * waits. Read comes after End and before Show, which presents the frame. Whatever changes the
 * texture, the clip or the target, or destroys a texture, has to call Flush first, or waiting
 * corners would be drawn with the wrong state.
 */
#include "engine/draw/Painter.h"

#include <algorithm>
#include <cmath>
#include <stdexcept>
#include <utility>

#include "engine/base/Log.h"
#include "engine/base/Text.h"

namespace Engine {
namespace {

constexpr int KeptFrames = 300;  // that an unused texture stays in graphics memory
constexpr int ProfileTexels = 32;
// At 16 steps a dot, widths of 1 and 1.02 both round to 16 and share the profile of whichever came
// first.
constexpr float ProfilesADot = 16;  // widths of lines that are told apart

// Video that is already running is taken as it is. If no screen can be had, the offscreen driver
// is tried, so that drawing works without a display.
bool StartVideo(bool onScreen) {
  if (SDL_WasInit(SDL_INIT_VIDEO)) return true;
  if (onScreen && SDL_InitSubSystem(SDL_INIT_VIDEO) == 0) return true;
  SDL_SetHint(SDL_HINT_VIDEODRIVER, "offscreen");
  return SDL_InitSubSystem(SDL_INIT_VIDEO) == 0;
}

}  // namespace

Painter::Painter(const WindowOptions& options) : _dry(options.dry) {
  const DriverCall call;
  if (!StartVideo(options.onScreen)) throw std::runtime_error(Format("No video driver: {0}", SDL_GetError()));
  const std::string_view driver = SDL_GetCurrentVideoDriver();
  // What was asked for may not be what came: StartVideo can have fallen back to a driver without a
  // screen, and then the window stays hidden and nothing waits for its refresh.
  _onScreen = options.onScreen && driver != "offscreen" && driver != "dummy";

  SDL_SetHint(SDL_HINT_RENDER_DRIVER, options.software ? "software" : "opengl");
  const Uint32 shown =
      _onScreen ? SDL_WINDOW_SHOWN | (options.resizable ? SDL_WINDOW_RESIZABLE : 0) : SDL_WINDOW_HIDDEN;
  _window = SDL_CreateWindow(options.title.c_str(), SDL_WINDOWPOS_CENTERED, SDL_WINDOWPOS_CENTERED, options.width,
                             options.height, shown);
  if (!_window) throw std::runtime_error(Format("No window: {0}", SDL_GetError()));
  if (!options.software) {
    _renderer = SDL_CreateRenderer(_window, -1, SDL_RENDERER_ACCELERATED | (_onScreen ? SDL_RENDERER_PRESENTVSYNC : 0));
  }
  if (!_renderer) _renderer = SDL_CreateRenderer(_window, -1, SDL_RENDERER_SOFTWARE);
  if (!_renderer) {
    // The destructor doesn't run when the constructor throws, so the window has to go here.
    SDL_DestroyWindow(_window);
    throw std::runtime_error(Format("No renderer: {0}", SDL_GetError()));
  }

  SDL_RendererInfo information{};
  SDL_GetRendererInfo(_renderer, &information);
  // Asked of the renderer and not of the options, since the accelerated one may have failed and
  // given way to the software one. LargestPiece and DrawBatch depend on it.
  _software = (information.flags & SDL_RENDERER_SOFTWARE) != 0;
  // A renderer without a limit of its own reports 0.
  _largestTexture = information.max_texture_width > 0 ? information.max_texture_width : 16384;
  _atlas = std::make_unique<Atlas>(_renderer);
}

Painter::~Painter() {
  SDL_DestroyRenderer(_renderer);  // with all its textures
  SDL_DestroyWindow(_window);
}

// The size of the frame in dots, not that of the window: 1000 pixels at a detail of 0.5 make 500
// dots.
Vector2 Painter::Size() const {
  int width = 0;
  int height = 0;
  SDL_GetWindowSizeInPixels(_window, &width, &height);
  return {std::round(static_cast<float>(width) * _detail), std::round(static_cast<float>(height) * _detail)};
}

void Painter::PrepareFrame() {
  const Vector2 size = Size();
  int width = 0;
  int height = 0;
  if (_frame) SDL_QueryTexture(_frame, nullptr, nullptr, &width, &height);
  // At full detail the window is drawn into directly, and _frame stays null, which SDL takes as
  // the window when the target is set below. At any other detail the texture is made anew once its
  // size no longer matches.
  if (_frame && (_detail == 1 || Vector2{static_cast<float>(width), static_cast<float>(height)} != size)) {
    SDL_DestroyTexture(std::exchange(_frame, nullptr));
  }
  if (!_frame && _detail != 1) {
    _frame = SDL_CreateTexture(_renderer, SDL_PIXELFORMAT_RGBA32, SDL_TEXTUREACCESS_TARGET, static_cast<int>(size.x),
                               static_cast<int>(size.y));
  }
  SDL_SetRenderTarget(_renderer, _frame);
}

std::string Painter::GraphicsProcessor() const {
  SDL_RendererInfo information{};
  SDL_GetRendererInfo(_renderer, &information);
  return information.name ? information.name : "";
}

void Painter::Begin() {
  PrepareFrame();
  const std::shared_ptr<const void> fonts = TheFonts().Identity().lock();
  // Done before anything is drawn, because references from PaintGlyph, PaintLayers and
  // PaintLineProfile must hold for the whole frame. Glyphs of other fonts would be found under the
  // same keys, so a change of fonts empties the caches too.
  if (_atlas->Overfull() || _fonts.lock() != fonts) Forget();
  _fonts = fonts;
  if (!_white.texture) {
    Picture white(4, 4);
    // A new picture is white but clear, so its alpha is all that has to be set.
    for (int i = 0; i < 16; ++i) white.Texel(i % 4, i / 4)[3] = 255;
    _white = _atlas->Add(white);
    // Only its middle is looked at, so that no neighbour shines through.
    _white.texels = Rectangle::Between(_white.texels.Center(), _white.texels.Center());
    _white.hasRim = false;
  }
  for (auto entry = _textures.begin(); entry != _textures.end();) {
    Uploaded& uploaded = entry->second;
    // An entry goes when its texture is gone or was last used more than KeptFrames frames ago.
    const bool used = uploaded.owner && _counts.frames - uploaded.lastFrame <= KeptFrames;
    if (!used) Free(uploaded);
    entry = used ? std::next(entry) : _textures.erase(entry);
  }
  std::erase_if(_kept, [this](const auto& entry) {
    const Kept& kept = entry.second;
    const bool used = kept.owner && _counts.frames - kept.lastFrame <= KeptFrames;
    if (!used) SDL_DestroyTexture(kept.texture);
    return !used;
  });
  // DrawKept clears its textures without setting a colour, and so relies on this one.
  SDL_SetRenderDrawColor(_renderer, 0, 0, 0, 255);
  SDL_RenderClear(_renderer);
}

void Painter::End() {
  Flush();
  ++_counts.frames;
}

// Reads the target that is set, which is _frame at a lower detail until Show turns to the window.
// It doesn't flush, so End must have run. On failure the error is logged and the picture is
// returned all the same.
Picture Painter::Read() const {
  const DriverCall call;
  const Vector2 size = Size();
  Picture picture(static_cast<int>(size.x), static_cast<int>(size.y));
  if (picture.Empty()) return picture;
  if (SDL_RenderReadPixels(_renderer, nullptr, SDL_PIXELFORMAT_RGBA32, picture.Texel(0, 0), picture.Width() * 4) != 0) {
    LogError(Format("The frame can't be read: {0}", SDL_GetError()));
  }
  return picture;
}

void Painter::Show() {
  const DriverCall call;
  if (_frame) {
    SDL_SetRenderTarget(_renderer, nullptr);
    SDL_RenderCopy(_renderer, _frame, nullptr, nullptr);
  }
  SDL_RenderPresent(_renderer);
}

// Empties the atlas together with every cache that points into it. Uploaded textures and kept
// pictures have SDL textures of their own and stay.
void Painter::Forget() {
  // Full again so soon: the screen needs that much, and would otherwise be painted anew all the time.
  constexpr int soon = 30;  // frames
  _atlas->Clear(_counts.frames - _lastForgotten < soon);
  _lastForgotten = _counts.frames;
  _glyphs.clear();
  _layers.clear();
  _lineProfiles.clear();
  _white = {};
}

void Painter::Free(Uploaded& uploaded) {
  Flush();  // corners that wait may need it
  for (SDL_Texture* level : uploaded.levels) SDL_DestroyTexture(level);
  uploaded.levels.clear();
}

// The size is rounded to quarters of a dot, so that 12.1 becomes 48 quarters and is drawn at 12.
// The reference outlives later insertions, as the map doesn't move its entries, and ends with
// Forget.
const Painter::Glyph& Painter::PaintGlyph(FontIndex font, std::uint32_t glyph, float size, int shift) {
  const auto quarters = static_cast<std::uint64_t>(std::lround(size * 4));
  // From the top: 32 bits of glyph, 16 of size, 14 of font and 2 of shift. The shift must be 0 to
  // 3, and the font below 16384, or keys would run into each other; LargestGlyph makes 1280
  // quarters, which fits.
  const std::uint64_t key =
      std::uint64_t{glyph} << 32 | quarters << 16 | std::uint64_t{font} << 2 | static_cast<std::uint64_t>(shift);
  const auto [entry, isNew] = _glyphs.try_emplace(key);
  if (isNew) {
    const GlyphPicture drawn =
        TheFonts().Draw(font, glyph, static_cast<float>(quarters) / 4, static_cast<float>(shift) / 4);
    entry->second = {_atlas->Add(drawn.picture), drawn.left, drawn.top};
  }
  return entry->second;
}

std::size_t Painter::LayersHash::operator()(const LayersKey& key) const {
  std::size_t hash = std::hash<const void*>()(key.sprite);
  for (const std::size_t part :
       {static_cast<std::size_t>(key.width), static_cast<std::size_t>(key.height), std::hash<float>()(key.scale)}) {
    // Multiplying after each part makes their order count, so that 10 x 20 and 20 x 10 don't
    // simply cancel out to the same hash.
    hash = (hash ^ part) * 0x9E3779B97F4A7C15u;
  }
  return hash;
}

// Sprites are told apart by their address, not by their content, and an entry lasts until Forget.
const Painted& Painter::PaintLayers(const Sprite& sprite, int width, int height, float scale) {
  const auto [entry, isNew] = _layers.try_emplace({&sprite, width, height, scale});
  if (isNew) entry->second = _atlas->Add(DrawLayers(sprite, width, height, scale));
  return entry->second;
}

const Painted& Painter::PaintLineProfile(float width) {
  const auto [entry, isNew] = _lineProfiles.try_emplace(static_cast<int>(std::lround(width * ProfilesADot)));
  if (isNew) {
    Picture profile(ProfileTexels, 3);
    for (int x = 0; x < ProfileTexels; ++x) {
      // The distance in dots from the nearer edge of a strip of width + 1 dots; it serves as the
      // alpha, which thus rises over the first dot. It is capped at the width, so that thin lines
      // grow fainter: at a width of 0.5 the strip has 1.5 dots, the middle would reach 0.73, and
      // gets 0.5.
      const float fromEdge = (0.5f - std::abs((static_cast<float>(x) + 0.5f) / ProfileTexels - 0.5f)) * (width + 1);
      for (int y = 0; y < profile.Height(); ++y) profile.Set(x, y, Color::White().WithAlpha(std::min(width, fromEdge)));
    }
    entry->second = _atlas->Add(profile);
  }
  return entry->second;
}

Painted Painter::PaintTexture(const Texture& texture, float shrinking) {
  // The added 0.3 turns to the smaller level early, from about 1.62 texels a dot instead of 2, and
  // from about 3.25 instead of 4.
  return PaintLevel(texture, static_cast<int>(std::floor(std::log2(std::max(shrinking, 1.f)) + 0.3f)), true);
}

// Levels are made when first asked for, and from the full picture, not from one another. The
// result has no texture if the picture is empty or the upload has no room.
Painted Painter::PaintLevel(const Texture& texture, int level, bool spreadsColors) {
  const Picture& content = texture.Content();
  if (content.Empty()) return {};
  Uploaded& uploaded = _textures[&texture];
  // The address may by now belong to another texture, which the owner tells; the version tells of
  // new content. In both cases all levels go.
  if (uploaded.owner.Get() != &texture || uploaded.version != texture.Version()) {
    Free(uploaded);
    uploaded.owner = &texture;
    uploaded.version = texture.Version();
  }
  uploaded.lastFrame = _counts.frames;

  while (std::max(content.Width(), content.Height()) >> level > _largestTexture) ++level;
  while (level > 0 && std::min(content.Width(), content.Height()) >> level == 0) --level;
  // The level may differ from the one asked for: a picture of 20000 x 8000 under a limit of 16384
  // moves up to level 1, and none goes so far that a side would shrink to nothing.
  const auto index = static_cast<std::size_t>(level);
  if (uploaded.levels.size() <= index) uploaded.levels.resize(index + 1);
  if (!uploaded.levels[index]) {
    const int width = content.Width() >> level;
    const int height = content.Height() >> level;
    uploaded.levels[index] = NewTexture(_renderer, width, height);
    if (!uploaded.levels[index]) return {};
    if (spreadsColors || level > 0) {
      Upload(uploaded.levels[index], 0, 0, content.Resized(width, height));
    } else {
      const DriverCall call;
      SDL_UpdateTexture(uploaded.levels[index], nullptr, content.Bytes().data(), width * 4);
    }
  }
  return {uploaded.levels[index],
          {0, 0, 1, 1},
          static_cast<float>(content.Width() >> level),
          static_cast<float>(content.Height() >> level)};
}

void Painter::Add(SDL_Texture* texture, std::span<const Canvas::Vertex> corners) {
  // Before _texture changes, as Flush draws the waiting corners with it.
  if (texture != _texture) Flush();
  _texture = texture;
  const int first = static_cast<int>(_corners.size());
  for (const Canvas::Vertex& corner : corners) {
    const std::uint32_t rgba = corner.color.ToRgba();
    _corners.push_back({{corner.place.x, corner.place.y},
                        {static_cast<Uint8>(rgba >> 24), static_cast<Uint8>(rgba >> 16), static_cast<Uint8>(rgba >> 8),
                         static_cast<Uint8>(rgba)},
                        {corner.texel.x, corner.texel.y}});
  }
  // A fan around the first corner: four corners give 0, 1, 2 and 0, 2, 3. Fewer than three give
  // nothing.
  for (int i = 2; i < static_cast<int>(corners.size()); ++i) {
    for (const int index : {first, first + i - 1, first + i}) _indexes.push_back(index);
    ++_counts.triangles;
  }
}

// The same batch each time, emptied but with its memory. What the last caller put in is lost, so
// it must have been drawn.
Painter::Batch& Painter::NewBatch() {
  _batch.places.clear();
  _batch.colors.clear();
  _batch.texels.clear();
  _batch.indexes.clear();
  return _batch;
}

void Painter::DrawBatch(SDL_Texture* texture, std::span<const Vector2> texels, std::span<const int> indexes,
                        const Rectangle& clip) {
  if (indexes.empty() || clip.Empty()) return;
  // What was added earlier must come to lie beneath, and outside this clip.
  Flush();
  const DriverCall call;
  const SDL_Rect dots{static_cast<int>(clip.x), static_cast<int>(clip.y), static_cast<int>(clip.width),
                      static_cast<int>(clip.height)};
  SDL_RenderSetClipRect(_renderer, &dots);
  if (_software) {
    const auto corner = [&](int index) -> Canvas::Vertex {
      const auto own = static_cast<std::size_t>(index);
      // The remainder leads every corner to the only element if there is one, and changes nothing
      // if each corner has its own.
      const SDL_Color color = _batch.colors[own % _batch.colors.size()];
      return {_batch.places[own], Color::FromBytes(color.r, color.g, color.b, color.a), texels[own % texels.size()]};
    };
    for (; indexes.size() >= 3; indexes = indexes.subspan(3)) {
      AddInHalves(texture, {corner(indexes[0]), corner(indexes[1]), corner(indexes[2])}, clip);
    }
    // While the clip is still set; these corners would otherwise be drawn without it.
    Flush();
  } else {
    // With a stride of 0 SDL reads the same element for all corners.
    const auto stride = [](const auto& all) { return all.size() == 1 ? 0 : static_cast<int>(sizeof(all[0])); };
    if (!_dry) {
      SDL_RenderGeometryRaw(_renderer, texture, &_batch.places[0].x, sizeof(Vector2), _batch.colors.data(),
                            stride(_batch.colors), &texels[0].x, stride(texels), static_cast<int>(_batch.places.size()),
                            indexes.data(), static_cast<int>(indexes.size()), sizeof(int));
    }
    // Counted in a dry run too. In software, Add and Flush do the counting.
    ++_counts.batches;
    _counts.triangles += static_cast<int>(indexes.size() / 3);
  }
  SDL_RenderSetClipRect(_renderer, nullptr);
}

// Halves the triangle across its longest side until the pieces are small enough, and drops those
// that lie off the clip. A right triangle with legs of 512 dots ends as four pieces of 256 x 256.
void Painter::AddInHalves(SDL_Texture* texture, std::array<Canvas::Vertex, 3> triangle, const Rectangle& clip) {
  auto& [a, b, c] = triangle;
  const Rectangle bounds = Rectangle::Between(Min(Min(a.place, b.place), c.place), Max(Max(a.place, b.place), c.place));
  if (!bounds.Overlaps(clip)) return;
  if (std::max(bounds.width, bounds.height) <= LargestPiece()) return Add(texture, triangle);
  // After these two swaps the longest side runs from a to b.
  if (Distance(b.place, c.place) > Distance(a.place, b.place)) std::swap(a, c);
  if (Distance(a.place, c.place) > Distance(a.place, b.place)) std::swap(b, c);
  // Halfway in place, colour and texel alike, so that the pieces together look like the whole.
  const Canvas::Vertex middle{(a.place + b.place) / 2, Lerp(a.color, b.color, 0.5f), (a.texel + b.texel) / 2};
  AddInHalves(texture, {a, middle, c}, clip);
  AddInHalves(texture, {middle, b, c}, clip);
}

void Painter::DrawKept(const KeptPicture& picture, float opacity, const std::function<void()>& paint) {
  // What waits belongs to the present target, and beneath the picture.
  Flush();
  const DriverCall call;
  const Vector2 size = Size();
  Kept& kept = _kept[&picture];
  const bool fits = kept.texture && kept.size == size;
  if (!fits) {
    if (kept.texture) SDL_DestroyTexture(kept.texture);
    kept.texture = SDL_CreateTexture(_renderer, SDL_PIXELFORMAT_RGBA32, SDL_TEXTUREACCESS_TARGET,
                                     static_cast<int>(size.x), static_cast<int>(size.y));
    // Without a texture the picture is painted straight into the present target, and the next call
    // tries again.
    if (!kept.texture) return paint();
  }
  if (!fits || kept.owner.Get() != &picture || kept.version != picture.Version()) {
    // The version is noted before painting, so a picture that is outdated meanwhile is painted
    // again next time. A new picture at an old address is known by the owner.
    kept = {.owner = &picture, .version = picture.Version(), .size = size, .texture = kept.texture};
    // Not simply the window: it may be _frame, or another kept picture whose painting has led
    // here.
    SDL_Texture* const outer = SDL_GetRenderTarget(_renderer);
    SDL_SetRenderTarget(_renderer, kept.texture);
    SDL_RenderClear(_renderer);
    paint();
    Flush();
    SDL_SetRenderTarget(_renderer, outer);
  }
  kept.lastFrame = _counts.frames;
  // At full opacity the copy replaces what is beneath it and needs no blending.
  SDL_SetTextureBlendMode(kept.texture, opacity < 1 ? SDL_BLENDMODE_BLEND : SDL_BLENDMODE_NONE);
  SDL_SetTextureAlphaMod(kept.texture, static_cast<Uint8>(std::lround(opacity * 255)));
  if (!_dry) SDL_RenderCopy(_renderer, kept.texture, nullptr, nullptr);
}

void Painter::Flush() {
  if (!_indexes.empty()) {
    const DriverCall call;
    if (!_dry) {
      SDL_RenderGeometry(_renderer, _texture, _corners.data(), static_cast<int>(_corners.size()), _indexes.data(),
                         static_cast<int>(_indexes.size()));
    }
    ++_counts.batches;
  }
  // Corners are cleared even without indexes, since Add takes polygons of fewer than three corners
  // and makes no triangle of them.
  _corners.clear();
  _indexes.clear();
}

}  // namespace Engine
