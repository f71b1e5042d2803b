/*
 * Takes a list to a position or an end, in one jump or along a curve, tells where it is, and calls
 * back when little is left to an end. A drag leads the state from Dragging to Settling and, once
 * OnFrame finds the list slow enough, to Idle; jumps and animations are Programmatic meanwhile.
 * Both the end of a drag and that of a programmatic scroll run _onScrollOver, by which the
 * pagination may fire again. Connect has to come first, as the rest uses the scroll view and the
 * layout unchecked.
 */
#include "game/ui/recycler/Scrolling.h"

#include <cmath>

#include "engine/scene/Rest.h"
#include "engine/ui/Group.h"
#include "game/ui/recycler/RecyclerView.h"

namespace RidiridoRV {

// ---------------------------------------------------------------- Where it is

void Scroller::Connect(RecyclerViewScrollRect& scrollRect, Layout& layout, const Engine::Curve& curve,
                       Lifetime& lifetime, Action onScrollOver) {
  _scrollRect = &scrollRect;
  _layout = &layout;
  _smoothCurve = curve;
  _onScrollOver = std::move(onScrollOver);
  scrollRect.Changed().Add(lifetime, [this](Vector2 place) { OnScrolled(place); });
  scrollRect.DragChanged().Add(lifetime, [this](bool isDragging) {
    // A drag that begins or ends during a programmatic scroll leaves the state alone;
    // SetProgrammatic(false) ends it.
    if (_state.Value() != ScrollState::Programmatic) {
      _state.SetValue(isDragging ? ScrollState::Dragging : ScrollState::Settling);
    }
    if (!isDragging) _onScrollOver();
  });
}

void Scroller::OnScrolled(Vector2 place) {
  constexpr float epsilon = 0.001f;
  // Measured from the value last told, so slow movement adds up: from 0.5, the places 0.5004 and
  // 0.5008 are kept back and 0.5012 is told.
  const Vector2 change = place - _value.Value();
  if (std::abs(change.x) >= epsilon || std::abs(change.y) >= epsilon) _value.SetValue(place);
}

void Scroller::OnFrame() {
  // The speed is squared, so the limit is 1 unit. A finger that holds the list still stays
  // Dragging, as just Settling is looked at.
  if (_state.Value() == ScrollState::Settling && _scrollRect->Velocity().SquaredLength() <= 1) {
    _state.SetValue(ScrollState::Idle);
  }
}

// Rows are there for as far as the margin of the layout reaches.
bool Scroller::MovedEnough() const { return std::abs(_layout->ScrollDistance() - _updatedAt) >= _layout->ZoneMargin(); }

void Scroller::PublishPositions() {
  _adapterPosition.SetValue(_layout->ComputeAdapterPosition(_layout->ScrollDistance()));
  const auto positionOf = [](const ViewHolder* row) { return row ? row->AdapterPosition() : ViewHolder::NoPosition; };
  _visiblePositions.SetValue(
      {positionOf(_layout->GetFirstVisibleViewHolder()), positionOf(_layout->GetLastVisibleViewHolder())});
}

// ---------------------------------------------------------------- How it gets elsewhere

float Scroller::DistanceOf(int position, float offset) const {
  const int last = _layout->ItemCount() - 1;
  if (last < 0) return 0;
  // With 10 items, position 50 becomes 9 and -3 becomes 0. An item that starts at 320 with a
  // leading padding of 20 gives 300, so the padding stays visible before it. The offset is added
  // after the clamp and may lead past the ends.
  return _layout->StartOf(std::clamp(position, 0, last)) - _layout->LeadingPadding() + offset;
}

float Scroller::DistanceOf(Direction direction) const {
  // The far end is the whole length, more than can be scrolled: 1000 for a list of 1000 in a
  // viewport of 400, which AnimateTo cuts to 600.
  return direction == _layout->Beginning() ? 0 : _layout->ExpandingSize();
}

void Scroller::SetProgrammatic(bool programmatic) {
  _state.SetValue(programmatic ? ScrollState::Programmatic : ScrollState::Idle);
  // Runs after the state has become Idle, so what it calls may start a scroll of its own.
  if (!programmatic) _onScrollOver();
}

void Scroller::StopInertia() { _scrollRect->Stop(); }

void Scroller::JumpTo(float distance) {
  StopInertia();
  // Must come before the state is set: the closing action of a running animation makes it Idle.
  _animation.Clear();
  SetProgrammatic(true);
  _layout->ScrollTo(distance);
  SetProgrammatic(false);
}

void Scroller::JumpToPosition(int position, float offset) { JumpTo(DistanceOf(position, offset)); }
void Scroller::JumpToExtremity(Direction direction) { JumpTo(DistanceOf(direction)); }

Observable<float> Scroller::AnimateToPosition(int position, float offset, float durationOverride) {
  return AnimateTo([=, this] { return DistanceOf(position, offset); }, durationOverride);
}
Observable<float> Scroller::AnimateToExtremity(Direction direction) {
  return AnimateTo([=, this] { return DistanceOf(direction); }, 0);
}

// Nothing moves before someone subscribes. The target is a function so that it is worked out then,
// from the items and lengths of that moment.
Observable<float> Scroller::AnimateTo(std::function<float()> target, float durationOverride) {
  return Create<float>([=, this](const Observer<float>& observer, Lifetime& lifetime) {
    StopInertia();
    // Has to end the former animation before the scroll mode is read below, or its Clamped would
    // be taken for the list's own mode and put back at the end.
    _animation.Clear();
    const Ref gate = _scrollRect->Object()->GetOrAdd<Engine::TouchGate>();
    gate->SetEnabled(false);
    // Undoes what the animation set up, whether the subscriber leaves, another scroll takes the
    // slot or the list is disabled.
    const Subscription whole([this, gate, mode = _scrollRect->Mode()] {
      if (gate) gate->SetEnabled(true);
      _scrollRect->SetMode(mode);
      SetProgrammatic(false);
    });
    _animation.Set(whole);  // which ends with the list at the latest
    lifetime.Add(whole);
    _scrollRect->SetMode(Engine::ScrollMode::Clamped);
    SetProgrammatic(true);

    const float duration = _smoothCurve.Duration();
    // A curve of 0.5 seconds with an override of 2 runs at 0.25 of its speed, and so is through
    // after 2 seconds.
    const float speed = durationOverride > 0 ? duration / durationOverride : 1;
    const float from = _layout->ScrollDistance();
    // Fixed for the whole way; items that come later don't move the goal. The inner max keeps the
    // upper bound from falling below 0 when the list is shorter than its viewport, as std::clamp
    // demands.
    const float to = std::clamp(target(), 0.f, std::max(0.f, _layout->ExpandingSize() - _layout->ViewportLength()));
    const auto time = std::make_shared<float>(0);
    EveryFrame() | Subscribe(lifetime, [=, this] {
      if (whole.Ended()) return observer.Complete();
      Single<Engine::Rest>().Stir();  // it takes no touch meanwhile
      *time = std::min(*time + static_cast<float>(Game::Current().Clock().Delta()) * speed, duration);
      _layout->ScrollTo(Engine::LerpUnclamped(from, to, _smoothCurve.At(*time)));
      observer.Next(*time);
      if (*time >= duration) observer.Complete();
    });
  });
}

// ---------------------------------------------------------------- Near its ends

void ScrollReachingExtremityEvent::SetCallback(Action callback) {
  _callback = std::move(callback);
  if (_callback) FireIfReached();
}

float ScrollReachingExtremityEvent::GetViewportUnitPosition() const {
  const Layout& layout = *_controller._layout;
  const float viewport = layout.ViewportLength();
  if (viewport <= 0) return 0;
  const float hidden = layout.ExpandingSize() - viewport;
  const float passed = hidden > 0 ? layout.ScrollDistance() / hidden : 0;
  // A list of 3000 in a viewport of 1000, scrolled by 1500, has passed 0.75 of the hidden 2000:
  // that gives 0.75 for the end and 2.25 for the beginning, so with a threshold of 1.5 the end
  // alone fires. The share is multiplied by the whole length, not by the hidden part.
  return (_isEnd ? 1 - passed : passed) * layout.ExpandingSize() / viewport;
}

void ScrollReachingExtremityEvent::CheckForTriggerReached() {
  if (_callback && !_mute && !_controller._busy) FireIfReached();
}

void ScrollReachingExtremityEvent::FireIfReached() {
  if (GetViewportUnitPosition() >= _thresholdInViewportUnit) return;
  // A copy, as the callback may set or clear _callback while it runs.
  const Action callback = _callback;
  callback();
  _controller._busy = true;
}

void ScrollReachingExtremity::SetThresholdInViewportUnit(float value) {
  ScrollReachingBeginning.SetThresholdInViewportUnit(value);
  ScrollReachingEnd.SetThresholdInViewportUnit(value);
}
void ScrollReachingExtremity::Mute() {
  ScrollReachingBeginning.Mute();
  ScrollReachingEnd.Mute();
}
void ScrollReachingExtremity::Unmute() {
  ScrollReachingBeginning.Unmute();
  ScrollReachingEnd.Unmute();
}
// Both ends share _busy: if the beginning fires, the end stays silent in the same round.
void ScrollReachingExtremity::CheckForTriggerReached() {
  ScrollReachingBeginning.CheckForTriggerReached();
  ScrollReachingEnd.CheckForTriggerReached();
}
void ScrollReachingExtremity::OnScrollOver() {
  _busy = false;
  // The list may have come to rest near an end, with no further movement to set off a check.
  CheckForTriggerReached();
}

}  // namespace RidiridoRV
