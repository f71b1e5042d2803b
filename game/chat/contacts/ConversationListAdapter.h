/*
 * Feeds the rows of a conversation list. SetItems sorts a whole new set with CompareConversations
 * and lets DiffUtil bring the shown collection in line with it, while AddItem and RemoveItem touch
 * a single row and don't sort. Items are told apart by StableId, so two objects with the same id
 * count as one row. TemplateFor picks a row's look from the item's dynamic type, and derived
 * adapters change order and looks through the virtual methods.
 */
#pragma once

#include <algorithm>
#include <cstdint>
#include <utility>
#include <vector>

#include "game/chat/manager/ConversationItems.h"
#include "game/ui/recycler/TypedAdapters.h"

// The conversations of one tab.
class ConversationListAdapter : public RidiridoRV::Adapter {
 public:
  using ViewHolder = RidiridoRV::ViewHolder;
  using Item = Ptr<ConversationDataItem>;
  using Items = std::vector<Item>;

  // Rows that stay keep their place on the screen.
  void SetItems(Items items) {
    // Stable, so conversations that compare equal keep the order in which they were handed in.
    std::ranges::stable_sort(items, [this](const Item& a, const Item& b) { return CompareConversations(*a, *b) < 0; });
    const auto match = [](const Items& before, const Items& after) {
      // Matching by id lets an item that was rebuilt as a new object find its old row again.
      return DiffUtil::MatchByKey(before, after, [](const Item& item) { return item->StableId(); });
    };
    DiffUtil::ReplaceContent(_conversations, std::move(items), true, match, &LooksTheSame);
  }

  // Unless it is there: an alliance comes first, all others last.
  void AddItem(const Item& item) {
    if (PlaceOf(*item) < _conversations.Count()) return;
    const bool isAlliance = dynamic_cast<const AllianceConversationDataItem*>(item.Get()) ||
                            dynamic_cast<const NoAllianceConversationDataItem*>(item.Get());
    // CompareConversations has no say here; the order it gives comes with the next SetItems.
    _conversations.Insert(isAlliance ? 0 : _conversations.Count(), item);
  }
  void RemoveItem(const Item& item) {
    if (const std::size_t place = PlaceOf(*item); place < _conversations.Count()) _conversations.RemoveAt(place);
  }

  int Count() const override { return static_cast<int>(_conversations.Count()); }
  AnyModel GetItemAt(int position) const override { return ItemAt(position); }
  std::uint32_t GetItemViewType(int position) const override { return TemplateFor(*ItemAt(position)).ViewType(); }
  std::vector<std::uint32_t> GetItemViewTypes() const override {
    std::vector<std::uint32_t> types;
    for (const ViewHolder* row : Templates()) types.push_back(row->ViewType());
    return types;
  }
  // A type that no template has ends up as the friend row, so a derived class must list in
  // Templates() whatever its TemplateFor can return.
  ViewHolder& GetPrefabForType(std::uint32_t viewType) const override {
    for (ViewHolder* row : Templates()) {
      if (row->ViewType() == viewType) return *row;
    }
    return *_friendRow;
  }

  FIELDS(ConversationListAdapter, Adapter, _friendRow, _searchResultRow)

 protected:
  void OnStart() override { AttachToAdapter(_conversations, *this); }

  virtual std::vector<ViewHolder*> Templates() const { return {_friendRow.Get(), _searchResultRow.Get()}; }
  virtual ViewHolder& TemplateFor(const ConversationDataItem& item) const {
    const bool isFound = dynamic_cast<const CVConversationDataItem*>(&item) && !AsFriend(item);
    return isFound ? *_searchResultRow : *_friendRow;
  }

  // Below 0: a comes first. By itself the newest change of state does.
  virtual int CompareConversations(const ConversationDataItem& a, const ConversationDataItem& b) const {
    return Newest(StateChange(a), StateChange(b));
  }
  // With a at 10:05 and b at 10:00 the result is -1, and a stands above b.
  static int Newest(const DateTime& a, const DateTime& b) { return a == b ? 0 : a > b ? -1 : 1; }
  static const FriendConversationDataItem* AsFriend(const ConversationDataItem& item) {
    return dynamic_cast<const FriendConversationDataItem*>(&item);
  }
  static DateTime StateChange(const ConversationDataItem& item) {
    const auto* row = AsFriend(item);
    // Rows that aren't friends share one default date: they tie with each other, and the stable
    // sort leaves them in their given order.
    return row ? row->Data().LastStateChangeDate() : DateTime();
  }

 private:
  static bool LooksTheSame(const Item& a, const Item& b) {
    return a->Conversation == b->Conversation && a->Stars == b->Stars && a->UserProfileWings == b->UserProfileWings &&
           a->UserName == b->UserName && a->AirlineName == b->AirlineName && a->AvatarName == b->AvatarName;
  }
  const Item& ItemAt(int position) const { return _conversations.At(static_cast<std::size_t>(position)); }

  std::size_t PlaceOf(const ConversationDataItem& item) const {  // behind the last when there is none
    const auto found =
        std::ranges::find(_conversations, item.StableId(), [](const Item& one) { return one->StableId(); });
    return static_cast<std::size_t>(found - _conversations.begin());
  }

  Ref<ViewHolder> _friendRow;
  Ref<ViewHolder> _searchResultRow;
  Collection<Item> _conversations;
};
