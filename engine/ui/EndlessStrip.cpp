#include "engine/ui/EndlessStrip.h"

#include <cmath>

#include "engine/scene/Game.h"

namespace Engine {

COMPONENT(EndlessStrip)

void EndlessStrip::CenterOn(int cell) {
  const auto count = static_cast<float>(CellCount());
  if (count == 0) return;
  const float ahead = std::fmod(static_cast<float>(cell) - _target, count);
  _target += ahead < 0 ? ahead + count : ahead;
}

void EndlessStrip::OnUpdate() {
  if (AtRest()) return;
  const auto seconds = static_cast<float>(Game::Current().Clock().Delta());
  _place += (_target - _place) * (1 - std::exp(-_strength * seconds));
  if ((_target - _place) * _pitch < 1) {
    // Counted from the beginning again, so that it stays exact however long it runs.
    _place = _target = std::fmod(_target, static_cast<float>(CellCount()));
  }
  Arrange();
}

void EndlessStrip::Arrange() {
  const auto count = static_cast<float>(CellCount());
  for (int i = 0; Engine::Object * cell : Object()->Children()) {
    // From half the strip above the middle to half of it below.
    const float distance = std::remainder(static_cast<float>(i++) - _place, count);
    Rect::Of(*cell).SetAnchoredPosition({0, distance * _pitch});
  }
}

}  // namespace Engine
