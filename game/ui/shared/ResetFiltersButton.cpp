/*
 * A click goes through the listed objects in order and resets the filter of each that has one.
 */
#include "game/ui/shared/ResetFiltersButton.h"

COMPONENT(ResetFiltersButton)

void ResetFiltersButton::OnClick() {
  for (const auto& object : _filters) {
    if (auto* filter = object->Get<IResetableFilter>()) filter->ResetFilter();
  }
}
