/*
 * Shows or hides three widgets and gives them one width, chosen by how many are shown.
 */
#include "game/ui/home/ElementResizer.h"

COMPONENT(ElementResizer)

int ElementResizer::GetWidth(Blocks blocks) {
  const int shown = int{blocks.showFlights} + int{blocks.showIncome} + int{blocks.showRanking};
  // The sum stays 1500: three of 500, two of 750 or one of 1500. With none shown it is Max too.
  return shown == 3 ? Base : shown == 2 ? Resized : Max;
}

void ElementResizer::SetSize(Blocks blocks) {
  const auto width = static_cast<float>(GetWidth(blocks));
  const auto set = [width](Engine::Rect& widget, bool show) {
    widget.Object()->SetActive(show);
    widget.SetWidth(width);
  };
  set(*_flightsWidget, blocks.showFlights);
  set(*_incomeWidget, blocks.showIncome);
  set(*_rankingWidget, blocks.showRanking);
}
