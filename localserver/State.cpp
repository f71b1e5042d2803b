#include "localserver/State.h"

#include <openssl/crypto.h>
#include <openssl/evp.h>

#include <algorithm>

#include "engine/base/Ciphers.h"
#include "engine/reflect/Json.h"

namespace Local {

FIELDS_DEFINED(OwnedHub, void, id, iata, boughtAt, price, isFavorite, status)
FIELDS_DEFINED(OwnedRoute, void, id, from, to)
FIELDS_DEFINED(Airline, void, id, name, director, avatar, stars, dollars, researchDollars, zuRedod, travelCards,
               freeAudits, audited, hubs, routes, events, tutorialStep, tutorialStatus)
FIELDS_DEFINED(Account, void, email, password, passwordHash, server, locale, country, wordFilter, isPremium, createdAt,
               airline)
FIELDS_DEFINED(Login, void, email, accessToken, accessUntil, refreshToken, refreshUntil)
FIELDS_DEFINED(ServerStatus, void, id, status)
FIELDS_DEFINED(State, void, begunAt, lastId, servers, accounts, logins)

namespace {

constexpr std::size_t SaltLength = 16;
constexpr std::size_t HashLength = 32;

std::string Derive(std::string_view password, std::string_view salt) {
  constexpr int rounds = 100'000;
  std::string hash(HashLength, '\0');
  PKCS5_PBKDF2_HMAC(password.data(), static_cast<int>(password.size()),
                    reinterpret_cast<const unsigned char*>(salt.data()), static_cast<int>(salt.size()), rounds,
                    EVP_sha256(), static_cast<int>(hash.size()), reinterpret_cast<unsigned char*>(hash.data()));
  return hash;
}

}  // namespace

std::string HashPassword(std::string_view password) {
  const std::string salt = Engine::SecretBytes(SaltLength);
  return Engine::ToBase64(salt + Derive(password, salt));
}

bool IsPassword(std::string_view password, std::string_view hash) {
  const std::string stored = Engine::FromBase64(hash);
  if (stored.size() != SaltLength + HashLength) return false;
  const std::string derived = Derive(password, stored.substr(0, SaltLength));
  return CRYPTO_memcmp(derived.data(), stored.data() + SaltLength, HashLength) == 0;
}

State State::Read(std::string_view json, std::int64_t now) {
  State state = Engine::FromJson<State>(json);
  if (state.begunAt == 0) state.begunAt = now;
  std::vector<Account> accounts;
  accounts.swap(state.accounts);
  for (Account& account : accounts) state.AddAccount(std::move(account), now);
  std::erase_if(state.logins, [&](const Login& login) { return !state.FindAccount(login.email); });
  return state;
}

int State::StatusOf(int server) const {
  const auto found = std::find_if(servers.begin(), servers.end(), [&](const auto& one) { return one.id == server; });
  return found == servers.end() ? 0 : found->status;
}

Account* State::FindAccount(std::string_view email) {
  const auto found = std::find_if(accounts.begin(), accounts.end(),
                                  [&](const Account& one) { return EqualsIgnoringCase(one.email, email); });
  return found == accounts.end() ? nullptr : &*found;
}

Account& State::AddAccount(Account account, std::int64_t now) {
  if (!account.password.empty()) account.passwordHash = HashPassword(account.password);
  account.password.clear();
  if (account.createdAt == 0) account.createdAt = now;
  Airline& airline = account.airline;
  if (airline.id == 0) airline.id = NewId();
  if (airline.name.empty()) airline.name = Format("Airline {0}", airline.id);
  if (airline.director.empty()) airline.director = Format("Director {0}", airline.id);
  for (OwnedHub& hub : airline.hubs) {
    if (hub.id == 0) hub.id = NewId();
    if (hub.boughtAt == 0) hub.boughtAt = now;
  }
  for (OwnedRoute& route : airline.routes) {
    if (route.id == 0) route.id = NewId();
  }
  return accounts.emplace_back(std::move(account));
}

}  // namespace Local
