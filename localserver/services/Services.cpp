/*
 * Holds the one bonus that each airline has active in each service, and what follows from it. The
 * services are read once from services.csv, while the state has a ServiceChoice row just for those
 * that were set; ChoiceOf fills in the neutral bonus for the rest. From there the active bonuses'
 * points flow into the airline's characteristics through the AddingPoints hook, and into the
 * replies for the dashboard and the full tree. ActivateBonus changes a choice for a player, and
 * the recipe does so by label when a state is set up.
 */
#include "localserver/services/Services.h"

#include <algorithm>

#include "game/world/models/AirlineServices.h"
#include "game/world/records/Services.h"
#include "localserver/Answers.h"
#include "localserver/Recipes.h"
#include "localserver/research/Research.h"
#include "localserver/world/IconPictures.h"
#include "localserver/world/Tables.h"

namespace Local {
namespace {

namespace SERVICES = APIJSON::SERVICES;
namespace TREE = APIJSON::SERVICES_3_0;

constexpr Time ServiceCooldown = Day;  // in the game
// Added to a bonus id to make its research code, so bonus 32 is researched under 1032.
constexpr int FirstBonusResearch = 1000;

struct ServiceBonus {
  int id = 0;
  std::string label;
  std::string icon;
  std::vector<CaracShare> shares;
  std::string description;
  int researchCode = NoResearch;
};

struct AirlineService {
  int id = 0;
  int category = 0;
  std::string label;
  std::vector<ServiceBonus> bonuses;  // cheap, neutral, expensive

  // The second row of a service in the table. A service with fewer than two rows makes at() throw.
  const ServiceBonus& Neutral() const { return bonuses.at(1); }
  bool IsForCargo() const {
    using namespace ServicesConstants::CategoryId;
    return category == InternalManagement || category == CommercialSupport;
  }
};

const std::vector<AirlineService>& AllServices() {
  static const std::vector<AirlineService> services = [] {
    std::vector<AirlineService> read;
    for (const Cells& cells : ReadTable("services.csv")) {
      // Rows of one service have to stand together: a label that comes back further down would
      // start a second service with an id of its own.
      if (read.empty() || read.back().label != cells[1]) {
        read.push_back({static_cast<int>(read.size()) + 1, Whole(cells[0]), cells[1], {}});
      }
      AirlineService& service = read.back();
      // The third service has the bonuses 30, 31 and 32. States store these ids, so moving rows in
      // the table gives stored choices another meaning.
      const int id = 10 * service.id + static_cast<int>(service.bonuses.size());
      // The size is still that before this row is added, so 1 means the neutral bonus. It is open
      // whatever its cell says, because airlines without a choice have it.
      const bool isOpen = cells[2] == "1" || service.bonuses.size() == 1;
      service.bonuses.push_back(
          {id, cells[3], cells[4], ReadCaracShares(cells[5]), cells[6], isOpen ? NoResearch : FirstBonusResearch + id});
    }
    return read;
  }();
  return services;
}

// Without one, a service has its neutral bonus.
struct ServiceChoice : Row {
  int service = 0;
  int bonus = 0;
  Time lockedUntil = 0;  // real

  FIELDS(ServiceChoice, Row, service, bonus, lockedUntil)
};

// The default comes back with the row id 0, by which Choose tells that there is no row to replace
// yet.
ServiceChoice ChoiceOf(const State& state, const Airline& airline, const AirlineService& service) {
  const auto* choice = state.FindOf(airline, &ServiceChoice::service, service.id);
  return choice ? *choice : ServiceChoice{{}, service.id, service.Neutral().id, 0};
}

void Choose(State& state, const Airline& airline, const AirlineService& service, int bonus, Time lockedUntil) {
  ServiceChoice choice = ChoiceOf(state, airline, service);
  choice.bonus = bonus;
  choice.lockedUntil = lockedUntil;
  choice.id == 0 ? state.Add(airline, choice) : state.Put(choice);
}

// Relies on the stored bonus being one of this service's, as the result of the search is used
// directly.
void AddActivePoints(const State& state, const Airline& airline, const AirlineService& service, CaracPoints& points) {
  const auto active = std::ranges::find(service.bonuses, ChoiceOf(state, airline, service).bonus, &ServiceBonus::id);
  for (const CaracShare& share : active->shares) points[share.index] += share.points;
}

void AddServicePoints(const State& state, const Airline& airline, CaracPoints& points) {
  for (const AirlineService& service : AllServices()) AddActivePoints(state, airline, service, points);
}
HOOK(AddingPoints, AddServicePoints)

}  // namespace

CaracPoints ServicePoints(const State& state, const Airline& airline) {
  CaracPoints points{};
  AddServicePoints(state, airline, points);
  return points;
}

int ChosenServices(const State& state, const Airline& airline) {
  // Rows stay when a service goes back to its neutral bonus, so that service still counts.
  return static_cast<int>(state.AllOf<ServiceChoice>(airline).size());
}

// ---------------------------------------------------------------- Answers

namespace {

SERVICES::Carac DescribeServiceCarac(std::size_t index, double value) {
  const Characteristic& characteristic = Characteristics()[index];
  return {characteristic.key, characteristic.label, value, characteristic.description, ""};
}

// A category tells of the characteristics that any of its bonuses moves.
SERVICES::ServiceCategory TotalsOfCategory(const Visit& visit, int category) {
  CaracPoints points{};
  // Kept apart from the points, so that a characteristic whose active points add up to 0, or which
  // just an inactive bonus moves, is still listed.
  std::array<bool, points.size()> isMoved{};
  for (const AirlineService& service : AllServices()) {
    if (service.category != category) continue;
    AddActivePoints(visit.state, visit.Airline(), service, points);
    for (const ServiceBonus& bonus : service.bonuses) {
      for (const CaracShare& share : bonus.shares) isMoved[share.index] = true;
    }
  }
  SERVICES::ServiceCategory totals{category, {}};
  for (std::size_t i = 0; i < points.size(); ++i) {
    if (isMoved[i]) totals.caracList.push_back(DescribeServiceCarac(i, points[i]));
  }
  return totals;
}

SERVICES::ServicesDashboardResult ShowServices(Visit& visit) {
  SERVICES::ServicesDashboardResult reply;
  auto& [total, categories] = reply.servicesDashboard;
  // The position of a value is the index of its characteristic, so the counter has to advance with
  // each value.
  for (std::size_t i = 0; const double value : ServicePoints(visit.state, visit.Airline())) {
    total.caracList.push_back(DescribeServiceCarac(i++, value));
  }
  for (const AirlineService& service : AllServices()) {
    // Compares with the last category alone, so the services of one category have to stand
    // together in the table. Otherwise it would be listed twice, each time with its full totals.
    if (categories.empty() || categories.back().id != service.category) {
      categories.push_back(TotalsOfCategory(visit, service.category));
    }
  }
  return reply;
}
ANSWER("GET /services", ShowServices)

TREE::Service DescribeService(const Visit& visit, const AirlineService& service) {
  // One hue for each position in the table, which allows a service three bonuses at most.
  constexpr int huesOfLevels[] = {150, 210, 35};
  const ServiceChoice choice = ChoiceOf(visit.state, visit.Airline(), service);
  const int left = visit.state.SecondsUntil(choice.lockedUntil);
  TREE::Service told{service.id, left > 0, static_cast<float>(left), service.label, choice.bonus, {}};
  for (const ServiceBonus& bonus : service.bonuses) {
    // The list's size is read while the entry is being built, before it is added, so the first
    // bonus takes the hue 150.
    TREE::Bonus& entry = told.bonusList.emplace_back(
        TREE::Bonus{.id = bonus.id,
                    .unlocked = IsResearched(visit.state, visit.Airline(), bonus.researchCode),
                    .label = bonus.label,
                    .picture = IconPicturePath(bonus.icon, huesOfLevels[told.bonusList.size()]),
                    .description = bonus.description,
                    .researchCode = bonus.researchCode});
    for (const CaracShare& share : bonus.shares) {
      entry.caracList.push_back({Characteristics()[share.index].key, static_cast<double>(share.points)});
    }
  }
  return told;
}

TREE::ServicesFullTreeResult ShowServiceTree(Visit& visit) {
  TREE::ServicesFullTreeResult reply;
  for (const AirlineService& service : AllServices()) {
    auto& categories = reply.serviceCategory;
    if (categories.empty() || categories.back().id != service.category) categories.push_back({service.category, {}});
    categories.back().serviceList.push_back(DescribeService(visit, service));
  }
  for (const Characteristic& characteristic : Characteristics()) {
    reply.caracList.push_back({characteristic.key, characteristic.label, "", characteristic.description});
  }
  return reply;
}
ANSWER("GET /services/fulltree", ShowServiceTree)

template <class Value>
std::pair<const AirlineService&, const ServiceBonus&> FindBonus(Value ServiceBonus::*field, const Value& wanted) {
  // The first match in table order wins, which matters for labels, as nothing here keeps two
  // services from sharing one. The references point into the static list and stay valid.
  for (const AirlineService& service : AllServices()) {
    const auto bonus = std::ranges::find(service.bonuses, wanted, field);
    if (bonus != service.bonuses.end()) return {service, *bonus};
  }
  throw Refusal("There is no such service");
}

// Every refusal comes before Choose, so a refused request leaves the old choice and its lock as
// they were.
SERVICES::SendServiceResult ActivateBonus(Visit& visit) {
  State& state = visit.state;
  const Airline& airline = visit.Airline();
  const auto [service, bonus] = FindBonus(&ServiceBonus::id, visit.Number("serviceBonusId"));
  const ServiceChoice choice = ChoiceOf(state, airline, service);
  if (service.IsForCargo() && !airline.hasCargo) throw Refusal("Your airline carries no cargo");
  if (!IsResearched(state, airline, bonus.researchCode)) throw Refusal("This has to be researched first");
  if (choice.bonus == bonus.id) throw Refusal("This is your choice already");
  if (choice.lockedUntil > state.Now()) throw Refusal("This service was changed a short while ago");

  // The cooldown is a day on the game clock, but the lock is compared with real time. It is
  // therefore added to the game time first and the sum converted, which makes the lock shorter in
  // real time where the game runs faster.
  Choose(state, airline, service, bonus.id, state.RealTime(airline, state.GameNow(airline) + ServiceCooldown));
  SERVICES::SendServiceResult reply;
  // Taken after the change, so that the reply has the stats with the new bonus.
  reply.airlineStats.Make() = StatsOf(state, airline);
  return reply;
}
ANSWER("POST /services/bonus", ActivateBonus)

// ---------------------------------------------------------------- Its share in other rooms

void ListLockedServices(std::vector<LockedService>& locked) {
  const auto describe = [](const ServiceBonus& bonus) {
    return LockedBonus{bonus.researchCode, bonus.label, bonus.description, bonus.icon};
  };
  for (const AirlineService& service : AllServices()) {
    // The first bonus decides for the whole service. The neutral one is left out below, as it
    // never needs research.
    if (service.bonuses.front().researchCode == NoResearch) continue;
    locked.push_back({service.category, service.id, service.label, describe(service.bonuses.front()),
                      describe(service.bonuses.back())});
  }
}
HOOK(ListingLockedServices, ListLockedServices)

// By the labels of the bonuses.
void ChooseServices(State& state, const Airline& airline, const std::vector<std::string>& labels) {
  for (const std::string& label : labels) {
    const auto [service, bonus] = FindBonus(&ServiceBonus::label, label);
    // A lock of 0 lies in the past, so the player can change the service at once. Neither research
    // nor cargo is checked on this way.
    Choose(state, airline, service, bonus.id, 0);
  }
}
RECIPE("services", Stage::Company, ChooseServices)

}  // namespace
}  // namespace Local
