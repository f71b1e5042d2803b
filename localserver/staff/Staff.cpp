/*
 * Works out what an airline's employees cost and bring. A Workforce is a snapshot taken from the
 * state: posts from hubs, routes and aircraft, heads by course, those in training or left at
 * subsidiaries, and the factors of research. Salaries, points and the choice of idle employees are
 * all computed from it, so it must be built anew after the state changes. A hub that becomes a
 * subsidiary keeps a stored share of the staff, while for other hubs the share is worked out when
 * asked. Hooks at the end carry the results into the daily bookings, the finances, the airline's
 * points and several replies.
 */
#include "localserver/staff/Staff.h"

#include <algorithm>
#include <cmath>
#include <numeric>

#include "game/world/models/AirlineServices.h"
#include "game/world/records/Aircrafts.h"
#include "game/world/records/Auctions.h"
#include "game/world/records/HubTrade.h"
#include "game/world/records/Lines.h"
#include "localserver/Recipes.h"
#include "localserver/accounts/Outlook.h"
#include "localserver/research/Research.h"

namespace Local {

FIELDS_DEFINED(Headcount, void, ofCourses)
FIELDS_DEFINED(Employees, Row, heads)
FIELDS_DEFINED(StaffTraining, Row, from, to, workers)

namespace {

// The last of StaffLevels. Loops over ranks run up to it, and it is the rank that leads others.
constexpr int ManagerRank = 3;
// So many employees of a course bring its points once. Research on efficiency lowers the number.
constexpr int WorkersForTheirPoints = 50;
constexpr int HundredthsInAPercent = 100;

// About a hub. It counts only while that is a subsidiary.
struct StaffLeftAtHub : Row {
  Headcount heads;

  FIELDS(StaffLeftAtHub, Row, heads)
};

template <class Fits>
int CountHeads(const Headcount& heads, const Fits& fits) {
  int count = 0;
  for (const StaffCourse& course : StaffCourses()) count += fits(course) ? heads[course] : 0;
  return count;
}

// These characteristics are percentages and their points are kept in hundredths of a percent, so
// caps and sums need other handling than the rest.
bool IsDemand(std::size_t characteristic) {
  return ServicesConstants::Caract::IsInPourcentage(Characteristics()[characteristic].key);
}

}  // namespace

// ---------------------------------------------------------------- Posts

int PostsOf(const Route& route) { return 4 + route.distance / 1000; }
int PostsOf(const Aircraft& aircraft) { return 6 + static_cast<int>(aircraft.Model().p) / 3; }

int PostsOf(const State& state, const Hub& hub) {
  int posts = 20 + 5 * hub.Place().airport->cat;
  for (const Route& route : state.Where(&Route::hub, hub.id)) posts += PostsOf(route);
  for (const Aircraft& aircraft : state.Where(&Aircraft::hub, hub.id)) posts += PostsOf(aircraft);
  return posts;
}

// ---------------------------------------------------------------- Heads

int Headcount::Total() const { return std::accumulate(ofCourses.begin(), ofCourses.end(), 0); }
int Headcount::OfRank(int rank) const {
  return CountHeads(*this, [&](const StaffCourse& course) { return course.rank == rank; });
}
int Headcount::OfRank(int rank, int domain) const {
  return CountHeads(*this, [&](const StaffCourse& course) { return course.rank == rank && course.domain == domain; });
}
int Headcount::OfDomain(int domain) const {
  return CountHeads(*this, [&](const StaffCourse& course) { return course.domain == domain; });
}
// Managers beyond one for every ten others in the domain. Five managers with 32 others give 5 - 3
// = 2, and too few managers give 0, not a negative number.
int Headcount::ManagersExcess(int domain) const {
  const int managers = OfRank(ManagerRank, domain);
  return std::max(managers - (OfDomain(domain) - managers) / LedByAManager, 0);
}

Workforce::Workforce(const State& state, const Airline& airline) : employees(state.About<Employees>(airline).heads) {
  for (const Hub& hub : state.AllOf<Hub>(airline)) {
    const int ofHub = PostsOf(state, hub);
    posts += ofHub;
    // Posts of a frozen hub count in the total and again in frozenPosts, so that either sum can be
    // had. The heads left there are read only while it is frozen, as the record may outlast that.
    if (!hub.IsFrozen()) continue;
    frozenPosts += ofHub;
    const Headcount left = state.About<StaffLeftAtHub>(hub).heads;
    for (const StaffCourse& course : StaffCourses()) frozen[course] += left[course];
  }
  for (const StaffTraining& training : state.AllOf<StaffTraining>(airline)) {
    inTraining[CourseWithId(training.from)] += training.workers;
  }
  const auto factor = [&](std::string_view effect) { return 1 + ResearchedEffect(state, airline, effect) / 100; };
  // A factor of 1.25 makes 40 employees enough instead of 50.
  threshold = static_cast<int>(std::lround(WorkersForTheirPoints / factor("StaffEfficiency")));
  _salaryFactor = factor("Salary");
  _trainingFactor = factor("TrainingCost");
}

// Takes the lowest ranks first, so the dearest training is lost last. With 10 idle, 6 free
// recruits and 7 free juniors, it takes all 6 recruits and 4 juniors. Those in training are passed
// over, so the result can be smaller than the idle number.
Headcount Workforce::IdleOnes() const {
  Headcount idle;
  int left = Idle();
  for (int rank = 0; rank <= ManagerRank; ++rank) {
    for (const StaffCourse& course : StaffCourses()) {
      if (course.rank == rank) left -= idle[course] = std::min(left, Free(course));
    }
  }
  return idle;
}

// ---------------------------------------------------------------- What they cost and bring

int Workforce::SalaryOf(const StaffLevel& level) const {
  // Rounded for one employee and multiplied afterwards, so a sum is a whole multiple of the salary
  // shown.
  return static_cast<int>(std::lround(level.salary * _salaryFactor));
}
int Workforce::TrainingPriceOf(const StaffLevel& level) const {
  return static_cast<int>(std::lround(level.trainingPrice * _trainingFactor));
}

// The heads may be only some of the employees, but how many are led is judged from all of the
// domain. The saving is then spread evenly over them. Recruits and managers get none.
Money Workforce::SalariesOfRank(const Headcount& heads, int rank) const {
  const Money salary = SalaryOf(StaffLevels[rank]);
  Money sum = salary * heads.OfRank(rank);
  if (rank == 0 || rank == ManagerRank) return sum;
  for (int domain = 0; domain < std::ssize(StaffDomains()); ++domain) {
    const int managers = employees.OfRank(ManagerRank, domain);
    const int others = employees.OfDomain(domain) - managers;
    const int led = std::min(others, managers * LedByAManager);
    // With 2 managers and 40 others, 20 are led. For 30 juniors at 120 that saves 3600 * 20 * 5 /
    // 4000 = 90 of 3600. Dividing last keeps the fraction until the end, and a positive led means
    // that others isn't zero.
    if (led > 0) sum -= salary * heads.OfRank(rank, domain) * led * SavedByAManager / (Money{others} * 100);
  }
  return sum;
}

Money Workforce::SalariesOf(const Headcount& heads) const {
  Money sum = 0;
  for (int rank = 0; rank <= ManagerRank; ++rank) sum += SalariesOfRank(heads, rank);
  return sum;
}

CaracPoints Workforce::PointsOf(const Headcount& heads, int domain) const {
  CaracPoints points{};
  const std::vector<std::size_t>& characteristics = StaffDomains()[static_cast<std::size_t>(domain)].characteristics;
  for (const StaffCourse& course : StaffCourses()) {
    // Courses of another domain, and the recruits, end the loop at once. A course needs as many
    // points in the file as its domain has characteristics, since both are read by the same index.
    for (std::size_t i = 0; course.domain == domain && i < characteristics.size(); ++i) {
      const int sign = ServicesConstants::GetSignCarac(Characteristics()[characteristics[i]].key);
      points[characteristics[i]] += static_cast<double>(heads[course]) * sign * course.points[i];
    }
  }
  // Not rounded to full groups: 75 employees with 4 points at a threshold of 50 bring 6.
  for (double& sum : points) sum /= threshold;
  return points;
}

CaracPoints Workforce::PointsOf(const Headcount& heads) const {
  CaracPoints points{};
  for (int domain = 0; domain < std::ssize(StaffDomains()); ++domain) {
    std::ranges::transform(points, PointsOf(heads, domain), points.begin(), std::plus());
  }
  return points;
}

// For percentages this is 500 hundredths, so 5 percent. Other caps carry the sign of their
// characteristic, and where only the size matters the caller must drop it.
int CapOfStaffPoints(std::size_t characteristic) {
  return IsDemand(characteristic) ? 5 * HundredthsInAPercent
                                  : 50 * ServicesConstants::GetSignCarac(Characteristics()[characteristic].key);
}

CaracPoints StaffPoints(const State& state, const Airline& airline) {
  if (!state.Find<Employees>(airline.id)) return {};
  const Workforce workforce(state, airline);
  CaracPoints points = workforce.PointsOf(workforce.employees);
  for (std::size_t i = 0; i < points.size(); ++i) {
    const double cap = std::abs(CapOfStaffPoints(i));
    // Limited first and converted after, as the cap is in hundredths too: 730 becomes 500, then 5
    // percent.
    points[i] = std::clamp(points[i], -cap, cap) / (IsDemand(i) ? HundredthsInAPercent : 1);
  }
  return points;
}

// The value must be in the unit of the cap, so hundredths for a percentage. What StaffPoints
// returns is already converted and doesn't belong here.
APIJSON::IATA::IATACarac DescribeStaffCarac(std::size_t characteristic, double value) {
  return {.name = Characteristics()[characteristic].key,
          .value = static_cast<float>(value),
          .label = Characteristics()[characteristic].label,
          .max = CapOfStaffPoints(characteristic)};
}

APIJSON::IATA::RetireInformations DescribeRetirement(const Workforce& workforce, const Headcount& leaving) {
  APIJSON::IATA::RetireInformations told;
  for (int rank = 0; const StaffLevel& level : StaffLevels) {
    // The rank moves on for every level, even one that nobody leaves, or the later levels would
    // get the wrong counts.
    if (const int count = leaving.OfRank(rank++); count > 0) told.workers.push_back({level.key, level.label, count});
  }
  // A copy without those who leave. The saving is the difference between two full computations, so
  // effects on the salaries of those who stay are in it.
  Workforce after = workforce;
  for (const StaffCourse& course : StaffCourses()) after.employees[course] -= leaving[course];
  told.sparedSalary = workforce.DailySalaries() - after.DailySalaries();
  const CaracPoints lost = workforce.PointsOf(leaving);
  for (std::size_t i = 0; i < lost.size(); ++i) {
    if (lost[i] != 0) told.lostCaracs.push_back(DescribeStaffCarac(i, -lost[i]));
  }
  return told;
}

// ---------------------------------------------------------------- Subsidiaries

namespace {

// Of a hub that is none yet.
Headcount ShareOfHub(const Workforce& workforce, int postsOfHub) {
  // The larger of posts and employees outside the subsidiaries, and at least 1 so that nothing is
  // divided by zero. With 100 posts and 150 free employees, a hub of 50 posts gets a third, 50
  // people, and not half of them. Fractions are dropped for each course.
  const std::int64_t all =
      std::max({workforce.posts - workforce.frozenPosts, workforce.employees.Total() - workforce.frozen.Total(), 1});
  Headcount share;
  for (const StaffCourse& course : StaffCourses()) {
    share[course] = static_cast<int>(std::int64_t{workforce.Free(course)} * postsOfHub / all);
  }
  return share;
}

std::vector<APIJSON::HUBS::IataCaracLight> ListPoints(const CaracPoints& points, const StaffDomain& domain) {
  std::vector<APIJSON::HUBS::IataCaracLight> list;
  for (const std::size_t i : domain.characteristics) {
    list.push_back({Characteristics()[i].key, Characteristics()[i].label, static_cast<float>(points[i])});
  }
  return list;
}

APIJSON::HUBS::Staff DescribeDomainAtHub(const Workforce& workforce, const Headcount& heads, int index) {
  const StaffDomain& domain = StaffDomains()[static_cast<std::size_t>(index)];
  APIJSON::HUBS::Staff staff{
      domain.label, PictureOf(domain), heads.OfDomain(index), {}, ListPoints(workforce.PointsOf(heads, index), domain)};
  // Levels begin at rank 1, so the index below is one less than the rank. Recruits have no domain
  // and are skipped before they could reach it.
  for (int rank = 1; rank <= ManagerRank; ++rank) staff.levels.push_back({StaffLevels[rank].label, {}});
  for (const StaffCourse& course : StaffCourses()) {
    if (course.domain != index) continue;
    // A headcount of this course alone makes PointsOf give its own part of the domain's points.
    Headcount alone;
    alone[course] = heads[course];
    staff.levels[static_cast<std::size_t>(course.rank - 1)].courses.push_back(
        {course.label, heads[course], ListPoints(workforce.PointsOf(alone, index), domain)});
  }
  return staff;
}

}  // namespace

// To be called before the hub is frozen. Afterwards its posts would be missing from the total that
// its share is measured against.
void LeaveStaffAt(State& state, const Hub& hub) {
  StaffLeftAtHub left = state.About<StaffLeftAtHub>(hub);
  left.heads = ShareOfHub(Workforce(state, state.Get<Airline>(hub.airline)), PostsOf(state, hub));
  state.Put(left);
}

APIJSON::HUBS::Iata DescribeStaffOf(const State& state, const Hub& hub) {
  const Workforce workforce(state, state.Get<Airline>(hub.airline));
  const int posts = PostsOf(state, hub);
  // A subsidiary shows what was left there. Another hub shows what it would get if it were frozen
  // now.
  const Headcount heads = hub.IsFrozen() ? state.About<StaffLeftAtHub>(hub).heads : ShareOfHub(workforce, posts);

  APIJSON::HUBS::Iata told;
  // Agency workers fill the posts without an employee. If the hub has more employees than posts,
  // there are none.
  told.agencyWorker.workers = std::max(posts - heads.Total(), 0);
  told.recruits.workers = heads.OfRank(0);
  told.total.workers = told.agencyWorker.workers + heads.Total();
  for (int domain = 0; domain < std::ssize(StaffDomains()); ++domain) {
    told.staff.push_back(DescribeDomainAtHub(workforce, heads, domain));
  }
  for (std::size_t i = 0; const double value : workforce.PointsOf(heads)) {
    APIJSON::HUBS::IataCarac& carac = told.total.carac.emplace_back();
    carac.name = Characteristics()[i].key;
    carac.label = Characteristics()[i].label;
    carac.description = Characteristics()[i].description;
    carac.value = static_cast<float>(value);
    // The index moves on here, after its last use for this characteristic.
    carac.max = static_cast<float>(CapOfStaffPoints(i++));
  }
  return told;
}

// ---------------------------------------------------------------- Its share in other rooms

namespace {

// Not from a newcomer, who earns nothing yet: what he has left must still buy his first aircraft.
void PaySalaries(State& state, const Airline& airline, Time midnight) {
  if (airline.isInTutorial) return;
  // Negative, as it is spent, and dated at the midnight that began the day.
  Book(state, airline, Salaries, -DailySalaries(state, airline),
       {.label = "Employees and agency workers", .date = midnight});
}
HOOK(DayBegins, PaySalaries)

void ExpectSalaries(const State& state, const Airline& airline, std::vector<StandingOrder>& orders) {
  // The next payment, at today's rate, falls due at the coming midnight of the airline.
  orders.push_back({&Salaries, -DailySalaries(state, airline), state.Today(airline) + Day});
}
HOOK(ListingStandingOrders, ExpectSalaries)

void SummarizeSalaries(const State& state, const Airline& airline, APIJSON::FINANCES::Summary& summary) {
  summary.salary = SpentLastWeek(state, airline, Salaries);
}
HOOK(Summarizing, SummarizeSalaries)

void AddStaffPoints(const State& state, const Airline& airline, CaracPoints& points) {
  std::ranges::transform(points, StaffPoints(state, airline), points.begin(), std::plus());
}
HOOK(AddingPoints, AddStaffPoints)

template <class Reply>
void TellOfIdleEmployees(Visit& visit, Reply& reply) {
  // Built after the sale or closing has changed the state, the idle number includes those whose
  // posts have just gone.
  const Workforce workforce(visit.state, visit.Airline());
  reply.iata = {workforce.Idle(), DescribeRetirement(workforce, workforce.IdleOnes())};
}
HOOK(Replying<APIJSON::LINE::LineClose>, TellOfIdleEmployees)
HOOK(Replying<APIJSON::HUBS::HubSell>, TellOfIdleEmployees)
HOOK(Replying<APIJSON::AIRCRAFTS::SoldAircraft>, TellOfIdleEmployees)
HOOK(Replying<APIJSON::Auction::AuctionIATAResponse>, TellOfIdleEmployees)

struct CourseRecipe {
  std::string course;
  int workers = 0;

  FIELDS(CourseRecipe, void, course, workers)
};

struct StaffRecipe {
  std::vector<CourseRecipe> trained;
  int percentFilled = 0;  // recruits are added until so many of the posts have an employee
  int idle = 0;           // and so many more

  FIELDS(StaffRecipe, void, trained, percentFilled, idle)
};

// Changes a copy of the employees and stores it last. Recruits are the part that gives way:
// trained staff are added as the recipe says, then recruits are set to reach the wanted total.
void AddStaff(State& state, const Airline& airline, const StaffRecipe& recipe) {
  Employees employees = state.About<Employees>(airline);
  for (const CourseRecipe& trained : recipe.trained) {
    const auto course = std::ranges::find(StaffCourses(), trained.course, &StaffCourse::label);
    if (course == StaffCourses().end()) throw Refusal("There is no course " + trained.course);
    employees.heads[*course] += trained.workers;
  }
  int& recruits = employees.heads[StaffCourses().front()];
  // Holds the right posts but the heads from before this recipe, as the new ones aren't stored
  // yet.
  const Workforce before(state, airline);
  const auto filled = [&](int posts) { return posts * recipe.percentFilled / 100; };
  // With 200 posts at 90 percent and 150 employees, 30 recruits are added. The reference leads
  // into the same heads, so the total changes with it.
  recruits += std::max(filled(before.posts) - employees.heads.Total(), 0);

  // The subsidiaries take their share, as if all had been frozen just now.
  int left = 0;
  for (const Hub& hub : state.AllOf<Hub>(airline)) {
    if (!hub.IsFrozen()) continue;
    // Gets the new heads, and no posts count as frozen, so that each subsidiary's share is
    // measured against all posts.
    Workforce unfrozen = before;
    unfrozen.employees = employees.heads;
    unfrozen.frozenPosts = 0;
    StaffLeftAtHub share = state.About<StaffLeftAtHub>(hub);
    share.heads = ShareOfHub(unfrozen, PostsOf(state, hub));
    left += state.Put(share).heads.Total();
  }
  const int wanted = filled(before.posts - before.frozenPosts) + recipe.idle + left;
  // With 200 posts, 50 of them frozen, all to be filled, 10 idle and 48 left at subsidiaries, 150
  // + 10 + 48 = 208 are wanted. From 200 employees that adds 8 recruits, which makes up for
  // fractions lost in the shares. Too many trained ones can't push recruits below zero.
  recruits = std::max(recruits + wanted - employees.heads.Total(), 0);
  state.Put(employees);
}
RECIPE("staff", Stage::Company, AddStaff)

}  // namespace
}  // namespace Local
