#pragma once

#include <optional>
#include <vector>

#include "game/planning/pricing/PricingStores.h"

class MassPricingRoutesAdapter;

// On the root of the screen that prices all routes of the selected hub: its page of routes, the pending prices, and
// what is known of the demand. Prices belong to a route; the day only chooses which passengers are counted.
class MassPricingData : public Component {
 public:
  using Route = MassPricingRoutes::Route;
  using Seats = Models::Seats;
  using Ids = std::vector<int>;

  Property<int> DayOfWeekID;  // Monday is 0

  const ReadOnlyProperty<std::optional<MassPricingGeneral>>& MassPricingGeneralProperty() const { return _general; }
  const MassPricingRoutes& DataRoutes() const { return _dataRoutes; }
  MassPricingRoutesAdapter& Adapter() const;
  MassPricingPayload& Payload() const { return *_payload; }
  const MassPricingSimulationsStorage& StoredSimulations() const { return _storedSimulations; }
  const MassPricingAuditEqualBaseRouteStorage& EqualAudits() const { return _equalAudits; }
  const MassPricingSuperSimulationEqualBaseRouteStorage& EqualSuperSimulations() const {
    return _equalSuperSimulations;
  }

  // ---------------------------------------------------------------- Pages and days (MassPricingData.cpp)

  void AskNewPage(int page, int dayOfWeekID);  // the first is 1; the one that is loaded isn't asked for again
  void AskCarriedPaxForCurrentPageAndDay(int dayOfWeekID);
  // When one of the two has failed, the rows stay those of this page and day.
  struct Shown {
    int page = 0;
    int dayOfWeekID = 0;
  };
  const Observable<Shown>& Setbacks() const { return _setbacks; }

  Ids GetArrayOfAllRoutesID() const;
  Ptr<Route> GetRouteById(int routeID) const;  // of the page
  int GetPriceForRouteAndSeat(int routeID, Seats seat) const;
  void StorePayloadsForAllSeatsFor(int routeID, const SeatsModel& newPrice, const SeatsModel& oldPrice,
                                   bool forceUpdate);

  // ---------------------------------------------------------------- Analyses (the same)

  void AskAuditsForAllRoutes(const Ids& routeIDs);
  void AskSimulationForAllRoutes(const Ids& routeIDs);
  void AskSuperSimulationForAllRoutes(const Ids& routeIDs);
  void AskAuditForRoute(int routeID) { AskAuditsForAllRoutes({routeID}); }
  void AskSimulationForRoute(int routeID) { AskSimulationForAllRoutes({routeID}); }
  void AskSuperSimulationForRoute(int routeID) { AskSuperSimulationForAllRoutes({routeID}); }

  // ---------------------------------------------------------------- Questions (PricingQuestions.cpp)

  // Each begins with the present answer. Those about a whole route by its id tell at the end of a frame.
  Observable<std::optional<int>> ThereIsAPayloadFor(int routeID, Seats seat) const;
  Observable<bool> ThereIsAPayloadFor(int routeID) const;
  Observable<std::optional<int>> ThereIsADemandFor(int routeID, Seats seat, int price) const;  // on the day of now
  Observable<bool> ThereIsAnUnknownDemandFor(int routeID, Seats seat) const;
  Observable<bool> ThereIsAnUnknownDemandFor(int routeID) const;
  Observable<bool> IsPending(int routeID, Seats seat, int price) const;
  Observable<bool> ArePending(int routeID, const SeatsModel& prices) const;
  Observable<bool> ThereIsAnAuditAppliedFor(const Route& route, Seats seat) const {
    return IsPending(route.ID, seat, route.Audit.Price.GetValue(seat));
  }
  Observable<bool> ThereIsASuperSimulationAppliedFor(const Route& route, Seats seat) const {
    return IsPending(route.ID, seat, route.SuperSimulation.Price.GetValue(seat));
  }
  Observable<bool> ThereIsAnAuditAppliedFor(const Route& route) const {
    return ArePending(route.ID, route.Audit.Price);
  }
  Observable<bool> ThereIsASuperSimulationAppliedFor(const Route& route) const {
    return ArePending(route.ID, route.SuperSimulation.Price);
  }

  bool SequentialThereIsAnUnknownDemandFor(int routeID, Seats seat) const;
  bool SequentialThereIsAnUnknownDemandFor(int routeID) const;
  bool SequentialThereIsAnAuditAppliedFor(const Route& route, Seats seat) const;
  bool SequentialThereIsAnAuditAppliedFor(const Route& route) const;
  bool SequentialThereIsASuperSimulationAppliedFor(const Route& route, Seats seat) const;
  bool SequentialThereIsASuperSimulationAppliedFor(const Route& route) const;

  // ---------------------------------------------------------------- Flags (the same)

  const ReadOnlyProperty<bool>& AllAuditedProperty() const { return _allAudited; }
  const ReadOnlyProperty<bool>& AllSuperSimulatedProperty() const { return _allSuperSimulated; }
  const ReadOnlyProperty<bool>& AtLeastOneUnknownDemandProperty() const { return _atLeastOneUnknownDemand; }
  // Against their names, these two are true when every route has those prices pending.
  const ReadOnlyProperty<bool>& AtLeastOneAuditUnappliedProperty() const { return _atLeastOneAuditUnapplied; }
  const ReadOnlyProperty<bool>& AtLeastOneSuperSimulationUnappliedProperty() const {
    return _atLeastOneSuperSimulationUnapplied;
  }
  // From the whole page. A change of the list sets them from the routes that it shows.
  void UpdateAtLeastOneAuditUnapplied() { JudgeAudits(_dataRoutes.RoutesCollection()); }
  void UpdateAtLeastOneSuperSimulationUnapplied() { JudgeSuperSimulations(_dataRoutes.RoutesCollection()); }
  void UpdateAtLeastOneUnknownDemand() { JudgeDemand(_dataRoutes.RoutesCollection()); }

  FIELDS_DECLARED(MassPricingData)

 private:
  using Routes = ReadOnlyCollection<Ptr<Route>>;
  using Tickets = OrderedMap<int, SeatsModel>;

  void OnCreated() override;

  void OnPageReceived(const MassPricingGeneral& general, const std::vector<APIJSON::MASSPRICING::Route>& routes);
  void OnLoadingFailed();
  void RequestFreeAnalyses();
  Ptr<Route> GetCopyAndSaveInfo(const Route& route);
  void StoreSimulationsForAllSeatsFor(int routeID, const SeatsModel& price, const SeatsModel& demand);
  void StoreKnownDemand(const Route& route);

  void OnAuditsReceived(const MassPricingAudit& reply);
  void OnSimulationsReceived(const MassPricingSimulation& reply, const Tickets& tickets);
  void OnSuperSimulationsReceived(const MassPricingSuperSimulation& reply);
  void Propose(const Route& route, const SeatsModel& prices);
  void OnPaid(int MassPricingGeneral::*freeCount, int analyses);

  void FollowShownRoutes();
  void JudgeShownRoutes(const Routes& shown);
  void JudgeAudits(const Routes& routes);
  void JudgeSuperSimulations(const Routes& routes);
  void JudgeDemand(const Routes& routes);

  Ref<MassPricingPayloadVariable> _payloadRef;
  Ref<MassPricingRoutesInfoVariable> _routesInfoRef;
  Ref<MassPricingRoutesAdapter> _adapter;

  Property<std::optional<MassPricingGeneral>> _general;  // none before the first page
  MassPricingRoutes _dataRoutes;
  int _dayOfRoutes = 0;  // whose passengers they carry
  Subject<Shown> _setbacks;
  Ptr<MassPricingPayload> _payload = Make<MassPricingPayload>();
  Ptr<MassPricingRoutesInfo> _allRouteInfoDict = Make<MassPricingRoutesInfo>();  // of every page that was seen
  MassPricingAuditEqualBaseRouteStorage _equalAudits;
  MassPricingSuperSimulationEqualBaseRouteStorage _equalSuperSimulations;
  MassPricingSimulationsStorage _storedSimulations;
  Property<bool> _allAudited;
  Property<bool> _allSuperSimulated;
  Property<bool> _atLeastOneUnknownDemand;
  Property<bool> _atLeastOneAuditUnapplied;
  Property<bool> _atLeastOneSuperSimulationUnapplied;
};

// What a view of the screen reads.
inline MassPricingData& PricingDataOf(const Component& view) { return view.Object()->RequireUpward<MassPricingData>(); }
