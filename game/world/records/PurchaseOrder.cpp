/*
 * Lists the fields that one line of an aircraft order carries.
 */
#include "game/world/records/PurchaseOrder.h"

FIELDS_DEFINED(AircraftPurchaseElementPayloadWeb, void, aircraftId, hubId, quantity, name, aircraftSkinId, seatsEco,
               seatsBus, seatsFirst, payload)
