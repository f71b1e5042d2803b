#pragma once

#include <string>

#include "engine/motion/Curve.h"
#include "engine/motion/Tween.h"
#include "engine/ui/Graphic.h"
#include "engine/ui/Group.h"
#include "game/foundation/Engine.h"

// Lies behind the full-screen popups, with the illustration of the section that the player is in.
class PopupBackgroundHandler : public Component {
 public:
  static constexpr const char* NoBackground = "none";

  static PopupBackgroundHandler* Instance() { return SceneSingle<PopupBackgroundHandler>::Registered(); }

  // An empty name keeps the illustration that is there.
  void FadeIn(const std::string& url);
  void FadeOut();

  FIELDS(PopupBackgroundHandler, Component, (BackgroundIllustration, "illustration"), (Root, "root"),
         (FadeAnimationCurve, "fadeCurve"))

 protected:
  void OnCreated() override;

 private:
  void Fade(float alpha);

  Ref<Engine::Image> BackgroundIllustration;
  Ref<Engine::Group> Root;
  Engine::Curve FadeAnimationCurve;
  Engine::Tween _fadeTween;
  std::string _currentBackgroundIllustrationName;
};
