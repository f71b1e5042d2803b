/*
 * Turns closed rings into a mesh of triangles with the tessellator of GLU. FillRings registers the
 * callbacks, hands over each ring corner by corner and gets the triangles back as indexes. A
 * Filling collects places, indexes and the error flag; GLU passes it to the callbacks as polygon
 * data.
 */
#include "engine/draw/Shapes.h"

#include <GL/glu.h>

#include <memory>
#include <stdexcept>

namespace Engine {
namespace {

// The tessellator knows a corner by a pointer that is never null: its index plus one.
struct Filling {
  Mesh mesh;
  bool failed = false;

  // Corners of the rings and crossings found by GLU both enter here, so the pointer of a corner
  // matches its place: the first one gets 1, and OnCorner turns that into index 0.
  void* Add(Vector2 place) {
    mesh.places.push_back(place);
    return reinterpret_cast<void*>(mesh.places.size());
  }

  static void OnCorner(void* corner, Filling* filling) {
    filling->mesh.indexes.push_back(static_cast<int>(reinterpret_cast<std::size_t>(corner)) - 1);
  }
  static void OnCrossing(const GLdouble* place, void**, GLfloat*, void** corner, Filling* filling) {
    *corner = filling->Add({static_cast<float>(place[0]), static_cast<float>(place[1])});
  }
  static void OnError(GLenum, Filling* filling) { filling->failed = true; }
  static void OnEdge(GLboolean) {}  // whoever asks for edges gets plain triangles, no fans or strips
};

}  // namespace

Mesh FillRings(const std::vector<std::vector<Vector2>>& rings) {
  const std::unique_ptr<GLUtesselator, decltype(&gluDeleteTess)> owner(gluNewTess(), &gluDeleteTess);
  GLUtesselator* const tessellator = owner.get();
  const auto on = [&](GLenum what, auto* call) {
    gluTessCallback(tessellator, what, reinterpret_cast<_GLUfuncptr>(call));
  };
  on(GLU_TESS_VERTEX_DATA, &Filling::OnCorner);
  on(GLU_TESS_COMBINE_DATA, &Filling::OnCrossing);
  on(GLU_TESS_ERROR_DATA, &Filling::OnError);
  on(GLU_TESS_EDGE_FLAG, &Filling::OnEdge);
  gluTessNormal(tessellator, 0, 0, 1);

  Filling filling;
  gluTessBeginPolygon(tessellator, &filling);
  for (const std::vector<Vector2>& ring : rings) {
    gluTessBeginContour(tessellator);
    for (const Vector2 point : ring) {
      GLdouble place[3] = {point.x, point.y, 0};
      gluTessVertex(tessellator, place, filling.Add(point));
    }
    gluTessEndContour(tessellator);
  }
  gluTessEndPolygon(tessellator);
  // GLU reports errors by a callback, so the exception waits until its C code has returned.
  if (filling.failed) throw std::runtime_error("The rings can't be filled");
  return std::move(filling.mesh);
}

}  // namespace Engine
