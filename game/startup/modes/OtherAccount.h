#pragma once

#include <string>

#include "game/foundation/Engine.h"

class LoginLoadingStep;

// Another account of the player's takes the place of the one that he is in.
namespace OtherAccount {

// Then whoever asked logs out and in again: the login step has the credentials. A guest who has named an account of the
// game that he is in already stays himself, and is told so: nobody else knows his login.
Observable<Unit> LogIn(const std::string& email, const std::string& password, LoginLoadingStep& loginStep);

}  // namespace OtherAccount
