/*
 * Walks through the founding of an alliance: choosing a country and an airport on the map, then
 * name and acronym, then language and stake. The tests act through the screen and check the
 * payload, the store that the steps fill and from which the request is made. Each test starts with
 * the creation screen open over the map and 400 coins.
 */
#include <gmock/gmock.h>

#include "game/alliances/state/Payloads.h"
#include "game/foundation/reactive/ReactiveVariables.h"
#include "game/ui/inputs/GenericSlider.h"
#include "game/world/ResourcesContainer.h"
#include "tests/game/alliances/map/AllianceWorld.h"

namespace {

using Engine::ReadText;
using testing::ElementsAre;

struct Founding : AllianceWorld {
  Founding() {
    config.languages = {{3, "Deutsch"}, {2, "Bahasa"}, {1, "English"}};
    SetCoins(400);
    ShowOnboarding();
    Named<BooleanReactiveVariable>("alliances/create/isChosen").SetValue(true);
    Named<ScreenElement>("alliances/create/screen").Open(ScreenLayer::Map);
    game.Seconds(1);
  }

  static AlliancesCreatePayloadScriptable& Payload() { return TheStore<AlliancesCreatePayloadScriptable>(); }
  // The country or region and the airport that are chosen, with -1 for what isn't chosen yet.
  static std::pair<int, int> Place() { return {Payload().CountryId(), Payload().HubIdProperty().Value()}; }
  static void SetCoins(int coins) {
    Single<ResourcesContainer>().ZuRedod.SetValue(coins);
    Single<ResourcesContainer>().ActualizeResources();
  }
  void Search(std::string_view text) { game.Type("CountrySearch", text).Player().PressKey(Engine::Key::Enter); }
  void Pick(std::string_view country) {
    // Searches by three letters from within the name, "apa" for Japan, so matches needn't be at
    // the start. The name must not be empty, or substr throws.
    Search(country.substr(1, 3));
    game.Tap(country, "Suggestions").WaitFor("Step 1 of 3");
  }
  void GoToStepTwo() {
    Pick("Japan");
    game.Tap("AirportChoice").Tap("HND*").Tap("ToStepTwo").Type("NameField", "Blue Sky");
  }
};

TEST_F(Founding, TheMapShowsWhatMatchesAndItsMarkersKnowTheirFigures) {
  EXPECT_THAT(Markers(), ElementsAre("CountryMarker", "CountryMarker", "ListMarker"));
  EXPECT_FALSE(CanRead("PlaceTab"));
  Search("FRA");
  EXPECT_THAT(Markers(), ElementsAre("CountryMarker"));
  game.Player().Touch({960, 200});  // closes the suggestions
  game.Tap("CountryMarker").Frames(3);
  EXPECT_TRUE(CanRead("-5%"));
}

TEST_F(Founding, LeavingEndsTheFlightToACountry) {
  const auto& country = Named<AlliancesClusterCountryScriptable>("alliances/state/onboardingCountry").CountryCluster();
  Search("spa");
  game.Tap("Spain").Frames(2);
  // Two frames after the choice the flight is still under way. Four seconds later it must neither
  // have set the country nor opened the first step.
  Named<ScreenElement>("alliances/create/screen").Close();
  game.Seconds(4);
  EXPECT_FALSE(country.Value());
  EXPECT_FALSE(IsOpen("alliances/create/stepOne"));
}

TEST_F(Founding, AnAirportSelectsItsRegionAndStaysChosen) {
  Pick("Brazil");
  EXPECT_EQ(Place(), std::pair(-1, -1));
  game.Tap("AirportChoice").Tap("SSA*").Frames(3);
  EXPECT_EQ(Place(), std::pair(Bahia, 72));
  EXPECT_EQ(ReadText("RegionChoice"), "Bahia");
  EXPECT_TRUE(Works("ToStepTwo"));

  game.Tap("RegionChoice").Tap("Amazonas").Frames(3);
  // Another region drops the airport, which lay in the former one, and without an airport there is
  // no next step.
  EXPECT_EQ(Place(), std::pair(Amazonas, -1));
  EXPECT_FALSE(Works("ToStepTwo"));

  Pick("Brazil");
  game.Frames(3);
  EXPECT_EQ(Place(), std::pair(Amazonas, -1)) << "what the drop-down still shows";

  Pick("France");
  game.Tap("AirportChoice").Tap("CDG*").Frames(3);
  // France has no regions to choose from, so the country itself is the place.
  EXPECT_FALSE(CanRead("RegionChoice"));
  EXPECT_EQ(Place(), std::pair(France, 70));
}

TEST_F(Founding, ProposalsComeOneByOneUntilTheNameChanges) {
  CV_JSON_Alliance::AcronymGeneratorBase proposals;
  proposals.acronyms = {{"BS"}, {"BLU"}, {"BLUE"}};
  Answer("/acronymGenerator", proposals);
  GoToStepTwo();
  game.Tap("Propose").Seconds(1).Tap("Propose");
  // The first tap loads three proposals and takes the first, the second tap takes the next of them
  // without a call. A changed name makes them stale, hence the second call.
  EXPECT_EQ(Payload().Profile().Acronym(), "BLU");
  EXPECT_EQ(game.Server().Count("/acronymGenerator"), 1);
  game.Type("NameField", "Red Sky").Tap("Propose").Seconds(1);
  EXPECT_EQ(game.Server().Count("/acronymGenerator"), 2);
}

TEST_F(Founding, TheFieldsShowWhatWasTypedOnAnEarlierVisit) {
  Payload().Profile().SetAcronym("BS");
  Payload().Profile().SetDescription("By the <b>sea");
  GoToStepTwo();
  EXPECT_TRUE(CanRead("BS"));
  // The tag is shown as it was typed and isn't taken for markup.
  EXPECT_TRUE(CanRead("By the <b>sea"));
}

TEST_F(Founding, TheStakeFollowsTheBalanceAndWhatIsShownIsSent) {
  GoToStepTwo();
  Payload().Profile().SetAcronym("BS");
  game.Tap("ToStepThree").Frames(3);
  EXPECT_TRUE(CanRead("English"));
  // English comes last in the configuration and is chosen nevertheless, without a tap.
  EXPECT_EQ(Payload().GetPayload().languageId, 1);
  EXPECT_EQ(Payload().GetPayload().visibility, "public");

  auto& slider = *Engine::FindAll<GenericSlider>().front();
  // The stake is capped by the balance and by 1000, but never falls below 100, even when only 90
  // are there. That last balance also decides what happens below: 100 can't be paid, so the dialog
  // about missing coins comes instead of the question.
  for (const auto& [balance, most] : {std::pair(400, 400), {5000, 1000}, {90, 100}}) {
    SetCoins(balance);
    game.Seconds(3);
    // Far above every limit, so that the slider's own maximum is what remains.
    slider.SetValue(9999, true);
    EXPECT_EQ(Payload().CVCCostProperty().Value(), most);
  }
  game.Tap("Found").Seconds(1);
  EXPECT_TRUE(IsOpen("ui/dialogs/missing"));
  EXPECT_FALSE(IsOpen("ui/dialogs/confirmation"));
}

}  // namespace
