#pragma once

#include <string_view>

#include "engine/assets/Layout.h"
#include "engine/ui/Reading.h"
#include "engine/ui/UICanvas.h"

// What tests and benchmarks put before the player, and what he finds there.

// On a canvas of that order, as the main scene has it.
inline Engine::Object* Put(const char* layout, int order) {
  Engine::Object* canvas = Engine::Object::New(layout);
  canvas->Add<Engine::UICanvas>()->SetOrder(order);
  return Engine::ShowLayout(layout, canvas);
}

inline bool CanRead(std::string_view textOrName) { return static_cast<bool>(Engine::FindTarget(textOrName).object); }
