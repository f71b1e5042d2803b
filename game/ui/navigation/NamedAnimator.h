#pragma once

#include <deque>
#include <string>
#include <string_view>
#include <vector>

#include "game/ui/navigation/Animator.h"

// Animations that are started by their name. Each state is a component beside the animator:
//
//   <NamedAnimator startState="Open"/>
//   <AnimatorState name="Close" onEnd="#Popup.DisableReward">
//     <tracks><item target="#Card" animation="ui/rewards/shrinks"/></tracks>
//   </AnimatorState>
class AnimatorState : public Component {
 public:
  struct Track {
    Ref<Engine::Rect> target;  // the animator's own object when it is missing
    Ref<Virazaz::Animation::AnimationData> animation;
    FIELDS(Track, void, target, animation)
  };

  float Length() const;  // that of its longest track, in seconds

  FIELDS(AnimatorState, Component, _name, _loops, _tracks, (_ended, "onEnd"))

 private:
  friend class NamedAnimator;

  std::string _name;
  bool _loops = false;
  std::vector<Track> _tracks;
  Signal<> _ended;  // after each round of a loop; never when another state cuts it short
};

// Plays one state at a time. What a state has changed stays until the next one begins, or the animator is disabled.
// A name that it doesn't know is logged and changes nothing.
class NamedAnimator : public Component {
 public:
  void Play(const std::string& state);  // from its beginning, which is seen at once
  void SetTrigger(const std::string& state) { Play(state); }
  float GetLength(std::string_view state) const;
  bool IsPlaying(std::string_view state) const { return _state && _state->_name == state; }

  FIELDS(NamedAnimator, Component, _startState)
  OPERATIONS(NamedAnimator, Play, SetTrigger)

 protected:
  void OnEnabled() override;
  void OnDisabled() override { Reset(); }

 private:
  struct Changed {
    Ref<Engine::Rect> rect;
    Virazaz::Animation::ObjectFields fields;
    float rotation;
  };

  void OnUpdate() override;
  AnimatorState* Find(std::string_view state) const;
  Virazaz::Animation::ObjectFields& FieldsOf(Engine::Rect& rect);
  void Apply(float time);
  void Reset();

  std::string _startState;  // at each enabling; may be none
  Ref<AnimatorState> _state;
  float _time = 0;
  std::deque<Changed> _changed;
};

// The name of a state, shared by those who set it.
class AnimatorTriggerData : public Engine::Asset {
 public:
  const std::string& Trigger() const { return _trigger; }
  FIELDS(AnimatorTriggerData, Engine::Asset, _trigger)

 private:
  std::string _trigger;
};
