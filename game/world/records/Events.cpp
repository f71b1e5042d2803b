/*
 * Names the fields of the timed-event records and builds two of them from other replies. An
 * EventList takes the list of the loading payload with that reply's outcome and dates, so its
 * balances stay NotSent. A ValidatedEventResponse joins a ValidatedEvent to the envelope of the
 * reply that held it.
 */
#include "game/world/records/Events.h"

#include "game/world/DUVContainer.h"
#include "game/world/records/StartUp.h"

namespace APIJSON::EVENT {

// In each entry the second argument is the struct's base, void where it has none; Maintenance is
// the one here that extends another event record.
FIELDS_DEFINED(Event, void, id, objectid, isRental, cvcoinsactionid, type, amount, createdAt, finishAt, initialEndDate,
               label)
FIELDS_DEFINED(EventList, GLOBAL::BaseMessage, list)
FIELDS_DEFINED(Skin, void, id, picturePath)
FIELDS_DEFINED(Model, void, id, name, image)
FIELDS_DEFINED(ValidatedEventSeats, void, eco, business, first)
FIELDS_DEFINED(ValidatedEventInList, void, eventId, aircraftIds, isRental, name, seats, payload, skins, hubId, model)
FIELDS_DEFINED(Maintenance, ValidatedEventInList, checkType)
FIELDS_DEFINED(ServiceTarget, void, categoryId, serviceId)
FIELDS_DEFINED(Mafia, void, dollarsAmount)
FIELDS_DEFINED(IATACourseTo, void, id, domain, level)
FIELDS_DEFINED(IATATraining, void, totalWorkersTrained, courseTo)
FIELDS_DEFINED(Freeze, void, hubId)
FIELDS_DEFINED(AirlineStats, void, passengerStats, cargoStats)
FIELDS_DEFINED(ValidatedEventResponse, GLOBAL::BaseMessage, type, list, serviceTarget, mafia, maintenance, iataTraining,
               freeze, unfreeze, airlineTotal, hasCargo, airlineStats, eventIds)
FIELDS_DEFINED(ValidateAllEvent, GLOBAL::BaseMessage, hasCargo, freezeHubIds)
FIELDS_DEFINED(ValidateEndedEventResponse, GLOBAL::BaseMessage, hasCargo, freezeHubIds, eventIds)

EventList::EventList(const LOADING::Loading1& payload) : list(payload.list) { CopyBaseMessageInfo(payload); }

// The catalogue is asked by name and not by id. A name it doesn't know gives 0, so callers must be
// ready for a category of 0.
int Model::Category() const {
  const auto model = _model.Or([this] { return Single<DUVContainer>().GetModelWithName(name); });
  return model ? model->Category() : 0;
}

// The envelope is copied whole as the base, balances, objectives and events included, unlike in
// EventList. The rest is copied member by member: a field added to both structs but not here would
// keep its default.
ValidatedEventResponse::ValidatedEventResponse(const BUSINESS::ValidatedEvent& event,
                                               const GLOBAL::BaseMessage& envelope)
    : BaseMessage(envelope),
      type(event.type),
      list(event.list),
      serviceTarget(event.serviceTarget),
      mafia(event.mafia),
      maintenance(event.maintenance),
      iataTraining(event.iataTraining),
      freeze(event.freeze),
      unfreeze(event.unfreeze),
      airlineTotal(event.airlineTotal),
      hasCargo(event.hasCargo),
      airlineStats(event.airlineStats),
      eventIds(event.eventIds) {}

}  // namespace APIJSON::EVENT

namespace APIJSON::BUSINESS {

// The same names as in ValidatedEventResponse, without the envelope; keep the two lists in step.
FIELDS_DEFINED(ValidatedEvent, void, type, list, serviceTarget, mafia, maintenance, iataTraining, freeze, unfreeze,
               airlineTotal, hasCargo, airlineStats, eventIds)

}  // namespace APIJSON::BUSINESS
