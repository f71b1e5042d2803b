/*
 * Keeps a database file in the save folder, makes it from a script among the assets when there is
 * none or it is damaged, and offers table operations that put SQL text together. SqliteDatabase
 * decides in its constructor whether the file can be used as it is; after that each operation
 * opens a connection of its own and closes it at the end. The selects go through Select,
 * ExecuteQuery and RowsOf, the changes through ExecuteNonQuery. Values are written by SqlLiteral,
 * but names and conditions go into the text as they come, so callers must pass valid SQL there.
 */
#include "game/foundation/storage/SQLiteAPI.h"

#include <algorithm>
#include <array>
#include <stdexcept>

#include "engine/base/Files.h"
#include "game/foundation/storage/PathHolder.h"

namespace {

constexpr std::size_t RowsInOneInsert = 50;

// A file without content is one that nobody has finished.
bool IsMade(const Engine::Path& file) {
  std::error_code missing;
  const auto size = std::filesystem::file_size(file, missing);
  return !missing && size > 0;
}

// One that is only busy, or can't be opened now, may be sound: that error goes on.
bool IsDamaged(const Engine::Path& file) {
  try {
    const SqliteConnection connection(file);
    // The argument lets SQLite stop at the first fault it finds; a sound file answers with one
    // row, "ok".
    SqliteStatement check = connection.Prepare("PRAGMA quick_check(1)");
    return !check.Step() || ToText(check.Value(0)) != "ok";
  } catch (const SqliteException& error) {
    // The errors are told apart by their text alone, so these words have to match the messages of
    // SqliteConnection. Whatever else is thrown counts as damage and makes the constructor move
    // the file away.
    if (Contains(error.what(), "locked") || Contains(error.what(), "Could not open")) throw;
    return true;
  }
}

void SetAside(const Engine::Path& file) {
  LogWarning(Format("The database {0} is damaged: it is begun anew", file.string()));
  // An earlier ".damaged" file is replaced, so only the latest one is kept.
  std::filesystem::rename(file, file.string() + ".damaged");
  std::filesystem::remove(file.string() + "-journal");  // it would be taken for that of the next file
}

// Logins and tokens are in it.
void MakePrivate(const Engine::Path& file) {
  using std::filesystem::perms;
  std::error_code ignored;  // some file systems know no rights
  // Without further options this replaces the rights, so group and others lose theirs.
  std::filesystem::permissions(file, perms::owner_read | perms::owner_write, ignored);
}

// An empty condition leaves out WHERE and a negative limit leaves out LIMIT, while a limit of 0 is
// written and gives no rows. Item "name", table "t", condition "id = 1" and limit 5 become "SELECT
// name FROM t WHERE id = 1 LIMIT 5;".
std::string Select(std::string_view item, std::string_view table, std::string_view condition, int limit) {
  std::string sql = Format("SELECT {0} FROM {1}", item, table);
  if (!condition.empty()) sql += Format(" WHERE {0}", condition);
  sql += " ";
  if (limit >= 0) sql += Format("LIMIT {0}", limit);
  return sql + ";";
}

std::vector<SQLiteAPIRow> RowsOf(const DataTable& table) {
  std::vector<SQLiteAPIRow> rows;
  for (const DataRow& dataRow : table.Rows) {
    SQLiteAPIRow& row = rows.emplace_back();
    // Counted from 0: the row is already in the list, so the first one sees a size of 1.
    row.rowNum = static_cast<int>(rows.size()) - 1;
    for (const auto& [name, value] : dataRow) row.listDatas.push_back({name, value});
  }
  return rows;
}

// Keeps the order of the list, which is what makes the n-th name of Names belong to the n-th value
// of Values.
template <class F>
std::string JoinEach(const std::vector<SQLiteAPIData>& datas, F&& write) {
  std::vector<std::string> parts;
  std::transform(datas.begin(), datas.end(), std::back_inserter(parts), write);
  return Join(parts, ",");
}
std::string Names(const std::vector<SQLiteAPIData>& datas) {
  return "(" + JoinEach(datas, [](const SQLiteAPIData& data) { return data.dataName; }) + ")";
}
std::string Values(const std::vector<SQLiteAPIData>& datas) {
  return "(" + JoinEach(datas, [](const SQLiteAPIData& data) { return SqlLiteral(data.dataValue); }) + ")";
}

std::string NameAndType(const SQLiteAPIColumn& column) {
  // The order has to be that of the enumerators of columnType, whose number is the index here; a
  // number of 6 or more makes at() throw std::out_of_range.
  static constexpr std::array Types = {"NULL", "INTEGER", "REAL", "TEXT", "INT", "NUMERIC"};
  return column.columnName + " " + Types.at(static_cast<std::size_t>(column.columnType));
}
std::string Definition(const SQLiteAPIColumn& column) {
  std::string sql = NameAndType(column);
  // autoIncrement counts only together with isPrimaryKey, and SQLite accepts AUTOINCREMENT only
  // for the type INTEGER, not for INT.
  if (column.isPrimaryKey) sql += column.autoIncrement ? " PRIMARY KEY AUTOINCREMENT" : " PRIMARY KEY";
  if (!column.foreignKeyName.empty()) {
    sql += Format(" CONSTRAINT {0} REFERENCES {1}", column.foreignKeyName, column.foreignKey);
  }
  return sql;
}

}  // namespace

void DataTable::AddRow(const std::vector<SqliteValue>& values) {
  // Checked before the row is added, so a wrong number of values leaves the table unchanged.
  // Columns has to be filled first.
  if (values.size() != Columns.size()) {
    throw std::out_of_range("The number of values in the row must match the number of column");
  }
  DataRow& row = Rows.emplace_back();
  for (std::size_t i = 0; i < values.size(); ++i) row.Set(Columns[i], values[i]);
}

SqliteDatabase::SqliteDatabase(std::string_view dbName) : _pathDB(Single<PathHolder>().SavePath() / dbName) {
  LogInformation(_pathDB.string());
  if (IsMade(_pathDB)) {
    MakePrivate(_pathDB);
    // A sound file is kept and the script is not run. A damaged one is moved away, and the code
    // below goes on as if there had been none.
    if (!IsDamaged(_pathDB)) return;
    SetAside(_pathDB);
  }

  // For a dbName of "game.db" this is "assets/foundation/storage/game.sql".
  const Engine::Path script = (Engine::Path("assets/foundation/storage") / dbName).replace_extension("sql");
  const auto content = Engine::ReadFile(script);
  // Without a script the constructor doesn't throw; CheckUsable then turns each statement away
  // with a log entry, and queries give an empty table.
  _canExQuery = content.has_value();
  if (!content) {
    LogError(Format("ERROR: there is no script for the database {0}: {1}", dbName, script.string()));
    return;
  }

  const SqliteConnection connection(_pathDB);
  // Set before the script runs, so the rights are narrowed before any content is written.
  MakePrivate(_pathDB);
  // A script that fails halfway leaves no tables behind, so the next start doesn't take a
  // half-made file for a finished one. The script must not begin or end a transaction itself.
  SqliteTransaction transaction(connection);
  connection.Run(*content);
  transaction.Commit();
}

bool SqliteDatabase::CheckUsable() const {
  if (!_canExQuery) LogError("ERROR: Can't execute the query, verify DB origin file");
  return _canExQuery;
}

void SqliteDatabase::ExecuteNonQuery(std::string_view query) const {
  if (!CheckUsable()) return;
  const SqliteConnection connection(_pathDB);
  connection.Prepare(query).Step();
}

DataTable SqliteDatabase::ExecuteQuery(std::string_view query) const {
  DataTable table;
  if (!CheckUsable()) return table;
  const SqliteConnection connection(_pathDB);
  SqliteStatement statement = connection.Prepare(query);
  // The names are known before the first step, so a result without rows still has its columns.
  for (int column = 0; column < statement.ColumnCount(); ++column)
    table.Columns.push_back(statement.ColumnName(column));
  while (statement.Step()) {
    std::vector<SqliteValue> values;
    for (int column = 0; column < statement.ColumnCount(); ++column) values.push_back(statement.Value(column));
    table.AddRow(values);
  }
  return table;
}

void SqliteDatabase::ExecuteScript(std::string_view script) const {
  if (CheckUsable()) SqliteConnection(_pathDB).Run(script);
}

SqliteValue SQLiteAPIRow::FindData(std::string_view dataName) const {
  // Searched from the back: of several columns with the same name, as a join may give, the last
  // one counts. A name that isn't there gives the same empty value as a NULL.
  const auto found = std::find_if(listDatas.rbegin(), listDatas.rend(),
                                  [&](const SQLiteAPIData& data) { return data.dataName == dataName; });
  return found == listDatas.rend() ? SqliteValue() : found->dataValue;
}

bool SQLiteAPI::isDatabaseAlreadyCreated(std::string_view dbName) {
  return std::filesystem::exists(Single<PathHolder>().SavePath() / dbName);
}

SQLiteAPI::Rows SQLiteAPI::SelectAllFromTable(std::string_view tableName, std::string_view condition, int limit) const {
  return SelectItemFromTable(tableName, "*", condition, limit);
}

SQLiteAPI::Rows SQLiteAPI::SelectItemFromTable(std::string_view tableName, std::string_view item,
                                               std::string_view condition, int limit) const {
  return RowsOf(ExecuteQuery(Select(item, tableName, condition, limit)));
}

// COUNT of a column passes over its NULLs, "*" counts all rows. The limit applies to the one row
// of the result, not to the rows counted: 200 rows with a limit of 5 still give 200. Without a
// result the count is 0.
int SQLiteAPI::CountLinesFromTable(std::string_view tableName, std::string_view item, std::string_view condition,
                                   int limit) const {
  const Rows rows = SelectItemFromTable(tableName, Format("COUNT({0})", item), condition, limit);
  const auto* count = rows.empty() ? nullptr : std::get_if<std::int64_t>(&rows[0].listDatas.at(0).dataValue);
  return count ? static_cast<int>(*count) : 0;
}

bool SQLiteAPI::IsTableExist(std::string_view tableName) const {
  const std::string condition = "type = 'table' AND name = " + SqlLiteral(std::string(tableName));
  return !SelectItemFromTable("sqlite_master", "name", condition).empty();
}

void SQLiteAPI::InsertValues(std::string_view table, const std::vector<SQLiteAPIData>& values) const {
  ExecuteNonQuery(Format("INSERT INTO {0}{1} VALUES{2};", table, Names(values), Values(values)));
}

// Empties the caller's list in steps: 120 rows go out as 50, 50 and 20. Each step is a statement
// of its own, so when the third fails, the first 100 rows stay in the table and the last 20 in the
// list.
void SQLiteAPI::InsertValues(std::string_view table, std::vector<SQLiteAPIRow>& rows) const {
  for (int request = 1; !rows.empty(); ++request) {
    const auto end = rows.begin() + static_cast<std::ptrdiff_t>(std::min(rows.size(), RowsInOneInsert));
    std::vector<std::string> lists;
    std::transform(rows.begin(), end, std::back_inserter(lists),
                   [](const SQLiteAPIRow& row) { return Values(row.listDatas); });
    LogInformation(Format("Request number {0}", request));
    // The names come from the first row of the step, so the other rows must have the same columns
    // in the same order.
    ExecuteNonQuery(Format("INSERT INTO {0}{1} VALUES{2};", table, Names(rows[0].listDatas), Join(lists, ",")));
    rows.erase(rows.begin(), end);
  }
}

// The condition must not be empty, as WHERE is always written.
void SQLiteAPI::UpdateTable(std::string_view table, const std::vector<SQLiteAPIData>& datas,
                            std::string_view condition) const {
  const std::string pairs =
      JoinEach(datas, [](const SQLiteAPIData& data) { return data.dataName + "=" + SqlLiteral(data.dataValue); });
  ExecuteNonQuery(Format("UPDATE {0} SET {1} WHERE {2};", table, pairs, condition));
}

// Empty conditions delete all rows of the table.
void SQLiteAPI::DeleteFromWhere(std::string_view table, std::string_view conditions) const {
  ExecuteNonQuery(Format("DELETE FROM {0}{1}{2};", table, conditions.empty() ? "" : " WHERE ", conditions));
}

void SQLiteAPI::CreateTable(std::string_view tableName, const std::vector<SQLiteAPIColumn>& listColumns) const {
  std::vector<std::string> definitions;
  std::transform(listColumns.begin(), listColumns.end(), std::back_inserter(definitions), Definition);
  ExecuteNonQuery(Format("CREATE TABLE {0}({1});", tableName, Join(definitions, ",")));
}

void SQLiteAPI::AddColumnToTable(std::string_view table, const SQLiteAPIColumn& column) const {
  // Only name and type are written: SQLite can't add a primary key column to an existing table,
  // and the key settings of the column are not used here.
  ExecuteNonQuery(Format("ALTER TABLE {0} ADD COLUMN {1};", table, NameAndType(column)));
}

void SQLiteAPI::RenameTable(std::string_view table, std::string_view newName) const {
  ExecuteNonQuery(Format("ALTER TABLE {0} RENAME TO {1};", table, newName));
}

void SQLiteAPI::DropTable(std::string_view table) const { ExecuteNonQuery(Format("DROP TABLE IF EXISTS {0};", table)); }
