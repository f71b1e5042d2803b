#pragma once

#include "game/chat/manager/ChatManager.h"

// What the conversation screens ask of the open conversation: the asset "chat/state/conversation".

// The user that a row or the open conversation is about; none for the others.
inline Ptr<CVConversationDataItem> UserItem(const Ptr<ConversationDataItem>& item) {
  return Cast<CVConversationDataItem>(item);
}

inline Ptr<Murmurat::BaseConversation> ConversationOf(const Ptr<ConversationDataItem>& item) {
  return item ? item->Conversation : nullptr;
}

// Whether he may not write there; false while none is open. Only the open one counts.
inline Observable<bool> ReadOnlyStates(const ConversationDataReactiveVariable& open) {
  return open.Property() | SwitchMap([](const Ptr<ConversationDataItem>& item) -> Observable<bool> {
           if (const auto conversation = ConversationOf(item)) return conversation->IsReadOnly();
           return Just(false);
         });
}
