/*
 * Compares the keyboard's height with the focused field late in each frame, and shifts the panel
 * by whatever the wanted lift has changed.
 */
#include <algorithm>

#include "engine/device/Device.h"
#include "engine/ui/InputField.h"
#include "engine/ui/UICanvas.h"

// Moves a panel up while the on-screen keyboard would cover the field that is typed into.
class AboveKeyboard : public Component {
 public:
  FIELDS(AboveKeyboard, Component, _panel)

 private:
  static constexpr float Margin = 24;

  void OnLateUpdate() override {
    if (!_panel->Object()->ActiveInHierarchy()) return;
    const float lift = WantedLift();
    if (lift == _lift) return;
    // Adds the difference alone, so a position that other code has given the panel is kept.
    _panel->SetAnchoredPosition(_panel->AnchoredPosition() + Vector2(0, lift - _lift));
    _lift = lift;
  }

  float WantedLift() const {
    const float keyboard = Game::Current().Platform().device.screen.keyboardHeight;
    if (keyboard <= 0) return 0;
    for (const Engine::InputField* field : _panel->Object()->GetAllDownward<Engine::InputField>()) {
      if (!field->Focused()) continue;
      const float scale = _panel->ScreenScale();
      // Takes off the lift already applied, else the panel would swing. With scale 2, keyboard 600
      // and a resting bottom of 100, the lift is 300 + 24 - 100 = 224.
      const float bottom = Engine::Rect::Of(*field).Bounds().y / scale - _lift;
      return std::max(0.f, keyboard / scale + Margin - bottom);
    }
    return 0;
  }

  Ref<Engine::Rect> _panel;
  float _lift = 0;
};
COMPONENT(AboveKeyboard)
