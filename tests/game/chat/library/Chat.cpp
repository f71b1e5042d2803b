/*
 * Tests the chat without any screens: the facade talks to a scripted server, keeps data in a
 * SQLite file and looks up players' profiles, and the tests check all three sides. The player is
 * #42 here. What should be there at the login is set up on the server before Connect(); later
 * changes need some frames before their result can be seen. Run() lets one operation finish and
 * gives its result, which is empty when it failed. Conversations are looked up anew after a new
 * login, because losing the connection empties their list.
 */
#include "game/chat/library/Chat.h"

#include "game/foundation/text/Clocks.h"
#include "tests/game/chat/ChatTest.h"

using namespace Murmurat;
using DatabaseData::FriendView;
using testing::ElementsAre;

namespace {

struct ChatFacade : ChatTest {
  // The game's clock starts at the moment the scripted server gives to what is said without a
  // time.
  ChatFacade() { Single<ServerTime>().SetTime("2026-06-01T12:00:00Z"); }
};

}  // namespace

TEST_F(ChatFacade, LoadsTheTalkWithEachFriendAndHearsMore) {
  server.AddFriend("#7", 0);
  server.AddHistory(server.DirectChannel("#7"), "#7", Text("one"), "2026-05-01T10:00:00Z");
  server.AddHistory(server.DirectChannel("#7"), "#42", Text("two"), "2026-05-01T10:00:00Z");
  Connect();

  const Conversation talk = WithFriend("#7");
  ASSERT_TRUE(talk);
  EXPECT_THAT(Shown(talk), ElementsAre("one", "two"));
  EXPECT_EQ(talk->UnreadMessageCount().Value(), 0);  // what was there before the player came is read

  server.Say(server.DirectChannel("#7"), "#7", Text("three"), "2026-06-01T12:00:05Z");
  game.Frames(3);
  EXPECT_THAT(Shown(talk), ElementsAre("one", "two", "three"));
  EXPECT_EQ(talk->UnreadMessageCount().Value(), 1);

  // Later than "three", which is still unread: his own message neither adds to the count nor
  // counts as having read the others.
  server.now = "2026-06-01T12:00:09Z";
  EXPECT_TRUE(Run(chat->WriteMessage(talk, Text("four"))));
  game.Frames(3);
  EXPECT_THAT(Shown(talk), ElementsAre("one", "two", "three", "four"));
  EXPECT_EQ(talk->UnreadMessageCount().Value(), 1);
}

TEST_F(ChatFacade, FollowsFriendships) {
  Connect();
  EXPECT_FALSE(WithFriend("#7"));
  server.AddFriend("#7", 2);
  // After this notice the chat has to know its new friend; the frames leave time to join the
  // channel and load it.
  server.Notify(-2, "{}", false);
  game.Frames(40);
  const auto pending = Run(chat->ObserveFriends(Chat::FriendState::Pending), 5);
  ASSERT_TRUE(pending);
  ASSERT_EQ(pending->size(), 1u);
  EXPECT_EQ((*pending)[0].CeoName, "Player 7");
  EXPECT_TRUE(WithFriend("#7"));

  EXPECT_TRUE(Run(chat->DeleteFriend("#7")));
  game.Frames(20);
  EXPECT_FALSE(WithFriend("#7"));
  EXPECT_EQ(server.Count("leaveChat"), 1);
}

TEST_F(ChatFacade, GoesOnWhenOneConversationCannotBeLoaded) {
  for (const char* name : {"#7", "#8", "#9"}) server.AddFriend(name, 0);
  // Refuses one request, the first, which is for #7. The others load all the same, and the next
  // refresh tries again for the friend who is still without a conversation.
  server.RefuseNext("joinChat", 500, "broken");
  Connect();
  EXPECT_FALSE(WithFriend("#7"));
  EXPECT_TRUE(WithFriend("#8"));
  EXPECT_TRUE(WithFriend("#9"));
  Run(chat->RefreshFriends(), 40);
  EXPECT_TRUE(WithFriend("#7"));
}

TEST_F(ChatFacade, TriesAgainToCloseAConversation) {
  server.AddFriend("#7", 0);
  server.AddFriend("#8", 0);
  Connect();
  server.RefuseNext("leaveChat", 500, "broken");
  Run(chat->DeleteFriend("#7"));
  game.Frames(20);
  // The friendship has ended but the channel couldn't be left, so the conversation stays. The next
  // deletion closes it along with that of #8.
  EXPECT_TRUE(WithFriend("#7"));
  Run(chat->DeleteFriend("#8"));
  game.Frames(20);
  EXPECT_TRUE(chat->Conversations().Conversations().Empty());
}

// With many friends the last ones take a while. Who has gone meanwhile must not come back as an unread talk.
TEST_F(ChatFacade, LeavesTheTalkWithAFriendWhoWentWhileItWasLoading) {
  for (int i = 50; i < 60; ++i) server.AddFriend(Format("#{0}", i), 0);
  // The steps of a login without waiting for them, so that the test can act while conversations
  // are still loading.
  chat->InitDatabase("Pro_42") | Subscribe();
  chat->InitNakama({false, "chat", 7350, "key", "token"}) | Subscribe();
  chat->UpdateProfiles() | Subscribe();
  // Stops at the first conversation, or after 200 frames. The next check makes sure that #59 is
  // really still to come.
  for (int i = 0; i < 200 && !WithFriend("#50"); ++i) game.Frames(1);
  EXPECT_FALSE(WithFriend("#59"));
  Run(chat->DeleteFriend("#59"));
  game.Frames(200);
  // Shows that the loading went on and didn't simply stop before #59.
  EXPECT_TRUE(WithFriend("#58"));
  EXPECT_FALSE(WithFriend("#59"));
}

TEST_F(ChatFacade, FailsAtOnceWithoutAConnection) {
  server.AddFriend("#7", 0);
  Connect();
  const Conversation talk = WithFriend("#7");
  server.Drop();
  game.Frames(3);
  EXPECT_FALSE(chat->IsConnected().Value());
  EXPECT_TRUE(chat->Conversations().Conversations().Empty());

  game.ExpectError("Chat is not initialized.");
  // The conversation from before the loss can still be handed in, but nothing may go out through
  // it: the call fails without asking the server.
  EXPECT_FALSE(Run(chat->WriteMessage(talk, Text("lost"))));
  EXPECT_TRUE(Engine::Contains(error, "Chat is not initialized."));
  EXPECT_EQ(server.Count("writeMessage"), 0);

  Connect();
  EXPECT_TRUE(Run(chat->WriteMessage(WithFriend("#7"), Text("sent"))));
}

TEST_F(ChatFacade, JoinsAndLeavesTheWall) {
  Connect();
  EXPECT_TRUE(Run(chat->JoinAllianceRoom(3, "Blue Wings", "BW")));
  game.Frames(30);
  const Conversation wall = chat->Conversations().Find(server.Wall(3));
  ASSERT_TRUE(wall);
  EXPECT_FALSE(wall->IsReadOnly().Value());
  EXPECT_EQ((*Run(chat->ObserveAllianceRoom(), 5))->Data, "Blue Wings||BW");

  int online = -1;
  Lifetime lifetime;
  chat->ObservePresenceCountForChannel(server.Wall(3)) | Subscribe(lifetime, [&](int count) { online = count; });
  server.Come(server.Wall(3), "#7");
  game.Frames(2);
  EXPECT_EQ(online, 2);

  // There is one wall at a time, so joining alliance 4 has to leave alliance 3.
  Run(chat->JoinAllianceRoom(4, "Red", "R"));
  game.Frames(30);
  EXPECT_FALSE(chat->Conversations().Find(server.Wall(3)));
  EXPECT_TRUE(chat->Conversations().Find(server.Wall(4)));
  Run(chat->LeaveAllianceRoom());
  game.Frames(20);
  EXPECT_TRUE(chat->Conversations().Conversations().Empty());
}

TEST_F(ChatFacade, LosesTheWallThatItIsRefused) {
  Connect();
  server.RefuseNext("joinChat", 403, "You aren't in this Alliance");
  Run(chat->JoinAllianceRoom(3, "Blue Wings", "BW"));
  game.Frames(30);
  // The observation does answer, but with an empty room: the star unpacks the answer, not the
  // room.
  EXPECT_FALSE(*Run(chat->ObserveAllianceRoom(), 5));
  EXPECT_TRUE(chat->Conversations().Conversations().Empty());
}

TEST_F(ChatFacade, MayOnlyReadWhereItIsBanned) {
  // With this list filled, whoever isn't named may not write, and that includes #42.
  server.persistentUsers = {"#7"};
  Connect();
  Run(chat->JoinAllianceRoom(3, "Blue Wings", "BW"));
  game.Frames(30);
  EXPECT_TRUE(chat->Conversations().Find(server.Wall(3))->IsReadOnly().Value());
}

// 250 messages of one second, then one: they are downloaded once, and nothing of one second is lost between pages.
TEST_F(ChatFacade, DownloadsOnlyWhatIsNew) {
  server.AddFriend("#7", 0);
  const std::string channel = server.DirectChannel("#7");
  for (int i = 0; i < 250; ++i) server.AddHistory(channel, "#7", Text(WriteNumber(i)), "2026-05-01T10:00:00Z");
  Connect();
  game.Frames(30);
  const int pages = server.Count("listMessages");
  EXPECT_LE(pages, 4);
  const Conversation talk = WithFriend("#7");
  ASSERT_TRUE(talk);
  EXPECT_EQ(Shown(talk).size(), 100u);
  // 100 are shown at first. This call makes them 200 and says that there are more; the next one
  // brings the last 50 and says that there are none.
  EXPECT_EQ(Run(talk->LoadOlderMessages()), true);
  EXPECT_EQ(Run(talk->LoadOlderMessages()), false);
  EXPECT_EQ(Shown(talk).size(), 250u);
  EXPECT_EQ(Shown(talk)[249], "249");

  server.Drop();
  game.Frames(3);
  server.AddHistory(channel, "#7", Text("meanwhile"), "2026-06-01T13:00:00Z");
  Connect();
  // The new login may ask just for what came after the last one, not for the 250 again.
  EXPECT_LE(server.Count("listMessages"), pages + 2);
  EXPECT_EQ(WithFriend("#7")->UnreadMessageCount().Value(), 1);
}

// Somebody writes after the channel was joined and before its history has come: the message is in both.
TEST_F(ChatFacade, ShowsAndCountsOnceWhatComesTwice) {
  server.AddFriend("#7", 0);
  Connect();
  server.Drop();
  game.Frames(3);
  // The first login has joined this channel already, so the second one is known by a rising count.
  const int joined = server.Count("joinChat");
  chat->InitNakama({false, "chat", 7350, "key", "token"}) | Subscribe();
  while (server.Count("joinChat") == joined) game.Frames(1);
  server.Say(server.DirectChannel("#7"), "#7", Text("both"), "2026-06-01T12:10:00Z");
  game.Frames(40);

  const Conversation talk = WithFriend("#7");
  ASSERT_TRUE(talk);
  EXPECT_EQ(talk->History().Count(), 1u);
  EXPECT_TRUE(talk->LiveMessages().Empty());
  EXPECT_EQ(talk->UnreadMessageCount().Value(), 1);
}

TEST_F(ChatFacade, ReadsTheCharactersNotifications) {
  characters = {{5, "Ilsabet", "ilsabet.png"}};
  server.Notify(1000, R"({"key":"hello","parameters":{"a":"b"},"characterId":5,"viewType":0})");
  // This one isn't persistent and the next has another code, so just the first becomes a message.
  server.Notify(1000, R"({"key":"not kept","characterId":5})", false);
  server.Notify(3, R"({"key":"another kind","characterId":5})");
  Connect();
  const Conversation talk = chat->Conversations().Find("5");
  ASSERT_TRUE(talk);
  EXPECT_THAT(Shown(talk), ElementsAre("hello"));
  EXPECT_TRUE(Run(chat->WriteMessage(talk, Text("nobody hears"))));
  EXPECT_EQ(server.Count("writeMessage"), 0);
}

// What SQLite has refused costs the file, and the server tells it all again.
TEST_F(ChatFacade, LoadsEveryTalkAnewWithItsFile) {
  characters = {{5, "Ilsabet", "ilsabet.png"}};
  server.Notify(1000, R"({"key":"hello","characterId":5,"viewType":0})");
  Connect();
  const auto file = SQLHerald::Database::Open(DatabaseController::DatabasePath("Pro_42"), 0);
  // A second connection to the same file takes a table away, so that the chat's next use of it is
  // refused.
  file->Write(SQLHerald::Query{"DROP TABLE \"nakama_user\";", {}});
  game.ExpectError("no such table");
  chat->RefreshFriends() | Subscribe();
  game.Frames(20);

  // The check empties the conversations too, so a new login has to follow before they can be found
  // again.
  Run(chat->CheckDatabaseIntegrity());
  EXPECT_FALSE(chat->Conversations().Find("5"));
  Connect();
  const Conversation talk = chat->Conversations().Find("5");
  ASSERT_TRUE(talk);
  EXPECT_THAT(Shown(talk), ElementsAre("hello"));
}

TEST_F(ChatFacade, KnowsItsPlayersProfiles) {
  server.AddFriend("#7", 0);
  Connect();
  EXPECT_EQ(chat->Me()->CeoName, "Player 42");
  const std::size_t calls = asked.size();

  // The profiles were just asked for, so this succeeds without asking. After six seconds the pause
  // of five is over and one more request goes out.
  EXPECT_TRUE(Run(chat->UpdateCVProfilesIfNeeded()));
  EXPECT_EQ(asked.size(), calls);
  game.Seconds(6);
  EXPECT_TRUE(Run(chat->UpdateCVProfilesIfNeeded()));
  EXPECT_EQ(asked.size(), calls + 1);

  // A friend's profile is known already and costs no request; #11 does cost one, and is asked for
  // alone.
  EXPECT_EQ(Run(chat->SearchUser("#7"))->at(0).CeoName, "Player 7");
  EXPECT_EQ(asked.size(), calls + 1);
  EXPECT_EQ(Run(chat->SearchUser("#11"))->at(0).CeoName, "Player 11");
  EXPECT_THAT(asked.back(), ElementsAre("#11"));
  // Not finding anybody is an empty list, not a failure.
  unknown = {"#12"};
  EXPECT_TRUE(Run(chat->SearchUser("#12"))->empty());
}

TEST_F(ChatFacade, TellsOfAFriendWhoWasFoundByASearch) {
  Connect();
  std::vector<CVUser> users;
  Lifetime lifetime;
  chat->ObserveUsers() | Subscribe(lifetime, [&](const std::vector<CVUser>& all) { users = all; });
  Run(chat->SearchUser("#11"));
  server.AddFriend("#11", 1);
  Run(chat->AddFriend("#11"));
  game.Frames(3);
  // His profile came from a search, before he was a friend; the friendship has to bring him to the
  // observers.
  EXPECT_TRUE(std::ranges::any_of(users, [](const CVUser& user) { return user.CeoName == "Player 11"; }));
}

TEST_F(ChatFacade, KnowsAfterALogoutWhatWasRead) {
  server.AddFriend("#7", 0);
  Connect();
  server.Say(server.DirectChannel("#7"), "#7", Text("read"), "2026-06-01T12:00:05Z");
  game.Frames(3);
  // Exactly the message's own time: a message as old as the mark counts as read.
  WithFriend("#7")->Cursor().UpdateLastReadCursor(DateTime::Parse("2026-06-01T12:00:05Z"));
  Run(chat->Reset());
  Connect();
  EXPECT_EQ(WithFriend("#7")->UnreadMessageCount().Value(), 0);
}

TEST_F(ChatFacade, KeepsNothingOfAPlayerWhoHasLoggedOut) {
  server.AddFriend("#7", 0);
  Connect();
  Run(chat->Reset());
  EXPECT_FALSE(chat->Me());
  EXPECT_TRUE(chat->Conversations().Conversations().Empty());

  bool hasJoined = false;
  // Asked without a connection, this waits. The second Reset() has to drop it, or the next player
  // would join the alliance of the last one.
  chat->JoinAllianceRoom(3, "Blue Wings", "BW") | Subscribe([&] { hasJoined = true; });
  Run(chat->Reset());
  const std::size_t calls = asked.size();
  Connect("Pro_43");
  EXPECT_FALSE(hasJoined);
  EXPECT_FALSE(*Run(chat->ObserveAllianceRoom(), 5));
  EXPECT_GT(asked.size(), calls);  // though the last ones aren't five seconds old
}
