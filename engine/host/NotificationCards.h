#pragma once

namespace Engine {

class Object;

// The cards stand for notifications of the device, which no game can keep from being pressed.
bool IsNotificationCard(const Object& touched);

}  // namespace Engine
