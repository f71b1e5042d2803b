#pragma once

#include "engine/assets/Asset.h"

// How the globe answers the fingers, and where it gives way to the flat map. Zooms are fields of view in degrees.
class PlanetControllerParametersScriptable : public Engine::Asset {
 public:
  float RotationSpeed = 0;  // degrees for a dot of the finger's way and a degree of the field of view
  float RotationFocusSpeed = 0;
  float RotationYDamping = 0;
  float RotationXStabilisationFactor = 0;
  float MinYAngle = 0;  // of the pitch
  float MaxYAngle = 0;
  float ZoomSpeed = 0;  // degrees for a dot of a pinch
  float DefaultZoom = 0;
  float MinZoom = 0;
  float MaxZoom = 0;
  float ThresholdZoomToVectorialMap = 0;  // of the globe
  float VectorialMaxZoom = 0;             // of the flat map, as the next one
  float ThresholdZoomToPlanetMap = 0;

  FIELDS_DECLARED(PlanetControllerParametersScriptable)
};
