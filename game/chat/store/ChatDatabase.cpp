/*
 * Keeps the chat's messages, users, friends, rooms and cursors in one SQLite file for each user.
 * DatabaseController opens the current user's file on a worker and publishes it through _database;
 * the methods in DatabaseData take such a pointer, build their queries and run them through
 * ToReadObservableForChat or ToWriteObservableForChat. Rows are stored with REPLACE, so a page
 * that is stored twice doesn't double its rows. HandleError sorts out what went wrong in a
 * statement, DatabaseErrorController reports a broken database once, and OnError passes on only
 * what concerns the open one.
 */
#include "game/chat/store/ChatDatabase.h"

#include <algorithm>

#include "game/foundation/storage/PathHolder.h"

namespace Murmurat {

using DatabaseUtils::ToReadObservableForChat;
using DatabaseUtils::ToWriteObservableForChat;
using SQLHerald::Database;
using SQLHerald::OrderType;
using SQLHerald::Query;
using SQLHerald::TypeAffinity;

namespace {

constexpr int Version = 0;

template <class T>
std::vector<T> ValuesOf(const std::vector<Ptr<T>>& records) {
  std::vector<T> values;
  values.reserve(records.size());
  for (const Ptr<T>& record : records) values.push_back(*record);
  return values;
}

// No records give no query at all, since an INSERT without values is no valid SQL;
// ToWriteObservableForChat answers an empty list with 0. REPLACE deletes any row that shares a
// unique column with the new one and then inserts the new one whole.
template <class T>
std::vector<Query> ReplaceAll(const SQLHerald::TableReference& table, const std::vector<T>& records) {
  return records.empty() ? std::vector<Query>() : Database::Replace(table).Entities(records).ToQueries();
}

std::vector<Query> operator+(std::vector<Query> queries, const std::vector<Query>& more) {
  queries.insert(queries.end(), more.begin(), more.end());
  return queries;
}

template <class T>
auto FirstOr(T otherwise) {
  return Map([otherwise = std::move(otherwise)](const std::vector<T>& rows) {
    return rows.empty() ? otherwise : rows.front();
  });
}

// ---------------------------------------------------------------- The tables

SQLHerald::Column Text(std::string_view name) { return {name, TypeAffinity::Text}; }
SQLHerald::Column Integer(std::string_view name) { return {name, TypeAffinity::Integer}; }

// Times are kept as text, and the queries below sort and compare CreateTime as text, so its format
// must put an earlier time before a later one. Important is text as well and is compared with
// 'true'.
void MakeTables(Database& database) {
  database.Write(Database::CreateTable("nakama_user")
                     .IfNotExists()
                     .AddColumn(Text("NakamaId").PrimaryKey().NotNull())
                     .AddColumn(Text("Username").NotNull()));
  // Username and AirlineId are each unique, so REPLACE also removes an older row that has the same
  // AirlineId under another name: after a renaming one row is left.
  database.Write(Database::CreateTable("cv_user")
                     .IfNotExists()
                     .AddColumn(Text("Username").PrimaryKey().NotNull().Unique())
                     .AddColumn(Integer("AirlineId").NotNull().Unique())
                     .AddColumn(Text("CeoName").NotNull())
                     .AddColumn(Text("AirlineName").NotNull())
                     .AddColumn(Text("AvatarName").NotNull())
                     .AddColumn(Integer("AllianceId"))
                     .AddColumn(Text("IsInMyAlliance").Default(false))
                     .AddColumn(Text("AllianceRoleName"))
                     .AddColumn(Integer("UserRawStarAmount").NotNull()));
  database.Write(Database::CreateTable("cv_character")
                     .IfNotExists()
                     .AddColumn(Integer("Id").PrimaryKey().NotNull().Unique())
                     .AddColumn(Text("Name").NotNull().Unique())
                     .AddColumn(Text("ImagePath").NotNull()));
  database.Write(Database::CreateTable("friend")
                     .IfNotExists()
                     .AddColumn(Text("NakamaId").NotNull().Unique())
                     .AddColumn(Integer("State"))
                     .AddColumn(Text("LastStateChange")));
  // Inner joins, by NakamaId and then by Username: a friend shows in the view only when
  // nakama_user and cv_user both have the matching row. Until then the row in friend exists but
  // isn't seen here.
  Query view{"CREATE VIEW \"friend_view\" AS ", {}};
  view += Database::SelectEntity<FriendView>()
              .From("friend")
              .InnerJoin(SQLHerald::TableReference("nakama_user").As("n"), "NakamaId")
              .InnerJoin(SQLHerald::TableReference("cv_user").As("cv"), "Username")
              .ToQuery();
  database.Write(view);
  database.Write(Database::CreateTable("room")
                     .IfNotExists()
                     .AddColumn(Text("Id").NotNull().Unique())
                     .AddColumn(Text("NakamaId").NotNull().Unique())
                     .AddColumn(Text("Data")));
  database.Write(Database::CreateTable("messages")
                     .IfNotExists()
                     .AddColumn(Text("MessageId").PrimaryKey().NotNull())
                     .AddColumn(Text("CreateTime").NotNull())
                     .AddColumn(Text("ChannelId").NotNull())
                     .AddColumn(Text("SenderId").NotNull())
                     .AddColumn(Text("SenderUsername"))
                     .AddColumn(Text("RawInput"))
                     .AddColumn(Text("RepliedMessage"))
                     .AddColumn(Text("Important"))
                     .AddColumn(Text("Key"))
                     .AddColumn(Text("Parameters")));
  // Serves queries that pick one channel and then sort or limit by CreateTime, as GetLastDate and
  // UnreadCounts do: with ChannelId first, the entries of a channel lie together in order of time.
  database.Write(Database::CreateIndex("message_channel_id_index")
                     .IfNotExists()
                     .On("messages")
                     .Columns({"ChannelId", "CreateTime"}));
  database.Write(Database::CreateTable("read_cursor")
                     .IfNotExists()
                     .AddColumn(Text("ChannelId").PrimaryKey().NotNull())
                     .AddColumn(Text("LastReadDate")));
  database.Write(Database::CreateTable("download_cursor")
                     .IfNotExists()
                     .AddColumn(Text("ChannelId").PrimaryKey().NotNull())
                     .AddColumn(Text("NakamaCursor")));
  database.Write(Database::CreateTable("character_message")
                     .IfNotExists()
                     .AddColumn(Text("Id").NotNull().Unique())
                     .AddColumn(Text("CreateTime"))
                     .AddColumn(Text("Key"))
                     .AddColumn(Text("Parameters"))
                     .AddColumn(Text("Category"))
                     .AddColumn(Integer("CharacterId"))
                     .AddColumn(Integer("ViewType")));
  database.Write(Database::CreateIndex("character_channel_id_index")
                     .IfNotExists()
                     .On("character_message")
                     .Columns({"CharacterId", "CreateTime"}));
}

// SetCurrentUser runs this on a worker. What the dropped file held is gone, read cursors included.
// If the second opening fails too, the exception reaches the error handler in SetCurrentUser.
Ptr<Database> GetDatabaseReady(const Engine::Path& path) {
  Ptr<Database> database;
  try {
    database = Database::Open(path, Version, &MakeTables);
  } catch (const SqliteException&) {
    Database::Drop(path);  // it is no database any more; the server has the history
    database = Database::Open(path, Version, &MakeTables);
  }
  database->SetLoggingLevel(SQLHerald::LoggingLevel::VERBOSE);
  return database;
}

}  // namespace

namespace DatabaseData {
namespace {

// Makes the row or overwrites it, so a channel needs no cursor beforehand.
Query UpdateDownloadCursor(const std::string& channelId, const std::string& nakamaCursor) {
  return Database::Replace("download_cursor")
      .Columns({"ChannelId", "NakamaCursor"})
      .AddValues(channelId, nakamaCursor)
      .ToQuery();
}

// The cursor's query stands last, behind the rows it belongs to. An empty cursor leaves the stored
// one as it is; an empty page with a cursor still saves the cursor, and when both are empty
// nothing is written and the answer is 0.
template <class T>
Observable<int> StoreRows(const DatabasePtr& database, const SQLHerald::TableReference& table,
                          const std::vector<Ptr<T>>& messages, const std::string& channelId,
                          const std::string& nakamaCursor) {
  std::vector<Query> queries = Murmurat::ReplaceAll(table, ValuesOf(messages));
  if (!nakamaCursor.empty()) queries.push_back(UpdateDownloadCursor(channelId, nakamaCursor));
  return ToWriteObservableForChat(queries, database);
}

// times must select CreateTime as its single column. Gives nullopt when there is no row and also
// when the text can't be read as a date.
Observable<std::optional<DateTime>> LastDateOf(SQLHerald::Select times, const DatabasePtr& database) {
  times.OrderBy("\"CreateTime\"", OrderType::Descending).Limit(1);
  return ToReadObservableForChat<std::string>(times, database) | Map([](const std::vector<std::string>& newest) {
           const auto last = newest.empty() ? std::nullopt : SQLHerald::ToDateTimeFromSql(newest.front());
           return last ? std::optional(last->ToUtc()) : std::nullopt;
         });
}

bool IsGiven(const std::optional<std::string>& cursor) { return cursor && !IsBlank(*cursor); }

}  // namespace

// ---------------------------------------------------------------- Users

Observable<int> NakamaUsers::Replace(const DatabasePtr& database, const std::vector<NakamaUser>& users) {
  return ToWriteObservableForChat(Murmurat::ReplaceAll("nakama_user", users), database);
}
// Finds names that nakama_user has and cv_user lacks. When there are none it emits nothing rather
// than an empty list, so a caller can't count on a value. NOT IN would match no row if the inner
// select held a NULL; that column is NOT NULL.
Observable<std::vector<std::string>> NakamaUsers::GetIncompleteCVUsernames(const DatabasePtr& database) {
  return ToReadObservableForChat<std::string>(Database::Select("Username")
                                                  .From("nakama_user")
                                                  .Where("\"Username\" NOT IN (SELECT \"Username\" FROM \"cv_user\")"),
                                              database) |
         Where([](const std::vector<std::string>& usernames) { return !usernames.empty(); });
}
// Makes users of senders known only from their messages. GROUP BY gives one row for each SenderId,
// as the primary key demands; of several names MAX takes the last in text order, so "anna" and
// "bert" give "bert". Messages without a name are left out, since Username may not be NULL.
Observable<int> NakamaUsers::AddUnreferencedUsers(const DatabasePtr& database) {
  return ToWriteObservableForChat(
      Query{"INSERT INTO \"nakama_user\" (\"NakamaId\", \"Username\") "
            "SELECT \"SenderId\", MAX(\"SenderUsername\") FROM \"messages\" "
            "WHERE \"SenderUsername\" IS NOT NULL AND \"SenderId\" NOT IN (SELECT \"NakamaId\" FROM \"nakama_user\") "
            "GROUP BY \"SenderId\";",
            {}},
      database);
}

Observable<int> CVUsers::Replace(const DatabasePtr& database, const std::vector<CVUser>& users) {
  return ToWriteObservableForChat(Murmurat::ReplaceAll("cv_user", users), database);
}
Observable<std::vector<CVUser>> CVUsers::GetAll(const DatabasePtr& database) {
  return ToReadObservableForChat<CVUser>(Database::SelectEntity<CVUser>().From("cv_user"), database);
}
Observable<std::vector<CVUser>> CVUsers::GetAllianceUsers(const DatabasePtr& database) {
  return ToReadObservableForChat<CVUser>(
      Database::SelectEntity<CVUser>().From("cv_user").Where("\"AllianceRoleName\" IS NOT NULL"), database);
}
Observable<std::vector<CVUser>> CVUsers::GetByUsername(const DatabasePtr& database, const std::string& username) {
  return ToReadObservableForChat<CVUser>(
      Database::SelectEntity<CVUser>().From("cv_user").Where("\"Username\" = ?", username), database);
}
Observable<std::vector<std::string>> CVUsers::GetAllUsernames(const DatabasePtr& database) {
  return ToReadObservableForChat<std::string>(
      Query{"SELECT \"Username\" FROM \"cv_user\" UNION SELECT \"Username\" FROM \"nakama_user\";", {}}, database);
}

Observable<int> CVCharacters::Replace(const DatabasePtr& database, const std::vector<CVCharacter>& characters) {
  return ToWriteObservableForChat(Murmurat::ReplaceAll("cv_character", characters), database);
}
Observable<std::vector<CVCharacter>> CVCharacters::GetAll(const DatabasePtr& database) {
  return ToReadObservableForChat<CVCharacter>(Database::SelectEntity<CVCharacter>().From("cv_character"), database);
}

// ---------------------------------------------------------------- Friends and rooms

Observable<int> Friends::ClearTable(const DatabasePtr& database) {
  return ToWriteObservableForChat(Database::Delete("friend"), database);
}
Observable<int> Friends::Insert(const DatabasePtr& database, const std::vector<Friend>& friends) {
  return ToWriteObservableForChat(Murmurat::ReplaceAll("friend", friends), database);
}
// The delete comes first and is there even for an empty list, which therefore empties the table.
// The free function needs its namespace here, because inside this class ReplaceAll means this
// method.
Observable<int> Friends::ReplaceAll(const DatabasePtr& database, const std::vector<Friend>& friends) {
  return ToWriteObservableForChat(
      std::vector<Query>{Database::Delete("friend")} + Murmurat::ReplaceAll("friend", friends), database);
}
// The friend table has no names, so the name is looked up in nakama_user; one that is unknown
// there deletes nothing.
Observable<int> Friends::Delete(const DatabasePtr& database, const std::string& username) {
  return ToWriteObservableForChat(
      Database::Delete("friend").Where(
          "\"NakamaId\" IN (SELECT \"NakamaId\" FROM \"nakama_user\" WHERE \"Username\" = ?)", username),
      database);
}

// Pending takes in two stored states, 1 and 2. A state other than these three adds no condition
// and gives every friend in the view.
Observable<std::vector<FriendView>> FriendsView::WithState(const DatabasePtr& database, Friends::State state) {
  SQLHerald::Select rows = Database::SelectEntity<FriendView>().From("friend_view");
  if (state == Friends::State::Accepted) rows.Where("\"State\" = 0");
  if (state == Friends::State::Pending) rows.Where("\"State\" IN (1, 2)");
  if (state == Friends::State::Blocked) rows.Where("\"State\" = 3");
  return ToReadObservableForChat<FriendView>(rows, database);
}
Friends::State FriendsView::GetState(const FriendView& friendView) {
  const std::string& state = friendView.State;
  if (state == FriendStateConstants::InvitationSent || state == FriendStateConstants::InvitationReceived) {
    return Friends::State::Pending;
  }
  return state == FriendStateConstants::Blocked ? Friends::State::Blocked : Friends::State::Accepted;
}

Observable<int> Rooms::Replace(const DatabasePtr& database, const std::string& id, const std::string& nakamaId,
                               const std::string& data) {
  return ToWriteObservableForChat(Murmurat::ReplaceAll("room", std::vector<Room>{{id, nakamaId, data}}), database);
}
Observable<std::optional<Room>> Rooms::Get(const DatabasePtr& database, const std::string& id) {
  return ToReadObservableForChat<Room>(Database::SelectEntity<Room>().From("room").Where("\"Id\" = ?", id), database) |
         Map([](const std::vector<Room>& rooms) {
           return rooms.empty() ? std::nullopt : std::optional<Room>(rooms.front());
         });
}
Observable<int> Rooms::Delete(const DatabasePtr& database, const std::string& id) {
  return ToWriteObservableForChat(Database::Delete("room").Where("\"Id\" = ?", id), database);
}

// ---------------------------------------------------------------- Messages

Observable<int> Messages::Replace(const DatabasePtr& database, const std::vector<Ptr<Message>>& messages) {
  return ToWriteObservableForChat(Murmurat::ReplaceAll("messages", ValuesOf(messages)), database);
}
Observable<int> Messages::StorePage(const DatabasePtr& database, const std::vector<Ptr<Message>>& messages,
                                    const std::string& channelId, const std::string& nakamaCursor) {
  return StoreRows(database, "messages", messages, channelId, nakamaCursor);
}
Observable<std::optional<DateTime>> Messages::GetLastDate(const DatabasePtr& database, const std::string& channelId) {
  return LastDateOf(Database::Select("CreateTime").From("messages").Where("\"ChannelId\" = ?", channelId), database);
}
// The second column adds 1 for each important message. SUM passes over NULL and is itself NULL
// when there are no rows, hence the COALESCE: rows with 'true', 'false' and NULL give 3 and 1, an
// empty channel gives 0 and 0.
Observable<UnreadCount> Messages::UnreadCounts(const DatabasePtr& database, const std::string& channelId,
                                               const std::optional<std::string>& readCursor) {
  SQLHerald::Select counts = Database::Select(SQLHerald::Expression("COUNT(*)"),
                                              SQLHerald::Expression("COALESCE(SUM(\"Important\" = 'true'), 0)"))
                                 .From("messages")
                                 .Where("\"ChannelId\" = ?", channelId);
  // Strictly later, so a message at the very time of the cursor counts as read. Without a cursor
  // the whole channel is unread.
  if (IsGiven(readCursor)) counts.And("\"CreateTime\" > ?", *readCursor);
  return ToReadObservableForChat<std::pair<int, int>>(counts, database) | FirstOr(std::pair<int, int>()) |
         Map([](const std::pair<int, int>& count) {
           return UnreadCount{count.first, count.second};
         });
}

// Adds its condition to select in place; a selector that has no case here adds none.
void Messages::AlterWithSelector(SQLHerald::Select& select, Selector selector, const std::string& usernameOfMentions) {
  switch (selector) {
    case Selector::ExcludingSystemMessages: select.And("\"SenderUsername\" IS NOT NULL"); return;
    case Selector::Important: select.And("\"Important\" = 'true'"); return;
    // Looks for "@" followed by the user's name or by their role name from cv_user. GLOB heeds
    // case, so both sides are lowered. The blank added to the text gives the last part of the
    // pattern something to match when the name ends the message: "hi @Bob" becomes "hi @bob " and
    // fits, "@bobby" doesn't. '[' must be escaped first, because the other two escapes put in
    // brackets themselves. || binds tighter than GLOB, so the whole pattern is joined before the
    // match.
    case Selector::Mentions: {
      // Drops each leading '#': "##bob" gives "bob". A name of nothing but '#' gives "", which the
      // condition on "Name" below leaves out, as it does a NULL role. The role is looked up with
      // the name as it came.
      const std::string name =
          usernameOfMentions.substr(std::min(usernameOfMentions.find_first_not_of('#'), usernameOfMentions.size()));
      // Whole names only, whatever letters they hold: "@421" doesn't speak of 42.
      select.And(
          "EXISTS (SELECT 1 FROM (SELECT ? AS \"Name\" UNION "
          "SELECT \"AllianceRoleName\" FROM \"cv_user\" WHERE \"Username\" = ?) WHERE \"Name\" <> '' AND "
          "lower(\"RawInput\") || ' ' GLOB '*@' || "
          "replace(replace(replace(lower(\"Name\"), '[', '[[]'), '*', '[*]'), '?', '[?]') || '[^0-9a-z]*')",
          name, usernameOfMentions);
      return;
    }
    default: return;
  }
}

Observable<int> CharacterMessages::Replace(const DatabasePtr& database,
                                           const std::vector<Ptr<CharacterMessage>>& messages) {
  return ToWriteObservableForChat(Murmurat::ReplaceAll("character_message", ValuesOf(messages)), database);
}
Observable<int> CharacterMessages::StorePage(const DatabasePtr& database,
                                             const std::vector<Ptr<CharacterMessage>>& messages,
                                             const std::string& channelId, const std::string& nakamaCursor) {
  return StoreRows(database, "character_message", messages, channelId, nakamaCursor);
}
// characterId comes as text, but the column has integer affinity, so SQLite compares numbers and
// "7" finds 7.
Observable<std::optional<DateTime>> CharacterMessages::GetLastDate(const DatabasePtr& database,
                                                                   const std::string& characterId) {
  return LastDateOf(Database::Select("CreateTime").From("character_message").Where("\"CharacterId\" = ?", characterId),
                    database);
}
Observable<int> CharacterMessages::UnreadCount(const DatabasePtr& database, const std::string& characterId,
                                               const std::optional<std::string>& readCursor) {
  SQLHerald::Select count = Database::Select(SQLHerald::Expression("COUNT(*)"))
                                .From("character_message")
                                .Where("\"CharacterId\" = ?", characterId);
  if (IsGiven(readCursor)) count.And("\"CreateTime\" > ?", *readCursor);
  return ToReadObservableForChat<int>(count, database) | FirstOr(0);
}

// ---------------------------------------------------------------- Cursors

Observable<int> ReadCursors::CreateReadingCursorIfNecessary(const DatabasePtr& database, const std::string& channelId) {
  // A new channel starts as read up to now, and a cursor already there is kept.
  // UpdateCursorAfterRead is a plain UPDATE, which changes nothing unless the row exists.
  return ToWriteObservableForChat(Database::InsertInto("read_cursor")
                                      .Columns({"ChannelId", "LastReadDate"})
                                      .AddValues(channelId, SQLHerald::ToSqlString(Now()))
                                      .OnConflict("DO NOTHING")
                                      .ToQuery(),
                                  database);
}
// A channel without a row gives a cursor without a date, with which the counts above take
// everything as unread.
Observable<ReadCursor> ReadCursors::GetByChannelId(const DatabasePtr& database, const std::string& channelId) {
  return ToReadObservableForChat<ReadCursor>(
             Database::SelectEntity<ReadCursor>().From("read_cursor").Where("\"ChannelId\" = ?", channelId), database) |
         FirstOr(ReadCursor{channelId, std::nullopt});
}
// Subscribes by itself, so the write starts without the caller doing more. Unlike
// ToWriteObservableForChat it doesn't ask for RunOn::Worker, and as it goes past that method it
// checks for a missing database and an empty list on its own.
void ReadCursors::SaveNow(const DatabasePtr& database, const std::vector<ReadCursor>& cursors) {
  if (!database || cursors.empty()) return;
  DatabaseUtils::ToObservableWithSqliteErrorHandled(
      database, SQLHerald::ToWriteObservable(Murmurat::ReplaceAll("read_cursor", cursors), database)) |
      Subscribe();
}
Observable<int> ReadCursors::UpdateCursorAfterRead(const DatabasePtr& database, const std::string& channelId,
                                                   const DateTime& lastRead) {
  return ToWriteObservableForChat(Database::Update("read_cursor")
                                      .Set("LastReadDate", SQLHerald::ToSqlString(lastRead))
                                      .Where("\"ChannelId\" = ?", channelId),
                                  database);
}

Observable<DownloadCursor> DownloadCursors::GetByChannelId(const DatabasePtr& database, const std::string& channelId) {
  return ToReadObservableForChat<DownloadCursor>(
             Database::SelectEntity<DownloadCursor>().From("download_cursor").Where("\"ChannelId\" = ?", channelId),
             database) |
         FirstOr(DownloadCursor{channelId, std::nullopt});
}
Observable<int> DownloadCursors::UpdateCursorAfterDownload(const DatabasePtr& database, const std::string& channelId,
                                                           const std::string& nakamaCursor) {
  return ToWriteObservableForChat(UpdateDownloadCursor(channelId, nakamaCursor), database);
}

}  // namespace DatabaseData

// ---------------------------------------------------------------- Statements and their errors

void DatabaseErrorController::OnDatabaseError(const Ptr<Database>& database) {
  // A database is reported once, until OnDeleteDatabase forgets it. It is noted before the news
  // goes out, so a further error raised while a listener is at work isn't reported again.
  if (HasErrors(database)) return;
  _databasesWithErrors.push_back(database);
  _onDatabaseError.Next(database);
}
bool DatabaseErrorController::HasErrors(const Ptr<Database>& database) const {
  return std::find(_databasesWithErrors.begin(), _databasesWithErrors.end(), database) != _databasesWithErrors.end();
}
void DatabaseErrorController::OnDeleteDatabase(const Ptr<Database>& database) {
  std::erase(_databasesWithErrors, database);
}

// True means the error is dealt with: silently for a closed database, with a log line and a report
// for a SqliteException. False leaves any other error to the caller.
bool DatabaseUtils::HandleError(const Ptr<Database>& database, const std::exception_ptr& error) {
  try {
    std::rethrow_exception(error);
  } catch (const SQLHerald::DatabaseClosedException&) {
    return true;
  } catch (const SqliteException& exception) {
    LogError(Format("An Exception occured : {0}", exception.what()));
    Single<DatabaseErrorController>().OnDatabaseError(database);
    return true;
  } catch (...) {
    return false;
  }
}

Observable<int> DatabaseUtils::ToWriteObservableForChat(const std::vector<Query>& queries,
                                                        const Ptr<Database>& database) {
  // Checked before the database, so a write of nothing answers 0 even when no database is open.
  if (queries.empty()) return Just(0);
  if (!database) return {};
  return ToObservableWithSqliteErrorHandled(database,
                                            SQLHerald::ToWriteObservable(queries, database, SQLHerald::RunOn::Worker));
}

// ---------------------------------------------------------------- The open file

Engine::Path DatabaseController::DatabasePath(const std::string& identifier) {
  return Single<PathHolder>().LocalDir() / (identifier + "_chat.db");
}

DatabaseController::~DatabaseController() {
  if (Current()) Current()->Dispose();
}

// Starts at subscription. Unless there is nothing to change, the observer waits on _next, which
// Publish completes; several callers can wait on the same one. No identifier means logging out,
// which closes the open database.
Observable<Unit> DatabaseController::SetCurrentUser(const std::optional<std::string>& identifier) {
  return Create<Unit>([this, identifier](const Observer<Unit>& observer, Lifetime& lifetime) {
    const bool isOpen = !identifier == !Current();
    if (identifier == _identifier && isOpen) {
      observer.Next();
      return observer.Complete();
    }
    // Comes before anything is started, because without an identifier Publish runs right here and
    // would complete _next with this observer unheard.
    _next | Subscribe(lifetime, observer);
    if (identifier == _identifier) return;  // it is being opened
    _identifier = identifier;
    if (!identifier) {
      // Otherwise an opening still under way could publish its database after the logout.
      _opening.Clear();
      return Publish(nullptr);
    }
    _opening.Set(SQLHerald::Run(SQLHerald::RunOn::Worker,
                                [path = DatabasePath(*identifier)] { return GetDatabaseReady(path); }) |
                 Subscribe([this](const Ptr<Database>& database) { Publish(database); },
                           [this](const std::exception_ptr& error) {
                             // Taken out first, since Publish completes whatever is in _next and
                             // would tell those waiting of a success. With _identifier reset, a
                             // new try for the same user opens the file again instead of waiting
                             // for an opening that is over.
                             const Subject<Unit> waiting = std::exchange(_next, Subject<Unit>());
                             _identifier.reset();
                             Publish(nullptr);
                             waiting.Fail(error);
                           }));
  });
}

// The order keeps _isConnected from being true while _database is null: it falls before the
// database goes and rises after one has come. The old database is disposed only once _database
// holds its successor, so observers are no longer handed the one that closes.
void DatabaseController::Publish(const Ptr<Database>& database) {
  const Ptr<Database> previous = Current();
  if (!database) _isConnected.SetValue(false);
  _database.SetValue(database);
  if (previous && previous != database) previous->Dispose();
  _isConnected.SetValue(database != nullptr);
  // Exchanged before the calls, so that an observer which calls SetCurrentUser in turn waits on
  // the fresh subject and not on the one being completed.
  const Subject<Unit> next = std::exchange(_next, Subject<Unit>());
  next.Next();
  next.Complete();
}

// Drops the open file and logs out; SetCurrentUser then leads to Publish, which disposes the
// database. When none is open, only the logout is left.
Observable<Unit> DatabaseController::DeleteDatabase() {
  return Defer([this] {
    if (const Ptr<Database> database = Current()) {
      Single<DatabaseErrorController>().OnDeleteDatabase(database);
      database->Drop();
    }
    return SetCurrentUser(std::nullopt);
  });
}

// The error controller is shared by all databases. Current is asked when the error arrives, so a
// late one from a previous user's database is filtered out.
Observable<Unit> DatabaseController::OnError() const {
  return Single<DatabaseErrorController>().OnDatabaseErrorObservable() |
         Where([this](const Ptr<Database>& database) { return database == Current(); }) |
         Map([](const Ptr<Database>&) { return Unit(); });
}

}  // namespace Murmurat
