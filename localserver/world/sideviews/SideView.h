#pragma once

#include "engine/base/Files.h"
#include "localserver/world/Liveries.h"
#include "localserver/world/sideviews/Canvas.h"

namespace Local {

// The aircraft in flight, nose left, on a transparent ground of 8 : 3.
Canvas DrawSideView(int livery, PictureSize size);
Canvas DrawWheels(int model);  // its landing gear alone, where the side view has room for it

// The makers' liveries, in place of all that were kept.
void DrawMakersLiveries(const Engine::Path& pictures);
// "aircraft-models.png" and "aircraft-liveries.png", to look at.
void DrawSheets(const Engine::Path& folder);

}  // namespace Local
