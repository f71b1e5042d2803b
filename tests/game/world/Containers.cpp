/*
 * Exercises the shared containers that hold the server's data: the world's airports, hubs, routes
 * and liveries, then balances, loading payloads, the airline, the server list and deliveries.
 * Tests feed replies through the update methods and read back lookups, derived flags and change
 * events. Containers look each other up, so a flag may need data placed in several of them first.
 * Logging out is a signal that the containers answer by emptying themselves, and they must do so
 * on each logout, not just the first.
 */
#include <gtest/gtest.h>

#include <string>
#include <vector>

#include "game/foundation/images/ImageStorageExtensions.h"
#include "game/foundation/settings/API_CV_Info.h"
#include "game/foundation/settings/Connection.h"
#include "game/world/AirlineInfo.h"
#include "game/world/DUVContainer.h"
#include "game/world/DataContainer.h"
#include "game/world/Doors.h"
#include "game/world/LoadingContainer.h"
#include "game/world/ResourcesContainer.h"
#include "game/world/ServerInfoContainer.h"
#include "game/world/UserInfoContainer.h"
#include "game/world/records/HubTrade.h"
#include "tests/support/GameTest.h"

using namespace APIJSON;

namespace {

Ptr<DUV_WORLD::Airport> AirportOf(int id, const std::string& iata, int country) {
  const auto airport = Make<DUV_WORLD::Airport>();
  airport->id = id;
  airport->i = iata;
  airport->ctry = country;
  return airport;
}

// The flag path is derived from the id, as in "flag33", so a test can tell which territory a flag
// came from.
Ptr<DUV_WORLD::Territory> TerritoryOf(int id, std::vector<Ptr<DUV_WORLD::Territory>> children = {}) {
  const auto territory = Make<DUV_WORLD::Territory>();
  territory->id = id;
  territory->f = "flag" + WriteNumber(id);
  territory->ch = std::move(children);
  return territory;
}

// A hub holds its airport just as an id; the airport itself is found through the container.
Ptr<DUV_HUBS::Hub> HubOf(int id, int airport, bool favorite = false) {
  const auto hub = Make<DUV_HUBS::Hub>();
  hub->id = id;
  hub->a1 = airport;
  hub->isF = favorite;
  return hub;
}

Ptr<ALL_ROUTES::MinimalRoute> RouteOf(int id, int arrival) {
  const auto route = Make<ALL_ROUTES::MinimalRoute>();
  route->id = id;
  route->a2 = arrival;
  return route;
}

template <class T>
std::vector<int> Ids(const std::vector<Ptr<T>>& records) {
  std::vector<int> ids;
  for (const auto& record : records) ids.push_back(record->id);
  return ids;
}

// Sends the logout signal the way the connection does. The containers aren't called directly, so
// the tests also prove that they are subscribed.
void Logout() { Connection::LogoutSubject().Next(); }

class World : public testing::Test {
 protected:
  // Loads a small world: airport 1 is the one with av set, hubs 7 and 8 stand at airports 1 and 2,
  // and three routes arrive at 2, 3 and 3. The tests below rely on these ids.
  World() {
    DUV_WORLD::AirportList list;
    list.airportList = {AirportOf(1, "CDG", 33), AirportOf(2, "JFK", 1), AirportOf(3, "LYS", 33)};
    list.airportList[0]->av = true;
    list.countryList = {TerritoryOf(33), TerritoryOf(1), TerritoryOf(99),
                        TerritoryOf(50, {TerritoryOf(51, {TerritoryOf(52)})})};
    world.UpdateAirports(list);

    DUV_HUBS::HubsListResult hubs;
    hubs.hubList = {HubOf(7, 1, true), HubOf(8, 2)};
    hubs.inGameDateTime.date = hubs.irlDateTime.date = "2024-03-05 10:00:00";
    world.UpdateHubs(hubs);

    ALL_ROUTES::AllRoutesResult routes;
    routes.lineList = {RouteOf(21, 2), RouteOf(22, 3), RouteOf(23, 3)};
    world.UpdateRoutes(routes);
  }

  GameTest game;
  DUVContainer& world = Single<DUVContainer>();
};

TEST_F(World, FindsWhatRecordsNameByTheirIds) {
  EXPECT_EQ(world.GetHubWithId(7)->Airport()->i, "CDG");
  EXPECT_EQ(world.GetHubWithIATA("JFK")->id, 8);
  // Territory 52 lies two levels below 50, so the search has to go down through the children of
  // children.
  EXPECT_EQ(world.GetTerritoryWithId(52)->id, 52);
  EXPECT_EQ(world.GetFlagPathWithAirportIATA("LYS"), "flag33");
  // Territory 50 has no airport of its own either, but it stays because it has children.
  EXPECT_EQ(Ids(world.Airports().Value()->countryList), (std::vector<int>{33, 1, 50})) << "nobody flies to 99";
  // 51 has a child as well and still isn't listed: the parents are those at the top level.
  EXPECT_EQ(Ids(world.GetParentTerritories()), std::vector<int>{50});
  EXPECT_EQ(Ids(world.GetOnlyActiveOrOwnedAirports()), (std::vector<int>{1, 2, 3}));
  EXPECT_FALSE(world.GetAirportWithId(4));
  EXPECT_FALSE(world.GetChildrenTerritoriesWithId(50).empty());
}

// The hub keeps an airport id, not a fixed airport. Reading it once before the update matters,
// because a result remembered from that first read would still say CDG.
TEST_F(World, ARecordFindsItsTargetAnewWhenTheListWasReplaced) {
  const auto hub = world.GetHubWithId(7);
  ASSERT_EQ(hub->Airport()->i, "CDG");
  DUV_WORLD::AirportList other;
  other.airportList = {AirportOf(1, "ORY", 33)};
  world.UpdateAirports(other);
  EXPECT_EQ(hub->Airport()->i, "ORY");
}

TEST_F(World, FollowsWhatThePlayerBuysAndSells) {
  std::vector<int> added;
  world.OnHubAdded().Subscribe([&](const auto& hub) { added.push_back(hub->id); });
  const auto bought = HubOf(9, 3, true);
  // Hub 9 is made a favorite through its own flag and again by SetFavoriteStatusToHub, and must
  // still appear once in the favorites.
  bought->SetIsFavoriteToDefaultValue();
  world.AddHub(bought);
  world.SetFavoriteStatusToHub(9, true);
  EXPECT_EQ(added, std::vector<int>{9});
  EXPECT_EQ(Ids(world.FavoriteHubs()), (std::vector<int>{7, 9}));

  // The reply names the closed lines and the hub is passed apart from it. Selling hub 7 therefore
  // changes three lists: the hubs, the favorites and the routes, where 21 and 23 go and 22 stays.
  HUBS::HubSell sold;
  sold.lineClosed.resize(2);
  sold.lineClosed[0].id = 21;
  sold.lineClosed[1].id = 23;
  world.RemoveHub(sold, 7);
  EXPECT_EQ(Ids(world.Hubs().Value()), (std::vector<int>{8, 9}));
  EXPECT_EQ(Ids(world.FavoriteHubs()), std::vector<int>{9});
  EXPECT_EQ(Ids(world.MinimalRoutes().Value()), std::vector<int>{22});

  // The new route isn't told its hub. It leaves from airport 2, where hub 8 stands, and HubId is
  // found from that.
  world.AddRoute(DUV_LINE::Route(24, world.GetAirportWithId(2), world.GetAirportWithId(3), 900));
  EXPECT_EQ(world.MinimalRoutes().Value().back()->HubId(), 8);
  EXPECT_EQ(world.MinimalRoutes().Value().back()->Airport2()->i, "LYS");
}

// The first record with an id wins: adding 5 again with b.png leaves a.png in place. AddSkins
// skips the known 5 and takes the new 6.
TEST_F(World, KeepsEachLiveryOnce) {
  world.AddSkin(5, "a.png");
  world.AddSkin(5, "b.png");
  const auto known = world.GetSkinWithID(5);
  const auto other = Make<DUV_SKINS::Skin>();
  other->id = 6;
  world.AddSkins({known, other});
  EXPECT_EQ(Ids(world.Skins().Value()), (std::vector<int>{5, 6}));
  EXPECT_EQ(world.GetSkinWithID(5)->picturePath.superBig, "a.png");
  // Three calls leave two log entries. Their text is compared exactly, including the odd spacing
  // of the separator.
  ASSERT_EQ(world.CrashliticsDebugSkinsLog.size(), 2u);
  EXPECT_EQ(world.CrashliticsDebugSkinsLog[1].second, "5 ,6");
}

TEST_F(World, IsForgottenAtEveryLogout) {
  // The second round shows that the containers still listen after a logout. A subscription ended
  // by the first signal would leave hub 7 in place here.
  for (int logout = 0; logout < 2; ++logout) {
    world.AddHub(HubOf(7, 1));
    Logout();
    EXPECT_TRUE(world.Hubs().Value().empty());
    EXPECT_TRUE(world.FavoriteHubs().empty());
    EXPECT_FALSE(world.GetAirportWithId(1));
  }
}

// ---------------------------------------------------------------- Balances

TEST(Resources, OnlyTheBalancesThatAReplyHoldsAreTaken) {
  GameTest game;
  ResourcesContainer& resources = Single<ResourcesContainer>();
  resources.AllianceDollars.SetValueWithoutNotifyNorAnimation(70);
  resources.Dollars.SetValueWithoutNotifyNorAnimation(80);
  GLOBAL::Resources sent;
  sent.zuRedod = 5;
  resources.SaveResources(sent);
  EXPECT_EQ(resources.ZuRedod.Value(), 5);
  EXPECT_EQ(resources.Dollars.Value(), 80);
  EXPECT_EQ(resources.AllianceDollars.Value(), 70);
  // The balance is 80, so a price of 100 lacks 20. A price already covered gives 0, not a negative
  // amount.
  EXPECT_EQ(resources.MissingAmount(CurrencyType::Dollars, 100), 20);
  EXPECT_EQ(resources.MissingAmount(CurrencyType::Dollars, 0), 0);
  EXPECT_THROW(resources.GetCurrency(CurrencyType::None), std::invalid_argument);
}

// The stored value changes at once, while the displayed one counts towards it for a second.
// Setting a new value on the way replaces the running count.
TEST(Resources, CountToTheLatestValueWithinASecond) {
  using Event = CurrencyResource::UpdateEvent;
  GameTest game;
  CurrencyResource& dollars = Single<ResourcesContainer>().Dollars;
  std::vector<Event> events;
  dollars.UpdateEvents().Subscribe([&](Event event) { events.push_back(event); });

  dollars.SetValue(1000);
  game.Seconds(0.5);
  // Halfway to 1000 the display should be near 500. The bounds are wide so that the test doesn't
  // depend on the exact curve or frame times.
  EXPECT_GT(dollars.Displayed().Value(), 300);
  EXPECT_LT(dollars.Displayed().Value(), 700);
  dollars.SetValue(100);
  game.Seconds(1.1);
  EXPECT_EQ(dollars.Displayed().Value(), 100);
  // The second Start comes before the Cancelled of the first count. A listener must not take
  // Cancelled as a sign that nothing is running any more.
  EXPECT_EQ(events, (std::vector<Event>{Event::Start, Event::Start, Event::Cancelled, Event::End}));
  dollars.AnimateToStoredValue();
  EXPECT_EQ(events.size(), 4u) << "nothing to count";
}

// ---------------------------------------------------------------- Start-up payloads

TEST(Loading, WithoutPayloadEverythingIsOff) {
  GameTest game;
  LoadingContainer& loading = Single<LoadingContainer>();
  EXPECT_FALSE(loading.IsAllianceEnabled());
  EXPECT_FALSE(loading.IsAllianceVoteEnabled());
  EXPECT_FALSE(loading.IsHubFreezingUnlockedAndAvailable());
  EXPECT_FALSE(loading.IsSpeedUpAvailable());
  EXPECT_EQ(loading.SpeedUpThreshold(), 0);
  EXPECT_EQ(loading.TimeUntilSpeedupRefresh(), DateTime::Max());
  EXPECT_FALSE(loading.GetPastilleFromId(3));
}

// Either reason is enough once the server enables freezing: a network at or above the threshold,
// or a hub that has a status other than 0.
TEST(Loading, SubsidiariesAreThereForALongNetworkAndForWhoHasOne) {
  GameTest game;
  Single<LoadingContainer>().UpdateLoading1({});
  EXPECT_FALSE(Single<LoadingContainer>().IsHubFreezingUnlocked()) << "this server has none";
  // Fills three containers anew on each call, since the answer draws on the loading rules, the
  // airline's length and the hubs. The status goes to the second hub, so looking at the first
  // alone would fail.
  const auto isUnlocked = [](int length, int hubStatus) {
    LOADING::Loading1 reply;
    reply.lineDistance = {.alertThreshold = 100'000, .freezeEnabled = true};
    Single<LoadingContainer>().UpdateLoading1(reply);
    Single<AirlineInfo>().UpdateAirlineKm(length);
    DUV_HUBS::HubsListResult hubs;
    hubs.hubList = {Make<DUV_HUBS::Hub>(), Make<DUV_HUBS::Hub>()};
    hubs.hubList[1]->s = hubStatus;
    Single<DUVContainer>().UpdateHubs(hubs);
    return Single<LoadingContainer>().IsHubFreezingUnlocked();
  };
  // The threshold itself counts: 99,999 is too short and 100,000 is enough.
  EXPECT_FALSE(isUnlocked(99'999, 0));
  EXPECT_TRUE(isUnlocked(100'000, 0));
  EXPECT_TRUE(isUnlocked(500, 1));
  EXPECT_TRUE(isUnlocked(500, 3));
}

TEST(Loading, ASpeedUpNeedsAVideoThatIsLeft) {
  GameTest game;
  LoadingContainer& loading = Single<LoadingContainer>();
  LOADING::Loading2 reply;
  LOADING::SpeedUp& speedUp = reply.ads.Make().speedUp.Make();
  speedUp.isActive = true;
  // Each video has a flag for being used up and a time. The first unused one sets the current
  // speed-up time, so 300 is taken and not 100 or 600.
  speedUp.adsList = {{true, 100}, {false, 300}, {false, 600}};
  loading.UpdateLoading2(reply);
  EXPECT_EQ(Single<API_CV_Info>().CurrentSpeedUpTime, 300);
  EXPECT_TRUE(loading.IsSpeedUpAvailable());

  // With the last video used the feature stays active but has nothing to offer, which is why the
  // two questions are kept apart.
  speedUp.adsList = {{true, 100}};
  loading.UpdateSpeedUp(speedUp);
  EXPECT_TRUE(loading.IsSpeedUpActive());
  EXPECT_FALSE(loading.IsSpeedUpAvailable());
}

// ---------------------------------------------------------------- Airline

AIRLINE::Airline AirlineOf(int id, int stars = 3) {
  AIRLINE::Airline airline;
  airline.profile = Make<AIRLINE::Profile>();
  airline.profile->id = id;
  airline.profile->stars = stars;
  return airline;
}

// Before a reply, stars and hub count start at 1. The first reply decides whose airline this is,
// and later ones with another id are dropped until Clear, after which 43 is accepted.
TEST(Airline, RepliesAboutOthersAreIgnored) {
  GameTest game;
  AirlineInfo& airline = Single<AirlineInfo>();
  EXPECT_EQ(airline.Stars(), 1);
  EXPECT_EQ(airline.HubCount(), 1);
  airline.RefreshAirlineInfo(AirlineOf(42));
  airline.RefreshAirlineInfo(AirlineOf(43, 5));
  EXPECT_EQ(airline.Id(), 42);
  EXPECT_EQ(airline.Stars(), 3);
  // An accepted reply is passed on to the user container, so both agree about the airline.
  EXPECT_EQ(Single<UserInfoContainer>().Airline().Value()->profile->id, 42);
  airline.Clear();
  EXPECT_EQ(airline.Id(), 0);
  airline.RefreshAirlineInfo(AirlineOf(43, 5));
  EXPECT_EQ(airline.Id(), 43);
}

// Aircraft of one model share an entry with a count, while the push tag carries the total: two
// Condors and a Heron make two entries and "3".
TEST(Airline, CountsItsAircraftByModel) {
  GameTest game;
  Lifetime lifetime;
  std::string told;
  Doors::SendPushTag.Open(lifetime, [&](std::string_view key, std::string_view value) {
    if (key == "AircraftNumber") told = value;
  });
  AirlineInfo& airline = Single<AirlineInfo>();
  airline.RefreshAirlineInfo(AirlineOf(42));
  airline.AddAircraftToFleet({"Condor", 4, "condor.png"});
  airline.AddAircraftToFleet({"Condor", 4, "condor.png"});
  airline.AddAircraftToFleet({"Heron", 2, "heron.png"});
  // This reference is held while aircraft are removed, so the removals have to change this same
  // record for the checks below to see them.
  const auto& fleet = airline.GetAirlineResume()->profile->fleet;
  ASSERT_EQ(fleet.profile.size(), 2u);
  EXPECT_EQ(fleet.profile[0].aircraft.count, 2);
  EXPECT_EQ(told, "3");
  // The only Heron takes its entry with it. Removing a name that isn't in the fleet changes
  // nothing, and the total stays at "2".
  airline.RemoveAircraftFromFleet("Heron");
  airline.RemoveAircraftFromFleet("Nothing");
  EXPECT_EQ(fleet.profile.size(), 1u);
  EXPECT_EQ(told, "2");
}

// ---------------------------------------------------------------- Logout

TEST(Logout, EmptiesEveryContainerEachTime) {
  GameTest game;
  LoadingContainer& loading = Single<LoadingContainer>();
  UserInfoContainer& user = Single<UserInfoContainer>();
  ServerInfoContainer& servers = Single<ServerInfoContainer>();
  DataContainer& data = Single<DataContainer>();
  USER::ServerList list;
  list.serveurList = {Make<USER::Server>()};
  list.serveurList[0]->id = 1;
  LOADING::Loading2 payload;
  payload.playerCountryCode = "FR";
  for (int login = 1; login <= 2; ++login) {
    SCOPED_TRACE(login);
    loading.UpdateLoading1({});
    loading.UpdateLoading2(payload);
    user.UpdateAirline(Make<AIRLINE::Airline>());
    user.SetPremiumStatus(true);
    servers.SetServers(list);
    servers.SetCurrentServer(1);
    data.AddEventToDeliveryList({});
    data.RefreshFunnelList({GUIDED_TOUR::Funnel()});
    data.RefreshLockedFeaturesList({"shop"});
    // Without this check a server that was never set would also end at -1, and the test would pass
    // for the wrong reason.
    ASSERT_EQ(servers.CurrentServerId(), 1);

    Logout();
    EXPECT_FALSE(loading.Loading1() || loading.Loading2());
    EXPECT_EQ(loading.CountryCodeProperty().Value(), "");
    EXPECT_FALSE(user.Airline().Value() || user.PremiumStatus());
    EXPECT_TRUE(servers.Servers().empty());
    EXPECT_EQ(servers.CurrentServerId(), -1);
    EXPECT_EQ(data.DeliveryList().Count() + data.FunnelList().Count() + data.LockedFeatureList().Count(), 0u);
  }
}

// ---------------------------------------------------------------- Servers and lists

TEST(Servers, AreKnownByTheirAddress) {
  GameTest game;
  ServerInfoContainer& servers = Single<ServerInfoContainer>();
  EXPECT_EQ(servers.CurrentServerId(), -1);
  USER::ServerList list;
  for (const int id : {1, 4, 8, 9}) {
    list.serveurList.push_back(Make<USER::Server>());
    list.serveurList.back()->id = id;
  }
  const std::pair<const char*, int> cases[] = {
      {"game.example", 1}, {"ppd.game.example", 4}, {"127.0.0.1/magnate", 8}, {"ppd.game.example/magnate", 9}};
  servers.SetServers(list);
  for (const auto& [address, id] : cases) {
    servers.SetCurrentServer(address);
    EXPECT_EQ(servers.CurrentServerId(), id) << address;
    EXPECT_EQ(Doors::CurrentServerId(), id) << "pictures are fetched from there";
  }
  // In speed mode the unset id -1 leads to server 8. The loop above ended on 9, so the 8 can't be
  // left over from it.
  API_CV_Info::SetIsSpeed(true);
  servers.SetCurrentServer(-1);
  EXPECT_EQ(servers.CurrentServerId(), 8);
}

TEST(Deliveries, ANewListChangesOnlyWhatDiffers) {
  GameTest game;
  DataContainer& data = Single<DataContainer>();
  EVENT::EventList events;
  for (const int id : {1, 2, 3}) {
    events.list.emplace_back();
    events.list.back().id = id;
  }
  data.RefreshEventList(events);
  std::vector<int> removed;
  int resets = 0;
  // Subscribed after the first fill, so just the later changes are recorded.
  data.DeliveryList().ObserveRemove().Subscribe([&](const auto& event) { removed.push_back(event.value.Id()); });
  data.DeliveryList().ObserveReset().Subscribe([&] { ++resets; });
  // Going from 1, 2, 3 to 1, 3 must report the removal of 2 and no reset, so that views bound to
  // the list keep their other items. Removing 3 and 4 then reports 3 alone, as 4 was never there.
  events.list.erase(events.list.begin() + 1);
  data.RefreshEventList(events);
  data.RemoveEventsFromEventList({3, 4});
  EXPECT_EQ(removed, (std::vector<int>{2, 3}));
  EXPECT_EQ(resets, 0);
  EXPECT_EQ(data.DeliveryList().Count(), 1u);
}

}  // namespace
