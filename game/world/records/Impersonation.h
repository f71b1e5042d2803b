#pragma once

#include <string>

#include "game/foundation/Engine.h"

// What the account service answers to support staff who log in as a player.
namespace APIJSON::Impersonate {

struct ImpersonateResult {
  std::string error;  // empty: it worked
  int bdd_game = 0;
  int modif_bdd_auth = 0;

  FIELDS_DECLARED(ImpersonateResult)
};

struct PasswordChange : ImpersonateResult {
  std::string changekey;  // brings the player's own password back
  std::string pwd;        // the one that holds until then

  FIELDS_DECLARED(PasswordChange)
};

}  // namespace APIJSON::Impersonate
