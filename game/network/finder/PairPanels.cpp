// What the finder says about two airports between which nothing is for sale: why not, or how the player's route does.
#include <algorithm>
#include <string>
#include <vector>

#include "game/api/ConsumeCalls.h"
#include "game/api/DuvCalls.h"
#include "game/foundation/logging/Logs.h"
#include "game/foundation/text/DomainFormatter.h"
#include "game/foundation/text/Texts.h"
#include "game/map/finder/AircraftSelectionState.h"
#include "game/map/finder/FinderParameters.h"
#include "game/map/routes/OwnRoutes.h"
#include "game/map/routes/RouteHeaders.h"
#include "game/network/finder/FinderOffers.h"
#include "game/services/Records.h"
#include "game/ui/controls/ButtonLooks.h"
#include "game/ui/network/RouteViews.h"
#include "game/world/ApiExtensions.h"

namespace {

// Shows, hides and refreshes a panel about the two airports that are selected; derived panels say
// when they apply and what they add. Changes of airport, of aircraft model and the map's return
// are gathered for 0.1 seconds, then CanBeShown decides, and RefreshContent runs only if the panel
// is shown. The refusal panel explains why the pair can't be bought and leads to a hub, or to the
// offer of one through the shared trigger. The details panel fetches the hub's routes and keeps
// them until the map stops.
class RoutesFinderRouteSelectionPanelView : public Component {
 public:
  using Airport = AirportSelectionHolder::Airport;

  // The content is activated before it is refreshed. Hiding never refreshes, so RefreshContent may
  // count on both airports being there.
  void Show(bool show, bool refreshContent) {
    _content->SetActive(show);
    if (show && refreshContent) RefreshContent();
  }
  void RefreshViewStatus() { Show(CanBeShown(), true); }
  // Only ever shows: a panel that no longer applies is left to RefreshViewStatus. The content
  // isn't refreshed either, so it must still be right for the pair.
  void ShowIfNeeded() {
    if (CanBeShown()) Show(true, false);
  }

  FIELDS(RoutesFinderRouteSelectionPanelView, Component, _closeButton, _content, (AirportSelection, "airportSelection"),
         _parameters, _routesFinderMapEvents, _aircraftSelectionEvents, _routeHeader, _routeRoundTripInfo)

 protected:
  virtual bool ShouldBeDisplayed() const = 0;  // asked while both ends are there
  // Overrides call this first, for the header and the round trip that the panels share. The model
  // is passed on as it is, even when none is chosen.
  virtual void RefreshContent() {
    _routeHeader->Init(Origin(), Destination());
    _routeRoundTripInfo->Init(Origin(), Destination(), _parameters->Value().AircraftModel);
  }

  void OnCreated() override {
    using MapStateExtensions::Filter;
    const auto happened = Map([] { return Unit(); });
    const auto& mode = _routesFinderMapEvents->State();
    // Closing isn't remembered: the next change of airport or model, the map's return or the
    // closing of the model panel can bring the panel back for the same pair.
    _closeButton->Clicked().Add(Lifetime(), [this] { Show(false, false); });
    // Hides at once, without the debounce below. A refresh that is still waiting then asks
    // CanBeShown anew when its time comes.
    mode | Filter({MapState::Stopping, MapState::Paused}) | Subscribe(Lifetime(), [this] { Show(false, false); });
    // Showing is enough here, since a model that was changed meanwhile comes through the merged
    // stream below, which does refresh.
    _aircraftSelectionEvents->State() |
        AircraftSelectionStateExtensions::Filter({RoutesFinderAircraftSelectionState::Closed}) |
        Subscribe(Lifetime(), [this] { ShowIfNeeded(); });
    // The round trip is that of the aircraft.
    Merge(AirportSelection->Changes() | happened, _parameters->AircraftModels() | Skip(1) | happened,
          mode | Filter({MapState::Resumed}) | happened) |
        Debounce(Seconds(0.1)) | Subscribe(Lifetime(), [this] { RefreshViewStatus(); });
  }

  // Both accessors dereference without a check, so they may only be used once HasBoth has said
  // yes.
  const Airport& Origin() const { return *AirportSelection->Origin(); }
  const Airport& Destination() const { return *AirportSelection->Destination(); }

  Ref<AirportSelectionHolder> AirportSelection;
  Ref<MapEvents> _routesFinderMapEvents;

 private:
  // HasBoth has to come before ShouldBeDisplayed, whose overrides dereference both airports.
  bool CanBeShown() const {
    return _routesFinderMapEvents->IsMapRunning() && AirportSelection->HasBoth() && ShouldBeDisplayed();
  }

  Ref<Engine::Button> _closeButton;
  Ref<Engine::Object> _content;
  Ref<RoutesFinderParametersPropertyDataHolder> _parameters;
  Ref<RoutesFinderAircraftSelectionEvents> _aircraftSelectionEvents;
  Ref<RouteHeaderWithFlagsView> _routeHeader;
  Ref<RouteRoundTripInformationView> _routeRoundTripInfo;
};

// ---------------------------------------------------------------- A refusal

// Leads to the player's hub at an airport, or offers one there.
class HubMoreInformationButtonView : public RazezurudButton {
 public:
  using Airport = AirportSelectionHolder::Airport;
  static constexpr const char* MoreInfoOnHubKey = "InteractiveMap/Error/HubButton";
  static constexpr const char* BuyHubKey = "InteractiveMap/Error/HubPurchaseButton";

  // Takes an airport that exists. The button stays enabled for the player's own hub even if the
  // airport isn't available, since there it only leads to the list of routes; an offer needs an
  // available airport.
  void SetAirport(const Ptr<Airport>& airport) {
    _airport = airport;
    const bool isHub = ApiExtensions::IsHub(*airport);
    _label->SetText(ReplaceAll(Translation(isHub ? MoreInfoOnHubKey : BuyHubKey), "#HUB", airport->IATA()));
    _toggler->Enable(isHub || airport->IsAvailable());
  }

  FIELDS(HubMoreInformationButtonView, RazezurudButton, _onBuyHubButtonClicked, _label, _toggler)

 private:
  void ClickAction() override {
    // Null until SetAirport has been called, and a click before that does nothing.
    if (!_airport) return;
    // The hub is looked up again at the click, not remembered from SetAirport: if it was bought in
    // between, the click opens its routes and doesn't offer it a second time.
    const auto hub = ApiExtensions::GetHub(*_airport);
    hub ? OwnRoutes::OpenListOf(*hub) : _onBuyHubButtonClicked->Trigger(_airport);
  }

  Ref<FinderMapBuyHubFromErrorTriggerSelectedAirport> _onBuyHubButtonClicked;
  Ref<Engine::Label> _label;
  Ref<UIElementToggler> _toggler;
  Ptr<Airport> _airport;
};
COMPONENT(HubMoreInformationButtonView)

class RoutesFinderRouteSelectionCannotBuyRouteErrorPanelView : public RoutesFinderRouteSelectionPanelView {
  Ref<HubMoreInformationButtonView> _departureButton;
  Ref<HubMoreInformationButtonView> _destinationButton;
  Ref<Engine::Label> _errorLabel;
  Ref<UISpriteStyleApplier> _backgroundSpriteApplier;
  Ref<UISpriteStyleData> _affiliatedStyle;
  Ref<UISpriteStyleData> _standardStyle;
  FIELDS(RoutesFinderRouteSelectionCannotBuyRouteErrorPanelView, RoutesFinderRouteSelectionPanelView, _departureButton,
         _destinationButton, _errorLabel, _backgroundSpriteApplier, _affiliatedStyle, _standardStyle)

  bool IsHubIsNotOwnedError() const { return !ApiExtensions::IsHub(Origin()); }
  // A subsidiary is refused only for routes it doesn't have yet. One that it has is found by
  // OwnRoutes and is no error of this kind.
  bool IsHubIsAffiliatedAndDestinationNotInRoute() const {
    return OwnRoutes::IsSubsidiary(Origin()) && !OwnRoutes::Find(Origin(), Destination());
  }
  // The ends are swapped on purpose: this finds the route that starts at the selected destination.
  bool IsOwnedReverseRouteError() const { return static_cast<bool>(OwnRoutes::Find(Destination(), Origin())); }
  bool IsDestinationNotAvailable() const { return !Destination().IsAvailable(); }

  // Message relies on this list: a reason added here needs its own case there, or it will be told
  // as an unavailable destination.
  bool ShouldBeDisplayed() const override {
    return IsHubIsNotOwnedError() || IsHubIsAffiliatedAndDestinationNotInRoute() || IsOwnedReverseRouteError() ||
           IsDestinationNotAvailable();
  }

  void RefreshContent() override {
    RoutesFinderRouteSelectionPanelView::RefreshContent();
    _departureButton->SetAirport(AirportSelection->Origin());
    _destinationButton->SetAirport(AirportSelection->Destination());
    _errorLabel->SetText(Message());
    _backgroundSpriteApplier->SetStyle(IsHubIsAffiliatedAndDestinationNotInRoute() ? _affiliatedStyle : _standardStyle);
  }

  // The first reason that holds wins. Without a hub at A and with B unavailable, the pair A to B
  // gets the text about the missing hub, not the one about B. The last return needs no test,
  // because the panel is shown only if one of the four reasons holds and the other three have been
  // ruled out.
  std::string Message() const {
    if (IsHubIsNotOwnedError()) return Translation("RoutesFinder/RouteSelection/Error/NoHubSelected");
    if (IsHubIsAffiliatedAndDestinationNotInRoute()) return Translation("InteractiveMap/Error/NotAFrozenRoute");
    if (IsOwnedReverseRouteError()) {
      return ReplaceAll(ReplaceAll(Translation("InteractiveMap/Error/OwnReverseRouteError"), "#DEP", Origin().IATA()),
                        "#DEST", Destination().IATA());
    }
    return ReplaceAll(Translation("InteractiveMap/Error/HubNotAvailable"), "#HUB", Destination().IATA());
  }
};
COMPONENT(RoutesFinderRouteSelectionCannotBuyRouteErrorPanelView)

// ---------------------------------------------------------------- One of the player's routes

class RoutesFinderRouteSelectionDetailsView : public RoutesFinderRouteSelectionPanelView {
  using Route = DUVContainer::Route;

  Ref<Engine::Object> _figures;
  Ref<Engine::Object> _noFigures;
  Ref<Engine::Label> _routeDistanceLabel;
  Ref<RoutePerformancesView> _routePerformances;
  Ref<RouteDemandView> _routeDemand;
  Ref<RouteDetailsButtonView> _routeDetailsButton;
  Ref<Engine::Object> _notSubsidiaryContent;
  Ref<Engine::Object> _subsidiaryContent;
  FIELDS(RoutesFinderRouteSelectionDetailsView, RoutesFinderRouteSelectionPanelView, _figures, _noFigures,
         _routeDistanceLabel, _routePerformances, _routeDemand, _routeDetailsButton, _notSubsidiaryContent,
         _subsidiaryContent)

  void OnCreated() override {
    RoutesFinderRouteSelectionPanelView::OnCreated();
    // The base class waits 0.1 seconds before it refreshes. Dropping the request right at the
    // change keeps a reply for the former pair from filling the panel in that time.
    AirportSelection->Changes() | Subscribe(Lifetime(), [this] { _request.Clear(); });
    _routesFinderMapEvents->State() | MapStateExtensions::Filter({MapState::Stopping}) | Subscribe(Lifetime(), [this] {
      _request.Clear();
      // The cache lives as long as the map does, so figures shown from it are those of the last
      // fetch. Clearing it here makes the next visit ask again.
      _routeListCache.clear();
    });
  }

  bool ShouldBeDisplayed() const override { return static_cast<bool>(OwnRoutes::Find(Origin(), Destination())); }

  void RefreshContent() override {
    RoutesFinderRouteSelectionPanelView::RefreshContent();
    // A refresh can also come without a change of airports, for instance with a new aircraft
    // model, so a request may still be under way here.
    _request.Clear();
    _figures->SetActive(false);  // those of the route before
    _noFigures->SetActive(false);
    const auto hub = ApiExtensions::GetHub(Origin());
    // The route was found among the player's own, so a missing hub is a mismatch in the data: it
    // is reported and the panel shows that it has no figures.
    if (!hub) return ReportMissing("Null hub");
    // The cache holds the routes of a single hub. A pair from another hub isn't found in it, so
    // its list is fetched and takes the place of the old one.
    if (FindCached()) return Fill(hub);
    Api::DuvCalls::AllRoutesForHub(hub->id) | SubscribeWithDefaultErrorAndRetryPopup(
                                                  _request,
                                                  [this, hub](const APIJSON::DUV_LINE::RouteListResult& reply) {
                                                    _routeListCache = reply.routeList;
                                                    // Fill searches the new list itself. If the route is
                                                    // missing there too, it is reported and not asked
                                                    // for again, so this can't loop.
                                                    Fill(hub);
                                                  },
                                                  [this](const std::exception_ptr&) { _noFigures->SetActive(true); });
  }

  // By its id: a route that was closed and opened again has the same airports, and is another.
  Ptr<Route> FindCached() const {
    const auto own = OwnRoutes::Find(Origin(), Destination());
    // Without an own route the predicate matches nothing, and the result is null as for a route
    // that isn't cached. Empty entries in the list are skipped.
    const auto found = std::ranges::find_if(
        _routeListCache, [&own](const Ptr<Route>& route) { return own && route && route->id == own->id; });
    return found == _routeListCache.end() ? nullptr : *found;
  }

  void Fill(const Ptr<DUVContainer::Hub>& hub) {
    const Ptr<Route> route = FindCached();
    if (!route) return ReportMissing("Null route");
    // A hub that is being unfrozen still counts as a subsidiary here.
    const bool isSubsidiary = hub->IsFrozen({.beingUnfrozenIncluded = true});
    _figures->SetActive(true);
    _notSubsidiaryContent->SetActive(!isSubsidiary);
    _subsidiaryContent->SetActive(isSubsidiary);
    _routeDistanceLabel->SetText(DomainFormatter::FormatDistance(route->dis));
    _routeDetailsButton->Init(route, hub);
    // Demand and performances aren't filled for a subsidiary; their views keep what they had,
    // behind the choice of content made above.
    if (isSubsidiary) return;
    _routeDemand->Init(route->RemainingDemand());
    _routePerformances->Init(*route);
  }

  // Leaves both a log line, such as "Null hub for AAA - BBB", and a crash report that carries only
  // the reason. Then it shows the sign for no figures, which RefreshContent has hidden before.
  void ReportMissing(const char* what) const {
    Logs::Exception.Error().Write(Format("{0} for {1} - {2}", what, Origin().IATA(), Destination().IATA()));
    Single<CrashReporter>().Log(what);
    _noFigures->SetActive(true);
  }

  std::vector<Ptr<Route>> _routeListCache;  // of one hub
  Engine::Lifetime _request;                // for the pair that is selected now
};
COMPONENT(RoutesFinderRouteSelectionDetailsView)

}  // namespace
