#pragma once

#include <cstddef>
#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/Geometry.h"
#include "engine/base/Ref.h"

namespace Engine {

// Texels in memory: red, green, blue and alpha, a byte each, not multiplied by alpha; rows from the top. A plain value
// that any thread may work on.
class Picture {
 public:
  Picture() = default;
  // Transparent white, so that soft edges blend without a dark rim. Negative sizes count as 0.
  Picture(int width, int height);

  // PNG and JPEG. Anything else gives nothing, and so does a broken or huge one.
  static std::optional<Picture> Decode(std::string_view file);
  static std::optional<Picture> Load(const std::string& path);

  std::string ToPng() const;
  std::string ToJpeg(int quality = 85) const;

  int Width() const { return _width; }
  int Height() const { return _height; }
  bool Empty() const { return _bytes.empty(); }
  std::uint8_t* Texel(int x, int y) { return &_bytes[(static_cast<std::size_t>(y) * _width + x) * 4]; }
  const std::uint8_t* Texel(int x, int y) const { return const_cast<Picture*>(this)->Texel(x, y); }
  const std::vector<std::uint8_t>& Bytes() const { return _bytes; }

  Color At(int x, int y) const;
  void Set(int x, int y, const Color& color);

  // Each texel is the mean of what it covers, or lies between its neighbours where the picture grows.
  Picture Resized(int width, int height) const;
  Picture Part(int x, int y, int width, int height) const;  // limited to the picture

  bool operator==(const Picture&) const = default;

 private:
  int _width = 0;
  int _height = 0;
  std::vector<std::uint8_t> _bytes;
};

// A picture that is drawn: downloaded, captured or made by code. Whoever made it owns it; it leaves the graphics memory
// soon after it was freed or last drawn.
class Texture final : public Anchored {
 public:
  explicit Texture(Picture picture) : _content(std::move(picture)) {}

  int Width() const { return _content.Width(); }
  int Height() const { return _content.Height(); }
  Vector2 Size() const { return {static_cast<float>(Width()), static_cast<float>(Height())}; }

  const Picture& Content() const { return _content; }
  // May have another size. The screen shows it from the next frame that is drawn.
  void SetContent(Picture picture) {
    _content = std::move(picture);
    ++_version;
  }
  std::uint32_t Version() const { return _version; }  // grows with each new content

 private:
  Picture _content;
  std::uint32_t _version = 0;
};

}  // namespace Engine
