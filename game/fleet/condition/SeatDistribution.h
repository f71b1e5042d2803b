#pragma once

#include "game/ui/controls/UIGauge.h"

// A cabin by what its classes and its cargo weigh. Its layout: "fleet/condition/seats".
class AircraftSeatDistributionView : public Component {
 public:
  // The tonnes that a seat counts for.
  static constexpr float ECO_PAYLOAD_FACTOR = 0.1f;
  static constexpr float BUS_PAYLOAD_FACTOR = 0.125f;
  static constexpr float FIRST_PAYLOAD_FACTOR = 0.15f;

  // In tonnes: the cargo that it is set up for, and all that its model lifts.
  void Init(int eco, int bus, int first, float payload, float modelPayload);

  FIELDS(AircraftSeatDistributionView, Component, _totalSeatLabel, _stackedGauge, _payloadLabel, _cargoObject,
         _payloadGauge)

 private:
  Ref<Engine::Label> _totalSeatLabel;
  Ref<GaugeDiagram> _stackedGauge;
  Ref<Engine::Label> _payloadLabel;
  Ref<Engine::Object> _cargoObject;
  Ref<UIGauge> _payloadGauge;
};
