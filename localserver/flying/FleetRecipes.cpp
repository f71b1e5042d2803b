/*
 * Builds an airline's fleet, its weekly plans and its waiting deliveries from recipes. AddFleet
 * hands one planner each aircraft in turn; the planner picks a route, then a model for it, adds
 * the aircraft and plans its flights. Each choice looks at the demand that earlier aircraft left,
 * so the order of the recipes matters. The running fleet size varies names, models and first
 * take-offs without any random numbers. Orders are a recipe of their own and get no flights.
 */
#include <algorithm>
#include <optional>

#include "localserver/Recipes.h"
#include "localserver/flying/Flights.h"

namespace Local {
namespace {

// So many aircraft at that hub, or at each. What it leaves open is chosen as a sensible player would.
struct AircraftRecipe {
  int id = 0;  // its incidents depend on it
  std::string hub;
  int count = 1;
  std::string model;
  std::string name;
  std::optional<Classes> cabin;
  double wear = 0;
  int daysOld = 0;
  bool isPlanned = true;
  std::string to;              // empty: the hub's routes in turn
  std::vector<Time> takeOffs;  // seconds since Monday; none: as often as there is demand

  FIELDS(AircraftRecipe, void, id, hub, count, model, name, cabin, wear, daysOld, isPlanned, to, takeOffs)
};

// Whether at least half of the seats would be sold, or of a freighter's hold.
bool WouldFill(const Classes& offered, const Classes& left) {
  // Economy decides wherever there is any, and cargo only without it: 150 seats need at least 75
  // passengers left. A cabin with neither economy nor cargo never counts as filled.
  return offered.eco > 0 ? left.eco * 2 >= offered.eco : offered.cargo > 0 && left.cargo * 2 >= offered.cargo;
}

// Tries round trips back to back from the first take-off and plans those that would fill; the
// others leave a gap. Only whole trips within one week are tried, so the last can't run into the
// first: trips of 10 hours give 16 tries.
void FillWeek(State& state, const Aircraft& aircraft, const Route& route, Time firstTakeOff) {
  WeekOfClasses left = RemainingDemand(state, route);
  const Classes offered = Offered(aircraft);
  const Time duration = RoundTrip(aircraft.Model(), route);
  for (Time planned = 0; planned + duration <= Week; planned += duration) {
    const Time takeOff = (firstTakeOff + planned) % Week;
    Classes& day = left[takeOff / Day];
    if (!WouldFill(offered, day)) continue;
    Plan(state, aircraft, route, takeOff);
    // Demand is read once at the start, so each planned flight has to be taken off here, or the
    // next one on that day would count the same passengers again.
    day -= offered;
  }
}

class FleetPlanner {
 public:
  FleetPlanner(State& state, const Airline& airline)
      : _state(state), _fleetSize(static_cast<int>(state.AllOf<Aircraft>(airline).size())) {
    for (const auto& model : TheWorld().Models().modelList) {
      const Classes offered = Offered({.cabin = DefaultCabin(*model, airline.hasCargo)});
      // A model whose default cabin offers nothing to sell is never chosen on its own, though a
      // recipe can still name it.
      if (offered != Classes()) _choices.push_back({model.Get(), offered});
    }
  }

  void Add(const AircraftRecipe& recipe, const Hub& hub, int number) {
    const Route* const route = recipe.isPlanned ? RouteFor(recipe, hub, number) : nullptr;
    const AircraftModel& model = recipe.model.empty() ? ModelFor(route) : TheWorld().Model(recipe.model);
    Aircraft wanted = NewAircraft(_state, hub, model);
    wanted.id = recipe.id;
    // The number continues from the fleet size: 101 for the first aircraft of an empty fleet, then
    // 102.
    wanted.name = recipe.name.empty() ? Format("{0}-{1}", hub.Place().airport->i, 101 + _fleetSize) : recipe.name;
    wanted.cabin = recipe.cabin.value_or(wanted.cabin);
    wanted.wear = std::clamp(recipe.wear, 0.0, 100.0);
    wanted.builtAt -= recipe.daysOld * Day;
    const Aircraft& aircraft = AddAircraft(_state, wanted);
    ++_fleetSize;

    if (!route) return;
    for (const Time takeOff : recipe.takeOffs) Plan(_state, aircraft, *route, takeOff);
    // Not all at once.
    if (recipe.takeOffs.empty()) FillWeek(_state, aircraft, *route, _fleetSize * 37 % 96 * 15 * Minute);
  }

 private:
  struct Choice {
    const AircraftModel* model;
    Classes offered;
  };

  // None when no route has room for another aircraft.
  const Route* RouteFor(const AircraftRecipe& recipe, const Hub& hub, int number) const {
    // A named destination is taken even if its demand is used up; only a missing route or a named
    // model that can't fly it is refused.
    if (!recipe.to.empty()) {
      const Route* const route = FindRoute(_state, hub, TheWorld().At(recipe.to));
      if (!route) throw Refusal(Format("There is no route from {0} to {1}", hub.Place().airport->i, recipe.to));
      if (!recipe.model.empty() && !CanFly(TheWorld().Model(recipe.model), *route)) {
        throw Refusal(Format("A {0} can't fly {1}", recipe.model, route->Name()));
      }
      return route;
    }
    const Rows<Route> routes = _state.Where(&Route::hub, hub.id);
    for (std::size_t i = 0; i < routes.size(); ++i) {
      // Each aircraft starts its search one route further. With 3 routes, number 4 tries the
      // routes 1, 2 and 0. A hub without routes skips the loop, so there is no division by zero.
      const Route& route = routes[(number + i) % routes.size()];
      if (recipe.model.empty() ? !Suited(route).empty() : CanFly(TheWorld().Model(recipe.model), route)) return &route;
    }
    return nullptr;
  }

  // Those that would fly full all day, and aren't built for far longer routes.
  std::vector<const AircraftModel*> Suited(const Route& route) const {
    // Monday's remaining demand stands for the whole week here.
    const Classes left = RemainingDemand(_state, route).front();
    std::vector<const AircraftModel*> suited;
    for (const auto& [model, offered] : _choices) {
      if (!CanFly(*model, route) || model->r > 3 * route.distance + 2500) continue;
      // Round trips of 5 hours make 4 flights a day, and one longer than a day still counts as 1,
      // which also keeps the divisions below from dividing by zero. With 400 passengers left, 4
      // flights get 100 each, enough for up to 200 seats.
      const auto flightsADay = static_cast<int>(std::max<Time>(Day / RoundTrip(*model, route), 1));
      if (WouldFill(offered, {.eco = left.eco / flightsADay, .cargo = left.cargo / flightsADay}))
        suited.push_back(model);
    }
    return suited;
  }

  const AircraftModel& ModelFor(const Route* route) const {
    // The factor makes neighbours differ: among 7 candidates, each further aircraft moves on by 31
    // % 7 = 3 places.
    const std::size_t turn = static_cast<std::size_t>(_fleetSize) * 31;
    if (!route) return *_choices[turn % _choices.size()].model;
    const std::vector<const AircraftModel*> suited = Suited(*route);
    // Reached when a recipe names a destination but no model; a route that RouteFor picked without
    // a model has at least one that suits.
    if (suited.empty()) throw Refusal(Format("No model suits {0}", route->Name()));
    return *suited[turn % suited.size()];
  }

  State& _state;
  int _fleetSize;
  std::vector<Choice> _choices;
};

void AddFleet(State& state, const Airline& airline, const std::vector<AircraftRecipe>& recipes) {
  FleetPlanner planner(state, airline);
  for (const AircraftRecipe& recipe : recipes) {
    for (const Hub& hub : HubsOfRecipe(state, airline, recipe.hub)) {
      // The number starts again at each hub, so the aircraft of each hub are shared out over its
      // routes from the first.
      for (int number = 0; number < recipe.count; ++number) planner.Add(recipe, hub, number);
    }
  }
}
RECIPE("aircraft", Stage::Fleet, AddFleet)

// One that waits among the deliveries.
struct OrderRecipe {
  std::string hub;
  std::string model;
  int minutesLeft = 0;

  FIELDS(OrderRecipe, void, hub, model, minutesLeft)
};

void AddOrders(State& state, const Airline& airline, const std::vector<OrderRecipe>& recipes) {
  for (const OrderRecipe& recipe : recipes) {
    // Only the first matching hub gets the order, even where the recipe fits several.
    const Hub& hub = HubsOfRecipe(state, airline, recipe.hub).front();
    OrderAircraft(state, NewAircraft(state, hub, TheWorld().Model(recipe.model)), recipe.minutesLeft * Minute);
  }
}
RECIPE("orderedAircraft", Stage::Present, AddOrders)

}  // namespace
}  // namespace Local
