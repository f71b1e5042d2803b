// From which wear on the server checks aircraft by itself, haul by haul.
#include "game/api/ConsumeCalls.h"
#include "game/api/MaintenanceCalls.h"
#include "game/fleet/condition/Checks.h"
#include "game/fleet/maintenance/HaulDisplay.h"
#include "game/foundation/text/NumberPatterns.h"
#include "game/foundation/text/Texts.h"
#include "game/foundation/text/Wording.h"
#include "game/ui/controls/Sliders.h"
#include "game/ui/micro/HomePopupManager.h"
#include "game/ui/popups/CVPopupStandard.h"
#include "game/ui/rewards/RewardPopupManager.h"

namespace {

// The slider's position 1 is the lowest threshold that the server allows.
class AutomaticMaintenanceData : public Component {
 public:
  void Init(bool isActive, float wear, float minValue) {
    // Stored before the slider is set, because Value() reads it as soon as a Changed callback
    // updates the labels.
    _minValue = minValue;
    _toggle->Enable(isActive);
    _minLabel->SetText(Percent(minValue));
    const float span = MaxValue - minValue;
    // The scale runs backwards: with a minimum of 20 and a wear of 40, 1 - 20 / 80 gives position
    // 0.75. Wear outside the range is clamped to an end, and a minimum of 100 leaves no span, so
    // position 1 is used instead of dividing by zero.
    _slider->Set(span > 0 ? std::clamp(1 - (wear - minValue) / span, 0.f, 1.f) : 1);
    // Called directly as well, so the labels are right even if setting the slider raises no
    // Changed.
    UpdateValues();
  }

  bool IsSelected() const { return _toggle->IsEnable(); }
  // Reverses the calculation in Init: position 0.75 with a minimum of 20 gives 20 + 0.25 * 80 =
  // 40. Position 0 gives 100.
  float Value() const { return _minValue + (1 - _slider->PercentageValue()) * (MaxValue - _minValue); }

 private:
  static constexpr float MaxValue = 100;

  Ref<MaintenanceAircraftTypeDisplay> _toggle;
  Ref<Engine::Label> _wearLabel, _thumbLabel, _minLabel;
  Ref<BetterUISlider> _slider;
  FIELDS(AutomaticMaintenanceData, Component, _toggle, _wearLabel, _thumbLabel, _minLabel, _slider)

  static std::string Percent(float wear) { return WriteByPattern(wear, "0") + "%"; }

  void OnCreated() override {
    _slider->Changed().Add(Lifetime(), [this] { UpdateValues(); });
  }

  void UpdateValues() const {
    _thumbLabel->SetText(Percent(Value()));
    _wearLabel->SetText(Wording::Sentence("Popup/PopupMaintenanceMultiple/FirstFilter/Wear/Slider/Detail",
                                          {{"#VALUE#", Percent(Value())}}));
  }

  float _minValue = 0;
};
COMPONENT(AutomaticMaintenanceData)

class AutomaticMaintenance : public CVPopupStandard {
  // The values index _data, so its entries must be in the order short, medium, long.
  enum Haul { Short, Medium, Long };

  std::vector<Ref<AutomaticMaintenanceData>> _data;  // by haul
  Ref<Engine::Object> _settings;
  Ref<Engine::Button> _confirmButton;
  FIELDS(AutomaticMaintenance, CVPopupStandard, _data, _settings, _confirmButton)
  OPERATIONS(AutomaticMaintenance, Confirm)

  // Settings that the player hasn't seen can't take the place of the stored ones.
  void SetParameters() override {
    CVPopupStandard::SetParameters();
    _settings->SetActive(false);
    _confirmButton->SetInteractable(false);
    // Only a successful reply leads to Show; after a failure the settings stay hidden and the
    // button disabled.
    Api::MaintenanceCalls::MaintenanceAutoGet() |
        SubscribeWithDefaultErrorAndRetryPopup(
            Disposable(),
            [this](const APIJSON::MAINTENANCE::MaintenanceAutoResult& reply) { Show(reply.maintenanceAuto); });
  }

  void Show(const APIJSON::MAINTENANCE::MaintenanceAuto& stored) const {
    _settings->SetActive(true);
    _data.at(Short)->Init(stored.shortHaulActiv, stored.shortHaulWear, stored.minValueOfWear);
    _data.at(Medium)->Init(stored.mediumHaulActiv, stored.mediumHaulWear, stored.minValueOfWear);
    _data.at(Long)->Init(stored.longHaulActiv, stored.longHaulWear, stored.minValueOfWear);
    // Enabled last, when all three hauls hold stored values. Send relies on this when it indexes
    // _data without a bounds check.
    _confirmButton->SetInteractable(true);
  }

  bool IsAnyActive() const {
    return std::ranges::any_of(_data, [](const auto& haul) { return haul->IsSelected(); });
  }

  void Confirm() {
    // With at least one haul selected the settings are sent at once. Selecting none switches
    // automatic checks off for all hauls, so the player has to confirm that first.
    if (IsAnyActive()) return Send();
    ConfirmationPopup& question = *HomePopupManager::ConfirmationPopup();
    question.UpdatePopupContentLabelWithKey("MicroPopup/MaintenanceAuto/Confirm/Desc");
    question.SetAction1(Action(this, &AutomaticMaintenance::Send));
    question.Open("MicroPopup/RewardPopup/MaintenanceAuto/Title");
  }

  void Send() {
    Checks::CloseQuestion();
    // Worked out before the request and captured by value, so the message fits what was sent even
    // if a toggle changes before the reply. It stays empty unless all hauls are off.
    const std::string description =
        IsAnyActive() ? "" : Translation("MicroPopup/RewardPopup/MaintenanceAuto/Remove/Description");
    // Thresholds of unselected hauls are sent too, each with its flag.
    Api::MaintenanceCalls::MaintenanceAutoPost(_data[Short]->Value(), _data[Short]->IsSelected(),
                                               _data[Medium]->Value(), _data[Medium]->IsSelected(),
                                               _data[Long]->Value(), _data[Long]->IsSelected()) |
        SubscribeWithDefaultErrorAndRetryPopup(Lifetime(), [description] {
          // It closes all popups first.
          RewardPopupManager::ShowRewardPopupWithDelay(RewardType::MaintenanceAuto,
                                                       {.description = description, .buttonArrowVisible = true});
        });
  }
};
COMPONENT(AutomaticMaintenance)

}  // namespace
