/*
 * Links a row of selector buttons and a horizontal scroll view in both directions. A click selects
 * its button and starts a scroll to the section, and scrolling by hand selects the button of the
 * section reached. Both ways end in Select, and the running tween keeps them apart.
 */
#include "game/ui/controls/ScrollingButtonSelectors.h"

#include <algorithm>

COMPONENT(ScrollingButtonSelectors)

void ScrollingButtonSelectors::InitializeSelectors(std::vector<Ref<ButtonSelector>> selectors) {
  _buttonSelectors = std::move(selectors);
  for (std::size_t i = 0; i < _buttonSelectors.size(); ++i) {
    const int index = static_cast<int>(i);
    _buttonSelectors[i]->Button().Clicked().Add(Lifetime(), [this, index] { GoToPosition(index); });
  }
  Select(0);
  _scrollView->Changed().Add(Lifetime(), [this] { OnScrollChanged(); });
}

void ScrollingButtonSelectors::GoToPosition(int separatorIndex) {
  const auto index = static_cast<std::size_t>(separatorIndex);
  Select(index);
  if (index >= _separatorPositions.size()) return;
  const float range = Range();
  // With a range of 600, a section at 300 gives 0.5 and one at 900 stops at 1. A list that fits
  // its viewport has no range to divide by and stays at 0.
  const float part = range > 0 ? std::min(1.f, _separatorPositions[index] / range) : 0;
  _way = _scrollView->ScrollTo({part, _scrollView->Place().y});
}

float ScrollingButtonSelectors::Range() const {
  return _scrollView->Content()->Width() - _scrollView->Viewport()->Width();
}

void ScrollingButtonSelectors::OnScrollChanged() {
  // Otherwise the sections passed on the way would be selected one after another after a click.
  if (_way) return;
  const float moved = _scrollView->Place().x * Range();
  std::size_t section = 0;
  for (std::size_t i = 0; i < _separatorPositions.size(); ++i) {
    // The last match wins, so positions must ascend: with 0, 300 and 700, a move of 350 gives
    // section 1.
    if (_separatorPositions[i] <= moved) section = i;
  }
  Select(section);
}

void ScrollingButtonSelectors::Select(std::size_t index) const {
  for (std::size_t i = 0; i < _buttonSelectors.size(); ++i) _buttonSelectors[i]->ChangeButtonState(i == index);
}
