#pragma once

#include <vector>

#include "engine/draw/Mesh.h"

namespace Engine {

// Places and indexes of what closed rings enclose. They may cross and lie within each other: what an odd number of them
// surrounds is filled. Throws std::runtime_error for rings that can't be filled.
Mesh FillRings(const std::vector<std::vector<Vector2>>& rings);

}  // namespace Engine
