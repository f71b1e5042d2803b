/*
 * Holds what pictures and texts look like and turns it into canvas calls. Setters store a value
 * and mark what depends on it: the drawing, the layout where the wished size may change, or the
 * tree's list where the order changes. Draw and WishedSize read the members later. Label also
 * caches its text layout and measured sizes, so a change to its text or format has to go through
 * OnTextChanged, which drops both.
 */
#include "engine/ui/Graphic.h"

#include <algorithm>
#include <cmath>

#include "engine/base/Text.h"
#include "engine/ui/UITree.h"

namespace Engine {

COMPONENT(TouchArea)
COMPONENT(Image)
COMPONENT(RawImage)
COMPONENT(Label)

namespace {

// The negative red marks a colour not given yet; TakeColorOfStyle replaces it.
constexpr Color ColorOfStyle{-1, -1, -1, 1};

bool IsUnset(const Color& color) { return color.r < 0; }

// The largest rectangle of that shape inside, or the smallest one around.
Rectangle Shaped(Vector2 shape, Vector2 around, bool covering) {
  if (shape.x <= 0 || shape.y <= 0) return {0, 0, around.x, around.y};
  // A shape of 200 x 100 in 100 x 100 has the factors 0.5 and 1. Inside takes 0.5: 100 x 50,
  // starting at y 25. Covering takes 1: 200 x 100, starting at x -50. Empty shapes have returned
  // above, before the division.
  const Vector2 factors = around / shape;
  const Vector2 size = shape * (covering ? std::max(factors.x, factors.y) : std::min(factors.x, factors.y));
  return {(around.x - size.x) / 2, (around.y - size.y) / 2, size.x, size.y};
}

}  // namespace

void Graphic::OnEnabled() {
  // The role is set before the base adds the element to its Rect, so it enters with the right one.
  SetRole(Touched, _catchesTouches);
  Element::OnEnabled();
}

void Graphic::SetColor(const Color& color) {
  if (color == _color) return;
  _color = color;
  SetDrawingDirty();
}

void Graphic::SetGradient(const Color& top, const Color& bottom) {
  _gradientTop = top;
  _gradientBottom = bottom;
  SetDrawingDirty();
}

void Graphic::SetStateTint(const Color& tint, float grayness) {
  if (tint == _stateTint && grayness == _grayness) return;
  _stateTint = tint;
  _grayness = grayness;
  SetDrawingDirty();
}

void Graphic::SetCatchesTouches(bool catches) {
  _catchesTouches = catches;
  SetRole(Touched, catches);
}

void Graphic::SetDepth(int depth) {
  if (depth == _depth) return;
  _depth = depth;
  if (UITree* tree = UITree::Current()) tree->SetListDirty();
}

Tint Graphic::Tint() const {
  // The weights add up to 1, so white stays white while pure red becomes a gray of 0.3. The state
  // tint is multiplied in afterwards and therefore keeps its own colour even at full grayness.
  const float light = 0.3f * _color.r + 0.59f * _color.g + 0.11f * _color.b;
  const Color color = Lerp(_color, {light, light, light, _color.a}, _grayness) * _stateTint;
  return Engine::Tint::Vertical(color * _gradientTop, color * _gradientBottom);
}

void Image::SetSprite(Engine::Sprite* sprite) { ChangeLook(_sprite, Ref<Engine::Sprite>(sprite)); }
void Image::SetStateSprite(Engine::Sprite* sprite) { ChangeLook(_stateSprite, Ref<Engine::Sprite>(sprite)); }
void Image::SetMode(SpriteMode mode) { ChangeLook(_mode, mode); }
void Image::SetDirection(FillDirection direction) { ChangeLook(_direction, direction); }
void Image::SetKeepsAspect(bool keeps) { ChangeLook(_keepsAspect, keeps); }

// Marks just the drawing, unlike ChangeLook: the wished size doesn't depend on the fill.
void Image::SetFill(float amount) {
  amount = Clamp01(amount);
  if (amount == _fill) return;
  _fill = amount;
  SetDrawingDirty();
}

void Image::SetNaturalSize() {
  if (_sprite) Rect().SetSize(_sprite->Size());
}

void Image::Draw(Canvas& canvas, Vector2 size) const {
  const Engine::Sprite* sprite = _stateSprite ? _stateSprite.Get() : _sprite.Get();
  const Rectangle place =
      sprite && _keepsAspect ? Shaped(sprite->Size(), size, false) : Rectangle{0, 0, size.x, size.y};
  // Flips around the left edge and moves it over by the width, so the picture stays in its
  // rectangle: in a width of 100, x 10 lands at 90. A partial fill is mirrored along with it.
  if (_mirrored) canvas.PushTransform({size.x, 0}, {-1, 1});
  if (!sprite) {
    canvas.DrawRectangle(place, Tint());
  } else if (_fill < 1) {
    canvas.DrawSprite(*sprite, place, Tint(), SpriteFill{_direction, _fill});
  } else {
    canvas.DrawSprite(*sprite, place, Tint(), _mode);
  }
  if (_mirrored) canvas.PopTransform();
}

SizeWish Image::WishedSize(Axis axis) const {
  if (!_sprite) return {};
  const Borders& border = _sprite->Border();
  // A sprite without borders wishes for its own size. One with borders asks for no more than
  // these, for example 20 + 20 = 40 across, since its middle can stretch.
  if (border.None()) return {-1, On(axis, _sprite->Size())};
  return {-1, axis == Axis::Horizontal ? border.left + border.right : border.top + border.bottom};
}

void RawImage::SetTexture(Ptr<Engine::Texture> texture) { ChangeLook(_texture, texture); }
void RawImage::SetPart(const Rectangle& part) { ChangeLook(_part, part); }
void RawImage::SetFill(float amount) { ChangeLook(_fill, Clamp01(amount)); }

void RawImage::SetNaturalSize() {
  if (_texture) Rect().SetSize(_texture->Size());
}

void RawImage::Draw(Canvas& canvas, Vector2 size) const {
  if (!_texture) return;
  const Vector2 shape = _texture->Size() * _part.Size();
  Rectangle place{0, 0, size.x, size.y};
  Rectangle part = _part;
  if (_frame == PictureFrame::Inside) place = Shaped(shape, size, false);
  if (_frame == PictureFrame::Covering) {
    const Rectangle whole = Shaped(shape, size, true);
    // Turns the overhang into a smaller part of the texture. For 200 x 100 in 100 x 100, whole
    // starts at x -50 with a width of 200, so the part starts at 50 / 200 = 0.25 and is 100 / 200
    // = 0.5 wide: the middle half.
    part = {_part.x - whole.x / whole.width * _part.width, _part.y - whole.y / whole.height * _part.height,
            size.x / whole.width * _part.width, size.y / whole.height * _part.height};
  }
  // Place and part shrink by the same factor, so the picture is cut off on the right and not
  // squeezed.
  place.width *= _fill;
  part.width *= _fill;
  canvas.DrawTexture(*_texture, place, Tint(), part);
}

SizeWish RawImage::WishedSize(Axis axis) const {
  if (!_texture) return {};
  return {-1, On(axis, _texture->Size() * _part.Size())};
}

Label::Label() : Graphic(Draws | Wishes, ColorOfStyle) {}

void Label::OnCreated() { TakeColorOfStyle(); }

void Label::OnEnabled() {
  Graphic::OnEnabled();
  // The base has just set this role from CatchesTouches() alone, so links have to be counted in
  // after it.
  SetRole(Touched, CatchesTouches() || HasLinks());
}

void Label::OnFieldsSet() {
  TakeColorOfStyle();
  OnTextChanged();
}

void Label::TakeColorOfStyle() {
  // An alpha set while the colour is still unset leaves the red negative, and is carried over
  // here.
  if (IsUnset(GetColor())) SetColor(FindColor(FindTextStyle(_style).color).WithAlpha(Alpha()));
}

void Label::OnTextChanged() {
  _layout.reset();
  _measured[0] = _measured[1] = {};
  SetRole(Touched, CatchesTouches() || HasLinks());
  SetLayoutDirty();
  SetDrawingDirty();
}

// The measured sizes can stay: they are kept by the width they were measured for, not by the
// rectangle.
void Label::OnSizeChanged() { _layout.reset(); }

void Label::SetText(std::string_view text) {
  if (text == _text) return;
  _text = text;
  OnTextChanged();
}

void Label::SetStyle(std::string_view name) {
  if (name == _style) return;
  // Decided before _style changes, because it compares with the colour of the old style. A label
  // with a colour of its own keeps it.
  const bool takesColor = IsUnset(GetColor()) || GetColor() == FindColor(FindTextStyle(_style).color);
  _style = name;
  if (takesColor) SetColor(FindColor(FindTextStyle(_style).color));
  OnTextChanged();
}

float Label::FontSize() const { return _fontSize > 0 ? _fontSize : FindTextStyle(_style).size; }
void Label::SetFontSize(float size) { ChangeText(_fontSize, size); }
void Label::SetAlignment(TextAlignment alignment) { ChangeText(_alignment, alignment); }
void Label::SetAnchor(TextAnchor anchor) { ChangeText(_anchor, anchor); }
void Label::SetMarkup(TextMarkup markup) { ChangeText(_markup, markup); }
void Label::SetWrap(bool wrap) { ChangeText(_wrap, wrap); }

void Label::SetVisibleCharacters(int count) {
  if (count == _visibleCharacters) return;
  _visibleCharacters = count;
  SetDrawingDirty();
}

bool Label::HasLinks() const { return Contains(_text, "<link") || Contains(_text, "[url"); }

std::string Label::PlainText() const { return WithoutMarkup(_text, _markup); }

TextFormat Label::Format() const {
  TextFormat format(FindTextStyle(_style));
  if (_fontSize > 0) format.size = _fontSize;
  if (_lineSpacing > 0) format.lineSpacing = _lineSpacing;
  format.smallestSize = _smallestSize;
  format.letterSpacing = _letterSpacing;
  format.alignment = _alignment;
  format.anchor = _anchor;
  format.wrap = _wrap;
  format.maximumLines = _maximumLines;
  format.ellipsis = _ellipsis;
  format.markup = _markup;
  return format;
}

Vector2 Label::PreferredSize(float width) const {
  // One slot for the single line and one for the last limited width, so that the horizontal and
  // vertical passes of the layout don't displace each other's result.
  Measured& measured = _measured[width == Unlimited ? 0 : 1];
  if (measured.width != width) {
    TextFormat format = Format();
    // Measured without shrinking, so that the label wishes for the room its full font size needs.
    format.smallestSize = 0;
    measured = {width, Engine::PreferredSize(_text, format, width)};
  }
  return measured.size;
}

const TextLayout& Label::Layout() const {
  if (!_layout) _layout.emplace(_text, Format(), Rect().Size());
  return *_layout;
}

SizeWish Label::WishedSize(Axis axis) const {
  // Rounded up: a hair less, and the last word would wrap.
  if (axis == Axis::Horizontal) return {-1, std::ceil(PreferredSize().x)};
  // A wrapped text takes the width that the horizontal pass has already settled.
  return {-1, std::ceil(PreferredSize(_wrap ? Rect().Width() : Unlimited).y)};
}

void Label::Draw(Canvas& canvas, Vector2) const {
  const TextLayout& layout = Layout();
  const Color color = Tint().topLeft;
  if (_visibleCharacters < 0) {
    canvas.DrawText(layout, {}, color);
    return;
  }
  // The lines before the last visible letter, then that line up to the letter.
  const std::size_t end = Utf16Substring(layout.PlainText(), 0, static_cast<std::size_t>(_visibleCharacters)).size();
  const Rectangle caret = layout.Caret(end);
  // With the caret at (120, 40) and 20 high, the first clip shows everything above y 40, the
  // second y 40 to 60 up to x 120. They don't overlap, so a translucent text isn't drawn twice in
  // one spot.
  for (const Rectangle& seen :
       {Rectangle{-1e4f, -1e4f, 2e4f, 1e4f + caret.y}, Rectangle{-1e4f, caret.y, 1e4f + caret.x, caret.height}}) {
    canvas.PushClip(seen);
    canvas.DrawText(layout, {}, color);
    canvas.PopClip();
  }
}

const TextLayout::Link* Label::LinkAt(Vector2 onScreen) const {
  const Vector2 place = Rect().ToLocal(onScreen);
  const Rectangle local = Rect().Local();
  // The rectangle has y upward and the layout y downward from the upper left corner. Bottom(), y
  // plus height, is thus the upper edge here: with an edge at 20, a touch at 15 lies 5 down.
  return Layout().LinkAt({place.x - local.x, local.Bottom() - place.y});
}

bool Label::OnPress(PointerEvent& event) { return LinkAt(event.place); }

void Label::OnTap(PointerEvent& event) {
  if (const TextLayout::Link* link = LinkAt(event.place)) _linkTapped(std::string(link->id));
}

}  // namespace Engine
