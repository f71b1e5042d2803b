/*
 * Keeps the message list of an open conversation sorted and places a divider between read and new
 * messages. SetConversation subscribes to the conversation; its messages come in batches and are
 * either worked in one by one or, after a clearing, replace the whole list. _items holds the rows
 * with the divider among them, _shown the latest message for each id, and the two must change
 * together. Places are found by binary search, so _items has to stay sorted. Each change of _items
 * leads a frame later to UpdateCursor, which sets the divider.
 */
#include "game/chat/conversation/ConversationAdapter.h"

#include <algorithm>

#include "game/chat/manager/TheChat.h"
#include "game/foundation/utils/Strings.h"
#include "game/ui/recycler/RecyclerView.h"

using Murmurat::IMessage;
using RidiridoRV::TypedItem;

namespace {

// Null for the divider, whose data is a date; the rest of the code recognises it by that.
Ptr<IMessage> MessageOf(const TypedItem& item) { return item.Data.As<IMessage>(); }

class AllianceConversationAdapter : public ConversationAdapter {};
COMPONENT(AllianceConversationAdapter)

class DirectConversationAdapter : public ConversationAdapter {};
COMPONENT(DirectConversationAdapter)

class CharacterConversationAdapter : public ConversationAdapter {
  bool IsSystemMessage(const IMessage& message) const override {
    // Goes by the message's own flag instead of a missing sender name; other kinds of messages
    // count as ordinary here.
    const auto* said = dynamic_cast<const Murmurat::CharacterMessage*>(&message);
    return said && said->IsSystemMessage();
  }
};
COMPONENT(CharacterConversationAdapter)

}  // namespace

// ---------------------------------------------------------------- What the list asks

std::vector<std::uint32_t> ConversationAdapter::GetItemViewTypes() const {
  return {_message->ViewType(), _systemMessage->ViewType(), _cursor->ViewType()};
}

ConversationAdapter::ViewHolder& ConversationAdapter::GetPrefabForType(std::uint32_t viewType) const {
  if (viewType == _cursor->ViewType()) return *_cursor;
  return viewType == _systemMessage->ViewType() ? *_systemMessage : *_message;
}

bool ConversationAdapter::IsSystemMessage(const IMessage& message) const {
  return Zeduzoda::IsNullOrEmpty(message.SenderUsername());
}

ConversationAdapter::Message ConversationAdapter::MessageAt(int position) const { return MessageOf(ItemAt(position)); }

TypedItem ConversationAdapter::ToItem(const Message& message) const {
  return {(IsSystemMessage(*message) ? _systemMessage : _message)->ViewType(), message};
}

// ---------------------------------------------------------------- A conversation

void ConversationAdapter::SetConversation(const Conversation& conversation) {
  // Ends the old subscriptions first, so that no late batch of the previous conversation gets into
  // this list.
  Clear();
  const DateTime lastRead = conversation->Cursor().LastReadMessageCursor().Value();
  // A default date means that nothing was read yet: no cursor is set, and no divider appears.
  if (lastRead != DateTime()) _newCursor = lastRead;
  Engine::Lifetime& lifetime = _conversationDisposable;

  conversation->OnMessagesCleared() | Subscribe(lifetime, [this] {
    // The old rows stay until the next batch takes their place, which spares the list an empty
    // moment.
    _shouldReplaceItems = true;
    _newCursor.reset();
  });
  // Nothing may be left to be shown: no batch comes then.
  conversation->OnCaughtUpToNow() | Delay(Frames(2)) | Subscribe(lifetime, [this] {
    // The two frames give a batch from the end of the frame time to come first and take the flag;
    // only if none did is the list emptied.
    if (std::exchange(_shouldReplaceItems, false)) ReplaceAll({});
  });
  conversation->Messages() | Batch(Engine::EndOfFrame()) |
      Subscribe(lifetime, [this](const std::vector<Message>& batch) { AddBatch(batch); });

  const auto changed = [] { return Unit(); };
  // UpdateCursor changes _items itself and so calls for another run, which finds the divider in
  // place and changes nothing. StartWith provides the first run without any change.
  Merge(_items.ObserveCountChanged() | Map(changed), _items.ObserveReplace() | Map(changed),
        _items.ObserveReset() | Map(changed)) |
      StartWith(Unit()) | Debounce(Frames(1)) | Subscribe(lifetime, [this] { UpdateCursor(); });
}

void ConversationAdapter::Clear() {
  _conversationDisposable.Clear();
  _newCursor.reset();
  _shouldReplaceItems = false;
  _shown.clear();
  if (!_items.Empty()) _items.Clear();
}

void ConversationAdapter::AddBatch(std::vector<Message> batch) {
  if (!std::exchange(_shouldReplaceItems, false)) {
    for (const Message& message : batch) AddOrReplaceMessage(message);
    return;
  }
  std::ranges::stable_sort(batch, [](const Message& a, const Message& b) { return IsBefore(*a, *b); });
  ReplaceAll(batch);
}

void ConversationAdapter::ReplaceAll(const std::vector<Message>& messages) {
  _shown.clear();
  std::vector<TypedItem> items;
  for (const Message& message : messages) {
    const bool isNew = _shown.insert_or_assign(message->ID(), message).second;
    // False means that this id came earlier in the same batch, so the later copy takes over the
    // last row. That needs copies of one message to be neighbours after the sorting.
    isNew ? items.push_back(ToItem(message)) : void(items.back() = ToItem(message));
  }
  const auto id = [](const TypedItem& item) {
    const Message message = MessageOf(item);
    return message ? message->ID() : std::string();
  };
  const auto match = [id](const std::vector<TypedItem>& before, const std::vector<TypedItem>& after) {
    return DiffUtil::MatchByKey(before, after, id);
  };
  DiffUtil::ReplaceContent(_items, std::move(items), true, match,
                           [](const TypedItem& before, const TypedItem& after) { return before.Data == after.Data; });
}

// The first item that doesn't stand before the message.
std::size_t ConversationAdapter::PlaceOf(const IMessage& message) const {
  const auto isBefore = [&](const TypedItem& item) {
    const Message other = MessageOf(item);
    // The divider stands before messages later than the cursor: with the cursor at 10:00, a
    // message of 10:05 goes behind it and one of 10:00 ahead of it.
    return other ? IsBefore(*other, message) : _newCursor && *_newCursor < message.CreateTime();
  };
  return static_cast<std::size_t>(std::partition_point(_items.begin(), _items.end(), isBefore) - _items.begin());
}

void ConversationAdapter::AddOrReplaceMessage(const Message& message) {
  // An unknown id gets a null entry here, which below means insert instead of replace.
  Message& shown = _shown[message->ID()];
  if (shown == message) return;
  // A known message is looked up by its old version, the one the list was sorted with; therefore
  // the entry is overwritten last.
  const std::size_t place = PlaceOf(shown ? *shown : *message);
  shown ? _items.Set(place, ToItem(message)) : _items.Insert(place, ToItem(message));
  shown = message;
}

// ---------------------------------------------------------------- The divider

std::size_t ConversationAdapter::ReadCount() const {
  if (!_newCursor) return 0;
  const auto isRead = [this](const TypedItem& item) {
    const Message message = MessageOf(item);
    return message && message->CreateTime() <= *_newCursor;
  };
  // Stops at the divider as well, since isRead is false for it.
  return static_cast<std::size_t>(std::partition_point(_items.begin(), _items.end(), isRead) - _items.begin());
}

void ConversationAdapter::UpdateCursor() {
  if (!_newCursor) return;
  std::size_t place = ReadCount();
  // What he has written himself isn't new to him.
  for (; place < _items.Count(); ++place) {
    const Message next = MessageOf(_items.At(place));
    if (!next || !Murmurat::IMessageExtensions::IsFromMe(*next, TheChat())) break;
    // With the cursor at 10:00, his own message of 10:02 and another's of 10:03, the cursor moves
    // to 10:02 and the divider goes between the two.
    _newCursor = next->CreateTime();
  }
  if (place < _items.Count() && !MessageOf(_items.At(place))) return;  // it stands there already
  const auto old = std::ranges::find_if(_items, [](const TypedItem& item) { return !MessageOf(item); });
  // An old divider stands behind place, so taking it out doesn't shift place.
  if (old != _items.end()) _items.RemoveAt(static_cast<std::size_t>(old - _items.begin()));
  const Message next = place < _items.Count() ? MessageOf(_items.At(place)) : nullptr;
  // What ends the conversation of a blocked one has no date, and isn't new.
  if (place > 0 && next && next->ShowDate()) _items.Insert(place, {_cursor->ViewType(), AnyModel::Of(*_newCursor)});
}

void ConversationAdapter::ScrollToCursor() {
  // An empty list would give std::clamp an upper bound of -1, below its lower one.
  if (_items.Empty()) return;
  // Five read messages lead to position 4; none gives -1, which is raised to 0.
  const int lastRead = static_cast<int>(ReadCount()) - 1;
  RecyclerView()->ScrollToPosition(std::clamp(lastRead, 0, Count() - 1));
}
