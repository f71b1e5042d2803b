/*
 * Steps by which a road gives orders to the server and checks the client against it. Orders go
 * through Order, which throws when the server refuses. The expecting steps ask the server again
 * and again until the answer fits, because client and server may need some frames to agree.
 */
#include <chrono>
#include <thread>

#include "engine/host/Road.h"
#include "game/app/LocalServerProcess.h"
#include "game/world/ResourcesContainer.h"
#include "game/world/UserInfoContainer.h"

namespace {

using Engine::Road;
using Engine::Words;

std::string Order(Road& road, const std::vector<std::string>& words) {
  return OrderServer(road.Client().server, words);
}

std::string BalanceMismatch(Road& road) {
  constexpr std::pair<const char*, CurrencyType> currencies[] = {
      {"dollars", CurrencyType::Dollars},
      {"researchDollars", CurrencyType::ResearchDollars},
      {"zuRedod", CurrencyType::ZURedod},
      {"travelCards", CurrencyType::TravelCards},
  };
  const auto& mine = Single<UserInfoContainer>().Airline().Value();
  // Without an airline the text isn't empty, so ExpectBalance goes on waiting rather than passing.
  if (!mine || !mine->profile) return "There is no airline";
  const std::string airline = WriteNumber(mine->profile->id);
  for (const auto& [name, currency] : currencies) {
    const std::string booked = Order(road, {"balance", name, airline});
    const std::string shown = WriteNumber(Single<ResourcesContainer>().GetCurrency(currency).Displayed().Value());
    // Both sides are compared as text, so the ledger must write a number just as WriteNumber does.
    // The first difference ends the search.
    if (shown != booked) return Format("The header shows {0} {1}, the ledger {2}", shown, name, booked);
  }
  return "";
}

// The header counts for a second before it shows a new balance.
void ExpectBalance(Road& road, const Words&) {
  road.Player().WaitUntil([&] { return BalanceMismatch(road).empty(); }, [&] { return BalanceMismatch(road); });
}

void ExpectCount(Road& road, const std::string& what, const Words& words) {
  const auto count = [&] { return Order(road, {what, std::string(words[0])}); };
  // Text is compared with text, so N must be written just as the server writes it.
  road.Player().WaitUntil([&] { return count() == words[1]; },
                          [&] { return Format("The server counts {0} {1} for {2}", count(), what, words[0]); });
}

// "+90s", "+20m", "+3h", "+2d"
void MoveTime(Road& road, const Words& words) {
  constexpr std::pair<char, double> units[] = {{'s', 1}, {'m', 60}, {'h', 3600}, {'d', 86400}};
  const std::string_view span = words[0];
  for (const auto& [unit, seconds] : units) {
    if (!span.starts_with('+') || !span.ends_with(unit)) continue;
    // "+20m" leaves "20", which makes 20 * 60 = 1200 seconds. A negative count is turned down, so
    // time can't go back.
    const auto count = Engine::ParseDouble(span.substr(1, span.size() - 2));
    if (count && *count >= 0) return road.PassTime(*count * seconds);
  }
  throw std::runtime_error("Time moves on by such as +90s, +20m, +3h or +2d");
}

void Crash(Road& road, const Words&) {
  const auto isObeyed = [&](const char* order) {
    try {
      Order(road, {order});
      return true;
    } catch (const std::runtime_error&) {
      return false;
    }
  };
  // A server that has crashed can't answer, so here an answer is the failure.
  if (isObeyed("crash")) throw std::runtime_error("The server lives on");
  // A process takes real time to end.
  const auto end = std::chrono::steady_clock::now() + std::chrono::seconds(30);
  // An obeyed "mend" shows that a server is answering again.
  while (!isObeyed("mend")) {
    if (std::chrono::steady_clock::now() > end) throw std::runtime_error("Nobody starts the server again");
    std::this_thread::sleep_for(std::chrono::milliseconds(50));
    // RunApp's game calls KeepAlive in its everyFrame callback, so without frames its own server
    // would not be started again.
    road.Player().Frames(1);
  }
}

const Engine::RoadSteps serverSteps{
    {"server WORDS...", [](Road& road, const Words& words) { Order(road, words.all); }},
    {"server time SPAN", &MoveTime},
    {"server crash", &Crash},
    {"server expect balance", &ExpectBalance},
    {"server expect calls PATH N", [](Road& road, const Words& words) { ExpectCount(road, "calls", words); }},
    {"server expect bookings PATH N", [](Road& road, const Words& words) { ExpectCount(road, "bookings", words); }},
};

}  // namespace
