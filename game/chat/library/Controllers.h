#pragma once

#include <set>
#include <string>
#include <utility>
#include <vector>

#include "game/chat/realtime/ChatNakama.h"
#include "game/chat/store/ChatDatabase.h"
#include "game/chat/store/Conversations.h"

namespace Murmurat {

class Chat;

// A conversation that has been loaded, or one that has been closed.
struct ConversationChange {
  bool isAdded = false;
  Ptr<BaseConversation> conversation;
};

// Each of these three follows a table of its own and sees to it that the right conversations are loaded. One that can't
// be loaded or closed is tried again at the next reload, and holds up no other.

class FriendsController {
 public:
  using State = DatabaseData::Friends::State;

  explicit FriendsController(Chat& chat) : _chat(chat) {}

  Observable<std::vector<FriendView>> ObserveAll(const Ptr<SQLHerald::Database>& database, State state) const;
  Observable<Unit> RefreshUsers(const Ptr<ChatNakama>& nakama, const Ptr<SQLHerald::Database>& database) const;
  Observable<Unit> RefreshAndFillIncompleteUsers(const Ptr<ChatNakama>& nakama,
                                                 const Ptr<SQLHerald::Database>& database) const;
  Observable<Unit> Add(const Ptr<ChatNakama>& nakama, const Ptr<SQLHerald::Database>& database,
                       const std::string& username) const;
  Observable<Unit> Block(const Ptr<ChatNakama>& nakama, const Ptr<SQLHerald::Database>& database,
                         const std::string& username) const;
  // Also declines an invitation, and unblocks.
  Observable<Unit> Delete(const Ptr<ChatNakama>& nakama, const Ptr<SQLHerald::Database>& database,
                          const std::string& username) const;
  Observable<Ptr<BaseConversation>> LoadFriendConversation(const std::string& nakamaId) const;
  Observable<ConversationChange> PopulateConversations(const Ptr<SQLHerald::Database>& database) const;
  void TriggerReload() const { _reload.Next(); }

 private:
  Chat& _chat;
  Subject<Unit> _reload;
};

class RoomsController {
 public:
  explicit RoomsController(Chat& chat) : _chat(chat) {}

  Observable<std::optional<Room>> Observe(const Ptr<SQLHerald::Database>& database, const std::string& id) const;
  Observable<Unit> Replace(const Ptr<SQLHerald::Database>& database, const std::string& id, const std::string& nakamaId,
                           const std::string& data) const;
  Observable<Unit> Delete(const Ptr<SQLHerald::Database>& database, const std::string& id) const;
  Observable<ConversationChange> PopulateConversations(const Ptr<SQLHerald::Database>& database) const;

 private:
  Chat& _chat;
  Subject<Unit> _reload;
};

class CharactersController {
 public:
  explicit CharactersController(Chat& chat) : _chat(chat) {}

  Observable<std::vector<CVCharacter>> ObserveCharacters(const Ptr<SQLHerald::Database>& database) const;
  Observable<Unit> RefreshCharacters() const;
  Observable<ConversationChange> PopulateConversations(const Ptr<SQLHerald::Database>& database) const;

 private:
  Chat& _chat;
};

}  // namespace Murmurat
