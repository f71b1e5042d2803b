// The airline's services: tabs, slots, and the activation of a bonus.
#include "game/world/records/Services.h"
#include "engine/ui/ScrollView.h"
#include "game/company/services/Characteristics.h"
#include "game/foundation/text/Colors.h"
#include "game/ui/Doors.h"
#include "game/ui/popups/CVPopupManager.h"
#include "game/ui/popups/PopupOpener.h"
#include "tests/support/PopupTest.h"

namespace {

namespace TREE = APIJSON::SERVICES_3_0;

// The fixture holds the two replies as plain members, so a test can change them before Open, or
// script them again later to act as the server's new state.
struct Services : PopupTest {
  Services() {
    Put("ui/home/backkey", 0);
    // The 6 of "luxe" is the "+6" by which a test recognises the home. The second entry has a name
    // that the tree's caracList lacks, and it sets no value.
    dashboard.servicesDashboard.totalBonuses.caracList = {{.name = "luxe", .value = 6}, {.name = "unknown"}};
    tree.caracList = {{.name = "luxe", .label = "Cosiness"}};
    tree.serviceCategory = {{1, {Service(1, "Meals"), Service(2, "Films"), Service(3, "Seats")}},
                            {18, {Service(4, "Sorting")}}};
  }
  // The cheap bonus is locked, the neutral one active.
  static TREE::Service Service(int id, const std::string& label) {
    // Ids follow from the service: service 2 has bonuses 20, 21 and 22, and its isBonusId of 21
    // makes the middle one current. The activation test counts on this when it expects 22.
    return {
        .id = id,
        .label = label,
        .isBonusId = 10 * id + 1,
        .bonusList = {
            {.id = 10 * id, .label = "Cheap " + label, .researchCode = 1000 + id},
            {.id = 10 * id + 1, .unlocked = true, .label = "Plain " + label},
            {.id = 10 * id + 2, .unlocked = true, .label = "Fine " + label, .caracList = {{"gone", 1}, {"luxe", 6}}}}};
  }
  // Both replies are scripted first, because opening the popup asks for them. A serviceId of 0
  // matches no service here, as their ids start at 1.
  void Open(int categoryId, int serviceId = 0) {
    Answer("/services?", dashboard);
    Answer("/services/fulltree", tree);
    PopupOpener::HashOpenServices({{"category", "List"}, {"categoryId", categoryId}, {"serviceId", serviceId}});
    game.WaitForRest().Frames(10);
  }
  static float ScrolledWay() {
    const Object& popup = *CVPopupManager::Instance()->GetCurrentPopup()->Object();
    return 1 - popup.RequireDownward<Engine::ScrollView>().Place().y;
  }

  APIJSON::SERVICES::ServicesDashboardResult dashboard;
  TREE::ServicesFullTreeResult tree;
};

TEST_F(Services, AValueHasItsSignAndTheColourOfWhatItMeans) {
  // For "frais" a fall is good news, so -3 takes the positive colour. 0.0004 keeps its digits in
  // the text but is too small to be coloured as a gain.
  const struct {
    double value;
    const char* key;
    const char* text;
    Color color;
  } cases[] = {{12.34, "paxDemand", "+12.3%", CVColors::PositiveNumberColor},
               {-3, "frais", "-3", CVColors::PositiveNumberColor},
               {-2.5, "luxe", "-2.5", CVColors::NegativeRedColor},
               {0.0004, "long", "+0.0004", CVColors::BaseColor}};
  // One label serves the four cases in turn, so a call that failed to set text or colour would
  // show what the case before left.
  auto& label = game.ShowWritten("<text/>").RequireDownward<Engine::Label>();
  for (const auto& [value, key, text, color] : cases) {
    ServicesConstants::ApplyCaractValueLabel(label, value, key);
    EXPECT_EQ(label.Text(), text);
    EXPECT_EQ(label.GetColor(), color) << text;
  }
}

TEST_F(Services, AnUnknownCategoryOpensTheHomeAndCargoOnlyWhenItIsAskedFor) {
  // The tree has categories 1 and 18, so 7 finds nothing and the home with its total is shown
  // instead.
  Open(7);
  EXPECT_TRUE(CanRead("+6"));
  EXPECT_EQ(Engine::FindTarget("InternalManagementTab").problem, "disabled");
  game.Tap("PartnershipTab").WaitUntilGone("+6");  // the reply doesn't have it
  Open(18);
  EXPECT_TRUE(CanRead("Fine Sorting"));
}

TEST_F(Services, AnActivationReloadsTheOnePopupOnItsService) {
  Open(1, 2);
  // Service 2 is the middle one of three, hence halfway down the list.
  EXPECT_NEAR(ScrolledWay(), 0.5, 0.01);
  game.Tap("Plain Films").WaitFor("Activate").WaitForRest();
  EXPECT_EQ(Engine::FindTarget("Activate").problem, "disabled");
  EXPECT_TRUE(CanRead("This is your current choice"));
  game.Back().Tap("Fine Films").WaitFor("Cosiness");

  TREE::Service& films = tree.serviceCategory[0].serviceList[1];
  // The right side is built in full from copies before it is assigned, so reading films there is
  // sound. The third value is 11,220 seconds, shown below as 03h 07m; 22 makes the fine bonus
  // current.
  films = {films.id, true, 3 * 3600 + 7 * 60, films.label, 22, films.bonusList};
  Answer("/services/fulltree", tree);
  Answer("/services/bonus", APIJSON::SERVICES::SendServiceResult());
  game.Tap("Activate").Tap("Yes").WaitFor("The service has been changed").Seconds(3);
  EXPECT_EQ(game.Server().Last("/services/bonus").Field("serviceBonusId"), "22");
  EXPECT_EQ(CVPopupManager::Instance()->NPopupsOpened(), 1);
  // The reload has to scroll to service 2 again, not merely keep the popup count at one.
  EXPECT_NEAR(ScrolledWay(), 0.5, 0.01);
  game.Tap("Plain Films").WaitFor("03h 07m").WaitForRest();
  EXPECT_TRUE(CanRead("This service can be changed again in"));
  EXPECT_EQ(Engine::FindTarget("03h 07m").problem, "disabled");
}

TEST_F(Services, InAGuidedTourOnlyWhatCanBeActivatedAnswers) {
  Lifetime tour;
  Doors::GuidedTourInProgress.Open(tour, [] { return true; });
  Open(1);
  // Cheap is locked and Plain is already current, which leaves Fine as the one bonus that can
  // still be activated.
  EXPECT_EQ(Engine::FindTarget("Cheap Meals").problem, "disabled");
  EXPECT_EQ(Engine::FindTarget("Plain Meals").problem, "disabled");
  EXPECT_EQ(Engine::FindTarget("Fine Meals").problem, "");
}

TEST_F(Services, AFailureClosesThePopupHoweverItsDialogIsLeft) {
  Lifetime doors;
  std::optional<RequestDialog> dialog;
  // The door hands the dialog to the test, which can then leave it through onClosed without
  // pressing a button.
  Doors::ShowRequestDialog.Open(doors, [&](const RequestDialog& shown) { dialog = shown; });
  game.ExpectError("No services today");
  game.Server().AnswerOnce("/services/fulltree", R"({"status":0,"message":"No services today"})");
  Open(1);
  // An assertion that stops the test, since the lines below dereference the optional.
  ASSERT_TRUE(dialog);
  // The failure alone leaves the popup open; it goes once the dialog is closed.
  EXPECT_EQ(CVPopupManager::Instance()->NPopupsOpened(), 1);
  dialog->onClosed();
  game.Seconds(1);
  EXPECT_EQ(CVPopupManager::Instance()->NPopupsOpened(), 0);
}

}  // namespace
