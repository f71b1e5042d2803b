/*
 * Checks which records the filter handlers keep and in what order. A test gives a handler a few
 * records whose fields rank differently, then sets its filters directly or through footer events,
 * which reach it after Init and until Clean. Results are compared as strings of id digits, so
 * "231" means that record 2 comes first. Airports, hubs and aircraft models that the records refer
 * to come from SmallWorld.
 */
#include "game/foundation/settings/API_CV_Info.h"
#include "game/ui/filters/AircraftFilters.h"
#include "game/ui/filters/NetworkFilters.h"
#include "game/ui/footers/FooterDataLists.h"
#include "game/ui/footers/FooterInput.h"
#include "tests/game/ui/filters/SmallWorld.h"
#include "tests/support/GameTest.h"

namespace {

using Engine::FromJson;
using Orders = std::vector<std::string>;
using Profile = APIJSON::DUV_AIRCRAFT::SimpleAircraftProfile;

// The last digits of the ids that a pass leaves.
template <class Handler>
std::string Ids(Handler& filter) {
  // Hub 11 becomes "1", so the records of one test need ids that differ in their last digit.
  std::string ids;
  for (const auto& item : filter.ApplyFilter()) ids += WriteNumber(item->GetID() % 10);
  return ids;
}

// For each type from 0 on, and for one more than it knows.
template <class Handler>
Orders EachOrder(Handler& filter, int count) {
  Orders orders;
  for (filter.typeFilter = 0; filter.typeFilter <= count; ++filter.typeFilter) orders.push_back(Ids(filter));
  // The loop leaves the type past the last known one; later checks in the same test count on the
  // order of type 0.
  filter.typeFilter = 0;
  return orders;
}

Ptr<ALL_ROUTES::MinimalRoute> Line(const char* json) {
  return Make<ALL_ROUTES::MinimalRoute>(FromJson<ALL_ROUTES::MinimalRoute>(json));
}

struct Filters : testing::Test {
  // The member game is built before this body runs, so the world is put into a game that already
  // exists.
  Filters() { SmallWorld::Install(); }

  static std::vector<APIJSON::LINE::OpenHubLineAirport> RouteOffers() {
    // Ids 1 and 3 share an activity, and the first name starts with an accented letter to try out
    // search and sorting.
    return FromJson<std::vector<APIJSON::LINE::OpenHubLineAirport>>(R"([
      {"id":1,"iata":"B","name":"àbc","city":"z","category":1,"distance":300,"price":{"final":20},"activity":5},
      {"id":2,"iata":"C","name":"Abd","city":"x","category":10,"distance":100,"price":{"final":30},"activity":1},
      {"id":3,"iata":"A","name":"Other","city":"y","category":2,"distance":200,"price":{"final":10},"activity":5}])");
  }
  static std::vector<APIJSON::AIRCRAFTS::AircraftBuy> ModelOffers() {
    return FromJson<std::vector<APIJSON::AIRCRAFTS::AircraftBuy>>(R"([
      {"id":1,"unlocked":true,"haul":"short","category":2,"range":1000,"speed":900,"seatsNbr":20,"payload":1.5,"price":{"final":20},"manufacturer":{"name":"c"}},
      {"id":2,"isAlsoAvailableForRent":true,"haul":"long","isFullCargo":true,"category":8,"range":3000,"speed":700,"seatsNbr":10,"payload":1.7,"price":{"final":30},"manufacturer":{"name":"B"}},
      {"id":3,"unlocked":true,"haul":"long","category":5,"range":2000,"speed":800,"seatsNbr":30,"payload":1.2,"price":{"final":10},"manufacturer":{"name":"a"}}])");
  }
  // The model of the fourth is unknown.
  static std::vector<Ptr<Profile>> Fleet() {
    // Airframe model 99 is not in SmallWorld. Handlers that need the range or speed of a model
    // have to cope with its absence.
    return FromJson<std::vector<Ptr<Profile>>>(
        R"([{"id":1,"n":"b","al_id":1,"up":90,"bs":2}, {"id":2,"n":"c","al_id":2,"up":10,"bs":3},
      {"id":3,"n":"a","al_id":3,"up":50,"bs":1}, {"id":4,"n":"d","al_id":99,"up":50,"bs":0}])");
  }

  GameTest game;
};

TEST_F(Filters, SearchAndCategoriesFollowTheFooterBetweenInitAndClean) {
  LineCreationListFilterHandler filter;
  Orders told;
  // Each pass adds the size of its result, so the list shows both how often the filter ran and
  // what it left.
  filter.OnFilterChanged().Add([&](const auto& list) { told.push_back(WriteNumber(list.size())); });
  filter.ApplyFilter();
  filter.SetContent(RouteOffers());
  filter.Init();
  // A second Init must not add a second set of listeners.
  filter.Init();
  FooterSearchButton::OnSearchChanged()("AB");
  // The same text again starts no new pass, which is why "2" is told once.
  FooterSearchButton::OnSearchChanged()("AB");
  FooterSelectCategoryButton::OnCategoryChanged()(18);
  // An empty model leaves no offer, hence the last "0". After Clean the two events below add
  // nothing.
  FooterSelectAircraftModelButton::OnModelChanged()(Make<APIJSON::AIRCRAFTS::Model>());
  filter.Clean();
  FooterSearchButton::OnSearchChanged()("");
  FooterSelectAircraftModelButton::OnModelChanged()(nullptr);
  EXPECT_EQ(told, (Orders{"0", "2", "1", "0"}));
}

TEST_F(Filters, TheCategoriesOfTheFooter) {
  LineCreationListFilterHandler filter;
  filter.SetContent(RouteOffers());
  // No order has this number, so the ids stay as they were given and only the category matters.
  filter.typeFilter = -1;
  // The offers have categories 1, 10 and 2. Of the numbers tried, 2 and 4 keep a category and
  // those above it, 3 and 17 a category and those below it: 2 leaves 10 and 2, while 3 leaves 1
  // and 2.
  for (const auto& [category, ids] :
       {std::pair{0, "123"}, {1, "1"}, {2, "23"}, {3, "13"}, {4, "2"}, {17, "13"}, {18, "2"}}) {
    filter.categoryFilter = category;
    EXPECT_EQ(Ids(filter), ids) << category;
  }
  // One past the last known number throws instead of quietly showing everything.
  filter.categoryFilter = 19;
  EXPECT_THROW(filter.ApplyFilter(), std::out_of_range);
}

TEST_F(Filters, EqualItemsKeepTheirOrderAndOneIdMayComeTwice) {
  LineCreationListFilterHandler filter;
  auto offers = RouteOffers();
  // Types 0 and 1 sort by category, downward and upward. With equal categories both must leave the
  // given order, and the repeated offer must stay.
  for (auto& offer : offers) offer.category = 5;
  offers.push_back(offers[0]);
  filter.SetContent(offers);
  EXPECT_EQ(EachOrder(filter, 1), (Orders{"1231", "1231"}));
}

TEST_F(Filters, RoutesForSale) {
  LineCreationListFilterHandler creation;
  creation.SetContent(RouteOffers());
  // The last entry belongs to the unknown type and is the given order. Type 6 sorts by name and
  // puts "àbc" before "Abd", as if the accent were not there.
  EXPECT_EQ(EachOrder(creation, 12),
            (Orders{"231", "132", "132", "231", "213", "312", "123", "321", "231", "132", "312", "213", "123"}));
  creation.OnAircraftModelChanged(
      Make<APIJSON::AIRCRAFTS::Model>(FromJson<APIJSON::AIRCRAFTS::Model>(R"({"range":200,"category":2})")));
  // Offer 1 is 300 away, beyond the range of 200, and its category 1 is below the 2 that the model
  // asks for. Offer 3 meets both limits exactly and stays.
  EXPECT_EQ(Ids(creation), "23");
  creation.Reset();
  // The reset drops the model too, so offer 1 is back.
  EXPECT_EQ(Ids(creation), "231");

  LigneFilterHandler lines;
  lines.SetContent(RouteOffers());
  // A distance of 300 just reaches the farthest offer, so nothing is filtered out while the orders
  // are compared.
  lines.CurrentAircraft.distance = 300;
  EXPECT_EQ(EachOrder(lines, 8), (Orders{"231", "132", "132", "231", "213", "312", "312", "213", "123"}));
  Single<API_CV_Info>().IsInTuto = true;
  // In the tutorial an unknown type no longer keeps the given order: 123 becomes 312.
  EXPECT_EQ(EachOrder(lines, 8).back(), "312");
  lines.CurrentAircraft = {.distance = 299, .cat = 3};
  // 299 is one short of offer 1, and offer 3 has category 2 where 3 is needed.
  EXPECT_EQ(Ids(lines), "2");
}

TEST_F(Filters, HubsForSale) {
  HubFilterHandler filter;
  filter.SetContent(FromJson<std::vector<APIJSON::HUBS::HubToBuyHub>>(R"([
    {"id":1,"iata":"B","name":"a","city":"z","category":1,"priceToPay":20,"activity":5},
    {"id":2,"iata":"C","name":"b","city":"x","category":9,"priceToPay":30,"activity":1},
    {"id":3,"iata":"A","name":"c","city":"y","category":2,"priceToPay":10,"activity":5}])"));
  EXPECT_EQ(EachOrder(filter, 10),
            (Orders{"231", "132", "213", "312", "312", "213", "123", "321", "231", "132", "123"}));
  Single<API_CV_Info>().IsInTuto = true;
  // The tutorial gives the same numbers other meanings: type 2 turns from 213 into 312, and type 5
  // leaves the given order.
  EXPECT_EQ(EachOrder(filter, 5), (Orders{"231", "132", "312", "213", "312", "123"}));
  filter.categoryFilter = 3;
  // Category filter 3 keeps categories 1 and 2, and type 0 puts the higher one first.
  EXPECT_EQ(Ids(filter), "31");
}

TEST_F(Filters, ThePlayersHubsWithFavouritesFirst) {
  NetworkHubsListFilterHandler filter;
  filter.SetContent(Single<DUVContainer>().Hubs().Value());
  EXPECT_EQ(EachOrder(filter, 12),
            (Orders{"132", "231", "231", "132", "123", "321", "312", "213", "321", "123", "312", "213", "132"}));
  Single<DUVContainer>().GetHubWithId(13)->SetIsFavorite(true);
  filter.typeFilter = NetworkHubsListFilterHandler::BENEF_DESC;
  // Profits of 300, 200 and 100 alone would give 123; the favourite, hub 13, goes before them.
  EXPECT_EQ(Ids(filter), "312");
  filter.nameFilter = "ZÜR";
  // Case is ignored for the accented letter as well, so this finds Zürich.
  EXPECT_EQ(Ids(filter), "2");
  filter.nameFilter = "zurich";
  EXPECT_EQ(Ids(filter), "") << "here accents count";
}

TEST_F(Filters, ThePlayersRoutes) {
  NetworkRouteListFilterHandler filter;
  // The profits differ only in their last digit, which a float could not tell apart at five
  // thousand million.
  auto routes =
      FromJson<std::vector<Ptr<APIJSON::DUV_LINE::Route>>>(R"([{"id":2,"a2":2,"perf":1,"ben":5000000002,"ca":3,"dis":2},
    {"id":3,"a2":3,"perf":2,"ben":5000000003,"ca":2,"dis":1}, {"id":4,"a2":4,"perf":3,"ben":5000000001,"ca":1,"dis":3}])");
  filter.SetContent(routes);
  EXPECT_EQ(EachOrder(filter, 14), (Orders{"342", "243", "432", "234", "324", "423", "234", "432", "423", "324", "432",
                                           "234", "432", "234", "234"}));
  routes.push_back(Make<APIJSON::DUV_LINE::Route>());
  filter.SetContent(routes);
  // The empty route has id 0 and no known airport; it is kept and sorted in, not dropped.
  EXPECT_EQ(Ids(filter), "0342") << "one to an unknown airport";
}

TEST_F(Filters, ModelsForSale) {
  AircraftPurchaseModelFilterHandler filter;
  filter.SetContent(ModelOffers());
  filter.Init();
  // Without further choice the unlocked models 1 and 3 remain.
  EXPECT_EQ(Ids(filter), "31");
  filter.ownMode = AircraftOwnMode::Rental;
  EXPECT_EQ(Ids(filter), "2");
  // The rental mode stays set. Haul 0 ignores it and shows model 1, which cannot be rented; 4 is
  // the same haul with the mode applied, which leaves none.
  for (const auto& [haul, ids] : {std::pair{0, "1"}, {2, "32"}, {3, "2"}, {4, ""}, {8, "312"}}) {
    FooterSwitchAircraftHaulButton::OnAircraftHaulTypeChanged()(haul);
    EXPECT_EQ(Ids(filter), ids) << haul;
  }
  EXPECT_EQ(EachOrder(filter, 12),
            (Orders{"312", "213", "132", "231", "231", "132", "312", "213", "213", "312", "321", "123", "123"}));
  FooterSelectLineButton::OnLineChanged()(Line(R"({"h":11,"a1":1,"a2":2,"dis":2000})"));
  FooterSearchButton::OnSearchChanged()("it has no search");
  // The route is 2000 long and its smaller airport has category 6. Model 1 reaches only 1000,
  // model 2 has category 8, and model 3 reaches exactly 2000.
  EXPECT_EQ(Ids(filter), "3");
  EXPECT_EQ(filter.SelectedHubId, 11);
  filter.Reset();
  // The reset clears route and haul but keeps the rental mode, so model 2 is left.
  EXPECT_EQ(Ids(filter), "2");
  EXPECT_EQ(filter.SelectedHubId, -1);
}

TEST_F(Filters, ModelsOfTheRoutesFinder) {
  using Finder = RoutesFinderAircraftSelectionFilterHandler;
  Finder filter;
  filter.SetContent(ModelOffers());
  filter.Init();
  EXPECT_EQ(EachOrder(filter, 6), (Orders{"312", "213", "231", "132", "321", "123", "123"}));
  FooterSelectOwnModeButton::OnOwnModeChanged()(Finder::UnlockedAircraft);
  EXPECT_EQ(Ids(filter), "31");
  filter.OnOwnModeChanged(Finder::AircraftOnHubOnly);
  filter.SetAircraftModelOnHubUniqueIds({2, 3});
  // Models at a hub mean nothing until a departure airport is set, so the list is empty.
  EXPECT_EQ(Ids(filter), "");
  filter.SetDepartureAirport(Single<DUVContainer>().GetAirportWithIATA("ZRH"));
  // Models 2 and 3 are at the hub, but category 8 is too much for an airport of category 6.
  EXPECT_EQ(Ids(filter), "3");
  const auto noHub = Make<APIJSON::DUV_WORLD::Airport>();
  // Category 10 would admit each of the models, so the empty result comes from the airport having
  // no hub.
  noHub->cat = 10;
  filter.SetDepartureAirport(noHub);
  EXPECT_EQ(Ids(filter), "");
}

TEST_F(Filters, AircraftForAPlanning) {
  AircraftPlanningFilterHandler filter;
  filter.SetContent(Fleet());
  filter.Init();
  EXPECT_EQ(EachOrder(filter, 8), (Orders{"2341", "1342", "2134", "4312", "3124", "4213", "4321", "1234", "1234"}));
  FooterSelectLineButton::OnLineChanged()(Line(R"({"id":7,"a1":1,"a2":3,"dis":2000})"));
  // Aircraft 3 reaches 1500 on a route of 2000, and aircraft 4 has no known model to judge by.
  EXPECT_EQ(Ids(filter), "1");
  EXPECT_EQ(filter.LineId(), 7);
  filter.Reset();
  EXPECT_EQ(filter.LineId(), -1);
}

TEST_F(Filters, AircraftThatCanTakeACopy) {
  CopyAircraftFilterHandler filter;
  filter.SetContent(Fleet());
  // The range of model 1 equals the minimum and is enough. Model 3 falls short, and the unknown
  // model is left out.
  filter.CurrentAircraft = {.minRange = 6000, .speed = 830, .id = 9};
  EXPECT_EQ(EachOrder(filter, 8), (Orders{"12", "21", "12", "21", "21", "12", "21", "12", "12"}));
  // An aircraft is not offered as the target of its own copy.
  filter.CurrentAircraft.id = 1;
  EXPECT_EQ(Ids(filter), "2");
}

TEST_F(Filters, TheFleetIsSortedByTheServer) {
  AircraftsListFilterHandler filter;
  filter.SetContent(Fleet());
  filter.Init();
  FooterSearchButton::OnSearchChanged()("a");
  // Typing alone narrows nothing here; only the submitted text does.
  EXPECT_EQ(Ids(filter), "1234");
  FooterSearchButton::OnSearchSubmitted()("a");
  EXPECT_EQ(Ids(filter), "3");
  std::string keys;
  // An exclamation mark follows the keys that stand for a kind of aircraft. Type 14 has an empty
  // key, which leaves two spaces at the end.
  for (filter.typeFilter = 7; filter.typeFilter <= 14; ++filter.typeFilter) {
    keys += filter.GetTypeFilterRequestKey() + (filter.IsAnAircraftTypeFilter() ? "! " : " ");
  }
  EXPECT_EQ(keys, "usePlus short! medium! long! rangePlus rangeMinus cargo!  ");
}

TEST_F(Filters, TheMarketOfLiveriesGoesByHaul) {
  AircraftsResultsFilterHandler filter;
  filter.SetContent(FromJson<std::vector<APIJSON::SKINSSHOP::Aircraft>>(
      R"([{"id":1,"type":"cc"},{"id":2,"type":"mc"},{"id":3,"type":"lc"},{"id":4,"type":"cargo","manufacturerName":"Ant"}])"));
  Orders hauls;
  // 1 to 4 pick one kind each; 0 and the number past the last keep everything.
  for (filter.categoryFilter = 0; filter.categoryFilter <= 5; ++filter.categoryFilter) hauls.push_back(Ids(filter));
  EXPECT_EQ(hauls, (Orders{"1234", "1", "2", "3", "4", "1234"}));
  // The searched text has a slash before the manufacturer, and case is ignored.
  filter.nameFilter = "/ ant";
  EXPECT_EQ(Ids(filter), "4");
}

}  // namespace
