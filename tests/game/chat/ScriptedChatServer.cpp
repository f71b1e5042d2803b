/*
 * Plays the chat server in memory. It takes the place of the game's sockets and is polled each
 * frame, so answers need frames to pass. An incoming request is noted, then set aside, refused or
 * carried out, and an answer goes back under the request's number. Tests change the same friends,
 * channels and presences directly, and their events are pushed to the current connection. A new
 * connection forgets the joined channels, while history, friends and storage stay.
 */
#include "tests/game/chat/ScriptedChatServer.h"

#include <algorithm>

#include "engine/reflect/Json.h"
#include "engine/scene/Sockets.h"

using namespace Realtime;

namespace {

// The name of the one field that a request has beside its number.
std::string KindOf(const RequestFrame& frame) {
  // Finds the kind through the JSON instead of testing every field, which relies on unset fields
  // not being written.
  const Engine::JsonValue json = Engine::JsonValue::Parse(Engine::ToJson(frame));
  for (const auto& [key, value] : json.Object()) {
    if (key != "request") return key;
  }
  return "";
}

// A page of a list from the place that the cursor names.
template <class T>
std::vector<T> Page(const std::vector<T>& all, const std::string& cursor, int limit, std::string& next) {
  // The cursor is an index written as a number; one that can't be read starts at 0. With 5 entries
  // and a limit of 2, cursor "2" gives entries 2 and 3 and next "4", then "4" gives entry 4 and
  // next "5". At "5" the page is empty and the cursor stays. It must not lie beyond the end of the
  // list.
  const auto begin = static_cast<std::size_t>(Engine::ParseInt32(cursor).value_or(0));
  const std::size_t end = std::min(begin + static_cast<std::size_t>(limit), all.size());
  next = begin == end ? cursor : Engine::WriteNumber(static_cast<int>(end));
  return {all.begin() + static_cast<std::ptrdiff_t>(begin), all.begin() + static_cast<std::ptrdiff_t>(end)};
}

}  // namespace

ScriptedChatServer::ScriptedChatServer(std::string username) : _username(std::move(username)) {
  _sockets.onText = [this](Peer& peer, const std::string& text) { Hear(peer, text); };
  // From here on the game gets these sockets when it asks for some. The lambdas hold this object's
  // address, and _lifetime takes them away with it.
  Engine::Doors::Sockets.Open(_lifetime, [this] { return &_sockets; });
  Game::Current().EachFrame(Engine::Phase::Input, _lifetime, [this] { _sockets.Poll(); });
}

std::string ScriptedChatServer::DirectChannel(std::string_view username) const {
  // Has to give the same text as the joining of a direct chat in Fill, or tests would speak into a
  // channel that the client never joined.
  return "4." + UserId(_username) + "." + UserId(username) + ".";
}

void ScriptedChatServer::AddFriend(const std::string& username, int state) {
  // Keeps one entry per username, so adding somebody again changes the state.
  RemoveFriend(username);
  _friends.push_back({UserId(username), username, state, now});
}

void ScriptedChatServer::RemoveFriend(const std::string& username) {
  std::erase_if(_friends, [&](const Friend& one) { return one.username == username; });
}

ChannelMessage ScriptedChatServer::Store(const std::string& channelId, const std::string& username,
                                         const std::string& content, const std::string& time) {
  char id[16];
  // The zeros make IDs sort as text in the order of their making: m00000009 comes before
  // m00000010. The counter is shared with the notifications.
  std::snprintf(id, sizeof id, "m%08d", ++_lastId);
  const ChannelMessage message{
      id, time.empty() ? now : time, channelId, username.empty() ? "" : UserId(username), username, content};
  _channels[channelId].push_back(message);
  return message;
}

const ChannelMessage& ScriptedChatServer::AddHistory(const std::string& channelId, const std::string& username,
                                                     const std::string& content, const std::string& time) {
  Store(channelId, username, content, time);
  // Stored without an event, as if written before the client came. The reference is good only
  // until the next message is stored in this channel.
  return _channels[channelId].back();
}

void ScriptedChatServer::Say(const std::string& channelId, const std::string& username, const std::string& content,
                             const std::string& time) {
  ServerFrame frame;
  frame.message = Store(channelId, username, content, time);
  // The message is stored in any case, but only a joined channel hears of it now; others find it
  // in the history.
  if (std::find(_joined.begin(), _joined.end(), channelId) != _joined.end()) Send(frame);
}

void ScriptedChatServer::Notify(int code, const std::string& content, bool persistent, const std::string& time) {
  const Notification notification{Format("n{0}", ++_lastId), "", content, code, persistent, "",
                                  time.empty() ? now : time};
  // Only persistent ones can be listed later. Another one is lost if no client is connected at
  // this moment.
  if (persistent) _notifications.push_back(notification);
  ServerFrame frame;
  frame.notification = notification;
  Send(frame);
}

void ScriptedChatServer::Come(const std::string& channelId, const std::string& username) {
  // Remembered as well as sent, so that somebody who joins later is told who is already there.
  _present[channelId].push_back(Presence(username));
  ServerFrame frame;
  frame.presence = ChannelPresence{channelId, "", "", {Presence(username)}, {}};
  Send(frame);
}

void ScriptedChatServer::Go(const std::string& channelId, const std::string& username) {
  std::erase_if(_present[channelId], [&](const UserPresence& one) { return one.username == username; });
  ServerFrame frame;
  frame.presence = ChannelPresence{channelId, "", "", {}, {Presence(username)}};
  Send(frame);
}

void ScriptedChatServer::RefuseNext(std::string request, int status, std::string message) {
  // Refusals wait in order, and each is used up by the first request it fits.
  _refusals.push_back({std::move(request), status, std::move(message)});
}

void ScriptedChatServer::Drop() {
  if (_current) _current->Close();
}

int ScriptedChatServer::Count(std::string_view request) const {
  return static_cast<int>(
      std::count_if(_asked.begin(), _asked.end(), [&](const RequestFrame& frame) { return KindOf(frame) == request; }));
}

UserPresence ScriptedChatServer::Presence(const std::string& username) const {
  // With no names in the list, the flag is true for everybody; otherwise only for those named.
  const bool mayWrite = persistentUsers.empty() ||
                        std::find(persistentUsers.begin(), persistentUsers.end(), username) != persistentUsers.end();
  return {UserId(username), username, mayWrite};
}

void ScriptedChatServer::Send(const ServerFrame& frame) {
  // Without a connection the event is dropped, not kept for later.
  if (_current) _current->Say(Engine::ToJson(frame));
}

void ScriptedChatServer::Hear(Peer& peer, const std::string& text) {
  const auto asked = Engine::FromJson<RequestFrame>(text);
  _asked.push_back(asked);
  const std::string kind = KindOf(asked);
  // An ignored request has already been noted, so Count sees it. Its text is kept so that
  // AnswerLate can hear it again.
  if (std::find(_ignored.begin(), _ignored.end(), kind) != _ignored.end()) return _unanswered.push_back(text);

  ServerFrame answer;
  // The client matches answers to its requests by this number.
  answer.answer = asked.request;
  const auto refusal = std::find_if(_refusals.begin(), _refusals.end(),
                                    [&](const Refusal& one) { return one.request.empty() || one.request == kind; });
  // A refused request never reaches Fill, so it changes nothing on the server.
  if (refusal != _refusals.end()) {
    answer.refusal = RefusalFrame{refusal->status, refusal->message};
    _refusals.erase(refusal);
  } else {
    Fill(asked, answer, peer);
  }
  // Sent last: events that Fill sends, such as a joining or the client's own message, arrive
  // before the answer does.
  peer.Say(Engine::ToJson(answer));
}

void ScriptedChatServer::AnswerLate() {
  Answer();
  // The list is emptied before the loop, since Hear may add to it again. Requests heard here are
  // noted a second time and so count twice. There must have been a connection, as _current is used
  // without a check.
  for (const std::string& text : std::exchange(_unanswered, {})) Hear(*_current, text);
}

void ScriptedChatServer::Fill(const RequestFrame& asked, ServerFrame& answer, Peer& peer) {
  if (asked.authenticate) answer.session = Session{UserId(_username), _username, "session"};
  if (asked.connect) {
    // A new connection starts outside all channels, and the client has to join them again. The
    // peer is looked up among the sockets to get a handle that can be kept, because only a
    // reference came in.
    _joined.clear();
    for (const auto& one : _sockets.Peers()) {
      if (one.get() == &peer) _current = one;
    }
  }
  if (asked.joinChat) {
    const bool isRoom = asked.joinChat->type == ChannelType::Room;
    const std::string& target = asked.joinChat->target;
    const std::string id = isRoom ? "2..." + target : "4." + UserId(_username) + "." + target + ".";
    if (std::find(_joined.begin(), _joined.end(), id) == _joined.end()) _joined.push_back(id);
    ServerFrame event;
    event.presence = ChannelPresence{id, "", isRoom ? target : "", _present[id], {}};
    // The event names those already present and then the player, who isn't added to _present.
    event.presence.Make().joins.push_back(Presence(_username));
    peer.Say(Engine::ToJson(event));
    answer.channel = Channel{id, Presence(_username)};
  }
  if (asked.leaveChat) std::erase(_joined, asked.leaveChat->channelId);
  // Goes the same way as a message from others, so the writer hears it back as an event if the
  // channel is joined.
  if (asked.writeMessage) Say(asked.writeMessage->channelId, _username, asked.writeMessage->content);
  if (asked.listMessages) {
    ChannelMessageList& page = answer.messages.Make();
    const auto& all = _channels[asked.listMessages->channelId];
    page.messages = Page(all, asked.listMessages->cursor, asked.listMessages->limit, page.cacheableCursor);
    // With 5 messages, a page that ends at 4 has a next cursor, while one that ends at 5 has only
    // the cacheable one. An empty page keeps the cursor it was asked with, which may differ from
    // the size, so it is excluded separately.
    const bool isMore = page.cacheableCursor != Engine::WriteNumber(static_cast<int>(all.size()));
    if (!page.messages.empty() && isMore) page.nextCursor = page.cacheableCursor;
  }
  if (asked.listNotifications) {
    // The cacheable cursor marks the end of what was given, so a later request with it brings only
    // newer notifications.
    NotificationList& page = answer.notifications.Make();
    page.notifications =
        Page(_notifications, asked.listNotifications->cursor, asked.listNotifications->limit, page.cacheableCursor);
  }
  if (asked.listFriends) answer.friends.Make().friends = _friends;
  for (const std::string& name : asked.addFriends->usernames) {
    // Adding somebody who has invited the player (state 2) accepts and makes them a friend (0);
    // otherwise the entry becomes an invitation (1).
    const bool invited = std::any_of(_friends.begin(), _friends.end(),
                                     [&](const Friend& one) { return one.username == name && one.state == 2; });
    AddFriend(name, invited ? 0 : 1);
  }
  for (const std::string& name : asked.blockFriends->usernames) AddFriend(name, 3);
  for (const std::string& name : asked.deleteFriends->usernames) RemoveFriend(name);
  if (asked.writeStorage) {
    for (const StorageObject& object : asked.writeStorage->objects) {
      std::erase_if(_storage, [&](const StorageObject& one) { return one.key == object.key; });
      _storage.push_back(object);
    }
  }
  if (asked.readStorage) {
    // Made before the search, so that a read that finds nothing is still answered, with an empty
    // list.
    answer.storage.Make();
    for (const StorageObject& wanted : asked.readStorage->objects) {
      for (const StorageObject& one : _storage) {
        if (one.collection == wanted.collection && one.key == wanted.key) answer.storage.Make().objects.push_back(one);
      }
    }
  }
}
