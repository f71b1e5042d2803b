/*
 * Checks text held as UTF-8 but measured in UTF-16 units, along with searching, sorting,
 * formatting and regular expressions. Positions and lengths in the results count those units, not
 * bytes, so an emoji takes two. Broken UTF-8, unknown languages and placeholders without an
 * argument have to be tolerated; an invalid pattern throws.
 */
#include "engine/base/Text.h"

#include <gtest/gtest.h>

#include <algorithm>

using namespace Engine;

TEST(Text, CountsAndCutsInUtf16Units) {
  const std::string text = "a\u00E9\U0001F600z";  // 1 + 1 + 2 + 1 units
  EXPECT_EQ(Utf16Length(text), 5u);
  EXPECT_EQ(Utf16Substring(text, 1, 3), "\u00E9\U0001F600");
  EXPECT_EQ(Utf16Substring(text, 0, 3), "a\u00E9");  // half of the emoji isn't in it
  // Unit 3 is the emoji's second half, which is dropped as well.
  EXPECT_EQ(Utf16Substring(text, 3), "z");
  EXPECT_EQ(Utf16Substring(text, 9), "");
  EXPECT_EQ(Utf16IndexOf(text, "z"), 4u);
  EXPECT_EQ(Utf16IndexOf("abab", "ab", 1), 2u);
  EXPECT_EQ(Utf16IndexOf("abab", "ab", 3), NotFound);
  EXPECT_EQ(FromUtf16(ToUtf16(text)), text);
  // One question mark per UTF-16 unit: one for the accented letter, two for the emoji.
  EXPECT_EQ(ToAscii(text), "a???z");
}

TEST(Text, SurvivesBrokenUtf8) {
  // The text ends after two bytes of a four-byte character. What the calls return isn't checked,
  // just that they don't throw.
  const std::string cut = "ab\xF0\x9F";
  EXPECT_NO_THROW({
    Utf16Length(cut);
    Utf16Substring(cut, 1);
    Trim(cut);
    Folded(cut);
    ToCodePoints("\x80\xFF");
  });
}

TEST(Text, SplitsAndReplaces) {
  using Pieces = std::vector<std::string>;
  // Three separators give four pieces, empty ones included; SplitWords below drops empty ones.
  EXPECT_EQ(Split("a,,b,", ","), (Pieces{"a", "", "b", ""}));
  EXPECT_EQ(Split("", ","), Pieces{""});
  EXPECT_EQ(SplitWords(" a \u00A0 b\n"), (Pieces{"a", "b"}));
  // Replaced text isn't searched again, or this would never end.
  EXPECT_EQ(ReplaceAll("aaa", "a", "aa"), "aaaaaa");
  EXPECT_EQ(ReplaceAll("abc", "", "x"), "abc");
  EXPECT_EQ(Trim("\u00A0 \ta b \u202F"), "a b");
  EXPECT_TRUE(IsBlank(" \u00A0"));
}

TEST(Text, SearchesWithoutCaseAndAccents) {
  EXPECT_TRUE(ContainsIgnoringCaseAndAccents("Z\u00FCrich", "URIC"));
  EXPECT_EQ(Folded("Troms\u00F8, \u0141\u00F3d\u017A, V\u00E6rnes"), "tromso, lodz, vaernes");
  EXPECT_FALSE(ContainsIgnoringCase("Z\u00FCrich", "zur"));
  EXPECT_TRUE(ContainsIgnoringCase("\u00C9VRY", "\u00E9vr"));
  EXPECT_EQ(RemoveAccents("S\u00E3o Tom\u00E9"), "Sao Tome");
  EXPECT_EQ(FirstToUpper("\u00E9t\u00E9"), "\u00C9t\u00E9");
}

TEST(Text, OrdersLikeADictionary) {
  std::vector<std::string> names{"Zagreb", "\u00C9vry", "oslo", "Evreux", "Oslo"};
  std::sort(names.begin(), names.end(), TextOrder("fr-FR"));
  // Accents matter after the letters: Evreux comes first because e precedes y. Sorted by bytes,
  // the accented name would come last. Between equal words, lower case goes first.
  EXPECT_EQ(names, (std::vector<std::string>{"Evreux", "\u00C9vry", "oslo", "Oslo", "Zagreb"}));
  EXPECT_EQ(TextOrder("en-US", TextOrder::Case::Ignored).Compare("OSLO", "oslo"), 0);
  EXPECT_NO_THROW(TextOrder("no such language"));
}

TEST(Text, FormatsAndForgivesTranslations) {
  EXPECT_EQ(Format("{1} of {0}: {2}%", "Rome", 3, 2.5), "3 of Rome: 2.5%");
  EXPECT_EQ(Format("{0} {1} {x} {", "a"), "a {1} {x} {");
  // Doubled braces stand for single ones, and braces inside an argument aren't filled in again.
  EXPECT_EQ(Format("{{0}} {0}", "{0}"), "{0} {0}");
}

TEST(Regex, FindsNamedGroupsWithPlacesInUtf16) {
  const Regex mention("(?<=^|\\s)@(?<name>\\w+)(?<tail>!)?", Regex::IgnoreCase);
  const auto matches = mention.All("\U0001F600 @Zo\u00EB x@no @bob!");
  ASSERT_EQ(matches.size(), 2u);
  // The emoji takes units 0 and 1 and the space unit 2. The lookbehind keeps x@no from matching.
  EXPECT_EQ(matches[0].start, 3u);
  EXPECT_EQ(matches[0].length, 4u);
  EXPECT_EQ(matches[0].GroupText("name"), "Zo\u00EB");
  // The groups leave out the whole match, so index 1 is "tail", unset because it took no part.
  EXPECT_FALSE(matches[0].groups[1].text);
  EXPECT_EQ(matches[1].GroupText("tail"), "!");
  EXPECT_EQ(mention.Replace("hi @bob", [](const RegexMatch& match) { return "<" + match.GroupText("name") + ">"; }),
            "hi <bob>");
}

TEST(Regex, TakesLiteralsLiterally) {
  // Neither the pattern's $ and brackets nor the replacement's $1 and backslash may have a special
  // meaning.
  EXPECT_EQ(ReplaceAllIgnoringCase("Price: A$B (c) a$b (C)", "a$b (c)", "$1\\"), "Price: $1\\ $1\\");
  for (const char c : std::string("\\^$.|?*+()[]{}-#&~/ \n<>=!:@%")) {
    EXPECT_TRUE(Regex(Regex::Escape(std::string(1, c))).MatchesWhole(std::string(1, c))) << c;
  }
  EXPECT_THROW(Regex("(a"), InvalidPattern);
}

TEST(Regex, ReadsAnEmailPattern) {
  // In the first class the hyphen follows \w and can't form a range, so it must count as a plain
  // character, as jo-ann needs.
  const Regex email(
      R"(^([\w-\.+]+)@((\[[0-9]{1,3}\.[0-9]{1,3}\.[0-9]{1,3}\.)|(([\w-]+\.)+))([a-zA-Z]{2,4}|[0-9]{1,3})(\]?)$)");
  EXPECT_TRUE(email.MatchesWhole("jo-ann.x+1@mail.example.org"));
  EXPECT_FALSE(email.MatchesWhole("jo ann@example.org"));
  EXPECT_FALSE(email.MatchesWhole("jo@example"));
}
