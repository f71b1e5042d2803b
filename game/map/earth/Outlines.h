#pragma once

#include <array>
#include <string>
#include <string_view>
#include <vector>

#include "engine/draw/Mesh.h"

// The land is cut into square tiles, counted row by row from the north-west. Places are degrees: x east, y north.
namespace EarthTiles {

constexpr int Columns = 16;
constexpr int Rows = 8;
constexpr int Count = Columns * Rows;
constexpr float Degrees = 360.f / Columns;
constexpr int Texels = 512;  // along a side of a tile's picture,
constexpr int Rim = 8;       // which repeats so many of its neighbours' around them

constexpr Engine::Rectangle World{-180, -90, 360, 180};

constexpr Engine::Rectangle AreaOf(int tile) {
  const int column = tile % Columns;
  const int row = tile / Columns;
  return {-180 + Degrees * static_cast<float>(column), 90 - Degrees * static_cast<float>(row + 1), Degrees, Degrees};
}
inline std::string PictureOf(int tile, bool halved) {
  return "made/land-" + std::to_string(tile) + (halved ? "-half.jpg" : ".jpg");
}
// Where a place lies in a picture that shows that area.
Engine::Vector2 TexelOf(Engine::Vector2 place, const Engine::Rectangle& area);

}  // namespace EarthTiles

// The countries and lakes at one level of detail, ready to be drawn.
struct Outlines {
  static constexpr int Levels = 3;  // 0 is the coarsest
  static std::string FileOf(std::string_view set, int level) { return std::string(set) + "-" + std::to_string(level); }

  // A piece of a line, short enough to be in sight or not as a whole.
  struct Stretch {
    Engine::Rectangle bounds;
    std::vector<Engine::Vector2> points;
  };

  std::array<Engine::Mesh, EarthTiles::Count> land;   // with the texels of the tile's picture
  std::array<Engine::Mesh, EarthTiles::Count> lakes;  // with those of a picture of the world
  std::vector<Stretch> coasts;
  std::vector<Stretch> borders;

  // For the machine that wrote it. Read throws std::runtime_error when the file is cut short.
  std::string Write() const;
  static Outlines Read(std::string_view file);
};
