#pragma once

#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "localserver/accounts/Accounts.h"
#include "localserver/world/World.h"

// What an airline has researched. A thing that research opens names its step by a code, which clients hand to the
// research centre.
namespace Local {

inline constexpr int NoResearch = -1;  // of what is open from the start
inline constexpr int CargoResearch = 0;
inline constexpr int TaxScheduleResearch = 8201;
constexpr int BankResearch(int number) { return 9000 + number; }  // of the four closed banks, 1 to 4
int ResearchCodeOf(const AircraftModel& model);

bool IsResearched(const State& state, const Airline& airline, int researchCode);  // NoResearch always is
// The sum over its finished steps. The slugs stand in data/researcheffects.csv.
double ResearchedEffect(const State& state, const Airline& airline, std::string_view slug);
Money AfterResearch(const State& state, const Airline& airline, std::string_view slug, Money amount);  // in percent
int ResearchedSteps(const State& state, const Airline& airline);
Money ResearchBudget(const State& state, const Airline& airline);  // dollars, at each midnight

// Where a step stands.
struct StepPlace {
  int stepId = 0;
  int itemId = 0;
  int level = 0;  // from 1
  std::string treeSlug;
};
std::optional<StepPlace> FindResearchStep(int researchCode);

// The tree "service" is made of the services whose cheap and expensive bonuses are locked: three a level, in the order
// in which they are listed.
struct LockedBonus {
  int researchCode = 0;  // from 1000 to 1999
  std::string label;
  std::string description;
  std::string icon;
};
struct LockedService {
  int categoryId = 0;
  int serviceId = 0;
  std::string label;
  LockedBonus cheap;
  LockedBonus expensive;
};
inline constinit Hook<std::vector<LockedService>&> ListingLockedServices;

}  // namespace Local
