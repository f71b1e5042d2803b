#pragma once

#include <vector>

#include "engine/ui/ScrollView.h"
#include "game/foundation/Engine.h"
#include "game/ui/controls/ButtonLooks.h"

// Buttons that scroll a long list to its sections; the one of the section in view is selected.
class ScrollingButtonSelectors : public Component {
 public:
  void InitializeSelectors(std::vector<Ref<ButtonSelector>> selectors);
  // Where each section starts, in units from the left end of the list.
  void InitializeSeparatorPositions(std::vector<float> positions) { _separatorPositions = std::move(positions); }
  void GoToPosition(int separatorIndex);

  FIELDS(ScrollingButtonSelectors, Component, _scrollView)

 private:
  float Range() const;  // how far the list can be moved
  void OnScrollChanged();
  void Select(std::size_t index) const;

  Ref<Engine::ScrollView> _scrollView;
  std::vector<Ref<ButtonSelector>> _buttonSelectors;
  std::vector<float> _separatorPositions;
  Engine::Tween _way;  // while it runs, the scrolling doesn't select
};
