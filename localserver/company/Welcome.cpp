// A new player names his director and his airline, and leaves the tutorial.
#include "game/world/records/Guidance.h"
#include "localserver/Answers.h"

namespace Local {
namespace {

namespace WELCOME = APIJSON::WELCOME;

// Spaces around the name are cut before it is measured. The length is in UTF-16 units, so a
// character outside the basic plane, such as most emoji, counts as two.
std::string NameIn(const Visit& visit, std::string_view field) {
  constexpr std::size_t longestName = 40;
  const std::string name = Trim(visit.Text(field));
  if (name.empty() || Engine::Utf16Length(name) > longestName) throw Refusal("A name has 1 to 40 characters");
  return name;
}

WELCOME::Company NameDirector(Visit& visit) {
  constexpr std::string_view prefix = "avatar";
  const std::string name = NameIn(visit, "ceoName");
  const std::string picture = visit.Text("ceoAvatar");
  // "avatar12" gives 12. A missing prefix or something other than a number after it gives 0, which
  // is refused.
  const int avatar = picture.starts_with(prefix) ? Engine::ParseInt32(picture.substr(prefix.size())).value_or(0) : 0;
  if (avatar < 1) throw Refusal("There is no such portrait");
  visit.state.Change(visit.Airline(), [&](Airline& airline) {
    airline.director = name;
    airline.avatar = avatar;
  });
  WELCOME::Company reply;
  // Merely a suggestion for the next step: the airline's name is set by NameAirline.
  reply.nameExample = name + " Air";
  return reply;
}
ANSWER("POST /welcome/step1/ceo", NameDirector)

WELCOME::Company NameAirline(Visit& visit) {
  const std::string name = NameIn(visit, "companyName");
  // Airlines of all games are compared. The caller is passed over, so he may send his own name
  // again or change its capitals.
  for (const Airline& other : visit.state.All<Airline>()) {
    if (other.id != visit.caller && EqualsIgnoringCase(other.name, name))
      throw Refusal("Another airline has this name");
  }
  visit.state.Change(visit.Airline(), [&](Airline& airline) { airline.name = name; });
  return {};
}
ANSWER("POST /welcome/companyname", NameAirline)

WELCOME::WelcomeEndResult EndWelcome(Visit& visit) {
  visit.state.Change(visit.Airline(), [](Airline& airline) { airline.tutorialStatus = 0; });
  return {};
}
ANSWER("POST /welcome/end", EndWelcome)

}  // namespace
}  // namespace Local
