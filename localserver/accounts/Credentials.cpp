// A player changes his e-mail or his password, and support staff borrow his account.
#include <openssl/crypto.h>

#include "engine/base/Ciphers.h"
#include "engine/reflect/Json.h"
#include "game/foundation/settings/ConnectionSettings.h"
#include "game/foundation/text/Secrets.h"
#include "game/world/records/Impersonation.h"
#include "localserver/Answers.h"
#include "localserver/world/Tables.h"

namespace Local {
namespace {

// It has the id of its account, and is there while support staff have a password of their own for it.
struct PasswordPutAside : Row {
  std::string passwordHash;
  std::string changeKeyHash;

  FIELDS(PasswordPutAside, Row, passwordHash, changeKeyHash)
};

void KeepCredentials(const State& state, const Airline& airline, Keepsakes& kept) {
  kept.Keep(state.AllOf<Account>(airline));
  kept.Keep(state.AllOf<PasswordPutAside>(airline));
}
HOOK(BeginningAnew, KeepCredentials)

void SetPasswordHash(State& state, const Account& account, const std::string& hash) {
  state.Change(account, [&](Account& changed) { changed.passwordHash = hash; });
}

// ---------------------------------------------------------------- By the player

void UpdatePassword(Visit& visit) {
  static const std::string signingText = ConnectionSettings().passwordSigningText;
  const std::string encoded = visit.Text("newPassword");
  if (visit.Text("hash") != CVTools::HashStringArray({encoded, signingText})) {
    throw Refusal("This password can't be read");
  }
  std::string password;
  try {
    password = Engine::FromBase64(encoded);
  } catch (const std::runtime_error&) {
    throw Refusal("This password can't be read");
  }
  if (!IsLongEnough(password)) throw Refusal("This password is too short");
  SetPasswordHash(visit.state, visit.Account(), HashPassword(password));
  // Else the end of a support login would bring back the one before.
  if (const auto* aside = visit.state.Find<PasswordPutAside>(visit.caller)) {
    visit.state.Change(*aside, [&](PasswordPutAside& kept) { kept.passwordHash = visit.Account().passwordHash; });
  }
}
ANSWER("POST /account/update/password", UpdatePassword)

const Category Registration{"gift.registration", "gift", "Registration"};

bool IsOfGuest(const std::string& email) {
  static const std::string guestDomain = "@" + ConnectionSettings().guestMailDomain;
  return email.ends_with(guestDomain);
}

// The pattern takes time with the square of the length.
bool IsEmailAddress(const std::string& text) {
  constexpr std::size_t longest = 254;
  return text.size() <= longest && Engine::Regex(R"([^@\s]+@[^@\s]+\.[^@\s]+)").MatchesWhole(text);
}

void UpdateEmail(Visit& visit) {
  const std::string email = visit.Text("newEmail");
  // Who could become a guest again would get the gift again.
  if (!IsEmailAddress(email) || IsOfGuest(email)) throw Refusal("This is no e-mail address");
  const Account* holder = FindAccount(visit.state, email);
  if (holder && holder->id != visit.caller) throw Refusal("This e-mail has an account already");
  if (IsOfGuest(visit.Account().email)) {
    Book(visit.state, visit.Airline(), Registration, RegistrationGift, {.label = email});
  }
  visit.state.Change(visit.Account(), [&](Account& account) { account.email = email; });
}
ANSWER("POST /account/update/email", UpdateEmail)

// ---------------------------------------------------------------- The account service

using APIJSON::Impersonate::PasswordChange;

bool IsSecret(std::string_view secret, const std::string& hash) {
  const std::string given = HashSecret(secret);
  return given.size() == hash.size() && CRYPTO_memcmp(given.data(), hash.data(), hash.size()) == 0;
}

bool IsSupportToken(std::string_view token) {
  return std::ranges::any_of(ReadTable("support.csv"),
                             [&](const Cells& agent) { return IsSecret(token, HashSecret(agent[1])); });
}

// Asked twice, as after a lost reply, it still remembers the player's own.
PasswordChange LendPassword(State& state, const Account& account) {
  PasswordChange lent;
  lent.pwd = Engine::ToHex(Engine::SecretBytes(12));
  lent.changekey = Engine::ToHex(Engine::SecretBytes(16));
  const auto* aside = state.Find<PasswordPutAside>(account.id);
  state.Put(PasswordPutAside{
      {account.id, account.airline}, aside ? aside->passwordHash : account.passwordHash, HashSecret(lent.changekey)});
  SetPasswordHash(state, account, HashPassword(lent.pwd));
  return lent;
}

// Nothing to put back is a success: the attempt before has done it.
bool PutPasswordBack(State& state, const Account& account, std::string_view changeKey) {
  const auto* aside = state.Find<PasswordPutAside>(account.id);
  if (!aside) return true;
  if (!IsSecret(changeKey, aside->changeKeyHash)) return false;
  SetPasswordHash(state, account, aside->passwordHash);
  state.Remove(*aside);
  return true;
}

PasswordChange ServeSupport(Visit& visit) {
  if (!IsSupportToken(visit.TextOrEmpty("token"))) return {{.error = "This support token is wrong"}};
  const Account* account = FindAccount(visit.state, visit.TextOrEmpty("email"));
  if (!account) return {{.error = "No account has this e-mail"}};
  const std::string action = visit.TextOrEmpty("action");
  if (action == "login") return LendPassword(visit.state, *account);
  if (action != "end_login") return {{.error = "This action is unknown"}};
  if (PutPasswordBack(visit.state, *account, visit.TextOrEmpty("changekey"))) return {};
  return {{.error = "This change key is wrong"}};
}

// It is no game server, so its replies have no envelope.
Engine::WebReply AnswerSupport(Visit& visit) {
  return Engine::ScriptedWebClient::Reply(Engine::ToJson(ServeSupport(visit)), 200);
}
ANSWER_ANYBODY("POST /accounts", AnswerSupport)

}  // namespace
}  // namespace Local
