#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "game/ui/controls/Checkboxes.h"
#include "game/world/records/MassTools.h"

namespace MassTools = APIJSON::MassTools;

// On the mass tools' popup: what the server says of the hub, and what the player has marked. Nothing is sent before
// the recap, and the marks go with the popup.
class MassToolsData : public Component {
 public:
  using Id = std::int64_t;

  // None before the reply.
  const ReadOnlyProperty<Ptr<MassTools::MassToolResponse>>& MassToolsHubInfoProperty() const { return _hubInfo; }
  Observable<Ptr<MassTools::MassToolResponse>> Contents() const { return _hubInfo | NotNull(); }
  const std::string& HubName() const { return _hubName; }

  const ReadOnlyProperty<Ptr<MassTools::Route>>& CurrentSelectedRoute() const { return _currentSelectedRoute; }
  void SelectActiveRoute(const Ptr<MassTools::Route>& route) { _currentSelectedRoute.ForceSet(route); }

  // Whether a tab has marks, and whether any has.
  const ReadOnlyProperty<bool>& ActiveRoutesDataCountStorageModified() const { return _activeRoutesModified; }
  const ReadOnlyProperty<bool>& InactiveRoutesDataCountStorageModified() const { return _inactiveRoutesModified; }
  const ReadOnlyProperty<bool>& InactiveAircraftDataCountStorageModified() const { return _inactiveAircraftModified; }
  const ReadOnlyProperty<bool>& MassToolsDataModified() const { return _modified; }

  void MarkRouteToBeSelled(Id routeId, bool sellRoute) { Mark(_sellRoutes, routeId, sellRoute); }
  bool IsRouteMarkedToBeSelled(Id routeId) const { return _sellRoutes.Contains(routeId); }

  const ReadOnlyCollection<Id>& SellAircraftList() const { return _sellAircraftList; }
  void MarkAircraftToBeSelled(Id aircraftId, bool sellAircraft) { Mark(_sellAircraftList, aircraftId, sellAircraft); }
  bool IsAircraftMarkedToBeSelled(Id aircraftId) const { return _sellAircraftList.Contains(aircraftId); }

  const ReadOnlyDictionary<Id, Id>& MoveAircraft() const { return _moveAircraft; }  // aircraft, hub
  void MarkAircraftToBeMovedForHub(Id aircraftId, Id hubId, bool moveAircraft);
  bool IsAircraftMarkedToBeMovedForHub(Id aircraftId) const { return _moveAircraft.Contains(aircraftId); }

  void MarkPlanningToBeDeletedForAircraft(Id aircraftId, bool deletePlanning) {
    Mark(_deleteAircraftAllPlannings, aircraftId, deletePlanning);
  }
  bool IsPlanningMarkedToBeDeleted(Id aircraftId) const { return _deleteAircraftAllPlannings.Contains(aircraftId); }
  void MarkPlanningToBeDeletedForRoute(Id aircraftId, Id routeId, bool deletePlanning);
  bool IsThereAnyChangeOnRoute(const MassTools::Route& route) const;

  MassTools::DataPayload ToValidationData() const;
  std::int64_t GetProfitFromMassTools() const { return GetProfitFromInactiveRouteSell() + GetProfitFromAircraftSell(); }
  std::int64_t GetProfitFromInactiveRouteSell() const;
  std::int64_t GetProfitFromAircraftSell() const;

  FIELDS(MassToolsData, Component)

 protected:
  void OnCreated() override;

 private:
  void Load(int hubId);
  void DropMarks();
  void Mark(Collection<Id>& marks, Id id, bool isMarked);
  void UpdateFlags();

  Property<Ptr<MassTools::MassToolResponse>> _hubInfo;
  Property<Ptr<MassTools::Route>> _currentSelectedRoute;
  Property<bool> _activeRoutesModified;
  Property<bool> _inactiveRoutesModified;
  Property<bool> _inactiveAircraftModified;
  Property<bool> _modified;
  Collection<Id> _deleteAircraftAllPlannings;
  OrderedMap<Id, std::vector<Id>> _deleteAircraftPlanningsFromRoutes;  // by aircraft; none of its lists is empty
  Collection<Id> _sellRoutes;
  Collection<Id> _sellAircraftList;
  Dictionary<Id, Id> _moveAircraft;
  std::string _hubName;
};

inline MassToolsData& MassToolsDataAbove(const Component& component) {
  return component.Object()->RequireUpward<MassToolsData>(true);
}

// ---------------------------------------------------------------- What the rows of the four lists hold

// A row that can be marked. The mark that it starts with is only shown: nothing is recorded for it.
class MassToolsSpecificsData : public IReactiveCheckboxData {
 public:
  MassToolsSpecificsData(MassToolsData& massToolsData, bool mark) : _data(&massToolsData), _mark(mark) {}
  virtual ~MassToolsSpecificsData() = default;

  ReadOnlyProperty<bool> CheckboxDataState() const override { return _mark; }
  void SetCheckboxDataState(bool value) override { _mark.SetValue(value); }
  bool IsMarked() const { return _mark.Value(); }

 protected:
  MassToolsData& Data() const { return *_data; }

 private:
  Ref<MassToolsData> _data;
  Property<bool> _mark;
};

// Marked: it is sold.
class InactiveRouteData : public MassToolsSpecificsData {
 public:
  InactiveRouteData(MassToolsData& massToolsData, MassTools::Route route, bool markToBeSelled = false)
      : MassToolsSpecificsData(massToolsData, markToBeSelled), Route(std::move(route)) {}
  void SetCheckboxDataState(bool value) override;

  const MassTools::Route Route;
};

// Marked: it is sold, or returned. Else it may move to another hub.
class InactiveAircraftData : public MassToolsSpecificsData {
 public:
  using Hub = Ptr<MassTools::HubInfos>;

  InactiveAircraftData(MassToolsData& massToolsData, const std::vector<Hub>& availableHubList,
                       std::string currentHubName, MassTools::Aircraft aircraft,
                       const Hub& markToBeRemovedToHub = nullptr, bool markToBeSelled = false);

  const ReadOnlyProperty<Hub>& MarkToBeMovedToHub() const { return _markToBeMovedToHub; }
  void TryToMoveAircraftToHub(const Hub& hub);  // one that can't take it changes nothing
  void SetCheckboxDataState(bool value) override;

  static bool CanTake(const MassTools::HubInfos& hub, const MassTools::Aircraft& aircraft);

  const std::string CurrentHubName;
  const MassTools::Aircraft Aircraft;
  const MassTools::AircraftModel Model;  // its id is 0 when the world doesn't know it
  const std::vector<Hub> HubList;        // those that can take it

 private:
  Property<Hub> _markToBeMovedToHub;
  Hub _hubInfosBackup;  // where it was to go before it was marked
};

struct ActiveRouteData {
  Ptr<MassTools::Route> Route;
};

// Marked: the aircraft's flights on the selected route are deleted.
class SelectedRouteFlightData : public MassToolsSpecificsData {
 public:
  SelectedRouteFlightData(MassToolsData& massToolsData, const MassTools::RouteAircraft& routeAircraft, bool mark)
      : MassToolsSpecificsData(massToolsData, mark), _aircraftId(routeAircraft.id) {}
  void SetCheckboxDataState(bool value) override;

 private:
  std::int64_t _aircraftId;
};

// Marked: all its flights are.
class SelectedRoutePlanningData : public MassToolsSpecificsData {
 public:
  SelectedRoutePlanningData(MassToolsData& massToolsData, Ptr<SelectedRouteFlightData> flightData,
                            const MassTools::RouteAircraft& routeAircraft, bool mark);
  void SetCheckboxDataState(bool value) override;

  const bool IsMonoRoute;  // it flies no other route

 private:
  std::int64_t _aircraftId;
  Ptr<SelectedRouteFlightData> _selectedRouteFlightData;
};

// An aircraft of the selected route.
struct SelectedRouteData {
  SelectedRouteData(MassToolsData& massToolsData, MassTools::RouteAircraft routeAircraft, bool isFlightMark = false,
                    bool isPlanningMark = false);

  const MassTools::RouteAircraft RouteAircraft;
  const Ptr<SelectedRouteFlightData> FlightData;
  const Ptr<SelectedRoutePlanningData> PlanningData;
};
