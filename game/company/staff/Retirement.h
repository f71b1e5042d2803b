/*
 * Declares the popups for idle employees, two confirmations for retiring them, and the manager
 * that hands the popups out. The confirmations share a base class that owns the server call and
 * its success signal, while each supplies its own figures and reward text. One is opened with a
 * number of workers and a saving, the other with the full retirement information. Callers get a
 * popup from the manager's static methods and then call the Open that takes its data.
 */
#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "game/company/staff/IATAConstants.h"
#include "game/ui/micro/HomePopupManager.h"
#include "game/ui/rewards/RewardPopups.h"

// Employees who have lost their posts, and retiring them all at once. After a sale whose reply has some:
//
//   AutomaticRetirementPopupManager::IdleEmployees()->Open(reply.iata);

class IdleEmployeesPopup : public MicroPopup {
 public:
  using MicroPopup::Open;
  // Copies the reply's data, so the caller need not keep it alive.
  void Open(const APIJSON::IATA::IATAIdleWorker& idleWorkers);
  // Closes this popup and opens the detailed confirmation with the figures given to Open.
  void OpenAutomaticRetirementPopup();
  void OnManualRetirementButtonPressed();

  FIELDS(IdleEmployeesPopup, MicroPopup, _totalLabel)
  OPERATIONS(IdleEmployeesPopup, Close, OpenAutomaticRetirementPopup, OnManualRetirementButtonPressed)

 private:
  Ref<Engine::Label> _totalLabel;
  APIJSON::IATA::IATAIdleWorker _idleWorkers;
};

class AutomaticRetirementBasePopup : public ConfirmationPopup {
 public:
  // Fires once the server has accepted the retirement, before the popup closes and the reward is
  // shown.
  Signal<> OnAutomaticRetirementSucceed;

  // A derived class that declares its own Open would hide this one, hence the using declarations
  // below.
  void Open(const std::string& overrideTitleTranslationKey = "", const std::string& spriteName = "") override;

  FIELDS(AutomaticRetirementBasePopup, ConfirmationPopup)

 protected:
  // Runs after the success signal. By default it closes the popup and shows the reward; an
  // override has to do both itself.
  virtual void OnRetirementFinishedActions();
  // Called after the retirement, so it must draw on what the derived class stored when it was
  // opened.
  virtual std::string GetRewardDescription() const = 0;

 private:
  void Retire();
};

// For the training screens.
class AutomaticRetirementPopup : public AutomaticRetirementBasePopup {
 public:
  using AutomaticRetirementBasePopup::Open;
  void Open(std::int64_t nWorker, std::int64_t savingAmountPerDay);

  FIELDS(AutomaticRetirementPopup, AutomaticRetirementBasePopup, _employeeCountLabel, _saveAmountLavel, _warningLabel)

 private:
  std::string GetRewardDescription() const override;

  Ref<Engine::Label> _employeeCountLabel;
  Ref<Engine::Label> _saveAmountLavel;
  Ref<Engine::Label> _warningLabel;
  // Set by Open and read again for the reward; 0 until then.
  std::int64_t _nWorker = 0;
};

// After a sale: who would go, and what would be lost with them.
class AutomaticRetirementWithDetailsPopup : public AutomaticRetirementBasePopup {
 public:
  enum class WorkerLevel { Recruit, Entry, Professional, Managers };
  friend ENUM_NAMES(WorkerLevel, Recruit, Entry, Professional, Managers);

  // One label in the layout and the level whose count it shows.
  struct WorkerPanel {
    Ref<Engine::Object> amountLabel;  // or what has it as its first one
    WorkerLevel level = WorkerLevel::Recruit;
    FIELDS(WorkerPanel, void, amountLabel, level)
  };

  using AutomaticRetirementBasePopup::Open;
  void Open(const APIJSON::IATA::RetireInformations& retireInformation);
  // The key under which the reply lists a level. The views point to string literals, so they stay
  // valid.
  static std::string_view GetWorkerKey(WorkerLevel level);

  FIELDS(AutomaticRetirementWithDetailsPopup, AutomaticRetirementBasePopup, _workerPanels, _savingLabel, _lossesLabel,
         _lostCaracs)

 private:
  void OnRetirementFinishedActions() override;
  std::string GetRewardDescription() const override;

  // Matched to the reply by level and not by position, so the panels may stand in any order.
  std::vector<WorkerPanel> _workerPanels;
  Ref<Engine::Label> _savingLabel;
  Ref<Engine::Object> _lossesLabel;
  std::vector<Ref<StaffIATACaracValueDisplay>> _lostCaracs;
  // A copy, because the reward lists these groups after the confirmation, when the caller's data
  // may be gone.
  APIJSON::IATA::RetireInformations _retireInformation;
};

using AutomaticRetirementWithDetailsPopupFactory = HomePopupFactory<AutomaticRetirementWithDetailsPopup>;
using AutomaticRetirementPopupFactory = HomePopupFactory<AutomaticRetirementPopup>;
using IdleEmployeesPopupFactory = HomePopupFactory<IdleEmployeesPopup>;

// The layout "company/staff/retirementpopups", in the main scene. Without it each throws MissingReference.
class AutomaticRetirementPopupManager : public Component {
 public:
  // These three are static and find the registered manager themselves, so callers need no
  // reference to it.
  static AutomaticRetirementWithDetailsPopup* AutomaticRetirementWithDetails();
  static AutomaticRetirementPopup* AutomaticRetirement();
  static IdleEmployeesPopup* IdleEmployees();

  FIELDS(AutomaticRetirementPopupManager, Component, _withDetailsFactory, _simpleFactory, _idleEmployeesFactory)

 protected:
  void OnCreated() override;

 private:
  static AutomaticRetirementPopupManager& Instance();

  AutomaticRetirementWithDetailsPopupFactory _withDetailsFactory;
  AutomaticRetirementPopupFactory _simpleFactory;
  IdleEmployeesPopupFactory _idleEmployeesFactory;
};

// Of a hiring or a retirement: its button only closes it.
Reward StaffReward(std::string description);
