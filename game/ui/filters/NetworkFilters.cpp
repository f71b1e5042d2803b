/*
 * Decides which hubs and routes stay in a list and in what order. Each pass hands the search's
 * finds to PrepareForFilter, then FilterByCategory, then FilterByType, so sorting works only on
 * what is left. The player's own lists search a second time with accents, while two of the lists
 * for sale drop routes beyond an aircraft's reach. In FilterByType, typeFilter is a place in a
 * list of orders, so moving an entry changes what a footer choice means.
 */
#include "game/ui/filters/NetworkFilters.h"

#include "game/foundation/settings/API_CV_Info.h"
#include "game/ui/filters/SelectingFilters.h"
#include "game/ui/footers/FooterDataLists.h"

namespace {

using WorldAirport = APIJSON::DUV_WORLD::Airport;

// Gives the items an airport they can read without a null check, in their constructors as well as
// in the sort keys.
Ptr<WorldAirport> OrEmpty(const Ptr<WorldAirport>& airport) { return airport ? airport : Make<WorldAirport>(); }
// The spaces keep the fields apart and let a search run from one into the next, as in "CDG Paris".
std::string SearchedTextOf(const WorldAirport& airport) { return airport.i + " " + airport.ct + " " + airport.n; }

// On top of the search: here accents count.
auto HoldsAsWritten(const std::string& text) {
  // The text is lowered once and kept by value, since the returned function outlives the
  // parameter. Case is still ignored: "orleans" may get through the search but is dropped here for
  // "Orléans", while "ORLÉANS" stays.
  return [search = ToLower(text)](const SortableContent& item) {
    return search.empty() || Contains(ToLower(item.GetName()), search);
  };
}

bool IsInTutorial() { return Single<API_CV_Info>().IsInTuto; }

}  // namespace

// ---------------------------------------------------------------- The player's hubs

SortableNetworkHubItem::SortableNetworkHubItem(Ptr<APIJSON::DUV_HUBS::Hub> hub)
    : HubProfile(std::move(hub)), Airport(OrEmpty(HubProfile->Airport())) {}

std::string SortableNetworkHubItem::GetName() const { return SearchedTextOf(*Airport); }

auto NetworkHubsListFilterHandler::PrepareForFilter(List content) const -> List {
  return Kept(std::move(content), HoldsAsWritten(nameFilter));
}

auto NetworkHubsListFilterHandler::FilterByType(List content) const -> List {
  const auto code = [](const auto& hub) { return hub.Airport->i; };
  const auto performance = [](const auto& hub) { return hub.HubProfile->perf; };
  const auto benefits = [](const auto& hub) { return hub.HubProfile->ben; };
  const auto turnover = [](const auto& hub) { return hub.HubProfile->ca; };
  const auto name = [](const auto& hub) { return hub.Airport->n; };
  const auto city = [](const auto& hub) { return hub.Airport->ct; };
  // SortedByType leaves the list alone for a value outside its orders, so this list falls back to
  // code order first.
  if (typeFilter < CODE_A_Z || typeFilter > CITY_Z_A) content = Sorted(std::move(content), Up(code));
  // Same sequence as FilterType: PERF_DESC is 2 and picks the third entry, Down(performance).
  content = SortedByType(std::move(content),
                         {Up(code), Down(code), Down(performance), Up(performance), Down(benefits), Up(benefits),
                          Down(turnover), Up(turnover), Up(name), Down(name), Up(city), Down(city)});
  // Must follow the sort and be stable, so that favourites and the rest each keep the chosen
  // order. A, B, C, D with B and D as favourites becomes B, D, A, C.
  std::ranges::stable_partition(content, [](const Item& hub) { return hub->HubProfile->IsFavorite().Value(); });
  return content;
}

// ---------------------------------------------------------------- The routes of a hub

SortableRoute::SortableRoute(Ptr<APIJSON::DUV_LINE::Route> route)
    : Route(std::move(route)),
      Destination(OrEmpty(Route->Destination())),
      Name(SearchedTextOf(*Destination)),
      Id(Route->id),
      Category(Destination->cat),
      Distance(Route->dis),
      Ca(Route->ca),
      Benefits(Route->ben),
      Performance(Route->perf) {}

auto NetworkRouteListFilterHandler::PrepareForFilter(List content) const -> List {
  return Kept(std::move(content), HoldsAsWritten(nameFilter));
}

// The orders follow this class's own FilterType, which starts with names where that of the hubs
// starts with codes. A value outside them leaves the routes in the order they came in.
auto NetworkRouteListFilterHandler::FilterByType(List content) const -> List {
  const auto name = [](const auto& route) { return route.Destination->n; };
  const auto performance = &SortableRoute::Performance;
  const auto benefits = &SortableRoute::Benefits;
  const auto turnover = &SortableRoute::Ca;
  const auto distance = &SortableRoute::Distance;
  const auto code = [](const auto& route) { return route.Destination->i; };
  const auto city = [](const auto& route) { return route.Destination->ct; };
  return SortedByType(std::move(content), {Up(name), Down(name), Down(performance), Up(performance), Down(benefits),
                                           Up(benefits), Down(turnover), Up(turnover), Down(distance), Up(distance),
                                           Up(code), Down(code), Up(city), Down(city)});
}

// ---------------------------------------------------------------- Hubs for sale

auto HubFilterHandler::FilterByCategory(List content) const -> List {
  // Takes the place of the base stage, so CategoryRange and its exception play no part here.
  return SelectingCategoryFilter<SortableHubToBuyHub>(categoryFilter).FilterContent(std::move(content));
}

auto HubFilterHandler::FilterByType(List content) const -> List {
  constexpr int BusiestInTutorial = 4;
  const auto category = &SortableContent::GetCategory;
  const auto price = [](const auto& hub) { return hub.HubToBuy().priceToPay; };
  const auto code = [](const auto& hub) { return hub.HubToBuy().iata; };
  const auto name = [](const auto& hub) { return hub.HubToBuy().name; };
  const auto city = [](const auto& hub) { return hub.HubToBuy().city; };
  const auto activity = [](const auto& hub) { return hub.HubToBuy().activity; };
  // The same number can mean different orders: 2 is the highest price first here, but codes from A
  // to Z in the tutorial, which has no orders by price, name or city.
  if (!IsInTutorial()) {
    return SortedByType(std::move(content), {Down(category), Up(category), Down(price), Up(price), Up(code), Down(code),
                                             Up(name), Down(name), Up(city), Down(city)});
  }
  // The last sort decides, and the category order shows only among equal activities, which relies
  // on Sorted keeping ties as they were. Activity 5 in category 3, 7 in category 1 and 5 in
  // category 8 come out as 7, then 5 in category 8, then 5 in category 3.
  if (typeFilter == BusiestInTutorial) return Sorted(Sorted(std::move(content), Down(category)), Down(activity));
  return SortedByType(std::move(content), {Down(category), Up(category), Up(code), Down(code)});
}

// ---------------------------------------------------------------- Routes for sale

auto LigneFilterHandler::PrepareForFilter(List content) const -> List {
  // Both limits are inclusive. An aircraft with distance 5000 and cat 4 keeps a route of 5000 in
  // category 4, but loses one of 5001 or one in category 3.
  return Kept(std::move(content), [this](const SortableOpenHubLigne& route) {
    return route.OpenHubLine().distance <= CurrentAircraft.distance && route.GetCategory() >= CurrentAircraft.cat;
  });
}

auto LigneFilterHandler::FilterByCategory(List content) const -> List {
  return SelectingCategoryFilter<SortableOpenHubLigne>(categoryFilter).FilterContent(std::move(content));
}

auto LigneFilterHandler::FilterByType(List content) const -> List {
  constexpr int BusiestInTutorial = 8;
  const auto category = &SortableContent::GetCategory;
  const auto distance = [](const auto& route) { return route.OpenHubLine().distance; };
  const auto price = [](const auto& route) { return route.OpenHubLine().price.final; };
  const auto code = [](const auto& route) { return route.OpenHubLine().iata; };
  const auto activity = [](const auto& route) { return route.OpenHubLine().activity; };
  // 8 lies just past the eight orders below, so outside the tutorial it leaves the list unsorted.
  // The other values mean the same in and out of the tutorial.
  if (typeFilter == BusiestInTutorial && IsInTutorial()) {
    return Sorted(Sorted(std::move(content), Down(category)), Down(activity));
  }
  return SortedByType(std::move(content), {Down(category), Up(category), Down(distance), Up(distance), Down(price),
                                           Up(price), Up(code), Down(code)});
}

// Init calls this after clearing the old listeners. The base call keeps search, category and type
// working; Follow then writes each new model straight into _referralAircraft and runs a pass.
void LineCreationListFilterHandler::AddFooterButtonsListeners() {
  FilterHandler::AddFooterButtonsListeners();
  Follow(FooterSelectAircraftModelButton::OnModelChanged(), _referralAircraft);
}

// Starts no pass, so the list stays as it was until ApplyFilter is called. Null stands for no
// chosen model.
void LineCreationListFilterHandler::Reset() {
  FilterHandler::Reset();
  _referralAircraft = nullptr;
}

auto LineCreationListFilterHandler::PrepareForFilter(List content) const -> List {
  // Without a model every route goes on to the category stage.
  if (!_referralAircraft) return content;
  // The reference is enough because Kept runs the test before it returns, while _referralAircraft
  // still holds the model.
  return Kept(std::move(content), [&model = *_referralAircraft](const SortableLineItem& route) {
    return route.GetDistance() <= static_cast<float>(model.range) && route.GetCategory() >= model.category;
  });
}

// Twelve orders, picked by place from 0 to 11; any other value keeps the incoming order.
auto LineCreationListFilterHandler::FilterByType(List content) const -> List {
  const auto category = &SortableContent::GetCategory;
  const auto distance = &SortableLineItem::GetDistance;
  const auto price = [](const auto& route) { return route.LineProfile().price.final; };
  const auto name = [](const auto& route) { return route.LineProfile().name; };
  const auto city = [](const auto& route) { return route.LineProfile().city; };
  const auto code = [](const auto& route) { return route.LineProfile().iata; };
  return SortedByType(std::move(content),
                      {Down(category), Up(category), Down(distance), Up(distance), Down(price), Up(price), Up(name),
                       Down(name), Up(city), Down(city), Up(code), Down(code)});
}
