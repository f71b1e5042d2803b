#pragma once

#include <cstdint>
#include <stdexcept>
#include <string>
#include <string_view>
#include <vector>

#include "engine/reflect/Json.h"
#include "localserver/LocalServer.h"
#include "localserver/State.h"

// What the server's calls have in common, and the calls themselves.
namespace Local {

using APIJSON::GLOBAL::BaseMessage;

// One of the two games, each with its own address.
struct GameMode {
  int id = 0;
  std::string name;
  std::string root;    // "/pro"
  int multiplier = 1;  // how much faster its clock runs
};
const std::vector<GameMode>& GameModes();
const GameMode& GameModeOf(int id);

// Ends a call: nothing that it has changed stays.
struct Refusal : std::runtime_error {
  Refusal(int code, const std::string& message, int httpStatus = 200)
      : std::runtime_error(message), errorCode(code), status(httpStatus) {}

  int errorCode;
  int status;
};

// Error codes that clients know.
inline constexpr int InternalError = 10;
inline constexpr int TokenExpired = 11;
inline constexpr int InMaintenance = 12;
inline constexpr int Refused = 20;  // the message tells why
inline constexpr int AllHubsOwned = 306;
inline constexpr int InvalidCombination = 3003;
inline constexpr int InvalidClient = 3005;
inline constexpr int RefreshTokenExpired = 3009;
inline constexpr int UnsupportedGrantType = 3001;
inline constexpr int Unauthorized = 202;  // an HTTP status

// One call while it is answered.
struct Visit {
  const LocalServer::Request& request;
  State& state;
  std::int64_t now;
  const std::string& address;
  Account* account = nullptr;      // who asks; none outside the games
  std::vector<std::string> words;  // those in the place of each "*" of the call's path

  Local::Airline& Airline() const { return account->airline; }
  // Query or form, whichever has it.
  std::string Parameter(std::string_view name) const;
  int Number(std::size_t word) const;

  template <class Reply>
  std::string Accept(Reply reply) const {
    reply.status = 1;
    PutIntoEnvelope(reply);
    return Engine::ToJson(reply);
  }
  std::string Refuse(const Refusal& refusal) const;
  APIJSON::GLOBAL::DateTime InGame(std::int64_t time) const;
  static APIJSON::GLOBAL::DateTime Date(std::int64_t time);

 private:
  void PutIntoEnvelope(BaseMessage& reply) const;
};

using Call = std::string (*)(Visit&);

// Outside the games.
std::string GiveToken(Visit& visit);
std::string Register(Visit& visit);
std::string ListServers(Visit& visit);
std::string Ping(Visit& visit);
std::string SendNewPassword(Visit& visit);
// The account whose access token came with the request.
Account& WhoAsks(const LocalServer::Request& request, State& state, std::int64_t now);

std::string DeleteTokens(Visit& visit);
std::string UpdateDevice(Visit& visit);
std::string UpdateLocale(Visit& visit);

std::string ListAirports(Visit& visit);
std::string ListModels(Visit& visit);
std::string ListLiveries(Visit& visit);
std::string ListHubs(Visit& visit);
std::string ListRoutes(Visit& visit);
std::string ListEvents(Visit& visit);
std::string Load1(Visit& visit);
std::string Load2(Visit& visit);
std::string ShowAirline(Visit& visit);

std::string OfferHubs(Visit& visit);
std::string BuyHub(Visit& visit);
std::string MarkFavorite(Visit& visit);
std::string UnmarkFavorite(Visit& visit);
std::string AuditHub(Visit& visit);
std::string AuditRoute(Visit& visit);

}  // namespace Local
