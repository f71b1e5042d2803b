#include "game/company/research/ResearchCenter.h"

#include "game/foundation/images/ImageStorage.h"
#include "game/ui/controls/AmountSlider.h"
#include "game/ui/dialogs/Loader.h"
#include "game/ui/popups/CVPopupManager.h"
#include "game/ui/popups/PopupOpener.h"
#include "tests/game/company/deliveries/DeliveryScreens.h"

namespace {

using namespace APIJSON::RESEARCH;
using Engine::ReadText;

// Item N has the steps 10N, 10N+1 ..., which bear their ids as codes.
Item MakeItem(int id, int steps = 1, int done = 0) {
  Item item{.id = id, .isAvailable = true, .title = Format("Item {0}", id)};
  for (int i = 0; i < steps; ++i) {
    item.steps.push_back({.stepId = id * 10 + i,
                          .isAvailable = true,
                          .unlocked = i < done,
                          .displayOrder = i,
                          .name = Format("Upgrade {0}", id * 10 + i),
                          .price = 1'500'000,
                          .durationCvplus = 5400,
                          .researchCode = id * 10 + i});
  }
  return item;
}

// Level L holds the item first + L.
ResearchTree MakeTree(const std::string& slug, int first) {
  ResearchTree tree{.slug = slug, .unlockedSteps = 12};
  for (int level = 1; level <= 5; ++level)
    tree.lvls.push_back({WriteNumber(level), true, 20, {MakeItem(first + level, 3, 1)}});
  return tree;
}

struct Research : testing::Test, DeliveryScreens {
  Research() {
    Single<Tilemint::ImageStorage>().Init(game.Folder() / "ImageStorage.db", 5, 1) | Subscribe();
    SetAirline("Ada", 1);
    Single<ResourcesContainer>().ResearchDollars.SetValue(2'000'000);
    profile.profile = {.budget = 260'000, .budgetMax = 400'000, .rate = 2.5f};
    trees.researchTree = {MakeTree("general", 10), MakeTree("cargo", 20), MakeTree("service", 30)};
    laboratory.mafia = {.rd = {{10'000, 100'000}, 5000}, .rate = {0.3f, 0.45f}, .tc = {{1, 10}, 1}};
    ShowAll();
  }
  void Open(const Parameters& hash = {}) {
    Answer("/research?", profile);
    Answer("/research/fulltree", trees);
    Answer("/services/fulltree", services);
    Answer("/research/mafia", laboratory);
    PopupOpener::HashOpenResearchCenter(hash);
    game.Seconds(2);
  }
  void Run(int stepId, double secondsLeft, int coins) {
    profile.profile.isUnderResearch = true;
    profile.profile.incomingEvent = MakeEvent(7, secondsLeft, coins, "research");
    profile.profile.incomingEvent.objectid = stepId;
    Add(profile.profile.incomingEvent);
    AnswerValidations("research");
  }
  static ResearchCenterPopup& Centre() {
    return CVPopupManager::Instance()->Object()->RequireDownward<ResearchCenterPopup>();
  }
  static std::string Page() { return Centre().CurrentCategory()->CategoryName(); }
  static Object& Part(const char* name) { return *Centre().Object()->FindBelow(name); }
  static AmountSlider& SliderOf(const char* name) { return Part(name).RequireDownward<AmountSlider>(); }
  static float Scrolled() { return 1 - Part("Tree").Require<Engine::ScrollView>().Place().y; }
  Level& FirstLevel() { return trees.researchTree[0].lvls[0]; }

  ResearchRequest profile;
  ResearchTreeSlug trees;
  APIJSON::SERVICES_3_0::ServicesFullTreeResult services;
  MafiaResult laboratory;
};

// ---------------------------------------------------------------- Finding the way

TEST_F(Research, ACodeOpensItsLevelOrElseTheHome) {
  trees.researchTree[2].lvls[3].name = "four";
  trees.researchTree.push_back(MakeTree("general", 40));
  struct Case {
    Parameters hash;
    std::string page;
    float scrolled = 0;
  };
  const Case cases[] = {{{{"researchCode", 131}}, "List", 0.5f}, {{{"researchCode", "150"}}, "List", 1},
                        {{{"researchCode", 340}}, "List", 0},    {{{"researchCode", -1}}, "Home"},
                        {{{"researchCode", 210}}, "Home"},       {{{"researchCode", 410}}, "Home"}};
  for (const Case& one : cases) {
    Open(one.hash);
    EXPECT_EQ(Page(), one.page);
    if (one.page == "List") EXPECT_NEAR(Scrolled(), one.scrolled, 0.01);
  }
}

TEST_F(Research, TabsLeadBackAndClosedOnesNowhere) {
  Open({{"researchCode", 131}});
  game.Tap("CargoTab").Tap("GeneralTab").Tap("Item 13").Seconds(0.5);
  EXPECT_EQ(Page(), "ResearchDetails");
  game.Tap("GeneralTab").Seconds(0.5);
  EXPECT_EQ(Page(), "List");
  EXPECT_NEAR(Scrolled(), 0.5, 0.01);
  game.Tap("AircraftsTab").Tap("Laboratory").WaitFor("Exchange").Tap("HomeTab").WaitFor("Daily budget");
  Single<AirlineInfo>().SetHasCargo(true);
  game.Tap("CargoTab").WaitFor("Item 21");
}

TEST_F(Research, ALostLoadIsAskedAgainAndTheChainGoesOn) {
  game.Server().FailOnce("/research/fulltree");
  game.ExpectError("Network error");
  Open();
  EXPECT_FALSE(Centre().CurrentCategory());
  game.Tap("Try again").WaitFor("Daily budget");
  EXPECT_EQ(game.Server().Count("/research?"), 1);
}

TEST_F(Research, TheWaitForTheProfileIsNotTakenOffTheCountdown) {
  Run(121, 100, 8);
  game.Server().FailOnce("/research?");
  game.ExpectError("Network error");
  Open();
  game.Seconds(60).Tap("Try again").WaitFor("Daily budget").Seconds(1);
  EXPECT_TRUE(CanRead("Finish now for 8"));
}

// ---------------------------------------------------------------- The list

TEST_F(Research, ALevelShowsItsTilesThenItsBonusOrTheWayToIt) {
  FirstLevel().items = {MakeItem(1, 2, 2), MakeItem(2), MakeItem(3)};
  FirstLevel().items[1].isNotImplemented = true;
  FirstLevel().items[2].isAvailable = false;
  FirstLevel().items.resize(6, {.isNotImplemented = true});
  FirstLevel().items.emplace_back(MakeItem(4)).isresearchlvlbonus = true;
  trees.researchTree[0].lvls.resize(2);
  trees.researchTree[0].lvls[1].isAvailable = false;
  Open();
  game.Tap("GeneralTab").Seconds(1);
  for (const char* text : {"General #1", "2/2", "Item 4", "You have earned*"}) EXPECT_TRUE(CanRead(text)) << text;
  EXPECT_FALSE(CanRead("Item 2"));
  EXPECT_TRUE(Contains(ReadText(Part("Level2")), "12/20"));
  EXPECT_FALSE(Part("Level3").Active());
  game.Player().Touch(Engine::FindTarget("Item 3").place);
  game.Seconds(0.5);
  EXPECT_EQ(Page(), "List");
}

TEST_F(Research, LeavingAListThatIsBeingBuiltClosesTheLoader) {
  Open();
  Centre().GoToSubMenu(ResearchSubMenu::General, 1);
  game.Frames(1);
  EXPECT_TRUE(LoaderUtil::AnyLoading());
  Centre().GoToSubMenu(ResearchSubMenu::Home, 1);
  game.Seconds(1);
  EXPECT_FALSE(LoaderUtil::AnyLoading());
}

// ---------------------------------------------------------------- The details

TEST_F(Research, StepsSayWhatTheyGive) {
  trees.researchEffects = {
      {"A", "Speed", ""}, {"B", "Wear", "%"}, {"IncidentFrom", "From", "%"}, {"D", "Limit", "R$max"}};
  std::vector<Step>& steps = FirstLevel().items[0].steps;
  steps[0].effects = {{"A", 1234.5f}, {"unknown", 1}, {"B", -3}, {"IncidentFrom", 2.5f}, {"D", 5}, {"A", 9}};
  steps[1].researchType = "service";
  services.serviceCategory = {
      {1, {{.bonusList = {{.caracList = {{"nameless", 1}, {"comfort", 4}}, .researchCode = 111}}}}}};
  services.caracList = {{.name = "comfort", .label = "Comfort"}};
  Open();
  game.Tap("GeneralTab").Tap("Item 11").Seconds(1).SavePicture("research-effects");
  for (const char* text : {"+1,234", "-3%", "2.5%", "+5", "Comfort", "+4", "1/3 - Upgrade 110", "01h 30m"}) {
    EXPECT_TRUE(CanRead(text)) << text;
  }
  for (const char* text : {"+2.5%", "Limit", "+9", "Step4"}) EXPECT_FALSE(CanRead(text)) << text;
  EXPECT_TRUE(Part("Step1").FindBelow("Done")->Active());
  EXPECT_TRUE(Part("Step2").FindBelow("Start")->Active());
  EXPECT_TRUE(Part("Step3").FindBelow("Later")->Active());
}

TEST_F(Research, AStepIsBoughtAfterAQuestionAndItsDeliveryStaysOpen) {
  Open();
  Answer("/research/buy", ResearchBuyResult{{}, MakeEvent(7, 900, 1, "research")});
  Single<ResourcesContainer>().ResearchDollars.SetValue(10);
  game.Tap("GeneralTab").Tap("Item 11").Tap("Start").WaitFor("GetMore").Back();
  Single<ResourcesContainer>().ResearchDollars.SetValue(1'500'000);
  game.Tap("Start").WaitFor("Spend *1,500,000*").Tap("Yes").Seconds(2);
  EXPECT_EQ(game.Server().Last("/research/buy").Field("itemId"), "11");
  EXPECT_EQ(CVPopupManager::Instance()->NPopupsOpened(), 0);
  EXPECT_EQ(Single<DataContainer>().DeliveryList().Count(), 1u);
  EXPECT_TRUE(CanTap("GoToDeliveries") && CanRead("Item 11"));
}

TEST_F(Research, AfterAnAdvertTheQuestionStaysAndItsPriceFalls) {
  Run(121, 3000, 8);
  OfferAdverts();
  AnswerSpeedUp(Shortened(profile.profile.incomingEvent, 600, 5));
  Open();
  game.Tap("GeneralTab").Tap("Item 11").Seconds(100).Tap("Start").WaitFor("Finish for 8");
  EXPECT_TRUE(CanRead("48m *"));
  game.Tap("Watch an advert").WaitFor("Finish for 5");
  EXPECT_TRUE(CanRead("To start “Upgrade 111”*"));
  game.SavePicture("research-finish-first").Back().Tap("HomeTab").WaitFor("Finish now for 5");
}

TEST_F(Research, FinishingNeedsCoinsOnlyWhileItRuns) {
  Run(121, 20, 8);
  SetCoins(0);
  Open();
  game.Tap("Finish").WaitFor("GetMore").Back();
  game.Tap("GeneralTab").Tap("Item 11").Tap("Start").Tap("FinishNow").WaitFor("GetMore").Back();
  EXPECT_EQ(game.Server().Count("/event/validate"), 0);
  game.Seconds(25).Tap("Start").Tap("FinishNow").Seconds(2);
  EXPECT_EQ(game.Server().Last("/event/validate").Field("eventId[]"), "7");
  EXPECT_EQ(CVPopupManager::Instance()->NPopupsOpened(), 0);
}

// ---------------------------------------------------------------- The home

TEST_F(Research, TheHomeFollowsTheRunningResearchEvenAnUnknownOne) {
  Run(999, 605, 8);
  OfferAdverts();
  AnswerSpeedUp(Shortened(profile.profile.incomingEvent, 590, 1));
  Open();
  game.Tap("Finish")
      .WaitFor("Pay 8 to finish it now?")
      .Tap("Watch an advert")
      .WaitFor("Pay 1 to finish it now?")
      .Back();
  game.WaitFor("Finish now for 1").Seconds(15);
  int asked = 0;
  Doors::GuidedTourInProgress.Open(doors, [&] { return asked == 0; });
  Doors::ConfirmEndOfGuidedTour.Open(doors, [&] { ++asked; });
  game.Tap("Collect the result").Seconds(1);
  EXPECT_EQ(game.Server().Count("/event/validate"), 0);
  SetCoins(0);
  game.Tap("Collect the result").Seconds(1);
  EXPECT_EQ(game.Server().Count("/event/validate"), 1);
}

TEST_F(Research, TheBudgetMovesInWholeStepsAndIsKeptOnlyWhenTheServerAgrees) {
  Open();
  EXPECT_EQ(ReadText("Budget"), "260,000 You pay each day");
  EXPECT_FALSE(CanTap("SetBudget"));
  game.Tap("Plus").WaitFor("280,000").WaitFor("700,000").Tap("Minus").Seconds(0.5);
  EXPECT_FALSE(CanTap("SetBudget"));

  Answer("/airline?", APIJSON::GLOBAL::BaseMessage());
  game.Server().FailOnce("/airline/researchbudget");
  game.ExpectError("Network error");
  Answer("/airline/researchbudget", APIJSON::GLOBAL::BaseMessage());
  game.Tap("Minus").Tap("SetBudget").WaitFor(Translation("MenuRoot/PanelNotification/BudgetFail")).Seconds(3);
  game.Tap("SetBudget").WaitFor(Translation("MenuRoot/PanelNotification/BudgetSuccess"));
  EXPECT_EQ(game.Server().Last("/airline/researchbudget").Field("amount"), "240000");
  EXPECT_FALSE(CanTap("SetBudget"));
  game.Tap("GeneralTab").Tap("HomeTab").WaitFor("240,000");
}

TEST_F(Research, TheBudgetEndsAtTheLastWholeStep) {
  for (const auto& [most, shown] : {std::pair(150'000, "140,000*"), {100'000'003, "100,000,000*"}, {0, "0*"}}) {
    profile.profile.budgetMax = most;
    profile.profile.budget = 0;
    Open();
    SliderOf("HomePage").Set(1);
    EXPECT_TRUE(Engine::FitsPattern(ReadText("Budget"), shown)) << ReadText("Budget");
  }
}

// ---------------------------------------------------------------- The laboratory

TEST_F(Research, TheLaboratorySnapsToTheNearestStepInItsRange) {
  struct Case {
    MafiaMinMaxStep range;
    float position;
    std::string amount;
  };
  const Case cases[] = {{{{10'000, 100'000}, 5000}, 0.52f, "55,000"},
                        {{{0, 210}, 10}, 0.5f, "100"},
                        {{{0, 230}, 10}, 0.5f, "120"},
                        {{{1, 10}, 0}, 0.5f, "6"},
                        {{{13, 97}, 10}, 1, "97"},
                        {{{13, 97}, 10}, 0, "13"},
                        {{{7, 7}, 5}, 1, "7"},
                        {{{50, 20}, 5}, 1, "20"}};
  Open();
  for (const Case& one : cases) {
    laboratory.mafia.rd = one.range;
    Answer("/research/mafia", laboratory);
    game.Tap("Laboratory").WaitFor("For every *300 to *450*");
    SliderOf("Sold").Set(one.position);
    EXPECT_EQ(ReadText(*Part("Sold").FindBelow("Chosen")), one.amount);
    game.Back();
  }
}

TEST_F(Research, TheLaboratoryGetsCardsOnlyWhenThePlayerSaysSoAndHasThem) {
  Open();
  game.Tap("Laboratory").Tap("Plus").Tap("Exchange").Tap("Plus").Tap("Sell with cards").WaitFor("GetMore").Back();
  EXPECT_EQ(game.Server().Count("/research/mafia"), 1);
  Answer("/research/mafia", MafiaBudgetResult{{}, MakeEvent(7, 900, 1, "mafia")});
  game.Tap("Sell without").Seconds(2);
  EXPECT_EQ(game.Server().Last("/research/mafia").Field("researchDollars"), "15000");
  EXPECT_EQ(game.Server().Last("/research/mafia").Field("travelCards"), "0");
  EXPECT_TRUE(CanTap("GoToDeliveries"));
}

}  // namespace
