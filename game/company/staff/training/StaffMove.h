#pragma once

#include <cstdint>
#include <vector>

#include "game/company/staff/StaffPopups.h"

namespace StaffPopups {

// So many employees of one course are trained into one of the next level, or retired: what that would do.
struct StaffMove {
  int level = 0;  // that they have now
  Ptr<Domain> domain;
  Ptr<Level> recruits;  // only when they are recruits
  Ptr<Course> origin;
  Ptr<Course> target;  // none for a retirement
  Ptr<Totals> staff;
  Ptr<Config> config;
  std::int64_t workers = 0;

  double Cost() const;
  std::int64_t SalaryDifference() const;  // a day
  std::int64_t ManagersExcess() const;    // after a training

  // Of the domain's characteristic with that index.
  float BonusDelta(std::size_t index) const;
  float BonusAfter(std::size_t index) const;
  int DeltaBonusInt(std::size_t index) const;  // in the whole points that are shown

  // Once the server has agreed: the shared records say so until the next dashboard.
  void ApplyTraining() const;
  void ApplyRetirement() const;
};

}  // namespace StaffPopups
