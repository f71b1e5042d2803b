// The cash flow and the financial summary.
#include "game/ui/graph/Graph.h"
#include "game/ui/popups/CVPopupManager.h"
#include "game/ui/popups/PopupOpener.h"
#include "game/world/records/Finances.h"
#include "tests/support/PopupTest.h"

namespace {

namespace FINANCES = APIJSON::FINANCES;
using Engine::ReadText;
using testing::HasSubstr;
using testing::StartsWith;

using CashFlow = PopupTest;

TEST_F(CashFlow, DatesItsDaysByTheReplyAndColoursWhatIsNotZero) {
  FINANCES::CashFlowResult reply;
  reply.inGameDateTime.date = "2026-03-01 12:00:00";
  reply.cashFlow.yesterday = {.ca = 1, .flightCost = -1};
  Answer("/cashFlow", reply);
  PopupOpener::OpenCashFlow();
  game.Seconds(2);
  EXPECT_THAT(ReadText("Date"), HasSubstr("2/28/2026"));
  const auto written = [](const char* name) {
    return Engine::FindTarget(name).object->Require<Engine::Label>().Text();
  };
  EXPECT_EQ(written("Trade"), ":dollars:0");
  EXPECT_EQ(written("FlightCosts"), "[FE070F]:dollars:-1[-]");
}

TEST_F(CashFlow, AFailureClosesItAndSaysSo) {
  game.Server().Hold("/cashFlow");
  game.ExpectError("The books are closed");
  game.Server().Answer("/cashFlow", R"({"status":0,"message":"The books are closed"})");
  PopupOpener::OpenCashFlow();
  game.Seconds(2).Server().Release();
  game.WaitFor("The books are closed").Seconds(1);
  EXPECT_FALSE(CVPopupManager::IsPopupOpen());
}

struct FinancialSummary : PopupTest {
  static std::vector<FINANCES::SummaryData> Days(const std::vector<double>& amounts) {
    std::vector<FINANCES::SummaryData> days(amounts.size());
    for (std::size_t i = 0; i < days.size(); ++i) {
      days[i].date.date = Format("2026-06-{0} 00:00:00", 21 - i);  // a Sunday
      days[i].amount = amounts[i];
    }
    return days;
  }
  void Open() {
    Answer("/finance/summary", reply);
    PopupOpener::OpenFinancialSummary();
    game.Seconds(2);
  }
  // From the left, with "_" for one that is shrunk away.
  static std::string GraphLabels(const char* name) {
    std::vector<std::string> labels;
    for (const auto& point :
         Engine::FindTarget(name).object->Require<RidiridoGraph::Graph>().GetSeries(0)->ValueElements()) {
      const Object& label = point->LabelObject();
      labels.push_back(label.Get<Engine::Rect>()->Scale().x > 0 ? label.Get<Engine::Label>()->Text() : "_");
    }
    return Join(labels, " ");
  }

  FINANCES::SummaryRequest reply;
  FINANCES::Summary& summary = reply.summary;
};

TEST_F(FinancialSummary, AGraphShowsItsHighestValueUntilItIsTapped) {
  summary.structuralProfit = Days({10, 30, 20});
  summary.flights.daily = Days({1, 2, 3, 4, 5, 6, 7, 8});
  Open();
  game.Tap("ToProfit").Seconds(1);
  EXPECT_EQ(GraphLabels("ProfitGraph"), "_ _ _ _ _ 30 _");
  game.Tap("ProfitGraph").Seconds(1);
  EXPECT_EQ(GraphLabels("ProfitGraph"), "0 0 0 0 20 30 10");
  game.Tap("ProfitGraph").Seconds(1);
  EXPECT_EQ(GraphLabels("ProfitGraph"), "_ _ _ _ _ 30 _");
  game.Tap("FlightProfits").Seconds(1);
  EXPECT_EQ(GraphLabels("FlightGraph"), "7 _ _ _ _ _ _");
  game.Tap("DailyFees").Tap("MaintenanceGraph");  // an empty one
}

TEST_F(FinancialSummary, AFlatWeekHasAScaleToo) {
  summary.structuralProfit = Days(std::vector<double>(7, -300));
  Open();
  game.Tap("ToProfit").Seconds(1);
  EXPECT_THAT(Engine::FindTarget("ProfitGraph").object->Require<RidiridoGraph::Graph>().GetVerticalAxisTicksValue(),
              testing::ElementsAre(100, 0, -100, -200, -300));
}

TEST_F(FinancialSummary, AddsUpTheFeesAndOrdersTheLoans) {
  summary.allianceTax = 1;
  summary.incomeTax = 20;
  summary.loan = {300, {{50, {2, "Second"}}, {100, {1, "Small"}}, {150, {1, "Large"}}}};
  summary.salary = Days({4000, 50000});
  summary.flights.total = -5;
  Open();
  game.Tap("WeeklyFees").Frames(3);
  EXPECT_THAT(ReadText("Fees"), HasSubstr("54,321"));
  EXPECT_THAT(ReadText("LoanList"), testing::ContainsRegex("Large(.|\n)*Small(.|\n)*Second"));
  EXPECT_FALSE(CanRead("TaxPayment"));
  EXPECT_FALSE(CanRead("Subsidiaries"));

  FINANCES::TaxesRequest taxes;
  taxes.summaryTaxes = {.nextIncomeTax = -77, .nextIncomeTaxDetails = {{1000, 7.5, 0, 77}}};
  Answer("/taxes", taxes);
  game.Tap("Estimate").WaitFor("7.5 %");
  EXPECT_THAT(ReadText("TaxedFlights"), testing::Not(HasSubstr("+")));
  EXPECT_THAT(ReadText("TaxedRents"), StartsWith("-"));
  EXPECT_THAT(ReadText("TaxedMaintenance"), testing::Not(HasSubstr("-")));
}

TEST_F(FinancialSummary, TheScheduleCanBeChosenAgainAfterARefusal) {
  summary.taxeResearch.isUnlocked = true;
  KeepPopupsAfterFailures();
  game.ExpectError("Not now");
  game.Server().AnswerOnce("/setPaymentType", R"({"status":0,"message":"Not now"})");
  game.Server().Answer("/setPaymentType", R"({"status":1,"taxeWeekPayment":true})");
  Open();
  game.Tap("TaxPayment").Tap("Thrice").WaitFor("Not now").Tap("OK");
  EXPECT_EQ(ReadText("PaymentDays"), "Mondays");
  game.Tap("Thrice").Seconds(1);
  EXPECT_EQ(game.Server().Last("/setPaymentType").Field("taxeWeekPayment"), "1");
  EXPECT_EQ(ReadText("PaymentDays"), "Mon, Wed and Fri");
}

}  // namespace
