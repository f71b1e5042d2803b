/*
 * Turns a reply into a dashboard that popups can share, and looks up levels by index within
 * bounds.
 */
#include "game/company/staff/StaffPopups.h"

namespace StaffPopups {

Ptr<APIJSON::IATA::IATADashboard> DashboardOf(const APIJSON::IATA::DashboardResult& reply) {
  const auto dashboard = Make<APIJSON::IATA::IATADashboard>(reply.iataDashboard);
  // Code that takes the recruits' first course needs no check for an empty list.
  if (auto& courses = dashboard->iataStaffRecruitsCourse.courses; courses.empty()) courses.emplace_back();
  return dashboard;
}

Level* FindLevel(Domain& domain, int level) {
  // The signed size lets a level be compared without conversion; -1 gives null.
  return level >= 0 && level < std::ssize(domain.levels) ? &domain.levels[static_cast<std::size_t>(level)] : nullptr;
}

}  // namespace StaffPopups
