/*
 * Turns the staff dashboard into texts for a funnel and sends training orders. StoreFunnelTexts is
 * attached to the Dashboard call in the header, whereas Train is called directly, because its
 * worker count must first be packed and encoded.
 */
#include "game/api/StaffCalls.h"

#include <algorithm>

#include "game/api/Doors.h"
#include "game/api/IdValuePayload.h"
#include "game/foundation/text/Secrets.h"
#include "game/foundation/text/Wording.h"
#include "game/world/DataContainer.h"

namespace Api::StaffCalls {

namespace {

bool IsFunnelOpen(std::string_view label) {
  const auto& funnels = Single<DataContainer>().FunnelList();
  return std::any_of(funnels.begin(), funnels.end(), [&](const auto& funnel) { return funnel.label == label; });
}

}  // namespace

void StoreFunnelTexts(const IATA::DashboardResult& reply) {
  const IATA::IATALevel& recruits = reply.iataDashboard.iataStaffRecruitsCourse;
  // The test for an empty list protects front() below. Without the open funnel nothing is stored
  // either.
  if (recruits.courses.empty() || !IsFunnelOpen("iata_agency_worker")) return;

  const IATA::IATACourses& course = recruits.courses.front();
  const IATA::IATAStaff& staff = reply.iataDashboard.iataStaff;
  const auto agencyWorkers = static_cast<float>(staff.iataTotalAgencyWorkers);
  const auto perDay = [](const std::string& cost) { return Wording::WithValue("BaseTranslation/CostPerDay", cost); };
  Doors::StoreFunnelText("#N_RECRUITS", WriteNumber(recruits.workersOfThisLevel));
  Doors::StoreFunnelText("#HIRING_COST", Wording::Dollars(course.trainingCost * agencyWorkers));
  // Both salary texts are reckoned over the agency workers, so that they compare the same
  // headcount: 10 workers at 30 and at 20 give 300 and 200 a day.
  Doors::StoreFunnelText("#SALARY_COST_AGENCY_PER_DAY",
                         perDay(WriteNumber(staff.iataTotalAgencyWorkers * staff.salaryAgencyWorkers)));
  Doors::StoreFunnelText("#SALARY_COST_RECRUITS_PER_DAY", perDay(WriteNumber(course.salary * agencyWorkers)));
}

Observable<IATA::TrainResult> Train(int courseId, const IATA::IATACourses& baseTrainingCourse,
                                    std::int64_t workerToTrain) {
  static constexpr ServerCall<IATA::TrainResult(int courseId, std::string workers)> call{
      "IATA_Train", "POST /staff/iata/training", "courseId={0}&workerToBeTrained={1}", {.funnel = true}};
  // The pair's key is the course that the workers come from, and `courseId` is where they go.
  // Moving 5 workers from course 2 to course 3 sends courseId=3 and the pair 2 and 5.
  const IdValueArrayPayloadFormatter<std::int64_t> workers({{baseTrainingCourse.id, workerToTrain}});
  return call(courseId, CVTools::Base64Encode(workers.GetForm()));
}

}  // namespace Api::StaffCalls
