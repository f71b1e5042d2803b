#pragma once

#include <map>
#include <string>
#include <string_view>
#include <vector>

#include "engine/device/WebRequest.h"

// What tests and roads do to the server's calls, and what they learn of them. They name calls by a path, in which "*"
// stands for a word. It also means all that lies below it, unless it ends in "$".
namespace Local {

class Faults {
 public:
  static constexpr int Always = -1;

  struct Kind {
    std::string_view name;
    Engine::WebReply (*reply)();  // in the place of the server's; none: that one, but late
    bool acts;                    // whether the server does what it was asked before
    int delay;                    // seconds
  };
  static const std::vector<Kind>& Kinds();

  bool Add(std::string path, std::string_view kind, int times);  // false when there is no such fault
  void Clear() { _faults.clear(); }
  const Kind* Take(std::string_view path);

 private:
  struct Fault {
    std::string path;
    const Kind* kind;
    int times;
  };
  std::vector<Fault> _faults;
};

class Tally {
 public:
  void Note(std::string call, const std::string& path, int bookings);

  int Calls(std::string_view path) const { return Sum(path, &Counts::calls); }
  int Bookings(std::string_view path) const { return Sum(path, &Counts::bookings); }
  const std::vector<std::string>& Asked() const { return _asked; }  // "POST /hub/favorite/*", each once

 private:
  struct Counts {
    int calls = 0;
    int bookings = 0;
  };
  int Sum(std::string_view path, int Counts::*count) const;

  std::map<std::string, Counts> _counts;
  std::vector<std::string> _asked;
};

Engine::WebReply ErrorReply(int errorCode, const std::string& message, int httpStatus);

}  // namespace Local
