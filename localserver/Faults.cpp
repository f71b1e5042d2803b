/*
 * Lets a caller plant faults on paths and count what was called. Add stores a fault that points at
 * an entry of Kinds; Take finds the first one that fits a path and uses up one of its times. Tally
 * keeps its counts by exact path and applies a pattern only when a sum is asked for, by the same
 * rule as the faults.
 */
#include "localserver/Faults.h"

#include <algorithm>

#include "engine/reflect/Json.h"
#include "localserver/Answers.h"

namespace Local {
namespace {

using Engine::ScriptedWebClient;

bool Means(std::string_view given, std::string_view path) {
  if (given.ends_with('$')) return Matches(given.substr(0, given.size() - 1), path);
  return Matches(std::string(given) + "/**", path);
}

Engine::WebReply Dropped() { return ScriptedWebClient::Failure("The connection was closed"); }

}  // namespace

Engine::WebReply ErrorReply(int errorCode, const std::string& message, int httpStatus) {
  BaseMessage body;
  body.errorCode = errorCode;
  body.message = body.fullErrorMessage = message;
  return ScriptedWebClient::Reply(Engine::ToJson(body), httpStatus);
}

const std::vector<Faults::Kind>& Faults::Kinds() {
  static const std::vector<Kind> kinds = {
      {"500", [] { return ScriptedWebClient::Reply("<html><body>Internal Server Error</body></html>", 500); }},
      {"202", [] { return ErrorReply(TokenExpired, "Unauthorized", Unauthorized); }},
      {"11", [] { return ErrorReply(TokenExpired, "The access token has expired", 200); }},
      {"12", [] { return ErrorReply(InMaintenance, "The server is in maintenance", 200); }},
      {"drop", &Dropped},
      {"hang", [] { return Engine::WebReply(); }, false, Day},
      {"garbage", [] { return ScriptedWebClient::Reply(R"({"status":1,"message":"half an ans)"); }},
      {"lost", &Dropped, true},
      {"slow", nullptr, true, 5},
  };
  return kinds;
}

bool Faults::Add(std::string path, std::string_view name, int times) {
  const auto kind = std::find_if(Kinds().begin(), Kinds().end(), [&](const Kind& one) { return one.name == name; });
  if (kind == Kinds().end()) return false;
  // A new fault replaces the one with the same path text and goes to the end, so older patterns
  // that fit as well come before it.
  std::erase_if(_faults, [&](const Fault& fault) { return fault.path == path; });
  _faults.push_back({std::move(path), &*kind, times});
  return true;
}

const Faults::Kind* Faults::Take(std::string_view path) {
  for (Fault& fault : _faults) {
    // A fault with 0 times left stays in the list but is passed over; a negative count such as
    // Always is never used up.
    if (fault.times == 0 || !Means(fault.path, path)) continue;
    if (fault.times > 0) --fault.times;
    return fault.kind;
  }
  return nullptr;
}

void Tally::Note(std::string call, const std::string& path, int bookings) {
  if (!std::count(_asked.begin(), _asked.end(), call)) _asked.push_back(std::move(call));
  ++_counts[path].calls;
  _counts[path].bookings += bookings;
}

int Tally::Sum(std::string_view given, int Counts::*count) const {
  int sum = 0;
  for (const auto& [path, counts] : _counts) sum += Means(given, path) ? counts.*count : 0;
  return sum;
}

}  // namespace Local
