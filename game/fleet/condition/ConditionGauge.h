#pragma once

#include <string_view>

#include "game/ui/controls/UIGauge.h"

// Wear or age: a caption, the figure and a bar, in the colour of its stage. Its layouts: "fleet/condition/wear" and
// "fleet/condition/age".
class ConditionGauge : public Component {
 public:
  void ShowWear(float wear, std::string_view pattern = "0.###");
  void ShowMark(double mark);
  void ShowMark(std::string_view mark);  // as the server writes it; one that can't be read has no bar

  FIELDS(ConditionGauge, Component, _figure, _bar)

 private:
  void Show(const std::string& text, float share, const Color& color);
  void Show(const std::string& text, double mark);

  Ref<Engine::Label> _figure;
  Ref<Engine::Image> _bar;
};
