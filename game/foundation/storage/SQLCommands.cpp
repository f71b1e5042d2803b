/*
 * Builds SQLite statements from chained calls. A Query pairs a text with the values for its "?"
 * marks, and appending one to another joins both in the same order, which keeps marks and values
 * matched. The builders collect their clauses in members, and ToQuery puts them in the order that
 * SQL demands, so most clauses may be given in any order. Records become rows through their
 * reflected field tables: ColumnsOf gives the names and AddValues the values, and the two must
 * walk the fields alike.
 */
#include "game/foundation/storage/SQLCommands.h"

#include <algorithm>
#include <cctype>
#include <stdexcept>

#include "engine/reflect/Json.h"

namespace SQLHerald {
namespace {

constexpr std::size_t MostValuesInAStatement = 30'000;  // SQLite takes 32,766

// A quote inside a name is doubled, as SQL wants it: a"b becomes "a""b".
std::string Quoted(std::string_view name) { return "\"" + Engine::ReplaceAll(name, "\"", "\"\"") + "\""; }

template <class Parts>
Query JoinQueries(const Parts& parts, std::string_view separator) {
  Query joined;
  for (const Query& part : parts) {
    // Recognises the first part by its address, so the loop has to go by reference. No parts give
    // an empty query.
    if (&part != &parts.front()) joined += separator;
    joined += part;
  }
  return joined;
}

Query List(const ColumnNames& columns) {
  std::vector<Query> names;
  for (const ColumnName& column : columns) names.push_back(column.Expression());
  return JoinQueries(names, ",");
}
// No columns give an empty text rather than "()", which SQL doesn't accept.
std::string InParentheses(const ColumnNames& columns) { return columns.empty() ? "" : "(" + List(columns).text + ")"; }

// Asked by both ColumnsOf and AddValues. If they chose fields differently, values would land under
// the wrong names.
bool HasColumn(const Engine::Field& field) {
  return field.type->kind != Engine::Kind::None && field.type->kind != Engine::Kind::Reference;
}

SqliteValue ValueOf(const Engine::Type& type, const void* value) {
  switch (type.kind) {
    case Engine::Kind::Text: return *static_cast<const std::string*>(value);
    case Engine::Kind::Value: return type.text->write(value);
    case Engine::Kind::Float: return static_cast<double>(*static_cast<const float*>(value));
    case Engine::Kind::Double: return *static_cast<const double*>(value);
    case Engine::Kind::Optional: {
      const void* inner = type.optional->get(value);
      // An empty optional becomes the empty value, which SetEntities looks for when it leaves out
      // columns.
      return inner ? ValueOf(*type.element, inner) : SqliteValue();
    }
    default: {
      // Whatever has no case above goes through JSON: 42 is stored as an integer, while a list
      // such as [1,2] stays a text.
      std::string json = Engine::WriteJson(type, value);
      const auto number = Engine::ParseInt64(json);
      return number ? SqliteValue(*number) : SqliteValue(std::move(json));
    }
  }
}

void AddValues(const Engine::Table& table, const void* record, std::vector<Query>& row) {
  const char* const start = static_cast<const char*>(record);
  // The base's fields come first, as in ColumnsOf. Its part of the record begins at baseOffset,
  // and the offsets in its table count from there.
  if (table.base) AddValues(*table.base, start + table.baseOffset, row);
  for (const Engine::Field& field : table.fields) {
    if (HasColumn(field)) row.push_back({"?", {ValueOf(*field.type, start + field.offset)}});
  }
}

}  // namespace

Query& Query::operator+=(std::string_view more) {
  text += more;
  return *this;
}
Query& Query::operator+=(const Query& more) {
  text += more.text;
  // The same order as in the text: SQLite hands out values to "?" marks from left to right.
  values.insert(values.end(), more.values.begin(), more.values.end());
  return *this;
}

ColumnName::ColumnName(std::string_view name, Escaped) {
  const std::size_t point = name.find('.');
  if (name == "*") {
    _expression.text = name;
  } else if (point != std::string_view::npos && point > 0 && point + 1 < name.size()) {
    _expression.text = std::string(name.substr(0, point + 1)) + Quoted(name.substr(point + 1));
  } else {
    _expression.text = Quoted(name);
  }
}

TableReference::TableReference(std::string_view name, Escaped) : _text(name) {
  const auto isPlain = [](char c) { return std::isalnum(static_cast<unsigned char>(c)) || c == '_'; };
  // Letters, digits and "_" stand as they are; one other character, such as a space or a point,
  // makes the whole name a literal.
  if (!std::all_of(name.begin(), name.end(), isPlain)) _text = SqlLiteral(_text);
}
TableReference TableReference::As(std::string_view alias) const {
  TableReference named = *this;
  named._text += " AS " + TableReference(alias)._text;
  return named;
}

std::string Ending::TextOf(std::optional<OrderType> order) {
  if (!order) return "";
  return *order == OrderType::Ascending ? " ASC" : " DESC";
}
// Starts the clause anew, dropping an earlier condition. AddToWhere extends it with a word such as
// AND and writes no WHERE itself, so this comes first.
void Ending::SetWhere(const Query& condition) {
  _where = {"\nWHERE ", {}};
  AddToWhere("", condition);
}
void Ending::AddToWhere(std::string_view word, const Query& condition) {
  if (!word.empty()) _where += " " + std::string(word);
  _where += " ";
  _where += condition;
}
// SQL wants WHERE, ORDER BY and LIMIT in this order, whatever the order of the calls was.
void Ending::AppendEnding(Query& query) const {
  query += _where;
  query += _orderBy;
  query += _limit;
}

Select& Select::Distinct() {
  _distinct = true;
  return *this;
}
Select& Select::From(const TableReference& table) {
  _from = "\nFROM " + table.Text();
  return *this;
}
Select& Select::InnerJoin(const TableReference& table, const ColumnName& usingColumn) {
  _joins += Format("\nINNER JOIN {0} USING ({1})", table.Text(), usingColumn.Expression().text);
  return *this;
}
Select& Select::InnerJoinOn(const TableReference& table, Expression::Text condition) {
  _joins += Format("\nINNER JOIN {0} ON {1}", table.Text(), condition.text);
  return *this;
}
Query Select::ToQuery() const {
  Query query{_distinct ? "SELECT DISTINCT " : "SELECT ", {}};
  // Without columns the query selects all of them.
  query += _columns.empty() ? Query{"*", {}} : List(_columns);
  query += _from;
  query += _joins;
  AppendEnding(query);
  return query;
}

InsertInto& InsertInto::OrReplace() {
  _orReplace = true;
  return *this;
}
InsertInto& InsertInto::Columns(ColumnNames columns) {
  _columns = std::move(columns);
  return *this;
}
InsertInto& InsertInto::DefaultValues() {
  // Without rows, ToQuery writes DEFAULT VALUES, so both lists have to be empty.
  _columns.clear();
  _rows.clear();
  return *this;
}
InsertInto& InsertInto::OnConflict(Expression::Text clause) {
  // Adds to earlier clauses instead of replacing them.
  _onConflict += "\nON CONFLICT " + std::string(clause.text);
  return *this;
}
InsertInto& InsertInto::IgnoreIfValuesAreNullOrEmpty() {
  _ignoreIfEmpty = true;
  return *this;
}

void InsertInto::SetEntities(const Engine::Table& table, const std::vector<const void*>& records,
                             bool leaveOutEmptyColumns) {
  // Drops columns and rows from earlier calls, so that the names below belong to these records
  // alone.
  DefaultValues();
  if (records.empty()) return;
  const std::vector<std::string> names = ColumnsOf(table);
  _columns.assign(names.begin(), names.end());
  for (const void* record : records) SQLHerald::AddValues(table, record, _rows.emplace_back());
  if (!leaveOutEmptyColumns) return;

  // From the last column to the first, so that erasing one doesn't move those still to be looked
  // at. A column goes if it is empty in all rows; if one row has a value, the others keep their
  // empty one, since the rows of an INSERT share its columns.
  for (std::size_t column = _columns.size(); column-- > 0;) {
    const auto isEmpty = [column](const Row& row) { return row[column].values[0] == SqliteValue(); };
    if (!std::all_of(_rows.begin(), _rows.end(), isEmpty)) continue;
    const auto place = static_cast<std::ptrdiff_t>(column);
    _columns.erase(_columns.begin() + place);
    for (Row& row : _rows) row.erase(row.begin() + place);
  }
}

// The range must lie within _rows. The conflict clause is written in each part, so a split insert
// behaves alike throughout.
Query InsertInto::ToQuery(std::size_t firstRow, std::size_t rowCount) const {
  Query query{_orReplace ? "INSERT OR REPLACE INTO " : "INSERT INTO ", {}};
  query += _table.Text() + " " + InParentheses(_columns);
  std::vector<Query> rows;
  for (std::size_t i = firstRow; i < firstRow + rowCount; ++i) {
    Query& row = rows.emplace_back(Query{"(", {}});
    row += JoinQueries(_rows[i], ",");
    row += ")";
  }
  query += rows.empty() ? "DEFAULT VALUES" : rows.size() == 1 ? "\nVALUES " : "\nVALUES\n\t";
  query += JoinQueries(rows, ",\n\t");
  query += _onConflict;
  query += ";";
  return query;
}
Query InsertInto::ToQuery() const { return ToQuery(0, _rows.size()); }

std::vector<Query> InsertInto::ToQueries() const {
  if (_rows.empty()) return {ToQuery()};
  // Rows of 7 values allow 30,000 / 7 = 4,285 at once, so 10,000 rows make statements of 4,285,
  // 4,285 and 1,430. The inner max avoids dividing by zero, the outer one keeps the loop moving
  // when a single row exceeds the limit. The first row's width stands for all.
  const std::size_t rowsAtOnce =
      std::max<std::size_t>(MostValuesInAStatement / std::max<std::size_t>(_rows[0].size(), 1), 1);
  std::vector<Query> queries;
  for (std::size_t i = 0; i < _rows.size(); i += rowsAtOnce) {
    queries.push_back(ToQuery(i, std::min(rowsAtOnce, _rows.size() - i)));
  }
  return queries;
}

Update& Update::SetTo(const ColumnName& column, const Query& value) {
  // The first call opens the clause and later ones continue it with a comma.
  _targets += _targets.text.empty() ? "\nSET " : ",\n\t";
  _targets += column.Expression();
  _targets += " = ";
  _targets += value;
  return *this;
}
Query Update::ToQuery() const {
  Query query{"UPDATE " + _table.Text(), {}};
  // The new values go before those of the condition, as their "?" marks do in the text.
  query += _targets;
  AppendEnding(query);
  query += ";";
  return query;
}

Query Delete::ToQuery() const {
  Query query{"DELETE FROM " + _table.Text(), {}};
  // Without a condition the statement deletes all rows of the table.
  AppendEnding(query);
  query += ";";
  return query;
}

Column::Column(std::string_view name, TypeAffinity type) {
  // Indexed by TypeAffinity, so the order has to follow the enumerators.
  static constexpr const char* Types[] = {"TEXT", "INTEGER", "REAL", "BLOB", "NUMERIC"};
  // ColumnName would take a point for the divide between table and column, which a column
  // definition can't have.
  if (name.find('.') != std::string_view::npos) throw std::invalid_argument("ColumnName can not contains (.)");
  _text = ColumnName(name).Expression().text + " " + Types[static_cast<int>(type)];
}
Column& Column::PrimaryKey(std::optional<OrderType> order, bool autoIncrement) {
  // The order of these words is SQLite's: direction first, then AUTOINCREMENT, which it accepts
  // for an INTEGER primary key alone.
  _text += " PRIMARY KEY";
  if (order) _text += *order == OrderType::Ascending ? " ASC" : " DESC";
  if (autoIncrement) _text += " AUTOINCREMENT";
  return *this;
}
Column& Column::Unique() {
  _text += " UNIQUE";
  return *this;
}
Column& Column::NotNull() {
  _text += " NOT NULL";
  return *this;
}

ForeignKey::ForeignKey(const ColumnNames& columns, const TableReference& table, const ColumnNames& foreignColumns)
    : _text("FOREIGN KEY " + InParentheses(columns) + " REFERENCES " + table.Text() + InParentheses(foreignColumns)) {}
ForeignKey& ForeignKey::OnDelete(OnDeleteUpdateAction action) {
  // In the order of OnDeleteUpdateAction, whose value is the index.
  static constexpr const char* Actions[] = {"SET NULL", "SET DEFAULT", "CASCADE", "RESTRICT", "NO ACTION"};
  _text += std::string(" ON DELETE ") + Actions[static_cast<int>(action)];
  return *this;
}

CreateTable& CreateTable::IfNotExists() {
  _ifNotExists = true;
  return *this;
}
CreateTable& CreateTable::AddColumn(const Column& column) {
  // Columns and foreign keys share one list and are written in the order of the calls. SQLite
  // wants the columns first, so add them before any foreign key.
  _parts.push_back(column.Text());
  return *this;
}
CreateTable& CreateTable::AddForeignKey(const ForeignKey& foreignKey) {
  _parts.push_back(foreignKey.Text());
  return *this;
}
Query CreateTable::ToQuery() const {
  return {Format("CREATE TABLE{0} {1} (\n\t{2}\n);", _ifNotExists ? " IF NOT EXISTS" : "", _table.Text(),
                 Join(_parts, ",\n\t")),
          {}};
}

CreateIndex& CreateIndex::IfNotExists() {
  _ifNotExists = true;
  return *this;
}
CreateIndex& CreateIndex::On(const TableReference& table) {
  _on = table.Text();
  return *this;
}
CreateIndex& CreateIndex::Columns(const ColumnNames& columns) {
  _columns = InParentheses(columns);
  return *this;
}
CreateIndex& CreateIndex::Where(Expression::Text condition) {
  // Makes a partial index, of the rows that meet the condition. The text goes in as it is, without
  // values, and a second call replaces the first.
  _where = "\nWHERE  " + std::string(condition.text);
  return *this;
}
Query CreateIndex::ToQuery() const {
  return {Format("CREATE INDEX{0} {1}\n ON {2} {3}{4};", _ifNotExists ? " IF NOT EXISTS" : "", _name, _on, _columns,
                 _where),
          {}};
}

std::vector<std::string> ColumnsOf(const Engine::Table& table) {
  std::vector<std::string> names;
  // The base's names come first and recursively, to match the order in which AddValues writes the
  // values.
  if (table.base) names = ColumnsOf(*table.base);
  for (const Engine::Field& field : table.fields) {
    if (HasColumn(field)) names.emplace_back(field.name);
  }
  return names;
}

}  // namespace SQLHerald
