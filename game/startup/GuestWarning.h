#pragma once

#include "game/foundation/Engine.h"

// Before a guest's airline is lost, the player is asked. Says so at a yes; completes without it at a no.
Observable<Unit> AskToLeaveGuest(bool isSpeed);
// On the landing page. Its form gets the guest's login, which nobody knows: who stays comes back with it.
Observable<Unit> AskToLeaveGuestAtLogin(bool isSpeed);
