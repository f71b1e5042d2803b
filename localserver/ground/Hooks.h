#pragma once

#include <vector>

#include "engine/reflect/Fields.h"

namespace Local {

// Where a low room lets the higher ones take part, in no order that they may rely on:
//
//   inline constinit Hook<State&, const Route&> ClosingRoute;  // network/Routes.h, which calls it
//   HOOK(ClosingRoute, UnplanRoute)                            // flying/Weeks.cpp
template <class... Arguments>
class Hook {
 public:
  using Function = void (*)(Arguments...);

  void Add(Function function) { _functions.push_back(function); }
  void operator()(Arguments... arguments) const {
    for (const Function function : _functions) function(arguments...);
  }

 private:
  std::vector<Function> _functions;
};

}  // namespace Local

#define HOOK(hook, ...) AT_SERVER_START(hook.Add(__VA_ARGS__))

#define AT_SERVER_START(...) \
  [[maybe_unused]] static const bool ENGINE_CAT(atServerStart_, __COUNTER__) = (__VA_ARGS__, true);
