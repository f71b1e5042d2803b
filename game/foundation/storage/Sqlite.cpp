/*
 * Puts SQLite's C interface behind objects that release their handles by themselves and turn a
 * failed open, compile, bind or step into a SqliteException. SQL text is consumed from the front,
 * one statement at a time. Values go in through a visitor that picks the bind call and come out by
 * the type SQLite reports for them. Statements must be gone before their connection closes, and a
 * transaction only refers to its connection, which has to outlive it.
 */
#include "game/foundation/storage/Sqlite.h"

#include <sqlite3.h>

#include "engine/base/Ciphers.h"
#include "engine/base/Numbers.h"
#include "engine/base/Text.h"

namespace {

constexpr int LongestWait = 2000;  // milliseconds

struct AsText {
  std::string operator()(std::monostate) const { return {}; }
  std::string operator()(const std::string& text) const { return text; }
  std::string operator()(const SqliteBlob& blob) const { return blob.bytes; }
  std::string operator()(auto number) const { return Engine::WriteNumber(number); }
};

struct AsLiteral {
  std::string operator()(std::monostate) const { return "NULL"; }
  // A quote inside the text is doubled, or it would end the literal early: O'Hare becomes
  // 'O''Hare'.
  std::string operator()(const std::string& text) const { return "'" + Engine::ReplaceAll(text, "'", "''") + "'"; }
  std::string operator()(const SqliteBlob& blob) const { return "x'" + Engine::ToHex(blob.bytes) + "'"; }
  std::string operator()(auto number) const { return Engine::WriteNumber(number); }
};

struct Binding {
  sqlite3_stmt* statement;
  int place;

  int operator()(std::monostate) const { return sqlite3_bind_null(statement, place); }
  int operator()(std::int64_t number) const { return sqlite3_bind_int64(statement, place, number); }
  int operator()(double number) const { return sqlite3_bind_double(statement, place, number); }
  int operator()(const std::string& text) const {
    // SQLITE_TRANSIENT makes SQLite copy the bytes at once, so the value may be gone before the
    // statement is stepped.
    return sqlite3_bind_text64(statement, place, text.data(), text.size(), SQLITE_TRANSIENT, SQLITE_UTF8);
  }
  int operator()(const SqliteBlob& blob) const {
    return sqlite3_bind_blob64(statement, place, blob.bytes.data(), blob.bytes.size(), SQLITE_TRANSIENT);
  }
};

}  // namespace

std::string ToText(const SqliteValue& value) { return std::visit(AsText(), value); }
std::string SqlLiteral(const SqliteValue& value) { return std::visit(AsLiteral(), value); }

// Only the first statement is compiled: of "SELECT 1; SELECT 2" the view keeps " SELECT 2". Blanks
// or a bare comment succeed with a null handle. A failure throws before the view is moved.
SqliteStatement::SqliteStatement(sqlite3* connection, std::string_view& sql) {
  sqlite3_stmt* made = nullptr;
  const char* rest = nullptr;
  const int status = sqlite3_prepare_v2(connection, sql.data(), static_cast<int>(sql.size()), &made, &rest);
  if (status != SQLITE_OK) throw SqliteException(sqlite3_errmsg(connection));
  _statement.reset(made);
  sql.remove_prefix(static_cast<std::size_t>(rest - sql.data()));
}

void SqliteStatement::Finalize::operator()(sqlite3_stmt* statement) const { sqlite3_finalize(statement); }

void SqliteStatement::Bind(int place, const SqliteValue& value) {
  if (std::visit(Binding{_statement.get(), place}, value) == SQLITE_OK) return;
  throw SqliteException(sqlite3_errmsg(sqlite3_db_handle(_statement.get())));
}

bool SqliteStatement::Step() {
  const int status = sqlite3_step(_statement.get());
  if (status == SQLITE_ROW) return true;
  if (status == SQLITE_DONE) return false;
  throw SqliteException(std::string("Could not execute SQL statement. ") +
                        sqlite3_errmsg(sqlite3_db_handle(_statement.get())));
}

// Bound values survive this, so a place that isn't bound again keeps its old one.
void SqliteStatement::Reset() { sqlite3_reset(_statement.get()); }

int SqliteStatement::ColumnCount() const { return sqlite3_column_count(_statement.get()); }
std::string SqliteStatement::ColumnName(int column) const { return sqlite3_column_name(_statement.get(), column); }

SqliteValue SqliteStatement::Value(int column) const {
  sqlite3_stmt* const row = _statement.get();
  // Copied because SQLite's pointer doesn't outlast the next step. The pointer is fetched as the
  // argument, before the length is asked for, which is the order SQLite needs.
  const auto bytes = [&](const void* start) {
    return std::string(static_cast<const char*>(start), static_cast<std::size_t>(sqlite3_column_bytes(row, column)));
  };
  switch (sqlite3_column_type(row, column)) {
    case SQLITE_INTEGER: return sqlite3_column_int64(row, column);
    case SQLITE_FLOAT: return sqlite3_column_double(row, column);
    case SQLITE_TEXT: return bytes(sqlite3_column_text(row, column));
    case SQLITE_BLOB: return SqliteBlob{bytes(sqlite3_column_blob(row, column))};
    default: return {};
  }
}

SqliteConnection::SqliteConnection(const Engine::Path& file) {
  sqlite3* opened = nullptr;
  const int flags = SQLITE_OPEN_READWRITE | SQLITE_OPEN_CREATE | SQLITE_OPEN_FULLMUTEX;
  const int status = sqlite3_open_v2(file.c_str(), &opened, flags, nullptr);
  // Owned before the status is looked at, since a failed open usually leaves a handle that must be
  // closed too.
  _connection.reset(opened);
  if (status != SQLITE_OK) throw SqliteException("Could not open database file: " + file.string());
  sqlite3_busy_timeout(opened, LongestWait);
}

void SqliteConnection::Close::operator()(sqlite3* connection) const { sqlite3_close(connection); }

void SqliteConnection::Run(std::string_view sql) const {
  while (!sql.empty()) {
    // Compiled only after the one before has run to its end, so it may use a table that was just
    // made.
    SqliteStatement statement(_connection.get(), sql);
    while (statement && statement.Step()) {
    }
  }
}

int SqliteConnection::ChangedRows() const { return sqlite3_changes(_connection.get()); }

// Savepoints may share a name: SQLite takes the innermost, so nested transactions must end in
// reverse order. An inner commit is still undone when the outer one rolls back.
SqliteTransaction::SqliteTransaction(const SqliteConnection& connection) : _connection(connection) {
  _connection.Run("SAVEPOINT here");
}

SqliteTransaction::~SqliteTransaction() {
  if (!_open) return;
  try {
    // ROLLBACK TO undoes the changes but leaves the savepoint standing; RELEASE removes it.
    _connection.Run("ROLLBACK TO here; RELEASE here");
  } catch (const SqliteException&) {
    // After a severe error SQLite has taken back all of it already.
  }
}

void SqliteTransaction::Commit() {
  _connection.Run("RELEASE here");
  // Not reached when the release throws, so the destructor still rolls back.
  _open = false;
}
