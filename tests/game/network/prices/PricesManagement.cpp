// The ticket prices of one route.
#include "engine/ui/InputField.h"
#include "game/foundation/text/Clocks.h"
#include "game/foundation/text/LocalizationHelper.h"
#include "game/foundation/text/Numbers.h"
#include "game/ui/Doors.h"
#include "game/ui/footers/FooterLists.h"
#include "game/ui/popups/CVPopupManager.h"
#include "game/ui/popups/PopupOpener.h"
#include "game/world/AirlineInfo.h"
#include "game/world/ResourcesContainer.h"
#include "game/world/records/Airline.h"
#include "game/world/records/Lines.h"
#include "tests/support/PopupTest.h"
#include "tests/support/ScriptedShop.h"

namespace {

namespace LINE = APIJSON::LINE;

// Tests change line and week first and call Open() afterwards, since that is when both are copied
// into the server's reply and the profile handed to the popup. Later edits to line reach the
// screen only through another Answer() with a new Profile(). given is the very object the popup
// received, so tests can read there what the popup writes back.
struct RoutePrices : PopupTest {
  RoutePrices() {
    Single<ServerTime>().SetTime(DateTime(2026, 6, 4, 12, 0, 0));
    Single<GameTime>().SetTime(DateTime(2026, 6, 4, 12, 0, 0));  // a Thursday
    Single<AirlineInfo>().RefreshAirlineInfo(
        Engine::FromJson<APIJSON::AIRLINE::Airline>(R"({"profile":{"hasCargo":true}})"));
    // Covers an audit at 8,000 or a simulation at 2,000; the last test raises the audit to 10,001,
    // one dollar more than this.
    Single<ResourcesContainer>().Dollars.SetValue(10'000);
    Single<ResourcesContainer>().ZuRedod.SetValue(5);
    Put("ui/home/backkey", 0);
    line.id = 7;
    line.name = "CDG - JFK";
    line.price = {600, 1200, 2400, 6000};
    line.demand = {1000, 200, 4, 4};
    line.audit.cost = 8000;
    line.audit.profile.reliability = 100;
    line.simulation.cost = 2000;
    // The same moment as the clock above, so the route is no longer locked when the popup opens.
    line.lockedUntil.date = "2026-06-04 12:00:00";
    week.fillingByDay.resize(7);
    // Index 0 is Monday and index 3 Thursday. The shares are percentages of the demand: 10 on
    // Monday means 100 of 1,000 economy seats are taken, 40 on Thursday means 400. Business at 150
    // is overbooked: 300 of 200.
    week.fillingByDay[0].percentages.eco = 10;
    LINE::Pax& thursday = week.fillingByDay[3].percentages;
    thursday.eco = 40, thursday.bus = 150, thursday.first = 12.5f, thursday.cargo = 37.5f;
  }

  void Open() {
    // Has to be in place before the popup opens, because the popup asks for it at once.
    Answer("/line/7/efficiency", week);
    PopupOpener::HashOpenPricesManagement({{"lineId", 7},
                                           {"hubFlagPath", std::string()},
                                           {"hubIata", std::string("CDG")},
                                           {"lineResult", given = Profile()}});
    game.Seconds(1).WaitForRest();
  }
  Ptr<LINE::LineProfileResult> Profile() const {
    const auto profile = Make<LINE::LineProfileResult>();
    profile->line = line;
    profile->irlDateTime.date = profile->inGameDateTime.date = "2026-06-04 12:00:00";
    return profile;
  }
  void AnswerAudit() {
    APIJSON::AUDIT::InternalAuditResult reply;
    reply.audit.price = {650, 1300, 2500, 7000};
    Answer("/audit/internal/new/7", reply);
  }
  void ChooseDay(int day) { Footer::Find<FooterSelectDayButton>()->SelectElementById(day, true); }

  // The same part names recur under several columns, so a column is looked up first and the part
  // below it. The results are dereferenced unchecked: a popup must be open and the names must
  // exist.
  static Object& Part(const char* name, const char* column = nullptr) {
    Object& screen = *CVPopupManager::Instance()->GetCurrentPopup()->Object();
    return *(column ? *screen.FindBelow(column) : screen).FindBelow(name);
  }
  // Of the four classes.
  static std::string Row(const std::string& name, const std::string& prefix = "") {
    std::vector<std::string> cells;
    for (const char* column : {"Economy", "Business", "First", "Cargo"}) {
      // The prefix picks the half of the screen: "New" and "Economy" give the column "NewEconomy",
      // no prefix gives the current values.
      cells.push_back(Trim(Engine::ReadText(Part(name.c_str(), (prefix + column).c_str()))));
    }
    return Join(cells, " ");
  }
  static std::string NewRow(const std::string& name) { return Row(name, "New"); }
  static bool IsOn(const char* name, const char* column = nullptr) {
    return Part(name, column).Require<Engine::Selectable>().Interactable();
  }
  static Engine::InputField& Field(const char* column) {
    return Part("NewPrice", column).Require<Engine::InputField>();
  }
  // Puts the prices of the last matching request in the order of Row(), so that a single string
  // compares all four.
  std::string Sent(const char* path) {
    const auto& call = game.Server().Last(path);
    return Join(
        std::vector{call.Field("priceEco"), call.Field("priceBus"), call.Field("priceFirst"), call.Field("priceCargo")},
        " ");
  }

  LINE::LineProfile line;
  LINE::LineEfficiencyResult week;
  Ptr<LINE::LineProfileResult> given;
};

// Economy keeps 10,000 - 4,000 = 6,000 and overbooked business goes below zero: 200 - 300 = -100.
// The turnover of 10,000 x 999,999 does not fit into 32 bits. Without an audit there is no price
// to recommend, hence the question marks and the disabled button.
TEST_F(RoutePrices, ShowsWhatIsLeftOfTodaysDemand) {
  line.price.eco = 999'999;
  line.demand.eco = 10'000;
  Open();
  EXPECT_EQ(Row("Remaining"), "6000 -100 4 2");  // 3.5 and 2.5 go to the even neighbour
  EXPECT_TRUE(Contains(Row("Turnover"), "9,999,990,000"));
  EXPECT_EQ(NewRow("RecommendedPrice"), "? ? ? ?");
  EXPECT_FALSE(IsOn("Recommended", "NewEconomy"));
  // The one request is that for the efficiency; the profile was handed over and must not be
  // fetched again.
  EXPECT_EQ(game.Server().Count("/line/7"), 1);
}

TEST_F(RoutePrices, EachOpeningStartsOnTodayAndEveryDayCanBeChosen) {
  for (const int today : {4, 4, 1}) {  // of June: Thursday twice, then Monday, which the footer shows by itself
    Single<GameTime>().SetTime(DateTime(2026, 6, today, 12, 0, 0));
    Open();
    EXPECT_EQ(Engine::ReadText(Part("Day")), "(Today)");
    EXPECT_EQ(Engine::ReadText(Part("Remaining", "Economy")), today == 4 ? "600" : "900");
    // Only the lower half follows the footer. Monday has 1,000 - 100 = 900 seats left, and
    // choosing index 3 then names Thursday instead of today.
    if (today == 1) ChooseDay(3);
    EXPECT_EQ(Engine::ReadText(Part("NewDay")), today == 4 ? "(Today)" : "(Thursday)");
    game.Back().Seconds(1);
  }
}

TEST_F(RoutePrices, ReadsTypedPricesInThePlayersLanguage) {
  Open();
  // Too large a number is cut to 999,999, a sign or a fraction gives 0, and leading zeros go. The
  // last case is beyond 32 bits and ends at 0, not at the maximum.
  const std::pair<const char*, const char*> cases[] = {
      {"1,234,567", "999,999"}, {"-5", "0"}, {"12.5", "0"}, {"", "0"}, {"0123", "123"}, {"99999999999", "0"}};
  for (const auto& [typed, left] : cases) {
    Field("NewEconomy").SetText(typed);
    EXPECT_EQ(Field("NewEconomy").Text(), left) << typed;
  }
  Answer("/line/price/simulation", LINE::SimulationResult());
  for (const LanguageNames& language : GameLanguages) {
    LocalizationHelper::ChangeLanguage(language.language);
    CVTools::ClearLocalizationValues();
    Field("NewEconomy").SetText("1234");
    // The field has already grouped 1234 in the manner of the language, so the 5 is added behind a
    // text such as "1,234". Reading "1,2345" back as 12345 requires that each language's own
    // separator is understood.
    Field("NewEconomy").SetText(Field("NewEconomy").Text() + "5");
    // The button is found as Action1, not by the caption "Yes", which depends on the language.
    game.Tap("Simulation").Tap("Action1").Seconds(1);
    EXPECT_EQ(Sent("/simulation"), "12345 1200 2400 6000") << language.name;
  }
}

// The fourth digit turns "123" into "1,234", one character longer than what was typed. A caret
// that kept its old index would stand before the 4, and the 5 would make it 12,354.
TEST_F(RoutePrices, TheCaretStaysBehindTheDigitThatWasTyped) {
  Open();
  game.Type("NewPrice", "1");
  for (const char* digit : {"2", "3", "4", "5"}) Field("NewEconomy").OnText(digit);
  EXPECT_EQ(Field("NewEconomy").Text(), "12,345");
}

// With no dollars at all, only the free audit can pass the check of the balance. The popup counts
// it down in the given profile as well, so that whoever shares that object sees 0.
TEST_F(RoutePrices, AFreeAuditAsksForNoDollarsAndIsUsedUp) {
  Single<ResourcesContainer>().Dollars.SetValue(0);
  line.audit.countFree = 1;
  Open();
  AnswerAudit();
  game.WaitForRest().Player().DoubleTap("FreeAudit");  // and still asks once
  game.WaitFor("Free audits left: 1").Tap("Yes").Seconds(1);
  EXPECT_FALSE(Part("FreeAudit").Active());
  EXPECT_EQ(given->line.audit.countFree, 0);
  // Tapping a recommended price takes it over for its own class; the other three fields keep
  // theirs.
  game.Tap("2,500");
  EXPECT_EQ(NewRow("NewPrice"), "600 1,200 2,500 6,000");

  // The second audit has to be paid. It first warns that the last one is recent, then names its
  // cost, and then stops for lack of 8,000 dollars, so the server has still seen one audit.
  game.Tap("Audit").WaitFor("a short while ago").Tap("Confirm").WaitFor("8,000?").Tap("Yes").Seconds(1);
  EXPECT_EQ(game.Server().Count("/audit/"), 1);
  EXPECT_TRUE(CanRead("8,000")) << Engine::DescribeScreen();
}

TEST_F(RoutePrices, FreeAuditsFromTheShopAreThereAtOnceAndTypedPricesStay) {
  ScriptedShop shop;
  Single<ResourcesContainer>().Dollars.SetValue(0);
  Open();
  Field("NewEconomy").SetText("700");
  line.audit.countFree = 10;
  // A price that would show if the reload after the purchase replaced more than the number of free
  // audits. The typed 700 and the other prices have to survive it.
  line.price.eco = 1;
  Answer("/line/7", *Profile());
  shop.Buy();
  game.Tap("FreeAudit").WaitFor("Free audits left: 10");
  EXPECT_EQ(NewRow("NewPrice"), "700 1,200 2,400 6,000");
  EXPECT_EQ(given->line.audit.countFree, 10);
}

TEST_F(RoutePrices, ASimulationFollowsTheDayOnlyInWhatRemains) {
  Open();
  LINE::SimulationResult reply;
  reply.simulation.pax = {800, 300, 0, 2};
  Answer("/line/price/simulation", reply);
  Field("NewEconomy").SetText("700");
  game.Tap("Simulation").Tap("Yes").Seconds(1);
  // What is carried is counted from the present demand, not from the simulated one: 800 - 400 =
  // 400 in economy, 300 - 300 = 0 in business. First has 0 - 0.5 and cargo 2 - 1.5, and both
  // halves round to the even 0. On Monday only economy carries anyone, so 800 - 100 = 700.
  EXPECT_EQ(NewRow("NewRemaining"), "400 0 0 0");
  ChooseDay(0);
  EXPECT_EQ(NewRow("NewRemaining"), "700 300 0 2");
  EXPECT_EQ(NewRow("NewDemand"), "800 300 0 2");
  // 800 passengers at the typed 700, whichever day is chosen.
  EXPECT_TRUE(Contains(NewRow("NewTurnover"), "560,000"));
  game.Tap("Validate").Seconds(1);
  EXPECT_FALSE(CanRead("haven't simulated"));
}

TEST_F(RoutePrices, ASuperSimulationNeedsItsCoinsAndProposesPrices) {
  // Three coins are too few and five are enough: the first confirmation must send nothing, the
  // second goes through.
  Single<ResourcesContainer>().ZuRedod.SetValue(3);
  Open();
  LINE::SuperSimulationResult reply;
  reply.simulation = {{400, 300, 1, 2}, {960, 1250, 4000, 9000}};
  Answer("/supersimulation", reply);
  game.Tap("SuperSimulation").Tap("Yes").Seconds(1);
  EXPECT_EQ(game.Server().Count("/supersimulation"), 0);
  Single<ResourcesContainer>().ZuRedod.SetValue(5);
  game.Back().Tap("SuperSimulation").Tap("Yes").Seconds(1);
  EXPECT_EQ(NewRow("NewPrice"), "960 1,250 4,000 9,000");
  // 400 passengers at the proposed 960, not at the old 600.
  EXPECT_TRUE(Contains(NewRow("NewTurnover"), "384,000"));  // at that price
}

TEST_F(RoutePrices, NewPricesLockTheScreenAndKeepWhatIsCarried) {
  Single<AirlineInfo>().SetHasCargo(false);
  Open();
  EXPECT_FALSE(Part("NewCargo").Active());
  // Economy still carries its 400 of before, which leaves 500 - 400 = 100; applying the old 40
  // percent to the new demand would give 300. Business, now without demand, shows 0 and not -300.
  line.demand = {500, 0, 4, 4};
  line.lockedUntil.date = "2026-06-04 12:00:10";
  Answer("/line/price", *Profile());
  game.Tap("Validate").WaitFor("haven't simulated").Tap("Yes").Seconds(1);
  // An airline without cargo sends 0 for it, although the route still has a price of 6,000.
  EXPECT_EQ(Sent("/line/price"), "600 1200 2400 0");
  EXPECT_TRUE(Row("Remaining").starts_with("100 0 4")) << Row("Remaining");

  const std::string countdown = Engine::ReadText(Part("Validate"));
  game.Seconds(3);
  EXPECT_NE(Engine::ReadText(Part("Validate")), countdown);
  // Twelve seconds in all, past the ten of the lock. The text must then stand still, and the tools
  // stay off even after the countdown.
  game.Seconds(9);
  const std::string ended = Engine::ReadText(Part("Validate"));
  game.Seconds(3);
  EXPECT_EQ(Engine::ReadText(Part("Validate")), ended);
  for (const char* tool : {"Audit", "Simulation", "SuperSimulation", "Validate", "NewPrice"})
    EXPECT_FALSE(IsOn(tool)) << tool;
}

TEST_F(RoutePrices, ARefusalKeepsWhatWasTyped) {
  KeepPopupsAfterFailures();
  Open();
  game.ExpectError("The prices are locked");
  game.Server().Answer("/line/price", R"({"status":0,"message":"The prices are locked"})");
  Field("NewEconomy").SetText("700");
  game.Tap("Validate").Tap("Yes").WaitFor("The prices are locked").Back().Seconds(1);
  EXPECT_EQ(Field("NewEconomy").Text(), "700");
  EXPECT_TRUE(IsOn("Validate"));
}

// Status 1 still shows its figures but cannot be priced; 2 and 3 show no figures either.
TEST_F(RoutePrices, OnlyANormalHubsRouteCanBePriced) {
  for (const int status : {1, 2, 3}) {
    line.hubStatus = status;
    Open();
    EXPECT_EQ(Engine::ReadText(Part("Remaining", "Economy")), status == 1 ? "600" : "Unavailable");
    for (const char* tool : {"Audit", "Simulation", "Validate", "NewPrice"}) EXPECT_FALSE(IsOn(tool)) << tool;
    game.Back().Seconds(1);
  }
}

TEST_F(RoutePrices, FetchesARouteThatItWasNotGivenAndTellsTheTourOfItsAudit) {
  std::string skipped;
  // Declared after skipped and therefore destroyed before it, since the handler opened with it
  // writes to that string by reference.
  Lifetime tour;
  Doors::SkipGuidedTourStep.Open(tour, [&](std::string_view objective, int done, int to) {
    skipped = Format("{0} {1} {2}", objective, done, to);
  });
  line.audit.profile.price = {650, 1300, 2500, 7000};
  Answer("/line/7", *Profile());
  // Without any day nothing counts as carried, and the whole demand remains.
  week.fillingByDay.clear();
  Answer("/line/7/efficiency", week);
  PopupOpener::HashOpenPricesManagement({{"lineId", 7}});
  game.Seconds(1);
  EXPECT_EQ(Row("Remaining"), "1000 200 4 4");
  // The route comes with audited prices, so the tour moves on from step 7 to 8 without an audit
  // being made.
  EXPECT_EQ(skipped, "audit_route_internal_makeOne 7 8");
}

TEST_F(RoutePrices, LeadTheTourBackToAnAuditThatIsTooDear) {
  std::string skipped;
  Lifetime tour;
  Doors::SkipGuidedTourStep.Open(tour, [&](std::string_view objective, int done, int to) {
    skipped = Format("{0} {1} {2}", objective, done, to);
  });
  line.audit.cost = 10'001;
  Open();
  game.Tap("Audit").Tap("Yes").Seconds(1);
  EXPECT_EQ(game.Server().Count("/audit/"), 0);
  // One dollar is missing: no request goes out, and the tour returns from step 7 to 6.
  EXPECT_EQ(skipped, "audit_route_internal_makeOne 7 6");
}

}  // namespace
