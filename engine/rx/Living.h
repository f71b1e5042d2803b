#pragma once

#include <cstdint>

namespace Engine::Rx {

// The stages, subscriptions and callables that are alive: what a screen or a login leaves behind shows here.
std::int64_t Living();

}  // namespace Engine::Rx
