#include "engine/ui/Reading.h"
#include "game/foundation/text/Colors.h"
#include "game/ui/network/AirportViews.h"
#include "game/ui/network/RouteViews.h"
#include "game/ui/network/SubsidiaryDisplay.h"
#include "tests/game/ui/home/HomeScreens.h"

namespace {

Engine::Label& LabelOf(const Object& root, std::string_view name) {
  return root.FindBelow(name)->Require<Engine::Label>();
}

TEST(RouteFigures, ShowWhatIsOversoldInRedAndCargoOnlyToThoseWhoFlyIt) {
  GameTest game;
  const Object& view = game.ShowWritten(R"(<object template="ui/network/routedemand"/>)");
  view.Require<RouteDemandView>().Init({-3, 0, 1500, -1});
  EXPECT_EQ(LabelOf(view, "Economy").GetColor(), CVColors::NegativeRedColor);
  EXPECT_EQ(LabelOf(view, "Business").GetColor(), CVColors::PositiveNumberColor);
  EXPECT_EQ(LabelOf(view, "First").Text(), "1,500");
  EXPECT_FALSE(view.FindBelow("Cargo")->Active());

  HomeScreens::SetAirline("Ada Air", 1);
  Single<AirlineInfo>().SetHasCargo(true);
  view.Require<RouteDemandView>().Init({-3, 0, 1500, -1});
  EXPECT_TRUE(view.FindBelow("Cargo")->Active());
  EXPECT_EQ(LabelOf(view, "Cargo").Text(), "-1 t");
}

TEST(RouteFigures, KeepTheirTrendWhenTheServerNamesAnUnknownOne) {
  GameTest game;
  const Object& view = game.ShowWritten(R"(<object template="ui/network/performances"/>)");
  for (const auto& [performance, icon] : {std::pair(-1, "Picto_Value1"), {1, "Picto_Value3"}, {100, "Picto_Value3"}}) {
    view.Require<RoutePerformancesView>().UpdatePerformanceIcon(performance);
    EXPECT_EQ(view.FindBelow("Trend")->Require<Engine::Image>().Sprite()->Name(), icon);
  }
}

TEST(Subsidiary, TakesAwayWhatItsHubMayNotDo) {
  GameTest game;
  const Object& view = game.ShowWritten(R"(<column fit="width height">
    <SubsidiaryDisplay unavalaibleLabels="#Price" objectsToHide="#Sell" collidersToDisable="#TouchGate"/>
    <text name="Price" text="12"/><button name="Sell" text="Sell"/><button text="Plan"><TouchGate/></button>
  </column>)");
  view.Require<SubsidiaryDisplay>().Init(SubsidiaryDisplay::FrozenStatus::BeingFrozen);
  game.Frames(1).Tap("Sell").Tap("Plan");
  view.Require<SubsidiaryDisplay>().Init(SubsidiaryDisplay::FrozenStatus::BeingUnfrozen);
  game.Frames(1);
  EXPECT_EQ(LabelOf(view, "Price").Text(), "Unavailable");
  EXPECT_FALSE(HomeScreens::CanSee("Sell"));
  EXPECT_NE(Engine::FindTarget("Plan").problem, "");
}

}  // namespace
