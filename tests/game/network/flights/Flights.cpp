// The typical week and day of a route, and its flights.
#include "game/foundation/text/Dates.h"
#include "game/ui/Doors.h"
#include "game/world/models/LineInfoAgenda.h"
#include "game/world/records/Fleet.h"
#include "game/world/records/FlightDetails.h"
#include "game/world/records/Lines.h"
#include "tests/game/network/NetworkTest.h"

namespace {

namespace LINE = APIJSON::LINE;
using testing::HasSubstr;

// The game's clock and the day that OpenFlights asks for are both this noon, so the dates expected
// below can be counted from it.
const DateTime Wednesday(2026, 6, 3, 12, 0, 0);

// Tests change profile and week and then open a popup. The profile is already set as a reply in
// the constructor, while the week is set when it is asked for, so changes to week must come before
// AskForWeek or OpenWeek. The demand of 500 is the figure from which the flights are taken off.
struct FlightsOfRoute : NetworkTest {
  FlightsOfRoute() {
    profile.line = {.id = 12, .name = "CDG - LHR", .demand = {.eco = 500}};
    profile.inGameDateTime.date = "2026-06-03 12:00:00";
    Answer("/line/12?", profile);

    week.fillingByDay.resize(7);
    LINE::Aircraft& aircraft = week.aircrafts.emplace_back();
    aircraft.id = 5;
    aircraft.name = "Ada";
    aircraft.flightByDay.assign(7, {true});
    // Without a reply of its own, a day has one page with no flights.
    AnswerPage(1, {});
  }

  // With a hundred seats.
  static APIJSON::FLIGHT::FlightDetail::ComplexFlightDetail FlightAt(const std::string& time) {
    APIJSON::FLIGHT::FlightDetail::ComplexFlightDetail flight;
    flight.aircraft = {.id = 5, .name = "Ada", .model = {"Swift"}, .seats = {100}};
    flight.takeOffTime.date = flight.endTime.date = "2026-06-03 " + time + ":00";
    flight.financialDetails.turnover.carriedCa.carried.eco = 33;
    return flight;
  }
  void AnswerPage(int page, std::vector<APIJSON::FLIGHT::FlightDetail::ComplexFlightDetail> flights,
                  int pageCount = 1) {
    APIJSON::FLIGHT::FlightDetail::Line_ShowFlightsResult reply;
    reply.flights = std::move(flights);
    reply.paging.pageCount = pageCount;
    // A noon's time stamp ends in 0, so "0/2?" fits page 2 of whichever day is asked for and
    // nothing has to be set for each date.
    Answer(Format("0/{0}?", page), reply);  // after the time stamp
  }
  std::string AskedDay() {
    // The path ends with the time stamp and the page, so the stamp is the last word but one.
    const std::vector<std::string> words = Split(game.Server().Last("/showFlights/").path, "/");
    return CVTools::TimestampToDatetime(std::stoll(words[words.size() - 2])).ToString("yyyy-MM-dd HH:mm");
  }

  // It returns without waiting, so a test can hold the reply and act while the popup is still
  // empty.
  void AskForWeek() {
    Answer("/line/12/efficiency", week);
    PopupOpener::HashOpenLineTypicalWeek(
        {{"route", RouteOf(12, "CDG", "LHR", 347)}, {"hub", HubOf(SmallNetwork::Paris)}});
  }
  void OpenWeek() {
    AskForWeek();
    game.Seconds(1).WaitForRest();
  }
  void OpenFlights(int hubStatus = 0) {
    PopupOpener::HashOpenLineFlights({{"line", profile.line},
                                      {"lineId", 12},
                                      {"timestamp", CVTools::TimeStamp(Wednesday)},
                                      {"hubFlagPath", ""},
                                      {"hubIata", "CDG"},
                                      {"hubStatus", hubStatus}});
    game.Seconds(1).WaitForRest();
  }
  static std::string Economy(const char* figures, const char* row = "") {
    return Engine::ReadText(*Ref(Near(figures, row).FindBelow("Economy")));
  }
  // A hidden part is still found in the popup, so being found isn't enough: it and its parents
  // have to be active. The name has to exist in the front popup.
  static bool IsShown(const char* name) {
    return CVPopupManager::Instance()->GetCurrentPopup()->Object()->FindBelow(name)->ActiveInHierarchy();
  }

  LINE::LineProfileResult profile;
  LINE::LineEfficiencyResult week;
};

TEST_F(FlightsOfRoute, ADayOfTheWeekLeadsToTheNextOneOfItsName) {
  // The days start with Monday at index 0, so this is Sunday. The warning begins above 200:
  // Sunday's 200.5 has it, Monday's 200 hasn't.
  week.fillingByDay[6].percentages.eco = 200.5f;
  week.fillingByDay[0].percentages.eco = 200;
  OpenWeek();
  // Counted from Wednesday 3 June, Friday and Sunday are still to come this week, on the 5th and
  // the 7th. Monday is the 8th, and Wednesday means the 10th, not today.
  for (const auto& [button, title, date] : {std::tuple("Day7", "Sunday", "2026-06-07 12:00"),
                                            {"Day1", "Monday", "2026-06-08 12:00"},
                                            {"Day3", "Wednesday", "2026-06-10 12:00"},
                                            {"Day5", "Friday", "2026-06-05 12:00"}}) {
    game.Tap(title).WaitFor("DayTitle").Seconds(1);
    EXPECT_THAT(Read("DayTitle"), HasSubstr(title)) << button;
    EXPECT_EQ(AskedDay(), date);
    // The string_view compares the letters; two plain pointers would compare addresses.
    EXPECT_EQ(IsShown("EconomyWarning"), std::string_view(title) == "Sunday") << title;
    game.Back().Seconds(1);
  }
}

TEST_F(FlightsOfRoute, TheWeekMarksDaysWithoutAFlightUnlessThereIsNoneAtAll) {
  // Monday and Tuesday remain. A day beyond the end of the list counts as one without a flight, so
  // Wednesday must be disabled and marked.
  week.aircrafts[0].flightByDay.resize(2);  // the server has left out the others
  week.fillingByDay[1].percentages.bus = 1250;
  OpenWeek();
  game.SavePicture("typical-week");
  EXPECT_EQ(Engine::FindTarget("Tuesday").problem, "");
  EXPECT_EQ(Engine::FindTarget("Wednesday").problem, "disabled");
  EXPECT_TRUE(CanRead("NoFlight"));

  // With no aircraft at all, the days are still disabled, but the marks for single days give way
  // to the two notes about the whole week.
  week = {};
  OpenWeek();
  EXPECT_EQ(Engine::FindTarget("Tuesday").problem, "disabled");
  EXPECT_FALSE(CanRead("NoFlight"));
  EXPECT_TRUE(IsShown("NothingPlanned") && IsShown("NoAircraft"));
}

TEST_F(FlightsOfRoute, ADayTappedBeforeTheReplyDoesNothing) {
  game.Server().Hold("/efficiency");
  AskForWeek();
  game.Seconds(3);
  // The click is raised on the button itself, without going through Tap, so the handler runs even
  // before the week has arrived. It must not ask for the route's profile.
  CVPopupManager::Instance()->GetCurrentPopup()->Object()->FindBelow("Day1")->Require<Engine::Button>().Clicked()();
  game.Frames(5);
  EXPECT_EQ(game.Server().Count("/line/12?"), 0);
}

// Each flight takes 200 off the demand, a hundred seats each way. From 500 the first page leaves
// 300 and 100, and the second has to go on from there to -100 instead of starting at 500 again.
TEST_F(FlightsOfRoute, TheDemandThatIsLeftGoesOnOverThePages) {
  AnswerPage(1, {FlightAt("08:00"), FlightAt("14:05")}, 2);
  AnswerPage(2, {FlightAt("20:00")}, 2);
  OpenFlights();
  EXPECT_EQ(Economy("Left", "08:00 AM"), "300");
  EXPECT_EQ(Economy("Left", "02:05 PM"), "100");

  game.Drag("FlightList", {0, 400}).Seconds(1);
  EXPECT_EQ(Economy("Left", "08:00 PM"), "-100");
  EXPECT_EQ(Economy("EndOfDay"), "-100");
  EXPECT_FALSE(CanRead("More flights follow"));
  // Page 2 is the last one, so dragging on must not ask for a third.
  game.Drag("FlightList", {0, 400}).Seconds(1);
  EXPECT_EQ(game.Server().Count("/showFlights/"), 2);

  // Dragging the other way loads the day again from page 1. The demand has to start anew at 500,
  // or the first row would read -300; the button then brings page 2, as the drag did before.
  game.Drag("FlightList", {0, -500}).Seconds(1);
  EXPECT_EQ(Economy("Left", "08:00 AM"), "300");
  game.Tap("More flights follow").Seconds(1);
  EXPECT_EQ(Economy("Left", "08:00 PM"), "-100");
}

TEST_F(FlightsOfRoute, ARefusedDayShowsNoFlightsOfTheDayBefore) {
  KeepPopupsAfterFailures();
  // Two pages are promised so that the button for more flights is there and has to disappear with
  // the row.
  AnswerPage(1, {FlightAt("08:00")}, 2);
  OpenFlights();
  game.ExpectError("Not today");
  game.Server().Answer("/showFlights/", R"({"status":0,"message":"Not today"})");
  game.Tap("NextDay").WaitFor("Not today").Back().Seconds(1);
  // A refused day isn't an empty one, so the note that there is no flight must stay away too. No
  // flight is taken off the demand, which leaves the full 500.
  EXPECT_FALSE(CanRead("08:00 AM") || CanRead("More flights follow") || CanRead("There is no flight"));
  EXPECT_EQ(Economy("EndOfDay"), "500");
}

TEST_F(FlightsOfRoute, AFlightToComeShowsItsSeatsUnlessItIsInASubsidiarysPast) {
  auto flight = FlightAt("08:00");
  flight.isInFuture = true;
  AnswerPage(1, {flight});
  OpenFlights();
  // A flight to come has carried nobody yet, so the seats are shown, 200, and not the 33 of the
  // reply.
  EXPECT_EQ(Economy("Carried"), "200");
  EXPECT_TRUE(CanRead("Forecast") && CanRead("200 (200,0,0)"));

  OpenFlights(static_cast<int>(APIJSON::DUV_HUBS::HubStatus::Frozen));
  // A subsidiary is shown a round of seven days, here 4 to 10 June. The 3rd is therefore asked for
  // as the 10th, and the day after the 10th goes back to the 4th.
  EXPECT_EQ(AskedDay(), "2026-06-10 12:00");
  // The flight is the same and still says that it is to come, but for a subsidiary the 33 from the
  // reply counts.
  EXPECT_EQ(Economy("Carried"), "33");
  EXPECT_FALSE(CanRead("Forecast"));
  EXPECT_EQ(Engine::FindTarget("Planning").problem, "disabled");
  game.Tap("NextDay").Seconds(1);
  EXPECT_EQ(AskedDay(), "2026-06-04 12:00");
  // One request for the first opening, one for the second and one for the next day: moving the
  // date doesn't cost an extra one.
  EXPECT_EQ(game.Server().Count("/showFlights/"), 3);
}

TEST_F(FlightsOfRoute, OnlyIncidentsAboveTheFirstLevelMarkARow) {
  auto flight = FlightAt("08:00");
  for (const int level : {1, 2}) {
    flight.incidentModel = APIJSON::MAINTENANCE::IncidentModel{.lvl = level, .category = {"engine.png"}};
    AnswerPage(1, {flight});
    OpenFlights();
    // Both flights carry an incident, so the mark depends on the level and not on whether there is
    // one.
    EXPECT_EQ(CanRead("Incidents"), level == 2);
  }
  game.SavePicture("flights-incident");
}

TEST_F(FlightsOfRoute, AFlightLeadsToTheWeekOfItsAircraftIfItsModelIsKnown) {
  std::string opened;
  Lifetime lifetime;
  // The handler writes down each opening as text, so the final comparison also catches an opening
  // too many. It stores into a string declared before the lifetime, which is destroyed after it.
  Doors::OpenWeeklyPlanning.Open(lifetime,
                                 [&](const auto& aircraft, const auto& lines, const auto&, const auto& current) {
                                   opened += Format("{0} of {1}, route {2} of {3};", aircraft->Name(),
                                                    aircraft->HubId(), current ? current->id : 0, lines.size());
                                 });
  auto stranger = FlightAt("09:00");
  stranger.aircraft.model.name = "Dodo";
  AnswerPage(1, {FlightAt("08:00"), stranger});
  OpenFlights();
  // Planning of 12 contains the route on display, so it is passed as the current one; with 13
  // there is no match and the pointer is null, written as 0. The tap on Dodo adds nothing either
  // time, as its model isn't known.
  for (const int routeId : {12, 13}) {
    APIJSON::PLANNING::AircraftPlanning planning;
    planning.lines = {{.id = routeId, .purchasedate = {"2026-01-01 00:00:00"}}};
    Answer("/planning/lines/5", planning);
    game.Tap("Planning", "Swift").Tap("Planning", "Dodo").Seconds(1);
  }
  EXPECT_EQ(opened, "Ada of 101, route 12 of 1;Ada of 101, route 0 of 1;");
}

}  // namespace
