/*
 * Checks the plain SQLite wrapper that works with table names, condition texts and rows of named
 * values. The fixture opens the main database in the save folder and adds a table "flights", which
 * the tests fill, change and read back through Names(). Errors come in two ways: a bad statement
 * or a ruined file throws, while a database without a script reports errors and answers with
 * nothing.
 */
#include "game/foundation/storage/SQLiteAPI.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "game/foundation/storage/PathHolder.h"
#include "tests/support/GameTest.h"

namespace {

using testing::ElementsAre;
using Type = SQLiteAPIColumn::ColumnType;

class SimpleDatabase : public testing::Test {
 protected:
  // The members are set up before this body runs, so the game and the open database are there when
  // the table is made.
  SimpleDatabase() { api.CreateTable("flights", {{"id", Type::INTEGER, true, true}, {"name"}, {"price", Type::REAL}}); }
  std::vector<std::string> Names(std::string_view condition = "", int limit = SQLiteAPI::NoLimit) {
    std::vector<std::string> names;
    for (const SQLiteAPIRow& row : api.SelectItemFromTable("flights", "name", condition, limit)) {
      names.push_back(ToText(row.FindData("name")));
    }
    return names;
  }
  Engine::Path File() const { return Single<PathHolder>().SavePath() / "MainDatabase.db"; }

  GameTest game;
  SQLiteAPI api{"MainDatabase.db"};
};

TEST_F(SimpleDatabase, KeepsWhatItIsGiven) {
  // No id is given, so the rows get 1 and 2, which the conditions below rely on. An empty
  // SqliteValue stands for NULL.
  api.InsertValues("flights", {{"name", "O'Hare"}, {"price", 12.5}});
  api.InsertValues("flights", {{"name", "Zürich"}, {"price", SqliteValue()}});
  EXPECT_THAT(Names(), ElementsAre("O'Hare", "Zürich"));
  EXPECT_THAT(Names("", 1), ElementsAre("O'Hare"));
  // SqlLiteral() quotes the apostrophe in O'Hare; pasted in bare, it would end the text early.
  EXPECT_EQ(api.SelectAllFromTable("flights", "name = " + SqlLiteral("O'Hare"))[0].FindData("price"),
            SqliteValue(12.5));

  api.UpdateTable("flights", {{"name", "Orly"}}, "id = 1");
  api.DeleteFromWhere("flights", "id = 2");
  EXPECT_THAT(Names(), ElementsAre("Orly"));
}

TEST_F(SimpleDatabase, InsertsManyRowsAndTakesThemAway) {
  std::vector<SQLiteAPIRow> rows;
  for (int i = 0; i < 120; ++i) rows.push_back({i, {{"name", WriteNumber(i)}}});
  // Takes the rows by reference and leaves the vector empty, so a caller who still needs them must
  // keep a copy.
  api.InsertValues("flights", rows);
  EXPECT_TRUE(rows.empty());
  EXPECT_EQ(api.CountLinesFromTable("flights", "id"), 120);
}

TEST_F(SimpleDatabase, ChangesItsTables) {
  api.AddColumnToTable("flights", {"seats", Type::INT});
  api.RenameTable("flights", "lines");
  EXPECT_FALSE(api.IsTableExist("flights"));
  EXPECT_EQ(api.ExecuteQuery("SELECT * FROM lines").Columns,
            (std::vector<std::string>{"id", "name", "price", "seats"}));
  api.DropTable("lines");
  EXPECT_FALSE(api.IsTableExist("lines"));
}

TEST_F(SimpleDatabase, IsUsedAsItStandsTheNextTime) {
  api.InsertValues("flights", {{"name", "Orly"}});
  // Opens the same file a second time while api still has it, and must find the row instead of
  // starting afresh.
  EXPECT_EQ(SQLiteAPI("MainDatabase.db").CountLinesFromTable("flights", "id"), 1);
}

// The id column takes integers, so a text is refused and leaves no row behind. Overwriting the
// file is noticed by the api that is already open, at its next query.
TEST_F(SimpleDatabase, SaysWhatGoesWrong) {
  EXPECT_THROW(api.ExecuteQuery("SELECT * FROM nowhere"), SqliteException);
  EXPECT_THROW(api.ExecuteNonQuery("INSERT INTO flights(id) VALUES('a text')"), SqliteException);
  EXPECT_THAT(Names(), ElementsAre());

  Engine::WriteFile(File(),
                    "this is no database, and it is longer than a header of one would be ............................");
  EXPECT_THROW(Names(), SqliteException);
}

// An unknown name doesn't throw. Opening reports one error and the query another, and the count is
// 0.
TEST(SimpleDatabases, DoNothingWithoutTheirScript) {
  GameTest game;
  game.ExpectError("there is no script for the database Unknown.db");
  const SQLiteAPI api("Unknown.db");
  game.ExpectError("Can't execute the query");
  EXPECT_EQ(api.CountLinesFromTable("a", "b"), 0);
}

}  // namespace
