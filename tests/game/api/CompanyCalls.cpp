/*
 * Pins down the requests that the finance, staff, research and services calls send, along with two
 * results that need more than a request line: the signature on a research budget and the texts
 * that a staff reply stores for a funnel. The first three tests are tables for CheckCalls, where a
 * row holds the call's name, the method, address and form expected of it, the name of its reply
 * record and a lambda that makes the call. The later tests drive a GameTest themselves: they set
 * up shared state in the singletons, act, and then read what the server or the door received.
 */
#include <gtest/gtest.h>

#include "game/api/Doors.h"
#include "game/api/FinanceCalls.h"
#include "game/api/ResearchCalls.h"
#include "game/api/StaffCalls.h"
#include "game/foundation/settings/API_CV_Info.h"
#include "game/foundation/text/LocalizationHelper.h"
#include "game/foundation/text/Secrets.h"
#include "game/world/DataContainer.h"
#include "tests/game/api/CallTable.h"
#include "tests/support/GameTest.h"

using namespace Api;
using namespace APIJSON;
using GLOBAL::BaseMessage;

namespace {

TEST(Calls, Finances) {
  // The bank's id moves about: the two estimations carry it in the address, while the loans
  // themselves send it as bankId in the form. The estimated amount of 5000000000 is above
  // 2147483647, so it must stay 64 bits wide all the way into the text. SetPaymentType turns true
  // into 1, whereas Statement passes the word "true" through as a part of the address.
  CheckCalls({
      Asks<FINANCES::BankResponse>("FINANCE_Bank", "GET /finance/bank", "FINANCES.BankResponse",
                                   [] { return FinanceCalls::Bank(); }),
      Asks<FINANCES::LoanList>("FINANCE_Loans", "GET /finance/bank/3/loan", "FINANCES.LoanList",
                               [] { return FinanceCalls::Loans("3"); }),
      Asks<FINANCES::ExpressLoanEstimation>(
          "FINANCE_ExpressLoanEstimation", "POST /finance/bank/3/expressLoan amount=5000000000&duration=4",
          "FINANCES.ExpressLoanEstimation", [] { return FinanceCalls::ExpressLoanEstimation("3", 5'000'000'000, 4); }),
      Asks<FINANCES::LoanList>("FINANCE_ExpressLoan", "POST /finance/bank/expressLoan bankId=3&amount=5000&duration=4",
                               "FINANCES.LoanList", [] { return FinanceCalls::ExpressLoan("3", 5000, 4); }),
      Asks<FINANCES::Repay>(
          "FINANCE_RepayExpressLoan",
          "POST /finance/bank/expressLoan/repay bankId=3&loanId=77&paymentType=all&amount=0&duration=0",
          "FINANCES.Repay", [] { return FinanceCalls::ExpressLoanRepay("3", "77", "all", 0, 0); }),
      Asks<FINANCES::StockMarketLoanRequest>(
          "FINANCE_MarketLoanEstimation",
          "POST /finance/bank/3/stockMarketLoan amount=5000&duration=4&growthRate=2.5"
          "&estimatedStructuralProfit=1234567.25",
          "FINANCES.StockMarketLoanRequest",
          [] {
            // The language is switched inside the lambda, so it is in force when the request is
            // put together. The row still expects 2.5 and 1234567.25, which means numbers for the
            // server must not be formatted by the player's language.
            LocalizationHelper::ChangeLanguage(LanguageEnum::Language::French);  // which writes 2,5
            // The profit keeps its fraction here, while the loan in the next row takes the whole
            // number 1234567 for the same field.
            return FinanceCalls::MarketLoanEstimation("3", 5000, 4, 2.5F, 1234567.25);
          }),
      Asks<FINANCES::LoanList>("FINANCE_MarketLoan",
                               "POST /finance/bank/stockMarketLoan bankId=3&amount=5000&duration=4&growthRate=2.5"
                               "&estimatedStructuralProfit=1234567",
                               "FINANCES.LoanList",
                               [] { return FinanceCalls::MarketLoan("3", 5000, 4, 2.5F, 1234567); }),
      Asks<FINANCES::SummaryRequest>("FINANCE_GlobalAccounting", "GET /finance/summary", "FINANCES.SummaryRequest",
                                     [] { return FinanceCalls::Summary(); }),
      Asks<FINANCES::TaxesRequest>("FINANCE_Taxes", "GET /finance/summary/taxes", "FINANCES.TaxesRequest",
                                   [] { return FinanceCalls::Taxes(); }),
      Asks<FINANCES::PaymentType>("FINANCE_SetPaymentType", "POST /finance/setPaymentType taxeWeekPayment=1",
                                  "FINANCES.PaymentType", [] { return FinanceCalls::SetPaymentType(true); }),
      Asks<FINANCES::CashFlowResult>("FINANCE_CashFlow", "GET /finance/cashFlow", "FINANCES.CashFlowResult",
                                     [] { return FinanceCalls::CashFlow(); }),
      Asks<FINANCES::AccountingBookResult>("FINANCE_Accounting", "GET /finance/accounting/history?period=week",
                                           "FINANCES.AccountingBookResult",
                                           [] { return FinanceCalls::Accounting("history", "week"); }),
      Asks<FINANCES::StatementPeriode>("FINANCE_FinanceStatement", "GET /finance/statements/yesterday/true/2",
                                       "FINANCES.StatementPeriode",
                                       [] { return FinanceCalls::Statement("yesterday", "true", 2); }),
  });
}

// Builds a course that has just its id set, which is enough for Train; the funnel test adds the
// cost and salary it needs.
IATA::IATACourses Course(int id) {
  IATA::IATACourses course;
  course.id = id;
  return course;
}

TEST(Calls, Staff) {
  // The repartition calls take the sort first and the page second, but the page ends up in the
  // address and the sort in the query. Train(7, Course(3), 25) uses two different ids: 7 is sent
  // as courseId, and the id of the course object becomes the key of a small JSON object, {"3":25},
  // which travels as Base64. Reading and triggering the automatic retirement share one name and
  // one address and differ in GET against POST.
  CheckCalls({
      Asks<IATA::DashboardResult>("IATA_Dashboard", "GET /staff/iata/dashboard", "IATA.DashboardResult",
                                  [] { return StaffCalls::Dashboard(); }),
      Asks<IATA::WorkersRepartitionHubResult>(
          "IATA_WorkersRepartitionHub", "GET /staff/iata/workers/hub/repartition/2?sort=workersDesc",
          "IATA.WorkersRepartitionHubResult", [] { return StaffCalls::WorkersRepartitionHub("workersDesc", 2); }),
      Asks<IATA::WorkersRepartitionLineResult>(
          "IATA_WorkersRepartitionLine", "GET /staff/iata/workers/line/repartition/2?sort=nameAsc",
          "IATA.WorkersRepartitionLineResult", [] { return StaffCalls::WorkersRepartitionLine("nameAsc", 2); }),
      Asks<IATA::WorkersRepartitionAircraftResult>(
          "IATA_WorkersRepartitionAircraft", "GET /staff/iata/workers/aircraft/repartition/2?sort=nameAsc",
          "IATA.WorkersRepartitionAircraftResult", [] { return StaffCalls::WorkersRepartitionAircraft("nameAsc", 2); }),
      Asks<IATA::HireResult>("IATA_Hire, funnel", "POST /staff/iata/hire totalWorkersToHire=25", "IATA.HireResult",
                             [] { return StaffCalls::Hiring(25); }),
      Asks<IATA::TrainResult>(
          "IATA_Train, funnel",
          R"(POST /staff/iata/training courseId=7&workerToBeTrained=)" + CVTools::Base64Encode(R"({"3":25})"),
          "IATA.TrainResult", [] { return StaffCalls::Train(7, Course(3), 25); }),
      Asks<IATA::RetireResult>("IATA_Retire", "POST /staff/iata/retire courseId=3&staffToBeRetired=25",
                               "IATA.RetireResult", [] { return StaffCalls::Retire(3, 25); }),
      Asks<IATA::RetireInformationResult>("IATA_RetireAuto", "GET /staff/iata/retire/auto",
                                          "IATA.RetireInformationResult", [] { return StaffCalls::RetireAutoInfo(); }),
      Asks<BaseMessage>("IATA_RetireAuto", "POST /staff/iata/retire/auto", "", [] { return StaffCalls::RetireAuto(); }),
  });
}

TEST(Calls, ResearchAndServices) {
  // A budget of zero is still sent, as researchDollars=0, and not dropped from the form.
  CheckCalls({
      Asks<RESEARCH::ResearchRequest>("RESEARCH_Research", "GET /research", "RESEARCH.ResearchRequest",
                                      [] { return ResearchCalls::ResearchProfile(); }),
      Asks<RESEARCH::ResearchTreeSlug>("RESEARCH_ResearchFullTree", "GET /research/fulltree",
                                       "RESEARCH.ResearchTreeSlug", [] { return ResearchCalls::ResearchFullTree(); }),
      Asks<RESEARCH::ResearchBuyResult>("RESEARCH_ResearchToBuy", "POST /research/buy itemId=31",
                                        "RESEARCH.ResearchBuyResult", [] { return ResearchCalls::Buy("31"); }),
      Asks<RESEARCH::MafiaResult>("RESEARCH_Mafia", "GET /research/mafia", "RESEARCH.MafiaResult",
                                  [] { return ResearchCalls::Mafia(); }),
      Asks<RESEARCH::MafiaBudgetResult>("RESEARCH_BudgetMafia", "POST /research/mafia researchDollars=0&travelCards=40",
                                        "RESEARCH.MafiaBudgetResult", [] { return ResearchCalls::MafiaBudget(0, 40); }),
      Asks<SERVICES::ServicesDashboardResult>("SERVICES_Services", "GET /services", "SERVICES.ServicesDashboardResult",
                                              [] { return ServicesCalls::Services(); }),
      Asks<SERVICES_3_0::ServicesFullTreeResult>("SERVICES_ServicesFullTree", "GET /services/fulltree",
                                                 "SERVICES_3_0.ServicesFullTreeResult",
                                                 [] { return ServicesCalls::FullTree(); }),
      Asks<SERVICES::SendServiceResult>("SERVICES_ServicesBonus", "POST /services/bonus serviceBonusId=8",
                                        "SERVICES.SendServiceResult", [] { return ServicesCalls::Bonus(8); }),
  });
}

TEST(Calls, AResearchBudgetIsSignedWithItsTime) {
  GameTest game;
  // The clock is fixed before the call because the time is both sent and hashed; with a running
  // clock the expected signature could not be written down.
  game.Game().Clock().SetUtcNow(DateTime::FromUnixSeconds(1'700'000'000));
  // The player's id is part of the signature, so it has to be in place before the budget is sent.
  Single<API_CV_Info>()._id_player = 1001;
  game.Server().Answer("", R"({"status":1})");
  ResearchCalls::SendResearchBudget(500, false).Subscribe([] {});
  // The request has to go out before Last can find it, hence the frames between the call and the
  // checks.
  game.Frames(3);
  const auto& sent = game.Server().Last("/airline/researchbudget");
  EXPECT_EQ(sent.Field("amount"), "500");
  EXPECT_EQ(sent.Field("timestamp"), "1700000000");
  // Four strings go into the hash in this order: the amount, the player's id, the time and the
  // text from API_CV_Info. The amount and time must be the very strings sent in the form, "500"
  // and "1700000000".
  EXPECT_EQ(sent.Field("ckey"),
            CVTools::HashStringArray({"500", "1001", "1700000000", API_CV_Info::NOT_YOUR_BUSINESS()}));
}

// Collects what StoreFunnelTexts passes to the StoreFunnelText door, keyed by placeholder, with
// one funnel already known to the DataContainer.
class StaffFunnel : public testing::Test {
 protected:
  StaffFunnel() {
    // Key and value arrive as views, so both are copied into the map. A later value for the same
    // key replaces the earlier one.
    Doors::StoreFunnelText.Open(
        lifetime, [this](std::string_view key, std::string_view value) { texts[std::string(key)] = value; });
    GUIDED_TOUR::Funnel funnel;
    funnel.label = "iata_agency_worker";
    // StoreFunnelTexts stores nothing while the list is empty, as the end of the test below shows,
    // so the fixture has to put this funnel there first.
    Single<DataContainer>().RefreshFunnelList({funnel});
  }

  // Declared first so that the game exists before the constructor's body touches the door and the
  // DataContainer, and goes away after the other members.
  GameTest game;
  Lifetime lifetime;
  std::map<std::string, std::string> texts;
};

// Goes through three cases with one reply: no course, one course, and a course but no funnel.
TEST_F(StaffFunnel, ShowsWhatTheServerReckons) {
  IATA::DashboardResult reply;
  // A reference into the reply, so the changes made further down are seen by the second and third
  // calls too.
  IATA::IATADashboard& dashboard = reply.iataDashboard;
  dashboard.iataStaff.iataTotalAgencyWorkers = 40;
  dashboard.iataStaff.salaryAgencyWorkers = 90;
  dashboard.iataStaffRecruitsCourse.workersOfThisLevel = 12;
  StaffCalls::StoreFunnelTexts(reply);
  EXPECT_TRUE(texts.empty()) << "there is no course for recruits";

  IATA::IATACourses course = Course(1);
  course.trainingCost = 25;
  course.salary = 60.5F;
  // With this course in the list, the same figures that stored nothing above now produce texts.
  dashboard.iataStaffRecruitsCourse.courses = {course};
  StaffCalls::StoreFunnelTexts(reply);
  EXPECT_EQ(texts["#N_RECRUITS"], "12");
  // 40 agency workers at a training cost of 25 make 1,000, written with a separator. The search
  // looks for the number alone, so the words around it may vary; a missing key yields an empty
  // string and fails the check.
  EXPECT_NE(texts["#HIRING_COST"].find("1,000"), std::string::npos) << texts["#HIRING_COST"];
  // The salaries are per day for all 40 agency workers: 40 x 90 = 3600 at the agency's rate and 40
  // x 60.5 = 2420 at the recruits' rate, both without a separator.
  EXPECT_NE(texts["#SALARY_COST_AGENCY_PER_DAY"].find("3600"), std::string::npos);
  EXPECT_NE(texts["#SALARY_COST_RECRUITS_PER_DAY"].find("2420"), std::string::npos);

  // Without this the texts of the previous call would still be there and the last check would
  // fail.
  texts.clear();
  Single<DataContainer>().RefreshFunnelList({});
  StaffCalls::StoreFunnelTexts(reply);
  EXPECT_TRUE(texts.empty());
}

}  // namespace
