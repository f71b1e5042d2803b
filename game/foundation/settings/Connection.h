#pragma once

#include "game/foundation/Engine.h"

namespace Connection {

// Announces each logout, once the stored account has been cleared. Everybody who hears it has reset his own state when
// Next returns. It never completes.
Subject<Unit>& LogoutSubject();
inline Observable<Unit> OnLogout() { return LogoutSubject(); }

// Goes up with each logout, before anybody hears of it.
int LoginNumber();

}  // namespace Connection
