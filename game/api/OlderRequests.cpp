/*
 * Sends the account requests that don't use the typed calls and hands their raw answers to
 * callbacks. API_CV_Instance::Send takes the request's name, polls the transfer each frame, and
 * gives the name back before it calls the callback with an answer or a timeout. API_CV_USER builds
 * the requests for push tokens and passwords on top of it and reports results through signals.
 * Unregistering a token and renewing a password first wait for CheckInternet to reach the server.
 */
#include "game/api/OlderRequests.h"

#include <algorithm>
#include <memory>

#include "engine/base/Url.h"
#include "engine/device/Device.h"
#include "engine/reflect/Json.h"
#include "game/api/ApiLogs.h"
#include "game/api/Doors.h"
#include "game/api/WebRequest.h"
#include "game/foundation/logging/Logs.h"
#include "game/foundation/settings/API_CV_Info.h"
#include "game/foundation/storage/DatabaseHandler.h"
#include "game/foundation/text/LocalizationHelper.h"
#include "game/services/CrashlyticsCustomKeys.h"
#include "game/services/TrackingTools.h"
#include "game/world/ResourcesContainer.h"

// ---------------------------------------------------------------- Sending

namespace {

APIResponse ResponseOf(const std::string& name, const Engine::WebRequest& request) {
  const int status = request.Status();
  if (request.Result() == Engine::WebResult::ConnectionFailure) {
    APILogs::Error("Network error in request: " + request.Error(), request.Url());
    // Status 0 with the error "no route" becomes "0 - no route"; without an error text it is just
    // "0".
    const std::string reason = request.Error().empty() ? "" : " - " + request.Error();
    return {name, WriteNumber(status) + reason, APIResponse::State::NetworkError, status};
  }
  if (request.Result() == Engine::WebResult::HttpError) APILogs::Error("HttpError: True", request.Url());
  // Only 200 counts as Ok. A 202 becomes HttpError too but keeps its code and body, which
  // OnPasswordAnswered relies on.
  const auto state = status == 200 ? APIResponse::State::Ok : APIResponse::State::HttpError;
  return {name, request.Body(), state, status};
}

}  // namespace

void API_CV_Instance::Send(const std::string& requestName, Engine::WebCall call, ActionDelegate callback,
                           Parameters passedParams) {
  // The check also takes the name, so both endings below have to give it back, or the name would
  // stay blocked.
  if (!IsAPIRequestAvailable(requestName)) {
    Logs::Web.Error().Write("Double call to " + requestName + " detected");
    return;
  }
  const std::shared_ptr<Engine::WebRequest> request = Game::Current().Platform().web.Send(std::move(call));
  // First ends the polling once the request is done, and Timeout limits the whole wait.
  EveryFrame() | Where([request] { return request->IsDone(); }) | First() |
      Map([=] { return ResponseOf(requestName, *request); }) | Timeout(Seconds(ServerConstants::Timeout)) |
      Subscribe(
          _lifetime,
          [=, this](const APIResponse& response) {
            // The name is freed before the callback runs, so the callback may send a request of
            // the same name.
            RemoveRequestFromCallList(requestName);
            callback(response, passedParams);
          },
          [=, this](const std::exception_ptr&) {
            RemoveRequestFromCallList(requestName);
            TrackingTools::TrackEvent("Timeout", "request", requestName);
            // Nobody waits for the transfer any longer, so it is stopped before the callback
            // reports the timeout.
            request->Cancel();
            callback({requestName, "Reached the defined timeout", APIResponse::State::NetworkError,
                      ServerConstants::TimeoutCode},
                     passedParams);
          });
}

bool API_CV_Instance::IsAPIRequestAvailable(const std::string& name) {
  const auto isName = [&](const std::string& other) { return other == name; };
  if (std::any_of(_callsInProgress.begin(), _callsInProgress.end(), isName)) return false;
  // Names in urlAccepted are let through without being listed, so they never block each other and
  // the crash reporter isn't told of them.
  if (std::none_of(urlAccepted.begin(), urlAccepted.end(), isName)) {
    _callsInProgress.push_back(name);
    TellCrashReporter();
  }
  return true;
}

void API_CV_Instance::RemoveRequestFromCallList(const std::string& name) {
  // A name that isn't listed, because it is in urlAccepted or the list was cleared meanwhile,
  // changes nothing.
  std::erase(_callsInProgress, name);
  TellCrashReporter();
}

void API_CV_Instance::ClearAPIRequest() {
  // Only the names are forgotten. Requests under way go on, and their callbacks still come.
  _callsInProgress.clear();
  TellCrashReporter();
}

void API_CV_Instance::TellCrashReporter() const { CrashlyticsCustomKeys::SetUrlCalledKey(_callsInProgress); }

// ---------------------------------------------------------------- Connection

Observable<bool> API_CV_NETWORK::CheckInternet(bool fireOnBadConnection) {
  // A timeout becomes false, while other errors pass on to the subscriber.
  return Api::WebRequest::PingServerObservable() | Map([] { return true; }) |
         Catch<Engine::TimeoutException>([] { return Just(false); }) | Do([fireOnBadConnection](bool reachable) {
           // Stored before the signal, so that whoever hears OnBadConnection already finds the new
           // value.
           Single<API_CV_Info>().internetReachable = reachable;
           if (!reachable && fireOnBadConnection) CV::API().User.BadConnection();
         });
}

void API_CV_USER::BadConnection() {
  OnBadConnection();
  CV::API().ClearAPIRequest();
}

void API_CV_USER::HttpError() {
  OnHttpError();
  CV::API().ClearAPIRequest();
}

// ---------------------------------------------------------------- Push tokens

namespace {

Engine::WebCall DeviceUpdate(const std::string& baseUrl, int airlineId, const std::vector<std::string>& segments,
                             const std::string& token) {
  std::string url = Format("{0}/{1}/device/update", baseUrl, airlineId);
  for (const std::string& segment : segments) {
    // An empty segment is left out with its slash: device "d" and an empty user id end in
    // "/device/update/d".
    if (!segment.empty()) url += "/" + Engine::EscapeUrlPart(segment);
  }
  Engine::WebForm form;
  form.Add("deviceName", Game::Current().Platform().device.facts.model);
  return Engine::WebCall::Post(url + "?access_token=" + token, std::move(form));
}

}  // namespace

void API_CV_USER::RegisterPushToken(const std::string& userID) {
  const API_CV_Info& info = Single<API_CV_Info>();
  CV::API().Send("USER_RegisterToken",
                 DeviceUpdate(info.BASE_URL(), info._id_player, {API_CV_Info::DeviceId(), userID}, info._access_token),
                 [](const APIResponse& response, const Parameters&) {
                   if (response.ResponseState == APIResponse::State::Ok) Logs::Web.Write("Push token registered");
                 });
}

void API_CV_USER::UnregisterPushToken(int id, const std::string& baseUrl, const std::string& token) {
  // Address, id and token are copied into the callback, so the request still speaks for the old
  // login if the player has changed it during the check.
  CV::API().Network.CheckInternet(true) | Where([](bool reachable) { return reachable; }) |
      Subscribe(_lifetime, [=, this] {
        CV::API().Send("USER_UnregisterToken", DeviceUpdate(baseUrl, id, {API_CV_Info::DeviceId()}, token),
                       [this](const APIResponse& response, const Parameters&) {
                         if (response.ResponseState != APIResponse::State::Ok) return;
                         const auto message = Engine::TryFromJson<BaseMessage>(response.ResponseMessage);
                         // A reply that can't be read as a BaseMessage raises no signal.
                         if (message) OnPushTokenUnregistered(*message);
                       });
      });
}

// ---------------------------------------------------------------- Password

void API_CV_USER::RegenPassword(const std::string& email) {
  // If the check times out, OnBadConnection is the only signal, and none about the password
  // follows.
  CV::API().Network.CheckInternet(true) | Where([](bool reachable) { return reachable; }) |
      Subscribe(_lifetime, [=, this] {
        Engine::WebForm form;
        form.Add("regenEmail", email).Add("locale", std::string(LocalizationHelper::GetWebLocaleFromLocalLanguage()));
        CV::API().Send("USER_RegenPassword",
                       Engine::WebCall::Post(API_CV_Info::AUTHENTICATION_URL() + "/regenPassword", std::move(form)),
                       [this](const APIResponse& response, const Parameters&) { OnPasswordAnswered(response); });
      });
}

void API_CV_USER::OnPasswordAnswered(const APIResponse& response) {
  // Only these two kinds of answer carry a message worth reading. A 500, a network error or
  // unreadable text ends in OnPasswordRegenFailed with the raw response.
  const bool explains =
      response.ResponseState == APIResponse::State::Ok || response.ResponseCode == ServerConstants::UnauthorizedCode;
  const auto message = explains ? Engine::TryFromJson<BaseMessage>(response.ResponseMessage) : std::nullopt;
  if (!message) return OnPasswordRegenFailed(response);
  if (response.ResponseState != APIResponse::State::Ok) return OnPasswordRegenFailedWithInfos(*message);

  // Resources are saved only on success, but OnPasswordRegen is raised for any other status as
  // well, so listeners must read it.
  if (message->status == ServerConstants::RequestSuccessStatus) {
    Single<ResourcesContainer>().SaveResources(message->ressources);
  }
  Doors::CheckForAchievements(*message);
  OnPasswordRegen(*message);
}

bool API_CV_USER::IsPreviousTokenExisting() {
  Logs::AccessToken.Write("Getting from DB");
  // Exactly one stored token counts; none or several both give false.
  const bool exists = DatabaseHandler::GetTokens().size() == 1;
  Logs::AccessToken.Write(exists ? "Exists" : "Not exists");
  return exists;
}
