#pragma once

#include <string>

#include "game/foundation/Engine.h"
#include "game/world/records/StaffDashboard.h"

// What the popups of the staff have in common. They all work on the overview's last dashboard, and some patch it: their
// parameters are Ptr of its parts, never copies.
namespace StaffPopups {

using Totals = APIJSON::IATA::IATAStaff;
using Domain = APIJSON::IATA::IATAStaffCoursesTree;
using Domains = std::vector<Domain>;
using Level = APIJSON::IATA::IATALevel;  // that of the recruits has one course, always
using Course = APIJSON::IATA::IATACourses;
using Config = APIJSON::IATA::IATAConfig;
using Salaries = std::vector<APIJSON::IATA::SalaryGrid>;

// It keeps the whole alive.
template <class Whole, class Part>
Ptr<Part> PartOf(const Ptr<Whole>& whole, Part& part) {
  return std::shared_ptr<Part>(whole.Shared(), &part);
}

Ptr<APIJSON::IATA::IATADashboard> DashboardOf(const APIJSON::IATA::DashboardResult& reply);

// Null when the domain doesn't have it.
Level* FindLevel(Domain& domain, int level);

}  // namespace StaffPopups
