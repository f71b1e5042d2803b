/*
 * Records what a funnel does as a list of short texts. The constructor builds a home page and
 * subscribes to its buttons, to the manager's steps and to its events, and each of them appends to
 * the same list, so the order of the texts is the order of the calls. A test starts a funnel made
 * by FunnelOf, taps and waits, and compares what Said hands over.
 */
#pragma once

#include "game/foundation/settings/Connection.h"
#include "game/tutorials/funnels/TeachingFunnelManager.h"
#include "game/ui/navigation/Navigator.h"
#include "tests/support/PopupTest.h"

// A home page with buttons that end steps, and what the funnel on it says of itself.
struct FunnelTest : PopupTest {
  using Funnel = APIJSON::GUIDED_TOUR::Funnel;
  using Step = Funnel::Step;

  FunnelTest() {
    game.AddAsset("test", R"(<assets>
      <StringVariable name="home" value="Home"/>
      <StringVariable name="go" value="Go"/>
      <StringVariable name="stay" value="Stay"/>
    </assets>)");
    // Go and Stay carry a FunnelButton and can therefore end a step. Other has none and stands for
    // whatever a funnel blocks.
    home = &game.ShowWritten(R"(<object name="Home" at="fill">
      <GameScreenView key="test/home"/>
      <TeachingFunnelNextStepActionSetterView/>
      <column at="center" spacing="20">
        <button name="Go" text="Go"><FunnelButton key="test/go"/></button>
        <button name="Stay" text="Stay"><FunnelButton key="test/stay"/></button>
        <button name="Other" text="Other"/>
      </column>
    </object>)");
    for (const char* name : {"Go", "Stay", "Other"}) {
      Button(name).Clicked().Add(lifetime, [this, name] { said.push_back(name); });
    }
    manager.CurrentStepObservable() |
        Subscribe(lifetime, [this](const Step& step) { said.push_back("shown " + WriteNumber(step.id)); });
    manager.CurrentStepReadyToMoveOnObservable() |
        Subscribe(lifetime, [this](const Step& step) { said.push_back("ready " + WriteNumber(step.id)); });
    manager.FunnelEvents() | Subscribe(lifetime, [this](const FunnelEvent& event) {
      // Picked by the number of the state, so the names must keep the order of the enumeration.
      constexpr const char* names[] = {"Starting", "Ending", "Skipped"};
      said.push_back(names[static_cast<int>(event.state)]);
    });
  }

  Engine::Button& Button(std::string_view name) { return home->FindBelow(name)->Require<Engine::Button>(); }

  // On the home page, with the ids 1, 2, 3 ...
  static Funnel FunnelOf(int steps) {
    Funnel funnel;
    funnel.id = 7;
    funnel.label = "lesson";
    for (int id = 1; id <= steps; ++id) {
      Step& step = funnel.steps.emplace_back();
      // Ids count from 1 while the vector counts from 0: steps[1] is the step that reports "shown
      // 2".
      step.id = step.step = id;
      step.screen = "Home";
      step.endStepTrigger = "Go";
    }
    return funnel;
  }
  // Hands the list over and leaves an empty one behind, so reading it twice gives nothing the
  // second time.
  std::vector<std::string> Said() { return std::exchange(said, {}); }
  void Tap(std::string_view button) { game.TapNow(button); }
  // Until the current step can be ended.
  void UntilArmed() { game.Seconds(1.5); }

  Lifetime lifetime;
  std::vector<std::string> said;
  Object* home = nullptr;
  TeachingFunnelManager& manager = TeachingFunnelManager::Instance();
};
