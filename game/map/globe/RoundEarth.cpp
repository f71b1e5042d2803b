/*
 * Paints the earth as coloured meshes, from a Scene that gathers the camera, the globe's pose and
 * the direction to the sun. OnLateUpdate compares that scene with the last one and asks for a new
 * drawing when something has moved. Draw then layers stars, glow, globe and rim in that order,
 * since later ones cover earlier ones. SunHeight feeds the light of the last three, so they agree
 * on where day ends. The sphere's grid and the stars are kept between drawings.
 */
#include "game/map/globe/RoundEarth.h"

#include "game/map/globe/PlanetGeometry.h"

using Engine::Canvas;
using Engine::Mesh;

COMPONENT(RoundEarth)

namespace {

constexpr int Meridians = 144;
constexpr int Parallels = 72;
constexpr int StarCount = 900;
constexpr Vector2 StarField{2560, 1440};  // in units of the design: it covers all phones and tablets
constexpr float DesignedOutline = 480;    // the radius for which the rim's widths are given

Vector2 Direction(int side, int sides) {
  // Rings asks for side == sides to close the circle. The remainder makes that the very same
  // direction as side 0, so rounding leaves no gap.
  const float angle = 2 * Engine::Pi * static_cast<float>(side % sides) / static_cast<float>(sides);
  return {std::cos(angle), std::sin(angle)};
}

// Circles around `center`, joined to each other. `colorsAt` is asked with a direction, y upwards, for a function that
// knows the colour of each circle there.
template <class F>
Mesh Rings(Vector2 center, std::span<const float> radii, int sides, F colorsAt) {
  Mesh rings;
  for (int side = 0; side <= sides; ++side) {
    const Vector2 direction = Direction(side, sides);
    const auto colorOf = colorsAt(direction);
    for (std::size_t i = 0; i < radii.size(); ++i) {
      rings.places.push_back(center + direction * radii[i]);
      rings.colors.push_back(colorOf(i));
    }
  }
  rings.AddGrid(0, static_cast<int>(radii.size()), sides + 1);
  return rings;
}

// Those that can be seen on a screen of that size.
Mesh MakeStars(Vector2 screen) {
  constexpr int sides = 6;
  Mesh stars;
  Random dice(1);  // the same sky every time
  for (int star = 0; star < StarCount; ++star) {
    // The dice are rolled in full before a star can be skipped. So a star has the same place and
    // colour on all screens, and a small screen just shows fewer of them.
    const Vector2 place = Vector2{dice.Value() - 0.5f, dice.Value() - 0.5f} * StarField;
    // The fourth power keeps most stars faint: a roll of 0.5 gives 0.0625 and an opacity of 0.27,
    // a roll of 0.9 gives 0.66 and 0.73.
    const float brightness = std::pow(dice.Value(), 4.f);
    const Color color = Lerp(Color::FromRgba(0xA9CBFFFF), Color::FromRgba(0xFFF2DCFF), dice.Value());
    if (std::abs(place.x) > screen.x / 2 || std::abs(place.y) > screen.y / 2) continue;
    const int middle = static_cast<int>(stars.places.size());
    stars.places.push_back(place);
    stars.colors.push_back(color.WithAlpha(0.22f + 0.78f * brightness));
    for (int side = 0; side < sides; ++side) {
      stars.places.push_back(place + Direction(side, sides) * (1.5f + 1.6f * brightness));
      stars.colors.push_back(color.WithAlpha(0));
      for (const int corner : {0, 1 + side, 1 + (side + 1) % sides}) stars.indexes.push_back(middle + corner);
    }
  }
  return stars;
}

}  // namespace

void RoundEarth::OnCreated() {
  Single<EarthFiles>().Load(EarthFiles::Day);
  Single<EarthFiles>().Load(EarthFiles::Lights);
}

RoundEarth::Scene RoundEarth::SceneNow() const {
  const Engine::Pose& pose = Object()->Require<Engine::Pose>();
  return {_camera->Sight(), pose.Position(), pose.Scale(), -_sun->Forward()};
}

Engine::Outlook RoundEarth::Scene::Outlook() const { return {sight, center, PlanetConstants::Radius * scale}; }

void RoundEarth::OnLateUpdate() {
  const Scene now = SceneNow();
  const bool hasSunMoved = std::exchange(_toSun, now.toSun) != now.toSun;
  if (_outlook.Follow(now.Outlook()) || hasSunMoved) SetDrawingDirty();
}

// The sine of the sun's angle over the horizon.
float RoundEarth::SunHeight(const Scene& scene, const Vector3& normal) const {
  // Without night the light is made up from the view: 0.8 where the globe faces the camera, 0.5 at
  // its top edge and 0.1 at its bottom edge.
  return _hasNight ? Dot(normal, scene.toSun) : 0.3f + 0.5f * Dot(normal, scene.sight.up * 0.4f - scene.sight.forward);
}
float RoundEarth::SunHeight(const Scene& scene, Vector2 direction) const {
  return SunHeight(scene, scene.sight.right * direction.x + scene.sight.up * direction.y);
}

void RoundEarth::Draw(Canvas& canvas, Vector2 size) const {
  // Filled once. Row 0 is the north pole and column 0 the longitude -180. Column 144 repeats those
  // places with texel x = 1, because with shared corners the last cell would run back through the
  // whole picture.
  if (_normals.empty()) {
    for (int row = 0; row <= Parallels; ++row) {
      for (int column = 0; column <= Meridians; ++column) {
        const Vector2 texel{static_cast<float>(column) / Meridians, static_cast<float>(row) / Parallels};
        _texels.push_back(texel);
        _normals.push_back(PlanetGeometryUtils::ToCartesian(90 - 180 * texel.y, 360 * texel.x - 180, 1).Normalized());
      }
    }
    _sphere.AddGrid(0, Meridians + 1, Parallels + 1);
    _triangles = std::move(_sphere.indexes);
  }
  if (std::exchange(_skySize, size) != size) _stars = MakeStars(size);
  const Scene scene = SceneNow();
  _outlook = scene.Outlook();
  const float radius = PlanetConstants::Radius * scene.scale;
  // The visible edge is where a ray from the eye touches the sphere. With radius 1 and distance 2
  // the angle is asin(0.5), 30 degrees, so the outline is 0.577 times the focus, not 0.5. The eye
  // must be outside the globe, or asin has no value.
  const float outline = scene.sight.focus * std::tan(std::asin(radius / Distance(scene.sight.eye, scene.center)));

  canvas.PushTransform(size / 2);
  canvas.DrawMesh(_stars, {});
  canvas.PopTransform();
  canvas.PushTransform({0, size.y}, Vector2{1, -1} / canvas.Scale());  // to places on the screen
  DrawSky(canvas, scene, outline);
  DrawSphere(canvas, scene);
  DrawRim(canvas, scene, outline);
  canvas.PopTransform();
}

void RoundEarth::DrawSky(Canvas& canvas, const Scene& scene, float outline) const {
  constexpr float Reach = 1.9f;
  std::array<float, 12> radii, densities;
  for (std::size_t i = 0; i < radii.size(); ++i) {
    // Begins a little inside the outline, so that the globe covers the start. The density falls
    // with the square: halfway out, at 1.45 outlines, it is a quarter of _halo.a, and at Reach it
    // is 0.
    radii[i] = outline * Engine::Lerp(0.98f, Reach, static_cast<float>(i) / (radii.size() - 1));
    const float near = Engine::InverseLerp(Reach, 1, radii[i] / outline);
    densities[i] = _halo.a * near * near;
  }
  const Mesh halo = Rings(scene.sight.center, radii, 64, [&](Vector2 direction) {
    const float light = Engine::Lerp(0.55f, 1, SmoothStep(-0.9f, 0.6f, SunHeight(scene, direction)));
    return [&, light](std::size_t ring) { return _halo.WithAlpha(densities[ring] * light); };
  });
  canvas.DrawMesh(halo, {});
}

void RoundEarth::DrawSphere(Canvas& canvas, const Scene& scene) const {
  struct Light {
    float sun;
    float facing;  // 1 in the middle, 0 at the limb
  };
  const Engine::Sight& sight = scene.sight;
  const float radius = PlanetConstants::Radius * scene.scale;
  // What lies well behind the horizon has no place.
  constexpr Vector2 hidden{std::numeric_limits<float>::quiet_NaN(), 0};
  const Vector3 toEye = sight.eye - scene.center;
  // A point is before the horizon when its dot product exceeds the radius. The slack keeps the
  // corners of triangles that cross the limb: with radius 1 and distance 3 the limit is 0.7
  // instead of 1.
  const float horizon = radius - 0.1f * toEye.Length();
  std::vector<Vector2> places;
  places.reserve(_normals.size());
  for (const Vector3& normal : _normals) {
    const bool isHidden = Dot(normal, toEye) < horizon;
    places.push_back(isHidden ? hidden : sight.WorldToScreenPoint(scene.center + normal * radius).XY());
  }

  // Only the triangles that face the eye, and their corners. Lights are seen on some of them.
  constexpr float lightsOut = 0.04f;
  _sphere.places.clear();
  _sphere.texels.clear();
  _sphere.indexes.clear();
  std::vector<Light> lights;
  lights.reserve(_normals.size());
  std::vector<int> dark;
  dark.reserve(_triangles.size());
  // Maps a corner of the full grid to its index in the shorter lists of this drawing, -1 until a
  // triangle first uses it. lights runs parallel to _sphere.places, so draw can colour them in
  // order.
  std::vector<int> taken(_normals.size(), -1);
  for (std::size_t i = 0; i < _triangles.size(); i += 3) {
    const int a = _triangles[i], b = _triangles[i + 1], c = _triangles[i + 2];
    const Vector2 ab = places[b] - places[a], ac = places[c] - places[a];
    // Keeps the winding that faces the eye. It has to stay a negated <: with the NaN of a hidden
    // corner the comparison is false, so the triangle is dropped.
    if (!(ab.x * ac.y < ab.y * ac.x)) continue;
    for (const int corner : {a, b, c}) {
      if (taken[corner] < 0) {
        taken[corner] = static_cast<int>(lights.size());
        const Vector3& normal = _normals[corner];
        const Vector3 point = scene.center + normal * radius;
        _sphere.places.push_back(places[corner]);
        _sphere.texels.push_back(_texels[corner]);
        lights.push_back({SunHeight(scene, normal), std::max(0.f, Dot(normal, (sight.eye - point).Normalized()))});
      }
      _sphere.indexes.push_back(taken[corner]);
    }
    const auto sunAt = [&](int corner) { return lights[taken[corner]].sun; };
    if (std::min({sunAt(a), sunAt(b), sunAt(c)}) < lightsOut) {
      for (const int corner : {a, b, c}) dark.push_back(taken[corner]);
    }
  }

  const auto draw = [&](const Engine::MeshLook& look, auto colorOf) {
    _sphere.colors.clear();
    for (const Light& light : lights) _sphere.colors.push_back(colorOf(light));
    canvas.DrawMesh(_sphere, look);
  };

  // Measured at the point nearest to the eye, where the picture is largest. A focus of 1000,
  // radius 1 and distance 3 give 500 dots a radian, about 8.7 a degree.
  const float dotsADegree =
      sight.focus * radius / (Distance(sight.eye, scene.center) - radius) * Engine::DegreesToRadians;
  const Engine::MeshLook day = DayLook(EarthFiles::Day, dotsADegree);
  draw(day.texture ? day : Engine::MeshLook{.color = _halo.WithAlpha(1)},
       [&](const Light& light) { return Lerp(_nightTint, Color::White(), SmoothStep(-0.12f, 0.14f, light.sun)); });
  if (_hasNight) {
    // Draws the lights on the dark triangles alone; on the others their opacity would be 0, as the
    // sun there is at least at lightsOut. The second swap is needed because the haze covers the
    // whole globe.
    _sphere.indexes.swap(dark);
    draw(LookOf(Single<EarthFiles>().Picture(EarthFiles::Lights), dotsADegree), [](const Light& light) {
      return Color::White().WithAlpha(SmoothStep(lightsOut, -0.14f, light.sun) * SmoothStep(0, 0.3f, light.facing));
    });
    _sphere.indexes.swap(dark);
  }
  // Haze grows with the cube of the slant, from 0 in the middle to 0.5 at the limb. On the night
  // side 0.18 of it remains, so the dark limb gets 0.09.
  draw({}, [&](const Light& light) {
    const float slant = 1 - light.facing;
    const float byDay = 0.5f * slant * slant * slant + 0.13f * SmoothStep(0.1f, 1, light.sun);
    return _haze.WithAlpha(byDay * Engine::Lerp(0.18f, 1, SmoothStep(-0.2f, 0.2f, light.sun)));
  });
}

// The air, seen from the side. It hides that the sphere has corners.
void RoundEarth::DrawRim(Canvas& canvas, const Scene& scene, float outline) const {
  // The widths grow with the globe: at an outline of 960 the unit is 2, and the outermost ring
  // lies 112 dots outside.
  const float unit = outline / DesignedOutline;
  constexpr float outside[] = {-14, -8, -4, -1.5f, 0.5f, 3, 7, 13, 22, 36, 56};
  struct Ring {
    Color byDay;
    float density;
    float dusk;
  };
  std::vector<float> radii;
  std::vector<Ring> rings;
  for (const float x : outside) {
    const float density = x < 0 ? std::exp((x + 1) / 3.5f) : 0.45f * std::exp(-x / 5) + 0.55f * std::exp(-x / 18);
    radii.push_back(outline + x * unit);
    rings.push_back({Lerp(_innerRim, _outerRim, x / 12), density, _hasNight ? _duskRim.a * SmoothStep(8, 0, x) : 0});
  }
  rings.front().density = rings.back().density = 0;
  const Mesh rim = Rings(scene.sight.center, radii, 160, [&](Vector2 direction) {
    const float sun = SunHeight(scene, direction);
    // The dusk colour peaks where the sun is on the horizon and is gone at a height of 0.2 to
    // either side. Outwards, ring.dusk ends it 8 units beyond the outline.
    return [&, day = SmoothStep(-0.3f, 0.25f, sun), dusk = SmoothStep(0.2f, 0, std::abs(sun))](std::size_t i) {
      const Ring& ring = rings[i];
      return Lerp(Lerp(_nightRim, ring.byDay, day), _duskRim, ring.dusk * dusk).WithAlpha(ring.density);
    };
  });
  canvas.DrawMesh(rim, {});
}
