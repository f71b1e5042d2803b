/*
 * Lets the player choose a start hour and a class, and hands both to the weekly flights, which do
 * the planning. OnStart offers the hours and takes the default one, and InitializePopup ties each
 * class button to a launch. SetAvailabilities then locks the classes that have no demand left and
 * hides the start controls when none has any.
 */
#include "game/planning/popups/AutoPlanningPopup.h"

#include <numeric>

#include "game/foundation/text/LocalizationHelper.h"
#include "game/ui/controls/SpriteStyles.h"
#include "game/world/AirlineInfo.h"

COMPONENT(PlanningAutoPlanningPopup)

void PlanningAutoPlanningPopup::OnStart() {
  MicroPopup::OnStart();
  // One entry for each hour from 0 to 23, added in order, so an entry's index is its hour.
  // SelectStartTime relies on this: index 7 means a start at 7.
  for (int hour = 0; hour < OneDay / OneHour; ++hour) {
    _startTimePopupList->AddItem(LocalizationHelper::GetLocalizedHour(hour, 0, false));
  }
  _startTimePopupList->Set(_startTimePopupList->items[DefaultStartHour].Text, false);
  SelectStartTime();
}

void PlanningAutoPlanningPopup::SelectStartTime() {
  // A negative index means that nothing is selected; the earlier hour and its label are kept.
  if (_startTimePopupList->IndexValue() < 0) return;
  _currentStartTime = _startTimePopupList->IndexValue();
  _startTimeLabel->SetText(*_startTimePopupList->Value());
}

void PlanningAutoPlanningPopup::InitializePopup(const std::string& titleKey, const std::string& spriteName) {
  MicroPopup::InitializePopup(titleKey, spriteName);
  for (const ClassName className : {Eco, Business, First, Cargo}) {
    _classButtons.at(className)->Clicked().Add(Disposable(), [this, className] { LaunchAutoPlanning(className); });
  }
}

void PlanningAutoPlanningPopup::SetAvailabilities(const std::array<Demand, DaysInAWeek>& remainingDemand) {
  // The days are added up, so demand on a single day is enough: eco at 0 on six days and 40 on the
  // seventh gives 40, and the class stays open.
  const Demand week = std::accumulate(remainingDemand.begin(), remainingDemand.end(), Demand());
  SetAvailable(Eco, week.eco > 0);
  SetAvailable(Business, week.business > 0);
  SetAvailable(First, week.first > 0);
  // Cargo needs more than demand: the airline must have cargo too.
  SetAvailable(Cargo, week.cargo > 0 && Single<AirlineInfo>().HasCargo());

  const bool hasDemand = std::max({week.eco, week.business, week.first, week.cargo}) > 0;
  UpdatePopupContentLabelWithKey(hasDemand ? "Popup/PlanningWeeklyFlightsPopup/AutoPlanningPopup/Description"
                                           : "Popup/PlanningWeeklyFlightsPopup/AutoPlanningPopup/NoRemainingDemand");
  _autoPlanningStartContainer->SetActive(hasDemand);
}

void PlanningAutoPlanningPopup::SetAvailable(ClassName className, bool available) {
  Engine::Button& button = *_classButtons.at(className);
  button.SetInteractable(available);
  button.Object()->Require<UIStateSwitcher>().SetState(available ? UIStateSwitcher::State::Normal
                                                                 : UIStateSwitcher::State::Locked);
  button.Object()->Require<Engine::Image>().SetGradient(available ? _topUnlocked : _topLocked,
                                                        available ? _bottomUnlocked : _bottomLocked);
}

void PlanningAutoPlanningPopup::LaunchAutoPlanning(ClassName className) {
  _planningWeeklyFlights->LaunchAutoPlanning(className, _currentStartTime);
  Close();
}
