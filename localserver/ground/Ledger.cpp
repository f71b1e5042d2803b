/*
 * Books the money of a party as dated lines and keeps their sums by currency in a Balances row, so
 * that a balance is read without adding up lines. Both ways of booking change the lines and the
 * sums together, and Pay books only after checking that the price is covered. Categories register
 * themselves when they are constructed, and a line refers to its category by key.
 */
#include "localserver/ground/Ledger.h"

#include <algorithm>

namespace Local {

FIELDS_DEFINED(Line, Row, date, category, currency, amount, label, subject, folded)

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

// Reading, adding and the refusal in Pay all go through this one switch, so a new currency needs a
// field in Balances and a case here.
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

void AddToBalance(State& state, const Party& party, CurrencyType currency, Money amount) {
  Balances balances = state.About<Balances>(party);
  balances.*PurseOf(currency).balance += amount;
  state.Put(balances);
}

std::vector<const Category*>& KnownCategories() {
  static std::vector<const Category*> categories;
  return categories;
}

}  // namespace

Category::Category(const char* ownKey, const char* ownType, const char* ownName)
    : key(ownKey), type(ownType), name(ownName) {
  auto& known = KnownCategories();
  // Finds the first key that isn't smaller than the new one. It is either the same key, which
  // throws, or the place to insert, which keeps the list sorted: between a and c, b goes before c.
  const auto next = std::find_if(known.begin(), known.end(), [&](const Category* other) { return other->key >= key; });
  if (next != known.end() && (*next)->key == key) throw std::logic_error(Format("Two categories are called {0}", key));
  known.insert(next, this);
}

const std::vector<const Category*>& Categories() { return KnownCategories(); }

Money Balance(const State& state, const Party& party, CurrencyType currency) {
  return state.About<Balances>(party).*PurseOf(currency).balance;
}

void Book(State& state, const Party& party, const Category& category, Money amount, const Booking& booking) {
  // Nothing is booked for nothing. Whether the party can afford a negative amount is asked in Pay,
  // not here.
  if (amount == 0) return;
  AddToBalance(state, party, booking.currency, amount);
  // A booking date of 0 means that none was given, and the party's present game time is used.
  state.Add(party, Line{.date = booking.date != 0 ? booking.date : state.GameNow(party),
                        .category = std::string(category.key),
                        .currency = booking.currency,
                        .amount = amount,
                        .label = booking.label,
                        .subject = booking.subject});
}

void BookWithItsDay(State& state, const Party& party, std::span<const std::pair<const Category*, Money>> amounts,
                    Time date) {
  const Time midnight = Midnight(date);
  // Folded lines are dated at the midnight of their day, so a range of a single moment finds them.
  const Rows<Line> lines = LinesOf(state, party, midnight, midnight + 1);
  Money total = 0;
  for (const auto& [category, amount] : amounts) {
    if (amount == 0) continue;
    total += amount;
    // Serves for a new line as well as an existing one, so folded counts the amounts within it:
    // 300 and later -50 on the same day leave one line of 250 with folded at 2.
    const auto add = [amount](Line& line) {
      line.amount += amount;
      ++line.folded;
    };
    // Ordinary lines may be dated midnight too; folded tells them apart.
    const auto isOfThese = [key = category->key](const Line& line) { return line.folded != 0 && line.category == key; };
    if (const auto line = std::ranges::find_if(lines, isOfThese); line != lines.end()) {
      state.Change<Line>(*line, add);
    } else {
      Line first{.date = midnight, .category = std::string(category->key)};
      add(first);
      state.Add(party, first);
    }
  }
  AddToBalance(state, party, CurrencyType::Dollars, total);
}

void Pay(State& state, const Party& party, const Category& category, Money price, const Booking& booking) {
  // Negated below, a negative price would be booked as income.
  if (price < 0) throw Refusal("An amount can't be negative");
  // A price of 0 passes even if the balance is below zero.
  if (price > 0 && Balance(state, party, booking.currency) < price) {
    throw Refusal(Format("You don't have enough {0}", PurseOf(booking.currency).name));
  }
  Book(state, party, category, -price, booking);
}

Rows<Line> LinesOf(const State& state, const Party& party, Time first, Time end) {
  Rows<Line> lines = state.Between(&Line::date, first, end);
  // The range covers the lines of all parties, so those of others are dropped here.
  std::erase_if(lines, [&](const Line& line) { return line.airline != party.id; });
  return lines;
}

}  // namespace Local
