/*
 * Wraps server records as items that a FilterHandler can search, filter and sort, and declares one
 * handler for each kind of list. An item is built from a single record, and its GetName and
 * GetCategory feed the search and the category stage. Handlers override only the stages that
 * differ from the base, which calls them in a fixed order during ApplyFilter. The player's own
 * items hold on to their record and its airport, while the offers keep the record by value.
 */
#pragma once

#include <cstdint>
#include <string>
#include <utility>

#include "game/ui/filters/FilterHandler.h"
#include "game/world/records/Aircrafts.h"
#include "game/world/records/HubTrade.h"
#include "game/world/records/Hubs.h"
#include "game/world/records/Lines.h"
#include "game/world/records/Routes.h"

// The filters of lists of hubs and routes. An airport that the world doesn't have reads as an empty one.

// ---------------------------------------------------------------- The player's own

struct SortableNetworkHubItem : SortableContent {
  explicit SortableNetworkHubItem(Ptr<APIJSON::DUV_HUBS::Hub> hub);
  std::string GetName() const override;
  int GetID() const override { return HubProfile->id; }
  int GetCategory() const override { return Airport->cat; }

  // Has to stay declared before Airport: members are initialised in this order, and Airport is
  // read from HubProfile. The record must not be null.
  Ptr<APIJSON::DUV_HUBS::Hub> HubProfile;
  Ptr<APIJSON::DUV_WORLD::Airport> Airport;
};

// Favourites come first.
class NetworkHubsListFilterHandler : public FilterHandler<SortableNetworkHubItem> {
 public:
  // Hides the 16 of FilterHandlerBase for code that names this class; it is not virtual.
  static constexpr int MAX_OBJECT_IN_LIST = 10;
  // Each value is a place in the list of orders in FilterByType, so both must change together.
  enum FilterType {
    CODE_A_Z,
    CODE_Z_A,
    PERF_DESC,
    PERF_ASC,
    BENEF_DESC,
    BENEF_ASC,
    CA_DESC,
    CA_ASC,
    NAME_A_Z,
    NAME_Z_A,
    CITY_A_Z,
    CITY_Z_A
  };

 private:
  List PrepareForFilter(List content) const override;
  // This list ignores categoryFilter, and a value out of range doesn't throw here.
  List FilterByCategory(List content) const override { return content; }
  List FilterByType(List content) const override;
};

struct SortableRoute : SortableContent {
  explicit SortableRoute(Ptr<APIJSON::DUV_LINE::Route> route);
  std::string GetName() const override { return Name; }
  int GetID() const override { return Id; }
  int GetCategory() const override { return Category; }

  // Route, Destination and the copies below are initialised from one another in this order, so
  // moving a member up could make it read one that isn't set yet.
  Ptr<APIJSON::DUV_LINE::Route> Route;
  Ptr<APIJSON::DUV_WORLD::Airport> Destination;
  // As they were when this was made.
  std::string Name;
  // The copies spare each pass from going back to the record; a later change to the record shows
  // only in a newly made item.
  int Id;
  int Category;
  int Distance;
  std::int64_t Ca;
  std::int64_t Benefits;
  std::int64_t Performance;
};

class NetworkRouteListFilterHandler : public FilterHandler<SortableRoute> {
 public:
  // Places in this class's own list of orders; the numbers don't match those of
  // NetworkHubsListFilterHandler, where 0 sorts by code.
  enum FilterType {
    NAME_A_Z,
    NAME_Z_A,
    PERF_DESC,
    PERF_ASC,
    BENEF_DESC,
    BENEF_ASC,
    CA_DESC,
    CA_ASC,
    DIST_DESC,
    DIST_ASC,
    IATA_A_Z,
    IATA_Z_A,
    CITY_A_Z,
    CITY_Z_A
  };

 private:
  List PrepareForFilter(List content) const override;
  List FilterByCategory(List content) const override { return content; }
  List FilterByType(List content) const override;
};

// ---------------------------------------------------------------- For sale

template <class Offer>
struct SortableAirportOffer : SortableContent {
  explicit SortableAirportOffer(Offer offer) : _offer(std::move(offer)) {}
  // This is the text that the search looks in, with dashes between the parts, unlike the spaces in
  // the player's own lists.
  std::string GetName() const override { return _offer.iata + " - " + _offer.city + " - " + _offer.name; }
  int GetID() const override { return _offer.id; }
  int GetCategory() const override { return _offer.category; }

 protected:
  // The derived items return references into this member, so those last only as long as the item.
  Offer _offer;
};

struct SortableHubToBuyHub : SortableAirportOffer<APIJSON::HUBS::HubToBuyHub> {
  using SortableAirportOffer::SortableAirportOffer;
  const APIJSON::HUBS::HubToBuyHub& HubToBuy() const { return _offer; }
};

// The tutorial has orders of its own.
class HubFilterHandler : public FilterHandler<SortableHubToBuyHub> {
  List FilterByCategory(List content) const override;
  List FilterByType(List content) const override;
};

struct SortableOpenHubLigne : SortableAirportOffer<APIJSON::LINE::OpenHubLineAirport> {
  using SortableAirportOffer::SortableAirportOffer;
  const APIJSON::LINE::OpenHubLineAirport& OpenHubLine() const { return _offer; }
};

// The routes that one aircraft can fly.
class LigneFilterHandler : public FilterHandler<SortableOpenHubLigne> {
 public:
  struct Aircraft {
    int distance = 0;
    std::string name;
    int cat = 0;
    int speed = 0;
  };
  // Set it before the first pass: with the initial zeros, only routes with a distance of 0 or less
  // would stay. Assigning it runs no pass, so ApplyFilter must follow.
  Aircraft CurrentAircraft;

 private:
  List PrepareForFilter(List content) const override;
  List FilterByCategory(List content) const override;
  List FilterByType(List content) const override;
};

struct SortableLineItem : SortableAirportOffer<APIJSON::LINE::OpenHubLineAirport> {
  using SortableAirportOffer::SortableAirportOffer;
  const APIJSON::LINE::OpenHubLineAirport& LineProfile() const { return _offer; }
  float GetDistance() const { return static_cast<float>(_offer.distance); }
  float GetPrice() const { return static_cast<float>(_offer.price.final); }
};

// Listens to the footer's aircraft model as well.
class LineCreationListFilterHandler : public FilterHandler<SortableLineItem> {
 public:
  using Model = APIJSON::AIRCRAFTS::Model;

  const Ptr<Model>& ReferralAircraft() const { return _referralAircraft; }
  // Compares the pointers, so a pass runs when another model object comes in, null included.
  void OnAircraftModelChanged(const Ptr<Model>& model) { Change(_referralAircraft, model); }
  void Reset() override;

 private:
  void AddFooterButtonsListeners() override;
  List PrepareForFilter(List content) const override;
  List FilterByType(List content) const override;

  // Null until a model is chosen and again after Reset; PrepareForFilter then keeps all routes.
  Ptr<Model> _referralAircraft;
};
