#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

#include "game/world/records/Events.h"

// What the server remembers. Its JSON text is also what somebody writes by hand for it to go on from: whatever is left
// out gets a sensible value, so an account needs no more than its e-mail and password.
namespace Local {

struct OwnedHub {
  int id = 0;
  std::string iata;
  std::int64_t boughtAt = 0;  // like all times here: real ones, seconds since 1970
  std::int64_t price = 0;
  bool isFavorite = false;
  int status = 0;  // frozen or not

  FIELDS_DECLARED(OwnedHub)
};

struct OwnedRoute {
  int id = 0;
  std::string from;  // one of the airline's hubs
  std::string to;

  FIELDS_DECLARED(OwnedRoute)
};

struct Airline {
  int id = 0;
  std::string name;
  std::string director;
  int avatar = 1;
  int stars = 1;
  std::int64_t dollars = 50'000'000;
  std::int64_t researchDollars = 100'000;
  std::int64_t zuRedod = 50;
  std::int64_t travelCards = 10;
  int freeAudits = 3;
  std::vector<std::string> audited;  // airports
  std::vector<OwnedHub> hubs;
  std::vector<OwnedRoute> routes;
  std::vector<APIJSON::EVENT::Event> events;
  int tutorialStep = 0;
  int tutorialStatus = 0;  // not 0 while the player is in the tutorial

  FIELDS_DECLARED(Airline)
};

struct Account {
  std::string email;
  std::string password;  // only in texts written by hand
  std::string passwordHash;
  int server = 1;
  std::string locale = "en";
  std::string country = "GB";
  bool wordFilter = true;
  bool isPremium = false;
  std::int64_t createdAt = 0;
  Local::Airline airline;

  FIELDS_DECLARED(Account)
};

// Tokens are kept as hashes.
struct Login {
  std::string email;
  std::string accessToken;
  std::int64_t accessUntil = 0;
  std::string refreshToken;
  std::int64_t refreshUntil = 0;

  FIELDS_DECLARED(Login)
};

struct ServerStatus {
  int id = 0;
  int status = 0;  // 0 open, 1 closed, 2 in maintenance

  FIELDS_DECLARED(ServerStatus)
};

struct State {
  std::int64_t begunAt = 0;  // when the games' clocks started to run
  int lastId = 1000;
  std::vector<ServerStatus> servers;
  std::vector<Account> accounts;
  std::vector<Login> logins;

  // Throws Engine::JsonError when the text is none.
  static State Read(std::string_view json, std::int64_t now);

  int NewId() { return ++lastId; }
  int StatusOf(int server) const;
  Account* FindAccount(std::string_view email);
  Account& AddAccount(Account account, std::int64_t now);

  FIELDS_DECLARED(State)
};

std::string HashPassword(std::string_view password);
bool IsPassword(std::string_view password, std::string_view hash);

}  // namespace Local
