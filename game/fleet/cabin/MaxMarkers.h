#pragma once

#include "engine/motion/Tween.h"
#include "engine/ui/Graphic.h"
#include "game/ui/controls/Sliders.h"

// The word "max" and the flash with which a limit is reached.
class MaxMarker {
 public:
  void Play();
  void Stop();  // as it was before the flash
  void ShowText(bool show) const { _text->Object()->SetActive(show); }
  Object* TextObject() const { return _text->Object(); }
  double Duration() const { return _seconds; }

  FIELDS(MaxMarker, void, _glow, _text, _textColor, _flashColor, _seconds)

 private:
  Ref<Engine::Graphic> _glow;  // may be missing; unseen at rest
  Ref<Engine::Label> _text;
  Color _textColor = Color::White();
  Color _flashColor = Color::White();
  double _seconds = 0.6;

  Engine::Tween _glowTween;
  Engine::Tween _textTween;
};

// What a seat slider and the payload bar have in common.
class MaxMarkedWidget : public Component {
 public:
  void ShowMax(bool showMax, bool animate);
  void StartMaxAnimation() { _maxMarker.Play(); }
  void StopMaxAnimation() { _maxMarker.Stop(); }
  virtual void RefreshMaxInfo(bool isMax) { _maxMarker.ShowText(isMax); }
  Engine::Object* MaxLabelObject() const { return _maxMarker.TextObject(); }

  FIELDS(MaxMarkedWidget, Component, _maxMarker)

 private:
  MaxMarker _maxMarker;
};

// The same as a decoration of any slider, and of the payload bar that goes with it.
class ConfigurationMaxSlider : public Component {
 public:
  static constexpr int MinStepSlider = 1;
  static bool& IsPayloadMaxed();

  void InitSliderButtonsMinStep(int maxValue);
  void MaxButton_OnClick() { Start(StopTweensAfterDelay()); }
  void Slider_OnDragFinished() { _marker.Stop(); }
  void DisplayMax(bool animate);
  void HideMax();

  FIELDS(ConfigurationMaxSlider, Component, slider, _maxButton, _minButton, _marker, payloadMax, payloadProgressBar)

 protected:
  void OnCreated() override;

 private:
  Routine StopTweensAfterDelay();

  // That of the payload bar has its marker and payloadProgressBar alone.
  Ref<BetterUISlider> slider;
  Ref<UISliderButton> _maxButton;
  Ref<UISliderButton> _minButton;
  MaxMarker _marker;
  Ref<ConfigurationMaxSlider> payloadMax;
  Ref<Engine::Gauge> payloadProgressBar;
};
