/*
 * Keeps key-value pairs in a map and mirrors them in an SQLite table. The getters look only at the
 * map, which the constructor fills through Open and ReadAll. A change goes to the map first and
 * then through Store to Write, which copies the key's present state to the file. Keys whose write
 * failed gather in _refused until Save tries them again. A null _database means that the values
 * live in memory only.
 */
#include "engine/device/Preferences.h"

#include <fcntl.h>
#include <sqlite3.h>
#include <unistd.h>

#include <memory>

#include "engine/base/Log.h"
#include "engine/base/Text.h"

namespace Engine {
namespace {

constexpr int LongestWait = 1000;  // milliseconds, for another run that is just closing the file

using Statement = std::unique_ptr<sqlite3_stmt, int (*)(sqlite3_stmt*)>;

// Holds null when the SQL can't be prepared, for instance because the table is missing, so callers
// check it before use.
Statement Prepare(sqlite3* database, std::string_view sql) {
  sqlite3_stmt* statement = nullptr;
  sqlite3_prepare_v2(database, sql.data(), static_cast<int>(sql.size()), &statement, nullptr);
  return {statement, sqlite3_finalize};
}

// SQLITE_TRANSIENT makes SQLite copy the text, so the view needn't live until the step. The
// overloads cover the types that a Value can hold, and std::visit in Write picks among them.
void Bind(sqlite3_stmt* statement, int place, std::string_view text) {
  sqlite3_bind_text(statement, place, text.data(), static_cast<int>(text.size()), SQLITE_TRANSIENT);
}
void Bind(sqlite3_stmt* statement, int place, std::int32_t number) { sqlite3_bind_int(statement, place, number); }
void Bind(sqlite3_stmt* statement, int place, float number) { sqlite3_bind_double(statement, place, number); }

std::string TextAt(sqlite3_stmt* row, int column) {
  // The text is asked for before its size, because this call may convert the column and so change
  // the byte count.
  const auto* text = reinterpret_cast<const char*>(sqlite3_column_text(row, column));
  return {text ? text : "", static_cast<std::size_t>(sqlite3_column_bytes(row, column))};
}

// SQLITE_ERROR counts too: a preferences table without the expected columns fails that way. Codes
// for a busy file or a full disk don't, because the data may still be whole.
bool IsBroken(int code) { return code == SQLITE_NOTADB || code == SQLITE_CORRUPT || code == SQLITE_ERROR; }

// The database would be made readable for everybody.
void MakePrivateFile(const Path& file) {
  // O_EXCL leaves an existing file alone. A new one starts empty, which SQLite takes for a new
  // database, and SQLite gives the companion files the same permissions.
  const int made = ::open(file.c_str(), O_CREAT | O_EXCL | O_WRONLY | O_CLOEXEC, 0600);
  if (made >= 0) ::close(made);
}

void PutAside(const Path& file) {
  std::error_code ignored;
  std::filesystem::rename(file, file.string() + ".broken", ignored);
  // The old log must not stay beside the new database that takes over this name.
  for (const char* companion : {"-wal", "-shm"}) std::filesystem::remove(file.string() + companion, ignored);
}

}  // namespace

// Rows read before the damage was met stay in _values. If three were read, those three are stored
// in the new file, once the second ReadAll has made its table.
Preferences::Preferences(const Path& file) : _file(file) {
  Open();
  if (ReadAll()) return;
  LogError(Format("{0} is broken: what can't be read of it starts anew", _file.string()));
  Close();
  PutAside(_file);
  Open();
  ReadAll();
  for (const auto& [key, value] : _values) Store(key);
}

Preferences::~Preferences() {
  Save();
  Close();
}

void Preferences::Open() {
  MakePrivateFile(_file);
  // A full disk has no room for the index that several readers share. A single one does without.
  for (const char* readers : {"", "PRAGMA locking_mode = EXCLUSIVE;"}) {
    // Does nothing on the first pass. On the second it drops the connection whose settings failed,
    // as the locking mode has to be set before the log is first used.
    Close();
    if (sqlite3_open_v2(_file.c_str(), &_database, SQLITE_OPEN_READWRITE, nullptr) != SQLITE_OK) {
      // SQLite usually gives a handle even when opening fails, which is why the message can be
      // read from it and it still has to be closed.
      LogError(Format("{0} can't be opened: {1}", _file.string(), sqlite3_errmsg(_database)));
      return Close();
    }
    sqlite3_busy_timeout(_database, LongestWait);
    // Each change is in the hands of the system at once, and on the disk after a checkpoint.
    const std::string settings = std::string(readers) + "PRAGMA journal_mode = WAL; PRAGMA synchronous = NORMAL;";
    // Only an I/O error leads to the second pass. Other failures are left for ReadAll to meet.
    if (sqlite3_exec(_database, settings.c_str(), nullptr, nullptr, nullptr) != SQLITE_IOERR) return;
  }
}

void Preferences::Close() {
  // SQLite refuses to close while a statement is alive, so every Statement has to be gone by now.
  // In ReadAll the inner block sees to that.
  sqlite3_close(_database);
  _database = nullptr;
}

int Preferences::MakeTable() {
  constexpr const char* table = "CREATE TABLE IF NOT EXISTS preferences (key TEXT PRIMARY KEY, value)";
  return sqlite3_exec(_database, table, nullptr, nullptr, nullptr);
}

// False when the file is broken.
bool Preferences::ReadAll() {
  // Having no database isn't damage, so the constructor puts nothing aside.
  if (!_database) return true;
  int result = MakeTable();
  if (result == SQLITE_OK) {
    const Statement rows = Prepare(_database, "SELECT key, value FROM preferences");
    // A failed preparation skips the loop and leaves its error code to be judged below.
    result = rows ? SQLITE_ROW : sqlite3_errcode(_database);
    while (rows && (result = sqlite3_step(rows.get())) == SQLITE_ROW) {
      Value& value = _values[TextAt(rows.get(), 0)];
      switch (sqlite3_column_type(rows.get(), 1)) {
        case SQLITE_INTEGER: value = static_cast<std::int32_t>(sqlite3_column_int(rows.get(), 1)); break;
        case SQLITE_FLOAT: value = static_cast<float>(sqlite3_column_double(rows.get(), 1)); break;
        default: value = TextAt(rows.get(), 1);
      }
    }
  }
  if (IsBroken(result)) return false;
  std::error_code ignored;
  // SQLITE_DONE means that every row was read. An empty file has nothing to lose, so it stays open
  // even if making the table failed, and Save can try that again.
  if (result == SQLITE_DONE || std::filesystem::is_empty(_file, ignored)) return true;
  // It may be sound: what couldn't be read now must not be written over.
  LogError(Format("{0} can't be read, and stays as it is: {1}", _file.string(), sqlite3_errmsg(_database)));
  // Without a database, later changes stay in memory and the file isn't touched.
  Close();
  return true;
}

std::int32_t Preferences::GetInt(std::string_view key, std::int32_t otherwise) const {
  const auto found = _values.find(key);
  const auto* value = found == _values.end() ? nullptr : std::get_if<std::int32_t>(&found->second);
  return value ? *value : otherwise;
}

float Preferences::GetFloat(std::string_view key, float otherwise) const {
  const auto found = _values.find(key);
  const auto* value = found == _values.end() ? nullptr : std::get_if<float>(&found->second);
  return value ? *value : otherwise;
}

std::string Preferences::GetText(std::string_view key, std::string_view otherwise) const {
  const auto found = _values.find(key);
  const auto* value = found == _values.end() ? nullptr : std::get_if<std::string>(&found->second);
  return value ? *value : std::string(otherwise);
}

bool Preferences::Has(std::string_view key) const { return _values.find(key) != _values.end(); }

void Preferences::SetInt(const std::string& key, std::int32_t value) { Set(key, value); }
void Preferences::SetFloat(const std::string& key, float value) { Set(key, value); }
void Preferences::SetText(const std::string& key, std::string_view value) { Set(key, std::string(value)); }

void Preferences::Set(const std::string& key, Value value) {
  // A new key starts as the integer 0, so isNew is needed: otherwise SetInt(key, 0) would look
  // unchanged and never be stored. The comparison includes the type, so 1 and 1.0f differ.
  const auto [place, isNew] = _values.try_emplace(key);
  if (!isNew && place->second == value) return;
  place->second = std::move(value);
  Store(key);
}

void Preferences::Delete(const std::string& key) {
  // The key leaves the map first, and its absence makes Write delete the row.
  if (_values.erase(key) > 0) Store(key);
}

void Preferences::Save() {
  if (!_database) return;
  if (!_refused.empty()) MakeTable();  // a full disk may have refused that too
  // Retried before the checkpoint, so that what succeeds now is part of it. Write takes the
  // present value, not the one that was refused.
  std::erase_if(_refused, [this](const std::string& key) { return Write(key); });
  sqlite3_wal_checkpoint_v2(_database, nullptr, SQLITE_CHECKPOINT_PASSIVE, nullptr, nullptr);
}

void Preferences::Store(const std::string& key) {
  if (!_database || Write(key)) return;
  // Logged only while no other key is waiting, so a full disk doesn't fill the log with one line
  // per change.
  if (_refused.empty()) LogError(Format("{0} can't be written: {1}", _file.string(), sqlite3_errmsg(_database)));
  _refused.insert(key);
}

// Brings the file's entry to what the key holds now.
bool Preferences::Write(const std::string& key) {
  const auto found = _values.find(key);
  const Statement statement =
      Prepare(_database, found == _values.end() ? "DELETE FROM preferences WHERE key = ?1"
                                                : "INSERT OR REPLACE INTO preferences VALUES (?1, ?2)");
  if (!statement) return false;
  Bind(statement.get(), 1, key);
  // Only the INSERT has a second place to bind.
  if (found != _values.end()) std::visit([&](const auto& value) { Bind(statement.get(), 2, value); }, found->second);
  return sqlite3_step(statement.get()) == SQLITE_DONE;
}

}  // namespace Engine
