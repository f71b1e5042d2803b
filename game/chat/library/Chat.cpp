/*
 * Joins the player's database and the chat socket into one ready state and keeps the loaded
 * conversations up to date while both are there. The constructor starts four streams that last as
 * long as the chat and run again at each connection: they hand live messages to their
 * conversations, add and remove conversations as the controllers report, and refresh friends on
 * notifications. Calls differ in what they do when the chat isn't ready: those through WhileReady
 * or WhenReady wait, those through TryConnectionOrThrowException fail without a socket. Most work
 * is deferred, so a returned observable does nothing until it is subscribed to.
 */
#include "game/chat/library/Chat.h"

#include "game/chat/text/ChatMessageFormatter.h"
#include "game/foundation/logging/Logs.h"
#include "game/foundation/reactive/Collections.h"

namespace Murmurat {

// The default argument in the header is evaluated where the exception is made, so the location and
// the trace name that place and not this constructor.
ChatNotInitializedException::ChatNotInitializedException(std::source_location madeAt)
    : CustomException("Chat is not initialized.", nullptr, WriteTrace(madeAt), madeAt) {}

// The filter is kept by reference and must outlive the chat. _isConnected reads _database and
// _nakama while it is being built, so both must stay declared before it in the class.
Chat::Chat(ProfilesRoute loadProfilesFromUsernamesRoute, const ProfanityFilter& profanityFilter)
    : _loadProfilesFromUsernamesRoute(std::move(loadProfilesFromUsernamesRoute)),
      _profanityFilter(profanityFilter),
      _characters(*this),
      _friends(*this),
      _rooms(*this),
      _nakama([this] {
        // This must come before ClearNakama, which empties the list that the cursors are collected
        // from.
        SaveReadCursors();  // the conversations are loaded anew when it is connected again
        ClearNakama() | Subscribe();
      }),
      _isConnected(CombineLatest(_database.IsDatabaseConnected(), _nakama.IsNakamaConnected()) |
                   Map([](bool hasDatabase, bool hasSocket) { return hasDatabase && hasSocket; }) | ToProperty()) {
  StartLongLivedStreams();
}

void Chat::Dispose() {
  // The streams end first, so that none of them reacts while Reset takes the conversations and the
  // connection away.
  _disposables.End();
  Reset() | Subscribe();
}

// ---------------------------------------------------------------- Connection

Observable<Unit> Chat::InitDatabase(const std::string& identifier) {
  return Defer([this, identifier] { return _database.SetCurrentUser(identifier); });
}

// With a socket already connected the new parameters are ignored and the session stays as it is.
// Defer makes that check at the subscription, not at the call.
Observable<Unit> Chat::InitNakama(const ChatNakama::AuthenticationParameters& parameters) {
  return Defer([this, parameters] {
    return _nakama.IsNakamaConnected().Value() ? Just(Unit()) : _nakama.SetParameters(parameters);
  });
}

Observable<Unit> Chat::CheckDatabaseIntegrity() {
  return Defer([this]() -> Observable<Unit> {
    // Without an open database, or with one that has no recorded errors, this completes and leaves
    // everything loaded.
    if (!Database() || !Single<DatabaseErrorController>().HasErrors(Database())) return Just(Unit());
    // What was loaded reads from that file. The socket may stay, so nothing else would load it anew.
    std::vector<Ptr<BaseConversation>> loaded;
    // Copied first, because Remove changes the collection that this loop walks through.
    for (const auto& entry : _conversations.Conversations()) loaded.push_back(entry.second);
    for (const Ptr<BaseConversation>& conversation : loaded) _conversations.Remove(conversation);
    _cvProfilesRefreshed.reset();
    return _database.DeleteDatabase();
  });
}

Observable<Unit> Chat::Reset() {
  return Defer([this] {
    // The order counts: the cursors need the open database and the loaded conversations, and both
    // go below. _forgotten then ends what still waits in WhenReady, so a request of this player
    // can't run for the next one. Who he is gets forgotten last, when both the database and the
    // socket have finished.
    SaveReadCursors();
    _forgotten.Next();
    _cvProfilesRefreshed.reset();
    return WhenAll(_database.SetCurrentUser(std::nullopt), ClearNakama()) | Map([this] {
             _me.reset();
             _nakama.ForgetCurrentUser();
             return Unit();
           });
  });
}

// The open conversation's screen does it when it goes, but that is after the file has closed.
void Chat::SaveReadCursors() const {
  std::vector<DatabaseData::ReadCursor> cursors;
  for (const auto& entry : _conversations.Conversations()) {
    if (const auto cursor = entry.second->ReadCursor()) cursors.push_back(*cursor);
  }
  DatabaseData::ReadCursors::SaveNow(Database(), cursors);
}

Observable<Unit> Chat::ClearNakama() {
  return Defer([this] {
    _conversations.Clear();
    return _nakama.SetParameters(std::nullopt);
  });
}

Observable<Unit> Chat::TryConnectionOrThrowException() const {
  // With a socket but no database this gives false, which WhereTrue holds back until the database
  // opens. With a database but no socket it fails, also when the socket is lost during the wait.
  // First lets it pass once, so an action chained to it doesn't run again at a reconnection.
  return CombineLatest(_database.IsDatabaseConnected(), _nakama.IsNakamaConnected()) |
         FlatMap([](bool hasDatabase, bool hasSocket) {
           return hasSocket ? Just(hasDatabase) : Fail<bool>(ChatNotInitializedException());
         }) |
         WhereTrue() | First() | Map([] { return Unit(); });
}

// ---------------------------------------------------------------- While the chat is ready

void Chat::StartLongLivedStreams() {
  ForgetOldLiveMessages();
  DistributeLiveMessages();
  PopulateConversations();
  FollowFriendships();
}

// The conversations have their own copies: this only bounds the socket's list.
void Chat::ForgetOldLiveMessages() {
  constexpr int BatchSize = 1000;
  WhileReady([this] {
    // The count starts at 0 with each connection. Messages 1000, 2000 and so on each cause one
    // removal of 1000, a second later, so the list isn't changed while it is still announcing the
    // addition. The captured socket is the one whose messages were counted.
    return Nakama()->LiveMessages().ObserveAdd() | Scan(0, [](int count, const auto&) { return count + 1; }) |
           Where([](int count) { return count % BatchSize == 0; }) | Delay(Seconds(1)) |
           Map([nakama = Nakama()] { return nakama; });
  }) | Subscribe(_disposables, [](const Ptr<ChatNakama>& nakama) { nakama->RemoveRealtimeMessages(BatchSize); });
}

void Chat::DistributeLiveMessages() {
  using Delivery = std::pair<Ptr<Message>, Ptr<BaseConversation>>;
  WhileReady([this] {
    // Starting with the current items also delivers messages that came in before the chat was
    // ready. FlatMap lets a message wait for its conversation without holding up those of other
    // channels.
    return ObserveAddStartingWithCurrentItems(Nakama()->LiveMessages()) | FlatMap([this](const auto& added) {
             const Ptr<Message> message = added.value;
             const auto loaded = _conversations.Find(message->channelId);
             return (loaded ? Just(loaded) : _conversations.GetConversation(message->channelId)) |
                    Map([message](const Ptr<BaseConversation>& conversation) {
                      return Delivery(message, conversation);
                    });
           });
  }) | Subscribe(_disposables, [this](const Ptr<Message>& message, const Ptr<BaseConversation>& conversation) {
    Deliver(message, *conversation);
  });
}

void Chat::Deliver(const Ptr<Message>& message, BaseConversation& conversation) const {
  // AddLiveMessage has to be asked first: the player's own messages must be added too, they just
  // never count as mentions of him. A message that it turns down goes no further.
  if (!conversation.AddLiveMessage(message) || IMessageExtensions::IsFromMe(*message, *this)) return;
  if (!_mentionManager.FindMentions(message->rawInput, true).empty())
    conversation.AddUnreadPlayerMention(message->CreateTime());
}

void Chat::PopulateConversations() {
  WhileReady([this] {
    // The controllers only report changes; the list itself is changed below. They compare their
    // tables with this list, so a conversation that isn't added here would be loaded again at the
    // next state.
    return Merge(_friends.PopulateConversations(Database()), _characters.PopulateConversations(Database()),
                 _rooms.PopulateConversations(Database()));
  }) | Subscribe(_disposables, [this](const ConversationChange& change) {
    if (change.isAdded) {
      _conversations.Add(change.conversation);
    } else {
      _conversations.Remove(change.conversation);
    }
  });
}

void Chat::FollowFriendships() {
  constexpr int RequestReceived = -2;
  constexpr int RequestAccepted = -3;
  WhileReady([this] {
    return Nakama()->ApiNotifications().ObserveAdd() | Where([](const auto& added) {
             return added.value.code == RequestReceived || added.value.code == RequestAccepted;
           }) |
           FlatMap([this] {
             // RefreshFriends doesn't end by itself and would repeat at each reconnection, so
             // First takes one result from it. The error is caught inside FlatMap, because outside
             // it one failed refresh would end this stream for good.
             return RefreshFriends() | First() | Catch([](const std::exception_ptr& error) {
                      Logs::Chat.Warning().Write(LogPrefix() + " " + Engine::Describe(error));
                      return Empty<Unit>();
                    });
           });
  }) | Subscribe(_disposables);
}

// ---------------------------------------------------------------- Friends

Observable<Unit> Chat::RefreshFriends() {
  // Refreshes again at each connection for as long as it is subscribed to. Take First for a single
  // refresh.
  return WhileReady([this] { return _friends.RefreshAndFillIncompleteUsers(Nakama(), Database()); });
}
Observable<std::vector<FriendView>> Chat::ObserveFriends(FriendState state) const {
  return WhileReady([this, state] { return _friends.ObserveAll(Database(), state); });
}

Observable<Unit> Chat::AddFriend(const std::string& username) {
  // The socket and the database are fetched inside the lambda, after the wait, so they are the
  // ones in use at that moment. The same holds for blocking and deleting.
  return TryConnectionOrThrowException() |
         FlatMap([this, username] { return _friends.Add(Nakama(), Database(), username); });
}
Observable<Unit> Chat::BlockFriend(const std::string& username) {
  return TryConnectionOrThrowException() |
         FlatMap([this, username] { return _friends.Block(Nakama(), Database(), username); });
}
Observable<Unit> Chat::DeleteFriend(const std::string& username) {
  return TryConnectionOrThrowException() |
         FlatMap([this, username] { return _friends.Delete(Nakama(), Database(), username); });
}

// ---------------------------------------------------------------- The alliance's wall

Observable<std::optional<Room>> Chat::ObserveAllianceRoom() const {
  return WhileReady([this] { return _rooms.Observe(Database(), Room::AllianceId); });
}
Observable<Unit> Chat::JoinAllianceRoom(std::int64_t id, const std::string& name, const std::string& acronym) {
  // The alliance has a single row under a fixed key, so joining another one replaces it. Name and
  // acronym share one text: "Red Wolves" and "RW" are stored as "Red Wolves||RW".
  return WhenReady([this, id, data = name + "||" + acronym] {
    return _rooms.Replace(Database(), Room::AllianceId, WriteNumber(id), data);
  });
}
Observable<Unit> Chat::LeaveAllianceRoom() {
  // Deleting the row also makes the rooms controller read again and close the conversation that
  // has lost its place.
  return WhenReady([this] { return _rooms.Delete(Database(), Room::AllianceId); });
}

Observable<int> Chat::ObservePresenceCountForChannel(const std::string& channelId) const {
  return WhileReady([this, channelId] {
    const ChatNakama::PresenceByUsername* present = Nakama()->PresencePerChannels().Find(channelId);
    if (!present) return Just(0);
    // Only changes of the count are announced, so the present one is put in front.
    return present->ObserveCountChanged() | StartWith(present->Count()) |
           Map([](std::size_t count) { return static_cast<int>(count); });
  });
}

// ---------------------------------------------------------------- Messages

Observable<Unit> Chat::WriteMessage(const Ptr<BaseConversation>& conversation, const std::string& message) {
  // Nothing is sent to a character, and this counts as done even without a connection because it
  // is tested before that.
  if (conversation->Type() == ConversationType::Character) return Just(Unit());
  return TryConnectionOrThrowException() | FlatMap([this, channelId = conversation->ChannelId(), message] {
           return Nakama()->WriteMessage(channelId, message);
         });
}

std::string Chat::FormatMessageTextWithRichText(std::string_view text, bool mention) const {
  return ChatMessageFormatter::FormatMessageTextWithRichText(text, mention ? &_mentionManager : nullptr);
}
std::string Chat::FormatMessageTextDisablingRichText(std::string_view text, bool mention, bool profanityFilter) const {
  return ChatMessageFormatter::FormatMessageTextDisablingRichText(text, mention ? &_mentionManager : nullptr,
                                                                  profanityFilter ? &_profanityFilter : nullptr);
}

bool IMessageExtensions::IsFromMe(const IMessage& message, const Chat& chat) {
  const std::optional<CVUser> me = chat.Me();
  // Senders are compared by user name, not by id. Before the first session nobody is "me", and the
  // test for an empty name keeps a message without a sender from passing as the player's own.
  return me && !me->Username.empty() && message.SenderUsername() == me->Username;
}

}  // namespace Murmurat
