#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <unordered_map>
#include <vector>

#include "game/chat/store/Conversations.h"
#include "game/ui/recycler/TypedAdapters.h"

// The messages of one conversation, in order of time, with a divider behind those that the player had read when it was
// opened.
class ConversationAdapter : public RidiridoRV::Adapter {
 public:
  using Message = Ptr<Murmurat::IMessage>;
  using Conversation = Ptr<Murmurat::BaseConversation>;
  using ViewHolder = RidiridoRV::ViewHolder;

  void SetConversation(const Conversation& conversation);
  void AddOrReplaceMessage(const Message& message);
  void Clear();
  void ScrollToCursor();

  const ReadOnlyCollection<RidiridoRV::TypedItem>& Items() const { return _items; }
  bool IsMessage(std::uint32_t viewType) const { return viewType != _cursor->ViewType(); }
  Message MessageAt(int position) const;  // none for the divider

  int Count() const override { return static_cast<int>(_items.Count()); }
  AnyModel GetItemAt(int position) const override { return ItemAt(position).Data; }
  std::uint32_t GetItemViewType(int position) const override { return ItemAt(position).ViewType; }
  std::vector<std::uint32_t> GetItemViewTypes() const override;
  ViewHolder& GetPrefabForType(std::uint32_t viewType) const override;

  FIELDS(ConversationAdapter, Adapter, _message, _systemMessage, _cursor)

 protected:
  virtual bool IsSystemMessage(const Murmurat::IMessage& message) const;  // by itself one without a sender
  void OnStart() override { AttachToAdapter(_items, *this); }

 private:
  const RidiridoRV::TypedItem& ItemAt(int position) const { return _items.At(static_cast<std::size_t>(position)); }
  RidiridoRV::TypedItem ToItem(const Message& message) const;
  std::size_t PlaceOf(const Murmurat::IMessage& message) const;
  void AddBatch(std::vector<Message> batch);
  void ReplaceAll(const std::vector<Message>& messages);
  void UpdateCursor();
  std::size_t ReadCount() const;

  Ref<ViewHolder> _message;
  Ref<ViewHolder> _systemMessage;
  Ref<ViewHolder> _cursor;

  Collection<RidiridoRV::TypedItem> _items;
  std::unordered_map<std::string, Message> _shown;  // by their ids
  std::optional<DateTime> _newCursor;               // of the newest message that he had read
  bool _shouldReplaceItems = false;                 // by the next batch
  Engine::Lifetime _conversationDisposable;
};
