#include "game/ui/home/ElementResizer.h"

COMPONENT(ElementResizer)

int ElementResizer::GetWidth(bool showFlights, bool showIncome, bool showRanking) {
  const int shown = int{showFlights} + int{showIncome} + int{showRanking};
  return shown == 3 ? Base : shown == 2 ? Resized : Max;
}

void ElementResizer::SetSize(bool showFlights, bool showIncome, bool showRanking) {
  const auto width = static_cast<float>(GetWidth(showFlights, showIncome, showRanking));
  const auto set = [width](Engine::Rect& widget, bool show) {
    widget.Object()->SetActive(show);
    widget.SetWidth(width);
  };
  set(*_flightsWidget, showFlights);
  set(*_incomeWidget, showIncome);
  set(*_rankingWidget, showRanking);
}
