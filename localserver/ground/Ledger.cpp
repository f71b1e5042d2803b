#include "localserver/ground/Ledger.h"

#include <algorithm>
#include <map>

namespace Local {

FIELDS_DEFINED(Line, Row, date, category, currency, amount, label, subject, flight, folded)

namespace {

// The sums of a party's lines.
struct Balances : Row {
  Money dollars = 0;
  Money researchDollars = 0;
  Money zuRedod = 0;
  Money travelCards = 0;
  Money tickets = 0;
  Money allianceDollars = 0;

  FIELDS(Balances, Row, dollars, researchDollars, zuRedod, travelCards, tickets, allianceDollars)
};

struct Purse {
  Money Balances::*balance;
  const char* name;
};

Purse PurseOf(CurrencyType currency) {
  switch (currency) {
    case CurrencyType::Dollars: return {&Balances::dollars, "dollars"};
    case CurrencyType::ResearchDollars: return {&Balances::researchDollars, "research dollars"};
    case CurrencyType::ZURedod: return {&Balances::zuRedod, "coins"};
    case CurrencyType::TravelCards: return {&Balances::travelCards, "travel cards"};
    case CurrencyType::Tickets: return {&Balances::tickets, "tickets"};
    case CurrencyType::AllianceDollars: return {&Balances::allianceDollars, "money in the treasury"};
    default: throw std::logic_error("That is no currency");
  }
}

std::vector<const Category*>& KnownCategories() {
  static std::vector<const Category*> categories;
  return categories;
}

}  // namespace

Category::Category(const char* ownKey, const char* ownType, const char* ownName)
    : key(ownKey), type(ownType), name(ownName) {
  auto& known = KnownCategories();
  const auto next = std::find_if(known.begin(), known.end(), [&](const Category* other) { return other->key >= key; });
  if (next != known.end() && (*next)->key == key) throw std::logic_error(Format("Two categories are called {0}", key));
  known.insert(next, this);
}

const std::vector<const Category*>& Categories() { return KnownCategories(); }

Money Balance(const State& state, const Party& party, CurrencyType currency) {
  return state.About<Balances>(party).*PurseOf(currency).balance;
}

void Book(State& state, const Party& party, const Category& category, Money amount, const Booking& booking) {
  if (amount == 0) return;
  Balances balances = state.About<Balances>(party);
  balances.*PurseOf(booking.currency).balance += amount;
  state.Put(balances);
  state.Add(party, Line{.date = booking.date != 0 ? booking.date : state.GameNow(party),
                        .category = std::string(category.key),
                        .currency = booking.currency,
                        .amount = amount,
                        .label = booking.label,
                        .subject = booking.subject,
                        .flight = booking.flight});
}

void Pay(State& state, const Party& party, const Category& category, Money price, const Booking& booking) {
  if (price < 0) throw Refusal("An amount can't be negative");
  if (price > 0 && Balance(state, party, booking.currency) < price) {
    throw Refusal(Format("You don't have enough {0}", PurseOf(booking.currency).name));
  }
  Book(state, party, category, -price, booking);
}

Rows<Line> LinesOf(const State& state, const Party& party, Time first, Time end) {
  Rows<Line> lines = state.Between(&Line::date, first, end);
  std::erase_if(lines, [&](const Line& line) { return line.airline != party.id; });
  return lines;
}

void FoldFlightLines(State& state, const Party& party, Time midnight) {
  std::map<std::pair<std::string_view, CurrencyType>, Line> sums;
  for (const Line& line : LinesOf(state, party, midnight, midnight + Day)) {
    if (line.flight == 0) continue;
    Line& sum = sums[{line.category, line.currency}];
    sum.date = line.date;
    sum.amount += line.amount;
    ++sum.folded;
    state.Remove(line);
  }
  for (auto& [kind, sum] : sums) {
    std::tie(sum.category, sum.currency) = kind;
    sum.label = sum.folded == 1 ? "1 flight" : Format("{0} flights", sum.folded);
    state.Add(party, sum);
  }
}

}  // namespace Local
