#pragma once

#include <array>

#include "game/planning/week/PlanningWeeklyFlights.h"
#include "game/ui/micro/MicroPopup.h"
#include "game/ui/pickers/UIPopupListCustom.h"

// Asks which class automatic planning is to fill, and from which hour of each day: "planning/popups/autoplanning".
class PlanningAutoPlanningPopup : public MicroPopup {
 public:
  enum ClassName { Eco, Business, First, Cargo };
  static constexpr int DefaultStartHour = 1;

  // Right after Open. A class without demand in the whole week is locked.
  void SetAvailabilities(const std::array<Demand, DaysInAWeek>& remainingDemand);
  void SelectStartTime();
  void LaunchAutoPlanning(ClassName className);

  FIELDS(PlanningAutoPlanningPopup, MicroPopup, _autoPlanningStartContainer, _startTimePopupList, _startTimeLabel,
         _classButtons, _planningWeeklyFlights, _topLocked, _bottomLocked, _topUnlocked, _bottomUnlocked)
  OPERATIONS(PlanningAutoPlanningPopup, SelectStartTime)

 private:
  void OnStart() override;
  void InitializePopup(const std::string& titleKey, const std::string& spriteName) override;
  void SetAvailable(ClassName className, bool available);

  Ref<Engine::Object> _autoPlanningStartContainer;
  Ref<UIPopupListCustom> _startTimePopupList;
  Ref<Engine::Label> _startTimeLabel;
  std::vector<Ref<Engine::Button>> _classButtons;  // by ClassName, each with a normal and a locked state
  Ref<PlanningWeeklyFlights> _planningWeeklyFlights;
  Color _topLocked = Color::White();
  Color _bottomLocked = Color::FromBytes(213, 213, 213);
  Color _topUnlocked = Color::FromBytes(229, 237, 248);
  Color _bottomUnlocked = Color::FromBytes(102, 147, 178);

  int _currentStartTime = DefaultStartHour;
};
