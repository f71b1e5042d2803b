/*
 * Keeps what an airline has researched and turns part of its money into research dollars day by
 * day. A bought step becomes a delivery, and when that is collected, FinishStep writes the step
 * and its effects into the airline's ResearchCentre row. ResearchProgress reads that row against
 * the shared trees to tell what is done and what is open, both for the answers and for the check
 * before a purchase. Recipes use the same functions to set up an airline. The functions at the end
 * give other code the finished steps and the summed effects.
 */
#include "localserver/research/Research.h"

#include "localserver/Answers.h"
#include "localserver/Recipes.h"
#include "localserver/accounts/Outlook.h"
#include "localserver/deliveries/Deliveries.h"
#include "localserver/research/Trees.h"

namespace Local {
namespace {

namespace RESEARCH = APIJSON::RESEARCH;

constexpr Money FirstBudgetLimit = 400'000;
constexpr double FirstResearchRate = 1.5;  // research dollars for a dollar
constexpr int PercentToOpenLevel = 50;     // of the steps of all levels before it

const Category ResearchBudgets{"research.budget", "research", "Research budget"};
const Category ResearchSteps{"research.step", "research", "Research"};

// The effects must match the steps at all times. FinishStep is the place that changes both, and it
// does so together.
struct ResearchCentre : Row {
  Money budget = 0;                       // dollars a day
  std::vector<int> steps;                 // the finished ones
  std::vector<RESEARCH::Effect> effects;  // their sums, which every flight asks for
  FIELDS(ResearchCentre, Row, budget, steps, effects)
};

// What an airline has done of the trees, and may do next.
class ResearchProgress {
 public:
  // Takes a copy of the steps, so an object made before a step is finished doesn't know of it.
  // Make a new one after a change.
  ResearchProgress(const State& state, const Airline& airline)
      : _steps(state.About<ResearchCentre>(airline).steps), _hasCargo(airline.hasCargo) {}

  // The cargo step is never in the list of steps: the airline's own hasCargo stands for it.
  bool IsDone(const RESEARCH::Step& step) const {
    return step.researchCode == CargoResearch ? _hasCargo : std::ranges::count(_steps, step.stepId) > 0;
  }
  int StepsDone(const ResearchItem& item) const {
    return static_cast<int>(std::ranges::count_if(item.told.steps, [this](const auto& step) { return IsDone(step); }));
  }
  int StepsDone(const std::string& tree) const {
    int done = 0;
    for (const ResearchItem& item : ResearchItems()) done += item.tree == tree ? StepsDone(item) : 0;
    return done;
  }
  // Rounded down: with 11 steps in the levels before, 5 are enough. Level 1 has none before it and
  // needs 0. Steps of bonus items count as well, here and in StepsDone.
  static int StepsToOpen(const std::string& tree, int level) {
    std::size_t before = 0;
    for (const ResearchItem& item : ResearchItems()) {
      if (item.tree == tree && item.level < level) before += item.told.steps.size();
    }
    return static_cast<int>(before) * PercentToOpenLevel / 100;
  }
  // Steps done in any level of the tree count, not just those of the levels before. The cargo tree
  // stays closed as a whole until the airline has cargo.
  bool IsOpen(const std::string& tree, int level) const {
    return (tree != "cargo" || _hasCargo) && StepsDone(tree) >= StepsToOpen(tree, level);
  }
  // Bonus items are left out, as a bonus would otherwise wait for itself. A level without other
  // items counts as earned.
  bool IsBonusEarned(const std::string& tree, int level) const {
    return std::ranges::all_of(ResearchItems(), [&](const ResearchItem& item) {
      return item.tree != tree || item.level != level || item.told.isresearchlvlbonus ||
             StepsDone(item) == std::ssize(item.told.steps);
    });
  }
  // Works on a copy, since the item belongs to the trees that all airlines share.
  RESEARCH::Item Describe(const ResearchItem& item, bool isLevelOpen) const {
    RESEARCH::Item told = item.told;
    told.isAvailable = isLevelOpen && (!told.isresearchlvlbonus || IsBonusEarned(item.tree, item.level));
    // Carries along whether all steps so far are done, so at most one step is available, the first
    // unfinished one. With the first of three done, the second is available and the third is not.
    bool isReached = told.isAvailable;
    for (RESEARCH::Step& step : told.steps) {
      step.unlocked = IsDone(step);
      step.isAvailable = isReached && !step.unlocked;
      isReached = isReached && step.unlocked;
    }
    return told;
  }

 private:
  std::vector<int> _steps;
  bool _hasCargo;
};

void FinishStep(State& state, const Airline& airline, const RESEARCH::Step& step) {
  // Cargo leaves the ResearchCentre row alone, so this step adds nothing to the steps or the
  // effects there.
  if (step.researchCode == CargoResearch) return state.Change(airline, [](Airline& own) { own.hasCargo = true; });
  ResearchCentre centre = state.About<ResearchCentre>(airline);
  // A step may come twice, as when a recipe names it by code and by level. Without this its
  // effects would be added again.
  if (std::ranges::count(centre.steps, step.stepId) > 0) return;
  centre.steps.push_back(step.stepId);
  for (const RESEARCH::Effect& effect : step.effects) {
    // One entry for each slug: two steps that bring 5 each leave a single entry of 10.
    const auto sum = std::ranges::find(centre.effects, effect.slug, &RESEARCH::Effect::slug);
    if (sum == centre.effects.end()) {
      centre.effects.push_back(effect);
    } else {
      sum->value += effect.value;
    }
  }
  state.Put(centre);
}

void DeliverResearch(State& state, const Delivery& delivery, Collected& reply) {
  // The delivery carries just the step's id, and both the step and its item are looked up from it
  // in the trees.
  FinishStep(state, state.Get<Airline>(delivery.airline), ResearchStepOf(delivery.subject));
  reply.serviceTarget = ResearchItemOf(ItemOfStep(delivery.subject)).service;
}
const DeliveryKind ResearchDeliveries{"research", &DeliverResearch};

// The first one found is enough, because StartResearch refuses to send a second. The text must be
// the same as the type of ResearchDeliveries.
const Delivery* RunningResearch(const State& state, const Airline& airline) {
  for (const Delivery& delivery : state.AllOf<Delivery>(airline)) {
    if (delivery.type == "research") return &delivery;
  }
  return nullptr;
}

// In the game's time.
Time DurationOf(const State& state, const Airline& airline, const RESEARCH::Step& step) {
  return AfterResearch(state, airline, "ResearchTime", static_cast<Time>(step.duration));
}

RESEARCH::Step NextStep(const State& state, const Airline& airline, const ResearchItem& item) {
  const ResearchProgress progress(state, airline);
  const RESEARCH::Item told = progress.Describe(item, progress.IsOpen(item.tree, item.level));
  if (!told.isAvailable) throw Refusal("This research isn't open yet");
  // Describe marks no more than one step as available. None is left once all are done, and then
  // the item is complete. The step is returned by value, as told ends with this function.
  const auto step = std::ranges::find_if(told.steps, &RESEARCH::Step::isAvailable);
  if (step == told.steps.end()) throw Refusal("This research is complete");
  return *step;
}

const Delivery& StartResearch(State& state, const Airline& airline, const RESEARCH::Step& step) {
  // Checked before the delivery is sent. BuyResearch calls this before it pays, so a refusal here
  // costs nothing.
  if (RunningResearch(state, airline)) throw Refusal("Another research is still running");
  return ResearchDeliveries.Send(state, airline, DurationOf(state, airline, step),
                                 {.subject = step.stepId, .label = ResearchItemOf(ItemOfStep(step.stepId)).told.title});
}

// ---------------------------------------------------------------- The budget

Money BudgetLimit(const State& state, const Airline& airline) {
  // This effect is an amount in dollars that is added, unlike the percentages of ResearchRate and
  // AfterResearch.
  return FirstBudgetLimit + std::llround(ResearchedEffect(state, airline, "BudgetMax"));
}

double ResearchRate(const State& state, const Airline& airline) {
  // Rounded to two decimals: an effect of 10 gives 1.5 * 110 = 165, and so 1.65 research dollars
  // for a dollar.
  return std::round(FirstResearchRate * (100 + ResearchedEffect(state, airline, "ResearchRate"))) / 100;
}

// Only from money that is there: else whoever stays away for long comes back to a debt that he can't pay.
void PayResearchBudget(State& state, const Airline& airline, Time) {
  const Money budget = ResearchBudget(state, airline);
  // All or nothing: a budget just as large as the balance is still paid, and a larger one is left
  // out for that day, with no research dollars either.
  if (budget > Balance(state, airline)) return;
  Book(state, airline, ResearchBudgets, -budget, {.label = "Research budget"});
  Book(state, airline, ResearchBudgets, std::llround(static_cast<double>(budget) * ResearchRate(state, airline)),
       {.label = "Research budget", .currency = CurrencyType::ResearchDollars});
}
HOOK(DayBegins, PayResearchBudget)

void ExpectResearchBudget(const State& state, const Airline& airline, std::vector<StandingOrder>& orders) {
  orders.push_back({&ResearchBudgets, -ResearchBudget(state, airline), state.Today(airline) + Day});
}
HOOK(ListingStandingOrders, ExpectResearchBudget)

void SetBudget(State& state, const Airline& airline, const Money& budget) {
  // The one check for both ways in, the recipe and the request, which passes its number on without
  // a range. Zero is allowed and stops the spending.
  if (budget < 0 || budget > BudgetLimit(state, airline)) throw Refusal("Your research centre can't spend that much");
  ResearchCentre centre = state.About<ResearchCentre>(airline);
  centre.budget = budget;
  state.Put(centre);
}
RECIPE("researchBudget", Stage::Company, SetBudget)

void ChangeResearchBudget(Visit& visit) { SetBudget(visit.state, visit.Airline(), visit.Number("amount")); }
ANSWER("POST /airline/researchbudget", ChangeResearchBudget)

// ---------------------------------------------------------------- Answers

RESEARCH::ResearchRequest ShowResearchProfile(Visit& visit) {
  const State& state = visit.state;
  const Airline& airline = visit.Airline();
  RESEARCH::ResearchRequest reply;
  RESEARCH::ResearchProfile& profile = reply.profile;
  profile.researchDollars = static_cast<double>(Balance(state, airline, CurrencyType::ResearchDollars));
  profile.budget = static_cast<int>(ResearchBudget(state, airline));
  profile.budgetMax = static_cast<int>(BudgetLimit(state, airline));
  profile.rate = static_cast<float>(ResearchRate(state, airline));
  if (const Delivery* running = RunningResearch(state, airline)) {
    const RESEARCH::Item& item = ResearchItemOf(ItemOfStep(running->subject)).told;
    profile.isUnderResearch = true;
    profile.picturePath = item.picturePath;
    profile.description = item.description;
    profile.incomingEvent = Describe(state, *running);
  }
  return reply;
}
ANSWER("GET /research", ShowResearchProfile)

RESEARCH::Level DescribeLevel(const ResearchProgress& progress, const std::string& tree, int number) {
  RESEARCH::Level level{
      WriteNumber(number), progress.IsOpen(tree, number), ResearchProgress::StepsToOpen(tree, number), {}};
  // One place more than there are ordinary tiles, the last being for the bonus. Places that no
  // item fills stay marked as not implemented.
  level.items.resize(TilesALevel + 1, {.isNotImplemented = true});
  for (const ResearchItem& item : ResearchItems()) {
    if (item.tree != tree || item.level != number) continue;
    // The last digit of an item's id is its place in the level, as AddItem in Trees.cpp numbers
    // them. An id that ends in 2 goes to place 2.
    level.items.at(static_cast<std::size_t>(item.told.id % 10)) = progress.Describe(item, level.isAvailable);
  }
  return level;
}

RESEARCH::ResearchTreeSlug ShowResearchTrees(Visit& visit) {
  const State& state = visit.state;
  const Airline& airline = visit.Airline();
  const ResearchProgress progress(state, airline);
  const int multiplier = GameModeOf(airline.game).multiplier;
  RESEARCH::ResearchTreeSlug reply;
  reply.researchEffects = ResearchEffects();
  for (const std::string& slug : ResearchTreeSlugs()) {
    RESEARCH::ResearchTree& tree =
        reply.researchTree.emplace_back(RESEARCH::ResearchTree{slug, progress.StepsDone(slug), {}});
    for (int number = 1; number <= ResearchLevels; ++number) {
      for (RESEARCH::Item& item : tree.lvls.emplace_back(DescribeLevel(progress, slug, number)).items) {
        for (RESEARCH::Step& step : item.steps) {
          // DurationOf counts in the game's time. Divided by the mode's multiplier it is the time
          // that a player waits: 8 hours at a multiplier of 4 would be 2.
          step.duration = step.durationCvplus = static_cast<float>(DurationOf(state, airline, step) / multiplier);
        }
      }
    }
  }
  return reply;
}
ANSWER("GET /research/fulltree", ShowResearchTrees)

RESEARCH::ResearchBuyResult BuyResearch(Visit& visit) {
  const ResearchItem& item = ResearchItemOf(visit.Number("itemId"));
  const RESEARCH::Step step = NextStep(visit.state, visit.Airline(), item);
  RESEARCH::ResearchBuyResult reply;
  reply.incomingEvent = Describe(visit.state, StartResearch(visit.state, visit.Airline(), step));
  Pay(visit.state, visit.Airline(), ResearchSteps, step.price,
      {.label = item.told.title, .currency = CurrencyType::ResearchDollars});
  return reply;
}
ANSWER("POST /research/buy", BuyResearch)

// ---------------------------------------------------------------- Recipes

struct ResearchedRecipe {
  std::vector<int> codes;
  OrderedMap<std::string, int> levels;  // of each tree, all up to that one
  FIELDS(ResearchedRecipe, void, codes, levels)
};

void AddResearched(State& state, const Airline& airline, const ResearchedRecipe& recipe) {
  for (const int code : recipe.codes) {
    const std::optional<StepPlace> place = FindResearchStep(code);
    if (!place) throw Refusal(Format("No research has the code {0}", code));
    // Neither the price nor the order of the steps is looked at here, so a recipe can finish a
    // step whose level is still closed.
    FinishStep(state, airline, ResearchStepOf(place->stepId));
  }
  for (const auto& [tree, level] : recipe.levels) {
    if (std::ranges::count(ResearchTreeSlugs(), tree) == 0) throw Refusal("There is no research tree " + tree);
    for (const ResearchItem& item : ResearchItems()) {
      // Takes in the named level itself and the bonus items on the way.
      if (item.tree != tree || item.level > level) continue;
      for (const RESEARCH::Step& step : item.told.steps) FinishStep(state, airline, step);
    }
  }
}
RECIPE("researched", Stage::Hubs, AddResearched)

void AddRunningResearch(State& state, const Airline& airline, const std::string& title) {
  const auto item = std::ranges::find(ResearchItems(), title, [](const ResearchItem& one) { return one.told.title; });
  if (item == ResearchItems().end()) throw Refusal("There is no research " + title);
  // Goes through NextStep, so the research must be open as for a purchase, but nothing is paid.
  StartResearch(state, airline, NextStep(state, airline, *item));
}
RECIPE("runningResearch", Stage::Present, AddRunningResearch)

}  // namespace

bool IsResearched(const State& state, const Airline& airline, int researchCode) {
  if (researchCode == NoResearch) return true;
  const std::optional<StepPlace> place = FindResearchStep(researchCode);
  // A code that no step has counts as not researched.
  return place && ResearchProgress(state, airline).IsDone(ResearchStepOf(place->stepId));
}

double ResearchedEffect(const State& state, const Airline& airline, std::string_view slug) {
  const ResearchCentre* centre = state.Find<ResearchCentre>(airline.id);
  // An airline without a row has no effects, and 0 leaves the amounts in AfterResearch as they
  // are.
  if (!centre) return 0;
  const auto sum = std::ranges::find(centre->effects, slug, &RESEARCH::Effect::slug);
  return sum == centre->effects.end() ? 0 : sum->value;
}

Money AfterResearch(const State& state, const Airline& airline, std::string_view slug, Money amount) {
  // An effect of -15 turns 1,000 into 850, rounded to the nearest whole number.
  return std::llround(static_cast<double>(amount) * (100 + ResearchedEffect(state, airline, slug)) / 100);
}

int ResearchedSteps(const State& state, const Airline& airline) {
  // Cargo isn't among them, as FinishStep keeps it in the airline.
  return static_cast<int>(state.About<ResearchCentre>(airline).steps.size());
}
Money ResearchBudget(const State& state, const Airline& airline) { return state.About<ResearchCentre>(airline).budget; }

}  // namespace Local
