#pragma once

#include "engine/assets/AssetStore.h"
#include "engine/ui/Rect.h"
#include "tests/support/GameTest.h"

// Shows layouts that are written in the test.
struct ControlScreen : testing::Test {
  ControlScreen() {
    std::filesystem::copy("assets", assets, std::filesystem::copy_options::recursive);
    Single<Engine::AssetStore>().SetFolder(assets);
  }
  void Show(const std::string& content) {
    Engine::WriteFile(assets / "test.xml", content);
    game.Show("test");
  }
  template <class T>
  T& The(std::string_view name) {
    for (Engine::Object* root : game.Game().Scenes().Active().Roots()) {
      Engine::Object* found = root->FindBelow(name);
      if (T* component = found ? found->Get<T>() : nullptr) return *component;
    }
    throw std::runtime_error("there is no " + std::string(name));
  }

  GameTest game;
  const Engine::Path assets = game.Folder() / "assets";
};
