/*
 * Reports shop sessions and talks to the account service for support logins. The report is an
 * ordinary server call, while the two account calls share Send, which builds its own request with
 * another address and its own test for refusals.
 */
#include "game/api/SupportCalls.h"

#include <stdexcept>

#include "engine/reflect/Json.h"
#include "game/api/ServerCall.h"
#include "game/foundation/logging/Logs.h"
#include "game/foundation/settings/ConnectionSettings.h"

Observable<APIJSON::GLOBAL::BaseMessage> Api::ReportingCalls::ShopSessionAnalytics(
    const ShopAnalyticsAPI::SessionData& sessionData) {
  static constexpr ServerCall<APIJSON::GLOBAL::BaseMessage(std::string data)> call{
      "SessionShop", "POST /reporting/session-shop", "data={0}", {.loader = false, .outlivesLogout = true}};
  // Written out once, so that the log and the request hold the same text.
  const std::string data = Engine::ToJson(sessionData);
  Logs::Shop.Write(data);
  return call(data);
}

namespace Api::ImpersonateCalls {

namespace {

template <class Reply>
Observable<Reply> Send(const char* id, const Engine::UrlFields& fields) {
  WebRequest::Request request;
  request.RequestIdentifier = id;
  request.Method = Engine::HttpMethod::Post;
  // A function and not a text: the address is read from the settings when the request is sent.
  request.Url = [] { return Single<ConnectionSettings>().accountServiceUrl; };
  request.Form.fields = fields;
  request.OutlivesLogout = true;  // else the player might not get his password back
  return WebRequest::AsObservable<Reply>(request) | Do([](const Reply& reply) {
           // This service reports a refusal in the reply's `error` text. Throwing here turns such
           // a reply into a failure before a subscriber can take it for a success.
           if (!reply.error.empty()) throw std::runtime_error(reply.error);
         });
}

}  // namespace

Observable<APIJSON::Impersonate::PasswordChange> ChangePassword(const std::string& email, const std::string& token) {
  return Send<APIJSON::Impersonate::PasswordChange>("IMPERSONATE_ChangePassword",
                                                    {{"action", "login"}, {"email", email}, {"token", token}});
}

Observable<APIJSON::Impersonate::ImpersonateResult> RestorePassword(const std::string& email, const std::string& token,
                                                                    const std::string& changeKey) {
  return Send<APIJSON::Impersonate::ImpersonateResult>(
      "IMPERSONATE_RestorePassword",
      {{"action", "end_login"}, {"email", email}, {"token", token}, {"changekey", changeKey}});
}

}  // namespace Api::ImpersonateCalls
