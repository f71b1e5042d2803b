/*
 * Checks the typed layer over SQLite: builders make queries, observables run them, and rows come
 * back as entities, pairs or plain values. The fixture opens a fresh database file with one table,
 * and its Read() and Write() helpers subscribe and collect the results at once. Further tests
 * cover failures, worker threads and migrations that break off. The last two need no database and
 * compare the exact SQL and date texts.
 */
#include "game/foundation/storage/SQLHerald.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "tests/support/GameTest.h"

namespace {

using namespace SQLHerald;
using testing::ElementsAre;

// The member key is stored in the column "Key", as FIELDS says; the others use their own names.
// The map goes into a text column as JSON.
struct Entry {
  std::string key;
  OrderedMap<std::string, int> counts;
  std::optional<std::string> role;
  bool isOpen = false;
  std::int64_t stars = 0;
  double price = 0;
  FIELDS(Entry, void, (key, "Key"), counts, role, isOpen, stars, price)
};

class CommandsOnADatabase : public testing::Test {
 protected:
  // Runs when Open() has to create the database. Column names must match the names in Entry's
  // FIELDS.
  static void MakeTables(Database& database) {
    database.Write(Database::CreateTable("entries")
                       .AddColumn(Column("Key", TypeAffinity::Text).PrimaryKey().NotNull())
                       .AddColumn({"counts", TypeAffinity::Text})
                       .AddColumn({"role", TypeAffinity::Text})
                       .AddColumn(Column("isOpen", TypeAffinity::Text).Default(false))
                       .AddColumn({"stars", TypeAffinity::Integer})
                       .AddColumn({"price", TypeAffinity::Real}));
  }
  template <class T>
  std::vector<T> Read(const Select& select) {
    std::vector<T> all;
    // The result is complete when Subscribe() returns, because the query runs on the calling
    // thread here. With RunOn::Worker, the lambda would write to a local that is already gone.
    ToReadObservable<T>(select, database) | Subscribe([&](const T& row) { all.push_back(row); });
    return all;
  }
  int Write(const InsertInto& insert) {
    // Tells "no answer came" apart from an answer of 0 rows.
    int changed = -1;
    ToWriteObservable(insert, database) | Subscribe([&](int rows) { changed = rows; });
    return changed;
  }

  GameTest game;
  Engine::Path file = game.Folder() / "commands.db";
  Ptr<Database> database = Database::Open(file, 1, &MakeTables);
};

// These texts look like numbers, NULL, SQL, JSON or quoted strings, and a guess at their type
// would change them: 007 would come back as 7. Each serves as key, map key and role at once. The
// last entry leaves its role unset, which must stay different from an empty text. Eleven texts and
// that entry make 12 rows.
TEST_F(CommandsOnADatabase, GiveBackEveryTextAsItWentIn) {
  std::vector<Entry> entries;
  for (const char* text :
       {"007", "NULL", "", "12.50", "it's", "'quoted'", "\"quoted\"", "`COUNT(*)`", "true", "{}", "é\n"}) {
    entries.push_back({text, {{text, 1}}, text, true, std::int64_t{1} << 60, 0.1});
  }
  entries.push_back({"without a role"});
  EXPECT_EQ(Write(Database::Replace("entries").Entities(entries)), 12);
  EXPECT_EQ(Read<Entry>(Database::SelectEntity<Entry>().From("entries")), entries);

  for (const Entry& entry : entries) {
    EXPECT_THAT(Read<std::string>(Database::Select("Key").From("entries").Where("\"Key\" = ?", entry.key)),
                ElementsAre(entry.key));
  }
}

// Six fields in 6000 rows make 36000 values, more than the 32766 parameters that SQLite takes in
// one statement by default. The rows must therefore be split over several statements and their
// counts added up.
TEST_F(CommandsOnADatabase, TakeMoreRowsThanOneStatementDoes) {
  std::vector<Entry> entries(6000);
  for (std::size_t i = 0; i < entries.size(); ++i) entries[i].key = WriteNumber(i);
  EXPECT_EQ(Write(Database::InsertInto("entries").Entities(entries)), 6000);
}

// An Expression goes into the SQL as it is and is worked out there, so b gets 3 and not the text
// "1 + 2".
TEST_F(CommandsOnADatabase, ReadPairsAndPlainValues) {
  Write(
      Database::InsertInto("entries").Columns({"Key", "stars"}).AddValues("a", 2).AddValues("b", Expression("1 + 2")));
  // The extra parentheses keep the comma between the template arguments from splitting the macro's
  // arguments.
  EXPECT_THAT((Read<std::pair<std::string, int>>(Database::Select("Key", "stars").From("entries"))),
              ElementsAre(std::pair("a", 2), std::pair("b", 3)));
  EXPECT_THAT(Read<int>(Database::Select(Expression("COUNT(*)")).From("entries")), ElementsAre(2));
}

// Without rows there is no valid INSERT to run. The subscriber still hears 0, where silence would
// leave -1.
TEST_F(CommandsOnADatabase, DoNothingWithoutRowsWhenToldSo) {
  EXPECT_EQ(Write(Database::Replace("entries").IgnoreIfValuesAreNullOrEmpty().Entities(std::vector<Entry>())), 0);
}

TEST_F(CommandsOnADatabase, FailWithTheirText) {
  game.ExpectError("no such table: nowhere (query: DELETE FROM nowhere;)");
  game.ExpectError("no such table: nowhere (query: SELECT");
  ToWriteObservable(Database::Delete("nowhere"), database) | Subscribe();

  std::string told;
  std::vector<int> rows;
  // The handler gets the error, and the subscriber gets one default value in place of rows, here
  // 0.
  ToReadObservableIgnoreParsingErrors<int>(Database::Select("a").From("nowhere"), database,
                                           [&](const std::exception_ptr& error) { told = Engine::Describe(error); }) |
      Subscribe([&](int row) { rows.push_back(row); });
  EXPECT_THAT(told, testing::HasSubstr("no such table"));
  EXPECT_THAT(rows, ElementsAre(0));
}

// isOpen is a text column, so a bound true must be written in the same form as the entity's field,
// or the comparison finds nothing.
TEST_F(CommandsOnADatabase, FindTheBooleansThatEntitiesWrote) {
  Write(Database::InsertInto("entries").Entities(std::vector{Entry{.key = "a", .isOpen = true}, Entry{.key = "b"}}));
  EXPECT_THAT(Read<std::string>(Database::Select("Key").From("entries").Where("isOpen = ?", true)), ElementsAre("a"));
}

// The row before the broken one is delivered as usual. The broken one is reported and a default
// Entry comes in its place, hence the empty key.
TEST_F(CommandsOnADatabase, KeepTheRowsBeforeAnUnreadableOne) {
  Write(Database::InsertInto("entries").Columns({"Key", "counts"}).AddValues("a", "{}").AddValues("b", "{broken"));
  game.ExpectError("Unreadable JSON");
  std::vector<std::string> keys;
  ToReadObservableIgnoreParsingErrors<Entry>(Database::SelectEntity<Entry>().From("entries"), database, [] {}) |
      Subscribe([&](const Entry& row) { keys.push_back(row.key); });
  EXPECT_THAT(keys, ElementsAre("a", ""));
}

TEST_F(CommandsOnADatabase, RunBesideTheFrames) {
  int changed = 0;
  ToWriteObservable(Database::InsertInto("entries").Columns({"Key"}).AddValues("a"), database, RunOn::Worker) |
      Subscribe([&](int rows) { changed = rows; });
  // The count arrives while frames go by. The limit of 1000 lets the test fail instead of hanging
  // when no answer comes.
  for (int i = 0; i < 1000 && !changed; ++i) game.Frames(1);
  EXPECT_EQ(changed, 1);
}

// The failing migration deletes all entries before it throws, and the row is there afterwards, so
// the deletion was rolled back together with the version. Version() tells what was found on
// opening: 1 inside the migration and also right after the successful one. The next Open() reads
// 2.
TEST_F(CommandsOnADatabase, KeepTheOldVersionWhenAMigrationFails) {
  Write(Database::InsertInto("entries").Columns({"Key"}).AddValues("a"));
  database->Dispose();
  const auto fail = [](Database& opened) {
    EXPECT_EQ(opened.Version(), 1);
    opened.Write(Database::Delete("entries"));
    throw std::runtime_error("cut off");
  };
  EXPECT_THROW(Database::Open(file, 2, fail), std::runtime_error);

  database = Database::Open(file, 2, [](Database&) {});
  EXPECT_EQ(database->Version(), 1);
  EXPECT_EQ(Read<std::string>(Database::Select("Key").From("entries")).size(), 1u);
  EXPECT_EQ(Database::Open(file, 2)->Version(), 2);
}

// A creation that throws must not count as done, even if it left a file behind. The next Open()
// has to call MakeTables again, and the one after that finds the tables there.
TEST_F(CommandsOnADatabase, MakeTheTablesAgainWhenThatWasCutOff) {
  database->Drop();
  const auto fail = [](Database&) { throw std::runtime_error("cut off"); };
  EXPECT_THROW(Database::Open(file, 1, fail), std::runtime_error);
  EXPECT_TRUE(Database::Open(file, 1, &MakeTables)->CreatedWhenOpened());
  EXPECT_FALSE(Database::Open(file, 1)->CreatedWhenOpened());
}

// The texts are compared to the last space and line break, including the two spaces after WHERE.
// Plain values become question marks, while an Expression is written out. A name such as n.Key is
// quoted after the dot, and Limit(5) is written with offset 0. A SELECT has no closing semicolon;
// the other statements do.
TEST(Commands, ReadAsSql) {
  const struct {
    Query query;
    const char* text;
  } cases[] = {
      {Database::Select().From("a b").Limit(5).ToQuery(), "SELECT *\nFROM 'a b'\nLIMIT 0, 5"},
      {Database::Select("n.Key", Expression("COUNT(*)"))
           .Distinct()
           .From("friend")
           .InnerJoin(TableReference("user").As("n"), "Key")
           .Where("a = ?", 1)
           .Or("b")
           .OrderBy("a", OrderType::Descending)
           .ToQuery(),
       "SELECT DISTINCT n.\"Key\",COUNT(*)\nFROM friend\nINNER JOIN user AS n USING (\"Key\")\nWHERE  a = ? OR "
       "b\nORDER BY a DESC"},
      {Database::InsertInto("t").Columns({"a", "b"}).AddValues(1, "x").OnConflict("DO NOTHING").ToQuery(),
       "INSERT INTO t (\"a\",\"b\")\nVALUES (?,?)\nON CONFLICT DO NOTHING;"},
      {Database::Replace("t").Columns({"a"}).AddValues(1).AddValues(2).ToQuery(),
       "INSERT OR REPLACE INTO t (\"a\")\nVALUES\n\t(?),\n\t(?);"},
      {Database::Update("t").Set("a", 1).Set("b", Expression("b + 1")).Where("c").ToQuery(),
       "UPDATE t\nSET \"a\" = ?,\n\t\"b\" = b + 1\nWHERE  c;"},
      {Database::CreateTable("t")
           .IfNotExists()
           .AddColumn(Column("k", TypeAffinity::Integer).PrimaryKey(OrderType::Ascending, true))
           .AddForeignKey(ForeignKey({"k"}, "u", {"l"}).OnDelete(ForeignKey::OnDeleteUpdateAction::Cascade))
           .ToQuery(),
       "CREATE TABLE IF NOT EXISTS t (\n\t\"k\" INTEGER PRIMARY KEY ASC AUTOINCREMENT,\n\tFOREIGN KEY (\"k\") "
       "REFERENCES "
       "u(\"l\") ON DELETE CASCADE\n);"},
      {Database::CreateIndex("i").On("t").Columns({"a", "b"}).ToQuery(), "CREATE INDEX i\n ON t (\"a\",\"b\");"},
  };
  for (const auto& [query, text] : cases) EXPECT_EQ(query.text, text);
  // In a selection, a dot parts the table from the column, so a column can't be defined with one
  // in its name.
  EXPECT_THROW(Column("a.b", TypeAffinity::Text), std::invalid_argument);
}

// Writing gives UTC with a closing Z, and reading turns that into local time. Another layout gives
// no date at all instead of a guess.
TEST(SqlDates, AreReadOnlyAsTheyAreWritten) {
  const DateTime date(2024, 1, 1, 0, 0, 0, 0, DateKind::Utc);
  EXPECT_EQ(ToSqlString(date), "2024-01-01T00:00:00Z");
  EXPECT_EQ(ToDateTimeFromSql("2024-01-01T00:00:00Z"), date.ToLocal());
  EXPECT_EQ(ToDateTimeFromSql("2024-01-01 00:00"), std::nullopt);
}

}  // namespace
