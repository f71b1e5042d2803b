/*
 * Flashes the word that marks a limit and brings it back to rest, for widgets that own a MaxMarker
 * and for sliders that are decorated with one. DisplayMax shows the word and switches the max
 * button off; HideMax ends the flash and switches it on again. Both decorations meet in one shared
 * flag, which tells whether the payload is at its limit.
 */
#include "game/fleet/cabin/MaxMarkers.h"

#include "engine/ui/Motion.h"

COMPONENT(ConfigurationMaxSlider)

void MaxMarker::Play() {
  if (_textTween.Running()) return;
  _textTween = Engine::ColorTo(*_text, _flashColor, _seconds / 2).Swings(2);
  if (_glow) _glowTween = Engine::FadeTo(*_glow, 1, _seconds / 2).Swings(2);
}

void MaxMarker::Stop() {
  // Killed before the reset, or a running tween would go on to overwrite the resting alpha and
  // colour.
  _glowTween.Kill();
  _textTween.Kill();
  if (_glow) _glow->SetAlpha(0);
  _text->SetColor(_textColor);
}

void MaxMarkedWidget::ShowMax(bool showMax, bool animate) {
  if (animate) showMax ? StartMaxAnimation() : StopMaxAnimation();
  RefreshMaxInfo(showMax);
}

// ---------------------------------------------------------------- The decoration

bool& ConfigurationMaxSlider::IsPayloadMaxed() {
  struct Payload {
    bool isMaxed = false;
  };
  return Single<Payload>().isMaxed;
}

void ConfigurationMaxSlider::OnCreated() {
  if (slider) {
    slider->Released().Add(Lifetime(), [this] {
      Slider_OnDragFinished();
      if (payloadMax) payloadMax->HideMax();
    });
  }
  if (_maxButton) _maxButton->OnSliderIncremented.Add(Lifetime(), [this] { MaxButton_OnClick(); });
}

void ConfigurationMaxSlider::InitSliderButtonsMinStep(int maxValue) {
  _maxButton->SetMinStepNotPercentage(MinStepSlider, maxValue);
  _minButton->SetMinStepNotPercentage(MinStepSlider, maxValue);
}

Routine ConfigurationMaxSlider::StopTweensAfterDelay() {
  co_await Seconds(_marker.Duration());
  if (payloadMax) payloadMax->HideMax();
  Slider_OnDragFinished();
}

void ConfigurationMaxSlider::DisplayMax(bool animate) {
  if (animate) _marker.Play();
  _marker.ShowText(true);
  if (_maxButton) _maxButton->Enable(false);
}

void ConfigurationMaxSlider::HideMax() {
  _marker.Stop();
  if (_maxButton) _maxButton->Enable(true);
  // The flash is over, but a decoration with a payload gauge keeps its word while the shared flag
  // is set.
  _marker.ShowText(payloadProgressBar && IsPayloadMaxed());
}
