#pragma once

#include <functional>
#include <utility>
#include <vector>

#include "game/ui/filters/Sorting.h"

// What the controls of a footer narrow down, each in turn.
class IFilterResult {
 public:
  virtual ~IFilterResult() = default;
  virtual void Reset() = 0;  // as if there were no filter
};

// A whole list and the part of it that is shown. It tells nobody of a change: its model holder does, after the pass.
template <class T>
class FilterData : public IFilterResult {
 public:
  FilterData() = default;
  explicit FilterData(std::vector<T> model) : _model(std::move(model)), _view(_model) {}

  const std::vector<T>& ModelList() const { return _model; }
  const std::vector<T>& ViewDataList() const { return _view; }

  void Reset() override { _view = _model; }
  void SetView(std::vector<T> toSet) { _view = std::move(toSet); }
  void Keep(const std::function<bool(const T&)>& passes) { std::erase_if(_view, std::not_fn(passes)); }
  void Sort(const Sorting::By<T>& by) { _view = Sorting::Sorted(std::move(_view), by); }

 private:
  std::vector<T> _model;
  std::vector<T> _view;
};
