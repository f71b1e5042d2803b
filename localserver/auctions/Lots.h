#pragma once

#include <optional>
#include <vector>

#include "localserver/fleet/Aircraft.h"

// What is under the hammer, and how its bidding goes. Only what players do is stored: the rivals' lots and all their
// bids follow from the time and from a lot's id. All times here are real, all prices whole millions.
namespace Local {

inline constexpr Money Million = 1'000'000;
inline constexpr int LeastRaisePercent = 2;

struct Lot : Row {
  int game = 1;
  int seller = 0;  // a player's airline, or a rival
  Aircraft aircraft;
  double mark = 1;
  Money firstPrice = 0;
  Money binPrice = 0;  // to buy it now
  Money ceiling = 0;   // no rival bids more
  Time opensAt = 0;
  Time endsAt = 0;

  FIELDS_DECLARED(Lot)
};

// A player's.
struct Bid : Row {
  int lot = 0;
  Money amount = 0;
  Time at = 0;
  bool isRaise = false;  // of his own leading bid
  int delivery = 0;      // once it has won

  FIELDS_DECLARED(Bid)
};

// A lot at some moment.
struct Bidding {
  Lot lot;
  Money price = 0;
  int leader = 0;  // 0: nobody has bid
  std::vector<int> bidders;
  Time endsAt = 0;  // earlier than the lot's, when it was bought at once
  bool isOver = false;

  Money LowestBid() const;
  bool IsSold() const { return isOver && leader != 0; }
};

// What such an aircraft is worth to the others.
Money MarketValue(const Aircraft& aircraft, double mark);
Money WholeMillions(Money dollars);  // rounded down, at least one

// With its aircraft and its prices, but without id, game and times.
Lot LotOfRival(int rival, int model, Random& dice);

// None for one that there isn't in that game, or not yet.
std::optional<Lot> FindLot(const State& state, int game, int id);
Bidding BiddingAt(const State& state, const Lot& lot, Time when);
inline Bidding BiddingOf(const State& state, const Lot& lot) { return BiddingAt(state, lot, state.Now()); }

std::vector<Bidding> RunningAuctions(const State& state, int game);
// Running and ended ones.
std::vector<Bidding> SalesOf(const State& state, const Airline& airline);
std::vector<Bidding> BiddingsOf(const State& state, const Airline& airline);
const Bid* LastBid(const State& state, int lot, int airline);

}  // namespace Local
