// The alliances as a mode of the world map: how it starts, and its options.
#include "game/alliances/state/AllianceScenes.h"
#include "game/alliances/state/MyAlliance.h"
#include "game/api/AlliancesCalls.h"
#include "game/api/ConsumeCalls.h"
#include "game/map/state/MapResumer.h"
#include "game/services/OneSignalHelper.h"
#include "game/ui/controls/Checkboxes.h"
#include "game/ui/dialogs/Loader.h"
#include "game/ui/dialogs/Popup.h"
#include "game/ui/views/View.h"
#include "game/world/AlliancesRoutesData.h"

namespace {

using Vudide::LocalizedString;

// A start runs in steps: refresh the player's alliance, show the scene that fits it, then resume
// the map once that scene is shown. The subscriptions of these steps share `_visit`, so leaving
// the map ends whatever step is still under way.
class AlliancesMapResumer : public MapResumer {
  Ref<PopupModel> _informativePopupModel;
  // Started in place of this map when the alliance can't be loaded.
  Ref<MapEvents> _flightRadarMap;
  FIELDS(AlliancesMapResumer, MapResumer, _informativePopupModel, _flightRadarMap)

  void StartMapAction() override {
    // The loader opens on subscription and closes in Finally, so a failed request takes it away
    // just as a successful one does.
    TheStore<AlliancesMyAllianceDataScriptable>().RefreshAllianceDataIfNeeded() |
        Engine::DoOnSubscribe([this] { _loaderScreen.Open(); }) | Finally([this] { _loaderScreen.Close(); }) |
        Subscribe(
            _visit, [this](const Ptr<Models::Alliance::MyAllianceProfile>& profile) { LoadAllianceScene(profile); },
            [this](const std::exception_ptr& error) { OnAllianceLoadingRequestError(error); });
  }

  void StopMapAction() override {
    // Cleared before the scene closes: a profile that arrives late would otherwise call
    // LoadAllianceScene and open the scene again.
    _visit.Clear();
    Single<AllianceScenes>().Close();
  }

  void LoadAllianceScene(const Ptr<Models::Alliance::MyAllianceProfile>& profile) {
    OneSignalHelper::SendTag("UseAlliance", true);
    // Both a missing profile and one with Id 0 mean that the player is in no alliance. The scene
    // is shown in either case, but only a member's routes are requested.
    const bool isInAlliance = profile && profile->Id != 0;
    Single<AllianceScenes>().Show(isInAlliance);
    Single<AllianceScenes>().WhenShown() | Subscribe(_visit, [this] { OnSceneLoaded(); });
    if (isInAlliance) StartRouteRequest();
  }

  // It may take minutes: who has left the alliance by then gets none of its routes.
  void StartRouteRequest() {
    using Api::WebRequest::ConnectionLost;
    // Reports the lost connection here and goes on with an empty stream, so the error doesn't
    // reach the default handler of the subscription as well. Other errors pass through.
    const auto tellOfLostConnection = [](const ConnectionLost& lost) {
      Api::WebRequest::HandleDefaultError(std::make_exception_ptr(lost));
      return Empty<CV_JSON_Alliance::MyAllianceRoutesBase>();
    };
    // The handler for the result is empty, as nothing here uses the routes themselves. A timeout
    // has its own popup, and clearing `_visit` gives up the wait.
    Api::AlliancesCalls::MyAllianceRoutes() | TakeUntil(OnAllianceLeft()) |
        Catch<ConnectionLost>(tellOfLostConnection) | HandleTimeout([this] { DisplayBigNetworkWarningPopup(); }) |
        SubscribeWithDefaultError(_visit, [] {});
  }

  void DisplayBigNetworkWarningPopup() const {
    Popup::Create(*_informativePopupModel)
        .SetTitle(LocalizedString::FromKey("Popup/Informative/BigCompany/Title"))
        .SetMessage(LocalizedString::FromKey("Popup/Informative/BigCompany/Body"))
        .SetOk()
        .Show();
  }

  void OnSceneLoaded() {
    // The map waits for the scene: resuming it from LoadAllianceScene directly would run before
    // the scene is shown.
    _mapEvents->ResumeMap();
    if (auto* choices = ShortLeftOverlayPanelManager::Instance()) choices->CloseIfOpened();
  }

  // This start is cancelled before the other map is started, so the two don't overlap.
  void OnAllianceLoadingRequestError(const std::exception_ptr& error) {
    Api::WebRequest::HandleDefaultError(error);
    _mapEvents->CancelMapStarting();
    _flightRadarMap->StartMap();
  }

  LoaderScreen _loaderScreen;
  // What one stay on the map has subscribed to. StopMapAction empties it, and the next start fills
  // it again.
  Engine::Lifetime _visit;
};
COMPONENT(AlliancesMapResumer)

// ---------------------------------------------------------------- Options

class AlliancesOptionCheckbox : public ReactiveCheckbox {
 public:
  // The pointer to member picks the switch, so one class serves several checkboxes. The options
  // object itself is looked up at each read and write.
  explicit AlliancesOptionCheckbox(StoredSwitch AlliancesMapOptions::*option) : _option(option) {}

  ReadOnlyProperty<bool> ToggleProperty() const override { return (Single<AlliancesMapOptions>().*_option).IsOn(); }
  void SetEnabled(bool isEnabled) override { (Single<AlliancesMapOptions>().*_option).Set(isEnabled); }

 private:
  StoredSwitch AlliancesMapOptions::*_option;
};
VIEW("ShowAllianceUniqueRoutesCheckboxView", AlliancesOptionCheckbox, &AlliancesMapOptions::ShowAllianceUniqueRoutes)
VIEW("ShowAllianceCommonRoutesCheckboxView", AlliancesOptionCheckbox, &AlliancesMapOptions::ShowAllianceCommonRoutes)
VIEW("ShowMyCommonRoutesCheckboxView", AlliancesOptionCheckbox, &AlliancesMapOptions::ShowMyCommonRoutes)
VIEW("ShowMyUniqueRoutesCheckboxView", AlliancesOptionCheckbox, &AlliancesMapOptions::ShowMyUniqueRoutes)

class AlliancesMapOptionsPopupRef : public Component {
 public:
  PopupModel& Confirmation() const { return *_confirmationPopupModel; }
  FIELDS(AlliancesMapOptionsPopupRef, Component, _confirmationPopupModel)

 private:
  Ref<PopupModel> _confirmationPopupModel;
};
COMPONENT(AlliancesMapOptionsPopupRef)

// Thousands of lines may be more than the device can take: it asks first.
class ShowAllianceRoutesCheckboxView : public AlliancesOptionCheckbox {
 public:
  ShowAllianceRoutesCheckboxView() : AlliancesOptionCheckbox(&AlliancesMapOptions::ShowAllianceRoutes) {}
  FIELDS(ShowAllianceRoutesCheckboxView, ReactiveCheckbox, _popupsRef)

 private:
  // Static, so that the answer to the popup needs no pointer to a checkbox that may be gone by
  // then.
  static void ApplyOption(bool isOn) { Single<AlliancesMapOptions>().ShowAllianceRoutes.Set(isOn); }

  void SetEnabled(bool isEnabled) override {
    // Turning off needs no question. Turning on merely opens the popup: the switch is set by Yes,
    // and after No it keeps its old value.
    if (!isEnabled) return ApplyOption(false);
    Popup::Create(_popupsRef->Confirmation())
        .SetTitle(LocalizedString::FromKey("BaseTranslation/Warning"))
        .SetMessage(LocalizedString::FromKey("Alliances/Options/Popup/Confirmation/MainDrawingRoutes/Body"))
        .SetYesAndNo([] { ApplyOption(true); })
        .Show();
  }

  Ref<AlliancesMapOptionsPopupRef> _popupsRef;
};
COMPONENT(ShowAllianceRoutesCheckboxView)

}  // namespace
