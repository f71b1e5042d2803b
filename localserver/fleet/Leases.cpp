/*
 * Runs the leases of aircraft, from the contract through the weekly rent to the return of the
 * deposit. A Lease has the id of its aircraft, also while that is still on its way, and the rent
 * due has the same id as its subject. PayRent sets the date of the next payment itself, so the
 * dues form a chain. At the end of the contract it either renews the lease or removes the
 * aircraft, and EndLease, hooked to that removal, settles the rest.
 */
#include "localserver/fleet/Leases.h"

#include "game/world/records/Fleet.h"
#include "localserver/Recipes.h"
#include "localserver/accounts/Outlook.h"
#include "localserver/fleet/Catalogue.h"
#include "localserver/fleet/Refits.h"
#include "localserver/ground/Dues.h"

namespace Local {

FIELDS_DEFINED(Lease, Row, rentPerWeek, deposit, isPermanent, endsAt)

int DaysLeft(const State& state, const Lease& lease) {
  // Fractions of a day are dropped: an end 3 days and 14 hours after midnight counts as 3.
  return static_cast<int>((lease.endsAt - state.Today(state.Get<Airline>(lease.airline))) / Day);
}

bool RenewsItself(const State& state, const Lease& lease) {
  const Aircraft* const aircraft = state.Find<Aircraft>(lease.id);
  return lease.isPermanent || (aircraft && state.Get<Hub>(aircraft->hub).status != HubStatus::Normal);
}

namespace {

const Category LeaseDeposits{"aircraft.deposit", "buy_aircraft", "Lease deposits"};

void PayRent(State& state, const Due& due);
const DueKind RentDays{"rent", &PayRent};

// For the next week, or what is left of the lease. One that was never collected waits for that.
void PayRent(State& state, const Due& due) {
  const Lease& lease = state.Get<Lease>(due.subject);
  const Airline& airline = state.Get<Airline>(lease.airline);
  const Aircraft* aircraft = state.Find<Aircraft>(lease.id);
  // Looks again a day later and books no rent for the wait.
  if (!aircraft && due.date >= lease.endsAt) return RentDays.AtGameTime(state, airline, lease.id, due.date + Day);
  if (due.date >= lease.endsAt) {
    // The lease goes too, through EndLease, so nothing may touch it afterwards.
    if (!RenewsItself(state, lease)) return RemoveAircraft(state, *aircraft);
    // Counted from the due date, not from the old end, so days spent waiting for collection aren't
    // charged. Must come before the span, which would otherwise be zero or less.
    state.Change(lease, [&](Lease& renewed) { renewed.endsAt = due.date + aircraft->Model().mdr * Day; });
  }
  // With 10 days left this pays for 7 now and for 3 at the next due. At 700,000 a week that last
  // part is 300,000; the rent is multiplied before it is divided, so that a part of a week isn't
  // rounded to nothing.
  const Time span = std::min(Week, lease.endsAt - due.date);
  Book(state, airline, LeaseRents, -lease.rentPerWeek * span / Week,
       {.label = aircraft ? aircraft->name : "Rent", .subject = lease.id});
  RentDays.AtGameTime(state, airline, lease.id, due.date + span);
}

void ExpectRents(const State& state, const Airline& airline, std::vector<StandingOrder>& orders) {
  for (const Lease& lease : state.AllOf<Lease>(airline)) {
    for (const Due& due : state.Where(&Due::subject, lease.id)) {
      // Other dues may have this aircraft as their subject. The word must be the one that RentDays
      // is made with.
      if (due.kind != "rent") continue;
      orders.push_back({&LeaseRents, -lease.rentPerWeek, due.date, Week});
      if (!RenewsItself(state, lease)) orders.back().end = lease.endsAt;
    }
  }
}
HOOK(ListingStandingOrders, ExpectRents)

void SummarizeRents(const State& state, const Airline& airline, APIJSON::FINANCES::Summary& summary) {
  for (const Lease& lease : state.AllOf<Lease>(airline)) summary.rental += static_cast<double>(lease.rentPerWeek);
}
HOOK(Summarizing, SummarizeRents)

// No weeks: the longest contract, renewed again and again. The first week is paid for.
void BeginLease(State& state, const Airline& airline, int aircraft,
                const APIJSON::AIRCRAFTS::AircraftRetailerOffer& offer, int weeks, Time start) {
  // A lease of two weeks that starts at S ends at S + 2 weeks: the first due, at S + 1 week, pays
  // for the second week, and the next one finds the lease at its end.
  const Time end = start + (weeks == 0 ? offer.contractDurationMax : weeks) * Week;
  state.Put(Lease{{aircraft, airline.id}, offer.rentPerWeek, offer.guaranteePrice, weeks == 0, end});
  RentDays.AtGameTime(state, airline, aircraft, start + Week);
}

void EndLease(State& state, const Aircraft& aircraft) {
  const Lease* lease = state.Find<Lease>(aircraft.id);
  if (!lease) return;
  // Gives back the sum noted when the lease began, whatever the model costs by now.
  Book(state, state.Get<Airline>(lease->airline), LeaseDeposits, lease->deposit,
       {.label = aircraft.name, .subject = aircraft.id});
  RentDays.Cancel(state, aircraft.id);
  state.Remove(*lease);
}
HOOK(RemovingAircraft, EndLease)

// ---------------------------------------------------------------- Answers

APIJSON::AIRCRAFTS::RentedAircraft RentAircraft(Visit& visit) {
  State& state = visit.state;
  const Airline& airline = visit.Airline();
  const AircraftModel& model = TheWorld().Model(visit.Number("aircraftRetailerOfferId"));
  const APIJSON::AIRCRAFTS::AircraftBuy entry = Describe(state, airline, model);
  if (!entry.isAlsoAvailableForRent) throw Refusal(Format("The {0} isn't for lease", model.n));
  const auto& offer = entry.aircraftRetailerOffer;
  const int weeks = visit.Number("weeks", {0, offer.contractDurationMax});
  const Aircraft aircraft = NewAircraftFor(visit, model, visit.Number("hubId"), visit.TextOrEmpty("name"));

  // The delivery's subject is the id that the aircraft will have, so its lease can be written
  // before it joins the fleet.
  const Delivery& delivery = OrderAircraft(state, aircraft, DeliveryTimeOf(model), true);
  const Booking booking{.label = aircraft.name, .subject = delivery.subject};
  Pay(state, airline, LeaseDeposits, offer.guaranteePrice, booking);
  Pay(state, airline, LeaseRents, offer.rentPerWeek, booking);
  // Starts when the delivery is due, so the time on the way doesn't count against the contract.
  BeginLease(state, airline, delivery.subject, offer, weeks, state.GameNow(airline) + DeliveryTimeOf(model));
  APIJSON::AIRCRAFTS::RentedAircraft reply;
  reply.events = {Describe(state, delivery)};
  return reply;
}
ANSWER("POST /aircraft/rent", RentAircraft)

APIJSON::AIRCRAFTS::ExtendRental ExtendLease(Visit& visit) {
  const Aircraft& aircraft = AircraftToChange(visit, visit.Number(0));
  const Lease* lease = visit.state.Find<Lease>(aircraft.id);
  if (!lease) throw Refusal("This aircraft isn't leased");
  const int days = visit.Number("days", {0, aircraft.Model().mdr});
  // The number asked for counts from today and isn't an addition: with 10 days left, 30 moves the
  // end by 20. 0 leaves the end where it is and makes the lease renew itself.
  const int left = DaysLeft(visit.state, *lease);
  // A lease that renews itself may be given an end, also its present one.
  if (days != 0 && days < std::min(left, aircraft.Model().mdr)) throw Refusal("A lease can't be shortened");
  RenameAircraft(visit.state, aircraft, visit.TextOrEmpty("name"));
  visit.state.Change(*lease, [&](Lease& extended) {
    extended.isPermanent = days == 0;
    extended.endsAt += std::max(days - left, 0) * Day;
  });
  APIJSON::AIRCRAFTS::ExtendRental reply;
  reply.rentalEndDate = Date(lease->endsAt);
  return reply;
}
ANSWER("POST /aircraft/*/extendRent", ExtendLease)

void AddLeasesToFleet(Visit& visit, APIJSON::DUV_AIRCRAFT::AircraftsListResult& reply) {
  for (const auto& aircraft : reply.aircraftList) {
    const Lease* lease = visit.state.Find<Lease>(aircraft->id);
    if (!lease) continue;
    aircraft->red = Date(lease->endsAt);
    // True for a subsidiary's aircraft even if its lease isn't permanent.
    aircraft->rip = RenewsItself(visit.state, *lease);
  }
}
HOOK(Replying<APIJSON::DUV_AIRCRAFT::AircraftsListResult>, AddLeasesToFleet)

void LeaseNamedAircraft(State& state, const Airline& airline, const std::vector<std::string>& names, int weeks) {
  for (const Aircraft& aircraft : state.AllOf<Aircraft>(airline)) {
    if (std::ranges::count(names, aircraft.name) == 0) continue;
    const APIJSON::AIRCRAFTS::AircraftBuy entry = Describe(state, airline, aircraft.Model());
    if (!entry.isAlsoAvailableForRent) throw Refusal(Format("The {0} isn't for lease", entry.name));
    // The aircraft is in the fleet already, so its lease starts now. Neither deposit nor first
    // rent is booked here.
    BeginLease(state, airline, aircraft.id, entry.aircraftRetailerOffer, weeks, state.GameNow(airline));
  }
}

// The aircraft of these names are leased, and renewed by themselves.
void AddLeases(State& state, const Airline& airline, const std::vector<std::string>& names) {
  LeaseNamedAircraft(state, airline, names, 0);
}
RECIPE("leased", Stage::Present, AddLeases)

void AddShortLeases(State& state, const Airline& airline, const std::vector<std::string>& names) {
  // The lease ends at its first due, a week from now, and the aircraft leaves then unless its hub
  // is a subsidiary.
  LeaseNamedAircraft(state, airline, names, 1);
}
RECIPE("leasedForAWeek", Stage::Present, AddShortLeases)

}  // namespace
}  // namespace Local
