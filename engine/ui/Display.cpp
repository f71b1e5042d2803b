/*
 * Ties the UI tree to the game's frame: the screen is read and input served in the input phase,
 * and layout follows in its own phase.
 */
#include "engine/ui/Display.h"

#include "engine/device/Device.h"
#include "engine/scene/Game.h"
#include "engine/ui/Pointer.h"
#include "engine/ui/UITree.h"

namespace Engine {

Display::Display() : _tree(std::make_unique<UITree>()) {
  // Read at once, so that sizes are there before the first frame.
  TakeScreen();
  Game& game = Game::Current();
  game.EachFrame(Phase::Input, _lifetime, [this] {
    TakeScreen();
    ServeInput();
  });
  game.EachFrame(Phase::Layout, _lifetime, [this] { Refresh(); });
}

// Defined here because UITree is incomplete in the header, and unique_ptr needs the full type to
// delete it.
Display::~Display() = default;

void Display::TakeScreen() {
  const DeviceScreen& screen = Game::Current().Platform().device.screen;
  const Rectangle& safe = screen.safeArea;
  // Flips y from downwards to upwards: a bottom edge at 1950 on a screen 2000 high becomes 50.
  _tree->SetScreen(screen.size, {safe.x, screen.size.y - safe.Bottom(), safe.width, safe.height});
}

void Display::ServeInput() {
  const bool hasFocus = Game::Current().Focused();
  // Clears only in the frame in which focus is lost.
  if (!hasFocus && _hadFocus) _input.Clear();
  _hadFocus = hasFocus;
  _input.BeginFrame();
  Single<Pointers>().Serve(_input);
}

Vector2 Display::Size() const { return _tree->ScreenSize(); }
Rectangle Display::SafeArea() const { return _tree->SafeArea(); }
float Display::Aspect() const { return Size().x / Size().y; }
float Display::Scale() const { return _tree->Scale(); }

bool Display::NeedsDrawing() const { return _tree->NeedsDrawing(); }
void Display::SetNeedsDrawing() { _tree->SetDrawingDirty(); }
void Display::Draw(Canvas& canvas) { _tree->Draw(canvas); }
void Display::Refresh() { _tree->Items(); }

}  // namespace Engine
