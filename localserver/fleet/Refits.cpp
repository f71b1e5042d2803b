/*
 * Changes aircraft that an airline already has: their name, cabin and hub. Both requests fetch the
 * aircraft through AircraftToChange, which settles whose it is and whether its hub allows changes.
 * A new cabin is priced against the present one and paid before it is fitted, while a move to
 * another hub empties the aircraft's week.
 */
#include "localserver/fleet/Refits.h"

#include "game/world/models/Reconfiguration.h"
#include "localserver/fleet/Catalogue.h"
#include "localserver/fleet/Leases.h"
#include "localserver/flying/Weeks.h"

namespace Local {

bool BelongsToSubsidiary(const State& state, const Aircraft& aircraft) {
  return state.Get<Hub>(aircraft.hub).IsFrozen();
}

const Aircraft& AircraftToChange(const Visit& visit, int id) {
  const Aircraft& aircraft = visit.Own<Aircraft>(id);
  if (visit.state.Get<Hub>(aircraft.hub).status != HubStatus::Normal) {
    throw Refusal("This aircraft belongs to a subsidiary");
  }
  return aircraft;
}

void RenameAircraft(State& state, const Aircraft& aircraft, std::string_view name) {
  if (IsBlank(name) || name == "-" || name == "default" || name == aircraft.name) return;
  // Length is counted in UTF-16 units, so a character outside the basic plane, such as most emoji,
  // counts as two.
  if (Engine::Utf16Length(name) > LongestAircraftName) throw Refusal("This name is too long");
  state.Change(aircraft, [&](Aircraft& named) { named.name = name; });
}

namespace {

const Category CabinRefits{"aircraft.refit", "buy_aircraft", "Cabin changes"};

APIJSON::AIRCRAFTS::ReconfiguratedAircraft ReconfigureAircraft(Visit& visit) {
  const Aircraft& aircraft = AircraftToChange(visit, visit.Number("aircraftId"));
  // A lease is looked up by the aircraft's own id.
  if (visit.state.Find<Lease>(aircraft.id)) throw Refusal("The cabin of a leased aircraft is the lessor's");
  const Classes cabin{visit.Number("seatsEco"), visit.Number("seatsBus"), visit.Number("seatsFirst"),
                      visit.Number("payload")};
  CheckCabin(visit.Airline(), aircraft.Model(), cabin);
  const auto counts = [](const Classes& of) { return SeatsModel{of.eco, of.bus, of.first, of.cargo}; };
  // Comes after CheckCabin, so a refused cabin leaves the name as it was.
  RenameAircraft(visit.state, aircraft, visit.TextOrEmpty("name"));
  // The price compares the old cabin with the new one, so it has to be worked out before the
  // change below overwrites the old.
  Pay(visit.state, visit.Airline(), CabinRefits, ComputeReconfigurationPrice(counts(aircraft.cabin), counts(cabin)),
      {.label = aircraft.name, .subject = aircraft.id});
  visit.state.Change(aircraft, [&](Aircraft& refitted) { refitted.cabin = cabin; });
  return {};
}
ANSWER("POST /aircraft/reconfigure", ReconfigureAircraft)

// Its flights start at the old hub, so they go.
void AssignAircraftToHub(Visit& visit) {
  const Aircraft& aircraft = AircraftToChange(visit, visit.Number(0));
  const Hub& hub = visit.Own<Hub>(visit.Number("hubId"));
  // Must come before ClearWeek: choosing the hub it already has keeps its planned flights.
  if (hub.id == aircraft.hub) return;
  if (hub.status != HubStatus::Normal) throw Refusal("A subsidiary takes no new aircraft");
  ClearWeek(visit.state, aircraft);
  visit.state.Change(aircraft, [&](Aircraft& moved) { moved.hub = hub.id; });
}
ANSWER("POST /aircraft/*/assignHub", AssignAircraftToHub)

}  // namespace
}  // namespace Local
