#include "engine/ui/Graphic.h"
#include "game/foundation/settings/API_CV_Info.h"
#include "game/foundation/text/Clocks.h"
#include "game/foundation/text/Culture.h"
#include "game/foundation/text/Texts.h"
#include "game/world/AirlineInfo.h"

// What the home page tells at a glance.

namespace {

// Day and hour in the game, and whether they run faster than the player's.
class InGameClockView : public Component {
  static constexpr double RefreshViewRateSec = 2;

  Ref<Engine::Label> _hoursLabel;
  Ref<Engine::Object> _speedTimeIndicator;  // may be missing
  FIELDS(InGameClockView, Component, _hoursLabel, _speedTimeIndicator)

  void OnEnabled() override {
    LocalizationManagerExtensions::OnLanguageChanged() | Subscribe(EnabledLifetime(), [this] { Refresh(); });
    Interval(RealSeconds(RefreshViewRateSec)) | Subscribe(EnabledLifetime(), [this] { Refresh(); });
  }
  void Refresh() {
    const char* pattern = LocalizationHelper::IsEnglish() ? "hh:mm tt ddd MM/dd/yyyy" : "HH:mm ddd dd/MM/yyyy";
    _hoursLabel->SetText(Culture::OfPlayer().Write(Single<GameTime>().Time(), pattern));
    if (_speedTimeIndicator) _speedTimeIndicator->SetActive(API_CV_Info::IsSpeed());
  }
};
COMPONENT(InGameClockView)

// Whose airline it is. HomePageProfilePicture shows him.
class AirlineView : public Component {
  Ref<Engine::Label> _name;
  FIELDS(AirlineView, Component, _name)

  void OnEnabled() override {
    Single<AirlineInfo>().AirlineInfoProperty() |
        Subscribe(EnabledLifetime(), [this] { _name->SetText(Single<AirlineInfo>().Username()); });
  }
};
COMPONENT(AirlineView)

}  // namespace
