#pragma once

#include <cstdint>
#include <string>

#include "engine/assets/Asset.h"
#include "engine/ui/Rect.h"
#include "game/foundation/reactive/ModelHolder.h"
#include "game/ui/navigation/SkeletonLoading.h"

namespace Verdure::AdaptedViews {
class AdaptedView;
}

namespace RidiridoRV {

class RecyclerView;

// A kind of row, shared by an adapter and its templates.
class ViewType : public Engine::Asset {
 public:
  operator std::uint32_t() const { return _value; }

  FIELDS(ViewType, Engine::Asset, _value)

 private:
  std::uint32_t _value = 0;
};

// On the template of which the rows of a list are copies. A row that leaves the screen comes back as another one.
class ViewHolder : public Component {
 public:
  static constexpr int NoPosition = -1;

  virtual std::uint32_t ViewType() const { return 0; }
  int AdapterPosition() const { return _adapterPosition; }
  int LayoutPosition() const { return _layoutPosition; }  // among the rows that are there
  const std::string& StableId() const { return _stableId; }
  bool IsFullyVisible() const { return _isFullyVisible; }

  void Bind(const AnyModel& data);
  Engine::Rect& Rect() const { return Engine::Rect::Of(*Object()); }
  float GetSize(Engine::Axis axis) const { return Rect().Length(axis); }

  FIELDS(ViewHolder, Component, _hasFixedSize)

 protected:
  virtual void BindData(const AnyModel& data) = 0;
  void OnSizeChanged() override;

 private:
  friend class RecyclerView;
  friend class Layout;
  friend class Verdure::AdaptedViews::AdaptedView;

  void SetLayoutPosition(int index);
  void Reset();

  bool _hasFixedSize = true;  // else its content decides
  Ref<RecyclerView> _recyclerView;
  int _adapterPosition = NoPosition;
  int _layoutPosition = NoPosition;
  std::string _stableId;
  bool _isDataValid = false;
  bool _isFullyVisible = false;
};

// Puts the item into the model holder of its object, for the views below.
class ReactiveViewHolder : public ViewHolder {
 public:
  std::uint32_t ViewType() const override { return _viewType ? std::uint32_t{*_viewType} : 0; }

  FIELDS(ReactiveViewHolder, ViewHolder, _viewType)

 protected:
  void BindData(const AnyModel& data) override;

 private:
  Ref<RidiridoRV::ViewType> _viewType;  // for lists with several kinds of rows
};

// The same for items that may still be on their way: while one says that it IsLoading, the row shows its skeleton.
class SkeletonableViewHolder : public ReactiveViewHolder {
 public:
  FIELDS(SkeletonableViewHolder, ReactiveViewHolder)

 protected:
  void BindData(const AnyModel& data) final;
  virtual void BindDataWhenNotDisplayingSkeleton(const AnyModel& data) { ReactiveViewHolder::BindData(data); }

 private:
  bool IsDisplayingSkeleton(const AnyModel& data) const;
};

// Headers, separators, a line that says that there is nothing.
class NoDataViewHolder : public ReactiveViewHolder {
 public:
  FIELDS(NoDataViewHolder, ReactiveViewHolder)

 protected:
  void BindData(const AnyModel&) override {}
};

}  // namespace RidiridoRV
