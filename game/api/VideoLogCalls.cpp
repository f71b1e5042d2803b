#include "game/api/VideoLogCalls.h"

#include "game/foundation/text/Dates.h"
#include "game/world/DataContainer.h"
#include "game/world/LoadingContainer.h"

namespace Api::VideoLogCalls {

Observable<APIJSON::GLOBAL::BaseMessage> VideoLog(const std::string& fromWhere, const std::string& partner,
                                                  int amount) {
  static constexpr ServerCall<APIJSON::GLOBAL::BaseMessage(std::string fromWhere, std::string partner,
                                                           std::int64_t timestamp, int amount)>
      call{"BUSINESS_VideoLog",
           "POST /videoLog",
           "fromWhere={0}&partner={1}&timestamp={2}&amount={3}",
           {.loader = false}};
  return call(fromWhere, partner, CVTools::TimeStamp(), amount);
}

void UpdateDelivery(const APIJSON::BUSINESS::SpeedUpResponse& reply, int, bool) {
  Single<LoadingContainer>().UpdateSpeedUp(reply.speedUp);
  DataContainer& data = Single<DataContainer>();
  if (reply.SpeedUpEventHasBeenValidated()) {
    data.RemoveEventsFromEventList(reply.eventValidated->eventIds);
  } else {
    data.ReplaceDelivery(reply.incomingEvent);
  }
}

}  // namespace Api::VideoLogCalls
