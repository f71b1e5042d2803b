#pragma once

#include <SDL.h>

#include <array>
#include <cstdint>
#include <limits>
#include <memory>
#include <span>
#include <unordered_map>
#include <vector>

#include "engine/draw/Atlas.h"
#include "engine/draw/Fonts.h"
#include "engine/draw/Layers.h"
#include "engine/draw/Mesh.h"
#include "engine/draw/Picture.h"
#include "engine/draw/Sprite.h"
#include "engine/draw/Window.h"

namespace Engine {

// Owns the window and its renderer, and everything that lies in graphics memory.
class Painter {
 public:
  explicit Painter(const WindowOptions& options);
  ~Painter();
  Painter(const Painter&) = delete;
  Painter& operator=(const Painter&) = delete;

  SDL_Window* TheWindow() const { return _window; }
  Vector2 Size() const;
  void SetDetail(float share) { _detail = share; }
  bool OnScreen() const { return _onScreen; }
  std::string GraphicsProcessor() const;
  int LargestTexture() const { return _largestTexture; }
  const Window::Counts& Counts() const { return _counts; }

  void Begin();
  void End();
  Picture Read() const;
  void Show();

  struct Glyph {
    Painted painted;
    int left = 0;
    int top = 0;
  };
  // `size` in dots an em, up to LargestGlyph; `shift` in quarters of a dot.
  static constexpr float LargestGlyph = 320;
  const Glyph& PaintGlyph(FontIndex font, std::uint32_t glyph, float size, int shift);
  // With its margins.
  const Painted& PaintLayers(const Sprite& sprite, int width, int height, float scale);
  // `shrinking`: how many texels come to lie on one dot.
  Painted PaintTexture(const Texture& texture, float shrinking);
  Painted PaintLevel(const Texture& texture, int level) { return PaintLevel(texture, level, false); }
  // Across a line of that many dots, and half a dot beyond each side.
  const Painted& PaintLineProfile(float width);
  const Painted& White() const { return _white; }

  // In dots: SDL's software renderer crashes on large triangles.
  float LargestPiece() const { return _software ? 256 : std::numeric_limits<float>::infinity(); }
  // The corners of a polygon without dents.
  void Add(SDL_Texture* texture, std::span<const Canvas::Vertex> corners);

  // Room for the corners of one mesh, in dots. One colour or one texel stands for all corners.
  struct Batch {
    std::vector<Vector2> places;
    std::vector<SDL_Color> colors;
    std::vector<Vector2> texels;
    std::vector<int> indexes;
  };
  Batch& NewBatch();
  void DrawBatch(SDL_Texture* texture, std::span<const Vector2> texels, std::span<const int> indexes,
                 const Rectangle& clip);

  void DrawKept(const KeptPicture& picture, float opacity, const std::function<void()>& paint);

 private:
  struct LayersKey {
    const Sprite* sprite;
    int width;
    int height;
    float scale;
    bool operator==(const LayersKey&) const = default;
  };
  struct LayersHash {
    std::size_t operator()(const LayersKey& key) const;
  };
  struct Uploaded {
    Ref<const Texture> owner;
    std::uint32_t version = 0;
    int lastFrame = 0;
    std::vector<SDL_Texture*> levels;  // each half as large as the one before
  };
  struct Kept {
    Ref<const KeptPicture> owner;
    std::uint32_t version = 0;
    int lastFrame = 0;
    Vector2 size;
    SDL_Texture* texture = nullptr;
  };

  Painted PaintLevel(const Texture& texture, int level, bool spreadsColors);
  void AddInHalves(SDL_Texture* texture, std::array<Canvas::Vertex, 3> triangle, const Rectangle& clip);
  void PrepareFrame();
  void Forget();
  void Free(Uploaded& uploaded);
  void Flush();

  SDL_Window* _window = nullptr;
  SDL_Renderer* _renderer = nullptr;
  float _detail = 1;
  SDL_Texture* _frame = nullptr;  // what a smaller frame is drawn into, before it is stretched over the window
  bool _onScreen = false;
  bool _software = false;
  bool _dry;
  int _largestTexture = 0;
  std::unique_ptr<Atlas> _atlas;
  int _lastForgotten = 0;  // the frame
  Painted _white;
  std::unordered_map<std::uint64_t, Glyph> _glyphs;
  std::unordered_map<LayersKey, Painted, LayersHash> _layers;
  std::unordered_map<const Texture*, Uploaded> _textures;
  std::unordered_map<int, Painted> _lineProfiles;
  std::unordered_map<const KeptPicture*, Kept> _kept;
  std::weak_ptr<const void> _fonts;

  SDL_Texture* _texture = nullptr;  // of the corners that wait
  std::vector<SDL_Vertex> _corners;
  std::vector<int> _indexes;
  Batch _batch;
  Window::Counts _counts;
};

}  // namespace Engine
