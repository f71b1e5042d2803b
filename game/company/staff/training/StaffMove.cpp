/*
 * Works out what a training or retirement would change, and patches the shared dashboard once it
 * has happened. A set target means training, a null one retirement; cost, salary and bonus branch
 * on that. The forecasts only read, so they can run at each move of a slider. The Apply methods
 * are const but write through the move's pointers, so each may run only once per successful
 * request.
 */
#include "game/company/staff/training/StaffMove.h"

#include <algorithm>

#include "game/company/staff/IATAConstants.h"

namespace StaffPopups {
namespace {

// Recruits have no characteristics.
float ImpactOf(const StaffMove& move, const Course& course, std::size_t index) {
  // No impact without a matching characteristic, and no division by a zero threshold.
  if (index >= course.caracArray.size() || move.config->workersThreshold == 0) return 0;
  const APIJSON::IATA::IATACarac& carac = course.caracArray[index];
  // The sign comes from the characteristic's name. With sign 1, 10 workers of 3 points and a
  // threshold of 20 give 1.5.
  const std::int64_t points = move.workers * IATAConstants::GetSignCarac(carac.name) * carac.points;
  return static_cast<float>(static_cast<double>(points) / move.config->workersThreshold);
}

}  // namespace

double StaffMove::Cost() const { return target ? target->trainingCost * static_cast<double>(workers) : 0; }

// Change in daily pay. Retiring 10 at 100 with 4 idle leaves 6 posts for agency workers; at 120
// each that is 720 - 1000 = -280.
std::int64_t StaffMove::SalaryDifference() const {
  const auto ofAll = [this](double salary) { return static_cast<std::int64_t>(salary * static_cast<double>(workers)); };
  if (target) return ofAll(target->salary - origin->salary);
  // Agency workers take the posts that are left.
  return std::max<std::int64_t>(workers - staff->iataTotalIdleWorkers, 0) * staff->salaryAgencyWorkers -
         ofAll(origin->salary);
}

std::int64_t StaffMove::ManagersExcess() const {
  using namespace IATAConstants;
  if (level != Professional) return 0;
  const auto countOf = [this](int index) {
    const Level* found = FindLevel(*domain, index);
    return found ? found->workersOfThisLevel : 0;
  };
  const int led = config->oneManagerManage;
  // Cut to whole managers: 60 and 40 workers at 20 per manager allow 5. With 4 managers, training
  // 3 more gives an excess of 2.
  const std::int64_t allowed = led > 0 ? (countOf(EntryLevel) + countOf(Professional)) / led : 0;
  return std::max<std::int64_t>(countOf(Manager) + workers - allowed, 0);
}

float StaffMove::BonusDelta(std::size_t index) const {
  // What the target adds less what the origin loses; in retirement only the loss remains.
  return (target ? ImpactOf(*this, *target, index) : 0) - ImpactOf(*this, *origin, index);
}

float StaffMove::BonusAfter(std::size_t index) const {
  return domain->totalCaracArrayForThisDomain[index].value + BonusDelta(index);
}

int StaffMove::DeltaBonusInt(std::size_t index) const {
  // Both values are cut before subtracting, so the result matches whole points; the clamp keeps
  // the cast within int.
  const auto whole = [](float value) { return static_cast<int>(std::clamp(value, -1e9f, 1e9f)); };
  return whole(BonusAfter(index)) - whole(domain->totalCaracArrayForThisDomain[index].value);
}

void StaffMove::ApplyTraining() const {
  if (Level* next = FindLevel(*domain, level + 1)) next->hasTraining = true;
  // Workers of higher levels stay in their counts and only the next level is marked; recruits
  // leave theirs at once.
  if (level != IATAConstants::Recruit) return;
  recruits->hasTraining = true;
  origin->recruitsInTraining += workers;
  origin->workers -= workers;
}

void StaffMove::ApplyRetirement() const {
  // Must come before the idle workers are reduced, because SalaryDifference reads them.
  staff->totalSalaryPerDay += SalaryDifference();
  staff->iataTotalWorkers -= workers;
  staff->iataTotalIdleWorkers = std::max<std::int64_t>(staff->iataTotalIdleWorkers - workers, 0);
  origin->workers -= workers;
  domain->workersOfThisDomain -= workers;
  if (Level* own = FindLevel(*domain, level)) own->workersOfThisLevel -= workers;
  // BonusDelta doesn't read the values changed here, so the order of the loop doesn't matter.
  for (std::size_t i = 0; APIJSON::IATA::IATACarac & carac : domain->totalCaracArrayForThisDomain)
    carac.value += BonusDelta(i++);
  if (level == IATAConstants::Manager)
    domain->managersExcess = std::max<std::int64_t>(domain->managersExcess - workers, 0);
}

}  // namespace StaffPopups
