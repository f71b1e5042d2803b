/*
 * Teaches an airline the game in lessons read from two tables, with one OpenFunnel row for each
 * lesson still open. Rows are added at the end of the tutorial or by a recipe, advance when a
 * visit names the next step to validate, and are removed when the lesson ends or has begun by
 * itself too often. What clients are told, including the locked features, is derived from the open
 * rows, so a feature is locked as long as a lesson that unlocks it is open. Steps also change the
 * price of actions and of hurrying deliveries.
 */
#include "localserver/funnels/Funnels.h"

#include <algorithm>

#include "game/world/records/Account.h"
#include "game/world/records/Aircrafts.h"
#include "game/world/records/StartUp.h"
#include "localserver/Recipes.h"
#include "localserver/deliveries/Deliveries.h"
#include "localserver/world/Tables.h"

namespace Local {
namespace {

namespace GUIDED_TOUR = APIJSON::GUIDED_TOUR;
using GUIDED_TOUR::Funnel;

constexpr int WrongStep = 180007;
constexpr const char* Guide = "/images/guide.png";

// ---------------------------------------------------------------- The lessons

struct Lesson {
  Funnel funnel;  // as it is before its first step
  std::string unlocks;
};

// "CheckPrice=1000", "DeliveryList=scroll_auto:0"
GUIDED_TOUR::ScreenEvent ReadScreenEvent(const std::string& text) {
  // Both separators count alike, so "CheckPrice=1000" gives two parts and a fraction of 0, while
  // "DeliveryList=scroll_auto:0" gives three. A text with neither separator makes at(1) throw.
  const std::vector<std::string> parts = Split(ReplaceAll(text, "=", ":"), ":");
  return {parts.at(0), parts.at(1), parts.size() > 2 ? Fraction(parts[2]) : 0};
}
GUIDED_TOUR::Tracker ReadTracker(const std::string& text) {
  const std::vector<std::string> parts = Split(text, ":");
  return {parts[0], parts.size() > 1 ? parts[1] : ""};
}

// The first cell isn't read here: it names the funnel, by which Lessons finds where the step
// belongs. A flag counts as set when its cell holds anything at all.
Funnel::Step ReadStep(const Cells& cells) {
  Funnel::Step step{.message = cells[9],
                    .avatar = cells[4].empty() ? "" : Guide,
                    .dialogPosition = cells[3],
                    .endStepTrigger = cells[2],
                    .screen = cells[1],
                    .isValidationRequired = !cells[6].empty()};
  for (const std::string& event : Engine::SplitWords(cells[5])) step.screenEvents.push_back(ReadScreenEvent(event));
  for (const std::string& tracker : Engine::SplitWords(cells[8])) step.trackers.push_back(ReadTracker(tracker));
  // Stays empty if the cell is empty, and ValidateStep takes such a step as one that orders
  // something.
  if (!cells[7].empty()) step.incomingEventActionIds = {ActionIdOf(cells[7])};
  return step;
}

// Read at the first call and kept from then on, so pointers to lessons and steps stay valid and
// can be compared with each other.
const std::vector<Lesson>& Lessons() {
  static const std::vector<Lesson> lessons = [] {
    std::vector<Lesson> read;
    for (const Cells& cells : ReadTable("funnels.csv")) {
      Funnel& funnel = read.emplace_back(Lesson{{}, cells[4]}).funnel;
      // The place in the table counted from 1, on which FindLesson relies: id 3 is at index 2.
      // Open rows store this number, so a line put in between would make existing rows mean other
      // lessons.
      funnel.id = static_cast<int>(read.size());
      funnel.label = cells[0];
      funnel.startStep = 1;
      // Either 0 or the funnel's own id. LetFunnelsBegin reads anything but 0 as a lesson that
      // begins by itself.
      funnel.triggerId = cells[2].empty() ? 0 : funnel.id;
      if (!cells[1].empty()) funnel.triggerableBy = {{funnel.id, cells[0], cells[1]}};
      funnel.canBeSkipped = !cells[3].empty();
    }
    int id = 0;
    for (const Cells& cells : ReadTable("funnelsteps.csv")) {
      const auto lesson = std::ranges::find(read, cells[0], [](const Lesson& one) { return one.funnel.label; });
      if (lesson == read.end()) throw std::runtime_error("funnelsteps.csv: there is no funnel " + cells[0]);
      Funnel::Step& step = lesson->funnel.steps.emplace_back(ReadStep(cells));
      // The id runs on through the whole table, while step starts at 1 in each funnel. If a funnel
      // of three steps comes first, the next funnel's first step has id 4 and step 1. Requests
      // name the id; progress is counted in step.
      step.id = ++id;
      step.step = static_cast<int>(lesson->funnel.steps.size());
    }
    return read;
  }();
  return lessons;
}

const Lesson* FindLesson(int id) {
  // The id may come from a request, so a number outside the table gives null.
  return id >= 1 && id <= std::ssize(Lessons()) ? &Lessons()[static_cast<std::size_t>(id - 1)] : nullptr;
}

// ---------------------------------------------------------------- How far an airline is

// One that is open for an airline.
struct OpenFunnel : Row {
  int lesson = 0;
  int validated = 0;   // the number of its last validated step
  Time orderedAt = 0;  // real: the last of its steps that ordered something
  int logins = 0;      // after which it began by itself

  FIELDS(OpenFunnel, Row, lesson, validated, orderedAt, logins)
};

const OpenFunnel* FindOpen(const State& state, const Airline& airline, int lesson) {
  return state.FindOf(airline, &OpenFunnel::lesson, lesson);
}

// Steps that need no validation are passed over: with validated at 2, step 3 needing none and step
// 4 needing it, the result is step 4. Null means that nothing is left to validate.
const Funnel::Step* NextToValidate(const OpenFunnel& open) {
  for (const Funnel::Step& step : FindLesson(open.lesson)->funnel.steps) {
    if (step.isValidationRequired && step.step > open.validated) return &step;
  }
  return nullptr;
}

}  // namespace

void OpenFunnels(State& state, const Airline& airline, const std::vector<std::string>& labels) {
  for (const std::string& label : labels) {
    const auto lesson = std::ranges::find(Lessons(), label, [](const Lesson& one) { return one.funnel.label; });
    if (lesson == Lessons().end()) throw Refusal(Format("There is no funnel {0}", label));
    // One that is already open keeps its progress, so opening it again changes nothing.
    if (!FindOpen(state, airline, lesson->funnel.id)) state.Add(airline, OpenFunnel{{}, lesson->funnel.id});
  }
}

void OpenFunnels(State& state, const Airline& airline) {
  std::vector<std::string> all;
  for (const Lesson& lesson : Lessons()) all.push_back(lesson.funnel.label);
  OpenFunnels(state, airline, all);
}

std::vector<Funnel> FunnelsOf(const State& state, const Airline& airline) {
  std::vector<Funnel> funnels;
  for (const OpenFunnel& open : state.AllOf<OpenFunnel>(airline)) {
    Funnel& funnel = funnels.emplace_back(FindLesson(open.lesson)->funnel);
    // The client resumes after the last validated step, but not beyond the end: with 5 steps and
    // all validated, 6 becomes 5.
    funnel.startStep = std::min(open.validated + 1, static_cast<int>(funnel.steps.size()));
    // Replaces what the table says. The client is told to begin it only after LetFunnelsBegin has
    // counted a login for it.
    funnel.triggerId = open.logins > 0 ? funnel.id : 0;
    for (Funnel::Step& step : funnel.steps) {
      step.isValidated = step.isValidationRequired && step.step <= open.validated;
    }
  }
  return funnels;
}

std::vector<std::string> LockedFeatures(const State& state, const Airline& airline) {
  std::vector<std::string> features;
  for (const OpenFunnel& open : state.AllOf<OpenFunnel>(airline)) {
    const std::string& feature = FindLesson(open.lesson)->unlocks;
    if (!feature.empty()) features.push_back(feature);
  }
  return features;
}

namespace {

// ---------------------------------------------------------------- The steps

// An action that belongs to a step says so.
const Funnel::Step* StepOf(const Visit& visit) {
  // The step is sought only within the funnel that the visit names, so the id of another funnel's
  // step gives null, as does an action outside any lesson.
  const std::string id = visit.TextOrEmpty("stepId");
  if (id.empty()) return nullptr;
  const Lesson* lesson = FindLesson(visit.Number("funnelId"));
  if (!lesson) return nullptr;
  const auto step = std::ranges::find(lesson->funnel.steps, visit.Number("stepId"), &Funnel::Step::id);
  return step == lesson->funnel.steps.end() ? nullptr : &*step;
}

// What the action itself refuses takes this back.
void ValidateStep(Visit& visit) {
  if (visit.TextOrEmpty("stepId").empty()) return;
  const Funnel::Step* step = StepOf(visit);
  const OpenFunnel* open = step ? FindOpen(visit.state, visit.Airline(), visit.Number("funnelId")) : nullptr;
  // Both pointers lead into the one list of Lessons, so they are equal just when the step is the
  // same. If step 3 is next, step 2 is told that it has been done already and step 5 that it isn't
  // next.
  if (!open || NextToValidate(*open) != step) {
    const bool replyWasLost = open && step->step <= open->validated;
    throw Refusal(WrongStep, replyWasLost ? "This has been done already" : "This step isn't next");
  }
  visit.state.Change(*open, [&](OpenFunnel& taught) {
    taught.validated = step->step;
    // HurryDelivery finds the order again by this time, which has to equal the createdAt of the
    // delivery exactly.
    if (step->incomingEventActionIds.empty()) taught.orderedAt = visit.state.Now();
  });
}
HOOK(Visiting, ValidateStep)

void ChargePriceOfStep(const Visit& visit, Money& price) {
  const Funnel::Step* step = StepOf(visit);
  if (!step) return;
  // A status of "free" makes the price 0, a number replaces it, and other words leave it alone. If
  // several events carry a price, the last one decides.
  for (const GUIDED_TOUR::ScreenEvent& event : step->screenEvents) {
    if (event.status == "free") price = 0;
    if (const auto number = Engine::ParseInt64(event.status)) price = *number;
  }
}
HOOK(PricingAction, ChargePriceOfStep)

// What was ordered in a funnel that teaches how to collect it can be collected at once.
void HurryDelivery(const State& state, const Delivery& delivery, int& coins) {
  for (const OpenFunnel& open : state.AllOf<OpenFunnel>(state.Get<Airline>(delivery.airline))) {
    // Only what was ordered at the moment of the lesson's last ordering step is hurried; other
    // deliveries keep their price.
    if (delivery.createdAt != open.orderedAt) continue;
    const std::vector<Funnel::Step>& steps = FindLesson(open.lesson)->funnel.steps;
    for (const Funnel::Step& step : steps) {
      // Each step of the lesson is searched, since the one that waits for this kind of delivery
      // may come later than the one that ordered it.
      if (std::ranges::count(step.incomingEventActionIds, ActionIdOf(delivery.type)) != 0) coins = 0;
    }
  }
}
HOOK(PricingDelivery, HurryDelivery)

// ---------------------------------------------------------------- Answers

template <class Reply>
void TellFunnels(const Visit& visit, Reply& reply) {
  reply.funnels = FunnelsOf(visit.state, visit.Airline());
  reply.featuresLocked = LockedFeatures(visit.state, visit.Airline());
}

GUIDED_TOUR::FunnelResponse ListFunnels(Visit& visit) {
  GUIDED_TOUR::FunnelResponse reply;
  TellFunnels(visit, reply);
  return reply;
}
ANSWER("GET /guidedtour/funnel/", ListFunnels)

// One that isn't open any more was ended by a call whose reply was lost. Who leaves at the last step has seen it all.
GUIDED_TOUR::FunnelTerminateResponse EndFunnel(Visit& visit) {
  const int lesson = visit.Number("funnelId");
  if (!FindLesson(lesson)) throw Refusal("There is no such lesson");
  if (const OpenFunnel* open = FindOpen(visit.state, visit.Airline(), lesson)) {
    const Funnel::Step* next = NextToValidate(*open);
    // With five steps that all need validation, the lesson can be ended once four are validated,
    // as only the last is left then. After three it is refused.
    if (next && next != &FindLesson(lesson)->funnel.steps.back())
      throw Refusal(WrongStep, "This lesson isn't over yet");
    visit.state.Remove(*open);
  }
  GUIDED_TOUR::FunnelTerminateResponse reply;
  TellFunnels(visit, reply);
  return reply;
}
ANSWER("POST /guidedtour/funnel/terminate", EndFunnel)

// One that is left each time would block the page at every login, and lock its feature for good.
void LetFunnelsBegin(Visit& visit, APIJSON::USER::AuthenticatedUser& user) {
  constexpr int mostLogins = 3;
  const Airline* airline = visit.state.Find<Airline>(user.airlineId);
  if (!airline || visit.TextOrEmpty("grant_type") != "password") return;  // a renewed token is no login
  for (const OpenFunnel& open : visit.state.AllOf<OpenFunnel>(*airline)) {
    // A lesson that has been started is resumed at login even if the table gives it no trigger.
    const bool beginsByItself = FindLesson(open.lesson)->funnel.triggerId != 0 || open.validated > 0;
    if (!beginsByItself) continue;
    // Three logins raise the count from 0 to 3. The fourth finds 3 and removes the row, which ends
    // the lesson's hold on its feature too.
    if (open.logins == mostLogins) {
      visit.state.Remove(open);
    } else {
      visit.state.Change(open, [](OpenFunnel& begun) { ++begun.logins; });
    }
  }
}
HOOK(Replying<APIJSON::USER::AuthenticatedUser>, LetFunnelsBegin)

// Who has leased an aircraft knows how.
void EndLessonOfLeasing(Visit& visit, APIJSON::AIRCRAFTS::RentedAircraft&) {
  for (const OpenFunnel& open : visit.state.AllOf<OpenFunnel>(visit.Airline())) {
    // This has to be the label used in the table of funnels; if it is renamed there, leasing no
    // longer ends the lesson.
    if (FindLesson(open.lesson)->funnel.label == "aircraft_lease") visit.state.Remove(open);
  }
}
HOOK(Replying<APIJSON::AIRCRAFTS::RentedAircraft>, EndLessonOfLeasing)

void TellWhetherThereAreFunnels(Visit& visit, APIJSON::LOADING::Loading2& reply) {
  reply.hasFunnel = !visit.state.AllOf<OpenFunnel>(visit.Airline()).empty();
}
HOOK(Replying<APIJSON::LOADING::Loading2>, TellWhetherThereAreFunnels)

void BeginTeaching(State& state, const Airline& airline) { OpenFunnels(state, airline); }
HOOK(TutorialEnded, BeginTeaching)

void TellFunnelsAfterTutorial(Visit& visit, APIJSON::WELCOME::WelcomeEndResult& reply) { TellFunnels(visit, reply); }
HOOK(Replying<APIJSON::WELCOME::WelcomeEndResult>, TellFunnelsAfterTutorial)

// By their labels.
void OpenWrittenFunnels(State& state, const Airline& airline, const std::vector<std::string>& labels) {
  // A label that isn't in the table is refused, not passed over.
  OpenFunnels(state, airline, labels);
}
RECIPE("funnels", Stage::Present, OpenWrittenFunnels)

}  // namespace
}  // namespace Local
