/*
 * Turns the rows of the bank table into offers for one airline. The table is read once and shared,
 * and an offer starts as a copy of its row: debts to that bank are taken off both loan limits, and
 * the airline's stock-market score scales the market limit. These figures are worked out from the
 * state at every call and never stored. Bank ids are row numbers counted from 1, so they also find
 * the row whose monogram and colour make the logo.
 */
#include "localserver/bank/Banks.h"

#include <algorithm>
#include <cmath>

#include "localserver/Answers.h"
#include "localserver/bank/Loans.h"
#include "localserver/company/Profile.h"
#include "localserver/research/Research.h"
#include "localserver/world/Tables.h"
#include "localserver/world/sideviews/Canvas.h"

namespace Local {

namespace FINANCES = APIJSON::FINANCES;

namespace {

struct Lender {
  FINANCES::Bank offer;  // to an airline of the best grade that owes nothing
  std::string monogram;
  Color color;
  int researchCode = NoResearch;
};

const std::vector<Lender>& Lenders() {
  static const std::vector<Lender> lenders = [] {
    std::vector<Lender> read;
    for (const Cells& cells : ReadTable("banks.csv")) {
      // The id is the row's place in the table. Loans keep this number, so a row put in between
      // would hand the loans of later banks to their neighbours.
      const int id = static_cast<int>(read.size()) + 1;
      const FINANCES::Bank offer{.id = id,
                                 .name = cells[0],
                                 .logoPath = Format("/images/banks/{0}.png", id),
                                 .description = cells[11],
                                 .currentRate = Fraction(cells[4]),
                                 .minRate = Fraction(cells[4]),
                                 .maxRate = Fraction(cells[5]),
                                 .expressLoanMaxAmountAvailable = Whole(cells[7]),
                                 .expressLoanMinAmountAllowed = Whole(cells[6]),
                                 .appointmentUnlocked = Whole(cells[8]) > 0,
                                 .maxStockMarketLoan = Whole(cells[8]),
                                 .minNumberOfWeek = Whole(cells[9]),
                                 .maxNumberOfWeek = Whole(cells[10])};
      // The first character of the cell is dropped before the hex is read. The shift makes room
      // for an opaque alpha: 0x123456 becomes 0x123456FF.
      const auto rgb = static_cast<std::uint32_t>(Engine::ParseHex(cells[2].substr(1)).value());
      const int research = Whole(cells[3]);
      read.push_back(
          {offer, cells[1], Color::FromRgba(rgb << 8 | 0xFF), research > 0 ? BankResearch(research) : NoResearch});
    }
    return read;
  }();
  return lenders;
}

const Lender& LenderWithId(int id) {
  // Has to come before the subtraction: an id of 0 would turn into a huge index.
  if (id < 1 || id > std::ssize(Lenders())) throw Refusal("There is no such bank");
  return Lenders()[static_cast<std::size_t>(id - 1)];
}

FINANCES::Bank OfferOf(const State& state, const Airline& airline, const Lender& lender, float scorePercent) {
  constexpr Money million = 1'000'000;
  Money express = 0;
  Money market = 0;
  for (const Loan& loan : state.AllOf<Loan>(airline)) {
    // Loans that aren't collected yet count too, and so does unpaid interest, since Left()
    // includes it.
    if (loan.bank == lender.offer.id) (loan.isMarket ? market : express) += loan.Left();
  }
  FINANCES::Bank bank = lender.offer;
  bank.isUnlocked = IsResearched(state, airline, lender.researchCode);
  bank.isClient = express + market > 0;
  bank.expressLoansRepaidAmount = static_cast<int>(express);
  bank.currentAppointmentLoan = static_cast<int>(market);

  // A remainder below the bank's least loan counts as nothing: with a limit of 500,000, a least
  // loan of 100,000 and a debt of 450,000, the 50,000 left become 0.
  const Money expressLeft = bank.expressLoanMaxAmountAvailable - express;
  bank.expressLoanMaxAmountReal = bank.expressLoanMaxAmountAvailable =
      expressLeft < bank.expressLoanMinAmountAllowed ? 0 : static_cast<int>(expressLeft);
  // The score loses its fraction and the limit is rounded down to whole millions: 50,000,000 at
  // 33.7 per cent is 16,500,000, so 16,000,000. The debt is taken off only afterwards, and one
  // above the limit gives 0.
  const Money marketLimit = Money{bank.maxStockMarketLoan} * static_cast<Money>(scorePercent) / 100 / million * million;
  bank.maxStockMarketLoan = static_cast<int>(std::max<Money>(marketLimit - market, 0));
  return bank;
}

}  // namespace

const std::string& BankName(int bankId) { return LenderWithId(bankId).offer.name; }

FINANCES::Bank DescribeBank(const State& state, const Airline& airline, int bankId) {
  return OfferOf(state, airline, LenderWithId(bankId), StockMarketScore(state, airline).scorePercent);
}

// A grade more each time that the airline's worth is tripled.
FINANCES::AirlineScoresInStockMarket StockMarketScore(const State& state, const Airline& airline) {
  struct Grade {
    const char* name;
    double percent;  // where it begins on the clients' gauge
  };
  static constexpr Grade grades[] = {{"C", 3},    {"CC", 11}, {"CCC", 21}, {"B", 33},   {"BB", 42},
                                     {"BBB", 51}, {"A", 64},  {"AA", 75},  {"AAA", 86}, {"AAA", 100}};
  constexpr double worthOfTheLowest = 20e6;
  // Without this floor a small worth would give negative steps, and one of 0 or less no usable
  // logarithm.
  const double worth = std::max(static_cast<double>(Valuation(state, airline)), worthOfTheLowest);
  // At 20 million steps is 0, at 60 million 1, at 180 million 2. About 104 million gives 1.5,
  // halfway from CC at 11 to CCC at 21, so 16 per cent. The cap of 8.999 keeps the index at 8 at
  // most, so that there is a next grade to read after it.
  const double steps = std::min(std::log(worth / worthOfTheLowest) / std::log(3), std::size(grades) - 1.001);
  const Grade& grade = grades[static_cast<std::size_t>(steps)];
  const Grade& next = (&grade)[1];
  const double part = steps - std::floor(steps);
  return {grade.name,
          static_cast<float>(std::lerp(grade.percent, next.percent, part)),
          {static_cast<float>(100 * part), grade.name, next.name}};
}

Money StructuralProfit(const State& state, const Airline& airline) {
  return Describe(state, airline)->structuralProfit;
}

// ---------------------------------------------------------------- Answers

namespace {

FINANCES::BankResponse ListBanks(Visit& visit) {
  FINANCES::BankResponse reply;
  reply.airlineScoresInStockMarket = StockMarketScore(visit.state, visit.Airline());
  // 0 stands for a profit that isn't known yet; AskedMarketLoan refuses on the same value.
  reply.isStructuralProfitCalculated = StructuralProfit(visit.state, visit.Airline()) != 0;
  for (const Lender& lender : Lenders()) {
    reply.list.push_back(OfferOf(visit.state, visit.Airline(), lender, reply.airlineScoresInStockMarket.scorePercent));
  }
  return reply;
}
ANSWER("GET /finance/bank", ListBanks)

Engine::WebReply DrawMonogram(Visit& visit) {
  const int id = Engine::ParseInt32(ReplaceAll(visit.words[0], ".png", "")).value_or(0);
  if (id < 1 || id > std::ssize(Lenders())) return Engine::ScriptedWebClient::Reply("", 404);
  const Lender& lender = LenderWithId(id);

  constexpr int dots = 320;
  Canvas canvas(dots, dots);
  canvas.SetUnits({dots / 2.0, dots / 2.0}, dots / 100.0);
  // Half of the width makes a circle for even ids; odd ids get a rounded square. The border lies 7
  // units further in, so 7 less roundness keeps it parallel: 43 is again half of 86.
  const double roundness = id % 2 == 0 ? 50 : 20;
  const Color dark{lender.color.r * 0.55f, lender.color.g * 0.55f, lender.color.b * 0.55f, 1};
  canvas.Fill(Outline::Rounded({}, 100, 100, roundness), Ink({-50, 50}, {50, -50}, {{0, lender.color}, {1, dark}}));
  canvas.Stroke(Outline::Rounded({}, 86, 86, roundness - 7), Color::White().WithAlpha(0.55f), 1.5);
  const Outline letters = Outline::Lettering(Outline::Font::Name, lender.monogram, 38);
  canvas.Fill(letters.Placed({-letters.Right() / 2, -14}), Color::White());
  return Engine::ScriptedWebClient::Reply(canvas.ToPng());
}
ANSWER_ANYBODY("GET /images/banks/*", DrawMonogram)

}  // namespace
}  // namespace Local
