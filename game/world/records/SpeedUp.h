#pragma once

#include "game/world/records/StartUp.h"

namespace APIJSON::BUSINESS {

// What a watched video has taken off a delivery.
struct SpeedUpResponse : GLOBAL::BaseMessage {
  EVENT::Event incomingEvent;
  Nested<LOADING::SpeedUp> speedUp;
  Nested<ValidatedEvent> eventValidated;

  // It was the last part: the delivery has arrived, and is validated already.
  bool SpeedUpEventHasBeenValidated() const { return !incomingEvent.createdAt; }

  FIELDS_DECLARED(SpeedUpResponse)
};

}  // namespace APIJSON::BUSINESS
