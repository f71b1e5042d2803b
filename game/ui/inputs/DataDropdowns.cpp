/*
 * Fills the dropdown of reference routes and the one of weekdays. On being enabled, the route
 * filter takes the known routes or loads them, then filters and sorts them behind an empty entry.
 * The selected route in DataFlowManager is both its first choice and what later choices overwrite,
 * so the options must be in place before the choice is listened to.
 */
#include "game/ui/inputs/DataDropdowns.h"

#include <algorithm>

#include "game/foundation/text/Clocks.h"
#include "game/foundation/text/LocalizationHelper.h"
#include "game/ui/controls/WeekDayHelper.h"
#include "game/ui/inputs/AllRoutes.h"
#include "game/ui/views/StandardTexts.h"
#include "game/world/DUVContainer.h"
#include "game/world/DataFlowManager.h"

COMPONENT(ReferenceRouteFilterDropdown)

int ReferenceRouteFilterDropdown::ReferenceHubId() { return Single<DataFlowManager>().SelectedHubId; }
int ReferenceRouteFilterDropdown::ReferenceRouteId() { return Single<DataFlowManager>().SelectedRouteId; }

void ReferenceRouteFilterDropdown::InitDropdownValues() {
  const Routes& known = Single<DUVContainer>().MinimalRoutes().Value();
  if (!known.empty()) return Init(known);
  const auto onRoutes = [this](const ALL_ROUTES::AllRoutesResult& reply) { Init(reply.lineList); };
  // Bound to the enabled time, so a reply that comes after the dropdown is disabled is not used.
  LoadAllRoutes() | Subscribe(EnabledLifetime(), onRoutes, [] {});  // the player has been told
}

void ReferenceRouteFilterDropdown::Init(const Routes& routes) {
  InitOptions(ReferenceHubId(), ReferenceRouteId(), routes);
  // The current choice arrives at once on subscribing. Before InitOptions that would be no route,
  // and the stored id would be lost. The empty entry is a null route and is stored as -1.
  SelectedItemObservable() | Subscribe(EnabledLifetime(), [](const Ptr<ALL_ROUTES::MinimalRoute>& route) {
    Single<DataFlowManager>().SelectedRouteId = route ? route->id : -1;
  });
}

void ReferenceRouteFilterDropdown::FilterOptionsByHub(std::int64_t hubId, std::int64_t routeId) {
  InitOptions(hubId, routeId, Single<DUVContainer>().MinimalRoutes().Value());
}

// Takes the list by value, as it removes, sorts and inserts while the caller's list has to stay
// whole.
void ReferenceRouteFilterDropdown::InitOptions(std::int64_t hubId, std::int64_t routeId, Routes routes) {
  std::erase_if(routes, [hubId](const auto& route) {
    // A hub id below 1, such as -1, lets routes of all hubs through. Routes lacking an airport go
    // in either case, since the sorting reads the first airport's code without a test.
    return (hubId >= 1 && route->h != hubId) || !route->Airport1() || !route->Airport2();
  });
  std::stable_sort(routes.begin(), routes.end(),
                   [order = TextOrder(LocalizationHelper::GetUserLanguagePreference())](const auto& a, const auto& b) {
                     return order(a->Airport1()->IATA(), b->Airport1()->IATA());
                   });
  // Decided before the empty entry goes in, after which the list would never be empty.
  const char* const none =
      routes.empty() ? "ReferenceRouteFilter/NoRouteCompatible" : "Prefab/Lines_Button/ReferenceLine";
  routes.insert(routes.begin(), nullptr);
  ClearAndAddOptions(routes, [none](const auto& route) {
    return route ? ViewRelatedExtensions::ToStandardView(*route) : Translation(none);
  });
  // The position counts the empty entry: with null, A and B, route B is 2. An unknown id falls
  // back to 0, the empty entry.
  const auto chosen =
      std::ranges::find_if(routes, [routeId](const auto& route) { return route && route->id == routeId; });
  Dropdown().SetValue(chosen == routes.end() ? 0 : static_cast<int>(chosen - routes.begin()));
}

namespace {

// The chosen option is the day, from Monday on.
class DaysOfWeekDropdown : public Component {
  bool _initAtToday = true;
  bool _displayTodayAsToday = true;
  FIELDS(DaysOfWeekDropdown, Component, _initAtToday, _displayTodayAsToday)

  static int Today() { return Single<GameTime>().TodayDayId(); }

  void OnCreated() override {
    // Notifies by force, so listeners hear of the first day even if the index is the one already
    // held.
    Object()->Require<CustomDropdown>().SetOptions(GetDaysList(), true, _initAtToday ? Today() : 0);
  }
  std::vector<std::string> GetDaysList() const {
    std::vector<std::string> days;
    for (int day = WeekDayHelper::Monday; day <= WeekDayHelper::Sunday; ++day) {
      // With _displayTodayAsToday off, today keeps its ordinary weekday name.
      const bool isToday = _displayTodayAsToday && day == Today();
      days.push_back(Translation(isToday ? "WeekDays/Today/Text" : WeekDayHelper::GetDayTranslationKey(day)));
    }
    return days;
  }
};
COMPONENT(DaysOfWeekDropdown)

}  // namespace
