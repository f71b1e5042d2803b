/*
 * Keeps the rows on screen in step with an adapter. What happens to the items goes to the layout
 * at once and marks the rows dirty; the rows themselves are dealt with in LateUpdate, where
 * UpdateViews gives up those that left the zone, then finds, binds and places one for each
 * position in it. A row that leaves goes from the layout to _givenUp, and from there back into the
 * list in the same frame, or through TrimPool into _pool or to its end. OnCreated has to find an
 * adapter first, as the notifications use _layout unchecked.
 */
#include "game/ui/recycler/RecyclerView.h"

#include "engine/assets/Layout.h"
#include "engine/scene/Waiting.h"
#include "engine/ui/Group.h"
#include "game/ui/navigation/Animator.h"

namespace RidiridoRV {

// ---------------------------------------------------------------- Elements of layouts

namespace {

// RecyclerView::OnCreated looks for the scroll view and the layout on its own object, so all of
// them are put on one object here; the rows go below it, into Content.
template <class LayoutClass>
void MakeList(Object& object) {
  object.Add<Engine::Clip>();
  auto* scrollRect = object.Add<RecyclerViewScrollRect>();
  object.Add<LayoutClass>();
  object.Add<RecyclerView>();
  Engine::Rect& content = Engine::Rect::Of(*Object::New("Content", &object));
  content.Fill();
  scrollRect->SetContent(&content);
}

const Engine::LayoutElement elements[] = {
    {"list", &MakeList<LinearLayout>},
    {"gridlist", &MakeList<GridLayout>},
};

}  // namespace

// Without an animator above it the list stays as it is. With one, the start of an animation of
// either kind disables scrolling, and the end enables it again unless the screen was closing: then
// it waits for the end of the next animation that is not a closing one.
void RecyclerViewScrollRect::OnCreated() {
  ScrollView::OnCreated();
  using namespace Virazaz::Animation;
  const auto* animator = Object()->GetUpward<AnimatorComponent>(true);
  if (!animator) return;
  animator->StateProperty() | Subscribe(Lifetime(), [this](const AnimationState& state) {
    const auto [type, event] = state;
    if (event == AnimationEvent::Start) SetEnabled(false);
    if (event == AnimationEvent::End && type != AnimationType::Closing) SetEnabled(true);
  });
}

// ---------------------------------------------------------------- Its life

void RecyclerView::OnCreated() {
  _adapter = Object()->GetDownward<Adapter>(true);
  if (!_adapter) {
    LogError("No Adapter was found on the RecyclerView (" + Object()->Name() +
             "). The RecyclerView need an Adapter in order to work.");
    return Object()->SetActive(false);
  }
  _adapter->AttachToDataObservable(*this);
  _layout = Object()->Get<RidiridoRV::Layout>();
  auto& scrollRect = Object()->Require<RecyclerViewScrollRect>();
  _layout->Connect(scrollRect, *_adapter);
  _pagination._layout = _layout;
  // The end of a scroll is what lets the pagination call back again after it has fired.
  _scroller.Connect(scrollRect, *_layout, _smoothScrollCurve, Lifetime(), [this] { _pagination.OnScrollOver(); });
}

void RecyclerView::OnEnabled() {
  // Without an adapter OnCreated returned before it set _layout, which the calls below would use.
  if (!_adapter) return;
  SetViewsDirty();
  // Ends a smooth scroll that is under way, whose closing action gives back touch, scroll mode and
  // state.
  EnabledLifetime().OnEnd([this] { _scroller._animation.Clear(); });
  // Between the game's changes and what the scroll view makes of the length of the list; then after its last movement.
  Game::Current().EachFrame(Engine::Phase::Routines, EnabledLifetime(), [this] { _layout->Settle(); });
  Game::Current().EachFrame(Engine::Phase::LateUpdate, EnabledLifetime(), [this] { OnFrame(); });
}

void RecyclerView::OnSizeChanged() {
  if (_autoResizeContainer) SetViewsDirty();
}

void RecyclerView::AddPostUpdateViewsCall(Action call) {
  _postUpdateViewCalls.push_back(std::move(call));
  SetViewsDirty();
}

void RecyclerView::OnFrame() {
  _scroller.OnFrame();
  // The rows still reach far enough, but the list may have moved a little, so the positions are
  // told all the same.
  if (!_viewDirty && !_scroller.MovedEnough()) return _scroller.PublishPositions();
  UpdateViews();
  // Those who waited for the rows often scroll: to the first hit of a search, to a new message.
  const std::vector<Action> calls = std::exchange(_postUpdateViewCalls, {});
  // The calls were taken out of the member first: one that adds another call doesn't change the
  // vector walked here, and the new one is kept for a later update.
  for (const Action& call : calls) call();
  if (_viewDirty || _scroller.MovedEnough()) UpdateViews();
  _pagination.CheckForTriggerReached();
}

Routine RecyclerView::SmoothScrollToPosition(int position) {
  co_await Engine::Finished(_scroller.AnimateToPosition(position));
}
Routine RecyclerView::SmoothScrollToExtremity(Direction direction) {
  co_await Engine::Finished(_scroller.AnimateToExtremity(direction));
}

// ---------------------------------------------------------------- What happens to the items

void RecyclerView::Clear() {
  // The rows aren't destroyed: they go to _givenUp, where the next update can take them up again.
  _layout->Clear();
  CollectDetached();
  _scroller.StopInertia();
}

void RecyclerView::NotifyChanged() {
  Clear();
  NotifyItemRangeInserted(0, _adapter->Count());
  // Needed for an empty adapter, with which the call above returns before it marks anything.
  SetViewsDirty();
}

// With start 4 and count 3 this looks at positions 4, 5 and 6. One without a row has nothing to
// mark; the others are bound again at the next update.
void RecyclerView::NotifyItemRangeChanged(int start, int count) {
  for (int position = start; position < start + count; ++position) {
    if (ViewHolder* row = _layout->GetViewHolderForAdapterPosition(position)) row->_isDataValid = false;
  }
  SetViewsDirty();
}

void RecyclerView::NotifyItemRangeInserted(int start, int count) {
  if (count < 1) return;
  _layout->OnItemsInserted(start, count);
  SetViewsDirty();
}

void RecyclerView::NotifyItemRangeRemoved(int start, int count) {
  if (count < 1) return;
  _layout->OnItemsRemoved(start, count);
  SetViewsDirty();
}

void RecyclerView::NotifyItemMoved(int from, int to) {
  _layout->OnItemsMoved(from, to);
  SetViewsDirty();
}

void RecyclerView::NotifyItemSizeChanged(const ViewHolder& row) {
  _layout->OnItemSizeChanged(row.AdapterPosition(), row.GetSize(_layout->ExpandingAxis()));
  SetViewsDirty();
}

// ---------------------------------------------------------------- The rows

void RecyclerView::UpdateViews() {
  // Cleared before the work, since BindRow sets it again through NotifyItemSizeChanged for rows
  // without a fixed size. OnFrame then goes over the rows once more, with the measured lengths
  // known.
  _viewDirty = false;
  _layout->Settle();
  const int count = _layout->Cells().Count() > 0 ? _adapter->Count() : 0;  // it may not have told of them yet
  // Before the rows are bound: one that changes its length moves the list around this one.
  _layout->_anchor = _layout->ComputeAdapterPosition(_layout->ScrollDistance());
  if (count > 0) {
    // First what has left: the rows that come take their places.
    int position = _layout->FirstPositionInZone();
    int end = position;
    while (end < count && _layout->ReachesZone(end)) ++end;
    if (!_layout->_disableRecycling) GiveUpRowsOutside(position, end);
    // The zone is asked again at each step instead of trusting `end`, which was found before
    // binding. Rows that turn out longer can push later positions out of the zone, and shorter
    // ones can let more in.
    for (; position < count && _layout->ReachesZone(position); ++position) {
      ViewHolder* row = GetRowReadyFor(position);
      if (!row) continue;
      if (!row->_isDataValid) BindRow(*row);
      _layout->Place(*row);
    }
  }
  // MovedEnough measures from here. It is read after binding, because new lengths may have shifted
  // the scroll distance.
  _scroller._updatedAt = _layout->ScrollDistance();
  _scroller.PublishPositions();
  int index = 0;
  // Counts the rows in the order of their adapter positions: rows for 7, 8 and 9 get 0, 1 and 2.
  for (const auto& [position, row] : _layout->_views) row->SetLayoutPosition(index++);
  CollectDetached();
  TrimPool();
}

void RecyclerView::GiveUpRowsOutside(int first, int end) {
  // Walks a copy, so that Detach may take rows out of _views meanwhile.
  for (const auto& [position, row] : std::map(_layout->_views)) {
    if (position < first || position >= end) _layout->Detach(*row);
  }
  CollectDetached();
}

void RecyclerView::CollectDetached() {
  for (const Ref<ViewHolder>& row : _layout->TakeDetached()) {
    if (row) _givenUp[row->ViewType()].push_back(row);
  }
}

// Takes the row that stands there if its type fits, else one given up in this frame, else one from
// the pool, else a new one. Returns null if none could be made; UpdateViews then leaves the
// position without a row and goes on to the next.
ViewHolder* RecyclerView::GetRowReadyFor(int position) {
  const std::uint32_t viewType = _adapter->GetItemViewType(position);
  ViewHolder* row = _layout->GetViewHolderForAdapterPosition(position);
  if (row && row->ViewType() == viewType) return row;
  if (row) _layout->Detach(*row);
  CollectDetached();

  std::vector<Ref<ViewHolder>>& givenUp = _givenUp[viewType];
  std::vector<Ref<ViewHolder>>& spare = givenUp.empty() ? _pool[viewType] : givenUp;
  if (!spare.empty()) {
    row = spare.back().Get();
    spare.pop_back();
    // A row from _givenUp is still active and its adapter hasn't heard of the recycling yet.
    // TrimPool has already told it of those it put to rest.
    if (row->Object()->Active()) _adapter->OnViewRecycled(*row);
    row->Reset();
  } else {
    row = CreateRow(viewType);
    if (!row) return nullptr;
    _adapter->OnViewAttached(*row);
  }
  // Attach gets nothing but the row, so the position must be on it before.
  row->_adapterPosition = position;
  _layout->Attach(*row);
  row->Object()->SetActive(true);
  return row;
}

// An exception from the adapter is logged and becomes null, so one bad kind of row doesn't stop
// the update of the others.
ViewHolder* RecyclerView::CreateRow(std::uint32_t viewType) {
  try {
    ViewHolder* row = &_adapter->OnCreateViewHolder(*_layout->Content().Object(), viewType);
    row->_recyclerView = this;
    return row;
  } catch (...) {
    LogException(std::current_exception(), Object()->Path());
    return nullptr;
  }
}

void RecyclerView::BindRow(ViewHolder& row) {
  const int position = row.AdapterPosition();
  try {
    if (_adapter->HasStableIds()) row._stableId = _adapter->GetStableId(position);
    _adapter->OnBindViewHolder(row, position);
  } catch (...) {
    LogException(std::current_exception(), Object()->Path());
  }
  // Also after a failed binding: otherwise the same item would fail and be logged again at every
  // update. It is tried again once the row is marked as changed.
  row._isDataValid = true;
  if (row._hasFixedSize) return;
  // The size is read in the next call, so the layout of the row has to be up to date with its new
  // content.
  row.Rect().RebuildLayout();
  NotifyItemSizeChanged(row);  // also when it was as long for its former item
}

void RecyclerView::TrimPool() {
  for (auto& [viewType, rows] : std::exchange(_givenUp, {})) {
    std::vector<Ref<ViewHolder>>& spare = _pool[viewType];
    for (const Ref<ViewHolder>& row : rows) {
      // Noted before the next line changes it, for the adapter is told of recycling just for rows
      // that were still active.
      const bool isActive = row->Object()->Active();
      row->Object()->SetActive(false);
      if (isActive && static_cast<int>(spare.size()) > _poolSizeByViewType) {
        _adapter->OnViewDetached(*row);
        row->Object()->Destroy();
        continue;
      }
      if (isActive) _adapter->OnViewRecycled(*row);
      row->Reset();
      spare.push_back(row);
    }
  }
}

// Rows given up count as well: for an amount of 8, with 2 in the pool and 1 given up, it makes 5.
// The amount isn't held against _poolSizeByViewType.
void RecyclerView::PrefillPool(std::uint32_t viewType, int amount) {
  std::vector<Ref<ViewHolder>>& spare = _pool[viewType];
  while (static_cast<int>(spare.size() + _givenUp[viewType].size()) < amount) {
    ViewHolder* row = CreateRow(viewType);
    // Without a new row the count wouldn't grow and the loop wouldn't end.
    if (!row) return;
    row->Object()->SetActive(false);
    spare.emplace_back(row);
  }
}

}  // namespace RidiridoRV
