// Staff, services and loans.
#include "game/foundation/text/Secrets.h"
#include "game/world/records/Finances.h"
#include "game/world/records/Services.h"
#include "game/world/records/StaffDashboard.h"
#include "localserver/staff/Staff.h"
#include "tests/localserver/Visitor.h"

#include <gtest/gtest.h>

namespace Local {
namespace {

namespace IATA = APIJSON::IATA;
namespace FINANCES = APIJSON::FINANCES;
using Engine::WebForm;

// Base of the fixtures for staff, services and loans, with a new Visitor for each test. An
// accepted order gives an empty Refusal, so comparing with "" tells success, and a refused order
// must also bring a message to pass.
struct TheCompany : testing::Test {
  std::string Refusal(const std::string& path, const WebForm& form) {
    const auto reply = visitor.Post<BaseMessage>(path, form);
    return reply.status == 1 ? "" : reply.message;
  }
  Money Dollars() { return visitor.Get<BaseMessage>("/event").ressources.dollar; }
  // Collects the event at once, without moving the clock to its end.
  Collected CollectNow(const APIJSON::EVENT::Event& event) {
    return visitor.Post<Collected>("/event/validate", WebForm().Add("eventId[]", WriteNumber(event.id)));
  }

  Visitor visitor;
};

// ---------------------------------------------------------------- Staff

struct TheStaff : TheCompany {
  IATA::IATADashboard Dashboard() { return visitor.Get<IATA::DashboardResult>("/staff/iata/dashboard").iataDashboard; }
  // The workers go as a Base64 text of JSON that maps their present course to a count, while
  // courseId is the one they go to. Trainees(1, 2, 50) sends courseId 2 and {"1":50}.
  static WebForm Trainees(int from, int to, int count) {
    const std::string who = CVTools::Base64Encode(Format(R"({{"{0}":{1}}})", from, count));
    return WebForm().Add("courseId", WriteNumber(to)).Add("workerToBeTrained", who);
  }
  // Adds up the workers over all pages. The first page is always asked for, and its reply tells
  // how many follow. The member pointer names the list to add up, as each kind of reply calls it
  // differently.
  template <class Reply>
  std::int64_t PostsIn(const char* kind, std::vector<IATA::IATAWorkersRepartitionElement> Reply::*list) {
    std::int64_t posts = 0;
    for (int page = 1, pages = 1; page <= pages; ++page) {
      const auto reply = visitor.Get<Reply>(Format("/staff/iata/workers/{0}/repartition/{1}", kind, page));
      pages = reply.paging.pageCount;
      for (const auto& workplace : reply.*list) posts += workplace.workers;
    }
    return posts;
  }
};

// Reaches the same totals by several ways: by course, by salary, by hub and by place of work. A
// change to one way of counting that misses the others fails here.
TEST_F(TheStaff, AllCountsAddUp) {
  visitor.Play("established");
  const IATA::IATADashboard dashboard = Dashboard();
  const IATA::IATAStaff& staff = dashboard.iataStaff;
  EXPECT_GT(staff.iataTotalIdleWorkers, 0);
  EXPECT_GT(staff.iataTotalFrozenWorkers, 0);
  EXPECT_EQ(staff.iataTotalPositions,
            staff.iataTotalWorkers + staff.iataTotalAgencyWorkers - staff.iataTotalIdleWorkers);

  // Recruits stand outside the tree of courses, so they are counted first and the domains added to
  // them.
  std::int64_t workers = dashboard.iataStaffRecruitsCourse.workersOfThisLevel;
  for (const auto& domain : dashboard.iataStaffCoursesTree) {
    workers += domain.workersOfThisDomain;
    EXPECT_EQ(domain.managersExcess > 0, domain.label == "Sales");
    for (const auto& level : domain.levels) {
      ASSERT_EQ(level.courses.size(), 3u);
      for (const auto& course : level.courses) {
        // Compares the names alone, in their order. The values may differ between a course and the
        // totals of its domain.
        EXPECT_TRUE(std::ranges::equal(course.caracArray, domain.totalCaracArrayForThisDomain, {},
                                       &IATA::IATACarac::name, &IATA::IATACarac::name));
      }
    }
  }
  EXPECT_EQ(workers, staff.iataTotalWorkers);
  // Agency workers are in no row of the grid, so their pay is added separately.
  Money salaries = staff.totalSalaryAgencyWorkers;
  for (const auto& row : dashboard.salaryGrid) salaries += row.totalSalaryPerLevel;
  EXPECT_EQ(salaries, staff.totalSalaryPerDay);

  EXPECT_EQ(PostsIn("hub", &IATA::WorkersRepartitionHubResult::hubs), staff.iataTotalPositions);
  // The same positions, now split into airports, lines and aircraft. A hub airport needs 20
  // workers and 5 more for each category: 45 in category 5.
  std::int64_t atAirports = 0;
  visitor.WithAirline([&](State& state, const Airline& airline) {
    for (const Hub& hub : state.AllOf<Hub>(airline)) atAirports += 20 + 5 * hub.Place().airport->cat;
  });
  EXPECT_EQ(atAirports + PostsIn("line", &IATA::WorkersRepartitionLineResult::lines) +
                PostsIn("aircraft", &IATA::WorkersRepartitionAircraftResult::aircrafts),
            staff.iataTotalPositions);

  // Has to be read before the retirement, since it foretells the salary that this will spare.
  const auto promised = visitor.Get<IATA::RetireInformationResult>("/staff/iata/retire/auto").retireInformations;
  EXPECT_EQ(Refusal("/staff/iata/retire/auto", {}), "");
  EXPECT_EQ(Dashboard().iataStaff.iataTotalIdleWorkers, 0);
  EXPECT_EQ(Dashboard().iataStaff.totalSalaryPerDay, staff.totalSalaryPerDay - promised.sparedSalary);
}

TEST_F(TheStaff, IsHiredTrainedAndPaid) {
  visitor.PlayAirline(R"("hubs":[{"iata":"CDG"}])");
  EXPECT_EQ(visitor.Get<BaseMessage>("/staff/iata/workers/line/repartition/1").message, "line.emptyList");
  const Money before = Dollars();
  // 71 are too many for an airline with this one hub, and the refused order must cost nothing, as
  // the sum below shows.
  EXPECT_NE(Refusal("/staff/iata/hire", WebForm().Add("totalWorkersToHire", "71")), "");
  EXPECT_EQ(Refusal("/staff/iata/hire", WebForm().Add("totalWorkersToHire", "60")), "");
  const auto training = visitor.Post<IATA::TrainResult>("/staff/iata/training", Trainees(1, 2, 50));
  // Hiring costs 60 * 1,500 = 90,000 and training 50 * 2,500 = 125,000, together 215,000.
  EXPECT_EQ(Dollars(), before - 60 * 1'500 - 50 * 2'500);
  EXPECT_EQ(Dashboard().iataStaffRecruitsCourse.courses.at(0).workers, 10);
  EXPECT_TRUE(Dashboard().iataStaffCoursesTree.at(0).levels.at(0).hasTraining);

  // Only 10 of the 60 recruits are left, so 11 are too many here and for the retirement below. The
  // others ask for a course not open to recruits, a negative count, an unknown course to come
  // from, or send what is no Base64.
  const WebForm impossible[] = {Trainees(1, 3, 1),   Trainees(1, 11, 11),
                                Trainees(1, 14, 1),  Trainees(1, 11, -1),
                                Trainees(99, 11, 1), WebForm().Add("courseId", "11").Add("workerToBeTrained", "%%")};
  for (const WebForm& form : impossible) EXPECT_NE(Refusal("/staff/iata/training", form), "");
  EXPECT_NE(Refusal("/staff/iata/retire", WebForm().Add("courseId", "1").Add("staffToBeRetired", "11")), "");

  const Collected trained = CollectNow(training.events.at(0));
  EXPECT_EQ(trained.iataTraining.at(0).totalWorkersTrained, 50);
  // Both replies carry the ratings, so the gain of 30 is that of the finished course alone.
  EXPECT_EQ(trained.airlineStats->passengerStats->comfort, training.airlineStats->passengerStats->comfort + 30);
  const Money paid = Dollars();
  visitor.Wait(Day);
  // One day's pay is 8,500: the 10 remaining recruits at 100, the 50 trained at 120, and 10 at 150
  // who are not among the 60 hired.
  EXPECT_EQ(paid - Dollars(), 10 * 150 + 10 * 100 + 50 * 120);
}

// ---------------------------------------------------------------- Services

TEST_F(TheCompany, AServiceIsResearchedAndThenChangedOnceADay) {
  visitor.PlayAirline(R"("researched":{"codes":[1022]})");
  const auto activate = [&](int bonus) {
    return Refusal("/services/bonus", WebForm().Add("serviceBonusId", WriteNumber(bonus)));
  };
  EXPECT_EQ(activate(20), "This has to be researched first.");
  EXPECT_EQ(activate(131), "Your airline carries no cargo.");
  EXPECT_EQ(activate(22), "");
  EXPECT_EQ(visitor.Get<APIJSON::SERVICES::ServicesDashboardResult>("/services")
                .servicesDashboard.totalBonuses.caracList.at(0)
                .value,
            7);
  // One second short of the day the tree still reports 1 second and refuses a change. That second
  // later the same change is accepted.
  visitor.Wait(Day - 1);
  EXPECT_EQ(visitor.Get<APIJSON::SERVICES_3_0::ServicesFullTreeResult>("/services/fulltree")
                .serviceCategory.at(0)
                .serviceList.at(1)
                .timeRemaining,
            1);
  EXPECT_NE(activate(21), "");
  visitor.Wait(1);
  EXPECT_EQ(activate(21), "");
}

TEST_F(TheCompany, RatingsFollowTheServicesOnTheScalesOfAProfile) {
  // Starts the airline anew with just these services, so no result adds to the one before. The
  // tuple holds auxiliary, comfort, fee and demand; without services it is 50, 50, 0 and 0.
  const auto rate = [&](const char* services) {
    visitor.PlayAirline(Format(R"("services":[{0}])", services));
    const auto stats = visitor.Get<APIJSON::AIRLINE::Airline>("/airline").profile->passengerStats;
    return std::tuple(stats.auxiliary, stats.comfort, stats.fee, stats.paxDemand);
  };
  EXPECT_EQ(rate(""), std::tuple(50, 50, 0, 0.f));
  EXPECT_EQ(rate(R"("Snacks for sale","Shared hangars")"), std::tuple(90, 20, -40, 0.f));
  EXPECT_EQ(rate(R"("Slim seats","Elite club")"), std::tuple(50, 30, 0, 2.f)) << "dearer than at first";
}

// ---------------------------------------------------------------- Loans

struct TheBanks : TheCompany {
  TheBanks() { visitor.PlayAirline(R"("dollars":1000000)"); }
  static WebForm Terms(int bank, Money amount, int weeks) {
    return WebForm()
        .Add("bankId", WriteNumber(bank))
        .Add("amount", WriteNumber(amount))
        .Add("duration", WriteNumber(weeks));
  }
  // The sum is odd on purpose of the rounding: with 60,000 of interest 1,060,003 are owed, which 8
  // weeks don't divide evenly.
  FINANCES::LoanList Sign() {
    return visitor.Post<FINANCES::LoanList>("/finance/bank/expressLoan", Terms(1, 1'000'003, 8));
  }
  std::vector<FINANCES::Loan> Held() { return visitor.Get<FINANCES::LoanList>("/finance/bank/1/loan").list.loanList; }
  // Works on the first loan held, so one must exist, or at(0) throws. With the type "all" the
  // amount plays no part: 1 clears the whole loan.
  std::string Repay(const char* type, Money amount) {
    return Refusal("/finance/bank/expressLoan/repay",
                   Terms(1, amount, 0).Add("loanId", WriteNumber(Held().at(0).id)).Add("paymentType", type));
  }
};

TEST_F(TheBanks, LendOnlyWithinTheirBounds) {
  const auto banks = visitor.Get<FINANCES::BankResponse>("/finance/bank").list;
  EXPECT_EQ(banks.size(), 6u);
  EXPECT_EQ(std::ranges::count(banks, true, &FINANCES::Bank::isUnlocked), 2);
  // The first two lie a dollar outside bank 1's bounds of 100,000 and 20,000,000. The third has a
  // good amount but 13 weeks.
  for (const WebForm& terms : {Terms(1, 99'999, 8), Terms(1, 20'000'001, 8), Terms(1, 100'000, 13),
                               Terms(3, 2'000'000, 8), Terms(7, 100'000, 8)}) {
    EXPECT_NE(Refusal("/finance/bank/expressLoan", terms), "");
  }
  EXPECT_NE(Refusal("/finance/bank/stockMarketLoan", Terms(2, 1, 8).Add("estimatedStructuralProfit", "0")), "");
  EXPECT_EQ(Sign().status, 1);
  // The amount would still fit into what the bank has left, so it is the second loan itself that
  // is refused.
  EXPECT_EQ(Sign().status, 0);
  // What is owed counts with its interest, which leaves 18,939,997.
  EXPECT_EQ(visitor.Get<FINANCES::BankResponse>("/finance/bank").list[0].expressLoanMaxAmountAvailable,
            20'000'000 - 1'060'003);
}

TEST_F(TheBanks, InstalmentsPayTheContractToTheDollar) {
  const FINANCES::LoanList contract = Sign();
  // Signing pays out nothing. Until the event is collected the dollars stay as they were, no
  // instalment is due and nothing can be repaid.
  visitor.Wait(2 * Week);
  EXPECT_EQ(Dollars(), 1'000'000);
  EXPECT_NE(Repay("all", 0), "");
  CollectNow(*contract.incomingEvent);
  EXPECT_EQ(Dollars(), 2'000'003);
  // Counts from the collecting, not from the signing: after 7 of 8 weeks one is left. At the end
  // only the interest of 60,000 is gone.
  visitor.Wait(7 * Week);
  EXPECT_EQ(Held().at(0).nbRemainingWeeks, 1);
  visitor.Wait(Week);
  EXPECT_TRUE(Held().empty());
  EXPECT_EQ(Dollars(), 1'000'000 - 60'000);
}

TEST_F(TheBanks, AnEarlyRepaymentShortensTheLoan) {
  CollectNow(*Sign().incomingEvent);
  visitor.Wait(Day);
  // One dollar more than the 1,060,003 owed.
  EXPECT_NE(Repay("amount", 1'060'004), "");
  EXPECT_EQ(Repay("amount", Held().at(0).weeklyAmount), "");
  EXPECT_EQ(Held().at(0).nbRemainingWeeks, 7);  // its three odd dollars get no week of their own
  EXPECT_EQ(Repay("amount", 500'000), "");
  // About 427,500 are left, at some 132,500 a week: three full weeks and a part, thus 4.
  EXPECT_EQ(Held().at(0).nbRemainingWeeks, 4);
  EXPECT_EQ(Repay("all", 1), "");
  // Long enough for an instalment that must no longer be taken. The full interest is paid even so.
  visitor.Wait(2 * Week);
  EXPECT_EQ(Dollars(), 1'000'000 - 60'000);
}

}  // namespace
}  // namespace Local
