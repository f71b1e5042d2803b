/*
 * Shows one tooltip at a time on the tooltip layer of HighlanderCanvas. Show closes the one
 * before, copies the layout, gives it its model and a closer, places the bubble beside the tapped
 * object and then announces it through the shared ShownTooltip. The closer on the layout's root
 * destroys it on a tap or a logout, and over a scrolling list also on a drag, which it passes on
 * to the list.
 */
#include "game/ui/inputs/Tooltips.h"

#include "engine/ui/Display.h"
#include "engine/ui/ScrollView.h"
#include "game/foundation/logging/Logs.h"
#include "game/foundation/settings/Connection.h"
#include "game/ui/dialogs/HighlanderCanvas.h"
#include "game/ui/navigation/BaseControls.h"
#include "game/ui/views/View.h"

namespace Tooltips {

ASSET(TooltipsModelsScriptable)

namespace {

constexpr float XPixelOffset = 2;

struct ShownTooltip {
  Ref<ModelHolder> current;
  Subject<std::pair<Object*, Object*>> onOpen;
};

// On the root of a tooltip's layout, which covers the screen.
class TooltipGameObjectHolder : public Component {
 public:
  Engine::Rect& Tooltip() const { return *_tooltip; }  // the bubble
  FIELDS(TooltipGameObjectHolder, Component, _tooltip)

 private:
  Ref<Engine::Rect> _tooltip;
};
COMPONENT(TooltipGameObjectHolder)

class TooltipDefaultCloser : public Component, public Engine::TouchHandler, public ITooltipCloser {
 public:
  Observable<Unit> OnClose() const override { return _onClose; }
  void Close() override {
    // Makes a second close do nothing, so OnClose reports once.
    if (Object()->Destroyed()) return;
    // Destroyed before the report, so listeners already find the tooltip closed.
    Object()->Destroy();
    _onClose.Next();
  }
  bool OnPress(Engine::PointerEvent&) override { return true; }
  void OnTap(Engine::PointerEvent&) override { Close(); }

 private:
  // What it speaks of may go without a tap.
  void OnCreated() override {
    Connection::OnLogout() | Subscribe(Lifetime(), [this] { Close(); });
  }

  Subject<Unit> _onClose;
};

class TooltipScrollRectCloser : public TooltipDefaultCloser {
 public:
  void SetScrollRect(Engine::ScrollView& scrollRect) { _scrollRect = &scrollRect; }

  // The finger goes on as if it had landed on the list.
  bool OnDragStart(Engine::PointerEvent& event) override {
    if (!_scrollRect) return false;
    // The event is redirected before Close, which destroys the object this closer sits on.
    event.touched = _scrollRect->Object();
    Close();
    return false;
  }

 private:
  Ref<Engine::ScrollView> _scrollRect;
};

// Each shown tooltip needs one of these closers, since TooltipManager::Close requires an
// ITooltipCloser on it.
void AddCloser(Object& tooltipObject, const Object* parent) {
  if (auto* list = parent ? parent->GetUpward<Engine::ScrollView>() : nullptr) {
    tooltipObject.Add<TooltipScrollRectCloser>()->SetScrollRect(*list);
  } else {
    tooltipObject.Add<TooltipDefaultCloser>();
  }
}

// On the side of its origin that has more room.
void Reposition(const Rectangle& origin, Engine::Rect& bubble, const std::optional<Rectangle>& bounds) {
  const Engine::Display& display = Single<Engine::Display>();
  bubble.SetPivot({0.5f, 0.5f});
  // The layout must be rebuilt before its size is read, because the model has only just been set.
  bubble.RebuildLayout();
  const Vector2 half = bubble.Bounds().Size() / 2;
  const Vector2 middle = display.Size() / 2;
  const float gap = XPixelOffset * display.Scale();
  // With a scale of 1, a screen 1000 wide, an origin from 700 to 800 and a bubble 200 wide, the
  // centre 750 is past 500, so x = 700 - 100 - 2 = 598.
  float x = origin.Center().x > middle.x ? origin.x - half.x - gap : origin.Right() + half.x + gap;
  float y = origin.Center().y > middle.y ? origin.Bottom() - half.y : origin.y + half.y;
  if (bounds) {
    // The position is that of the bubble's middle, so the bounds shrink by half its size: 0 to 300
    // at scale 2 with a half of 50 allows 50 to 550.
    const Vector2 least = bounds->Min() * display.Scale() + half;
    const Vector2 most = bounds->Max() * display.Scale() - half;
    x = x < least.x ? least.x : std::min(x, most.x);
    y = y > most.y ? most.y : std::max(y, least.y);
  }
  bubble.SetPosition({x, y, 0});
}

class OpenTooltipButton : public BaseButton {
  void OnClick() override {
    const auto* holder = Object()->GetUpward<ModelHolder>(true);
    if (!holder || !holder->Model()) return;
    // A model without the entry gives an empty view, for which Show only logs an error.
    TooltipManager::Show(EntryOf<TooltipView>(holder->Model(), "Tooltip").value_or(TooltipView()), Object());
  }
};
COMPONENT(OpenTooltipButton)

}  // namespace

ModelHolder* TooltipManager::Current() { return Single<ShownTooltip>().current.Get(); }
Observable<std::pair<Object*, Object*>> TooltipManager::OnOpen() { return Single<ShownTooltip>().onOpen; }

bool TooltipManager::Close() {
  ModelHolder* tooltip = Current();
  if (tooltip) tooltip->Object()->Require<ITooltipCloser>().Close();
  // Says whether there was a tooltip; the pointer was taken before the destroy and is only
  // compared with null.
  return tooltip;
}

void TooltipManager::Show(const TooltipView& tooltipView, Object* clickSourceObject) {
  // Returns before Close, so a tooltip already open stays.
  if (!tooltipView.tooltip) return Logs::Error.Error().Write("Cannot open an empty tooltip");
  Close();

  Object& tooltip = *tooltipView.tooltip->TooltipSceneObjectModel().Copy(Ref(HighlanderCanvas::Instance())->Tooltips());
  auto& holder = tooltip.Require<ModelHolder>();
  holder.SetModel(tooltipView.model);
  AddCloser(tooltip, clickSourceObject);
  // Without a source the bubble stays where its layout puts it.
  if (clickSourceObject) {
    Reposition(Engine::Rect::Of(*clickSourceObject).Bounds(), tooltip.Require<TooltipGameObjectHolder>().Tooltip(),
               tooltipView.tooltip->BoundingRect());
  }
  // Set before the announcement, so that listeners get the new tooltip from Current().
  Single<ShownTooltip>().current = &holder;
  Single<ShownTooltip>().onOpen.Next({&tooltip, clickSourceObject});
}

}  // namespace Tooltips
