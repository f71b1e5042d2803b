/*
 * Logs watched videos and spends them on speeding up deliveries. SpeedUpOnce sends the order on
 * its first subscription; on later ones it fetches the adverts and compares them with the state
 * from before. Depending on that it orders again or rebuilds the lost reply from the list of
 * deliveries. Either way the outcome reaches the game's containers through UpdateDelivery.
 */
#include "game/api/VideoLogCalls.h"

#include <algorithm>

#include "game/api/ConsumeCalls.h"
#include "game/api/LoadingCalls.h"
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
  // The offer is stored whatever the outcome. Then a validated delivery leaves the event list, and
  // one still on its way is replaced by its new state.
  Single<LoadingContainer>().UpdateSpeedUp(reply.speedUp);
  DataContainer& data = Single<DataContainer>();
  if (reply.SpeedUpEventHasBeenValidated()) {
    data.RemoveEventsFromEventList(reply.eventValidated->eventIds);
  } else {
    data.ReplaceDelivery(reply.incomingEvent);
  }
}

namespace {

using APIJSON::BUSINESS::SpeedUpResponse;
using Offer = Nested<APIJSON::LOADING::SpeedUp>;

// An offer with a new renewal date starts again from zero. From 2 used adverts to 3 counts, from 2
// to 2 doesn't; but from 3 to 1 does if the offer was renewed between.
bool HasCountedAnAdvert(const Offer& before, const Offer& now) {
  const auto used = [](const Offer& offer) {
    return std::ranges::count(offer->adsList, true, &APIJSON::LOADING::VideoInfo::used);
  };
  const bool isRenewed = now->renewTime.date != before->renewTime.date;
  return used(now) > (isRenewed ? 0 : used(before));
}

// A delivery that is no longer listed has arrived. What it has brought was told in the lost reply only.
Observable<SpeedUpResponse> RecoverReply(int eventId, const Offer& offer) {
  static constexpr ServerCall<APIJSON::EVENT::EventList()> deliveries{"BUSINESS_SpeedUpOutcome", "GET /event"};
  return deliveries() | Map([=](const APIJSON::EVENT::EventList& listed) {
           SpeedUpResponse reply;
           reply.CopyBaseMessageInfo(listed);
           reply.speedUp = offer;
           const auto event = std::ranges::find(listed.list, eventId, &APIJSON::EVENT::Event::id);
           if (event != listed.list.end()) reply.incomingEvent = *event;
           // UpdateDelivery reads the event ids of each reply that calls itself validated, so the
           // record has to be made here.
           if (reply.SpeedUpEventHasBeenValidated()) reply.eventValidated.Make().eventIds = {eventId};
           return reply;
         });
}

}  // namespace

Observable<SpeedUpResponse> SpeedUpOnce(int eventId, bool autoValidate) {
  // `before` is taken when SpeedUpOnce is called, ahead of the first order. Read any later, it
  // might include the advert in question.
  const auto sendUnlessCounted = [=, before = Single<LoadingContainer>().GetSpeedUp()](
                                     const APIJSON::BUSINESS::AdsResult& now) -> Observable<SpeedUpResponse> {
    if (!HasCountedAnAdvert(before, now.ads.speedUp)) return SpeedUp(eventId, autoValidate);
    // SpeedUp has UpdateDelivery attached to it, but a rebuilt reply doesn't, so it is applied by
    // hand.
    return RecoverReply(eventId, now.ads.speedUp) |
           Do([=](const SpeedUpResponse& reply) { UpdateDelivery(reply, eventId, autoValidate); });
  };
  // The flag is made outside the inner function and shared by its subscriptions. The exchange
  // gives false the first time and true from then on.
  return Defer([=, wasSent = std::make_shared<bool>()]() -> Observable<SpeedUpResponse> {
    if (!std::exchange(*wasSent, true)) return SpeedUp(eventId, autoValidate);
    return LoadingCalls::UpdateAds() | WithLoading() | FlatMap(sendUnlessCounted);
  });
}

}  // namespace Api::VideoLogCalls
