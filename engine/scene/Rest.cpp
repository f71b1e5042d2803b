/*
 * Collects reasons why the screen isn't at rest or the back key is deaf. Each is held only weakly
 * here, so it vanishes with its lifetime, and the first that still goes on gives the answer.
 */
#include "engine/scene/Rest.h"

#include "engine/scene/Game.h"

namespace Engine {
namespace {

constexpr int FramesBetweenMotions = 6;

}  // namespace

void Rest::NotWhile(Lifetime& lifetime, std::string what, std::function<bool()> goesOn) {
  Add(_disturbances, lifetime, {std::move(what), std::move(goesOn)});
}

void Rest::BackKeyIsDeafWhile(Lifetime& lifetime, std::string what, std::function<bool()> goesOn) {
  Add(_deafness, lifetime, {std::move(what), std::move(goesOn)});
}

// Stirred in frame 100, the screen counts as moving in frames 100 to 105.
void Rest::Stir() { _stillFrom = Game::Current().Clock().Frame() + FramesBetweenMotions; }
bool Rest::Stirred() const { return Game::Current().Clock().Frame() < _stillFrom; }

// The lifetime owns the reason: it may end after the game's singletons.
void Rest::Add(Reasons& reasons, Lifetime& lifetime, Reason reason) {
  std::erase_if(reasons, [](const auto& one) { return one.expired(); });
  auto owned = std::make_shared<const Reason>(std::move(reason));
  reasons.push_back(owned);
  lifetime.OnEnd([owned = std::move(owned)]() mutable { owned.reset(); });
}

std::string Rest::FirstOf(const Reasons& reasons) {
  for (const auto& one : reasons) {
    // The lock keeps the reason alive during the call, even if goesOn ends its lifetime.
    if (const auto reason = one.lock(); reason && reason->goesOn()) return reason->what;
  }
  return "";
}

}  // namespace Engine
