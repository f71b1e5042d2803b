/*
 * Tests the store of translated texts, the strings that look themselves up in it, the names of the
 * languages, and nouns inside sentences. The first test builds its own store from files in the
 * game's folder; the others use the shared one and switch it through LocalizationHelper. A
 * LocalizedString holds its key and replacements and fetches the text on reading, so a change of
 * language reaches strings made earlier.
 */
#include "game/foundation/text/Texts.h"

#include "game/foundation/text/LocalizedString.h"
#include "game/foundation/text/Nouns.h"
#include "tests/support/GameTest.h"

namespace {

using Vudide::LocalizedString;

void Write(const Engine::Path& file, std::string_view content) { Engine::WriteFile(file, content); }

TEST(Texts, FallBackToEnglishAndThenToTheKey) {
  GameTest game;
  // In the file the line break is written as a backslash and an n, which the reader turns into a
  // real one.
  Write(game.Folder() / "a.txt", "# a note\n[A/Both]\nen = Hello\\nyou\nfr = Salut\n\n[A/English]\nen = Only here\n");
  Write(game.Folder() / "b.txt", "[A/Both]\nen = Again\n[B]\nxx = what\nen = b = c\n");
  // Both errors come up while the constructor reads the files, so they are announced before it
  // runs.
  game.ExpectError("this key comes again");
  game.ExpectError("xx = what");
  Texts texts(game.Folder());

  // The first text of a repeated key stays; the one in b.txt is reported and dropped.
  EXPECT_EQ(texts.Get("A/Both"), "Hello\nyou");
  // The line is split at its first equals sign, so the text may hold more of them.
  EXPECT_EQ(texts.Get("B"), "b = c");
  int changes = 0;
  texts.LanguageChanges().Subscribe([&] { ++changes; });
  texts.SetLanguage("French");
  texts.SetLanguage("French");
  EXPECT_THROW(texts.SetLanguage("Klingon"), std::invalid_argument);
  // Neither setting the same language again nor the refused one tells the listeners.
  EXPECT_EQ(changes, 1);
  EXPECT_EQ(texts.Get("A/Both"), "Salut");
  EXPECT_EQ(texts.Get("A/English"), "Only here");

  game.ExpectError("There is no text \"Nothing\"");
  // A missing key stands in for its own text; one error is announced for the two lookups.
  EXPECT_EQ(texts.Get("Nothing"), "Nothing");
  EXPECT_EQ(texts.Get("Nothing"), "Nothing");
}

TEST(LocalizedString, IsLookedUpWhenItIsRead) {
  GameTest game;
  const LocalizedString left =
      LocalizedString::FromKey("BaseTranslation/RemainingQuantityWithValue").Replace("#VALUE", "#N");
  // Replacements work in order, each on the result of the one before: #VALUE becomes #N, then 3.
  // Replace returns a new string, so left still shows #N further down.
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
  // Web locales are compared with their case; an unknown one gives an empty text.
  EXPECT_EQ(LocalizationHelper::GetLocalLanguageFromWebLocale("PT"), "");
}

TEST(Nouns, KeepTheirCapitalsInGerman) {
  GameTest game;
  EXPECT_EQ(NounInSentence("Recruits"), "recruits");
  LocalizationHelper::ChangeLanguage(LanguageEnum::Language::German);
  EXPECT_EQ(NounInSentence("Neulinge"), "Neulinge");
}

}  // namespace
