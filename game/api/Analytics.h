#pragma once

#include <string_view>

namespace CV {

// How long the server took to answer.
void SendRequestEvent(std::string_view requestedAction, double requestTime);
void SendEvent(std::string_view eventName);

}  // namespace CV
