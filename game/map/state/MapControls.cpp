/*
 * Ties buttons, panels and balances to the state of the map's modes. Buttons call StartMap or
 * StopMap on a MapEvents asset, and the views react to the states that it then goes through, so a
 * button and the views it affects needn't know each other. A start goes through Preparing,
 * Starting and Resumed, a stop through Stopping and Inactive. Views differ mainly in which of
 * these states they count as open.
 */
#include "game/map/state/MapControls.h"

#include <string>
#include <vector>

#include "engine/ui/Motion.h"
#include "game/foundation/reactive/Operators.h"
#include "game/ui/Doors.h"
#include "game/ui/controls/ButtonLooks.h"
#include "game/ui/controls/OlderButtons.h"
#include "game/ui/home/OverlayPanelManager.h"
#include "game/ui/navigation/BaseControls.h"
#include "game/world/ResourcesContainer.h"

// The buttons that choose a mode of the map, and the panels that come and go with one.

using MapStateExtensions::AsBooleanWithTrueWhenStateIs;
using MapStateExtensions::Filter;

COMPONENT(MapsFooterView)

void MapsFooterView::OnCreated() {
  // Paused and Resumed are left out, so the footer stays in its place while something covers the
  // mode.
  _mapEvents->State() | Filter({MapState::Starting, MapState::Stopping}) |
      Subscribe(Lifetime(), [this](MapState state) { state == MapState::Starting ? OnMapStart() : OnMapStop(); });
}

void MapsFooterView::SlideTo(const Engine::Rect& place) {
  const AnimationParameters& animation = _animationParameters->Value();
  // A start may come while the footer still slides out. The old slide has to end first, or two
  // would move the same rectangle.
  _slide.Kill();
  _slide = MoveTo(Engine::Rect::Of(*this), place.LocalPosition(), animation.Duration).With(animation.Ease);
}

namespace {

// From the moment at which the mode is asked for until it stops.
Observable<bool> IsChosen(const MapEvents& mode) {
  // Preparing, Starting, Resumed and Paused all give true, and Distinct makes one value of them. A
  // button thus looks chosen at once, even while the mode before it is still closing.
  return mode.State() | Map([](MapState state) { return state != MapState::Stopping && state != MapState::Inactive; }) |
         Distinct();
}

// ---------------------------------------------------------------- Buttons

class MapsChoicesButtonView : public RazezurudButton {
 public:
  void Show() { Object()->SetActive(true); }
  void Hide() { Object()->SetActive(false); }
  OPERATIONS(MapsChoicesButtonView, Show, Hide)
  FIELDS(MapsChoicesButtonView, RazezurudButton)

 private:
  void ClickAction() override { Ref(ShortLeftOverlayPanelManager::Instance())->Open(true); }
};
COMPONENT(MapsChoicesButtonView)

class MapsSelectModeButtonView : public RazezurudButton {
  Ref<MapEvents> _mapEvents;
  FIELDS(MapsSelectModeButtonView, RazezurudButton, _mapEvents)

  void OnStart() override {
    IsChosen(*_mapEvents) | Subscribe(Lifetime(), [this](bool isChosen) {
      Object()->Require<ButtonSelector>().ChangeButtonState(isChosen);
    });
  }
  void ClickAction() override { _mapEvents->StartMap(); }
};
COMPONENT(MapsSelectModeButtonView)

class StartMapButton : public BaseButton {
  Ref<MapEvents> _mapEvents;
  FIELDS(StartMapButton, BaseButton, _mapEvents)

  void OnClick() override { _mapEvents->StartMap(); }
};
COMPONENT(StartMapButton)

// By itself it leaves no mode, and so no home page: a cross that leads home is a StartMapButton of the radar.
class MapsCloseButtonView : public RazezurudButton {
  Ref<MapEvents> _mapEvents;
  FIELDS(MapsCloseButtonView, RazezurudButton, _mapEvents)

  void ClickAction() override { _mapEvents->StopMap(); }
};
COMPONENT(MapsCloseButtonView)

class MapsHelpButtonView : public RazezurudButton {
  Ref<MapEvents> _interactiveMapEvents;
  Ref<MapEvents> _routesFinderMapEvents;
  Ref<MapEvents> _alliancesMapEvents;
  FIELDS(MapsHelpButtonView, RazezurudButton, _interactiveMapEvents, _routesFinderMapEvents, _alliancesMapEvents)

  void ClickAction() override { Doors::ShowHelp(GetHelpKeys(), ""); }
  std::vector<std::string> GetHelpKeys() const {
    // IsMapAlive is true for Starting, Resumed and Paused. If none of the three modes is in one of
    // these, as when one is only Preparing, the help of the flight radar is shown.
    if (_alliancesMapEvents->IsMapAlive()) {
      return {"MapOptionPanel/Alliances/Help/1", "MapOptionPanel/Alliances/Help/2", "MapOptionPanel/Alliances/Help/3"};
    }
    if (_interactiveMapEvents->IsMapAlive()) return {"MapOptionPanel/InteractiveMap/Help"};
    if (_routesFinderMapEvents->IsMapAlive()) return {"MapOptionPanel/Finder/Help"};
    return {"MapOptionPanel/FlightRadar/Help"};
  }
};
COMPONENT(MapsHelpButtonView)

// ---------------------------------------------------------------- Panels

// All that a mode shows over the map. It is active before the mode starts, so that what is in it hears of that.
class MapsPanelView : public Component {
  Ref<Engine::Group> _panel;
  Ref<MapEvents> _mapEvents;
  FIELDS(MapsPanelView, Component, _panel, _mapEvents)

  void OnCreated() override {
    _mapEvents->State() | Subscribe(Lifetime(), [this](MapState state) { OnStateChanged(state); });
    _mapEvents->IsPanelVisible() | Subscribe(Lifetime(), [this](bool isVisible) {
      // Made transparent instead of inactive, so that what is in the panel keeps running while the
      // mode is paused. Touches are switched along with it, or the unseen panel would still catch
      // them.
      _panel->SetAlpha(isVisible ? 1 : 0);
      _panel->SetCatchesTouches(isVisible);
    });
  }
  // Works through the shared visibility property: ShowPanel and HidePanel set it, and the
  // subscription above changes the group.
  void OnStateChanged(MapState state) {
    switch (state) {
      case MapState::Preparing: return Object()->SetActive(true);
      case MapState::Starting:
      case MapState::Resumed: return _mapEvents->ShowPanel();
      case MapState::Paused: return _mapEvents->HidePanel();
      // Nothing is hidden yet, so the panel can still be seen during the closing time.
      case MapState::Stopping: return;
      // The property is set to false before the object goes, so at the next Preparing the object
      // is active but its panel stays unseen until Starting.
      case MapState::Inactive: _mapEvents->HidePanel(); return Object()->SetActive(false);
    }
  }
};
COMPONENT(MapsPanelView)

class MapOptionPanelView : public Component {
  Ref<MapEvents> _mapEvents;
  FIELDS(MapOptionPanelView, Component, _mapEvents)

  void OnStart() override {
    IsChosen(*_mapEvents) | Subscribe(Lifetime(), [this](bool isChosen) { Object()->SetActive(isChosen); });
  }
};
COMPONENT(MapOptionPanelView)

// Covers the options while a mode waits for the one before it to close.
class MapsOptionsBlockerView : public Component {
  std::vector<Ref<MapEvents>> _events;
  FIELDS(MapsOptionsBlockerView, Component, _events)

  void OnCreated() override {
    std::vector<Observable<bool>> waiting;
    for (const Ref<MapEvents>& mode : _events) {
      // When no other mode is open, StartMap goes from Preparing to Starting within one call, so
      // the cover is needed only while another mode closes.
      waiting.push_back(mode->State() | AsBooleanWithTrueWhenStateIs({MapState::Preparing}));
    }
    Any(waiting) | Subscribe(Lifetime(), [this](bool isOneWaiting) { Object()->SetActive(isOneWaiting); });
  }
};
COMPONENT(MapsOptionsBlockerView)

// Puts the options that are shown below each other, each time it is shown itself.
class MapOptionsCustomVerticalLayoutView : public Component {
  float _startStep = 0;
  float _verticalStep = 0;
  FIELDS(MapOptionsCustomVerticalLayoutView, Component, _startStep, _verticalStep)

  void OnEnabled() override {
    // The frame in between lets options that are switched on or off in the same frame settle
    // before they are counted. Being disabled earlier cancels the wait.
    Timer(Frames(1)) | Subscribe(EnabledLifetime(), [this] { Stack(); });
  }
  void Stack() const {
    // With a start of -10 and a step of 50, three options of which the second is hidden get -10
    // and -60: a hidden one leaves no gap.
    float height = _startStep;
    for (Engine::Object* child : Object()->Children()) {
      if (!child->Active()) continue;
      Engine::Rect& rect = Engine::Rect::Of(*child);
      rect.SetLocalPosition({rect.LocalPosition().x, height, rect.LocalPosition().z});
      height -= _verticalStep;
    }
  }
};
COMPONENT(MapOptionsCustomVerticalLayoutView)

// ---------------------------------------------------------------- Anything, by the mode's state

class MapsElementEnablerView : public Component {
  Ref<MapEvents> _mapEvents;
  Ref<Engine::Anchored> _target;  // an object or a component
  std::vector<MapState> _enabledStates;
  FIELDS(MapsElementEnablerView, Component, _mapEvents, _target, _enabledStates)

  void OnCreated() override {
    // Distinct keeps a step between two listed states, such as Starting to Resumed, from setting
    // the target again.
    _mapEvents->State() | AsBooleanWithTrueWhenStateIs(_enabledStates) | Distinct() |
        Subscribe(Lifetime(), [this](bool active) {
          // The target is held by a common base, so the casts find out which kind it is. A
          // component is only disabled, while an object is switched off with all that is in it.
          if (auto* component = dynamic_cast<Component*>(_target.Get())) component->SetEnabled(active);
          if (auto* object = dynamic_cast<Engine::Object*>(_target.Get())) object->SetActive(active);
        });
  }
};
COMPONENT(MapsElementEnablerView)

// In which states of a mode the headers show each balance.
class ResourcesEnablerView : public Component {
  using States = std::vector<MapState>;
  Ref<MapEvents> _mapEvents;
  States _zuRedodEnabled;
  States _dollarsEnabled;
  States _rDollarsEnabled;
  States _travelCardsEnabled;
  States _aDollarsEnabled;
  FIELDS(ResourcesEnablerView, Component, _mapEvents, _zuRedodEnabled, _dollarsEnabled, _rDollarsEnabled,
         _travelCardsEnabled, _aDollarsEnabled)

  void OnStart() override {
    // Each state sets all five balances, so one whose list is empty is hidden in every state of
    // this mode. The container is shared, so among several of these views the last to hear of a
    // change decides.
    _mapEvents->State() | Subscribe(Lifetime(), [this](MapState state) {
      using MapStateExtensions::IsOneOf;
      ResourcesContainer& resources = Single<ResourcesContainer>();
      resources.ZuRedod.SetVisibility(IsOneOf(_zuRedodEnabled, state));
      resources.Dollars.SetVisibility(IsOneOf(_dollarsEnabled, state));
      resources.ResearchDollars.SetVisibility(IsOneOf(_rDollarsEnabled, state));
      resources.TravelCards.SetVisibility(IsOneOf(_travelCardsEnabled, state));
      resources.AllianceDollars.SetVisibility(IsOneOf(_aDollarsEnabled, state));
    });
  }
};
COMPONENT(ResourcesEnablerView)

}  // namespace
