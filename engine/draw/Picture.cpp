/*
 * Reads, writes, resizes and cuts pictures of four bytes a texel, in the order red, green, blue,
 * alpha, with rows that follow each other without gaps. Decode walks through the structure of a
 * file before SDL_image gets to see it, then brings the result into this layout. Encoding goes the
 * other way, through a stream that writes into a string. Resizing weighs colours by their alpha;
 * exact halving has a quicker way of its own in whole numbers.
 */
#include "engine/draw/Picture.h"

#include <SDL.h>
#include <SDL_image.h>

#include <algorithm>
#include <cstring>
#include <memory>

#include "engine/base/Files.h"
#include "engine/base/Log.h"
#include "engine/base/Text.h"

namespace Engine {
namespace {

// A picture of 8192 x 8192 takes 256 MiB at four bytes a texel.
constexpr std::size_t LargestSide = 8192;
constexpr int MostCompressedChunks = 8;

struct SurfaceFreed {
  void operator()(SDL_Surface* surface) const { SDL_FreeSurface(surface); }
};
using Surface = std::unique_ptr<SDL_Surface, SurfaceFreed>;

// SDL remembers its last error for each thread, and forgets it at the end of its own threads only.
struct ErrorOfThread {
  ~ErrorOfThread() { SDL_TLSCleanup(); }
};

// The highest byte first.
std::size_t NumberIn(std::string_view bytes) {
  std::size_t number = 0;
  // Through unsigned char, as a negative char would fill the higher bits with ones. The bytes 01
  // 90 give 400.
  for (const char byte : bytes) number = number << 8 | static_cast<unsigned char>(byte);
  return number;
}

// Width and height stand side by side in both formats. The library would take the memory for whatever they say.
bool AreSoundSides(std::string_view bytes) {
  // Eight bytes from a PNG are two numbers of four, four from a JPEG two of two. Which side comes
  // first doesn't matter, as both have the same limit.
  const std::size_t half = bytes.size() / 2;
  return NumberIn(bytes.substr(0, half)) <= LargestSide && NumberIn(bytes.substr(half)) <= LargestSide;
}

// The library would read for ever behind the end of one that lacks its last chunk, and unpack up to 8 MB of each that
// is compressed.
bool IsWholePng(std::string_view file) {
  // The length is given because the text holds zeros, at which it would otherwise end.
  constexpr std::string_view start("\x89PNG\r\n\x1A\n\0\0\0\x0DIHDR", 16);
  if (!file.starts_with(start) || !AreSoundSides(file.substr(start.size(), 8))) return false;
  // Only the signature goes, so that the walk begins with the header's own chunk, of 12 + 13 = 25
  // bytes.
  file.remove_prefix(8);
  for (int compressed = 0; file.size() >= 12 && compressed <= MostCompressedChunks;) {
    const std::size_t size = 12 + NumberIn(file.substr(0, 4));  // with its length, its name and its check sum
    // A chunk that reaches beyond the end means a file cut short. As each takes at least 12 bytes,
    // the walk ends.
    if (size > file.size()) return false;
    const std::string_view name = file.substr(4, 4);
    if (name == "IEND") return true;
    compressed += name == "zTXt" || name == "iTXt" || name == "iCCP";
    file.remove_prefix(size);
  }
  return false;
}

// The frame's header, marked C0 to CF, comes after segments of any length.
bool IsSoundJpeg(std::string_view file) {
  // Goes from segment to segment until it finds the frame's header, and accepts the file by the
  // sides in it. Without such a header before the picture data, the file is refused.
  if (!file.starts_with("\xFF\xD8")) return false;
  for (std::size_t place = 2;;) {
    // A mark may follow any number of FF bytes. Nothing found gives npos, which the next line
    // catches.
    place = file.find_first_not_of('\xFF', file.find('\xFF', place));
    // The mark, two bytes of length, one of precision and two for each side make 8.
    if (place == file.npos || file.size() - place < 8) return false;
    const auto mark = static_cast<unsigned char>(file[place]);
    if (mark < 0xC0 || (mark >= 0xD0 && mark <= 0xDA)) return false;  // those without a length, and the picture itself
    const bool isFrame = mark < 0xD0 && mark != 0xC4 && mark != 0xC8 && mark != 0xCC;
    if (isFrame) return AreSoundSides(file.substr(place + 4, 4));
    // The length counts its own two bytes but not the mark: a mark at 3 with a length of 16 leads
    // on to 20. Even a length of 0 moves ahead.
    place += 1 + NumberIn(file.substr(place + 1, 2));
  }
}

// The surface borrows the picture's bytes, so the picture has to outlive it and must not be
// changed through it.
Surface SurfaceOf(const Picture& picture) {
  return Surface(SDL_CreateRGBSurfaceWithFormatFrom(const_cast<std::uint8_t*>(picture.Bytes().data()), picture.Width(),
                                                    picture.Height(), 32, picture.Width() * 4, SDL_PIXELFORMAT_RGBA32));
}

// Every JPEG comes with three bytes a texel. SDL takes longer to add the fourth than to decode it.
Picture Opaque(const SDL_Surface& surface) {
  Picture picture(surface.w, surface.h);
  for (int y = 0; y < picture.Height(); ++y) {
    // Rows of a surface may be padded, so each one is found by the pitch and not by the width.
    const auto* from =
        static_cast<const std::uint8_t*>(surface.pixels) + static_cast<std::ptrdiff_t>(y) * surface.pitch;
    std::uint8_t* to = picture.Texel(0, y);
    for (int x = 0; x < surface.w; ++x, from += 3, to += 4) {
      std::memcpy(to, from, 3);
      to[3] = 255;
    }
  }
  return picture;
}

// A stream in memory that grows as it is written.
struct Written {
  std::string bytes;
  std::size_t place = 0;

  static Written& Of(SDL_RWops* stream) { return *static_cast<Written*>(stream->hidden.unknown.data1); }

  static Sint64 Size(SDL_RWops* stream) { return std::ssize(Of(stream).bytes); }
  static Sint64 Seek(SDL_RWops* stream, Sint64 offset, int from) {
    auto& [bytes, place] = Of(stream);
    const Sint64 start = from == RW_SEEK_SET ? 0 : from == RW_SEEK_CUR ? static_cast<Sint64>(place) : std::ssize(bytes);
    // Kept within what is written, so that no gap can arise before the next write.
    place = static_cast<std::size_t>(std::clamp<Sint64>(start + offset, 0, std::ssize(bytes)));
    return static_cast<Sint64>(place);
  }
  static std::size_t Write(SDL_RWops* stream, const void* data, std::size_t size, std::size_t count) {
    auto& [bytes, place] = Of(stream);
    // Overwrites from the place on and grows just as far as needed: 8 bytes written at 4 into 10
    // make 12.
    bytes.resize(std::max(bytes.size(), place + size * count));
    std::memcpy(bytes.data() + place, data, size * count);
    place += size * count;
    return count;
  }
};

// Gives an empty string for an empty picture and on failure, which is logged. `save` returns 0 on
// success, as SDL does, and must leave the stream open, since that lives on the stack here.
template <class Save>
std::string Encode(const Picture& picture, Save save) {
  if (picture.Empty()) return {};
  Written written;
  SDL_RWops stream{};
  stream.size = Written::Size;
  stream.seek = Written::Seek;
  stream.write = Written::Write;
  stream.hidden.unknown.data1 = &written;
  if (save(SurfaceOf(picture).get(), &stream) != 0) {
    LogError(Format("A picture can't be written: {0}", SDL_GetError()));
    return {};
  }
  return written.bytes;
}

struct Share {
  int texel;
  float weight;
};

// What each of `to` texels in a row takes from the `from` ones that were there.
std::vector<std::vector<Share>> SharesOf(int from, int to) {
  std::vector<std::vector<Share>> shares(static_cast<std::size_t>(to));
  const float step = static_cast<float>(from) / static_cast<float>(to);
  for (int i = 0; i < to; ++i) {
    std::vector<Share>& own = shares[static_cast<std::size_t>(i)];
    if (step < 1) {
      // Enlarging blends the two nearest texels, measured from centre to centre. From 2 to 4,
      // texel 1 lies at 0.25 and takes 0.75 of the first and 0.25 of the second; at the borders
      // the place is held inside.
      const float place = std::clamp((static_cast<float>(i) + 0.5f) * step - 0.5f, 0.f, static_cast<float>(from - 1));
      const int before = static_cast<int>(place);
      const float beyond = place - static_cast<float>(before);
      own = {{before, 1 - beyond}, {std::min(before + 1, from - 1), beyond}};
      continue;
    }
    // Shrinking takes each texel by the part of it that is covered. From 3 to 2 the first one
    // spans 0 to 1.5, and takes 2/3 of texel 0 and 1/3 of texel 1.
    const float start = static_cast<float>(i) * step;
    const float end = start + step;
    for (int texel = static_cast<int>(start); texel < from && static_cast<float>(texel) < end; ++texel) {
      const float covered = std::min(end, static_cast<float>(texel + 1)) - std::max(start, static_cast<float>(texel));
      if (covered > 0) own.push_back({texel, covered / step});
    }
  }
  return shares;
}

}  // namespace

// Starts out white and wholly clear. A side of zero or less makes both zero, so an empty picture
// has just one form.
Picture::Picture(int width, int height) : _width(std::max(0, width)), _height(std::max(0, height)) {
  if (_width == 0 || _height == 0) _width = _height = 0;
  constexpr std::uint8_t clear[] = {255, 255, 255, 0};
  _bytes.resize(static_cast<std::size_t>(_width) * static_cast<std::size_t>(_height) * 4);
  for (auto *texel = _bytes.data(), *end = texel + _bytes.size(); texel != end; texel += 4)
    std::memcpy(texel, clear, 4);
}

std::optional<Picture> Picture::Decode(std::string_view file) {
  const bool isPng = IsWholePng(file);
  if (!isPng && !IsSoundJpeg(file)) return std::nullopt;
  // Made when a thread first gets here, and cleans up when that thread ends.
  thread_local const ErrorOfThread error;
  // By its format: the library's own guess would take a drawing in a comment for the picture.
  SDL_RWops* const stream = SDL_RWFromConstMem(file.data(), static_cast<int>(file.size()));
  const Surface decoded(isPng ? IMG_LoadPNG_RW(stream) : IMG_LoadJPG_RW(stream));
  // These two loaders leave the stream open, whether or not they succeed.
  SDL_RWclose(stream);
  if (!decoded) return std::nullopt;
  // A colour key marks one colour as clear. Such a surface has to go through the conversion, which
  // turns the key into alpha.
  if (decoded->format->format == SDL_PIXELFORMAT_RGB24 && !SDL_HasColorKey(decoded.get())) return Opaque(*decoded);
  const bool isReady = decoded->format->format == SDL_PIXELFORMAT_RGBA32 && !SDL_HasColorKey(decoded.get());
  const Surface converted(isReady ? nullptr : SDL_ConvertSurfaceFormat(decoded.get(), SDL_PIXELFORMAT_RGBA32, 0));
  const SDL_Surface* const surface = isReady ? decoded.get() : converted.get();
  if (!surface) return std::nullopt;

  // Starts empty and appends the rows, which spares filling the memory with clear texels first.
  // Padding at the end of a row is left behind.
  Picture picture;
  picture._width = surface->w;
  picture._height = surface->h;
  const std::size_t row = static_cast<std::size_t>(surface->w) * 4;
  picture._bytes.reserve(row * static_cast<std::size_t>(surface->h));
  const auto* pixels = static_cast<const std::uint8_t*>(surface->pixels);
  for (int y = 0; y < surface->h; ++y, pixels += surface->pitch) {
    picture._bytes.insert(picture._bytes.end(), pixels, pixels + row);
  }
  return picture;
}

// A file that can't be read and one that can't be decoded give the same empty result.
std::optional<Picture> Picture::Load(const std::string& path) {
  const std::optional<std::string> file = ReadFile(path);
  return file ? Decode(*file) : std::nullopt;
}

std::string Picture::ToPng() const {
  return Encode(*this, [](SDL_Surface* surface, SDL_RWops* stream) { return IMG_SavePNG_RW(surface, stream, 0); });
}

std::string Picture::ToJpeg(int quality) const {
  return Encode(*this, [quality](SDL_Surface* surface, SDL_RWops* stream) {
    return IMG_SaveJPG_RW(surface, stream, 0, quality);
  });
}

Color Picture::At(int x, int y) const {
  const std::uint8_t* texel = Texel(x, y);
  return Color::FromBytes(texel[0], texel[1], texel[2], texel[3]);
}

void Picture::Set(int x, int y, const Color& color) {
  const std::uint32_t rgba = color.ToRgba();
  std::uint8_t* texel = Texel(x, y);
  // Red is in the highest byte, so channel 0 is shifted by 24 and alpha by 0.
  for (int channel = 0; channel < 4; ++channel) texel[channel] = static_cast<std::uint8_t>(rgba >> (24 - 8 * channel));
}

// The commonest resizing, many times quicker: a list draws a dozen new pictures at half their size in one frame.
static void FillWithHalved(Picture& half, const Picture& whole) {
  for (int y = 0; y < half.Height(); ++y) {
    const std::uint8_t* upper = whole.Texel(0, 2 * y);
    const std::uint8_t* lower = whole.Texel(0, 2 * y + 1);
    std::uint8_t* to = half.Texel(0, y);
    for (int x = 0; x < half.Width(); ++x, upper += 8, lower += 8, to += 4) {
      const int opaque = upper[3] + upper[7] + lower[3] + lower[7];
      // With a sum of 0 or 1 the alpha would round to 0. The texel stays clear white as it was
      // made, and the division below never meets a zero.
      if (opaque < 2) continue;
      for (int channel = 0; channel < 3; ++channel) {
        // At most 4 * 255 * 255 = 260100, well within an int.
        const int sum = upper[channel] * upper[3] + upper[channel + 4] * upper[7] + lower[channel] * lower[3] +
                        lower[channel + 4] * lower[7];
        to[channel] = static_cast<std::uint8_t>((sum + opaque / 2) / opaque);
      }
      // One opaque texel among three clear ones gives (255 + 2) / 4 = 64, and keeps its full
      // colour.
      to[3] = static_cast<std::uint8_t>((opaque + 2) / 4);
    }
  }
}

// First across, then down; colours weigh as much as they are opaque, so that what can't be seen leaves no rim.
Picture Picture::Resized(int width, int height) const {
  if (Empty() || (width == _width && height == _height)) return *this;
  Picture result(width, height);
  if (result.Empty()) return result;
  if (_width == 2 * width && _height == 2 * height) {
    FillWithHalved(result, *this);
    return result;
  }

  // The new width by the old height, with colours multiplied by alpha. Kept as floats, so that
  // rounding happens once, at the end.
  std::vector<float> across(static_cast<std::size_t>(width) * static_cast<std::size_t>(_height) * 4);
  const auto columns = SharesOf(_width, width);
  float* sum = across.data();
  for (int y = 0; y < _height; ++y) {
    for (int x = 0; x < width; ++x, sum += 4) {
      for (const auto& [texel, weight] : columns[static_cast<std::size_t>(x)]) {
        const std::uint8_t* from = Texel(texel, y);
        const float opaque = weight * static_cast<float>(from[3]);
        for (int channel = 0; channel < 3; ++channel) sum[channel] += opaque * static_cast<float>(from[channel]);
        sum[3] += opaque;
      }
    }
  }

  const auto rows = SharesOf(_height, height);
  for (int y = 0; y < height; ++y) {
    for (int x = 0; x < width; ++x) {
      float total[4] = {};
      for (const auto& [texel, weight] : rows[static_cast<std::size_t>(y)]) {
        const float* from =
            &across[(static_cast<std::size_t>(texel) * static_cast<std::size_t>(width) + static_cast<std::size_t>(x)) *
                    4];
        for (int channel = 0; channel < 4; ++channel) total[channel] += weight * from[channel];
      }
      // Would round to an alpha of 0, so the texel keeps its clear white, and there is no division
      // by next to nothing.
      if (total[3] < 0.5f) continue;
      std::uint8_t* to = result.Texel(x, y);
      for (int channel = 0; channel < 3; ++channel) {
        // Dividing by the alpha undoes the weighting: half opaque red and half clear make red at
        // half the alpha, not a darker red.
        to[channel] = static_cast<std::uint8_t>(std::min(255.f, total[channel] / total[3] + 0.5f));
      }
      to[3] = static_cast<std::uint8_t>(std::min(255.f, total[3] + 0.5f));
    }
  }
  return result;
}

// Cuts the area to what lies inside the picture and doesn't shift it: x of -5 and a width of 10
// give the first 5 columns. An area wholly outside, or with a negative side, gives an empty
// picture.
Picture Picture::Part(int x, int y, int width, int height) const {
  const int left = std::clamp(x, 0, _width);
  const int top = std::clamp(y, 0, _height);
  Picture part(std::clamp(x + width, left, _width) - left, std::clamp(y + height, top, _height) - top);
  for (int row = 0; row < part._height; ++row) {
    std::memcpy(part.Texel(0, row), Texel(left, top + row), static_cast<std::size_t>(part._width) * 4);
  }
  return part;
}

}  // namespace Engine
