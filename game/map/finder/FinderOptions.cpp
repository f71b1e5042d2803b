/*
 * Puts the finder's options before the player and keeps the step between durations. A click on a
 * step button goes to the shared RoutesFinderMapOptions, which replaces an unknown step by the
 * default, publishes it and stores it. The selector mark listens to the published step, so it
 * moves whoever set it. The checkboxes reach the same object through pointers to its getters and
 * setters.
 */
#include "game/map/finder/FinderOptions.h"

#include "game/foundation/text/Texts.h"
#include "game/ui/controls/OlderButtons.h"
#include "game/ui/views/View.h"

namespace {

// A stored 45 or 0 gives way to the preference's default before it can reach code that divides by
// the step.
int KnownStep(int minutes) {
  const bool isKnown = minutes == 15 || minutes == 30 || minutes == 60 || minutes == 120;
  return isKnown ? minutes : SettingsPlayerPrefs::DurationSelectionFinder.DefaultValue();
}

using Finding = RoutesFinderMapOptions;
using FindingCheckbox = MapOptionCheckbox<Finding>;
VIEW("RoutesFinderAutoFocusCheckboxView", FindingCheckbox, &Finding::AutoFocus, &Finding::SetAutoFocus)
VIEW("RoutesFinderDisplayOwnedHubsCheckboxView", FindingCheckbox, &Finding::DisplayOwnedHubs,
     &Finding::SetDisplayOwnedHubs)

class RoutesFinderRoundTripDurationStepOptionButtonView : public RazezurudButton {
  int _stepValueMin = 60;
  Ref<Engine::Label> _label;
  FIELDS(RoutesFinderRoundTripDurationStepOptionButtonView, RazezurudButton, _stepValueMin, _label)

  static std::string FormatTime(int minutes) {
    // 120 gives hours alone and 15 gives minutes alone; 65 would give 1 hour and 05, as the
    // minutes are padded to two digits.
    std::string text;
    if (minutes > 59) text += WriteNumber(minutes / 60) + " " + Translation("Duration/Hour/Short");
    if (const int rest = minutes % 60; rest > 0) {
      text += WriteNumber(rest, {.minIntegerDigits = 2}) + " " + Translation("Duration/Minute/Short");
    }
    return text;
  }

  // The language may have changed since it was last seen.
  void OnEnabled() override { _label->SetText(FormatTime(_stepValueMin)); }
  void ClickAction() override { Finding::Instance().SetDurationSelectionMinutesMultiplier(_stepValueMin); }
};
COMPONENT(RoutesFinderRoundTripDurationStepOptionButtonView)

// The mark of the chosen step.
class RoutesFinderRoundTripDurationStepOptionSelectorView : public Component {
  Ref<Engine::Rect> _15MinItem;
  Ref<Engine::Rect> _30MinItem;
  Ref<Engine::Rect> _60MinItem;
  Ref<Engine::Rect> _120MinItem;
  FIELDS(RoutesFinderRoundTripDurationStepOptionSelectorView, Component, (_15MinItem, "item15"), (_30MinItem, "item30"),
         (_60MinItem, "item60"), (_120MinItem, "item120"))

  void OnStart() override {
    Finding::Instance().DurationSelectionMinutesMultiplier() | Subscribe(Lifetime(), [this](int step) {
      // Any step other than 15, 30 and 60 lands on the item of 120.
      const auto& item = step == 15 ? _15MinItem : step == 30 ? _30MinItem : step == 60 ? _60MinItem : _120MinItem;
      Engine::Rect::Of(*this).SetPosition(item->Position());
    });
  }
};
COMPONENT(RoutesFinderRoundTripDurationStepOptionSelectorView)

}  // namespace

RoutesFinderMapOptions::RoutesFinderMapOptions()
    : _step(KnownStep(SettingsPlayerPrefs::DurationSelectionFinder.Value())) {}

void RoutesFinderMapOptions::SetDurationSelectionMinutesMultiplier(int minutes) {
  _step.SetValue(KnownStep(minutes));
  // Stores the checked step, not the argument, so a refused value is not written.
  SettingsPlayerPrefs::DurationSelectionFinder.SetValue(_step.Value());
}
