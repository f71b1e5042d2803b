#pragma once

#include <cstdint>
#include <map>
#include <vector>

#include "game/ui/recycler/Scrolling.h"

namespace RidiridoRV {

// The scroll view of a list. It stands still while its screen comes or goes.
class RecyclerViewScrollRect : public Engine::ScrollView {
 public:
  FIELDS(RecyclerViewScrollRect, Engine::ScrollView)

 protected:
  void OnCreated() override;
};

// Shows a list of any length with as many rows as can be seen, and a few to spare. In layouts <list> makes one with a
// LinearLayout, <gridlist> one with a GridLayout; the adapter stands on it or below:
//
//   <list at="fill" spacing="12"><HubPurchaseAdapter itemViewHolder="ui/views/hubline"/></list>
class RecyclerView : public Component, public IDataObservable {
 public:
  static constexpr int NoPosition = ViewHolder::NoPosition;
  using Direction = Layout::Direction;

  RidiridoRV::Scroller& Scroller() { return _scroller; }
  ScrollReachingExtremity& Pagination() { return _pagination; }
  RidiridoRV::Layout& Layout() const { return *_layout; }

  void ScrollToPosition(int position, float offset = 0) { _scroller.JumpToPosition(position, offset); }
  void ScrollToExtremity(Direction direction) { _scroller.JumpToExtremity(direction); }
  void ScrollToBeginning() { ScrollToExtremity(_layout->Beginning()); }
  Routine SmoothScrollToPosition(int position);  // until it is there
  Routine SmoothScrollToExtremity(Direction direction);

  void SetViewsDirty() { _viewDirty = true; }  // the rows are looked at once, at the end of the frame
  // Once, after that; what it changes can still be seen in the same frame.
  void AddPostUpdateViewsCall(Action call);
  void ClearPostUpdateViewsCalls() { _postUpdateViewCalls.clear(); }
  void PrefillPool(std::uint32_t viewType, int amount);

  void NotifyChanged() override;
  void NotifyItemRangeChanged(int start, int count) override;
  void NotifyItemRangeInserted(int start, int count) override;
  void NotifyItemRangeRemoved(int start, int count) override;
  void NotifyItemMoved(int from, int to) override;
  void NotifyItemSizeChanged(const ViewHolder& row);
  void Clear();

  FIELDS(RecyclerView, Component, _poolSizeByViewType, _autoResizeContainer, _smoothScrollCurve)

 protected:
  void OnCreated() override;
  void OnEnabled() override;
  void OnSizeChanged() override;

 private:
  void OnFrame();
  void UpdateViews();
  void GiveUpRowsOutside(int first, int end);
  void CollectDetached();
  ViewHolder* GetRowReadyFor(int position);
  ViewHolder* CreateRow(std::uint32_t viewType);
  void BindRow(ViewHolder& row);
  void TrimPool();

  int _poolSizeByViewType = 3;
  bool _autoResizeContainer = true;
  Engine::Curve _smoothScrollCurve;

  Ref<Adapter> _adapter;
  Ref<RidiridoRV::Layout> _layout;
  RidiridoRV::Scroller _scroller;
  ScrollReachingExtremity _pagination;
  // A list with many kinds of rows has hundreds to spare: they rest apart from those that left in this frame.
  std::map<std::uint32_t, std::vector<Ref<ViewHolder>>> _pool;
  std::map<std::uint32_t, std::vector<Ref<ViewHolder>>> _givenUp;
  std::vector<Action> _postUpdateViewCalls;
  bool _viewDirty = false;
};

}  // namespace RidiridoRV

using RidiridoRV::RecyclerView;
