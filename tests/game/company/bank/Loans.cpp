// Banks, the forms and contracts of loans, those that are held, and their repayment.
#include <gmock/gmock.h>

#include "game/foundation/text/LocalizationHelper.h"
#include "game/foundation/text/Numbers.h"
#include "game/ui/controls/AmountSlider.h"
#include "game/ui/pickers/UIPopupListCustom.h"
#include "game/ui/popups/CVPopupManager.h"
#include "game/ui/popups/PopupOpener.h"
#include "game/world/AirlineInfo.h"
#include "game/world/DataContainer.h"
#include "game/world/ResourcesContainer.h"
#include "game/world/models/LoanTerms.h"
#include "tests/support/PopupTest.h"

namespace {

namespace FINANCES = APIJSON::FINANCES;
using testing::ElementsAre;
using testing::EndsWith;

// Opens the popups of banks and loans against a scripted server. A test changes `bank` or the
// airline first, then opens a form, and reads or operates what the popup in front shows.
struct Loans : PopupTest {
  Loans() {
    Put("ui/home/backkey", 0);
    Put("ui/rewards/popups", 65);
  }

  // Among what is shown in the popup in front.
  template <class T>
  static T& The(std::string_view name) {
    for (T* found : CVPopupManager::Instance()->GetCurrentPopup()->Object()->GetAllDownward<T>()) {
      if (found->Object()->Name() == name) return *found;
    }
    throw std::runtime_error("there is no " + std::string(name));
  }
  static std::string Says(std::string_view name) { return The<Engine::Label>(name).PlainText(); }
  static Engine::InputField& Amount() { return The<Engine::InputField>("Amount"); }
  // True just for a target that is found and reported as disabled; a missing one gives false.
  static bool IsDisabled(std::string_view name) { return Engine::FindTarget(name).problem == "disabled"; }

  // Waits for the button Estimate and then for rest, so that no tap lands while the popup is still
  // moving.
  void OpenForm(const char* catName, bool isProfitKnown = true) {
    PopupOpener::HashOpenBankEmprunt({{"catName", catName},
                                      {"bank", bank},
                                      {"stockMarketScore", FINANCES::AirlineScoresInStockMarket{"BB", 45}},
                                      {"isStructuralProfitCalculated", isProfitKnown}});
    game.WaitFor("Estimate").WaitForRest();
  }
  static void SetStructuralProfit(std::int64_t profit) {
    APIJSON::AIRLINE::Airline airline;
    airline.profile = Make<APIJSON::AIRLINE::Profile>();
    // The profile is a pointer and has to be made before its profit can be set.
    airline.profile->structuralProfit = profit;
    Single<AirlineInfo>().RefreshAirlineInfo(airline);
  }

  FINANCES::Bank bank{.id = 7,
                      .name = "Tulip Bank",
                      .isUnlocked = true,
                      .currentRate = 4,
                      .maxRate = 6,
                      .expressLoanMaxAmountAvailable = 100'000'003,
                      .expressLoanMinAmountAllowed = 50'000,
                      .appointmentUnlocked = true,
                      .maxStockMarketLoan = 5'000'000,
                      .minNumberOfWeek = 4,
                      .maxNumberOfWeek = 12};
};

// ---------------------------------------------------------------- Banks

TEST_F(Loans, ABankOffersOnlyWhatItCanLend) {
  bank.expressLoanMaxAmountAvailable = bank.maxStockMarketLoan = 0;
  // Each half fits in 32 bits but the sum of 4,000,000,000 doesn't, so what is owed has to be
  // added up in 64 bits.
  bank.currentAppointmentLoan = bank.expressLoansRepaidAmount = 2'000'000'000;
  FINANCES::BankResponse banks;
  banks.list = {bank};
  Answer("/finance/bank?", banks);
  PopupOpener::OpenBank();
  game.Tap("See its offers").WaitFor("You have borrowed all that you can").WaitForRest();
  EXPECT_THAT(Says("Owed"), EndsWith("4,000,000,000"));
  EXPECT_TRUE(IsDisabled("BorrowExpress"));
  EXPECT_TRUE(IsDisabled("BorrowOnMarket"));

  FINANCES::LoanList none;
  none.inGameDateTime.date = "2030-01-01 00:00:00";
  Answer("/finance/bank/7/loan", none);
  game.Tap("MarketLoans").WaitFor("You have no such loan at Tulip Bank.");
}

// ---------------------------------------------------------------- A new loan

TEST_F(Loans, TheRateRisesWithTheWeeks) {
  // The rate grows evenly, by 1.5 for every four weeks above the shortest loan. At twelve weeks it
  // is 7, above the bank's `maxRate` of 6, so that field isn't the rate of the longest loan.
  for (const auto& [weeks, rate] : {std::pair{4, 4.f}, {8, 5.5f}, {12, 7.f}})
    EXPECT_EQ(ExpressLoanRate(bank, weeks), rate);
  // With the longest loan equal to the shortest there is no span to divide by, and the current
  // rate is used as it is.
  bank.maxNumberOfWeek = 4;
  EXPECT_EQ(ExpressLoanRate(bank, 4), 4);
  // As a float 4.1 is slightly less than 4.1, so simply cutting off the fraction could lose a
  // dollar. A loan of zero weeks must not upset the charges either.
  EXPECT_EQ(LoanTerms(100'000'000, 4.1f, 0).charges, 4'100'000);
}

TEST_F(Loans, TheAmountStaysWithinItsBounds) {
  OpenForm("express");
  EXPECT_EQ(Amount().Text(), "50,000");
  auto& slider = The<AmountSlider>("Slider");
  slider.Set(1);
  // A float can't hold 100,000,003; the nearest is 100,000,000. The end of the slider must still
  // give the exact maximum.
  EXPECT_EQ(Amount().Text(), "100,000,003");
  const struct {
    const char *typed, *shown;
    std::int64_t chosen;
  } cases[] = {{"1234567", "1,234,567", 1'234'567},
               {"abc", "50,000", 50'000},
               {"", "0", 50'000},
               {"999999999", "999,999,999", 100'000'003}};
  // What is shown and what is chosen may differ while somebody types: an empty field shows 0 but
  // chooses the minimum of 50,000, and 999,999,999 stays readable while 100,000,003 is chosen.
  for (const auto& [typed, shown, chosen] : cases) {
    Amount().SetText(typed);
    EXPECT_EQ(Amount().Text(), shown);
    EXPECT_EQ(slider.Amount(), chosen);
  }
  // Enter ends the typing, and only then is an amount below the minimum replaced in the field
  // itself.
  game.Type("Amount", "12").Player().PressKey(Engine::Key::Enter);
  EXPECT_EQ(Amount().Text(), "50,000");
}

TEST_F(Loans, AnExpressContractHasTheServersRateAndIsSignedOnce) {
  OpenForm("express");
  FINANCES::ExpressLoanEstimation estimate;
  estimate.loan.loanRate = 5.555f;
  // The path with the bank's id is for estimates; signing uses the one without it, which is
  // answered further down.
  Answer("/finance/bank/7/expressLoan", estimate);
  game.Type("Amount", "100000").Tap("Duration").Tap("8 weeks").Tap("Estimate").WaitFor("Sign");
  EXPECT_EQ(Says("Rate").substr(0, 3), "5.5");
  // At 5.5 percent, 100,000 costs 5,500, and 105,500 / 8 = 13,187.5 is shown without the half. The
  // full 5.555 percent would give 5,555.
  EXPECT_THAT(Says("Charges"), EndsWith("5,500"));
  EXPECT_THAT(Says("Weekly"), EndsWith("13,187"));
  EXPECT_FALSE(CanRead("Structural profit that you promise"));

  FINANCES::LoanList signedLoan;
  const APIJSON::GLOBAL::DateTime date{"2030-01-01 00:00:00"};
  signedLoan.irlDateTime = date;
  // The reply brings an event for the loan, which must end up in the list of deliveries.
  signedLoan.incomingEvent.Make() = {.id = 5, .type = "loan", .createdAt = date, .finishAt = date};
  Answer("/finance/bank/expressLoan", signedLoan);
  // The second tap must not send a second request. Two seconds leave time for one to show up
  // before the count.
  game.Player().DoubleTap("Sign");
  game.Seconds(2);
  EXPECT_EQ(game.Server().Count("/finance/bank/expressLoan"), 1);
  const auto& sent = game.Server().Last("/finance/bank/expressLoan");
  EXPECT_EQ(sent.Field("bankId") + " " + sent.Field("amount") + " " + sent.Field("duration"), "7 100000 8");
  EXPECT_EQ(CVPopupManager::Instance()->NPopupsOpened(), 0);
  EXPECT_EQ(Single<DataContainer>().DeliveryList().Count(), 1u);
}

TEST_F(Loans, TheMarketBelievesTenTimesTheProfitAtMost) {
  // Set before the form is opened, because the promise is measured against this profit.
  SetStructuralProfit(1'000'000);
  OpenForm("market");
  EXPECT_EQ(Amount().Text(), "2,000,000");
  EXPECT_EQ(The<Engine::Rect>("Grade").AnchoredPosition().x, -82);
  // Ten times 1,000,000 is the limit, and it holds for losses too: one dollar beyond it on the
  // negative side is refused.
  game.Type("Promise", "-10000001").Tap("Estimate").WaitFor("Nobody would believe that*").Back();

  FINANCES::StockMarketLoanRequest estimate;
  // The figures agree with each other: 3.5 percent of 1,900,000 is 66,500, together 1,966,500, and
  // a quarter of that is 491,625. The amount differs from the form's 2,000,000 so that the test
  // can tell whose is sent.
  estimate.data = {{3.5f}, 1'900'000, 66'500, 1'966'500, 491'625};
  Answer("/finance/bank/7/stockMarketLoan", estimate);
  game.Type("Promise", "2999999").Tap("Estimate").WaitFor("Sign");
  // Growth counts in whole multiples of the present profit: 1,999,999 more than 1,000,000 is one
  // full multiple, hence 100 and not 199.
  EXPECT_EQ(game.Server().Last("/7/stockMarketLoan").Field("growthRate"), "100");
  Answer("/finance/bank/stockMarketLoan", FINANCES::LoanList());
  game.Tap("Sign").Seconds(1);
  const auto& sent = game.Server().Last("/bank/stockMarketLoan");
  // The contract is signed with the amount and rate of the estimate, and here `growthRate` carries
  // that rate of 3.5, not the 100 sent before.
  EXPECT_EQ(sent.Field("amount") + " " + sent.Field("growthRate") + " " + sent.Field("estimatedStructuralProfit"),
            "1900000 3.5 2999999");
}

TEST_F(Loans, TheMarketWaitsForAStructuralProfit) {
  bank.maxStockMarketLoan = 1'500'000;
  OpenForm("market", false);
  // Half of the 1,500,000 that the market would lend.
  EXPECT_EQ(Amount().Text(), "750,000");
  game.Tap("Estimate").WaitFor("Your structural profit isn't known yet*");
  // This short path fits both the estimate and the signing, so neither was sent.
  EXPECT_EQ(game.Server().Count("stockMarketLoan"), 0);
}

// ---------------------------------------------------------------- Those that are held

struct HeldLoans : Loans {
  // The answer is set up from `held` here, so a test must fill it before calling this.
  void OpenList(const char* loanType) {
    Answer("/finance/bank/7/loan", held);
    PopupOpener::HashOpenBankLoanList(
        {{"loanType", loanType}, {"bankID", 7}, {"bankName", bank.name}, {"logoPicturePath", ""}});
    game.WaitForRest().Frames(5);
  }
  // Gives the texts in the order in which the labels stand in the popup, which is what lets the
  // tests check the sorting.
  static std::vector<std::string> AllThatSay(std::string_view name) {
    std::vector<std::string> texts;
    for (const auto* label : CVPopupManager::Instance()->GetCurrentPopup()->Object()->GetAllDownward<Engine::Label>()) {
      if (label->Object()->Name() == name) texts.push_back(label->PlainText());
    }
    return texts;
  }

  const APIJSON::GLOBAL::DateTime noon{"2030-01-01 12:00:00"};
  FINANCES::LoanList held;
};

TEST_F(HeldLoans, TheNewestComesFirstAndMayHaveToWait) {
  // Given neither rising nor falling, so the expected order of 40, 12, 7 can't come from leaving
  // or reversing the list.
  for (const int id : {12, 40, 7}) {
    held.list.loanList.push_back({.id = id, .rate = 4.5f, .issuedDate = noon, .endDate = noon, .limitRepayDate = noon});
  }
  OpenList("express");
  EXPECT_THAT(AllThatSay("Name"), ElementsAre("Loan no. 40", "Loan no. 12", "Loan no. 7"));
  game.Tap("Details", "Loan no. 12").WaitFor("You can pay it back early from 1/1/2030 12:00 PM").WaitForRest();
  // Before `limitRepayDate` the details name the earliest date and the button can't be used.
  EXPECT_TRUE(IsDisabled("Repay"));

  game.Back().WaitForRest();
  LocalizationHelper::ChangeLanguage(LanguageEnum::Language::French);
  // Opened again so that the rows are written in the new language, with a decimal comma.
  OpenList("express");
  EXPECT_EQ(Says("Rate"), "Taux d'intérêt : 4,5 %");
}

TEST_F(HeldLoans, APromiseIsJudgedOnceItsTimeIsOver) {
  held.inGameDateTime = noon;
  const APIJSON::GLOBAL::DateTime before{"2030-01-01 11:59:59"};
  // The first promise ended a second ago, with 4 reached of 5. The second ends at this very
  // moment, which doesn't count as over, so its 9 is not shown yet. It was created later and
  // therefore stands first in the list.
  held.list.stockMarketLoanList = {{.createdAt = before,
                                    .estimatedStructuralProfit = 5,
                                    .reachedStructuralProfit = 4,
                                    .remainingTime = before,
                                    .endDate = noon},
                                   {.createdAt = noon,
                                    .estimatedStructuralProfit = 5,
                                    .reachedStructuralProfit = 9,
                                    .remainingTime = noon,
                                    .endDate = noon}};
  OpenList("market");
  EXPECT_THAT(AllThatSay("Reached"), ElementsAre(EndsWith("\n-"), EndsWith("4")));
  std::vector<Color> marks;
  for (const auto* mark : The<Engine::Rect>("Rows").Object()->GetAllDownward<Engine::Image>()) {
    if (mark->Object()->Name() == "Quality") marks.push_back(mark->GetColor());
  }
  ASSERT_EQ(marks.size(), 2u);
  // An open promise has a mark that can't be seen, a broken one a red mark.
  EXPECT_EQ(marks[0].a, 0);
  EXPECT_EQ(marks[1], (Color{1, 0, 0, 1}));
}

// ---------------------------------------------------------------- Repayment

struct Repayment : Loans {
  // Whatever is paid, the server answers that 999,999 is still due and that 77 dollars are left,
  // so each test can see which figures come from the reply.
  Repayment() {
    FINANCES::Repay repaid;
    repaid.loan.toRepayAmount = 999'999;
    repaid.ressources.dollar = 77;
    Answer("/repay", repaid);
  }
  void Open() {
    PopupOpener::HashOpenBankLoanRepay({{"loan", loan}, {"bankName", bank.name}, {"logoPicturePath", ""}});
    game.WaitFor("Pay back").WaitForRest();
  }
  // Gives the label of the first row whose mark is active, or an empty text when no row is marked.
  static std::string Marked() {
    for (const Object* row : The<Engine::Rect>("Rows").Object()->Children()) {
      if (row->FindChild("Mark")->Active()) return row->FindChild("Duration")->Require<Engine::Label>().Text();
    }
    return "";
  }
  std::string Sent() {
    const auto& sent = game.Server().Last("/repay");
    return sent.Field("paymentType") + " " + sent.Field("amount");
  }

  // The sum due is two and a half weekly amounts, though four weeks remain, so weeks and amount
  // don't divide evenly.
  FINANCES::Loan loan{.id = 3,
                      .amount = 2'000'000,
                      .toRepayAmount = 1'000'000,
                      .nbRemainingWeeks = 4,
                      .weeklyAmount = 400'000,
                      .bank = {7, "Tulip Bank"}};
};

TEST_F(Repayment, TheAmountAndTheWeeksFollowEachOther) {
  Open();
  EXPECT_EQ(Amount().Text(), "400,000");
  EXPECT_EQ(Marked(), "1 week");
  // 900,000 is 2.25 weekly amounts and marks two weeks, and a dollar less than one weekly amount
  // still marks one. The full 1,000,000 is 2.5 of them and marks three.
  for (const auto& [typed, marked] : {std::pair{"900000", "2 weeks"}, {"399999", "1 week"}, {"1000000", "3 weeks"}}) {
    Amount().SetText(typed);
    EXPECT_EQ(Marked(), marked) << typed;
  }
  game.Tap("2 weeks");
  EXPECT_EQ(Amount().Text(), "800,000");
  // Tapping the marked row again takes the mark away.
  game.Tap("2 weeks");
  EXPECT_EQ(Marked(), "");
  // Four weeks would be 1,600,000, more than is due. The amount stops at 1,000,000, which belongs
  // to three weeks.
  game.Tap("4 weeks");
  EXPECT_EQ(Marked(), "3 weeks");
  Amount().SetText("950000");
  game.Tap("Plus");
  EXPECT_EQ(Amount().Text(), "1,000,000");
}

TEST_F(Repayment, MoreThanIsDueRepaysAll) {
  Open();
  game.Type("Amount", "5000000").Tap("Repay").WaitFor("Your loan of 2,000,000*Tulip Bank is paid back in full.");
  // Paying everything is sent as its own type with amount 0, so the sum isn't left to the client.
  // The message follows from that type, even though the scripted reply still names a debt.
  EXPECT_EQ(Sent(), "all 0");
  EXPECT_EQ(CVPopupManager::Instance()->NPopupsOpened(), 0);
  // The displayed dollars take a while to reach the new value.
  game.Seconds(2);
  EXPECT_EQ(Single<ResourcesContainer>().Dollars.Displayed().Value(), 77);
}

TEST_F(Repayment, AllWeeksLeaveNoOddDollars) {
  loan.nbRemainingWeeks = 3;
  // Three times 333,333 is 999,999, one dollar less than is due. Choosing all the weeks must still
  // count as paying everything.
  loan.weeklyAmount = 333'333;
  Open();
  game.Tap("3 weeks").Tap("Repay").WaitFor("*is paid back in full.");
  EXPECT_EQ(Sent(), "all 0");
}

TEST_F(Repayment, NothingRepaysOneDollar) {
  loan.nbRemainingWeeks = 0;
  Open();
  Amount().SetText("50000");
  game.Tap("Minus");
  EXPECT_EQ(Amount().Text(), "0");
  game.Tap("Repay").WaitFor("*999,999*is still due.");
  // An amount of 0 is raised to one dollar, which fits the 999,999 left of 1,000,000.
  EXPECT_EQ(Sent(), "amount 1");
}

TEST_F(Repayment, WithoutALoanNothingCanBeSent) {
  // The loan is left out on purpose: Plus must cope with having no amount to change.
  PopupOpener::HashOpenBankLoanRepay({{"bankName", bank.name}, {"logoPicturePath", ""}});
  game.Tap("Plus");
  EXPECT_TRUE(IsDisabled("Repay"));
}

}  // namespace
