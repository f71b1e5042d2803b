#pragma once

#include <string>

#include "game/foundation/images/ImageStorageExtensions.h"

// A picture of the server in the place of the one before. Without a path there is none.
inline void ShowServerPicture(
    const std::string& path, Engine::RawImage& picture,
    ImageStorageExtensions::LifecycleEvent keptUntil = ImageStorageExtensions::LifecycleEvent::Destroyed) {
  picture.SetEnabled(!path.empty());
  if (!path.empty()) ImageStorageExtensions::DisplayImageFromUrl(path, picture, keptUntil);
}
