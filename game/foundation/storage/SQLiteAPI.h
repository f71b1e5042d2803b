#pragma once

#include <cstddef>
#include <string>
#include <string_view>
#include <vector>

#include "game/foundation/Engine.h"
#include "game/foundation/storage/Sqlite.h"

// A simple way to small databases: statements made of names, conditions and values, each on a connection of its own.
// Conditions reach the statement as they stand: whoever puts a value into one writes it with SqlLiteral.

using DataRow = OrderedMap<std::string, SqliteValue>;  // by column

struct DataTable {
  std::vector<std::string> Columns;
  std::vector<DataRow> Rows;

  const DataRow& operator[](std::size_t row) const { return Rows.at(row); }
  void AddRow(const std::vector<SqliteValue>& values);  // in the order of the columns; throws std::out_of_range
};

// A file in the save folder. It is made on first use from the script of its name in assets/foundation/storage/; without
// one, no statement does anything but log an error. A damaged one is set aside and made anew.
class SqliteDatabase {
 public:
  explicit SqliteDatabase(std::string_view dbName);

  bool CanExQuery() const { return _canExQuery; }
  const Engine::Path& PathDB() const { return _pathDB; }

  void ExecuteNonQuery(std::string_view query) const;
  DataTable ExecuteQuery(std::string_view query) const;
  void ExecuteScript(std::string_view script) const;

 private:
  bool CheckUsable() const;

  Engine::Path _pathDB;
  bool _canExQuery = true;
};

struct SQLiteAPIData {
  std::string dataName;
  SqliteValue dataValue;
};

struct SQLiteAPIRow {
  int rowNum = 0;
  std::vector<SQLiteAPIData> listDatas;

  SqliteValue FindData(std::string_view dataName) const;  // the last of that name
};

struct SQLiteAPIColumn {
  enum class ColumnType { NULL_, INTEGER, REAL, TEXT, INT, NUMERIC };

  std::string columnName;
  ColumnType columnType = ColumnType::TEXT;
  bool isPrimaryKey = false;
  bool autoIncrement = false;
  std::string foreignKeyName;
  std::string foreignKey;
};

class SQLiteAPI {
 public:
  static constexpr int NoLimit = -1;
  using Rows = std::vector<SQLiteAPIRow>;

  explicit SQLiteAPI(std::string_view dbName) : _database(dbName) {}
  static bool isDatabaseAlreadyCreated(std::string_view dbName);

  Rows SelectAllFromTable(std::string_view tableName, std::string_view condition = "", int limit = NoLimit) const;
  Rows SelectItemFromTable(std::string_view tableName, std::string_view item, std::string_view condition = "",
                           int limit = NoLimit) const;
  int CountLinesFromTable(std::string_view tableName, std::string_view item, std::string_view condition = "",
                          int limit = NoLimit) const;
  bool IsTableExist(std::string_view tableName) const;

  void InsertValues(std::string_view table, const std::vector<SQLiteAPIData>& values) const;
  void InsertValues(std::string_view table, std::vector<SQLiteAPIRow>& rows) const;  // takes away what is written
  void UpdateTable(std::string_view table, const std::vector<SQLiteAPIData>& datas, std::string_view condition) const;
  void DeleteFromWhere(std::string_view table, std::string_view conditions) const;

  void CreateTable(std::string_view tableName, const std::vector<SQLiteAPIColumn>& listColumns) const;
  void AddColumnToTable(std::string_view table, const SQLiteAPIColumn& column) const;
  void RenameTable(std::string_view table, std::string_view newName) const;
  void DropTable(std::string_view table) const;

  void ExecuteNonQuery(std::string_view query) const { _database.ExecuteNonQuery(query); }
  DataTable ExecuteQuery(std::string_view query) const { return _database.ExecuteQuery(query); }
  void ExecuteScript(std::string_view script) const { _database.ExecuteScript(script); }

 private:
  SqliteDatabase _database;
};
