/*
 * Keeps the loaded conversations in step with three tables: friends, the alliance's room and
 * characters. Each state of a table is compared with what is loaded; what is missing is loaded,
 * what has no place any more is closed, and both come out as ConversationChange values that Chat
 * applies to its list. Methods that write to a table signal a reload afterwards, which makes the
 * observing streams read again and so starts the next comparison.
 */
#include "game/chat/library/Controllers.h"

#include <algorithm>
#include <memory>
#include <set>

#include "game/chat/library/Chat.h"
#include "game/chat/library/Sequence.h"
#include "game/foundation/logging/Logs.h"

namespace Murmurat {

using namespace DatabaseData;

namespace {

using Changes = Observable<ConversationChange>;
using Conversation = Ptr<BaseConversation>;

// What one run of a table's stream is loading or closing. A table that is read twice in a row asks only once.
using Loading = std::shared_ptr<std::set<std::string>>;

// Turns a failure into an empty end, so that one conversation that can't be loaded or closed
// doesn't stop the jobs after it.
auto LoggingErrors() {
  return Catch([](const std::exception_ptr& error) {
    Logs::Chat.Warning().Write(LogPrefix() + " " + Engine::Describe(error));
    return Empty<ConversationChange>();
  });
}

// None when it is on its way already.
void AddLoad(std::vector<Changes>& jobs, const Loading& loading, const std::string& key,
             const Observable<Conversation>& load) {
  // The key is taken when the job is made, not when it starts, so a job that still waits for its
  // turn counts as on its way too.
  if (!loading->insert(key).second) return;
  // Finally frees the key after success, failure or cancellation, so a failed load is tried again
  // at the next state. On success the change has been handed on by then: the conversation is
  // either in the set or in the list, with no gap in which it could be loaded twice. The delay
  // spreads a long list of loads over frames.
  jobs.push_back(load | Map([](const Conversation& conversation) {
                   return ConversationChange{true, conversation};
                 }) |
                 Delay(EndOfFrame()) | LoggingErrors() | Finally([loading, key] { loading->erase(key); }));
}

Changes Close(const std::vector<Conversation>& conversations, const Loading& loading, Chat& chat) {
  std::vector<Changes> jobs;
  for (const Conversation& conversation : conversations) {
    const std::string& key = conversation->ChannelId();
    if (!loading->insert(key).second) continue;
    // The conversation is disposed of and reported as removed only after the channel has closed.
    // If closing fails it stays loaded and usable, and the next state tries again.
    jobs.push_back(chat.CloseChat(key) | Map([conversation] {
                     conversation->Dispose();
                     return ConversationChange{false, conversation};
                   }) |
                   LoggingErrors() | Finally([loading, key] { loading->erase(key); }));
  }
  return Merge(jobs, 1);
}

// For each state of a table what there is to do, one after the other: first the loads, then what has no place in the
// latest state. It may have lost that while it was being loaded.
template <class T, class Load, class Unused>
Changes ForEachState(const Observable<T>& table, Chat& chat, Load addLoads, Unused findUnused) {
  return Defer([=, &chat] {
    // Made inside Defer, so each subscription starts with an empty set. Keys of jobs that were
    // dropped with an earlier run can't block anything in the new one.
    const Loading loading = std::make_shared<std::set<std::string>>();
    const auto latest = std::make_shared<T>();
    // FlatMap and not SwitchMap: a new state must not break off loads that an earlier one has
    // begun, since their keys keep the new state from asking for them again.
    return table | FlatMap([=, &chat](const T& state) {
             *latest = state;
             std::vector<Changes> jobs;
             addLoads(state, jobs, loading);
             // Defer puts off the search until this state's loads are done, and it then looks at
             // the latest state. Say the first state lists A and B, and a second with only B
             // arrives while A is loading. The second finds no A to close yet, but the first, once
             // its loads are through, sees the second state and closes A.
             jobs.push_back(Defer([=, &chat] { return Close(findUnused(*latest), loading, chat); }));
             return Merge(jobs, 1);
           });
  });
}

}  // namespace

// ---------------------------------------------------------------- Friends

Observable<std::vector<FriendView>> FriendsController::ObserveAll(const Ptr<SQLHerald::Database>& database,
                                                                  State state) const {
  // Reads once at the start and again at each reload signal; SwitchMap drops a read that a newer
  // signal has overtaken.
  return _reload | StartWith(Unit()) | SwitchMap([=] { return FriendsView::WithState(database, state); });
}

Observable<Unit> FriendsController::RefreshUsers(const Ptr<ChatNakama>& nakama,
                                                 const Ptr<SQLHerald::Database>& database) const {
  return nakama->ListFriends() | FlatMap([=](const std::vector<Realtime::Friend>& listed) {
           std::vector<Friend> friends;
           // The player himself heads the list, so his own id and user name are stored along with
           // those of his friends.
           std::vector<NakamaUser> users{nakama->CurrentUserFromSession()};
           for (const Realtime::Friend& one : listed) {
             friends.push_back({one.userId, one.state, one.updateTime});
             users.push_back({one.userId, one.username});
           }
           // The two tables are written one after the other, and the result comes only when both
           // are done. No reload is signalled here, that is left to the caller.
           return Afterwards(Friends::ReplaceAll(database, friends), [=] {
             return Afterwards(NakamaUsers::Replace(database, users), [] { return Just(Unit()); });
           });
         });
}

Observable<Unit> FriendsController::RefreshAndFillIncompleteUsers(const Ptr<ChatNakama>& nakama,
                                                                  const Ptr<SQLHerald::Database>& database) const {
  // The reload waits until the profiles are filled in, so that observers don't first read friends
  // whose data is still incomplete.
  return RefreshUsers(nakama, database) | FlatMap([this] { return _chat.FillIncompleteUsers(); }) |
         Do([this] { TriggerReload(); });
}

Observable<Unit> FriendsController::Add(const Ptr<ChatNakama>& nakama, const Ptr<SQLHerald::Database>& database,
                                        const std::string& username) const {
  // Socket and database are captured as they were at the call, so all steps work on the same pair
  // even if the current ones change midway.
  return nakama->AddFriend(username) | FlatMap([=, this] { return RefreshAndFillIncompleteUsers(nakama, database); }) |
         Do([this] { _chat._reloadProfiles.Next(); });  // a search has told nobody whom it has found
}
Observable<Unit> FriendsController::Block(const Ptr<ChatNakama>& nakama, const Ptr<SQLHerald::Database>& database,
                                          const std::string& username) const {
  return nakama->BlockFriend(username) | FlatMap([=, this] { return RefreshAndFillIncompleteUsers(nakama, database); });
}
Observable<Unit> FriendsController::Delete(const Ptr<ChatNakama>& nakama, const Ptr<SQLHerald::Database>& database,
                                           const std::string& username) const {
  // Only the one row is removed, without asking the server for the whole list again as adding and
  // blocking do. The reload comes after the deletion, or the friend would still be read.
  return nakama->DeleteFriend(username) | FlatMap([=, this] {
           return Afterwards(Friends::Delete(database, username), [this] {
             TriggerReload();
             return Just(Unit());
           });
         });
}

Observable<Conversation> FriendsController::LoadFriendConversation(const std::string& nakamaId) const {
  // A friend is known by his user id, but messages are stored by channel. The channel's id is
  // known only once the direct chat has been opened, so that has to come first.
  return _chat.OpenDirectMessageChat(nakamaId) | FlatMap([this](const std::string& channelId) {
           return _chat.LoadConversation(channelId, &Chat::InstantiateDirectConversation);
         });
}

Changes FriendsController::PopulateConversations(const Ptr<SQLHerald::Database>& database) const {
  using Listed = std::vector<FriendView>;
  return ForEachState(
      ObserveAll(database, State::All), _chat,
      [this](const Listed& friends, std::vector<Changes>& jobs, const Loading& loading) {
        for (const FriendView& one : friends) {
          // Contains covers what is loaded already, the set in AddLoad what is on its way. The key
          // there is the user id, because the channel id isn't known before the load.
          if (!_chat.Conversations().Contains(one))
            AddLoad(jobs, loading, one.NakamaId, LoadFriendConversation(one.NakamaId));
        }
      },
      [this](const Listed& friends) { return _chat.Conversations().GetConversationsNotInFriendList(friends); });
}

// ---------------------------------------------------------------- Rooms

Observable<std::optional<Room>> RoomsController::Observe(const Ptr<SQLHerald::Database>& database,
                                                         const std::string& id) const {
  return _reload | StartWith(Unit()) | SwitchMap([=] { return Rooms::Get(database, id); });
}

Observable<Unit> RoomsController::Replace(const Ptr<SQLHerald::Database>& database, const std::string& id,
                                          const std::string& nakamaId, const std::string& data) const {
  // The signal follows the write, so the read that it causes finds the new row.
  return Rooms::Replace(database, id, nakamaId, data) | Map([this] {
           _reload.Next();
           return Unit();
         });
}
Observable<Unit> RoomsController::Delete(const Ptr<SQLHerald::Database>& database, const std::string& id) const {
  return Rooms::Delete(database, id) | Map([this] {
           _reload.Next();
           return Unit();
         });
}

Changes RoomsController::PopulateConversations(const Ptr<SQLHerald::Database>& database) const {
  // When the row changes from alliance 12 to 15, the room's channel isn't among the loaded ones,
  // so 15 is loaded first. After that the conversation of 12 is found unused and closed.
  return ForEachState(
      Observe(database, Room::AllianceId), _chat,
      [this](const std::optional<Room>& room, std::vector<Changes>& jobs, const Loading& loading) {
        if (room && !_chat.Conversations().Contains(*room))
          AddLoad(jobs, loading, room->ChannelId(), _chat.LoadAllianceConversation(room->NakamaId));
      },
      [this](const std::optional<Room>& room) {
        return _chat.Conversations().GetUnusedAllianceConversations(room ? room->ChannelId() : "");
      });
}

// ---------------------------------------------------------------- Characters

Observable<std::vector<CVCharacter>> CharactersController::ObserveCharacters(
    const Ptr<SQLHerald::Database>& database) const {
  // Listens to the chat's profile signal instead of one of its own, since characters are stored
  // along with the other profiles.
  return _chat._reloadProfiles | StartWith(Unit()) | SwitchMap([=] { return CVCharacters::GetAll(database); });
}

Observable<Unit> CharactersController::RefreshCharacters() const {
  // The empty list of names asks for the characters alone. The loaded profiles are dropped here:
  // whoever wants the characters gets them from ObserveCharacters.
  return _chat.LoadProfilesFromUsernames({}, false, true) | Map([] { return Unit(); });
}

Changes CharactersController::PopulateConversations(const Ptr<SQLHerald::Database>& database) const {
  return ForEachState(
      ObserveCharacters(database), _chat,
      [this](const std::vector<CVCharacter>& characters, std::vector<Changes>& jobs, const Loading& loading) {
        for (const CVCharacter& character : characters) {
          // Characters have no user id, so the number of the character, written as text, marks the
          // load as on its way.
          if (!_chat.Conversations().Contains(character))
            AddLoad(jobs, loading, WriteNumber(character.Id), _chat.LoadCharacterConversation(character));
        }
      },
      [](const std::vector<CVCharacter>&) { return std::vector<Conversation>(); });  // they stay
}

}  // namespace Murmurat
