/*
 * Log lines gather in an inbox under its mutex and go to the subscriber once a frame. Each
 * hand-out first takes the whole batch out, so the mutex is free while the observer runs and other
 * threads can go on logging.
 */
#include "game/devtools/LogLines.h"

#include <mutex>
#include <thread>

namespace {

class Inbox : public Engine::LogListener {
 public:
  bool OnLine(const Engine::LogLine& line) override {
    const std::lock_guard lock(_mutex);
    // Otherwise an observer that logs would bring itself a new line each frame, without end.
    if (_handingOutOn != std::this_thread::get_id()) _lines.push_back(line);
    return false;
  }

  void HandOut(const Observer<Engine::LogLine>& observer) {
    for (const Engine::LogLine& line : BeginHandingOut()) observer.Next(line);
    const std::lock_guard lock(_mutex);
    _handingOutOn = {};
  }

 private:
  std::vector<Engine::LogLine> BeginHandingOut() {
    const std::lock_guard lock(_mutex);
    _handingOutOn = std::this_thread::get_id();
    return std::exchange(_lines, {});
  }

  std::mutex _mutex;
  std::vector<Engine::LogLine> _lines;
  std::thread::id _handingOutOn;
};

}  // namespace

Observable<Engine::LogLine> ApplicationLogLines() {
  return Create<Engine::LogLine>([](const Observer<Engine::LogLine>& observer, Lifetime& lifetime) {
    EveryFrame() | Subscribe(lifetime, [observer, inbox = std::make_shared<Inbox>()] { inbox->HandOut(observer); });
  });
}
