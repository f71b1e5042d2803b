/*
 * Sets the alpha of its group in each late update from how far the page's content reaches below
 * the view.
 */
#include "engine/ui/Group.h"
#include "engine/ui/ScrollView.h"
#include "game/foundation/Engine.h"

namespace {

// Fades as the end of the page comes near.
class MoreBelowHint : public Component {
  Ref<Engine::ScrollView> _page;
  float _fadeDistance = 48;
  FIELDS(MoreBelowHint, Component, _page, _fadeDistance)

  void OnLateUpdate() override {
    const Engine::Rect& view = Engine::Rect::Of(*_page);
    const bool isShown = _page->ActiveAndEnabled() && _page->Content();
    // Divided by the screen scale, so that _fadeDistance means the same on every screen.
    const float hidden = isShown ? (view.Bounds().y - _page->Content()->Bounds().y) / view.ScreenScale() : 0;
    // With a distance of 48, 96 hidden units give alpha 1, 72 give 0.5, and 48 or fewer give 0, as
    // does a page that isn't shown.
    Object()->Require<Engine::Group>().SetAlpha(std::clamp(hidden / _fadeDistance - 1, 0.f, 1.f));
  }
};
COMPONENT(MoreBelowHint)

}  // namespace
