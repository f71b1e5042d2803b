/*
 * Turns real time into the time of a game and back, and deals repeatable dice. Both rest on one
 * stored row, which Begin puts: the clocks agree at its `at` and run apart from there by the
 * mode's multiplier. GameTime, RealTime, Dice and SetSeed throw until that row is there.
 */
#include "localserver/ground/State.h"

#include "game/foundation/settings/API_CV_Info.h"
#include "game/foundation/settings/ConnectionSettings.h"

namespace Local {

FIELDS_DEFINED(Party, Row, game)

namespace {

struct Beginning : Row {
  static constexpr int Id = 1;

  Time at = 0;
  std::uint64_t seed = 0;
  std::uint64_t draws = 0;

  FIELDS(Beginning, Row, at, seed, draws)
};

std::string PathOf(const std::string& address) { return address.substr(address.find('/')); }

}  // namespace

APIJSON::GLOBAL::DateTime Date(Time time) { return {DateTime::FromUnixSeconds(time).ToString("yyyy-MM-dd HH:mm:ss")}; }

const std::vector<GameMode>& GameModes() {
  static const std::vector<GameMode> modes = [] {
    const ConnectionSettings settings;
    return std::vector<GameMode>{
        {ServerConstants::ServerProId, settings.proServerName, PathOf(settings.proServerAddress), 1},
        {ServerConstants::ServerMagnateId, settings.magnateServerName, PathOf(settings.magnateServerAddress),
         Tools::Constants::ApiConstants::MagnateMultiplier},
    };
  }();
  return modes;
}

const GameMode& GameModeOf(int id) {
  for (const GameMode& mode : GameModes()) {
    if (mode.id == id) return mode;
  }
  throw Refusal(Format("There is no game server {0}", id));
}

Time State::GameTime(const Party& party, Time real) const {
  const Time begun = BegunAt();
  return begun + (real - begun) * GameModeOf(party.game).multiplier;
}

Time State::RealTime(const Party& party, Time inGame) const {
  const Time begun = BegunAt();
  const int multiplier = GameModeOf(party.game).multiplier;
  const Time passed = inGame - begun;
  // Rounded up, so that the game has reached the asked time: 15 game seconds at a multiplier of 7
  // give 2 + 1 = 3 real ones, as 2 would reach only 14.
  return begun + passed / multiplier + (passed % multiplier > 0 ? 1 : 0);
}

void State::Begin(std::uint64_t seed) { Put(Beginning{{Beginning::Id}, _now, seed}); }
bool State::HasBegun() const { return Find<Beginning>(Beginning::Id) != nullptr; }
Time State::BegunAt() const { return Get<Beginning>(Beginning::Id).at; }

Random State::Dice() {
  const Beginning& beginning = Get<Beginning>(Beginning::Id);
  Change(beginning, [](Beginning& changed) { ++changed.draws; });
  // `beginning` shows the new count, since a row is changed in place: the first draw uses 1. The
  // shift binds before the xor.
  return Random(beginning.seed ^ beginning.draws << 32);
}

// Keeps the clocks' beginning and sets the draws back to 0.
void State::SetSeed(std::uint64_t seed) { Put(Beginning{{Beginning::Id}, BegunAt(), seed}); }

}  // namespace Local
