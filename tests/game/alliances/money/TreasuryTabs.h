/*
 * Prepares what the tests of the money tabs share: a clock at ten in the morning of 31 December,
 * the alliance features switched on, 100,000,000 dollars and three members. Open fetches the
 * alliance, writes a scene with the wanted tab and opens its screen on the left panel. Derived
 * fixtures change own or their replies before calling it, since its Refresh is what carries those
 * changes to the client.
 */
#pragma once

#include "game/foundation/text/Clocks.h"
#include "game/ui/navigation/ScreenStack.h"
#include "game/world/LoadingContainer.h"
#include "game/world/ResourcesContainer.h"
#include "tests/game/alliances/state/KnownAlliance.h"

// The director before the tabs about the alliance's money, on the last day of a year.
struct TreasuryTabs : KnownAlliance {
  static constexpr std::int64_t Million = 1'000'000;

  TreasuryTabs() {
    Single<ServerTime>().SetTime(DateTime(2024, 12, 31, 10, 0, 0));
    APIJSON::LOADING::Loading1 switches;
    switches.isAllianceEnabled = true;
    switches.allianceFeaturesEnabled = {true, true, true};
    Single<LoadingContainer>().UpdateLoading1(switches);
    Dollars().SetValueWithoutNotifyNorAnimation(100 * Million);
    own.allianceProfile.money = 1000;

    // Orders and gifts name their buyers by these ids, so an airline that isn't listed here is an
    // unknown member to the tabs.
    CV_JSON_Alliance::MembersListBase members;
    members.allianceMemberList = {{.id = 7, .name = "Doria", .roleId = 0},
                                  {.id = 8, .name = "<b>Ada", .roleId = -1},
                                  {.id = 912, .name = "Émile", .roleId = 30}};
    members.allRolesOfAlliance = own.roles;
    Answer("/memberList/", members);
  }

  // `besides` is what the scene has for that tab.
  void Open(const char* tab, const char* layout, const char* besides = "") {
    Refresh();
    scene = &game.ShowWritten(Format(R"(<object at="fill"><object at="fill">
        <AlliancesTabPage element="alliances/dashboard/{0}Screen" layout="alliances/{1}"/></object>{2}</object>)",
                                     tab, layout, besides));
    Tab(tab).Open(ScreenLayer::LeftPanel);
    game.Frames(20);
  }
  static ScreenElement& Tab(const char* tab) {
    return *Ref(Engine::FindAsset<ScreenElement>(Format("alliances/dashboard/{0}Screen", tab)));
  }

  // As the back key does.
  GameTest& Back() {
    game.WaitForRest();
    Tab("votes").Stack()->PopLast();
    return game;
  }

  static CurrencyResource& Dollars() { return Single<ResourcesContainer>().Dollars; }
  static bool Works(const char* control, const char* row = "") {
    // An empty problem means that the control was found and can be used.
    return Engine::FindTarget(control, {.row = row}).problem.empty();
  }
  std::string Sent(const char* path, const char* field) { return game.Server().Last(path).Field(field); }

  // Set by Open and unset before it. Tests search below it, or destroy it to see what outlives the
  // scene.
  Ref<Object> scene;
};
