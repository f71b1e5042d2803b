// What MassPricingData tells its views about the pending prices.
#include <algorithm>

#include "game/foundation/reactive/Collections.h"
#include "game/foundation/reactive/Operators.h"
#include "game/planning/pricing/MassPricingData.h"
#include "game/planning/pricing/PricingLists.h"

namespace {

// What the dictionary holds for that key, now and after each change. Nothing is ever taken out of these.
template <class K, class V>
Observable<std::optional<V>> FollowEntry(const ReadOnlyDictionary<K, V>& dictionary, const K& key) {
  const auto isWanted = [key](const auto& event) { return event.key == key; };
  // Looks the value up again instead of taking it from the event, so the first answer and the
  // later ones come the same way. The key is held by value because the observable outlives the
  // call.
  const auto present = [dictionary, key] {
    const V* value = dictionary.Find(key);
    return value ? std::optional(*value) : std::nullopt;
  };
  // Only additions and replacements are followed, so a removal or a reset would leave subscribers
  // with the old value. The present value stands last in the Merge, after both kinds of change are
  // being listened to.
  return Merge(dictionary.ObserveAdd() | Where(isWanted) | Map(present),
               dictionary.ObserveReplace() | Where(isWanted) | Map(present), Just(Unit()) | Map(present));
}

// Ask is called for each seat before this returns, which is why callers can capture their
// arguments by reference.
template <class Ask>
std::vector<Observable<bool>> AskOfEachSeat(Ask ask) {
  std::vector<Observable<bool>> answers;
  for (const Models::Seats seat : PricedSeats) answers.push_back(ask(seat));
  return answers;
}

}  // namespace

// ---------------------------------------------------------------- As time goes by

Observable<std::optional<int>> MassPricingData::ThereIsAPayloadFor(int routeID, Seats seat) const {
  return FollowEntry(_payload->RoutesPayload(), {routeID, seat}) |
         Map([](const std::optional<MassPricingPayload::SeatRoutePayload>& entry) {
           return entry ? std::optional(entry->NewPrice) : std::nullopt;
         });
}

Observable<bool> MassPricingData::ThereIsAPayloadFor(int routeID) const {
  const auto isThere = [](const std::optional<int>& price) { return price.has_value(); };
  // True as soon as one seat has a pending price. Several seats may be written in one frame, and
  // LastOfFrame lets only the settled answer through.
  return Any(AskOfEachSeat([&](Seats seat) { return ThereIsAPayloadFor(routeID, seat) | Map(isThere); })) |
         LastOfFrame();
}

Observable<std::optional<int>> MassPricingData::ThereIsADemandFor(int routeID, Seats seat, int price) const {
  // The day is read when this is called and stays part of the key, so a later change of day
  // doesn't move an observable that already exists.
  return FollowEntry(_storedSimulations.Simulations(), {{routeID, seat}, price, DayOfWeekID.Value()});
}

Observable<bool> MassPricingData::ThereIsAnUnknownDemandFor(int routeID, Seats seat) const {
  // With no pending price there is nothing to be unknown. With 650 pending and not simulated the
  // answer is true, and it turns false when that demand is stored. If the price then becomes 700,
  // SwitchMap leaves the entry of 650 and asks about 700.
  return ThereIsAPayloadFor(routeID, seat) | SwitchMap([=, this](const std::optional<int>& price) {
           if (!price) return Just(false);
           return ThereIsADemandFor(routeID, seat, *price) |
                  Map([](const std::optional<int>& demand) { return !demand.has_value(); });
         });
}

Observable<bool> MassPricingData::ThereIsAnUnknownDemandFor(int routeID) const {
  return Any(AskOfEachSeat([&](Seats seat) { return ThereIsAnUnknownDemandFor(routeID, seat); })) | LastOfFrame();
}

Observable<bool> MassPricingData::IsPending(int routeID, Seats seat, int price) const {
  // An empty optional equals no number, so a seat without a pending price answers false whatever
  // the price asked about.
  return ThereIsAPayloadFor(routeID, seat) |
         Map([price](const std::optional<int>& pending) { return pending == price; });
}

Observable<bool> MassPricingData::ArePending(int routeID, const SeatsModel& prices) const {
  // All seats pending is asked as no seat not pending. If three seats match and Cargo doesn't, one
  // of the negated answers is true, Any is true and the result false.
  return Any(AskOfEachSeat([&](Seats seat) { return IsPending(routeID, seat, prices.GetValue(seat)) | Not(); })) |
         Not();
}

// ---------------------------------------------------------------- Once

bool MassPricingData::SequentialThereIsAnUnknownDemandFor(int routeID, Seats seat) const {
  // The same rule as in the observable form, but read once: a price must be pending, and its
  // ticket of route, seat, price and day must be missing from the stored simulations.
  const auto price = _payload->PendingPrice(routeID, seat);
  return price &&
         !_storedSimulations.Simulations().Contains(SimulatedTicket{{routeID, seat}, *price, DayOfWeekID.Value()});
}

bool MassPricingData::SequentialThereIsAnUnknownDemandFor(int routeID) const {
  return std::ranges::any_of(PricedSeats,
                             [&](Seats seat) { return SequentialThereIsAnUnknownDemandFor(routeID, seat); });
}

bool MassPricingData::SequentialThereIsAnAuditAppliedFor(const Route& route, Seats seat) const {
  // Compares an optional with a number, so a seat with nothing pending isn't applied, even if the
  // audit proposes the price that the route already has.
  return _payload->PendingPrice(route.ID, seat) == route.Audit.Price.GetValue(seat);
}

bool MassPricingData::SequentialThereIsAnAuditAppliedFor(const Route& route) const {
  // Every priced seat must match. One seat edited by hand after the audit was applied makes this
  // false.
  return std::ranges::all_of(PricedSeats, [&](Seats seat) { return SequentialThereIsAnAuditAppliedFor(route, seat); });
}

bool MassPricingData::SequentialThereIsASuperSimulationAppliedFor(const Route& route, Seats seat) const {
  return _payload->PendingPrice(route.ID, seat) == route.SuperSimulation.Price.GetValue(seat);
}

bool MassPricingData::SequentialThereIsASuperSimulationAppliedFor(const Route& route) const {
  // As for audits, a single seat that differs or has nothing pending is enough for false.
  return std::ranges::all_of(PricedSeats,
                             [&](Seats seat) { return SequentialThereIsASuperSimulationAppliedFor(route, seat); });
}

// ---------------------------------------------------------------- The flags

// One pass over the shown routes a frame is cheaper than a subscription for each of their prices.
void MassPricingData::FollowShownRoutes() {
  const Routes shown = _adapter->ViewItems();
  const auto happened = [] { return Unit(); };
  const auto listChanges = ObserveCollectionChanges(shown) | Map(happened);
  // The list changes row by row in a rebuild, so this waits until a frame has passed without a
  // change and then judges the finished list.
  listChanges | Debounce(Frames(1)) | Subscribe(Lifetime(), [this, shown] { JudgeShownRoutes(shown); });
  // Whether a demand is known also depends on the pending prices and the stored simulations, so
  // these trigger it too. It runs at most once a frame, however many of the three have changed.
  Merge(listChanges, ObserveCollectionChanges(_payload->RoutesPayload()) | Map(happened),
        ObserveCollectionChanges(_storedSimulations.Simulations()) | Map(happened)) |
      LastOfFrame() | Subscribe(Lifetime(), [this, shown] { JudgeDemand(shown); });
}

void MassPricingData::JudgeShownRoutes(const Routes& shown) {
  // Both begin as true and one route without the analysis turns its flag false, so an empty list
  // counts as fully audited and fully super simulated.
  bool allAudited = true;
  bool allSuperSimulated = true;
  OrderedMap<int, SeatsModel> equalAudits;
  OrderedMap<int, SeatsModel> equalSuperSimulations;
  for (const Ptr<Route>& route : shown) {
    const bool isAudited = route->Audit.IsThereAnAudit();
    const bool isSuperSimulated = route->SuperSimulation.IsThereASuperSimulation();
    allAudited = allAudited && isAudited;
    allSuperSimulated = allSuperSimulated && isSuperSimulated;
    // Keeps the routes whose audit proposes exactly the present price in all seats. If a single
    // seat differs, the route stays out.
    if (isAudited && route->Audit.Price == route->Price) equalAudits.Set(route->ID, route->Price);
    if (isSuperSimulated && route->SuperSimulation.Price == route->Price)
      equalSuperSimulations.Set(route->ID, route->Price);
  }
  _allAudited.ForceSet(allAudited);
  _allSuperSimulated.ForceSet(allSuperSimulated);
  JudgeAudits(shown);
  JudgeSuperSimulations(shown);
  // Replaced as a whole, so that routes no longer shown, or whose price has moved away from the
  // proposal, drop out.
  _equalAudits.Replace(equalAudits);
  _equalSuperSimulations.Replace(equalSuperSimulations);
}

void MassPricingData::JudgeAudits(const Routes& routes) {
  // With three routes of which two have their audit prices pending this gives false; with all
  // three, true. An empty list gives true as well.
  _atLeastOneAuditUnapplied.ForceSet(std::ranges::all_of(
      routes, [this](const Ptr<Route>& route) { return SequentialThereIsAnAuditAppliedFor(*route); }));
}

void MassPricingData::JudgeSuperSimulations(const Routes& routes) {
  _atLeastOneSuperSimulationUnapplied.ForceSet(std::ranges::all_of(
      routes, [this](const Ptr<Route>& route) { return SequentialThereIsASuperSimulationAppliedFor(*route); }));
}

void MassPricingData::JudgeDemand(const Routes& routes) {
  // One seat of one route with a pending price that wasn't simulated for the current day is
  // enough. Unlike the two flags above, an empty list gives false.
  _atLeastOneUnknownDemand.ForceSet(std::ranges::any_of(
      routes, [this](const Ptr<Route>& route) { return SequentialThereIsAnUnknownDemandFor(route->ID); }));
}
