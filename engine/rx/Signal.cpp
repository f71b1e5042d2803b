/*
 * Keeps a signal's subscriptions in one list, which sheds the ended ones at the next Add.
 */
#include "engine/rx/Signal.h"

#include <algorithm>

namespace Engine::Rx {

Subscription SignalActions::Add(Subscription subscription) {
  std::erase_if(_all, [](const Subscription& one) { return one.Ended(); });
  return _all.emplace_back(std::move(subscription));
}

void SignalActions::Clear() {
  // Emptied before the first End, so one that is added meanwhile stays.
  for (Subscription& subscription : std::exchange(_all, {})) subscription.End();
}

std::size_t SignalActions::Count() const {
  return static_cast<std::size_t>(
      std::count_if(_all.begin(), _all.end(), [](const Subscription& one) { return !one.Ended(); }));
}

}  // namespace Engine::Rx
