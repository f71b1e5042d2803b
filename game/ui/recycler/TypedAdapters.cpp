/*
 * Finds out which items of a list are the same and which have changed, and holds the items of
 * lists with several kinds of rows. Replace turns new content into changes of _items, matched by
 * stable id where the adapter has them; the subscriptions made in OnStart pass these on to the
 * list. IsUnchanged walks the type descriptions of two values, down through records, lists and
 * nested models.
 */
#include "game/ui/recycler/TypedAdapters.h"

#include <algorithm>

#include "game/ui/views/View.h"

namespace RidiridoRV {

COMPONENT(MultiViewTypeAdapter)

std::string NewStableId() { return Engine::NewGuid(); }

std::string StableIdOf(const AnyModel& model) {
  const std::optional<std::string> id = EntryOf<std::string>(model, "StableId");
  if (!id) throw std::logic_error("An item of a list with stable ids has no StableId");
  return *id;
}

namespace {

// The fields of the base are compared first, at their offset within the record. A record without
// fields counts as unchanged.
bool IsUnchanged(const Engine::Table& table, const char* before, const char* after) {
  if (table.base && !IsUnchanged(*table.base, before + table.baseOffset, after + table.baseOffset)) return false;
  return std::all_of(table.fields.begin(), table.fields.end(), [=](const Engine::Field& field) {
    return RidiridoRV::IsUnchanged(*field.type, before + field.offset, after + field.offset);
  });
}

}  // namespace

bool IsUnchanged(const Engine::Type& type, const void* before, const void* after) {
  if (type.kind == Engine::Kind::Record) {
    return IsUnchanged(type.table(), static_cast<const char*>(before), static_cast<const char*>(after));
  }
  if (type.kind == Engine::Kind::List) {
    const std::size_t count = type.list->count(before);
    // The order counts too, as elements are compared index by index: a list with two different
    // elements swapped has changed.
    if (count != type.list->count(after)) return false;
    for (std::size_t i = 0; i < count; ++i) {
      if (!IsUnchanged(*type.element, type.list->at(before, i), type.list->at(after, i))) return false;
    }
    return true;
  }
  if (type.kind != Engine::Kind::None) return Engine::Equal(type, before, after);
  if (type.id() == typeid(AnyModel)) {
    return IsUnchanged(*static_cast<const AnyModel*>(before), *static_cast<const AnyModel*>(after));
  }
  // A type that brings no comparison counts as changed, so the row is bound again rather than left
  // with old content.
  return type.equal && type.equal(before, after);
}

bool IsUnchanged(const AnyModel& before, const AnyModel& after) {
  if (before == after) return !before;
  // The types must agree before the contents are compared, for both addresses are read by the
  // description of the first. An empty model beside a filled one has changed.
  return before && after && before.TheType()->id() == after.TheType()->id() &&
         IsUnchanged(*before.TheType(), before.Address(), after.Address());
}

void MultiViewTypeAdapter::Replace(std::vector<TypedItem> items) {
  if (!HasStableIds()) return ::Replace(_items, std::move(items));
  // The kind of row is part of the key: "2:a" and "3:a" are different items, so one that changes
  // its kind isn't matched with its former self.
  ReplaceByKey(_items, std::move(items),
               [](const TypedItem& item) { return WriteNumber(item.ViewType) + ":" + StableIdOf(item.Data); });
}

void MultiViewTypeAdapter::Replace(const std::vector<AnyModel>& items) {
  std::vector<TypedItem> typed;
  // A model without a ViewType gets 0, and so needs a row of type 0 in the list.
  for (const AnyModel& item : items) typed.push_back({EntryOf<std::uint32_t>(item, "ViewType").value_or(0), item});
  Replace(std::move(typed));
}

// Compares one by one from the front, by content if it isn't the very same model, and returns the
// first match. Remove therefore takes out one of several equal items, the foremost.
int MultiViewTypeAdapter::IndexOf(std::uint32_t viewType, const AnyModel& data) const {
  const TypedItem wanted{viewType, data};
  const auto found =
      std::find_if(_items.begin(), _items.end(), [&](const TypedItem& item) { return item.SameAs(wanted); });
  return found == _items.end() ? -1 : static_cast<int>(found - _items.begin());
}

bool MultiViewTypeAdapter::Remove(std::uint32_t viewType, const AnyModel& data) {
  const int position = IndexOf(viewType, data);
  if (position >= 0) RemoveAt(position);
  return position >= 0;
}

std::vector<std::uint32_t> MultiViewTypeAdapter::GetItemViewTypes() const {
  std::vector<std::uint32_t> types;
  for (const Ref<ViewHolder>& row : _itemViewHolders) types.push_back(row->ViewType());
  return types;
}

std::uint32_t MultiViewTypeAdapter::GetItemViewType(int position) const {
  return _items.At(static_cast<std::size_t>(position)).ViewType;
}
std::string MultiViewTypeAdapter::GetStableId(int position) const { return StableIdOf(GetItemAt(position)); }

// If two rows have the same type, the first one is used. A type without a row throws, with the
// path of the list in the message.
ViewHolder& MultiViewTypeAdapter::GetPrefabForType(std::uint32_t viewType) const {
  const auto found = std::find_if(_itemViewHolders.begin(), _itemViewHolders.end(),
                                  [=](const Ref<ViewHolder>& row) { return row->ViewType() == viewType; });
  if (found == _itemViewHolders.end()) {
    throw std::invalid_argument(Format("The list {0} has no rows of type {1}", Object()->Path(), viewType));
  }
  return **found;
}

}  // namespace RidiridoRV
