// The first-run tutorial: what a new player is given, the names that he chooses, and where he goes on.
#include "game/world/records/Guidance.h"
#include "game/world/records/StartUp.h"
#include "localserver/Answers.h"
#include "localserver/Recipes.h"
#include "localserver/fleet/Aircraft.h"
#include "localserver/rivals/Rivals.h"

namespace Local {
namespace {

namespace WELCOME = APIJSON::WELCOME;

// The facts of the tutorial that no other record shows. Whether there is a hub, a route or an
// aircraft is read from the state itself.
struct Beginner : Row {
  bool hasDirector = false;
  bool hasMoney = false;
  bool hasCoins = false;
  bool hasName = false;

  FIELDS(Beginner, Row, hasDirector, hasMoney, hasCoins, hasName)
};

// Sets one fact and leaves the others, since the whole record is read, changed and put back.
void Remember(State& state, const Airline& airline, bool Beginner::*fact) {
  Beginner beginner = state.About<Beginner>(airline);
  beginner.*fact = true;
  state.Put(beginner);
}

void FollowBeginnerRecipe(State& state, const Airline& airline, const Beginner& recipe) {
  Beginner beginner = recipe;
  // Overwrites only the Row part, so the facts of the recipe are kept under the identity of this
  // airline.
  static_cast<Row&>(beginner) = airline;
  state.Put(beginner);
}
RECIPE("beginner", Stage::Present, FollowBeginnerRecipe)

// ---------------------------------------------------------------- Where he goes on

// Clients know these numbers.
enum TutorialStep {
  ChoosesDirector = 1,
  GetsMoney = 2,
  BuysHub = 3,
  OpensRoute = 6,
  BuysAircraft = 9,
  AwaitsAircraft = 13,
  PlansFlights = 14,
  HasNamedAirline = 15,
};

// The step isn't stored but worked out from what the airline has, so it can't drift from the
// state. The tests run from the start of the tutorial to its end, and the first thing missing
// decides: with a hub but no route it is 6, whatever the Beginner record says.
TutorialStep StepOf(const State& state, const Airline& airline) {
  const Beginner beginner = state.About<Beginner>(airline);
  if (state.AllOf<Hub>(airline).empty()) {
    return !beginner.hasDirector ? ChoosesDirector : !beginner.hasMoney ? GetsMoney : BuysHub;
  }
  if (state.AllOf<Route>(airline).empty()) return OpensRoute;
  if (state.AllOf<Aircraft>(airline).empty()) {
    // Any delivery of the airline counts here, not just one of an aircraft.
    return state.AllOf<Delivery>(airline).empty() ? BuysAircraft : AwaitsAircraft;
  }
  return beginner.hasName ? HasNamedAirline : PlansFlights;
}

void TellTutorialStep(Visit& visit, APIJSON::LOADING::Loading1& reply) {
  if (visit.Airline().isInTutorial) reply.stepTuto = {StepOf(visit.state, visit.Airline()), 1};
}
HOOK(Replying<APIJSON::LOADING::Loading1>, TellTutorialStep)

// ---------------------------------------------------------------- What he is given

const StartingCapital Capital;

// Both once, however often they are asked for.
void GiveMoney(State& state, const Airline& airline) {
  // The fact in the Beginner record makes this harmless to repeat. It is reached from the step
  // that shows the money and from the purchase of a hub, whichever comes first.
  if (!airline.isInTutorial || state.About<Beginner>(airline).hasMoney) return;
  Remember(state, airline, &Beginner::hasMoney);
  PayCapital(state, airline, {Capital.dollars, 0, 0, 0});
}
HOOK(BuyingHub, GiveMoney)  // he may not have asked for it yet

void GiveCoins(State& state, const Airline& airline) {
  // EndTutorial calls this too, so whoever passed over step 9 still gets his coins.
  if (!airline.isInTutorial || state.About<Beginner>(airline).hasCoins) return;
  Remember(state, airline, &Beginner::hasCoins);
  PayCapital(state, airline, {0, 0, Capital.zuRedod, 0});
}

WELCOME::Step2 TellOfMoney(Visit& visit) {
  GiveMoney(visit.state, visit.Airline());
  WELCOME::Step2 reply;
  // The reply names the amount even when it was paid earlier and nothing is added now.
  reply.list.startingMoneyAmount = Capital.dollars;
  return reply;
}
ANSWER("GET /welcome/step2", TellOfMoney)

WELCOME::Step9 TellOfCoins(Visit& visit) {
  GiveCoins(visit.state, visit.Airline());
  WELCOME::Step9 reply;
  reply.list.zuRedodAmount = static_cast<int>(Capital.zuRedod);
  return reply;
}
ANSWER("POST /welcome/step9", TellOfCoins)

// The first one is free, but clients explain that only beside a price.
void ShowPriceOfFirstDelivery(const State& state, const Delivery& delivery, int& coins) {
  // Lifts a price of 0 to 1 coin and leaves a higher one as it is.
  if (state.Get<Airline>(delivery.airline).isInTutorial) coins = std::max(coins, 1);
}
HOOK(PricingDelivery, ShowPriceOfFirstDelivery)

// ---------------------------------------------------------------- Names

constexpr int NameIsRefused = 11103;

// Pointers to members let the same three functions check directors against directors and airlines
// against airlines.
struct NameRules {
  std::string Airline::*own;
  std::string Rival::*rivals;
  const char* first;                 // for who typed nothing
  std::vector<const char*> seconds;  // make a free name of one that isn't
};
const NameRules RulesForDirectors{
    &Airline::director, &Rival::director, "Alex", {"Winter", "Rivers", "Sterling", "Vale"}};
const NameRules RulesForAirlines{&Airline::name, &Rival::name, "Skylark", {"Airways", "Air Lines", "Express", "Wings"}};

// Case doesn't tell names apart. The caller's own airline is passed over, so that he may send the
// name he already has.
bool IsFree(const Visit& visit, const NameRules& rules, const std::string& name) {
  const auto isName = [&](const std::string& other) { return EqualsIgnoringCase(other, name); };
  return std::ranges::none_of(Rivals(), isName, rules.rivals) &&
         std::ranges::none_of(visit.state.All<Airline>(), [&](const Airline& other) {
           return other.id != visit.caller && isName(other.*rules.own);
         });
}

// Tries the second words in turn, then numbers from 2 on: "Skylark Airways", "Skylark Air Lines"
// and so on, and after "Skylark Wings" it is "Skylark 2". The loop ends because only so many names
// are taken. As the first part is cut to 20, the longest proposal with a word has 20 + 1 + 9 = 30
// characters and passes the limit of 40 in AcceptName.
std::string ProposeName(const Visit& visit, const NameRules& rules, const std::string& refused) {
  constexpr std::size_t longestFirst = 20;
  const std::string first = refused.empty() ? rules.first : Trim(Engine::Utf16Substring(refused, 0, longestFirst));
  for (const char* second : rules.seconds) {
    if (const std::string name = Format("{0} {1}", first, second); IsFree(visit, rules, name)) return name;
  }
  for (int number = 2;; ++number) {
    if (const std::string name = Format("{0} {1}", first, number); IsFree(visit, rules, name)) return name;
  }
}

// Returns the trimmed name or throws, with a free name as an example in the refusal. The length is
// judged first; an empty field fails there and gets an example made from the rules' own first
// word.
std::string AcceptName(const Visit& visit, std::string_view field, const NameRules& rules) {
  constexpr std::size_t shortest = 3, longest = 40;
  const std::string name = Trim(visit.TextOrEmpty(field));
  // Counted in UTF-16 units, so a character beyond the basic plane, such as most emoji, counts as
  // two.
  const std::size_t length = Engine::Utf16Length(name);
  const char* const fault = length < shortest || length > longest ? "A name has 3 to 40 characters"
                            : !IsFree(visit, rules, name)         ? "Another airline has this name"
                                                                  : nullptr;
  if (!fault) return name;
  WELCOME::Company reply;
  reply.nameExample = ProposeName(visit, rules, name);
  throw RefusalWith(NameIsRefused, fault, reply);
}

WELCOME::Company NameDirector(Visit& visit) {
  constexpr std::string_view prefix = "avatar";
  const std::string picture = visit.Text("ceoAvatar");
  // "avatar7" gives 7. A wrong prefix or no number gives 0, which is refused below like any number
  // under 1.
  const int avatar = picture.starts_with(prefix) ? Engine::ParseInt32(picture.substr(prefix.size())).value_or(0) : 0;
  if (avatar < 1) throw Refusal("There is no such portrait");
  // Portrait and name are both checked before the airline is changed, so a refusal leaves neither
  // half done.
  const std::string name = AcceptName(visit, "ceoName", RulesForDirectors);
  visit.state.Change(visit.Airline(), [&](Airline& airline) {
    airline.director = name;
    airline.avatar = avatar;
  });
  Remember(visit.state, visit.Airline(), &Beginner::hasDirector);
  return {};
}
ANSWER("POST /welcome/step1/ceo", NameDirector)

WELCOME::Company NameAirline(Visit& visit) {
  const std::string name = AcceptName(visit, "companyName", RulesForAirlines);
  visit.state.Change(visit.Airline(), [&](Airline& airline) { airline.name = name; });
  // This fact is what takes StepOf from PlansFlights to HasNamedAirline, without which EndTutorial
  // refuses.
  Remember(visit.state, visit.Airline(), &Beginner::hasName);
  return {};
}
ANSWER("POST /welcome/companyname", NameAirline)

// ---------------------------------------------------------------- The end

// Asked again after a lost reply, it gives nothing more.
WELCOME::WelcomeEndResult EndTutorial(Visit& visit) {
  const Airline& airline = visit.Airline();
  if (!airline.isInTutorial) return {};
  if (StepOf(visit.state, airline) != HasNamedAirline) throw Refusal("The tutorial isn't over yet");
  // Must come before isInTutorial is cleared, because GiveCoins does nothing for an airline that
  // has left the tutorial.
  GiveCoins(visit.state, visit.Airline());
  PayCapital(visit.state, airline, {0, Capital.researchDollars, 0, Capital.travelCards});
  // Clearing the flag is also what keeps a second request from paying the capital again.
  visit.state.Change(airline, [](Airline& changed) {
    changed.isInTutorial = false;
    changed.stars = 1;
  });
  // Called last, so whoever listens finds the airline already out of the tutorial.
  TutorialEnded(visit.state, visit.Airline());
  return {};
}
ANSWER("POST /welcome/end", EndTutorial)

}  // namespace
}  // namespace Local
