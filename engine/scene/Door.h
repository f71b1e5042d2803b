#pragma once

#include <functional>
#include <memory>
#include <type_traits>
#include <utility>
#include <vector>

#include "engine/rx/Lifetime.h"

namespace Engine {

// Where a lower floor asks a higher one. While nobody is behind the door it gives its own answer.
//
//   namespace Doors { inline Door<bool()> GuidedTourInProgress{false}; }
//   Doors::GuidedTourInProgress.Open(Lifetime(), [this] { return _tour != nullptr; });
//   if (Doors::GuidedTourInProgress()) return;
//
// It is a component that opens a door, for its own lifetime; one that must always be there is a resident
// (assets/app/residents.xml).
template <class Signature>
class Door;

template <class R, class... Arguments>
class Door<R(Arguments...)> {
  using Answer = std::function<R(Arguments...)>;
  struct Nothing {};
  using Default = std::conditional_t<std::is_void_v<R>, Nothing, std::decay_t<R>>;

 public:
  Door() = default;
  explicit Door(Default answer) : _default(std::move(answer)) {}
  Door(const Door&) = delete;
  Door& operator=(const Door&) = delete;

  // The latest who opened it and is still there answers.
  void Open(Lifetime& lifetime, Answer answer) {
    auto opened = std::make_shared<const Answer>(std::move(answer));
    _answers.push_back(opened);
    lifetime.OnEnd([this, opened] { std::erase(_answers, opened); });
  }
  bool IsOpen() const { return !_answers.empty(); }

  R operator()(Arguments... arguments) const {
    if (_answers.empty()) {
      if constexpr (std::is_void_v<R>) {
        return;
      } else {
        return _default;
      }
    }
    const auto answer = _answers.back();  // it may close the door
    return (*answer)(std::forward<Arguments>(arguments)...);
  }

 private:
  std::vector<std::shared_ptr<const Answer>> _answers;
  Default _default{};
};

}  // namespace Engine
