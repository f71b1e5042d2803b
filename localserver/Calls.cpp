/*
 * Holds what the answers to calls share: the game modes, the reading of a request and the wrapping
 * of a reply. Accept and Refuse both send their reply through PutIntoEnvelope, which adds the
 * clock and, for a known account, the airline's money, before it becomes JSON.
 */
#include "localserver/Calls.h"

#include "game/foundation/settings/API_CV_Info.h"
#include "game/foundation/settings/ConnectionSettings.h"

namespace Local {
namespace {

// Keeps everything from the first slash on: "host/pro" gives "/pro". An address without a slash
// throws std::out_of_range.
std::string PathOf(const std::string& address) { return address.substr(address.find('/')); }

}  // namespace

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
  throw Refusal(Refused, "There is no such game server");
}

std::string Visit::Parameter(std::string_view name) const {
  const std::string field = request.Field(name);
  return field.empty() ? request.Query(name) : field;
}

// A word that is no number gives 0, but a missing word throws.
int Visit::Number(std::size_t word) const { return Engine::ParseInt32(words.at(word)).value_or(0); }

APIJSON::GLOBAL::DateTime Visit::Date(std::int64_t time) {
  return {DateTime::FromUnixSeconds(time).ToString("yyyy-MM-dd HH:mm:ss")};
}

APIJSON::GLOBAL::DateTime Visit::InGame(std::int64_t time) const {
  // Only the time since begunAt is stretched: with a multiplier of 3, 100 seconds after it show as
  // 300.
  return Date(state.begunAt + (time - state.begunAt) * GameModeOf(account->server).multiplier);
}

void Visit::PutIntoEnvelope(BaseMessage& reply) const {
  reply.irlDateTime = Date(now);
  for (const auto& [name, value] : request.query) {
    if (name == "app_events[]") reply.appEvents.push_back({value, false});
  }
  // What follows reads through account, which is null outside the games.
  if (!account) return;
  reply.inGameDateTime = InGame(now);
  const Local::Airline& airline = Airline();
  reply.ressources = {airline.dollars, airline.researchDollars, airline.zuRedod, airline.travelCards, 0};
}

std::string Visit::Refuse(const Refusal& refusal) const {
  BaseMessage reply;
  reply.errorCode = refusal.errorCode;
  reply.message = reply.fullErrorMessage = refusal.what();
  PutIntoEnvelope(reply);
  return Engine::ToJson(reply);
}

}  // namespace Local
