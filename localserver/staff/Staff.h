#pragma once

#include <vector>

#include "game/world/records/Staff.h"
#include "game/world/records/Subsidiaries.h"
#include "localserver/fleet/Aircraft.h"
#include "localserver/staff/Courses.h"

// Hubs, routes and aircraft make posts. Employees fill them, agency workers the rest.
namespace Local {

inline const Category Salaries{"staff.salaries", "staff", "Salaries"};  // at each midnight

int PostsOf(const Route& route);
int PostsOf(const Aircraft& aircraft);
int PostsOf(const State& state, const Hub& hub);  // with those of its routes and aircraft

// So many of each course.
struct Headcount {
  std::vector<int> ofCourses = std::vector<int>(StaffCourses().size());

  int& operator[](const StaffCourse& course) { return ofCourses.at(course.Index()); }
  int operator[](const StaffCourse& course) const { return ofCourses.at(course.Index()); }
  int Total() const;
  int OfRank(int rank) const;
  int OfRank(int rank, int domain) const;
  int OfDomain(int domain) const;
  int ManagersExcess(int domain) const;

  bool operator==(const Headcount&) const = default;
  FIELDS_DECLARED(Headcount)
};

// About an airline: all its employees, those of its subsidiaries too.
struct Employees : Row {
  Headcount heads;

  FIELDS_DECLARED(Employees)
};

// Until it is collected, they count with the course that they come from.
struct StaffTraining : Row {
  int from = 0;
  int to = 0;
  int workers = 0;

  FIELDS_DECLARED(StaffTraining)
};

// The staff of an airline as it is now, and the terms on which it works.
struct Workforce {
  Workforce(const State& state, const Airline& airline);

  Headcount employees;
  Headcount frozen;  // those among them who work for a subsidiary
  Headcount inTraining;
  int posts = 0;
  int frozenPosts = 0;
  int threshold = 0;  // so many workers bring the points of their course

  int Free(const StaffCourse& course) const { return employees[course] - frozen[course] - inTraining[course]; }
  int FrozenAgencyWorkers() const { return std::max(frozenPosts - frozen.Total(), 0); }
  int AgencyWorkers() const { return std::max(Vacancies(), 0) + FrozenAgencyWorkers(); }
  int Idle() const { return std::max(-Vacancies(), 0); }
  int Vacancies() const { return posts - frozenPosts - (employees.Total() - frozen.Total()); }
  Headcount IdleOnes() const;  // the least trained

  int SalaryOf(const StaffLevel& level) const;
  int TrainingPriceOf(const StaffLevel& level) const;
  Money SalariesOfRank(const Headcount& heads, int rank) const;  // less what managers save
  Money SalariesOf(const Headcount& heads) const;
  Money DailySalaries() const { return SalariesOf(employees) + Money{AgencyWorkers()} * AgencySalary; }

  // As clients get them: the passengers' demand in hundredths of a percent.
  CaracPoints PointsOf(const Headcount& heads) const;
  CaracPoints PointsOf(const Headcount& heads, int domain) const;

 private:
  double _salaryFactor = 1;
  double _trainingFactor = 1;
};

inline Money DailySalaries(const State& state, const Airline& airline) {
  return Workforce(state, airline).DailySalaries();
}
inline int IdleEmployees(const State& state, const Airline& airline) { return Workforce(state, airline).Idle(); }
int CapOfStaffPoints(std::size_t characteristic);
CaracPoints StaffPoints(const State& state, const Airline& airline);  // within their caps
APIJSON::IATA::IATACarac DescribeStaffCarac(std::size_t characteristic, double value);
APIJSON::IATA::RetireInformations DescribeRetirement(const Workforce& workforce, const Headcount& leaving);

// Just before it becomes a subsidiary: its share of the employees stays with it for as long as it is one.
void LeaveStaffAt(State& state, const Hub& hub);
// Who works for a subsidiary, or would.
APIJSON::HUBS::Iata DescribeStaffOf(const State& state, const Hub& hub);

}  // namespace Local
