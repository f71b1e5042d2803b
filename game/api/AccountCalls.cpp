/*
 * Changes the credentials of the player's account on the server and keeps the device's copy in
 * step. Both updates note the new pair before the request leaves, so that it isn't lost if the
 * reply is, and store it for good only once the reply has come. While a login is being
 * impersonated, both only send. DeleteTokens builds its request by hand, since it works for a
 * login other than the current one.
 */
#include "game/api/AccountCalls.h"

#include "game/api/Doors.h"
#include "game/api/VersionCode.h"
#include "game/foundation/settings/API_CV_Info.h"
#include "game/foundation/settings/ConnectionSettings.h"
#include "game/foundation/storage/DatabaseHandler.h"
#include "game/foundation/storage/StoredPreferences.h"
#include "game/foundation/text/Secrets.h"
#include "game/services/OneSignalHelper.h"

namespace Api::AccountCalls {

namespace {

// An address that has an account already may be the player's other one, with the same password: no login may try it.
void ForgetIfRefused(const DatabaseHandler::Credentials& changed, const std::exception_ptr& error) {
  // An exception_ptr can't be asked for its type, so it is thrown again and sorted by the
  // handlers.
  try {
    std::rethrow_exception(error);
  } catch (const WebRequest::ApiException&) {
    DatabaseHandler::ForgetRefusedChange(changed);
  } catch (...) {  // it may have been made
    return;
  }
}

}  // namespace

Observable<ACCOUNT::New_Email> UpdateEmail(const std::string& newMail, const std::string& facebookId) {
  static constexpr ServerCall<ACCOUNT::New_Email(std::string newMail, std::string version, std::string facebookId)>
      call{"ACCOUNT_ChangeMail", "POST /account/update/email", "newEmail={0}&version={1}&facebookId={2|}"};
  // The login that is stored is the support's own.
  if (Doors::ImpersonatingThisLogin()) return call(newMail, CV::GetVersionCode(), facebookId);

  const DatabaseHandler::Credentials changed(newMail, DatabaseHandler::GetCurrentPassword());
  DatabaseHandler::RememberChange(changed);
  // The old address is read first, because the save puts the new one in its place and
  // ForgetChanges is called with the old.
  return call(newMail, CV::GetVersionCode(), facebookId) | Do([newMail] {
           const std::string before = DatabaseHandler::GetCurrentLogin();
           DatabaseHandler::SaveLoginIntoLocalDB(newMail);
           DatabaseHandler::ForgetChanges(before);
           SettingsPlayerPrefs::DeleteGuestKey();
           OneSignalHelper::DeleteTag(OneSignalTags::Guest);
         }) |
         Engine::DoOnError([changed](const std::exception_ptr& error) { ForgetIfRefused(changed, error); });
}

Observable<ACCOUNT::New_Password> UpdatePassword(const std::string& newPassword) {
  static constexpr ServerCall<ACCOUNT::New_Password(std::string newPassword, std::string hash, std::string version)>
      call{"ACCOUNT_ChangePassword", "POST /account/update/password", "newPassword={0}&hash={1}&version={2}"};
  const std::string encoded = CVTools::Base64Encode(newPassword);
  // The hash covers the encoded password, the same text that is sent, while the plain one is what
  // gets noted and stored.
  const std::string hash = CVTools::HashStringArray({encoded, Single<ConnectionSettings>().passwordSigningText});
  if (Doors::ImpersonatingThisLogin()) return call(encoded, hash, CV::GetVersionCode());

  // Only half of the pair changes, so the new password is noted beside the current address;
  // UpdateEmail does the reverse.
  DatabaseHandler::RememberChange({DatabaseHandler::GetCurrentLogin(), newPassword});
  return call(encoded, hash, CV::GetVersionCode()) | Do([newPassword] {
           const std::string login = DatabaseHandler::GetCurrentLogin();
           DatabaseHandler::SavePasswordIntoLocalDB(login, newPassword);
           DatabaseHandler::ForgetChanges(login);
         });
}

Observable<ACCOUNT::DELETE_TOKENS::DeleteTokens> DeleteTokens(int id, const std::string& baseURL,
                                                              const std::string& token) {
  WebRequest::Request request;
  request.RequestIdentifier = "ACCOUNT_DeleteTokens";
  request.Method = Engine::HttpMethod::Post;
  // The address is built by a function that may run after this one has returned, so it captures
  // copies.
  request.Url = [=] { return Format("{0}/{1}/account/deleteTokens?access_token={2}", baseURL, id, token); };
  request.Form.Add("ping", "pong");
  request.OutlivesLogout = true;
  // The reply is about an airline that is no longer the player's.
  request.UpdateResources = false;
  request.UpdateAchievements = false;
  request.ShouldDisplayLoading = Single<API_CV_Info>()._id_player == id;  // else it would cover the next player's game
  return WebRequest::AsObservable<ACCOUNT::DELETE_TOKENS::DeleteTokens>(request);
}

}  // namespace Api::AccountCalls
