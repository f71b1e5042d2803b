/*
 * Holds what the server tells about running and finished events. Event and EventList describe
 * those with an end date, while the Validated records tell what an ended event brought: aircraft,
 * services, training, hubs frozen or unfrozen, statistics. The same content comes in two forms,
 * ValidatedEvent without an envelope and ValidatedEventResponse with one, and a constructor turns
 * the first into the second.
 */
#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "game/world/records/Airline.h"
#include "game/world/records/LinkedRecord.h"
#include "game/world/records/Models.h"

namespace APIJSON::BUSINESS {
// Declared ahead because ValidatedEventResponse takes it by reference, while its definition holds
// EVENT records by value and so has to come after them.
struct ValidatedEvent;
}
namespace APIJSON::LOADING {
struct Loading1;
}

// What takes its time: deliveries, maintenance, training, loans, research.
namespace APIJSON::EVENT {

// objectid starts at -1 where the other numbers start at 0, so an event that names no object can
// be told from one whose object is 0.
struct Event {
  int id = 0;
  int objectid = -1;
  bool isRental = false;
  int cvcoinsactionid = 0;
  std::string type;
  int amount = 0;
  GLOBAL::DateTime createdAt;
  GLOBAL::DateTime finishAt;
  GLOBAL::DateTime initialEndDate;  // before any speed-up
  std::string label;

  FIELDS_DECLARED(Event)
};

struct EventList : GLOBAL::BaseMessage {
  std::vector<Event> list;

  EventList() = default;
  // Takes over the list, outcome and dates, not the payload's paging or balances.
  explicit EventList(const LOADING::Loading1& payload);

  FIELDS_DECLARED(EventList)
};

struct Skin {
  int id = 0;
  std::string picturePath;

  FIELDS_DECLARED(Skin)
};

// Its name is the key to the catalogue, so a changed or translated name loses the category.
struct Model {
  int id = 0;
  std::string name;
  std::string image;

  int Category() const;  // of the catalogue's model of that name, else 0

  FIELDS_DECLARED(Model)

 private:
  // Not among the listed fields, since it is looked up from name.
  LinkedRecord<DUV_MODEL::Model> _model;
};

struct ValidatedEventSeats {
  int eco = 0;
  int business = 0;
  int first = 0;

  FIELDS_DECLARED(ValidatedEventSeats)
};

// One entry can stand for several aircraft, as aircraftIds is a list, yet it has a single model,
// skin and seat layout for them all.
struct ValidatedEventInList {
  int eventId = 0;
  std::vector<int> aircraftIds;
  bool isRental = false;
  std::string name;
  ValidatedEventSeats seats;
  float payload = 0;
  Skin skins;
  int hubId = 0;
  EVENT::Model model;

  FIELDS_DECLARED(ValidatedEventInList)
};

// An entry of the common kind that also tells which check was done.
struct Maintenance : ValidatedEventInList {
  std::string checkType;

  FIELDS_DECLARED(Maintenance)
};

struct ServiceTarget {
  int categoryId = 0;
  int serviceId = 0;

  FIELDS_DECLARED(ServiceTarget)
};

struct Mafia {
  int dollarsAmount = 0;

  FIELDS_DECLARED(Mafia)
};

struct IATACourseTo {
  int id = 0;
  std::string domain;
  std::string level;

  FIELDS_DECLARED(IATACourseTo)
};

struct IATATraining {
  std::int64_t totalWorkersTrained = 0;
  IATACourseTo courseTo;

  FIELDS_DECLARED(IATATraining)
};

// Serves both directions: whether the hub was frozen or unfrozen follows from the list that holds
// the record.
struct Freeze {
  int hubId = 0;

  FIELDS_DECLARED(Freeze)
};

struct AirlineStats {
  Nested<AIRLINE::PassengerStats> passengerStats;
  Nested<AIRLINE::CargoStats> cargoStats;

  FIELDS_DECLARED(AirlineStats)
};

// maintenance is a list apart from list because its entries are of a derived type; put into list
// by value they would lose their checkType.
struct ValidatedEventResponse : GLOBAL::BaseMessage {
  std::string type;
  std::vector<ValidatedEventInList> list;
  ServiceTarget serviceTarget;
  std::vector<Mafia> mafia;
  std::vector<Maintenance> maintenance;
  std::vector<IATATraining> iataTraining;
  std::vector<Freeze> freeze;
  std::vector<Freeze> unfreeze;
  int airlineTotal = 0;
  bool hasCargo = false;
  Nested<AirlineStats> airlineStats;
  std::vector<int> eventIds;

  ValidatedEventResponse() = default;
  ValidatedEventResponse(const BUSINESS::ValidatedEvent& event, const GLOBAL::BaseMessage& envelope);

  FIELDS_DECLARED(ValidatedEventResponse)
};

// Gives frozen hubs as bare ids, where ValidatedEventResponse wraps each in a Freeze.
struct ValidateAllEvent : GLOBAL::BaseMessage {
  bool hasCargo = false;
  std::vector<int> freezeHubIds;

  FIELDS_DECLARED(ValidateAllEvent)
};

// Repeats the fields of ValidateAllEvent without deriving from it and adds the ids of the events,
// so code for one doesn't accept the other.
struct ValidateEndedEventResponse : GLOBAL::BaseMessage {
  bool hasCargo = false;
  std::vector<int> freezeHubIds;
  std::vector<int> eventIds;

  FIELDS_DECLARED(ValidateEndedEventResponse)
};

}  // namespace APIJSON::EVENT

namespace APIJSON::BUSINESS {

// The part of a speed-up's reply that tells which delivery it has ended.
struct ValidatedEvent {
  // These members match those of ValidatedEventResponse in name and type, and its constructor
  // copies them one by one; a change here has to be made there too.
  std::string type;
  std::vector<EVENT::ValidatedEventInList> list;
  EVENT::ServiceTarget serviceTarget;
  std::vector<EVENT::Mafia> mafia;
  std::vector<EVENT::Maintenance> maintenance;
  std::vector<EVENT::IATATraining> iataTraining;
  std::vector<EVENT::Freeze> freeze;
  std::vector<EVENT::Freeze> unfreeze;
  int airlineTotal = 0;
  bool hasCargo = false;
  Nested<EVENT::AirlineStats> airlineStats;
  std::vector<int> eventIds;

  FIELDS_DECLARED(ValidatedEvent)
};

}  // namespace APIJSON::BUSINESS
