// The wheel of travel cards: one spin a day, and a second one for an advert. Each of seven days in a row pays more.
#include <algorithm>
#include <array>

#include "game/world/records/BadgeNotifications.h"
#include "game/world/records/MiniGames.h"
#include "localserver/Answers.h"
#include "localserver/Recipes.h"
#include "localserver/agenda/Agenda.h"

namespace Local {
namespace {

namespace WHEEL = APIJSON::WHEELTCGAME;

// Every coin of the wheel is booked under this category, so both spins of a day land in the same
// place.
const Category WheelPrizes{"wheel", "gift", "Wheel of fortune"};

// Indexed by DayOf. The length of this list is also the length of the cycle, and its last entry
// marks the platinum day.
constexpr std::array Multipliers{1.f, 1.2f, 1.4f, 1.6f, 1.8f, 2.f, 3.f};
// Both prize lists need the same length, since PrizesOn picks between them in one expression and
// they must be of one type. A section is an index into them.
constexpr std::array Prizes{3, 8, 2, 12, 5, 20, 4, 30};
constexpr std::array PlatinumPrizes{100, 250, 80, 400, 150, 600, 120, 1200};  // on the last of these days
constexpr int SpinsADay = 2;

// About an airline. Its times are real.
struct WheelOfFortune : Row {
  Time playedAt = 0;
  int daysInARow = 0;             // before today
  std::vector<int> scores;        // of that day
  std::vector<int> nextSections;  // that a state has fixed

  FIELDS(WheelOfFortune, Row, playedAt, daysInARow, scores, nextSections)
};

// As it stands today.
WheelOfFortune WheelOf(const State& state, const Airline& airline) {
  // Works on a copy. The new day exists only in what is returned until Spin puts it into the
  // state, so merely looking at the rules changes nothing.
  WheelOfFortune wheel = state.About<WheelOfFortune>(airline);
  const Time today = state.Today();
  if (wheel.playedAt >= today) return wheel;
  // A last spin yesterday lengthens the row, an older one starts again at 0. Whoever had 2 days
  // before yesterday's spin now has 3, which gives 1.6.
  wheel.daysInARow = wheel.playedAt >= today - Day ? wheel.daysInARow + 1 : 0;
  wheel.scores.clear();
  return wheel;
}

// Wraps after the last multiplier: 6 days before today give index 6 and thus 3.0, while 7 give
// index 0 and 1.0 again.
std::size_t DayOf(const WheelOfFortune& wheel) {
  return static_cast<std::size_t>(wheel.daysInARow) % Multipliers.size();
}
bool IsPlatinum(const WheelOfFortune& wheel) { return DayOf(wheel) == Multipliers.size() - 1; }
std::vector<int> PrizesOn(const WheelOfFortune& wheel) {
  const auto& prizes = IsPlatinum(wheel) ? PlatinumPrizes : Prizes;
  return {prizes.begin(), prizes.end()};
}
// Only the best score of the day counts, not the sum. Scores of 3 and 8 at 1.2 are worth 9.6,
// rounded to 10.
int WorthOf(const WheelOfFortune& wheel) {
  if (wheel.scores.empty()) return 0;
  return Engine::ToInt32(
      Engine::RoundHalfAwayFromZero(static_cast<double>(std::ranges::max(wheel.scores)) * Multipliers[DayOf(wheel)]));
}

WHEEL::RulesResult ExplainWheel(Visit& visit) {
  const WheelOfFortune wheel = WheelOf(visit.state, visit.Airline());
  WHEEL::RulesResult reply;
  reply.rules = {.isAllowToPlay = wheel.scores.empty(),
                 .winnings = PrizesOn(wheel),
                 .hasPlatinium = IsPlatinum(wheel),
                 .multiplierBonus = Multipliers[DayOf(wheel)],
                 .multiplierList = {Multipliers.begin(), Multipliers.end()}};
  return reply;
}
ANSWER("GET /wheelTCGame/rules", ExplainWheel)

// Pays at once; a further spin only what it adds.
WHEEL::PlayResult Spin(Visit& visit, WheelOfFortune wheel) {
  State& state = visit.state;
  const std::vector<int> prizes = PrizesOn(wheel);
  int section = state.Dice().Range(0, static_cast<int>(prizes.size()));
  // A fixed section replaces the roll already made, and each is used up by one spin, the front one
  // first.
  if (!wheel.nextSections.empty()) {
    section = wheel.nextSections.front();
    wheel.nextSections.erase(wheel.nextSections.begin());
  }
  // Has to be taken before the new score goes in. With 8 and then 12 at 1.2 the first spin pays
  // 10, and the second 14 - 10 = 4. A second score that is no better pays 0.
  const int before = WorthOf(wheel);
  // A section outside the list throws here, before anything is booked or stored.
  wheel.scores.push_back(prizes.at(static_cast<std::size_t>(section)));
  // From now on WheelOf sees a spin of today and keeps the scores and the row of days, so the
  // second spin has the same multiplier.
  wheel.playedAt = state.Now();
  Book(state, visit.Airline(), WheelPrizes, WorthOf(wheel) - before,
       {.label = "Wheel of fortune", .currency = CurrencyType::TravelCards});
  state.Put(wheel);
  NoteDone(state, visit.Airline(), "tcwheel_play");

  WHEEL::PlayResult reply;
  // The gain is the bare score of this spin, while keptGain is the best score of the day with its
  // multiplier.
  reply.result = {.isAllowToReplay = std::ssize(wheel.scores) < SpinsADay,
                  .indexScore = section,
                  .multiplierBonus = Multipliers[DayOf(wheel)],
                  .gain = wheel.scores.back(),
                  .keptGain = WorthOf(wheel),
                  .scores = wheel.scores,
                  .keptScore = std::ranges::max(wheel.scores)};
  return reply;
}

WHEEL::PlayResult SpinFirst(Visit& visit) {
  const WheelOfFortune wheel = WheelOf(visit.state, visit.Airline());
  if (!wheel.scores.empty()) throw Refusal("You have already spun the wheel today");
  return Spin(visit, wheel);
}
ANSWER("POST /wheelTCGame/play", SpinFirst)

WHEEL::PlayResult SpinAgain(Visit& visit) {
  const WheelOfFortune wheel = WheelOf(visit.state, visit.Airline());
  if (wheel.scores.empty() || std::ssize(wheel.scores) >= SpinsADay) throw Refusal("There is no further spin today");
  visit.Text("hash");  // of a watched advert
  return Spin(visit, wheel);
}
ANSWER("POST /wheelTCGame/replay", SpinAgain)

void TellOfWheel(Visit& visit, APIJSON::LOADING::BadgeNotification& reply) {
  const WheelOfFortune wheel = WheelOf(visit.state, visit.Airline());
  reply.wheelTCGame = {wheel.scores.empty(), Multipliers[DayOf(wheel)], {Multipliers.begin(), Multipliers.end()}};
}
HOOK(Replying<APIJSON::LOADING::BadgeNotification>, TellOfWheel)

void SetWheelDays(State& state, const Airline& airline, const int& days) {
  state.Change(state.About<WheelOfFortune>(airline), [&](WheelOfFortune& wheel) {
    // Dated a day back, so that WheelOf counts yesterday's spin, adds the one taken off below and
    // clears old scores. With 6 days, 5 are stored and WheelOf gives 6, the platinum day.
    wheel.playedAt = state.Now() - Day;
    wheel.daysInARow = days - 1;
  });
}
RECIPE("wheelDays", Stage::Present, SetWheelDays)

void FixNextSections(State& state, const Airline& airline, const std::vector<int>& sections) {
  // Replaces whatever was still waiting. The sections are indices from 0 to 7, and they stay over
  // the change of day until spun.
  state.Change(state.About<WheelOfFortune>(airline), [&](WheelOfFortune& wheel) { wheel.nextSections = sections; });
}
RECIPE("nextWheelSections", Stage::Present, FixNextSections)

}  // namespace
}  // namespace Local
