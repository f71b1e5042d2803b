// Numbers for an animation to change, which a picture follows.
#include "engine/ui/Graphic.h"
#include "game/foundation/Engine.h"

namespace {

// The value is copied to the image on every update, as nothing announces its change. The image is
// looked up on this same object.
class AnimatedFill : public Component {
  float fillAmount = 0;
  FIELDS(AnimatedFill, Component, fillAmount)
  void OnUpdate() override { Object()->Require<Engine::RawImage>().SetFill(fillAmount); }
};
COMPONENT(AnimatedFill)

class TextureFill : public Component {
  float fill = 1;
  Ref<Engine::RawImage> texture;
  FIELDS(TextureFill, Component, fill, texture)
  void OnUpdate() override { texture->SetFill(fill); }
};
COMPONENT(TextureFill)

class WidgetAlpha : public Component {
  // Written on every update, so an alpha that other code gives the widget lasts only until the
  // next one.
  float alpha = 1;
  Ref<Engine::Graphic> widget;
  FIELDS(WidgetAlpha, Component, alpha, widget)
  void OnUpdate() override { widget->SetAlpha(alpha); }
};
COMPONENT(WidgetAlpha)

}  // namespace
