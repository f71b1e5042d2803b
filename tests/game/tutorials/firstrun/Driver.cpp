/*
 * Tests how the tutorial is driven as a whole: where it takes up after a given server step, how it
 * goes back, what a logout clears and how the chosen aircraft is stored. The fixture holds back
 * the replies to the welcome calls, so what is checked comes from the manager alone. StartAt plays
 * the server's part with a step number, and the helpers read which parts of the home page and
 * which currencies can be seen.
 */
#include "game/foundation/settings/Connection.h"
#include "game/ui/Doors.h"
#include "game/ui/home/HeaderResources.h"
#include "game/world/ResourcesContainer.h"
#include "tests/game/tutorials/TutorialTest.h"

namespace {

struct DriverTest : TutorialTest {
  DriverTest() {
    game.Server().Hold("/welcome/");
    Put("tutorials/firstrun/guide", 63);
  }

  void StartAt(int serverStep) {
    manager->StartTuto({.step = serverStep, .status = 1});
    game.Seconds(1);
  }
  static bool IsShown(CurrencyType type) {
    return Single<ResourcesContainer>().GetCurrency(type).VisibilityProperty().Value();
  }
  static bool LeadsToTheShop(CurrencyType type) {
    return RazezurudResourcesViewAccessor::Instance()->GetAddButton(type)->Enabled();
  }
  // As the player sees it, whether it answers or not.
  float Visibility(std::string_view name) const {
    return manager->Object()->FindBelow(name)->Require<Engine::Group>().Alpha();
  }
};

TEST_F(DriverTest, GoesOnWhereTheServerSays) {
  struct Case {
    int serverStep;
    const char* popup;
    bool profile, balances, coins;
  };
  // The starts follow one another on the same manager, so each also has to clear away what the one
  // before has opened. Steps 0 and 1 lead to the same popup, and a number as high as 99 ends at
  // the company name.
  for (const Case& one :
       {Case{0, "Tuto Introduction", false, false, false}, Case{1, "Tuto Introduction", false, false, false},
        Case{2, "Tuto Money Congrats", true, false, false}, Case{3, "Tuto Transition Hub", true, true, false},
        Case{6, "Tuto Transition Line", true, true, false}, Case{7, "Tuto Transition Aircraft", true, true, false},
        Case{13, "Tuto Delivery", true, true, false}, Case{14, "Tuto Transition Planning", true, true, false},
        Case{99, "Tuto Company Name", true, true, false}}) {
    SCOPED_TRACE(one.serverStep);
    StartAt(one.serverStep);
    EXPECT_EQ(InFront(), one.popup);
    // The bool counts as 0 or 1 against the alpha, so a group that is only half faded in fails as
    // well.
    EXPECT_EQ(Visibility("Profile"), one.profile);
    EXPECT_EQ(Visibility("Balances"), one.balances);
    EXPECT_TRUE(IsShown(CurrencyType::Dollars));
    EXPECT_EQ(IsShown(CurrencyType::ZURedod), one.coins);
    EXPECT_EQ(Visibility("LeftShortcuts"), 0);
  }
  EXPECT_EQ(manager->Steps().GetPopupStep("Tuto Introduction"), 1);
  // An unknown name gives -1, which can't be mistaken for a step.
  EXPECT_EQ(manager->Steps().GetPopupStep("Nothing"), -1);
}

TEST_F(DriverTest, GoesBackOnceHoweverOftenItIsAsked) {
  StartAt(3);
  manager->GoToNextSlide();  // keeps the step below it
  game.Seconds(1);
  manager->SkipToPopup("Tuto Countries Hub");
  game.Frames(3);
  manager->GoToPrevSlide();  // while it slides
  // The second call comes while the first is still under way and must be dropped, or the tutorial
  // would land before the continents.
  manager->GoToPrevSlide();
  game.Seconds(3);
  EXPECT_EQ(InFront(), "Tuto Continents Hub");
  EXPECT_EQ(Step(), "Tuto Continents Hub");
  EXPECT_EQ(CVPopupManager::Instance()->NPopupsOpened(), 1);

  manager->GoToPrevSlide();  // nothing waits below
  game.Seconds(2);
  // With no popup left underneath, the step before is opened anew.
  EXPECT_EQ(InFront(), "Tuto Transition Hub");
}

TEST_F(DriverTest, AfterALogoutTheHomePageIsWhole) {
  StartAt(9);
  // These values are set by hand so that each reset can be seen: the flag of the tutorial's end is
  // gone after the logout, the two fields when the next tutorial has begun.
  manager->_hubId = 7;
  manager->_hasSeenExplanations = true;
  TutoManager::SetIsFromTutoEnd(true);
  EXPECT_FALSE(LeadsToTheShop(CurrencyType::Dollars) || LeadsToTheShop(CurrencyType::ZURedod));
  Connection::LogoutSubject().Next();
  game.Seconds(2);
  // During the tutorial the add buttons of both currencies are off; a player who comes next needs
  // them again.
  EXPECT_TRUE(LeadsToTheShop(CurrencyType::Dollars) && LeadsToTheShop(CurrencyType::ZURedod));
  EXPECT_EQ(Visibility("LeftShortcuts"), 1);
  EXPECT_EQ(Visibility("TutorialMap"), 0);
  EXPECT_FALSE(CanRead("Next"));
  EXPECT_FALSE(Doors::ComesFromTutorialEnd());
  EXPECT_EQ(InFront(), "");

  StartAt(3);
  EXPECT_EQ(InFront(), "Tuto Transition Hub");
  EXPECT_EQ(manager->_hubId, -1);
  EXPECT_FALSE(manager->_hasSeenExplanations);
}

TEST_F(DriverTest, TheChosenAircraftOutlivesARestart) {
  EXPECT_FALSE(TutoManager::AircraftSave());
  APIJSON::AIRCRAFTS::Aircraft aircraft;
  aircraft.id = 42;
  // Quotes and a letter outside ASCII have to survive the way into the stored JSON text and back.
  aircraft.name = "Falcon \"Ω\"";
  aircraft.price.final = 12'000'000;
  TutoManager::SetAircraftSave(aircraft);
  ASSERT_TRUE(TutoManager::AircraftSave());
  EXPECT_EQ(*TutoManager::AircraftSave(), aircraft);
  // A text that breaks off counts as no saved aircraft, the same as before the first save, so
  // callers have one case to handle.
  game.Preferences().SetText("tuto_aircraft_save", "{\"id\":");
  EXPECT_FALSE(TutoManager::AircraftSave());
}

}  // namespace
