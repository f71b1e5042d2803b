#include "game/ui/navigation/ScreenDisplayer.h"

namespace Virazaz::Navigation {

COMPONENT(ScreenDisplayer)
COMPONENT(NamedTrigger)

void ScreenDisplayer::OnCreated() {
  _element->IsVisible() | Subscribe(Lifetime(), [this](bool visible) { visible ? Show() : Hide(); });
}

void ScreenDisplayer::SetShown(bool shown) {
  if (_canvasGroup) _canvasGroup->SetShown(shown);
  if (_canvas) _canvas->SetEnabled(shown);
  if (!_canvasGroup && !_canvas) Object()->SetActive(shown);
}

}  // namespace Virazaz::Navigation
