// Hiring, training and retirement.
#include "engine/reflect/Json.h"
#include "game/foundation/text/Secrets.h"
#include "game/world/records/StaffDashboard.h"
#include "localserver/staff/Staff.h"

namespace Local {
namespace {

namespace IATA = APIJSON::IATA;

const Category Hirings{"staff.hiring", "staff", "Hiring"};
const Category TrainingFees{"staff.training", "staff", "Training"};

// A negative count takes employees away. Nothing here keeps the number from falling below zero, so
// callers check first.
void AddEmployees(State& state, const Airline& airline, const StaffCourse& course, int count) {
  state.Change(state.About<Employees>(airline), [&](Employees& employees) { employees.heads[course] += count; });
}

// The count is wide because trainees come from JSON as a 64-bit number. Once it has passed, it
// fits an int, which Train relies on when it narrows it.
void RefuseMoreThanFree(const Workforce& workforce, const StaffCourse& course, std::int64_t count) {
  if (count < 1 || count > workforce.Free(course)) {
    throw Refusal(Format("Of these employees, {0} are available", workforce.Free(course)));
  }
}

// Recruits take the places of agency workers, so no more can be hired than there are vacancies.
// The price is that of the recruits' level: three at 1'500 cost 4'500 when research doesn't change
// it.
IATA::HireResult Hire(Visit& visit) {
  const Workforce workforce(visit.state, visit.Airline());
  const int count = visit.Number("totalWorkersToHire", {.min = 1});
  if (count > workforce.Vacancies()) throw Refusal("You don't have that many agency workers");

  const StaffCourse& recruits = StaffCourses().front();
  Money price = Money{count} * workforce.TrainingPriceOf(recruits.Level());
  // Stands between working out the price and paying it, so the payment and the reply both use the
  // price as this call leaves it.
  PricingAction(visit, price);
  Pay(visit.state, visit.Airline(), Hirings, price,
      {.label = count == 1 ? "1 recruit" : Format("{0} recruits", count)});
  AddEmployees(visit.state, visit.Airline(), recruits, count);
  IATA::HireResult reply;
  reply.resumeOfAction = {count, price};
  return reply;
}
ANSWER("POST /staff/iata/hire", Hire)

// ---------------------------------------------------------------- Training

void EndTraining(State& state, const Delivery& delivery, Collected& reply) {
  const StaffTraining& training = state.Get<StaffTraining>(delivery.subject);
  const Airline& airline = state.Get<Airline>(training.airline);
  const StaffCourse& target = CourseWithId(training.to);
  // Those in training have stayed among the heads of their old course until now. Taking them off
  // there and adding them to the new one keeps the total the same.
  AddEmployees(state, airline, CourseWithId(training.from), -training.workers);
  AddEmployees(state, airline, target, training.workers);
  reply.iataTraining.push_back(
      {training.workers,
       {target.id, StaffDomains()[static_cast<std::size_t>(target.domain)].label, target.Level().label}});
  // The record is used by reference up to here, so it can't go earlier. The stats follow, so that
  // they no longer count these employees as in training.
  state.Remove(training);
  reply.airlineStats.Make() = StatsOf(state, airline);
}
const DeliveryKind Trainings{"iataTraining", &EndTraining};

// The course that they come from, and how many.
std::pair<int, std::int64_t> ReadTrainees(const std::string& encoded) {
  const Refusal unreadable("The request doesn't say who is to be trained");
  Engine::JsonValue trainees;
  try {
    trainees = Engine::JsonValue::Parse(CVTools::Base64Decode(encoded));
  } catch (const std::exception&) {
    throw unreadable;
  }
  // One request trains people from one course, so the object must have exactly one entry. For
  // instance, {"2": 12} means twelve from the course with id 2.
  if (!trainees.IsObject() || trainees.Count() != 1) throw unreadable;
  const auto& [course, count] = trainees.Object().front();
  // A key that is no number becomes 0, which CourseWithId refuses, as ids begin at 1.
  return {Engine::ParseInt32(course).value_or(0), count.ToInteger()};
}

// All checks come before the payment, and the payment before the record. The trainees keep their
// old course until the delivery arrives and EndTraining moves them.
IATA::TrainResult Train(Visit& visit) {
  State& state = visit.state;
  const Airline& airline = visit.Airline();
  const auto [from, count] = ReadTrainees(visit.Text("workerToBeTrained"));
  const StaffCourse& origin = CourseWithId(from);
  const StaffCourse& target = CourseWithId(visit.Number("courseId"));
  // Training goes up one rank at a time. Recruits may enter any domain, but from rank 1 on
  // employees stay in theirs: rank 1 of domain 0 can go on to rank 2 of domain 0, not of domain 1.
  if (target.rank != origin.rank + 1 || (origin.rank > 0 && origin.domain != target.domain)) {
    throw Refusal("This course doesn't follow on theirs");
  }
  // At most one training runs for a domain and rank, even if the new group is for another course
  // of that level.
  for (const StaffTraining& running : state.AllOf<StaffTraining>(airline)) {
    const StaffCourse& other = CourseWithId(running.to);
    if (other.domain == target.domain && other.rank == target.rank) {
      throw Refusal("Training for this level is already under way");
    }
  }
  const Workforce workforce(state, airline);
  RefuseMoreThanFree(workforce, origin, count);

  const std::string label = Format(count == 1 ? "{0}: {1} employee" : "{0}: {1} employees", target.label, count);
  Pay(state, airline, TrainingFees, count * workforce.TrainingPriceOf(target.Level()), {.label = label});
  // Must be added before the delivery is sent, since its id is the delivery's subject, by which
  // EndTraining finds it.
  const StaffTraining& training = state.Add(airline, StaffTraining{{}, origin.id, target.id, static_cast<int>(count)});
  IATA::TrainResult reply;
  reply.events = {Describe(
      state, Trainings.Send(state, airline, target.Level().trainingTime, {.subject = training.id, .label = label}))};
  reply.airlineStats.Make() = StatsOf(state, airline);
  return reply;
}
ANSWER("POST /staff/iata/training", Train)

// ---------------------------------------------------------------- Retirement

IATA::RetireResult Retire(Visit& visit) {
  const StaffCourse& course = CourseWithId(visit.Number("courseId"));
  const int count = visit.Number("staffToBeRetired");
  // Also turns away zero and negative numbers. Without that, a negative one would add employees in
  // the next line.
  RefuseMoreThanFree(Workforce(visit.state, visit.Airline()), course, count);
  AddEmployees(visit.state, visit.Airline(), course, -count);
  IATA::RetireResult reply;
  reply.resumeOfAction.staffRetired = count;
  reply.airlineStats.Make() = StatsOf(visit.state, visit.Airline());
  return reply;
}
ANSWER("POST /staff/iata/retire", Retire)

IATA::RetireInformationResult ShowIdleRetirement(Visit& visit) {
  const Workforce workforce(visit.state, visit.Airline());
  IATA::RetireInformationResult reply;
  // Built on the same choice of employees that RetireIdle makes, so the player sees beforehand who
  // would go.
  reply.retireInformations = DescribeRetirement(workforce, workforce.IdleOnes());
  return reply;
}
ANSWER("GET /staff/iata/retire/auto", ShowIdleRetirement)

void RetireIdle(Visit& visit) {
  const Workforce workforce(visit.state, visit.Airline());
  const Headcount idle = workforce.IdleOnes();
  // IdleOnes takes only employees who are free. If they are fewer than the idle number, the rest
  // are in training, and the whole request is refused rather than done in part.
  if (idle.Total() < workforce.Idle()) throw Refusal("Some of your idle employees are in training");
  for (const StaffCourse& course : StaffCourses()) {
    if (idle[course] > 0) AddEmployees(visit.state, visit.Airline(), course, -idle[course]);
  }
}
ANSWER("POST /staff/iata/retire/auto", RetireIdle)

}  // namespace
}  // namespace Local
