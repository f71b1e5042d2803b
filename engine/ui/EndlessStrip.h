#pragma once

#include "engine/ui/Rect.h"

namespace Engine {

// Its children are cells below each other that come round again, like the symbols of a slot machine's reel. A spring
// pulls the chosen one to the middle, always the same way round. Inside a Clip.
class EndlessStrip : public Component {
 public:
  // A second call goes on from the cell of the first, however far the strip has come.
  void CenterOn(int cell);
  // Each frame covers 1 - e^(-strength * seconds) of the way that is left.
  void SetStrength(float strength) { _strength = strength; }
  bool AtRest() const { return _place == _target; }
  int CellCount() const { return Object()->ChildCount(); }

  FIELDS(EndlessStrip, Component, _pitch, _strength)

 protected:
  void OnEnabled() override { Arrange(); }

 private:
  void OnUpdate() override;
  void Arrange();

  float _pitch = 100;  // units from cell to cell
  float _strength = 8;
  float _place = 0;  // the cell in the middle
  float _target = 0;
};

}  // namespace Engine
