// The fleet's flights of today.
#include "engine/ui/ScrollView.h"
#include "game/foundation/text/Clocks.h"
#include "game/ui/footers/FooterLists.h"
#include "game/ui/popups/CVPopupManager.h"
#include "game/ui/popups/PopupOpener.h"
#include "game/world/records/Planning.h"
#include "tests/support/PopupTest.h"

namespace {

namespace PLANNING = APIJSON::PLANNING;

struct DailyFlights : PopupTest {
  DailyFlights() {
    // The clock is set before the popup opens; the expected "02:05" and the place of Now are
    // reckoned from 14:05.
    Single<GameTime>().SetTime(DateTime(2026, 6, 1, 14, 5, 0));
    Put("ui/home/backkey", 0);
  }

  // The names tell page and place: F-2-0 is the first aircraft of page 2.
  static PLANNING::PlanningTypePage Page(int page, int pages, int aircraft) {
    PLANNING::PlanningTypePage reply;
    reply.paging.current = page;
    reply.paging.pageCount = pages;
    for (int i = 0; i < aircraft; ++i) reply.planning.aircrafts.emplace_back().name = Format("F-{0}-{1}", page, i);
    return reply;
  }
  // Opening already asks for page 1, so the answers must be set before.
  void Open() {
    PopupOpener::OpenDailyFlights();
    game.Seconds(1).WaitForRest();
  }
  // The end of the list is at 0 and its top at 1.
  void ScrollToTheEnd() {
    Part("Fleet").Require<Engine::ScrollView>().SetPlace({0, 0});
    game.Seconds(1);
  }
  void Choose(int category) {
    FooterSelectFilterTypeButton::Instance()->SelectElementById(category, true);
    game.Seconds(1);
  }

  static Object& Part(const char* name) {
    return *CVPopupManager::Instance()->GetCurrentPopup()->Object()->FindBelow(name);
  }
  static int Lines() { return static_cast<int>(Part("Lines").ChildCount()); }
  static float MiddleOfHour(int hour) { return Engine::Rect::Of(*Part("Hours").Children()[hour]).Position().x; }
};

TEST_F(DailyFlights, BlocksStandAtTheirTakeOffAndAreAsLongAsTheyFly) {
  struct Case {
    double takeOff, duration;
    int hour;
    float offset, width;
    const char* name;
  };
  // Offsets count from the middle of an hour 62 wide, so 10:00 is at -31. Starts move up to the
  // next quarter: 10:20 stands at 10:30, and yesterday's 23:50 at midnight. The width is 62 an
  // hour, and 3 more for each hour mark crossed after the first: 10:15 to 12:15 crosses two, 124 +
  // 3 = 127. A flight that crosses none loses 3, as in 31 - 3 = 28.
  const Case cases[] = {{-600, 1800, 0, -31, 28, ""},
                        {36000, 5400, 10, -31, 93, ""},
                        {36900, 7200, 10, -15.5f, 127, "R"},
                        {37200, 10800, 10, 0, 192, "R"},
                        {38700, 3600, 10, 15.5f, 62, ""}};
  auto reply = Page(1, 1, 2);
  PLANNING::Aircrafts& aircraft = reply.planning.aircrafts[0];
  aircraft.name = "<b>Thirteen..";
  aircraft.model.name = "A320";
  // Neither of these gets a block: the first lasts no time, the second takes off when the day is
  // over.
  aircraft.plannings = {{0, 0, {"No flight", "#FF0000"}}, {86400, 3600, {"Tomorrow", "#FF0000"}}};
  for (const Case& flight : cases) aircraft.plannings.push_back({flight.takeOff, flight.duration, {"R", "#FF0000"}});
  Answer("/planning/all/1", reply);
  Open();

  EXPECT_EQ(Lines(), 2);
  // The tag in the name is shown as plain characters and doesn't make the text bold.
  EXPECT_EQ(Part("AircraftName").Require<Engine::Label>().PlainText(), "<b>Thirteen....\nA320");
  std::vector<Object*> blocks;
  for (Object* child : Part("Lines").Children()[0]->Children()) {
    if (child->Name().starts_with("Flight")) blocks.push_back(child);
  }
  ASSERT_EQ(blocks.size(), std::size(cases));
  for (std::size_t i = 0; i < blocks.size(); ++i) {
    const Engine::Rect& block = Engine::Rect::Of(*blocks[i]);
    EXPECT_NEAR(block.Position().x, MiddleOfHour(cases[i].hour) + cases[i].offset - 2, 0.1) << i;
    EXPECT_EQ(block.Width(), cases[i].width) << i;
    EXPECT_EQ(Engine::ReadText(*blocks[i]), cases[i].name) << i;
  }
  EXPECT_EQ(blocks[0]->Require<Engine::Image>().GetColor(), Color(1, 0, 0, 0.7f));
  EXPECT_EQ(Engine::ReadText(Part("Time")), "02:05");
  // 14:05 is 25 minutes before the middle of its hour, so the mark stands nearly 26 to the left of
  // it.
  EXPECT_NEAR(Engine::Rect::Of(Part("Now")).Position().x, MiddleOfHour(14) - 25 * 62 / 60.f, 0.1);
}

TEST_F(DailyFlights, APageThatFailedIsAskedForAgain) {
  KeepPopupsAfterFailures();
  Answer("/planning/all/1", Page(1, 2, 20));
  Answer("/planning/all/2", Page(2, 2, 5));
  game.ExpectError("Not now");
  // This answer serves one request; the next for page 2 gets the good one set above.
  game.Server().AnswerOnce("/planning/all/2", R"({"status":0,"message":"Not now"})");
  Open();
  EXPECT_EQ(Lines(), 20);
  ScrollToTheEnd();
  game.WaitFor("Not now").Back().Seconds(1);
  // Leaving the end and coming back asks again for the page that failed. The second scroll finds
  // both pages there and asks for nothing, which leaves three requests: page 1 once and page 2
  // twice.
  Part("Fleet").Require<Engine::ScrollView>().SetPlace({0, 1});
  game.Frames(2);
  ScrollToTheEnd();
  ScrollToTheEnd();
  EXPECT_EQ(Lines(), 25);
  EXPECT_EQ(game.Server().Count("/planning/"), 3);
}

TEST_F(DailyFlights, PagesComeUntilTheViewIsFull) {
  for (int page = 1; page <= 4; ++page) Answer(Format("/planning/all/{0}", page), Page(page, 4, 4));
  Open();
  // Without a scroll, three pages of 4 are fetched and the fourth is left.
  EXPECT_EQ(Lines(), 12);
}

TEST_F(DailyFlights, ACategoryStartsAnewAlsoAfterAReturn) {
  Answer("/planning/all/1", Page(1, 1, 3));
  Answer("/planning/cg/1", Page(1, 0, 0));
  Answer("/planning/lc/1", Page(1, 1, 2));
  Open();
  Choose(4);
  EXPECT_TRUE(CanRead("no aircraft of this kind"));
  CVPopup& popup = *CVPopupManager::Instance()->GetCurrentPopup();
  // Sends the popup away and brings it back, after which a choice must still be heard. The return
  // itself asks for nothing: the three requests are one for each list.
  popup.GoBackward();
  popup.GoMiddle();
  popup.StartAfterReset();
  Choose(3);
  EXPECT_EQ(Lines(), 2);
  EXPECT_FALSE(CanRead("no aircraft of this kind"));
  EXPECT_EQ(game.Server().Count("/planning/"), 3);
}

}  // namespace
