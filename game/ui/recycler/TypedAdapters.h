#pragma once

#include <concepts>
#include <cstdint>
#include <stdexcept>
#include <string>
#include <utility>
#include <vector>

#include "game/foundation/reactive/Collections.h"
#include "game/ui/recycler/Adapter.h"

namespace RidiridoRV {

// By what a list with stable ids knows an item: the id that it names (Same.h), for a model its entry "StableId". One
// that has none throws std::logic_error.
std::string NewStableId();  // for an item that is never the same as another
inline std::string ToStableId(std::string id) { return id; }
inline std::string ToStableId(std::int64_t id) { return WriteNumber(id); }

std::string StableIdOf(const AnyModel& model);
template <class T>
std::string StableIdOf(const T& item) {
  if constexpr (requires { ToStableId(IdOf(item)); }) {
    return ToStableId(IdOf(item));
  } else if constexpr (requires { ToStableId(item); }) {
    return ToStableId(item);
  } else {
    throw std::logic_error(Format("{0} has no StableId", Engine::ClassName<T>()));
  }
}
template <class T>
std::string StableIdOf(const Ptr<T>& item) {
  return StableIdOf(*item);
}

// Whether a row that shows `before` may stay as it is. Not when a field can't be compared, nor when both are one shared
// record: that may have been changed in place.
bool IsUnchanged(const Engine::Type& type, const void* before, const void* after);
bool IsUnchanged(const AnyModel& before, const AnyModel& after);
template <class T>
bool IsUnchanged(const T& before, const T& after) {
  return IsUnchanged(Engine::TypeOf<T>(), &before, &after);
}
template <class T>
bool IsUnchanged(const Ptr<T>& before, const Ptr<T>& after) {
  if (before == after) return std::is_const_v<T> || !before;
  return before && after && IsUnchanged(*before, *after);
}

template <class T>
AnyModel ToModel(const T& item) {
  if constexpr (std::is_convertible_v<T, AnyModel>) {
    return item;
  } else {
    return AnyModel::Of(item);
  }
}

// Keeps the adapter told of what happens to the collection, and tells it at once that everything is new.
template <class T>
void AttachToAdapter(const ReadOnlyCollection<T>& collection, Adapter& adapter) {
  const auto tell = [&](auto&& changes, auto notify) {
    changes | Subscribe(adapter.Lifetime(), [&adapter, notify](const auto& change) { notify(adapter, change); });
  };
  const auto at = [](std::size_t index) { return static_cast<int>(index); };
  tell(collection.ObserveAdd(), [at](Adapter& to, const auto& added) { to.NotifyItemInserted(at(added.index)); });
  tell(collection.ObserveRemove(), [at](Adapter& to, const auto& removed) { to.NotifyItemRemoved(at(removed.index)); });
  tell(collection.ObserveReplace(),
       [at](Adapter& to, const auto& replaced) { to.NotifyItemChanged(at(replaced.index)); });
  tell(collection.ObserveMove(),
       [at](Adapter& to, const auto& moved) { to.NotifyItemMoved(at(moved.oldIndex), at(moved.newIndex)); });
  collection.ObserveReset() | Subscribe(adapter.Lifetime(), [&adapter] { adapter.NotifyDataSetChanged(); });
  adapter.NotifyDataSetChanged();
}

// A list of T with one kind of row. Long lists hold their records by Ptr<T>: views read the record itself, and a
// replacement copies nothing.
//
//   class HubPurchaseAdapter : public SingleViewTypeAdapter<Ptr<HubPurchaseModel>> {
//     FIELDS(HubPurchaseAdapter, SingleViewTypeAdapter<Ptr<HubPurchaseModel>>, _searchInputField)
//
//   <list><HubPurchaseAdapter itemViewHolder="ui/views/hubline" searchInputField="#Search"/></list>
template <class T>
class SingleViewTypeAdapter : public Adapter {
 public:
  const ReadOnlyCollection<T>& Items() const { return _items; }

  void Add(T item) { _items.Add(std::move(item)); }
  void Insert(int position, T item) { _items.Insert(static_cast<std::size_t>(position), std::move(item)); }
  void Set(int position, T item) { _items.Set(static_cast<std::size_t>(position), std::move(item)); }
  void RemoveAt(int position) { _items.RemoveAt(static_cast<std::size_t>(position)); }
  bool Remove(const T& item) { return _items.Remove(item); }
  void Clear() { _items.Clear(); }
  // What stands in for the items while they load.
  virtual std::vector<T> CreateSkeleton(int /*count*/) const { return {}; }

  // By as few steps as that takes: the player keeps the place in the list. With stable ids, rows whose item is
  // unchanged are left alone; without, all that stay are bound again.
  void Replace(std::vector<T> items) {
    if (!HasStableIds()) return ::Replace(_items, std::move(items));
    const auto id = [](const T& item) { return StableIdOf(item); };
    const auto match = [id](const std::vector<T>& before, const std::vector<T>& after) {
      return DiffUtil::MatchByKey(before, after, id);
    };
    DiffUtil::ReplaceContent(_items, std::move(items), true, match,
                             [](const T& before, const T& after) { return IsUnchanged(before, after); });
  }

  int Count() const override { return static_cast<int>(_items.Count()); }
  AnyModel GetItemAt(int position) const override { return ToModel(ItemAt(position)); }
  std::string GetStableId(int position) const override { return StableIdOf(ItemAt(position)); }
  std::uint32_t GetItemViewType(int) const override { return _itemViewHolder->ViewType(); }
  std::vector<std::uint32_t> GetItemViewTypes() const override { return {_itemViewHolder->ViewType()}; }
  ViewHolder& GetPrefabForType(std::uint32_t) const override { return *_itemViewHolder; }

  FIELDS(SingleViewTypeAdapter, Adapter, _itemViewHolder)

 protected:
  void OnStart() override { AttachToAdapter(_items, *this); }

  const T& ItemAt(int position) const { return _items.At(static_cast<std::size_t>(position)); }

  Ref<ViewHolder> _itemViewHolder;
  Collection<T> _items;
};

// An item of a list with several kinds of rows.
struct TypedItem {
  std::uint32_t ViewType = 0;
  AnyModel Data;

  // Without stable ids: the very model, or one with the same content.
  bool SameAs(const TypedItem& other) const {
    return ViewType == other.ViewType && (Data == other.Data || *this == other);
  }
  bool operator==(const TypedItem& other) const { return ViewType == other.ViewType && IsUnchanged(Data, other.Data); }
};

class MultiViewTypeAdapter : public Adapter {
 public:
  const ReadOnlyCollection<TypedItem>& Items() const { return _items; }

  void Add(std::uint32_t viewType, AnyModel data) { _items.Add({viewType, std::move(data)}); }
  void Insert(int position, std::uint32_t viewType, AnyModel data) {
    _items.Insert(static_cast<std::size_t>(position), {viewType, std::move(data)});
  }
  void RemoveAt(int position) { _items.RemoveAt(static_cast<std::size_t>(position)); }
  void Clear() { _items.Clear(); }
  void Set(int position, TypedItem item) { _items.Set(static_cast<std::size_t>(position), std::move(item)); }
  int IndexOf(std::uint32_t viewType, const AnyModel& data) const;  // -1: it isn't there
  bool Contains(std::uint32_t viewType, const AnyModel& data) const { return IndexOf(viewType, data) >= 0; }
  bool Remove(std::uint32_t viewType, const AnyModel& data);
  virtual std::vector<TypedItem> CreateSkeleton(int /*count*/) const { return {}; }
  void Replace(std::vector<TypedItem> items);
  // Models that have a ViewType themselves.
  void Replace(const std::vector<AnyModel>& items);

  int Count() const override { return static_cast<int>(_items.Count()); }
  AnyModel GetItemAt(int position) const override { return _items.At(static_cast<std::size_t>(position)).Data; }
  std::uint32_t GetItemViewType(int position) const override;
  std::string GetStableId(int position) const override;
  std::vector<std::uint32_t> GetItemViewTypes() const override;
  ViewHolder& GetPrefabForType(std::uint32_t viewType) const override;

  FIELDS(MultiViewTypeAdapter, Adapter, _itemViewHolders)

 protected:
  void OnStart() override { AttachToAdapter(_items, *this); }

  std::vector<Ref<ViewHolder>> _itemViewHolders;  // one a kind
  Collection<TypedItem> _items;
};

}  // namespace RidiridoRV
