#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "engine/assets/Layout.h"
#include "engine/ui/UICanvas.h"
#include "game/ui/navigation/ScreenStack.h"
#include "tests/support/GameTest.h"

// Screens that are nothing but their elements, and layouts of the test's own beside those of the game.
struct TestScreens : testing::Test {
  TestScreens() {
    std::string elements = "<assets><ScreenStack name='main'/>";
    for (const char* name : {"P", "Q", "R", "S", "T"}) {
      elements += Format("<ScreenElement name='{0}' stack='nav/main'/>", name);
    }
    elements += "<CompositeScreenElement name='Both' stack='nav/main' screenElements='nav/Q, nav/R'/></assets>";
    game.AddAsset("nav", elements);
  }

  ScreenElement& Element(std::string_view name) {
    return *Engine::FindAsset<ScreenElement>("nav/" + std::string(name));
  }
  ScreenStack& Stack() { return *Engine::FindAsset<ScreenStack>("nav/main"); }

  // With their flows, the lowest first: "P0 Q1".
  std::string Entries() {
    std::vector<std::string> all;
    for (const auto& entry : Stack().Elements()) {
      all.push_back(Format("{0}{1}", entry.Screen->Name().substr(4), entry.FlowIndex));
    }
    return Join(all, " ");
  }

  Engine::Object& Show(std::string_view layout) {
    Engine::Object& shown = game.ShowWritten(layout);
    game.Frames(1);
    return shown;
  }

  GameTest game;
};
