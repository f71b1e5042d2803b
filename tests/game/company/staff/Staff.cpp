// The staff as a whole: its characteristics, the overview, hiring, and what it is told about.
#include <gmock/gmock.h>

#include "engine/ui/Slider.h"
#include "game/company/staff/Retirement.h"
#include "game/foundation/settings/Connection.h"
#include "game/foundation/text/Colors.h"
#include "game/ui/pickers/UIPopupListCustom.h"
#include "game/ui/shared/PriceAlterable.h"
#include "tests/game/company/staff/StaffScreens.h"

namespace {

namespace IATA = APIJSON::IATA;
using testing::ElementsAre;
using testing::EndsWith;
using testing::HasSubstr;
using testing::StartsWith;

struct Staff : StaffScreens {};

TEST_F(Staff, ACharacteristicShowsWholePointsAndTheWayToTheNext) {
  // The text drops the fraction and the gauge shows it: 3.4 gives "+3" and 0.4. "paxDemand" counts
  // in hundredths of a percent and shows tenths: 253 is 2.53%, so "+2.5%" with 0.3 of the next
  // tenth. A value in the bad direction leaves the gauge empty, as -1.5 for "eco" does, whereas
  // -2.25 for "frais" is good and fills 0.25.
  const struct {
    const char* tag;
    float value;
    const char* text;
    float fill;
    Color color;
  } cases[] = {
      {"long", 3.4f, "+3", 0.4f, CVColors::PositiveNumberColor},
      {"paxDemand", 253, "+2.5%", 0.3f, CVColors::PositiveNumberColor},
      {"frais", 2, "+2", 0, CVColors::NegativeRedColor},
      {"frais", -2.25f, "-2", 0.25f, CVColors::PositiveNumberColor},
      {"eco", 0.5f, "0", 0.5f, CVColors::PositiveNumberColor},
      {"eco", -0.0005f, "0", 0, CVColors::BaseColor},
      {"eco", -1.5f, "-1", 0, CVColors::NegativeRedColor},
      {"unknown", 1.5f, "+1", 0.5f, CVColors::PositiveNumberColor},
  };
  Object& view = *Put("company/staff/training/caracgauge", 1);
  auto& label = view.FindBelow("Value")->Require<Engine::Label>();
  for (const auto& [tag, value, text, fill, color] : cases) {
    view.Require<StaffIATACaracElement>().Init({.name = tag, .value = value});
    IATAConstants::ApplyColorOnCaracLabel(label, value, tag);
    EXPECT_EQ(label.Text(), text) << tag << value;
    // The tolerance is finer than 0.0005, so the tiny "eco" value has to count as zero; a gauge
    // filled with its fraction would fail.
    EXPECT_NEAR(view.RequireDownward<UIGauge>().FillAmount(), fill, 1e-4) << tag << value;
    EXPECT_EQ(label.GetColor(), color) << tag << value;
  }
  // The view still holds the last case, "unknown", whose tag has no name to show.
  EXPECT_EQ(view.FindBelow("Name")->Require<Engine::Label>().Text(), "");
  EXPECT_EQ(IATAConstants::GetEmployeeLevelName(3), "");

  Object& impact = *Put("company/staff/training/impact", 2);
  // The first pair fixes the element type for the bare braces after it. Signs are counted upwards,
  // so 1.5 gives two like 2 does, and a negative impact gives none.
  for (const auto& [value, signs] : {std::pair{-1.f, ""}, {1.f, "+"}, {1.5f, "++"}, {2.f, "++"}}) {
    impact.Require<StaffIATACaracImpactElement>().Init({.name = "long", .value = value});
    EXPECT_EQ(impact.FindBelow("Value")->Require<Engine::Label>().Text(), signs);
  }
}

// ---------------------------------------------------------------- The overview

TEST_F(Staff, TotalsStopAtTheirCaps) {
  // The cap works on gains: 12.7 becomes 10 and is marked as the maximum, while -12.7 passes its
  // limit and reads -12. 9.9 is cut to 9 and not rounded up, so it isn't marked. For "paxDemand"
  // the cap is scaled like the value, 2000 becoming 20%.
  Dashboard().iataTotalCaracs = {{.name = "first", .value = 12.7f, .max = 10},
                                 {.name = "long", .value = -12.7f, .max = 10},
                                 {.name = "eco", .value = 9.9f, .max = 10},
                                 {.name = "paxDemand", .value = 253, .max = 2000},
                                 {.name = "unknown", .value = 1}};
  OpenOverview();
  const auto row = [](const char* tag) {
    // The result of Find is dereferenced at once, so a tag passed here must have a row on the
    // screen.
    const CaractTotalRow& found = *CaractTotalRow::Find(*The<Engine::Rect>("Characteristics").Object(), tag);
    return found.valueLabel->Text() + found.maxValueLabel->Text() + (found.maxLabel->Active() ? " max" : "");
  };
  EXPECT_EQ(row("first"), "+10/10 max");
  EXPECT_EQ(row("long"), "-12/10");
  EXPECT_EQ(row("eco"), "+9/10");
  EXPECT_EQ(row("paxDemand"), "+2.5%/20%");
  // The total of 30,000 a day includes 1,500 for agency workers; without them the employees cost
  // 28,500.
  EXPECT_THAT(Says("EmployeeSalary"), StartsWith("28,500"));
  EXPECT_THAT(Says("Malus"), HasSubstr("3.0%"));
  EXPECT_EQ(The<Engine::Label>("Malus").GetColor(), CVColors::NegativeRedColor);
  EXPECT_FALSE(CanRead("In subsidiaries"));
}

TEST_F(Staff, AnEmptyDashboardHasNoMalusAndLeadsOn) {
  // This clears what the fixture filled in, so the popups meet empty lists and zero totals.
  reply = {};
  OpenOverview();
  EXPECT_THAT(Says("Malus"), HasSubstr("0.0%"));
  EXPECT_EQ(The<Engine::Label>("Malus").GetColor(), CVColors::BaseColor);
  game.Tap("Train").WaitFor("None in training").Back().Tap("More").Tap("Bonuses").Back();
  game.Tap("Hire").WaitFor("There is no agency worker left*").WaitForRest();
  // With nobody left at the agency, neither the number nor the order can be changed.
  EXPECT_FALSE(The<Engine::Button>("Hire").Interactable());
  EXPECT_FALSE(The<Engine::Button>("Plus").Interactable());
}

// ---------------------------------------------------------------- Hiring

TEST_F(Staff, HiresThoseWhoAreChosenAndReturnsToAFreshOverview) {
  OpenOverview();
  game.Tap("Hire").WaitFor("One-off cost").WaitForRest();
  // 0.35 of the ten agency workers gives 3. They cost 3 x 1,500.5 = 4,501.5, shown without the
  // fraction, and leave 7 at the agency. Salaries grow by 3 x 60.5 = 181.5, from 28,500 to 28,681.
  The<Engine::Slider>("Slider").SetValue(0.35f);
  EXPECT_EQ(Says("Number"), "3");
  EXPECT_THAT(Says("Cost"), EndsWith("4,501"));
  EXPECT_EQ(Says("AgencyCount"), "7");
  EXPECT_THAT(Says("EmployeeSalary"), StartsWith("28,681"));

  IATA::HireResult hired;
  // The reply reports 2 although 3 were asked for, so the message below proves that the number
  // comes from the server and not from the slider.
  hired.resumeOfAction.totalWorkersToHire = 2;
  Answer("/staff/iata/hire", hired);
  game.Tap("Hire").Tap("Yes").WaitFor("Recruits who have joined your airline: 2");
  EXPECT_EQ(game.Server().Last("/hire").Field("totalWorkersToHire"), "3");
  EXPECT_EQ(InFront(), "Staff General Informations");
  // One request came from opening the overview, the second from the refresh after hiring.
  EXPECT_EQ(game.Server().Count("/dashboard"), 2);
}

TEST_F(Staff, HiringNeedsTheDollarsUnlessAFunnelMakesItFree) {
  Single<ResourcesContainer>().Dollars.SetValue(100);
  // Nine of the ten agency workers are frozen, so a single tap on Plus reaches the limit.
  Totals().iataTotalFrozenAgencyWorkers = 9;
  OpenOverview();
  game.Tap("Hire").Tap("Plus");
  EXPECT_FALSE(The<Engine::Button>("Plus").Interactable());
  // One recruit costs 1,500.5 and there are 100 dollars, so about 1,400 are lacking. The dialog
  // appears in place of an order, and no request leaves.
  game.Tap("Hire").WaitFor("*1,400*").Back();
  EXPECT_EQ(game.Server().Count("/hire"), 0);

  Answer("/staff/iata/hire", IATA::HireResult());
  // Back has closed the dialog, so the popup in front is the hiring one again. At a price of 0 the
  // same 100 dollars suffice, and the order goes through without a "Yes".
  CVPopupManager::Instance()->GetCurrentPopup()->Object()->Require<TeachingFunnels::IPriceAlterable>().SetPrice(0);
  game.Tap("Hire").WaitFor("Welcome aboard!");
}

// ---------------------------------------------------------------- More information

TEST_F(Staff, BonusesAreLettered) {
  // The first entry is the head count and needn't be a number; the entries after it are bonuses,
  // lettered from A in their order. The recruits have a count with no bonus behind it.
  Dashboard().salaryGrid = {{.label = "Recruits", .simplifiedBonus = {"1000"}},
                            {.label = "Juniors", .simplifiedBonus = {"many", "+1", "+2", "+3", "+4"}}};
  OpenOverview();
  game.Tap("More").Tap("Bonuses").WaitFor("No bonus");
  EXPECT_TRUE(CanRead("1,000 recruits\nbring"));
  EXPECT_TRUE(CanRead("+1 to A\n+2 to B\n+3 to C"));
  EXPECT_FALSE(CanRead("What else?"));
}

struct JobDistribution : StaffScreens {
  JobDistribution() {
    // The handler answers from the page in the path and logs the page and the sort order in asked,
    // so tests can check which requests were made and in what order. It has to be in place before
    // the popup opens, which asks for page 1.
    game.Server().AnswerWith("/hub/repartition/", [this](const Engine::ScriptedWebClient::Sent& call) {
      // Reads one digit, which is enough for the two pages that are announced.
      const int page = call.path.back() - '0';
      asked.push_back(Format("{0} {1}", page, call.Query("sort")));
      IATA::WorkersRepartitionHubResult hubs;
      hubs.paging.pageCount = 2;
      // Zürich comes first whatever order is asked for, so the popup has to sort for itself. Page
      // 1 gives Zürich 10 and Åre 1; page 2 gives 20 and 2.
      hubs.hubs = {{.name = Format("Zürich {0}", page), .workers = 10 * page},
                   {.name = Format("Åre {0}", page), .workers = page}};
      return Engine::ScriptedWebClient::Reply(Told(hubs));
    });
    OpenOverview();
    game.Tap("More").Tap("Distribution").WaitFor("Åre 1");
  }
  // Returns the hub names in the order in which VisibleTexts lists them, once the screen is at
  // rest; the other texts are skipped.
  std::vector<std::string> Names() {
    game.WaitForRest().Frames(3);
    std::vector<std::string> names;
    for (const Engine::VisibleText& text : Engine::VisibleTexts()) {
      if (text.text.starts_with("Åre") || text.text.starts_with("Zürich")) names.push_back(text.text);
    }
    return names;
  }
  // A positive distance at the end of the list asks for the next page; a negative one at the top
  // starts over from page 1.
  void Pull(float up) { game.Drag("List", {0, up}).Seconds(1); }

  std::vector<std::string> asked;
};

TEST_F(JobDistribution, PagesAreAddedInOneOrderUntilTheLast) {
  Pull(300);
  // The names of both pages are merged, not appended page by page. Sorting by bytes would put
  // Zürich before Åre, since Å lies outside ASCII.
  EXPECT_THAT(Names(), ElementsAre("Åre 1", "Åre 2", "Zürich 1", "Zürich 2"));
  Pull(300);
  // Page 2 of 2 is loaded, so neither the second pull nor the tab may send a request.
  game.Tap("HubsTab");
  EXPECT_THAT(asked, ElementsAre("1 nameAsc", "2 nameAsc"));
  Pull(-400);
  EXPECT_THAT(asked, ElementsAre("1 nameAsc", "2 nameAsc", "1 nameAsc"));
  // Starting over also drops the names of page 2.
  EXPECT_THAT(Names(), ElementsAre("Åre 1", "Zürich 1"));
}

TEST_F(JobDistribution, APageThatFailedIsAskedForAgain) {
  KeepPopupsAfterFailures();
  game.Server().FailOnce("/hub/repartition/2", Engine::WebResult::HttpError);
  game.ExpectError("");
  Pull(300);
  game.Tap("OK");
  Pull(300);
  EXPECT_EQ(game.Server().Count("/hub/repartition/2"), 2);
  // Page 2 is added once, although it was asked for twice.
  EXPECT_EQ(Names().size(), 4u);
}

TEST_F(JobDistribution, ANewOrderDropsThePageOnItsWayAndIsKept) {
  game.Server().Hold("/hub/repartition/2");
  game.Drag("List", {0, 300}).Frames(2);
  // The request for page 2 must be on its way before the order changes; otherwise there is no late
  // reply to drop.
  ASSERT_EQ(game.Server().Count("/hub/repartition/2"), 1);
  The<UIPopupListCustom>("Sort").SetValue("Most posts");
  game.Server().Release();
  game.Server().Hold("/images/");
  // Page 2 in the old order arrives after the change and must not show. What remains is page 1 by
  // posts, 10 before 1.
  EXPECT_THAT(Names(), ElementsAre("Zürich 1", "Åre 1"));

  game.Back().Tap("More").Tap("Distribution").WaitFor("Most posts");
  EXPECT_EQ(game.Server().Last("/hub/repartition/").Query("sort"), "workersDesc");
}

// ---------------------------------------------------------------- Idle employees

TEST_F(Staff, IdleEmployeesRetireAfterASale) {
  // The first word picks the row in the popup, the second is the wording of the final message, and
  // the counts add up to 1,250. No entry names the juniors, so their row shows 0.
  const IATA::RetireInformations leaving{.workers = {{"managers", "chiefs", 3}, {"recruits", "rookies", 1247}},
                                         .sparedSalary = 5'000};
  AutomaticRetirementPopupManager::IdleEmployees()->Open(IATA::IATAIdleWorker{1'250, leaving});
  game.WaitFor("Without a post: 1,250").Tap("Retire them all").WaitFor("You save 5,000*");
  EXPECT_EQ(Engine::ReadText("RecruitCount"), "1,247 Recruits");
  EXPECT_EQ(Engine::ReadText("EntryCount"), "0 Juniors");
  EXPECT_FALSE(CanRead("What your airline loses with them"));

  Answer("/retire/auto", APIJSON::GLOBAL::BaseMessage());
  game.Tap("Yes").WaitFor("Now retired: 3 chiefs, 1,247 rookies");
}

TEST_F(Staff, IdleEmployeesAreNotOfferedToTheNextPlayer) {
  AutomaticRetirementPopupManager::IdleEmployees()->Open(IATA::IATAIdleWorker{1'250, {}});
  game.WaitFor("Without a post: 1,250");
  // The logout has to close the popup by itself, within the single frame that follows.
  Connection::LogoutSubject().Next();
  game.Frames(1);
  EXPECT_FALSE(CanRead("Without a post: 1,250"));
}

TEST_F(Staff, ADoubleTapDoesNotAnswerTheQuestionThatItAsks) {
  Answer("/retire/auto", APIJSON::GLOBAL::BaseMessage());
  AutomaticRetirementPopupManager::AutomaticRetirement()->Open(3, 300);
  // The tap comes three frames after the popup opens, as the second half of a double tap would,
  // and must be ignored. A second later the same button works.
  game.Frames(3).TapNow("Yes").Seconds(1);
  EXPECT_EQ(game.Server().Count("/retire/auto"), 0);
  game.Tap("Yes").WaitFor("Employees who have retired: 3");
}

}  // namespace
