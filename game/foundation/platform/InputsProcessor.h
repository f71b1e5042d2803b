#pragma once

#include "game/foundation/Engine.h"

// The fingers on the screen as the globe reads them in each frame.
class InputsProcessor : public Component {
 public:
  const ReadOnlyProperty<bool>& DragProperty() const { return _drag; }
  const ReadOnlyProperty<Vector2>& DeltaSlideProperty() const { return _deltaSlide; }         // since the last frame
  const ReadOnlyProperty<float>& DeltaPinchMagnitudeProperty() const { return _deltaPinch; }  // above 0: fingers close
  Observable<Unit> DoubleTapProperty() const { return _doubleTap; }

  void CleanInput();
  void OnDrag();

  FIELDS(InputsProcessor, Component)

 protected:
  void OnDisabled() override { _drag.SetValue(false); }

 private:
  void OnUpdate() override;
  void CountTaps();

  Property<bool> _drag;
  Property<Vector2> _deltaSlide;
  Property<float> _deltaPinch;
  Subject<Unit> _doubleTap;
  int _tapCount = 0;
  double _tapTimer = 0;  // what is left to tap again
};
