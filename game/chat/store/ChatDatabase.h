#pragma once

#include <optional>
#include <string>
#include <utility>
#include <vector>

#include "engine/reflect/Json.h"
#include "game/chat/store/Messages.h"
#include "game/chat/store/Rows.h"
#include "game/foundation/storage/SQLHerald.h"

// The player's own copy of what was said, in a file for each airline. Statements run beside the frame loop and answer
// on a later frame. One that SQLite refuses is logged and costs the file at the next start of the chat; its stream then
// completes without a value.
namespace Murmurat::DatabaseData {

using DatabasePtr = Ptr<SQLHerald::Database>;

namespace NakamaUsers {
Observable<int> Replace(const DatabasePtr& database, const std::vector<NakamaUser>& users);
// Who has no row in "cv_user" yet. Says nothing when there is nobody.
Observable<std::vector<std::string>> GetIncompleteCVUsernames(const DatabasePtr& database);
Observable<int> AddUnreferencedUsers(const DatabasePtr& database);  // those who sent a stored message
}  // namespace NakamaUsers

namespace CVUsers {
Observable<int> Replace(const DatabasePtr& database, const std::vector<CVUser>& users);
Observable<std::vector<CVUser>> GetAll(const DatabasePtr& database);
Observable<std::vector<CVUser>> GetAllianceUsers(const DatabasePtr& database);
Observable<std::vector<CVUser>> GetByUsername(const DatabasePtr& database, const std::string& username);
Observable<std::vector<std::string>> GetAllUsernames(const DatabasePtr& database);  // also those without a profile
}  // namespace CVUsers

namespace CVCharacters {
Observable<int> Replace(const DatabasePtr& database, const std::vector<CVCharacter>& characters);
Observable<std::vector<CVCharacter>> GetAll(const DatabasePtr& database);
}  // namespace CVCharacters

namespace Friends {
enum class State { All, Accepted, Pending, Blocked };  // how the screens part them; the rows have the server's states
ENUM_NAMES(State, All, Accepted, Pending, Blocked)

Observable<int> ClearTable(const DatabasePtr& database);
Observable<int> Insert(const DatabasePtr& database, const std::vector<Friend>& friends);
Observable<int> ReplaceAll(const DatabasePtr& database, const std::vector<Friend>& friends);  // both or neither
Observable<int> Delete(const DatabasePtr& database, const std::string& username);
}  // namespace Friends

namespace FriendsView {
Observable<std::vector<FriendView>> WithState(const DatabasePtr& database, Friends::State state);
Friends::State GetState(const FriendView& friendView);
}  // namespace FriendsView

namespace Rooms {
Observable<int> Replace(const DatabasePtr& database, const std::string& id, const std::string& nakamaId,
                        const std::string& data);
Observable<std::optional<Room>> Get(const DatabasePtr& database, const std::string& id);
Observable<int> Delete(const DatabasePtr& database, const std::string& id);
}  // namespace Rooms

struct UnreadCount {
  int all = 0;
  int important = 0;
  bool operator==(const UnreadCount&) const = default;
};

namespace Messages {
Observable<int> Replace(const DatabasePtr& database, const std::vector<Ptr<Message>>& messages);
// The messages and the cursor behind them, both or neither. An empty cursor leaves the one that is stored.
Observable<int> StorePage(const DatabasePtr& database, const std::vector<Ptr<Message>>& messages,
                          const std::string& channelId, const std::string& nakamaCursor);
Observable<std::optional<DateTime>> GetLastDate(const DatabasePtr& database, const std::string& channelId);
Observable<UnreadCount> UnreadCounts(const DatabasePtr& database, const std::string& channelId,
                                     const std::optional<std::string>& readCursor);
void AlterWithSelector(SQLHerald::Select& select, Selector selector, const std::string& usernameOfMentions);
}  // namespace Messages

namespace CharacterMessages {
Observable<int> Replace(const DatabasePtr& database, const std::vector<Ptr<CharacterMessage>>& messages);
Observable<int> StorePage(const DatabasePtr& database, const std::vector<Ptr<CharacterMessage>>& messages,
                          const std::string& channelId, const std::string& nakamaCursor);
Observable<std::optional<DateTime>> GetLastDate(const DatabasePtr& database, const std::string& characterId);
Observable<int> UnreadCount(const DatabasePtr& database, const std::string& characterId,
                            const std::optional<std::string>& readCursor);
}  // namespace CharacterMessages

namespace ReadCursors {
Observable<int> CreateReadingCursorIfNecessary(const DatabasePtr& database, const std::string& channelId);  // from now
Observable<ReadCursor> GetByChannelId(const DatabasePtr& database, const std::string& channelId);
Observable<int> UpdateCursorAfterRead(const DatabasePtr& database, const std::string& channelId,
                                      const DateTime& lastRead);
void SaveNow(const DatabasePtr& database, const std::vector<ReadCursor>& cursors);  // before this returns
}  // namespace ReadCursors

namespace DownloadCursors {
Observable<DownloadCursor> GetByChannelId(const DatabasePtr& database, const std::string& channelId);
Observable<int> UpdateCursorAfterDownload(const DatabasePtr& database, const std::string& channelId,
                                          const std::string& nakamaCursor);
}  // namespace DownloadCursors

}  // namespace Murmurat::DatabaseData

namespace Murmurat {

// Which of the open files SQLite has refused something. Their next use is their last.
class DatabaseErrorController {
 public:
  void OnDatabaseError(const Ptr<SQLHerald::Database>& database);  // told once for each
  bool HasErrors(const Ptr<SQLHerald::Database>& database) const;
  void OnDeleteDatabase(const Ptr<SQLHerald::Database>& database);
  const Observable<Ptr<SQLHerald::Database>>& OnDatabaseErrorObservable() const { return _onDatabaseError; }

 private:
  std::vector<Ptr<SQLHerald::Database>> _databasesWithErrors;
  Subject<Ptr<SQLHerald::Database>> _onDatabaseError;
};

namespace DatabaseUtils {

bool HandleError(const Ptr<SQLHerald::Database>& database,
                 const std::exception_ptr& error);  // false: it is none of SQLite

// With an SQLite error the stream completes and has said nothing. So does one whose database was closed meanwhile.
template <class T>
Observable<T> ToObservableWithSqliteErrorHandled(const Ptr<SQLHerald::Database>& database,
                                                 const Observable<T>& statement) {
  return statement | Catch([database](const std::exception_ptr& error) {
           return HandleError(database, error) ? Empty<T>() : Fail<T>(error);
         });
}

// All or none; says how many rows have changed.
Observable<int> ToWriteObservableForChat(const std::vector<SQLHerald::Query>& queries,
                                         const Ptr<SQLHerald::Database>& database);
inline Observable<int> ToWriteObservableForChat(const SQLHerald::Query& query,
                                                const Ptr<SQLHerald::Database>& database) {
  return ToWriteObservableForChat(std::vector{query}, database);
}

// One list of all rows but those that can't be read. A T is a record, a value, or a pair of values.
template <class T>
Observable<std::vector<T>> ToReadObservableForChat(const SQLHerald::Query& query,
                                                   const Ptr<SQLHerald::Database>& database) {
  if (!database) return {};
  return ToObservableWithSqliteErrorHandled(database, SQLHerald::Run(SQLHerald::RunOn::Worker, [query, database] {
                                              std::vector<T> rows;
                                              database->Read(query, [&rows](const SqliteStatement& row) {
                                                try {
                                                  rows.push_back(SQLHerald::RowReader<T>::Read(row));
                                                } catch (const Engine::JsonError&) {
                                                }
                                              });
                                              return rows;
                                            }));
}

}  // namespace DatabaseUtils

// The open file: that of the current player.
class DatabaseController {
 public:
  static Engine::Path DatabasePath(const std::string& identifier);

  ~DatabaseController();

  // Opens the file of that identifier and closes the one before; none only closes. Says when it has.
  Observable<Unit> SetCurrentUser(const std::optional<std::string>& identifier);
  Observable<Unit> DeleteDatabase();  // the current one, with its file

  const Ptr<SQLHerald::Database>& Current() const { return _database.Value(); }  // none while there is none
  const ReadOnlyProperty<bool>& IsDatabaseConnected() const { return _isConnected; }
  Observable<Unit> OnError() const;  // the first of the current one

 private:
  void Publish(const Ptr<SQLHerald::Database>& database);

  std::optional<std::string> _identifier;
  Property<Ptr<SQLHerald::Database>> _database;
  Property<bool> _isConnected{false};
  Subject<Unit> _next;  // for all who wait for the next file
  LifetimeSlot _opening;
};

}  // namespace Murmurat
