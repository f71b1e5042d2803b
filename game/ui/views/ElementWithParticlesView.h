#pragma once

#include "engine/ui/Graphic.h"
#include "game/foundation/Engine.h"

enum class HighlightSize { Medium, Big };
ENUM_NAMES(HighlightSize, Medium, Big)

// Draws the player's eye to its widget, with the particles of the guided tours.
class ElementWithParticlesView : public Component {
 public:
  static float GetSize(HighlightSize size);
  static Vector2 GetLocalPositionOffsetInScreenPosition(const Engine::Graphic& widget);  // from its pivot to its middle

  void ShowParticules();
  void HideParticules();
  void UpdateSize();
  void AdjustPositionBasedOnWidgetPivot();

  FIELDS(ElementWithParticlesView, Component, _size)
  OPERATIONS(ElementWithParticlesView, ShowParticules, HideParticules)

 private:
  HighlightSize _size = HighlightSize::Medium;
  Ref<Engine::Object> _particles;
};
