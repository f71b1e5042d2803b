#include "localserver/ground/StoreFile.h"

#include "engine/base/Log.h"
#include "engine/base/Text.h"
#include "engine/reflect/Json.h"
#include "game/foundation/storage/Sqlite.h"

namespace Local {
namespace {

namespace fs = std::filesystem;

Engine::Path Beside(const Engine::Path& file, const char* ending) { return file.string() + ending; }
Engine::Path CopyOf(const Engine::Path& file) { return Beside(file, ".copy"); }

std::string FirstValue(const SqliteConnection& connection, std::string_view sql) {
  SqliteStatement statement = connection.Prepare(sql);
  return statement.Step() ? ToText(statement.Value(0)) : "";
}

// 0 only for a store that nothing was ever written to.
int LastIdOf(const SqliteConnection& connection) {
  return Engine::ParseInt32(FirstValue(connection, "PRAGMA user_version")).value_or(0);
}

// For a handler. On a full disk SQLite can't even read, and the store is sound: that error goes on.
[[noreturn]] void ThrowDamage(const SqliteException& error) {
  const std::string_view text = error.what();
  const auto tells = [&](std::string_view words) { return text.find(words) != std::string_view::npos; };
  if (!tells("malformed") && !tells("not a database")) throw;
  throw DamagedStore(error.what());
}

}  // namespace

StoreFile::StoreFile(const Engine::Path& file) : _file(file), _connection(std::make_unique<SqliteConnection>(file)) {
  try {
    if (const std::string health = FirstValue(*_connection, "PRAGMA quick_check(1)"); health != "ok") {
      throw DamagedStore(health);
    }
    // A large airline's week fills thousands of pages: there are fewer of these.
    _connection->Run(
        "PRAGMA page_size = 16384; PRAGMA journal_mode = WAL; PRAGMA synchronous = NORMAL; PRAGMA cache_size = -131072;"
        "CREATE TABLE IF NOT EXISTS rows (kind TEXT, id INTEGER, fields TEXT, PRIMARY KEY (kind, id)) WITHOUT ROWID");
    _lastId = LastIdOf(*_connection);
    // SQLite takes one that has lost its file or its journal for a new one, and the copy would be lost next.
    if (_lastId == 0 && fs::exists(CopyOf(file)) && LastIdOf(SqliteConnection(CopyOf(file))) != 0) {
      throw DamagedStore("It is gone or empty");
    }
  } catch (const SqliteException& error) {
    ThrowDamage(error);
  }
}

StoreFile::~StoreFile() = default;

void StoreFile::Read(std::string_view kind, const std::function<void(std::string_view)>& take) const {
  try {
    SqliteStatement rows = _connection->Prepare("SELECT fields FROM rows WHERE kind = ? ORDER BY id");
    rows.Bind(1, std::string(kind));
    while (rows.Step()) take(ToText(rows.Value(0)));
  } catch (const SqliteException& error) {
    ThrowDamage(error);
  } catch (const Engine::JsonError& error) {
    throw DamagedStore(error.what());
  }
}

void StoreFile::Write(std::span<const Change> changes, int lastId) {
  SqliteTransaction transaction(*_connection);
  SqliteStatement put = _connection->Prepare("REPLACE INTO rows VALUES (?, ?, ?)");
  SqliteStatement remove = _connection->Prepare("DELETE FROM rows WHERE kind = ? AND id >= ? AND id < ?");
  for (const auto& [type, id, end, row] : changes) {
    SqliteStatement& statement = row ? put : remove;
    statement.Bind(1, std::string(type.table().name));
    statement.Bind(2, std::int64_t{id});
    statement.Bind(3, row ? SqliteValue(Engine::WriteJson(type, row)) : std::int64_t{end});
    statement.Step();
    statement.Reset();
  }
  if (lastId != _lastId) _connection->Run("PRAGMA user_version = " + Engine::WriteNumber(lastId));
  transaction.Commit();
  _lastId = lastId;
}

// And what the last run has left in the journal goes into the file itself, which may lose the journal from then on.
// A disk may have room to play and none for a second store: then the copy of an earlier start stays.
void StoreFile::MakeCopy() const {
  const Engine::Path unfinished = Beside(_file, ".new");
  fs::remove(unfinished);
  try {
    _connection->Run("PRAGMA wal_checkpoint(TRUNCATE); VACUUM INTO " + SqlLiteral(unfinished.string()));
    fs::rename(unfinished, CopyOf(_file));
  } catch (const SqliteException& error) {
    Engine::LogError(Engine::Format("{0} can't be copied: {1}", _file.string(), error.what()));
    fs::remove(unfinished);
  }
}

void StoreFile::SetAside(const Engine::Path& file) {
  Engine::Path aside = Beside(file, ".damaged");
  for (int number = 2; fs::exists(aside); ++number) aside = Beside(file, ".damaged") += Engine::WriteNumber(number);
  for (const char* ending : {"", "-wal", "-shm"}) {
    if (fs::exists(Beside(file, ending))) fs::rename(Beside(file, ending), Beside(aside, ending));
  }
}

void StoreFile::BringBackCopy(const Engine::Path& file) {
  if (fs::exists(CopyOf(file))) fs::rename(CopyOf(file), file);
}

}  // namespace Local
