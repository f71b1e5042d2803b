#pragma once

#include <exception>
#include <functional>
#include <mutex>
#include <optional>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "engine/base/Files.h"
#include "game/foundation/Engine.h"
#include "game/foundation/storage/SQLCommands.h"

namespace SQLHerald {

// The statement came after Dispose.
class DatabaseClosedException : public SqliteException {
 public:
  using SqliteException::SqliteException;
};

enum class LoggingLevel { OFF = 0, FATAL = 5, ERROR = 10, WARN = 15, INFO = 20, VERBOSE = 25 };

// Where a statement runs: at once, or beside the frame loop, and its answer comes on a later frame.
enum class RunOn { ThisThread, Worker };

// An open database file with a version of its tables.
class Database {
 public:
  using Migration = std::function<void(Database& database)>;

  // `migrate` makes the tables of a new file or changes those of another version. It runs in one transaction with the
  // new version number: what fails, or is cut off, is as if nobody had opened the file.
  static Ptr<Database> Open(const Engine::Path& path, int version, const Migration& migrate = {});
  static void Drop(const Engine::Path& path);  // deletes the file

  static SQLHerald::CreateTable CreateTable(const TableReference& table) { return SQLHerald::CreateTable(table); }
  static SQLHerald::CreateIndex CreateIndex(const TableReference& name) { return SQLHerald::CreateIndex(name); }
  static SQLHerald::InsertInto InsertInto(const TableReference& table) { return SQLHerald::InsertInto(table); }
  static SQLHerald::InsertInto Replace(const TableReference& table) { return SQLHerald::InsertInto(table, true); }
  static SQLHerald::Update Update(const TableReference& table) { return SQLHerald::Update(table); }
  static SQLHerald::Delete Delete(const TableReference& table) { return SQLHerald::Delete(table); }
  template <class... Columns>
  static SQLHerald::Select Select(const Columns&... columns) {
    return SQLHerald::Select({ColumnName(columns)...});
  }
  template <class T>
  static SQLHerald::Select SelectEntity() {  // the columns of T's fields
    const std::vector<std::string> names = ColumnsOf<T>();
    return SQLHerald::Select(ColumnNames(names.begin(), names.end()));
  }

  const Engine::Path& Path() const { return _path; }
  bool CreatedWhenOpened() const { return _createdWhenOpened; }
  int Version() const { return _version; }  // that the file had; of a new file the one that was asked for
  SQLHerald::LoggingLevel LoggingLevel() const { return _loggingLevel; }
  void SetLoggingLevel(SQLHerald::LoggingLevel level) { _loggingLevel = level; }

  // Statements after it fail.
  void Dispose();
  void Drop();  // and deletes the file

  // At once, on this thread; any may call them. Errors are SqliteExceptions that tell the statement, too.
  int Write(const Query& query) { return Write(std::vector{query}); }
  int Write(const std::vector<Query>& queries);  // all or none; returns how many rows they have changed
  void Read(const Query& query, const std::function<void(const SqliteStatement& row)>& readRow);

 private:
  const SqliteConnection& Connection() const;

  Engine::Path _path;
  std::recursive_mutex _mutex;  // a row may be read while another one is
  std::optional<SqliteConnection> _connection;
  bool _createdWhenOpened = false;
  int _version = 0;
  SQLHerald::LoggingLevel _loggingLevel = SQLHerald::LoggingLevel::ERROR;
};

void ReadValue(const SqliteValue& value, const Engine::Type& type, void* to);  // throws Engine::JsonError
void ReadEntity(const SqliteStatement& row, const Engine::Table& table, void* record);

template <class T>
T ReadColumn(const SqliteStatement& row, int column) {
  T value{};
  ReadValue(row.Value(column), Engine::TypeOf<T>(), &value);
  return value;
}
template <class T>
struct RowReader {
  static T Read(const SqliteStatement& row) {
    if constexpr (Engine::Reflected<T>) {
      T entity{};
      ReadEntity(row, Engine::TableOf<T>(), &entity);
      return entity;
    } else {
      return ReadColumn<T>(row, 0);
    }
  }
};
template <class A, class B>
struct RowReader<std::pair<A, B>> {
  static std::pair<A, B> Read(const SqliteStatement& row) { return {ReadColumn<A>(row, 0), ReadColumn<B>(row, 1)}; }
};

// Logs the statement and how it fails, as far as the database's logging level lets it.
class LogStatement {
 public:
  LogStatement(const Ptr<Database>& database, std::string_view text) : _database(database), _text(text) {}
  template <class T>
  Observable<T> operator()(const Observable<T>& source) const {
    return source | Engine::DoOnSubscribe([*this] { Begin(); }) |
           Engine::DoOnError([*this](const std::exception_ptr& error) { Fail(error); });
  }

 private:
  void Begin() const;
  void Fail(const std::exception_ptr& error) const;

  Ptr<Database> _database;
  std::string _text;
};

template <class F>
auto Run(RunOn scheduler, F run) {
  return scheduler == RunOn::Worker ? Engine::OnWorker(run) : Defer([run] { return Just(run()); });
}

// One T a row: a record by the names of its fields; a plain value, or a pair of them, by the first columns. An error
// comes after the rows before it.
template <class T>
Observable<T> ToReadObservable(const Query& query, const Ptr<Database>& database, RunOn scheduler = RunOn::ThisThread) {
  const auto read = [=] {
    std::pair<std::vector<T>, std::exception_ptr> result;
    try {
      database->Read(query, [&](const SqliteStatement& row) { result.first.push_back(RowReader<T>::Read(row)); });
    } catch (const std::exception&) {
      result.second = std::current_exception();
    }
    return result;
  };
  return Run(scheduler, read) | FlatMap([](const std::vector<T>& rows, const std::exception_ptr& error) {
           return error ? Concat(Each(rows), Fail<T>(error)) : Each(rows);
         }) |
         LogStatement(database, query.text);
}
// After an error come an empty T and the completion.
template <class T>
Observable<T> ToReadObservableIgnoreParsingErrors(const Query& query, const Ptr<Database>& database,
                                                  const ActionOf<std::exception_ptr>& onParsingError,
                                                  RunOn scheduler = RunOn::ThisThread) {
  return ToReadObservable<T>(query, database, scheduler) | Catch([=](const std::exception_ptr& error) {
           onParsingError(error);
           return Just(T());
         });
}

// The number of changed rows.
Observable<int> ToWriteObservable(const std::vector<Query>& queries, const Ptr<Database>& database,
                                  RunOn scheduler = RunOn::ThisThread);
inline Observable<int> ToWriteObservable(const Query& query, const Ptr<Database>& database,
                                         RunOn scheduler = RunOn::ThisThread) {
  return ToWriteObservable(std::vector{query}, database, scheduler);
}
Observable<int> ToWriteObservable(const InsertInto& command, const Ptr<Database>& database,
                                  RunOn scheduler = RunOn::ThisThread);

// Dates in texts that sort by time: "2024-01-01T00:00:00Z".
std::string ToSqlString(const DateTime& date);
std::optional<DateTime> ToDateTimeFromSql(std::string_view text);  // local; none when it is written otherwise

}  // namespace SQLHerald
