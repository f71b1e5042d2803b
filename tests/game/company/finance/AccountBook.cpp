#include "game/company/finance/AccountBookData.h"
#include "game/foundation/text/Texts.h"
#include "game/ui/popups/CVPopupManager.h"
#include "game/ui/popups/PopupOpener.h"
#include "game/world/ResourcesContainer.h"
#include "tests/support/PopupTest.h"

namespace {

using APIJSON::FINANCES::AccountingBookResult;
using testing::ElementsAre;
using testing::EndsWith;

struct AccountBook : PopupTest {
  AccountBook() {
    book.inGameDateTime.date = "2026-03-31 12:00:00";
    book.accounting = {{"fuel", {-1, -2, -3, -4, -5, -6, -7}},
                       {"finances.creditSum", {10, 20, 30, 40, 50, 60, 70}},
                       {"finances.debitSum", {-1, -2, -3, -4, -5, -6, -7}}};
    book.translation = {{"finances.creditSum", "In"}, {"unknown", "Nothing"}, {"fuel", "Fuel"}};
  }
  AccountBookData Read(const char* type) const {
    AccountBookData data{{type, "daily"}};
    data.Init(book, 1000);
    return data;
  }
  void Open() {
    Answer("/accounting/", book);
    PopupOpener::OpenAccountBook();
    game.Seconds(2);
  }
  static std::string Columns() {
    std::vector<std::string> columns;
    for (const char* name : {"Column1", "Column2", "Column3"})
      columns.push_back(CanRead(name) ? Engine::ReadText(name) : "");
    return ReplaceAll(Join(columns, "|"), "\n", " ");
  }

  AccountingBookResult book;
};

TEST_F(AccountBook, PairsTitlesByKeyAndByPositionOnlyWithoutAny) {
  AccountBookData data = Read("history");
  EXPECT_THAT(data.Translations, ElementsAre("In", "Nothing", "Fuel"));
  EXPECT_EQ(data.Values, (std::vector{book.accounting[1].values, {}, book.accounting[0].values}));

  book.translation = {{"a", "A"}, {"incomingTotal", "Total"}, {"finances.dailyCumul", "Balance"}};
  data = Read("history");
  EXPECT_THAT(data.Values, ElementsAre(book.accounting[0].values));
  EXPECT_EQ(data.Balances, book.accounting[1].values);
}

TEST_F(AccountBook, DerivesBalancesBackwardAndForward) {
  EXPECT_THAT(Read("history").Balances, ElementsAre(1000, 991, 973, 946, 910, 865, 811));
  EXPECT_THAT(Read("forecast").Balances, ElementsAre(1000, 1054, 1099, 1135, 1162, 1180, 1189));
  book.accounting.pop_back();
  EXPECT_TRUE(Read("history").Balances.empty());
}

TEST_F(AccountBook, TotalsAreToldOrSummed) {
  EXPECT_THAT(Read("history").Charges, EndsWith(":28"));
  EXPECT_THAT(Read("history").Products, EndsWith(":280"));
  book.accounting.insert(book.accounting.end(), {{"outcomeTotal", {}, 5}, {"incomingTotal", {}, 6}});
  EXPECT_THAT(Read("history").Charges, EndsWith(":5"));
  book.accounting.clear();
  EXPECT_EQ(Read("history").Products, "");
}

TEST_F(AccountBook, TurnsPagesAndAsksOnceForEachKind) {
  Open();
  EXPECT_EQ(Columns(), "D-2 03/29/2026|D-1 03/30/2026|D0 03/31/2026");
  EXPECT_FALSE(CanRead("Later"));
  game.Tap("Earlier").Tap("Earlier").Frames(2);
  EXPECT_EQ(Columns(), "||D-6 03/25/2026");
  EXPECT_FALSE(CanRead("Earlier"));

  game.Tap("FooterAccountBook").Tap(Translation("Footer/AccountBook/Forecast/Weekly")).Seconds(1);
  EXPECT_EQ(Columns(), "W0 03/31/2026|W+1 04/07/2026|W+2 04/14/2026");
  game.Tap("FooterAccountBook").Tap(Translation("Footer/AccountBook/History/Monthly")).Seconds(1);
  EXPECT_EQ(Columns(), "M-2 01/31/2026|M-1 02/28/2026|M0 03/31/2026");
  game.Tap("FooterAccountBook").Tap(Translation("Footer/AccountBook/History/Daily")).Seconds(1);
  EXPECT_EQ(game.Server().Count("/accounting/"), 3);
}

TEST_F(AccountBook, TheHeaderCatchesUpWithItsBalance) {
  book.ressources.dollar = 1234;
  Open();
  EXPECT_EQ(Single<ResourcesContainer>().Dollars.Displayed().Value(), 1234);
}

TEST_F(AccountBook, ALostConnectionClosesItWithItsDialog) {
  game.Server().Fail("");
  game.ExpectError("Network error");
  PopupOpener::OpenAccountBook();
  game.Seconds(30).WaitFor(Translation("BaseTranslation/LostConnection")).Tap("Action").Seconds(2);
  EXPECT_FALSE(CVPopupManager::IsPopupOpen());
}

}  // namespace
