#pragma once

#include <cstdint>
#include <utility>

#include "engine/motion/Curve.h"
#include "engine/ui/ScrollView.h"
#include "game/ui/recycler/Layout.h"

namespace RidiridoRV {

enum class ScrollState : std::uint8_t { Idle, Dragging, Settling, Programmatic };
ENUM_NAMES(ScrollState, Idle, Dragging, Settling, Programmatic)

// Where a list is, and how it gets elsewhere.
class Scroller {
 public:
  using Direction = Layout::Direction;

  // Along each axis from 0 to 1, where 1 is right and top. Less than a thousandth isn't told.
  const ReadOnlyProperty<Vector2>& Value() const { return _value; }
  const ReadOnlyProperty<int>& AdapterPosition() const { return _adapterPosition; }  // with which the viewport begins
  const ReadOnlyProperty<std::pair<int, int>>& VisiblePositionBounds() const { return _visiblePositions; }  // -1: none
  const ReadOnlyProperty<ScrollState>& State() const { return _state; }

  // `offset` units further on.
  void JumpToPosition(int position, float offset = 0);
  void JumpToExtremity(Direction direction);
  // On their way from the subscription to its end, or until another one starts. A value is the time since the start;
  // they take as long as the list's curve, or `durationOverride` seconds.
  Observable<float> AnimateToPosition(int position, float offset = 0, float durationOverride = 0);
  Observable<float> AnimateToExtremity(Direction direction);
  void StopInertia();

 private:
  friend class RecyclerView;

  void Connect(RecyclerViewScrollRect& scrollRect, Layout& layout, const Engine::Curve& curve, Lifetime& lifetime,
               Action onScrollOver);
  void OnFrame();
  void OnScrolled(Vector2 place);
  bool MovedEnough() const;  // for other rows to be needed
  void PublishPositions();
  void JumpTo(float distance);
  Observable<float> AnimateTo(std::function<float()> distance, float durationOverride);
  void SetProgrammatic(bool programmatic);
  float DistanceOf(int position, float offset) const;
  float DistanceOf(Direction direction) const;

  Ref<RecyclerViewScrollRect> _scrollRect;
  Ref<Layout> _layout;
  Engine::Curve _smoothCurve;
  Action _onScrollOver;
  Property<Vector2> _value;
  Property<int> _adapterPosition{ViewHolder::NoPosition};
  Property<std::pair<int, int>> _visiblePositions{{ViewHolder::NoPosition, ViewHolder::NoPosition}};
  Property<ScrollState> _state;
  float _updatedAt = 0;  // the scroll distance when the rows were looked at
  LifetimeSlot _animation;
};

// Calls back when less than so many viewports are left to one end of the list. Then it is silent until the scroll is
// over.
class ScrollReachingExtremityEvent {
 public:
  void SetCallback(Action callback);  // looks at once, muted or not
  void ClearCallback() { _callback = {}; }
  void Mute() { _mute = true; }
  void Unmute() { _mute = false; }
  void SetThresholdInViewportUnit(float value) { _thresholdInViewportUnit = value; }
  float GetViewportUnitPosition() const;  // how many are left

 private:
  friend class ScrollReachingExtremity;
  ScrollReachingExtremityEvent(class ScrollReachingExtremity& controller, bool isEnd)
      : _controller(controller), _isEnd(isEnd) {}

  void CheckForTriggerReached();
  void FireIfReached();

  ScrollReachingExtremity& _controller;
  bool _isEnd;
  Action _callback;
  bool _mute = false;
  float _thresholdInViewportUnit = 1.5f;
};

// For lists that come page by page.
class ScrollReachingExtremity {
 public:
  ScrollReachingExtremity() = default;
  ScrollReachingExtremity(const ScrollReachingExtremity&) = delete;

  ScrollReachingExtremityEvent ScrollReachingBeginning{*this, false};
  ScrollReachingExtremityEvent ScrollReachingEnd{*this, true};

  void SetThresholdInViewportUnit(float value);
  void Mute();
  void Unmute();
  void CheckForTriggerReached();

 private:
  friend class RecyclerView;
  friend class ScrollReachingExtremityEvent;

  void OnScrollOver();

  Ref<Layout> _layout;
  bool _busy = false;
};

}  // namespace RidiridoRV
