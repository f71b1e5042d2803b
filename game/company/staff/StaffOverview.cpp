/*
 * Loads the staff dashboard and shows it as totals, agency workers, own employees and
 * characteristics. It is requested on Init and again after each reset, and a reply replaces the
 * stored dashboard before the panels are drawn from it. Characteristics are capped between those
 * two steps, so the panels read values already limited. The buttons that lead to hiring, training
 * and further information pass on parts of the stored dashboard and do nothing until the first
 * reply has come.
 */
#include "game/company/staff/StaffOverview.h"

#include <algorithm>
#include <cmath>

#include "game/api/ConsumeCalls.h"
#include "game/api/StaffCalls.h"
#include "game/company/staff/IATAConstants.h"
#include "game/foundation/text/Colors.h"
#include "game/foundation/text/Wording.h"
#include "game/ui/popups/PopupOpener.h"

using APIJSON::IATA::IATACarac;
using APIJSON::IATA::IATADashboard;

COMPONENT(StaffGeneralInformationPopup)
FIELDS_DEFINED(StaffGeneralInformationPopup, CVPopupStandard, _positions, _totalSalary, _shares, _subsidiaryBlock,
               _subsidiaryWorkers, _subsidiarySalary, _agencyWorkers, _agencySalary, _agencyMalus, _employees,
               _employeesSalary, _tooManyManagers, _characteristics)

namespace {

// The percentage of all salaries that agency workers cost more than recruits would.
double AgencyMalus(const IATADashboard& dashboard) {
  const StaffPopups::Totals& staff = dashboard.iataStaff;
  // Without salaries there is nothing to compare with, and the division below would be by zero.
  if (staff.totalSalaryPerDay == 0) return 0;
  // The daily cost of one agency worker above that of a recruit, whose salary is read from the
  // first recruits course; the list must have one. At 150 against 100, with 20 agency workers and
  // 10000 in salaries a day, the result is 50 * 20 * 100 / 10000 = 10 percent.
  const double extra =
      static_cast<double>(staff.salaryAgencyWorkers) - dashboard.iataStaffRecruitsCourse.courses.front().salary;
  return extra * static_cast<double>(staff.iataTotalAgencyWorkers) * 100 / static_cast<double>(staff.totalSalaryPerDay);
}

void ApplyCap(IATACarac& carac) {
  const auto cap = static_cast<float>(carac.max);
  // Zero agrees with zero alone, so under a cap of 0 just a value of 0 counts as being at its
  // maximum.
  const bool hasItsSign = (carac.value > 0) == (cap > 0) && (carac.value < 0) == (cap < 0);
  carac.isMax = hasItsSign && std::trunc(std::abs(carac.value)) >= std::abs(cap);
  if (carac.isMax) carac.value = cap;
}

}  // namespace

void StaffGeneralInformationPopup::Init() {
  CVPopupStandard::Init();
  RequestDashboard();
}

void StaffGeneralInformationPopup::StartAfterReset() {
  CVPopupStandard::StartAfterReset();
  RequestDashboard();
}

void StaffGeneralInformationPopup::RequestDashboard() {
  Api::StaffCalls::Dashboard() |
      SubscribeWithDefaultErrorAndRetryPopup(
          Disposable(), [this](const APIJSON::IATA::DashboardResult& reply) { OnDashboardRequestFinished(reply); });
}

void StaffGeneralInformationPopup::OnDashboardRequestFinished(const APIJSON::IATA::DashboardResult& reply) {
  _dashboard = StaffPopups::DashboardOf(reply);
  // Changes the stored values in place, and has to run before ShowCharacteristics, which reads
  // both value and isMax.
  std::ranges::for_each(_dashboard->iataTotalCaracs, &ApplyCap);
  _numberOfAgencyWorkers.SetValue(_dashboard->iataStaff.iataTotalAgencyWorkers);
  ShowTotals();
  ShowAgencyWorkers();
  ShowEmployees();
  ShowCharacteristics();
}

// ---------------------------------------------------------------- Its panels

void StaffGeneralInformationPopup::ShowTotals() const {
  const StaffPopups::Totals& staff = _dashboard->iataStaff;
  _positions->SetText(Wording::Count(staff.iataTotalPositions));
  _totalSalary->SetText(Wording::PerDay(staff.totalSalaryPerDay));
  _shares->SetGaugeValues(
      std::vector{static_cast<float>(staff.iataTotalAgencyWorkers), static_cast<float>(staff.iataTotalWorkers)});
  _subsidiaryBlock->SetActive(staff.iataTotalFrozenWorkers > 0);
  _subsidiaryWorkers->SetText(Wording::Count(staff.iataTotalFrozenWorkers + staff.iataTotalFrozenAgencyWorkers));
  _subsidiarySalary->SetText(Wording::PerDay(staff.totalSalaryFrozenPerDay));
}

void StaffGeneralInformationPopup::ShowAgencyWorkers() const {
  // In percent, and equal to the smallest step of the text, which has one decimal. From here on
  // the figure turns red; a negative one keeps the base colour.
  constexpr double noticeableMalus = 0.1;
  _agencyWorkers->SetText(Wording::Count(_dashboard->iataStaff.iataTotalAgencyWorkers));
  _agencySalary->SetText(Wording::PerDay(_dashboard->iataStaff.totalSalaryAgencyWorkers));
  const double malus = AgencyMalus(*_dashboard);
  _agencyMalus->SetText(Wording::WithValue("Popup/StaffGeneralInformationsPopup/MalusAgency",
                                           Engine::WriteFixed(malus, 1, Culture::OfDevice().numbers)));
  _agencyMalus->SetColor(malus < noticeableMalus ? CVColors::BaseColor : CVColors::NegativeRedColor);
}

void StaffGeneralInformationPopup::ShowEmployees() const {
  const StaffPopups::Totals& staff = _dashboard->iataStaff;
  _employees->SetText(Wording::Count(staff.iataTotalWorkers));
  // The total includes the agency workers' pay, so it is taken off to leave that of the company's
  // own employees.
  _employeesSalary->SetText(Wording::PerDay(staff.totalSalaryPerDay - staff.totalSalaryAgencyWorkers));
  // Counts the domains with too many managers, not the managers. Excesses of 2, 0 and 1 give 2;
  // with none the label is emptied, which also wipes an earlier warning.
  const auto domains = std::ranges::count_if(
      _dashboard->iataStaffCoursesTree, [](const StaffPopups::Domain& domain) { return domain.managersExcess > 0; });
  _tooManyManagers->SetText(domains < 1
                                ? ""
                                : Wording::WithValue("Popup/StaffGeneralInformationsPopup/TooManyManagersInDepartement",
                                                     WriteNumber(domains)));
}

void StaffGeneralInformationPopup::ShowCharacteristics() const {
  for (const IATACarac& carac : _dashboard->iataTotalCaracs) {
    const CaractTotalRow* row = CaractTotalRow::Find(*_characteristics, carac.name);
    // A characteristic that has no row in the layout is passed over.
    if (!row) continue;
    IATAConstants::ApplyCaractValueLabel(*row->valueLabel, carac.value, carac.name, true);
    row->maxLabel->SetActive(carac.isMax);
    // Percentages are held times 100, so a maximum of 1500 reads "/15%"; other maxima are written
    // as they are.
    row->maxValueLabel->SetText(IATAConstants::IsInPourcentage(carac.name) ? Format("/{0}%", carac.max / 100)
                                                                           : Format("/{0}", carac.max));
    // The gauge is filled in percent: 5 of 20 gives 25, and a capped value gives 100. A maximum of
    // 0 gives an empty gauge and avoids dividing by zero.
    row->Object()->RequireDownward<UIGauge>().SetGaugeFill(
        carac.max == 0 ? 0 : 100 * carac.value / static_cast<float>(carac.max));
  }
}

// ---------------------------------------------------------------- Where it leads

void StaffGeneralInformationPopup::GoToHiringPopup() {
  // The parts passed on belong to the dashboard, which does not exist before the first reply.
  if (!_dashboard) return;
  PopupOpener::HashOpenStaffHiring({{"staffData", Shared(&IATADashboard::iataStaff)},
                                    {"staffRecruitCourse", Shared(&IATADashboard::iataStaffRecruitsCourse)}});
}

void StaffGeneralInformationPopup::GoToTrainingPopup() {
  if (!_dashboard) return;
  PopupOpener::HashOpenStaffTrainingHome({{"staffRecruitCourse", Shared(&IATADashboard::iataStaffRecruitsCourse)},
                                          {"staffCoursesTrees", Shared(&IATADashboard::iataStaffCoursesTree)},
                                          {"iataStaff", Shared(&IATADashboard::iataStaff)},
                                          {"iataConfig", Shared(&IATADashboard::iataConfig)},
                                          {"catIndex", 0}});
}

void StaffGeneralInformationPopup::GoToMoreInfoPopup() {
  if (!_dashboard) return;
  // StaffMoreInformationPopup reads these two keys in InitWithParams, so the names must match on
  // both sides.
  PopupOpener::HashOpenStaffMoreInformation(
      {{"salaryGrid", Shared(&IATADashboard::salaryGrid)}, {"iataConfig", Shared(&IATADashboard::iataConfig)}});
}
