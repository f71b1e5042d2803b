// Statement, cash flow, account book and summary are views of the one ledger.
#include "localserver/finance/Books.h"

#include "game/world/records/FlightDetails.h"
#include "localserver/fleet/Aircraft.h"
#include "tests/localserver/Visitor.h"

using namespace Local;
namespace FINANCES = APIJSON::FINANCES;

namespace {

// gtest builds a new fixture for each test, so each test plays "established" on its own Visitor,
// and routes closed or days waited in one don't carry over to the next.
struct TheBooks : testing::Test {
  TheBooks() { visitor.Play("established"); }

  // Collects the lines of every page. The page count starts at 1 so that the first request is made
  // at all, then the reply sets it: with a pageCount of 3, pages 1, 2 and 3 are fetched in that
  // order. isGrouped is text because it goes straight into the path.
  std::vector<FINANCES::Statement> Statement(const char* period, const char* isGrouped) {
    std::vector<FINANCES::Statement> lines;
    for (int page = 1, pages = 1; page <= pages; ++page) {
      const auto reply =
          visitor.Get<FINANCES::StatementPeriode>(Format("/finance/statements/{0}/{1}/{2}", period, isGrouped, page));
      pages = reply.paging.pageCount;
      lines.insert(lines.end(), reply.statements.begin(), reply.statements.end());
    }
    return lines;
  }
  static Money Sum(const std::vector<FINANCES::Statement>& lines) {
    Money sum = 0;
    for (const auto& line : lines) sum += line.amount;
    return sum;
  }
  FINANCES::CashFlowResult CashFlow() { return visitor.Get<FINANCES::CashFlowResult>("/finance/cashFlow"); }
  // The book argument carries its query too, as in "history?period=daily". An unknown key gives an
  // empty row, which is why callers index with at(): it throws and fails the test where [] would
  // read past the end.
  std::vector<Money> BookRow(const char* book, std::string_view key) {
    for (const auto& row :
         visitor.Get<FINANCES::AccountingBookResult>(Format("/finance/accounting/{0}", book)).accounting) {
      if (row.key == key) return row.values;
    }
    return {};
  }

  Visitor visitor;
};

TEST_F(TheBooks, AgreeWithEachOtherAndWithTheBalance) {
  const FINANCES::CashFlowResult flow = CashFlow();
  // The binding goes by the order in which cashFlow declares its three days, not by their names.
  const auto& [yesterday, today, tomorrow] = flow.cashFlow;
  // Without turnover the sums below could agree merely because both sides are 0.
  EXPECT_GT(today.ca, 0);
  EXPECT_EQ(today.total, today.ca + today.flightCost + today.marketing + today.loan + today.sellBuy + today.other);
  // One day is read grouped and the other line by line, since grouping must not change a sum.
  EXPECT_EQ(Sum(Statement("today", "true")), today.total);
  EXPECT_EQ(Sum(Statement("yesterday", "false")), yesterday.total);
  // The whole ledger adds up to the balance only because the starting capital is a line in it as
  // well.
  EXPECT_EQ(Sum(Statement("all", "true")), flow.ressources.dollar);

  const std::vector<Money> balances = BookRow("history?period=daily", "finances.dailyCumul");
  EXPECT_EQ(balances.at(0), flow.ressources.dollar);
  // Column 0 is today and higher columns lie further back. If yesterday closed at 120 and the day
  // before at 100, yesterday's total has to be 20.
  EXPECT_EQ(balances.at(1) - balances.at(2), yesterday.total);
  EXPECT_EQ(BookRow("history?period=monthly", "finances.dailyCumul").at(6), 0);
  const auto summary = visitor.Get<FINANCES::SummaryRequest>("/finance/summary").summary;
  // The summary's daily column 0 is yesterday, whereas column 0 of the history is today.
  EXPECT_EQ(summary.flights.daily.at(0).amount, yesterday.ca + yesterday.flightCost);
}

TEST_F(TheBooks, TheForecastComesTrue) {
  const FINANCES::CashFlowDay expected = CashFlow().cashFlow.tomorrow;
  const Money balanceTomorrowNight = BookRow("forecast?period=daily", "finances.dailyCumul").at(5);
  // Two days on, the day that was tomorrow is yesterday, so its forecast can be held against what
  // was booked.
  visitor.Wait(2 * Day);
  EXPECT_EQ(CashFlow().cashFlow.yesterday.flightCost, expected.flightCost);
  // Flight costs must match exactly, but the total may be off by 1 % and the balance by 2 %: for
  // an expected 1,000,000 that is 10,000 and 20,000. A loss needs abs, as EXPECT_NEAR can't pass
  // with a negative tolerance.
  EXPECT_NEAR(CashFlow().cashFlow.yesterday.total, expected.total, std::abs(expected.total) / 100.0);
  EXPECT_NEAR(BookRow("history?period=daily", "finances.dailyCumul").at(1), balanceTomorrowNight,
              std::abs(expected.total) / 50.0);
}

TEST_F(TheBooks, AGroupedLineLeadsToTheFlightsThatAddUpToIt) {
  std::size_t mostFlights = 0;
  for (const FINANCES::Statement& line : Statement("yesterday", "true")) {
    if (line.categorytype != "flight") continue;
    const auto flights = visitor
                             .Get<APIJSON::FLIGHT::FlightDetail::FlightFromAccounting>(
                                 Format("/flight/fromAccounting?accountingId={0}", line.id))
                             .flightList;
    Money result = 0;
    for (const auto& flight : flights) result += flight.financialDetails.benefits;
    EXPECT_EQ(result, line.amount) << line.name;
    mostFlights = std::max(mostFlights, flights.size());
  }
  // Had each line stood for a single flight, the sums would prove nothing about grouping.
  EXPECT_GT(mostFlights, 1u);
}

TEST_F(TheBooks, LeadToNoFlightOfAnAircraftThatIsGone) {
  const auto lines = Statement("yesterday", "false");
  // Asks the server anew at each call, so the same line is looked up before and after the removal.
  // It relies on yesterday's first line belonging to a flight.
  const auto flights = [&] {
    const std::string path = Format("/flight/fromAccounting?accountingId={0}", lines.at(0).id);
    return visitor.Get<APIJSON::FLIGHT::FlightDetail::FlightFromAccounting>(path).flightList;
  };
  const int aircraft = flights().at(0).aircraft.id;
  visitor.WithAirline([&](State& state, const Airline&) { RemoveAircraft(state, state.Get<Aircraft>(aircraft)); });
  EXPECT_TRUE(flights().empty());
}

TEST_F(TheBooks, NameTheRoutesOfYesterdayAlsoOnceTheyAreClosed) {
  const auto names = [&] {
    std::vector<std::string> names;
    for (const FINANCES::Statement& line : Statement("yesterday", "true")) names.push_back(line.name);
    return names;
  };
  const std::vector<std::string> before = names();
  visitor.WithAirline([](State& state, const Airline& airline) {
    for (const Route& route : state.AllOf<Route>(airline)) CloseRoute(state, route);
  });
  EXPECT_EQ(names(), before);
  // Two empty lists would be equal too, so one known route has to be among the names.
  EXPECT_THAT(before, testing::Contains("CDG - JFK"));
}

TEST_F(TheBooks, NumberACategoryAlikeOnEachPage) {
  std::map<std::int64_t, std::string> names;
  for (const FINANCES::Statement& line : Statement("yesterday", "false")) {
    // emplace leaves an existing entry alone and returns it, so each line is compared with the
    // name first seen for its id, on whichever page that was.
    EXPECT_EQ(names.emplace(line.categoryid, line.categoryname).first->second, line.categoryname);
  }
  EXPECT_GT(names.size(), 5u);
}

TEST_F(TheBooks, CountAlsoTheFlightsThatNobodyTook) {
  visitor.PlayAirline(R"("hubs":[{"iata":"CDG"}],"routes":[{"to":"JFK","pricePercent":160}],"aircraft":[
      {"model":"777-300ER","to":"JFK","cabin":{"eco":300},"takeOffs":[381600]},
      {"model":"777-300ER","to":"JFK","cabin":{"eco":300},"takeOffs":[385200]},
      {"model":"777-300ER","to":"JFK","cabin":{"eco":300},"takeOffs":[388800]}])");
  visitor.Wait(4 * Day);
  const auto lines = Statement("all", "true");
  // Three aircraft with one take-off each make one grouped line.
  EXPECT_THAT(lines, testing::Contains(testing::Field(&FINANCES::Statement::name, "3 flights")));
  // The oldest booking comes last, so the pages have to run from new to old.
  EXPECT_EQ(lines.back().categoryname, "Starting capital");
}

TEST_F(TheBooks, TheTaxThatWasEstimatedFallsDueOnMonday) {
  Time untilMonday = 0;
  // At noon on a Thursday 3.5 days of the week are gone and 3.5 remain. The extra hour waited
  // below carries the clock past the moment the tax is booked.
  visitor.WithAirline(
      [&](State& state, const Airline& airline) { untilMonday = Week - SinceMonday(state.GameNow(airline)); });
  visitor.Wait(untilMonday + Hour);
  const double tax = visitor.Get<FINANCES::TaxesRequest>("/finance/summary/taxes").summaryTaxes.nextIncomeTax;
  // Taxes are negative amounts; an estimate of 0 would match an empty booking.
  EXPECT_LT(tax, 0);
  EXPECT_EQ(BookRow("history?period=daily", "tax").at(0), tax);
}

TEST_F(TheBooks, RefuseWhatIsNoPeriodOrNoLine) {
  // In turn: an unknown period, a page before the first, an unknown book, an unknown step and a
  // negative line id. Status 0 is the refusal.
  for (const char* path :
       {"/finance/statements/never/true/1", "/finance/statements/all/true/0", "/finance/accounting/past?period=daily",
        "/finance/accounting/history?period=hourly", "/flight/fromAccounting?accountingId=-3"}) {
    EXPECT_EQ(visitor.Get<APIJSON::GLOBAL::BaseMessage>(path).status, 0) << path;
  }
}

}  // namespace
