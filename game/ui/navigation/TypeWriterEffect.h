#pragma once

#include <string>

#include "engine/ui/Graphic.h"
#include "game/foundation/Engine.h"

// Shows a text letter by letter on the label of its object.
class TypeWriterEffect : public Component {
 public:
  void StartTextPlay(const std::string& text);
  void StartAnimation();
  void StopAnimation() { _animation.Clear(); }  // what is visible stays
  void Finish();                                // all of it at once, without a word
  void Clear();

  // From the next animation on. Above the frame rate several letters come together.
  void SetCharactersPerSecond(int count) { _timeToWaitBetweenEachChar = 1.f / static_cast<float>(count); }

  // One wait after the last letter; not when the text came at once.
  Signal<>& TextFullyDisplayed() { return _textFullyDisplayed; }

  FIELDS(TypeWriterEffect, Component, _timeToWaitBetweenEachChar, (_textFullyDisplayed, "onTextFullyDisplayed"))
  OPERATIONS(TypeWriterEffect, StartTextPlay, StartAnimation, StopAnimation, Finish, Clear)

 protected:
  void OnCreated() override;

 private:
  float _timeToWaitBetweenEachChar = 0.125f;  // seconds; 0 shows all at once
  Signal<> _textFullyDisplayed;
  Ref<Engine::Label> _uiLabel;
  std::string _textToShow;
  LifetimeSlot _animation;
};
