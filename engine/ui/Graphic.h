#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

#include "engine/draw/Canvas.h"
#include "engine/draw/Sprite.h"
#include "engine/draw/TextLayout.h"
#include "engine/rx/Signal.h"
#include "engine/ui/Element.h"
#include "engine/ui/Pointer.h"

namespace Engine {

// What can be seen of an object.
class Graphic : public Element {
 public:
  const Color& GetColor() const { return _color; }
  void SetColor(const Color& color);
  void SetColor(std::string_view name) { SetColor(FindColor(name)); }  // of the look: "action", "ground 60%"
  float Alpha() const { return _color.a; }
  void SetAlpha(float alpha) { SetColor(_color.WithAlpha(alpha)); }

  // From top to bottom, over the colour. Two white ones are none.
  void SetGradient(const Color& top, const Color& bottom);
  const Color& GradientTop() const { return _gradientTop; }
  const Color& GradientBottom() const { return _gradientBottom; }

  // Whether touches end here, or go on to what lies under it. Pictures catch them, texts don't.
  bool CatchesTouches() const { return _catchesTouches; }
  void SetCatchesTouches(bool catches);

  // Among the graphics of its panel: a higher one lies above, equal ones in the order of the tree.
  int Depth() const { return _depth; }
  void SetDepth(int depth);

  // How a control shows its state: over the colour, which stays as it is. `grayness` from 0 to 1 takes the colour out.
  void SetStateTint(const Color& tint, float grayness = 0);

  FIELDS(Graphic, Component, _color, _gradientTop, _gradientBottom, _catchesTouches, _depth)

 protected:
  explicit Graphic(int roles, const Color& color = Color::White())
      : Element(roles), _color(color), _catchesTouches(roles & Touched) {}
  void OnEnabled() override;
  Engine::Tint Tint() const;
  // Sets a member that changes how it looks, and perhaps how large it wants to be.
  template <class T>
  void ChangeLook(T& member, const T& value) {
    if (member == value) return;
    member = value;
    SetDrawingDirty();
    SetLayoutDirty();
  }
  // On a canvas whose origin is the upper left corner of the rectangle, y downward.
  virtual void Draw(Canvas& canvas, Vector2 size) const = 0;

 private:
  friend class UITree;

  Color _color;
  Color _gradientTop = Color::White();
  Color _gradientBottom = Color::White();
  bool _catchesTouches;
  int _depth = 0;
  Vector2 _drawnScale;
  std::int64_t _drawnFrame = -1;
  Color _stateTint = Color::White();
  float _grayness = 0;
};

// Catches touches and shows nothing: a larger area around something small.
class TouchArea : public Graphic {
 public:
  TouchArea() : Graphic(Touched) {}

 protected:
  void Draw(Canvas&, Vector2) const override {}
};

// A picture of the look: icons, flags, cards. Without a sprite a plain rectangle.
class Image : public Graphic {
 public:
  Image() : Graphic(Draws | Touched | Wishes) {}

  Engine::Sprite* Sprite() const { return _sprite.Get(); }
  void SetSprite(Engine::Sprite* sprite);
  void SetSprite(std::string_view name) { SetSprite(FindSprite(name)); }

  SpriteMode Mode() const { return _mode; }
  void SetMode(SpriteMode mode);
  // Shows a part only, from 0 to 1. Gauges and countdowns.
  float Fill() const { return _fill; }
  void SetFill(float amount);
  FillDirection Direction() const { return _direction; }
  void SetDirection(FillDirection direction);

  // In its place while a control shows its state; null gives its own back.
  void SetStateSprite(Engine::Sprite* sprite);

  bool KeepsAspect() const { return _keepsAspect; }  // centred in its rectangle; icons do by themselves
  void SetKeepsAspect(bool keeps);
  void SetNaturalSize();  // the rectangle takes the size of the sprite

  FIELDS(Image, Graphic, _sprite, _mode, _fill, _direction, _keepsAspect, _mirrored)

 protected:
  void Draw(Canvas& canvas, Vector2 size) const override;
  SizeWish WishedSize(Axis axis) const override;

 private:
  Ref<Engine::Sprite> _sprite;
  Ref<Engine::Sprite> _stateSprite;
  SpriteMode _mode = SpriteMode::Automatic;
  float _fill = 1;
  FillDirection _direction = FillDirection::Right;
  bool _keepsAspect = false;
  bool _mirrored = false;  // left and right exchanged
};

enum class PictureFrame : std::uint8_t { Stretched, Inside, Covering };
ENUM_NAMES(PictureFrame, Stretched, Inside, Covering)  // Inside shows all of it, Covering cuts off what sticks out

// A downloaded or captured picture. Without one it shows nothing.
class RawImage : public Graphic {
 public:
  RawImage() : Graphic(Draws | Touched | Wishes) {}

  const Ptr<Engine::Texture>& Texture() const { return _texture; }
  void SetTexture(Ptr<Engine::Texture> texture);
  const Rectangle& Part() const { return _part; }  // that is shown: from 0 to 1 across the texture, y downward
  void SetPart(const Rectangle& part);
  float Fill() const { return _fill; }  // how much of it is shown, from the left
  void SetFill(float amount);
  void SetNaturalSize();

  FIELDS(RawImage, Graphic, _fill, _frame)

 protected:
  void Draw(Canvas& canvas, Vector2 size) const override;
  SizeWish WishedSize(Axis axis) const override;

 private:
  Ptr<Engine::Texture> _texture;
  Rectangle _part{0, 0, 1, 1};
  float _fill = 1;
  PictureFrame _frame = PictureFrame::Stretched;
};

// A text, with the tags that engine/draw/TextLayout.h lists.
class Label : public Graphic, public TouchHandler {
 public:
  Label();

  const std::string& Text() const { return _text; }
  void SetText(std::string_view text);
  std::string PlainText() const;  // as it is read

  // "title", "body", "small"... of the look: weight, size, and the colour until it is given another one.
  const std::string& Style() const { return _style; }
  void SetStyle(std::string_view name);
  float FontSize() const;
  void SetFontSize(float size);  // 0: that of the style
  void SetAlignment(TextAlignment alignment);
  void SetAnchor(TextAnchor anchor);
  void SetMarkup(TextMarkup markup);
  void SetWrap(bool wrap);

  // From the start, in UTF-16 units of the plain text; -1 for all. For type-writers.
  int VisibleCharacters() const { return _visibleCharacters; }
  void SetVisibleCharacters(int count);

  // Before it is drawn: in one line, or within a width.
  Vector2 PreferredSize(float width = Unlimited) const;
  // As it stands in its rectangle.
  const TextLayout& Layout() const;

  // Where a text has links it catches touches.
  bool HasLinks() const;
  Signal<std::string>& LinkTapped() { return _linkTapped; }  // the id of <link="id">
  bool OnPress(PointerEvent& event) override;
  void OnTap(PointerEvent& event) override;

  FIELDS(Label, Graphic, _text, _style, _fontSize, _smallestSize, _lineSpacing, _letterSpacing, (_alignment, "align"),
         _anchor, _wrap, _maximumLines, _ellipsis, _markup, (_linkTapped, "onLink"))

 protected:
  void OnCreated() override;
  void OnEnabled() override;
  void OnFieldsSet() override;
  void OnSizeChanged() override;
  void Draw(Canvas& canvas, Vector2 size) const override;
  SizeWish WishedSize(Axis axis) const override;

 private:
  TextFormat Format() const;
  const TextLayout::Link* LinkAt(Vector2 onScreen) const;
  void TakeColorOfStyle();
  void OnTextChanged();
  template <class T>
  void ChangeText(T& member, const T& value) {
    if (member == value) return;
    member = value;
    OnTextChanged();
  }

  std::string _text;
  std::string _style = "body";
  float _fontSize = 0;
  float _smallestSize = 0;  // above 0: the text shrinks down to it until it fits
  float _lineSpacing = 0;   // 0: that of the style
  float _letterSpacing = 0;
  TextAlignment _alignment = TextAlignment::Left;
  TextAnchor _anchor = TextAnchor::Middle;
  bool _wrap = true;
  int _maximumLines = 0;
  bool _ellipsis = true;
  TextMarkup _markup = TextMarkup::Both;
  int _visibleCharacters = -1;
  Signal<std::string> _linkTapped;

  mutable std::optional<TextLayout> _layout;
  struct Measured {
    float width = -1;
    Vector2 size;
  };
  mutable Measured _measured[2];  // in one line, and within the last width
};

}  // namespace Engine
