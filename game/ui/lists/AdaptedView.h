/*
 * Keeps the children of one layout object in step with an adapter: the child at a position is the
 * row of the item at that position. The adapter reports its changes through the Notify methods,
 * and the pool manager lends and takes back rows by view type. A pool is a light handle on an
 * object whose children are the spare rows, so copies of it work on the same stock.
 */
#pragma once

#include <map>
#include <vector>

#include "game/ui/recycler/Adapter.h"

// A short list that doesn't scroll: every item of the adapter has its row, and whatever holds the rows places them.
//
//   <object><AdaptedView layoutTransform="#Rows"/><SeatsAdapter itemViewHolder="…"/><column name="Rows"/></object>
namespace Verdure::AdaptedViews {

using RidiridoRV::ViewHolder;

// The spare rows of one kind.
class ViewHolderPool {
 public:
  ViewHolderPool(RidiridoRV::Adapter& adapter, Engine::Object& poolTransform, std::uint32_t viewType)
      : _adapter(&adapter), _poolTransform(&poolTransform), _viewType(viewType) {}

  int Count() const { return _poolTransform->ChildCount(); }
  ViewHolder& Rent();
  void Return(ViewHolder& row);
  void Preload(int size, int mostAtOnce);
  void Shrink(float instanceCountRatio, int minSize);

 private:
  Ref<RidiridoRV::Adapter> _adapter;
  Ref<Engine::Object> _poolTransform;  // its children are the spare rows
  std::uint32_t _viewType;
};

// For several views. Its object has no other children.
class SharedViewHolderPool : public Component {
 public:
  std::uint32_t ViewType() const { return _viewType; }
  // Made anew at each call; views that take one share the spare rows, since these are the children
  // of this object.
  ViewHolderPool Pool() const { return {*_adapter, *Object(), _viewType}; }

  FIELDS(SharedViewHolderPool, Component, _adapter, _viewType)

 private:
  Ref<RidiridoRV::Adapter> _adapter;
  std::uint32_t _viewType = 0;
};

class AdaptedViewPoolManager {
 public:
  AdaptedViewPoolManager() = default;
  AdaptedViewPoolManager(RidiridoRV::Adapter& adapter, Engine::Object& parentTransform,
                         const std::vector<Ref<SharedViewHolderPool>>& sharedPools);

  // Throws std::out_of_range for a view type that has no pool; none is made on demand.
  ViewHolder& Rent(std::uint32_t viewType) { return _pools.at(viewType).Rent(); }
  // The row names its own pool, so it must still report the type it was rented under.
  void Return(ViewHolder& row) { _pools.at(row.ViewType()).Return(row); }
  std::map<std::uint32_t, ViewHolderPool>& Pools() { return _pools; }

 private:
  void Add(std::uint32_t viewType, const ViewHolderPool& pool);

  // ViewHolderPool has no default constructor, so operator[] won't compile here.
  std::map<std::uint32_t, ViewHolderPool> _pools;
};

class AdaptedView : public Component, public RidiridoRV::IDataObservable {
 public:
  int ItemCount() const { return _adapter->Count(); }
  ViewHolder& GetViewAt(int position) const { return _layoutTransform->Child(position)->Require<ViewHolder>(); }
  AdaptedViewPoolManager& PoolManager() { return _poolManager; }

  void InsertAt(int position);
  void RemoveAt(int position);
  // Binds the row that is already there without going through the pools, so the item must still be
  // of that row's view type.
  void UpdateAt(int position) { _adapter->OnBindViewHolder(GetViewAt(position), position); }
  void Move(int from, int to);
  void Clear();

  void NotifyChanged() override;
  void NotifyItemRangeChanged(int start, int count) override;
  void NotifyItemRangeInserted(int start, int count) override;
  void NotifyItemRangeRemoved(int start, int count) override;
  void NotifyItemMoved(int from, int to) override { Move(from, to); }

  FIELDS(AdaptedView, Component, _layoutTransform, _sharedPools)

 protected:
  void OnCreated() override;

 private:
  void UpdatePositions(int from, int to);
  // -1 when there are no rows.
  int LastRow() const { return _layoutTransform->ChildCount() - 1; }

  Ref<Engine::Object> _layoutTransform;
  std::vector<Ref<SharedViewHolderPool>> _sharedPools;
  AdaptedViewPoolManager _poolManager;
  // Not among the FIELDS, so code has to set it before ItemCount or UpdateAt is called.
  Ref<RidiridoRV::Adapter> _adapter;
};

}  // namespace Verdure::AdaptedViews
