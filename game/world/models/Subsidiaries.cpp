/*
 * Copies the records about freezing a hub into the models for it. The eligibility part keeps the
 * outcome of each condition, the details part the amounts and dates, and the staff part goes down
 * from staff group to level, course and characteristic. Nothing is recalculated: prices, fees and
 * outcomes are those of the record.
 */
#include "game/world/models/Subsidiaries.h"

using namespace APIJSON;

// The SevenDays members take the record's 60Days outcomes; no days are counted here.
AffiliateEligibilityDetails::AffiliateEligibilityDetails(const HUBS::EligibilityDetailsFreeze& details)
    : HasMoreThanOneNormalHub{details.hasMoreThanOneNormalHub.isValid},
      PlayerActiveSevenDays{details.playerActive60Days.isValid},
      Income{details.income.isValid},
      BonusNotModifiedSevenDays{details.bonusNotModified60Days.isValid},
      HubNotModifiedSevenDays{details.hubNotModified60Days.isValid},
      HasOnGoingLiveryOrTraining{details.hasOnGoingLiveryOrTraining.isValid},
      Lines{{details.lines.isValid}, {}} {
  // Only the names are kept of the routes in the detail.
  for (const HUBS::RouteDetail& route : details.lines.detail) Lines.RouteNames.push_back(route.name);
}

AffiliateDetails::AffiliateDetails(const HUBS::FreezeDetails& details)
    : Eligible(details.eligible),
      Price(details.freezeCost),
      FrozenIncome(details.frozenIncome),
      ComputeStartDate(details.computationStartDay.GetDateTime()),
      ComputeEndDate(details.computationEndDay.GetDateTime()),
      ComputedGainOnPeriod(details.rawIncome),
      ManagementFeesPercentage(details.feePercent),
      ManagementFeesCost(details.fee),
      RawPrice(details.rawFreezeCost),
      SubsidiesPercentage(details.subventionPercent),
      SubsidiesReduction(details.subvention),
      DaysDuringNoModificationAllowed(details.unmodifiedDays),
      EligibilityDetails(details.eligibilityDetail) {}

namespace {

AffiliateStaffLevel ToLevel(const HUBS::Level& level) {
  AffiliateStaffLevel result{level.label, {}};
  for (const HUBS::CourseData& data : level.courses) {
    // The reference holds only until the next emplace_back, so the course is filled within this
    // round.
    AffiliateStaffCourse& course = result.Courses.emplace_back();
    course.Label = data.label;
    course.Workers = data.workers;
    for (const auto& carac : data.carac) course.Characteristics.push_back({carac.name, carac.label, carac.value});
  }
  return result;
}

}  // namespace

AffiliateStaffIATA::AffiliateStaffIATA(const HUBS::Staff& staff, const HUBS::TotalIata& total)
    : Label(staff.label), Workers(staff.workers) {
  for (const HUBS::Level& level : staff.levels) Levels.push_back(ToLevel(level));
  for (const HUBS::IataCaracLight& carac : staff.carac) {
    // Looks the characteristic up by name in the total's list to get its picture and maximum;
    // label and value remain those of this staff group.
    const HUBS::IataCarac known(carac.name, carac.value, total.carac);
    Characteristics.push_back({carac.label, known.image, carac.value, known.max});
  }
}

AffiliateIATA::AffiliateIATA(const HUBS::Iata& iata)
    : AgencyWorkers(iata.agencyWorker.workers), Recruits(iata.recruits.workers), Total{iata.total.workers, {}} {
  // Each group gets the whole total, because its constructor needs the shared list of
  // characteristics.
  for (const HUBS::Staff& staff : iata.staff) Staffs.emplace_back(staff, iata.total);
  for (const HUBS::IataCarac& carac : iata.total.carac) {
    Total.Characteristics.push_back({carac.label, carac.image, carac.value, carac.max});
  }
}
