#pragma once

#include <memory>

#include "engine/base/Geometry.h"
#include "engine/rx/Lifetime.h"
#include "engine/ui/Input.h"
#include "engine/ui/Reading.h"

namespace Engine {

class Canvas;
class UITree;

// All canvases together, as the player sees them. One a game: Single<Display>(). The game's frame lays it out by
// itself; whoever owns the window draws:
//
//   if (Single<Display>().NeedsDrawing()) window.Draw(1, [](Canvas& canvas) { Single<Display>().Draw(canvas); });
class Display {
 public:
  Display();
  ~Display();

  Vector2 Size() const;        // in dots
  Rectangle SafeArea() const;  // in dots, y upwards
  float Aspect() const;        // width over height
  float Scale() const;         // dots per unit of an outermost canvas

  // The share of the screen's dots that whoever owns the window shall draw, along each side.
  float Detail() const { return _detail; }
  void SetDetail(float share) { _detail = share; }

  Engine::Input& Input() { return _input; }

  // Whether anything looks different from what was drawn last. A still screen isn't drawn.
  bool NeedsDrawing() const;
  void SetNeedsDrawing();     // the window lost its picture
  void Draw(Canvas& canvas);  // where a unit is a dot

  // Layout of all that changed, now instead of at the end of the frame.
  void Refresh();

  UITree& Tree() { return *_tree; }

 private:
  void TakeScreen();
  void ServeInput();

  Lifetime _lifetime;
  Engine::Input _input;
  float _detail = 1;
  bool _hadFocus = true;
  std::unique_ptr<UITree> _tree;
};

}  // namespace Engine
