/*
 * Turns the tree of rectangles into a flat list, from the lowest item to the topmost, that drawing
 * and touches both read. Items() first settles the queued layouts and then, if the list is dirty,
 * walks down from each listed canvas, handing placement, clip, opacity and order from parent to
 * child. Draw() starts at the topmost item that covers the screen, and At() searches the same list
 * from its end. Layout goes by roots: a change queues the highest rectangle that hangs together
 * with it, and each root is measured and arranged first across, then down.
 */
#include "engine/ui/UITree.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "engine/base/Log.h"
#include "engine/draw/Look.h"
#include "engine/scene/Game.h"
#include "engine/scene/Guard.h"
#include "engine/ui/Display.h"
#include "engine/ui/Graphic.h"
#include "engine/ui/KeptLayer.h"

namespace Engine {

namespace {

constexpr Vector2 Design{1920, 1080};
// Shadows and letters may reach that far beyond their rectangles, in dots.
constexpr float Overhang = 64;
constexpr int LayoutRounds = 20;

// A list that is cut off at the side of the safe area goes on to the glass.
Rectangle ToTheGlass(const Rectangle& clip, const Rectangle& safe, float width) {
  // Less than a dot apart counts as touching: with the safe area at 100, a clip that starts at
  // 100.4 is moved to 0, while one at 102 stays. Top and bottom are left as they are.
  const float left = std::abs(clip.x - safe.x) < 1 ? 0 : clip.x;
  const float right = std::abs(clip.Right() - safe.Right()) < 1 ? width : clip.Right();
  return {left, clip.y, right - left, clip.height};
}

}  // namespace

UITree* UITree::Current() { return Game::Running() ? &Single<Display>().Tree() : nullptr; }

void UITree::SetScreen(Vector2 size, const Rectangle& safeArea) {
  if (size == _size && safeArea == _safeArea) return;
  _size = size;
  _safeArea = safeArea;
  _scale = std::min(size.x / Design.x, size.y / Design.y);
  // The side that has room to spare grows beyond the design. 2400 x 1080 gives 2400 x 1080 units
  // at scale 1; 1536 x 2048 gives 1920 x 2560 units at scale 0.8.
  _canvasSize = Max(Design, {size.x * Design.y / size.y, size.y * Design.x / size.x});
  SetListDirty();
  // Both loops walk copies, since code that answers the new size may add or remove canvases and
  // areas.
  for (const UICanvas* canvas : std::vector(_canvases)) canvas->Rect().SetResized();
  for (Engine::SafeArea* area : std::vector(_safeAreas)) area->Fit();
}

void UITree::Add(UICanvas& canvas) {
  _canvases.push_back(&canvas);
  SetListDirty();
}

void UITree::Remove(UICanvas& canvas) {
  std::erase(_canvases, &canvas);
  SetListDirty();
}

// Layout: what can change with a rectangle is all that hangs together through rows, columns and the like above it.
Rect& UITree::LayoutRoot(Rect& rect) {
  Rect* root = &rect;
  for (Rect* parent = root->Parent(); parent && parent->_roles & Element::ArrangesChildren; parent = root->Parent()) {
    root = parent;
  }
  return *root;
}

void UITree::QueueLayout(Rect& rect) {
  Rect& root = LayoutRoot(rect);
  // A root stands in the queue once at most, and one that arranges nothing has nothing to rebuild.
  if (root._layoutQueued || !(root._roles & (Element::ArrangesChildren | Element::ArrangesItself))) return;
  root._layoutQueued = true;
  _layoutQueue.push_back(&root);
}

void UITree::OnResized(Rect& rect) {
  // Sizes that a running rebuild hands out below its own root must not queue that root again, or
  // the layout would feed itself. Changes under another root are still queued.
  if (!_arranged || &LayoutRoot(rect) != _arranged) QueueLayout(rect);
}

void UITree::Forget(Rect& rect) {
  // The entry is blanked instead of erased, because LayOut() may be walking the queue by index
  // just now. It skips null entries.
  if (std::exchange(rect._layoutQueued, false))
    std::replace(_layoutQueue.begin(), _layoutQueue.end(), &rect, static_cast<Rect*>(nullptr));
  SetListDirty();
}

void UITree::LayOut() {
  // A round handles what was queued when it began; what its rebuilds add waits for the next. When
  // the limit is reached, the flags are cleared along with the queue, as a flag left set would
  // keep its rectangle from ever being queued again.
  for (int round = 0; !_layoutQueue.empty(); ++round) {
    if (round == LayoutRounds) {
      LogWarning("The layout never settles: " + (_layoutQueue.front() ? _layoutQueue.front()->Object()->Path() : ""));
      for (Rect* rect : _layoutQueue) {
        if (rect) rect->_layoutQueued = false;
      }
      _layoutQueue.clear();
      return;
    }
    const std::size_t count = _layoutQueue.size();
    for (std::size_t i = 0; i < count; ++i) {
      Rect* rect = _layoutQueue[i];
      if (!rect) continue;
      // Flag and entry are cleared before the rebuild, so that a change made during it can queue
      // the rectangle for the next round.
      rect->_layoutQueued = false;
      _layoutQueue[i] = nullptr;
      Rebuild(*rect);
    }
    _layoutQueue.erase(_layoutQueue.begin(), _layoutQueue.begin() + static_cast<std::ptrdiff_t>(count));
  }
}

void UITree::Rebuild(Rect& rect) {
  // The former root is kept and put back at the end, so that a rebuild started within another one
  // doesn't make OnResized() forget the outer root.
  Rect* const outer = std::exchange(_arranged, &LayoutRoot(rect));
  // Widths are final before heights are measured, so a height may depend on the width.
  for (const Axis axis : {Axis::Horizontal, Axis::Vertical}) {
    Measure(rect, axis);
    Arrange(rect, axis);
  }
  _arranged = outer;
}

void UITree::Measure(Rect& rect, Axis axis) {
  // Children come first, since the wish of a rectangle that arranges them may be built from
  // theirs.
  if (rect._roles & Element::ArrangesChildren) {
    for (Rect* child : rect.Children()) Measure(*child, axis);
  }
  rect._wishes[static_cast<std::size_t>(axis)] = {};
  if (rect._roles & Element::Wishes) FindWish(rect, axis);
  // Before its parent places it, so that it is placed by its real size.
  for (std::size_t i = 0; rect._roles & Element::ArrangesItself && i < rect._elements.size(); ++i) {
    if (Element* element = rect._elements[i]; element->_roles & Element::ArrangesItself) element->Arrange(axis);
  }
}

void UITree::FindWish(Rect& rect, Axis axis) {
  SizeWish& wish = rect._wishes[static_cast<std::size_t>(axis)];
  int priorities[3] = {INT_MIN, INT_MIN, INT_MIN};
  for (const Element* element : rect._elements) {
    if (!(element->_roles & Element::Wishes)) continue;
    const SizeWish own = element->WishedSize(axis);
    const int priority = element->WishPriority();
    // Min, preferred and flexible are decided separately. A higher priority wins outright, equal
    // ones give the larger value, and a negative value says nothing. Two elements of priority 1
    // that prefer 40 and 60 give 60; one of priority 2 with 50 then makes it 50, but with -1 it
    // would leave the 60.
    const auto take = [&](float SizeWish::*part, int& best) {
      if (own.*part < 0 || priority < best) return;
      wish.*part = priority > best ? own.*part : std::max(wish.*part, own.*part);
      best = priority;
    };
    take(&SizeWish::min, priorities[0]);
    take(&SizeWish::preferred, priorities[1]);
    take(&SizeWish::flexible, priorities[2]);
  }
}

void UITree::Arrange(Rect& rect, Axis axis) {
  if (!(rect._roles & Element::ArrangesChildren)) return;
  // By index, as the element's own code runs here and could change the list under an iterator.
  for (std::size_t i = 0; i < rect._elements.size(); ++i) {
    if (Element* element = rect._elements[i]; element->_roles & Element::ArrangesChildren) element->Arrange(axis);
  }
  const std::vector<Rect*> children = rect.Children();  // a hook may change them
  // From the top down, the reverse of Measure(): a child can share out its size once its parent
  // has set it.
  for (Rect* child : children) Arrange(*child, axis);
}

// What everything above says about what is below.
struct UITree::Surroundings {
  Placement place;
  Rectangle clip;
  float opacity = 1;
  bool touched = true;
  int order = 0;
  int panel = 0;

  // Adds what the rectangle's own elements say. False when they cut all of it off.
  bool Enter(const Rect& rect, const UITree& tree);
};

bool UITree::Surroundings::Enter(const Rect& rect, const UITree& tree) {
  for (const Element* element : rect._elements) {
    if (element->_roles & Element::Rules) {
      const auto& group = static_cast<const Group&>(*element);
      // A group that ignores its parents starts afresh: under an opacity of 0.5, an alpha of 0.8
      // gives 0.8 instead of 0.4, and its touches depend on its own flag alone.
      const bool alone = group._ignoresParents;
      opacity = (alone ? 1 : opacity) * group._alpha;
      touched = (alone || touched) && group._catchesTouches;
    }
    if (element->_roles & Element::IsCanvas) {
      const auto& canvas = static_cast<const UICanvas&>(*element);
      if (canvas._ownOrder) {
        // An order of its own also lifts the canvas out of the panels and clips around it.
        // Elements are read in turn, so one that clips later in the same rectangle still narrows
        // the new clip.
        order = canvas._order;
        panel = 0;
        clip = {0, 0, tree._size.x, tree._size.y};
      }
    }
    if (element->_roles & Element::IsPanel) panel = std::max(panel, static_cast<const Panel&>(*element)._depth);
    if (element->_roles & Element::Clips) {
      const bool isPanelItself = element->_roles & Element::IsPanel;
      const Padding inside = isPanelItself ? static_cast<const Panel&>(*element)._clipPadding : Padding();
      const Rectangle local = rect.Local();
      // With y upwards, the bottom padding raises the lower edge and the top padding lowers the
      // upper one.
      const Rectangle part = Rectangle::Between({local.x + inside.left, local.y + inside.bottom},
                                                {local.Right() - inside.right, local.Bottom() - inside.top});
      clip = clip.Intersection(ToTheGlass(place.Around(part), tree._safeArea, tree._size.x));
      if (clip.Empty()) return false;
    }
  }
  return true;
}

const std::vector<UITree::Item>& UITree::Items() {
  // Layout has to come before the look at the flag, because moving rectangles can make the list
  // dirty.
  LayOut();
  if (_listDirty) MakeList();
  return _items;
}

void UITree::MakeList() {
  _listDirty = false;
  _items.clear();
  std::stable_sort(_canvases.begin(), _canvases.end(),
                   [](const UICanvas* a, const UICanvas* b) { return a->Order() < b->Order(); });
  const Rectangle screen = {0, 0, _size.x, _size.y};
  for (const UICanvas* canvas : _canvases) {
    Surroundings around;
    around.clip = screen;
    around.order = canvas->Order();
    Visit(canvas->Rect(), around);
  }
  // The index decides last, and SortByDepth() has already worked the depths of single elements
  // into it. Without canvases or panels that change the order, the walk itself yields a sorted
  // list, hence the check before sorting.
  const auto before = [](const Item& a, const Item& b) {
    if (a.order != b.order) return a.order < b.order;
    return a.panel != b.panel ? a.panel < b.panel : a.index < b.index;
  };
  if (!std::is_sorted(_items.begin(), _items.end(), before)) std::sort(_items.begin(), _items.end(), before);
}

void UITree::Visit(Rect& rect, const Surroundings& around) {
  if (rect._hidden) return;
  Surroundings here = around;
  here.place = rect.Parent() ? around.place * rect.InParent() : rect.OnScreen();
  if (rect._stateScale != 1) {
    const Vector2 center = rect.Local().Center();
    const float scale = rect._stateScale;
    // Scales about the center by shifting what the scale moves: with the center at 50 and a scale
    // of 0.9, 50 * 0.9 + 5 is 50 again.
    here.place = here.place * Placement{{scale, 0}, {0, scale}, center * (1 - scale)};
  }
  here.opacity *= rect._stateOpacity;
  if (rect._untouchable) here.touched = false;

  const bool hasRules = rect._roles & (Element::Rules | Element::Clips | Element::IsCanvas);
  if (hasRules && !here.Enter(rect, *this)) return;
  // Leaves out the whole branch, so the extent has to take in whatever the children cover. A
  // negative inset widens.
  if (!here.place.Around(rect.Extent()).Inset(-Overhang).Overlaps(here.clip)) return;

  const std::size_t first = _items.size();
  if (rect._roles & (Element::Draws | Element::Touched)) {
    const bool isSeen = here.place.Around(rect.Local()).Inset(-Overhang).Overlaps(here.clip);
    for (Element* element : rect._elements) {
      // Full transparency ends the drawing but not the touches, so an invisible element can stay
      // in the list to catch them.
      const bool drawn = element->_roles & Element::Draws && here.opacity > 0;
      const bool touched = element->_roles & Element::Touched && here.touched;
      if (!isSeen || (!drawn && !touched)) continue;
      const int depth = element->_roles & Element::Draws ? static_cast<const Graphic&>(*element)._depth : 0;
      _items.push_back({element, &rect, here.place, here.clip, here.opacity, drawn, touched, here.order, here.panel,
                        depth, static_cast<std::uint32_t>(_items.size())});
    }
  }
  // A long list is passed over without a look at the children that are out of sight.
  const Rectangle inSight = here.place.Inverse().Around(here.clip.Inset(-Overhang));
  const std::vector<Rect*>& children = rect.Children();
  for (std::size_t i = 0; i < children.size(); ++i) {
    // One look can pass over a whole block. The index moves to the block's last child and the
    // loop's own step goes on to the next block: with blocks of 16, 16 becomes 31, then 32.
    if (i % Rect::BlockSize == 0 && !rect._blockExtents[i / Rect::BlockSize].Overlaps(inSight)) {
      i += Rect::BlockSize - 1;
    } else if (rect._childExtents[i].Overlaps(inSight)) {
      Visit(*children[i], here);
    }
  }
  if (rect._roles & (Element::IsPanel | Element::IsCanvas)) SortByDepth(first);
}

// Sorts a panel or canvas together with everything below it, which are the items from first to the
// end. Depths are then used up: they become 0 and the indices are renumbered, so that an enclosing
// panel keeps this order. Depths 0, 2, 1 at indices 5, 6, 7 put the last before the middle one,
// and the three are again 5, 6, 7.
void UITree::SortByDepth(std::size_t first) {
  const auto begin = _items.begin() + static_cast<std::ptrdiff_t>(first);
  if (std::all_of(begin, _items.end(), [](const Item& item) { return item.depth == 0; })) return;
  std::sort(begin, _items.end(),
            [](const Item& a, const Item& b) { return a.depth != b.depth ? a.depth < b.depth : a.index < b.index; });
  for (std::size_t i = first; i < _items.size(); ++i) {
    _items[i].depth = 0;
    _items[i].index = static_cast<std::uint32_t>(i);
  }
}

bool UITree::LetsAnswer(const Rect& rect) {
  for (const Rect* above = &rect; above; above = above->Parent()) {
    if (!(above->_roles & Element::Rules)) continue;
    for (const Element* element : above->_elements) {
      if (!(element->_roles & Element::Rules)) continue;
      const auto& group = static_cast<const Group&>(*element);
      // Asked before the next condition, since a group that ignores its parents still has its own
      // say. What lies above it is then not asked.
      if (!group._interactable) return false;
      if (group._ignoresParents) return true;
    }
  }
  return true;
}

// The result points into the list and holds only until that is made anew.
const UITree::Item* UITree::At(Vector2 place) {
  const std::vector<Item>& items = Items();
  for (auto item = items.rbegin(); item != items.rend(); ++item) {
    if (!item->touched || !item->clip.Contains(place)) continue;
    // The point is taken back into the rectangle's own coordinates, so turned and scaled ones are
    // hit by their real shape.
    if (item->rect->Local().Contains(item->place.Inverse()(place))) return &*item;
  }
  return nullptr;
}

void UITree::EachRect(const std::function<void(Rect&)>& call) const {
  const std::function<void(Rect&)> visit = [&](Rect& rect) {
    if (rect._hidden) return;
    call(rect);
    for (Rect* child : rect.Children()) visit(*child);
  };
  for (const UICanvas* canvas : _canvases) visit(canvas->Rect());
}

bool UITree::CoversScreen(const Item& item) const {
  if (!item.drawn || item.opacity < 1 || !(item.rect->_roles & (Element::Covers | Element::Keeps))) return false;
  if (item.element->_roles & Element::Keeps) return true;
  // Half a dot is forgiven on each side, so that rounding doesn't make a full picture count as one
  // with gaps.
  const Rectangle screen = Rectangle{0, 0, _size.x, _size.y}.Inset(0.5f);
  const Rectangle covered = item.place.Around(item.rect->Local()).Intersection(item.clip);
  return static_cast<const Graphic*>(item.element)->Alpha() == 1 && covered.Intersection(screen) == screen;
}

void UITree::Draw(Canvas& canvas) {
  const std::vector<Item>& items = Items();
  // Cleared before drawing, because IsZooming() may set it again for the next frame.
  _needsDrawing = false;
  const auto cover =
      std::find_if(items.rbegin(), items.rend(), [this](const Item& item) { return CoversScreen(item); });
  // base() points one past the item found, so one less is the item itself. What lies below it, and
  // the ground, need no drawing.
  if (cover != items.rend()) return DrawItems(canvas, {cover.base() - 1, items.end()});
  canvas.DrawRectangle({0, 0, _size.x, _size.y}, FindColor("ground"));
  DrawItems(canvas, items);
}

// Whether it had another scale in the frame before. Then another frame must follow, for it to be sharp at rest.
bool UITree::IsZooming(Graphic& graphic, Vector2 scale) {
  constexpr float inexact = 1e-4f;  // what turns without growing
  const std::int64_t frame = Game::Current().Clock().Frame();
  const bool wasDrawn = std::exchange(graphic._drawnFrame, frame) == frame - 1;
  // The distance stands before wasDrawn so that the new scale is stored in any case; the other way
  // round, && would skip the exchange.
  const bool isZooming = Distance(std::exchange(graphic._drawnScale, scale), scale) > inexact && wasDrawn;
  if (isZooming) _needsDrawing = true;
  return isZooming;
}

void UITree::DrawItems(Canvas& canvas, std::span<const Item> items) {
  Rectangle clip{0, 0, _size.x, _size.y};
  bool clipped = false;
  for (auto next = items.begin(); next != items.end();) {
    const Item& item = *next++;
    if (!item.drawn) continue;
    if (item.element->_roles & Element::Keeps) {
      // A kept layer gets itself and the items right after it that lie below its object, and the
      // loop goes on behind them.
      const auto first = next - 1;
      while (next != items.end() && next->rect->Object()->IsChildOf(item.rect->Object())) ++next;
      static_cast<KeptLayer*>(item.element)->DrawWith(canvas, {first, next});
      continue;
    }
    // Clips aren't nested here: the last one is popped before the next is pushed, and the whole
    // screen needs none.
    if (item.clip != clip) {
      if (clipped) canvas.PopClip();
      clip = item.clip;
      clipped = clip != Rectangle{0, 0, _size.x, _size.y};
      // The canvas counts y downwards: on a screen 1080 high, a clip from 200 to 500 starts at
      // 580.
      if (clipped) canvas.PushClip({clip.x, _size.y - clip.Bottom(), clip.width, clip.height});
    }
    const Rectangle local = item.rect->Local();
    const Vector2 corner = item.place({local.x, local.Bottom()});
    const Placement& place = item.place;
    const float width = place.right.Length();
    // The cross product of both axes over the width: right {2, 0} and up {0, 3} give 6 / 2 = 3. A
    // mirrored placement gives a negative height.
    const float height = width > 0 ? (place.right.x * place.up.y - place.right.y * place.up.x) / width : 0;
    if (width == 0 || height == 0) continue;
    const float turn =
        place.right.y == 0 && place.right.x > 0 ? 0 : -std::atan2(place.right.y, place.right.x) * RadiansToDegrees;
    canvas.PushTransform({corner.x, _size.y - corner.y}, {width, height}, turn);
    if (item.opacity < 1) canvas.PushOpacity(item.opacity);
    Graphic& graphic = static_cast<Graphic&>(*item.element);
    canvas.SetZooming(IsZooming(graphic, {width, height}));
    Guard(graphic.Object(), [&] { graphic.Draw(canvas, local.Size()); });
    if (item.opacity < 1) canvas.PopOpacity();
    canvas.PopTransform();
  }
  if (clipped) canvas.PopClip();
}

}  // namespace Engine
