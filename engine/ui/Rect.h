#pragma once

#include <array>
#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/Geometry.h"
#include "engine/reflect/Fields.h"
#include "engine/scene/Object.h"

namespace Engine {

class Element;
class UICanvas;

enum class Axis : std::uint8_t { Horizontal, Vertical };
ENUM_NAMES(Axis, Horizontal, Vertical)
constexpr float On(Axis axis, Vector2 v) { return axis == Axis::Horizontal ? v.x : v.y; }

// Space at the four sides. In layouts "all", "sides ends" or "left top right bottom".
struct Padding {
  float left = 0;
  float top = 0;
  float right = 0;
  float bottom = 0;

  bool operator==(const Padding&) const = default;
  constexpr float Along(Axis axis) const { return axis == Axis::Horizontal ? left + right : top + bottom; }
};
template <>
struct TextForm<Padding> {
  static bool Read(std::string_view text, Padding& value);
  static std::string Write(const Padding& value);
};

// What a component would like its object's size to be along one axis. Below 0 it has no wish.
struct SizeWish {
  float min = -1;
  float preferred = -1;
  float flexible = -1;  // its share of the space that is left
};

// How one rectangle lies in another: turned, scaled, moved.
struct Placement {
  Vector2 right{1, 0};  // where one unit to the right, and one unit up, lead
  Vector2 up{0, 1};
  Vector2 origin;

  constexpr Vector2 operator()(Vector2 p) const { return origin + right * p.x + up * p.y; }
  constexpr Placement operator*(const Placement& inner) const {
    return {right * inner.right.x + up * inner.right.y, right * inner.up.x + up * inner.up.y, (*this)(inner.origin)};
  }
  Placement Inverse() const;
  Rectangle Around(const Rectangle& rectangle) const;
};

// The rectangle of an object on the screen. y grows upwards everywhere in engine/ui, and a place "on the screen" is in
// dots from the lower left corner; inside a canvas a unit is one of the 1920 x 1080 that the screens are drawn for.
//
// Its four sides hang on anchors, which are fractions of the parent's rectangle: with both anchors in one point it
// keeps its size, with anchors apart it stretches with its parent.
class Rect final : public Component {
 public:
  // That of an object. Everything below a canvas has one: where none was made it covers its parent.
  static Rect& Of(Engine::Object& object);
  static Rect& Of(const Component& component) { return Of(*component.Object()); }

  Vector2 AnchorMin() const { return _anchorMin; }  // 0, 0 is the parent's lower left corner, 1, 1 the upper right one
  Vector2 AnchorMax() const { return _anchorMax; }
  void SetAnchors(Vector2 min, Vector2 max);  // position and size difference stay as they are
  Vector2 Pivot() const { return _pivot; }    // the point that is placed, and around which it turns and scales
  void SetPivot(Vector2 pivot);

  Vector2 AnchoredPosition() const { return _position; }  // of the pivot, from the anchors
  void SetAnchoredPosition(Vector2 position);
  Vector2 SizeDelta() const { return _sizeDelta; }  // how much larger it is than the distance of the anchors
  void SetSizeDelta(Vector2 delta);
  Vector2 OffsetMin() const;  // from the lower left anchor to the lower left corner
  Vector2 OffsetMax() const;  // from the upper right anchor to the upper right corner
  void SetOffsets(Vector2 min, Vector2 max);
  void Fill(const Padding& inside = {});  // the whole parent but for that space

  Vector2 Size() const;
  float Width() const { return Size().x; }
  float Height() const { return Size().y; }
  float Length(Axis axis) const { return On(axis, Size()); }
  void SetSize(Vector2 size);  // whatever the anchors are
  void SetWidth(float width) { SetLength(Axis::Horizontal, width); }
  void SetHeight(float height) { SetLength(Axis::Vertical, height); }
  void SetLength(Axis axis, float length);
  // Around the pivot.
  Rectangle Local() const;

  // Of the pivot, from the parent's pivot. z takes no part in drawing.
  Vector3 LocalPosition() const;
  void SetLocalPosition(const Vector3& position);
  Vector3 Scale() const { return _scale; }
  void SetScale(const Vector3& scale);
  void SetScale(float scale) { SetScale({scale, scale, scale}); }
  float Rotation() const { return _rotation; }  // in degrees, against the clock
  void SetRotation(float degrees);

  // On the screen.
  Vector3 Position() const;  // of the pivot
  void SetPosition(const Vector3& position);
  std::array<Vector2, 4> Corners() const;  // lower left, upper left, upper right, lower right
  Rectangle Bounds() const;                // around the four corners
  Vector2 ToScreen(Vector2 local) const;
  Vector2 ToLocal(Vector2 onScreen) const;
  bool Contains(Vector2 onScreen) const;
  float ScreenScale() const;  // dots per unit

  Rect* Parent() const;
  UICanvas* Canvas() const;      // the nearest one above it, itself included
  UICanvas* RootCanvas() const;  // the outermost one

  // What its content asks for, whatever its size is now.
  Vector2 PreferredSize();
  // The layout happens once a frame, after all updates. This does it now, with all that is below.
  void RebuildLayout();
  void SetLayoutDirty();
  // Anything below it looks different.
  void SetDrawingDirty();
  std::uint32_t Looks() const { return _looks; }  // how often that was said

  // Somebody has said where it is or how large.
  bool Placed() const;

  FIELDS_DECLARED(Rect)

 protected:
  void OnCreated() override;
  void OnEnabled() override;
  void OnDisabled() override;
  void OnParentChanged(Engine::Object* former, bool keepPlace) override;
  void OnChildrenChanged() override;
  void OnFieldsSet() override;

 private:
  friend class Element;
  friend class Selectable;
  friend class TouchGate;
  friend class UICanvas;
  friend class UITree;
  static constexpr std::size_t BlockSize = 32;

  Placement InParent() const;  // from its own units to the parent's
  Placement OnScreen() const;
  Vector2 AnchorPoint() const;  // where its pivot is without an anchored position, from the parent's pivot
  Vector2 ParentSize() const;
  Rect* FindParent() const;
  void Place(const Placement& onScreen);
  void SetMoved();    // it is somewhere else
  void SetResized();  // its size may have changed
  void SetExtentUnknown() const;
  const Rectangle& Extent() const;
  const std::vector<Rect*>& Children() const;  // the active ones
  void Add(Element& element);
  void Remove(Element& element);

  Vector2 _anchorMin{0.5f, 0.5f};
  Vector2 _anchorMax{0.5f, 0.5f};
  Vector2 _pivot{0.5f, 0.5f};
  Vector2 _position;
  Vector2 _sizeDelta{100, 100};
  Vector3 _scale{1, 1, 1};
  float _rotation = 0;
  float _z = 0;

  // All of this is found out when it is asked for.
  mutable Vector2 _size;
  mutable Rectangle _extent;                     // around it and all that is below it
  mutable std::vector<Rectangle> _childExtents;  // in its own units
  mutable std::vector<Rectangle> _blockExtents;  // around each BlockSize of them: long lists are searched by these
  mutable Rect* _parent = nullptr;
  mutable std::vector<Rect*> _children;
  mutable bool _knowsSize = false;
  mutable bool _knowsExtent = false;
  mutable bool _knowsParent = false;
  mutable bool _knowsChildren = false;

  std::vector<Element*> _elements;  // the enabled ones on its object
  std::uint16_t _roles = 0;         // of all of them together
  bool _hidden = false;             // its canvas is switched off
  bool _untouchable = false;        // its touch gate is shut
  bool _layoutQueued = false;
  std::uint32_t _looks = 0;
  float _stateScale = 1;  // what a control on it shows of its state, with all that is below
  float _stateOpacity = 1;
  std::array<SizeWish, 2> _wishes;  // what the last measuring found
};

}  // namespace Engine
