#pragma once

#include <string>
#include <string_view>

#include "engine/ui/InputField.h"
#include "game/ui/controls/SpriteStyles.h"
#include "game/ui/footers/FooterLists.h"
#include "game/ui/micro/ConfirmationPopup.h"
#include "game/ui/shared/CustomInputValidator.h"
#include "game/world/records/Hubs.h"

// The name of an aircraft, and the hub at which it is based.
class AircraftConfigurationAircraftDetailsDisplay : public Component {
 public:
  using Hub = APIJSON::DUV_HUBS::Hub;
  static constexpr const char* DefaultName = "default";  // of an aircraft that the player hasn't named
  static constexpr int NoHub = -1;

  // With NoHub the one that was bought last is selected.
  void Init(int hubId, bool disable, const std::string& aircraftName);
  void Init();  // a name alone

  const std::string& AircraftName() const { return _nameInput->Text().empty() ? _previousName : _nameInput->Text(); }
  const Ptr<Hub>& SelectedHub() const { return _selectedHub; }  // none while there is only a frozen one to show
  // Whether there is one; if not, the player is told.
  bool RequireHub() const;
  static std::string GetNameOrEmpty(std::string_view name) { return std::string(name == DefaultName ? "" : name); }

  FIELDS(AircraftConfigurationAircraftDetailsDisplay, Component, _nameInput, _nameValidator, _hubArrow, _hubList,
         _nameStyleApplier, _hubStyleApplier, _disabledStyle)

 private:
  void LoadHubs(bool disable);
  void SelectHub();
  void AddInputListeners();
  void CheckNewAircraftName();
  void SetDisabled(bool disable);

  Ref<Engine::InputField> _nameInput;
  Ref<CustomInputValidator> _nameValidator;
  Ref<Engine::Object> _hubArrow;
  Ref<FooterDynamicList> _hubList;
  Ref<UISpriteStyleApplier> _nameStyleApplier;
  Ref<UISpriteStyleApplier> _hubStyleApplier;
  Ref<UISpriteStyleData> _disabledStyle;

  int _originalHubId = NoHub;
  Ptr<Hub> _selectedHub;
  std::string _previousName;
  LifetimeSlot _inputListener;
  LifetimeSlot _hubListener;
};

namespace AircraftConfigurationConstants::Utils {

inline constexpr const char* HubIncompatibleTitleKey = "ConfirmationPopup/IncompatibleAircraftHub/Title";
inline constexpr const char* HubIncompatibleDescriptionKey = "ConfirmationPopup/IncompatibleAircraftHub/Description";

ConfirmationPopup& OpenHubIncompatibleWarningPopup(Action yesCallback);
// At once where the hub's airport takes that category of aircraft, else after the warning.
void GoOnAtHub(const APIJSON::DUV_HUBS::Hub& hub, int category, Action goOn);

}  // namespace AircraftConfigurationConstants::Utils
