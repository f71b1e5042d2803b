#pragma once

#include <functional>
#include <optional>
#include <string>

namespace Engine {

// A road's other client, which is a process of its own with its own stored data. Both go on frame for frame: whoever
// acts takes the other along.
class Partner {
 public:
  // `socket` leads to it. The other two are this client's share when the other one acts.
  Partner(int socket, std::function<void()> frame, std::function<void(double seconds)> passTime);
  ~Partner();
  Partner(const Partner&) = delete;
  Partner& operator=(const Partner&) = delete;

  // Two ends of one socket, which outlive exec().
  static std::pair<int, int> MakeSockets();
  int Socket() const { return _socket; }

  // For the one who acts. They throw std::runtime_error when the other one fails or has gone.
  void Frame();
  void PassTime(double seconds);
  void Play(int step);
  void WaitUntilReady();  // after its start

  // For the one who is told: says that it is ready, then plays what it is told to until the other one has gone.
  void Follow(const std::function<void(int step)>& play);

 private:
  void Say(const std::string& message) const;
  std::optional<std::string> Hear();  // whatever isn't done on the way; none: nobody is there any more
  void ExpectDone();

  int _socket;
  std::function<void()> _frame;
  std::function<void(double)> _passTime;
};

}  // namespace Engine
