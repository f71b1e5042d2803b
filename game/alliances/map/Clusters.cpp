// Which points the alliances' maps group, and which marker each group gets.
#include <algorithm>

#include "game/alliances/map/Points.h"
#include "game/alliances/routes/RouteLines.h"
#include "game/alliances/state/MyAlliance.h"
#include "game/api/ConsumeCalls.h"
#include "game/foundation/reactive/ReactiveVariables.h"
#include "game/ui/navigation/ScreenStack.h"
#include "game/world/DUVContainer.h"

namespace {

using namespace Clusters;
using AlliancesMapPoints::Countries;
using AlliancesMapPoints::Country;

// ---------------------------------------------------------------- Markers

class AlliancesClusterFactory : public BaseClusterFactory {
 public:
  FIELDS(AlliancesClusterFactory, BaseClusterFactory, bigClusterModel)

 protected:
  // The size decides: 10 points or more get the big marker, 2 to 9 the list marker and 1 the
  // single one, which may depend on the point itself. An empty cluster gets null, so the two
  // virtual methods below are not asked about it.
  const Object* GetClusterTemplate(const ClusterPoint& cluster) const override {
    constexpr int BigFrom = 10;
    if (cluster.Size() >= BigFrom) return bigClusterModel.Get();
    if (cluster.Size() == 0) return nullptr;
    return (cluster.Size() == 1 ? SingleTemplate(cluster) : ListTemplate()).Get();
  }
  virtual const Ref<Object>& ListTemplate() const = 0;
  virtual const Ref<Object>& SingleTemplate(const ClusterPoint& cluster) const = 0;

  std::string GetDebugClusterName(const ClusterData& data) const override {
    // Three points with five alliances between them read "5 | 3"; a lone point adds its latitude
    // and longitude after the size.
    return Format("{0} | {1}", AlliancesMapPoints::AllianceCount(data.Cluster), SizeAndPlace(data.Cluster));
  }
  static std::string SizeAndPlace(const ClusterPoint& cluster) {
    // Get(0) below is reached with exactly one point, so an empty cluster just gives its size.
    if (cluster.Size() != 1) return WriteNumber(cluster.Size());
    return Format("1 | {0} | {1}", cluster.Get(0)->GetLat(), cluster.Get(0)->GetLong());
  }

 private:
  Ref<Object> bigClusterModel;
};

class CountryClusterFactory : public AlliancesClusterFactory {
 public:
  FIELDS(CountryClusterFactory, AlliancesClusterFactory, countryListClusterModel, singleCountryClusterModel)

 protected:
  const Ref<Object>& ListTemplate() const override { return countryListClusterModel; }
  const Ref<Object>& SingleTemplate(const ClusterPoint&) const override { return singleCountryClusterModel; }
  // The alliance count that the base class puts in front is left out here.
  std::string GetDebugClusterName(const ClusterData& data) const override { return SizeAndPlace(data.Cluster); }

 private:
  Ref<Object> countryListClusterModel;
  Ref<Object> singleCountryClusterModel;
};
ASSET(CountryClusterFactory)

class AllianceClusterFactory : public CountryClusterFactory {
  Ref<Object> singleAlliancesClusterModel;
  Ref<Object> singleCountryWithRegionClusterModel;
  FIELDS(AllianceClusterFactory, CountryClusterFactory, singleAlliancesClusterModel,
         singleCountryWithRegionClusterModel)

  const Ref<Object>& SingleTemplate(const ClusterPoint& cluster) const override {
    const Ptr<Country> country = AlliancesMapPoints::FirstOf<Country>(cluster);
    // This test comes first, so a divided country keeps the marker with regions even if it has a
    // single alliance. An undivided one with 1 alliance gets the alliance's marker, with 4 the
    // plain country marker. A point without a country or territory ends at the plain marker as
    // well.
    if (country && AlliancesMapPoints::IsDivided(*country)) return singleCountryWithRegionClusterModel;
    if (country && country->Territory && country->AllianceCount == 1) return singleAlliancesClusterModel;
    return CountryClusterFactory::SingleTemplate(cluster);
  }
  std::string GetDebugClusterName(const ClusterData& data) const override {
    // Goes past the direct parent, whose text has no alliance count.
    return AlliancesClusterFactory::GetDebugClusterName(data);
  }
};
ASSET(AllianceClusterFactory)

class MainAllianceClusterFactory : public AlliancesClusterFactory {
  Ref<Object> airportListClusterModel;
  Ref<Object> singleMyAllianceClusterModel;
  FIELDS(MainAllianceClusterFactory, AlliancesClusterFactory, airportListClusterModel, singleMyAllianceClusterModel)

  const Ref<Object>& ListTemplate() const override { return airportListClusterModel; }
  // Only the headquarters are on the map without routes.
  const Ref<Object>& SingleTemplate(const ClusterPoint& cluster) const override {
    // MainAllianceClusterInstantiator makes the headquarters' point from the bare airport, without
    // routes, and that is how it is recognised here. A lone airport with routes gets the same
    // marker as a group.
    const auto airport = AlliancesMapPoints::FirstOf<AirportAndRoutes>(cluster);
    return airport && airport->Routes.empty() ? singleMyAllianceClusterModel : airportListClusterModel;
  }
  std::string GetDebugClusterName(const ClusterData&) const override { return "Cluster"; }
};
ASSET(MainAllianceClusterFactory)

class SelectedAllianceClusterFactory : public AlliancesClusterFactory {
  Ref<FirstAirportSelection> firstAirportSelectedData;
  Ref<Object> smallClusterModel;
  Ref<Object> singleClusterModel;
  Ref<Object> firstClusterModel;
  FIELDS(SelectedAllianceClusterFactory, AlliancesClusterFactory, firstAirportSelectedData, smallClusterModel,
         singleClusterModel, firstClusterModel)

  const Object* GetClusterTemplate(const ClusterPoint& cluster) const override {
    const Ptr<AirportAndRoutes>& first = firstAirportSelectedData->SelectedAirportProperty().Value();
    // Asked before the size rules of the base class, so the chosen airport has its own marker in a
    // cluster of whatever size it leads. Without the test for null, a cluster with no airport in
    // it would match an empty selection.
    if (first && AlliancesMapPoints::FirstOf<AirportAndRoutes>(cluster) == first) return firstClusterModel.Get();
    return AlliancesClusterFactory::GetClusterTemplate(cluster);
  }
  const Ref<Object>& ListTemplate() const override { return smallClusterModel; }
  const Ref<Object>& SingleTemplate(const ClusterPoint&) const override { return singleClusterModel; }
};
ASSET(SelectedAllianceClusterFactory)

// ---------------------------------------------------------------- Pools of countries

Countries ShownCountries(const ClusterEngineController& controller) {
  return AlliancesMapPoints::Of<Country>(controller.Data().ViewList());
}

class CountryClusterInstantiator : public BaseClusterInstantiator {
  std::vector<Points> GetEarthCoordinatesPools(const ClusterEngineController& controller) const override {
    Countries countries = ShownCountries(controller);
    // Regions have parents and are dropped, so that a country is not grouped with its own parts.
    // Entries without a territory go too, unlike in AllianceClusterInstantiator.
    std::erase_if(countries, [](const auto& one) { return !one->Territory || one->Territory->HaveParents(); });
    return {controller.FilterClustersInComputingArea(AlliancesMapPoints::From(countries))};
  }
};
ASSET(CountryClusterInstantiator)

// Countries with alliances. Those with a single one merge only with each other.
class AllianceClusterInstantiator : public BaseClusterInstantiator {
  // Adds up the alliances of the entries that name this country among their parents. A negative
  // number counts as 0, so regions with 3, -1 and 2 give 5.
  static int AlliancesOfRegions(const Country& country, const Countries& all) {
    int count = 0;
    for (const auto& region : all) {
      if (region->Territory && std::ranges::count(region->Territory->Parents(), country.TerritoryId) > 0) {
        count += std::max(region->AllianceCount, 0);
      }
    }
    return count;
  }

  std::vector<Points> GetEarthCoordinatesPools(const ClusterEngineController& controller) const override {
    const Countries all = ShownCountries(controller);
    Points several;
    Points single;
    for (const Ptr<Country>& country : all) {
      // The sum goes into the shared country object and outlasts this pass. It is built anew from
      // the regions each time, so repeated passes do not make it grow. It has to come before the
      // next test, which would otherwise judge a divided country by its old number.
      if (AlliancesMapPoints::IsDivided(*country)) country->AllianceCount = AlliancesOfRegions(*country, all);
      // Regions are left out only here, after their numbers have gone into their country's: with
      // regions of 2 and 0 alliances the country stands on the map with 2, and the regions do not
      // appear beside it.
      if (country->AllianceCount < 1 || (country->Territory && country->Territory->HaveParents())) continue;
      (country->AllianceCount == 1 ? single : several).push_back(country);
    }
    // This pool is always there, even with no points, and is limited to the computing area. The
    // pool of single ones is added whole, and only if it has points, so the result is one pool or
    // two.
    std::vector<Points> pools{controller.FilterClustersInComputingArea(std::move(several))};
    if (!single.empty()) pools.push_back(std::move(single));
    return pools;
  }
};
ASSET(AllianceClusterInstantiator)

class RefreshAllianceClusterDataOnAwake : public Component {
  std::vector<Ref<ClusterListsData>> _dataList;
  FIELDS(RefreshAllianceClusterDataOnAwake, Component, _dataList)

  void OnCreated() override {
    AlliancesMapPoints::FollowCountries(true) |
        SubscribeWithDefaultErrorAndRetryPopup(Lifetime(), [this](const Countries& list) {
          // An empty answer leaves the lists as they are; emptying them is left to OnDestroyed().
          if (!list.empty()) SetData(AlliancesMapPoints::From(list));
        });
  }
  // The next visit may be another airline's, in another world.
  void OnDestroyed() override { SetData({}); }

  void SetData(const Points& points) const {
    for (const Ref<ClusterListsData>& data : _dataList) data->SetModelList(points);
  }
};
COMPONENT(RefreshAllianceClusterDataOnAwake)

// ---------------------------------------------------------------- Pools of airports

// In a pool of its own it always gets its own marker.
std::vector<Points> PoolsAround(const Ptr<AirportAndRoutes>& apart, Points others,
                                const ClusterEngineController& controller) {
  // The airport set apart does not go through the area filter, so it stays in its pool wherever
  // the map looks. Without one there is just the pool of the others.
  std::vector<Points> pools{controller.FilterClustersInComputingArea(std::move(others))};
  if (apart) pools.push_back({apart});
  return pools;
}

class MainAllianceClusterInstantiator : public BaseClusterInstantiator {
 public:
  static constexpr int NoAirport = -1;
  // Only stores the id. The map shows it after the next refresh, so the id must be set before that
  // refresh is asked for.
  void SetAllianceAirportId(int id) { myAllianceAirportId = id; }

 private:
  std::vector<Points> GetEarthCoordinatesPools(const ClusterEngineController& controller) const override {
    // Looked up again for each pass. If no airport is found, the routes' airports are shown
    // without a headquarters. The point is made without routes, which MainAllianceClusterFactory
    // relies on to choose its marker.
    const auto airport = Single<DUVContainer>().GetAirportWithId(myAllianceAirportId);
    return PoolsAround(airport ? Make<AirportAndRoutes>(airport) : nullptr, controller.Data().ViewList().All(),
                       controller);
  }

  int myAllianceAirportId = NoAirport;
};
ASSET(MainAllianceClusterInstantiator)

class FirstSelectedAllianceClusterInstantiator : public BaseClusterInstantiator {
  Ref<FirstAirportSelection> firstAirportSelectedData;
  FIELDS(FirstSelectedAllianceClusterInstantiator, BaseClusterInstantiator, firstAirportSelectedData)

  std::vector<Points> GetEarthCoordinatesPools(const ClusterEngineController& controller) const override {
    const Ptr<AirportAndRoutes>& first = firstAirportSelectedData->SelectedAirportProperty().Value();
    // With no airport selected the result is a single pool without points, not an empty list of
    // pools.
    return PoolsAround(first, first ? AlliancesMapPoints::From(first->Reversed()) : Points(), controller);
  }
};
ASSET(FirstSelectedAllianceClusterInstantiator)

class SecondSelectedAllianceClusterInstantiator : public BaseClusterInstantiator {
  Ref<FirstAirportSelection> firstAirportSelectedData;
  Ref<SecondAirportsSelection> secondAirportSelectedData;
  FIELDS(SecondSelectedAllianceClusterInstantiator, BaseClusterInstantiator, firstAirportSelectedData,
         secondAirportSelectedData)

  std::vector<Points> GetEarthCoordinatesPools(const ClusterEngineController& controller) const override {
    const auto& second = secondAirportSelectedData->SelectedClusterProperty().Value();
    // The first airport stays apart while the airports of the second selection are grouped. With
    // no second selection it stands alone beside an empty pool.
    return PoolsAround(firstAirportSelectedData->SelectedAirportProperty().Value(),
                       second ? AlliancesMapPoints::From(*second) : Points(), controller);
  }
};
ASSET(SecondSelectedAllianceClusterInstantiator)

// ---------------------------------------------------------------- Which of them a map shows

// Its setters stand on inactive objects: only one at a time has the map's controller.
class ClusterEngineSwitcher : public Component {
 protected:
  void SetClusters(ClusterEngineSetter& setter) {
    // The old setter goes off before the new one comes on; the other way round both would want the
    // controller for a moment. On the first call there is none to switch off.
    if (_activeClusters && _activeClusters.Get() != &setter) _activeClusters->Object()->SetActive(false);
    _activeClusters = &setter;
    // Switching on an object that is on already changes nothing, so a setter chosen again is
    // refreshed instead. That is how new points or another selection reach a map that stays the
    // same.
    setter.Object()->Active() ? setter.Refresh() : setter.Object()->SetActive(true);
  }

 private:
  Ref<ClusterEngineSetter> _activeClusters;
};

class AlliancesOnBoardingClusterEngineSwitcher : public ClusterEngineSwitcher {
  Ref<BooleanReactiveVariable> _isCreateChosen;
  Ref<ClusterEngineSetter> _joinClusters;
  Ref<ClusterEngineSetter> _createClusters;
  FIELDS(AlliancesOnBoardingClusterEngineSwitcher, Component, _isCreateChosen, _joinClusters, _createClusters)

  void OnStart() override {
    _isCreateChosen->Property() |
        Subscribe(Lifetime(), [this](bool creates) { SetClusters(creates ? *_createClusters : *_joinClusters); });
  }
};
COMPONENT(AlliancesOnBoardingClusterEngineSwitcher)

class AllianceMainClusterEngineSwitcher : public ClusterEngineSwitcher {
  Ref<ClusterEngineSetter> _mainClusters;
  Ref<ClusterEngineSetter> _firstSelectedClusters;
  Ref<ClusterEngineSetter> _secondSelectedClusters;
  Ref<ClusterEngineSetter> _countryClusters;
  Ref<AlliancesMainRoutesMapHandler> _routesMapHandler;
  Ref<MainAllianceClusterInstantiator> _mainAllianceClusterInstantiator;
  Ref<FirstAirportSelection> _firstAirportSelectedData;
  Ref<SecondAirportsSelection> _secondAirportSelectedData;
  Ref<ClusterListsData> _mainClusterListsData;
  Ref<ScreenElement> _sisoRelocationScreenElement;
  FIELDS(AllianceMainClusterEngineSwitcher, Component, _mainClusters, _firstSelectedClusters, _secondSelectedClusters,
         _countryClusters, _routesMapHandler, _mainAllianceClusterInstantiator, _firstAirportSelectedData,
         _secondAirportSelectedData, _mainClusterListsData, _sisoRelocationScreenElement)

  void OnEnabled() override {
    constexpr int FramesBetweenRoutes = 10;
    const auto refresh = [this] { RefreshMainClusters(); };
    // Do() stands before NotNull() and Sample() for a reason: null routes still empty the lists,
    // though they cause no refresh, and each new set reaches the lists at once while the drawing
    // follows at most every 10 frames. Thirty sets in thirty frames mean thirty updates of the
    // lists but about three refreshes.
    Single<AlliancesRoutesData>().AllianceRoutes() |
        Do([this](const Ptr<const AirportsAndRoutes>& airports) { ActualizeModelList(airports); }) | NotNull() |
        Sample(Frames(FramesBetweenRoutes)) | Subscribe(EnabledLifetime(), refresh);
    // The instantiator gets the id in Do(), before the refresh that reads it. Profile changes that
    // leave the airport as it was are stopped by Distinct() and draw nothing.
    TheStore<AlliancesMyAllianceDataScriptable>().MyAllianceProperty() |
        Map([](const Ptr<Models::Alliance::MyAllianceProfile>& profile) {
          return profile ? profile->AirportID : MainAllianceClusterInstantiator::NoAirport;
        }) |
        Distinct() | Do([this](int id) { _mainAllianceClusterInstantiator->SetAllianceAirportId(id); }) |
        Subscribe(EnabledLifetime(), refresh);
    // The refresh reads the states of both selections and of the relocation screen afresh, so it
    // does not matter which of them changed.
    _firstAirportSelectedData->SelectedAirportProperty().Changes() | Subscribe(EnabledLifetime(), refresh);
    _secondAirportSelectedData->SelectedClusterProperty().Changes() | Subscribe(EnabledLifetime(), refresh);
    _sisoRelocationScreenElement->IsInStack().Changes() | Subscribe(EnabledLifetime(), refresh);
  }
  void OnDestroyed() override {
    ActualizeModelList(nullptr);
    // The instantiator is an asset and keeps its id when this component is gone; the next map
    // could otherwise begin with the old headquarters.
    _mainAllianceClusterInstantiator->SetAllianceAirportId(MainAllianceClusterInstantiator::NoAirport);
  }

  void ActualizeModelList(const Ptr<const AirportsAndRoutes>& airports) const {
    // Null means no routes and empties both lists.
    const Points points = airports ? AlliancesMapPoints::From(*airports) : Points();
    _mainClusterListsData->SetModelList(points);
    _mainClusterListsData->ClearViewList();  // all are new: there is no difference worth looking for
    _mainClusterListsData->SetViewList(points);
  }

  void RefreshMainClusters() {
    const bool relocates = _sisoRelocationScreenElement->IsInStack().Value();
    // Done ahead of the early returns, so the route lines also come back on the first refresh
    // after the relocation screen has gone.
    _routesMapHandler->Object()->SetActive(!relocates);
    if (relocates) return SetClusters(*_countryClusters);
    // Relocation goes before both selections, and a second selection counts only together with a
    // first airport: if just the second is left, the main map is shown.
    if (!_firstAirportSelectedData->IsAirportSelected()) return SetClusters(*_mainClusters);
    SetClusters(_secondAirportSelectedData->IsClusterSelected() ? *_secondSelectedClusters : *_firstSelectedClusters);
  }
};
COMPONENT(AllianceMainClusterEngineSwitcher)

}  // namespace
