#pragma once

#include <concepts>
#include <cstddef>
#include <optional>
#include <string>
#include <string_view>
#include <type_traits>
#include <utility>
#include <vector>

#include "game/foundation/Engine.h"
#include "game/foundation/storage/Sqlite.h"

// SQL written as sentences:
//
//   Database::Select("Key", "Url").From("saved_image_data").Where("\"Key\" = ?", key).Limit(1)
//
// Values never become a part of the text: a statement has a "?" in their place and takes them along.
namespace SQLHerald {

// A statement, or a part of one, as SQLite gets it.
struct Query {
  std::string text;
  std::vector<SqliteValue> values;

  Query& operator+=(std::string_view more);
  Query& operator+=(const Query& more);
  bool operator==(const Query&) const = default;
};

// What was written "true" and "false" comes back as such. Texts are kept as they are, whatever they look like.
template <class T>
SqliteValue ToSqlite(const T& value) {
  if constexpr (std::is_same_v<T, bool>) {
    return std::string(value ? "true" : "false");
  } else if constexpr (std::is_convertible_v<T, SqliteValue>) {
    return value;
  } else if constexpr (std::is_integral_v<T> || std::is_enum_v<T>) {
    return static_cast<std::int64_t>(value);
  } else if constexpr (std::is_floating_point_v<T>) {
    return static_cast<double>(value);
  } else if constexpr (std::is_convertible_v<T, std::string_view>) {
    return std::string(std::string_view(value));
  } else {
    return value ? ToSqlite(*value) : SqliteValue();  // an optional
  }
}

// SQL that stands in the code: nothing else becomes one. Values from elsewhere go in at its "?".
class Expression {
 public:
  struct Text {
    template <std::convertible_to<std::string_view> T>
    consteval Text(const T& text) : text(text) {}
    std::string_view text;
  };
  template <class... Values>
  explicit Expression(Text text, const Values&... values) : _query{std::string(text.text), {ToSqlite(values)...}} {}

  operator const Query&() const { return _query; }

 private:
  Query _query;
};

// Quoted, or an expression. Of "table.column" only the column is.
class ColumnName {
 public:
  template <std::convertible_to<std::string_view> T>
  ColumnName(const T& name) : ColumnName(std::string_view(name), Escaped()) {}
  ColumnName(const Expression& expression) : _expression(static_cast<const Query&>(expression)) {}

  const Query& Expression() const { return _expression; }

 private:
  struct Escaped {};
  ColumnName(std::string_view name, Escaped);
  Query _expression;
};
using ColumnNames = std::vector<ColumnName>;

// Quoted where it has to be.
class TableReference {
 public:
  template <std::convertible_to<std::string_view> T>
  TableReference(const T& name) : TableReference(std::string_view(name), Escaped()) {}
  TableReference As(std::string_view alias) const;

  const std::string& Text() const { return _text; }

 private:
  struct Escaped {};
  TableReference(std::string_view name, Escaped);
  std::string _text;
};

enum class TypeAffinity { Text, Integer, Real, Blob, Numeric };
enum class OrderType { Ascending, Descending };

// The ends of several commands. Saying one of them again replaces it.
class Ending {
 protected:
  void SetWhere(const Query& condition);
  void AddToWhere(std::string_view word, const Query& condition);
  void AppendEnding(Query& query) const;

  Query _where;
  std::string _orderBy;
  std::string _limit;
  static std::string TextOf(std::optional<OrderType> order);
};

template <class Command>
class EndingOf : public Ending {
 public:
  template <class... Values>
  Command& Where(Expression::Text condition, const Values&... values) {
    SetWhere(Expression(condition, values...));
    return Self();
  }
  template <class... Values>
  Command& And(Expression::Text condition, const Values&... values) {
    AddToWhere("AND", Expression(condition, values...));
    return Self();
  }
  template <class... Values>
  Command& Or(Expression::Text condition, const Values&... values) {
    AddToWhere("OR", Expression(condition, values...));
    return Self();
  }
  Command& OrderBy(Expression::Text term, std::optional<OrderType> order = {}) {
    _orderBy = "\nORDER BY " + std::string(term.text) + TextOf(order);
    return Self();
  }
  Command& Limit(int count) {
    _limit = Format("\nLIMIT 0, {0}", count);
    return Self();
  }

 private:
  Command& Self() { return static_cast<Command&>(*this); }
};

class Select : public EndingOf<Select> {
 public:
  explicit Select(ColumnNames columns = {}) : _columns(std::move(columns)) {}  // none: all

  Select& Distinct();
  Select& From(const TableReference& table);
  Select& InnerJoin(const TableReference& table, const ColumnName& usingColumn);
  Select& InnerJoinOn(const TableReference& table, Expression::Text condition);

  Query ToQuery() const;
  operator Query() const { return ToQuery(); }

 private:
  ColumnNames _columns;
  bool _distinct = false;
  std::string _from;
  Query _joins;
};

class InsertInto {
 public:
  explicit InsertInto(const TableReference& table, bool orReplace = false) : _table(table), _orReplace(orReplace) {}

  InsertInto& OrReplace();
  InsertInto& Columns(ColumnNames columns);
  template <class... Values>
  InsertInto& AddValues(const Values&... values) {  // one row; an Expression goes in as it is
    _rows.push_back({Place(values)...});
    return *this;
  }
  // The fields of the records as columns, in place of what was said before.
  template <class T>
  InsertInto& Entities(const std::vector<T>& entities, bool leaveOutEmptyColumns = false) {
    std::vector<const void*> records;
    for (const T& entity : entities) records.push_back(&entity);
    SetEntities(Engine::TableOf<T>(), records, leaveOutEmptyColumns);
    return *this;
  }
  InsertInto& DefaultValues();
  InsertInto& OnConflict(Expression::Text clause);
  // Without a row the command does nothing. Else it inserts one of default values.
  InsertInto& IgnoreIfValuesAreNullOrEmpty();

  bool DoesNothing() const { return _ignoreIfEmpty && _rows.empty(); }
  Query ToQuery() const;
  // As many statements as the number of values takes.
  std::vector<Query> ToQueries() const;

 private:
  using Row = std::vector<Query>;

  template <class T>
  static Query Place(const T& value) {
    if constexpr (std::is_same_v<T, Expression>) {
      return value;
    } else {
      return {"?", {ToSqlite(value)}};
    }
  }
  void SetEntities(const Engine::Table& table, const std::vector<const void*>& records, bool leaveOutEmptyColumns);
  Query ToQuery(std::size_t firstRow, std::size_t rowCount) const;

  TableReference _table;
  bool _orReplace;
  bool _ignoreIfEmpty = false;
  ColumnNames _columns;
  std::vector<Row> _rows;
  std::string _onConflict;
};

class Update : public EndingOf<Update> {
 public:
  explicit Update(const TableReference& table) : _table(table) {}

  template <class T>
  Update& Set(const ColumnName& column, const T& value) {
    return SetTo(column, {"?", {ToSqlite(value)}});
  }
  Update& Set(const ColumnName& column, const Expression& value) { return SetTo(column, value); }

  Query ToQuery() const;
  operator Query() const { return ToQuery(); }

 private:
  Update& SetTo(const ColumnName& column, const Query& value);

  TableReference _table;
  Query _targets;
};

class Delete : public EndingOf<Delete> {
 public:
  explicit Delete(const TableReference& table) : _table(table) {}
  Query ToQuery() const;
  operator Query() const { return ToQuery(); }

 private:
  TableReference _table;
};

class Column {
 public:
  Column(std::string_view name, TypeAffinity type);  // throws std::invalid_argument for a name with a point

  Column& PrimaryKey(std::optional<OrderType> order = {}, bool autoIncrement = false);
  Column& Unique();
  Column& NotNull();
  template <class T>
  Column& Default(const T& value) {
    _text += " DEFAULT " + SqlLiteral(ToSqlite(value));
    return *this;
  }
  const std::string& Text() const { return _text; }

 private:
  std::string _text;
};

class ForeignKey {
 public:
  enum class OnDeleteUpdateAction { SetNull, SetDefault, Cascade, Restrict, NoAction };

  ForeignKey(const ColumnNames& columns, const TableReference& table, const ColumnNames& foreignColumns);
  ForeignKey& OnDelete(OnDeleteUpdateAction action);
  const std::string& Text() const { return _text; }

 private:
  std::string _text;
};

class CreateTable {
 public:
  explicit CreateTable(const TableReference& table) : _table(table) {}

  CreateTable& IfNotExists();
  CreateTable& AddColumn(const Column& column);
  CreateTable& AddForeignKey(const ForeignKey& foreignKey);  // after the columns

  Query ToQuery() const;
  operator Query() const { return ToQuery(); }

 private:
  TableReference _table;
  bool _ifNotExists = false;
  std::vector<std::string> _parts;
};

class CreateIndex {
 public:
  explicit CreateIndex(const TableReference& name) : _name(name.Text()) {}

  CreateIndex& IfNotExists();
  CreateIndex& On(const TableReference& table);
  CreateIndex& Columns(const ColumnNames& columns);
  CreateIndex& Where(Expression::Text condition);

  Query ToQuery() const;
  operator Query() const { return ToQuery(); }

 private:
  std::string _name;
  bool _ifNotExists = false;
  std::string _on;
  std::string _columns;
  std::string _where;
};

// The columns of a record's fields, those of its bases first.
std::vector<std::string> ColumnsOf(const Engine::Table& table);
template <class T>
std::vector<std::string> ColumnsOf() {
  return ColumnsOf(Engine::TableOf<T>());
}

}  // namespace SQLHerald
