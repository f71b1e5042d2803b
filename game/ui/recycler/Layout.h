#pragma once

#include <cstddef>
#include <cstdint>
#include <map>
#include <utility>
#include <vector>

#include "engine/ui/Arrange.h"
#include "game/ui/recycler/Adapter.h"

namespace RidiridoRV {

class RecyclerViewScrollRect;
using Engine::Axis;

// The lengths of the cells of a list, one behind the other with the same space between them. Where one begins is found
// as quickly in a long list as in a short one.
class CellLengths {
 public:
  std::size_t Count() const { return _lengths.size(); }
  float operator[](std::size_t cell) const { return _lengths[cell]; }
  double StartOf(std::size_t cell) const;
  double Total() const;
  std::size_t At(double distance) const;  // the one that ends there or later, with its space; Count(): none

  void SetSpacing(float spacing) { _spacing = spacing; }
  void Insert(std::size_t at, float length);
  void Remove(std::size_t at);
  void Move(std::size_t from, std::size_t to);
  void Set(std::size_t cell, float length);
  void Resize(std::size_t count);
  void Clear() { Resize(0); }

 private:
  void ForgetFrom(std::size_t cell) const { _sums.resize(std::min(_sums.size(), cell + 1)); }
  void SumUpTo(std::size_t cell) const;

  float _spacing = 0;
  std::vector<float> _lengths;
  mutable std::vector<double> _sums{0};  // of the lengths before each cell, as far as somebody asked
};

// Where the rows of a list go. It grows along one axis, away from its beginning; distances are measured from there.
class Layout : public Component {
 public:
  enum class Direction : std::uint8_t { Start, End };  // left or top, right or bottom
  friend ENUM_NAMES(Direction, Start, End);
  enum class ChildSizeControl : std::uint8_t { None, Fit, Expand };  // what becomes of a row's size across the list
  friend ENUM_NAMES(ChildSizeControl, None, Fit, Expand);

  Axis ExpandingAxis() const { return _orientation; }
  Axis FixedAxis() const { return _orientation == Axis::Horizontal ? Axis::Vertical : Axis::Horizontal; }
  Direction ExpandingDirection() const { return _expandingDirection; }
  Direction Beginning() const { return _expandingDirection == Direction::End ? Direction::Start : Direction::End; }

  void SetPadding(const Engine::Padding& padding);
  float ExpandingSize() const;  // of the whole list
  float ViewportLength() const;
  float ScrollDistance() const;  // how much of the list has passed
  void ScrollTo(float distance);

  ViewHolder* GetViewHolderForAdapterPosition(int position) const;
  ViewHolder* GetFirstVisibleViewHolder() const;
  ViewHolder* GetLastVisibleViewHolder() const;

  // A row, and whether all of it can be seen: first those that can, then each change.
  using Visibility = std::pair<Ref<ViewHolder>, bool>;
  Observable<Visibility> ViewHolderVisibilityChange() const;

  // A vertical list that grows downward keeps the bottom padding above its first row, and the top one below its last.
  FIELDS(Layout, Component, _extendedRecyclingZonePercentage, _disableRecycling, _padding, _orientation,
         _expandingDirection, _childSizeControl, _consideredNextItemAnchor)

 protected:
  // Cells lie along the list: items, or lines of items.
  virtual std::size_t CellOf(int position) const = 0;
  virtual int FirstPositionIn(std::size_t cell) const = 0;
  virtual float Spacing() const = 0;
  virtual float MaximumLengthAcross() const = 0;  // of a row
  // The middle of a row, along the list from where its cell begins.
  virtual float MiddleAlong(const ViewHolder& row) const = 0;
  virtual float MiddleAcross(const ViewHolder& row) const = 0;  // from the left or from the top
  virtual void InsertItem(int position) = 0;
  virtual void RemoveItem(int position) = 0;
  virtual void MoveItem(int from, int to) = 0;
  virtual void ResizeItem(int position, float length) = 0;
  virtual void BeforeMeasuring() const {}  // the cells are about to be read

  float ViewportLength(Axis axis) const;
  float PreferredLength(int position) const;
  int ItemCount() const { return _adapter->Count(); }

  Engine::Padding _padding;
  mutable CellLengths _cells;

 private:
  friend class RecyclerView;
  friend class Scroller;

  void Connect(RecyclerViewScrollRect& scrollRect, Adapter& adapter);

  // What is shown keeps its place on the screen, whatever happens before it.
  void OnItemsInserted(int start, int count);
  void OnItemsRemoved(int start, int count);
  void OnItemsMoved(int from, int to);
  void OnItemSizeChanged(int position, float length);
  void BeforeChange();
  void MoveContent(float distance) const;
  void Settle();  // once a frame, and before anybody scrolls
  void Clear();

  // Rows that can be seen now, and a little more.
  int FirstPositionInZone() const;
  bool ReachesZone(int position) const;
  void Attach(ViewHolder& row);
  void Place(ViewHolder& row);
  void Detach(ViewHolder& row);
  std::vector<Ref<ViewHolder>> TakeDetached() { return std::exchange(_detached, {}); }
  bool IsVisible(const ViewHolder& row) const;
  void SetFullyVisible(ViewHolder& row, bool fullyVisible);
  void Renumber(std::map<int, Ref<ViewHolder>> views);

  const CellLengths& Cells() const;
  float StartOf(int position) const;
  int ComputeAdapterPosition(float distance) const;
  float LeadingPadding() const;
  float Sign() const;  // 1 when the list grows right or up
  Vector2 OnScreen(float along, float across) const;
  float ZoneMargin() const { return ViewportLength() * _extendedRecyclingZonePercentage / 2; }
  Engine::Rect& Content() const;

  float _extendedRecyclingZonePercentage = 0.25f;  // of the viewport: so far from it, on both sides, rows are kept
  bool _disableRecycling = false;
  Axis _orientation = Axis::Vertical;
  Direction _expandingDirection = Direction::End;
  ChildSizeControl _childSizeControl = ChildSizeControl::Expand;
  float _consideredNextItemAnchor = 1.5f;  // 1: an item counts until it has passed, 2: until the next one begins

  Ref<RecyclerViewScrollRect> _scrollRect;
  Ref<Adapter> _adapter;
  std::map<int, Ref<ViewHolder>> _views;
  std::vector<Ref<ViewHolder>> _detached;
  int _anchor = ViewHolder::NoPosition;  // the item that keeps its place
  float _anchorStart = 0;                // where it was before the changes
  bool _changed = false;
  Subject<Visibility> _visibilityChanges;
};

// One item after the other.
class LinearLayout : public Layout {
 public:
  enum class LayoutAnchor : std::uint8_t { Start, Center, End };
  friend ENUM_NAMES(LayoutAnchor, Start, Center, End);

  FIELDS(LinearLayout, Layout, (_childAlignmentOnFixedAxis, "childAlignment"), _spacing)

 protected:
  std::size_t CellOf(int position) const override { return static_cast<std::size_t>(position); }
  int FirstPositionIn(std::size_t cell) const override { return static_cast<int>(cell); }
  float Spacing() const override { return _spacing; }
  float MaximumLengthAcross() const override;
  float MiddleAlong(const ViewHolder& row) const override;
  float MiddleAcross(const ViewHolder& row) const override;
  void InsertItem(int position) override { _cells.Insert(CellOf(position), PreferredLength(position)); }
  void RemoveItem(int position) override { _cells.Remove(CellOf(position)); }
  void MoveItem(int from, int to) override { _cells.Move(CellOf(from), CellOf(to)); }
  void ResizeItem(int position, float length) override;

 private:
  LayoutAnchor _childAlignmentOnFixedAxis = LayoutAnchor::Center;
  float _spacing = 0;
};

// Lines of equally wide cells, each line as long as its longest item.
class GridLayout : public Layout {
 public:
  FIELDS(GridLayout, Layout, (_cellCountOnFixedAxis, "cellCount"), _cellSize, _spacing, _childAlignment)

 protected:
  std::size_t CellOf(int position) const override { return static_cast<std::size_t>(position / CellsAcross()); }
  int FirstPositionIn(std::size_t cell) const override { return static_cast<int>(cell) * CellsAcross(); }
  float Spacing() const override { return Engine::On(ExpandingAxis(), _spacing); }
  float MaximumLengthAcross() const override;
  float MiddleAlong(const ViewHolder& row) const override;
  float MiddleAcross(const ViewHolder& row) const override;
  void InsertItem(int position) override { ChangedFrom(position); }
  void RemoveItem(int position) override { ChangedFrom(position); }
  void MoveItem(int from, int to) override { ChangedFrom(std::min(from, to)); }
  void ResizeItem(int position, float length) override;
  void BeforeMeasuring() const override;

 private:
  float RoomAcross() const { return ViewportLength(FixedAxis()) - _padding.Along(FixedAxis()); }
  int CellsAcross() const;
  float Alignment(Axis axis) const;  // 0 at the left or the top, 1 at the right or the bottom
  void ChangedFrom(int position) { _firstChangedLine = std::min(_firstChangedLine, CellOf(position)); }

  int _cellCountOnFixedAxis = 2;
  float _cellSize = 0;  // above 0: as many cells of this size as find room across, in its middle
  Vector2 _spacing;
  Engine::Align _childAlignment = Engine::Align::MiddleCenter;
  mutable std::size_t _firstChangedLine = 0;  // whose length isn't known any more
};

}  // namespace RidiridoRV
