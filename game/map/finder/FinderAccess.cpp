// The ways into the finder.
#include "game/map/finder/FinderAccess.h"

#include "game/foundation/storage/StoredPreferences.h"
#include "game/foundation/text/Texts.h"
#include "game/map/state/MapEvents.h"
#include "game/ui/Doors.h"
#include "game/ui/controls/ButtonLooks.h"
#include "game/ui/controls/OlderButtons.h"
#include "game/ui/micro/HomePopupManager.h"
#include "game/world/UserInfoContainer.h"

Observable<bool> RoutesFinderUnlockConditions::IsUnlockedObservable() {
  using Airline = Ptr<APIJSON::AIRLINE::Airline>;
  // Only an airline with a profile gets past the Where, so the Map can dereference it without a
  // check.
  return Single<UserInfoContainer>().Airline() |
         Where([](const Airline& airline) { return airline && airline->profile; }) |
         Map([](const Airline& airline) { return ShouldHaveFinder(*airline); });
}

Observable<bool> RoutesFinderUnlockConditions::ShouldDisplayBadgeObservable() {
  // Says nothing until both sources have spoken. An unlocked finder that was never tried gives
  // true, and the first try turns it to false. Distinct drops repeats.
  return CombineLatest(IsUnlockedObservable(), CVPlayerPrefs::HasTriedRoutesFinderFeature()) |
         Map([](bool isUnlocked, bool wasTried) { return isUnlocked && !wasTried; }) | Distinct();
}

namespace {

// It is enabled while the finder is unlocked.
class RoutesFinderAccessButtonDisplayView : public Component {
  static constexpr float LockedAlpha = 0.2f;

  Ref<UISpriteStyleData> _enabledStyle;
  Ref<UISpriteStyleData> _disabledStyle;
  Ref<MapEvents> _mapEvents;
  Ref<Engine::Graphic> _icon;
  FIELDS(RoutesFinderAccessButtonDisplayView, Component, _enabledStyle, _disabledStyle, _mapEvents, _icon)

  void OnStart() override {
    // Locked until the airline is known. Switching the component on or off is what changes the
    // look, through OnEnabled and OnDisabled.
    RoutesFinderUnlockConditions::IsUnlockedObservable() | StartWith(false) |
        Subscribe(Lifetime(), [this](bool isUnlocked) { SetEnabled(isUnlocked); });
  }
  void OnEnabled() override {
    Wear(_enabledStyle, 1);
    // As the other modes' buttons: also when it comes into view while the finder runs.
    _mapEvents->State() |
        Map([](MapState state) { return state != MapState::Stopping && state != MapState::Inactive; }) | Distinct() |
        Subscribe(EnabledLifetime(),
                  [this](bool isChosen) { Object()->Require<ButtonSelector>().ChangeButtonState(isChosen); });
  }
  void OnDisabled() override {
    // Only a component that was itself switched off gets the locked look. One that still counts as
    // enabled, but whose object went out of view, keeps its own.
    if (!Enabled()) Wear(_disabledStyle, LockedAlpha);
  }
  void Wear(const Ref<UISpriteStyleData>& style, float iconAlpha) const {
    Object()->Require<UISpriteStyleApplier>().SetStyle(style);
    _icon->SetAlpha(iconAlpha);
  }
};
COMPONENT(RoutesFinderAccessButtonDisplayView)

class RoutesFinderAccessButtonActionView : public RazezurudButton {
  static constexpr const char* FeatureNotAvailableTitleKey = "Maps/ShortName/FinderMap";

  Ref<MapEvents> _routesFinderMapEvents;
  FIELDS(RoutesFinderAccessButtonActionView, RazezurudButton, _routesFinderMapEvents)

  void ClickAction() override {
    // The display view's enabled state is the one record of whether the finder is unlocked, so the
    // look and the click can't disagree. A locked button explains itself in a popup instead.
    if (Object()->Require<RoutesFinderAccessButtonDisplayView>().Enabled()) return _routesFinderMapEvents->StartMap();
    HomePopupManager::Tell(FeatureNotAvailableTitleKey, Translation("RoutesFinder/AccessPopup/Content"));
  }
};
COMPONENT(RoutesFinderAccessButtonActionView)

class RoutesFinderBadgeNewView : public Component {
  Ref<MapEvents> _routeFinderMapEvent;
  FIELDS(RoutesFinderBadgeNewView, Component, _routeFinderMapEvent)

  void OnCreated() override {
    // Both subscriptions last for the component's whole life, not just while it is enabled: the
    // second one switches off this very object and must still be heard when the badge is to come
    // back.
    _routeFinderMapEvent->State() | MapStateExtensions::Filter({MapState::Starting}) |
        Subscribe(Lifetime(), [] { CVPlayerPrefs::FlagHasTriedRoutesFinder(); });
    // Hidden at first, so that the badge doesn't flash up before the airline and the stored flag
    // are known.
    RoutesFinderUnlockConditions::ShouldDisplayBadgeObservable() | StartWith(false) |
        Subscribe(Lifetime(), [this](bool isNew) { Object()->SetActive(isNew); });
  }
};
COMPONENT(RoutesFinderBadgeNewView)

// For the page that announces the finder.
class RoutesFinderStarter : public Component {
  Ref<MapEvents> _mapEvents;
  FIELDS(RoutesFinderStarter, Component, _mapEvents)

  void OnCreated() override {
    Doors::StartRoutesFinder.Open(Lifetime(), [this] {
      // The flag is set before the map starts, whether or not a RoutesFinderBadgeNewView exists to
      // see the Starting state.
      CVPlayerPrefs::FlagHasTriedRoutesFinder();  // the badge may not have been in view yet
      _mapEvents->StartMap();
    });
  }
};
COMPONENT(RoutesFinderStarter)

}  // namespace
