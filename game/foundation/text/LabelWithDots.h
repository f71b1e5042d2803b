/*
 * A line with a label, a value and dots between them.
 */
#pragma once

#include <string_view>

#include "engine/ui/Graphic.h"
#include "game/foundation/Engine.h"

// "Fuel ......... 1 200 $"
class LabelWithDots : public Component {
 public:
  // Leaves colour and dots as they are, only SetNumberValue adjusts them.
  void SetValue(std::string_view formattedText) { _value->SetText(formattedText); }
  void SetNumberValue(int number);

  FIELDS(LabelWithDots, Component, _parent, _value, _dots)

 private:
  Ref<Engine::Label> _parent;
  Ref<Engine::Label> _value;
  Ref<Engine::Image> _dots;
};
