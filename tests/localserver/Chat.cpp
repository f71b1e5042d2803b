/*
 * Drives the chat server in process, without a network: frames go in through Hear as JSON, and
 * what the server sends is parsed and kept by a fake wire. A Talker is one logged-in player with
 * such a wire; Enter takes him through login, credentials, opening, authentication and connecting,
 * in that order, and Ask then sends a request and returns its answer. Messages, presences and
 * notifications that other players cause land on the same wire, where the tests look them up
 * afterwards. Time stands still unless a test moves the visitor's clock and calls Tick.
 */
#include "game/world/records/Chat.h"

#include <gtest/gtest.h>

#include <set>

#include "localserver/chat/ChatServer.h"
#include "localserver/rivals/Rivals.h"
#include "tests/localserver/Visitor.h"

using Realtime::RequestFrame;
using Realtime::ServerFrame;

namespace {

namespace CV_Chat = API_CV::CV_JSON::Chat;

// The server's end of a connection, as the tests see it. Each text is parsed on arrival, so heard
// holds frames in the order they were sent, answers and unasked news mixed.
class Wire : public ChatServer::Wire {
 public:
  void Send(std::string text) override { heard.push_back(Engine::FromJson<ServerFrame>(text)); }
  void Close() override { isClosed = true; }

  std::vector<ServerFrame> heard;
  bool isClosed = false;
};

}  // namespace

struct ChatServerTest : testing::Test {
  // A player at his socket.
  struct Talker {
    // Numbers the request and expects the last frame on the wire to be its answer. That holds
    // because the server answers within Hear and sends whatever else the request causes on this
    // wire first; an answer given later, or followed by news, would fail here.
    ServerFrame Ask(RequestFrame frame) {
      frame.request = ++asked;
      test->visitor.server.Chat().Hear(wire, Engine::ToJson(frame));
      EXPECT_EQ(wire->heard.back().answer, asked);
      return wire->heard.back();
    }
    // The target is an alliance's number for a room, but the other player's user id for a direct
    // message.
    ServerFrame Join(const std::string& target, Realtime::ChannelType type = Realtime::ChannelType::Room) {
      RequestFrame frame;
      frame.joinChat = Realtime::JoinChat{target, type};
      return Ask(frame);
    }
    ServerFrame Write(const std::string& channel, const std::string& content) {
      RequestFrame frame;
      frame.writeMessage = Realtime::WriteChatMessage{channel, content};
      return Ask(frame);
    }
    // Adding, blocking and deleting friends all carry a list of names, so the caller picks the
    // request by a pointer to its member of the frame.
    ServerFrame Name(Engine::Nested<Realtime::FriendNames> RequestFrame::*what, const std::string& name) {
      RequestFrame frame;
      frame.*what = Realtime::FriendNames{{name}};
      return Ask(frame);
    }
    // "#8:0 #9:3"
    std::string Friends() {
      // In the result 0 is a friend, 1 someone he invited, 2 someone who invited him and 3 someone
      // he blocked.
      RequestFrame frame;
      frame.listFriends = Realtime::ListFriends();
      std::vector<std::string> friends;
      // The answer needs a name of its own: Ask returns by value, and before C++23 a loop that
      // reached through -> into the temporary would run over a destroyed list.
      const ServerFrame answer = Ask(frame);
      for (const auto& one : answer.friends->friends) {
        friends.push_back(Format("{0}:{1}", one.username, one.state));
      }
      // The global Join has to be named with ::, since the member Join hides it.
      return ::Join(friends, " ");
    }

    // Counts over everything heard so far, so an unchanged number proves that no further notice
    // came.
    int Notices(int code) const {
      return static_cast<int>(std::ranges::count_if(wire->heard, [&](const ServerFrame& frame) {
        return frame.notification && frame.notification->code == code;
      }));
    }
    // What he was told that way last.
    template <class T>
    const T* Last(Engine::Nested<T> ServerFrame::*what) const {
      // Searches from the newest frame backwards and gives null if there is none. The pointer
      // leads into heard, so it is good only until the wire hears more; copy what is needed before
      // the next request.
      for (auto frame = wire->heard.rbegin(); frame != wire->heard.rend(); ++frame) {
        if ((*frame).*what) return &*((*frame).*what);
      }
      return nullptr;
    }

    // Has to remain the first member, because Talker{this} fills the members in order.
    ChatServerTest* test;
    // Shared with the server, and by copies of a Talker, so they all see the same frames.
    std::shared_ptr<Wire> wire = std::make_shared<Wire>();
    int airline = 0;
    std::string userId;
    int asked = 0;
  };

  // Only sends the frame; whether a session or a refusal comes back is for the caller to check.
  ServerFrame Authenticate(Talker& talker, const std::string& key, const std::string& token) {
    RequestFrame frame;
    frame.authenticate = Realtime::Authenticate{key, token};
    return talker.Ask(frame);
  }
  // Of the state's accounts the one with that address.
  Talker Enter(const std::string& email, const std::string& password = "take-off") {
    // Also switches the visitor to this account, so later web requests are made by whoever entered
    // last.
    visitor.LogIn(email, password);
    const auto credentials = visitor.Get<CV_Chat::ChatAuthenticationParameters>("/chat/credentials").credentials;
    Talker talker{this};
    talker.airline = visitor.airline;
    EXPECT_TRUE(visitor.server.Chat().Open(talker.wire));
    const auto session = Authenticate(talker, credentials.serverKey, visitor.token).session;
    talker.userId = session->userId;
    RequestFrame frame;
    // Connecting takes the token of the session, not the login token that authentication traded
    // for it.
    frame.connect = Realtime::Connect{session->token};
    EXPECT_FALSE(talker.Ask(frame).refusal);
    return talker;
  }

  // Ada and Ben share an alliance and Cleo has none. Ben's name contains quotes and angle
  // brackets, so names that need escaping pass through the chat as well.
  static constexpr const char* TwoMembers = R"({"accounts": [
    {"email": "a@b", "password": "take-off", "airline": {"name": "A Air", "director": "Ada", "alliance": {"acronym": "AUR"}}},
    {"email": "b@b", "password": "take-off", "airline": {"name": "B Air", "director": "Ben \"<b>\"", "alliance": {"acronym": "AUR"}}},
    {"email": "c@b", "password": "take-off", "airline": {"name": "C Air", "director": "Cleo"}}
  ]})";
  Visitor visitor{TwoMembers};
  // Content is a JSON object and not bare text, so a test that wants to be heard needs this form.
  const std::string hello = Local::TypedContent("Hello");
};

TEST_F(ChatServerTest, OnlyALiveTokenAndTheRightKeyOpenASession) {
  visitor.LogIn("a@b", "take-off");
  const std::string key = visitor.Get<CV_Chat::ChatAuthenticationParameters>("/chat/credentials").credentials.serverKey;
  Talker talker{this};
  ASSERT_TRUE(visitor.server.Chat().Open(talker.wire));
  // The refusals leave the wire usable: the right key and token succeed on it further down.
  EXPECT_EQ(Authenticate(talker, "guessed", visitor.token).refusal->status, 401);
  EXPECT_EQ(Authenticate(talker, key, "guessed").refusal->status, 401);
  // Joining needs a session first, and two failed attempts haven't made one.
  EXPECT_EQ(talker.Join("951").refusal->status, 401);
  const auto first = Authenticate(talker, key, visitor.token).session;
  EXPECT_EQ(first->username, Format("#{0}", visitor.airline));
  visitor.LogIn("a@b", "take-off");  // another token, the same user
  // The user id belongs to the airline, so another login must not make a new chat user.
  EXPECT_EQ(Authenticate(talker, key, visitor.token).session->userId, first->userId);
}

TEST_F(ChatServerTest, AWallIsItsMembersOnly) {
  Talker ada = Enter("a@b"), ben = Enter("b@b"), cleo = Enter("c@b");
  const std::string wall = ada.Join("951").channel->id;
  EXPECT_EQ(wall, "2...951");
  EXPECT_TRUE(Contains(cleo.Join("951").refusal->message, "alliance"));
  EXPECT_TRUE(cleo.Write(wall, hello).refusal);

  ben.Join("951");
  const auto present = ben.Last(&ServerFrame::presence)->joins;  // with himself, before the answer
  for (const Talker* talker : {&ada, &ben}) {
    // Exactly once: he must find those already there and himself, but nobody twice.
    EXPECT_EQ(std::ranges::count(present, talker->userId, &Realtime::UserPresence::userId), 1);
  }
  // Those already present hear only of the newcomer, not the whole list again.
  EXPECT_EQ(ada.Last(&ServerFrame::presence)->joins.size(), 1U);

  EXPECT_FALSE(ada.Write(wall, hello).refusal);
  for (const Talker* talker : {&ada, &ben}) {
    const Realtime::ChannelMessage* const message = talker->Last(&ServerFrame::message);
    ASSERT_TRUE(message);
    EXPECT_EQ(message->content, hello);
    // Both hear the writer's name, Ben as well as Ada herself.
    EXPECT_EQ(message->username, Format("#{0}", ada.airline));
    EXPECT_EQ(message->createTime, "2024-03-07T14:05:09Z");
  }
  EXPECT_TRUE(ada.Write(wall, Local::TypedContent("Listen", true)).refusal);  // he has no right to that
  // Valid JSON is not enough, content has to be an object; the next line is well-formed but too
  // long.
  EXPECT_TRUE(ada.Write(wall, "[1]").refusal);
  EXPECT_TRUE(ada.Write(wall, Local::TypedContent(std::string(9000, 'x'))).refusal);

  // Who leaves the alliance is put out, and the wall tells it.
  visitor.server.WithState(
      [&](Local::State& state) { LeaveAlliance(state, state.Get<Local::Membership>(ada.airline)); });
  EXPECT_EQ(ben.Last(&ServerFrame::presence)->leaves.size(), 1U);
  EXPECT_TRUE(Contains(ben.Last(&ServerFrame::message)->content, "nakama.memberLeft"));
  // Her wire is still open and she had joined before, but that gives no lasting right to write.
  EXPECT_TRUE(ada.Write(wall, hello).refusal);
}

TEST_F(ChatServerTest, WhoIsBannedMayOnlyRead) {
  Talker ada = Enter("a@b"), ben = Enter("b@b");
  const std::string wall = ada.Join("951").channel->id;
  // persistence tells the client whether what he writes would be kept; it turns false with the
  // ban.
  EXPECT_TRUE(ben.Join("951").channel->self.persistence);
  // The console finds the player by the name of his airline.
  visitor.server.Obey(std::vector<std::string>{"chat", "ban", "B Air"});
  // The ban puts him out of the channel at once, and he may come back only to read.
  EXPECT_EQ(ada.Last(&ServerFrame::presence)->leaves.size(), 1U);
  EXPECT_FALSE(ben.Join("951").channel->self.persistence);
  EXPECT_TRUE(ben.Write(wall, hello).refusal);
}

TEST_F(ChatServerTest, HistoryComesInPagesAndAnEmptyOneKeepsItsCursor) {
  Talker ada = Enter("a@b");
  const std::string wall = ada.Join("951").channel->id;
  const auto list = [&](const std::string& cursor) {
    RequestFrame frame;
    // Up to 100 messages after the cursor, oldest first.
    frame.listMessages = Realtime::ListChannelMessages{wall, 100, true, cursor};
    return *ada.Ask(frame).messages;
  };
  std::string cursor;
  // Reads past whatever the wall already holds, so that only the 250 new lines are counted. It
  // needs at least one earlier message: with an empty cursor the loop below wouldn't start.
  for (auto page = list(""); !page.messages.empty(); page = list(cursor)) cursor = page.cacheableCursor;
  visitor.server.Obey(std::vector<std::string>{"chat", "say", "B Air", "wall", "No.", "times", "250"});
  std::vector<std::size_t> sizes;
  std::string last;
  for (std::string next = cursor; !next.empty();) {
    const auto page = list(next);
    sizes.push_back(page.messages.size());
    for (const auto& message : page.messages) {
      // Ids are compared as text, so they must sort by age that way, also from one page to the
      // next. The empty start lies before any id.
      EXPECT_LT(last, message.messageId);
      last = message.messageId;
    }
    cursor = page.cacheableCursor;
    // An empty nextCursor ends the walk, while cacheableCursor is kept to ask later for what is
    // new.
    next = page.nextCursor;
  }
  EXPECT_EQ(sizes, (std::vector<std::size_t>{100, 100, 50}));
  // At the end the cursor comes back unchanged. Were it emptied, the next question would begin at
  // the oldest message again.
  EXPECT_EQ(list(cursor).cacheableCursor, cursor);
  EXPECT_TRUE(list(cursor).messages.empty());
  // The largest 64-bit number: a server that added one to it would overflow.
  EXPECT_TRUE(list("9223372036854775807").messages.empty());
}

TEST_F(ChatServerTest, FriendsAreInvitedAcceptedBlockedAndForgotten) {
  Talker ada = Enter("a@b"), cleo = Enter("c@b");
  const std::string adasName = Format("#{0}", ada.airline), cleosName = Format("#{0}", cleo.airline);
  // Neither an unknown airline nor oneself can be invited.
  EXPECT_EQ(ada.Name(&RequestFrame::addFriends, "#999999").refusal->status, 400);
  EXPECT_EQ(ada.Name(&RequestFrame::addFriends, adasName).refusal->status, 400);

  ada.Name(&RequestFrame::addFriends, cleosName);
  EXPECT_EQ(ada.Friends(), cleosName + ":1");
  EXPECT_EQ(cleo.Friends(), adasName + ":2");
  EXPECT_EQ(cleo.Notices(Local::InvitationReceived), 1);
  // Inviting someone who has already invited you is how an invitation is accepted.
  cleo.Name(&RequestFrame::addFriends, adasName);
  EXPECT_EQ(ada.Friends(), cleosName + ":0");
  EXPECT_EQ(ada.Notices(Local::InvitationAccepted), 1);

  const auto channel = ada.Join(cleo.userId, Realtime::ChannelType::DirectMessage).channel;
  // Whoever opens it, the pair gets one and the same channel.
  EXPECT_EQ(cleo.Join(ada.userId, Realtime::ChannelType::DirectMessage).channel->id, channel->id);
  EXPECT_TRUE(Contains(channel->id, "." + cleo.userId + "."));
  EXPECT_FALSE(ada.Write(channel->id, hello).refusal);
  EXPECT_EQ(cleo.Last(&ServerFrame::message)->content, hello);

  cleo.Name(&RequestFrame::blockFriends, adasName);
  EXPECT_EQ(ada.Friends(), "");
  EXPECT_EQ(cleo.Friends(), adasName + ":3");
  // The block also counts in a channel that was joined before it.
  EXPECT_TRUE(ada.Write(channel->id, hello).refusal);
  ada.Name(&RequestFrame::addFriends, cleosName);  // she never hears of it
  // Still the one from the beginning, so the blocked invitation went unnoticed.
  EXPECT_EQ(cleo.Notices(Local::InvitationReceived), 1);
  cleo.Name(&RequestFrame::deleteFriends, adasName);
  EXPECT_EQ(cleo.Friends(), "");
  // Deleting a blocked player lifts the block but doesn't restore the friendship.
  EXPECT_FALSE(ada.Write(channel->id, hello).refusal);
}

TEST_F(ChatServerTest, FriendsOutliveANewBeginningButNotTheAccount) {
  Talker ada = Enter("a@b"), cleo = Enter("c@b");
  const std::string adasName = Format("#{0}", ada.airline), cleosName = Format("#{0}", cleo.airline);
  ada.Name(&RequestFrame::addFriends, cleosName);
  cleo.Name(&RequestFrame::addFriends, adasName);
  // Cleo entered last, so it is her airline that begins anew and her account that is deleted
  // below.
  visitor.Post<APIJSON::GLOBAL::BaseMessage>("/account/reset");
  EXPECT_EQ(ada.Friends(), cleosName + ":0");
  EXPECT_EQ(cleo.Friends(), adasName + ":0");
  visitor.Post<APIJSON::GLOBAL::BaseMessage>("/account/soft_delete");
  EXPECT_EQ(ada.Friends(), "");
}

TEST_F(ChatServerTest, AirlinesOfTheServerLookIn) {
  // Replaces the fixture's accounts and must come before Enter, which logs in to one of these.
  visitor.server.SetState(R"({"accounts": [{"email": "a@b", "password": "take-off",
    "airline": {"alliance": {"acronym": "AUR", "rivals": 6}}}]})");
  Talker ada = Enter("a@b");
  ada.Join("951");
  std::set<std::string> present;
  std::set<std::size_t> counts;
  // Empties the wire at each call, so a frame counts once. Nobody may join who is present or leave
  // who isn't; otherwise a client's list would drift from the truth.
  const auto read = [&] {
    for (const ServerFrame& frame : std::exchange(ada.wire->heard, {})) {
      for (const auto& presence : frame.presence->joins) EXPECT_TRUE(present.insert(presence.username).second);
      for (const auto& presence : frame.presence->leaves) EXPECT_EQ(present.erase(presence.username), 1U);
    }
    counts.insert(present.size());
  };
  read();
  // Six hours in steps of ten minutes, 36 in all. Moving the clock does nothing by itself; Tick
  // lets the server act on it.
  for (int minutes = 0; minutes < 6 * 60; minutes += 10) {
    visitor.now += TimeSpan(0, 10, 0);
    visitor.server.Chat().Tick();
    read();
  }
  // The set is sorted, so its first element is the smallest number present and its last the
  // largest.
  EXPECT_GE(*counts.begin(), 2U);  // he is not alone, and they are not all there
  EXPECT_LE(*counts.rbegin(), 8U);
  EXPECT_TRUE(present.contains(Format("#{0}", ada.airline)));
}

TEST_F(ChatServerTest, AirlinesOfTheServerAcceptInvitations) {
  Talker ada = Enter("a@b");
  const std::string rival = Format("#{0}", Local::Rivals().front().id);
  ada.Name(&RequestFrame::addFriends, rival);
  EXPECT_EQ(ada.Friends(), rival + ":1");
  // A rival takes a few seconds to answer: right after the request the invitation is still open,
  // and six seconds later it is accepted.
  visitor.now += TimeSpan(0, 0, 6);
  visitor.server.Chat().Tick();
  EXPECT_EQ(ada.Friends(), rival + ":0");
  EXPECT_EQ(ada.Notices(Local::InvitationAccepted), 1);
}

TEST_F(ChatServerTest, TheGuideWritesInBothWays) {
  Talker cleo = Enter("c@b");
  RequestFrame frame;
  frame.listNotifications = Realtime::ListNotifications();
  const auto list = *cleo.Ask(frame).notifications;
  ASSERT_EQ(list.notifications.size(), 2U);
  // The content is itself JSON within a string, so it is parsed once more.
  const auto read = [&](std::size_t i) { return Engine::JsonValue::Parse(list.notifications[i].content); };
  EXPECT_EQ(read(0)["viewType"].ToInteger(), 0);
  EXPECT_EQ(read(0)["parameters"]["%name%"].ToText(), "Cleo");
  EXPECT_EQ(read(1)["viewType"].ToInteger(), 1);
  // The amount travels as bare digits, without separators or a currency sign.
  EXPECT_EQ(read(1)["parameters"]["%format-dollar_amount%"].ToText(), "50000000");
}

TEST_F(ChatServerTest, KeepsObjectsForTheirOwner) {
  Talker ada = Enter("a@b"), ben = Enter("b@b");
  RequestFrame write, read;
  // The owner is left empty on writing, as the writer owns the object; reading has to name him.
  write.writeStorage = Realtime::StorageObjects{{{"cursors", "2...951", "", R"({"_cursor":"7"})"}}};
  read.readStorage = Realtime::StorageObjects{{{"cursors", "2...951", ada.userId, ""}}};
  EXPECT_FALSE(ada.Ask(write).refusal);
  EXPECT_EQ(ada.Ask(read).storage->objects.at(0).value, R"({"_cursor":"7"})");
  // Another player's request succeeds but finds nothing, even with the right owner given.
  EXPECT_TRUE(ben.Ask(read).storage->objects.empty());
  write.writeStorage.Make().objects[0].value = "no object";
  EXPECT_TRUE(ada.Ask(write).refusal);
}

TEST_F(ChatServerTest, WhatWasSaidOutlivesARestart) {
  // Declared first so that it is destroyed last, after both servers have let go of the database in
  // it.
  const Engine::TemporaryFolder folder;
  const auto linesOnWall = [](Visitor& player) {
    Realtime::ChannelMessageList list;
    player.server.WithState([&](Local::State& state) {
      const int ada = Local::AirlineNamed(state, "Ada");
      // With false the newest message comes first, hence at(0) below.
      list = Local::ListMessages(state, Local::WallOf(state, ada, "951"), {"", 100, false, ""});
    });
    return list.messages;
  };
  {
    // The inner block ends the first server before the second opens the same file.
    Visitor before(TwoMembers, folder / "server.db");
    before.server.Obey(std::vector<std::string>{"chat", "say", "Ada", "wall", "Remember this"});
    EXPECT_EQ(linesOnWall(before).at(0).content, Local::TypedContent("Remember this"));
  }
  // Isn't given TwoMembers, so the line can only come from the file.
  Visitor after("", folder / "server.db");
  EXPECT_EQ(linesOnWall(after).at(0).content, Local::TypedContent("Remember this"));
}

TEST_F(ChatServerTest, ProfilesAgreeWithTheAlliance) {
  visitor.LogIn("a@b", "take-off");
  const int ada = visitor.airline;
  const auto profiles = visitor.Post<CV_Chat::Profiles>(
      "/chat/cvProfile", Engine::WebForm().Add("usernames[]", "#999999").Add("withAlliance", "true"));
  ASSERT_EQ(profiles.characters.size(), 1U);
  // Only an unknown name was asked for, so her own profile is there thanks to withAlliance.
  const auto own = std::ranges::find(profiles.profiles, ada, &CV_Chat::Profile::id);
  ASSERT_NE(own, profiles.profiles.end());
  EXPECT_EQ(own->username, Format("#{0}", ada));
  EXPECT_EQ(own->companyName, "A Air");
  EXPECT_TRUE(own->inAlliance);
  EXPECT_EQ(std::ranges::count(profiles.profiles, "Director", &CV_Chat::Profile::allianceRoleName), 1);
}

TEST_F(ChatServerTest, GoesDownAndUp) {
  Talker ada = Enter("a@b");
  visitor.server.Obey(std::vector<std::string>{"chat", "down"});
  EXPECT_TRUE(ada.wire->isClosed);
  const std::size_t heard = ada.wire->heard.size();
  // Sent past Ask, which would expect an answer.
  visitor.server.Chat().Hear(ada.wire, R"({"request":9,"listFriends":{}})");
  EXPECT_EQ(ada.wire->heard.size(), heard);  // what comes too late isn't answered as if it had been done
  EXPECT_FALSE(visitor.server.Chat().Open(std::make_shared<Wire>()));
  visitor.server.Obey(std::vector<std::string>{"chat", "up"});
  EXPECT_TRUE(visitor.server.Chat().Open(std::make_shared<Wire>()));
  // A command that names an unknown airline throws to whoever gave it.
  EXPECT_THROW(visitor.server.Obey(std::vector<std::string>{"chat", "say", "Nobody", "wall", "x"}), std::runtime_error);
}
