#pragma once

#include <string>
#include <utility>

#include "game/chat/store/ChatDatabase.h"
#include "game/chat/store/Conversations.h"
#include "game/foundation/reactive/ReactiveVariables.h"
#include "game/foundation/text/Currency.h"
#include "game/foundation/text/LocalizedString.h"

// The rows of the chat's lists, which are also what the screens pass around as the open conversation. They never
// change. Models and lists hold them as Ptr<ConversationDataItem>; who wants one kind asks with Cast or CastSafe.

enum class ConversationAccessView { Authorized = 0, Blocked = 1, Pending = 2 };
ENUM_NAMES(ConversationAccessView, Authorized, Blocked, Pending)

namespace ConversationAccess {

using FriendState = Murmurat::DatabaseData::Friends::State;

FriendState GetState(ConversationAccessView view);
ConversationAccessView GetAccessView(FriendState state);

}  // namespace ConversationAccess

class ConversationDataItem {
 public:
  using LocalizedString = Vudide::LocalizedString;

  ConversationDataItem() = default;
  virtual ~ConversationDataItem() = default;

  Ptr<Murmurat::BaseConversation> Conversation;  // may be none
  ConversationAccessView AccessView = ConversationAccessView::Authorized;
  // Of a user:
  int Stars = 0;
  bool UserProfileWings = false;  // he is in the player's alliance
  LocalizedString UserName;
  LocalizedString AirlineName;
  Models::UserID UserID;
  std::string AvatarName;
  // Of the alliance:
  std::pair<std::string, std::string> AcronymAndName;

  // Two rows are the same when they are of one class and about the same thing: this names both.
  virtual std::string StableId() const { return "none"; }

  ENTRIES(ConversationDataItem, void, Stars, UserProfileWings, UserName, AirlineName, UserID, AvatarName)

 protected:
  ConversationDataItem(Ptr<Murmurat::BaseConversation> conversation, ConversationAccessView accessView)
      : Conversation(std::move(conversation)), AccessView(accessView) {}
};

class CVConversationDataItem : public ConversationDataItem {
 public:
  CVConversationDataItem(Ptr<Murmurat::BaseConversation> conversation, const Murmurat::CVUser& user,
                         ConversationAccessView accessView);
  const Murmurat::CVUser& Data() const { return _user; }
  std::string StableId() const override { return "user " + _user.Username; }

 private:
  Murmurat::CVUser _user;
};

class FriendConversationDataItem : public CVConversationDataItem {
 public:
  FriendConversationDataItem(Ptr<Murmurat::BaseConversation> conversation, const Murmurat::FriendView& friendView,
                             ConversationAccessView accessView)
      : CVConversationDataItem(std::move(conversation), friendView, accessView), _friend(friendView) {}
  const Murmurat::FriendView& Data() const { return _friend; }
  // One whose invitation has been accepted is another row.
  std::string StableId() const override { return "friend " + _friend.NakamaId + " " + _friend.State; }

 private:
  Murmurat::FriendView _friend;
};

class CharacterConversationItem : public ConversationDataItem {
 public:
  CharacterConversationItem(Ptr<Murmurat::BaseConversation> conversation, Murmurat::CVCharacter character)
      : ConversationDataItem(std::move(conversation), ConversationAccessView::Authorized),
        _character(std::move(character)) {}
  const Murmurat::CVCharacter& Data() const { return _character; }
  std::string StableId() const override { return "character " + Engine::WriteNumber(_character.Id); }

 private:
  Murmurat::CVCharacter _character;
};

struct CVAllianceData {
  std::string Name;
  std::string Acronym;
};

class AllianceConversationDataItem : public ConversationDataItem {
 public:
  AllianceConversationDataItem(Ptr<Murmurat::BaseConversation> conversation, Ptr<CVAllianceData> data);
  const Ptr<CVAllianceData>& Data() const { return _data; }
  std::string StableId() const override { return "alliance " + AcronymAndName.first + " " + AcronymAndName.second; }

 private:
  Ptr<CVAllianceData> _data;
};

// The row of a player without an alliance.
class NoAllianceConversationDataItem : public ConversationDataItem {
 public:
  std::string StableId() const override { return "no alliance"; }
};

// The open conversation; none while none is.
class ConversationDataReactiveVariable : public ReactiveVariable<Ptr<ConversationDataItem>> {};
class CharacterConversationItemReactiveVariable : public ReactiveVariable<Ptr<ConversationDataItem>> {};
// The message that is being answered.
class ChatMessageReactiveVariable : public ReactiveVariable<Ptr<Murmurat::Message>> {};
