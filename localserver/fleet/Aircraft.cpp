/*
 * Prices aircraft models, fits and checks their cabins, and takes aircraft into and out of an
 * airline's fleet. An aircraft can join at once through AddAircraft, or it is ordered:
 * OrderAircraft then stores it as a separate kind of row and sends a delivery that carries the
 * row's id. When that delivery is collected, DeliverAircraft removes the ordered row and passes
 * the aircraft on to AddAircraft. The cabin is checked at the order and again on joining, so an
 * unfit one is refused at either point.
 */
#include "localserver/fleet/Aircraft.h"

#include <algorithm>
#include <cmath>

#include "game/world/AircraftConfigurationUtils.h"

namespace Local {

namespace Cabins = AircraftConfigurationUtils;

FIELDS_DEFINED(Aircraft, Row, model, name, cabin, livery, hub, wear, builtAt, timeFlown, busyUntil, overhauledAt,
               flights, boughtAt, price, earned, repairCosts)

// ---------------------------------------------------------------- Models

Money ModelPrice(const AircraftModel& model) {
  // A model without seats is priced by p alone, at a higher rate to make up for them.
  const int thousands = model.snb == 0 ? model.p * 700 : model.snb * 80 + model.p * 160;
  // With snb 100, p 20 and r 4000, thousands is 11,200 and the price 16,800,000. Multiplying as
  // Money avoids an overflow of int, and dividing before the last factor rounds down to full
  // thousands.
  return Money{thousands} * (8000 + model.r) / 8000 * 1000;
}

// For 180 seats this gives 15 in business and 3 in first, and economy gets the volume that is
// left. Economy then shrinks seat by seat until IsAllowed accepts the cabin.
Classes DefaultCabin(const AircraftModel& model, bool hasCargo) {
  Classes cabin{.bus = model.snb / 12, .first = model.snb / 50};
  cabin.eco = static_cast<int>(model.snb - Cabins::GetVolume(0, cabin.bus, cabin.first));
  while (!Cabins::IsAllowed(cabin.eco, cabin.bus, cabin.first, 0, model.snb, model.p)) --cabin.eco;
  // Cargo comes last and takes only the weight that the seats leave. The cast rounds down, so it
  // can't go over.
  if (hasCargo) cabin.cargo = static_cast<int>(model.p - Cabins::GetWeight(cabin.eco, cabin.bus, cabin.first, 0));
  return cabin;
}

// Throws a Refusal instead of returning a result, so callers must check before they store
// anything.
void CheckCabin(const Airline& airline, const AircraftModel& model, const Classes& cabin) {
  const auto& [eco, bus, first, cargo] = cabin;
  const bool hasSeats = eco > 0 || bus > 0 || first > 0;
  // Negative counts are tested by themselves, since one could otherwise make up for too many in
  // another class. A model without seats takes none, however much weight is left.
  if (std::min({eco, bus, first, cargo}) < 0 || (hasSeats && model.snb == 0) ||
      !Cabins::IsAllowed(eco, bus, first, cargo, model.snb, model.p)) {
    throw Refusal(Format("This cabin doesn't fit into a {0}", model.n));
  }
  if (cargo > 0 && !airline.hasCargo) throw Refusal("Your airline carries no cargo yet");
}

bool CanFly(const AircraftModel& model, const Route& route) {
  // A route exactly as long as the range can still be flown.
  return route.distance <= model.r && model.Category() <= route.Category();
}

// ---------------------------------------------------------------- Joining and leaving the fleet

Aircraft NewAircraft(const State& state, const Hub& hub, const AircraftModel& model) {
  const Airline& airline = state.Get<Airline>(hub.airline);
  // Only builds the aircraft; nothing is stored yet. The values go by position, so a new field in
  // the middle of Aircraft would shift them. The 0 after the hub is the wear.
  return {{0, airline.id}, model.id, model.n, DefaultCabin(model, airline.hasCargo),
          model.ds,        hub.id,   0,       state.GameNow(airline)};
}

const Aircraft& AddAircraft(State& state, Aircraft aircraft) {
  const Airline& airline = state.Get<Airline>(aircraft.airline);
  CheckCabin(airline, aircraft.Model(), aircraft.cabin);
  return state.Add(airline, std::move(aircraft));
}

void RemoveAircraft(State& state, const Aircraft& aircraft) {
  // Handlers run while the aircraft is still in the state, so they can look it up and settle what
  // depends on it.
  RemovingAircraft(state, aircraft);
  state.Remove(aircraft);
}

namespace {

// It keeps its id when it joins the fleet.
struct OrderedAircraft : Aircraft {
  FIELDS(OrderedAircraft, Aircraft)
};

void DeliverAircraft(State& state, const Delivery& delivery, Collected& reply) {
  const OrderedAircraft& ordered = state.Get<OrderedAircraft>(delivery.subject);
  state.Remove(ordered);
  Aircraft arrived = ordered;
  // Its hub may have been sold meanwhile; the only one can't be. A subsidiary would keep it.
  if (!state.Find<Hub>(arrived.hub)) {
    const Rows<Hub> normal = NormalHubs(state, {arrived.airline});
    // at(0) throws if the airline has no hub at all, rather than reading past the end.
    arrived.hub = (normal.empty() ? state.AllOf<Hub>({arrived.airline}) : normal).at(0).get().id;
  }
  const Aircraft& aircraft = AddAircraft(state, arrived);
  const AircraftModel& model = aircraft.Model();
  reply.list.push_back({.eventId = delivery.id,
                        .aircraftIds = {aircraft.id},
                        .isRental = delivery.isRental,
                        .name = aircraft.name,
                        .seats = {aircraft.cabin.eco, aircraft.cabin.bus, aircraft.cabin.first},
                        .payload = static_cast<float>(aircraft.cabin.cargo),
                        .skins = {aircraft.livery, LiveryPath(aircraft.livery)},
                        .hubId = aircraft.hub});
  // Refers into the list, so nothing may be added to the list before the last use of it.
  APIJSON::EVENT::Model& told = reply.list.back().model;
  told.id = model.id;
  told.name = model.n;
  told.image = LiveryPath(model.ds);
}

const DeliveryKind AircraftDeliveries{"aircraft", &DeliverAircraft};

}  // namespace

const Delivery& OrderAircraft(State& state, Aircraft aircraft, Time wait, bool isRental) {
  const Airline& airline = state.Get<Airline>(aircraft.airline);
  // Checked before the row is added, so a refused order leaves neither a row nor a delivery
  // behind.
  CheckCabin(airline, aircraft.Model(), aircraft.cabin);
  const Aircraft& ordered = state.Add(airline, OrderedAircraft{std::move(aircraft)});
  // DeliverAircraft finds the ordered row by this subject. The label is read from the stored row,
  // because `aircraft` has been moved from.
  return AircraftDeliveries.Send(state, airline, wait,
                                 {.subject = ordered.id, .label = ordered.name, .isRental = isRental});
}

}  // namespace Local
