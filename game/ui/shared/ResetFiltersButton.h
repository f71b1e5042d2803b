/*
 * Lets one button reset filters of different kinds, which need only implement IResetableFilter.
 */
#pragma once

#include <vector>

#include "game/ui/navigation/BaseControls.h"

class IResetableFilter {
 public:
  virtual ~IResetableFilter() = default;
  virtual void ResetFilter() = 0;
};

class ResetFiltersButton : public BaseButton {
 public:
  FIELDS(ResetFiltersButton, BaseButton, _filters)

 protected:
  void OnClick() override;

 private:
  /* Objects rather than filters: the interface is looked up at the click, and an object without it
     is skipped. */
  std::vector<Ref<Engine::Object>> _filters;
};
