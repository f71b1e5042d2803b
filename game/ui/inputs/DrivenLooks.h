#pragma once

#include "engine/assets/Asset.h"
#include "engine/draw/Sprite.h"
#include "engine/ui/Toggle.h"
#include "game/foundation/Engine.h"

// Images and texts inside a control that follow its state. In layouts:
//
//   <toggle><text><TextColorDrivedByToggle colors="looks/tabs"/></text></toggle>

class SelectableComponentColors : public Engine::Asset {
 public:
  Color normal = Color::White();
  Color selected = Color::White();  // of what is on
  Color disabled = Color::White();
  FIELDS(SelectableComponentColors, Engine::Asset, normal, selected, disabled)
};

class SelectableComponentSprites : public Engine::Asset {
 public:
  Ref<Engine::Sprite> Sprite;  // of what is on
  FIELDS(SelectableComponentSprites, Engine::Asset, (Sprite, "sprite"))
};

// For screens that restyle a control as a whole.
class SelectableComponentStyles : public Engine::Asset {
 public:
  Ref<SelectableComponentColors> Colors;
  struct SpriteSet {
    Ref<Engine::Sprite> highlighted;
    Ref<Engine::Sprite> pressed;
    Ref<Engine::Sprite> selected;
    Ref<Engine::Sprite> disabled;
    FIELDS(SpriteSet, void, highlighted, pressed, selected, disabled)
  } Sprites;
  FIELDS(SelectableComponentStyles, Engine::Asset, (Colors, "colors"), (Sprites, "sprites"))
};

// The colour of its object by the nearest control above. Texts of a toggle look at both: whether it is on, and whether
// it can be used.
class DrivenColor : public Component {
 public:
  enum class By { Selectable, Toggle, Both };
  explicit DrivenColor(By by = By::Selectable) : _by(by) {}

  void SetColor(const Color& color) { Object()->Require<Engine::Graphic>().SetColor(color); }  // until the next change
  void SetSelectableColors(Ref<SelectableComponentColors> colors);
  Color GetInteractableColor() const;

  FIELDS(DrivenColor, Component, _colors)

 protected:
  void OnCreated() override;

 private:
  void Show();

  By _by;
  Ref<SelectableComponentColors> _colors;  // without them nothing changes
  Ref<Engine::Selectable> _selectable;
};

// A toggle that says that it is tapped before it changes.
class VezududToggle : public Engine::Toggle {
 public:
  Observable<Unit> OnClick() const { return _onClick; }
  void OnTap(Engine::PointerEvent& event) override;

  FIELDS(VezududToggle, Engine::Toggle)

 private:
  Subject<Unit> _onClick;
};
