/*
 * Answers the calls about accounts: logging in, refreshing a login, registering, listing the
 * servers and ending a login. GiveToken finds or creates a Login in the shared state, hands its
 * two tokens to the client and keeps only their hashes. A later call brings the access token back,
 * and WhoAsks hashes it to find the login and, through its e-mail, the account. Whatever can't be
 * granted leaves as a thrown Refusal.
 */
#include <algorithm>

#include "engine/base/Ciphers.h"
#include "game/api/PayloadEncryption.h"
#include "game/foundation/settings/API_CV_Info.h"
#include "game/foundation/settings/ConnectionSettings.h"
#include "game/world/records/Account.h"
#include "localserver/Calls.h"

namespace Local {
namespace {

using APIJSON::USER::AuthenticatedUser;

// Both lifetimes are in seconds: one hour, and 60 days, which is 5,184,000.
constexpr std::int64_t AccessLifetime = 3600;
constexpr std::int64_t RefreshLifetime = 60 * 24 * 3600;

// Built at the first call and shared by all later ones.
const ConnectionSettings& Settings() {
  static const ConnectionSettings settings;
  return settings;
}

// 32 random bytes, written as 64 hex digits.
std::string NewToken() { return Engine::ToHex(Engine::SecretBytes(32)); }
// There is no way back from the hash to the token, so a token has to reach the client in the same
// answer that creates it.
std::string HashToken(std::string_view token) { return Engine::ToHex(Engine::Sha256(token)); }

// Returns a reference into the list of logins. The new entry holds only the e-mail, so the caller
// has to fill in tokens and times before the list changes again.
Login& LogIn(const Visit& visit) {
  const std::string email = visit.Parameter("username");
  const Account* account = visit.state.FindAccount(email);
  // An unknown e-mail and a wrong password get the same answer, so it doesn't tell which accounts
  // exist.
  if (!account || !IsPassword(visit.Parameter("password"), account->passwordHash)) {
    throw Refusal(InvalidCombination, "The e-mail or the password is wrong", Unauthorized);
  }
  auto& logins = visit.state.logins;
  // Logins that have run out are cleared here, before the new one is added, so that the returned
  // reference isn't disturbed.
  std::erase_if(logins, [&](const Login& login) { return login.refreshUntil < visit.now; });
  logins.push_back({.email = account->email});
  return logins.back();
}

Login& Refresh(const Visit& visit, const std::string& refreshToken) {
  const std::string hash = HashToken(refreshToken);
  for (Login& login : visit.state.logins) {
    // A login still counts in the very second of refreshUntil, which matches the "<" used when
    // LogIn clears old ones.
    if (login.refreshToken == hash && login.refreshUntil >= visit.now) return login;
  }
  throw Refusal(RefreshTokenExpired, "The login has run out", Unauthorized);
}

APIJSON::USER::RegisterData ReadRegistration(const std::string& enciphered) {
  try {
    // The parameter carries both the cipher text and its initialization vector; the key comes from
    // the settings.
    const auto [cipher, vector] = OpenSSLEncryptionWebAPIUtils::GetCipherAndIvFromFullHashWeb(enciphered);
    return Engine::FromJson<APIJSON::USER::RegisterData>(
        OpenSSLEncryptionUtils::DecryptString(cipher, Settings().prodServerKey, vector));
  } catch (const std::runtime_error&) {  // bad Base64, key or JSON
    throw Refusal(Refused, "The registration can't be read");
  }
}

}  // namespace

std::string GiveToken(Visit& visit) {
  if (visit.Parameter("client_id") != Settings().clientId ||
      visit.Parameter("client_secret") != Settings().clientSecret) {
    throw Refusal(InvalidClient, "This client is unknown", Unauthorized);
  }
  const std::string grant = visit.Parameter("grant_type");
  std::string refreshToken = visit.Parameter("refresh_token");
  if (grant != "password" && grant != "refresh_token") {
    throw Refusal(UnsupportedGrantType, "This kind of login is unknown", Unauthorized);
  }
  // Only the chosen function runs, so a refresh never adds a login.
  Login& login = grant == "password" ? LogIn(visit) : Refresh(visit, refreshToken);
  Account& account = *visit.state.FindAccount(login.email);
  // Checked before any token is written: a refresh turned away here leaves the login's tokens and
  // times as they were.
  if (visit.state.StatusOf(account.server) == ServerConstants::ServerMaintenance) {
    throw Refusal(InMaintenance, "The server is in maintenance");
  }

  // A refresh token stays the same: the answer that brings a new one could get lost.
  if (refreshToken.empty()) refreshToken = NewToken();
  const std::string accessToken = NewToken();
  login.accessToken = HashToken(accessToken);
  login.accessUntil = visit.now + AccessLifetime;
  login.refreshToken = HashToken(refreshToken);
  // Counted from now at each refresh, so a login runs out only after 60 days without one.
  login.refreshUntil = visit.now + RefreshLifetime;
  if (const std::string locale = visit.Parameter("locale"); !locale.empty()) account.locale = locale;

  const GameMode& mode = GameModeOf(account.server);
  AuthenticatedUser user;
  user.access_token = accessToken;
  user.expires_in = AccessLifetime;
  user.refresh_token = refreshToken;
  user.airlineId = account.airline.id;
  user.premium.status = account.isPremium ? 2 : 0;
  user.locale = account.locale;
  user.wordFilter = account.wordFilter;
  user.gameServer = visit.address + mode.root;
  // The first 16 digits of the stored hash, not of the token itself.
  user.sessionId = login.accessToken.substr(0, 16);
  user.multiplier = mode.multiplier;
  user.rules.maintenance = {0, 100};
  visit.account = &account;
  return visit.Accept(user);
}

std::string Register(Visit& visit) {
  const APIJSON::USER::RegisterData data = ReadRegistration(visit.Parameter("data"));
  constexpr std::size_t shortestPassword = 4;
  if (!Contains(data.email, "@") || data.password.size() < shortestPassword) {
    throw Refusal(Refused, "An account needs an e-mail and a password");
  }
  if (visit.state.FindAccount(data.email)) throw Refusal(Refused, "This e-mail has an account already");
  // The result isn't used. The call stands before AddAccount so that anything it throws keeps the
  // account from being created.
  GameModeOf(data.gameServerId);
  visit.state.AddAccount(
      {.email = data.email, .password = data.password, .server = data.gameServerId, .locale = data.locale}, visit.now);
  return visit.Accept(BaseMessage());
}

std::string ListServers(Visit& visit) {
  APIJSON::USER::ServerList list;
  for (const GameMode& mode : GameModes()) {
    const auto server = Make<APIJSON::USER::Server>();
    server->id = mode.id;
    server->name = mode.name;
    // The list is still empty for the first server alone, so that one is recommended.
    server->recommanded = list.serveurList.empty();
    server->status = visit.state.StatusOf(mode.id);
    list.serveurList.push_back(server);
  }
  return visit.Accept(list);
}

std::string Ping(Visit& visit) { return visit.Accept(BaseMessage()); }
std::string SendNewPassword(Visit&) { throw Refusal(Refused, "This server can't send e-mails."); }

Account& WhoAsks(const LocalServer::Request& request, State& state, std::int64_t now) {
  const std::string hash = HashToken(request.Query("access_token"));
  for (const Login& login : state.logins) {
    // The token is compared by its hash, as GiveToken stored it, and is good up to and including
    // accessUntil.
    if (login.accessToken == hash && login.accessUntil >= now) return *state.FindAccount(login.email);
  }
  throw Refusal(TokenExpired, "The access token is no longer valid", Unauthorized);
}

std::string DeleteTokens(Visit& visit) {
  // The reply is written while the login still exists; only then is the login removed.
  std::string reply = visit.Accept(APIJSON::ACCOUNT::DELETE_TOKENS::DeleteTokens());
  const std::string hash = HashToken(visit.request.Query("access_token"));
  std::erase_if(visit.state.logins, [&](const Login& login) { return login.accessToken == hash; });
  return reply;
}

// Nothing is ever pushed from here, so there is no device to remember.
std::string UpdateDevice(Visit& visit) { return visit.Accept(BaseMessage()); }

std::string UpdateLocale(Visit& visit) {
  visit.account->locale = visit.request.Field("locale");
  return visit.Accept(BaseMessage());
}

}  // namespace Local
