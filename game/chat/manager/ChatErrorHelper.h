#pragma once

#include <exception>

#include "game/chat/library/Chat.h"

namespace ChatErrorHelper {

// What whoever acts in the chat does with an error: a dialog for what the player can understand, else only a log line.
void DisplayErrorPopup(const std::exception_ptr& exception);

}  // namespace ChatErrorHelper
