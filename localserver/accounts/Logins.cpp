/*
 * Logs players in, registers them and keeps their tokens, of which the state holds nothing but
 * hashes. GiveToken gets a Login row from LogIn or Refresh, fills it with new hashes and times,
 * and sends the plain tokens to the client, which is the one place they can be had from. Later an
 * access token is hashed again and looked up by LoginOfToken, on which both AccountOfToken and
 * DeleteTokens rest. The remaining answers list the games and change the locale, and a hook adds
 * account data to the loading reply.
 */
#include "engine/base/Ciphers.h"
#include "engine/reflect/Json.h"
#include "game/api/PayloadEncryption.h"
#include "game/foundation/settings/ConnectionSettings.h"
#include "game/foundation/text/LocalizationHelper.h"
#include "game/world/records/Account.h"
#include "game/world/records/StartUp.h"
#include "localserver/Answers.h"

namespace Local {
namespace {

namespace USER = APIJSON::USER;

constexpr int UnsupportedGrantType = 3001;
constexpr int InvalidCombination = 3003;
constexpr int InvalidClient = 3005;
constexpr int RefreshTokenExpired = 3009;

constexpr Time AccessLifetime = Hour;
// Counted anew each time GiveToken answers, so a login lives on as long as its client comes back
// within 60 days.
constexpr Time RefreshLifetime = 60 * Day;

// Tokens are kept as hashes, their times are real.
struct Login : Row {
  std::string accessToken;
  Time accessUntil = 0;
  std::string refreshToken;
  Time refreshUntil = 0;

  FIELDS(Login, Row, accessToken, accessUntil, refreshToken, refreshUntil)
};

// Without this a player who begins anew would be logged out by it.
void KeepLogins(const State& state, const Airline& airline, Keepsakes& kept) { kept.Keep(state.AllOf<Login>(airline)); }
HOOK(BeginningAnew, KeepLogins)

const ConnectionSettings& Settings() {
  static const ConnectionSettings settings;
  return settings;
}

// 32 bytes make 64 hexadecimal digits.
std::string NewToken() { return Engine::ToHex(Engine::SecretBytes(32)); }

bool IsLanguage(std::string_view locale) { return !LocalizationHelper::GetLocalLanguageFromWebLocale(locale).empty(); }
int PremiumStatus(const Account& account) { return account.isPremium ? 2 : 0; }

// ---------------------------------------------------------------- Tokens

const Login& LogIn(const Visit& visit) {
  State& state = visit.state;
  const Account* account = FindAccount(state, visit.TextOrEmpty("username"));
  // An unknown e-mail and a wrong password get the same refusal, so the reply doesn't tell them
  // apart.
  if (!account || !IsPassword(visit.TextOrEmpty("password"), account->passwordHash)) {
    throw Refusal(InvalidCombination, "The e-mail or the password is wrong", Unauthorized);
  }
  // Sweeps out the logins that have run out, those of other accounts too.
  for (const Login& old : state.Between(&Login::refreshUntil, 0, state.Now())) state.Remove(old);
  // Blank until GiveToken fills it. No token finds it before that, because a hash from HashSecret
  // isn't empty.
  return state.Add(*account, Login());
}

const Login& Refresh(const State& state, const std::string& refreshToken) {
  const std::string hash = HashSecret(refreshToken);
  for (const Login& login : state.All<Login>()) {
    // Whether the access token has run out doesn't matter here; replacing it is what a refresh is
    // for.
    if (login.refreshToken == hash && login.refreshUntil >= state.Now()) return login;
  }
  throw Refusal(RefreshTokenExpired, "The login has run out", Unauthorized);
}

const Login& LoginOfToken(const State& state, std::string_view accessToken) {
  const std::string hash = HashSecret(accessToken);
  for (const Login& login : state.All<Login>()) {
    if (login.accessToken == hash && login.accessUntil >= state.Now()) return login;
  }
  // Also the answer for a token that a refresh has replaced or whose login was deleted.
  throw Refusal(TokenExpired, "The access token is no longer valid", Unauthorized);
}

void SetLocale(Visit& visit, const std::string& locale) {
  visit.state.Change(visit.Account(), [&](Account& account) { account.locale = locale; });
}

USER::AuthenticatedUser GiveToken(Visit& visit) {
  State& state = visit.state;
  if (visit.TextOrEmpty("client_id") != Settings().clientId ||
      visit.TextOrEmpty("client_secret") != Settings().clientSecret) {
    throw Refusal(InvalidClient, "This client is unknown", Unauthorized);
  }
  const std::string grant = visit.TextOrEmpty("grant_type");
  // With other grants gone, the two choices below can take whatever isn't "password" for a
  // refresh.
  if (grant != "password" && grant != "refresh_token") {
    throw Refusal(UnsupportedGrantType, "This kind of login is unknown", Unauthorized);
  }
  // A refresh token stays the same: the answer that brings a new one could get lost.
  const std::string refreshToken = grant == "password" ? NewToken() : visit.TextOrEmpty("refresh_token");
  // A copy of the row. Its changes count only once it is put back under the same id.
  Login login = grant == "password" ? LogIn(visit) : Refresh(state, refreshToken);
  // Which game it is about is known only now that the login has an airline. A refresh is held up
  // as well.
  RefuseInMaintenance(state, state.Get<Airline>(login.airline));
  // Nobody is the caller of this request yet, and SetLocale, visit.Account() and visit.Airline()
  // below need one.
  visit.caller = login.airline;

  const std::string accessToken = NewToken();
  // Overwrites the hash of the access token before, which thereby stops working even if its hour
  // isn't over.
  login.accessToken = HashSecret(accessToken);
  login.accessUntil = state.Now() + AccessLifetime;
  login.refreshToken = HashSecret(refreshToken);
  login.refreshUntil = state.Now() + RefreshLifetime;
  state.Put(login);
  // A language that the game doesn't speak is passed over here, as it is no reason to refuse a
  // login; UpdateLocale does refuse it.
  if (const std::string locale = visit.TextOrEmpty("locale"); IsLanguage(locale)) SetLocale(visit, locale);

  const Account& account = visit.Account();
  const GameMode& mode = GameModeOf(visit.Airline().game);
  USER::AuthenticatedUser user;
  user.access_token = accessToken;
  // A duration, unlike accessUntil, which is a point in time.
  user.expires_in = AccessLifetime;
  user.refresh_token = refreshToken;
  user.airlineId = visit.caller;
  user.premium.status = PremiumStatus(account);
  user.locale = account.locale;
  user.wordFilter = account.wordFilter;
  user.gameServer = visit.site.address + mode.root;
  // Cut from the hash and not from the token, so it gives nothing of the token away. It changes
  // with each new access token.
  user.sessionId = login.accessToken.substr(0, 16);
  user.multiplier = mode.multiplier;
  return user;
}
ANSWER_ANYBODY("POST /oauth/v2/token", GiveToken)
ANSWER_ANYBODY("GET /oauth/v2/token", GiveToken)

APIJSON::ACCOUNT::DELETE_TOKENS::DeleteTokens DeleteTokens(Visit& visit) {
  // The row holds both tokens, so the refresh token ends along with the access token.
  visit.state.Remove(LoginOfToken(visit.state, visit.request.Query("access_token")));
  return {};
}
ANSWER("POST /account/deleteTokens", DeleteTokens)

// ---------------------------------------------------------------- Before the login

USER::RegisterData ReadRegistration(const std::string& enciphered) {
  // Decipher gives an empty text when it fails, which is no JSON either, so one check covers both
  // failures.
  const auto data = Engine::TryFromJson<USER::RegisterData>(Decipher(enciphered));
  if (!data) throw Refusal("The registration can't be read");
  return *data;
}

void Register(Visit& visit) {
  const USER::RegisterData data = ReadRegistration(visit.Text("data"));
  // Checked before anything is founded, so this refusal leaves no airline behind.
  if (!Contains(data.email, "@") || !IsLongEnough(data.password)) {
    throw Refusal("An account needs an e-mail and a password");
  }
  Airline airline;
  airline.game = GameModeOf(data.gameServerId).id;
  Account account{.email = data.email};
  if (IsLanguage(data.locale)) account.locale = data.locale;
  OpenAccount(visit.state, FoundFirstAirline(visit.state, airline), account, data.password);
}
ANSWER_ANYBODY("POST /register", Register)

USER::ServerList ListServers(Visit& visit) {
  USER::ServerList list;
  for (const GameMode& mode : GameModes()) {
    const auto server = Make<USER::Server>();
    server->id = mode.id;
    server->name = mode.name;
    // True for the first game alone, while the list is still empty.
    server->recommanded = list.serveurList.empty();
    server->status = StatusOfGame(visit.state, mode.id);
    list.serveurList.push_back(server);
  }
  return list;
}
ANSWER_ANYBODY("GET /server/list", ListServers)

void SendNewPassword(Visit&) { throw Refusal("This server can't send e-mails"); }
ANSWER_ANYBODY("POST /regenPassword", SendNewPassword)

void Acknowledge(Visit&) {}
ANSWER_ANYBODY("GET /ping", Acknowledge)
ANSWER("POST /device/update/**", Acknowledge)  // nothing is ever pushed from here, so there is no device to remember

// ---------------------------------------------------------------- The account's settings

void UpdateLocale(Visit& visit) {
  const std::string locale = visit.Text("locale");
  if (!IsLanguage(locale)) throw Refusal("The game doesn't speak this language");
  SetLocale(visit, locale);
}
ANSWER("POST /account/update/locale", UpdateLocale)

void AddAccountToLoading(Visit& visit, APIJSON::LOADING::Loading2& reply) {
  reply.premium.status = PremiumStatus(visit.Account());
  reply.playerCountryCode = visit.Account().country;
}
HOOK(Replying<APIJSON::LOADING::Loading2>, AddAccountToLoading)

}  // namespace

// The same secret has to give the same hash each time, since Refresh and LoginOfToken find a row
// by comparing hashes. A salt as in HashPassword would break that.
std::string HashSecret(std::string_view secret) { return Engine::ToHex(Engine::Sha256(secret)); }

std::string Decipher(const std::string& enciphered) {
  try {
    const auto [cipher, vector] = OpenSSLEncryptionWebAPIUtils::GetCipherAndIvFromFullHashWeb(enciphered);
    return OpenSSLEncryptionUtils::DecryptString(cipher, Settings().prodServerKey, vector);
  } catch (const std::exception&) {  // bad Base64, length or key
    return "";
  }
}

const Account& AccountOfToken(const State& state, std::string_view accessToken) {
  // Works because an account has the id of its airline.
  return state.Get<Account>(LoginOfToken(state, accessToken).airline);
}

}  // namespace Local
