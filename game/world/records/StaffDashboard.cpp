/*
 * Lists the members of the staff screens' records, from the dashboard down to single courses, for
 * the field handling that the header declares. Records derived from GLOBAL::BaseMessage name it as
 * their second argument, and the parts they hold pass void. RetrainResult and
 * WorkersRepartitionResult have no entry, since they add no members, and IATACourseResult has its
 * empty list in the header.
 */
#include "game/world/records/StaffDashboard.h"

namespace APIJSON::IATA {

// The lists use the members' exact spelling, isfrozen included, so renaming a member in the header
// means renaming it here. IATACarac and RetireInformations, which some of these records hold, have
// their own lists in Staff.cpp.
FIELDS_DEFINED(IATAStaff, void, iataTotalPositions, iataTotalWorkers, iataTotalFrozenWorkers, iataTotalAgencyWorkers,
               iataTotalFrozenAgencyWorkers, iataTotalIdleWorkers, salaryAgencyWorkers, totalSalaryAgencyWorkers,
               totalSalaryPerDay, totalSalaryFrozenPerDay)
FIELDS_DEFINED(IATACourses, void, id, label, trainingCost, salary, caracArray, linkToIata, workers, frozenWorkers,
               recruitsInTraining, picture)
FIELDS_DEFINED(IATALevel, void, hasTraining, workersOfThisLevel, frozenWorkersOfThisLevel, courses)
FIELDS_DEFINED(IATAStaffCoursesTree, void, label, description, picture, workersOfThisDomain, managersExcess, levels,
               totalCaracArrayForThisDomain)
FIELDS_DEFINED(IATAConfig, void, workersThreshold, oneManagerManage, managerReduceSalary, retirePicture)
FIELDS_DEFINED(SalaryGrid, void, label, salaryPerPerson, totalSalaryPerLevel, currentWorkers, simplifiedBonus,
               currentFrozenWorkers, totalFrozenSalaryPerLevel)
FIELDS_DEFINED(IATADashboard, void, iataStaff, iataStaffRecruitsCourse, iataStaffCoursesTree, iataTotalCaracs,
               iataConfig, salaryGrid)
FIELDS_DEFINED(DashboardResult, GLOBAL::BaseMessage, iataDashboard)
FIELDS_DEFINED(ResumeOfActionHire, void, totalWorkersToHire, totalPrice)
FIELDS_DEFINED(HireResult, GLOBAL::BaseMessage, resumeOfAction)
FIELDS_DEFINED(TrainResult, GLOBAL::BaseMessage, airlineStats, events)
FIELDS_DEFINED(ResumeOfActionRetire, void, staffRetired)
FIELDS_DEFINED(RetireResult, GLOBAL::BaseMessage, resumeOfAction, airlineStats)
FIELDS_DEFINED(RetireInformationResult, GLOBAL::BaseMessage, retireInformations)
FIELDS_DEFINED(IATAWorkersRepartitionElement, void, id, name, nbLines, nbAircraft, airportName, aircraftTypeName,
               currentLineName, retailPrice, workers, isfrozen)
FIELDS_DEFINED(WorkersRepartitionHubResult, GLOBAL::BaseMessage, hubs)
FIELDS_DEFINED(WorkersRepartitionLineResult, GLOBAL::BaseMessage, lines)
FIELDS_DEFINED(WorkersRepartitionAircraftResult, GLOBAL::BaseMessage, aircrafts)

}  // namespace APIJSON::IATA
