/*
 * Models the replies of the staff screens. DashboardResult carries the whole picture in one
 * IATADashboard: totals, the recruits' course, a tree of domains, levels and courses, the settings
 * and the salary grid. Hiring, training and retiring answer with smaller results, and three more
 * list staff by hub, route or aircraft through one shared element type. Nothing is computed here:
 * the totals are stored beside their parts and don't follow when a part changes.
 */
#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "game/world/records/Events.h"
#include "game/world/records/Staff.h"

// To hire, train, spread and retire staff. Salaries are dollars a day.
namespace APIJSON::IATA {

struct IATAStaff {
  std::int64_t iataTotalPositions = 0;
  std::int64_t iataTotalWorkers = 0;
  std::int64_t iataTotalFrozenWorkers = 0;
  std::int64_t iataTotalAgencyWorkers = 0;  // they fill positions that staff is missing for
  std::int64_t iataTotalFrozenAgencyWorkers = 0;
  std::int64_t iataTotalIdleWorkers = 0;  // without a position
  std::int64_t salaryAgencyWorkers = 0;
  std::int64_t totalSalaryAgencyWorkers = 0;
  // Counts and totals are 64-bit because a product of workers and salary can pass the 2147483647
  // of a 32-bit int: 50000 workers at 50000 dollars a day make 2500000000.
  std::int64_t totalSalaryPerDay = 0;
  std::int64_t totalSalaryFrozenPerDay = 0;

  FIELDS_DECLARED(IATAStaff)
};

struct IATACourses {
  int id = 0;
  std::string label;
  float trainingCost = 0;  // of one worker
  // A float, while salaryPerPerson in SalaryGrid is a whole number, so the two needn't compare
  // equal.
  float salary = 0;
  std::vector<IATACarac> caracArray;
  std::string linkToIata;
  std::int64_t workers = 0;
  std::int64_t frozenWorkers = 0;
  std::int64_t recruitsInTraining = 0;
  std::string picture;

  FIELDS_DECLARED(IATACourses)
};

struct IATALevel {
  bool hasTraining = false;
  std::int64_t workersOfThisLevel = 0;
  std::int64_t frozenWorkersOfThisLevel = 0;
  std::vector<IATACourses> courses;

  FIELDS_DECLARED(IATALevel)
};

struct IATAStaffCoursesTree {
  std::string label;
  std::string description;
  std::string picture;
  std::int64_t workersOfThisDomain = 0;
  std::int64_t managersExcess = 0;
  std::vector<IATALevel> levels;
  std::vector<IATACarac> totalCaracArrayForThisDomain;

  FIELDS_DECLARED(IATAStaffCoursesTree)
};

struct IATAConfig {
  int workersThreshold = 0;
  int oneManagerManage = 0;
  float managerReduceSalary = 0;
  std::string retirePicture;

  FIELDS_DECLARED(IATAConfig)
};

struct SalaryGrid {
  std::string label;
  int salaryPerPerson = 0;
  std::int64_t totalSalaryPerLevel = 0;
  std::int64_t currentWorkers = 0;
  std::vector<std::string> simplifiedBonus;
  std::int64_t currentFrozenWorkers = 0;
  std::int64_t totalFrozenSalaryPerLevel = 0;

  FIELDS_DECLARED(SalaryGrid)
};

struct IATADashboard {
  IATAStaff iataStaff;
  // A single level instead of a tree: it reuses IATALevel, so the recruits' courses have the same
  // shape as those of a domain.
  IATALevel iataStaffRecruitsCourse;
  std::vector<IATAStaffCoursesTree> iataStaffCoursesTree;
  std::vector<IATACarac> iataTotalCaracs;
  IATAConfig iataConfig;
  std::vector<SalaryGrid> salaryGrid;

  FIELDS_DECLARED(IATADashboard)
};

struct DashboardResult : GLOBAL::BaseMessage {
  IATADashboard iataDashboard;

  FIELDS_DECLARED(DashboardResult)
};

struct ResumeOfActionHire {
  std::int64_t totalWorkersToHire = 0;
  std::int64_t totalPrice = 0;

  FIELDS_DECLARED(ResumeOfActionHire)
};

// Unlike TrainResult and RetireResult it brings no airlineStats, so a caller can't refresh the
// airline's figures from this reply's own members.
struct HireResult : GLOBAL::BaseMessage {
  ResumeOfActionHire resumeOfAction;

  FIELDS_DECLARED(HireResult)
};

struct TrainResult : GLOBAL::BaseMessage {
  Nested<EVENT::AirlineStats> airlineStats;
  std::vector<EVENT::Event> events;

  FIELDS_DECLARED(TrainResult)
};

struct ResumeOfActionRetire {
  std::int64_t staffRetired = 0;

  FIELDS_DECLARED(ResumeOfActionRetire)
};

struct RetireResult : GLOBAL::BaseMessage {
  ResumeOfActionRetire resumeOfAction;
  Nested<EVENT::AirlineStats> airlineStats;

  FIELDS_DECLARED(RetireResult)
};

struct RetireInformationResult : GLOBAL::BaseMessage {
  // The same record that IATAIdleWorker holds, so that retiring by choice and retiring after a
  // sale can be shown by the same code.
  RetireInformations retireInformations;

  FIELDS_DECLARED(RetireInformationResult)
};

// The staff of one hub, route or aircraft: what doesn't concern it is empty.
struct IATAWorkersRepartitionElement {
  // What it identifies depends on the list that holds the element: a hub in hubs, a route in
  // lines, an aircraft in aircrafts. Ids from different lists are not to be mixed.
  int id = 0;
  std::string name;
  int nbLines = 0;
  int nbAircraft = 0;
  std::string airportName;
  std::string aircraftTypeName;
  std::string currentLineName;
  std::int64_t retailPrice = 0;
  std::int64_t workers = 0;
  bool isfrozen = false;

  FIELDS_DECLARED(IATAWorkersRepartitionElement)
};

struct WorkersRepartitionHubResult : GLOBAL::BaseMessage {
  std::vector<IATAWorkersRepartitionElement> hubs;

  FIELDS_DECLARED(WorkersRepartitionHubResult)
};

struct WorkersRepartitionLineResult : GLOBAL::BaseMessage {
  std::vector<IATAWorkersRepartitionElement> lines;

  FIELDS_DECLARED(WorkersRepartitionLineResult)
};

struct WorkersRepartitionAircraftResult : GLOBAL::BaseMessage {
  std::vector<IATAWorkersRepartitionElement> aircrafts;

  FIELDS_DECLARED(WorkersRepartitionAircraftResult)
};

// This one and WorkersRepartitionResult add nothing to GLOBAL::BaseMessage, so they need neither
// FIELDS_DECLARED nor an entry in StaffDashboard.cpp. A member added to either would call for
// both.
struct RetrainResult : GLOBAL::BaseMessage {};
struct WorkersRepartitionResult : GLOBAL::BaseMessage {};
// Empty and without a message base. FIELDS takes the member list in place, here an empty one, so
// there is no entry in the source file.
struct IATACourseResult {
  FIELDS(IATACourseResult, void)
};

}  // namespace APIJSON::IATA
