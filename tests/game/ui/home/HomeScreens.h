/*
 * Builds the home scene for the tests: ShowHome stacks the page, the panels and the popups, and
 * SetAirline passes a made-up profile through the same refresh that fills AirlineInfo.
 */
#pragma once

#include "engine/assets/Layout.h"
#include "engine/ui/Reading.h"
#include "engine/ui/UICanvas.h"
#include "game/world/AirlineInfo.h"
#include "tests/support/GameTest.h"
#include "tests/support/Screens.h"

// The home page with all that belongs to it, as the main scene has it.
struct HomeScreens {
  GameTest game;

  void ShowHome() {
    Put("ui/home/page", 0);
    Put("ui/home/panels", 1);
    Object* popups = Put("ui/popups/frame", 10);
    // The menus live inside the frame's content, so the frame has to be put up first.
    Engine::ShowLayout("ui/home/menus", popups->FindBelow("Content"));
    Put("ui/micro/popups", 20);
    Put("ui/home/backkey", 0);
    game.Frames(2);
  }
  static void SetAirline(const char* name, int stars) {
    APIJSON::AIRLINE::Airline airline;
    airline.profile = Make<APIJSON::AIRLINE::Profile>();
    // The id is fixed; tests vary just the name and the stars.
    airline.profile->id = 7;
    airline.profile->pseudo = name;
    airline.profile->stars = stars;
    airline.profile->picture = "avatar1";
    Single<AirlineInfo>().RefreshAirlineInfo(airline);
  }
};
