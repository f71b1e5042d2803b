/*
 * Keeps the local list of arrived events in step with the server, and fetches and consumes
 * festivity gifts. A refresh fills the list in DataContainer; the validations then take the
 * answered ids out of it, or empty it, and note arrived cargo in AirlineInfo. Single validation
 * also moves the teaching funnel on, which can put its own ids in place of the caller's. The
 * festivity functions store nothing and hand their replies on as models.
 */
#include "game/api/EventCalls.h"

#include <cmath>

#include "game/api/Doors.h"
#include "game/foundation/logging/Logs.h"
#include "game/world/AirlineInfo.h"
#include "game/world/DataContainer.h"

namespace Api::EventCalls {

namespace {

struct LastRefresh {
  // Far enough back that a first refresh passes even at clock time 0: the distance is then 10, not
  // below 1.
  double time = -10;
};

// Can only raise the flag: a reply without cargo leaves an earlier true standing.
void CargoArrived(bool hasCargo) {
  if (hasCargo) Single<AirlineInfo>().SetHasCargo(true);
}

}  // namespace

std::optional<Observable<EVENT::EventList>> EventList() {
  static constexpr ServerCall<EVENT::EventList()> call{
      "WAITINGLIST_Refreshed", "GET /event", "", Standard,
      [](const EVENT::EventList& reply) { Single<DataContainer>().RefreshEventList(reply); }};
  const double now = Game::Current().Clock().RealTime();
  double& last = Single<LastRefresh>().time;
  // With the last refresh at 20.0, a call at 20.4 is refused and one at 21.0 goes through.
  if (std::abs(now - last) < 1) {
    Logs::Web.Warning().Write("RefreshWaitingList called two often: will not refresh the waiting list");
    return std::nullopt;
  }
  // Stamped before the request is made, so the second counts from the last attempt, even if that
  // one fails.
  last = now;
  return call();
}

Observable<EVENT::ValidatedEventResponse> Validate(const std::vector<int>& ids) {
  static constexpr ServerCall<EVENT::ValidatedEventResponse(std::vector<int> ids)> call{
      "WAITINGLIST_ValidateMultiple", "POST /event/validate", "eventId[]={0}", {.funnel = true}};
  // Asked once, before sending, so that reply and error are both handled by the funnel state in
  // which the request was made. A list that is present but empty still replaces the caller's ids.
  const std::optional<std::vector<int>> funnelIds = Doors::EventsThatFunnelValidates();
  const bool belongsToFunnel = funnelIds.has_value();
  return call(funnelIds.value_or(ids)) | Do([belongsToFunnel](const EVENT::ValidatedEventResponse& reply) {
           for (const int id : reply.eventIds) Doors::CancelNotification("delivery_" + WriteNumber(id));
           CargoArrived(reply.hasCargo);
           if (reply.airlineStats) Single<AirlineInfo>().RefreshAirlineStats(*reply.airlineStats);
           Single<DataContainer>().RemoveEventsFromEventList(reply.eventIds);
           // Comes last, so the next step starts with the validated events already gone from the
           // list.
           if (belongsToFunnel) Doors::NextFunnelStep();
         }) |
         Engine::DoOnError([belongsToFunnel](const std::exception_ptr&) {
           if (belongsToFunnel) Doors::RestartFunnelStep();
         });
}

void EmptyDeliveryList(const EVENT::ValidateAllEvent& reply) {
  CargoArrived(reply.hasCargo);
  Single<DataContainer>().ClearDeliveryList();
}

void RemoveEndedEvents(const EVENT::ValidateEndedEventResponse& reply) {
  CargoArrived(reply.hasCargo);
  Single<DataContainer>().RemoveEventsFromEventList(reply.eventIds);
}

}  // namespace Api::EventCalls

namespace Api::FestivityEventCalls {

namespace {

using API_CV::CV_JSON::CV_JSON_FestivityEvent::FestivityEventRaw;

auto MapToModel() {
  return Map([](const FestivityEventRaw& reply) { return FestivitiesEventsDataModel(reply); });
}

}  // namespace

Observable<FestivitiesEventsDataModel> FestivitiesEvents() {
  static constexpr ServerCall<FestivityEventRaw()> call{
      "FESTIVITY_EVENT_Events", "GET /festivity-event/", "", {.loader = false}};
  return call() | MapToModel();
}

Observable<FestivitiesEventsDataModel> ConsumeGift(int giftId, bool hasSeenAds) {
  static constexpr ServerCall<FestivityEventRaw(int giftId, bool hasSeenAds)> call{
      "FESTIVITY_EVENT_Consume", "POST /festivity-event/consume", "giftId={0}&hasSeenAds={1:True}", {.loader = false}};
  return call(giftId, hasSeenAds) | MapToModel();
}

}  // namespace Api::FestivityEventCalls
