// The laboratory buys research dollars. Travel cards make it pay more.
#include "game/world/records/Research.h"
#include "localserver/Answers.h"
#include "localserver/deliveries/Deliveries.h"
#include "localserver/research/Research.h"

namespace Local {
namespace {

// Both the smallest sale and the step in which clients may raise it.
constexpr int LaboratoryStep = 10'000;
constexpr int LargestLaboratorySale = 1'000'000;
constexpr int MostTravelCards = 10;
// Dollars for a thousand. Even the best is less than what a budget pays for them.
constexpr Money WorstLaboratoryRate = 300;
constexpr Money BestLaboratoryRate = 450;
constexpr Time LaboratoryTime = 90 * Minute;

const Category LaboratorySales{"research.laboratory", "research", "Laboratory"};

struct LaboratorySale : Row {
  Money dollars = 0;
  FIELDS(LaboratorySale, Row, dollars)
};

// Runs when the delivery is collected. Its subject is the id of the sale, whose dollars were fixed
// when it was made. The row goes last, because the booking and the reply still read from it.
void PayLaboratorySale(State& state, const Delivery& delivery, Collected& reply) {
  const LaboratorySale& sale = state.Get<LaboratorySale>(delivery.subject);
  Book(state, state.Get<Airline>(sale.airline), LaboratorySales, sale.dollars, {.label = "Laboratory"});
  reply.mafia.push_back({static_cast<int>(sale.dollars)});
  state.Remove(sale);
}
const DeliveryKind LaboratoryDeliveries{"mafia", &PayLaboratorySale};

APIJSON::RESEARCH::MafiaResult ShowLaboratory(Visit&) {
  APIJSON::RESEARCH::MafiaResult reply;
  // Clients get the rates for a single research dollar, 0.3 to 0.45, while the constants count for
  // a thousand.
  reply.mafia = {.rd = {{LaboratoryStep, LargestLaboratorySale}, LaboratoryStep},
                 .rate = {WorstLaboratoryRate / 1000.f, BestLaboratoryRate / 1000.f},
                 .tc = {{1, MostTravelCards}, 1}};
  return reply;
}
ANSWER("GET /research/mafia", ShowLaboratory)

APIJSON::RESEARCH::MafiaBudgetResult SellToLaboratory(Visit& visit) {
  State& state = visit.state;
  const Airline& airline = visit.Airline();
  const Money amount = visit.Number("researchDollars", {LaboratoryStep, LargestLaboratorySale});
  const int cards = visit.Number("travelCards", {0, MostTravelCards});
  Pay(state, airline, LaboratorySales, amount, {.label = "Laboratory", .currency = CurrencyType::ResearchDollars});
  Pay(state, airline, LaboratorySales, cards, {.label = "Laboratory", .currency = CurrencyType::TravelCards});
  // Each card adds a tenth of the span: 4 cards give 300 + 150 * 4 / 10 = 360. Multiplying first
  // keeps the whole-number division exact for these constants.
  const Money rate = WorstLaboratoryRate + (BestLaboratoryRate - WorstLaboratoryRate) * cards / MostTravelCards;
  // 20,000 research dollars at a rate of 360 become 7,200 dollars. The row keeps this sum until
  // PayLaboratorySale books it, and its id travels as the delivery's subject.
  const LaboratorySale& sale = state.Add(airline, LaboratorySale{{}, amount * rate / 1000});
  APIJSON::RESEARCH::MafiaBudgetResult reply;
  reply.incomingEvent =
      Describe(state, LaboratoryDeliveries.Send(state, airline, LaboratoryTime,
                                                {.subject = sale.id, .label = "Sale of research dollars"}));
  return reply;
}
ANSWER("POST /research/mafia", SellToLaboratory)

}  // namespace
}  // namespace Local
