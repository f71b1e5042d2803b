/*
 * Picks the language at the start of the game and stores each later change.
 */
#include "game/startup/StartLanguage.h"

#include <algorithm>
#include <array>
#include <string>

#include "game/foundation/logging/Logs.h"
#include "game/foundation/text/LocalizationHelper.h"
#include "game/foundation/text/Texts.h"
#include "game/foundation/utils/PlayerPref.h"

namespace {

const PlayerPrefString ChosenLanguage("Language", "");

// The other languages are for those who ask for them.
std::string LanguageOfDevice() {
  constexpr std::array<std::string_view, 3> atOnce{"es", "de", "fr"};
  // The first two letters decide: "fr-CA" becomes "fr" and gives French, while "it-IT" isn't in
  // the list and gives English.
  const std::string locale = ToLower(LocalizationHelper::GetDeviceLocale()).substr(0, 2);
  const bool isOneOfThem = std::find(atOnce.begin(), atOnce.end(), locale) != atOnce.end();
  return isOneOfThem ? LocalizationHelper::GetLocalLanguageFromWebLocale(locale) : "English";
}

}  // namespace

StartLanguage::StartLanguage() {
  Texts& texts = Single<Texts>();
  try {
    texts.SetLanguage(ChosenLanguage.Value().empty() ? LanguageOfDevice() : ChosenLanguage.Value());
  } catch (const std::invalid_argument&) {  // stored by another version
    Logs::Warning.Exception(std::current_exception()).Write();
    texts.SetLanguage(LanguageOfDevice());
  }
  // The lambda refers to the Texts object itself, not to the local name, so it may run after the
  // constructor has ended. The subscription lasts as long as _lifetime.
  texts.LanguageChanges() | Subscribe(_lifetime, [&texts] { ChosenLanguage.SetValue(std::string(texts.Language())); });
}
