/*
 * Logs players in, renews their tokens, fetches the server list and registers guests. Authenticate
 * tries the login that it is given and then, if the password is refused, changed ones that were
 * never answered. A reply that may enter goes through Accept, which fills the shared API_CV_Info
 * with the player's server and tokens, and then through the steps that need them. Register makes
 * up a guest's credentials and stores them, but a login has to follow; until then, awaitsLogin in
 * the shared Registration stays set.
 */
#include "game/api/AuthenticationCalls.h"

#include "engine/base/Ciphers.h"
#include "engine/device/Device.h"
#include "engine/reflect/Json.h"
#include "game/api/CallTemplate.h"
#include "game/api/Doors.h"
#include "game/api/PayloadEncryption.h"
#include "game/api/VersionCode.h"
#include "game/foundation/logging/Logs.h"
#include "game/foundation/logging/WithoutSecrets.h"
#include "game/foundation/settings/API_CV_Info.h"
#include "game/foundation/settings/ConnectionSettings.h"
#include "game/foundation/storage/StoredPreferences.h"
#include "game/foundation/text/Clocks.h"
#include "game/foundation/text/Dates.h"
#include "game/foundation/text/FeatureExceptions.h"
#include "game/foundation/text/LocalizationHelper.h"
#include "game/foundation/text/Secrets.h"
#include "game/foundation/text/Texts.h"
#include "game/services/CrashlyticsCustomKeys.h"
#include "game/services/OneSignalHelper.h"
#include "game/services/TrackingTools.h"
#include "game/world/GuestLogin.h"
#include "game/world/ServerInfoContainer.h"

namespace Api::AuthenticationCalls {

namespace {

// To an address outside the game servers, which gets no token.
template <class T>
WebRequest::Call<T> CallTo(std::function<std::string()> url, const char* id, Engine::HttpMethod method) {
  WebRequest::Request request;
  request.RequestIdentifier = id;
  request.Method = method;
  request.Url = std::move(url);
  return request;
}

// Differences of this clock are the request durations in the tracked events.
double Now() { return Game::Current().Clock().UnscaledTime(); }

}  // namespace

// Before a login there is no game server to ping, so the authentication server is asked instead.
std::string PingUrl() {
  const std::string base =
      AuthenticatedUser::Instance() ? Single<API_CV_Info>().BASE_URL() : API_CV_Info::AUTHENTICATION_URL();
  return base + "/ping";
}

// ---------------------------------------------------------------- What a login brings

namespace {

std::string RootUrlOf(const std::string& gameServer) {
  static const Engine::Regex ipAddress(R"(\b\d{1,3}\.\d{1,3}\.\d{1,3}\.\d{1,3}\b)");
  return (ipAddress.IsIn(gameServer) ? "http://" : "https://") + gameServer;
}

// A locale that can't be used is only logged: the player is already accepted by then, and keeps
// the language that he had.
void SetLanguage(const std::string& webLocale) {
  try {
    Single<Texts>().SetLanguage(LocalizationHelper::GetLocalLanguageFromWebLocale(webLocale));
  } catch (const std::exception&) {
    Logs::Web.Exception(std::current_exception()).Write("Switching languages");
  }
}

}  // namespace

// Makes the user the current one, in memory first and then in the database. OnLoggedIn calls it
// before all else, because later steps read the player's id and the kind of server from
// API_CV_Info.
void Accept(const AuthenticatedUser& user) {
  API_CV_Info& info = Single<API_CV_Info>();
  AuthenticatedUser::SetInstance(user);
  Logs::Web.Write("Registering access tokens");
  info.ROOT_URL = RootUrlOf(user.gameServer);
  info.SESSION_ID = user.sessionId;
  info._access_token = user.access_token;
  info._id_player = user.airlineId;
  info.SetMultiplier(user.multiplier);  // what is stored from here on belongs to that kind of server

  Logs::Web.Write("Insert tokens in database");
  DatabaseHandler::SetAccessToken(user.access_token);
  // While a developer impersonates a player, the stored refresh token has to remain his own.
  // RefreshToken takes the player's from the instance for that time.
  if (!Doors::ImpersonatingThisLogin()) DatabaseHandler::SetRefreshToken(user.refresh_token);
  Doors::EnableProfanityFilter(user.wordFilter);
}

// ---------------------------------------------------------------- Login

namespace {

// Generated guest logins start with "guest", which is how the method is told from a mail login.
// What is in `more` is appended after the three common parameters.
void LogLogin(const std::string& login, double seconds, bool success, AnalyticsParameters more = {}) {
  AnalyticsParameters parameters{
      {"method", Contains(login, "guest") ? "guest" : "mail"}, {"success", success}, {"RequestDuration", seconds}};
  parameters.insert(parameters.end(), more.begin(), more.end());
  TrackingTools::TrackEvent("login", std::move(parameters));
}

void LogLoginFailure(const std::string& login, double seconds, int code, const std::string& message,
                     const std::string& complement = "") {
  LogLogin(login, seconds, false,
           {{"ErrorCode", code}, {"ErrorMessage", WithoutSecrets(message)}, {"ComplementaryInfo", complement}});
}

// Rounds to a tenth before comparing, so that a device slightly below a full size still counts as
// that size: 3960 MB gives 4.0 and ">=4", while 3940 MB gives 3.9 and ">=3".
std::string MemoryClass(int megabytes) {
  const double gigabytes = Engine::RoundHalfToEven(megabytes / 1000.0, 1);
  // From the largest down, since the first size that fits is returned; in the other order
  // everything from 1 upward would be ">=1".
  for (const int size : {4, 3, 2, 1}) {
    if (gigabytes >= size) return ">=" + WriteNumber(size);
  }
  return "<1";
}

// Sends the device's facts twice: as properties of the user, if Firebase is available, and as an
// event in either case. Needs Accept to have run, for the player's id.
void LogUserInfoToAnalytics() {
  const Engine::Device& device = Game::Current().Platform().device;
  const Vector2 size = device.screen.size;
  const std::string resolution = Format("{0}x{1}", size.x, size.y);
  const AnalyticsParameters properties{
      {"Screen_Size", resolution},
      {"Available_RAM", MemoryClass(device.facts.memoryMegabytes)},
      {"Max_Texture_Size", device.facts.largestTexture},
      {"ScreenRatio", WriteNumber(Engine::RoundHalfToEven(size.x / size.y, 2))},
      {"Graphic_API", device.facts.graphicsProcessor},
  };
  const DependencyStatus status = Single<FirebaseCurrentDependencyStatus>().Status();
  if (status == DependencyStatus::Available) {
    AnalyticsService& analytics = Single<AnalyticsService>();
    for (const AnalyticsParameter& property : properties) analytics.SetUserProperty(property.name, property.Text());
    analytics.SetUserProperty("Mode", API_CV_Info::IsSpeed() ? "Magnate" : "Pro");
    analytics.SetUserProperty("PlayerID", WriteNumber(Single<API_CV_Info>()._id_player));
    CrashlyticsCustomKeys::SetResolutionKey(resolution);
    CrashlyticsCustomKeys::SetLocalizationKey(LocalizationHelper::GetUserLanguagePreference());
    CrashlyticsCustomKeys::SetDeviceLocaleKey();
  } else {
    TrackingTools::TrackEvent("FirebaseException", {{"Origin", "Login"}, {"InitResult", "UnavailableOther"}});
  }
  TrackingTools::TrackEvent("UserProperties", properties);
}

struct AcceptedLogin {
  DatabaseHandler::Credentials credentials;
};

// Runs once the server has taken the login and the player has agreed to enter. The login and
// password are those of the attempt that succeeded, which may be a changed pair from Authenticate.
void OnLoggedIn(const AuthenticatedUser& user, const std::string& login, const std::string& password, double seconds) {
  Accept(user);
  SetLanguage(user.locale);  // not with each new token: he may have chosen another one since
  Doors::CheckForAchievements(user);
  Single<AcceptedLogin>().credentials = {login, password};
  // Whichever login was accepted, a registered guest no longer waits for one.
  Single<Registration>().awaitsLogin = false;
  if (!Doors::ImpersonatingThisLogin()) DatabaseHandler::SaveCredentialsIntoLocalDB(login, password);
  CrashlyticsCustomKeys::SetCustomKeySafe(CrashlyticsCustomKeys::Email, login);
  CrashlyticsCustomKeys::SetScreenKey(CrashlyticsCustomKeys::HomeScreen);
  LogLogin(login, seconds, true);
  LogUserInfoToAnalytics();
  Single<ServerInfoContainer>().SetCurrentServer(user.gameServer);
}

// Sorts the server's own error codes by how much notice they deserve: usual ones get a warning, an
// internal error is also reported as an exception, and an unauthorized answer goes to analytics as
// a failed login.
void LoginAPIErrorManagement(const BaseMessage& message, const std::string& login, double seconds) {
  const int code = message.errorCode;
  Registration& guest = Single<Registration>();
  // Among the errors, just a refused combination for the guest's own email ends the wait; after a
  // server error, say, the guest still awaits its login.
  if (code == ServerConstants::InvalidCombination && login == guest.email) guest.awaitsLogin = false;
  // The last test takes in every code from the first constant to the second, so a new code
  // numbered between them would count as usual too.
  const bool isUsual = code == ServerConstants::GameServerIsNotResponding || code == ServerConstants::ServerError ||
                       (code >= ServerConstants::UnsupportedGrantType && code <= ServerConstants::InvalidRefreshToken);
  if (isUsual) {
    Logs::Web.Warning().Write(Format("Error usually not dangerous, with code : {0}", code));
  } else if (code == ServerConstants::CVServerInternalError) {
    Logs::Web.Error().Write("Error code is 10");
    Doors::ReportException(ServerCustomException(
        Format("Server sent error code {0}\nStatus: {1}\nMessage: {2}\nFull error message: {3}", code, message.status,
               WithoutSecrets(message.message), WithoutSecrets(message.fullErrorMessage))));
  } else if (code == ServerConstants::UnauthorizedCode) {
    Logs::Web.Error().Write("Response code is 202");
    LogLoginFailure(login, seconds, 0, message.fullErrorMessage, "Response code is 202");
  } else {
    Logs::Web.Warning().Write(Format("Unhandled error with code : {0}", code));
  }
}

// Only records the failure; the error itself goes on to the subscriber, which is what lets
// Authenticate try the next login. The clauses are tried from the top, so a type derived from
// another one listed here must stay above it.
void OnLoginFailed(const std::exception_ptr& error, const std::string& login, double seconds) {
  try {
    std::rethrow_exception(error);
  } catch (const Engine::JsonError& e) {
    LogLoginFailure(login, seconds, 0, e.what());
  } catch (const WebRequest::ApiException& e) {
    LoginAPIErrorManagement(e.BaseMessage, login, seconds);
  } catch (const Engine::TimeoutException&) {
    LogLoginFailure(login, seconds, ServerConstants::TimeoutCode, "Low Network", "TimeOutCode");
  } catch (const WebRequest::HttpException& e) {
    LogLoginFailure(login, seconds, e.ResponseCode, "HTTPError");
  } catch (...) {
    LogLoginFailure(login, seconds, ServerConstants::TimeoutCode, "Unknown error");
  }
}

// The refusal can arrive as either of two exceptions. Anything else, such as a timeout, says
// nothing about the password and gives false, so Authenticate stops instead of trying other
// logins.
bool IsWrongPassword(const std::exception_ptr& error) {
  try {
    std::rethrow_exception(error);
  } catch (const WebRequest::ApiException& e) {
    return e.BaseMessage.errorCode == ServerConstants::InvalidCombination;
  } catch (const WebRequest::UnauthorizedException& e) {
    return e.Error->errorCode == ServerConstants::InvalidCombination;
  } catch (...) {
    return false;
  }
}

// Sends one login and asks mayEnter before anything of the reply is accepted. If mayEnter fails or
// completes without a value, OnLoggedIn doesn't run, and the current user and tokens stay as they
// were.
Observable<AuthenticatedUser> LogIn(const std::string& login, const std::string& password, bool withLoading,
                                    const std::function<Observable<Unit>(const AuthenticatedUser&)>& mayEnter) {
  auto call = CallTo<AuthenticatedUser>([] { return API_CV_Info::OAUTH_URL() + "?version=" + CV::GetVersionCode(); },
                                        "USER_AuthenticateAPI", Engine::HttpMethod::Post);
  call.ShouldDisplayLoading = withLoading;
  // Until the player agrees, these are still about the airline that he is in.
  call.UpdateResources = false;
  call.UpdateAchievements = false;
  call.Form.Add("client_id", API_CV_Info::CLIENT_ID())
      .Add("client_secret", API_CV_Info::CLIENT_SECRET())
      .Add("grant_type", std::string(API_CV_Info::GRANT_TYPE))
      .Add("username", login)
      .Add("password", password)
      .Add("locale", std::string(LocalizationHelper::GetWebLocaleFromLocalLanguage()))
      .Add("device_id", API_CV_Info::DeviceId());
  const double start = Now();
  return WebRequest::AsObservable(std::move(call)) | FlatMap([=](const AuthenticatedUser& user) {
           // The duration is taken as the reply comes in, so the time that the player spends on
           // the question isn't counted.
           return mayEnter(user) | Map([=, seconds = Now() - start] {
                    OnLoggedIn(user, login, password, seconds);
                    return user;
                  });
         }) |
         Engine::DoOnError([=](const std::exception_ptr& error) { OnLoginFailed(error, login, Now() - start); });
}

}  // namespace

// Tells whether entering this airline would replace the credentials of a guest stored for the same
// kind of server. If the guest's changes lead to airline 7 and the reply names airline 7, nothing
// is lost; if it names airline 9, the guest would be.
bool WouldLoseGuest(bool isSpeed, const std::string& newLogin, int airlineId) {
  const auto stored = isSpeed ? DatabaseHandler::GetSpeedCredentials() : DatabaseHandler::GetProCredentials();
  if (!IsGuestLogin(stored.first) || stored.first == newLogin) return false;
  // The login that he has asked for leads into his own airline, unless it is that of another one of his.
  return DatabaseHandler::AirlineWithChanges(stored.first) != airlineId;
}

// Gives the first login that the server accepts, or the error that ended the attempts. The
// question about the guest is asked between the reply and its acceptance, so a refusal there
// leaves the player where he was.
Observable<AuthenticatedUser> Authenticate(const std::string& login, const std::string& password, bool withLoading,
                                           const GuestQuestion& mayLoseGuest) {
  // Once a guest's own login is refused, none of its changes can cost him anything.
  const auto askIfGuestIsLost = [=, date = Single<GameTime>()](const AuthenticatedUser& user) {
    // A multiplier above 1 means a speed server, so the guest that is looked up is the one stored
    // for the kind of server being entered.
    const bool isSpeed = user.multiplier > 1;
    if (Doors::ImpersonatingThisLogin() || !WouldLoseGuest(isSpeed, login, user.airlineId)) return Just(Unit());
    Single<GameTime>() = date;  // the reply has brought that of the new airline
    return mayLoseGuest(isSpeed);
  };
  Observable<AuthenticatedUser> attempts = LogIn(login, password, withLoading, askIfGuestIsLost);
  // Each round wraps the attempts so far. With changes A and B, a refused password leads to A, and
  // if A is refused too, to B. A timeout at the first login passes through both handlers
  // unchanged, and neither A nor B is sent.
  for (const DatabaseHandler::Credentials& changed : DatabaseHandler::UnansweredChanges({login, password})) {
    attempts = attempts | Catch([=](const std::exception_ptr& error) {
                 return IsWrongPassword(error) ? LogIn(changed.first, changed.second, withLoading, askIfGuestIsLost)
                                               : Fail<AuthenticatedUser>(error);
               });
  }
  return attempts;
}

// After a retry, this is the changed pair that the server took, not the one typed in. The
// reference is to the shared record, so its content changes with the next login; copy it to keep
// it.
const DatabaseHandler::Credentials& AcceptedCredentials() { return Single<AcceptedLogin>().credentials; }

// Only builds the call. Unlike LogIn, it neither sends it nor hands the reply to Accept; that is
// left to the caller.
WebRequest::Call<AuthenticatedUser> RefreshToken() {
  static constexpr CallTemplate query(
      "client_id={0}&client_secret={1}&grant_type=refresh_token&refresh_token={2}&version={3}");
  // A function rather than a finished address, so that the refresh token is read when the address
  // is asked for, not when the call is built.
  const auto url = [] {
    // The stored one is the developer's own then.
    const bool isLent = Doors::ImpersonatingThisLogin() && AuthenticatedUser::Instance();
    const std::string refreshToken =
        isLent ? AuthenticatedUser::Instance()->refresh_token : DatabaseHandler::GetRefreshToken();
    return API_CV_Info::OAUTH_URL() + "?" +
           query.WriteAddress(
               {API_CV_Info::CLIENT_ID(), API_CV_Info::CLIENT_SECRET(), refreshToken, CV::GetVersionCode()});
  };
  auto call = CallTo<AuthenticatedUser>(url, "USER_RefreshToken", Engine::HttpMethod::Get);
  call.Unique = false;
  call.UpdateResources = false;
  call.UpdateAchievements = false;
  return call;
}

// ---------------------------------------------------------------- Servers

Observable<APIJSON::USER::ServerList> ServerList() {
  const auto url = [] { return API_CV_Info::AUTHENTICATION_URL() + "/server/list"; };
  const double start = Now();
  auto call = CallTo<APIJSON::USER::ServerList>(url, "USER_ServerList", Engine::HttpMethod::Get);
  // The list belongs to no airline, so a logout in the meantime need not end the call.
  call.OutlivesLogout = true;
  return WebRequest::AsObservable(std::move(call)) | Do([start](const APIJSON::USER::ServerList& list) {
           // Register looks up its server by name in this container.
           Single<ServerInfoContainer>().SetServers(list);
           Logs::Web.Write(list.GetLog());
           TrackingTools::TrackEvent("ServerList_Success",
                                     {{"success", true}, {"Message", list.GetLog()}, {"RequestTime: ", Now() - start}});
         }) |
         Engine::DoOnError([](const std::exception_ptr& error) {
           TrackingTools::TrackEvent(
               "ServerList_Failure",
               {{"success", false}, {"ResponseState", 0}, {"ErrorMessage", Engine::Describe(error)}});
         });
}

// ---------------------------------------------------------------- Guest accounts

namespace {

// A password is drawn from these four sets. The letters are lower case, y counts as a vowel, and l
// is in neither set.
constexpr std::string_view Punctuation = ".&$+-;,";
constexpr std::string_view Vowels = "aeiouy";
constexpr std::string_view Consonants = "bcdfghjkmnpqrstvwxz";
constexpr std::string_view Digits = "0123456789";

// Below `end`, every number as likely as the next.
unsigned SecretNumber(unsigned end) {
  // The highest multiple of `end` that fits into a byte's 256 values. For 6 it is 252, so bytes
  // 252 to 255 are drawn again and each remainder has 42 bytes; without that, 0 to 3 would come up
  // more often. `end` must be from 1 to 256: 0 would divide by zero, and above 256 this is 0 and
  // the loop never ends.
  const unsigned fair = 256 - 256 % end;
  unsigned byte = 0;
  do {
    byte = static_cast<unsigned char>(Engine::SecretBytes(1)[0]);
  } while (byte >= fair);
  return byte % end;
}

char SecretCharacter(std::string_view from) { return from[SecretNumber(static_cast<unsigned>(from.size()))]; }

}  // namespace

const Registration& LastRegistration() { return Single<Registration>(); }

// The eight random bytes keep two guests apart who register at the same moment, when the time
// alone would give both the same hash.
std::string GenerateGuestEmail() {
  const std::string unique =
      CVTools::HashStringArray({WriteNumber(CVTools::TimeStamp()), Engine::ToHex(Engine::SecretBytes(8))});
  return "guest" + unique + "@" + Single<ConnectionSettings>().guestMailDomain;
}

// Makes 12 characters: ten that can mostly be spoken, then one punctuation mark and one digit, so
// that both kinds are in every password.
std::string GeneratePassword() {
  constexpr std::size_t spokenLength = 10;
  std::string password;
  while (password.size() < spokenLength) {
    // Of the six equally likely kinds, 0 gives punctuation, 1, 3 and 5 a vowel, 2 and 4 a
    // consonant: one in six, a half and a third.
    const unsigned kind = SecretNumber(6);
    password += SecretCharacter(kind == 0 ? Punctuation : kind % 2 == 1 ? Vowels : Consonants);
  }
  password += SecretCharacter(Punctuation);
  password += SecretCharacter(Digits);
  return password;
}

// Makes new credentials as soon as it is called, not when the result is subscribed to. Calling it
// again therefore replaces those of a registration still under way.
Observable<BaseMessage> Register() {
  Registration& registration = Single<Registration>();
  // Replaces the whole record, so awaitsLogin falls back to its default until the server has
  // agreed.
  registration = {.email = GenerateGuestEmail(), .password = GeneratePassword(), .isSpeed = API_CV_Info::IsSpeed()};
  const ConnectionSettings& settings = Single<ConnectionSettings>();
  // If the container has no server of that name, the registration goes out with UnknownServerId.
  const auto server =
      Single<ServerInfoContainer>()[API_CV_Info::IsSpeed() ? settings.magnateServerName : settings.proServerName];
  const int serverId = server ? server->id : ServerConstants::UnknownServerId;

  const APIJSON::USER::RegisterData data{
      .email = registration.email,
      .password = registration.password,
      .locale = std::string(LocalizationHelper::GetWebLocaleFromLocalLanguage()),
      .gameServerId = serverId,
      .additionnalData = CVPlayerPrefs::FbAdditionalData.Value(),
  };
  auto call = CallTo<BaseMessage>(&API_CV_Info::REGISTER_URL, "USER_Register", Engine::HttpMethod::Post);
  call.Form.Add("data",
                OpenSSLEncryptionWebAPIUtils::GetEncryptedFullHash(Engine::ToJson(data), GameServer::Authentification));
  return WebRequest::AsObservable(std::move(call)) | Do([serverId] {
           TrackingTools::TrackEvent("sign_up", "success", true);
           // Nobody else knows them, and the login that follows may fail.
           Registration& guest = Single<Registration>();
           guest.awaitsLogin = true;
           DatabaseHandler::SaveCredentialsIntoLocalDB(guest.email, guest.password);
           // The former account's keys go first; the other way round, the deletion could take the
           // new guest's along.
           CVPlayerPrefs::DeleteAllAccountKeys();
           SettingsPlayerPrefs::SetGuestKey("GUEST");
           CVPlayerPrefs::AddTutorialStartedPrefIfNeeded();
           Single<ServerInfoContainer>().SetCurrentServer(serverId);
           OneSignalHelper::SendTag(OneSignalTags::Guest, "Guest");
         }) |
         Engine::DoOnError([](const std::exception_ptr& error) {
           TrackingTools::TrackEvent("sign_up", {{"success", false}, {"Reason", Engine::Describe(error)}});
         });
}

}  // namespace Api::AuthenticationCalls
