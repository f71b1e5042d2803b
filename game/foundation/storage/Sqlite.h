#pragma once

#include <cstdint>
#include <memory>
#include <stdexcept>
#include <string>
#include <string_view>
#include <variant>

#include "engine/base/Files.h"

struct sqlite3;
struct sqlite3_stmt;

class SqliteException : public std::runtime_error {
 public:
  using std::runtime_error::runtime_error;
};

struct SqliteBlob {
  std::string bytes;
  bool operator==(const SqliteBlob&) const = default;
};

// What a database holds in one place; the first stands for NULL.
using SqliteValue = std::variant<std::monostate, std::int64_t, double, std::string, SqliteBlob>;

std::string ToText(const SqliteValue& value);      // nothing: an empty text
std::string SqlLiteral(const SqliteValue& value);  // to be put into a statement

// One statement of an open connection. Whatever goes wrong throws SqliteException.
class SqliteStatement {
 public:
  // `sql` is moved behind the statement that it begins with.
  SqliteStatement(sqlite3* connection, std::string_view& sql);

  explicit operator bool() const { return _statement != nullptr; }  // false: there was nothing but blanks
  void Bind(int place, const SqliteValue& value);                   // the first place is 1
  bool Step();                                                      // false: there are no more rows
  void Reset();                                                     // to be bound and run again

  int ColumnCount() const;
  std::string ColumnName(int column) const;
  SqliteValue Value(int column) const;

 private:
  struct Finalize {
    void operator()(sqlite3_stmt* statement) const;
  };
  std::unique_ptr<sqlite3_stmt, Finalize> _statement;
};

// An open file, made when it is missing. Another program that writes it is waited for, but not for ever.
class SqliteConnection {
 public:
  explicit SqliteConnection(const Engine::Path& file);

  SqliteStatement Prepare(std::string_view sql) const { return {_connection.get(), sql}; }
  void Run(std::string_view sql) const;  // one statement after the other; their rows are dropped
  int ChangedRows() const;               // by the last statement

 private:
  struct Close {
    void operator()(sqlite3* connection) const;
  };
  std::unique_ptr<sqlite3, Close> _connection;
};

// All that happens while it lives is taken back, unless it is committed. One may stand inside another.
class SqliteTransaction {
 public:
  explicit SqliteTransaction(const SqliteConnection& connection);
  ~SqliteTransaction();
  SqliteTransaction(const SqliteTransaction&) = delete;
  SqliteTransaction& operator=(const SqliteTransaction&) = delete;
  void Commit();

 private:
  const SqliteConnection& _connection;
  bool _open = true;
};
