#include "engine/ui/UICanvas.h"
#include "game/foundation/Engine.h"
#include "game/foundation/utils/TouchScreenKeyboardUtils.h"

namespace DevTerminal {
namespace {

using Engine::Rect;

// Raises the lower edge of its rectangle above the on-screen keyboard. A device without one never reports a height.
class KeyboardResponsiveRectTransform : public Component {
  void OnCreated() override { _originalOffsetMin = Rect::Of(*this).OffsetMin(); }
  void OnUpdate() override {
    const float ratio = TouchScreenKeyboardUtils::GetKeyboardHeightRatio();
    if (ratio == std::exchange(_keyboardRatio, ratio)) return;
    const float canvasHeight = Rect::Of(Object()->RequireUpward<Engine::UICanvas>()).Size().y;
    Rect& rect = Rect::Of(*this);
    rect.SetOffsets(ratio > 0 ? Vector2{rect.OffsetMin().x, canvasHeight * ratio} : _originalOffsetMin,
                    rect.OffsetMax());
  }

  Vector2 _originalOffsetMin;
  float _keyboardRatio = 0;
};
COMPONENT(KeyboardResponsiveRectTransform)

}  // namespace
}  // namespace DevTerminal
