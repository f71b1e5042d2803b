#pragma once

#include <array>
#include <optional>
#include <vector>

#include "game/foundation/reactive/ReactiveVariables.h"
#include "game/world/models/MassPricingRoutes.h"

// What the mass pricing screen remembers from page to page and from day to day. Nothing is ever taken out.

inline constexpr std::array PricedSeats{Models::Seats::Economic, Models::Seats::Business, Models::Seats::First,
                                        Models::Seats::Cargo};

struct RouteSeat {
  int routeID = 0;
  Models::Seats seat = Models::Seats::Economic;

  bool operator==(const RouteSeat&) const = default;
};
template <>
struct std::hash<RouteSeat> {
  std::size_t operator()(const RouteSeat& key) const {
    return static_cast<std::size_t>(key.routeID) * PricedSeats.size() + static_cast<std::size_t>(key.seat);
  }
};

struct SimulatedTicket {
  RouteSeat of;
  int ticketPrice = 0;
  int dayOfWeek = 0;

  bool operator==(const SimulatedTicket&) const = default;
};
template <>
struct std::hash<SimulatedTicket> {
  std::size_t operator()(const SimulatedTicket& key) const {
    constexpr std::size_t prime = 1'000'003;
    return (std::hash<RouteSeat>()(key.of) * prime + static_cast<std::size_t>(key.ticketPrice)) * 7 +
           static_cast<std::size_t>(key.dayOfWeek);
  }
};

// The prices that the player or a tool has proposed.
class MassPricingPayload {
 public:
  struct SeatRoutePayload {
    int NewPrice = 0;
    int OldPrice = 0;

    bool IsChanged() const { return NewPrice != OldPrice; }
    bool operator==(const SeatRoutePayload&) const = default;
  };
  // The new prices of one route, by seat; none for a class that stays as it is.
  struct ChangedRoute {
    int routeID = 0;
    std::array<std::optional<int>, PricedSeats.size()> newPrices;

    int PriceOr(Models::Seats seat, int unchanged) const {
      return newPrices[static_cast<int>(seat)].value_or(unchanged);
    }
  };

  const ReadOnlyDictionary<RouteSeat, SeatRoutePayload>& RoutesPayload() const { return _routesPayload; }
  std::optional<int> PendingPrice(int routeID, Models::Seats seat) const;
  bool HasChanges() const;
  std::vector<ChangedRoute> ChangedRoutes() const;  // in the order of their first changed entries

  // An entry that is there already is told again only with `forceUpdate`.
  void Process(int routeID, Models::Seats seat, int newPrice, int oldPrice, bool forceUpdate);

 private:
  Dictionary<RouteSeat, SeatRoutePayload> _routesPayload;
};

// The demand that is known to remain at a price on a day.
class MassPricingSimulationsStorage {
 public:
  const ReadOnlyDictionary<SimulatedTicket, int>& Simulations() const { return _simulations; }
  void Process(int routeID, Models::Seats seat, int ticketPrice, int simulatedDemand, int dayOfWeek) {
    _simulations.Set({{routeID, seat}, ticketPrice, dayOfWeek}, simulatedDemand);
  }

 private:
  Dictionary<SimulatedTicket, int> _simulations;
};

// The listed routes to which an analysis recommends the prices that they have, with those prices.
class MassPricingEqualBaseRouteStorage {
 public:
  const ReadOnlyDictionary<int, SeatsModel>& RoutesEqual() const { return _routesEqual; }
  void Replace(const OrderedMap<int, SeatsModel>& routes);

 private:
  Dictionary<int, SeatsModel> _routesEqual;
};
using MassPricingAuditEqualBaseRouteStorage = MassPricingEqualBaseRouteStorage;
using MassPricingSuperSimulationEqualBaseRouteStorage = MassPricingEqualBaseRouteStorage;

// For the summary, which is a screen of its own.
using MassPricingRoutesInfo = OrderedMap<int, Ptr<MassPricingRoutes::Route>>;
class MassPricingPayloadVariable : public ShareableVariable<Ptr<MassPricingPayload>> {};
class MassPricingRoutesInfoVariable : public ShareableVariable<Ptr<MassPricingRoutesInfo>> {};
