/*
 * Puts a test into the running game without the real loading. The constructor builds a loading
 * manager whose single setup has no steps, the popups and the object that follows links; Enter and
 * LogOut then move the player in and out as often as a test wants.
 */
#pragma once

#include "game/foundation/settings/Connection.h"
#include "game/foundation/storage/DatabaseHandler.h"
#include "game/foundation/storage/StoredPreferences.h"
#include "game/ui/loading/LoadingPipeline.h"
#include "game/world/AirlineInfo.h"
#include "game/world/LoadingContainer.h"
#include "tests/support/PopupTest.h"

// A game whose loading takes no time, with all small popups.
struct InTheGame : PopupTest {
  using Profile = APIJSON::AIRLINE::Profile;

  InTheGame() {
    // The setup and its manager refer to each other by path. The manager takes the end of this
    // setup for the end of the loading.
    game.AddAsset("test/setups", R"(<assets>
        <LoadingManager name="manager"><endOfLoadingSetups><item value="test/setups/default"/></endOfLoadingSetups></LoadingManager>
        <LoadingSetup name="default" manager="test/setups/manager"/>
      </assets>)");
    DatabaseHandler::InitDatabaseIfNeeded();
    Put("ui/rewards/popups", 65);
    Put("startup/account/popups", 66);
    game.ShowWritten(R"(<object><OriginManager loadingManager="test/setups/manager"/></object>)");
    game.Show("ui/home/backkey").Frames(1);
  }

  void Enter(const Profile& profile = {.id = 42, .money = 1000}) {
    APIJSON::LOADING::Loading1 payload;
    payload.profile = Make<Profile>(profile);
    // Both places get the same payload before the setup starts, so that whoever reacts to the end
    // of the loading finds the player's data.
    Single<LoadingContainer>().UpdateLoading1(payload);
    Single<AirlineInfo>().RefreshAirlineInfoFromLoading1(payload);
    Engine::FindAsset<LoadingSetup>("test/setups/default")->Start() | Subscribe();
    game.Frames(3);
  }
  // Also one that can't be seen. Of several, the one on an active object.
  template <class T>
  static T& Named(std::string_view name) {
    // The first match is kept until one on an active object comes; of several active ones the last
    // wins.
    T* found = nullptr;
    for (T* one : Engine::FindAll<T>(true)) {
      if (one->Object()->Name() == name && (!found || one->Object()->ActiveInHierarchy())) found = one;
    }
    return *Ref(found);
  }
  void LogOut() {
    // The airline is cleared before the logout is announced, so subscribers find nobody in the
    // game. It does not pass through Connection::Logout and its options.
    Single<AirlineInfo>().Clear();
    Connection::LogoutSubject().Next();
    game.Frames(2);
  }
};
