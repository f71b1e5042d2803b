// A frozen hub's popups, and the way back.
#include "engine/ui/InputField.h"
#include "game/foundation/text/Colors.h"
#include "tests/game/network/subsidiary/FrozenHubs.h"
#include "tests/support/ScriptedShop.h"

namespace {

namespace HUBS = APIJSON::HUBS;

// Freezes hub 7 and prepares the two replies behind the popups: what the subsidiary is, and the
// terms for taking it back. By default all conditions are met, so each test spoils just what it
// needs before it opens a popup. Open, OpenConditions and OpenRecap each go one popup further than
// the one before.
struct Recovery : FrozenHubs {
  Recovery() {
    Hub().SetStatus(HubStatus::Frozen);
    frozen.frozenhub.id = 7;
    frozen.frozenhub.lineDistance = 12'345;
    frozen.frozenhub.iata = {{1000}, {20}, {{.label = "Crew", .workers = 3}}};
    terms.eligible = true;
    terms.cost = 5000;
    // The 200,000 is the limit that the length of the routes is measured against in the warnings
    // further down.
    terms.lineDistances = {10, 20, 200'000};
    terms.eligibilityDetail = {{true}, {true}, {true}, {true}};
  }

  GameTest& Open() {
    Answer("/frozenhub/7", frozen);
    PopupOpener::HashOpenSubsidiaryDetailsPopup({{"hubId", 7}});
    return game.Seconds(1);
  }
  // The terms are answered before the first popup opens, so tests can change them up to this call
  // but not after it without another Answer.
  GameTest& OpenConditions() {
    Answer("/hub/7/unfreeze/details", details);
    return Open().Tap("Recover").Seconds(1);
  }
  // Gets through only while the terms are eligible, because Continue is disabled otherwise.
  GameTest& OpenRecap() { return OpenConditions().Tap("Continue").Seconds(1); }
  // Looks at the topmost popup alone, so text in those below it can't satisfy a check. Some popup
  // has to be open.
  static Object& Front() { return *CVPopupManager::Instance()->GetCurrentPopup()->Object(); }

  HUBS::FrozenHubResult frozen;
  HUBS::UnfreezeDetailResult details;
  // Refers into details and so has to be declared after it. A change made through it is a change
  // to the reply.
  HUBS::UnfreezeDetails& terms = details.unfreezeDetails;
};

// While the reply is held back, each button but the favourite one is clicked, and none of them may
// open anything on data that isn't there. The final count of one popup covers clicks that would
// take effect late.
TEST_F(Recovery, ItsButtonsWaitForTheReply) {
  game.Server().Hold("/frozenhub/");
  Open();
  for (auto* button : Front().GetAllDownward<Engine::Button>()) {
    if (button->Object()->Name() != "Favorite") button->Clicked()();
  }
  game.Server().Release();
  // With the pictures held back, the texts must come without them. The staff is the sum of all
  // three groups: 1,000 + 20 + 3 = 1,023.
  game.Server().Hold("/images/");
  game.Seconds(1).WaitFor("1,023 employees").WaitFor("12,345 km").WaitFor("CDG - Paris");
  EXPECT_EQ(CVPopupManager::Instance()->NPopupsOpened(), 1);
}

TEST_F(Recovery, TakesADescriptionOrShowsTheDefaultAgain) {
  // Returns what the field holds half a second after Enter, when the reply has arrived, and not
  // what was typed.
  const auto submit = [this](const char* text) {
    game.Type("DescriptionField", text).Player().PressKey(Engine::Key::Enter);
    game.Seconds(0.5);
    return Front().RequireDownward<Engine::InputField>().Text();
  };
  Open().WaitFor("Describe your subsidiary");
  game.Server().AnswerOnce("/description", R"({"status":1,"description":"<b>Mine</b>"})");
  // The spaces around the text are gone and the tags are shown as plain characters, as in the
  // server's reply.
  EXPECT_EQ(submit(" <b>Mine</b> "), "<b>Mine</b>");
  EXPECT_TRUE(CanRead("The description has been saved."));
  game.Server().AnswerOnce("/description", R"({"status":0,"errorCode":20,"fullErrorMessage":"Too rude"})");
  // After a refusal the field shows neither the refused text nor the one saved before, but the
  // default.
  EXPECT_EQ(submit("Rude"), "Describe your subsidiary");
  EXPECT_TRUE(CanRead("Too rude"));
}

TEST_F(Recovery, AddsItsBonusesUpTheSameEachTime) {
  // General adds all four sources: 400 + 88 + 10 + 2 = 500 for "long", -3 + 0 for "frais" and -1
  // for "eco". Research adds just research and achievements: 10 + 2 = 12. For "frais", which are
  // costs, a negative number is the good one.
  frozen.frozenhub.caracs = {.services = {{"long", "Fun", 400}, {"frais", "Costs", -3}},
                             .iata = {{"long", "Fun", 88}},
                             .research = {{"long", "Fun", 10}, {"frais", "Costs", 0}, {"eco", "Time", -1}},
                             .achievement = {{"long", "Fun", 2}}};
  Open();
  // The second visit has to show the same numbers. Sums kept from the first one would double them.
  for (int visit = 0; visit < 2; ++visit) {
    game.Tap("See the bonuses").Seconds(1);
    // Walks the labels in the order of the layout and writes each value with its colour: nothing
    // for the base colour, else good or bad. A MAX label comes before the value that it belongs
    // to.
    const auto values = [](const char* group) {
      std::string shown;
      for (const auto* label : Front().FindBelow(group)->GetAllDownward<Engine::Label>()) {
        const Color color = label->GetColor();
        if (label->Text() == "MAX") shown += "max ";
        if (label->Object()->Name() != "BonusValue") continue;
        shown += label->Text() + (color == CVColors::BaseColor             ? " "
                                  : color == CVColors::PositiveNumberColor ? ":good "
                                                                           : ":bad ");
      }
      return shown;
    };
    EXPECT_EQ(values("General"), "max 500:good -1:bad -3:good ");
    EXPECT_EQ(values("Research"), "12:good -1:bad 0 ");
    EXPECT_EQ(values("Iata"), "88:good ");
    game.Back().Seconds(1);
  }
}

TEST_F(Recovery, ShowsAllTheStaffThatThereIs) {
  // With the fixture's Crew this makes nine kinds, more than fit at once, so the last one must be
  // reached by scrolling. Tapping its heading folds its courses away again.
  for (int i = 0; i < 8; ++i) {
    frozen.frozenhub.iata.staff.push_back({Format("Kind {0}", i), "", i, {{"Level", {{Format("Course {0}", i), 4}}}}});
  }
  Open().Tap("See the staff").WaitFor("CDG - Paris - Charles de Gaulle").Player().ScrollTo("Course 7");
  game.Tap("Kind 7").Seconds(1);
  EXPECT_FALSE(CanRead("Course 7"));
}

TEST_F(Recovery, SaysWhichConditionsFail) {
  terms.eligible = false;
  // 93,600 seconds are 86,400 + 7,200, one day and two hours, which the popup writes as 1d 02h.
  terms.eligibilityDetail = {{false, 93'600}, {false}, {true}, {false}};
  OpenConditions()
      .WaitFor("1d 02h to wait")
      .WaitFor("One is waiting in your deliveries")
      .WaitFor("*1,000,000* / *5,000*");
  EXPECT_TRUE(Front().FindBelow("Situation")->FindBelow("Cross")->Active());
  EXPECT_EQ(Engine::ReadText(*Front().FindBelow("Kilometres")->FindBelow("Why")), "");
  EXPECT_TRUE(IsOff("Continue"));
}

TEST_F(Recovery, HearsOfDollarsFromTheShop) {
  ScriptedShop shop;
  // Going back from the recap leaves the conditions in front once more, and they must still listen
  // to the shop.
  OpenRecap().Back().Seconds(1);  // what lies over the conditions doesn't make them deaf
  // Starts from terms that can be paid, so the first purchase turns the button off and the second
  // turns it on. The button follows the server's verdict in the reloaded terms, not the dollars in
  // hand.
  for (const bool canPay : {false, true}) {
    terms.eligible = terms.eligibilityDetail.unfreezePrice.isValid = canPay;
    Answer("/hub/7/unfreeze/details", details);
    shop.Buy();
    game.Seconds(1);
    EXPECT_EQ(IsOff("Continue"), !canPay);
  }
}

TEST_F(Recovery, GoesThroughItsWarningsEachTime) {
  // One kilometre over the limit of 200,000 brings the first warning, and the changed
  // characteristics bring the second.
  terms.lineDistances.after = 200'001;
  terms.caracHaveChanged = {.services = true, .achievement = true};
  OpenRecap();
  // Declining the last question must reset the warnings, so that the second round begins at 1 of 2
  // again.
  for (int round = 0; round < 2; ++round) {
    game.Tap("Recover").WaitFor("Warning 1 of 2").WaitFor("*limit of 200,000 km.").Tap("GoOn");
    game.WaitFor("Warning 2 of 2").WaitFor("*: Achievements, Services.*").Tap("GoOn");
    game.WaitFor("Take back Paris - Charles de Gaulle for*5,000*").Tap("No").Seconds(1);
  }
  // The question mark tells the order itself from the request for its details, which has been
  // sent.
  EXPECT_EQ(game.Server().Count("/unfreeze?"), 0);
}

// Exactly at the limit the number is already red, but the warning needs more than the limit. That
// leaves the one about research, and a single warning isn't numbered.
TEST_F(Recovery, AtTheLimitTheLengthIsRedButNoWarning) {
  terms.lineDistances.after = 200'000;
  terms.caracHaveChanged.research = true;
  OpenRecap();
  EXPECT_EQ(Front().FindBelow("After")->Require<Engine::Label>().GetColor(), CVColors::NegativeRedColor);
  game.Tap("Recover").WaitFor("One of your strategies*: Research.*");
  EXPECT_FALSE(CanRead("Warning 1 of*"));
}

TEST_F(Recovery, ClosesEverythingOnlyWhenTheServerAgrees) {
  // The first try gets this refusal once, and the next one gets the answer below it.
  game.Server().AnswerOnce("/hub/7/unfreeze?", R"({"status":0,"errorCode":20,"message":"Not now"})");
  game.Server().Answer("/hub/7/unfreeze?", DeliveryReply());
  game.ExpectError("Not now");
  OpenRecap().Tap("Recover").Tap("Yes").WaitFor("Not now").Tap("OK").Seconds(1);
  EXPECT_EQ(Hub().Status(), HubStatus::Frozen);
  // The refusal has closed the recap but not the conditions, so the way leads through Continue
  // again. Once the server agrees, all popups close, the hub changes its status and the delivery
  // is listed.
  game.Tap("Continue").Tap("Recover").Tap("Yes").Seconds(3);
  EXPECT_EQ(CVPopupManager::Instance()->NPopupsOpened(), 0);
  EXPECT_EQ(Hub().Status(), HubStatus::BeingUnfrozen);
  EXPECT_EQ(Single<DataContainer>().DeliveryList().At(0).Id(), 55);
}

}  // namespace
