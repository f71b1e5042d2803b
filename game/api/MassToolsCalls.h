#pragma once

#include "game/api/ServerCall.h"
#include "game/world/records/MassTools.h"

// Many routes and aircraft of one hub. A screen that wants to hold its request and send it again takes it from
// MassToolsForHub.Prepare(hubId).
namespace Api::MassToolsCalls {

// clang-format off
inline constexpr ServerCall<APIJSON::MassTools::MassToolResponse(int hubId)>
    MassToolsForHub{"MASSTOOLS_Open", "GET /hub/masstool/{0}"};
inline constexpr ServerCall<APIJSON::MassTools::Summary(APIJSON::MassTools::DataPayload data)>
    ApplyMassTools{"MASSTOOLS_Apply", "POST /hub/masstool/apply", "data={0}"};
// clang-format on

}  // namespace Api::MassToolsCalls
