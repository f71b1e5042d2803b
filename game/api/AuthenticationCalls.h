#pragma once

#include <functional>
#include <string>

#include "game/api/WebRequest.h"
#include "game/foundation/storage/DatabaseHandler.h"
#include "game/world/records/Account.h"

// The authentication endpoint: logins, tokens, the list of game servers, guest accounts.
namespace Api::AuthenticationCalls {

using APIJSON::GLOBAL::BaseMessage;
using APIJSON::USER::AuthenticatedUser;

// Whether a new login in that game would take the place of a guest's: nobody could enter his airline again.
bool WouldLoseGuest(bool isSpeed, const std::string& newLogin = "", int airlineId = 0);
// The question then. It speaks at a yes; if it only completes, so does the login, which has changed nothing.
using GuestQuestion = std::function<Observable<Unit>(bool isSpeed)>;

// When the stored login is refused, a change of it whose answer got lost may have been made: then with that.
Observable<AuthenticatedUser> Authenticate(
    const std::string& login, const std::string& password, bool withLoading,
    const GuestQuestion& mayLoseGuest = [](bool) { return Observable<Unit>(); });
const DatabaseHandler::Credentials& AcceptedCredentials();  // by the last login
// Not sent: the pipeline does that when a token has run out.
WebRequest::Call<AuthenticatedUser> RefreshToken();
Observable<APIJSON::USER::ServerList> ServerList();

// Makes a guest account. Its login and password are in LastRegistration, for the login that follows.
Observable<BaseMessage> Register();
struct Registration {
  std::string email;
  std::string password;
  bool isSpeed = false;
  bool awaitsLogin = false;  // the airline is founded, and nobody has entered it yet
};
const Registration& LastRegistration();
std::string GenerateGuestEmail();
std::string GeneratePassword();

// What a login or a new token brings: addresses, tokens and settings of the account.
void Accept(const AuthenticatedUser& user);

std::string PingUrl();

}  // namespace Api::AuthenticationCalls
