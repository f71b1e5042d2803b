/*
 * Makes up the rival airlines from the rows of rivals.csv, once, when Rivals() is first called,
 * and keeps them in one list. A dice seeded with the rival's id decides its portrait, size,
 * routes, fleet and growth, and the first valuation is the sum of what its hubs, routes and
 * aircraft cost. Ids follow the order of the rows, so FindRival gets from an id to its entry by
 * subtraction. Nothing here is stored in the state; a later valuation is worked out from the game
 * clock when asked.
 */
#include "localserver/rivals/Rivals.h"

#include <algorithm>
#include <array>
#include <map>

#include "localserver/fleet/Aircraft.h"
#include "localserver/world/Tables.h"

namespace Local {
namespace {

// Above the ids that states give by hand, below those that the store gives.
constexpr int FirstRivalId = 901;

template <class T>
const T& AnyOf(const std::vector<T>& list, Random& dice) {
  return list[dice.Range(0, static_cast<int>(list.size()))];
}

// Its home, and for a larger airline the busiest airports around it.
std::vector<int> HubsAround(const Place& home, int count) {
  std::vector<const Place*> places = TheWorld().Busiest();
  // This drops the home airport too, as its distance to itself is 0.
  std::erase_if(places, [&](const Place* place) { return Distance(home, *place) < 300; });
  std::stable_sort(places.begin(), places.end(),
                   [&](const Place* a, const Place* b) { return Distance(home, *a) < Distance(home, *b); });
  std::vector<int> hubs{home.airport->id};
  for (int i = 0; i < count - 1; ++i) hubs.push_back(places[i]->airport->id);
  return hubs;
}

// One of those that players choose from.
int AnyPortrait(bool isWoman, Random& dice) {
  constexpr std::array Women{2, 4, 6, 9}, Men{1, 3, 5, 7};
  return (isWoman ? Women : Men)[dice.Range(1, 7) % Women.size()];
}

Rival Invent(int id, const Cells& cells) {
  // Each draw shifts those after it, so adding, removing or moving one changes the rivals.
  Random dice(static_cast<std::uint64_t>(id));
  Rival rival{.id = id, .name = cells[0], .director = cells[1]};
  rival.avatar = AnyPortrait(cells[3] == "yes", dice);
  const int size = dice.Range(1, 11);
  rival.hubs = HubsAround(TheWorld().At(cells[2]), 1 + size / 3);

  std::map<int, int> fleet;
  for (const int airport : rival.hubs) {
    const Hub hub{.airport = airport};
    rival.firstValuation += HubPrice(hub.Place());
    std::vector<const Place*> destinations = TheWorld().Busiest();
    dice.Shuffle(destinations);
    int wanted = size * 2 + dice.Range(0, 3);
    for (const Place* to : destinations) {
      const Route route = RouteFrom(hub, *to);
      // Drawn before the tests, so a destination that is refused uses up a draw as well.
      const AircraftModel& model = *AnyOf(TheWorld().Models().modelList, dice);
      if (route.distance < 300 || !CanFly(model, route)) continue;
      const int count = dice.Range(1, 4);
      rival.routes.push_back({route.from, route.to});
      fleet[model.id] += count;
      rival.firstValuation += route.price + count * ModelPrice(model);
      if (--wanted == 0) break;
    }
  }
  for (const auto& [model, count] : fleet) rival.fleet.push_back({model, count});
  rival.stars = StarsFor(rival.firstValuation);
  // From 0.10 to 0.49 percent a day, as the upper bound of Range is left out.
  rival.growthADay = rival.firstValuation * dice.Range(10, 50) / 10'000;
  return rival;
}

}  // namespace

int StarsFor(Money valuation) {
  constexpr Money million = 1'000'000;
  constexpr std::array<Money, 14> fromTheSecond{60,     120,    300,    1'000,  3'000,  10'000, 13'000,
                                                16'000, 20'000, 24'000, 28'000, 32'000, 36'000, 40'000};
  // A valuation of 350 million reaches 60, 120 and 300, which makes 4 stars.
  return 1 + static_cast<int>(
                 std::ranges::count_if(fromTheSecond, [=](Money worth) { return worth * million <= valuation; }));
}

Money Rival::Valuation(const State& state, const Party& viewer) const {
  // Grows by the hour: after 36 hours it has added one and a half times growthADay.
  return firstValuation + growthADay * ((state.GameNow(viewer) - state.BegunAt()) / Hour) / 24;
}

const std::vector<Rival>& Rivals() {
  static const std::vector<Rival> rivals = [] {
    std::vector<Rival> invented;
    for (const Cells& cells : ReadTable("rivals.csv")) {
      invented.push_back(Invent(FirstRivalId + static_cast<int>(invented.size()), cells));
    }
    return invented;
  }();
  return rivals;
}

const Rival* FindRival(int id) {
  return id >= FirstRivalId && id - FirstRivalId < std::ssize(Rivals()) ? &Rivals()[id - FirstRivalId] : nullptr;
}

}  // namespace Local
