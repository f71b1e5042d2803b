/*
 * Lists the fields of the globe's control settings for the engine and registers the asset that
 * holds them.
 */
#include "game/map/globe/PlanetParameters.h"

FIELDS_DEFINED(PlanetControllerParametersScriptable, Engine::Asset, RotationSpeed, RotationFocusSpeed, RotationYDamping,
               RotationXStabilisationFactor, MinYAngle, MaxYAngle, ZoomSpeed, DefaultZoom, MinZoom, MaxZoom,
               ThresholdZoomToVectorialMap, VectorialMaxZoom, ThresholdZoomToPlanetMap)
ASSET(PlanetControllerParametersScriptable)
