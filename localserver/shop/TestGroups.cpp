/*
 * Keeps a list of events for an airline and marks them as its concern in BaseMessage replies. The
 * recipe "testGroups" sets the list, and IsInTestGroup looks for an exact name in it.
 */
#include "localserver/shop/TestGroups.h"

#include <algorithm>

#include "localserver/Answers.h"
#include "localserver/Recipes.h"

namespace Local {
namespace {

// About an airline.
struct TestGroups : Row {
  std::vector<std::string> events;

  FIELDS(TestGroups, Row, events)
};

void JoinTestGroups(State& state, const Airline& airline, const std::vector<std::string>& events) {
  // Replaces the whole list; an empty one leaves all groups.
  state.Change(state.About<TestGroups>(airline), [&](TestGroups& groups) { groups.events = events; });
}
RECIPE("testGroups", Stage::Present, JoinTestGroups)

// The client asks about the events that it knows.
void TellTestGroups(Visit& visit, BaseMessage& reply) {
  for (auto& event : reply.appEvents) {
    // Only raises the flag, never clears it.
    event.isConcerned = event.isConcerned || IsInTestGroup(visit.state, visit.Airline(), event.eventName);
  }
}
HOOK(Replying<BaseMessage>, TellTestGroups)

}  // namespace

bool IsInTestGroup(const State& state, const Airline& airline, std::string_view event) {
  return std::ranges::count(state.About<TestGroups>(airline).events, event) > 0;
}

}  // namespace Local
