/*
 * Lists the three members that SpeedUpResponse adds to GLOBAL::BaseMessage.
 */
#include "game/world/records/SpeedUp.h"

namespace APIJSON::BUSINESS {

FIELDS_DEFINED(SpeedUpResponse, GLOBAL::BaseMessage, incomingEvent, speedUp, eventValidated)

}  // namespace APIJSON::BUSINESS
