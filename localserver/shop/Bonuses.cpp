/*
 * Applies the shop's timed bonuses while they last and lists them for the client. Each use goes
 * through Running, which leaves out the rows whose end has come, so an expired bonus loses its
 * effect without being deleted. Two hooks put them to work, one at the start of a game day and one
 * when an audit is priced. The lists add the free audits and simulations, which are counters in
 * other records and have no end.
 */
#include "localserver/shop/Bonuses.h"

#include "localserver/flying/Prices.h"
#include "localserver/network/Audits.h"

namespace Local {

FIELDS_DEFINED(ShopBonus, Row, effect, amount, endsAt, label, picture, isFromCard)

namespace {

const Category Sponsors{"shop.sponsor", "gift", "Sponsors"};

Rows<ShopBonus> Running(const State& state, const Airline& airline) {
  Rows<ShopBonus> running = state.AllOf<ShopBonus>(airline);
  // A bonus is over at the very second of its end.
  std::erase_if(running, [&](const ShopBonus& bonus) { return bonus.endsAt <= state.Now(); });
  return running;
}

// For a real day, as the offer counts them, also where the game has several in one.
void PaySponsors(State& state, const Airline& airline, Time midnight) {
  // Counts game days: with a multiplier of 4, days 0, 4 and 8 pay and those between do not.
  if (midnight / Day % GameModeOf(airline.game).multiplier != 0) return;
  for (const ShopBonus& bonus : Running(state, airline)) {
    // Each sponsor is booked by itself, so two running at once both pay.
    if (bonus.effect == "dailyDollarBonus") Book(state, airline, Sponsors, bonus.amount, {.label = bonus.label});
  }
}
HOOK(DayBegins, PaySponsors)

// Of several the best one counts.
void ReduceAuditPrice(const State& state, const Airline& airline, int& percentOff) {
  for (const ShopBonus& bonus : Running(state, airline)) {
    // Starts from what the caller passes in and can just raise it: 10 and 25 percent give 25, not
    // 35.
    if (bonus.effect == "auditPrice") percentOff = std::max(percentOff, bonus.amount);
  }
}
HOOK(ReducingAuditPrice, ReduceAuditPrice)

std::vector<APIJSON::OLD_SHOP::CurrentBonus> TimedBonuses(const State& state, const Airline& airline, bool fromCards) {
  std::vector<APIJSON::OLD_SHOP::CurrentBonus> bonuses;
  for (const ShopBonus& bonus : Running(state, airline)) {
    if (bonus.isFromCard != fromCards) continue;
    bonuses.push_back({.label = bonus.label,
                       .picturePath = bonus.picture,
                       .isRealTime = true,
                       .endDate = Date(bonus.endsAt),
                       .bonusEffectType = bonus.effect});
  }
  return bonuses;
}

}  // namespace

std::vector<APIJSON::OLD_SHOP::CurrentBonus> ActiveCardBonuses(const State& state, const Airline& airline) {
  return TimedBonuses(state, airline, true);
}

std::vector<APIJSON::OLD_SHOP::CurrentBonus> ActiveBonuses(const State& state, const Airline& airline) {
  auto bonuses = TimedBonuses(state, airline, false);
  // These carry a remaining count in place of an end date, and disappear from the list at 0.
  const auto addCounted = [&](const char* label, const char* picture, int left, const char* effect) {
    if (left > 0)
      bonuses.push_back({.label = label, .picturePath = picture, .remainingCount = left, .bonusEffectType = effect});
  };
  addCounted("Free audits", "/images/shop/bonuses/fact_check-200.png", state.About<Audits>(airline).free,
             "internalAuditFreeBonus");
  addCounted("Free simulations", "/images/shop/bonuses/insights-280.png", state.About<FreeSimulations>(airline).left,
             "freeSimulation");
  return bonuses;
}

}  // namespace Local
