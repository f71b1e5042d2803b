/*
 * Shows an adapter's items as rows under a layout object and reuses rows through one pool for each
 * view type. The adapter's notifications arrive as inserts, removals, moves and updates; an insert
 * rents a row and binds it, a removal gives it back. A row's place among the layout's children is
 * its position, so each change of order renumbers the rows it shifted. Two helpers fill the pools
 * over several frames and thin them out at intervals.
 */
#include "game/ui/lists/AdaptedView.h"

#include <algorithm>

#include "game/foundation/logging/Logs.h"

namespace Verdure::AdaptedViews {

COMPONENT(SharedViewHolderPool)
COMPONENT(AdaptedView)

// ---------------------------------------------------------------- Spare rows

ViewHolder& ViewHolderPool::Rent() {
  // The row stays a child of the pool, so the caller must move it elsewhere before renting again,
  // or the same row would be handed out twice.
  ViewHolder& row = Count() > 0 ? _poolTransform->Child(Count() - 1)->Require<ViewHolder>()
                                : _adapter->OnCreateViewHolder(*_poolTransform, _viewType);
  row.Object()->SetActive(true);
  return row;
}

void ViewHolderPool::Return(ViewHolder& row) {
  row.Object()->SetActive(false);
  row.Object()->SetParent(_poolTransform.Get());
}

// Makes at most mostAtOnce rows in a call, and none once the pool has size of them.
void ViewHolderPool::Preload(int size, int mostAtOnce) {
  for (; mostAtOnce > 0 && Count() < size; --mostAtOnce)
    Return(_adapter->OnCreateViewHolder(*_poolTransform, _viewType));
}

void ViewHolderPool::Shrink(float instanceCountRatio, int minSize) {
  // With a ratio of 0.5 and a minSize of 10, 30 spare rows shrink to 15 and then to 10. A ratio
  // above 1 counts as 1.
  const int size =
      std::max(minSize, static_cast<int>(static_cast<float>(Count()) * Engine::Clamp01(instanceCountRatio)));
  while (Count() > size) _poolTransform->Child(Count() - 1)->DestroyNow();
}

AdaptedViewPoolManager::AdaptedViewPoolManager(RidiridoRV::Adapter& adapter, Engine::Object& parentTransform,
                                               const std::vector<Ref<SharedViewHolderPool>>& sharedPools) {
  // Shared pools come first; a type that has one gets no pool of its own below.
  for (const Ref<SharedViewHolderPool>& shared : sharedPools) Add(shared->ViewType(), shared->Pool());
  for (const std::uint32_t viewType : adapter.GetItemViewTypes()) {
    const auto isShared = [viewType](const auto& shared) { return shared->ViewType() == viewType; };
    if (std::ranges::any_of(sharedPools, isShared)) continue;
    Add(viewType, {adapter, *Engine::Object::New(Format("Pool for type {0}", viewType), &parentTransform), viewType});
  }
}

void AdaptedViewPoolManager::Add(std::uint32_t viewType, const ViewHolderPool& pool) {
  // On a repeated type the later pool replaces the earlier one, and the error is logged.
  if (_pools.insert_or_assign(viewType, pool).second) return;
  Logs::AdaptedView.Error().Write(
      Format("Two or more ViewTypes ({0}) are the same when creating the pools.", viewType));
}

// ---------------------------------------------------------------- The view

void AdaptedView::OnCreated() {
  _adapter = &Object()->Require<RidiridoRV::Adapter>();
  _poolManager = {*_adapter, *Object(), _sharedPools};
  // Attached last, because a notification leads to InsertAt, which needs the pools.
  _adapter->AttachToDataObservable(*this);
}

void AdaptedView::InsertAt(int position) {
  ViewHolder& row = _poolManager.Rent(_adapter->GetItemViewType(position));
  row.Object()->SetParent(_layoutTransform.Get());
  row.Object()->SetSiblingIndex(position);
  // The rows behind have moved up by one. Numbering comes before binding, so the adapter gets a
  // row that knows its position.
  UpdatePositions(position, LastRow());
  _adapter->OnViewAttached(row);
  _adapter->OnBindViewHolder(row, position);
}

void AdaptedView::RemoveAt(int position) {
  ViewHolder& row = GetViewAt(position);
  // Returned first, so that the row behind it takes this position before the renumbering. For the
  // last row the renumbering has nothing to do.
  _poolManager.Return(row);
  UpdatePositions(position, LastRow());
  _adapter->OnViewRecycled(row);
  // Reset only after the adapter was told, which thus gets the row with its old position.
  row.Reset();
}

void AdaptedView::Move(int from, int to) {
  _layoutTransform->Child(from)->SetSiblingIndex(to);
  // Only rows between the two places shift: a move from 1 to 4 renumbers 1 to 4.
  UpdatePositions(std::min(from, to), std::max(from, to));
}

void AdaptedView::Clear() {
  while (LastRow() >= 0) RemoveAt(0);
}

void AdaptedView::UpdatePositions(int from, int to) {
  for (int position = from; position <= to; ++position) {
    ViewHolder& row = GetViewAt(position);
    row._adapterPosition = position;
    row.SetLayoutPosition(position);
  }
}

void AdaptedView::NotifyChanged() {
  // Clear goes by the rows on show, not by ItemCount(), which may already speak of new data.
  Clear();
  NotifyItemRangeInserted(0, ItemCount());
}

void AdaptedView::NotifyItemRangeChanged(int start, int count) {
  for (int position = start; position < start + count; ++position) UpdateAt(position);
}

void AdaptedView::NotifyItemRangeInserted(int start, int count) {
  // Ascending, so that each place exists when its row is put there. The adapter must already hold
  // the new items, as they are bound at once.
  for (int position = start; position < start + count; ++position) InsertAt(position);
}

void AdaptedView::NotifyItemRangeRemoved(int start, int count) {
  // From the back, so that the positions still to be removed don't shift: start 2 and count 3
  // remove 4, 3, 2.
  for (int position = start + count - 1; position >= start; --position) RemoveAt(position);
}

// ---------------------------------------------------------------- Beside it

namespace {

class AdaptedViewPoolsPreloader : public Component {
  int _sizeByViewType = 3;
  int _itemByViewTypePerFrame = 1;
  FIELDS(AdaptedViewPoolsPreloader, Component, _sizeByViewType, _itemByViewTypePerFrame)

  void OnStart() override { Start(Preload()); }
  Routine Preload() {
    // The least stride of 1 lets the loop end for a setting of 0 or less. With a size of 3 and 2 a
    // frame it takes two rounds, and the second adds just one row.
    for (int made = 0; made < _sizeByViewType; made += std::max(_itemByViewTypePerFrame, 1)) {
      for (auto& [viewType, pool] : Object()->Require<AdaptedView>().PoolManager().Pools()) {
        pool.Preload(_sizeByViewType, _itemByViewTypePerFrame);
      }
      co_await Frames(1);
    }
  }
};
COMPONENT(AdaptedViewPoolsPreloader)

class AdaptedViewPoolShrinker : public Component {
  float _intervalInSeconds = 60;
  float _instanceCountRatio = 0.5f;
  int _minSize = 10;
  FIELDS(AdaptedViewPoolShrinker, Component, _intervalInSeconds, _instanceCountRatio, _minSize)

  void OnStart() override {
    Interval(Seconds(_intervalInSeconds)) | Subscribe(Lifetime(), [this] {
      for (auto& [viewType, pool] : Object()->Require<AdaptedView>().PoolManager().Pools()) {
        pool.Shrink(_instanceCountRatio, _minSize);
      }
    });
  }
};
COMPONENT(AdaptedViewPoolShrinker)

}  // namespace

}  // namespace Verdure::AdaptedViews
