/*
 * Keeps two processes in step with short text messages over a socket. Whoever acts sends an order
 * and blocks until the other answers "done" or with the text of an error. Both ends read through
 * Hear, which carries out frame and time orders itself and returns only the rest: play orders to
 * Follow, answers to ExpectDone.
 */
#include "engine/host/Partner.h"

#include <sys/socket.h>
#include <unistd.h>

#include <stdexcept>
#include <string_view>

#include "engine/base/Numbers.h"

namespace Engine {
namespace {

constexpr std::string_view FrameOrder = "frame";
constexpr std::string_view TimeOrder = "time ";
constexpr std::string_view PlayOrder = "play ";
constexpr std::string_view Done = "done";

}  // namespace

Partner::Partner(int socket, std::function<void()> frame, std::function<void(double)> passTime)
    : _socket(socket), _frame(std::move(frame)), _passTime(std::move(passTime)) {}
Partner::~Partner() { ::close(_socket); }

// SOCK_SEQPACKET keeps the borders between messages, so one send is one recv and no length need be
// sent. The caller owns both ends until a Partner takes one and closes it.
std::pair<int, int> Partner::MakeSockets() {
  int ends[2];
  if (::socketpair(AF_UNIX, SOCK_SEQPACKET, 0, ends) != 0) throw std::runtime_error("There is no second client");
  return {ends[0], ends[1]};
}

// Without MSG_NOSIGNAL, writing to a client that has gone would raise SIGPIPE and by default end
// this one too. The loss shows in the next Hear instead.
void Partner::Say(const std::string& message) const { ::send(_socket, message.data(), message.size(), MSG_NOSIGNAL); }

std::optional<std::string> Partner::Hear() {
  for (;;) {
    std::string message(1 << 16, '\0');
    const ssize_t length = ::recv(_socket, message.data(), message.size(), 0);
    if (length <= 0) return std::nullopt;
    message.resize(static_cast<std::size_t>(length));
    if (message == FrameOrder) {
      _frame();
    } else if (message.starts_with(TimeOrder)) {
      _passTime(ParseDouble(message.substr(TimeOrder.size())).value_or(0));
    } else {
      return message;
    }
    Say(std::string(Done));
  }
}

void Partner::ExpectDone() {
  const auto answer = Hear();
  if (!answer) throw std::runtime_error("The other client has ended");
  if (*answer != Done) throw std::runtime_error("The other client: " + *answer);
}

void Partner::Frame() {
  Say(std::string(FrameOrder));
  ExpectDone();
}
void Partner::PassTime(double seconds) {
  Say(std::string(TimeOrder) + WriteNumber(seconds));
  ExpectDone();
}
void Partner::Play(int step) {
  Say(std::string(PlayOrder) + WriteNumber(step));
  ExpectDone();
}
void Partner::WaitUntilReady() { ExpectDone(); }

void Partner::Follow(const std::function<void(int)>& play) {
  // Answers the other side's WaitUntilReady, so it must come before any order is heard.
  Say(std::string(Done));
  while (const auto order = Hear()) {
    std::string answer(Done);
    try {
      // A number that can't be read becomes -1, and what play throws goes back as the answer, so
      // this client stays to hear the next order.
      play(ParseInt32(order->substr(PlayOrder.size())).value_or(-1));
    } catch (const std::exception& error) {
      answer = error.what();
    }
    Say(answer);
  }
}

}  // namespace Engine
