#pragma once

#include <string>

#include "engine/ui/Button.h"
#include "engine/ui/Graphic.h"
#include "game/world/records/FleetMaintenance.h"

// One haul, which the player switches on and off. In a check of many aircraft it shows them and their prices too.
class MaintenanceAircraftTypeDisplay : public Component {
 public:
  enum class AircraftType { SH = 0, MH = 1, LH = 2 };
  friend ENUM_NAMES(AircraftType, SH, MH, LH);

  static std::string AircraftTypeToTranslationKey(AircraftType type, bool shortcut);  // below "BaseTranslation/"
  static std::string WriteHaulCount(std::int64_t count, const std::string& haul);

  Signal<> OnToggled;

  void Init(APIJSON::MAINTENANCE::AircraftType aircraft);  // without any it can't be switched on
  const APIJSON::MAINTENANCE::AircraftType& Aircraft() const { return _aircraft; }
  bool IsEnable() const { return _isEnable; }
  void Enable(bool isEnable);
  void Toggle();
  void OpenAircraftListPopup();

  FIELDS(MaintenanceAircraftTypeDisplay, Component, _type, _typeLabel, _checkAPrice, _checkDPrice, _toggleMark,
         _toggleButton, _details, _selectedMark)
  OPERATIONS(MaintenanceAircraftTypeDisplay, Toggle, OpenAircraftListPopup)

 private:
  AircraftType _type = AircraftType::SH;
  Ref<Engine::Object> _toggleMark, _selectedMark;
  // For Init.
  Ref<Engine::Label> _typeLabel, _checkAPrice, _checkDPrice;
  Ref<Engine::Button> _toggleButton;
  Ref<Engine::Object> _details;

  bool _isEnable = false;
  APIJSON::MAINTENANCE::AircraftType _aircraft;
};

// "1,200 $" in every language.
std::string WriteCheckPrice(std::int64_t dollars);
