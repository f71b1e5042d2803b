/*
 * Keeps a rectangle hung on others. On each late update the aspect of the screen is compared with
 * the last one seen; if it changed, ApplyRules picks a rule anew. Follow then runs in any case,
 * because the targets can move while the screen stays the same. It works out both axes in the
 * units of the parent and writes them as offsets.
 */
#include "game/ui/popups/UISpecialAnchor.h"

#include <cmath>

#include "engine/ui/Display.h"
#include "game/ui/popups/Footer.h"
#include "game/ui/popups/HeaderHandler.h"

COMPONENT(UISpecialAnchor)

namespace {

// Serves twice: for the condition EqualTo, and to decide whether the screen has changed enough to
// pick a rule again.
constexpr float AspectTolerance = 0.01f;

bool DeviceHaveSafeArea(const Engine::UITree& screen) {
  const Rectangle& safeArea = screen.SafeArea();
  return safeArea.width < screen.ScreenSize().x || safeArea.height < screen.ScreenSize().y;
}

// One axis of a rectangle, in the units of its parent.
struct Span {
  float start;
  float end;
  bool operator==(const Span&) const = default;
};

// Both rectangles are brought into the parent's units, so a target may sit elsewhere in the tree.
Span SpanOf(const Engine::Rect& rect, const Engine::Rect& parent, Engine::Axis axis) {
  const Rectangle bounds = rect.Bounds();
  return {Engine::On(axis, parent.ToLocal(bounds.Min())), Engine::On(axis, parent.ToLocal(bounds.Max()))};
}

// Say a target spans 0 to 200: relative 0.5 and fixedAbsolute 10 give 110. With both sides linked,
// the length follows from the targets. With one, the present length is kept: at length 50, the
// first side at 110 gives 110 to 160, the second side at 110 gives 60 to 110. With none, nothing
// moves.
Span AnchoredSpan(const Engine::Rect& rect, const Engine::Rect& parent, Engine::Axis axis, const LinkedAnchor& first,
                  const LinkedAnchor& second) {
  const auto placeOn = [&](const Engine::Rect& target, const LinkedAnchor& anchor) {
    const Span span = SpanOf(target, parent, axis);
    return Engine::LerpUnclamped(span.start, span.end, anchor.relative) + static_cast<float>(anchor.fixedAbsolute);
  };
  const Engine::Rect* firstTarget = first.LinkedRect();
  const Engine::Rect* secondTarget = second.LinkedRect();
  const Span now = SpanOf(rect, parent, axis);
  const float length = now.end - now.start;
  if (firstTarget && secondTarget) return {placeOn(*firstTarget, first), placeOn(*secondTarget, second)};
  if (firstTarget) return {placeOn(*firstTarget, first), placeOn(*firstTarget, first) + length};
  if (secondTarget) return {placeOn(*secondTarget, second) - length, placeOn(*secondTarget, second)};
  return now;
}

}  // namespace

// `rect` counts only for LinkType::None; with a footer or header link it is ignored.
Engine::Rect* LinkedAnchor::LinkedRect() const {
  switch (AnchorLinkType) {
    case LinkType::None: return rect.Get();
    case LinkType::Footer: return Footer::GetFooterRect();
    case LinkType::Header: return MenuHeaderHandler::GetHeaderRect();
  }
  return nullptr;
}

bool AnchoringRule::Holds(float aspect, bool hasNotch) const {
  // The notch has to match both ways: a rule without HasNotch doesn't hold on a screen with a safe
  // area, so each kind of screen needs rules of its own.
  if (hasNotch != HasNotch) return false;
  switch (RuleCondition) {
    case Condition::MoreThan: return aspect > ScreenAspect;
    case Condition::MoreOrEqualThan: return aspect >= ScreenAspect;
    case Condition::LessThan: return aspect < ScreenAspect;
    case Condition::LessOrEqualThan: return aspect <= ScreenAspect;
    case Condition::EqualTo: return std::abs(aspect - ScreenAspect) < AspectTolerance;
  }
  return false;
}

void UISpecialAnchor::OnLateUpdate() {
  const Vector2 screen = Engine::UITree::Current()->ScreenSize();
  // _lastAspect starts at 0, so the first update picks a rule.
  if (std::abs(screen.x / screen.y - _lastAspect) >= AspectTolerance) ApplyRules();
  Follow();
}

void UISpecialAnchor::ApplyRules() {
  const Engine::UITree& screen = *Engine::UITree::Current();
  _lastAspect = screen.ScreenSize().x / screen.ScreenSize().y;
  for (const AnchoringRule& rule : _rules) {
    // No break, so that a later rule overrides an earlier one. The pointer leads into _rules,
    // which therefore must not be resized afterwards.
    if (rule.Holds(_lastAspect, DeviceHaveSafeArea(screen))) _rule = &rule;
  }
}

void UISpecialAnchor::Follow() {
  Engine::Rect& rect = Engine::Rect::Of(*this);
  const Engine::Rect* parent = rect.Parent();
  if (!_rule || !parent) return;
  const Span x = AnchoredSpan(rect, *parent, Engine::Axis::Horizontal, _rule->LeftAnchor, _rule->RightAnchor);
  const Span y = AnchoredSpan(rect, *parent, Engine::Axis::Vertical, _rule->BottomAnchor, _rule->TopAnchor);
  // With anchors at the parent's corners, offsets count from those corners. In a parent from -100
  // to 100, a span from -40 to 60 gives the offsets 60 and -40.
  const Vector2 min = Vector2{x.start, y.start} - parent->Local().Min();
  const Vector2 max = Vector2{x.end, y.end} - parent->Local().Max();
  const bool isThere = Engine::Distance(rect.OffsetMin(), min) + Engine::Distance(rect.OffsetMax(), max) < 0.5f;
  // Already in place to within half a unit and stretched over the parent, so nothing is written on
  // this frame.
  if (isThere && rect.AnchorMax() - rect.AnchorMin() == Vector2{1, 1}) return;
  rect.SetAnchors({0, 0}, {1, 1});
  rect.SetOffsets(min, max);
}

// 1.9 itself counts as large.
bool UILayoutManager::LargeScreen() { return Single<Engine::Display>().Aspect() >= 1.9f; }

// Asks the display, whereas the function of the same name above asks the UI tree.
bool UILayoutManager::DeviceHaveSafeArea() {
  const Engine::Display& display = Single<Engine::Display>();
  return display.SafeArea().Size() != display.Size();
}
