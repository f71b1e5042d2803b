/*
 * Gives control tests a running game, a way to show a written layout and typed access to its
 * components by object name.
 */
#pragma once

#include "engine/ui/Rect.h"
#include "tests/support/GameTest.h"

// Shows layouts that are written in the test.
struct ControlScreen : testing::Test {
  void Show(const std::string& content) { game.ShowWritten(content); }
  template <class T>
  T& The(std::string_view name) {
    for (Engine::Object* root : game.Game().Scenes().Active().Roots()) {
      Engine::Object* found = root->FindBelow(name);
      // An object without a T doesn't end the search; the next root is tried.
      if (T* component = found ? found->Get<T>() : nullptr) return *component;
    }
    throw std::runtime_error("there is no " + std::string(name));
  }

  GameTest game;
};
