/*
 * Turns a table of airports into a JPEG of a Mercator map. ReadLight makes a place in pixels and a
 * strength of a row, or nothing if the row can't be used. Draw adds the lights to two buffers, a
 * wide dim one for land and a narrow one for cities, and only then mixes colours from the sums, so
 * overlapping lights add up.
 */
#include <algorithm>
#include <cmath>
#include <cstdio>
#include <numbers>
#include <optional>
#include <vector>

#include "engine/base/Files.h"
#include "engine/base/Numbers.h"
#include "engine/base/Text.h"
#include "engine/draw/Picture.h"

// Draws the picture behind the home page: the world's airports as points of light in the night.
//   nightmap localserver/data/airports.csv assets/pictures/nightmap.jpg

using namespace Engine;

namespace {

constexpr int Width = 2048;
constexpr int Height = 992;
constexpr float NorthernEdge = 73;  // degrees
constexpr float SouthernEdge = -56;

constexpr Color Ground = Color::FromBytes(11, 26, 43);
constexpr Color Land = Color::FromBytes(29, 68, 104);
constexpr Color City = Color::FromBytes(255, 214, 120);

struct Light {
  Vector2 place;
  float strength = 0;
};

// Zero at the equator and growing without limit towards the poles, so the map needs edges: 73
// degrees gives about 1.90, -56 about -1.19.
float MercatorHeight(float latitude) {
  constexpr float radians = std::numbers::pi_v<float> / 180;
  return std::log(std::tan(std::numbers::pi_v<float> / 4 + latitude * radians / 2));
}

// The row ends with latitude, longitude and size.
std::optional<Light> ReadLight(std::string_view row) {
  const std::vector<std::string> fields = Split(row, ",");
  // Fields are counted from the end, so commas in an earlier text don't shift them.
  if (fields.size() < 9) return {};
  const auto latitude = ParseFloat(fields[fields.size() - 3]);
  const auto longitude = ParseFloat(fields[fields.size() - 2]);
  if (!latitude || !longitude) return {};
  const float top = MercatorHeight(NorthernEdge);
  // 0 is the upper edge and 1 the lower. The equator gives 1.90 / 3.09, about 0.616, which is row
  // 611 of 992.
  const float down = (top - MercatorHeight(*latitude)) / (top - MercatorHeight(SouthernEdge));
  return Light{{(*longitude + 180) / 360 * Width, down * Height}, Trim(fields.back()) == "large" ? 1.f : 0.35f};
}

// What shines, all of it added up; 1 is full light.
class Glow {
 public:
  void Add(const Light& light, float radius, float strength) {
    // At three radii the glow has fallen to about 0.011 of its centre, so the rest is left out.
    const int reach = static_cast<int>(std::ceil(radius * 3));
    const int centerX = static_cast<int>(light.place.x);
    const int centerY = static_cast<int>(light.place.y);
    // Rows beyond the picture are cut off, while columns run over its sides and are wrapped by At.
    for (int y = std::max(centerY - reach, 0); y <= std::min(centerY + reach, Height - 1); ++y) {
      for (int x = centerX - reach; x <= centerX + reach; ++x) {
        const float dx = static_cast<float>(x) + 0.5f - light.place.x;
        const float dy = static_cast<float>(y) + 0.5f - light.place.y;
        At(x, y) += strength * std::exp(-(dx * dx + dy * dy) / (2 * radius * radius));
      }
    }
  }
  float& At(int x, int y) {
    // Adding Width keeps the remainder positive: column -54 becomes 1994.
    return _light[static_cast<std::size_t>(y * Width + (x + Width) % Width)];
  }  // round the world

 private:
  std::vector<float> _light = std::vector<float>(static_cast<std::size_t>(Width * Height));
};

Picture Draw(const std::vector<Light>& lights) {
  Glow land;
  Glow cities;
  for (const Light& light : lights) {
    land.Add(light, 18, 0.1f);
    // Strength 1 gives radius 1.4 and light 1; strength 0.35 gives 1.075 and 0.61.
    cities.Add(light, 0.9f + light.strength * 0.5f, 0.4f + 0.6f * light.strength);
    // The exact comparison works because ReadLight sets the literal 1 for large airports.
    if (light.strength == 1) cities.Add(light, 6, 0.14f);
  }
  Picture picture(Width, Height);
  for (int y = 0; y < Height; ++y) {
    for (int x = 0; x < Width; ++x) {
      // A sum of 1 becomes 0.63 and a sum of 3 becomes 0.95, so the result stays below full light.
      const float landLight = 1 - std::exp(-land.At(x, y));  // where many are, it doesn't burn out
      const Color night = Lerp(Ground, Land, landLight * 0.9f);
      picture.Set(x, y, Lerp(night, City, 1 - std::exp(-1.4f * cities.At(x, y))));
    }
  }
  return picture;
}

}  // namespace

int main(int count, char** arguments) {
  const std::optional<std::string> table = count == 3 ? ReadFile(arguments[1]) : std::nullopt;
  if (!table) {
    std::fputs("nightmap AIRPORTS.csv PICTURE.jpg\n", stderr);
    return 1;
  }
  std::vector<Light> lights;
  for (const std::string& row : Split(*table, "\n")) {
    if (const auto light = ReadLight(row)) lights.push_back(*light);
  }
  std::filesystem::create_directories(Path(arguments[2]).parent_path());
  WriteFile(arguments[2], Draw(lights).ToJpeg(92));
}
