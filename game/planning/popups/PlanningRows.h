#pragma once

#include "game/foundation/assets/CategoryTextures.h"
#include "game/world/models/LineInfoAgenda.h"
#include "game/world/records/Fleet.h"

// What several lists of the planning have in common.

inline constexpr int PlanningPageSize = 16;

// Normal when the world doesn't have its hub.
APIJSON::DUV_HUBS::HubStatus HubStatusOf(const APIJSON::DUV_AIRCRAFT::SimpleAircraftProfile& aircraft);

// Where a route leads, and how long the round trip takes.
class PlanningLineView : public Component {
 public:
  void Show(const LineInfoAgenda& line);

  FIELDS(PlanningLineView, Component, _flagTexture, _category, _lineNameLabel, _airportNameLabel, _roundtripLabel)

 private:
  Ref<Engine::RawImage> _flagTexture;
  Ref<HubAndLineCategoryTextureAdapter> _category;
  Ref<Engine::Label> _lineNameLabel;
  Ref<Engine::Label> _airportNameLabel;
  Ref<Engine::Label> _roundtripLabel;
};

// The seats and the hold of an aircraft. A label's parent is its box, which goes when it has nothing to say.
class AircraftCapacityView : public Component {
 public:
  void Show(const APIJSON::DUV_AIRCRAFT::SimpleAircraftProfile& aircraft);

  FIELDS(AircraftCapacityView, Component, _seatsInfoLabel, _cargoInfoLabel)

 private:
  Ref<Engine::Label> _seatsInfoLabel;
  Ref<Engine::Label> _cargoInfoLabel;
};
