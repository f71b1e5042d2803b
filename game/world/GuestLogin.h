#pragma once

#include <string_view>

#include "game/foundation/Engine.h"

// The address of an account that the game has made by itself. Nobody but this device knows it.
inline bool IsGuestLogin(std::string_view login) { return Contains(login, "ridiridoguest"); }
