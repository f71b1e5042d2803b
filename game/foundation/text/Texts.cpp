/*
 * Reads every .txt file of a folder into a table from key to translations, and answers lookups in
 * the current language. A translation is found by its language's position in GameLanguages, and
 * `_language` is such a position too. The free functions at the end go through the single shared
 * Texts.
 */
#include "game/foundation/text/Texts.h"

#include <algorithm>
#include <stdexcept>
#include <vector>

#include "game/foundation/text/Numbers.h"

namespace {

// `kind` picks the name that is compared: the web name for the files' lines, the plain name for
// SetLanguage. An unknown name gives GameLanguages.size(), which must be checked before it is used
// as an index.
std::size_t IndexOfLanguage(std::string_view LanguageNames::*kind, std::string_view name) {
  const auto found =
      std::find_if(GameLanguages.begin(), GameLanguages.end(), [&](const auto& names) { return names.*kind == name; });
  return static_cast<std::size_t>(found - GameLanguages.begin());
}

// Used as an index without a check, so GameLanguages has to contain this name.
const std::size_t English = IndexOfLanguage(&LanguageNames::name, "English");

}  // namespace

Texts::Texts(const Engine::Path& folder) : _language(English) {
  std::vector<Engine::Path> files;
  for (const auto& entry : std::filesystem::directory_iterator(folder)) {
    if (entry.path().extension() == ".txt") files.push_back(entry.path());
  }
  // A directory is listed in no particular order. Sorting settles which file comes first, and with
  // it which text wins when a key comes twice.
  std::sort(files.begin(), files.end());
  for (const Engine::Path& file : files) Read(file);
}

void Texts::Read(const Engine::Path& file) {
  const auto warn = [&](std::string_view why, std::string_view line) {
    LogError(Format("{0}: {1}: {2}", file.filename().string(), why, line));
  };
  // Null before the first key and after a repeated one: the lines that follow are still checked,
  // but not stored.
  Translations* entry = nullptr;
  for (const std::string& line : Split(Engine::ReadFile(file).value_or(""), "\n")) {
    if (IsBlank(line) || line.starts_with('#')) continue;
    if (line.starts_with('[')) {
      // Without a ']' the whole rest of the line is the key.
      const auto [place, isNew] = _texts.try_emplace(line.substr(1, line.find(']') - 1));
      if (!isNew) warn("this key comes again", line);
      // The pointer survives later insertions, since an unordered_map doesn't move its elements
      // when it grows.
      entry = isNew ? &place->second : nullptr;
      continue;
    }
    const std::size_t equals = line.find('=');
    const std::size_t language = IndexOfLanguage(&LanguageNames::web, Trim(line.substr(0, equals)));
    if (equals == std::string::npos || language == GameLanguages.size()) {
      warn("no language and its text", line);
    } else if (entry) {
      (*entry)[language] = ReplaceAll(Trim(line.substr(equals + 1)), "\\n", "\n");
    }
  }
}

void Texts::SetLanguage(std::string_view name) {
  const std::size_t language = IndexOfLanguage(&LanguageNames::name, name);
  if (language == GameLanguages.size()) throw std::invalid_argument("No such language: " + std::string(name));
  if (language == _language) return;
  _language = language;
  CVTools::ClearLocalizationValues();  // whoever hears of the change writes his amounts anew at once
  _languageChanges.Next();
}

const std::string& Texts::Get(std::string_view key) {
  auto found = _texts.find(key);
  if (found == _texts.end()) {
    LogError(Format("There is no text \"{0}\"", key));
    // Storing the key as its own English text keeps the message from being logged at each lookup.
    // From then on Has is true for it as well.
    found = _texts.try_emplace(std::string(key)).first;
    found->second[English] = key;
  }
  // The caller gets a reference into the table. It stays good because entries are never erased.
  const std::string& text = found->second[_language];
  return text.empty() ? found->second[English] : text;
}

std::vector<std::string> Texts::InAllLanguages(std::string_view key) const {
  const auto found = _texts.find(key);
  if (found == _texts.end()) return {};
  return {found->second.begin(), found->second.end()};
}

const std::string& Translation(std::string_view key) { return Single<Texts>().Get(key); }

Observable<Unit> LocalizationManagerExtensions::OnLanguageChanged() {
  return Single<Texts>().LanguageChanges() | StartWith(Unit());
}
