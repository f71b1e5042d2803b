#pragma once

#include <functional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/device/WebRequest.h"
#include "game/foundation/Engine.h"
#include "game/world/records/Envelope.h"

// Requests about the account that bypass the typed calls: their callers read the answer themselves, nothing is sent
// again, and no token is refreshed.

struct APIResponse {
  enum class State { Ok, NetworkError, HttpError };

  std::string RequestName;
  std::string ResponseMessage;  // the body, or what went wrong on the way
  State ResponseState = State::Ok;
  int ResponseCode = 0;  // of HTTP; 408 when no answer came in time
};

using ActionDelegate = std::function<void(const APIResponse& response, const Parameters& passedParams)>;

// Whether a server answers, and who wants to know that none does.
class API_CV_NETWORK {
 public:
  // Says it once; the result also stays in API_CV_Info::internetReachable.
  Observable<bool> CheckInternet(bool fireOnBadConnection);
};

class API_CV_USER {
 public:
  using BaseMessage = APIJSON::GLOBAL::BaseMessage;

  Signal<> OnBadConnection;
  Signal<> OnHttpError;
  Signal<BaseMessage> OnPushTokenUnregistered;
  Signal<BaseMessage> OnPasswordRegen;                 // its status says whether a password was sent
  Signal<BaseMessage> OnPasswordRegenFailedWithInfos;  // after HTTP 202
  Signal<APIResponse> OnPasswordRegenFailed;

  void BadConnection();
  void HttpError();

  // The user id is that of the push service; it may be empty.
  void RegisterPushToken(const std::string& userID);
  // Of a login that the player leaves: with the address and token that it had.
  void UnregisterPushToken(int id, const std::string& baseUrl, const std::string& token);
  void RegenPassword(const std::string& email);
  static bool IsPreviousTokenExisting();

 private:
  void OnPasswordAnswered(const APIResponse& response);

  Lifetime _lifetime;
};

// Sends them: Single<API_CV_Instance>().
class API_CV_Instance {
 public:
  API_CV_USER User;
  API_CV_NETWORK Network;
  std::vector<std::string> urlAccepted;  // names that may run several times at once

  // The callback comes exactly once, unless a request of that name is running: then nothing happens.
  void Send(const std::string& requestName, Engine::WebCall call, ActionDelegate callback,
            Parameters passedParams = {});

  bool IsAPIRequestAvailable(const std::string& name);  // and takes the name
  void RemoveRequestFromCallList(const std::string& name);
  void ClearAPIRequest();

 private:
  void TellCrashReporter() const;

  std::vector<std::string> _callsInProgress;
  Lifetime _lifetime;
};

namespace CV {
inline API_CV_Instance& API() { return Single<API_CV_Instance>(); }
}  // namespace CV
