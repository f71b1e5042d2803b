/*
 * Shows a turning loader that fades in and out, and adds a progress gauge to it. BasicLoader keeps
 * one handle each for the pending end, the turn and the fade, and KillLoading stops all three and
 * resets the state. FiniteLoader offers this through static functions that act on the registered
 * instance and do nothing without one.
 */
#include "game/ui/dialogs/FiniteLoader.h"

#include <cmath>

#include "game/ui/controls/UIGauge.h"

COMPONENT(BasicLoader)
COMPONENT(FiniteLoader)

FIELDS_DEFINED(FiniteLoader, BasicLoader, (ProgressGauge, "progressGauge"))

namespace {

constexpr double FadeDuration = 0.2;
constexpr double UnseenWait = 0.3;  // a shorter one doesn't flash
constexpr double TurnDuration = 4;

}  // namespace

void BasicLoader::OnCreated() { LoaderPanel->SetAlpha(0); }

void BasicLoader::BeginLoading(const std::string& optionalLoadingText) {
  // A call during loading changes nothing, not even the text; it is InstantStartLoading that also
  // cancels a pending end.
  if (_isLoading.Value()) return;
  _isLoading.SetValue(true);
  FadeTo(1).After(UnseenWait);
  Spin();
  SetText(optionalLoadingText);
}

void BasicLoader::EndLoading(float delay) {
  // The loader still counts as loading through the delay and the 0.2 seconds of fading, until
  // KillLoading clears the flag.
  _ending = Engine::CallAfter(Lifetime(), delay, [this] { FadeTo(0).OnEnd([this] { KillLoading(); }); });
}

void BasicLoader::KillLoading() {
  _ending.Kill();
  _rotation.Kill();
  _alphaTween.Kill();
  // A fade stopped halfway would leave the panel partly visible, so the alpha is set outright.
  LoaderPanel->SetAlpha(0);
  _isLoading.SetValue(false);
}

void BasicLoader::InstantStartLoading(const std::string& optionalLoadingText) {
  _isLoading.SetValue(true);
  // Otherwise an end that is still waiting would fade out the panel just shown.
  _ending.Kill();
  _alphaTween.Kill();
  LoaderPanel->SetAlpha(1);
  Spin();
  SetText(optionalLoadingText);
}

void BasicLoader::Spin() {
  _rotation.Kill();
  // One turn takes 4 seconds, and the linear pace avoids a slowdown where one turn meets the next.
  _rotation =
      Engine::RotateBy(Engine::Rect::Of(*CircleTransform), -360, TurnDuration).With(Engine::Ease::Linear).Loops(-1);
}

void BasicLoader::SetText(const std::string& text) {
  // The label is optional, and an empty text hides it.
  if (!LoadingText) return;
  LoadingText->SetText(text);
  LoadingText->Object()->SetActive(!text.empty());
}

Engine::Tween& BasicLoader::FadeTo(float alpha) {
  _alphaTween.Kill();
  // Returns the stored tween itself, so the After and OnEnd of the callers apply to the one that
  // is running.
  return _alphaTween = Engine::FadeTo(*LoaderPanel, alpha, FadeDuration).With(Engine::Ease::InOutQuad);
}

void FiniteLoader::OnCreated() {
  // The base hides the panel and has to be called, since this override replaces it.
  BasicLoader::OnCreated();
  SceneSingle<FiniteLoader>::Register(this, Wins::Latest);
}

void FiniteLoader::StaticBeginLoading() {
  // Reset before the loader appears, so that the last run's percentage isn't seen.
  SetProgressValue(0);
  FiniteLoader* loader = Instance();
  if (!loader) return;
  *IsLoading() ? loader->InstantStartLoading() : loader->BeginLoading();
}

void FiniteLoader::StaticEndLoading(float delay) {
  if (FiniteLoader* loader = Instance()) loader->EndLoading(delay);
}

void FiniteLoader::SetProgressValue(float value) {
  const FiniteLoader* loader = Instance();
  if (!loader) return;
  const float percent = value * 100;
  // The gauge gets the exact value and the label a rounded one: 0.256 fills 25.6 and reads "26 %".
  // The value is a fraction and isn't clamped here.
  loader->ProgressGauge->SetGaugeFill(percent, WriteNumber(static_cast<int>(std::nearbyint(percent))) + " %");
}

std::optional<bool> FiniteLoader::IsLoading() {
  const FiniteLoader* loader = Instance();
  // No value means that there is no loader, as opposed to an idle one. The base has to be named
  // because this static function hides its IsLoading.
  return loader ? std::optional(loader->BasicLoader::IsLoading().Value()) : std::nullopt;
}
