#pragma once

#include "engine/device/WebSocket.h"
#include "engine/scene/Door.h"

namespace Engine::Doors {

// The sockets of the platform that the game runs on; none without a network.
inline Door<WebSocketClient*()> Sockets{nullptr};

}  // namespace Engine::Doors
