// What can be done with somebody in the chat: invite and accept, part, block, and see his profile.
#include "game/alliances/state/AllianceStore.h"
#include "game/chat/manager/ChatErrorHelper.h"
#include "game/chat/manager/ChatManager.h"
#include "game/chat/manager/ChatOpener.h"
#include "game/chat/manager/ChatTracking.h"
#include "game/chat/manager/TheChat.h"
#include "game/foundation/reactive/ModelHolder.h"
#include "game/foundation/reactive/Operators.h"
#include "game/foundation/text/AsTyped.h"
#include "game/ui/Doors.h"
#include "game/ui/dialogs/Loader.h"
#include "game/ui/dialogs/Popup.h"
#include "game/ui/navigation/BaseControls.h"
#include "game/world/UserInfoContainer.h"

namespace {

using Vudide::LocalizedString;
using Item = Ptr<ConversationDataItem>;

// ---------------------------------------------------------------- With a user

// Hidden from the player's own row. Nothing is done twice at once.
class UsernameActionButton : public BaseButton {
 public:
  FIELDS(UsernameActionButton, BaseButton, _searchFieldStringReactiveVariable)

 protected:
  void OnCreated() override {
    BaseButton::OnCreated();
    // A row may be given another model later, so the user and the visibility are set anew with
    // each one. Models of other kinds are passed over.
    GetModelObservable<ConversationDataItem>(this) | CastSafe<CVConversationDataItem>() | NotNull() |
        Subscribe(Lifetime(), [this](const Ptr<CVConversationDataItem>& row) {
          _cvUser = row->Data();
          const auto me = TheChat().Me();
          // While the player's own user isn't known yet, the button stays visible.
          Object()->SetActive(!me || me->Username != _cvUser.Username);
        });
  }
  void OnClick() override { Act(); }

  // The one way to the action for all these buttons: a plain one comes here from the click, a
  // confirmed one only after the player's yes.
  void Act() {
    // The name is blank until a row has come. An occupied slot means that the last action is still
    // running, so a second tap does nothing.
    if (IsBlank(_cvUser.Username) || _acting.Occupied()) return;
    // Shared by the two lambdas below: the loader is tied to this lifetime, and Finally ends it
    // after a failure as well as after success. Without that the loader would stay on the screen.
    const auto loading = std::make_shared<Engine::Lifetime>();
    _acting.Set(Defer([this, loading] {
                  Loader::StartLoadingIfExists(*loading, "");
                  return ChatActionObservable(_cvUser.Username);
                }) |
                Finally([loading] { loading->End(); }) | Subscribe([] {}, &ChatErrorHelper::DisplayErrorPopup));
  }

  // Called by Act on subscription, with a name that isn't blank and with the loader already
  // started. An error it emits is shown by Act, so overrides needn't handle it.
  virtual Observable<Unit> ChatActionObservable(const std::string& username) = 0;

  void ClearSearch() const { _searchFieldStringReactiveVariable->SetValue(""); }
  const Murmurat::CVUser& User() const { return _cvUser; }

 private:
  Ref<StringReactiveVariable> _searchFieldStringReactiveVariable;
  Murmurat::CVUser _cvUser;
  LifetimeSlot _acting;
};

// The search is emptied before the request is made, so the list goes back to its contacts even if
// the request then fails.
class InviteFriendButton : public UsernameActionButton {
  Observable<Unit> ChatActionObservable(const std::string& username) override {
    ClearSearch();
    return TheChat().AddFriend(username);
  }
};
COMPONENT(InviteFriendButton)

class AcceptInviteButton : public InviteFriendButton {};
COMPONENT(AcceptInviteButton)

class DeclineFriendButton : public UsernameActionButton {
  Observable<Unit> ChatActionObservable(const std::string& username) override {
    ClearSearch();
    return TheChat().DeleteFriend(username);
  }
};
COMPONENT(DeclineFriendButton)

// Asks first. His conversation closes when it is done.
class ConfirmedActionButton : public UsernameActionButton {
 public:
  FIELDS(ConfirmedActionButton, UsernameActionButton, _popupModel, _directConversationScreen)

 protected:
  // Keys of the texts, and the placeholder that stands for the name in the body. The placeholder
  // has to match the text: blocking uses #NAME, the other two #CEO_NAME.
  struct Question {
    const char* titleKey;
    const char* bodyKey;
    const char* namePlaceholder;
  };
  virtual Question WhatToAsk() const = 0;
  // The request itself. It is const and gets the name, because the search and the screen are
  // looked after by ChatActionObservable.
  virtual Observable<Unit> Change(const std::string& username) const = 0;

 private:
  // Replaces the immediate action of the base: the click only asks, and the yes leads to Act with
  // its guard and loader.
  void OnClick() override {
    const Question question = WhatToAsk();
    Popup::Create(*_popupModel)
        .SetTitle(LocalizedString::FromKey(question.titleKey))
        .SetMessage(
            LocalizedString::FromKey(question.bodyKey).Replace(question.namePlaceholder, AsTyped(User().CeoName)))
        .SetYesAndNo(Action(this, &ConfirmedActionButton::Act))
        .Show();
  }

  Observable<Unit> ChatActionObservable(const std::string& username) override {
    ClearSearch();
    // Only completion closes the conversation; after an error it stays open beneath the popup. It
    // may have been closed by the player meanwhile, hence the look at the stack. The screen is
    // captured rather than the button.
    return Change(username) | Engine::DoOnCompleted([screen = _directConversationScreen] {
             if (screen->IsInStack().Value()) screen->Close();
           });
  }

  Ref<PopupModel> _popupModel;
  Ref<ScreenElement> _directConversationScreen;
};

class DeleteFriendButton : public ConfirmedActionButton {
  Question WhatToAsk() const override {
    return {"Alliances/Popup/DeleteFriend/Title", "Alliances/Popup/DeleteFriend/Body", "#CEO_NAME"};
  }
  Observable<Unit> Change(const std::string& username) const override { return TheChat().DeleteFriend(username); }
};
COMPONENT(DeleteFriendButton)

class BlockFriendButton : public ConfirmedActionButton {
  Question WhatToAsk() const override {
    return {"Alliances/Popup/Chat/Block/Title", "Alliances/Popup/Chat/Block/Body", "#NAME"};
  }
  Observable<Unit> Change(const std::string& username) const override { return TheChat().BlockFriend(username); }
};
COMPONENT(BlockFriendButton)

class UnblockFriendButton : public ConfirmedActionButton {
  Question WhatToAsk() const override {
    return {"Alliances/Popup/Chat/Unblock/Title", "Alliances/Popup/Chat/Unblock/Body", "#CEO_NAME"};
  }
  // Unblocking deletes the relation, by the same call as DeleteFriendButton, so it doesn't accept
  // the user as a friend.
  Observable<Unit> Change(const std::string& username) const override { return TheChat().DeleteFriend(username); }
};
COMPONENT(UnblockFriendButton)

// ---------------------------------------------------------------- Into a conversation

// One that isn't loaded yet can't be opened. Without a connection it never will be: the player is told.
class OpenConversationButton : public BaseButton {
 public:
  FIELDS(OpenConversationButton, BaseButton, _conversationData)

 protected:
  void OnClick() override {
    // The model may be missing or of another kind; the item is then empty and treated like one
    // without a conversation.
    const Item item = GetModelHolder(this).Cast<ConversationDataItem>().Model();
    if (item && item->Conversation) return Open(item);
    // The attempt is made for its error, which the popup shows. When it succeeds nothing opens,
    // and the player taps again once the row has its conversation.
    TheChat().TryConnectionOrThrowException() | Subscribe(
                                                    Lifetime(), [] {}, &ChatErrorHelper::DisplayErrorPopup);
  }
  // Opening means writing the item into the shared variable; whoever watches it shows the
  // conversation. Overrides are called only with an item that has one.
  virtual void Open(const Item& item) { _conversationData->SetValue(item); }

 private:
  Ref<ConversationDataReactiveVariable> _conversationData;
};

class AllianceItemButton : public OpenConversationButton {};
COMPONENT(AllianceItemButton)

class OpenCharacterConversationButton : public OpenConversationButton {
  void Open(const Item& item) override {
    OpenConversationButton::Open(item);
    ChatTracking::TrackOpenCharacterConversation();
  }
};
COMPONENT(OpenCharacterConversationButton)

class FriendItemButton : public OpenConversationButton {
 public:
  FIELDS(FriendItemButton, OpenConversationButton, _conversationAccess)

 private:
  void Open(const Item& item) override {
    const auto row = Cast<FriendConversationDataItem>(item);
    // The friend's row is handed on as a CVConversationDataItem, the type that ChatDoors and the
    // username buttons look for, with the access of the tab it was tapped in.
    if (row)
      OpenConversationButton::Open(Make<CVConversationDataItem>(row->Conversation, row->Data(), _conversationAccess));
  }

  ConversationAccessView _conversationAccess = ConversationAccessView::Authorized;  // that of its tab
};
COMPONENT(FriendItemButton)

// ---------------------------------------------------------------- Elsewhere

// The chat makes room first. The button goes with it, the profile opens all the same.
class ChatItemProfileButton : public BaseButton {
  void OnCreated() override {
    BaseButton::OnCreated();
    // Looked at once, on creation: a door that opens later doesn't bring the button back.
    if (!Doors::OpenOtherProfile.IsOpen()) Object()->SetActive(false);
  }
  void OnClick() override {
    const auto row = Cast<CVConversationDataItem>(GetModelHolder(this).Cast<ConversationDataItem>().Model());
    if (!row) return;
    ChatTracking::TrackOpenUserProfileFromChat();
    // The id is copied and no lifetime is given, since this button is gone by the time the chat
    // has closed.
    ChatOpener::Close() | Subscribe([airlineId = row->Data().AirlineId] {
      Doors::OpenMyProfile();  // the panel; somebody else's is a page of it
      const auto& mine = Single<UserInfoContainer>().Airline().Value();
      // The player's own profile is already shown by the panel, so no page is put on it. As long
      // as his own profile isn't known, the row counts as somebody else's.
      if (!mine || !mine->profile || mine->profile->id != airlineId) Doors::OpenOtherProfile(airlineId);
    });
  }
};
COMPONENT(ChatItemProfileButton)

}  // namespace
