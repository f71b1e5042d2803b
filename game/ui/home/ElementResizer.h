/*
 * Declares a component that divides a fixed width evenly among the blocks that are shown.
 */
#pragma once

#include "engine/ui/Rect.h"
#include "game/foundation/Engine.h"

// Up to three blocks side by side that share the width.
class ElementResizer : public Component {
 public:
  // Nothing is shown by default, so a caller names the blocks it wants.
  struct Blocks {
    bool showFlights = false;
    bool showIncome = false;
    bool showRanking = false;
  };
  static int GetWidth(Blocks blocks);
  void SetSize(Blocks blocks);

  FIELDS(ElementResizer, Component, _flightsWidget, _incomeWidget, _rankingWidget)

 private:
  // Three times Base and twice Resized both make Max; change them together.
  static constexpr int Base = 500;
  static constexpr int Resized = 750;
  static constexpr int Max = 1500;

  Ref<Engine::Rect> _flightsWidget;
  Ref<Engine::Rect> _incomeWidget;
  Ref<Engine::Rect> _rankingWidget;
};
