#pragma once

#include <cstdint>
#include <vector>

#include "engine/base/Geometry.h"
#include "engine/base/Ref.h"

namespace Engine {

class Texture;

// Triangles that share their corners.
struct Mesh {
  std::vector<Vector2> places;
  std::vector<Vector2> texels;  // from 0 to 1 across the texture; needed with one only
  std::vector<Color> colors;    // one for each corner, or none: white
  std::vector<int> indexes;     // three corners each

  // The triangles between `columns` x `rows` corners that stand row by row from `first` on.
  void AddGrid(int first, int columns, int rows);
};

struct MeshLook {
  const Texture* texture = nullptr;  // taken as it is: its clear texels need the colour of their neighbours
  int level = 0;                     // of the texture, each half as large as the one before
  Color color = Color::White();
};

// Stands for a picture of the whole canvas that stays in graphics memory.
class KeptPicture final : public Anchored {
 public:
  void Outdate() { ++_version; }
  std::uint32_t Version() const { return _version; }

 private:
  std::uint32_t _version = 0;
};

}  // namespace Engine
