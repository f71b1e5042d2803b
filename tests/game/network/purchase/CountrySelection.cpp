/*
 * Checks the list of a continent's countries: its order, a change of display while elements are
 * still being created, the remembered display and what a tap hands on. The countries come from the
 * world of HubScreens and have to be in it before Open(). Tests let the game run and then read the
 * elements through Shown(), or look at DataFlowManager and the requests that reached the server.
 */
#include "game/network/purchase/CountrySelection.h"

#include "engine/ui/Reading.h"
#include "game/foundation/settings/API_CV_Info.h"
#include "game/ui/dialogs/Loader.h"
#include "game/ui/footers/FooterSwitches.h"
#include "game/ui/popups/PopupOpener.h"
#include "tests/game/network/purchase/HubScreens.h"

namespace {

struct Countries : HubScreens {
  void Open(const std::string& continent) {
    PopupOpener::HashOpenHubPurchaseCountrySelection({{"continent", continent}});
  }
  static std::string Shown() {
    std::vector<std::string> names;
    for (const auto* element : CVPopupManager::Instance()->Object()->GetAllDownward<LineCreationCountryElement>()) {
      names.push_back(Engine::ReadText(*element->Object()));
    }
    return Join(names, ", ");
  }
};

TEST_F(Countries, StandInTheirOrder) {
  Open("europe");
  game.Seconds(2);
  EXPECT_EQ(Shown(), "Andorra, Czechia, France");
}

TEST_F(Countries, AnUnknownContinentHasNone) {
  Open("atlantis");
  game.Seconds(2);
  EXPECT_EQ(Shown(), "");
  EXPECT_FALSE(LoaderUtil::AnyLoading());
}

TEST_F(Countries, TheSwitchWinsOverTheRunningCreation) {
  // Thirty more beside Andorra, Czechia and France make 33. The container has to be updated again,
  // as the fixture did so before they were added.
  for (int i = 10; i < 40; ++i) AddCountry("FR", "Land " + WriteNumber(i), "europe");
  Single<DUVContainer>().UpdateAirports(world);
  Open("europe");
  game.Seconds(0.8);
  const auto count = [] { return Split(Shown(), ", ").size(); };
  // Creation must still be under way here, or the switch would have nothing to interrupt.
  ASSERT_LT(count(), 33u);
  FooterSwitchDisplayButton::OnDisplayChanged()(false);
  game.Frames(5);
  // So few after five frames means the list began anew; 33 at the end means the first run added
  // nothing more.
  EXPECT_LT(count(), 10u);
  game.Seconds(3);
  EXPECT_EQ(count(), 33u);
  EXPECT_FALSE(LoaderUtil::AnyLoading());
}

TEST_F(Countries, AreShownAsThePlayerLeftThem) {
  Open("europe");
  game.Seconds(2).Tap("List").Seconds(1).Tap("Back").Seconds(1);
  Open("asia");
  game.Seconds(2).WaitFor("Cards");
  EXPECT_EQ(SettingsPlayerPrefs::GetPopupDisplayPreference("CountrySelection"), ListDisplayMode::Vertical);
  EXPECT_EQ(Shown(), "Japan");
}

TEST_F(Countries, AChoiceIsRecordedForTheNextScreens) {
  Open("asia");
  game.Seconds(2);
  game.Server().Answer("/hubtobuy/JP", R"({"status":1,"hubs":[]})");
  auto& selection = Single<DataFlowManager>();
  // Set beforehand to show that choosing a country leaves the hub alone, while the aircraft model
  // is reset to -1.
  selection.SelectedHubId = 5;
  game.Tap("Japan").Seconds(1);
  EXPECT_EQ(selection.CountrySelectionTerritory->Name(), "Japan");
  EXPECT_EQ(selection.ReferenceAircraftModelId, -1);
  EXPECT_EQ(selection.SelectedHubId, 5);
  EXPECT_EQ(game.Server().Count("/hubtobuy/JP"), 1);

  // The next list is that of the next country.
  game.Server().Answer("/hubtobuy/FR", R"({"status":1,"hubs":[]})");
  game.Tap("Back").Seconds(1).Tap("Back").Seconds(1);
  Open("europe");
  game.Seconds(2).Tap("France").Seconds(1);
  EXPECT_EQ(game.Server().Count("/hubtobuy/FR"), 1);
}

}  // namespace
