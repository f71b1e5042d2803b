#include "engine/ui/Motion.h"
#include "game/foundation/Engine.h"

namespace {

// A panel that grows out of nothing and shrinks away again, at the word of buttons in its layout.
class ResetHandler : public Component {
 public:
  void Open() {
    Object()->SetActive(true);
    ScaleTo(1);
  }
  void Close() {
    ScaleTo(0).OnEnd([this] { DisablePopup(); });
  }
  void DisablePopup() { Object()->SetActive(false); }
  FIELDS(ResetHandler, Component, _popup, _duration)
  OPERATIONS(ResetHandler, Open, Close, DisablePopup)

 private:
  void OnStart() override {
    SceneSingle<ResetHandler>::Register(this, Wins::Latest);
    _popup->SetScale(0);
    DisablePopup();
  }
  Engine::Tween& ScaleTo(float scale) {
    PopupTweenScale.Kill();
    return PopupTweenScale = Engine::ScaleTo(*_popup, scale, _duration);
  }

  Ref<Engine::Rect> _popup;
  float _duration = 0.2f;
  Engine::Tween PopupTweenScale;
};
COMPONENT(ResetHandler)

}  // namespace
