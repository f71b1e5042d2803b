#include "game/foundation/text/Texts.h"

#include <fstream>
#include <map>
#include <regex>

#include "game/foundation/text/LocalizedString.h"
#include "tests/support/GameTest.h"

namespace {

using Vudide::LocalizedString;

void Write(const Engine::Path& file, std::string_view content) { std::ofstream(file) << content; }

TEST(Texts, FallBackToEnglishAndThenToTheKey) {
  GameTest game;
  Write(game.Folder() / "a.txt", "# a note\n[A/Both]\nen = Hello\\nyou\nfr = Salut\n\n[A/English]\nen = Only here\n");
  Write(game.Folder() / "b.txt", "[A/Both]\nen = Again\n[B]\nxx = what\nen = b = c\n");
  game.ExpectError("this key comes again");
  game.ExpectError("xx = what");
  Texts texts(game.Folder());

  EXPECT_EQ(texts.Get("A/Both"), "Hello\nyou");
  EXPECT_EQ(texts.Get("B"), "b = c");
  int changes = 0;
  texts.LanguageChanges().Subscribe([&] { ++changes; });
  texts.SetLanguage("French");
  texts.SetLanguage("French");
  EXPECT_THROW(texts.SetLanguage("Klingon"), std::invalid_argument);
  EXPECT_EQ(changes, 1);
  EXPECT_EQ(texts.Get("A/Both"), "Salut");
  EXPECT_EQ(texts.Get("A/English"), "Only here");

  game.ExpectError("There is no text \"Nothing\"");
  EXPECT_EQ(texts.Get("Nothing"), "Nothing");
  EXPECT_EQ(texts.Get("Nothing"), "Nothing");
}

// What code replaces must be in every translation: {0}, #VALUE, :dollars:.
std::multiset<std::string> Placeholders(const std::string& text) {
  static const std::regex placeholder(R"(\{\d\}|#[A-Z_]+#?|:[a-z-]+:)");
  std::multiset<std::string> found;
  for (std::sregex_iterator match(text.begin(), text.end(), placeholder), end; match != end; ++match) {
    found.insert(match->str());
  }
  return found;
}

TEST(Texts, OfTheGameHaveTheSamePlaceholdersInAllLanguages) {
  GameTest game;
  std::map<std::string, std::map<std::string, std::string>> entries;
  for (const auto& file : std::filesystem::directory_iterator("assets/texts")) {
    std::ifstream lines(file.path());
    std::string key;
    for (std::string line; std::getline(lines, line);) {
      if (line.starts_with('[')) key = line;
      if (line.size() > 4 && line.substr(2, 3) == " = ") entries[key][line.substr(0, 2)] = line.substr(5);
    }
  }
  ASSERT_FALSE(entries.empty());
  for (auto& [key, translations] : entries) {
    EXPECT_FALSE(translations["en"].empty()) << key;
    for (const auto& [language, text] : translations) {
      EXPECT_EQ(Placeholders(text), Placeholders(translations["en"])) << key << " " << language;
    }
  }
}

TEST(LocalizedString, IsLookedUpWhenItIsRead) {
  GameTest game;
  const LocalizedString left =
      LocalizedString::FromKey("BaseTranslation/RemainingQuantityWithValue").Replace("#VALUE", "#N");
  const LocalizedString three = left.Replace("#N", "3").Replace({});
  EXPECT_EQ(three.ToString(), "3 left");
  LocalizationHelper::ChangeLanguage(LanguageEnum::Language::German);
  EXPECT_EQ(three + "!", "Noch 3!");
  EXPECT_EQ(left.ToString(), "Noch #N");
  EXPECT_FALSE(LocalizedString());
}

TEST(LocalizedData, IsEqualWhateverItsColour) {
  const auto red = LocalizedDataWithColor::FromTranslatedText("a", 1, Color{1, 0, 0, 1});
  EXPECT_EQ(red, LocalizedDataWithColor::FromTranslatedText("a", 1, Color::White()));
  EXPECT_FALSE(red == LocalizedDataWithColor::FromTranslatedText("a", 2, Color{1, 0, 0, 1}));
}

TEST(LocalizationHelper, KnowsTheLanguagesByAllTheirNames) {
  GameTest game;
  LocalizationHelper::ChangeLanguage(LanguageEnum::Language::BrazilianPortuguese);
  EXPECT_EQ(Single<Texts>().Language(), "Brazilian Portuguese");
  EXPECT_EQ(LocalizationHelper::GetUserLanguagePreference(), "pt-BR");
  EXPECT_EQ(LocalizationHelper::GetWebLocaleFromLocalLanguage(), "pt");
  EXPECT_EQ(LocalizationHelper::GetLocalLanguageFromWebLocale("pt"), "Brazilian Portuguese");
  EXPECT_EQ(LocalizationHelper::GetLocalLanguageFromWebLocale("PT"), "");
}

}  // namespace
