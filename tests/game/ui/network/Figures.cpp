/*
 * Shows small layouts in a test game and checks what the network views make of their data: the
 * demand and results of a route, the limits a subsidiary hub puts on a screen, and the favorite
 * star of a hub. Each test makes a GameTest first, shows a layout, hands values to the view and
 * reads labels, sprites and active flags back by element name. The subsidiary tests walk a display
 * through several states, so the order of their Init calls is part of what is tested. The hub
 * tests script the server's answer before the tap that asks for it, then run frames until it has
 * arrived.
 */
#include "engine/ui/Reading.h"
#include "game/foundation/text/Colors.h"
#include "game/foundation/text/Texts.h"
#include "game/ui/network/AirportViews.h"
#include "game/ui/network/RouteViews.h"
#include "game/ui/network/SubsidiaryDisplay.h"
#include "game/world/DUVContainer.h"
#include "tests/game/ui/home/HomeScreens.h"

namespace {

// The name has to exist below root and carry a Label itself, since the pointer found is
// dereferenced without a check.
Engine::Label& LabelOf(const Object& root, std::string_view name) {
  return root.FindBelow(name)->Require<Engine::Label>();
}

TEST(RouteFigures, ShowWhatIsOversoldInRedAndCargoOnlyToThoseWhoFlyIt) {
  GameTest game;
  const Object& view = game.ShowWritten(R"(<object template="ui/network/routedemand"/>)");
  // The figures are for economy, business, first and cargo, in that order. -3 turns red, 0 still
  // gets the positive colour, and 1500 is written with a separator.
  view.Require<RouteDemandView>().Init({-3, 0, 1500, -1});
  EXPECT_EQ(LabelOf(view, "Economy").GetColor(), CVColors::NegativeRedColor);
  EXPECT_EQ(LabelOf(view, "Business").GetColor(), CVColors::PositiveNumberColor);
  EXPECT_EQ(LabelOf(view, "First").Text(), "1,500");
  EXPECT_FALSE(view.FindBelow("Cargo")->Active());

  HomeScreens::SetAirline("Ada Air", 1);
  Single<AirlineInfo>().SetHasCargo(true);
  // The same figures go in again, so only the airline's cargo flag can have brought the row up.
  view.Require<RouteDemandView>().Init({-3, 0, 1500, -1});
  EXPECT_TRUE(view.FindBelow("Cargo")->Active());
  EXPECT_EQ(LabelOf(view, "Cargo").Text(), "-1 t");
}

TEST(RouteFigures, KeepTheirTrendWhenTheServerNamesAnUnknownOne) {
  GameTest game;
  const Object& view = game.ShowWritten(R"(<object template="ui/network/performances"/>)");
  // Only the first entry spells out std::pair: the list takes its type from it and the braced ones
  // are converted. The unknown 100 comes right after 1 because the icon of the call before is
  // expected to stay.
  for (const auto& [performance, icon] : {std::pair(-1, "Picto_Value1"), {1, "Picto_Value3"}, {100, "Picto_Value3"}}) {
    view.Require<RoutePerformancesView>().UpdatePerformanceIcon(performance);
    EXPECT_EQ(view.FindBelow("Trend")->Require<Engine::Image>().Sprite()->Name(), icon);
  }
}

TEST(RouteFigures, TellTheResultOfASubsidiaryByTheDay) {
  GameTest game;
  const Object& view = game.ShowWritten(R"(<object template="ui/network/performances"/>)");
  DUVContainer::Hub hub;
  hub.ben = 4200;
  // The amount stays 4200 throughout, so the status alone decides whether it is told by the day:
  // not yet while the hub is being frozen, but afterwards and during the thaw.
  for (const auto& [status, profit] : {std::pair(SubsidiaryDisplay::FrozenStatus::BeingFrozen, "*4,200"),
                                       {SubsidiaryDisplay::FrozenStatus::Frozen, "*4,200/day"},
                                       {SubsidiaryDisplay::FrozenStatus::BeingUnfrozen, "*4,200/day"}}) {
    hub.SetStatus(status);
    view.Require<RoutePerformancesView>().Init(hub);
    EXPECT_TRUE(CanRead(profit)) << Engine::DescribeScreen();
  }
}

TEST(Subsidiary, TakesAwayWhatItsHubMayNotDo) {
  GameTest game;
  const Object& view = game.ShowWritten(R"(<column fit="width height">
    <SubsidiaryDisplay unavalaibleLabels="#Price" objectsToHide="#Sell" collidersToDisable="#TouchGate"/>
    <text name="Price" text="12"/><button name="Sell" text="Sell"/><button text="Plan"><TouchGate/></button>
  </column>)");
  // A hub that is only being frozen loses nothing yet; the two taps are there to use both buttons
  // before the limits set in.
  view.Require<SubsidiaryDisplay>().Init(SubsidiaryDisplay::FrozenStatus::BeingFrozen);
  game.Frames(1).Tap("Sell").Tap("Plan");
  view.Require<SubsidiaryDisplay>().Init(SubsidiaryDisplay::FrozenStatus::BeingUnfrozen);
  game.Frames(1);
  EXPECT_EQ(LabelOf(view, "Price").Text(), "Unavailable");
  EXPECT_FALSE(CanRead("Sell"));
  // Sell is gone from the screen, whereas Plan is still there to be found but reports a reason why
  // it can't be touched.
  EXPECT_NE(Engine::FindTarget("Plan").problem, "");
}

TEST(Subsidiary, GivesBackWhatItTookButKeepsWhatTheScreenHasSetSince) {
  using enum SubsidiaryDisplay::FrozenStatus;
  GameTest game;
  const Object& view = game.ShowWritten(R"(<column fit="width height">
    <AircraftDetailsSubsidiaryDisplay unavalaibleLabels="#Price, #Tax" objectsToHide="#Sell" objectsToShow="#Badge"
        collidersToDisable="#TouchGate" togglersToDisable="#Audit" greyedOutText="#Profit" checkA="#A" checkD="#D" roi="#Roi"/>
    <text name="Price" text="12"/><text name="Tax" text="3"/><text name="Profit" text="4"/><text name="Badge" text="Frozen"/>
    <text name="A" text="a"/><text name="D" text="d"/><text name="Roi" text="7" color="bad"/>
    <button name="Sell" text="Sell"/><button text="Plan"><TouchGate/></button>
    <button name="Audit" text="Audit"><UIElementToggler/></button>
  </column>)");
  // Asked for by the base type although the layout holds an AircraftDetailsSubsidiaryDisplay, so
  // the extra work of the derived display has to happen through the same Init.
  auto& display = view.Require<SubsidiaryDisplay>();
  display.Init(Normal);
  EXPECT_TRUE(view.FindBelow("Badge")->Active());  // nothing was applied, so nothing changes
  // Off has to be the state before the first limit is applied: Frozen may then show the badge, and
  // the return to Normal must hide it again.
  view.FindBelow("Badge")->SetActive(false);

  display.Init(Frozen);
  // Two limiting states in a row. If the second call noted the label texts anew, it would remember
  // the replacement, and Tax could not come back as 3.
  display.Init(BeingUnfrozen);
  EXPECT_EQ(LabelOf(view, "Profit").GetColor(), CVColors::BaseGreyedOutColor);
  EXPECT_EQ(LabelOf(view, "A").Text(), Translation("BaseTranslation/CheckA"));
  EXPECT_EQ(LabelOf(view, "Roi").GetColor(), Color::White());
  EXPECT_FALSE(view.FindBelow("Audit")->Require<Engine::Button>().Interactable());

  // The screen writes to Price and Profit while the limits hold. These newer values must win over
  // the remembered 12 and the old colour, while the untouched Tax gets its 3 back.
  LabelOf(view, "Price").SetText("99");
  LabelOf(view, "Profit").SetColor(CVColors::PositiveNumberColor);
  display.Init(Normal);
  game.Frames(1).Tap("Sell").Tap("Plan").Tap("Audit");
  EXPECT_EQ(LabelOf(view, "Price").Text(), "99");
  EXPECT_EQ(LabelOf(view, "Price").Alpha(), 1);
  EXPECT_EQ(LabelOf(view, "Tax").Text(), "3");
  EXPECT_EQ(LabelOf(view, "Profit").GetColor(), CVColors::PositiveNumberColor);
  EXPECT_EQ(LabelOf(view, "A").Text(), "a");
  EXPECT_FALSE(view.FindBelow("Badge")->Active());
}

// The caller gets the same pointer that goes into the list, and can read the favorite state from
// it later. The id 7 is what the request paths in the tests end with.
Ptr<DUVContainer::Hub> AddHub() {
  const auto hub = Make<DUVContainer::Hub>();
  hub->id = 7;
  APIJSON::DUV_HUBS::HubsListResult hubs;
  hubs.hubList = {hub};
  Single<DUVContainer>().UpdateHubs(hubs);
  return hub;
}

TEST(HubFavorite, ChangesOnlyWhenTheServerAgrees) {
  GameTest game;
  const auto hub = AddHub();
  const Object& view = game.ShowWritten(R"(<object template="ui/network/favorite"/>)");
  game.Tap("Favorite");  // of no hub yet
  view.Require<HubFavoriteToggle>().Init(*hub);

  game.Server().Answer("/hub/favorite/7", R"({"status":1})");
  game.Tap("Favorite").Frames(5);
  EXPECT_TRUE(hub->IsFavorite().Value());
  EXPECT_TRUE(view.FindBelow("Star")->Active());

  game.ExpectError("Not now");
  // Status 0 is a refusal: the star must stay lit, the pending mark must go, and the button must
  // be usable for another try.
  game.Server().Answer("/hub/unfavorite/7", R"({"status":0,"message":"Not now"})");
  game.Tap("Favorite").Frames(5);
  EXPECT_TRUE(view.FindBelow("Star")->Active());
  EXPECT_FALSE(view.FindBelow("Pending")->Active());
  EXPECT_TRUE(view.Require<Engine::Button>().Interactable());
  // The removal has a path of its own, so this counts just the one request that was agreed to.
  EXPECT_EQ(game.Server().Count("/hub/favorite/7"), 1);
}

TEST(HubFavorite, StaysOneWhenItsPageClosesBeforeTheAnswer) {
  GameTest game;
  const auto hub = AddHub();
  Object& view = game.ShowWritten(R"(<object template="ui/network/favorite"/>)");
  view.Require<HubFavoriteToggle>().Init(*hub);

  game.Server().Answer("/hub/favorite/7", R"({"status":1})");
  // Holding the answer back lets the view be destroyed between request and reply. The reply must
  // then still reach the hub, with no view left to pass it on.
  game.Server().Hold();
  game.Tap("Favorite").Frames(2);
  view.Destroy();
  game.Frames(2);
  game.Server().Release();
  game.Frames(5);
  EXPECT_TRUE(hub->IsFavorite().Value());
}

}  // namespace
