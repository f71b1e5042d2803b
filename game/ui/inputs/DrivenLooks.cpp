/*
 * Lets graphics follow the control above them. DrivenColor finds that control when it is created,
 * listens to its changes and picks one of three colours again at each; ImageSpriteDrivenByToggle
 * does the same with two pictures. VezududToggle reports a tap before the toggle deals with it.
 */
#include "game/ui/inputs/DrivenLooks.h"

#include "game/ui/views/View.h"

ASSET(SelectableComponentColors)
ASSET(SelectableComponentSprites)
ASSET(SelectableComponentStyles)
COMPONENT(VezududToggle)
VIEW("ImageColorDrivedBySelectable", DrivenColor, DrivenColor::By::Selectable)
VIEW("TextColorDrivedBySelectable", DrivenColor, DrivenColor::By::Selectable)
VIEW("ImageColorDrivedByToggle", DrivenColor, DrivenColor::By::Toggle)
VIEW("TextColorDrivedByToggle", DrivenColor, DrivenColor::By::Both)

void DrivenColor::OnCreated() {
  _selectable =
      _by == By::Selectable ? Object()->GetUpward<Engine::Selectable>(true) : Object()->GetUpward<Engine::Toggle>(true);
  _selectable->StateChanged().Add(Lifetime(), [this] { Show(); });
  // The nearest selectable may itself be a toggle, so this is asked of the object and not of _by.
  if (auto* toggle = dynamic_cast<Engine::Toggle*>(_selectable.Get())) {
    toggle->Changed().Add(Lifetime(), [this] { Show(); });
  }
  Show();
}

void DrivenColor::SetSelectableColors(Ref<SelectableComponentColors> colors) {
  _colors = std::move(colors);
  Show();
}

Color DrivenColor::GetInteractableColor() const {
  return _selectable->Interactable() ? _colors->normal : _colors->disabled;
}

void DrivenColor::Show() {
  // Colours can be set before OnCreated has found the control; OnCreated calls Show again then.
  if (!_colors || !_selectable) return;
  const auto* toggle = dynamic_cast<Engine::Toggle*>(_selectable.Get());
  // The toggle is null only with By::Selectable, which ends the expression before it is used. For
  // a toggle that is on but can't be used, By::Toggle gives the selected colour and By::Both the
  // disabled one.
  const bool isOn = _by != By::Selectable && toggle->IsOn() && (_by == By::Toggle || toggle->Interactable());
  SetColor(isOn ? _colors->selected : _by == By::Toggle ? _colors->normal : GetInteractableColor());
}

void VezududToggle::OnTap(Engine::PointerEvent& event) {
  // Listeners run first and still see the old state of the toggle.
  _onClick.Next();
  Toggle::OnTap(event);
}

namespace {

// The image has another picture while the toggle above it is on.
class ImageSpriteDrivenByToggle : public Component {
  Ref<SelectableComponentSprites> _sprites;
  FIELDS(ImageSpriteDrivenByToggle, Component, _sprites)

  void OnCreated() override {
    // The picture that the image has at creation is kept here, as it is the one to return to when
    // the toggle goes off.
    const auto show = [this, image = Ref(Object()->Get<Engine::Image>()),
                       own = Ref(Object()->Require<Engine::Image>().Sprite())](bool isOn) {
      if (_sprites) image->SetSprite((isOn ? _sprites->Sprite : own).Get());
    };
    auto& toggle = Object()->RequireUpward<Engine::Toggle>(true);
    toggle.Changed().Add(Lifetime(), show);
    // Changed tells of later changes only, so the present state is shown by hand.
    show(toggle.IsOn());
  }
};
COMPONENT(ImageSpriteDrivenByToggle)

}  // namespace
