/*
 * Shows and edits a pair of airports through small views that don't call each other. They share
 * two holders of the same type: a selection, which the cards show, and a lock, which the frame
 * surrounds. Taps and searches write to a holder, and the views read it again when it reports a
 * change. A view that exists for either end tells them apart by _isOrigin, true for the departure.
 * The map is moved through one focuser component, looked up from the view towards the root.
 */
#include <string>
#include <vector>

#include "engine/ui/Motion.h"
#include "game/foundation/text/DomainFormatter.h"
#include "game/foundation/text/Texts.h"
#include "game/foundation/text/Wording.h"
#include "game/map/clusters/PlanisphereClusterAutoFocuser.h"
#include "game/map/flat/PlanisphereAutoFocuser.h"
#include "game/map/interactive/InteractiveMapOptions.h"
#include "game/map/markers/ClusterSelectionHolder.h"
#include "game/map/routes/AirportSearch.h"
#include "game/map/routes/OwnRoutes.h"
#include "game/ui/controls/OlderButtons.h"
#include "game/ui/network/AirportViews.h"
#include "game/ui/network/SubsidiaryDisplay.h"
#include "game/world/ApiExtensions.h"

// Departure and destination at the foot of the interactive map: their cards, their search, and what lies between them.
namespace {

using CardAirport = AirportSelectionHolder::Airport;

class InteractiveMapAirportSelectionAutoFocuser : public Component {
 public:
  struct Options {
    bool forceFocus = false;  // also when the player has switched it off
    bool zoomOutBefore = false;
  };
  void FocusOnAirport(const Ptr<CardAirport>& airport, Options options) const {
    // forceFocus overrules the player's setting, but not a missing airport.
    if (!airport || !(options.forceFocus || InteractiveMapOptions::Instance().AutoFocus().Value())) return;
    PlanisphereClusterAutoFocuser& focuser = _clusterSelection->AutoFocuser();
    const AnimationParameters& animation = _parameters->FocusAnimation;
    if (options.zoomOutBefore) {
      focuser.ZoomOutAndFocusOnAirport(*airport, _parameters->ZoomRange(), animation, animation);
    } else {
      focuser.FocusOnAirport(*airport, _parameters->ZoomRange(), animation);
    }
  }

 private:
  Ref<ClusterSelectionHolder> _clusterSelection;
  Ref<AirportSelectionParameters> _parameters;
  FIELDS(InteractiveMapAirportSelectionAutoFocuser, Component, _clusterSelection, _parameters)
};
COMPONENT(InteractiveMapAirportSelectionAutoFocuser)

void FocusFrom(const Component& view, const Ptr<CardAirport>& airport,
               InteractiveMapAirportSelectionAutoFocuser::Options options) {
  // Needs a focuser above the view in the tree. The airport may be null, which ends in
  // FocusOnAirport without a move.
  view.Object()->RequireUpward<InteractiveMapAirportSelectionAutoFocuser>().FocusOnAirport(airport, options);
}

// ---------------------------------------------------------------- One end

class InteractiveMapSelectedAirportInfoView : public Component {
  Ref<AirportSelectionHolder> _airportSelection;
  bool _isOrigin = false;
  Ref<Engine::Object> _selected;
  Ref<Engine::Object> _unselected;
  Ref<Engine::RawImage> _flag;
  Ref<Engine::Label> _name;
  Ref<Engine::Label> _category;
  Ref<Engine::Label> _country;
  Ref<Engine::Label> _routes;
  std::vector<Ref<SubsidiaryDisplay>> _subsidiaryDisplays;
  FIELDS(InteractiveMapSelectedAirportInfoView, Component, _airportSelection, _isOrigin, _selected, _unselected, _flag,
         _name, _category, _country, _routes, _subsidiaryDisplays)

  // What the destination's card says depends on the origin, too, and both on what the player has just bought.
  void OnCreated() override {
    Refresh();
    _airportSelection->Changes() | Subscribe(Lifetime(), [this] { Refresh(); });
    Single<DUVContainer>().OnHubAdded() | Subscribe(Lifetime(), [this] { Refresh(); });
    Single<DUVContainer>().MinimalRoutes().Changes() | Subscribe(Lifetime(), [this] { Refresh(); });
  }

  void Refresh() {
    const Ptr<CardAirport> airport = _airportSelection->End(_isOrigin).Value();
    _selected->SetActive(static_cast<bool>(airport));
    _unselected->SetActive(!airport);
    // The labels keep their last texts and are filled again when this end next has an airport.
    if (!airport) return;
    ShowFlagOf(*airport, *_flag);
    _name->SetText(airport->IATA() + " - " + airport->Name());
    _category->SetText(WriteNumber(airport->Category()));
    const auto territory = airport->Territory();
    _country->SetText(territory ? territory->Name() : "");
    _routes->SetText(DescribeRoutes(*airport));
    const auto hub = ApiExtensions::GetHub(*airport);
    SubsidiaryDisplay::InitAll(_subsidiaryDisplays, hub ? hub->Status() : SubsidiaryDisplay::FrozenStatus::Normal);
  }

  // Three cases, tried in order. A departure that is a hub tells the number of own routes from it,
  // put in place of #NB. A destination tells the length of the own route from the chosen origin.
  // The rest, such as a departure that is no hub or a pair without a route, gets the general text.
  std::string DescribeRoutes(const CardAirport& airport) const {
    if (_isOrigin && ApiExtensions::IsHub(airport)) {
      const double count = static_cast<double>(OwnRoutes::From(airport).size());
      return ReplaceAll(Translation("InteractiveMap/Departure/Description"), "#NB", Wording::Count(count));
    }
    if (!_isOrigin && _airportSelection->HasOrigin()) {
      if (const auto route = OwnRoutes::Find(*_airportSelection->Origin(), airport))
        return DomainFormatter::WithUnit(WriteNumber(route->dis), "BaseTranslation/Distance/Short");
    }
    return Translation("InteractiveMap/Departure/Available");
  }
};
COMPONENT(InteractiveMapSelectedAirportInfoView)

class InteractiveMapAirportSelectionAutoCompleteView : public AirportSelectionAutoCompleteView {
  Ref<AirportSelectionHolder> _airportSelection;
  bool _isOrigin = false;
  FIELDS(InteractiveMapAirportSelectionAutoCompleteView, AirportSelectionAutoCompleteView, _airportSelection, _isOrigin)

  void OnStart() override {
    // The view's own choices come back this way too: OnAirportSelected writes the holder, whose
    // change leads to OnAirportChanged, as does a change made elsewhere, such as a swap of the two
    // ends.
    _airportSelection->End(_isOrigin) | Distinct() |
        Subscribe(Lifetime(), [this](const Ptr<Airport>& airport) { OnAirportChanged(airport); });
  }
  void OnAirportSelected(const Ptr<Airport>& airport) override {
    _airportSelection->SetEnd(_isOrigin, airport);
    // A lone airport moves the map, with a zoom out first, since it may lie far from the present
    // view. Once both ends are set, the map isn't moved from here.
    if (!_airportSelection->HasBoth()) FocusFrom(*this, airport, {.zoomOutBefore = true});
  }
};
COMPONENT(InteractiveMapAirportSelectionAutoCompleteView)

// A tap on a card: of a locked pair only this end stays, and a single other end is joined by this one.
class InteractiveMapLockAirportButtonView : public RazezurudButton {
  Ref<AirportSelectionHolder> _airportSelection;
  Ref<AirportSelectionHolder> _airportLock;
  bool _isOrigin = false;
  FIELDS(InteractiveMapLockAirportButtonView, RazezurudButton, _airportSelection, _airportLock, _isOrigin)

  void OnStart() override {
    // The map's focuser is optional. Where there is one, the card can't be tapped while the map is
    // moving, so a second focus can't cut into the first.
    auto* focuser = SceneSingle<PlanisphereAutoFocuser>::Get();
    if (!focuser) return;
    const Ref button = &Object()->Require<Engine::Button>();
    focuser->OnFocusStarted().Add(Lifetime(), [button] { button->SetInteractable(false); });
    focuser->OnFocusFinished().Add(Lifetime(), [button] { button->SetInteractable(true); });
  }
  void ClickAction() override {
    // With A and B locked, a tap on A's card clears B and ends at the next line, as A is locked
    // already.
    if (_airportLock->HasBoth()) _airportLock->SetEnd(!_isOrigin, nullptr);
    if (_airportLock->End(_isOrigin).Value()) return;
    const Ptr<CardAirport> airport = _airportSelection->End(_isOrigin).Value();
    // If B alone is locked, a tap on A's card adds A and leaves the map still, because the other
    // end is set. With nothing locked, A is locked and the map moves to it. An empty card stores
    // null, and FocusFrom then does nothing.
    _airportLock->SetEnd(_isOrigin, airport);
    if (!_airportLock->End(!_isOrigin).Value()) FocusFrom(*this, airport, {});
  }
};
COMPONENT(InteractiveMapLockAirportButtonView)

// ---------------------------------------------------------------- Both

// A frame around the card, or the two, that the panels are about.
class InteractiveMapAirportLockView : public Component {
  // A lone frame is centred 442.5 from the middle of the pair: half of 884 plus 0.5, which leaves
  // a gap of 1 between its two positions.
  static constexpr float CardWidth = 884;
  static constexpr float CardCenter = 442.5f;

  Ref<Engine::Graphic> _marker;
  Ref<AirportSelectionParameters> _parameters;
  Ref<AirportSelectionHolder> _airportLock;
  FIELDS(InteractiveMapAirportLockView, Component, _marker, _parameters, _airportLock)

  void OnCreated() override {
    _airportLock->Changes() | Subscribe(Lifetime(), [this] { Refresh(); });
  }
  void Refresh() {
    const bool hasAny = _airportLock->HasOrigin() || _airportLock->HasDestination();
    const AnimationParameters& fade = _parameters->TransparencyAnimation;
    // The running fade is stopped first, or two would set the opacity at once.
    _fade.Kill();
    _fade = FadeTo(*_marker, hasAny ? 1.f : 0.f, fade.Duration).With(fade.Ease);
    // With nothing locked the frame fades out where it is: place and size get no new goal, and a
    // move under way runs on.
    if (!hasAny) return;

    const bool hasBoth = _airportLock->HasBoth();
    // The departure is the left card. With both locked, the frame stands in the middle and is 2 *
    // 884 = 1768 wide.
    const float center = hasBoth ? 0 : _airportLock->HasOrigin() ? -CardCenter : CardCenter;
    const auto [duration, ease] = _parameters->MoveAnimation;
    Engine::Rect& rect = _marker->Rect();
    _move.Kill();
    _move = Engine::Sequence(Lifetime())
                .Then(MoveAnchoredTo(rect, {center, 0}, duration).With(ease))
                .Together(SizeTo(rect, {hasBoth ? 2 * CardWidth : CardWidth, rect.SizeDelta().y}, duration).With(ease))
                .Play();
  }

  Engine::Tween _fade;
  Engine::Tween _move;
};
COMPONENT(InteractiveMapAirportLockView)

class InteractiveMapSwitchAirportsButtonView : public RazezurudButton {
  Ref<AirportSelectionHolder> _airportSelection;
  Ref<Engine::Graphic> _leftArrow;
  Ref<Engine::Graphic> _rightArrow;
  FIELDS(InteractiveMapSwitchAirportsButtonView, RazezurudButton, _airportSelection, _leftArrow, _rightArrow)

  void OnCreated() override {
    RazezurudButton::OnCreated();
    RefreshArrows();
    _airportSelection->Changes() | Subscribe(Lifetime(), [this] { RefreshArrows(); });
  }
  void RefreshArrows() {
    // An arrow stands for the airport that would move its way: the destination goes left, to the
    // departure's card, and the origin goes right. With nothing to move, it is dimmed to half.
    _leftArrow->SetAlpha(_airportSelection->HasDestination() ? 1 : 0.5f);
    _rightArrow->SetAlpha(_airportSelection->HasOrigin() ? 1 : 0.5f);
  }
  // Both are cleared first: no airport is ever at both ends.
  void ClickAction() override {
    // Both are held here before the clearing empties the holder. A and B become null and B, null
    // and null, B and null, then B and A; a lone A ends up as the destination.
    const Ptr<CardAirport> origin = _airportSelection->Origin();
    const Ptr<CardAirport> destination = _airportSelection->Destination();
    _airportSelection->SetOrigin(nullptr);
    _airportSelection->SetDestination(nullptr);
    _airportSelection->SetOrigin(destination);
    _airportSelection->SetDestination(origin);
  }
};
COMPONENT(InteractiveMapSwitchAirportsButtonView)

class InteractiveMapRouteDistanceView : public Component {
  Ref<AirportSelectionHolder> _airportSelection;
  Ref<Engine::Object> _line;
  Ref<Engine::Label> _distance;
  FIELDS(InteractiveMapRouteDistanceView, Component, _airportSelection, _line, _distance)

  void OnCreated() override {
    Refresh();
    _airportSelection->Changes() | Subscribe(Lifetime(), [this] { Refresh(); });
  }
  void Refresh() {
    _line->SetActive(_airportSelection->HasBoth());
    if (!_airportSelection->HasBoth()) return;
    // Worked out between the two airports, whether or not there is an own route, unlike the
    // distance on the destination's card.
    _distance->SetText(DomainFormatter::FormatKilometres(
        CardAirport::GetDistance(*_airportSelection->Origin(), *_airportSelection->Destination())));
  }
};
COMPONENT(InteractiveMapRouteDistanceView)

}  // namespace
