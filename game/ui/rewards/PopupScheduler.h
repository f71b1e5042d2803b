#pragma once

#include <map>
#include <vector>

#include "game/ui/dialogs/GameScreensStack.h"
#include "game/ui/dialogs/Popup.h"

enum class ReconnectionPopupState {
  Opened,
  CannotBeDisplayed,
  Closed,
  AllReconectionInfoDisplayed,
  AllReconectionInfoDisplayedWaitingForRedirection,
};

// How far the greeting of a returning player has come. The next account is greeted anew.
class ReconnectionPopupEvents : public Engine::Asset {
 public:
  const ReadOnlyProperty<ReconnectionPopupState>& State() const { return _state; }
  void CannotBeDisplayed() { _state.SetValue(ReconnectionPopupState::CannotBeDisplayed); }
  void PopupOpened() { _state.SetValue(ReconnectionPopupState::Opened); }
  void PopupClosed() { _state.SetValue(ReconnectionPopupState::Closed); }
  void ReconnectionInfoAllDisplayed(bool withRedirection);

  FIELDS(ReconnectionPopupEvents, Engine::Asset)

 protected:
  void OnEnabled() override;

 private:
  Property<ReconnectionPopupState> _state{ReconnectionPopupState::Closed};
  Lifetime _lifetime;
};

enum class PopupSetupEvent {
  FlightRadar,  // nothing is open over the home page, and the greeting is over
  MyAlliance,   // the alliance's main screen has come to the front, with nothing over it
};

namespace PopupPriority {
inline constexpr int SoldAuctionMarket = 100;
inline constexpr int WinAuctionMarket = 200;
inline constexpr int IsNewDirector = 1000;
}  // namespace PopupPriority

// Popups that were earned while the player was busy wait here for a quiet moment, the highest priority first. There is
// one of each priority: a second one is dropped. So are all at a logout.
class PopupScheduler : public Engine::Asset {
 public:
  using Events = std::vector<PopupSetupEvent>;
  static constexpr double ThrottleTimeAfterWordOfDay = 0.6;  // seconds
  static constexpr double ThrottleTimeAfterNothingOpened = 0.6;

  void EnqueuePopup(Ptr<Popups::IPopupBuilder> builder, int priority, Events events);
  void EnqueuePopup(Ptr<Popups::IPopupBuilder> builder, Action onDisplay, int priority, Events events);
  void EnqueueCustomPopup(Action onDisplay, int priority, Events events);

  void Launch();
  void DisplayFirstPopup(PopupSetupEvent event) { DequeuePopup(event)(); }

  FIELDS(PopupScheduler, Engine::Asset, _reconnectionEvents, _gameScreensManager, _myAllianceScreenElement,
         _screenStack)

 protected:
  void OnEnabled() override;

 private:
  struct PopupSetup {
    Action Show;
    PopupScheduler::Events Events;
  };

  Action DequeuePopup(PopupSetupEvent event);  // empty when none waits for that
  Observable<bool> OnFlightRadarEvent() const;
  Observable<bool> OnMyAllianceEvent() const;
  Observable<bool> ObserveWordOfDayDisplayed(double throttle) const;
  Observable<bool> ObserveNothingOpened(double throttle) const;
  Observable<bool> ObserveNoMicroPopupOrOverlayOpened(double throttle) const;

  Ref<ReconnectionPopupEvents> _reconnectionEvents;
  Ref<GameScreensManager> _gameScreensManager;
  Ref<ScreenElement> _myAllianceScreenElement;  // may be missing
  Ref<ScreenStack> _screenStack;
  std::map<int, PopupSetup, std::greater<>> _popupSetupList;
  Property<int> _arrivals;  // who arrives in a quiet moment needn't wait for the next
  Lifetime _displayPopupDisposable;
  Lifetime _lifetime;
};
