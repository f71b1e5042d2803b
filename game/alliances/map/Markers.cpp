// What the markers of the alliances' maps show, and what a tap on one opens.
#include <algorithm>

#include "game/alliances/map/Panels.h"
#include "game/alliances/map/Points.h"
#include "game/alliances/routes/RouteSelection.h"
#include "game/alliances/state/AlliancesExtensions.h"
#include "game/alliances/state/ScreenStores.h"
#include "game/map/clusters/ClusterMarkerViews.h"
#include "game/ui/navigation/BaseControls.h"
#include "game/ui/views/View.h"

namespace {

using AlliancesMapPoints::Countries;
using AlliancesMapPoints::Country;
using Clusters::ClusterData;
using Clusters::ClusterPoint;

// ---------------------------------------------------------------- Views

class MarkerCountView : public Component {
 public:
  // The counting function is handed in by the VIEW lines below, so one class serves three texts.
  explicit MarkerCountView(int (*count)(const ClusterPoint&)) : _count(count) {}

 private:
  void OnCreated() override {
    const auto& grown = Object()->RequireUpward<Clusters::ClusterVisibilityView>(true).OnInitAnimationDone();
    // The text is written when the marker gets its data and again when its first animation is
    // done.
    Merge(GetModelObservableNotNull<ClusterData>(this), grown) |
        Subscribe(Lifetime(), [this](const Ptr<ClusterData>& data) {
          Object()->Require<Engine::Label>().SetText(WriteNumber(_count(data->Cluster)));
        });
  }

  int (*_count)(const ClusterPoint&);
};

int RouteCountOf(const ClusterPoint& cluster) {
  int count = 0;
  // Adds up the airports' own sums instead of counting the points: two airports with 3 and 4 show
  // 7.
  for (const auto& airport : AlliancesMapPoints::Of<AirportAndRoutes>(cluster)) count += airport->GetNSum();
  return count;
}
int PointCountOf(const ClusterPoint& cluster) { return cluster.Size(); }

VIEW("AlliancesMainClusterCountTextView", MarkerCountView, &RouteCountOf)
VIEW("AlliancesJoinClusterCountTextView", MarkerCountView, &AlliancesMapPoints::AllianceCount)
VIEW("AlliancesCreateClusterTextView", MarkerCountView, &PointCountOf)

class MarkerFlagView : public Component {
 public:
  explicit MarkerFlagView(std::string (*flagPath)(const ClusterPoint&)) : _flagPath(flagPath) {}

 private:
  void OnCreated() override {
    GetModelObservableNotNull<ClusterData>(this) | Subscribe(Lifetime(), [this](const Ptr<ClusterData>& data) {
      // One flag stands for the whole cluster, that of its first airport or country, however many
      // points it has.
      AlliancesPanels::ShowFlag(Object()->Require<Engine::RawImage>(), _flagPath(data->Cluster));
    });
  }

  std::string (*_flagPath)(const ClusterPoint&);
};

std::string FlagOfFirstAirport(const ClusterPoint& cluster) {
  const auto airport = AlliancesMapPoints::FirstOf<AirportAndRoutes>(cluster);
  return airport ? FlagPathOf(*airport) : "";
}
std::string FlagOfFirstCountry(const ClusterPoint& cluster) {
  const auto country = AlliancesMapPoints::FirstOf<Country>(cluster);
  // A country without a territory is treated like a cluster without a country.
  return country && country->Territory ? country->Territory->FlagPath() : "";
}

VIEW("AlliancesMainClusterImageFlagView", MarkerFlagView, &FlagOfFirstAirport)
VIEW("AlliancesOnBoardingClusterImageFlagView", MarkerFlagView, &FlagOfFirstCountry)

// ---------------------------------------------------------------- Buttons

class MarkerButton : public BaseButton {
 protected:
  virtual void OnTapped(const ClusterData& marker) = 0;

 private:
  // Final, so that OnTapped() in the derived buttons can count on a cluster with at least one
  // point. A tap before the marker has its data, or on an empty cluster, does nothing.
  void OnClick() final {
    const Ptr<ClusterData> data = GetModelHolder(this).Cast<ClusterData>().Model();
    if (data && data->Cluster.Size() > 0) OnTapped(*data);
  }
};

class TrackingMarkerButton : public BaseButton {
 public:
  explicit TrackingMarkerButton(void (*track)()) : _track(track) {}

 private:
  // Looks at no marker data, so a tap is tracked even where a MarkerButton would ignore it.
  void OnClick() override { _track(); }

  void (*_track)();
};
VIEW("AlliancesTrackOpenClusterCreateFlow", TrackingMarkerButton, &AllianceTracking::TrackOpenClusterFromCreate)
VIEW("AlliancesTrackOpenClusterJoinFlow", TrackingMarkerButton, &AllianceTracking::TrackOpenClusterFromJoin)

class ReplaceScreenElementOnCountryClusterButton : public MarkerButton {
  Ref<AlliancesClusterCountryScriptable> _clusterCountry;
  Ref<ScreenElement> _screenElement;
  // The left panel unless the field is set otherwise.
  ScreenLayer _layer = ScreenLayer::LeftPanel;
  FIELDS(ReplaceScreenElementOnCountryClusterButton, BaseButton, _clusterCountry, _screenElement, _layer)

  void OnTapped(const ClusterData& marker) override {
    // The screen is put up before the country is handed over, an order that the buttons below with
    // data to pass on keep too.
    AlliancesPanels::Replace(*_screenElement, _layer);
    // Takes the first country only; the others of a larger cluster would be passed over.
    _clusterCountry->SelectCountry(
        AlliancesMapPoints::WithFigures(AlliancesMapPoints::FirstOf<Country>(marker.Cluster)));
  }
};
COMPONENT(ReplaceScreenElementOnCountryClusterButton)

class AlliancesOnBoardingOpenCountryListButton : public MarkerButton {
  Ref<AlliancesCountryListScriptable> _countryList;
  Ref<ScreenElement> _screenElement;
  FIELDS(AlliancesOnBoardingOpenCountryListButton, BaseButton, _countryList, _screenElement)

  void OnTapped(const ClusterData& marker) override {
    AlliancesPanels::Replace(*_screenElement);
    _countryList->SetCountryList(AlliancesMapPoints::Of<Country>(marker.Cluster));
  }
};
COMPONENT(AlliancesOnBoardingOpenCountryListButton)

class AlliancesOnBoardingOpenRegionListButton : public MarkerButton {
  Ref<Clusters::ClusterListsData> _data;
  Ref<AlliancesCountryListScriptable> _regionList;
  Ref<ScreenElement> _screenElement;
  FIELDS(AlliancesOnBoardingOpenRegionListButton, BaseButton, _data, _regionList, _screenElement)

  void OnTapped(const ClusterData& marker) override {
    AlliancesPanels::Replace(*_screenElement);
    Countries regions;
    for (const Ptr<Country>& country : AlliancesMapPoints::Of<Country>(marker.Cluster)) {
      // Regions are no points of the cluster, since AllianceClusterInstantiator leaves them out,
      // so they are looked up in the lists' data. Two countries that yield 2 and 3 regions make
      // one list of 5, in the order of the cluster; a country that yields none adds nothing.
      std::ranges::copy(AlliancesMapPoints::RegionsWithAlliances(*country, *_data), std::back_inserter(regions));
    }
    _regionList->SetCountryList(std::move(regions));
  }
};
COMPONENT(AlliancesOnBoardingOpenRegionListButton)

class AlliancesMainClusterOpenDashboardButton : public MarkerButton {
  Ref<ScreenElement> _screenElement;
  FIELDS(AlliancesMainClusterOpenDashboardButton, BaseButton, _screenElement)

  void OnTapped(const ClusterData&) override {
    // The marker's data is not used: each marker with this button opens the same screen.
    AllianceTracking::TrackOpenClusterFromAlliance();
    AlliancesPanels::Replace(*_screenElement);
  }
};
COMPONENT(AlliancesMainClusterOpenDashboardButton)

class AlliancesMainClusterOpenRoutesFlowButton : public MarkerButton {
  Ref<AlliancesMainTerritoriesAirportsRoutesScriptable> _territories;
  Ref<ScreenElement> _firstAirportsScreen;
  Ref<ScreenElement> _routesScreen;
  FIELDS(AlliancesMainClusterOpenRoutesFlowButton, BaseButton, _territories, _firstAirportsScreen, _routesScreen)

  void OnTapped(const ClusterData& marker) override {
    AllianceTracking::TrackOpenClusterFromAlliance();
    _routesScreen->Open(ScreenLayer::Map);
    // The two screens belong together, and the callback handed to the panel closes the routes. It
    // holds its own copy of the reference and not this button, so it still works when the marker
    // is gone.
    _firstAirportsScreen->Open(ScreenLayer::LeftPanel, [routes = _routesScreen] {
      routes->Close();
      return true;
    });
    _territories->SetTerritoriesAndAirportsRoutesMap(AlliancesMainClusterData(marker).TerritoriesAndAirportsRoutesMap);
  }
};
COMPONENT(AlliancesMainClusterOpenRoutesFlowButton)

class AlliancesMainClusterOpenRoutesDetailsButton : public MarkerButton {
  Ref<SecondAirportsSelection> _secondAirportSelectedData;
  Ref<ScreenElement> _screenElement;
  FIELDS(AlliancesMainClusterOpenRoutesDetailsButton, BaseButton, _secondAirportSelectedData, _screenElement)

  void OnTapped(const ClusterData& marker) override {
    AirportsAndRoutes airports = AlliancesMapPoints::Of<AirportAndRoutes>(marker.Cluster);
    const auto& shown = _secondAirportSelectedData->SelectedClusterProperty().Value();
    // A tap on the cluster that is selected already ends here, or it would be tracked and opened a
    // second time. The airports are compared one by one and in order, so A, B against B, A counts
    // as another selection, and so does a list of another length.
    if (shown && std::ranges::equal(*shown, airports, [](const auto& a, const auto& b) { return Same(a, b); })) return;
    AllianceTracking::TrackOpenClusterFromAlliance();
    _screenElement->Open(ScreenLayer::LeftPanel);
    // The list is moved away only now, as the comparison above needed it. The new selection makes
    // AllianceMainClusterEngineSwitcher refresh the map, which then groups these airports around
    // the first one.
    _secondAirportSelectedData->SetSelectedCluster(Make<const AirportsAndRoutes>(std::move(airports)));
  }
};
COMPONENT(AlliancesMainClusterOpenRoutesDetailsButton)

}  // namespace
