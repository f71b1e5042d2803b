#pragma once

#include <string>

#include "engine/scene/Door.h"

namespace Doors {

// Of the picture that is drawn; whoever owns the screen stretches it.
inline Engine::Door<void(int width, int height, bool fullScreen)> SetScreenResolution;

// The mail with which the support can put a player's password back by hand.
inline Engine::Door<void(const std::string& email, const std::string& token, const std::string& changeKey)>
    MailImpersonationError;

}  // namespace Doors
