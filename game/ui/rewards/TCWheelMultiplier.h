#pragma once

#include <string>
#include <vector>

#include "engine/ui/Graphic.h"
#include "game/foundation/Engine.h"

// The days in a row for which the travel-cards wheel pays more and more: the layout ui/rewards/wheelmultipliers.
class TCWheelMultiplier : public Component {
 public:
  class Multiplier;

  // Today's is the one that equals the bonus. Days without a slot are left out, and so are slots without a day.
  void SetMultiplier(const std::vector<float>& multipliers, float bonus);
  float MultiplierBonus() const { return _multiplierBonus; }

  static std::string Write(float multiplier);  // 1.5, with the comma of the player's language

  FIELDS(TCWheelMultiplier, Component)

 private:
  float _multiplierBonus = 0;
};

// One of the days.
class TCWheelMultiplier::Multiplier : public Component {
 public:
  void SetState(bool isActive, int index, float value);

  FIELDS(Multiplier, Component, _active, _inactive, _dayLabel, _multiplierLabel)

 private:
  Ref<Engine::Object> _active;
  Ref<Engine::Object> _inactive;
  Ref<Engine::Label> _dayLabel;
  Ref<Engine::Label> _multiplierLabel;
};
