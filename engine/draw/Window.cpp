/*
 * Puts a Painter and a Canvas together into whole frames. Draw and Capture share Paint, which
 * begins the painter before the canvas and ends it after the callback; showing the frame is left
 * to the two callers.
 */
#include "engine/draw/Window.h"

#include <SDL.h>

#include "engine/draw/Painter.h"

namespace Engine {

Window::Window(const WindowOptions& options) : _painter(std::make_unique<Painter>(options)), _canvas(*_painter) {}
// Defined here, where Painter is a complete type, as the unique_ptr needs it to delete one.
Window::~Window() = default;

Vector2 Window::Size() const { return _painter->Size(); }
void Window::SetDetail(float share) { _painter->SetDetail(share); }
Vector2 Window::FromWindow(Vector2 place) const {
  int width = 0;
  int height = 0;
  SDL_GetWindowSize(_painter->TheWindow(), &width, &height);
  // With 1920 dots across a window that the system calls 960 wide, x = 100 becomes 200.
  return place * Size() / Vector2{static_cast<float>(width), static_cast<float>(height)};
}
bool Window::OnScreen() const { return _painter->OnScreen(); }
std::string Window::GraphicsProcessor() const { return _painter->GraphicsProcessor(); }
int Window::LargestTexture() const { return _painter->LargestTexture(); }
const Window::Counts& Window::Drawn() const { return _painter->Counts(); }
SDL_Window* Window::Handle() const { return _painter->TheWindow(); }

void Window::Paint(float scale, const std::function<void(Canvas&)>& paint) {
  _painter->Begin();
  _canvas.Begin(_painter->Size(), scale);
  paint(_canvas);
  _painter->End();
}

void Window::Draw(float scale, const std::function<void(Canvas&)>& paint) {
  Paint(scale, paint);
  _painter->Show();
}

Picture Window::Capture(float scale, const std::function<void(Canvas&)>& paint) {
  Paint(scale, paint);
  // Read before Show, while the finished frame is still the painter's current one.
  Picture picture = _painter->Read();
  _painter->Show();
  return picture;
}

}  // namespace Engine
