#pragma once

#include <functional>
#include <span>
#include <vector>

#include "engine/draw/Canvas.h"
#include "engine/ui/Group.h"
#include "engine/ui/UICanvas.h"

namespace Engine {

class Graphic;

// The engine's side of everything on the screen. It keeps a list of what can be seen or touched, from the lowest to the
// topmost. The list is made anew only when something changed, and what is switched off or clipped away is not in it:
// drawing, touches and reading the screen all go by it.
class UITree {
 public:
  struct Item {
    Element* element;
    Rect* rect;
    Placement place;  // on the screen
    Rectangle clip;
    float opacity;
    bool drawn;
    bool touched;
    int order;  // of its canvas
    int panel;  // the depth of its panel
    int depth;
    std::uint32_t index;
  };

  // Null when there is no game: rectangles work without, too.
  static UITree* Current();

  Vector2 ScreenSize() const { return _size; }
  const Rectangle& SafeArea() const { return _safeArea; }  // y upwards
  float Scale() const { return _scale; }
  Vector2 CanvasSize() const { return _canvasSize; }  // of the outermost ones, in units
  void SetScreen(Vector2 size, const Rectangle& safeArea);

  void Add(UICanvas& canvas);
  void Remove(UICanvas& canvas);
  void Add(Engine::SafeArea& area) { _safeAreas.push_back(&area); }
  void Remove(Engine::SafeArea& area) { std::erase(_safeAreas, &area); }

  void SetListDirty() { _listDirty = _needsDrawing = true; }  // something came, went or moved
  void SetDrawingDirty() { _needsDrawing = true; }            // or only looks different
  bool NeedsDrawing() const { return _needsDrawing; }
  void Draw(Canvas& canvas);
  void DrawItems(Canvas& canvas, std::span<const Item> items);

  void QueueLayout(Rect& rect);
  void OnResized(Rect& rect);  // what the layout itself resizes isn't queued
  void Forget(Rect& rect);     // it leaves the screen
  void LayOut();
  void Rebuild(Rect& rect);
  static void Measure(Rect& rect, Axis axis);

  // Whether the groups above let a control answer.
  static bool LetsAnswer(const Rect& rect);

  // Lays out first, if something changed.
  const std::vector<Item>& Items();
  // The topmost one there that catches touches.
  const Item* At(Vector2 place);
  // Each active rectangle of all canvases, whether it can be seen or not, parents first.
  void EachRect(const std::function<void(Rect&)>& call) const;

 private:
  struct Surroundings;

  static Rect& LayoutRoot(Rect& rect);
  static void FindWish(Rect& rect, Axis axis);
  static void Arrange(Rect& rect, Axis axis);
  bool CoversScreen(const Item& item) const;
  bool IsZooming(Graphic& graphic, Vector2 scale);
  void MakeList();
  void Visit(Rect& rect, const Surroundings& around);
  void SortByDepth(std::size_t first);

  Vector2 _size;
  Rectangle _safeArea;
  float _scale = 1;
  Vector2 _canvasSize;
  std::vector<UICanvas*> _canvases;  // the outermost ones
  std::vector<Engine::SafeArea*> _safeAreas;

  std::vector<Rect*> _layoutQueue;
  Rect* _arranged = nullptr;  // the root that is being laid out

  std::vector<Item> _items;
  bool _listDirty = true;
  bool _needsDrawing = true;
};

}  // namespace Engine
