/*
 * Declares a popup that keeps one dashboard reply and lends parts of it to other popups.
 * RequestDashboard and OnDashboardRequestFinished are the two halves of one request, and the Show
 * methods are const, so they can't replace the dashboard they present. Parts are lent through
 * Shared, so a change made through such a part shows up in this popup's dashboard too.
 */
#pragma once

#include <cstdint>

#include "game/company/staff/StaffPopups.h"
#include "game/ui/controls/UIGauge.h"
#include "game/ui/popups/CVPopupStandard.h"

// "Staff General Informations": who works for the airline, what that costs and what it brings.
class StaffGeneralInformationPopup : public CVPopupStandard {
 public:
  void Init() override;
  void StartAfterReset() override;

  // Nothing happens before the first dashboard.
  void GoToHiringPopup();
  void GoToTrainingPopup();
  void GoToMoreInfoPopup();

  const ReadOnlyProperty<std::int64_t>& NumberOfAgencyWorkers() const { return _numberOfAgencyWorkers; }

  FIELDS_DECLARED(StaffGeneralInformationPopup)
  OPERATIONS(StaffGeneralInformationPopup, GoToHiringPopup, GoToTrainingPopup, GoToMoreInfoPopup)

 private:
  void RequestDashboard();
  void OnDashboardRequestFinished(const APIJSON::IATA::DashboardResult& reply);
  void ShowTotals() const;
  void ShowAgencyWorkers() const;
  void ShowEmployees() const;
  void ShowCharacteristics() const;
  template <class Part>
  Ptr<Part> Shared(Part APIJSON::IATA::IATADashboard::*part) const {
    // Dereferences the dashboard, so it must be there already. The result owns a share of the
    // whole dashboard: a popup that still holds a part stays valid after this one takes a newer
    // reply.
    return StaffPopups::PartOf(_dashboard, (*_dashboard).*part);
  }

  Ref<Engine::Label> _positions;
  Ref<Engine::Label> _totalSalary;
  Ref<GaugeDiagram> _shares;  // of employees and agency workers
  Ref<Engine::Object> _subsidiaryBlock;
  Ref<Engine::Label> _subsidiaryWorkers;
  Ref<Engine::Label> _subsidiarySalary;
  Ref<Engine::Label> _agencyWorkers;
  Ref<Engine::Label> _agencySalary;
  Ref<Engine::Label> _agencyMalus;
  Ref<Engine::Label> _employees;
  Ref<Engine::Label> _employeesSalary;
  Ref<Engine::Label> _tooManyManagers;
  Ref<Engine::Object> _characteristics;

  Ptr<APIJSON::IATA::IATADashboard> _dashboard;
  Property<std::int64_t> _numberOfAgencyWorkers;
};
