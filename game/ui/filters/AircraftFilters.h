#pragma once

#include <limits>
#include <string>
#include <utility>
#include <vector>

#include "game/ui/filters/FilterHandler.h"
#include "game/world/records/Aircrafts.h"
#include "game/world/records/Fleet.h"
#include "game/world/records/LiveryMarket.h"
#include "game/world/records/Routes.h"

// The filters of lists of aircraft, of their models and of their liveries.

enum class AircraftOwnMode { Buy = 0, Rental = 1 };

// ---------------------------------------------------------------- Models for sale

struct SortableAircraftBuyModel : SortableContent {
  explicit SortableAircraftBuyModel(APIJSON::AIRCRAFTS::AircraftBuy model) : aircraft(std::move(model)) {}
  std::string GetName() const override { return aircraft.name; }
  int GetID() const override { return aircraft.id; }
  int GetCategory() const override { return aircraft.category; }

  APIJSON::AIRCRAFTS::AircraftBuy aircraft;
};

// Listens to the footer's haul, category and type, and has no search.
class AircraftModelsFilterHandler : public FilterHandler<SortableAircraftBuyModel> {
 public:
  void SetHaulType(int haulType) { _haulType = haulType; }  // a FilterId of the footer's haul button
  void OnAircraftHaulTypeChanged(int haulType) { Change(_haulType, haulType); }
  std::string GetAircraftWebCategory() const;

 protected:
  static constexpr int DefaultHaulType = 9;  // all hauls, of what can be had

  void AddFooterButtonsListeners() override;
  bool IsOfHaul(const APIJSON::AIRCRAFTS::AircraftBuy& aircraft) const;

  int _haulType = DefaultHaulType;
};

class RoutesFinderAircraftSelectionFilterHandler : public AircraftModelsFilterHandler {
 public:
  enum OwnModeType { AllAircraft, UnlockedAircraft, AircraftOnHubOnly };
  enum FilterType {
    PriceAscending,
    PriceDescending,
    RangeDescending,
    RangeAscending,
    ManufacturerAscending,
    ManufacturerDescending
  };

  void SetDepartureAirport(Ptr<APIJSON::DUV_WORLD::Airport> airport) { _departureAirport = std::move(airport); }
  void SetAircraftModelOnHubUniqueIds(std::vector<int> ids) { _aircraftModelOnHubUniqueIds = std::move(ids); }
  void OnOwnModeChanged(int ownMode) { Change(_ownMode, ownMode); }

 private:
  void AddFooterButtonsListeners() override;
  List PrepareForFilter(List content) const override;
  List FilterByType(List content) const override;

  int _ownMode = AllAircraft;
  Ptr<APIJSON::DUV_WORLD::Airport> _departureAirport;
  std::vector<int> _aircraftModelOnHubUniqueIds;
};

// With a route, the models that can fly it.
class AircraftPurchaseModelFilterHandler : public AircraftModelsFilterHandler {
 public:
  enum FilterType {
    PriceAscending,
    PriceDescending,
    SpeedDescending,
    SpeedAscending,
    RangeDescending,
    RangeAscending,
    SeatsDescending,
    SeatsAscending,
    PayloadDescending,
    PayloadAscending,
    ManufacturerAscending,
    ManufacturerDescending
  };

  int lineCategory = std::numeric_limits<int>::max();
  int Distance = 0;
  int SelectedHubId = -1;
  AircraftOwnMode ownMode = AircraftOwnMode::Buy;

  void InitLineData(const Ptr<APIJSON::DUV_LINE::Route>& line, int hubId);  // the route may be none
  void LineChanged(const Ptr<ALL_ROUTES::MinimalRoute>& line);              // with a pass
  bool IsAircraftAvailable(const APIJSON::AIRCRAFTS::Aircraft& aircraft) const;
  void Reset() override;

 private:
  void AddFooterButtonsListeners() override;
  List PrepareForFilter(List content) const override;
  List FilterByCategory(List content) const override;
  List FilterByType(List content) const override;
};

// ---------------------------------------------------------------- The player's aircraft

// A model that the world doesn't have reads as an empty one, which flies no route.
struct SortableOwnAircraft : SortableContent {
  using Profile = APIJSON::DUV_AIRCRAFT::SimpleAircraftProfile;

  explicit SortableOwnAircraft(Ptr<Profile> aircraft);
  std::string GetName() const override;
  int GetID() const override { return AircraftProfile->id; }
  int GetCategory() const override { return _category; }

  Ptr<Profile> AircraftProfile;
  Ptr<APIJSON::DUV_MODEL::Model> Model;

 private:
  int _category = 0;
};

struct SortableAircraftCopy : SortableOwnAircraft {
  using SortableOwnAircraft::SortableOwnAircraft;
  const Ptr<Profile>& AircraftCopyProfile() const { return AircraftProfile; }
};

// The aircraft that can take over the planning of another.
class CopyAircraftFilterHandler : public FilterHandler<SortableAircraftCopy> {
 public:
  struct Aircraft {
    int minRange = 0;
    int speed = 0;
    int id = 0;
  };
  Aircraft CurrentAircraft;

 private:
  List PrepareForFilter(List content) const override;
  List FilterByCategory(List content) const override { return content; }
  List FilterByType(List content) const override;
};

struct SortableAircraftPlanning : SortableOwnAircraft {
  using SortableOwnAircraft::SortableOwnAircraft;
  int GetUtilization() const { return AircraftProfile->up; }
};

// With a route, the aircraft that can fly it.
class AircraftPlanningFilterHandler : public FilterHandler<SortableAircraftPlanning> {
 public:
  enum FilterType {
    UseAscending,
    UseDescending,
    CategoryDescending,
    CategoryAscending,
    NameAscending,
    NameDescending,
    PurchaseDescending,
    PurchaseAscending
  };

  int LineId() const { return _referralLine ? _referralLine->id : -1; }
  void SetReferalRoute(Ptr<ALL_ROUTES::MinimalRoute> line) { _referralLine = std::move(line); }
  void OnLineChanged(const Ptr<ALL_ROUTES::MinimalRoute>& line) { Change(_referralLine, line); }
  void Reset() override;

 private:
  void AddFooterButtonsListeners() override;
  List PrepareForFilter(List content) const override;
  List FilterByType(List content) const override;

  Ptr<ALL_ROUTES::MinimalRoute> _referralLine;
};

struct SortableAircraftItem : SortableOwnAircraft {
  using SortableOwnAircraft::SortableOwnAircraft;
  std::string GetName() const override { return AircraftProfile->n; }
};

// The server sorts the fleet: this says how to ask it. The search waits until the player has ended typing.
class AircraftsListFilterHandler : public FilterHandler<SortableAircraftItem> {
 public:
  AircraftOwnMode OwnMode = AircraftOwnMode::Buy;

  std::string GetTypeFilterRequestKey() const;
  bool IsAnAircraftTypeFilter() const;  // it names a haul, not an order
  std::string GetOwnFilterRequestKey() const { return OwnMode == AircraftOwnMode::Buy ? "purchased" : "leased"; }

 private:
  void AddFooterButtonsListeners() override;
};

// ---------------------------------------------------------------- Liveries

struct SortableSkin : SortableContent {
  explicit SortableSkin(APIJSON::SKINSSHOP::Skin livery) : skin(std::move(livery)) {}
  std::string GetName() const override { return skin.name; }
  int GetID() const override { return skin.id; }
  int GetCategory() const override { return skin.price; }

  APIJSON::SKINSSHOP::Skin skin;
};

// Only holds its list: no search, no stages, no event.
class SkinsFilterHandler : public FilterHandler<SortableSkin> {
 public:
  List ApplyFilter() override { return savedContent; }
};

// A model on the market of liveries.
struct SortableAircraft : SortableContent {
  explicit SortableAircraft(APIJSON::SKINSSHOP::Aircraft model) : aircraft(std::move(model)) {}
  std::string GetName() const override { return aircraft.name + " / " + aircraft.manufacturerName; }
  int GetID() const override { return aircraft.id; }
  int GetCategory() const override { return aircraft.aircraftsCount > 0 ? 1 : 0; }

  APIJSON::SKINSSHOP::Aircraft aircraft;
};

// Its categories are hauls.
class AircraftsResultsFilterHandler : public FilterHandler<SortableAircraft> {
 public:
  enum AircraftCategory { All, ShortHaul, MediumHaul, Longhaul, Cargo };

 private:
  void AddFooterButtonsListeners() override;
  List FilterByCategory(List content) const override;
};
