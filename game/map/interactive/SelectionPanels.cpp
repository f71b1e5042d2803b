/*
 * Shows what is known of the airports the player has locked: a panel for a single hub, one for an
 * own route, and one that tells why a pick is refused. The first two share a base that waits for
 * the lock to settle, asks ShouldBeDisplayed and then fills or hides the panel; the route panel
 * gets its figures from the server. The refusal panel follows the lock directly, and its
 * redirection buttons change the lock, which sets the panels going again.
 */
#include "game/map/interactive/SelectionPanels.h"

#include <unordered_map>
#include <vector>

#include "game/api/ConsumeCalls.h"
#include "game/api/DuvCalls.h"
#include "game/api/LineCalls.h"
#include "game/foundation/text/Texts.h"
#include "game/foundation/text/Wording.h"
#include "game/map/interactive/SelectionRules.h"
#include "game/map/routes/OwnRoutes.h"
#include "game/map/routes/RouteHeaders.h"
#include "game/services/CrashlyticsCustomKeys.h"
#include "game/ui/Doors.h"
#include "game/ui/network/AirportViews.h"
#include "game/ui/network/RouteViews.h"
#include "game/ui/network/SubsidiaryDisplay.h"
#include "game/world/ApiExtensions.h"

void InteractiveMapSelectionPanelView::OnCreated() {
  using MapStateExtensions::Filter;
  const auto happened = Map([] { return Unit(); });
  closeButton->Clicked().Add(Lifetime(), [this] { Hide(); });
  // Hide comes before ClearCache, so that Clean has dropped a running request and no late reply
  // can fill the cache again. A pause keeps the cache.
  mapEvents->State() | Filter({MapState::Stopping, MapState::Paused}) | Subscribe(Lifetime(), [this](MapState state) {
    Hide();
    if (state == MapState::Stopping) ClearCache();
  });
  // Picking both airports in quick succession gives one refresh: changes at 0 and 0.05 seconds
  // lead to a single call at about 0.15.
  Merge(AirportLock->Changes() | happened, mapEvents->State() | Filter({MapState::Resumed}) | happened) |
      Debounce(Seconds(0.1)) | Subscribe(Lifetime(), [this] { RefreshViewStatus(); });
}

void InteractiveMapSelectionPanelView::ShowIfNeeded() {
  if (ShouldBeDisplayed()) Show(false);
}

void InteractiveMapSelectionPanelView::Show(bool refresh) {
  // Active before the refresh, because RefreshContent may end in Hide when its request fails, and
  // that must have the last word.
  content->SetActive(true);
  CrashlyticsCustomKeys::SetScreenKey("InteractiveMap_Panel_" + Object()->Name());
  if (refresh) RefreshContent();
}

void InteractiveMapSelectionPanelView::Hide() {
  // What covers the map, or comes after it, has told the crash reporter its own name.
  if (content->Active() && mapEvents->IsMapRunning()) Doors::LogCurrentMapScreen();
  content->SetActive(false);
  // Runs even when the panel was hidden already, so a request under way is dropped in any case.
  Clean();
}

namespace {

// ---------------------------------------------------------------- A hub

class GoToRouteListMenuFromHubButtonView : public RazezurudButton {
 public:
  void SetHub(Ptr<DUVContainer::Hub> hub) { _hub = std::move(hub); }

 private:
  void ClickAction() override { OwnRoutes::OpenListOf(*_hub); }
  Ptr<DUVContainer::Hub> _hub;
};
COMPONENT(GoToRouteListMenuFromHubButtonView)

class InteractiveMapHubSelectionPanelView : public InteractiveMapSelectionPanelView {
  Ref<GoToRouteListMenuFromHubButtonView> _routeListButton;
  Ref<HubAirportInfoView> _airportInfo;
  Ref<HubDemandView> _demand;
  Ref<RoutePerformancesView> _performances;
  Ref<Engine::Label> _kilometres;
  std::vector<Ref<SubsidiaryDisplay>> _subsidiaryDisplays;
  FIELDS(InteractiveMapHubSelectionPanelView, InteractiveMapSelectionPanelView, _routeListButton, _airportInfo, _demand,
         _performances, _kilometres, _subsidiaryDisplays)

  const Ptr<Airport>& Locked() const { return Origin() ? Origin() : Destination(); }
  // Holds for one locked end only, so this panel and the route panel, which needs both, never fit
  // the same lock. Locked() is tested before it is dereferenced.
  bool ShouldBeDisplayed() const override {
    return !AirportLock->HasBoth() && Locked() && ApiExtensions::IsHub(*Locked());
  }
  void RefreshContent() override {
    const auto hub = ApiExtensions::GetHub(*Locked());
    _routeListButton->SetHub(hub);
    _airportInfo->Init(*Locked());
    _demand->Init(hub->Demand());
    _performances->Init(*hub);
    _kilometres->SetText(Wording::Count(hub->Distance()));
    SubsidiaryDisplay::InitAll(_subsidiaryDisplays, hub->Status());
  }
};
COMPONENT(InteractiveMapHubSelectionPanelView)

// ---------------------------------------------------------------- A route

// A hub's routes are fetched once while the mode runs; after that only the demand is asked for again.
class InteractiveMapLineSelectionPanelView : public InteractiveMapSelectionPanelView {
  using Route = DUVContainer::Route;

  Ref<RouteHeaderWithFlagsView> _header;
  Ref<Engine::Object> _figures;
  Ref<Engine::Object> _noFigures;
  Ref<RoutePerformancesView> _performances;
  Ref<RouteDemandView> _demand;
  Ref<RouteDetailsButtonView> _detailsButton;
  std::vector<Ref<SubsidiaryDisplay>> _subsidiaryDisplays;
  FIELDS(InteractiveMapLineSelectionPanelView, InteractiveMapSelectionPanelView, _header, _figures, _noFigures,
         _performances, _demand, _detailsButton, _subsidiaryDisplays)

  void OnCreated() override {
    // The base wires the close button, the map states and the delayed refresh, so it must run as
    // well.
    InteractiveMapSelectionPanelView::OnCreated();
    // Doesn't wait for the delayed refresh: a reply for the old pair within that 0.1 second would
    // fill the panel with the wrong route.
    AirportLock->Changes() | Subscribe(Lifetime(), [this] { Clean(); });
  }
  void Clean() override { _request.Clear(); }
  void ClearCache() override { _cache.clear(); }

  // A refused pair is left to the error panel even if it is an own route, as when the reverse is
  // flown too.
  bool ShouldBeDisplayed() const override {
    return AirportLock->HasBoth() && !InteractiveMapSelectionErrorHandler::GetErrorIfExists(Origin(), Destination()) &&
           OwnRoutes::Find(*Origin(), *Destination());
  }

  void RefreshContent() override {
    // A refresh can come for an unchanged pair, as after Resumed; the earlier request must not
    // answer beside the new one.
    Clean();
    _header->Init(*Origin(), *Destination());
    _figures->SetActive(false);  // those of the route before
    _noFigures->SetActive(false);
    // Not none here, as ShouldBeDisplayed looked for the same route just before. The first route
    // of a hub costs one call that caches what the reply holds: with 40 routes in it, the 39
    // others need just the demand call from then on.
    const auto own = OwnRoutes::Find(*Origin(), *Destination());
    (_cache.contains(own->id) ? RefreshDemand(own->id) : FetchRoutesOfHub()) |
        SubscribeWithDefaultErrorAndRetryPopup(
            _request, [this, own] { Fill(*own); }, [this](const std::exception_ptr&) { Hide(); });
  }

  Observable<Unit> RefreshDemand(int routeId) {
    return Api::LineCalls::UpdateProfile(routeId) |
           Map([route = _cache.at(routeId)](const APIJSON::LINE::UpdateProfileResult& reply) {
             route->UpdateDemand(reply.line.rd);
             return Unit();
           });
  }
  Observable<Unit> FetchRoutesOfHub() {
    // The origin is a hub here, since the selection rules refuse a pair with any other origin.
    return Api::DuvCalls::AllRoutesForHub(ApiExtensions::GetHub(*Origin())->id) |
           Map([this](const APIJSON::DUV_LINE::RouteListResult& reply) {
             for (const Ptr<Route>& route : reply.routeList) _cache[route->id] = route;
             return Unit();
           });
  }

  void Fill(const DUVContainer::MinimalRoute& own) {
    const auto cached = _cache.find(own.id);
    (cached == _cache.end() ? _noFigures : _figures)->SetActive(true);
    // The reply for the hub need not hold this route; then _noFigures stands alone and nothing is
    // filled.
    if (cached == _cache.end()) return;
    const Ptr<Route>& route = cached->second;
    _performances->Init(*route);
    _demand->Init(route->RemainingDemand());
    if (const auto hub = Single<DUVContainer>().GetHubWithId(own.HubId())) {
      _detailsButton->Init(route, hub);
      SubsidiaryDisplay::InitAll(_subsidiaryDisplays, hub->Status());
    }
  }

  std::unordered_map<int, Ptr<Route>> _cache;
  Engine::Lifetime _request;  // for the pair that is locked now
};
COMPONENT(InteractiveMapLineSelectionPanelView)

// ---------------------------------------------------------------- A refusal

class InteractiveMapSelectionErrorPanelView : public Component {
  Ref<AirportSelectionHolder> _airportLock;
  Ref<Engine::Object> _content;
  Ref<Engine::Button> _closeButton;
  Ref<Engine::Label> _title;
  Ref<Engine::Label> _message;
  Ref<Engine::Object> _redirectionButtons;
  FIELDS(InteractiveMapSelectionErrorPanelView, Component, _airportLock, _content, _closeButton, _title, _message,
         _redirectionButtons)

  void OnCreated() override {
    _closeButton->Clicked().Add(Lifetime(), [this] { _content->SetActive(false); });
    _airportLock->Changes() | Subscribe(Lifetime(), [this] { Refresh(); });
  }
  void Refresh() {
    const auto error =
        InteractiveMapSelectionErrorHandler::GetErrorIfExists(_airportLock->Origin(), _airportLock->Destination());
    _content->SetActive(error.has_value());
    if (!error) return;
    _title->SetText(error->GetTitle());
    _message->SetText(error->GetErrorMessage());
    _redirectionButtons->SetActive(error->AllowLockRedirection());
  }
};
COMPONENT(InteractiveMapSelectionErrorPanelView)

// Goes on with one of the two airports alone.
class InteractiveMapLockRedirectionButtonView : public RazezurudButton {
  Ref<AirportSelectionHolder> _airportLock;
  bool _isOrigin = false;
  Ref<Engine::Label> _label;
  FIELDS(InteractiveMapLockRedirectionButtonView, RazezurudButton, _airportLock, _isOrigin, _label)

  void OnCreated() override {
    RazezurudButton::OnCreated();
    // NotNull keeps the last code on the label when this end of the lock is cleared.
    _airportLock->End(_isOrigin) | NotNull() |
        Subscribe(Lifetime(), [this](const Ptr<AirportSelectionHolder::Airport>& airport) {
          _label->SetText(ReplaceAll(Translation("InteractiveMap/Error/HubButton"), "#HUB", airport->IATA()));
        });
  }
  void ClickAction() override {
    const auto airport = _airportLock->End(_isOrigin).Value();
    _isOrigin ? _airportLock->SetOriginWithForceUpdate(airport) : _airportLock->SetDestinationWithForceUpdate(airport);
    // With CDG and ORY locked, the origin's button keeps CDG as origin and empties the
    // destination, so the rules for a lone airport apply from then on.
    _airportLock->SetEnd(!_isOrigin, nullptr);
  }
};
COMPONENT(InteractiveMapLockRedirectionButtonView)

}  // namespace
