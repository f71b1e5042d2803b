// What the rows of the contacts show, and the chips that count what waits for the player.
#include "game/alliances/state/AllianceStore.h"
#include "game/chat/manager/ChatManager.h"
#include "game/chat/manager/TheChat.h"
#include "game/foundation/images/ImageStorageExtensions.h"
#include "game/foundation/reactive/Operators.h"
#include "game/foundation/text/Wording.h"
#include "game/ui/views/ModelViews.h"

namespace {

using Murmurat::BaseConversation;
using Murmurat::ConversationType;
using Murmurat::FriendView;
using FriendState = ChatManager::FriendState;
using Conversation = Ptr<BaseConversation>;
namespace States = Murmurat::DatabaseData::FriendStateConstants;

// The rows of one kind that it is given.
template <class Row>
class RowView : public Component {
 public:
  FIELDS(RowView, Component)

 protected:
  // Subscribed anew each time the row is enabled. A row of another kind is passed over, and Show
  // isn't called for it.
  void OnEnabled() override {
    GetModelObservable<ConversationDataItem>(this) | CastSafe<Row>() | NotNull() |
        Subscribe(EnabledLifetime(), [this](const Ptr<Row>& row) { Show(*row); });
  }
  // Called again for every new model of a row that is used again, so it has to overwrite whatever
  // the last one left behind.
  virtual void Show(const Row& row) = 0;
};

class AllianceItemView : public RowView<AllianceConversationDataItem> {
 public:
  FIELDS(AllianceItemView, Component, _allianceNameText)

 private:
  void Show(const AllianceConversationDataItem& row) override {
    const auto& [acronym, name] = row.AcronymAndName;
    _allianceNameText->SetText(acronym + " - " + name);
  }

  Ref<Engine::Label> _allianceNameText;
};
COMPONENT(AllianceItemView)

class AllianceOnlineMemberCountTextView : public RowView<AllianceConversationDataItem> {
 public:
  FIELDS(AllianceOnlineMemberCountTextView, Component, _text)

 private:
  void Show(const AllianceConversationDataItem& row) override {
    // The old count and its subscription go first. Otherwise a row used again for an alliance
    // without a conversation would keep the members of the last one.
    _text->SetText("");
    _count.Clear();
    if (!row.Conversation) return;
    _count.Set(TheChat().ObservePresenceCountForChannel(row.Conversation->ChannelId()) | Subscribe([this](int count) {
                 _text->SetText(Wording::Sentence("Alliances/OnlineMemberCount", {{"#COUNT", WriteNumber(count)}}));
               }));
  }
  // The count hangs on its own slot and not on the enabled lifetime, so it has to be ended here.
  void OnDisabled() override { _count.Clear(); }

  Ref<Engine::Label> _text;
  LifetimeSlot _count;
};
COMPONENT(AllianceOnlineMemberCountTextView)

class CharacterItemView : public RowView<CharacterConversationItem> {
 public:
  FIELDS(CharacterItemView, Component, _portrait, _name)

 private:
  void Show(const CharacterConversationItem& row) override {
    _name->SetText(row.Data().Name);
    ImageStorageExtensions::DisplayImageFromUrl(row.Data().ImagePath, *_portrait);
  }

  Ref<Engine::RawImage> _portrait;
  Ref<Engine::Label> _name;
};
COMPONENT(CharacterItemView)

// Who was invited is waited for; whose invitation came can be answered.
class SetPendingView : public RowView<FriendConversationDataItem> {
 public:
  FIELDS(SetPendingView, Component, _waitingForValidation, _acceptButton)

 private:
  void Show(const FriendConversationDataItem& row) override {
    // Only an invitation the player sent himself is waited for; any other state shows the button
    // to accept.
    const bool isWaiting = row.Data().State == States::InvitationSent;
    _waitingForValidation->SetActive(isWaiting);
    _acceptButton->SetActive(!isWaiting);
  }

  Ref<Engine::Object> _waitingForValidation;
  Ref<Engine::Object> _acceptButton;
};
COMPONENT(SetPendingView)

// ---------------------------------------------------------------- Chips

class CountChip : public Component {
 public:
  FIELDS(CountChip, Component, _content, _text)

 protected:
  void Show(bool visible) const { _content->SetActive(visible); }
  void ShowCount(int count) const {
    // 99 is written as it is, 100 and more become "+99". Zero hides the chip, though its text is
    // still set.
    _text->SetText(count < 100 ? WriteNumber(count) : "+99");
    Show(count > 0);
  }

 private:
  Ref<Engine::Object> _content;
  Ref<Engine::Label> _text;
};

// Of the row, or of the conversation that is open above it.
class ConversationChip : public CountChip {
 public:
  FIELDS(ConversationChip, CountChip)

 protected:
  void OnEnabled() override {
    // When the row changes, the count of the last conversation is dropped. A row without a
    // conversation counts 0, which hides the chip instead of leaving an old number.
    GetModelObservableNotNull<ConversationDataItem>(this) | SwitchMap([this](const Ptr<ConversationDataItem>& row) {
      return row->Conversation ? CountOf(*row->Conversation) : Just(0);
    }) | Subscribe(EnabledLifetime(), [this](int count) { ShowCount(count); });
  }
  virtual Observable<int> CountOf(const BaseConversation& conversation) const = 0;
};

class ConversationNewMessageChipView : public ConversationChip {
  Observable<int> CountOf(const BaseConversation& conversation) const override {
    return conversation.UnreadMessageCount();
  }
};
COMPONENT(ConversationNewMessageChipView)

Observable<int> ImportantCountOf(const BaseConversation& conversation) {
  return CombineLatest(Observable<int>(conversation.UnreadImportantMessageCount()),
                       Observable<int>(conversation.UnreadPlayerMentionCount())) |
         Map([](int important, int mentions) { return important + mentions; });
}

class ConversationMentionAndHighlightChipView : public ConversationChip {
  Observable<int> CountOf(const BaseConversation& conversation) const override {
    return ImportantCountOf(conversation);
  }
};
COMPONENT(ConversationMentionAndHighlightChipView)

// How many invitations came that aren't answered; none without a connection.
Observable<int> WaitingInvitations() {
  // Losing the connection drops the observed friends and sets the count to 0; a new connection
  // observes them afresh.
  return TheChat().IsConnected() | SwitchMap([](bool isConnected) -> Observable<int> {
           if (!isConnected) return Just(0);
           return TheChat().ObserveFriends(FriendState::Pending) | Map([](const std::vector<FriendView>& friends) {
                    // Pending friends include those the player invited himself, so only the
                    // received invitations are counted. The 0 that follows gives the chips an
                    // answer before the friends have come.
                    return static_cast<int>(
                        std::ranges::count(friends, States::InvitationReceived, &FriendView::State));
                  }) |
                  StartWith(0);
         });
}

class ChatContactWaitingChipView : public CountChip {
  void OnEnabled() override {
    WaitingInvitations() | Subscribe(EnabledLifetime(), [this](int count) { ShowCount(count); });
  }
};
COMPONENT(ChatContactWaitingChipView)

// On the ways into the chat: an invitation, or a message that deserves attention.
class ChatAllNotificationChipView : public Component {
 public:
  FIELDS(ChatAllNotificationChipView, Component, _content)

 private:
  void OnEnabled() override {
    const auto& loaded = TheChat().Conversations();
    std::vector<Conversation> current;
    // The conversations loaded before this chip was enabled. Starting with them gives an answer
    // without waiting for the next one to be loaded.
    for (const auto& [channel, conversation] : loaded.Conversations()) current.push_back(conversation);
    // Each new list replaces the observed counts, so conversations that were loaded later are
    // watched too.
    const auto toRead = loaded.ObserveAllConversations() | StartWith(current) | SwitchMap(&HasSomethingToRead);
    // One of the two is enough. Distinct keeps the chip from being set again while the answer
    // stays the same, as when 3 unread messages become 4.
    Any({WaitingInvitations() | Map([](int count) { return count > 0; }), toRead}) | Distinct() |
        Subscribe(EnabledLifetime(), [this](bool isShown) { _content->SetActive(isShown); });
  }

  static Observable<bool> HasSomethingToRead(const std::vector<Conversation>& conversations) {
    // Answers at once when there is nothing to observe, so the chip can still show an invitation.
    if (conversations.empty()) return Just(false);
    std::vector<Observable<bool>> unread;
    for (const Conversation& one : conversations) {
      // In an alliance ordinary messages don't count, only important ones and mentions; elsewhere
      // any unread message does.
      const Observable<int> count = one->Type() == ConversationType::Alliance
                                        ? ImportantCountOf(*one)
                                        : Observable<int>(one->UnreadMessageCount());
      unread.push_back(count | Map([](int messages) { return messages > 0; }));
    }
    return Any(unread);
  }

  Ref<Engine::Object> _content;
};
COMPONENT(ChatAllNotificationChipView)

}  // namespace
