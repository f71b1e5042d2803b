/*
 * Places rectangles within their parents and converts between their own units and the screen.
 * Parent, Children, Size and Extent work out their answer when first asked and keep it behind a
 * flag. Setters that find a change store it and go through SetMoved or SetResized, which drop the
 * kept answers that depend on it and notify the current UITree. Screen placements are not kept:
 * OnScreen multiplies InParent up the chain of parents at each call. A flag may only be cleared
 * together with those that build on it, since the upward walk in SetExtentUnknown stops early.
 */
#include "engine/ui/Rect.h"

#include <algorithm>
#include <cmath>

#include "engine/base/Numbers.h"
#include "engine/base/Text.h"
#include "engine/ui/UITree.h"

namespace Engine {

FIELDS_DEFINED(Rect, Component, _anchorMin, _anchorMax, _pivot, _position, _sizeDelta, _scale, _rotation, _z)
COMPONENT(Rect)

bool TextForm<Padding>::Read(std::string_view text, Padding& value) {
  // One number is for all sides and two are for sides and ends, so "10 20" gives left 10, top 20,
  // right 10, bottom 20. With a word that is no number, or any other count, it fails and leaves
  // `value` as it was.
  std::vector<float> sides;
  for (const std::string& word : SplitWords(text)) {
    const std::optional<float> side = ParseFloat(word);
    if (!side) return false;
    sides.push_back(*side);
  }
  switch (sides.size()) {
    case 1: value = {sides[0], sides[0], sides[0], sides[0]}; return true;
    case 2: value = {sides[0], sides[1], sides[0], sides[1]}; return true;
    case 4: value = {sides[0], sides[1], sides[2], sides[3]}; return true;
    default: return false;
  }
}

std::string TextForm<Padding>::Write(const Padding& value) {
  return Format("{0} {1} {2} {3}", value.left, value.top, value.right, value.bottom);
}

Placement Placement::Inverse() const {
  // This is the determinant of the two directions. With right {2, 0} and up {0, 4} it is 8, and
  // the inverse directions become {0.5, 0} and {0, 0.25}.
  const float area = right.x * up.y - right.y * up.x;
  // Without this the divisions below would be by zero. The result leads every point to 0, 0.
  if (area == 0) return {{}, {}, {}};  // scaled down to nothing
  const Placement turned{{up.y / area, -right.y / area}, {-up.x / area, right.x / area}, {}};
  // `turned` has no origin of its own yet, so subtracting the turned origin makes the inverse lead
  // `origin` back to 0, 0.
  return {turned.right, turned.up, -turned(origin)};
}

Rectangle Placement::Around(const Rectangle& rectangle) const {
  const Vector2 start = (*this)(rectangle.Min());
  const Vector2 width = right * rectangle.width;
  const Vector2 height = up * rectangle.height;
  // Each side adds its negative parts to the minimum and its positive parts to the maximum, which
  // spares comparing four corners. Turned by 90 degrees, a 10 x 4 rectangle at 0, 0 has width {0,
  // 10} and height {-4, 0}, so it reaches from {-4, 0} to {0, 10}.
  const Vector2 min = start + Min(width, {}) + Min(height, {});
  const Vector2 max = start + Max(width, {}) + Max(height, {});
  return Rectangle::Between(min, max);
}

namespace {

Vector2 Mixed(Vector2 min, Vector2 max, Vector2 part) { return min + (max - min) * part; }

}  // namespace

Rect& Rect::Of(Engine::Object& object) {
  if (Rect* rect = object.Get<Rect>()) return *rect;
  return *object.Add<Rect>();
}

Rect* Rect::Parent() const {
  if (!_knowsParent) {
    _parent = FindParent();
    // Finding no parent is only remembered for an object at the top or one with a canvas.
    // Otherwise a rectangle or canvas may still be added further up, so the next call searches
    // again.
    _knowsParent = _parent || !Object()->Parent() || Object()->Get<UICanvas>();
  }
  return _parent;
}

Rect* Rect::FindParent() const {
  Engine::Object* parent = Object()->Parent();
  if (!parent) return nullptr;
  if (const auto* canvas = Object()->Get<UICanvas>(); canvas && canvas->Outermost()) return nullptr;
  if (Rect* rect = parent->Get<Rect>()) return rect;
  // The parent has no rectangle. It gets one that covers its own parent, but only if it or
  // something above it has a canvas or a rectangle; outside of any UI nothing is added.
  for (const Engine::Object* above = parent; above; above = above->Parent()) {
    if (!above->Get<Rect>() && !above->Get<UICanvas>()) continue;
    Rect& made = *parent->Add<Rect>();
    made.Fill();
    return &made;
  }
  return nullptr;
}

const std::vector<Rect*>& Rect::Children() const {
  if (!_knowsChildren) {
    _children.clear();
    for (const Engine::Object* child : Object()->Children()) {
      // Inactive children are left out here and so don't count in Extent either.
      if (!child->Active()) continue;
      if (Rect* rect = child->Get<Rect>()) _children.push_back(rect);
    }
    _knowsChildren = true;
  }
  return _children;
}

Vector2 Rect::ParentSize() const {
  const Rect* parent = Parent();
  return parent ? parent->Size() : Vector2();
}

Vector2 Rect::Size() const {
  if (!_knowsSize) {
    const auto* canvas = Object()->Get<UICanvas>();
    const UITree* tree = canvas && canvas->Outermost() ? UITree::Current() : nullptr;
    // The outermost canvas takes its size from the tree, whatever its anchors say. Others add the
    // size difference to the distance of the anchors: in a parent 200 wide, anchors at 0.25 and
    // 0.75 with a difference of -20 give 200 * 0.5 - 20 = 80.
    _size = tree ? tree->CanvasSize() : ParentSize() * (_anchorMax - _anchorMin) + _sizeDelta;
    _knowsSize = true;
  }
  return _size;
}

Rectangle Rect::Local() const {
  const Vector2 size = Size();
  return {-_pivot.x * size.x, -_pivot.y * size.y, size.x, size.y};
}

void Rect::SetAnchors(Vector2 min, Vector2 max) {
  if (min == _anchorMin && max == _anchorMax) return;
  _anchorMin = min;
  _anchorMax = max;
  SetMoved();
  SetResized();
}

void Rect::SetPivot(Vector2 pivot) {
  if (pivot == _pivot) return;
  _pivot = pivot;
  // The pivot is the zero point of its own units, so its own extent shifts too. SetMoved only
  // clears those from the parent upwards.
  _knowsExtent = false;
  SetMoved();
}

void Rect::SetAnchoredPosition(Vector2 position) {
  if (position == _position) return;
  _position = position;
  SetMoved();
}

void Rect::SetSizeDelta(Vector2 delta) {
  if (delta == _sizeDelta) return;
  _sizeDelta = delta;
  SetResized();
}

Vector2 Rect::OffsetMin() const { return _position - _sizeDelta * _pivot; }
Vector2 Rect::OffsetMax() const { return _position + _sizeDelta * (Vector2{1, 1} - _pivot); }

void Rect::SetOffsets(Vector2 min, Vector2 max) {
  // The inverse of OffsetMin and OffsetMax. Offsets 10 and -30 with the pivot at 0.5 give position
  // -10 and size difference -40, from which -10 + 20 = 10 and -10 - 20 = -30 come back.
  SetAnchoredPosition(Mixed(min, max, _pivot));
  SetSizeDelta(max - min);
}

void Rect::Fill(const Padding& inside) {
  SetAnchors({0, 0}, {1, 1});
  // Right and top are negative because those offsets are measured from the upper right anchor, and
  // inwards is left and down.
  SetOffsets({inside.left, inside.bottom}, {-inside.right, -inside.top});
}

void Rect::SetSize(Vector2 size) {
  SetLength(Axis::Horizontal, size.x);
  SetLength(Axis::Vertical, size.y);
}

void Rect::SetLength(Axis axis, float length) {
  const Vector2 anchored = _anchorMax - _anchorMin;
  // With both anchors in one point the parent isn't even looked up. Stretched over a parent of
  // 200, a length of 150 is stored as -50.
  const float stretched = On(axis, anchored) == 0 ? 0 : On(axis, ParentSize() * anchored);
  SetSizeDelta(axis == Axis::Horizontal ? Vector2{length - stretched, _sizeDelta.y}
                                        : Vector2{_sizeDelta.x, length - stretched});
}

Vector2 Rect::AnchorPoint() const {
  const Rect* parent = Parent();
  if (!parent) return {};
  const Rectangle around = parent->Local();
  // Local lies around the parent's pivot, so the result does too. For a parent 200 wide with its
  // pivot in the middle, anchors 0 and 1 and an own pivot of 0.25 give -100 + 200 * 0.25 = -50.
  return around.Min() + around.Size() * Mixed(_anchorMin, _anchorMax, _pivot);
}

Vector3 Rect::LocalPosition() const { return {AnchorPoint() + _position, _z}; }

void Rect::SetLocalPosition(const Vector3& position) {
  _z = position.z;
  SetAnchoredPosition(position.XY() - AnchorPoint());
}

void Rect::SetScale(const Vector3& scale) {
  if (scale == _scale) return;
  _scale = scale;
  SetMoved();
}

void Rect::SetRotation(float degrees) {
  if (degrees == _rotation) return;
  _rotation = degrees;
  SetMoved();
}

Placement Rect::InParent() const {
  const float angle = _rotation * DegreesToRadians;
  const float cosine = _rotation == 0 ? 1 : std::cos(angle);
  const float sine = _rotation == 0 ? 0 : std::sin(angle);
  return {Vector2{cosine, sine} * _scale.x, Vector2{-sine, cosine} * _scale.y, AnchorPoint() + _position};
}

Placement Rect::OnScreen() const {
  // The topmost rectangle of a canvas ignores its own position, scale and rotation: its pivot goes
  // to the same fraction of the screen, and the tree gives the scale.
  if (const Rect* parent = Parent()) return parent->OnScreen() * InParent();
  const auto* canvas = Object()->Get<UICanvas>();
  const UITree* tree = canvas ? UITree::Current() : nullptr;
  if (!tree) return InParent();
  return {{tree->Scale(), 0}, {0, tree->Scale()}, tree->ScreenSize() * _pivot};
}

void Rect::Place(const Placement& onScreen) {
  const Rect* parent = Parent();
  // Taking the parent's placement out leaves what this rectangle must add itself. Scale, rotation
  // and position are then read from the two directions and the origin.
  const Placement local = parent ? parent->OnScreen().Inverse() * onScreen : onScreen;
  SetScale({local.right.Length(), local.up.Length(), _scale.z});
  SetRotation(std::atan2(local.right.y, local.right.x) * RadiansToDegrees);
  SetLocalPosition({local.origin, _z});
}

Vector3 Rect::Position() const { return {OnScreen().origin, _z}; }

void Rect::SetPosition(const Vector3& position) {
  const Rect* parent = Parent();
  SetLocalPosition({parent ? parent->ToLocal(position.XY()) : position.XY(), position.z});
}

std::array<Vector2, 4> Rect::Corners() const {
  const Placement place = OnScreen();
  const Rectangle local = Local();
  // Bottom() is the side with the larger y, which is the upper one here because y grows upwards.
  return {place(local.Min()), place({local.x, local.Bottom()}), place(local.Max()), place({local.Right(), local.y})};
}

Rectangle Rect::Bounds() const { return OnScreen().Around(Local()); }
Vector2 Rect::ToScreen(Vector2 local) const { return OnScreen()(local); }
Vector2 Rect::ToLocal(Vector2 onScreen) const { return OnScreen().Inverse()(onScreen); }
bool Rect::Contains(Vector2 onScreen) const { return Local().Contains(ToLocal(onScreen)); }
float Rect::ScreenScale() const { return OnScreen().right.Length(); }

UICanvas* Rect::Canvas() const { return Object()->GetUpward<UICanvas>(true); }

UICanvas* Rect::RootCanvas() const {
  UICanvas* outermost = nullptr;
  for (const Engine::Object* object = Object(); object; object = object->Parent()) {
    if (auto* canvas = object->Get<UICanvas>()) outermost = canvas;
  }
  return outermost;
}

bool Rect::Placed() const {
  // Compares with the defaults of the fields, so a rectangle explicitly set to just these values
  // counts as not placed. The pivot, scale and rotation don't matter.
  return _anchorMin != Vector2{0.5f, 0.5f} || _anchorMax != _anchorMin || _position != Vector2() ||
         _sizeDelta != Vector2{100, 100};
}

const Rectangle& Rect::Extent() const {
  if (!_knowsExtent) {
    _extent = Local();
    _childExtents.clear();
    _blockExtents.clear();
    for (const Rect* child : Children()) {
      const Rectangle extent = child->InParent().Around(child->Extent());
      // Every BlockSize children begin a new block, so child 31 is still in block 0 and child 32
      // opens block 1. Both lists keep the order of Children.
      if (_childExtents.size() % BlockSize == 0) _blockExtents.push_back(extent);
      _blockExtents.back() = _blockExtents.back().Union(extent);
      _childExtents.push_back(extent);
      _extent = _extent.Union(extent);
    }
    _knowsExtent = true;
  }
  return _extent;
}

void Rect::SetExtentUnknown() const {
  // Working out an extent works out those of the children first, so above an unknown one there is
  // no known one and the walk can stop there.
  for (const Rect* rect = this; rect && rect->_knowsExtent; rect = rect->_parent) rect->_knowsExtent = false;
}

void Rect::SetMoved() {
  if (_parent) _parent->SetExtentUnknown();
  if (!Object() || !Object()->ActiveInHierarchy()) return;
  if (UITree* tree = UITree::Current()) tree->SetListDirty();
}

void Rect::SetResized() {
  SetExtentUnknown();
  // A stretched child asks for this size to find its own. If this one was never asked for, there
  // is nothing below to correct.
  if (!std::exchange(_knowsSize, false)) return;  // nobody has seen it
  const Vector2 before = _size;
  // `_size` still held the old value, so it can be compared with the new one. An equal size ends
  // the walk here and spares everything below.
  if (Size() == before) return;
  UITree* const tree = Object()->ActiveInHierarchy() ? UITree::Current() : nullptr;
  if (tree) {
    tree->SetListDirty();
    tree->OnResized(*this);
  }
  Object()->TellSizeChanged();
  for (const Engine::Object* child : Object()->Children()) {
    Rect* rect = child->Get<Rect>();
    if (!rect) continue;
    // Only a child with its anchors apart takes its size from the parent. The others merely move,
    // and their place in the extent was already dropped above.
    if (rect->_anchorMin != rect->_anchorMax) rect->SetResized();
    if (tree && rect->_roles & Element::ArrangesItself) tree->OnResized(*rect);
  }
}

void Rect::SetLayoutDirty() {
  if (!Object()->ActiveInHierarchy()) return;
  if (UITree* tree = UITree::Current()) tree->QueueLayout(*this);
}

void Rect::SetDrawingDirty() {
  // Counted before the check, so changes made while the object is inactive are noticed as well.
  ++_looks;
  if (!Object()->ActiveInHierarchy()) return;
  if (UITree* tree = UITree::Current()) tree->SetDrawingDirty();
}

void Rect::RebuildLayout() {
  if (UITree* tree = UITree::Current()) tree->Rebuild(*this);
}

Vector2 Rect::PreferredSize() {
  Vector2 size;
  for (const Axis axis : {Axis::Horizontal, Axis::Vertical}) {
    UITree::Measure(*this, axis);
    const SizeWish& wish = _wishes[static_cast<std::size_t>(axis)];
    (axis == Axis::Horizontal ? size.x : size.y) = std::max({0.f, wish.min, wish.preferred});
  }
  return size;
}

void Rect::OnCreated() {
  if (Rect* parent = Parent()) parent->OnChildrenChanged();  // it may have come later than its object
}

void Rect::OnEnabled() {
  if (UITree* tree = UITree::Current()) tree->SetListDirty();
}

void Rect::OnDisabled() {
  if (UITree* tree = UITree::Current()) tree->Forget(*this);
}

void Rect::OnParentChanged(Engine::Object* former, bool keepPlace) {
  Placement before;
  if (keepPlace) {
    // The old place on the screen can only be worked out through the former parent, so it is put
    // back for the one call of OnScreen.
    _parent = former ? former->Get<Rect>() : nullptr;
    _knowsParent = true;
    before = OnScreen();
  }
  // From here Parent searches anew, but the pointer stays: if nobody has asked since, SetMoved
  // still reaches the former parent through it.
  _knowsParent = false;
  if (keepPlace) Place(before);
  SetMoved();
  SetResized();
  if (!_knowsParent) _parent = nullptr;  // the former one has been told, and may go
}

void Rect::OnChildrenChanged() {
  _knowsChildren = false;
  SetExtentUnknown();
  if (!Object()->ActiveInHierarchy()) return;
  if (UITree* tree = UITree::Current()) {
    tree->SetListDirty();
    if (_roles & Element::ArrangesChildren) tree->QueueLayout(*this);
  }
}

void Rect::OnFieldsSet() {
  // SetMoved has to clear the extents above, because with this flag already down the walk in
  // SetResized stops at once.
  _knowsExtent = false;
  SetMoved();
  SetResized();
}

void Rect::Add(Element& element) {
  const auto placeOf = [this](const Element* one) {
    const auto& all = Object()->Components();
    return std::find_if(all.begin(), all.end(), [one](const auto& component) { return component.get() == one; });
  };
  // Keeps the elements in the order of the object's components, in whatever order they are
  // enabled. The search starts at the back, where a newly added component belongs.
  auto place = _elements.end();
  while (place != _elements.begin() && placeOf(&element) < placeOf(*(place - 1))) --place;
  _elements.insert(place, &element);
  _roles |= element._roles;
}

void Rect::Remove(Element& element) {
  std::erase(_elements, &element);
  // Another element may have the same role, so the bits are gathered again instead of being taken
  // out.
  _roles = 0;
  for (const Element* one : _elements) _roles |= one->_roles;
}

}  // namespace Engine
