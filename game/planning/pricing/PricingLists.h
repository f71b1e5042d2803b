/*
 * Declares the adapter that turns a page of routes into the rows on show, and the tests on seat
 * values that its demand filter uses. The dropdowns supply the filters and the order, the static
 * functions apply them to one route at a time, and ViewItems is what others read or follow.
 */
#pragma once

#include <utility>
#include <variant>
#include <vector>

#include "game/planning/pricing/views/PricingDropdowns.h"
#include "game/ui/recycler/TypedAdapters.h"
#include "game/world/models/MassPricingRoutes.h"

namespace MassPricingModelExtensions {
// Zero counts for neither of these two.
bool AtLeastOnePositive(const SeatsModel& seats);
bool AtLeastOneNegative(const SeatsModel& seats);
}  // namespace MassPricingModelExtensions

// The routes of the page that pass both filters, in the chosen order.
class MassPricingRoutesAdapter : public RidiridoRV::SingleViewTypeAdapter<Ptr<MassPricingRoutes::Route>> {
 public:
  using Route = MassPricingRoutes::Route;
  using SortKey = std::variant<std::string, DateTime>;

  static SortKey SortingSelector(const Route& route, MassPricingSortValues key);
  static bool FilterByRoute(const Route& route, MassPricingRouteValues filter);
  static bool FilterByDemand(const Route& route, MassPricingDemandValues filter);

  const ReadOnlyCollection<Ptr<Route>>& ViewItems() const { return Items(); }
  // Building a list also updates flags of MassPricingData, so a further subscription repeats that
  // work.
  Observable<std::vector<Ptr<Route>>> ObserveListChange();
  Observable<bool> ObserveIsEmpty() const;
  // False when there are no rows.
  Observable<bool> ObserveIfAllLocked() const;

  FIELDS(MassPricingRoutesAdapter, RidiridoRV::SingleViewTypeAdapter<Ptr<MassPricingRoutes::Route>>, _routeDropdown,
         _demandDropdown, _sortDropdown)

 private:
  void OnEnabled() override;

  // All three must be set before the adapter is enabled, as it subscribes to their filters then.
  Ref<MassPricingRouteFilterDropdown> _routeDropdown;
  Ref<MassPricingDemandFilterDropdown> _demandDropdown;
  Ref<MassPricingSortDropdown> _sortDropdown;
};
