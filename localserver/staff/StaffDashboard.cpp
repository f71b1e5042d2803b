// The staff as a whole, and where it works.
#include <algorithm>
#include <cmath>
#include <set>

#include "game/world/records/StaffDashboard.h"
#include "localserver/Pages.h"
#include "localserver/company/Profile.h"
#include "localserver/flying/Weeks.h"
#include "localserver/network/Sales.h"
#include "localserver/staff/Staff.h"
#include "localserver/world/IconPictures.h"

namespace Local {
namespace {

namespace IATA = APIJSON::IATA;

// ---------------------------------------------------------------- The dashboard

IATA::IATACourses DescribeCourse(const Workforce& workforce, const StaffCourse& course) {
  // Prices and salaries come from the workforce, so they carry the airline's own terms and not
  // just the level's base figures. The workers include those frozen with a subsidiary and those in
  // training; the frozen ones are told a second time on their own.
  IATA::IATACourses told{.id = course.id,
                         .label = course.label,
                         .trainingCost = static_cast<float>(workforce.TrainingPriceOf(course.Level())),
                         .salary = static_cast<float>(workforce.SalaryOf(course.Level())),
                         .linkToIata = Format("https://training.example/courses/{0}", course.id),
                         .workers = workforce.employees[course],
                         .frozenWorkers = workforce.frozen[course],
                         .picture = PictureOf(course)};
  // A course's points run parallel to the characteristics of its domain: points[i] belongs to
  // characteristics[i]. Both lists have to keep the same order.
  for (std::size_t i = 0; i < course.points.size(); ++i) {
    const std::size_t characteristic = StaffDomains()[static_cast<std::size_t>(course.domain)].characteristics[i];
    // The value is how many plus signs it deserves.
    const double pointsASign = Characteristics()[characteristic].key == "paxDemand" ? 10 : 2;
    // Rounding up gives a sign to even the smallest bonus: 3 points at 2 a sign make 1.5 and show
    // 2, and 25 points of demand at 10 a sign show 3. The divisor is a double, so the fraction is
    // still there to be rounded.
    IATA::IATACarac& carac =
        told.caracArray.emplace_back(DescribeStaffCarac(characteristic, std::ceil(course.points[i] / pointsASign)));
    carac.points = course.points[i];
  }
  return told;
}

// The course's counts are added to the level before it is moved into the list. Changes made to the
// listed course afterwards don't reach these sums, which DescribeRecruits relies on.
void AddCourse(IATA::IATALevel& level, IATA::IATACourses course) {
  level.workersOfThisLevel += course.workers;
  level.frozenWorkersOfThisLevel += course.frozenWorkers;
  level.courses.push_back(std::move(course));
}

IATA::IATALevel DescribeRecruits(const Workforce& workforce) {
  const StaffCourse& recruits = StaffCourses().front();
  IATA::IATALevel level;
  // AddCourse counts the recruits while those in training are still among them. With 10 recruits
  // of whom 3 are in training, the level says 10, and the course ends up with 7 workers and 3 in
  // training.
  AddCourse(level, DescribeCourse(workforce, recruits));
  // The course was moved into the level, so it is corrected there, through a reference.
  IATA::IATACourses& course = level.courses.front();
  course.recruitsInTraining = workforce.inTraining[recruits];
  course.workers -= course.recruitsInTraining;
  level.hasTraining = course.recruitsInTraining > 0;
  return level;
}

IATA::IATAStaffCoursesTree DescribeDomain(const Visit& visit, const Workforce& workforce, int index) {
  const StaffDomain& domain = StaffDomains()[static_cast<std::size_t>(index)];
  IATA::IATAStaffCoursesTree tree{.label = domain.label,
                                  .description = domain.description,
                                  .picture = PictureOf(domain),
                                  .workersOfThisDomain = workforce.employees.OfDomain(index),
                                  .managersExcess = workforce.employees.ManagersExcess(index)};
  // The recruits' rank 0 has no place in a domain's tree, so there is one level fewer than in
  // StaffLevels and rank 1 sits at index 0. A course of rank 0 must not reach levelOf, where the
  // index would wrap around.
  tree.levels.resize(std::size(StaffLevels) - 1);
  const auto levelOf = [&](const StaffCourse& course) -> IATA::IATALevel& {
    return tree.levels[static_cast<std::size_t>(course.rank - 1)];
  };
  for (const StaffCourse& course : StaffCourses()) {
    if (course.domain == index) AddCourse(levelOf(course), DescribeCourse(workforce, course));
  }
  // People in training still count with the course they come from, so the counts above don't show
  // where they are heading. The flag goes on the level of the target course, and trainings for
  // other domains are passed over.
  for (const StaffTraining& training : visit.state.AllOf<StaffTraining>(visit.Airline())) {
    if (const StaffCourse& target = CourseWithId(training.to); target.domain == index)
      levelOf(target).hasTraining = true;
  }
  // The points are indexed by characteristic over the whole airline's list, so the loop picks out
  // those that this domain influences.
  const CaracPoints points = workforce.PointsOf(workforce.employees, index);
  for (const std::size_t i : domain.characteristics) {
    tree.totalCaracArrayForThisDomain.push_back(DescribeStaffCarac(i, points[i]));
  }
  return tree;
}

// The first course of a level stands for all: its points, the most first.
IATA::SalaryGrid DescribeSalaries(const Workforce& workforce, int rank) {
  // Workers and salaries here include the frozen ones, who are then told apart in the fields of
  // their own. The bonus texts open with the number of workers that it takes to earn the points
  // that follow.
  IATA::SalaryGrid row{.label = StaffLevels[rank].label,
                       .salaryPerPerson = workforce.SalaryOf(StaffLevels[rank]),
                       .totalSalaryPerLevel = workforce.SalariesOfRank(workforce.employees, rank),
                       .currentWorkers = workforce.employees.OfRank(rank),
                       .simplifiedBonus = {WriteNumber(workforce.threshold)},
                       .currentFrozenWorkers = workforce.frozen.OfRank(rank),
                       .totalFrozenSalaryPerLevel = workforce.SalariesOfRank(workforce.frozen, rank)};
  // This is a copy, as sorting must not disturb the course's own points, whose order ties them to
  // the domain's characteristics. Each rank needs at least one course, since the search result is
  // used without a check.
  std::vector<int> points = std::ranges::find(StaffCourses(), rank, &StaffCourse::rank)->points;
  std::ranges::sort(points, std::greater());
  for (const int some : points) {
    // Characteristics that the course doesn't raise are left out: points of 0, 40 and 15 become
    // "+40" and "+15".
    if (some > 0) row.simplifiedBonus.push_back(Format("+{0}", some));
  }
  return row;
}

IATA::DashboardResult ShowStaff(Visit& visit) {
  // One workforce is worked out for the whole reply, so that all its parts agree with each other.
  const Workforce workforce(visit.state, visit.Airline());
  IATA::DashboardResult reply;
  IATA::IATADashboard& dashboard = reply.iataDashboard;
  // Agency workers include the frozen ones. With 100 posts, 30 of them frozen, and 80 employees,
  // 20 of them frozen, there are 10 vacancies outside the subsidiaries and 10 inside, so 20 agency
  // workers. With 100 employees instead, 10 are idle while 10 agency workers still serve the
  // subsidiaries: staff doesn't move between the two sides.
  dashboard.iataStaff = {.iataTotalPositions = workforce.posts,
                         .iataTotalWorkers = workforce.employees.Total(),
                         .iataTotalFrozenWorkers = workforce.frozen.Total(),
                         .iataTotalAgencyWorkers = workforce.AgencyWorkers(),
                         .iataTotalFrozenAgencyWorkers = workforce.FrozenAgencyWorkers(),
                         .iataTotalIdleWorkers = workforce.Idle(),
                         .salaryAgencyWorkers = AgencySalary,
                         .totalSalaryAgencyWorkers = Money{workforce.AgencyWorkers()} * AgencySalary,
                         .totalSalaryPerDay = workforce.DailySalaries(),
                         .totalSalaryFrozenPerDay = workforce.SalariesOf(workforce.frozen) +
                                                    Money{workforce.FrozenAgencyWorkers()} * AgencySalary};
  dashboard.iataStaffRecruitsCourse = DescribeRecruits(workforce);
  for (int domain = 0; domain < std::ssize(StaffDomains()); ++domain) {
    dashboard.iataStaffCoursesTree.push_back(DescribeDomain(visit, workforce, domain));
  }
  // The position of a value is its characteristic's index, which the description needs, so the
  // counter has to advance with each value.
  for (std::size_t i = 0; const double value : workforce.PointsOf(workforce.employees)) {
    dashboard.iataTotalCaracs.push_back(DescribeStaffCarac(i++, value));
  }
  dashboard.iataConfig = {workforce.threshold, LedByAManager, SavedByAManager, IconPicturePath("beach_access", 45)};
  // Unlike the trees of the domains, the grid starts with rank 0, the recruits.
  for (int rank = 0; rank < std::ssize(StaffLevels); ++rank) {
    dashboard.salaryGrid.push_back(DescribeSalaries(workforce, rank));
  }
  return reply;
}
ANSWER("GET /staff/iata/dashboard", ShowStaff)

// ---------------------------------------------------------------- Where the posts are

using Workplace = IATA::IATAWorkersRepartitionElement;

// Sorts the workplaces as the client asks and cuts out one page. The sort is "workers" or "price",
// with "Desc" at the end to turn it round, as in "priceDesc"; other texts, or none, sort by name.
std::vector<Workplace> PageOfWorkplaces(const Visit& visit, std::vector<Workplace> all, BaseMessage& reply) {
  constexpr int workplacesAPage = 25;
  const std::string sort = visit.TextOrEmpty("sort");
  const TextOrder order;
  const auto isLess = [&](const Workplace& a, const Workplace& b) {
    if (sort.starts_with("workers")) return a.workers < b.workers;
    return sort.starts_with("price") ? a.retailPrice < b.retailPrice : order(a.name, b.name);
  };
  const bool descends = sort.ends_with("Desc");
  // Descending swaps the arguments instead of negating the result, since a negated comparison
  // would call equal elements less than each other, which sorting doesn't allow. Equal ones keep
  // the order they came in, either way.
  std::ranges::stable_sort(
      all, [&](const Workplace& a, const Workplace& b) { return descends ? isLess(b, a) : isLess(a, b); });
  return PageOf(all, visit.Number(0, {.min = 1}), workplacesAPage, reply);
}

IATA::WorkersRepartitionHubResult ListStaffOfHubs(Visit& visit) {
  const State& state = visit.state;
  std::vector<Workplace> all;
  for (const Hub& hub : state.AllOf<Hub>(visit.Airline())) {
    // A hub's workers include the posts of its routes and aircraft, so these appear again in the
    // two lists below. The three lists must not be added up.
    all.push_back({.id = hub.id,
                   .name = hub.Place().Title(),
                   .nbLines = static_cast<int>(state.Where(&Route::hub, hub.id).size()),
                   .nbAircraft = static_cast<int>(state.Where(&Aircraft::hub, hub.id).size()),
                   .retailPrice = SalePrice(state, hub),
                   .workers = PostsOf(state, hub),
                   .isfrozen = hub.IsFrozen()});
  }
  IATA::WorkersRepartitionHubResult reply;
  reply.hubs = PageOfWorkplaces(visit, std::move(all), reply);
  return reply;
}
ANSWER("GET /staff/iata/workers/hub/repartition/*", ListStaffOfHubs)

IATA::WorkersRepartitionLineResult ListStaffOfRoutes(Visit& visit) {
  const State& state = visit.state;
  std::vector<Workplace> all;
  for (const Route& route : state.AllOf<Route>(visit.Airline())) {
    // A set, since an aircraft that flies the route several times a week is to count once: five
    // planned flights by two aircraft make 2.
    std::set<int> aircraft;
    for (const PlannedFlight& flight : state.Where(&PlannedFlight::route, route.id)) aircraft.insert(flight.aircraft);
    all.push_back({.id = route.id,
                   .name = route.Name(),
                   .nbAircraft = static_cast<int>(aircraft.size()),
                   .airportName = route.To().airport->n,
                   .retailPrice = SalePrice(route),
                   .workers = PostsOf(route),
                   .isfrozen = state.Get<Hub>(route.hub).IsFrozen()});
  }
  // Without routes the client gets a refusal instead of an empty page. The list of hubs has no
  // such case.
  if (all.empty()) throw Refusal("line.emptyList");
  IATA::WorkersRepartitionLineResult reply;
  reply.lines = PageOfWorkplaces(visit, std::move(all), reply);
  return reply;
}
ANSWER("GET /staff/iata/workers/line/repartition/*", ListStaffOfRoutes)

IATA::WorkersRepartitionAircraftResult ListStaffOfAircraft(Visit& visit) {
  const State& state = visit.state;
  std::vector<Workplace> all;
  for (const Aircraft& aircraft : state.AllOf<Aircraft>(visit.Airline())) {
    // An aircraft has no frozen state of its own here; it follows that of its hub.
    all.push_back({.id = aircraft.id,
                   .name = aircraft.name,
                   .aircraftTypeName = aircraft.Model().n,
                   .retailPrice = WorthOf(aircraft),
                   .workers = PostsOf(aircraft),
                   .isfrozen = state.Get<Hub>(aircraft.hub).IsFrozen()});
  }
  if (all.empty()) throw Refusal("aircraft.emptyList");
  IATA::WorkersRepartitionAircraftResult reply;
  reply.aircrafts = PageOfWorkplaces(visit, std::move(all), reply);
  // The route's name takes a look at the planned flights, so it is found after paging, just for
  // the aircraft that are shown. Sorting can't depend on it.
  for (Workplace& aircraft : reply.aircrafts) {
    const Rows<PlannedFlight> week = state.Where(&PlannedFlight::aircraft, aircraft.id);
    // The route of the first planned flight stands for the whole week, even if the aircraft flies
    // others too.
    aircraft.currentLineName = week.empty() ? "-" : state.Get<Route>(week.front().get().route).Name();
  }
  return reply;
}
ANSWER("GET /staff/iata/workers/aircraft/repartition/*", ListStaffOfAircraft)

}  // namespace
}  // namespace Local
