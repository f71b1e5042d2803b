/*
 * Takes the player from a count of idle employees to their retirement and then to a reward popup.
 * The idle popup keeps the figures it was opened with and hands them to the detailed confirmation,
 * or leads to the general staff popup instead. Both confirmations share one retirement call; on
 * success it tells the listeners, closes the popup and shows the reward. The reward's text is
 * built from figures stored on opening, so a confirmation has to be opened with its figures first.
 * The manager registers itself once for the scene and supplies all three popups through its
 * factories.
 */
#include "game/company/staff/Retirement.h"

#include "game/api/ConsumeCalls.h"
#include "game/api/StaffCalls.h"
#include "game/company/FixedRows.h"
#include "game/foundation/text/Wording.h"
#include "game/ui/popups/PopupOpener.h"
#include "game/ui/rewards/RewardPopupManager.h"

COMPONENT(IdleEmployeesPopup)
COMPONENT(AutomaticRetirementPopup)
COMPONENT(AutomaticRetirementWithDetailsPopup)
COMPONENT(AutomaticRetirementPopupManager)

Reward StaffReward(std::string description) {
  return {.description = std::move(description),
          .action = [] { RewardPopupManager::CloseSmallReward(); },
          .buttonArrowVisible = true};
}

// ---------------------------------------------------------------- Idle employees

void IdleEmployeesPopup::Open(const APIJSON::IATA::IATAIdleWorker& idleWorkers) {
  // Kept because OpenAutomaticRetirementPopup needs the retirement figures later, when the button
  // is pressed.
  _idleWorkers = idleWorkers;
  _totalLabel->SetText(
      Wording::WithCount("Popup/PopupNetworkHubList/TooMuchEmployeePanel/TotalEmployeeLabel", idleWorkers.idleWorkers));
  Open();
}

void IdleEmployeesPopup::OpenAutomaticRetirementPopup() {
  if (!IsOpenProperty().Value()) return;  // a second tap while it fades out
  Close();
  AutomaticRetirementPopupManager::AutomaticRetirementWithDetails()->Open(_idleWorkers.retireInformations);
}

void IdleEmployeesPopup::OnManualRetirementButtonPressed() {
  // Ignores a press that comes after the popup has begun to close, so the staff popup is not
  // opened twice.
  if (!IsOpenProperty().Value()) return;
  Close();
  PopupOpener::OpenStaffGeneralInformations();
}

// ---------------------------------------------------------------- Retiring them

void AutomaticRetirementBasePopup::Open(const std::string& overrideTitleTranslationKey, const std::string& spriteName) {
  // Set before the popup opens, so that its button already has an action. The overloads that take
  // figures end in a plain Open(), which arrives here through the default arguments.
  SetAction1([this] { Retire(); });
  ConfirmationPopup::Open(overrideTitleTranslationKey, spriteName);
}

void AutomaticRetirementBasePopup::Retire() {
  Api::StaffCalls::RetireAuto() | SubscribeWithDefaultErrorAndRetryPopup(Lifetime(), [this] {
    // Listeners hear of the success while the popup is still open; closing it and showing the
    // reward come after.
    OnAutomaticRetirementSucceed();
    OnRetirementFinishedActions();
  });
}

void AutomaticRetirementBasePopup::OnRetirementFinishedActions() {
  Close();
  RewardPopupManager::ShowReward(RewardType::Firing, StaffReward(GetRewardDescription()));
}

void AutomaticRetirementPopup::Open(std::int64_t nWorker, std::int64_t savingAmountPerDay) {
  // The reward is described after the server's answer, which brings no figures of its own, so the
  // number is stored now.
  _nWorker = nWorker;
  _employeeCountLabel->SetText(Wording::Count(nWorker));
  _saveAmountLavel->SetText(
      Wording::WithValue("MicroPopup/AutomaticRetirement/SavingPerDay", Wording::PerDay(savingAmountPerDay)));
  _warningLabel->SetText(Wording::WithCount("MicroPopup/AutomaticRetirement/Warning", nWorker));
  Open();
}

std::string AutomaticRetirementPopup::GetRewardDescription() const {
  return Wording::WithCount("MicroPopup/RewardAutomaticRetirement/Description", _nWorker);
}

std::string_view AutomaticRetirementWithDetailsPopup::GetWorkerKey(WorkerLevel level) {
  switch (level) {
    case WorkerLevel::Entry: return "entries";
    case WorkerLevel::Professional: return "professionals";
    case WorkerLevel::Managers: return "managers";
    // Takes in Recruit as well as values outside the enum.
    default: return "recruits";
  }
}

void AutomaticRetirementWithDetailsPopup::Open(const APIJSON::IATA::RetireInformations& retireInformation) {
  _retireInformation = retireInformation;
  for (const WorkerPanel& panel : _workerPanels) {
    // Starts at 0 for each panel, so a level the reply does not mention shows 0 and not an older
    // figure. With 12 under "entries" and 3 under "managers", the professionals' panel shows 0. If
    // a key came twice, the last count would win.
    std::int64_t count = 0;
    for (const APIJSON::IATA::Workers& workers : retireInformation.workers) {
      if (workers.key == GetWorkerKey(panel.level)) count = workers.count;
    }
    SetTextOf(*panel.amountLabel, Wording::Count(count));
  }
  _savingLabel->SetText(Translation("Popup/PopupIATA/Training/Confirm/Retire/Saved/Title") + " " +
                        Wording::PerDay(retireInformation.sparedSalary));
  // The heading for the losses is hidden when nothing is lost.
  _lossesLabel->SetActive(!retireInformation.lostCaracs.empty());
  InitFixedRows(_lostCaracs, retireInformation.lostCaracs);
  Open();
}

// Differs from the base class in showing the reward with a delay, after this popup has been
// closed.
void AutomaticRetirementWithDetailsPopup::OnRetirementFinishedActions() {
  Close();
  RewardPopupManager::ShowRewardPopupWithDelay(RewardType::Firing, StaffReward(GetRewardDescription()));
}

std::string AutomaticRetirementWithDetailsPopup::GetRewardDescription() const {
  std::vector<std::string> groups;
  for (const APIJSON::IATA::Workers& workers : _retireInformation.workers) {
    // Groups keep the order of the reply and its own labels. Counts of 12 and 3 labelled
    // "recruits" and "managers" read "12 recruits, 3 managers".
    groups.push_back(Wording::Count(workers.count) + " " + workers.label);
  }
  return Wording::WithValue("Popup/RetirementReward/Description2", Join(groups, ", "));
}

// ---------------------------------------------------------------- Where they come from

void AutomaticRetirementPopupManager::OnCreated() {
  // A second manager destroys itself and returns before registering, so the first one stays in
  // charge.
  if (SceneSingle<AutomaticRetirementPopupManager>::Registered()) return Object()->Destroy();
  SceneSingle<AutomaticRetirementPopupManager>::Register(this, Wins::First);
}

AutomaticRetirementPopupManager& AutomaticRetirementPopupManager::Instance() {
  return *Ref(SceneSingle<AutomaticRetirementPopupManager>::Registered());
}

AutomaticRetirementWithDetailsPopup* AutomaticRetirementPopupManager::AutomaticRetirementWithDetails() {
  return Instance()._withDetailsFactory.PopupInstance(*Instance().Object());
}

AutomaticRetirementPopup* AutomaticRetirementPopupManager::AutomaticRetirement() {
  return Instance()._simpleFactory.PopupInstance(*Instance().Object());
}

IdleEmployeesPopup* AutomaticRetirementPopupManager::IdleEmployees() {
  return Instance()._idleEmployeesFactory.PopupInstance(*Instance().Object());
}
