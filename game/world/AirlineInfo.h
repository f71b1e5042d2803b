#pragma once

#include <cstdint>
#include <string>
#include <utility>
#include <vector>

#include "game/foundation/Engine.h"
#include "game/world/records/Airline.h"

namespace APIJSON::DUV_HUBS {
struct Hub;
}
namespace APIJSON::DUV_LINE {
struct Route;
}
namespace APIJSON::EVENT {
struct AirlineStats;
}
namespace APIJSON::HUBS {
struct HubSell;
}
namespace APIJSON::LINE {
struct LineClose;
struct LineOpenResult;
}  // namespace APIJSON::LINE

// The player's own airline: Single<AirlineInfo>(). Replies replace it as a whole, and what the player buys and sells
// changes it in between.
class AirlineInfo {
 public:
  using Airline = APIJSON::AIRLINE::Airline;
  using Profile = APIJSON::AIRLINE::Profile;
  using AircraftProfile = APIJSON::AIRLINE::AircraftProfile;

  const ReadOnlyProperty<Ptr<Airline>>& AirlineInfoProperty() const { return _airlineInfoProperty; }
  const Ptr<Airline>& GetAirlineResume() const { return _airlineResume; }  // none before the first reply

  // Before the first reply they have values that a new airline would have.
  int Id() const { return Known().id; }
  bool HasCargo() const { return Known().hasCargo; }
  int RegisterMailGift() const { return Known().registerMailGift; }
  std::int64_t StructuralProfit() const { return Known().structuralProfit; }
  const std::string& Username() const { return Known().pseudo; }
  const std::string& ProfilePicture() const { return Known().picture; }
  int Stars() const { return IsKnown() ? Known().stars : 1; }
  int MaxStars() const { return IsKnown() ? Known().maxStars : 1; }
  int HubCount() const { return IsKnown() ? Known().network.hub.count : 1; }
  const std::vector<APIJSON::AIRLINE::RankingsMagnate>& MagnateRankings() const { return Known().rankingsMagnate; }
  int RouteKm() const { return _routeKm; }

  // Of another airline: nothing happens.
  void RefreshAirlineInfo(const Airline& airline);
  void RefreshAirlineInfoFromLoading1(const APIJSON::LOADING::Loading1& reply) { RefreshAirlineInfo(Airline(reply)); }
  void RefreshAirlineStats(const APIJSON::EVENT::AirlineStats& stats);
  void SetHasCargo(bool hasCargo);
  void SetProfilePicture(int avatar);
  void UpdateAirlineKm(int total) { _routeKm = total; }
  void UpdateHubCount(int count);
  void AddHub(const APIJSON::DUV_HUBS::Hub& hub);
  void RemoveHub(const APIJSON::HUBS::HubSell& hubSold, int hubId);
  void AddRoute(const APIJSON::DUV_LINE::Route& route, const APIJSON::LINE::LineOpenResult& lineOpen);
  void RemoveRoute(const APIJSON::LINE::LineClose& lineClose, int id);
  void AddAircraftToFleet(const AircraftProfile& aircraft);
  void RemoveAircraftFromFleet(const std::string& model);

  // The stored login, and whether it is one that the game made by itself.
  static std::pair<std::string, bool> IsGuest();

  // At logout: the next reply may be about any airline. The property keeps the last one until then.
  void Clear() { _airlineResume = nullptr; }

 private:
  bool IsKnown() const { return _airlineResume && _airlineResume->profile; }
  const Profile& Known() const;
  void RemoveLines(const std::vector<int>& ids);
  void TellAircraftNumber() const;

  Property<Ptr<Airline>> _airlineInfoProperty;
  Ptr<Airline> _airlineResume;
  int _routeKm = 0;
};
