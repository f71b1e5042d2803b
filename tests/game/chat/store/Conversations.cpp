/*
 * Checks how chat messages are turned into JSON and back, and how an alliance's wall pages through
 * stored messages, takes live ones, filters them and counts what is unread. Store fills the
 * database, Load opens a conversation on it at a chosen read cursor, and the tests then drive that
 * conversation, waiting for its answers with Run. Store has to come before Load, which looks up
 * the stored end and loads the first pages at once. Times carry the meaning: the clock stands at
 * twelve, and what is dated up to the cursor, ten o'clock by default, counts as read.
 */
#include "game/chat/store/Conversations.h"

#include "engine/reflect/Json.h"
#include "game/foundation/text/Clocks.h"
#include "tests/game/chat/ChatTest.h"

using namespace Murmurat;
using testing::ElementsAre;
using Selector = DatabaseData::Messages::Selector;

namespace {

// Everything except the content is fixed and well formed, so a failure points at the way the
// content was read.
Ptr<Message> Sent(const std::string& content) {
  Realtime::ChannelMessage message;
  message.messageId = "m1";
  message.createTime = "2026-05-01T10:00:00Z";
  message.username = "#7";
  message.content = content;
  return Message::FromNakama(message);
}

// The wall of alliance 3, which the player has read up to ten o'clock.
struct Conversations : ChatTest {
  static constexpr const char* Channel = "2...3";

  Conversations() {
    // The clock stands at exactly the time that CatchUpToNow gives its newest message, so the
    // limit itself is tested.
    Single<ServerTime>().SetTime("2026-06-01T12:00:00Z");
    Run(database.SetCurrentUser("Pro_42"));
  }

  // Adds to what is stored already, since every message has a new id: 150 and then 250 leave 400.
  // The messages of one call share one time, so paging has to cope with equal times.
  void Store(int count, const std::string& time, const std::string& text = "text", bool isImportant = false) {
    std::vector<Ptr<Message>> messages;
    for (int i = 0; i < count; ++i) messages.push_back(New(time, text, isImportant));
    Run(DatabaseData::Messages::Replace(database.Current(), messages));
  }
  Ptr<Message> New(const std::string& time, const std::string& text, bool isImportant = false,
                   const std::string& from = "#7") {
    const auto message = Make<Message>();
    // The first is m1001. Up to m9999 the ids have the same length and sort as text in the order
    // in which they were made.
    message->id = Format("m{0}", 1000 + ++_lastId);
    message->createTime = time;
    message->channelId = Channel;
    // The sender id is the same for all, so the user name alone tells the player's own messages,
    // from #42, from those of others.
    message->senderId = "user";
    // With an empty name the field stays unset, which AreFiltered uses for a system message.
    if (!from.empty()) message->senderUsername = from;
    message->rawInput = text;
    message->important = isImportant;
    return message;
  }
  // The conversation gets a cursor built from `lastRead`, not the row created in the database, so
  // a test decides where the player stopped. It asks for the player through the fixture, which
  // must outlive it.
  Ptr<AllianceConversation> Load(std::optional<std::string> lastRead = "2026-06-01T10:00:00Z") {
    const auto end = Run(DatabaseData::Messages::GetStoredEnd(database.Current(), Channel));
    Run(DatabaseData::ReadCursors::CreateReadingCursorIfNecessary(database.Current(), Channel));
    const auto conversation = Make<AllianceConversation>([this] { return me; }, database.Current(),
                                                         DatabaseData::ReadCursor{Channel, lastRead}, *end);
    Run(conversation->LoadMessagesFromCursor());
    return conversation;
  }

  DatabaseController database;
  CVUser me = Profile("#42");

 private:
  int _lastId = 0;
};

}  // namespace

TEST(ChatMessages, AreWrittenAsTheServerWantsThem) {
  using namespace DatabaseData::Messages;
  // Importance travels as the text True or False and not as a JSON boolean.
  EXPECT_EQ(ToMessageContent("Hi \"you\"", false), R"({"message":"Hi \"you\"","important":"False"})");
  EXPECT_EQ(ToMessageContentWithKey("invite", std::nullopt, true, "{}"),
            R"({"message":"","key":"invite","parameters":null,"important":"True","repliedMessage":"{}"})");
}

TEST(ChatMessages, AreReadWhateverSomebodyHasSent) {
  using DatabaseData::CharacterMessages::ExtractParameters;
  // Parameters come back as compact JSON text, without the spaces, and a lower-case true counts
  // like the True that is written.
  const auto keyed = Sent(R"({"message":"","key":"k","parameters": { "a" : "b" },"important":"true"})");
  EXPECT_EQ(keyed->parameters, R"({"a":"b"})");
  EXPECT_TRUE(keyed->important);
  EXPECT_EQ(ExtractParameters(keyed->parameters).At("a"), "b");
  EXPECT_EQ(Sent(R"({"parameters":null})")->parameters, "null");
  // Only a JSON object gives parameters. Null, a list, a plain text or a cut-off object give an
  // empty map and no exception.
  for (const char* none : {"null", "", "[1]", "\"text\"", "{"}) EXPECT_TRUE(ExtractParameters(none).Empty()) << none;

  // The answered message is JSON inside a string of the answer's own JSON, so its key and
  // importance must survive being escaped twice.
  const auto answer = Sent(DatabaseData::Messages::ToMessageContent("Yes", false, keyed->ToReplyString()));
  EXPECT_EQ(answer->RepliedMessage()->Key(), "k");
  EXPECT_TRUE(answer->RepliedMessage()->Important());
  EXPECT_FALSE(Sent(R"({"message":"x","repliedMessage":"{broken"})")->RepliedMessage());
  // Valid JSON that isn't an object, such as 7, is treated like broken text: there is still a
  // message, with empty input.
  for (const char* broken : {"", "text", "[]", "7"}) EXPECT_EQ(Sent(broken)->rawInput, "") << broken;

  Realtime::Notification notification;
  notification.content = "broken";
  EXPECT_EQ(DatabaseData::CharacterMessage::FromNakama(notification)->characterId, -1);
}

TEST_F(Conversations, OpenWhereThePlayerHasReadLast) {
  Store(150, "2026-06-01T10:00:00Z", "read");
  Store(250, "2026-06-01T11:00:00Z", "new");
  const auto wall = Load();
  // A page has 100 messages. Opening loads one on either side of the cursor: 100 of the 150 read
  // and 100 of the 250 new.
  EXPECT_EQ(Shown(wall).size(), 200u);
  EXPECT_EQ(wall->UnreadMessageCount().Value(), 250);
  EXPECT_FALSE(wall->Cursor().HasReachedLive().Value());

  wall->AddLiveMessage(New("2026-06-01T12:00:01Z", "live"));
  EXPECT_EQ(wall->UnreadMessageCount().Value(), 251);
  EXPECT_EQ(Shown(wall).size(), 200u);  // not before the history has reached it

  // The first call brings 100 more and leaves 50. The second brings those 50 and the live one that
  // was held back, and reports that no more follow: 100 read + 250 + 1 = 351.
  EXPECT_EQ(Run(wall->LoadLaterMessages()), true);
  EXPECT_EQ(Run(wall->LoadLaterMessages()), false);
  EXPECT_EQ(Shown(wall).size(), 351u);
  // The last 50 read messages make 401. A page that isn't full already answers false.
  EXPECT_EQ(Run(wall->LoadOlderMessages()), false);
  EXPECT_EQ(Shown(wall).size(), 401u);
  EXPECT_EQ(Run(wall->LoadOlderMessages()), false);
}

TEST_F(Conversations, CatchUpToNow) {
  Store(250, "2026-06-01T11:00:00Z", "new");
  Store(1, "2026-06-01T12:00:00Z", "of this second");
  const auto wall = Load();
  int times = 0;
  wall->OnCaughtUpToNow() | Subscribe([&] { ++times; });
  std::size_t told = 0;
  Lifetime lifetime;
  wall->Messages() | Subscribe(lifetime, [&] { ++told; });
  // Reset after subscribing, so that just the messages reported while catching up are counted.
  told = 0;
  Run(wall->CatchUpToNow());
  EXPECT_EQ(told, 100u);  // none of those that have gone
  EXPECT_EQ(times, 1);
  EXPECT_EQ(Shown(wall).size(), 100u);
  EXPECT_EQ(Shown(wall).back(), "of this second");
  EXPECT_EQ(wall->UnreadMessageCount().Value(), 0);
  // Already at the end, so it must not announce the arrival a second time.
  Run(wall->CatchUpToNow());
  EXPECT_EQ(times, 1);

  wall->AddLiveMessage(New("2026-06-01T12:30:00Z", "later"));
  EXPECT_EQ(wall->UnreadMessageCount().Value(), 1);
}

// A page that was asked for before the list was emptied must not come back into it.
TEST_F(Conversations, ForgetPagesThatComeTooLate) {
  Store(150, "2026-06-01T09:00:00Z", "old");
  Store(150, "2026-06-01T11:00:00Z", "new");
  const auto wall = Load();
  // Started but not awaited, so the page is still on its way when the list is emptied. The frames
  // afterwards give it time to arrive.
  wall->LoadOlderMessages() | Subscribe();
  Run(wall->ForceCatchUpToNow());
  game.Frames(5);
  for (const std::string& text : Shown(wall)) ASSERT_EQ(text, "new");
}

// So must a count of what was unread then.
TEST_F(Conversations, ForgetCountsThatComeTooLate) {
  Store(5, "2026-06-01T11:00:00Z", "new");
  const auto wall = Load();
  wall->UpdateUnreadCounts() | Subscribe();
  Run(wall->ForceCatchUpToNow());
  game.Frames(5);
  EXPECT_EQ(wall->UnreadMessageCount().Value(), 0);
}

TEST_F(Conversations, AreFiltered) {
  Run(DatabaseData::CVUsers::Replace(database.Current(), {me}));
  Store(1, "2026-06-01T11:00:00Z", "plain");
  Store(1, "2026-06-01T11:00:01Z", "important", true);
  Store(1, "2026-06-01T11:00:02Z", "for @42");
  Store(1, "2026-06-01T11:00:03Z", "for @pilot");
  const auto wall = Load();
  wall->AddLiveMessage(New("2026-06-01T12:00:01Z", "live important", true));
  wall->AddLiveMessage(New("2026-06-01T12:00:02Z", "", false, ""));
  wall->AddLiveMessage(New("2026-06-01T12:00:03Z", "live @PILOT"));
  // A longer number or word that merely begins like the player's is no mention.
  wall->AddLiveMessage(New("2026-06-01T12:00:04Z", "for @421 and the @pilots"));
  const auto shownWith = [&](Selector selector) {
    wall->SetMessageSelector(selector);
    game.Frames(10);
    return Shown(wall);
  };
  EXPECT_THAT(shownWith(Selector::Important), ElementsAre("important", "live important"));
  EXPECT_THAT(shownWith(Selector::Mentions), ElementsAre("for @42", "for @pilot", "live @PILOT"));
  // Eight messages less the one without a sender name.
  EXPECT_EQ(shownWith(Selector::ExcludingSystemMessages).size(), 7u);
  EXPECT_EQ(shownWith(Selector::All).size(), 8u);
  // Choosing the selector that is already set reports that nothing changed.
  EXPECT_FALSE(wall->SetMessageSelector(Selector::All));
}

TEST_F(Conversations, CountWhatIsUnread) {
  Store(2, "2026-06-01T11:00:00Z", "new", true);
  const auto wall = Load();
  wall->InitUnreadPlayerMentions({*DateTime::Parse("2026-06-01T11:00:00Z"), *DateTime::Parse("2026-06-01T09:00:00Z")});
  EXPECT_EQ(wall->UnreadPlayerMentionCount().Value(), 1);  // the other one was read before

  wall->AddLiveMessage(New("2026-06-01T12:00:01Z", "mine", true, "#42"));
  const auto live = New("2026-06-01T12:00:02Z", "live", true);
  wall->AddLiveMessage(live);
  // The same message twice counts once, and the player's own not at all: 2 stored + 1 live = 3.
  wall->AddLiveMessage(live);
  EXPECT_EQ(wall->UnreadMessageCount().Value(), 3);
  EXPECT_EQ(wall->UnreadImportantMessageCount().Value(), 3);

  wall->Cursor().UpdateLastReadCursor(live->CreateTime());
  wall->Cursor().UpdateLastReadCursor(DateTime::Parse("2026-06-01T09:00:00Z"));  // it only goes forward
  Run(wall->SaveReadCursor());
  EXPECT_EQ(wall->UnreadMessageCount().Value(), 0);
  EXPECT_EQ(wall->UnreadPlayerMentionCount().Value(), 0);
  const auto saved = Run(DatabaseData::ReadCursors::GetByChannelId(database.Current(), Channel));
  EXPECT_EQ(saved->LastReadDate, "2026-06-01T12:00:02Z");
}

TEST_F(Conversations, HaveNothingUnreadFromThePlayerHimself) {
  const auto mine = New("2026-06-01T12:00:01Z", "mine", false, "#42");
  Load()->AddLiveMessage(mine);
  game.Frames(5);
  Run(DatabaseData::Messages::Replace(database.Current(), {mine}));
  const auto saved = Run(DatabaseData::ReadCursors::GetByChannelId(database.Current(), Channel));
  // Starts from the date that the database holds after the player's own message, not from the
  // default of Load.
  EXPECT_EQ(Load(saved->LastReadDate)->UnreadMessageCount().Value(), 0);
}

TEST_F(Conversations, BeginWithTheFirstMessageWhenNothingWasRead) {
  Store(3, "2026-06-01T09:00:00Z");
  EXPECT_EQ(Shown(Load(std::nullopt)).size(), 3u);
  // A date that can't be parsed is treated like none. With the default cursor these three, from
  // nine o'clock, would count as read.
  EXPECT_EQ(Shown(Load("not a date")).size(), 3u);
}
