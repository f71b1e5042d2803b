#pragma once

#include "engine/base/Files.h"

namespace Local {

// What the gazette and the stories show, drawn when the server is built: /images/gazette/1.png and, in each language,
// /images/stories/alliance-1-fr.png.
void DrawNewsPictures(const Engine::Path& folder);

}  // namespace Local
