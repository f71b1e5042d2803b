/*
 * Drives the chat's transport through its controller, with a scripted server at the other end of
 * the sockets. Setting access parameters logs in and makes a ChatNakama current; setting none
 * drops it. Requests return observables, which Watch records into an Outcome while the test runs
 * frames. The controller's callback reports a socket that closed unasked, and the fixture answers
 * it by dropping the transport.
 */
#include "game/chat/realtime/ChatNakama.h"

#include "tests/game/chat/ScriptedChatServer.h"

using Murmurat::ChatNakama;
using Murmurat::NakamaController;

namespace {

const ChatNakama::AuthenticationParameters Access{false, "chat.example", 7350, "server-key", "access-token"};

template <class T>
struct Outcome {
  // A failed source leaves isOver false and fills error; a completed one does the opposite. While
  // both are untouched, the request is still waiting.
  std::vector<T> values;
  std::string error;
  bool isOver = false;
};

}  // namespace

struct ChatNakamaTest : testing::Test {
  ChatNakamaTest() {
    // The callback uses the controller member, so it must not run before the assignment is done.
    // It counts the closing, then sets no parameters, which is why the current transport is gone
    // after a drop.
    controller = std::make_unique<NakamaController>([this] {
      ++closed;
      controller->SetParameters(std::nullopt) | Subscribe([] {});
    });
  }
  // Not part of the constructor, because fatal assertions need a function that returns void.
  void SetUp() override {
    const auto outcome = Watch(controller->SetParameters(Access));
    game.Frames(5);
    ASSERT_TRUE(controller->IsNakamaConnected().Value());
    ASSERT_TRUE(outcome->isOver);
  }

  template <class T>
  std::shared_ptr<Outcome<T>> Watch(const Observable<T>& source) {
    // The handlers share ownership of the outcome, so it stays valid for them even if the test
    // lets go of its own pointer.
    const auto outcome = std::make_shared<Outcome<T>>();
    source | Subscribe(
                 lifetime, [outcome](const T& value) { outcome->values.push_back(value); },
                 [outcome](const std::exception_ptr& error) { outcome->error = Engine::Describe(error); },
                 [outcome] { outcome->isOver = true; });
    return outcome;
  }
  Ptr<ChatNakama> Nakama() { return controller->Current(); }

  GameTest game;
  ScriptedChatServer chat;
  int closed = 0;
  std::unique_ptr<NakamaController> controller;
  Lifetime lifetime;
};

TEST_F(ChatNakamaTest, LogsInOnASocketOfItsOwnThenStaysConnected) {
  EXPECT_EQ(controller->CurrentUser().Value()->Username, "#42");
  // The first socket served the login and is closed again; the second one carries the chat.
  ASSERT_EQ(chat.Sockets().Peers().size(), 2U);
  EXPECT_FALSE(chat.Sockets().Peers()[0]->IsOpen());
  EXPECT_TRUE(chat.Sockets().Peers()[1]->IsOpen());
  EXPECT_EQ(chat.Sockets().Peers()[1]->Url(), "ws://chat.example:7350/chat");
  EXPECT_EQ(chat.Asked()[0].authenticate->id, "access-token");
  EXPECT_EQ(chat.Asked()[0].authenticate->serverKey, "server-key");
}

TEST_F(ChatNakamaTest, HearsMessagesPresencesAndNotifications) {
  const auto joined = Watch(Nakama()->OpenAllianceChat("951"));
  game.Frames(3);
  ASSERT_EQ(joined->values.size(), 1U);
  EXPECT_EQ(joined->values[0].id, "2...951");
  const auto& present = *Nakama()->PresencePerChannels().Find("2...951");
  EXPECT_EQ(present.Count(), 1U);

  chat.Come("2...951", "#7");
  chat.Come("2...951", "#7");
  // One user is present after joining. #7 comes twice but counts once, and #9 leaves without
  // having come, so the count ends at 2.
  chat.Go("2...951", "#9");
  chat.Say("2...951", "#7", R"({"message":"Hello","important":"False"})");
  chat.Notify(-2, "{}");
  game.Frames(2);
  EXPECT_EQ(present.Count(), 2U);
  ASSERT_EQ(Nakama()->LiveMessages().Count(), 1U);
  EXPECT_EQ(Nakama()->LiveMessages()[0]->RawInput(), "Hello");
  EXPECT_EQ(Nakama()->ApiNotifications()[0].code, -2);

  Nakama()->RemoveRealtimeMessages(0);
  EXPECT_EQ(Nakama()->LiveMessages().Count(), 1U);
  // Asking to remove more messages than the one held empties the list and is no error.
  Nakama()->RemoveRealtimeMessages(5);
  EXPECT_TRUE(Nakama()->LiveMessages().Empty());
}

TEST_F(ChatNakamaTest, TellsWhyARequestFailed) {
  chat.RefuseNext("addFriends", 400, "Nobody has this name");
  const auto invitation = Watch(Nakama()->AddFriend("#1"));
  chat.RefuseNext("joinChat", 403, "You are not in this alliance");
  const auto wall = Watch(Nakama()->OpenAllianceChat("1"));
  game.Frames(3);
  EXPECT_EQ(invitation->error, "Nobody has this name");
  EXPECT_EQ(wall->error, "You are not in this alliance");

  chat.Ignore("writeMessage");
  const auto message = Watch(Nakama()->WriteMessage("2...951", "{}"));
  // Nothing has failed after 17 seconds, but after 19 the request has, so the time limit lies
  // between the two.
  game.Seconds(17);
  EXPECT_EQ(message->error, "");
  game.Seconds(2);
  EXPECT_EQ(message->error, "The server doesn't answer");
}

TEST_F(ChatNakamaTest, AClosedSocketFailsWhatWaitsAndEndsTheTransport) {
  chat.Ignore("writeMessage");
  const auto message = Watch(Nakama()->WriteMessage("2...951", "{}"));
  game.Frames(2);
  // The waiting request fails right away with a reason of its own instead of running into the time
  // limit. The current user outlasts the connection.
  chat.Drop();
  game.Frames(2);
  EXPECT_EQ(message->error, "The connection has closed");
  EXPECT_EQ(closed, 1);
  EXPECT_FALSE(controller->IsNakamaConnected().Value());
  EXPECT_FALSE(Nakama());
  EXPECT_EQ(controller->CurrentUser().Value()->Username, "#42");
}

TEST_F(ChatNakamaTest, ADroppedTransportClosesItsSocketAndHearsNothingMore) {
  // Holding the old transport keeps it alive after the controller has dropped it, so that the test
  // can see that a later notification no longer reaches it.
  const Ptr<ChatNakama> old = Nakama();
  const auto none = Watch(controller->SetParameters(std::nullopt));
  EXPECT_TRUE(none->isOver);
  EXPECT_FALSE(controller->IsNakamaConnected().Value());
  const auto again = Watch(controller->SetParameters(std::nullopt));
  EXPECT_TRUE(again->isOver);
  EXPECT_FALSE(chat.Sockets().Peers().back()->IsOpen());
  chat.Notify(-2, "{}");
  game.Frames(2);
  // The callback is for closings that nobody here asked for; dropping the transport on purpose
  // must not set it off.
  EXPECT_EQ(closed, 0);
  EXPECT_TRUE(old->ApiNotifications().Empty());

  controller->SetParameters(Access) | Subscribe(lifetime, [] {});
  game.Frames(5);
  EXPECT_TRUE(controller->IsNakamaConnected().Value());
}

TEST_F(ChatNakamaTest, AFailedLoginIsToldAndTheNextOneCounts) {
  controller->SetParameters(std::nullopt) | Subscribe(lifetime, [] {});
  chat.RefuseNext("authenticate", 401, "This token has expired");
  const auto refused = Watch(controller->SetParameters(Access));
  game.Frames(4);
  EXPECT_EQ(refused->error, "This token has expired");

  chat.Down();
  const auto unreachable = Watch(controller->SetParameters(Access));
  game.Frames(4);
  EXPECT_EQ(unreachable->error, "Connection refused");

  chat.Up();
  const auto late = Watch(controller->SetParameters(Access));
  auto other = Access;
  other.Token = "newer";
  // This replaces the attempt above before a frame has run. The earlier caller is told of
  // completion too, so it isn't left waiting.
  const auto accepted = Watch(controller->SetParameters(other));
  game.Frames(5);
  EXPECT_TRUE(accepted->isOver);
  EXPECT_TRUE(late->isOver);
  EXPECT_TRUE(controller->IsNakamaConnected().Value());
  // One connection is from SetUp and one from the newer token. The refused, the unreachable and
  // the replaced attempt never got as far as connecting.
  EXPECT_EQ(chat.Count("connect"), 2);
}

TEST_F(ChatNakamaTest, ASocketThatNeverOpenedDoesNotEndTheNextAttempt) {
  chat.Ignore("connect");
  controller->SetParameters(std::nullopt) | Subscribe(lifetime, [] {});
  controller->SetParameters(Access) | Subscribe(lifetime, [] {});
  // The login is answered but the connection isn't, so there is a current transport that doesn't
  // count as connected.
  game.Frames(5);
  ASSERT_TRUE(Nakama());
  EXPECT_FALSE(controller->IsNakamaConnected().Value());

  chat.Answer();
  const auto next = Watch(controller->SetParameters(Access));
  // The last peer already belongs to the attempt just begun, so the old socket is the one before
  // it. Its closing must neither fail the new attempt nor reach the callback.
  chat.Sockets().Peers().at(chat.Sockets().Peers().size() - 2)->Close();  // the server gives up the old one
  game.Frames(8);
  EXPECT_EQ(next->error, "");
  EXPECT_EQ(closed, 0);
  EXPECT_TRUE(controller->IsNakamaConnected().Value());
}

TEST_F(ChatNakamaTest, LogsNoSecretAndNoContent) {
  struct Lines : Engine::LogListener {
    bool OnLine(const Engine::LogLine& line) override {
      all += line.text + "\n";
      return false;
    }
    std::string all;
  } lines;
  // Dropping the transport first makes a whole login happen while the listener is there, so the
  // token and the key have their chance to show up.
  controller->SetParameters(std::nullopt) | Subscribe(lifetime, [] {});
  controller->SetParameters(Access) | Subscribe(lifetime, [] {});
  game.Frames(5);
  Nakama()->OpenAllianceChat("951") | Subscribe(lifetime, [] {});
  game.Frames(2);
  chat.Say("2...951", "#7", R"({"message":"between us"})");
  chat.Notify(1000, R"({"key":"between.us"})");
  game.Frames(2);
  // Shows that lines were collected at all; with an empty log the checks below would pass without
  // proving anything.
  EXPECT_TRUE(Contains(lines.all, "ReceivedChannelMessage"));
  for (const char* secret : {"access-token", "server-key", "between us", "between.us"}) {
    EXPECT_FALSE(Contains(lines.all, secret)) << secret;
  }
}
