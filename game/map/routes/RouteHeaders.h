/*
 * Two views that get their content through Init. They keep neither the airports nor the aircraft,
 * so whoever shows them has to call Init again when the pair or the aircraft changes.
 */
#pragma once

#include "engine/ui/Graphic.h"
#include "game/foundation/assets/CategoryTextures.h"
#include "game/world/records/Aircrafts.h"
#include "game/world/records/Airports.h"

// What the panels of the modes say about a pair of airports.

class RouteHeaderWithFlagsView : public Component {
 public:
  using Airport = APIJSON::DUV_WORLD::Airport;
  void Init(const Airport& origin, const Airport& destination);

  FIELDS(RouteHeaderWithFlagsView, Component, _title, _originFlagTexture, _destinationFlagTexture,
         _hubAndLineCategoryTextureAdapter, _airportNameLabel)

 private:
  // This label and the two flags have to be assigned, since Init uses them without a test.
  Ref<Engine::Label> _title;
  Ref<Engine::RawImage> _originFlagTexture;
  Ref<Engine::RawImage> _destinationFlagTexture;
  Ref<HubAndLineCategoryTextureAdapter> _hubAndLineCategoryTextureAdapter;  // these two may be missing
  Ref<Engine::Label> _airportNameLabel;
};

class RouteRoundTripInformationView : public Component {
 public:
  using Airport = APIJSON::DUV_WORLD::Airport;
  // The aircraft may be null, in which case the duration is formatted with a speed of 0.
  void Init(const Airport& origin, const Airport& destination, const Ptr<APIJSON::AIRCRAFTS::Aircraft>& aircraft);

  FIELDS(RouteRoundTripInformationView, Component, _distanceLabel, _flightDurationLabel)

 private:
  Ref<Engine::Label> _distanceLabel;
  Ref<Engine::Label> _flightDurationLabel;
};
