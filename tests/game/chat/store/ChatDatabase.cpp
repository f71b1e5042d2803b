/*
 * Exercises the chat's SQLite store: the messages, users, friends, rooms and cursors in it, and
 * the controller that opens one file per player. The fixture puts the files into the test's own
 * folder and opens Pro_42. Run then subscribes to a statement and lets frames and short sleeps
 * pass until it completes. A failing statement yields no value, and the errors themselves are
 * gathered per database by DatabaseErrorController.
 */
#include "game/chat/store/ChatDatabase.h"

#include "game/foundation/storage/PathHolder.h"
#include "game/foundation/text/Clocks.h"
#include "game/world/records/Realtime.h"
#include "tests/support/GameTest.h"

using namespace Murmurat;
using namespace Murmurat::DatabaseData;

struct ChatDatabaseTest : testing::Test {
  ChatDatabaseTest() {
    // The folder must be set before a file is opened, since the path is made from it.
    Single<PathHolder>().SetLocalDir(game.Folder());
    Open("Pro_42");
  }
  void Open(const std::optional<std::string>& identifier) {
    bool isOpen = false;
    controller.SetCurrentUser(identifier) | Subscribe([&] { isOpen = true; });
    Until([&] { return isOpen; });
  }
  // Frames deliver results to this thread, and the sleep gives other threads real time to produce
  // them. It gives up after 500 rounds. The assertion leaves just this function, so a caller goes
  // on after a failure.
  void Until(const std::function<bool()>& condition) {
    for (int i = 0; i < 500 && !condition(); ++i) {
      game.Frames(1);
      if (!condition()) std::this_thread::sleep_for(std::chrono::milliseconds(1));
    }
    ASSERT_TRUE(condition());
  }
  // The value of a statement, or none when it only completes.
  template <class T>
  std::optional<T> Run(const Observable<T>& statement) {
    std::optional<T> value;
    bool isOver = false;
    // If several values come, the last one counts. An error doesn't set isOver, so Run relies on
    // failed statements completing without a value; one that passed its error on would make Until
    // fail.
    statement | Subscribe([&](const T& one) { value = one; }, [](const std::exception_ptr&) {}, [&] { isOver = true; });
    Until([&] { return isOver; });
    return value;
  }
  const Ptr<SQLHerald::Database>& Database() const { return controller.Current(); }

  // Goes through FromNakama, so the tests store what a server's message would become. Sender #7
  // gets the id user7, while an empty sender leaves both id and name empty. The text is escaped as
  // JSON because it may hold quotes, and important travels as the word True or False.
  static Ptr<Message> Said(const std::string& id, const std::string& text, const std::string& sender = "#7",
                           const std::string& time = "2026-06-01T12:00:00Z", bool important = false) {
    Realtime::ChannelMessage message;
    message.messageId = id;
    message.createTime = time;
    message.channelId = "2...951";
    message.senderId = sender.empty() ? "" : "user" + sender.substr(1);
    message.username = sender;
    message.content =
        Format(R"({{"message":{0},"important":"{1}"}})", Engine::ToJson(text), important ? "True" : "False");
    return Message::FromNakama(message);
  }

  GameTest game;
  DatabaseController controller;
};

TEST_F(ChatDatabaseTest, KeepsTextsAsTheyWereTyped) {
  // Read as a number, 007 would lose its zeros; the quotes and the SQL would break a statement
  // that had them pasted in; the empty text must not turn into a missing one.
  const std::vector<std::string> texts{"007", "it's `fine`", "\"; DROP TABLE messages; --", "é ✈", ""};
  std::vector<Ptr<Message>> messages;
  for (std::size_t i = 0; i < texts.size(); ++i) messages.push_back(Said(Format("m{0}", i), texts[i]));
  Run(Messages::Replace(Database(), messages));
  // The ids m0 to m4 sort in the order of the texts. With more than ten texts this would fail, as
  // m10 sorts before m2.
  const auto stored = Run(DatabaseUtils::ToReadObservableForChat<Message>(
      SQLHerald::Database::SelectEntity<Message>().From("messages").OrderBy("\"MessageId\""), Database()));
  ASSERT_EQ(stored->size(), texts.size());
  for (std::size_t i = 0; i < texts.size(); ++i) EXPECT_EQ((*stored)[i].RawInput(), texts[i]);
}

TEST_F(ChatDatabaseTest, CountsWhatIsUnread) {
  Run(Messages::Replace(Database(), {Said("a", "1"), Said("b", "2", "#7", "2026-06-01T12:00:05Z", true),
                                     Said("c", "3", "", "2026-06-01T12:00:09Z")}));
  const auto count = [&](std::optional<std::string> cursor) {
    return *Run(Messages::UnreadCounts(Database(), "2...951", cursor));
  };
  // Without a cursor, or with a blank one, all three messages are unread and b is the important
  // one. A cursor at 12:00:00 leaves out a, which has exactly that time, so b and c remain. At
  // 12:00:09 nothing is later. The message without a sender counts like the others.
  EXPECT_EQ(count(std::nullopt), (UnreadCount{3, 1}));
  EXPECT_EQ(count(" "), (UnreadCount{3, 1}));
  EXPECT_EQ(count("2026-06-01T12:00:00Z"), (UnreadCount{2, 1}));
  EXPECT_EQ(count("2026-06-01T12:00:09Z"), (UnreadCount{0, 0}));
  // The outer optional says that the statement gave a value, the inner one that the channel has a
  // date. A channel without messages gives a value with no date in it.
  EXPECT_EQ(SQLHerald::ToSqlString(**Run(Messages::GetLastDate(Database(), "2...951"))), "2026-06-01T12:00:09Z");
  EXPECT_FALSE(*Run(Messages::GetLastDate(Database(), "2...1")));
}

TEST_F(ChatDatabaseTest, SelectsTheMentionsOfAPlayerAndOfHisRole) {
  CVUser me = CVUser::Incomplete("#42");
  // The role is full of characters that are wildcards in SQL patterns. They must match only
  // themselves, or @100xx[Pilot] would be found too. Case doesn't matter, so [pilot] is found, and
  // a name must end where it ends, so @421 is no mention of #42.
  me.AllianceRoleName = "100%_[Pilot]";
  Run(CVUsers::Replace(Database(), {me}));
  const std::vector<std::pair<std::string, bool>> texts{
      {"Hello @42!", true},          {"@421", false},          {"@42", true},
      {"@100%_[pilot], come", true}, {"@100xx[Pilot]", false}, {"42", false}};
  std::vector<Ptr<Message>> messages;
  for (const auto& [text, isFound] : texts) messages.push_back(Said(text, text));
  Run(Messages::Replace(Database(), messages));
  // This condition holds for every row, so what is found depends on the selector alone.
  SQLHerald::Select select = SQLHerald::Database::Select("RawInput").From("messages").Where("1 = 1");
  Messages::AlterWithSelector(select, Messages::Selector::Mentions, "#42");
  const auto found = *Run(DatabaseUtils::ToReadObservableForChat<std::string>(select, Database()));
  for (const auto& [text, isFound] : texts) {
    EXPECT_EQ(std::ranges::count(found, text), isFound ? 1 : 0) << text;
  }
}

TEST_F(ChatDatabaseTest, FriendsAreListedWithTheirProfilesAndParted) {
  Run(NakamaUsers::Replace(Database(), {{"u1", "#1"}, {"u2", "#2"}, {"u3", "#3"}, {"u4", "#4"}}));
  EXPECT_EQ(Run(NakamaUsers::GetIncompleteCVUsernames(Database()))->size(), 4U);
  std::vector<CVUser> users;
  for (int i = 1; i <= 4; ++i) {
    users.push_back(CVUser::Incomplete(Format("#{0}", i)));
    users.back().AirlineId = i;
  }
  Run(CVUsers::Replace(Database(), users));
  // With all profiles stored there is no value at all, not an empty list, so a caller must not
  // wait for one.
  EXPECT_FALSE(Run(NakamaUsers::GetIncompleteCVUsernames(Database())));
  // States 1 and 2 both count as pending, 0 as accepted and 3 as blocked. u9 has no stored user,
  // so it is missing even from All.
  Run(Friends::ReplaceAll(Database(), {{"u1", 0, ""}, {"u2", 1, ""}, {"u3", 2, ""}, {"u4", 3, ""}, {"u9", 0, ""}}));
  const auto count = [&](Friends::State state) { return Run(FriendsView::WithState(Database(), state))->size(); };
  EXPECT_EQ(count(Friends::State::All), 4U);
  EXPECT_EQ(count(Friends::State::Accepted), 1U);
  EXPECT_EQ(count(Friends::State::Pending), 2U);
  EXPECT_EQ(count(Friends::State::Blocked), 1U);
  // Taken as part of the statement, this name would delete every friend. As a plain value it
  // matches nobody, and both pending ones stay.
  Run(Friends::Delete(Database(), "#3' OR '1'='1"));
  EXPECT_EQ(count(Friends::State::Pending), 2U);
  Run(Friends::Delete(Database(), "#3"));
  EXPECT_EQ(count(Friends::State::Pending), 1U);
  // An empty list is a valid new state and clears the old friends.
  Run(Friends::ReplaceAll(Database(), {}));
  EXPECT_EQ(count(Friends::State::All), 0U);
}

TEST_F(ChatDatabaseTest, APageIsStoredWithItsCursorAndAnEmptyCursorLeavesTheOldOne) {
  Run(Messages::StorePage(Database(), {Said("a", "1")}, "2...951", "cursor-1"));
  Run(Messages::StorePage(Database(), {Said("b", "2")}, "2...951", ""));
  EXPECT_EQ(Run(DownloadCursors::GetByChannelId(Database(), "2...951"))->NakamaCursor, "cursor-1");
  EXPECT_EQ(Run(Messages::UnreadCounts(Database(), "2...951", {}))->all, 2);

  game.ExpectError("no room");
  const auto broken = Said("c", "3");
  // The trigger makes the cursor's insert fail while the message itself could be stored. The count
  // stays at 2 afterwards, so page and cursor are written together or not at all. A page kept
  // without its cursor would no longer match the place where loading goes on.
  Run(DatabaseUtils::ToWriteObservableForChat(
      SQLHerald::Query{"CREATE TRIGGER \"refuse\" BEFORE INSERT ON \"download_cursor\" BEGIN "
                       "SELECT RAISE(ABORT, 'no room'); END;",
                       {}},
      Database()));
  EXPECT_FALSE(Run(Messages::StorePage(Database(), {broken}, "2...951", "cursor-2")));
  EXPECT_EQ(Run(Messages::UnreadCounts(Database(), "2...951", {}))->all, 2);
}

TEST_F(ChatDatabaseTest, AReadCursorIsMadeOnce) {
  // A channel that has no cursor yet still gives a value, but one without a date.
  EXPECT_FALSE(Run(ReadCursors::GetByChannelId(Database(), "c"))->LastReadDate);
  Run(ReadCursors::CreateReadingCursorIfNecessary(Database(), "c"));
  EXPECT_TRUE(Run(ReadCursors::GetByChannelId(Database(), "c"))->LastReadDate);
  Run(ReadCursors::UpdateCursorAfterRead(Database(), "c", *DateTime::Parse("2020-01-01T00:00:00Z")));
  // The second call must leave the stored date alone, or messages that are still unread would
  // count as read.
  Run(ReadCursors::CreateReadingCursorIfNecessary(Database(), "c"));
  EXPECT_EQ(Run(ReadCursors::GetByChannelId(Database(), "c"))->LastReadDate, "2020-01-01T00:00:00Z");
}

// The game server's dates name no zone. In Tokyo the whole morning would be unread.
TEST_F(ChatDatabaseTest, AReadCursorIsInTheServersZone) {
  const char* zone = getenv("TZ");
  // The text is copied because setenv may invalidate what getenv returned. Later the old pointer
  // is just compared with null.
  const std::string before = zone ? zone : "";
  // In this notation the sign is reversed: JST-9 is nine hours ahead of UTC. If the server's 12:00
  // were taken as local time, the cursor would say 03:00.
  setenv("TZ", "JST-9", 1);
  tzset();
  Single<ServerTime>().SetTime("2026-06-01 12:00:00");
  Run(ReadCursors::CreateReadingCursorIfNecessary(Database(), "c"));
  // The zone belongs to the whole process, so it is put back before the check, for the tests that
  // follow.
  zone ? setenv("TZ", before.c_str(), 1) : unsetenv("TZ");
  tzset();
  // The first 16 characters end at the minutes, so seconds that pass during the test don't matter.
  EXPECT_EQ(Run(ReadCursors::GetByChannelId(Database(), "c"))->LastReadDate->substr(0, 16), "2026-06-01T12:00");
}

TEST_F(ChatDatabaseTest, ARowThatCantBeReadIsPassedOver) {
  Run(CVCharacters::Replace(Database(), {{1, "Ilsabet", "a.png"}, {2, "Santa", "b.png"}}));
  // SQLite accepts text in a column meant for numbers, so the first row can be stored but not read
  // as a Friend. It must not cost the second row.
  Run(DatabaseUtils::ToWriteObservableForChat(
      SQLHerald::Query{"INSERT INTO \"friend\" VALUES ('u1', 'no number', ''), ('u2', 3, '');", {}}, Database()));
  const auto friends = *Run(DatabaseUtils::ToReadObservableForChat<Friend>(
      SQLHerald::Database::SelectEntity<Friend>().From("friend"), Database()));
  ASSERT_EQ(friends.size(), 1U);
  EXPECT_EQ(friends[0].NakamaId, "u2");
  EXPECT_EQ(Run(CVCharacters::GetAll(Database()))->size(), 2U);
}

TEST_F(ChatDatabaseTest, EachAirlineHasItsFile) {
  Run(Rooms::Replace(Database(), Room::AllianceId, "951", "Aurora||AUR"));
  // A copy of the pointer, not a reference: Database() refers to the controller's current one,
  // which the next Open replaces.
  const Ptr<SQLHerald::Database> first = Database();
  Open("Magnate_7");
  EXPECT_FALSE(*Run(Rooms::Get(Database(), Room::AllianceId)));
  // What comes too late for the first is no error of it.
  EXPECT_FALSE(Run(Rooms::Get(first, Room::AllianceId)));
  EXPECT_FALSE(Single<DatabaseErrorController>().HasErrors(first));

  Open("Pro_42");
  // The room is still there after the switch to another file and back, so it was read from disk.
  EXPECT_EQ((*Run(Rooms::Get(Database(), Room::AllianceId)))->ChannelId(), "2...951");
  Open(std::nullopt);
  EXPECT_FALSE(controller.IsDatabaseConnected().Value());
}

TEST_F(ChatDatabaseTest, AFailedFileIsToldOnceAndCanBeDeleted) {
  game.ExpectError("An Exception occured");
  int told = 0;
  // Declared after the counter and so destroyed before it, which ends the subscription while the
  // counter still exists.
  Lifetime lifetime;
  controller.OnError() | Subscribe(lifetime, [&] { ++told; });
  // The same database fails twice, but its listeners hear of it once.
  for (int i = 0; i < 2; ++i) {
    EXPECT_FALSE(Run(DatabaseUtils::ToReadObservableForChat<int>(SQLHerald::Query{"SELECT nothing;", {}}, Database())));
  }
  EXPECT_EQ(told, 1);
  EXPECT_TRUE(Single<DatabaseErrorController>().HasErrors(Database()));
  // The path is copied first, because after the deletion there is no current database to ask.
  const Engine::Path file = Database()->Path();
  Run(controller.DeleteDatabase());
  EXPECT_FALSE(std::filesystem::exists(file));
  EXPECT_FALSE(controller.IsDatabaseConnected().Value());
}

TEST_F(ChatDatabaseTest, AFileThatCannotBeOpenedIsAnError) {
  // A directory stands where the file should be. As it isn't empty, a plain remove can't clear it
  // away either, so opening has to fail.
  std::filesystem::create_directories(DatabaseController::DatabasePath("Pro_9") / "in the way");
  bool isOpen = false, hasFailed = false;
  controller.SetCurrentUser("Pro_9") | Subscribe([&] { isOpen = true; }, [&] { hasFailed = true; });
  Until([&] { return hasFailed; });
  EXPECT_FALSE(isOpen);
  EXPECT_FALSE(controller.IsDatabaseConnected().Value());
  // One failed opening must not keep the controller from opening the next file.
  Open("Pro_42");
  EXPECT_TRUE(Database());
}

TEST_F(ChatDatabaseTest, ADamagedFileIsMadeAnew) {
  // These bytes are no SQLite database. Unlike the directory above, such a file can be replaced,
  // so opening succeeds and the tables are empty.
  Engine::WriteFile(DatabaseController::DatabasePath("Pro_9"), std::string(5000, 'x'));
  Open("Pro_9");
  EXPECT_TRUE(Run(CVUsers::GetAll(Database()))->empty());
}
