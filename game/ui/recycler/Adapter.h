#pragma once

#include <cstdint>
#include <string>

#include "game/ui/recycler/ViewHolder.h"

namespace RidiridoRV {

// Hears what happens to the items of a list. Positions hold when it is told.
class IDataObservable {
 public:
  virtual ~IDataObservable() = default;
  virtual void NotifyChanged() = 0;  // everything
  virtual void NotifyItemRangeChanged(int start, int count) = 0;
  virtual void NotifyItemRangeInserted(int start, int count) = 0;
  virtual void NotifyItemRangeRemoved(int start, int count) = 0;
  virtual void NotifyItemMoved(int from, int to) = 0;
};

// On the object of a recycler view or below it: says what there is, and fills the rows. Most lists derive from one of
// TypedAdapters.h.
class Adapter : public Component {
 public:
  virtual int Count() const = 0;
  virtual AnyModel GetItemAt(int position) const = 0;
  virtual std::uint32_t GetItemViewType(int /*position*/) const { return 0; }
  virtual ViewHolder& GetPrefabForType(std::uint32_t viewType) const = 0;
  virtual std::vector<std::uint32_t> GetItemViewTypes() const { return {0}; }
  Vector2 GetItemSize(std::uint32_t viewType) const { return GetPrefabForType(viewType).Rect().Size(); }
  virtual ViewHolder& OnCreateViewHolder(Engine::Object& parent, std::uint32_t viewType) {
    return *Engine::Copy(GetPrefabForType(viewType), &parent);
  }
  virtual void OnBindViewHolder(ViewHolder& row, int position) { row.Bind(GetItemAt(position)); }

  // Whether items are known by an id that outlives their content.
  virtual bool HasStableIds() const { return false; }
  virtual std::string GetStableId(int /*position*/) const { return ""; }

  virtual void OnViewAttached(ViewHolder&) {}  // a new row
  virtual void OnViewRecycled(ViewHolder&) {}  // it waits for another item
  virtual void OnViewDetached(ViewHolder&) {}  // it won't come back

  void AttachToDataObservable(IDataObservable& observer) { _dataObservable = &observer; }
  void NotifyDataSetChanged() const;
  void NotifyItemChanged(int position) const { NotifyItemRangeChanged(position, 1); }
  void NotifyItemInserted(int position) const { NotifyItemRangeInserted(position, 1); }
  void NotifyItemRemoved(int position) const { NotifyItemRangeRemoved(position, 1); }
  void NotifyItemRangeChanged(int start, int count) const;
  void NotifyItemRangeInserted(int start, int count) const;
  void NotifyItemRangeRemoved(int start, int count) const;
  void NotifyItemMoved(int from, int to) const;

  FIELDS(Adapter, Component)

 protected:
  // Null before the list is created.
  RidiridoRV::RecyclerView* RecyclerView() const;

 private:
  Ref<IDataObservable> _dataObservable;
};

}  // namespace RidiridoRV
