#pragma once

#include <functional>
#include <memory>
#include <string>

#include "engine/draw/Canvas.h"
#include "engine/draw/Picture.h"

struct SDL_Window;

namespace Engine {

struct WindowOptions {
  std::string title;
  int width = 1920;  // in dots
  int height = 1080;
  bool onScreen = true;  // false, or no display: the same pictures in memory only
  bool resizable = false;
  bool software = false;  // without OpenGL: slower, and what remains when OpenGL can't be had
  bool dry = false;       // triangles are made and counted but not drawn: for benchmarks of our own work
};

// Where frames are drawn. Nothing is drawn between two calls of Draw: call it only when something changed.
class Window {
 public:
  // Throws std::runtime_error when not even a picture in memory can be had.
  explicit Window(const WindowOptions& options);
  ~Window();
  Window(const Window&) = delete;
  Window& operator=(const Window&) = delete;

  Vector2 Size() const;  // in dots; follows the window
  // The share of the window's dots that is drawn, along each side: less is faster, and stretched over the window.
  void SetDetail(float share);
  // A place in the window as its system tells it, in dots from the upper left corner.
  Vector2 FromWindow(Vector2 place) const;
  bool OnScreen() const;
  std::string GraphicsProcessor() const;
  int LargestTexture() const;  // the longest side, in dots

  // One frame: `paint` draws on an empty canvas, `scale` is the number of dots a unit of the design takes.
  void Draw(float scale, const std::function<void(Canvas&)>& paint);
  // The same, as a picture. On a screen the frame is shown, too.
  Picture Capture(float scale, const std::function<void(Canvas&)>& paint);

  // Counts since the window was made, for benchmarks and tests.
  struct Counts {
    int frames = 0;
    int batches = 0;  // handed to the graphics processor
    int triangles = 0;
  };
  const Counts& Drawn() const;

  SDL_Window* Handle() const;  // for whoever reads its events

 private:
  void Paint(float scale, const std::function<void(Canvas&)>& paint);

  std::unique_ptr<Painter> _painter;
  Canvas _canvas;
};

}  // namespace Engine
