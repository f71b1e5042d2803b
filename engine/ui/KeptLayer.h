#pragma once

#include <span>
#include <vector>

#include "engine/draw/Mesh.h"
#include "engine/ui/Graphic.h"
#include "engine/ui/UITree.h"

// What spares drawing the same again, or at all.
namespace Engine {

// For what is costly to draw and seldom changes. It fills the screen with its colour; that and all that is below its
// object are drawn into a picture, which is shown until any of it changes.
class KeptLayer final : public Graphic {
 public:
  KeptLayer() : Graphic(Draws | Keeps) {}

 protected:
  void Draw(Canvas&, Vector2) const override {}

 private:
  friend class UITree;
  struct Seen {
    Ref<const Element> element;
    std::uint32_t looks;
    Vector2 origin, right, up;
    Rectangle local;
    float opacity;
    bool operator==(const Seen&) const = default;
  };

  void DrawWith(Canvas& canvas, std::span<const UITree::Item> items);  // its own is the first

  KeptPicture _picture;
  std::vector<Seen> _seen;
};

// Shows over the whole screen what was seen below an object, after that has gone out of sight. The picture is made with
// the next frame that is drawn: until then, what it shows may be moved or hidden but must keep its looks.
class Snapshot final : public Graphic {
 public:
  Snapshot() : Graphic(Draws) {}

  void Take(const Engine::Object& root);
  void Clear();
  bool Empty() const { return _parts.empty(); }

 protected:
  void Draw(Canvas& canvas, Vector2 size) const override;

 private:
  struct Part {
    Ref<const Element> element;
    UITree::Item item;
  };

  KeptPicture _picture;
  std::vector<Part> _parts;
};

// Says that its object's picture is opaque: while that fills the screen, nothing under it is drawn.
class Cover final : public Element {
 public:
  Cover() : Element(Covers) {}
};

}  // namespace Engine
