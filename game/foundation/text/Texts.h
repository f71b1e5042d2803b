#pragma once

#include <array>
#include <string>
#include <string_view>
#include <unordered_map>

#include "engine/base/Files.h"
#include "game/foundation/Engine.h"
#include "game/foundation/text/LocalizationHelper.h"

// The game's texts by their keys, in the player's language. They stand in assets/texts/, one file a feature:
//
//   [Popup/Quit/Title]
//   en = Leave the game?
//   fr = Quitter le jeu ?
//
// A line break in a text is written \n. A language without its line shows the English one.
class Texts {
 public:
  Texts() : Texts("assets/texts") {}
  // A line that can't be understood, and a key that comes again, are logged and passed over.
  explicit Texts(const Engine::Path& folder);

  // By its name in GameLanguages. Any other throws std::invalid_argument and changes nothing.
  void SetLanguage(std::string_view name);
  std::string_view Language() const { return GameLanguages[_language].name; }
  const LanguageNames& LanguageInAllItsNames() const { return GameLanguages[_language]; }

  // The key itself when there is no such text, which is logged once.
  const std::string& Get(std::string_view key);
  bool Has(std::string_view key) const { return _texts.contains(key); }
  // In the order of GameLanguages, empty where one is missing; none for an unknown key.
  std::vector<std::string> InAllLanguages(std::string_view key) const;

  Observable<Unit> LanguageChanges() const { return _languageChanges; }

 private:
  using Translations = std::array<std::string, GameLanguages.size()>;

  void Read(const Engine::Path& file);

  std::unordered_map<std::string, Translations, Engine::KeyHash<std::string>, std::equal_to<>> _texts;
  std::size_t _language;
  Subject<Unit> _languageChanges;
};

// In the player's language, as it is now.
const std::string& Translation(std::string_view key);

namespace LocalizationManagerExtensions {

// Once at subscription, then after each change: whoever shows a text puts it there in one place.
Observable<Unit> OnLanguageChanged();

}  // namespace LocalizationManagerExtensions
