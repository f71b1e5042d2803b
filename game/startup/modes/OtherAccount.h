#pragma once

#include <string>

#include "game/foundation/Engine.h"

class LoginLoadingStep;

// Another account of the player's takes the place of the one that he is in.
namespace OtherAccount {

// Then whoever asked logs out and in again: the login step has the credentials. Nothing changes, and it completes
// without a value, when that would cost a guest's airline: the player has kept it, or it is the one that he is in.
Observable<Unit> LogIn(const std::string& email, const std::string& password, LoginLoadingStep& loginStep);

}  // namespace OtherAccount
