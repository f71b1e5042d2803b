#pragma once

#include <cstdint>
#include <string>

#include "game/api/ServerCall.h"
#include "game/world/records/StaffDashboard.h"

// The airline's staff.
namespace Api::StaffCalls {

namespace IATA = APIJSON::IATA;

void StoreFunnelTexts(const IATA::DashboardResult& reply);

// clang-format off
inline constexpr ServerCall<IATA::DashboardResult()>
    Dashboard{"IATA_Dashboard", "GET /staff/iata/dashboard", "", Standard, &StoreFunnelTexts};

// Filters are "nameAsc", "nameDesc", "workersAsc", "workersDesc", "priceAsc" and "priceDesc".
inline constexpr ServerCall<IATA::WorkersRepartitionHubResult(std::string filter, int page)>
    WorkersRepartitionHub{"IATA_WorkersRepartitionHub", "GET /staff/iata/workers/hub/repartition/{1}?sort={0}"};
inline constexpr ServerCall<IATA::WorkersRepartitionLineResult(std::string filter, int page)>
    WorkersRepartitionLine{"IATA_WorkersRepartitionLine", "GET /staff/iata/workers/line/repartition/{1}?sort={0}"};
inline constexpr ServerCall<IATA::WorkersRepartitionAircraftResult(std::string filter, int page)>
    WorkersRepartitionAircraft{"IATA_WorkersRepartitionAircraft",
        "GET /staff/iata/workers/aircraft/repartition/{1}?sort={0}"};

inline constexpr ServerCall<IATA::HireResult(std::int64_t totalWorkersToHire)>
    Hiring{"IATA_Hire", "POST /staff/iata/hire", "totalWorkersToHire={0}", {.funnel = true}};
// Those who leave were trained by that course.
inline constexpr ServerCall<IATA::RetireResult(int courseToId, std::int64_t staffToBeRetired)>
    Retire{"IATA_Retire", "POST /staff/iata/retire", "courseId={0}&staffToBeRetired={1}"};
// All who have no position: what it would do, and to do it.
inline constexpr ServerCall<IATA::RetireInformationResult()>
    RetireAutoInfo{"IATA_RetireAuto", "GET /staff/iata/retire/auto"};
inline constexpr ServerCall<APIJSON::GLOBAL::BaseMessage()>
    RetireAuto{"IATA_RetireAuto", "POST /staff/iata/retire/auto"};
// clang-format on

// From the course that they have done last to another.
Observable<IATA::TrainResult> Train(int courseId, const IATA::IATACourses& baseTrainingCourse,
                                    std::int64_t workerToTrain);

}  // namespace Api::StaffCalls
