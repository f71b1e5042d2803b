/*
 * Builds two lists: the routes of the current page, filtered and sorted, and a summary of the
 * routes with pending prices. For the first, ObserveListChange combines the page with the three
 * dropdowns into a fresh vector, which OnEnabled hands to Replace; the questions about emptiness
 * and locks then follow the rows that resulted. Building that vector also refreshes three flags of
 * MassPricingData. The summary follows nothing: it is filled when enabled and emptied when
 * disabled.
 */
#include "game/planning/pricing/PricingLists.h"

#include <algorithm>

#include "game/foundation/reactive/Operators.h"
#include "game/planning/pricing/MassPricingData.h"
#include "game/ui/recycler/RecyclerView.h"

COMPONENT(MassPricingRoutesAdapter)

bool MassPricingModelExtensions::AtLeastOnePositive(const SeatsModel& seats) {
  // Looks at the largest seat: -5, 0, 0 and 12 give 12, so true, while four zeros give false. The
  // same route also has a negative seat, so the two tests don't exclude each other.
  return std::max({seats.Economic, seats.Business, seats.First, seats.Cargo}) > 0;
}
bool MassPricingModelExtensions::AtLeastOneNegative(const SeatsModel& seats) {
  return std::min({seats.Economic, seats.Business, seats.First, seats.Cargo}) < 0;
}

// ---------------------------------------------------------------- The routes

auto MassPricingRoutesAdapter::SortingSelector(const Route& route, MassPricingSortValues key) -> SortKey {
  // A whole sort uses one key, so the variants it compares hold the same alternative: dates
  // against dates, or joined airport texts against each other. Mixed alternatives would be ordered
  // by their index before their value.
  if (key == MassPricingSortValues::PurchaseDate) return route.PurchaseDate;
  return route.StartAirport->i + route.EndAirport->i;
}

// The lock is read as it stands when the list is built. Any value without a case of its own falls
// to the super simulation test, so a new filter value needs its own case.
bool MassPricingRoutesAdapter::FilterByRoute(const Route& route, MassPricingRouteValues filter) {
  switch (filter) {
    case MassPricingRouteValues::Editable: return !route.IsTimeLockedProperty().Value();
    case MassPricingRouteValues::NonEditable: return route.IsTimeLockedProperty().Value();
    case MassPricingRouteValues::Audited: return route.Audit.IsThereAnAudit();
    case MassPricingRouteValues::NonAudited: return !route.Audit.IsThereAnAudit();
    default: return route.SuperSimulation.IsThereASuperSimulation();
  }
}

// A route with 12 in one seat and -5 in another passes both Positive and Negative. One with zeros
// throughout passes neither and shows only under the default.
bool MassPricingRoutesAdapter::FilterByDemand(const Route& route, MassPricingDemandValues filter) {
  switch (filter) {
    case MassPricingDemandValues::Positive:
      return MassPricingModelExtensions::AtLeastOnePositive(route.RemainingDemand());
    case MassPricingDemandValues::Negative:
      return MassPricingModelExtensions::AtLeastOneNegative(route.RemainingDemand());
    default: return true;
  }
}

void MassPricingRoutesAdapter::OnEnabled() {
  // Only a reset of the page scrolls back to the top. A new filter or order reaches the rows
  // through Replace alone.
  PricingDataOf(*this).DataRoutes().RoutesCollection().ObserveReset() |
      Subscribe(EnabledLifetime(), [this] { RecyclerView()->ScrollToBeginning(); });
  ObserveListChange() |
      Subscribe(EnabledLifetime(), [this](const std::vector<Ptr<Route>>& routes) { Replace(routes); });
}

Observable<std::vector<Ptr<MassPricingRoutesAdapter::Route>>> MassPricingRoutesAdapter::ObserveListChange() {
  const Ref data = &PricingDataOf(*this);
  // CombineLatest gives nothing until each of the four sources has a value, then a new list
  // whenever one changes. Page changes are gathered to the end of the frame; those of the
  // dropdowns aren't delayed here.
  return CombineLatest(ObserveCollectionChanges(data->DataRoutes().RoutesCollection()) | LastOfFrame(),
                       _routeDropdown->Filter(), _demandDropdown->Filter(), _sortDropdown->Filter()) |
         Map([data](const ReadOnlyCollection<Ptr<Route>>& page, MassPricingRouteValues kind,
                    MassPricingDemandValues demand, const std::pair<MassPricingSortValues, bool>& sort) {
           std::vector<Ptr<Route>> routes;
           for (const Ptr<Route>& route : page) {
             if (FilterByRoute(*route, kind) && FilterByDemand(*route, demand)) routes.push_back(route);
           }
           // Routes with equal keys keep the order of the page in both directions, because
           // descending swaps the operands of the comparison instead of reversing the result.
           std::ranges::stable_sort(
               routes, [&sort](const SortKey& a, const SortKey& b) { return sort.second ? a < b : b < a; },
               [&sort](const Ptr<Route>& route) { return SortingSelector(*route, sort.first); });
           // These three judge the whole page, including routes that the filters have just left
           // out. They run within the Map, so once for each list that a subscriber receives.
           data->UpdateAtLeastOneAuditUnapplied();
           data->UpdateAtLeastOneSuperSimulationUnapplied();
           data->UpdateAtLeastOneUnknownDemand();
           return routes;
         });
}

// True for a page without routes as well as for filters that let none through.
Observable<bool> MassPricingRoutesAdapter::ObserveIsEmpty() const {
  return ObserveCollectionChanges(ViewItems()) |
         Map([](const ReadOnlyCollection<Ptr<Route>>& shown) { return shown.Empty(); }) | Distinct();
}

// A rebuild changes the list row by row: its locks are looked at once it has come to rest.
Observable<bool> MassPricingRoutesAdapter::ObserveIfAllLocked() const {
  return ObserveCollectionChanges(ViewItems()) | LastOfFrame() |
         SwitchMap([](const ReadOnlyCollection<Ptr<Route>>& shown) {
           // SwitchMap drops the locks of the former rows when the list changes. With two rows
           // locked and one open the values are false, false, true, so Any is true and the answer
           // false. A list without rows counts as not locked.
           std::vector<Observable<bool>> unlocked;
           for (const Ptr<Route>& route : shown) unlocked.push_back(route->IsTimeLockedProperty() | Not());
           return unlocked.empty() ? Just(false) : Any(unlocked) | Not();
         });
}

// ---------------------------------------------------------------- The summary

namespace {

// The changed routes of every page.
class MassPricingSummaryAdapter : public RidiridoRV::SingleViewTypeAdapter<Ptr<MassPricingRoutePrices>> {
  Ref<MassPricingPayloadVariable> _payload;
  Ref<MassPricingRoutesInfoVariable> _routesInfo;
  FIELDS(MassPricingSummaryAdapter, RidiridoRV::SingleViewTypeAdapter<Ptr<MassPricingRoutePrices>>, _payload,
         _routesInfo)

  void OnEnabled() override { InitData(); }
  void OnDisabled() override { Clear(); }

  void InitData() {
    // Without a payload the summary simply stays empty.
    if (!_payload->Value()) return;
    for (const MassPricingPayload::ChangedRoute& changed : _payload->Value()->ChangedRoutes()) {
      // Looked up among the routes of every page seen, since a changed route needn't be on the
      // current page. The result is dereferenced at once, so each changed route must have its
      // entry there.
      const MassPricingRoutes::Route& route = *_routesInfo->Value()->At(changed.routeID);
      const auto priceOf = [&](Models::Seats seat) { return changed.PriceOr(seat, route.Price.GetValue(seat)); };
      using enum Models::Seats;
      // Seats without a pending price take the present one. If only Economic goes from 500 to 650,
      // the new prices differ from route.Price in that seat alone.
      const SeatsModel prices{priceOf(Economic), priceOf(Business), priceOf(First), priceOf(Cargo)};
      Add(Make<MassPricingRoutePrices>(
          MassPricingRoutePrices{route.ID, route.StartAirport, route.EndAirport, prices, route.Price}));
    }
  }
};
COMPONENT(MassPricingSummaryAdapter)

}  // namespace
