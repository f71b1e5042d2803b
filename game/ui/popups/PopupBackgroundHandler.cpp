/*
 * Fades the illustration behind the popups in and out, and changes it when another one is named.
 */
#include "game/ui/popups/PopupBackgroundHandler.h"

#include "engine/ui/Motion.h"

COMPONENT(PopupBackgroundHandler)

void PopupBackgroundHandler::OnCreated() {
  SceneSingle<PopupBackgroundHandler>::Register(this, Engine::Wins::Latest);
  Root->SetShown(false);
}

void PopupBackgroundHandler::FadeIn(const std::string& url) {
  Fade(1);
  // An empty name keeps the present picture, and the same name isn't looked up again.
  if (url.empty() || url == _currentBackgroundIllustrationName) return;
  _currentBackgroundIllustrationName = url;
  BackgroundIllustration->SetSprite(url == NoBackground ? nullptr : Engine::FindSprite(url));
  // Without a sprite the image's object is switched off.
  BackgroundIllustration->Object()->SetActive(BackgroundIllustration->Sprite() != nullptr);
}

void PopupBackgroundHandler::FadeOut() { Fade(0); }

void PopupBackgroundHandler::Fade(float alpha) {
  // Touches pass again as soon as the fade out starts.
  Root->SetCatchesTouches(alpha > 0);
  _fadeTween.Kill();
  _fadeTween = Engine::FadeTo(*Root, alpha, 0.3).With(FadeAnimationCurve);
}
