// One route of the player: its figures, the ways to its week, flights and prices, and its sale.
#include <algorithm>
#include <functional>

#include "game/api/ConsumeCalls.h"
#include "game/api/LineCalls.h"
#include "game/company/staff/Retirement.h"
#include "game/foundation/text/Dates.h"
#include "game/foundation/text/DomainFormatter.h"
#include "game/foundation/text/Texts.h"
#include "game/foundation/text/Wording.h"
#include "game/network/details/Sale.h"
#include "game/ui/footers/FooterDataLists.h"
#include "game/ui/micro/HomePopupManager.h"
#include "game/ui/network/AirportViews.h"
#include "game/ui/network/RouteViews.h"
#include "game/ui/network/SubsidiaryDisplay.h"
#include "game/ui/popups/CVPopupManager.h"
#include "game/ui/popups/CVPopupStandard.h"
#include "game/ui/popups/MainRouter.h"
#include "game/ui/popups/PopupOpener.h"
#include "game/world/AirlineInfo.h"
#include "game/world/DUVContainer.h"
#include "game/world/DataFlowManager.h"
#include "game/world/ResourcesContainer.h"

namespace {

using APIJSON::LINE::LineClose;
using APIJSON::LINE::LineProfileResult;

// The details are among what is closed, so this keeps its own of what it needs.
void OnRouteSold(const LineClose& reply, Ptr<DUVContainer::Route> route, Ptr<DUVContainer::Hub> hub) {
  // The route leaves the container before the resources are refreshed, so the refresh already
  // finds the world without it. The object itself lives on through the pointer held here, and the
  // steps below still read its id, its two ends and its distance.
  Single<DUVContainer>().RemoveRoute(route->id);
  Single<ResourcesContainer>().ActualizeResources();
  MainRouter::InGameNotifHandler().NotifySuccess(InGameNotifHandler::Type::SELLROUTE);
  CVPopupManager::CloseAllPopup();
  Single<AirlineInfo>().RemoveRoute(reply, route->id);
  Doors::RemoveRouteFromRadar(route->a1, route->a2);
  // The hub's distance loses the length of this route: 12,000 less a route of 3,000 leaves 9,000.
  // This is a plain subtraction, so it must run once per sale.
  hub->SetDistance(hub->Distance() - route->Distance());
  // Comes after CloseAllPopup, which would otherwise close this popup along with the rest. With no
  // idle workers in the reply, nothing opens.
  if (reply.iata.idleWorkers > 0) AutomaticRetirementPopupManager::IdleEmployees()->Open(reply.iata);
}

// Of "route" and its "hub".
class LineDetails : public CVPopupStandard {
  static constexpr const char* SellRouteTitleTranslationKey = "Popup/LineDetailsPopup/SellRoute/Title";

  Ref<HubBannerView> _departureBanner;
  Ref<HubBannerView> _destinationBanner;
  Ref<Engine::Label> _category;
  Ref<Engine::Label> _distance;
  Ref<Engine::Label> _incidents;
  Ref<RoutePerformancesView> _performances;
  Ref<RouteDemandView> _demand;
  std::vector<Ref<SubsidiaryDisplay>> _subsidiaryDisplays;
  FIELDS(LineDetails, CVPopupStandard, _departureBanner, _destinationBanner, _category, _distance, _incidents,
         _performances, _demand, _subsidiaryDisplays)
  OPERATIONS(LineDetails, OpenLineTypicalWeek, OpenScheduleFlight, OpenPricesManagement, OpenIncidents,
             OpenRouteFlightPopup, OnSellRouteButtonClicked)

  bool IsFrozen() const { return _hub->IsFrozen({.beingUnfrozenIncluded = true}); }

  // Fills the popup from what is known locally, then asks for the profile, which brings fresher
  // figures. Both "route" and "hub" must be in the hash, as they are dereferenced at once.
  void InitWithParams(const Parameters& hash) override {
    CVPopupStandard::InitWithParams(hash);
    _route = hash.Get<Ptr<DUVContainer::Route>>("route");
    _hub = hash.Get<Ptr<DUVContainer::Hub>>("hub");
    // Drops the profile of a route shown earlier. WithProfile would otherwise take it as already
    // fetched and, for instance, ask the player to sell this route at the price of the other one.
    _lineProfileResult = nullptr;
    Single<DataFlowManager>().SelectedHubId = _hub->id;
    Single<DataFlowManager>().SelectedRouteId = _route->id;

    const auto departure = OrUnknown(_route->Departure());
    const auto destination = OrUnknown(_route->Destination());
    _departureBanner->Init(*departure);
    _destinationBanner->Init(*destination);
    // The smaller airport sets the category of the route: ends of category 7 and 4 give 4.
    _category->SetText(WriteNumber(std::min(departure->Category(), destination->Category())));
    _distance->SetText(DomainFormatter::WithUnit(WriteNumber(_route->Distance()), "BaseTranslation/Distance/Short"));
    _performances->Init(*_route);
    // A hub that is being unfrozen still counts as frozen here, so its incidents and its locally
    // known demand are left unwritten.
    if (!IsFrozen()) {
      _incidents->SetText(Translation("Popup/LineDetailsPopup/Incidents") +
                          WriteNumber(_route->Incidents().IncidentNb()));
      _demand->Init(_route->RemainingDemand());
    }
    // A failure stays silent here because the popup is usable without the reply:
    // _lineProfileResult remains null, and WithProfile asks again once an action needs it.
    FetchProfile() | SubscribeSilently(Lifetime());
    SubsidiaryDisplay::InitAll(_subsidiaryDisplays, _hub->Status());
  }

  void StartAfterReset() override {
    CVPopupStandard::StartAfterReset();
    // The profile already held is not dropped first, so the actions go on using it until the new
    // reply replaces it.
    if (!IsFrozen()) FetchProfile() | SubscribeSilently(Lifetime());
  }

  Observable<LineProfileResult> FetchProfile() {
    // The route is captured when the question is asked. If InitWithParams has switched to another
    // route by the time the reply comes, the reply is dropped before it can be stored or shown.
    return Api::LineCalls::Line(_route->id) | Where([this, route = _route] { return route.Get() == _route.Get(); }) |
           Do([this](const LineProfileResult& reply) {
             // Stored as a side effect of the stream, so whoever subscribes fills it, and it is
             // set before the subscriber's own action runs.
             _lineProfileResult = Make<LineProfileResult>(reply);
             _demand->Init(APIJSON::DUV_LINE::Demand(reply.line.remainingDemand));
           });
  }

  // Now that the player waits for it, he is told when it can't be had.
  void WithProfile(const std::function<void(const LineProfileResult&)>& action) {
    // With a profile at hand the action runs at once, within this call; otherwise it runs later,
    // from the reply.
    if (_lineProfileResult) return action(*_lineProfileResult);
    FetchProfile() | SubscribeWithDefaultErrorAndRetryPopup(Lifetime(), action);
  }

  // ---------------------------------------------------------------- The ways on

  Parameters HubAndRoute() const { return {{"hub", _hub}, {"route", _route}}; }

  Parameters HubAirportAndRouteId() const {
    const auto airport = OrUnknown(_hub->Airport());
    return {{"hubFlagPath", FlagPathOf(*airport)}, {"hubIata", airport->IATA()}, {"lineId", _route->id}};
  }

  void OpenLineTypicalWeek() { PopupOpener::HashOpenLineTypicalWeek(HubAndRoute()); }
  void OpenIncidents() { PopupOpener::HashOpenIncidentsHistoryMyLine({{"lineId", _route->id}}); }

  void OpenScheduleFlight() {
    FooterSelectLineButton::SetReferenceHubID(_hub->id);
    PopupOpener::HashOpenPlanningAircraftSelection(HubAndRoute());
  }

  void OpenPricesManagement() {
    Parameters hash = HubAirportAndRouteId();
    hash.Set("isFrozen", IsFrozen());
    // Null if the profile has not come yet. Unlike the flights and the sale, this way on does not
    // wait for it.
    hash.Set("lineResult", _lineProfileResult);
    PopupOpener::HashOpenPricesManagement(hash);
  }

  void OpenRouteFlightPopup() {
    WithProfile([this](const LineProfileResult& profile) {
      Parameters hash = HubAirportAndRouteId();
      hash.Set("line", profile.line);
      hash.Set("timestamp", CVTools::TimeStamp(profile.GetInGameDateTime()));
      hash.Set("hubStatus", _hub->s);
      PopupOpener::HashOpenLineFlights(hash);
    });
  }

  // ---------------------------------------------------------------- Its sale

  void OnSellRouteButtonClicked() {
    // The price comes from the profile, so the question is put only once that is known.
    WithProfile([this](const LineProfileResult& profile) { AskToSellFor(profile.line.sellingPrice); });
  }

  // Only asks: the sale starts in InitSellLineRequest, handed over as the action. The route reads
  // like "CDG - Paris / JFK - New York".
  void AskToSellFor(int price) {
    const auto from = OrUnknown(_route->Departure());
    const auto to = OrUnknown(_route->Destination());
    HomePopupManager::AskGravely(
        SellRouteTitleTranslationKey,
        Wording::Sentence(
            "Popup/LineDetailsPopup/SellRoute/Description",
            {{"#ROUTE", Format("{0} - {1} / {2} - {3}", from->IATA(), from->City(), to->IATA(), to->City())},
             {"#AMOUNT", Wording::Dollars(price)}}),
        Action(this, &LineDetails::InitSellLineRequest));
  }

  // The back key goes off when the request is subscribed to, not when this chain is built, and
  // comes on again when the lifetime of that subscription ends.
  void InitSellLineRequest() {
    Api::LineCalls::CloseLine(WriteNumber(_route->id)) | WithoutBackKey() |
        SubscribeWithDefaultErrorAndRetryPopup(
            Lifetime(), [route = _route, hub = _hub](const LineClose& reply) { OnRouteSold(reply, route, hub); });
  }

  Ptr<DUVContainer::Route> _route;
  Ptr<DUVContainer::Hub> _hub;
  Ptr<LineProfileResult> _lineProfileResult;  // none until it has come
};
COMPONENT(LineDetails)

}  // namespace
