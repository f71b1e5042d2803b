#pragma once

#include <string>

#include "engine/device/WebRequest.h"

// Messages to the developers' own chat, at the addresses of the connection's settings. Nobody waits for them.
namespace SlackUtils {

void SendToBuildChannel(const std::string& message);  // its first 4000 characters
void SendToDebug(const std::string& message, bool asFile);

Engine::WebCall TextCall(const std::string& hook, const std::string& message);

}  // namespace SlackUtils
