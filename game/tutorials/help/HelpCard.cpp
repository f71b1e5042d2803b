#include "game/tutorials/help/HelpCard.h"

#include "engine/base/Url.h"
#include "engine/ui/Button.h"
#include "engine/ui/Motion.h"
#include "game/foundation/platform/Browser.h"
#include "game/foundation/text/Texts.h"
#include "game/ui/home/PlayerPages.h"

void OpenMoreHelpWebView(std::string_view url) {
  const std::string address =
      Engine::IsWebAddress(url) ? std::string(url) : PlayerPages::Instance().helpSite + std::string(url);
  const std::string_view language = Single<Texts>().Language();
  OpenInBrowser(address + (language == "French" ? "?lang=fr" : language == "Spanish" ? "?lang=es" : "?lang=en"));
}

Engine::Tween ShowHelpCard(Engine::Group& content) {
  constexpr double fadeDuration = 0.25;
  content.SetAlpha(0);
  const Engine::Tween fade = FadeTo(content, 1, fadeDuration);
  for (Engine::Button* button : content.Object()->GetAllDownward<Engine::Button>(true)) {
    button->SetPressHook([fade] { return !fade.Running(); });
  }
  return fade;
}
