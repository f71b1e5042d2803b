// Makes of the earth's sources what would take the game too long: prepare_earth assets/map/earth

#include <SDL_image.h>

#include <cstdio>
#include <filesystem>
#include <fstream>
#include <future>
#include <memory>
#include <stdexcept>

#include "engine/draw/Shapes.h"
#include "game/map/earth/Outlines.h"

using namespace Engine;
using Path = std::filesystem::path;

namespace {

// ---------------------------------------------------------------- Pictures

using Surface = std::unique_ptr<SDL_Surface, decltype(&SDL_FreeSurface)>;
constexpr int Channels = 3;
constexpr int Quality = 93;

// Takes over the surface and frees it later. Null becomes an exception with SDL's own message, so
// callers can chain calls without checks.
Surface Own(SDL_Surface* surface) {
  if (!surface) throw std::runtime_error(SDL_GetError());
  return {surface, &SDL_FreeSurface};
}
Surface Load(const Path& file) {
  // The surface that was read lives until the conversion is done. The new format has the three
  // bytes a texel that TexelAt counts on.
  return Own(SDL_ConvertSurfaceFormat(Own(IMG_Load(file.c_str())).get(), SDL_PIXELFORMAT_RGB24, 0));
}
// Rows are `pitch` bytes apart, which can be more than the width times the channels.
Uint8* TexelAt(const SDL_Surface& surface, int x, int y) {
  return static_cast<Uint8*>(surface.pixels) + y * surface.pitch + x * Channels;
}

// A part of the world, which goes on around it and ends at the poles. Each texel is the mean of `step` x `step`.
void SavePart(const SDL_Surface& world, const SDL_Rect& part, int step, const Path& file) {
  const Surface made = Own(SDL_CreateRGBSurfaceWithFormat(0, part.w / step, part.h / step, 24, SDL_PIXELFORMAT_RGB24));
  for (int y = 0; y < made->h; ++y) {
    for (int x = 0; x < made->w; ++x) {
      int sum[Channels] = {};
      for (int i = 0; i < step * step; ++i) {
        // Adding the width first keeps the remainder from being negative: x = -8 reads the column
        // 8 from the east edge. Rows past a pole repeat the last one.
        const Uint8* texel = TexelAt(world, (part.x + x * step + i % step + world.w) % world.w,
                                     std::clamp(part.y + y * step + i / step, 0, world.h - 1));
        for (int channel = 0; channel < Channels; ++channel) sum[channel] += texel[channel];
      }
      for (int channel = 0; channel < Channels; ++channel) {
        // Adding half the divisor rounds to the nearest: a sum of 10 over 4 texels gives 3, not 2.
        TexelAt(*made, x, y)[channel] = static_cast<Uint8>((sum[channel] + step * step / 2) / (step * step));
      }
    }
  }
  if (IMG_SaveJPG(made.get(), file.c_str(), Quality) != 0) throw std::runtime_error(SDL_GetError());
}

void CutPictures(const Path& folder) {
  using namespace EarthTiles;
  const Surface day = Load(folder / "day.jpg");
  SavePart(*day, {0, 0, day->w, day->h}, 2, folder / "made/day-half.jpg");
  const Surface land = Load(folder / "land.jpg");
  for (int tile = 0; tile < Count; ++tile) {
    // Tile 0 starts at -8, -8 and is 528 texels wide, rim included. SavePart fills what lies
    // outside the world.
    const SDL_Rect part{tile % Columns * Texels - Rim, tile / Columns * Texels - Rim, Texels + 2 * Rim,
                        Texels + 2 * Rim};
    for (const bool halved : {false, true}) SavePart(*land, part, halved ? 2 : 1, folder / PictureOf(tile, halved));
  }
}

// ---------------------------------------------------------------- Outlines, as assets/map/earth/FORMAT.md has them

enum class Edge { Hidden, Coast, Border, BorderOfNeighbour };
struct Point {
  Vector2 place;
  int level;
  Edge edge;  // that leaves it
};
using Ring = std::vector<Point>;
struct Shape {
  bool isLakes;
  std::vector<Ring> rings;
};

std::vector<Shape> ReadShapes(const Path& path) {
  constexpr float StepsADegree = 500;
  std::ifstream file(path, std::ios::binary);
  // A failed or short read throws, so the reads below need no checks of their own.
  file.exceptions(std::ios::failbit | std::ios::eofbit);
  const auto number = [&] {
    unsigned value = 0;
    // Seven bits a byte, the lowest first, while the top bit says that more follow: 172, 2 gives
    // 44 + 256 = 300. `byte` starts at 128 only to enter the loop.
    for (int shift = 0, byte = 128; byte & 128; shift += 7) value |= unsigned((byte = file.get()) & 127) << shift;
    return value;
  };
  const auto difference = [&] {
    const unsigned zigzag = number();
    // The lowest bit holds the sign: 0, 1, 2, 3 stand for 0, -1, 1, -2.
    return static_cast<int>(zigzag >> 1) ^ -static_cast<int>(zigzag & 1);
  };
  file.ignore(4);
  std::vector<Shape> shapes(number());
  for (Shape& shape : shapes) {
    shape.isLakes = file.get() == '~';
    file.ignore(1);
    shape.rings.resize(number());
    for (Ring& ring : shape.rings) {
      ring.resize(number());
      // Each ring starts again from zero. The differences are added up as integers, so no rounding
      // error builds up along it.
      int x = 0, y = 0;
      for (Point& point : ring) {
        x += difference();
        y += difference();
        const int flags = file.get();
        // The low two bits are the level, the next two the edge: flags of 5 mean level 1 and
        // Coast. An x of 1000 is 2 degrees.
        point = {Vector2{static_cast<float>(x), static_cast<float>(y)} / StepsADegree, flags & 3, Edge(flags >> 2 & 3)};
      }
    }
  }
  return shapes;
}

Rectangle BoundsOf(const std::vector<Vector2>& points) {
  // There must be at least one point.
  Vector2 min = points.front(), max = min;
  for (const Vector2 point : points) {
    min = Min(min, point);
    max = Max(max, point);
  }
  return Rectangle::Between(min, max);
}

// What lies on one side of a line along an axis.
std::vector<Vector2> Cut(const std::vector<Vector2>& ring, float Vector2::*axis, float line, float side) {
  std::vector<Vector2> rest;
  for (std::size_t i = 0; i < ring.size(); ++i) {
    Vector2 from = ring[i], to = ring[(i + 1) % ring.size()];
    const bool stays = (from.*axis - line) * side >= 0;
    if (stays) rest.push_back(from);
    // Past this the ends lie on different sides, so they differ along the axis and the division
    // below can't be by zero.
    if (stays == ((to.*axis - line) * side >= 0)) continue;
    if (from.*axis > to.*axis) std::swap(from, to);  // so that the neighbour finds the very same point
    rest.push_back(LerpUnclamped(from, to, (line - from.*axis) / (to.*axis - from.*axis)));
    // Interpolation may miss the line by a rounding error, which would leave gaps between tiles.
    rest.back().*axis = line;
  }
  return rest;
}

void Fill(const std::vector<std::vector<Vector2>>& rings, bool isLakes, Outlines& outlines) {
  using namespace EarthTiles;
  std::array<std::vector<std::vector<Vector2>>, Count> inTiles;
  for (const std::vector<Vector2>& ring : rings) {
    const Rectangle bounds = BoundsOf(ring);
    for (int tile = 0; tile < Count; ++tile) {
      const Rectangle area = AreaOf(tile);
      if (!area.Overlaps(bounds)) continue;
      // West and east first, then south and north. Each cut takes the ring that the one before
      // left.
      const auto column = Cut(Cut(ring, &Vector2::x, area.x, 1), &Vector2::x, area.Right(), -1);
      inTiles[tile].push_back(Cut(Cut(column, &Vector2::y, area.y, 1), &Vector2::y, area.Bottom(), -1));
    }
  }
  for (int tile = 0; tile < Count; ++tile) {
    if (inTiles[tile].empty()) continue;
    const Mesh filled = FillRings(inTiles[tile]);
    // Land pictures have a rim, so the area they show is larger than the tile by 22.5 * 8 / 512,
    // about 0.35 degrees, on each side. It must match what CutPictures saves.
    const Rectangle picture = isLakes ? World : AreaOf(tile).Inset(-Degrees * Rim / Texels);
    Mesh& mesh = (isLakes ? outlines.lakes : outlines.land)[tile];
    // Several shapes can share a tile's mesh, so indexes move up by the places already there. This
    // has to come before the new places are added.
    for (const int index : filled.indexes) mesh.indexes.push_back(index + static_cast<int>(mesh.places.size()));
    for (const Vector2 place : filled.places) {
      mesh.places.push_back(place);
      mesh.texels.push_back(TexelOf(place, picture));
    }
  }
}

void Trace(const Ring& ring, Edge edge, std::vector<Outlines::Stretch>& stretches) {
  constexpr std::size_t LongestStretch = 128;
  std::vector<Vector2> points;
  for (std::size_t i = 0; i < ring.size(); ++i) {
    if (ring[i].edge != edge) continue;
    const Point& next = ring[(i + 1) % ring.size()];
    if (points.empty()) points.push_back(ring[i].place);
    points.push_back(next.place);
    // A stretch ends where the kind of edge changes, at the ring's last edge, or at 128 points.
    // After a split the next one starts with the point that this one ended on, so the line has no
    // gap.
    if (next.edge != edge || i + 1 == ring.size() || points.size() == LongestStretch) {
      // Braces are evaluated from left to right, so the bounds are taken before the points are
      // moved out.
      stretches.push_back({BoundsOf(points), std::exchange(points, {})});
    }
  }
}

void WriteOutlines(const std::vector<Shape>& shapes, int level, const Path& path) {
  Outlines outlines;
  for (const Shape& shape : shapes) {
    std::vector<std::vector<Vector2>> rings;
    // A copy, because the finer levels still need the points that are erased here.
    for (Ring ring : shape.rings) {
      std::erase_if(ring, [level](const Point& point) { return point.level > level; });
      // Fewer than three points enclose nothing.
      if (ring.size() < 3) continue;
      Trace(ring, Edge::Coast, outlines.coasts);
      Trace(ring, Edge::Border, outlines.borders);
      rings.emplace_back();
      for (const Point& point : ring) rings.back().push_back(point.place);
    }
    Fill(rings, shape.isLakes, outlines);
  }
  std::ofstream file(path, std::ios::binary);
  // Flushing first lets a full disk show up in this check.
  if (!(file << outlines.Write() << std::flush)) throw std::runtime_error("Can't write " + path.string());
}

}  // namespace

int main(int count, char** arguments) try {
  if (count != 2) throw std::invalid_argument("Name the folder of the earth's sources");
  const Path folder = arguments[1];
  std::filesystem::create_directories(folder / "made");
  // The folder must exist by now, as both threads write into it. If the outlines throw, the
  // future's destructor still waits for the pictures.
  std::future<void> pictures = std::async(std::launch::async, CutPictures, folder);
  const std::vector<Shape> shapes = ReadShapes(folder / "outlines.bin");
  for (int level = 0; level < Outlines::Levels; ++level) {
    WriteOutlines(shapes, level, folder / Outlines::FileOf("made/outlines", level));
  }
  // Waits for the pictures and throws here what went wrong on their thread.
  pictures.get();
} catch (const std::exception& error) {
  std::fprintf(stderr, "prepare_earth: %s\n", error.what());
  return 1;
}
