/*
 * Lists the members of both answers; PasswordChange names ImpersonateResult as its base and thus
 * shares its error.
 */
#include "game/world/records/Impersonation.h"

namespace APIJSON::Impersonate {

FIELDS_DEFINED(ImpersonateResult, void, error, bdd_game, modif_bdd_auth)
FIELDS_DEFINED(PasswordChange, ImpersonateResult, changekey, pwd)

}  // namespace APIJSON::Impersonate
