/*
 * Works out what an airline is worth and builds the profile that clients see. Valuation is the
 * base of both Rank and the stars, and other rooms can alter it through the Valuing hook. Describe
 * gathers these with the stats, the network and the fleet, then hands the profile to
 * DescribingAirline. Nothing of this is stored except the stars, which are raised after a day has
 * begun.
 */
#include "localserver/company/Profile.h"

#include <map>

#include "game/world/records/StartUp.h"
#include "localserver/Answers.h"
#include "localserver/company/Characteristics.h"
#include "localserver/flying/Flights.h"
#include "localserver/rivals/Rivals.h"

namespace Local {

namespace AIRLINE = APIJSON::AIRLINE;
namespace LOADING = APIJSON::LOADING;

// A wear of 100 takes half: at a price of 1,000,000, wear 50 leaves 750,000. The fraction of the
// wear is dropped if Money is whole.
Money WorthOf(const Aircraft& aircraft) {
  return ModelPrice(aircraft.Model()) * (200 - static_cast<Money>(aircraft.wear)) / 200;
}

Money Valuation(const State& state, const Airline& airline) {
  Money value = Balance(state, airline);
  for (const Hub& hub : state.AllOf<Hub>(airline)) value += hub.price;
  for (const Route& route : state.AllOf<Route>(airline)) value += route.price;
  for (const Aircraft& aircraft : state.AllOf<Aircraft>(airline)) value += WorthOf(aircraft);
  // The hook comes last and gets the running total itself, so a room adds to it rather than
  // setting it.
  Valuing(state, airline, value);
  return value;
}

// Counts those worth strictly more, so equals share a rank: two airlines tied at the top are both
// first. Each call values all the airlines of the game anew.
int Rank(const State& state, const Airline& airline) {
  const Money own = Valuation(state, airline);
  int rank = 1;
  for (const Rival& rival : Rivals()) rank += rival.Valuation(state, airline) > own;
  for (const Airline& other : state.All<Airline>()) {
    if (other.id != airline.id && other.game == airline.game) rank += Valuation(state, other) > own;
  }
  return rank;
}

namespace {

// Those that it has stay, whatever becomes of it.
void EarnStars(State& state, const Airline& airline, Time) {
  if (airline.isInTutorial) return;
  // Stars are only ever raised here: an airline with 4 stars whose value now earns 3 keeps its 4.
  const int stars = StarsFor(Valuation(state, airline));
  if (stars > airline.stars) state.Change(airline, [=](Airline& risen) { risen.stars = stars; });
}
HOOK(DayHasBegun, EarnStars)

void DescribeNetwork(const State& state, const Airline& airline, AIRLINE::Profile& profile) {
  for (const Route& route : state.AllOf<Route>(airline)) {
    AIRLINE::Flights& line = profile.lines.emplace_back();
    line.id = route.id;
    line.airports = {AIRLINE::Airport(*route.From().airport), AIRLINE::Airport(*route.To().airport)};
    profile.flightsCa += EarningsOf(state, route).turnover;
  }
  profile.network.hub.count = static_cast<int>(state.AllOf<Hub>(airline).size());
  profile.network.line.count = static_cast<int>(profile.lines.size());
}

void DescribeFleet(const State& state, const Airline& airline, AIRLINE::Fleet& fleet) {
  // Aircraft are counted by model first, because AddToFleet makes a new entry at each call. The
  // map also keeps the entries in the order of the model ids.
  std::map<int, int> counts;
  for (const Aircraft& aircraft : state.AllOf<Aircraft>(airline)) ++counts[aircraft.model];
  for (const auto& [model, count] : counts) AddToFleet(fleet, model, count);
}

}  // namespace

void AddToFleet(AIRLINE::Fleet& fleet, int modelId, int count) {
  const AircraftModel& model = TheWorld().Model(modelId);
  fleet.profile.emplace_back(model.n, model.Category(), LiveryPath(model.ds)).aircraft.count = count;
  fleet.count += count;
}

Ptr<AIRLINE::Profile> Describe(const State& state, const Airline& airline) {
  const auto profile = Make<AIRLINE::Profile>();
  profile->id = airline.id;
  profile->name = airline.name;
  profile->pseudo = airline.director;
  profile->picture = AvatarName(airline.avatar);
  profile->stars = profile->maxStars = airline.stars;
  profile->hasCargo = airline.hasCargo;
  profile->rank = Rank(state, airline);
  // The airline itself is among those of its game, so this is the lowest rank possible: 20 rivals
  // and 3 players give 23.
  profile->maxRank = static_cast<int>(Rivals().size() + state.Where<Airline>(&Airline::game, airline.game).size());
  profile->money = Balance(state, airline);
  profile->valorization = Valuation(state, airline);
  const APIJSON::EVENT::AirlineStats stats = StatsOf(state, airline);
  profile->passengerStats = *stats.passengerStats;
  profile->cargoStats = *stats.cargoStats;
  // The founding is stored in real time and shown in the airline's game time.
  profile->createdAt = profile->registrationDate = Date(state.GameTime(airline, airline.foundedAt));
  profile->registerMailGift = RegistrationGift;
  DescribeNetwork(state, airline, *profile);
  DescribeFleet(state, airline, profile->fleet);
  // Called once the rest is filled in, so a room can read or replace it.
  DescribingAirline(state, airline, *profile);
  return profile;
}

// ---------------------------------------------------------------- Answers

namespace {

// What has changed since the time in the address: the whole of it.
AIRLINE::Airline ShowAirline(Visit& visit) {
  AIRLINE::Airline reply;
  reply.profile = Describe(visit.state, visit.Airline());
  return reply;
}
ANSWER("GET /airline", ShowAirline)
ANSWER("GET /airline/*", ShowAirline)

// Each room adds its own share to these two.
LOADING::Loading1 Load1(Visit& visit) {
  LOADING::Loading1 reply;
  reply.profile = Describe(visit.state, visit.Airline());
  reply.rankingMagnate = true;
  return reply;
}
ANSWER("GET /loading/1", Load1)

LOADING::Loading2 Load2(Visit&) { return {}; }
ANSWER("GET /loading/2", Load2)

}  // namespace
}  // namespace Local
