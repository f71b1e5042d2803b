/*
 * Draws a part of the screen from a kept picture as long as it can. KeptLayer compares what is
 * below it with the last frame and paints directly after a difference; Snapshot holds on to the
 * items found by Take and draws them through its picture until Clear.
 */
#include "engine/ui/KeptLayer.h"

namespace Engine {

COMPONENT(KeptLayer)
COMPONENT(Snapshot)
COMPONENT(Cover)

void KeptLayer::DrawWith(Canvas& canvas, std::span<const UITree::Item> items) {
  const auto paint = [&] {
    canvas.DrawRectangle(canvas.Visible(), GetColor());
    // The first item is this layer itself, whose part is the rectangle above.
    UITree::Current()->DrawItems(canvas, items.subspan(1));
  };
  std::vector<Seen> seen;
  for (const UITree::Item& item : items) {
    const Placement& place = item.place;
    seen.push_back(
        {item.element, item.rect->Looks(), place.origin, place.right, place.up, item.rect->Local(), item.opacity});
  }
  // So a picture is used only from the second equal frame on.
  if (seen == _seen) return canvas.DrawKept(_picture, paint);
  // What has just changed will most likely change again: a picture of it would be drawn in vain.
  _seen = std::move(seen);
  _picture.Outdate();
  paint();
}

void Snapshot::Take(const Engine::Object& root) {
  Clear();
  for (const UITree::Item& item : UITree::Current()->Items()) {
    if (item.drawn && item.rect->Object()->IsChildOf(&root)) _parts.push_back({item.element, item});
  }
}

void Snapshot::Clear() {
  _parts.clear();
  _picture.Outdate();
  SetDrawingDirty();
}

void Snapshot::Draw(Canvas& canvas, Vector2) const {
  if (Empty()) return;
  canvas.PushOpacity(Alpha());
  canvas.DrawKept(_picture, [&] {
    std::vector<UITree::Item> items;
    for (const Part& part : _parts) {
      // Elements that have gone since Take are left out.
      if (part.element) items.push_back(part.item);
    }
    UITree::Current()->DrawItems(canvas, items);
  });
  canvas.PopOpacity();
}

}  // namespace Engine
