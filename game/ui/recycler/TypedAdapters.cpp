#include "game/ui/recycler/TypedAdapters.h"

#include <algorithm>

#include "game/ui/views/View.h"

namespace RidiridoRV {

COMPONENT(MultiViewTypeAdapter)

std::string NewStableId() { return Engine::NewGuid(); }

std::string StableIdOf(const AnyModel& model) {
  const std::optional<std::string> id = EntryOf<std::string>(model, "StableId");
  return id ? *id : NewStableId();
}

bool CanBeCompared(const Engine::Table& table) {
  const auto canBeCompared = [](const Engine::Field& field) {
    if (field.type->kind == Engine::Kind::Record) return CanBeCompared(field.type->table());
    return field.type->kind != Engine::Kind::None;
  };
  return std::all_of(table.fields.begin(), table.fields.end(), canBeCompared) &&
         (!table.base || CanBeCompared(*table.base));
}

bool IsUnchanged(const AnyModel& before, const AnyModel& after) {
  if (before == after) return true;
  if (!before || !after || before.TheType() != after.TheType() || !before.TheType()->table) return false;
  return CanBeCompared(before.TheType()->table()) &&
         Engine::Equal(*before.TheType(), before.Address(), after.Address());
}

void MultiViewTypeAdapter::Replace(std::vector<TypedItem> items) {
  if (!HasStableIds()) return ::Replace(_items, std::move(items));
  ReplaceByKey(_items, std::move(items),
               [](const TypedItem& item) { return WriteNumber(item.ViewType) + ":" + StableIdOf(item.Data); });
}

void MultiViewTypeAdapter::Replace(const std::vector<AnyModel>& items) {
  std::vector<TypedItem> typed;
  for (const AnyModel& item : items) typed.push_back({EntryOf<std::uint32_t>(item, "ViewType").value_or(0), item});
  Replace(std::move(typed));
}

std::uint32_t MultiViewTypeAdapter::GetItemViewType(int position) const {
  return _items.At(static_cast<std::size_t>(position)).ViewType;
}
std::string MultiViewTypeAdapter::GetStableId(int position) const { return StableIdOf(GetItemAt(position)); }

ViewHolder& MultiViewTypeAdapter::GetPrefabForType(std::uint32_t viewType) const {
  const auto found = std::find_if(_itemViewHolders.begin(), _itemViewHolders.end(),
                                  [=](const Ref<ViewHolder>& row) { return row->ViewType() == viewType; });
  if (found == _itemViewHolders.end()) {
    throw std::invalid_argument(Format("The list {0} has no rows of type {1}", Object()->Path(), viewType));
  }
  return **found;
}

}  // namespace RidiridoRV
