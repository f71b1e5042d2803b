#pragma once

#include <exception>
#include <optional>
#include <stdexcept>
#include <string>

#include "game/foundation/text/LocalizedString.h"
#include "game/world/records/Envelope.h"

namespace ServerConstants {

inline constexpr int RequestErrorStatus = 0;
inline constexpr int RequestSuccessStatus = 1;
inline constexpr int ObjectiveRequestSuccess = 1;
inline constexpr int HubPurchasedNoErrorCode = 0;
inline constexpr int GameServerIsNotResponding = 1;
inline constexpr int CVServerInternalError = 10;
inline constexpr int TokenExpiredCode = 11;
inline constexpr int AuthMaintenanceCode = 12;
inline constexpr int UnauthorizedCode = 202;  // a status of HTTP
inline constexpr int TimeoutCode = 408;
inline constexpr int Timeout = 18;  // seconds
inline constexpr int CannotCreateRouteFromBeingAffiliatedHub = 321;

// What the login endpoint refuses with.
inline constexpr int UnsupportedGrantType = 3001;
inline constexpr int MissingParameters = 3002;
inline constexpr int InvalidCombination = 3003;
inline constexpr int InvalidRequest = 3004;
inline constexpr int InvalidClient = 3005;
inline constexpr int UnauthorizedClient = 3006;
inline constexpr int InvalidScope = 3007;
inline constexpr int ClientNotFound = 3008;
inline constexpr int RefreshTokenExpired = 3009;
inline constexpr int MissingParameter = 3010;
inline constexpr int RedirectURIRequired = 3011;
inline constexpr int InvalidCode = 3012;
inline constexpr int RedirectURIMismatch = 3013;
inline constexpr int AuthorizationCodeExpired = 3014;
inline constexpr int ClientSecretMandatory = 3015;
inline constexpr int InvalidGrant = 3016;
inline constexpr int MissingRefreshToken = 3017;
inline constexpr int InvalidRefreshToken = 3018;
inline constexpr int ServerError = 3100;

inline constexpr int RequestErrorNameNickNameIncorrect = 11103;
inline constexpr int SpeedUpReducedTimeError = 100100;
inline constexpr int SpeedUpEventValidationError = 100101;
inline constexpr int AircraftHasPersonalLiveryAndCannotBePutInAuctionError = 170014;
inline constexpr int FunnelStepNotValidatedError = 180007;
inline constexpr int FunnelStepNotValidatedDuringStepValidationError = 180010;

}  // namespace ServerConstants

namespace API_CV::Utilities {

// What error tracking is told of an exception.
class IDebugTrackingException {
 public:
  virtual ~IDebugTrackingException() = default;
  virtual std::string TrackingCode() const = 0;
  virtual std::string TrackingMessage() const = 0;
};

}  // namespace API_CV::Utilities

namespace Api::WebRequest {

using API_CV::Utilities::IDebugTrackingException;
using APIJSON::GLOBAL::BaseMessage;

// The server can't be reached. A call that takes too long fails with its base.
class TimeoutException : public Engine::TimeoutException, public IDebugTrackingException {
 public:
  using Engine::TimeoutException::TimeoutException;
  std::string TrackingCode() const override { return ""; }
  std::string TrackingMessage() const override { return what(); }
};

// No answer came, or not all of it, though the call still had time. To all who don't ask, a time-out like any other.
struct ConnectionLost : Engine::TimeoutException {
  using Engine::TimeoutException::TimeoutException;
};

struct MaintenanceException : std::runtime_error {
  explicit MaintenanceException(BaseMessage envelope);

  WebRequest::BaseMessage BaseMessage;
};

// The server answered and said no.
class ApiException : public std::runtime_error, public IDebugTrackingException {
 public:
  explicit ApiException(BaseMessage envelope, AnyModel reply = {});
  std::string TrackingCode() const override { return WriteNumber(BaseMessage.errorCode); }
  std::string TrackingMessage() const override;

  WebRequest::BaseMessage BaseMessage;
  AnyModel Reply;  // in full, for refusals that suggest something else: Reply.As<Company>()->nameExample
};

// An error status of HTTP. Its message is the start of the body, without secrets.
class HttpException : public std::runtime_error, public IDebugTrackingException {
 public:
  HttpException(const std::string& body, int status, std::string_view url);
  std::string TrackingCode() const override;
  std::string TrackingMessage() const override;

  int ResponseCode;
  std::string Url;
  Nested<WebRequest::BaseMessage> BaseMessage;  // none when the body is no JSON
};

// The login is at fault. Its message is the start of the body, without secrets.
class AuthenticationException : public std::runtime_error, public IDebugTrackingException {
 public:
  struct AuthenticationError {
    int errorCode = 0;
    std::string message;
    std::string fullErrorMessage;

    FIELDS_DECLARED(AuthenticationError)
  };

  explicit AuthenticationException(const std::string& body);
  // Whether a new access token can help.
  bool IsRefreshTokenRelatedException() const;
  std::string TrackingCode() const override;
  std::string TrackingMessage() const override;

  Nested<AuthenticationError> Error;  // none when the body is no JSON
};

struct UnauthorizedException : AuthenticationException {
  using AuthenticationException::AuthenticationException;
};

// The stored login is worth nothing any more.
struct InvalidTokenException : AuthenticationException {
  using AuthenticationException::AuthenticationException;
  InvalidTokenException();  // there is none
};

// What the server refused; none and 0 when anything else went wrong.
std::optional<ApiException> RefusalBehind(const std::exception_ptr& error);
int CodeOfRefusal(const std::exception_ptr& error);

bool IsInvalidGrant(int errorCode);

Vudide::LocalizedString GetErrorMessage(const std::exception_ptr& error);
// Shows the dialog that fits. The default of every subscription.
void HandleDefaultError(const std::exception_ptr& error);

void ShowWebErrorPopup(const Vudide::LocalizedString& message, const std::string& url);
void ShowDefaultRetryPopup(std::function<void()> retryCallback);
void ShowAuthenticationErrorPopup(const Vudide::LocalizedString& message);
void ShowMaintenancePopup();

}  // namespace Api::WebRequest

namespace HttpErrorConstants {

bool IsKnownHttpCode(int code);
std::string GetMessage(int code);
std::string GetMessage(const Api::WebRequest::HttpException& exception);

}  // namespace HttpErrorConstants

namespace ApiExtensions {

// Why a reply failed, for the player.
std::string GetErrorMessage(const APIJSON::GLOBAL::BaseMessage& response);
std::string GetUnknownErrorMessage(const APIJSON::GLOBAL::BaseMessage& response);

}  // namespace ApiExtensions
