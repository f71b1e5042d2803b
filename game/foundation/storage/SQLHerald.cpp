/*
 * Opens a database file at a given version of its tables, runs statements on its one connection
 * and turns rows into reflected records. Write and Read take the lock, prepare the text, bind the
 * values and add the query text to a SqliteException. Dispose drops the connection under the same
 * lock, so a later statement ends in DatabaseClosedException. The observable functions wrap Write
 * and pass its start and failure through LogStatement.
 */
#include "game/foundation/storage/SQLHerald.h"

#include "engine/reflect/Json.h"
#include "game/foundation/logging/LogBuilder.h"
#include "game/foundation/logging/WithoutSecrets.h"

namespace SQLHerald {
namespace {

const LogBuilder ParsingLog("SqlHerald.Parsing");
const LogBuilder QueryLog("SqlHerald.Query");
const LogBuilder WriteModificationsLog("SqlHerald.WriteModifications");

// A file without content is one whose tables were never finished.
bool IsNew(const Engine::Path& file) {
  // The error code keeps a missing file from throwing; it counts as new, just like one of zero
  // bytes.
  std::error_code missing;
  const auto size = std::filesystem::file_size(file, missing);
  return missing || size == 0;
}

SqliteStatement Prepare(const SqliteConnection& connection, const Query& query) {
  SqliteStatement statement = connection.Prepare(query.text);
  // SQLite counts its parameters from 1, so values[0] goes to the first "?".
  for (std::size_t i = 0; i < query.values.size(); ++i) statement.Bind(static_cast<int>(i) + 1, query.values[i]);
  return statement;
}

template <class F>
void TellingTheQuery(const Query& query, F&& run) {
  try {
    run();
  } catch (const DatabaseClosedException&) {
    // It is a SqliteException too, so it has to be caught first: wrapped as a plain one it would
    // lose the type that IsClosedDatabase looks for.
    throw;
  } catch (const SqliteException& exception) {
    throw SqliteException(Format("{0} (query: {1})", exception.what(), query.text));
  }
}

bool IsClosedDatabase(const std::exception_ptr& error) {
  try {
    std::rethrow_exception(error);
  } catch (const DatabaseClosedException&) {
    return true;
  } catch (...) {
    return false;
  }
}

}  // namespace

Ptr<Database> Database::Open(const Engine::Path& path, int version, const Migration& migrate) {
  const auto database = Make<Database>();
  database->_path = path;
  database->_createdWhenOpened = IsNew(path);
  const SqliteConnection& connection = database->_connection.emplace(path);
  // SQLite ignores a change of foreign_keys inside a transaction, so this has to run before the
  // one below begins.
  connection.Run("PRAGMA synchronous = FULL; PRAGMA foreign_keys = on;");

  SqliteTransaction transaction(connection);
  database->Read({"PRAGMA user_version;", {}},
                 [&](const SqliteStatement& row) { database->_version = ReadColumn<int>(row, 0); });
  // A new file reports version 0, so its own test makes sure that it is migrated even when version
  // 0 is asked for.
  if (database->_createdWhenOpened || database->_version != version) {
    if (migrate) migrate(*database);
    connection.Run(Format("PRAGMA user_version = {0};", version));
  }
  transaction.Commit();
  // An old file keeps the number it came with: opened at 2 with 3 asked for, the file now says 3
  // while Version() still gives 2.
  if (database->_createdWhenOpened) database->_version = version;
  return database;
}

void Database::Drop(const Engine::Path& path) {
  std::filesystem::remove(path);
  std::filesystem::remove(path.string() + "-journal");  // it would be taken for that of the next file
}

void Database::Dispose() {
  // Waits for a statement that runs on another thread, so the connection is not closed under it.
  const std::lock_guard lock(_mutex);
  _connection.reset();
}

void Database::Drop() {
  Dispose();
  Drop(_path);
}

int Database::Write(const std::vector<Query>& queries) {
  const std::lock_guard lock(_mutex);
  const SqliteConnection& connection = Connection();
  SqliteTransaction transaction(connection);
  int changed = 0;
  for (const Query& query : queries) {
    TellingTheQuery(query, [&] {
      Prepare(connection, query).Step();
      changed += connection.ChangedRows();
    });
  }
  // An exception in the loop skips this line, so the earlier statements of the list don't stay
  // either.
  transaction.Commit();
  return changed;
}

// The lock is held while readRow runs: it may call the database again on this thread, but other
// threads wait until the last row is read.
void Database::Read(const Query& query, const std::function<void(const SqliteStatement& row)>& readRow) {
  const std::lock_guard lock(_mutex);
  TellingTheQuery(query, [&] {
    SqliteStatement statement = Prepare(Connection(), query);
    while (statement.Step()) readRow(statement);
  });
}

const SqliteConnection& Database::Connection() const {
  if (!_connection) throw DatabaseClosedException("The database is closed: " + _path.string());
  return *_connection;
}

void ReadValue(const SqliteValue& value, const Engine::Type& type, void* to) {
  // An empty value leaves the target as it was, so a field keeps its default and an optional is
  // not made.
  if (value == SqliteValue()) return;
  switch (type.kind) {
    case Engine::Kind::Text: *static_cast<std::string*>(to) = ToText(value); return;
    case Engine::Kind::Value: type.text->read(ToText(value), to); return;
    case Engine::Kind::Optional: return ReadValue(value, *type.element, type.optional->make(to));
    // Numbers and booleans take this way: ToSqlite stores a bool as the text "true", which is read
    // here as JSON.
    default: return Engine::ReadJson(ToText(value), type, to);
  }
}

void ReadEntity(const SqliteStatement& row, const Engine::Table& table, void* record) {
  for (int column = 0; column < row.ColumnCount(); ++column) {
    // Fields that have no column in the row are not touched.
    const Engine::FoundField field = Engine::FindField(table, record, row.ColumnName(column));
    const SqliteValue value = row.Value(column);
    if (field) {
      ReadValue(value, *field.type, field.value);
    } else if (!ToText(value).empty()) {
      ParsingLog.Warning().Write(
          WithoutSecrets(Format("Could not found {0}={1} field in the object", row.ColumnName(column), ToText(value))));
    }
  }
}

void LogStatement::Begin() const {
  if (_database->LoggingLevel() >= LoggingLevel::VERBOSE) QueryLog.Write("Executing:\n" + _text);
}

void LogStatement::Fail(const std::exception_ptr& error) const {
  if (_database->LoggingLevel() < LoggingLevel::ERROR) return;
  // A logout closes it while workers still read.
  (IsClosedDatabase(error) ? QueryLog.Warning() : QueryLog.Error()).Write(Engine::Describe(error));
}

Observable<int> ToWriteObservable(const std::vector<Query>& queries, const Ptr<Database>& database, RunOn scheduler) {
  // The lambda holds its own copy of the queries, as it may run on a worker after the caller has
  // gone. The list must not be empty: at(0) throws right in this call, before anyone subscribes.
  // Of several statements only the first is logged.
  return Run(scheduler, [=] { return database->Write(queries); }) | LogStatement(database, queries.at(0).text) |
         Do([database](int changed) {
           if (database->LoggingLevel() < LoggingLevel::VERBOSE) return;
           WriteModificationsLog.Write(Format("Modified {0} rows.", changed));
         });
}

Observable<int> ToWriteObservable(const InsertInto& command, const Ptr<Database>& database, RunOn scheduler) {
  if (!command.DoesNothing()) return ToWriteObservable(command.ToQueries(), database, scheduler);
  // The subscriber still gets one answer, 0 changed rows.
  return Just(0) | Engine::DoOnSubscribe([text = command.ToQuery().text] {
           QueryLog.Write("Query ignored (no call to database):\n" + text);
         });
}

std::string ToSqlString(const DateTime& date) { return date.ToUtc().ToString("yyyy-MM-dd'T'HH:mm:ss'Z'"); }

std::optional<DateTime> ToDateTimeFromSql(std::string_view text) {
  const auto date = DateTime::Parse(text);
  // Only the exact form that ToSqlString writes is taken: "2024-01-01T00:00:00Z" comes back the
  // same, "2024-01-01" does not and gives none.
  if (!date || ToSqlString(*date) != text) return std::nullopt;
  return date->ToLocal();
}

}  // namespace SQLHerald
