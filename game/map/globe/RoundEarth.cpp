#include "game/map/globe/RoundEarth.h"

#include "game/map/globe/PlanetGeometry.h"

using Engine::Canvas;
using Engine::Mesh;

COMPONENT(RoundEarth)

namespace {

constexpr int Meridians = 144;
constexpr int Parallels = 72;
constexpr int StarCount = 900;
constexpr Vector2 StarField{2560, 1440};  // in units of the design: it covers phones and tablets
constexpr float DesignedOutline = 480;    // the radius for which the rim's widths are given

// Circles around `center`, joined to each other. `colorOf` is asked with a circle's radius and a direction, y upwards.
template <class F>
void AddRings(Mesh& mesh, Vector2 center, std::span<const float> radii, int sides, F colorOf) {
  const int first = static_cast<int>(mesh.places.size());
  for (int side = 0; side <= sides; ++side) {
    const float angle = 2 * Engine::Pi * static_cast<float>(side % sides) / static_cast<float>(sides);
    const Vector2 direction{std::cos(angle), std::sin(angle)};
    for (const float radius : radii) {
      mesh.places.push_back(center + direction * radius);
      mesh.colors.push_back(colorOf(radius, direction));
    }
  }
  mesh.AddGrid(first, static_cast<int>(radii.size()), sides + 1);
}

Mesh MakeStars() {
  Mesh stars;
  Random dice(1);  // the same sky every time
  for (int star = 0; star < StarCount; ++star) {
    const Vector2 place = Vector2{dice.Value() - 0.5f, dice.Value() - 0.5f} * StarField;
    const float brightness = std::pow(dice.Value(), 4.f);
    const Color color = Lerp(Color::FromRgba(0xA9CBFFFF), Color::FromRgba(0xFFF2DCFF), dice.Value());
    const float radii[] = {0, 1.5f + 1.6f * brightness};
    AddRings(stars, place, radii, 6,
             [&](float radius, Vector2) { return color.WithAlpha(radius > 0 ? 0 : 0.22f + 0.78f * brightness); });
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

void RoundEarth::OnLateUpdate() {
  if (const Scene now = SceneNow(); std::exchange(_last, now) != now) SetDrawingDirty();
}

// The sine of the sun's angle over the horizon.
float RoundEarth::SunHeight(const Scene& scene, const Vector3& normal) const {
  return _hasNight ? Dot(normal, scene.toSun) : 0.3f + 0.5f * Dot(normal, scene.sight.up * 0.4f - scene.sight.forward);
}

void RoundEarth::Draw(Canvas& canvas, Vector2 size) const {
  if (_normals.empty()) {
    for (int row = 0; row <= Parallels; ++row) {
      for (int column = 0; column <= Meridians; ++column) {
        const Vector2 texel{static_cast<float>(column) / Meridians, static_cast<float>(row) / Parallels};
        _texels.push_back(texel);
        _normals.push_back(PlanetGeometryUtils::ToCartesian(90 - 180 * texel.y, 360 * texel.x - 180, 1).Normalized());
      }
    }
    _sphere.AddGrid(0, Meridians + 1, Parallels + 1);
    _triangles = _sphere.indexes;
    _stars = MakeStars();
  }
  const Scene scene = SceneNow();
  const float radius = PlanetConstants::Radius * scene.scale;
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
  std::array<float, 12> radii;
  for (std::size_t i = 0; i < radii.size(); ++i) {
    radii[i] = outline * Engine::Lerp(0.98f, Reach, static_cast<float>(i) / (radii.size() - 1));
  }
  Mesh halo;
  AddRings(halo, scene.sight.center, radii, 64, [&](float radius, Vector2 direction) {
    const float sun = SunHeight(scene, scene.sight.right * direction.x + scene.sight.up * direction.y);
    const float near = Engine::InverseLerp(Reach, 1, radius / outline);
    return _halo.WithAlpha(_halo.a * near * near * Engine::Lerp(0.55f, 1, SmoothStep(-0.9f, 0.6f, sun)));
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
  std::vector<Vector2> places;
  places.reserve(_normals.size());
  for (const Vector3& normal : _normals) {
    places.push_back(sight.WorldToScreenPoint(scene.center + normal * radius).XY());
  }

  // Only the triangles that face the eye, and their corners.
  _sphere.places.clear();
  _sphere.texels.clear();
  std::vector<int> front;
  std::vector<Light> lights;
  std::vector<int> taken(_normals.size(), -1);
  for (std::size_t i = 0; i < _triangles.size(); i += 3) {
    const int a = _triangles[i], b = _triangles[i + 1], c = _triangles[i + 2];
    const Vector2 ab = places[b] - places[a], ac = places[c] - places[a];
    if (ab.x * ac.y >= ab.y * ac.x) continue;
    for (const int corner : {a, b, c}) {
      if (taken[corner] < 0) {
        taken[corner] = static_cast<int>(lights.size());
        const Vector3& normal = _normals[corner];
        const Vector3 point = scene.center + normal * radius;
        _sphere.places.push_back(places[corner]);
        _sphere.texels.push_back(_texels[corner]);
        lights.push_back({SunHeight(scene, normal), std::max(0.f, Dot(normal, (sight.eye - point).Normalized()))});
      }
      front.push_back(taken[corner]);
    }
  }

  // Once over all that have something to show.
  const auto draw = [&](const Engine::MeshLook& look, auto colorOf) {
    _sphere.colors.clear();
    for (const Light& light : lights) _sphere.colors.push_back(colorOf(light));
    _sphere.indexes.resize(front.size());
    const Color* const colors = _sphere.colors.data();
    int* end = _sphere.indexes.data();
    for (std::size_t i = 0; i < front.size(); i += 3) {
      if (colors[front[i]].a + colors[front[i + 1]].a + colors[front[i + 2]].a == 0) continue;
      for (std::size_t corner = 0; corner < 3; ++corner) *end++ = front[i + corner];
    }
    _sphere.indexes.resize(static_cast<std::size_t>(end - _sphere.indexes.data()));
    canvas.DrawMesh(_sphere, look);
  };

  const float dotsADegree =
      sight.focus * radius / (Distance(sight.eye, scene.center) - radius) * Engine::DegreesToRadians;
  const Engine::MeshLook day = DayLook(EarthFiles::Day, dotsADegree);
  draw(day.texture ? day : Engine::MeshLook{.color = _halo.WithAlpha(1)},
       [&](const Light& light) { return Lerp(_nightTint, Color::White(), SmoothStep(-0.12f, 0.14f, light.sun)); });
  if (_hasNight) {
    draw(LookOf(Single<EarthFiles>().Picture(EarthFiles::Lights), dotsADegree), [](const Light& light) {
      return Color::White().WithAlpha(SmoothStep(0.04f, -0.14f, light.sun) * SmoothStep(0, 0.3f, light.facing));
    });
  }
  draw({}, [&](const Light& light) {
    const float slant = 1 - light.facing;
    const float byDay = 0.5f * slant * slant * slant + 0.13f * SmoothStep(0.1f, 1, light.sun);
    return _haze.WithAlpha(byDay * Engine::Lerp(0.18f, 1, SmoothStep(-0.2f, 0.2f, light.sun)));
  });
}

// The air, seen from the side. It hides that the sphere has corners.
void RoundEarth::DrawRim(Canvas& canvas, const Scene& scene, float outline) const {
  const float unit = outline / DesignedOutline;
  std::vector<float> radii;
  for (const float outside : {-14.f, -8.f, -4.f, -1.5f, 0.5f, 3.f, 7.f, 13.f, 22.f, 36.f, 56.f}) {
    radii.push_back(outline + outside * unit);
  }
  Mesh rim;
  AddRings(rim, scene.sight.center, radii, 160, [&](float radius, Vector2 direction) {
    const float x = (radius - outline) / unit;
    const float density = x < 0 ? std::exp((x + 1) / 3.5f) : 0.45f * std::exp(-x / 5) + 0.55f * std::exp(-x / 18);
    const float sun = SunHeight(scene, scene.sight.right * direction.x + scene.sight.up * direction.y);
    Color color = Lerp(_nightRim, Lerp(_innerRim, _outerRim, x / 12), SmoothStep(-0.3f, 0.25f, sun));
    if (_hasNight) color = Lerp(color, _duskRim, _duskRim.a * SmoothStep(0.2f, 0, std::abs(sun)) * SmoothStep(8, 0, x));
    return color.WithAlpha(radius == radii.front() || radius == radii.back() ? 0 : density);
  });
  canvas.DrawMesh(rim, {});
}
