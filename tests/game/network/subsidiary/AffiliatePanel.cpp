// The terms of a subsidiary: their tree, how it unfolds, and the freeze.
#include "game/network/subsidiary/AffiliatePanel.h"

#include "game/network/subsidiary/AffiliateTree.h"
#include "game/ui/recycler/TypedAdapters.h"
#include "game/ui/views/View.h"
#include "game/world/AirlineInfo.h"
#include "game/world/DataFlowManager.h"
#include "tests/game/network/subsidiary/FrozenHubs.h"

namespace {

// Selects hub 7, which the panel asks for, and prepares terms that allow the freeze. Tests spoil
// the reply before Open sends it, or build the tree straight from it without a panel.
struct AffiliatePanel : FrozenHubs {
  AffiliatePanel() {
    Single<DataFlowManager>().SelectedHubId = 7;
    auto& terms = reply.freezeDetails;
    terms.eligible = true;
    terms.freezeCost = 900;
    terms.feePercent = 12.5f;
    terms.computationStartDay = terms.computationEndDay = {"2026-06-01 12:00:00.000000"};
    terms.unmodifiedDays = 7;
    terms.eligibilityDetail = {{true}, {true}, {true}, {true}, {true}, {true}, {true}, {true}};
    reply.iata.total = {99, {}};
    // The three cover a gain, a loss and a characteristic whose maximum is zero.
    for (const auto& [name, value, max] : {std::tuple{"a", 2.9f, 5.8f}, {"b", -2.9f, 10.f}, {"c", 0.f, 0.f}}) {
      auto& carac = reply.iata.total.carac.emplace_back();
      carac.name = carac.label = name;
      carac.value = value;
      carac.max = max;
    }
    reply.iata.staff = {{.label = "Crew", .workers = 5, .levels = {{"Entry", {{"Service", 3}, {"Care", 2}}}}}};
  }
  // Makes the routes the failing condition. The first name has a known departure and an unknown
  // arrival, the second can't be split into two airports at all.
  void LinkRoutes() {
    reply.freezeDetails.eligible = false;
    reply.freezeDetails.eligibilityDetail.lines = {false, {{"CDG / XXX"}, {"Nameless"}}};
  }

  // Doesn't prepare any terms, so a test can use it alone where the panel must not open.
  GameTest& TapAccess() {
    game.ShowWritten(R"(<object template="network/subsidiary/access"/>)");
    return game.Tap("Affiliate").Seconds(1);
  }
  GameTest& Open() {
    Answer("/hub/7/freeze/details", reply);
    return TapAccess();
  }

  // Works only while the panel is open, since it starts from the panel's own instance.
  static RidiridoRV::MultiViewTypeAdapter& List() {
    return AffiliateManager::Instance()->Object()->RequireDownward<RidiridoRV::MultiViewTypeAdapter>();
  }
  // From that row on: a dash for a separator, else its text.
  static std::string RowsFrom(int first) {
    std::vector<std::string> rows;
    // Reads the models behind the list and not what is drawn, so rows that are scrolled out of
    // view count too.
    for (int i = first; i < List().Count(); ++i) {
      const auto text = EntryOf<Vudide::LocalizedString>(List().GetItemAt(i), "LocalizedText");
      rows.push_back(text ? text->ToString() : "-");
    }
    return Join(rows, ", ");
  }

  APIJSON::HUBS::FreezeDetailsRequest reply;
};

TEST_F(AffiliatePanel, ItsTreeHoldsTheServersVerdicts) {
  LinkRoutes();
  reply.freezeDetails.eligibilityDetail.hasMoreThanOneNormalHub.isValid = false;
  const AffiliateAdapterData tree{AffiliateFreezeDetailsDataModel(reply)};
  std::string verdicts;
  for (const auto& category : tree.AffiliateCategories()) {
    // A category without a verdict gives a space, so it can't be mistaken for one that fails. The
    // first fails for want of a second normal hub, the fifth for the linked routes, and the last
    // two have none.
    verdicts += !category->AffiliateHasAuthorization ? ' ' : category->AffiliateIsAuthorized ? '+' : '-';
  }
  EXPECT_EQ(verdicts, "-+++-  ");
  EXPECT_EQ(tree.AffiliateCategories()[2]->LocalizedText.ToString(), "Hub unchanged for 7 days");
  EXPECT_EQ(tree.AffiliateCategories()[6]->AffiliateValue, 99);

  // CDG is known and has a flag. XXX still gets an entry, but an empty one, while a name that
  // can't be split gets no entry at all.
  const auto& routes = tree.AffiliateCategories()[4]->Categories.at(0)->Elements;
  EXPECT_EQ(std::get<AffiliateRouteModel>(routes.at(0)).DepartureFlagPath->Value, "/images/flags/FR.png");
  EXPECT_EQ(std::get<AffiliateRouteModel>(routes.at(0)).ArrivalFlagPath->Value, "");
  EXPECT_FALSE(std::get<AffiliateRouteModel>(routes.at(1)).DepartureFlagPath);
}

// Folded, the list has seven rows, so the staff unfolds from row 7 on and Crew stands at row 10.
// Opening Crew adds its level and courses below it. Folding the outer heading must also fold the
// inner one, or the list wouldn't equal its first state.
TEST_F(AffiliatePanel, FoldsWhatItHasUnfolded) {
  Open();
  const std::string folded = RowsFrom(0);
  game.Tap("Staff that it takes over").Seconds(0.5);
  EXPECT_EQ(RowsFrom(7), "Agency workers, -, Recruits, Crew");
  game.Tap("Crew").Seconds(0.5);
  EXPECT_EQ(RowsFrom(10), "Crew, Entry, -, Service, -, Care, -, Frozen bonuses");
  // The unfolded rows may have pushed the heading out of view, and it has to be visible to be
  // tapped.
  game.Player().ScrollTo("Staff that it takes over");
  game.Tap("Staff that it takes over").Seconds(0.5);
  EXPECT_EQ(RowsFrom(0), folded);
}

TEST_F(AffiliatePanel, CutsGaugesToWholeNumbersAndLeavesOneWithoutMaximumEmpty) {
  Open().Tap("Characteristics that it keeps").Seconds(0.5);
  // The text cuts toward zero but the gauge uses the full value: 2.9 of 5.8 reads +2 and fills
  // 0.5, and -2.9 of 10 reads -2 and fills -0.29. With a maximum of zero the division must not
  // happen, so the fill is 0. The rows between are separators.
  for (const auto& [row, text, fill] : {std::tuple{6, "+2", 0.5f}, {8, "-2", -0.29f}, {10, "+0", 0.f}}) {
    const AnyModel gauge = List().GetItemAt(row);
    EXPECT_EQ(EntryOf<Vudide::LocalizedString>(gauge, "AffiliateValueText")->ToString(), text);
    EXPECT_FLOAT_EQ(*EntryOf<float>(gauge, "GaugeFillAmountPercentage"), fill);
  }
}

TEST_F(AffiliatePanel, AsksAgainOnceTheConflictIsResolved) {
  // A copy from before the conflict, to be served once it is resolved.
  const auto resolved = reply;
  LinkRoutes();
  Open().Tap("No route to another of your hubs").Seconds(0.5);
  EXPECT_TRUE(IsOff("Freeze"));
  game.Tap("Linked routes").WaitFor("Nameless");
  // All three answers must be set before Resolve is tapped, since the panel asks for its terms
  // again by itself afterwards.
  game.Server().Answer("/resolve-conflict-auto", R"({"status":1})");
  game.Server().Answer("/duv/hub", R"({"status":1,"hubList":[]})");
  Answer("/hub/7/freeze/details", resolved);
  game.Player().ScrollTo("Resolve");
  game.Tap("Resolve").Seconds(1);
  EXPECT_EQ(game.Server().Count("/freeze/details"), 2);
  // The new terms come folded, with seven rows. The button to resolve stays in its place but is
  // disabled now that nothing is in conflict.
  EXPECT_EQ(List().Count(), 7);
  EXPECT_FALSE(IsOff("Freeze"));
  game.Tap("No route to another of your hubs").Seconds(0.5);
  EXPECT_TRUE(IsOff("Resolve"));
}

// The server names the closed routes by their codes, with or without spaces around the slash, so
// CDG / FRA and FRA/CDG remove routes 10 and 12 and leave 11. The hub falls from 1,150 km to 700,
// and the airline loses the same 450: 5,000 becomes 4,550. Hub 8 isn't known here and must not
// change that sum.
TEST_F(AffiliatePanel, TheRoutesThatItClosesLeaveTheWorld) {
  DUVContainer& world = Single<DUVContainer>();
  world.UpdateAirports(Engine::FromJson<DUVContainer::AirportList>(
      R"({"airportList":[{"id":1,"i":"CDG"},{"id":2,"i":"FRA"},{"id":3,"i":"NCE"}]})"));
  world.UpdateRoutes(Engine::FromJson<ALL_ROUTES::AllRoutesResult>(
      R"({"lineList":[{"id":10,"a1":1,"a2":2},{"id":11,"a1":1,"a2":3},{"id":12,"a1":2,"a2":1}]})"));
  Hub().SetDistance(1150);
  Single<AirlineInfo>().UpdateAirlineKm(5000);
  reply.freezeDetails.eligibilityDetail.lines = {false, {{"CDG / FRA"}, {"FRA/CDG"}}};
  game.Server().Answer("/resolve-conflict-auto", R"({"status":1,"ressources":{"dollar":1000900}})");
  game.Server().Answer("/duv/hub", R"({"status":1,"hubList":[{"id":7,"a1":1,"dist":700},{"id":8,"dist":1}]})");
  Open().Tap("No route to another of your hubs").Seconds(0.5).Tap("Resolve").Seconds(1.5);
  EXPECT_EQ(Single<ResourcesContainer>().Dollars.Displayed().Value(), 1'000'900);
  // The next line reads the first route, so a wrong size has to stop the test.
  ASSERT_EQ(world.MinimalRoutes().Value().size(), 1);
  EXPECT_EQ(world.MinimalRoutes().Value()[0]->id, 11);
  EXPECT_EQ(Hub().Distance(), 700);
  EXPECT_EQ(Single<AirlineInfo>().RouteKm(), 4550);
}

TEST_F(AffiliatePanel, KeepsItsTermsThroughAFailureButNotForAnotherHub) {
  Open().WaitFor("Freeze");
  game.Server().Answer("/freeze/details", R"({"status":0,"errorCode":20,"message":"Not now"})");
  game.ExpectError("Not now");
  // Moves the selection first, since the refresh asks for whichever hub is selected at that
  // moment.
  const auto refreshFor = [this](int hubId) {
    Single<DataFlowManager>().SelectedHubId = hubId;
    AffiliateManager::Instance()->RefreshData();
    game.WaitFor("Not now").Tap("OK").Seconds(1);
  };
  // For the same hub the old terms are still true after a failure and stay. For hub 8 they would
  // be those of another hub, so the list has to be empty and the button gone.
  refreshFor(7);
  EXPECT_TRUE(CanRead("Freeze"));
  EXPECT_EQ(List().Count(), 7);
  refreshFor(8);
  EXPECT_FALSE(CanRead("Freeze"));
  EXPECT_EQ(List().Count(), 0);
}

// Once the player agrees, the reply closes the panel, changes the hub's status and adds the
// delivery, with no further request needed from the test.
TEST_F(AffiliatePanel, FreezesTheHubAndLeaves) {
  game.Server().Answer("/hub/7/freeze?", DeliveryReply());
  Open().WaitFor("Management fees (12.5%)").Tap("Freeze").WaitFor("Turn CDG into a subsidiary for*900*");
  game.Tap("Yes").Seconds(2);
  EXPECT_FALSE(CanRead("Freeze"));
  EXPECT_EQ(Hub().Status(), HubStatus::BeingFrozen);
  EXPECT_EQ(Single<DataContainer>().DeliveryList().At(0).Id(), 55);
}

TEST_F(AffiliatePanel, AsksNothingOfWhoCantPay) {
  // One dollar more than the player has. The server calls the hub eligible, so it is the game that
  // must stop before asking.
  reply.freezeDetails.freezeCost = 1'000'001;
  Open().Tap("Freeze").Seconds(1);
  EXPECT_FALSE(CanRead("Yes"));
  EXPECT_EQ(Hub().Status(), HubStatus::Normal);
}

TEST_F(AffiliatePanel, ItsButtonOutlivesIt) {
  LinkRoutes();
  const AffiliateAdapterData tree{AffiliateFreezeDetailsDataModel(reply)};
  // Runs the button's action with no panel on the screen. It has to do nothing, neither fail nor
  // send a request.
  std::get<AffiliateButtonModel>(tree.AffiliateCategories()[4]->Elements.at(0)).ClickAction();
  game.Frames(2);
  EXPECT_EQ(game.Server().Count("/resolve"), 0);
}

TEST_F(AffiliatePanel, SaysWhyItIsLocked) {
  // Each of the two switches has its own reason. Without canFreezeHubs the message names the
  // distance still to be reached, and without freezeEnabled it says that nobody can do it now. The
  // same button is tapped both times, so it must read the settings at each tap.
  SetLineDistance({.alertThreshold = 100'000, .freezeEnabled = true});
  TapAccess().WaitFor("*add up to 100,000 km.").Tap("OK");
  SetLineDistance({.canFreezeHubs = true});
  game.Tap("Affiliate").WaitFor("No subsidiaries can be founded at the moment.");
  EXPECT_EQ(game.Server().Count("/freeze"), 0);
}

}  // namespace
