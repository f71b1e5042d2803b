// Training and retirement, from the home of the training to the records that they patch.
#include <gmock/gmock.h>

#include "engine/ui/InputField.h"
#include "engine/ui/ScrollView.h"
#include "engine/ui/Slider.h"
#include "game/company/staff/training/StaffMove.h"
#include "game/foundation/text/Colors.h"
#include "game/foundation/text/Secrets.h"
#include "game/ui/Doors.h"
#include "game/world/DataContainer.h"
#include "tests/game/company/staff/StaffScreens.h"

namespace {

namespace IATA = APIJSON::IATA;
using testing::ElementsAre;
using testing::EndsWith;
using testing::StartsWith;

struct Training : StaffScreens {
  // The reply carries one event, and that is the single delivery which tests count after a
  // training has started.
  Training() {
    IATA::TrainResult trained;
    const APIJSON::GLOBAL::DateTime date{"2030-01-01 00:00:00"};
    trained.irlDateTime = date;
    trained.events = {{.id = 5, .type = "iataTraining", .createdAt = date, .finishAt = date}};
    Answer("/staff/iata/training", trained);
  }
  void OpenHome() {
    OpenOverview();
    game.Tap("Train").WaitFor("Cabin").WaitForRest();
  }
  // The captions contain the head count, so this works while the reply says 100. A test that
  // changes the number of recruits taps its own captions.
  void OpenForRecruits() {
    OpenHome();
    game.Tap("Recruits\n100").Tap("Recruits\n100").WaitFor("Care").WaitForRest();
  }
  // Writes into the field of one row. The popup then corrects the number, so NumberOfRow may
  // return something other than what was typed.
  void TypeInRow(const char* row, const char* text) {
    The<Engine::Rect>(row).Object()->RequireDownward<Engine::InputField>().SetText(text);
  }
  static std::string NumberOfRow(const char* row) {
    return The<Engine::Rect>(row).Object()->RequireDownward<Engine::InputField>().Text();
  }
};

TEST_F(Training, RecruitsAreTrainedAndTheHomeShowsIt) {
  OpenForRecruits();
  // Four trainings at 1,000 cost 4,000. Each recruit goes from a salary of 60.5 to 100, so the day
  // costs 4 x 39.5 = 158 more.
  TypeInRow("Target1", "4");
  EXPECT_THAT(Says("Cost"), EndsWith("4,000"));
  EXPECT_THAT(Says("DailyCost"), StartsWith("+158/"));
  game.Tap("Go").Tap("The real course");
  EXPECT_THAT(game.Device().openedAddresses, ElementsAre("https://courses.example/10"));
  game.Tap("Start").WaitFor("In training: 4").WaitForRest();

  const auto& sent = game.Server().Last("/training");
  EXPECT_EQ(sent.Field("courseId"), "10");
  // The field is Base64 over JSON that maps the course the workers come from, 1 for the recruits,
  // to their number; courseId names the one they go to.
  EXPECT_EQ(CVTools::Base64Decode(sent.Field("workerToBeTrained")), R"({"1":4})");
  EXPECT_EQ(InFront(), "Staff Training Home");
  // The overview and the training home remain; the popups opened above them are gone.
  EXPECT_EQ(CVPopupManager::Instance()->NPopupsOpened(), 2);
  EXPECT_EQ(Single<DataContainer>().DeliveryList().Count(), 1u);
  // The home shows 100 - 4 = 96 recruits.
  game.Tap("Recruits\n96").WaitFor("Training under way").WaitForRest();
  EXPECT_EQ(Engine::FindTarget("Training under way").problem, "disabled");
}

TEST_F(Training, InAFunnelAllPopupsClose) {
  Lifetime funnel;
  Doors::InTeachingFunnel.Open(funnel, [] { return true; });
  OpenForRecruits();
  game.Tap("Plus", "Service").Tap("Confirm", "Service").Tap("Start").Seconds(2);
  // Outside a funnel two popups stay open after the same start; here none may. The delivery is
  // recorded all the same.
  EXPECT_EQ(CVPopupManager::Instance()->NPopupsOpened(), 0);
  EXPECT_EQ(Single<DataContainer>().DeliveryList().Count(), 1u);
}

TEST_F(Training, OneCourseAtATime) {
  OpenForRecruits();
  TypeInRow("Target1", "4");
  TypeInRow("Target2", "7");
  // Typing in the second row resets the first, so the cost counts 7 workers and not 11.
  EXPECT_EQ(NumberOfRow("Target1"), "0");
  EXPECT_THAT(Says("Cost"), EndsWith("7,000"));
  // The two waits bracket the life of the message: it is still there after 2.8 seconds and gone
  // after 3.2.
  game.Seconds(2.8);
  EXPECT_TRUE(CanRead("Only one course at a time"));
  game.Seconds(0.4);
  EXPECT_FALSE(CanRead("Only one course at a time"));
}

TEST_F(Training, TheNumberStaysAmongThoseWhoAreThere) {
  // Of the 100 recruits 92 are frozen, so 8 is the highest number that a row accepts.
  Dashboard().iataStaffRecruitsCourse.courses.front().frozenWorkers = 92;
  OpenForRecruits();
  for (const auto& [typed, kept] : {std::pair{"999", "8"}, {"-3", "0"}, {"5", "5"}, {"abc", "0"}}) {
    TypeInRow("Target1", typed);
    EXPECT_EQ(NumberOfRow("Target1"), kept) << typed;
  }
  // The last input, "abc", left the number at 0, and nobody can be sent to a course.
  EXPECT_EQ(Engine::FindTarget("Go").problem, "disabled");
  // The slider takes a share of the 8. Halves go to the even number: 2.5 becomes 2, but 3.5
  // becomes 4.
  for (const auto& [workers, rounded] : {std::pair{2.5f, "2"}, {3.5f, "4"}}) {
    The<Engine::Slider>("Slider").SetValue(workers / 8);
    EXPECT_EQ(NumberOfRow("Target1"), rounded);
  }
}

TEST_F(Training, ThePreviewIsColouredOnceAWholePointChanges) {
  OpenForRecruits();
  auto& current = The<Engine::Rect>("Bonus1").Object()->FindBelow("Value")->Require<Engine::Label>();
  // "long" stands at 3.4 and reads +3. Eight trainees leave it below 4, so the colour stays
  // neutral; 25 lift it to +4. "frais" moves from -2 to -3.
  TypeInRow("Target1", "8");
  EXPECT_EQ(current.GetColor(), CVColors::BaseDarkColor);
  TypeInRow("Target1", "25");
  EXPECT_EQ(current.Text(), "+4");
  EXPECT_EQ(current.GetColor(), CVColors::PositiveNumberColor);
  EXPECT_EQ(The<Engine::Rect>("Bonus2").Object()->FindBelow("Value")->Require<Engine::Label>().Text(), "-3");
}

TEST_F(Training, WarnsOfManagersWithNobodyToLead) {
  OpenHome();
  game.Tap("Professionals\n60").Tap("Train as managers").WaitFor("Purser").WaitForRest();
  // Eight managers and ten new ones make 18, of whom 8 would lead nobody. With two new ones there
  // are 10, and the warning goes.
  TypeInRow("Target1", "10");
  game.WaitFor("Managers who would have nobody to lead: 8");
  game.Tap("Go").WaitFor("One manager leads 10 employees. You would have 8 too many.").Back();
  TypeInRow("Target1", "2");
  game.WaitUntilGone("Managers who would have*");
}

TEST_F(Training, ARetirementPatchesWhatTheOtherScreensShow) {
  Totals().iataTotalIdleWorkers = 3;
  OpenHome();
  game.Tap("Professionals\n60").Tap("Retire", "Premium").WaitFor("After their retirement").WaitForRest();
  TypeInRow("Target1", "5");
  // The amount fits 5 x 120.5 = 602.5 saved, less 2 x 150 for agency workers in the two posts that
  // the three idle employees can't cover.
  EXPECT_THAT(Says("DailyCost"), StartsWith("-302/"));
  game.Tap("Go").WaitFor("Effect on your profit: 302*").Tap("No");
  EXPECT_EQ(game.Server().Count("/retire"), 0);

  IATA::RetireResult retired;
  // The number retired is taken from this reply: 60 professionals become 55 and the 108 employees
  // of the domain 103.
  retired.resumeOfAction.staffRetired = 5;
  Answer("/staff/iata/retire", retired);
  game.Tap("Go").Tap("Yes").WaitFor("Retired professionals of Cabin: 5").Back().WaitFor("Professionals\n55");
  EXPECT_EQ(game.Server().Last("/retire").Field("courseId"), "20");
  EXPECT_EQ(InFront(), "Staff Training Home");
  EXPECT_TRUE(CanRead("Employees: 103"));
  // Five retire and three were idle, so nobody without a post is left to mention.
  EXPECT_FALSE(CanRead("Without a post*"));
}

TEST_F(Training, NothingIsDividedByZero) {
  // An empty configuration sets the threshold and the number of employees per manager to zero.
  Dashboard().iataConfig = {};
  Cabin().managersExcess = 2;
  // The parts of the move come from this one dashboard, so what ApplyRetirement changes can be
  // read back through domain.
  const auto dashboard = Make<IATA::IATADashboard>(Dashboard());
  const auto domain = StaffPopups::PartOf(dashboard, dashboard->iataStaffCoursesTree.front());
  StaffPopups::StaffMove move{.level = 1,
                              .domain = domain,
                              .origin = StaffPopups::PartOf(domain, domain->levels[2].courses[0]),
                              .staff = StaffPopups::PartOf(dashboard, dashboard->iataStaff),
                              .config = StaffPopups::PartOf(dashboard, dashboard->iataConfig),
                              .workers = 5};
  EXPECT_EQ(move.BonusDelta(0), 0);
  // With no employees per manager, the 8 managers and the 5 who join them are all in excess.
  EXPECT_EQ(move.ManagersExcess(), 13);
  move.level = 2;
  move.ApplyRetirement();
  // Five managers retire where two were in excess, and the count stops at 0 instead of reaching
  // -3.
  EXPECT_EQ(domain->managersExcess, 0);
}

TEST_F(Training, TheHomeOpensAtTheDomainThatIsAskedFor) {
  // Six equal domains make the list long enough to scroll. The vector copes with a value that is
  // one of its own elements.
  Dashboard().iataStaffCoursesTree.resize(6, Cabin());
  const auto dashboard = Make<IATA::IATADashboard>(Dashboard());
  // Index 5 is the last of the six domains, while -1 names none.
  for (const auto& [catIndex, place] : {std::pair{2, 0.31f}, {5, 1.f}, {-1, 1.f}}) {
    using StaffPopups::PartOf;
    // The home is opened directly with its parts, without the overview or its request.
    PopupOpener::HashOpenStaffTrainingHome(
        {{"staffRecruitCourse", PartOf(dashboard, dashboard->iataStaffRecruitsCourse)},
         {"staffCoursesTrees", PartOf(dashboard, dashboard->iataStaffCoursesTree)},
         {"iataStaff", PartOf(dashboard, dashboard->iataStaff)},
         {"iataConfig", PartOf(dashboard, dashboard->iataConfig)},
         {"catIndex", catIndex}});
    game.WaitForRest().Frames(3);
    EXPECT_NEAR(The<Engine::ScrollView>("Domains").Place().y, place, 0.01) << catIndex;
  }
}

TEST_F(Training, IdleEmployeesRetireFromTheHome) {
  Totals().iataTotalIdleWorkers = 12;
  IATA::RetireInformationResult information;
  information.retireInformations = {.workers = {{"recruits", "rookies", 9}, {"entries", "juniors", 3}},
                                    .sparedSalary = 1'200};
  Answer("/retire/auto", information);
  OpenHome();
  game.Tap("Retire them all").WaitFor("You save 1,200*").Tap("No").Tap("Retire them all");
  // The new state is scripted while the question is still open, because "Yes" makes the screens
  // ask for the dashboard again. 9 recruits and 3 juniors leave, so 100 becomes 91 and 40 becomes
  // 37.
  Totals().iataTotalIdleWorkers = 0;
  Dashboard().iataStaffRecruitsCourse.workersOfThisLevel = 91;
  Dashboard().iataStaffRecruitsCourse.courses.front().workers = 91;
  Cabin().levels.front().workersOfThisLevel = 37;
  Answer("/staff/iata/dashboard", reply);
  game.Tap("Yes");
  game.WaitFor("Employees who have retired: 12").Tap("Main").WaitFor("Back");
  EXPECT_FALSE(CanRead("Without a post*"));
  // Two requests fetched the information, one per tap on "Retire them all", and the third carried
  // out the retirement. The "No" sent nothing.
  EXPECT_EQ(game.Server().Count("/retire/auto"), 3);

  EXPECT_TRUE(CanRead("Juniors\n37"));
  game.Tap("Recruits\n91").Tap("Recruits\n91").WaitFor("Care").WaitForRest();
  // The limit has to follow the reloaded staff; one taken from the old reply would accept 100.
  TypeInRow("Target1", "100");
  EXPECT_EQ(NumberOfRow("Target1"), "91");
}

}  // namespace
