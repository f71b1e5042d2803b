/*
 * Keeps earned popups in a map by priority and shows one when the screens have been quiet for a
 * while. Enqueuing stores an action and raises _arrivals. Launch subscribes to two streams of
 * quiet moments, and a true that lasts takes out the first entry that asked for that event and
 * runs it. The state of the greeting holds back the flight radar stream.
 */
#include "game/ui/rewards/PopupScheduler.h"

#include <algorithm>

#include "game/foundation/settings/Connection.h"

ASSET(ReconnectionPopupEvents)
ASSET(PopupScheduler)

void ReconnectionPopupEvents::OnEnabled() {
  Connection::OnLogout() | Subscribe(_lifetime, [this] { PopupClosed(); });
}

void ReconnectionPopupEvents::ReconnectionInfoAllDisplayed(bool withRedirection) {
  using enum ReconnectionPopupState;
  _state.SetValue(withRedirection ? AllReconectionInfoDisplayedWaitingForRedirection : AllReconectionInfoDisplayed);
}

// ---------------------------------------------------------------- Who waits

void PopupScheduler::OnEnabled() {
  Connection::OnLogout() | Subscribe(_lifetime, [this] { _popupSetupList.clear(); });
}

void PopupScheduler::EnqueuePopup(Ptr<Popups::IPopupBuilder> builder, int priority, Events events) {
  EnqueuePopup(std::move(builder), {}, priority, std::move(events));
}

void PopupScheduler::EnqueuePopup(Ptr<Popups::IPopupBuilder> builder, Action onDisplay, int priority, Events events) {
  const auto show = [builder, onDisplay] {
    builder->Show();
    onDisplay();
  };
  EnqueueCustomPopup(show, priority, std::move(events));
}

void PopupScheduler::EnqueueCustomPopup(Action onDisplay, int priority, Events events) {
  // An earlier entry of the same priority stays as it is. The counter rises even then, and its
  // change alone makes OnFlightRadarEvent emit again.
  _popupSetupList.try_emplace(priority, PopupSetup{std::move(onDisplay), std::move(events)});
  _arrivals.SetValue(_arrivals.Value() + 1);
}

Action PopupScheduler::DequeuePopup(PopupSetupEvent event) {
  const auto found = std::ranges::find_if(
      _popupSetupList, [event](const auto& entry) { return std::ranges::count(entry.second.Events, event) > 0; });
  // The map runs from the highest priority down, so the first match is the one wanted. Its entry
  // is gone before the action runs, so the action may enqueue the same priority again.
  return found == _popupSetupList.end() ? Action() : _popupSetupList.extract(found).mapped().Show;
}

// ---------------------------------------------------------------- Quiet moments

void PopupScheduler::Launch() {
  // A second launch replaces the subscriptions; otherwise one quiet moment would take two popups.
  _displayPopupDisposable.Clear();
  const auto showOn = [this](const Observable<bool>& isQuiet, PopupSetupEvent event) {
    // The filter stands after Debounce so that a false within the 0.6 seconds cancels the true
    // before it.
    isQuiet | Debounce(Seconds(ThrottleTimeAfterNothingOpened)) | Where([](bool quiet) { return quiet; }) |
        Subscribe(_displayPopupDisposable, [this, event] { DisplayFirstPopup(event); });
  };
  showOn(OnFlightRadarEvent(), PopupSetupEvent::FlightRadar);
  showOn(OnMyAllianceEvent(), PopupSetupEvent::MyAlliance);
}

Observable<bool> PopupScheduler::OnFlightRadarEvent() const {
  // The greeting is delayed here and again in Launch, so a popup follows it after about 0.6 + 0.6
  // = 1.2 seconds.
  return CombineLatest(ObserveWordOfDayDisplayed(ThrottleTimeAfterWordOfDay), ObserveNothingOpened(0), _arrivals) |
         Map([](bool isGreeted, bool isFree, int) { return isGreeted && isFree; });
}

Observable<bool> PopupScheduler::OnMyAllianceEvent() const {
  const auto isAllianceInFront = [this](std::size_t count) {
    // The last element is the front one. Testing the count first keeps 0 - 1 from wrapping to a
    // huge index.
    return count > 0 && _myAllianceScreenElement &&
           _screenStack->Elements().At(count - 1).Screen == _myAllianceScreenElement;
  };
  return CombineLatest(ObserveNoMicroPopupOrOverlayOpened(0),
                       _screenStack->Elements().ObserveCountChanged() | Map(isAllianceInFront)) |
         Map([](bool isFree, bool isInFront) { return isFree && isInFront; });
}

Observable<bool> PopupScheduler::ObserveWordOfDayDisplayed(double throttle) const {
  // Relies on the order of the enum: both AllReconectionInfoDisplayed states pass, Closed and
  // those before it don't.
  return _reconnectionEvents->State() | Map([](ReconnectionPopupState state) {
           return state >= ReconnectionPopupState::AllReconectionInfoDisplayed;
         }) |
         Debounce(Seconds(throttle));
}

Observable<bool> PopupScheduler::ObserveNothingOpened(double throttle) const {
  return _gameScreensManager->OpenedStatus() | Map([](const OpenedScreens& open) { return open == OpenedScreens(); }) |
         Debounce(Seconds(throttle));
}

Observable<bool> PopupScheduler::ObserveNoMicroPopupOrOverlayOpened(double throttle) const {
  return _gameScreensManager->OpenedStatus() |
         Map([](const OpenedScreens& open) { return !open.SideOverlay && !open.MicroPopup; }) |
         Debounce(Seconds(throttle));
}

namespace {

class PopupSchedulerLauncher : public Component {
  Ref<PopupScheduler> _scheduler;
  FIELDS(PopupSchedulerLauncher, Component, _scheduler)

  void OnCreated() override { _scheduler->Launch(); }
};
COMPONENT(PopupSchedulerLauncher)

}  // namespace
