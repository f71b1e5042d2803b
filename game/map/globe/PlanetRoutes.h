#pragma once

#include "engine/assets/Asset.h"
#include "engine/motion/Curve.h"
#include "game/foundation/Engine.h"

// How routes arch over the globe. The aircraft fly along the same arcs.
class PlanetRouteAppearanceParameters : public Engine::Asset {
 public:
  float LineSize() const;  // in dots of this screen
  float DrawStep() const { return _drawStep >= 0.001f ? std::min(_drawStep, 1.f) : 0.001f; }
  // Lifts the point that lies `time` along the way from `start` to `end`: the longer that is, the higher.
  Vector3 GetBumpPosition(const Vector3& position, const Vector3& start, const Vector3& end, float time,
                          const Vector3& earthCenterPosition) const;

  FIELDS(PlanetRouteAppearanceParameters, Engine::Asset, _routeBumpEffect, _distanceBumpFactor, _lineSize, _drawStep)

 private:
  Engine::Curve _routeBumpEffect;
  float _distanceBumpFactor = 0;
  float _lineSize = 1;  // on a screen 1920 dots wide
  float _drawStep = 0.05f;
};
