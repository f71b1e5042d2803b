#pragma once

#include <vector>

#include "engine/ui/Arrange.h"
#include "engine/ui/ScrollView.h"
#include "game/foundation/Engine.h"

// What rows, columns and anchors can't do alone.

// One of several layouts that take each other's place.
class LoneLayout : public Component {
 public:
  void Show() { SetVisible(true); }
  void Hide() { SetVisible(false); }
  const ReadOnlyProperty<bool>& IsVisible() const { return _isVisible; }

  FIELDS(LoneLayout, Component, _elements)
  OPERATIONS(LoneLayout, Show, Hide)

 private:
  void SetVisible(bool visible);

  Property<bool> _isVisible;
  std::vector<Ref<Engine::Object>> _elements;  // shown and hidden together
};

// Showing one hides the others. By itself it has all that are below it.
class LoneLayoutGroup : public Component {
 public:
  FIELDS(LoneLayoutGroup, Component, _layouts)

 protected:
  void OnCreated() override;

 private:
  std::vector<Ref<LoneLayout>> _layouts;
};

enum class WidgetResizerMode { Fixe = 0, Adaptative = 1 };
ENUM_NAMES(WidgetResizerMode, Fixe, Adaptative)

// In a row that fits its children: keeps its width, or shares what is left with the others of its kind.
class WidgetWidthResizerElement : public Component {
 public:
  void SetResizerMode(WidgetResizerMode mode);

  FIELDS(WidgetWidthResizerElement, Component, _resizerMode)

 protected:
  void OnCreated() override { SetResizerMode(_resizerMode); }

 private:
  WidgetResizerMode _resizerMode = WidgetResizerMode::Fixe;
};
