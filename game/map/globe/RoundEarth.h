#pragma once

#include "engine/ui/Space.h"
#include "game/map/earth/EarthFiles.h"

// The earth as a camera sees it that looks at its centre: lit by the sun, in its air, before the stars. It fills the
// screen, and stands in space where the Pose of its object says.
class RoundEarth final : public EarthGraphic {
 public:
  bool HasNight() const { return _hasNight; }  // without, all that is seen is lit
  void SetNight(bool hasNight) { ChangeLook(_hasNight, hasNight); }

  FIELDS(RoundEarth, EarthGraphic, _camera, _sun, _halo, _nightTint, _haze, _innerRim, _outerRim, _nightRim, _duskRim)

 protected:
  void OnCreated() override;
  void Draw(Engine::Canvas& canvas, Vector2 size) const override;

 private:
  // All that a picture depends on.
  struct Scene {
    Engine::Sight sight;
    Vector3 center;
    float scale = 1;
    Vector3 toSun;
    Engine::Outlook Outlook() const;
  };

  void OnLateUpdate() override;
  Scene SceneNow() const;
  float SunHeight(const Scene& scene, const Vector3& normal) const;
  float SunHeight(const Scene& scene, Vector2 direction) const;  // at the outline
  void DrawSky(Engine::Canvas& canvas, const Scene& scene, float outline) const;
  void DrawSphere(Engine::Canvas& canvas, const Scene& scene) const;
  void DrawRim(Engine::Canvas& canvas, const Scene& scene, float outline) const;

  Ref<Engine::Camera> _camera;
  Ref<Engine::Pose> _sun;  // shines along its z
  Color _halo;
  Color _nightTint;
  Color _haze;
  Color _innerRim;
  Color _outerRim;
  Color _nightRim;
  Color _duskRim;

  bool _hasNight = true;
  mutable Engine::Outlook _outlook;  // when it was drawn
  Vector3 _toSun;
  mutable Engine::Mesh _sphere;
  mutable std::vector<Vector2> _texels;  // made when it is first drawn, with the next two
  mutable std::vector<Vector3> _normals;
  mutable std::vector<int> _triangles;  // also those that face away
  mutable Engine::Mesh _stars;          // around the middle of the screen
  mutable Vector2 _skySize;             // for which they were made
};
