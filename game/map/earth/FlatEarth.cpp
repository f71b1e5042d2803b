/*
 * Draws the flat earth in layers that share one coordinate system. FlatEarthLayer::Draw turns the
 * canvas to degrees, clips the view to the world and passes what is left to the layer's
 * DrawDegrees, where the canvas's scale, in dots a degree, chooses pictures, outline level and
 * grid. Pictures and outlines come from the shared EarthFiles and may be null, so the close view
 * falls back on plain colours or on the sea alone. The layers also tell EarthFiles what to forget.
 * WorldPicture and VectorMap are tied: the picture's opacity is one minus the alpha of an active
 * vector map.
 */
#include "game/map/earth/FlatEarth.h"

using EarthTiles::World;
using Engine::Canvas;
using Engine::Mesh;

COMPONENT(VectorMap)
COMPONENT(WorldPicture)
COMPONENT(VectorMapDetails)
COMPONENT(NightShade)

namespace {

// In dots a degree.
constexpr float WholeTilesFrom = 16;
// The count of thresholds reached is the outline level, so two of them give the levels 0 to 2. One
// more here needs a higher Outlines::Levels too.
constexpr float OutlineLevelsFrom[] = {24, 70};
constexpr float FineGridFrom = 12;
constexpr float NightWanesFrom = 14;  // up close there is more to read than to admire
constexpr float NightWanesUntil = 40;

constexpr std::size_t SpareTiles = 4;  // kept beside those in sight, for a drag that turns back

// At 23 dots a degree this is 0, at 24 it is 1, and from 70 on it is 2.
int OutlineLevelAt(float dotsADegree) {
  return static_cast<int>(std::ranges::count_if(OutlineLevelsFrom, [&](float from) { return dotsADegree >= from; }));
}

// A level at or past Outlines::Levels forgets nothing, so callers may add to a level without
// checking it.
void ForgetOutlinesFrom(int level) {
  for (; level < Outlines::Levels; ++level) {
    Single<EarthFiles>().Forget(Outlines::FileOf(EarthFiles::DefaultOutlines, level));
  }
}

// The other size stands in until that one is there. Notes the files that it needs.
const Engine::Texture* TilePicture(int tile, bool halved, std::vector<std::string>& needed) {
  EarthFiles& files = Single<EarthFiles>();
  const Engine::Texture* picture = files.Picture(needed.emplace_back(EarthTiles::PictureOf(tile, halved)));
  return picture ? picture : files.PictureIfThere(needed.emplace_back(EarthTiles::PictureOf(tile, !halved)));
}

// `columns` x `rows` corners over that part of the world, with the texels of a picture of all of it.
Mesh GridOver(const Rectangle& part, int columns = 2, int rows = 2) {
  Mesh grid;
  // Both counts must be at least 2, or this divides by zero. With 97 columns there are 96 steps.
  const Vector2 step = part.Size() / Vector2{static_cast<float>(columns - 1), static_cast<float>(rows - 1)};
  for (int row = 0; row < rows; ++row) {
    for (int column = 0; column < columns; ++column) {
      grid.places.push_back(part.Min() + step * Vector2{static_cast<float>(column), static_cast<float>(row)});
      grid.texels.push_back(EarthTiles::TexelOf(grid.places.back(), World));
    }
  }
  grid.AddGrid(0, columns, rows);
  return grid;
}

// Meridians and parallels, and the poles fading into what lies around the map.
class WorldGrid final : public FlatEarthLayer {
  Color _surroundings;
  float _poleFade = 0;  // degrees
  FIELDS(WorldGrid, FlatEarthLayer, _surroundings, _poleFade)

  void DrawDegrees(Canvas& canvas, const Rectangle& seen) const override {
    const float step = canvas.Scale() < FineGridFrom ? 30 : 10;
    std::vector<Vector2> pairs;
    // Starting one step in leaves the edge of the map without a line: a step of 30 gives -150 to
    // 150.
    for (float x = World.x + step; x < World.Right(); x += step)
      pairs.insert(pairs.end(), {{x, seen.y}, {x, seen.Bottom()}});
    for (float y = World.y + step; y < World.Bottom(); y += step)
      pairs.insert(pairs.end(), {{seen.x, y}, {seen.Right(), y}});
    canvas.DrawLines(pairs, 1, GetColor());

    const Color clear = _surroundings.WithAlpha(0);
    for (const float pole : {World.y, World.Bottom()}) {
      // The height is signed so that the strip starts on the pole and runs towards the equator:
      // upwards from -90, downwards from 90. The first row of corners is thus the pole's, which is
      // why the opaque colours come first below.
      Mesh fade = GridOver({seen.x, pole, seen.width, -std::copysign(_poleFade, pole)});
      fade.colors = {_surroundings, _surroundings, clear, clear};
      canvas.DrawMesh(fade, {});
    }
  }
};
COMPONENT(WorldGrid)

}  // namespace

void FlatEarthLayer::Draw(Canvas& canvas, Vector2 size) const {
  // The negative height turns north up. On a canvas of 720 x 360 a degree is 2 units, so 90 east,
  // 45 north lands at 540, 90.
  canvas.PushTransform(size / 2, size / Vector2{World.width, -World.height});
  // Only the drawing is skipped when the world is out of sight. The transform is popped either
  // way.
  if (const Rectangle seen = canvas.Visible().Intersection(World); !seen.Empty()) DrawDegrees(canvas, seen);
  canvas.PopTransform();
}

void WorldPicture::DrawDegrees(Canvas& canvas, const Rectangle& seen) const {
  // With the vector map at alpha 0.25 the picture is drawn at 0.75. Without an active one it stays
  // opaque.
  const float opacity = _vectorMap && _vectorMap->ActiveAndEnabled() ? 1 - _vectorMap->Alpha() : 1;
  // The largest picture makes room for the close view's. Whoever draws it next reads it again.
  const bool hadFadedOut = std::exchange(_hasFadedOut, opacity <= 0);
  // Runs on the first draw after fading out, not on each one that follows.
  if (_hasFadedOut && !hadFadedOut) Single<EarthFiles>().Forget(EarthFiles::Day);
  if (_hasFadedOut) return;
  Engine::MeshLook look = DayLook(_picture, canvas.Scale());
  look.color.a *= opacity;
  canvas.DrawMesh(GridOver(seen), look);
}

// ---------------------------------------------------------------- The close view

void VectorMap::OnCreated() {
  // The coarsest outlines are asked for ahead of the first draw, and this class never forgets
  // them: it starts at level 1 or higher.
  Single<EarthFiles>().Load(EarthFiles::Sea);
  Single<EarthFiles>().Load(Outlines::FileOf(EarthFiles::DefaultOutlines, 0));
}

void VectorMap::OnDisabled() {
  FlatEarthLayer::OnDisabled();
  if (_tiles.empty()) return;
  // With nothing in sight and nothing to spare, each name in the list is forgotten.
  KeepTiles({}, 0);
  ForgetOutlinesFrom(1);
}

void VectorMap::DrawDegrees(Canvas& canvas, const Rectangle& seen) const {
  if (Alpha() <= 0) return;
  EarthFiles& files = Single<EarthFiles>();
  const float scale = canvas.Scale();
  const Engine::MeshLook sea = LookOf(files.Picture(EarthFiles::Sea), scale);
  // The share of plain colour is 0 up to 16 dots a degree, 0.27 at 32, 0.54 at 64, and stops at
  // 0.88. Water takes its square, so it keeps its texture longer than the land does.
  const float plain = std::clamp(0.27f * std::log2(scale / WholeTilesFrom), 0.f, 0.88f);
  const auto drawWater = [&](const Mesh& water) {
    canvas.DrawMesh(water, sea);
    canvas.DrawMesh(water, {.color = _seaColor.WithAlpha(plain * plain)});
  };
  drawWater(GridOver(seen));

  const Outlines* outlines = files.OutlinesAt(EarthFiles::DefaultOutlines, OutlineLevelAt(scale));
  // Only the sea is drawn until the outlines are there, and the list of tiles stays as it was.
  if (!outlines) return;
  std::vector<std::string> inSight;
  for (int tile = 0; tile < EarthTiles::Count; ++tile) {
    const Mesh& land = outlines->land[tile];
    // A tile without land is skipped together with its lakes.
    if (land.indexes.empty() || !EarthTiles::AreaOf(tile).Overlaps(seen)) continue;
    const Engine::Texture* relief = TilePicture(tile, scale < WholeTilesFrom, inSight);
    if (relief) canvas.DrawMesh(land, {.texture = relief});
    // Without a relief the land is filled opaquely, so that the sea beneath doesn't show.
    canvas.DrawMesh(land, {.color = _landColor.WithAlpha(relief ? plain : 1)});
    // After the land of the same tile, which would otherwise cover them.
    drawWater(outlines->lakes[tile]);
  }
  KeepTiles(std::move(inSight), SpareTiles);
  // Keeps one level finer than the present one: at level 0 only level 2 goes, from level 1 on
  // nothing does.
  ForgetOutlinesFrom(OutlineLevelAt(scale) + 2);
}

void VectorMap::KeepTiles(std::vector<std::string> inSight, std::size_t spare) const {
  // Counted before the list is moved away. With 10 names in sight and 4 to spare, the first 4 of
  // the old names that are out of sight stay, and the others are forgotten.
  const std::size_t most = inSight.size() + spare;
  for (std::string& name : std::exchange(_tiles, std::move(inSight))) {
    // Still in sight, so it must be neither listed twice nor forgotten.
    if (std::ranges::find(_tiles, name) != _tiles.end()) continue;
    _tiles.size() < most ? _tiles.push_back(std::move(name)) : Single<EarthFiles>().Forget(name);
  }
}

void VectorMapDetails::DrawDegrees(Canvas& canvas, const Rectangle& seen) const {
  if (Alpha() <= 0) return;
  const Outlines* outlines = Single<EarthFiles>().OutlinesAt(_outlines, OutlineLevelAt(canvas.Scale()));
  if (!outlines) return;
  const auto draw = [&](const std::vector<Outlines::Stretch>& stretches, float width, const Color& color) {
    _pairs.clear();
    for (const auto& [bounds, points] : stretches) {
      if (!bounds.Overlaps(seen)) continue;
      // Inner points go in twice, as the end of one line and the start of the next: a, b, c become
      // ab, bc. A single point adds nothing.
      for (std::size_t i = 1; i < points.size(); ++i) {
        _pairs.push_back(points[i - 1]);
        _pairs.push_back(points[i]);
      }
    }
    canvas.DrawLines(_pairs, width, color * GetColor());
  };
  draw(outlines->borders, _borderWidth, _borderColor);
  draw(outlines->coasts, _coastWidth, _coastColor);  // they hide that the land has hard edges
}

// ---------------------------------------------------------------- Night

void NightShade::OnCreated() { Single<EarthFiles>().Load(EarthFiles::Lights); }

void NightShade::DrawDegrees(Canvas& canvas, const Rectangle& seen) const {
  using Engine::DegreesToRadians;
  if (Depth() <= 0) return;
  // The corners are spread over what is in sight, so the shading gets finer as the view gets
  // closer. Over the whole world a cell is 3.75 degrees wide.
  Mesh grid = GridOver(seen, 97, 55);
  const float sunSine = std::sin(_sun.Latitude * DegreesToRadians);
  const float sunCosine = std::cos(_sun.Latitude * DegreesToRadians);
  std::vector<float> sunHeights;  // the sine of its angle over the horizon
  for (const Vector2 place : grid.places) {
    const float latitude = place.y * DegreesToRadians;
    const float hour = (place.x - _sun.Longitude) * DegreesToRadians;
    // It is 1 right under the sun, 0 on the horizon and -1 on the far side. The cosine repeats
    // every 360 degrees, so the difference in longitude needs no wrapping.
    sunHeights.push_back(std::sin(latitude) * sunSine + std::cos(latitude) * sunCosine * std::cos(hour));
  }
  // `from` is the greater height, so that opacity grows as the sun sinks: between 0.1 and -0.1, a
  // height of 0 gives one half. Only the colours are rebuilt for each pass.
  const auto draw = [&](float from, float until, const Engine::MeshLook& look) {
    grid.colors.clear();
    for (const float height : sunHeights)
      grid.colors.push_back(Color::White().WithAlpha(SmoothStep(from, until, height)));
    canvas.DrawMesh(grid, look);
  };

  // Halfway, at 27 dots a degree, this is 0.5: the shade has gone down to 0.84 of its alpha and
  // the lights to half.
  const float closeness = SmoothStep(NightWanesFrom, NightWanesUntil, canvas.Scale());
  draw(0.1f, -0.1f, {.color = GetColor().WithAlpha(Alpha() * Engine::Lerp(1, 0.68f, closeness))});
  // The lights would be wholly clear, so their picture isn't even asked for.
  if (closeness == 1) return;
  Engine::MeshLook lights = LookOf(Single<EarthFiles>().Picture(EarthFiles::Lights), canvas.Scale());
  lights.color.a *= 1 - closeness;
  draw(0.02f, -0.14f, lights);
}
