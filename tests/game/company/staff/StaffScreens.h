/*
 * Builds a consistent staff reply and gives tests the means to open the overview and read the
 * popup in front. The constructor fills reply, and Dashboard, Totals and Cabin return references
 * into it, so a test changes the staff in place. Such changes go in before OpenOverview, which
 * scripts the reply and then opens the screen. Lookups start from the current popup, so the same
 * name finds another element once a further popup opens.
 */
#pragma once

#include "game/company/staff/StaffPopups.h"
#include "game/foundation/text/Texts.h"
#include "game/ui/popups/CVPopupManager.h"
#include "game/ui/popups/PopupOpener.h"
#include "game/world/ResourcesContainer.h"
#include "tests/support/PopupTest.h"

// A staff of one domain: 100 recruits, 40 juniors, 60 professionals, 8 managers, and 10 agency workers.
struct StaffScreens : PopupTest {
  StaffScreens() {
    Put("ui/home/backkey", 0);
    Put("ui/rewards/popups", 65);
    Put("company/staff/retirementpopups", 68);
    Single<ResourcesContainer>().Dollars.SetValue(1'000'000);

    // The figures agree with the lists below: 208 workers are 100 + 40 + 60 + 8, the ten from the
    // agency fill the 218 positions, and 10 x 150 makes 1,500. A test that changes one of them may
    // have to change the others.
    Totals() = {.iataTotalPositions = 218,
                .iataTotalWorkers = 208,
                .iataTotalAgencyWorkers = 10,
                .salaryAgencyWorkers = 150,
                .totalSalaryAgencyWorkers = 1'500,
                .totalSalaryPerDay = 30'000};
    Dashboard().iataConfig = {.workersThreshold = 50, .oneManagerManage = 10, .managerReduceSalary = 2.5f};
    Dashboard().iataStaffRecruitsCourse = {
        .workersOfThisLevel = 100,
        .courses = {{.id = 1, .label = "Recruits", .trainingCost = 1500.5f, .salary = 60.5f, .workers = 100}}};
    Dashboard().iataStaffCoursesTree = {
        {.label = "Cabin",
         .workersOfThisDomain = 108,
         .levels = {{.workersOfThisLevel = 40, .courses = {Course(10, "Service", 100, 40), Course(11, "Care", 100, 0)}},
                    {.workersOfThisLevel = 60, .courses = {Course(20, "Premium", 120.5f, 60)}},
                    {.workersOfThisLevel = 8, .courses = {Course(30, "Purser", 200, 8)}}},
         .totalCaracArrayForThisDomain = {{.name = "long", .value = 3.4f, .label = "Fun"},
                                          {.name = "frais", .value = -2}}}};
  }

  // Courses differ in id, label, salary and workers. Training costs 1,000 per head throughout,
  // which keeps the expected costs easy to work out.
  static StaffPopups::Course Course(int id, const char* label, float salary, int workers) {
    return {.id = id,
            .label = label,
            .trainingCost = 1'000,
            .salary = salary,
            .caracArray = {{.name = "long", .value = 2, .points = 3}, {.name = "frais", .value = 0, .points = 3}},
            .linkToIata = Format("https://courses.example/{0}", id),
            .workers = workers};
  }
  APIJSON::IATA::IATADashboard& Dashboard() { return reply.iataDashboard; }
  StaffPopups::Totals& Totals() { return Dashboard().iataStaff; }
  // Needs at least one domain, so it can't be used once reply has been emptied.
  StaffPopups::Domain& Cabin() { return Dashboard().iataStaffCoursesTree.front(); }

  void OpenOverview() {
    Answer("/staff/iata/dashboard", reply);
    PopupOpener::OpenStaffGeneralInformations();
    game.WaitFor("What your staff brings").WaitForRest();
  }

  // The name must exist in the popup in front and carry a T, because the result is dereferenced
  // directly.
  template <class T>
  static T& The(std::string_view name) {
    return CVPopupManager::Instance()->GetCurrentPopup()->Object()->FindBelow(name)->Require<T>();
  }
  static std::string Says(std::string_view name) { return The<Engine::Label>(name).PlainText(); }
  static std::string InFront() { return CVPopupManager::Instance()->CurrentPopupData()->name; }

  APIJSON::IATA::DashboardResult reply;
};
