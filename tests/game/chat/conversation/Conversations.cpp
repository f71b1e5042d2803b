/*
 * Plays one conversation on its screen: writing, sending, reading, answering, scrolling and
 * leaving it, first with a friend and then on an alliance's wall. The fixture makes Ada (#8) a
 * friend before anybody logs in and keeps her channel's name; the player himself is #7. History
 * goes to the server before the conversation opens, while Say() stands for what arrives live. To
 * act between a message and its answer, a test has the server ignore writeMessage, then lets the
 * answer come late or drops the connection. The wall's fixture builds on the same one and calls
 * Refresh() before the login.
 */
#include "tests/game/chat/ChatScreens.h"

namespace {

struct Conversation : ChatScreens {
  Conversation() {
    AddFriend(8, "Ada");
    channel = chat.DirectChannel("#8");
  }
  void Open(const char* who) {
    Connect();
    OpenChat();
    game.Tap(who).Frames(30);
  }
  // Counts requests, not stored messages, so one that got no answer is included.
  int Written() const { return chat.Count("writeMessage"); }
  // Of a minute each, the last one at 10:59.
  void AddOldMessages(int count) {
    own.irlDateTime.date = "2026-06-01 12:00:00";
    Refresh();
    // A count of 20 gives Old 40 at 10:40 up to Old 59 at 10:59. Ask for 50 at most, as the minute
    // has to keep its two digits.
    for (int i = 60 - count; i < 60; ++i)
      chat.AddHistory(channel, "#8", Typed(Format("Old {0}", i)), Format("2026-05-30T10:{0}:00Z", i));
  }
  // 0 is the end of the list.
  static float Place() { return Engine::FindTarget("Messages").object->Require<Engine::ScrollView>().Place().y; }

  std::string channel;
};

TEST_F(Conversation, StandsInOrderWithTheirsLeftAndMineRight) {
  chat.AddHistory(channel, "#8", Typed("First"), "2026-05-30T10:00:00Z");
  // The same second as the message before: the order in which they were stored decides.
  chat.AddHistory(channel, "#7", Typed("Second"), "2026-05-30T10:00:00Z");
  chat.AddHistory(channel, "#8", Typed("<b>Third"), "2026-05-30T11:00:00Z");
  Open("Ada");
  EXPECT_TRUE(CanRead("This is where your conversation with Ada begins."));
  EXPECT_GT(HeightOf("First"), HeightOf("Second"));
  EXPECT_GT(HeightOf("Second"), HeightOf("<b>Third"));
  EXPECT_LT(PlaceOf("First"), PlaceOf("Second"));
  EXPECT_TRUE(CanRead("#8 - Ada"));
}

TEST_F(Conversation, SendsOnceAndNothingBlank) {
  Open("Ada");
  game.Type("Message", "   ");
  EXPECT_FALSE(Engine::FindTarget("Send").object->RequireUpward<Engine::Button>().Interactable());

  // Without an answer the first message stays under way, so the second tap and Enter both come too
  // early and must send nothing.
  chat.Ignore("writeMessage");
  game.Type("Message", "Hello");
  game.TapNow("Send").TapNow("Send").Frames(3);
  game.Player().PressKey(Engine::Key::Enter);
  EXPECT_EQ(Written(), 1);
}

TEST_F(Conversation, ClearsOnlyWhatWasSent) {
  Open("Ada");
  game.Type("Message", "Hello");
  game.TapNow("Send").Frames(30);
  EXPECT_EQ(TextIn("Message"), "");
  EXPECT_TRUE(CanRead("Hello"));

  chat.Ignore("writeMessage");
  game.Type("Message", "One");
  game.TapNow("Send").Frames(3).Tap("Message");
  game.Player().PressKey(Engine::Key::End);
  game.Player().TypeText(" more");
  // The answer comes when the field already holds "One more". Just the "One" that was sent is cut
  // from it, and " more" remains.
  chat.AnswerLate();
  game.Frames(30);
  EXPECT_EQ(TextIn("Message"), " more");
}

TEST_F(Conversation, GoesOnAfterEnterAndHasNothingNewFromThePlayerHimself) {
  chat.AddHistory(channel, "#8", Typed("Well?"), "2026-05-30T10:00:00Z");
  Open("Ada");
  game.Type("Message", "One");
  game.Player().PressKey(Engine::Key::Enter);
  game.Frames(30);
  // Typed without tapping the field again: it has to keep the focus after Enter.
  game.Player().TypeText("Two");
  EXPECT_EQ(TextIn("Message"), "Two");
  EXPECT_TRUE(CanRead("One"));
  EXPECT_FALSE(CanRead(Translation("Chat/Unread")));
}

// He has gone on to somebody else before his message arrives: what he writes there stays.
TEST_F(Conversation, ClearsNothingInAnother) {
  AddFriend(9, "Bob");
  Open("Ada");
  chat.Ignore("writeMessage");
  game.Type("Message", "Hello");
  game.TapNow("Send").Frames(3).Tap("LeaveConversation").Tap("Bob").Frames(30);
  game.Type("Message", "Hello Bob");
  chat.AnswerLate();
  game.Frames(10);
  EXPECT_EQ(TextIn("Message"), "Hello Bob");
}

TEST_F(Conversation, GoesOnWithANewConnection) {
  Open("Ada");
  chat.Say(channel, "#8", Typed("Before"));
  game.Frames(40);
  game.Type("Message", "Half written");
  chat.Drop();
  game.Frames(5);
  // The conversation stays on the screen through the loss and the new login, so it has to go on
  // with the new connection's messages and keep the unsent text.
  Connect();
  chat.Say(channel, "#8", Typed("After"));
  game.Frames(40);
  EXPECT_TRUE(CanRead("Before"));
  EXPECT_TRUE(CanRead("After"));
  EXPECT_FALSE(CanRead(Translation("Chat/Unread")));
  EXPECT_EQ(TextIn("Message"), "Half written");
  game.Tap("Send").Frames(40);
  EXPECT_EQ(chat.MessagesOf(channel).size(), 3u);
}

TEST_F(Conversation, GoesOnUnderADialog) {
  Open("Ada");
  chat.Ignore("writeMessage");
  game.Type("Message", "Hello");
  game.TapNow("Send").Frames(3);
  game.ExpectError("The connection has closed");
  // The message goes unconfirmed, so its text stays in the field. The new connection comes while
  // the error dialog is still open, and closing that must not throw the player out.
  chat.Drop();
  game.Frames(20);
  Connect();
  game.Frames(40);
  game.Tap("Ok").Frames(20);
  EXPECT_EQ(TextIn("Message"), "Hello");
}

TEST_F(Conversation, KeepsTheTextWhenTheConnectionIsGone) {
  Open("Ada");
  game.Type("Message", "Don't lose me");
  chat.Drop();
  game.Frames(5);
  game.ExpectError("Chat is not initialized.");
  game.TapNow("Send").Frames(10);
  EXPECT_TRUE(CanRead(Translation("Chat/ErrorPopup/SessionExpired")));
  game.Tap("Ok").Frames(20);
  EXPECT_FALSE(ChatOpener::IsOpen());

  // The chat was closed and its scene with it, so the text must have been kept outside the screen.
  OpenChat();
  game.Tap("Ada").Frames(20);
  EXPECT_EQ(TextIn("Message"), "Don't lose me");
}

TEST_F(Conversation, KeepsATextForWhomItWasMeant) {
  Refresh();
  Open("Ada");
  // One refusal: the first try fails and leaves the text with Ada's conversation, the second one
  // goes through and clears it.
  chat.RefuseNext("writeMessage", 400, "Not now");
  game.ExpectError("Not now");
  game.Type("Message", "Between us");
  game.Tap("Send").Frames(10).Tap("Ok").Tap("LeaveConversation").Tap("WIND - Four Winds").Frames(20);
  EXPECT_EQ(TextIn("Message"), "");
  game.Tap("LeaveConversation").Tap("Ada").Frames(20);
  EXPECT_EQ(TextIn("Message"), "Between us");
  game.Tap("Send").Frames(20).Tap("LeaveConversation").Tap("Ada").Frames(20);
  EXPECT_EQ(TextIn("Message"), "");
}

// Too short to scroll, it is read all the same; its introduction is no message.
TEST_F(Conversation, IsReadWhileItStandsThere) {
  Open("Ada");
  const auto conversation = TheChat().Conversations().Find(channel);
  ASSERT_TRUE(conversation);
  const auto& read = conversation->Cursor().LastReadMessageCursor();
  const DateTime before = read.Value();
  chat.Say(channel, "#8", Typed("News"), "2026-06-01T12:00:50Z");
  game.Frames(40);
  EXPECT_GT(read.Value(), before);
  EXPECT_EQ(conversation->UnreadMessageCount().Value(), 0);
  game.Tap("LeaveConversation").Frames(10);
  // Nobody is looking at the conversation now, so this one counts as unread.
  chat.Say(channel, "#8", Typed("More"), "2026-06-01T12:00:55Z");
  game.Frames(40);
  EXPECT_EQ(conversation->UnreadMessageCount().Value(), 1);
}

TEST_F(Conversation, AnswersTheMessageThatIsHeld) {
  chat.AddHistory(channel, "#8", Typed("Shall we?"), "2026-05-30T10:00:00Z");
  Open("Ada");
  game.Player().Hold("Shall we?", 0.7);
  game.Frames(3);
  EXPECT_TRUE(CanRead(Translation("Chat/Answering")));
  game.Player().Hold("Shall we?", 0.7);  // the one among the messages
  game.Frames(3);
  EXPECT_FALSE(CanRead(Translation("Chat/Answering")));
  // A drag that begins on the message scrolls and must not pass for a hold.
  game.Drag("Shall we?", {0, 200}).Frames(30);
  EXPECT_FALSE(CanRead(Translation("Chat/Answering")));
}

TEST_F(Conversation, OfTheBlockedEndsWithThatAndCantBeAnswered) {
  AddFriend(9, "Bob", 3);
  chat.AddHistory(chat.DirectChannel("#9"), "#7", Typed("Farewell"), "2026-05-30T10:00:00Z");
  Connect();
  OpenChat();
  game.Tap("BlockedTab").Tap("Bob").Frames(30);
  EXPECT_LT(HeightOf("You have blocked Bob."), HeightOf("Farewell"));
  EXPECT_FALSE(CanRead(Translation("Chat/Unread")));
  // There is no button to send with at all here, unlike on a wall for the banned, where it is
  // there but can't be pressed.
  EXPECT_FALSE(Engine::FindTarget("Send", {.wholeOnly = true}).object);
  game.Tap("LeaveConversation").Frames(10);
  EXPECT_TRUE(CanRead("ChatTitle"));
}

TEST_F(Conversation, SaysWhenByTheServersClock) {
  own.irlDateTime.date = "2026-06-01 12:00:00";
  Refresh();
  struct Case {
    const char* time;
    const char* shown;
  };
  // The clock stands at 12:00:00. 11:58:20 is 100 seconds ago and shown as 2 min, 11:59:40 is 20
  // seconds ago. Yesterday goes by the calendar day: 23:00 is just 13 hours back.
  const Case cases[] = {{"2026-05-30T10:05:00Z", "30/05/2026 at 10:05 AM"},
                        {"2026-05-31T23:00:00Z", "Yesterday at 11:00 PM"},
                        {"2026-06-01T09:00:00Z", "Today at 09:00 AM"},
                        {"2026-06-01T11:58:20Z", "2 min ago"},
                        {"2026-06-01T11:59:40Z", "Just now"}};
  // The exclamation mark makes each message differ from the label that is looked for, so the
  // message can't stand in for it.
  for (const auto& [time, shown] : cases) chat.AddHistory(channel, "#8", Typed(shown + std::string("!")), time);
  Open("Ada");
  for (const auto& [time, shown] : cases) EXPECT_TRUE(CanRead(shown)) << time;
}

TEST_F(Conversation, StaysWhereThePlayerReadsButFollowsHisOwnMessage) {
  AddOldMessages(50);
  Open("Ada");
  EXPECT_TRUE(CanRead("Old 59"));
  for (int i = 0; i < 3; ++i) game.Drag("Messages", {0, -600});
  game.Frames(40);
  // Without this the rest would prove nothing: the list must really have left its end before the
  // new message comes.
  ASSERT_FALSE(CanRead("Old 59"));
  const float before = Place();
  chat.Say(channel, "#8", Typed("New"));
  game.Frames(40);
  EXPECT_FALSE(CanRead("New"));
  EXPECT_NEAR(Place(), before, 0.05f);
  game.Type("Message", "Mine");
  game.Tap("Send").Frames(60);
  EXPECT_TRUE(CanRead("Mine"));
}

// They lie below the edge when they arrive, more than half a page of them.
TEST_F(Conversation, FollowsALongMessageAndSeveralAtOnce) {
  AddOldMessages(20);
  Open("Ada");
  std::string words;
  while (words.size() < 380) words += "a word ";
  // Alone, three at once, and each while the list still scrolls to the one before.
  for (const auto& [count, framesBetween] : {std::pair{1, 0}, {3, 0}, {4, 10}}) {
    for (int i = 0; i < count; ++i) {
      chat.Say(channel, "#8", Typed(words));
      game.Frames(framesBetween);
    }
    game.Frames(60);
    EXPECT_NEAR(Place(), 0, 0.01f) << count;
  }
  for (const char* text : {"One", "Two", "Three"}) chat.Say(channel, "#8", Typed(text));
  game.Frames(60);
  EXPECT_NEAR(Place(), 0, 0.01f);
  EXPECT_TRUE(CanRead("Three"));
}

// The next page of them holds what he wrote himself long ago.
TEST_F(Conversation, StaysWhereThePlayerReadsWhenOlderMessagesCome) {
  // The first 50 are the player's own, from 10:10 to 10:59; the other 100 are Ada's, from 11:10 to
  // 12:59. The list starts with the latest 100, so the older page is all his, and must not be
  // followed like a message he has just sent.
  for (int i = 0; i < 150; ++i)
    chat.AddHistory(channel, i < 50 ? "#7" : "#8", Typed("Old"),
                    Format("2026-05-30T{0}:{1}:00Z", 10 + i / 50, 10 + i % 50));
  Open("Ada");
  const auto& shown = TheChat().Conversations().Find(channel)->History();
  ASSERT_EQ(shown.Count(), 100u);
  while (shown.Count() == 100) game.Drag("Messages", {0, -600}).Frames(10);
  game.Frames(60);
  EXPECT_GT(Place(), 0.5f);
}

// The scene goes with the conversation open: it isn't open any more, and what was read stays read.
TEST_F(Conversation, ClosesWithTheChat) {
  Open("Ada");
  chat.Say(channel, "#8", Typed("News"), "2026-06-01T12:00:50Z");
  game.Frames(40);
  ChatOpener::Close() | Subscribe();
  game.Frames(10);
  EXPECT_FALSE(Engine::TheAsset<ConversationDataReactiveVariable>()->Value());
  // With this and a new login, the count has to come from what was kept, not from the conversation
  // that was open.
  TheChat().ClearNakama() | Subscribe();
  game.Frames(5);
  Connect();
  EXPECT_EQ(TheChat().Conversations().Find(channel)->UnreadMessageCount().Value(), 0);
}

TEST_F(Conversation, RisesAboveTheKeyboard) {
  AddOldMessages(20);
  Open("Ada");
  const float before = HeightOf("Send");
  // Half the screen is covered. The input has to rise above it, and the newest message has to stay
  // above the input.
  game.Device().screen.keyboardHeight = game.Device().screen.size.y / 2;
  game.Frames(20);
  EXPECT_GT(HeightOf("Send"), before + 400);
  EXPECT_TRUE(CanRead("Old 59"));
  EXPECT_GT(HeightOf("Old 59"), HeightOf("Send"));
}

struct Wall : Conversation {
  void OpenWall() {
    Refresh();
    Connect();
    OpenChat();
    game.Tap("WIND - Four Winds").Frames(30);
  }
  std::string wall = ScriptedChatServer::Wall(12);
};

TEST_F(Wall, FiltersItsMessages) {
  chat.AddHistory(wall, "#8", Typed("Plain"), "2026-05-30T10:00:00Z");
  chat.AddHistory(wall, "#8", R"({"message":"Heavy","important":"True"})", "2026-05-30T10:00:01Z");
  OpenWall();
  EXPECT_TRUE(CanRead("Plain"));
  game.Tap("Filter").Tap("Important only").Frames(40);
  EXPECT_FALSE(CanRead("Plain"));
  EXPECT_TRUE(CanRead("Heavy"));
  // The filter outlives the chat's scene: opened again, the wall still shows important messages
  // alone.
  ChatOpener::Close() | Subscribe();
  game.Frames(10);
  OpenChat();
  game.Tap("WIND - Four Winds").Frames(30);
  EXPECT_TRUE(CanRead("Important only"));
  EXPECT_FALSE(CanRead("Plain"));
  // Neither message speaks to the player, so the list is empty and has to say so.
  game.Tap("Filter").Tap("About me").Frames(40);
  EXPECT_FALSE(CanRead("Heavy"));
  EXPECT_TRUE(CanRead(Translation("Lists/NoResult")));
}

TEST_F(Wall, IsClosedToTheBanned) {
  // The list is no longer empty and #7 isn't on it, so the player may not write.
  chat.persistentUsers = {"#8"};
  chat.AddHistory(wall, "#8", Typed("Shall we?"), "2026-05-30T10:00:00Z");
  OpenWall();
  EXPECT_TRUE(CanRead(Translation("Alliances/Chat/InputField/YouHaveBeenBanned")));
  game.Player().Hold("Shall we?", 0.7);
  game.Frames(3);
  EXPECT_FALSE(CanRead(Translation("Chat/Answering")));
  EXPECT_FALSE(Engine::FindTarget("Send").object->RequireUpward<Engine::Button>().Interactable());
  game.Tap("LeaveConversation").Tap("Ada").Frames(30);  // where he may write
  // The ban belongs to the wall; the input has to work again in the next conversation.
  game.Type("Message", "Hello");
  game.Tap("Send").Frames(20);
  EXPECT_EQ(Written(), 1);
}

TEST_F(Wall, ClosesWhenThePlayerHasLeftTheAlliance) {
  OpenWall();
  TheChat().LeaveAllianceRoom() | Subscribe();
  game.Frames(20);
  EXPECT_TRUE(CanRead("ChatTitle"));
  EXPECT_FALSE(CanRead("WIND - Four Winds"));
}

TEST_F(Wall, ShowsANameForATypedNumber) {
  AddProfile(9, "Zoe Lee", true);
  profiles.profiles.back().allianceRoleName = "Officer";
  OpenWall();
  game.Type("Message", "Ask @9 now");
  // The name is for the eye only: the field's text keeps the number.
  EXPECT_TRUE(CanRead("Ask @Zoe Lee now"));
  EXPECT_EQ(TextIn("Message"), "Ask @9 now");
}

}  // namespace
