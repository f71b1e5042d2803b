/*
 * Keeps what an airline is waiting for and hands it over when it is collected. A DeliveryKind
 * registers its type with a function; Send stores a row of that type, and Collect takes the price
 * in coins, removes the row and calls the function. The answers list the rows or collect them:
 * chosen ones, all, or those that have ended. A stored type must still be registered, or
 * describing and collecting it throws.
 */
#include "localserver/deliveries/Deliveries.h"

#include <map>

#include "game/world/records/StartUp.h"

namespace Local {

namespace EVENT = APIJSON::EVENT;

FIELDS_DEFINED(Delivery, Row, type, subject, label, isRental, createdAt, finishAt, initialEnd)

namespace {

constexpr Time WaitForACoin = 30 * Minute;

const Category SpeedUps{"delivery.speedUp", "finance", "Faster deliveries"};

// Made at first use, so a DeliveryKind that is a global in another file finds it ready whatever
// the order of initialization. The transparent std::less<> allows a search by string_view.
std::map<std::string, DeliveryKind::TakeEffect, std::less<>>& DeliveryKinds() {
  static std::map<std::string, DeliveryKind::TakeEffect, std::less<>> kinds;
  return kinds;
}

}  // namespace

DeliveryKind::DeliveryKind(const char* type, TakeEffect takeEffect) : _type(type) {
  // A second kind of the same name is a mistake in the program, so it throws instead of replacing
  // the first.
  if (!DeliveryKinds().emplace(type, takeEffect).second) throw std::logic_error(Format("Two deliveries of {0}", type));
}

const Delivery& DeliveryKind::Send(State& state, const Airline& airline, Time wait, Delivery delivery) const {
  delivery.type = _type;
  delivery.createdAt = state.Now();
  // The wait is in game time, but the end is stored in real time. Both ends start equal;
  // initialEnd keeps the first one if finishAt is moved.
  delivery.finishAt = delivery.initialEnd = state.RealTime(airline, state.GameNow(airline) + wait);
  return state.Add(airline, std::move(delivery));
}

int CoinsToFinish(const State& state, const Delivery& delivery) {
  // Each half hour begun costs a coin: 1 second or 30 minutes cost 1, 31 minutes cost 2, and no
  // time left costs 0. The hook may then change the price.
  int coins = static_cast<int>((state.SecondsUntil(delivery.finishAt) + WaitForACoin - 1) / WaitForACoin);
  PricingDelivery(state, delivery, coins);
  return coins;
}

int ActionIdOf(std::string_view type) {
  const auto kind = DeliveryKinds().find(type);
  if (kind == DeliveryKinds().end()) throw std::logic_error(Format("There are no deliveries of {0}", type));
  // The id is the place in the sorted map, from 1, so a new kind shifts the ids of those that sort
  // after it.
  return 1 + static_cast<int>(std::distance(DeliveryKinds().begin(), kind));
}

EVENT::Event Describe(const State& state, const Delivery& delivery) {
  return {.id = delivery.id,
          .objectid = delivery.subject != 0 ? delivery.subject : -1,
          .isRental = delivery.isRental,
          .cvcoinsactionid = ActionIdOf(delivery.type),
          .type = delivery.type,
          .amount = CoinsToFinish(state, delivery),
          .createdAt = Date(delivery.createdAt),
          .finishAt = Date(delivery.finishAt),
          .initialEndDate = Date(delivery.initialEnd),
          .label = delivery.label};
}

// Payment comes first, so a delivery that can't be paid for stays. The row is gone before its
// effect runs, so the effect can send another without meeting this one.
void Collect(State& state, const Delivery& delivery, Collected& reply) {
  const Airline& airline = state.Get<Airline>(delivery.airline);
  if (!airline.isInTutorial) {
    Pay(state, airline, SpeedUps, CoinsToFinish(state, delivery),
        {.label = delivery.label, .currency = CurrencyType::ZURedod, .subject = delivery.subject});
  }
  state.Remove(delivery);
  DeliveryKinds().at(delivery.type)(state, delivery, reply);
  // An effect may set its own type. When several are collected into one reply, the first type
  // stays.
  if (reply.type.empty()) reply.type = delivery.type;
  reply.eventIds.push_back(delivery.id);
  reply.hasCargo = airline.hasCargo;
}

// ---------------------------------------------------------------- Answers

namespace {

template <class Reply>
void AddDeliveries(Visit& visit, Reply& reply) {
  for (const Delivery& delivery : visit.state.AllOf<Delivery>(visit.Airline())) {
    reply.list.push_back(Describe(visit.state, delivery));
  }
}
HOOK(Replying<APIJSON::LOADING::Loading1>, AddDeliveries)

EVENT::EventList ListDeliveries(Visit& visit) {
  EVENT::EventList reply;
  AddDeliveries(visit, reply);
  return reply;
}
ANSWER("GET /event", ListDeliveries)

Collected CollectChosen(Visit& visit) {
  Collected reply;
  for (const int id : visit.Numbers("eventId[]")) {
    // Tells a delivery that is gone, perhaps collected a moment ago, from one that belongs to
    // somebody else, which is left to Own.
    if (!visit.state.Find<Delivery>(id)) throw Refusal("This has been delivered already");
    Collect(visit.state, visit.Own<Delivery>(id), reply);
  }
  return reply;
}
ANSWER("POST /event/validate", CollectChosen)

template <class Reply>
Reply CollectUntil(Visit& visit, Time lastDate) {
  Collected collected;
  for (const Delivery& delivery : visit.state.AllOf<Delivery>(visit.Airline())) {
    // Deliveries that have ended have no time left to pay for; a later lastDate also takes
    // unfinished ones, at their price in coins.
    if (delivery.finishAt <= lastDate) Collect(visit.state, delivery, collected);
  }
  Reply reply;
  // Read after collecting, since an effect may have changed it.
  reply.hasCargo = visit.Airline().hasCargo;
  // Hubs that were frozen and those that were unfrozen go into one list, frozen first.
  for (const auto* hubs : {&collected.freeze, &collected.unfreeze}) {
    for (const EVENT::Freeze& hub : *hubs) reply.freezeHubIds.push_back(hub.hubId);
  }
  // Compiled only for replies that have such a field, so one function serves both types.
  if constexpr (requires { reply.eventIds; }) reply.eventIds = collected.eventIds;
  return reply;
}

EVENT::ValidateAllEvent CollectAll(Visit& visit) {
  // No end lies beyond the largest Time, so nothing is left out.
  return CollectUntil<EVENT::ValidateAllEvent>(visit, std::numeric_limits<Time>::max());
}
ANSWER("POST /event/validateall", CollectAll)

EVENT::ValidateEndedEventResponse CollectEnded(Visit& visit) {
  return CollectUntil<EVENT::ValidateEndedEventResponse>(visit, visit.state.Now());
}
ANSWER("POST /event/validateended", CollectEnded)

}  // namespace
}  // namespace Local
