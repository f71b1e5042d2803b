#pragma once

#include <string>

#include "game/api/ServerCall.h"
#include "game/world/records/SpeedUp.h"

// Videos that the player has watched for a reward.
namespace Api::VideoLogCalls {

// Where it was offered and which network brought it, if it said so.
Observable<APIJSON::GLOBAL::BaseMessage> VideoLog(const std::string& fromWhere, const std::string& partner, int amount);

void UpdateDelivery(const APIJSON::BUSINESS::SpeedUpResponse& reply, int eventId, bool autoValidate);
// clang-format off
inline constexpr ServerCall<APIJSON::BUSINESS::SpeedUpResponse(int eventId, bool autoValidate)>
    SpeedUp{"BUSINESS_SpeedUp", "POST /videoLog/speedup", "eventId={0}&autoValidate={1}", Standard, &UpdateDelivery};
// clang-format on

// For one watched advert. Subscribed again after a lost connection, it first asks whether the server has counted that
// advert already, and then only tells what has become of the delivery.
Observable<APIJSON::BUSINESS::SpeedUpResponse> SpeedUpOnce(int eventId, bool autoValidate);

}  // namespace Api::VideoLogCalls
