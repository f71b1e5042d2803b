#pragma once

#include <string>
#include <utility>

#include "game/foundation/text/CountdownUtils.h"
#include "game/world/models/MassPricing.h"
#include "game/world/records/Airports.h"

// The routes of one page of the mass pricing screen. None is changed where it stands: a changed copy takes its place.
class MassPricingRoutes {
 public:
  using Airport = APIJSON::DUV_WORLD::Airport;

  struct Audit {
    int Cost = 0;
    int Reliability = 0;
    SeatsModel Price;

    bool IsThereAnAudit() const { return Reliability == 0; }
  };

  struct SuperSimulation {
    int Cost = 0;
    bool IsReliable = false;  // it was made for the passengers that the route carries
    SeatsModel Price;
    SeatsModel Demand;
    SeatsModel CarriedPax;

    SeatsModel RemainingDemand() const { return Demand - CarriedPax; }
    bool IsThereASuperSimulation() const { return Price.Economic != 0 && IsReliable; }
  };

  // All of a route but its countdown.
  struct RouteFigures {
    int ID = 0;
    int SimulationCost = 0;
    DateTime PurchaseDate;
    DateTime LockedUntilDate;
    Ptr<Airport> StartAirport;  // one that the world doesn't have has only its code
    Ptr<Airport> EndAirport;
    FlagPath DepartureFlagPath;
    FlagPath ArrivalFlagPath;
    SeatsModel Price;
    SeatsModel Demand;
    SeatsModel CarriedPax;
    MassPricingRoutes::Audit Audit;
    MassPricingRoutes::SuperSimulation SuperSimulation;
  };

  class Route final : public RouteFigures, public ICountdownDisplayer {
   public:
    explicit Route(const APIJSON::MASSPRICING::Route& route);
    Route(const Route& other);  // with a countdown of its own

    int StableId() const { return ID; }
    std::pair<std::string, std::string> IATAs() const { return {StartAirport->i, EndAirport->i}; }
    SeatsModel RemainingDemand() const { return GetRemainingDemandFromDemand(Demand); }
    SeatsModel GetRemainingDemandFromDemand(const SeatsModel& demand) const { return demand - CarriedPax; }
    const ReadOnlyProperty<bool>& IsTimeLockedProperty() const { return _isTimeLocked; }
    const ReadOnlyProperty<TimeSpan>& CountdownTickProperty() const { return _countdownTick; }

    void ApplyNewCarriedPAX(const SeatsModel& carried);
    void ApplyAudit(const MassPricingAudit::Audit& audit);
    void ApplySuperSimulation(const MassPricingSuperSimulation::SuperSimulation& simulation);

    ENTRIES(Route, void, StableId, IATAs)

   private:
    void OnCountdownTick(TimeSpan timeLeft) override { _countdownTick.SetValue(timeLeft); }
    void OnCountdownExpires() override { _isTimeLocked.SetValue(false); }
    void LaunchCountdown();
    void JudgeSuperSimulation() { SuperSimulation.IsReliable = CarriedPax == SuperSimulation.CarriedPax; }

    Property<bool> _isTimeLocked;
    Property<TimeSpan> _countdownTick;
  };

  MassPricingRoutes();
  ~MassPricingRoutes() { StopCountdowns(); }

  const ReadOnlyCollection<Ptr<Route>>& RoutesCollection() const { return _routes; }
  const Observable<ReadOnlyCollection<Ptr<Route>>>& RouteList() const { return _routeList; }  // after each change

  // A route that leaves the list stops its countdown.
  void Clear();
  void Add(Ptr<Route> route) { _routes.Add(std::move(route)); }
  void ReplaceRoute(Ptr<Route> route);  // one with a new id goes to the end

 private:
  void StopCountdowns();

  Collection<Ptr<Route>> _routes;
  Observable<ReadOnlyCollection<Ptr<Route>>> _routeList;
};

// A line of the summary before the prices are applied.
struct MassPricingRoutePrices {
  int ID = 0;
  Ptr<APIJSON::DUV_WORLD::Airport> StartAirport;
  Ptr<APIJSON::DUV_WORLD::Airport> EndAirport;
  SeatsModel NewPrices;
  SeatsModel OldPrices;

  int StableId() const { return ID; }
  ENTRIES(MassPricingRoutePrices, void, StableId)
};
