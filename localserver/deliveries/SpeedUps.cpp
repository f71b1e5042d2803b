// A watched advert shortens a delivery that is near its end. There are a few of them a day.
#include "game/world/records/SpeedUp.h"
#include "game/world/records/StartUp.h"
#include "localserver/Answers.h"
#include "localserver/deliveries/Deliveries.h"

namespace Local {
namespace {

constexpr int AdvertsADay = 4;
constexpr Time SavedByAdvert = 30 * Minute;
constexpr Time LongestWaitForAdverts = 8 * Hour;

// The count holds only for the day stored beside it. WatchedToday must judge it before anyone
// reads it.
struct WatchedAdverts : Row {
  Time day = 0;  // its real midnight
  int count = 0;
  FIELDS(WatchedAdverts, Row, day, count)
};

// Returns a copy with the count as it stands today and stores nothing. Merely showing the offer
// therefore leaves the row untouched.
WatchedAdverts WatchedToday(const State& state, const Airline& airline) {
  WatchedAdverts watched = state.About<WatchedAdverts>(airline);
  // std::exchange sets the day to today and hands back the old one, so a count from an earlier day
  // drops to 0.
  if (std::exchange(watched.day, state.Today()) != state.Today()) watched.count = 0;
  return watched;
}

APIJSON::LOADING::SpeedUp SpeedUpOffer(const State& state, const Airline& airline) {
  const WatchedAdverts watched = WatchedToday(state, airline);
  APIJSON::LOADING::SpeedUp offer{
      .isActive = true, .threshold = LongestWaitForAdverts, .sessionTime = Day, .renewTime = Date(watched.day + Day)};
  // With one advert watched, the first entry is marked used and the other three are still open.
  for (int i = 0; i < AdvertsADay; ++i)
    offer.adsList.push_back({.used = i < watched.count, .reduceTime = SavedByAdvert});
  return offer;
}

void AddSpeedUpOffer(Visit& visit, APIJSON::LOADING::Loading2& reply) {
  reply.ads.Make().speedUp.Make() = SpeedUpOffer(visit.state, visit.Airline());
}
HOOK(Replying<APIJSON::LOADING::Loading2>, AddSpeedUpOffer)

APIJSON::BUSINESS::AdsResult ShowAdverts(Visit& visit) {
  APIJSON::BUSINESS::AdsResult reply;
  reply.ads.speedUp.Make() = SpeedUpOffer(visit.state, visit.Airline());
  return reply;
}
ANSWER("GET /loading/ads", ShowAdverts)

APIJSON::BUSINESS::ValidatedEvent WithoutEnvelope(const Collected& reply) {
  // The values go over by position, so their order must match the fields of ValidatedEvent.
  return {reply.type,   reply.list,     reply.serviceTarget, reply.mafia,    reply.maintenance,  reply.iataTraining,
          reply.freeze, reply.unfreeze, reply.airlineTotal,  reply.hasCargo, reply.airlineStats, reply.eventIds};
}

// Both refusals come before the first Put, so a refused request uses up no advert and leaves the
// delivery as it was.
APIJSON::BUSINESS::SpeedUpResponse SpeedUpDelivery(Visit& visit) {
  State& state = visit.state;
  Delivery delivery = visit.Own<Delivery>(visit.Number("eventId"));
  WatchedAdverts watched = WatchedToday(state, visit.Airline());
  if (watched.count >= AdvertsADay) throw Refusal("No advert is left today");
  // Exactly eight hours are still accepted.
  if (delivery.finishAt - state.Now() > LongestWaitForAdverts) throw Refusal("This delivery is still too far away");
  ++watched.count;
  state.Put(watched);
  // With two hours left, 90 minutes remain. With ten minutes left, the inner max stops at now. If
  // the date has passed already, the outer min keeps it, so an advert can't move it later.
  delivery.finishAt = std::min(delivery.finishAt, std::max(delivery.finishAt - SavedByAdvert, state.Now()));
  const Delivery& shortened = state.Put(delivery);

  APIJSON::BUSINESS::SpeedUpResponse reply;
  reply.speedUp.Make() = SpeedUpOffer(state, visit.Airline());
  // Without autoValidate a finished delivery is still described as incoming, and the player
  // collects it separately.
  if (shortened.finishAt <= state.Now() && visit.IsOn("autoValidate")) {
    Collected collected;
    Collect(state, shortened, collected);
    reply.eventValidated.Make() = WithoutEnvelope(collected);
  } else {
    reply.incomingEvent = Describe(state, shortened);
  }
  return reply;
}
ANSWER("POST /videoLog/speedup", SpeedUpDelivery)

// Nobody here reads which adverts were shown.
void NoteAdvert(Visit& visit) { visit.Text("fromWhere"); }
ANSWER("POST /videoLog", NoteAdvert)

}  // namespace
}  // namespace Local
