/*
 * Keeps the list of connected wires, answers their requests against the shared state and passes on
 * what changes there. A wire is opened, heard once for each incoming frame, and closed. It first
 * trades the server key and an account token for a session token, then connects with that token,
 * which ties it to an airline; other requests are refused before that. Writing a message only
 * stores it: Publish later finds lines and notices numbered above the last ones told and sends
 * them out. Publish also keeps walls in step with alliances.
 */
#include "localserver/chat/ChatServer.h"

#include <algorithm>
#include <limits>
#include <stdexcept>
#include <utility>

#include "engine/base/Ciphers.h"
#include "engine/base/Random.h"
#include "engine/reflect/Json.h"
#include "localserver/Languages.h"
#include "localserver/LocalServer.h"
#include "localserver/rivals/Rivals.h"

using namespace Local;
using Realtime::RequestFrame;
using Realtime::ServerFrame;

namespace {

constexpr int Unauthenticated = 401;

// A refusal may carry status 200, which would look like success in a refusal frame, so it goes out
// as 400. Others keep theirs: 403 stays 403.
int StatusOf(const Refusal& refusal) { return refusal.status == 200 ? 400 : refusal.status; }

Realtime::UserPresence PresenceOf(const State& state, int airline, const std::string& channel) {
  // Only walls can be closed to a writer; in a direct conversation mayWrite is true for both.
  const bool mayWrite = !channel.starts_with(WallPrefix) || MayWriteOnWall(state, airline);
  return {ChatIdOf(state, airline), ChatNameOf(airline), mayWrite};
}

ServerFrame PresenceFrame(const std::string& channel, std::vector<Realtime::UserPresence> joins,
                          std::vector<Realtime::UserPresence> leaves) {
  ServerFrame frame;
  // The third field is what follows the prefix in a wall's id, and it stays empty for a direct
  // conversation.
  frame.presence =
      Realtime::ChannelPresence{channel, "", channel.starts_with(WallPrefix) ? channel.substr(WallPrefix.size()) : "",
                                std::move(joins), std::move(leaves)};
  return frame;
}

// The members that the server plays: each looks in for two hours, a few times a day.
std::vector<int> RivalsOnWall(const State& state, int alliance) {
  std::vector<int> there;
  for (const Membership& member : state.Where(&Membership::alliance, alliance)) {
    // Shifting the clock by 37 minutes per id spreads the visits. Id 10 is shifted by 370 minutes,
    // which is 10 minutes past a full six hours, so it comes 10 minutes earlier than an unshifted
    // member would. Id 5 is shifted by 185 minutes and comes at quite another time.
    const Time ownTime = state.Now() + member.id * 37 * Minute;
    if (FindRival(member.id) && ownTime % (6 * Hour) < 2 * Hour) there.push_back(member.id);
  }
  return there;
}

}  // namespace

bool ChatServer::Peer::IsIn(const std::string& channel) const {
  return std::ranges::find(channels, channel) != channels.end();
}

// The pointer leads into _peers, so it holds only until a peer is added or erased. Null means that
// this wire has been put out or was never taken in.
ChatServer::Peer* ChatServer::FindPeer(const std::shared_ptr<Wire>& wire) {
  const auto found = std::ranges::find(_peers, wire, &Peer::wire);
  return found == _peers.end() ? nullptr : &*found;
}

bool ChatServer::Open(const std::shared_ptr<Wire>& wire) {
  bool isDown = false;
  _server.WithState([&](State&) {
    isDown = _isDown;
    if (!isDown) _peers.push_back({.wire = wire, .airline = 0, .channels = {}, .rivals = {}});
  });
  return !isDown;
}

void ChatServer::Close(const std::shared_ptr<Wire>& wire) {
  _server.WithState([&](State& state) {
    Peer* const peer = FindPeer(wire);
    if (!peer) return;
    // Leave erases from peer->channels, so the loop runs over a copy. The peer itself must stay in
    // the list until then, because Leave still works on it.
    for (const std::string& channel : std::vector(peer->channels)) Leave(state, *peer, channel);
    std::erase_if(_peers, [&](const Peer& one) { return one.wire == wire; });
  });
}

void ChatServer::Hear(const std::shared_ptr<Wire>& wire, const std::string& text) {
  ServerFrame answer;
  // Refusals are in English until the wire has an airline with an account, for example when it
  // connects with an ended session.
  std::string locale = "en";
  const auto refuse = [&](int status, const std::string& why) {
    // A sentence without a translation goes out as it is.
    answer.refusal = Realtime::RefusalFrame{status, Translate(why, locale).value_or(why)};
  };
  bool hasGone = false;
  try {
    const auto asked = Engine::FromJson<RequestFrame>(text);
    // Copied before anything can refuse, so that a refusal carries the number of its request, too.
    answer.answer = asked.request;
    _server.WithState([&](State& state) {
      Peer* const peer = FindPeer(wire);
      hasGone = !peer;
      if (hasGone) return;
      if (const Account* account = state.Find<Account>(peer->airline)) locale = account->locale;
      Answer(state, *peer, asked, answer);
    });
  } catch (const Refusal& refusal) {
    refuse(StatusOf(refusal), refusal.what());
  } catch (const Engine::JsonError&) {
    // Text that can't be read has no request to answer, so the wire is closed without a word.
    return wire->Close();
  } catch (const std::exception& error) {
    // The cause goes to the log only; the client learns no more than that it failed.
    LogError(Format("The chat failed: {0}", error.what()));
    refuse(500, "The server has failed");
  }
  if (!hasGone) wire->Send(Engine::ToJson(answer));  // else it would tell him that it was done
}

// ---------------------------------------------------------------- Answers

void ChatServer::Answer(State& state, Peer& peer, const RequestFrame& asked, ServerFrame& answer) {
  // Authenticating and connecting end the work on a frame: whatever else it asks for is passed
  // over.
  if (asked.authenticate) {
    answer.session = OpenSession(state, *asked.authenticate);
    return;
  }
  if (asked.connect) {
    // Connecting doesn't use the token up, so several wires can share one session, and a dropped
    // client can come back with it.
    const auto session = _sessions.find(asked.connect->token);
    if (session == _sessions.end()) throw Refusal(Refused, "This session has ended", Unauthenticated);
    peer.airline = session->second;
    return;
  }
  // The airline is looked up for each request, because it can end while its wire stays open.
  if (peer.airline == 0 || !state.Find<Airline>(peer.airline)) {
    throw Refusal(Refused, "Nobody has logged in here", Unauthenticated);
  }
  const int caller = peer.airline;
  // From here on the requests don't exclude each other. They are done in this order, so one frame
  // can join a conversation and write in it.
  if (asked.joinChat) answer.channel = Join(state, peer, *asked.joinChat);
  if (asked.leaveChat) Leave(state, peer, asked.leaveChat->channelId);
  if (asked.writeMessage) {
    const ChatChannel channel = ChannelOfId(state, caller, asked.writeMessage->channelId);
    // Having a right to the channel is not enough: this very wire must have joined it.
    if (!peer.IsIn(channel.id)) throw Refusal(Refused, "You are not in this conversation", 403);
    // The answer doesn't contain the line. The writer gets it from Publish, like everybody else in
    // the channel.
    Say(state, channel, caller, asked.writeMessage->content);
  }
  if (asked.listMessages) {
    answer.messages =
        ListMessages(state, ChannelOfId(state, caller, asked.listMessages->channelId), *asked.listMessages);
  }
  if (asked.listNotifications) answer.notifications = ListNotices(state, caller, *asked.listNotifications);
  if (asked.listFriends) answer.friends = FriendsOf(state, caller, asked.listFriends->limit);
  for (const std::string& name : asked.addFriends->usernames) Befriend(state, caller, AirlineOfChatName(state, name));
  for (const std::string& name : asked.blockFriends->usernames) Block(state, caller, AirlineOfChatName(state, name));
  for (const std::string& name : asked.deleteFriends->usernames) {
    EndFriendship(state, caller, AirlineOfChatName(state, name));
  }
  if (asked.readStorage) answer.storage = ReadObjects(state, caller, *asked.readStorage);
  if (asked.writeStorage) WriteObjects(state, caller, *asked.writeStorage);
}

// The user is the airline's, whatever token proves who he is.
Realtime::Session ChatServer::OpenSession(const State& state, const Realtime::Authenticate& asked) {
  if (asked.serverKey != _key) throw Refusal(Refused, "This is not the server's key", Unauthenticated);
  int airline = 0;
  try {
    airline = AccountOfToken(state, asked.id).id;
  } catch (const Refusal& refusal) {
    // The sentence of the refusal is kept, but its status becomes 401 whatever it was.
    throw Refusal(Refused, refusal.what(), Unauthenticated);
  }
  return {ChatIdOf(state, airline), ChatNameOf(airline), OpenSessionOf(airline)};
}

std::string ChatServer::OpenSessionOf(int airline) {
  // 32 bytes make a token of 64 hex digits. An airline may hold several tokens at once; they last
  // until StartAgain.
  const std::string token = Engine::ToHex(Engine::SecretBytes(32));
  _sessions[token] = airline;
  return token;
}

Realtime::Channel ChatServer::Join(State& state, Peer& peer, const Realtime::JoinChat& asked) {
  // The target is an alliance's number for a room and the other airline's chat id for any other
  // type.
  const ChatChannel channel = asked.type == Realtime::ChannelType::Room
                                  ? WallOf(state, peer.airline, asked.target)
                                  : DirectChannelWith(state, peer.airline, asked.target);
  const Realtime::UserPresence self = PresenceOf(state, peer.airline, channel.id);
  // Must be counted before the channel is added below, or this wire would count itself. An airline
  // with a second wire already in the channel is not announced again.
  const bool isNew = CountIn(channel.id, peer.airline) == 0;
  if (!peer.IsIn(channel.id)) peer.channels.push_back(channel.id);
  // The newcomer is left out, as he gets the whole list below.
  if (isNew) SendTo(channel.id, PresenceFrame(channel.id, {self}, {}), &peer);

  // His picture of who is there begins with this.
  std::vector<Realtime::UserPresence> present;
  for (const Peer& other : _peers) {
    if (!other.IsIn(channel.id)) continue;
    const Realtime::UserPresence presence = PresenceOf(state, other.airline, channel.id);
    // An airline with two wires in the channel is listed once. The caller is in the list, too,
    // since his channel has been added already.
    if (std::ranges::find(present, presence) == present.end()) present.push_back(presence);
  }
  if (channel.isWall) {
    // Remembered for this wire, so that TellOfRivals can later send just the differences.
    peer.rivals = RivalsOnWall(state, channel.row);
    for (const int rival : peer.rivals) present.push_back(PresenceOf(state, rival, channel.id));
  }
  // This goes out before the answer to the join, which Hear sends only when the work on the state
  // is done.
  peer.wire->Send(Engine::ToJson(PresenceFrame(channel.id, present, {})));
  return {channel.id, self};
}

void ChatServer::Leave(const State& state, Peer& peer, const std::string& left) {
  // The copy keeps the name usable even if the argument refers to an entry of peer.channels, which
  // the next line erases.
  const std::string channel = left;
  // Nothing is told if he wasn't in, or if his airline is still there on another wire. With two
  // wires, the first leaves in silence and the second is announced.
  if (std::erase(peer.channels, channel) == 0 || CountIn(channel, peer.airline) > 0) return;
  // An airline that has ended has no chat id to look up, so its id is left empty and its name must
  // do.
  const ServerFrame frame = PresenceFrame(
      channel, {},
      {{state.Find<Airline>(peer.airline) ? ChatIdOf(state, peer.airline) : "", ChatNameOf(peer.airline)}});
  SendTo(channel, frame);
  // SendTo no longer reaches him, because the channel is already off his list.
  peer.wire->Send(Engine::ToJson(frame));
}

void ChatServer::TellOfRivals(const State& state, Peer& peer, const std::string& wall, int alliance) {
  // The new list is stored at once and the old one kept for comparison. From {3, 5} to {5, 8}, the
  // frame says that 8 joins and 3 leaves.
  const std::vector<int> before = std::exchange(peer.rivals, RivalsOnWall(state, alliance));
  if (peer.rivals == before) return;
  const auto onlyIn = [&](const std::vector<int>& these, const std::vector<int>& others) {
    std::vector<Realtime::UserPresence> presences;
    for (const int rival : these) {
      if (std::ranges::find(others, rival) == others.end()) presences.push_back(PresenceOf(state, rival, wall));
    }
    return presences;
  };
  peer.wire->Send(Engine::ToJson(PresenceFrame(wall, onlyIn(peer.rivals, before), onlyIn(before, peer.rivals))));
}

// Counts wires, not airlines: the result is above 1 when one airline has joined from several.
int ChatServer::CountIn(const std::string& channel, int airline) const {
  return static_cast<int>(
      std::ranges::count_if(_peers, [&](const Peer& peer) { return peer.airline == airline && peer.IsIn(channel); }));
}

void ChatServer::SendTo(const std::string& channel, const ServerFrame& frame, const Peer* butNotTo) const {
  const std::string text = Engine::ToJson(frame);
  for (const Peer& peer : _peers) {
    if (&peer != butNotTo && peer.IsIn(channel)) peer.wire->Send(text);
  }
}

// ---------------------------------------------------------------- What happens by itself

void ChatServer::Tick() {
  // The empty work is enough: going through WithState is what makes due things happen.
  _server.WithState([](State&) {});
}

void ChatServer::Publish(const State& state) {
  for (const ChatLine& line :
       state.Between(&ChatLine::number, _toldLines + 1, std::numeric_limits<std::int64_t>::max())) {
    // The mark moves on even when nobody is connected, so those who come later aren't sent old
    // lines as new. They get them by asking for the list of messages.
    _toldLines = line.number;
    if (_peers.empty()) continue;
    ServerFrame frame;
    frame.message = Describe(state, line);
    SendTo(frame.message->channelId, frame);
  }
  for (const ChatNotice& notice :
       state.Between(&ChatNotice::number, _toldNotices + 1, std::numeric_limits<std::int64_t>::max())) {
    _toldNotices = notice.number;
    ServerFrame frame;
    frame.notification = Describe(state, notice);
    // Notices belong to an airline and not to a channel, so each of its wires gets them, whatever
    // it has joined.
    for (const Peer& peer : _peers) {
      if (peer.airline == notice.airline) peer.wire->Send(Engine::ToJson(frame));
    }
  }
  for (Peer& peer : _peers) {
    const Alliance* const alliance = FindAllianceOf(state, peer.airline);
    // A copy again, because Leave shortens the list.
    for (const std::string& channel : std::vector(peer.channels)) {
      if (!channel.starts_with(WallPrefix)) continue;
      // Who has moved from alliance 4 to alliance 6 still has the wall of 4 in his list; it
      // doesn't match 6, so he is put out of it.
      if (alliance && channel == WallIdOf(alliance->id)) {
        TellOfRivals(state, peer, channel, alliance->id);
      } else {
        Leave(state, peer, channel);
      }
    }
  }
}

void ChatServer::DropAll() {
  // Nobody is told that the others leave. The sessions stay, and a later Close for one of these
  // wires finds no peer and does nothing.
  for (const Peer& peer : _peers) peer.wire->Close();
  _peers.clear();
}

void ChatServer::StartAgain() {
  DropAll();
  // The tokens name airlines of the old state, whose ids may mean others in the new one.
  _sessions.clear();
  // Numbers begin anew with the state. The next Publish runs through all its lines, in silence if
  // nobody is connected by then.
  _toldLines = _toldNotices = 0;
}

void ChatServer::Obey(State& state, std::span<const std::string> words) {
  // The count includes the order itself, so a text with spaces must come as one word.
  const auto is = [&](std::string_view order, std::size_t count) { return words.size() == count && words[0] == order; };
  // Stays empty for a number that can't be read, and the order then ends at the last error below.
  const auto times = is("say", 4)                          ? std::optional(1)
                     : is("say", 6) && words[4] == "times" ? Engine::ParseInt32(words[5])
                                                           : std::nullopt;
  if (times) {
    const int sender = AirlineNamed(state, words[1]);
    const Alliance* const alliance = FindAllianceOf(state, sender);
    const ChatChannel channel = words[2] == "wall"
                                    ? WallOf(state, sender, alliance ? WriteNumber(alliance->id) : "")
                                    : DirectChannelWith(state, sender, ChatIdOf(state, AirlineNamed(state, words[2])));
    for (int i = 1; i <= *times; ++i) {
      // Three times Hello gives Hello 1, Hello 2 and Hello 3; a single one stays without a number.
      // Zero times writes nothing.
      Say(state, channel, sender, TypedContent(*times == 1 ? words[3] : Format("{0} {1}", words[3], i)));
    }
  } else if (is("ban", 2)) {
    const int airline = AirlineNamed(state, words[1]);
    const Alliance* const alliance = FindAllianceOf(state, airline);
    if (!alliance) throw std::runtime_error(words[1] + " is in no alliance");
    WallBan ban;
    ban.alliance = alliance->id;
    state.Add(OwnerRow(airline), ban);
    // Publish looks only at the alliance, which a ban doesn't change, so the airline's wires are
    // put out here.
    for (Peer& peer : _peers) {
      if (peer.airline == airline) Leave(state, peer, WallIdOf(alliance->id));
    }
  } else if (is("drop", 1) || is("down", 1)) {
    // After down, Open refuses until up; after drop, new wires are taken at once.
    _isDown = words[0] == "down";
    DropAll();
  } else if (is("up", 1)) {
    _isDown = false;
  } else {
    throw std::runtime_error("The chat doesn't know this order");
  }
}
