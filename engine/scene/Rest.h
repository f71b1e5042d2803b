#pragma once

#include <cstdint>
#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "engine/rx/Lifetime.h"

namespace Engine {

// Whether the screen is at rest, as a person sees it before he taps. Roads and tests wait for it. One a game:
//
//   Single<Rest>().NotWhile(Lifetime(), "the map flies", [this] { return _flight.Running(); });
class Rest {
 public:
  // `what` ends the sentence "The screen doesn't come to rest:". Only for what ends without the player's help.
  void NotWhile(Lifetime& lifetime, std::string what, std::function<bool()> goesOn);
  void BackKeyIsDeafWhile(Lifetime& lifetime, std::string what, std::function<bool()> goesOn);
  // Something has moved in this frame and will soon stop. Short tweens say so by themselves.
  void Stir();

  // Empty when there is none.
  std::string Disturbance() const { return FirstOf(_disturbances); }
  std::string WhyBackKeyIsDeaf() const { return FirstOf(_deafness); }
  bool Stirred() const;  // in the last few frames: one thing often sets the next going

 private:
  struct Reason {
    std::string what;
    std::function<bool()> goesOn;
  };
  using Reasons = std::vector<std::weak_ptr<const Reason>>;
  static void Add(Reasons& reasons, Lifetime& lifetime, Reason reason);
  static std::string FirstOf(const Reasons& reasons);

  Reasons _disturbances;
  Reasons _deafness;
  std::int64_t _stillFrom = 0;  // a frame
};

}  // namespace Engine
