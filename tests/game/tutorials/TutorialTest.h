/*
 * Base for the tutorial tests: it prepares an airline with a profile, shows the tutorial above the
 * home page and keeps the TutoManager for the derived fixtures. They jump to a step with Open and
 * compare what the tutorial and the popup manager say about it.
 */
#pragma once

#include "game/tutorials/firstrun/TutoManager.h"
#include "game/ui/home/AndroidExit.h"
#include "game/ui/popups/CVPopupManager.h"
#include "game/world/AirlineInfo.h"
#include "game/world/DUVContainer.h"
#include "game/world/records/Airline.h"
#include "tests/support/PopupTest.h"

// A new player in the first-run tutorial, who can be put before any of its steps.
struct TutorialTest : PopupTest {
  TutorialTest() {
    Put("ui/rewards/popups", 65);
    Put("ui/home/backkey", 0);
    // Set before the page is shown, so that whatever starts with it already finds the player in
    // the tutorial.
    Single<API_CV_Info>().IsInTuto = true;
    APIJSON::AIRLINE::Airline airline;
    airline.profile = Make<APIJSON::AIRLINE::Profile>();
    airline.profile->id = 1;
    airline.profile->picture = "avatar3";
    Single<AirlineInfo>().RefreshAirlineInfo(airline);
    manager = &game.ShowWritten(R"(<object name="Tutorial" at="fill">
        <TutoManager endOfTutoSetup="startup/setups/tutorialEnd" steps="tutorials/firstrun/steps" homepageLayout="#HomePage"/>
        <object template="ui/home/page"/>
      </object>)")
                   .Require<TutoManager>();
  }

  void Open(std::string_view step) {
    manager->SkipToPopup(step);
    game.Seconds(1);
  }
  std::string Step() const { return manager->GetCurrentStepPopupName(); }
  // Asks the popup manager, while Step asks the tutorial; the text is empty when no popup is open.
  static std::string InFront() {
    const auto popup = CVPopupManager::Instance()->CurrentPopupData();
    return popup ? popup->name : "";
  }

  Ref<TutoManager> manager;
};
