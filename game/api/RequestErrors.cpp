/*
 * Turns a failed request into an exception with codes and texts, a message for the player and a
 * dialog. The exception types parse the reply's body, and where that fails their texts fall back
 * on what(). GetErrorMessage and HandleDefaultError rethrow the stored exception and choose by its
 * type, so a derived type must be caught before its base. The dialogs share the builder Problem,
 * apart from the one for maintenance, and differ in what their button or their closing does. The
 * functions at the end choose between the server's own words and translated texts.
 */
#include "game/api/RequestErrors.h"

#include <algorithm>
#include <array>
#include <utility>

#include "engine/device/Device.h"
#include "engine/reflect/Json.h"
#include "game/api/ApiLogs.h"
#include "game/api/Doors.h"
#include "game/api/ErrorDialog.h"
#include "game/foundation/logging/Logs.h"
#include "game/foundation/logging/WithoutSecrets.h"
#include "game/foundation/settings/API_CV_Info.h"
#include "game/foundation/text/FeatureExceptions.h"
#include "game/foundation/text/Texts.h"

using Vudide::LocalizedString;

namespace {

template <std::size_t Count>
bool IsAmong(int code, const std::array<int, Count>& codes) {
  return std::find(codes.begin(), codes.end(), code) != codes.end();
}

bool IsInteger(std::string_view text) { return Engine::ParseInt64(text).has_value(); }

// An error page may be long, and may repeat the address that it was asked for.
std::string ExcerptOf(std::string_view body) {
  // Counted in UTF-16 units, without the dots: a text of 301 units becomes 300 and "...", one of
  // 300 stays whole. Secrets are taken out before the cut, as one that the cut had split might no
  // longer be recognised.
  constexpr std::size_t Longest = 300;
  const std::string text = WithoutSecrets(body);
  return Engine::Utf16Length(text) > Longest ? Engine::Utf16Substring(text, 0, Longest) + "..." : text;
}

}  // namespace

// ---------------------------------------------------------------- Exceptions

namespace Api::WebRequest {

FIELDS_DEFINED(AuthenticationException::AuthenticationError, void, errorCode, message, fullErrorMessage)

MaintenanceException::MaintenanceException(WebRequest::BaseMessage envelope)
    : std::runtime_error("The servers are in maintenance"), BaseMessage(std::move(envelope)) {}

// Bases are built before members, so the text is formatted while envelope is still whole; only
// then is it moved into BaseMessage.
ApiException::ApiException(WebRequest::BaseMessage envelope, AnyModel reply)
    : std::runtime_error(
          Format("The server refused with the code {0}: {1}", envelope.errorCode, ExcerptOf(envelope.message))),
      BaseMessage(std::move(envelope)),
      Reply(std::move(reply)) {}

// BaseMessage keeps the server's text in full, so it is shortened here again.
std::string ApiException::TrackingMessage() const { return ExcerptOf(BaseMessage.message); }

HttpException::HttpException(const std::string& body, int status, std::string_view url)
    : std::runtime_error(ExcerptOf(body)), ResponseCode(status), Url(WithoutSecrets(url)) {
  // A body that can't be read as an envelope is no error here: BaseMessage stays empty, and what()
  // holds the excerpt that the tracking methods and HttpErrorConstants::GetMessage then use.
  if (auto envelope = Engine::TryFromJson<WebRequest::BaseMessage>(body)) BaseMessage = *std::move(envelope);
}

std::string HttpException::TrackingCode() const { return BaseMessage ? WriteNumber(BaseMessage->errorCode) : what(); }
std::string HttpException::TrackingMessage() const {
  return BaseMessage ? ExcerptOf(BaseMessage->fullErrorMessage) : what();
}

AuthenticationException::AuthenticationException(const std::string& body) : std::runtime_error(ExcerptOf(body)) {
  // A JsonError that left this constructor would take the place of the exception being built, and
  // callers would no longer see a failed login. It is logged instead, and Error stays empty.
  try {
    Error = Engine::FromJson<AuthenticationError>(body);
  } catch (const Engine::JsonError&) {
    Logs::Web.Exception(std::current_exception()).Write("Parsing json for authentication");
  }
}

// True unless the code is on the list, so a body without a readable error counts as related, and
// so does a code that is in neither list, such as 3005. RefreshTokenExpired (3009) gives true,
// InvalidScope (3007) false.
bool AuthenticationException::IsRefreshTokenRelatedException() const {
  using namespace ServerConstants;
  static constexpr std::array Others{CVServerInternalError, ServerError,         UnsupportedGrantType,
                                     MissingParameters,     InvalidCombination,  InvalidRequest,
                                     InvalidScope,          ClientNotFound,      RedirectURIRequired,
                                     InvalidCode,           RedirectURIMismatch, ClientSecretMandatory};
  return !Error || !IsAmong(Error->errorCode, Others);
}

std::string AuthenticationException::TrackingCode() const { return Error ? WriteNumber(Error->errorCode) : what(); }
std::string AuthenticationException::TrackingMessage() const {
  return Error ? ExcerptOf(Error->fullErrorMessage) : what();
}

// Written as JSON and parsed again by the base, so that Error is filled the same way as from a
// real reply. The code is 3017, for which IsInvalidGrant and IsRefreshTokenRelatedException are
// both true.
InvalidTokenException::InvalidTokenException()
    : AuthenticationException(Engine::ToJson(AuthenticationError{
          ServerConstants::MissingRefreshToken, "No 'refresh_token' parameter found", "An error occurred"})) {}

// Not the opposite of the list above: InvalidCombination (3003) and InvalidCode (3012) are in
// both, so they are an invalid grant without being related to the refresh token.
bool IsInvalidGrant(int errorCode) {
  using namespace ServerConstants;
  static constexpr std::array Codes{InvalidCombination,       RefreshTokenExpired, InvalidCode,
                                    AuthorizationCodeExpired, InvalidGrant,        MissingRefreshToken,
                                    InvalidRefreshToken};
  return IsAmong(errorCode, Codes);
}

// ---------------------------------------------------------------- What the player is told

LocalizedString GetErrorMessage(const std::exception_ptr& error) {
  // The pointer must hold an exception, as rethrowing a null one is undefined; HandleDefaultError
  // checks that first. What doesn't derive from std::exception passes through to the caller.
  try {
    std::rethrow_exception(error);
  } catch (const HttpException& e) {
    return LocalizedString::FromText(HttpErrorConstants::GetMessage(e));
  } catch (const ApiException& e) {
    return LocalizedString::FromText(ApiExtensions::GetErrorMessage(e.BaseMessage));
  } catch (const InvalidTokenException&) {
    return LocalizedString::FromKey("MenuRoot/ErrorPopup/SessionExpired");
  } catch (const UnauthorizedException& e) {
    return LocalizedString::FromText(e.Error->fullErrorMessage.empty() ? e.what() : e.Error->fullErrorMessage);
  } catch (const Engine::TimeoutException&) {
    return LocalizedString::FromKey("BaseTranslation/LostConnection");
  } catch (const MaintenanceException&) {
    return LocalizedString::FromKey("Popup/Error/Maintenance/Body");
  } catch (const Engine::JsonError&) {  // the parser's words are for the log
    return LocalizedString::FromKey("HttpError/520");
  } catch (const std::exception& e) {
    return LocalizedString::FromText(e.what());
  }
}

namespace {

// Only the codes 180007 and 180010 are reported, with the original error passed along.
void ReportIfFunnelStepFailed(const ApiException& exception, const std::exception_ptr& error) {
  const int code = exception.BaseMessage.errorCode;
  if (code == ServerConstants::FunnelStepNotValidatedError ||
      code == ServerConstants::FunnelStepNotValidatedDuringStepValidationError) {
    Doors::ReportException(FunnelStepNotValidatedCustomException("", error));
  }
}

// Runs when the button is pressed, so it goes by what is open then, not by what was open when the
// request failed. In the tutorial an open popup is left through its return button instead of being
// closed directly.
void CloseWhatFailed() {
  if (!Doors::IsPopupOpen()) {
    Doors::CloseSidePanelsAfterErrorPopup();
  } else if (Single<API_CV_Info>().IsInTuto) {
    Doors::UsePopupReturnButton();
  } else {
    Doors::ClosePopup();
  }
}

void LeaveExpiredLogin() {
  Doors::CloseAllPopups();
  // A reference to the shared settings: the id and the address are copied into the argument before
  // Logout begins.
  const API_CV_Info& info = Single<API_CV_Info>();
  Doors::Logout({.airlineId = info._id_player, .baseUrl = info.BASE_URL()});
}

// Takes the key of the button's text, not the text. Callers set canBeLeft or onClosed on the
// result before they show it.
RequestDialog Problem(const LocalizedString& message, const char* button, std::function<void()> onButton) {
  return {.title = LocalizedString::FromKey("BaseTranslation/Problem"),
          .message = message,
          .button = LocalizedString::FromKey(button),
          .onButton = std::move(onButton)};
}

}  // namespace

std::optional<ApiException> RefusalBehind(const std::exception_ptr& error) {
  try {
    std::rethrow_exception(error);
  } catch (const ApiException& refusal) {
    return refusal;
  } catch (...) {
    return std::nullopt;
  }
}
// A refusal whose own code is 0 looks the same as no refusal; RefusalBehind tells them apart.
int CodeOfRefusal(const std::exception_ptr& error) {
  const auto refusal = RefusalBehind(error);
  return refusal ? refusal->BaseMessage.errorCode : 0;
}

void HandleDefaultError(const std::exception_ptr& error) {
  // Must come before the rethrow, which needs an exception to throw.
  if (!error) return ShowWebErrorPopup(LocalizedString::FromKey("Start/UnknownError"), "");
  try {
    std::rethrow_exception(error);
  } catch (const HttpException& e) {
    ShowWebErrorPopup(GetErrorMessage(error), e.Url);
  } catch (const ApiException& e) {
    ShowWebErrorPopup(GetErrorMessage(error), "");
    // After the popup, so the player has been told before the report is made.
    ReportIfFunnelStepFailed(e, error);
  } catch (const InvalidTokenException&) {
    Logs::Web.Exception(error).Write("Invalid Token");
    ShowAuthenticationErrorPopup(GetErrorMessage(error));
  } catch (const UnauthorizedException&) {
    ShowWebErrorPopup(GetErrorMessage(error), "");
  } catch (const Engine::TimeoutException&) {
    ShowWebErrorPopup(GetErrorMessage(error), "");
  } catch (const MaintenanceException&) {
    ShowMaintenancePopup();
  } catch (const Engine::JsonError& e) {
    ShowWebErrorPopup(GetErrorMessage(error), "");
    // The player gets the general text above; the parser's words go only here.
    APILogs::Error(e.what());
  } catch (const MissingReference&) {
    // A mistake of ours that the player can do nothing about.
    APILogs::Error(Engine::Describe(error));
  } catch (...) {
    ShowWebErrorPopup(LocalizedString::FromKey("Start/UnknownError"), "");
    APILogs::Error(Engine::Describe(error) + " not handled!");
  }
}

void ShowWebErrorPopup(const LocalizedString& message, const std::string& url) {
  APILogs::Error(message.ToString(), url);
  RequestDialog dialog = Problem(message, "BaseTranslation/Ok", &CloseWhatFailed);
  // OnErrorDialogClosed is asked when the dialog closes, not now, so a handler that was set in the
  // meantime is the one that runs.
  dialog.onClosed = [] { OnErrorDialogClosed()(); };
  Doors::ShowRequestDialog(dialog);
}

// The callback becomes the button's action; nothing is sent again until the player presses it.
void ShowDefaultRetryPopup(std::function<void()> retryCallback) {
  Logs::Web.Warning().Write("Retry");
  RequestDialog dialog = Problem(LocalizedString::FromKey("BaseTranslation/LostConnection"), "BaseTranslation/Retry",
                                 std::move(retryCallback));
  dialog.canBeLeft = false;
  Doors::ShowRequestDialog(dialog);
}

void ShowAuthenticationErrorPopup(const LocalizedString& message) {
  APILogs::Error(message.ToString());
  // The button leads to LeaveExpiredLogin, so accepting this message ends in a logout.
  RequestDialog dialog = Problem(message, "BaseTranslation/Ok", &LeaveExpiredLogin);
  dialog.canBeLeft = false;
  Doors::ShowRequestDialog(dialog);
}

// Quitting hangs on the closing of the dialog and not on its button.
void ShowMaintenancePopup() {
  APILogs::Error("The server are in maintenance");
  Doors::ShowRequestDialog({.title = LocalizedString::FromKey("Popup/Error/Maintenance/Title"),
                            .message = LocalizedString::FromKey("Popup/Error/Maintenance/Body"),
                            .button = LocalizedString::FromKey("BaseTranslation/Exit"),
                            .onClosed = [] { Game::Current().Quit(); }});
}

}  // namespace Api::WebRequest

// ---------------------------------------------------------------- Texts

namespace {

// Each of these needs a translation under "HttpError/" and its number, because GetMessage builds
// the key from the code.
constexpr std::array KnownHttpCodes{401, 403, 408, 500, 502, 504, 520};

const std::string& GenericError() { return Translation("BaseTranslation/GenericErrorMessage"); }

// The server writes bare numbers into its texts: those are never shown.
bool CanBeShown(std::string_view text) { return !text.empty() && !IsInteger(text); }

}  // namespace

bool HttpErrorConstants::IsKnownHttpCode(int code) { return IsAmong(code, KnownHttpCodes); }

// 502 gives the text of "HttpError/502"; 404 isn't on the list and gives the generic text followed
// by " - 404".
std::string HttpErrorConstants::GetMessage(int code) {
  return IsKnownHttpCode(code) ? Translation("HttpError/" + WriteNumber(code))
                               : Format("{0} - {1}", GenericError(), code);
}

// The envelope's code goes first. Without one, a body that is just a number is taken as the code,
// so "502" gives the text for 502, and any other body gives the generic text.
std::string HttpErrorConstants::GetMessage(const Api::WebRequest::HttpException& exception) {
  if (exception.BaseMessage) return GetMessage(exception.BaseMessage->errorCode);
  const auto code = Engine::ParseInt32(exception.what());
  return code ? GetMessage(*code) : GenericError();
}

std::string ApiExtensions::GetErrorMessage(const APIJSON::GLOBAL::BaseMessage& response) {
  const int code = response.errorCode;
  if (code == ServerConstants::TokenExpiredCode || code == ServerConstants::AuthMaintenanceCode) {
    return Translation("Start/Maintenance");
  }
  // 408 is also a known HTTP code, so this must stand before that check to give the text about the
  // network.
  if (code == ServerConstants::TimeoutCode) return Translation("Start/LowNetwork");
  const bool saysNothing = IsBlank(response.fullErrorMessage) && IsBlank(response.message);
  // A known code wins over whatever the server wrote. With both texts blank, an unknown code such
  // as 5 gives the generic text and " - 5".
  if (HttpErrorConstants::IsKnownHttpCode(code) || saysNothing) return HttpErrorConstants::GetMessage(code);
  // The fuller text is preferred. If it is a bare number such as "1234" the shorter one is tried,
  // and if that can't be shown either, the code is.
  if (CanBeShown(response.fullErrorMessage)) return response.fullErrorMessage;
  if (CanBeShown(response.message)) return response.message;
  return GetUnknownErrorMessage(response);
}

std::string ApiExtensions::GetUnknownErrorMessage(const APIJSON::GLOBAL::BaseMessage& response) {
  return Format("{0}: {1}", Translation("Start/UnknownError"), response.errorCode);
}
