#pragma once

#include <string>

#include "game/world/records/Events.h"
#include "localserver/Answers.h"

// What the player waits for. At its date it only becomes free: it takes effect when it is collected.
namespace Local {

struct Delivery : Row {
  std::string type;
  int subject = 0;  // the id of what it concerns
  std::string label;
  bool isRental = false;
  Time createdAt = 0;  // all three are real
  Time finishAt = 0;
  Time initialEnd = 0;  // before any speed-up

  FIELDS_DECLARED(Delivery)
};

using Collected = APIJSON::EVENT::ValidatedEventResponse;

// A constant beside the function that makes it take effect and tells the reply. Its type is the one that clients know:
//
//   const DeliveryKind Payouts{"loan", &PayOut};
//   reply.incomingEvent.Make() = Describe(state, Payouts.Send(state, airline, 2 * Hour, {.subject = loan.id}));
class DeliveryKind {
 public:
  using TakeEffect = void (*)(State&, const Delivery&, Collected&);
  DeliveryKind(const char* type, TakeEffect takeEffect);

  // The wait is in the game's time.
  const Delivery& Send(State& state, const Airline& airline, Time wait, Delivery delivery) const;

 private:
  const char* _type;
};

int CoinsToFinish(const State& state, const Delivery& delivery);
inline constinit Hook<const State&, const Delivery&, int& /*coins*/> PricingDelivery;

int ActionIdOf(std::string_view type);  // by which clients know the kind

APIJSON::EVENT::Event Describe(const State& state, const Delivery& delivery);
// Pays for what is left of the wait.
void Collect(State& state, const Delivery& delivery, Collected& reply);

}  // namespace Local
