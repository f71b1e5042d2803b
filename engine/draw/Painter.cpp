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

bool StartVideo(bool onScreen) {
  if (SDL_WasInit(SDL_INIT_VIDEO)) return true;
  if (onScreen && SDL_InitSubSystem(SDL_INIT_VIDEO) == 0) return true;
  SDL_SetHint(SDL_HINT_VIDEODRIVER, "offscreen");
  return SDL_InitSubSystem(SDL_INIT_VIDEO) == 0;
}

}  // namespace

Painter::Painter(const WindowOptions& options) {
  const DriverCall call;
  if (!StartVideo(options.onScreen)) throw std::runtime_error(Format("No video driver: {0}", SDL_GetError()));
  const std::string_view driver = SDL_GetCurrentVideoDriver();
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
    SDL_DestroyWindow(_window);
    throw std::runtime_error(Format("No renderer: {0}", SDL_GetError()));
  }

  SDL_RendererInfo information{};
  SDL_GetRendererInfo(_renderer, &information);
  _software = (information.flags & SDL_RENDERER_SOFTWARE) != 0;
  _largestTexture = information.max_texture_width > 0 ? information.max_texture_width : 16384;
  _atlas = std::make_unique<Atlas>(_renderer);
}

Painter::~Painter() {
  SDL_DestroyRenderer(_renderer);  // with all its textures
  SDL_DestroyWindow(_window);
}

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
  if (_atlas->Overfull() || _fonts.lock() != fonts) Forget();
  _fonts = fonts;
  if (!_white.texture) {
    Picture white(4, 4);
    for (int i = 0; i < 16; ++i) white.Texel(i % 4, i / 4)[3] = 255;
    _white = _atlas->Add(white);
    // Only its middle is looked at, so that no neighbour shines through.
    _white.texels = Rectangle::Between(_white.texels.Center(), _white.texels.Center());
    _white.hasRim = false;
  }
  for (auto entry = _textures.begin(); entry != _textures.end();) {
    Uploaded& uploaded = entry->second;
    const bool used = uploaded.owner && _counts.frames - uploaded.lastFrame <= KeptFrames;
    if (!used) Free(uploaded);
    entry = used ? std::next(entry) : _textures.erase(entry);
  }
  SDL_SetRenderDrawColor(_renderer, 0, 0, 0, 255);
  SDL_RenderClear(_renderer);
}

void Painter::End() {
  Flush();
  ++_counts.frames;
}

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

void Painter::Forget() {
  _atlas->Clear();
  _glyphs.clear();
  _layers.clear();
  _white = {};
}

void Painter::Free(Uploaded& uploaded) {
  Flush();  // corners that wait may need it
  for (SDL_Texture* level : uploaded.levels) SDL_DestroyTexture(level);
  uploaded.levels.clear();
}

const Painter::Glyph& Painter::PaintGlyph(FontIndex font, std::uint32_t glyph, float size, int shift) {
  const auto quarters = static_cast<std::uint64_t>(std::lround(size * 4));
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
    hash = (hash ^ part) * 0x9E3779B97F4A7C15u;
  }
  return hash;
}

const Painted& Painter::PaintLayers(const Sprite& sprite, int width, int height, float scale) {
  const auto [entry, isNew] = _layers.try_emplace({&sprite, width, height, scale});
  if (isNew) entry->second = _atlas->Add(DrawLayers(sprite, width, height, scale));
  return entry->second;
}

Painted Painter::PaintTexture(const Texture& texture, float shrinking) {
  const Picture& content = texture.Content();
  if (content.Empty()) return {};
  Uploaded& uploaded = _textures[&texture];
  if (uploaded.owner.Get() != &texture || uploaded.version != texture.Version()) {
    Free(uploaded);
    uploaded.owner = &texture;
    uploaded.version = texture.Version();
  }
  uploaded.lastFrame = _counts.frames;

  int level = static_cast<int>(std::floor(std::log2(std::max(shrinking, 1.f)) + 0.3f));
  while (std::max(content.Width(), content.Height()) >> level > _largestTexture) ++level;
  while (level > 0 && std::min(content.Width(), content.Height()) >> level == 0) --level;
  const auto index = static_cast<std::size_t>(level);
  if (uploaded.levels.size() <= index) uploaded.levels.resize(index + 1);
  if (!uploaded.levels[index]) {
    Picture picture = content.Resized(content.Width() >> level, content.Height() >> level);
    uploaded.levels[index] = NewTexture(_renderer, picture.Width(), picture.Height());
    if (!uploaded.levels[index]) return {};
    Upload(uploaded.levels[index], 0, 0, std::move(picture));
  }
  return {uploaded.levels[index],
          {0, 0, 1, 1},
          static_cast<float>(content.Width() >> level),
          static_cast<float>(content.Height() >> level)};
}

void Painter::Add(SDL_Texture* texture, std::span<const Canvas::Vertex> corners) {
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
  for (int i = 2; i < static_cast<int>(corners.size()); ++i) {
    _indexes.insert(_indexes.end(), {first, first + i - 1, first + i});
    ++_counts.triangles;
  }
}

void Painter::Flush() {
  if (!_indexes.empty()) {
    const DriverCall call;
    SDL_RenderGeometry(_renderer, _texture, _corners.data(), static_cast<int>(_corners.size()), _indexes.data(),
                       static_cast<int>(_indexes.size()));
    ++_counts.batches;
  }
  _corners.clear();
  _indexes.clear();
}

}  // namespace Engine
