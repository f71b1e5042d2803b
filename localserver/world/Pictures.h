#pragma once

#include <string>

#include "engine/base/Files.h"
#include "engine/draw/Picture.h"
#include "localserver/ground/Hooks.h"

namespace Local {

// Draws what replies name, when the server is built: the flags of all countries. Aircraft: sideviews/.
void DrawPictures(const Engine::Path& folder);

// For the pictures of other rooms. The path is the one that replies give: "/images/flags/FR.png".
inline constinit Hook<const Engine::Path& /*folder*/> DrawingPictures;
void SavePicture(const Engine::Picture& picture, const Engine::Path& folder, const std::string& path);

}  // namespace Local
