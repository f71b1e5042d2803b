#pragma once

#include "engine/draw/Picture.h"

namespace TextureScale {

// Gives the texture another size. Each new texel lies between the four old ones around it.
void Bilinear(Engine::Texture& tex, int newWidth, int newHeight);

}  // namespace TextureScale
