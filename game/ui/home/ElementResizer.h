#pragma once

#include "engine/ui/Rect.h"
#include "game/foundation/Engine.h"

// Up to three blocks side by side that share the width.
class ElementResizer : public Component {
 public:
  static int GetWidth(bool showFlights, bool showIncome, bool showRanking);
  void SetSize(bool showFlights, bool showIncome, bool showRanking);

  FIELDS(ElementResizer, Component, _flightsWidget, _incomeWidget, _rankingWidget)

 private:
  static constexpr int Base = 500;
  static constexpr int Resized = 750;
  static constexpr int Max = 1500;

  Ref<Engine::Rect> _flightsWidget;
  Ref<Engine::Rect> _incomeWidget;
  Ref<Engine::Rect> _rankingWidget;
};
