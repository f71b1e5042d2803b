/*
 * Sets goals for airlines and pays for reaching them. The goals come from objectives.csv. Those
 * with a measure are read off the state; the others wait for a report through NoteDone, except
 * route_open, which ValueOf works out from the routes. Settle compares the steps reached with
 * those paid, pays the difference and turns a beginner's page when it is done; it runs after
 * posted orders, when the agenda is shown and when a screen is reported. AgendaProgress knows
 * goals by their position in the table, so reordering its rows would mix up saved progress.
 */
#include "localserver/agenda/Agenda.h"

#include <algorithm>
#include <set>

#include "game/world/records/Agenda.h"
#include "game/world/records/BadgeNotifications.h"
#include "game/world/records/OldShop.h"
#include "game/world/records/StartUp.h"
#include "localserver/Answers.h"
#include "localserver/Recipes.h"
#include "localserver/company/Profile.h"
#include "localserver/flying/Prices.h"
#include "localserver/ground/Dues.h"
#include "localserver/research/Research.h"
#include "localserver/rivals/Rivals.h"
#include "localserver/services/Services.h"
#include "localserver/staff/Staff.h"
#include "localserver/world/Tables.h"

namespace Local {

using APIJSON::GLOBAL::Objective;

namespace {

// Two pages for new players, one after the other. Then all others at once, each about one subject.
constexpr int FirstPage = 1;
constexpr int FirstOrdinaryPage = 3;
constexpr Time DaysOfCollectionAircraft = 30 * Day;
constexpr int WelcomeGift = 1;

const Category Rewards{"agenda.reward", "gift", "Goals"};
const Category WelcomeGifts{"agenda.gift", "gift", "Welcome gift"};

// ---------------------------------------------------------------- The objectives

struct Step {
  // Reached when the goal's value is at least this.
  std::int64_t value = 0;
  // "dollar", "researchDollar", "cvcoin" or "collectionAircraft"; Reward takes anything else for a
  // characteristic.
  std::string type;
  // Paid for the three currencies. For the other types it is shown to the player, but Reward
  // doesn't reckon with it.
  int amount = 0;
};

using Measure = std::int64_t (*)(const State& state, const Airline& airline);

// One row of objectives.csv. Its index in Goals() is also its index in AgendaProgress::steps.
struct Goal {
  int page = 0;
  std::string appName;
  Measure measure = nullptr;  // none: somebody says when it is done
  std::string label;
  std::string name;
  std::string description;
  std::vector<Step> steps;

  // Played in a screen of its own, which a reward would interrupt.
  bool IsGame() const { return appName.ends_with("_play"); }
};

template <class T>
std::int64_t Count(const State& state, const Airline& airline) {
  return std::ssize(state.AllOf<T>(airline));
}
std::int64_t CountOvertaken(const State& state, const Airline& airline) {
  const Money own = Valuation(state, airline);
  // A rival of exactly the same worth isn't overtaken yet.
  return std::ranges::count_if(Rivals(), [&](const Rival& rival) { return rival.Valuation(state, airline) < own; });
}
std::int64_t CountModels(const State& state, const Airline& airline) {
  // A set, so ten aircraft of two models count as 2.
  std::set<int> models;
  for (const Aircraft& aircraft : state.AllOf<Aircraft>(airline)) models.insert(aircraft.model);
  return std::ssize(models);
}
std::int64_t CountCountries(const State& state, const Airline& airline) {
  std::set<std::string> countries;
  // Where routes lead to is what counts; a hub's own country doesn't, unless a route ends there.
  for (const Route& route : state.AllOf<Route>(airline)) countries.insert(route.To().country);
  return std::ssize(countries);
}
std::int64_t LongestRoute(const State& state, const Airline& airline) {
  int longest = 0;
  for (const Route& route : state.AllOf<Route>(airline)) longest = std::max(longest, route.distance);
  return longest;
}

// Those whose prices were set after an audit.
std::int64_t CountAuditedPrices(const State& state, const Airline& airline) {
  return std::ranges::count_if(state.AllOf<Route>(airline), [&](const Route& route) {
    const Pricing pricing = state.About<Pricing>(route);
    // The lock's end less its length is when the prices were set. Audited at 100 and priced at
    // 150, a route counts; audited again at 200, it doesn't until its prices are set once more. A
    // route without an audit has 0 and is left out.
    return pricing.auditedAt > 0 && pricing.lockedUntil - PriceLock > pricing.auditedAt;
  });
}

Measure MeasureCalled(const std::string& name) {
  // The names are those in the table's third column. These lambdas can't capture anything, because
  // they turn into plain function pointers, and they spell out their return type to fit Measure.
  static const std::pair<const char*, Measure> measures[] = {
      {"", nullptr},
      {"valuation",
       [](const State& state, const Airline& airline) -> std::int64_t { return Valuation(state, airline); }},
      {"cash", [](const State& state, const Airline& airline) -> std::int64_t { return Balance(state, airline); }},
      {"overtaken", &CountOvertaken},
      {"researchBudget",
       [](const State& state, const Airline& airline) -> std::int64_t { return ResearchBudget(state, airline); }},
      {"researched",
       [](const State& state, const Airline& airline) -> std::int64_t { return ResearchedSteps(state, airline); }},
      {"aircraft", &Count<Aircraft>},
      {"models", &CountModels},
      {"routes", &Count<Route>},
      {"hubs", &Count<Hub>},
      {"longestRoute", &LongestRoute},
      {"countries", &CountCountries},
      {"employees",
       [](const State& state, const Airline& airline) -> std::int64_t {
         return state.About<Employees>(airline).heads.Total();
       }},
      {"stars", [](const State&, const Airline& airline) -> std::int64_t { return airline.stars; }},
      {"services",
       [](const State& state, const Airline& airline) -> std::int64_t { return ChosenServices(state, airline); }},
      {"auditedPrices", &CountAuditedPrices},
  };
  const auto found = std::ranges::find(measures, name, [](const auto& measure) { return measure.first; });
  // A misspelt name stops the reading, instead of leaving a goal that waits for a report nobody
  // makes.
  if (found == std::end(measures)) throw std::runtime_error("objectives.csv: nothing measures " + name);
  return found->second;
}

const std::vector<Goal>& Goals() {
  // Read once, at the first call, so references to goals stay good from then on.
  static const std::vector<Goal> goals = [] {
    std::vector<Goal> read;
    for (const Cells& cells : ReadTable("objectives.csv")) {
      Goal& goal =
          read.emplace_back(Goal{Whole(cells[0]), cells[1], MeasureCalled(cells[2]), cells[3], cells[4], cells[5], {}});
      // Steps stand as value:type:amount with spaces between: "5:dollar:1000 10:cvcoin:2" makes
      // two. Their values have to rise, because StepsReached gives a number of steps and Settle
      // pays that many from the front.
      for (const std::string& step : Engine::SplitWords(cells[6])) {
        const std::vector<std::string> parts = Split(step, ":");
        goal.steps.push_back({Engine::ParseInt64(parts[0]).value(), parts[1], Whole(parts[2])});
      }
    }
    return read;
  }();
  return goals;
}

// ---------------------------------------------------------------- How far an airline is

// About an airline.
struct AgendaProgress : Row {
  int page = FirstPage;                      // any of the later ones stands for all of them
  std::vector<std::string> done;             // on the page of a new player
  std::vector<int> steps;                    // those that are paid, for each goal
  std::vector<std::string> characteristics;  // raised by one each
  Time since = 0;                            // the page began; real
  Time collectionAircraftUntil = 0;          // real

  FIELDS(AgendaProgress, Row, page, done, steps, characteristics, since, collectionAircraftUntil)

  bool IsOrdinary() const { return page >= FirstOrdinaryPage; }
  // A beginner sees the goals of his own page. From page 3 on the goals of all later pages show
  // together, so one of page 7 is seen while page is still 3.
  bool Shows(const Goal& goal) const { return IsOrdinary() ? goal.page >= FirstOrdinaryPage : goal.page == page; }
};

AgendaProgress ProgressOf(const State& state, const Airline& airline) {
  AgendaProgress progress = state.About<AgendaProgress>(airline);
  // Gives each goal an entry, 0 for those without one yet, so that the loops over Goals() can use
  // the same index here. Callers get a copy and have to put it back for a change to last.
  progress.steps.resize(Goals().size());
  return progress;
}

std::int64_t ValueOf(const State& state, const Airline& airline, const AgendaProgress& progress, const Goal& goal) {
  if (goal.measure) return goal.measure(state, airline);
  // Needs no report: a route opened since the page began is enough, and older ones don't count.
  if (goal.appName == "route_open") {
    return std::ranges::count_if(state.AllOf<Route>(airline),
                                 [&](const Route& route) { return route.openedAt >= progress.since; }) > 0;
  }
  // Gives 1 or 0, so a goal of this kind is reached by a step whose value is 1.
  return std::ranges::count(progress.done, goal.appName) > 0;
}

int StepsReached(const Goal& goal, std::int64_t value) {
  // With steps at 5, 10 and 20, a value of 12 gives 2.
  return static_cast<int>(std::ranges::count_if(goal.steps, [=](const Step& step) { return step.value <= value; }));
}

// What was reached before a page came isn't paid.
void BeginPage(const State& state, const Airline& airline, AgendaProgress& progress, int page) {
  progress.page = page;
  progress.done.clear();
  progress.since = state.Now();
  // On a beginner's page the steps are left as they are, so a measured goal that is reached
  // already gets paid at the next Settle.
  if (!progress.IsOrdinary()) return;
  for (std::size_t i = 0; i < Goals().size(); ++i) {
    const Goal& goal = Goals()[i];
    // An airline with 12 aircraft and steps at 5, 10 and 20 starts with two steps counted as paid;
    // its next reward comes at 20.
    if (goal.measure) progress.steps[i] = StepsReached(goal, goal.measure(state, airline));
  }
}

void SkipToPage(State& state, const Airline& airline, const int& page) {
  AgendaProgress progress = ProgressOf(state, airline);
  BeginPage(state, airline, progress, page);
  state.Put(progress);
}
struct AgendaRecipe {
  int page = FirstPage;
  std::vector<std::string> done;  // and paid long ago
  FIELDS(AgendaRecipe, void, page, done)
};
void FollowAgendaRecipe(State& state, const Airline& airline, const AgendaRecipe& recipe) {
  // Has to come first, since it clears the list and sets the steps that are filled in below.
  SkipToPage(state, airline, recipe.page);
  AgendaProgress progress = ProgressOf(state, airline);
  progress.done = recipe.done;
  for (std::size_t i = 0; i < Goals().size(); ++i) {
    const Goal& goal = Goals()[i];
    // With all steps counted as paid, Settle passes the goal over, and it doesn't hold up its
    // page.
    if (std::ranges::count(recipe.done, goal.appName) > 0) progress.steps[i] = static_cast<int>(goal.steps.size());
  }
  state.Put(progress);
}
RECIPE("agenda", Stage::Present, FollowAgendaRecipe)

void BeginAgenda(State& state, const Airline& airline) { SkipToPage(state, airline, FirstPage); }
HOOK(TutorialEnded, BeginAgenda)

// ---------------------------------------------------------------- Rewards

void EndCollectionAircraft(State& state, const Due& due) {
  // The subject is the airline's id, which finds the account too.
  const AgendaProgress progress = ProgressOf(state, state.Get<Airline>(due.subject));
  if (state.Now() < progress.collectionAircraftUntil) return;  // prolonged by another reward
  state.Change(state.Get<Account>(due.subject), [](Account& account) { account.isPremium = false; });
}
// A constant of its own, because KeepCollectionAircraft picks out the dues by this name.
constexpr const char* EndOfCollectionAircraft = "agenda.collectionAircraft";
const DueKind EndsOfCollectionAircraft{EndOfCollectionAircraft, &EndCollectionAircraft};

// His account has them, and keeps them until then.
void KeepCollectionAircraft(const State& state, const Airline& airline, Keepsakes& kept) {
  // A new row with nothing but the end carried over, so that page, goals and characteristics begin
  // from scratch.
  std::vector<AgendaProgress> progress(1);
  // Takes over the row's identity from the airline, so that the progress is found under the same
  // id as before.
  static_cast<Row&>(progress[0]) = airline;
  progress[0].collectionAircraftUntil = state.About<AgendaProgress>(airline).collectionAircraftUntil;
  kept.Keep(Rows<AgendaProgress>(progress.begin(), progress.end()));
  // The due has to survive along with the date, or nothing would end the premium status when the
  // time comes.
  Rows<Due> ends = state.Where(&Due::subject, airline.id);
  std::erase_if(ends, [](const Due& due) { return due.kind != EndOfCollectionAircraft; });
  kept.Keep(ends);
}
HOOK(BeginningAnew, KeepCollectionAircraft)

void Reward(State& state, const Airline& airline, AgendaProgress& progress, const Goal& goal, const Step& step) {
  const auto pay = [&](CurrencyType currency) {
    Book(state, airline, Rewards, step.amount, {.label = goal.name, .currency = currency});
  };
  if (step.type == "dollar") return pay(CurrencyType::Dollars);
  if (step.type == "researchDollar") return pay(CurrencyType::ResearchDollars);
  if (step.type == "cvcoin") return pay(CurrencyType::ZURedod);
  // Kept by name and turned into points by AddRewardedPoints. A name that isn't in its table there
  // adds nothing.
  if (step.type != "collectionAircraft") return progress.characteristics.push_back(step.type);
  const Account& account = state.Get<Account>(airline.id);
  // Refers into the progress, so the new end is saved when Settle puts that back.
  Time& until = progress.collectionAircraftUntil;
  // Going on would set a date at which such an account loses what it has for good.
  if (account.isPremium && until == 0) return;  // without an end
  // Time that is left is added to: an end on day 30 and another reward on day 10 give max(30, 10)
  // + 30 = day 60. The due of day 30 stays, and EndCollectionAircraft lets it pass without effect.
  until = std::max(until, state.Now()) + DaysOfCollectionAircraft;
  state.Change(account, [](Account& changed) { changed.isPremium = true; });
  EndsOfCollectionAircraft.At(state, airline, airline.id, until);
}

void AddRewardedPoints(const State& state, const Airline& airline, CaracPoints& points) {
  constexpr std::pair<const char*, const char*> kinds[] = {
      {"caracShort", "short"}, {"caracFirst", "first"}, {"caracLong", "long"}, {"caracEco", "eco"}};
  for (const std::string& reward : state.About<AgendaProgress>(airline).characteristics) {
    // The comparison adds 1 where it holds and 0 elsewhere, so "caracEco" earned twice raises eco
    // by 2.
    for (const auto& [kind, characteristic] : kinds) points[CharacteristicIndex(characteristic)] += reward == kind;
  }
}
HOOK(AddingPoints, AddRewardedPoints)

// Pays each step that was reached since the last time, and goes on to the next page when this one is done.
std::vector<Objective> Settle(State& state, const Airline& airline, bool withGames) {
  // The agenda begins with the end of the tutorial, through BeginAgenda.
  if (airline.isInTutorial) return {};
  AgendaProgress progress = ProgressOf(state, airline);
  std::vector<Objective> finished;
  // Ordinary pages aren't turned, as they are shown together.
  bool isPageDone = !progress.IsOrdinary();
  for (std::size_t i = 0; i < Goals().size(); ++i) {
    const Goal& goal = Goals()[i];
    int& paid = progress.steps[i];
    // Neither a goal of another page nor one that is paid in full keeps this page from being done.
    if (!progress.Shows(goal) || paid == std::ssize(goal.steps)) continue;
    // A game passed over here stays unpaid and so keeps its page open until a call with games.
    if (withGames || !goal.IsGame()) {
      const int reached = StepsReached(goal, ValueOf(state, airline, progress, goal));
      // What is paid stays paid: if the value falls below a step again, reached is less than paid
      // and nothing happens. Money paid here counts for the goals that follow, but for this one
      // not before the next call, as reached is already fixed.
      for (; paid < reached; ++paid) {
        const Step& step = goal.steps[static_cast<std::size_t>(paid)];
        Reward(state, airline, progress, goal, step);
        // Both numbers are told from 1: the second step of the third goal is "3.2".
        finished.push_back({goal.appName, Format("{0}.{1}", i + 1, paid + 1), goal.name, step.type, step.amount});
      }
    }
    isPageDone = isPageDone && paid == std::ssize(goal.steps);
  }
  // Waits for the end of the loop, because BeginPage changes the page and the steps that the loop
  // goes by.
  if (isPageDone) BeginPage(state, airline, progress, progress.page + 1);
  if (!finished.empty()) state.Put(progress);
  return finished;
}

// Reading changes nothing but through the list itself.
void SettleAfterOrder(Visit& visit, APIJSON::GLOBAL::BaseMessage& reply) {
  // Some orders come from nobody with an airline, such as a registration, so that is looked up
  // before visit.Airline() is used.
  if (visit.request.method != Engine::HttpMethod::Post || !visit.state.Find<Airline>(visit.caller)) return;
  for (Objective& objective : Settle(visit.state, visit.Airline(), false))
    reply.objective.push_back(std::move(objective));
}
HOOK(Replying<BaseMessage>, SettleAfterOrder)

// ---------------------------------------------------------------- Answers

APIJSON::AGENDA::Achievement Describe(const State& state, const Airline& airline, const AgendaProgress& progress,
                                      std::size_t index) {
  const Goal& goal = Goals()[index];
  const int paid = progress.steps[index];
  // The step the player is working on, or the last one when all are paid: of three steps, paid 1
  // gives index 1 and paid 3 gives index 2. A goal needs at least one step for this.
  const auto next = static_cast<std::size_t>(std::min(paid, static_cast<int>(goal.steps.size()) - 1));
  APIJSON::AGENDA::Achievement told;
  told.objectiveName = goal.name;
  told.description = goal.description;
  told.libele = goal.label;
  told.appName = goal.appName;
  told.isCompleted = paid == std::ssize(goal.steps);
  told.successValue = goal.steps[next].value;
  // A balance may be below 0; what was reached once may be lost again.
  const std::int64_t value = std::max<std::int64_t>(ValueOf(state, airline, progress, goal), 0);
  // Kept between 0 and the target, so 12 of 10 is told as 10. A completed goal shows its full
  // value even if the airline has lost it since.
  told.currentValue = told.isCompleted ? told.successValue : std::min(value, told.successValue);
  told.currentStep = paid;
  told.maxSteps = static_cast<int>(goal.steps.size());
  told.rewardType = goal.steps[next].type;
  told.rewardAmount = goal.steps[next].amount;
  for (int order = 1; const Step& step : goal.steps) {
    told.stepList.push_back({order++, step.value, step.type, step.amount});
  }
  return told;
}

APIJSON::AGENDA::AgendaBase ShowAgenda(Visit& visit) {
  APIJSON::AGENDA::AgendaBase reply;
  // Comes before the agenda is read, so that the reply shows the steps just paid and the page just
  // turned.
  reply.objective = Settle(visit.state, visit.Airline(), true);
  reply.agenda = AgendaOf(visit.state, visit.Airline());
  return reply;
}
ANSWER("GET /agenda/2.0/0", ShowAgenda)

}  // namespace

std::vector<APIJSON::AGENDA::Agenda> AgendaOf(const State& state, const Airline& airline) {
  const AgendaProgress progress = ProgressOf(state, airline);
  std::vector<APIJSON::AGENDA::Agenda> pages;
  for (std::size_t i = 0; i < Goals().size(); ++i) {
    const Goal& goal = Goals()[i];
    if (!progress.Shows(goal)) continue;
    // Starts a new page whenever the number changes, so the goals of one page have to stand
    // together in the table; otherwise it would be listed twice.
    if (pages.empty() || pages.back().agendaId != goal.page) pages.push_back({goal.page, !progress.IsOrdinary(), {}});
    pages.back().achievementList.push_back(Describe(state, airline, progress, i));
  }
  return pages;
}

namespace {

void AddAgenda(Visit& visit, APIJSON::LOADING::Loading2& reply) {
  reply.agenda = AgendaOf(visit.state, visit.Airline());
}
HOOK(Replying<APIJSON::LOADING::Loading2>, AddAgenda)

// The client reports the screens that its objectives name, two of them under other names.
APIJSON::GLOBAL::BaseMessage NoteVisit(Visit& visit) {
  const std::string route = visit.Text("route");
  const std::string appName = route == "cv_api_shop_workshopofferlist" ? "workshop_dashboard"
                              : route == "home_wheelTCGame_play"       ? "tcwheel_play"
                                                                       : route;
  const bool isGame = appName == "tcwheel_play";  // whose own room knows whether it was played
  if (!isGame) NoteDone(visit.state, visit.Airline(), appName);
  APIJSON::GLOBAL::BaseMessage reply;
  // Goals of games are paid here and in ShowAgenda, since SettleAfterOrder leaves them out.
  reply.objective = Settle(visit.state, visit.Airline(), true);
  return reply;
}
ANSWER("POST /agenda/route/visited", NoteVisit)

bool WaitsForGift(const State& state, const Airline& airline) {
  const AgendaProgress progress = ProgressOf(state, airline);
  // The page has to be checked as well as the list: BeginPage empties the list, and a gift already
  // taken would be offered again on the second page.
  return !airline.isInTutorial && progress.page == FirstPage && std::ranges::count(progress.done, "gift_get") == 0;
}

void TellOfWelcomeGift(Visit& visit, APIJSON::LOADING::BadgeNotification& reply) {
  if (WaitsForGift(visit.state, visit.Airline())) reply.gift = {true, {WelcomeGift}};
}
HOOK(Replying<APIJSON::LOADING::BadgeNotification>, TellOfWelcomeGift)

APIJSON::OLD_SHOP::WORKSHOP::WorkshopEnabled GiveWelcomeGift(Visit& visit) {
  constexpr Money gift = 2'000'000;
  if (visit.Text("isGiftBonus") != "true" || visit.Number("bonusId") != WelcomeGift ||
      !WaitsForGift(visit.state, visit.Airline())) {
    throw Refusal("There is no gift for you");
  }
  Book(visit.state, visit.Airline(), WelcomeGifts, gift, {.label = "Welcome gift"});
  // This makes WaitsForGift false and a second request fail. It depends on the first page having a
  // goal "gift_get" without a measure, because NoteDone ignores what no goal asks for.
  NoteDone(visit.state, visit.Airline(), "gift_get");
  return {};
}
ANSWER("POST /shop/workshop/enable", GiveWelcomeGift)

}  // namespace

void NoteDone(State& state, const Airline& airline, std::string_view appName) {
  AgendaProgress progress = ProgressOf(state, airline);
  // Screens that no visible goal asks for aren't noted, so the list stays short and a visit before
  // its page has come doesn't count. Goals with a measure can't be reported as done at all.
  const bool isAsked = std::ranges::any_of(
      Goals(), [&](const Goal& goal) { return progress.Shows(goal) && !goal.measure && goal.appName == appName; });
  if (!isAsked || std::ranges::count(progress.done, appName) > 0) return;
  progress.done.emplace_back(appName);
  // Nothing is paid yet; the next Settle does that.
  state.Put(progress);
}

}  // namespace Local
