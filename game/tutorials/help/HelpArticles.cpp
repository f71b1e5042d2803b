#include "game/tutorials/help/HelpArticles.h"

#include "engine/base/Url.h"
#include "game/foundation/platform/Browser.h"
#include "game/foundation/text/Texts.h"
#include "game/ui/home/PlayerPages.h"

void OpenMoreHelpWebView(std::string_view url) {
  const std::string address =
      Engine::IsWebAddress(url) ? std::string(url) : PlayerPages::Instance().helpSite + std::string(url);
  const std::string_view language = Single<Texts>().Language();
  OpenInBrowser(address + (language == "French" ? "?lang=fr" : language == "Spanish" ? "?lang=es" : "?lang=en"));
}
