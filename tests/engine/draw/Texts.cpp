/*
 * Checks how a string with markup becomes laid-out text, from the characters that stay visible to
 * the lines, sprites, carets and links a TextLayout reports. Where widths matter, most boxes are
 * derived from PreferredSize, so that those expectations don't hang on the metrics of one font.
 * Positions are byte offsets into the text as it is shown, and a glyph refers to its style by
 * index.
 */
#include <gtest/gtest.h>

#include "engine/draw/Sprite.h"
#include "engine/draw/TextLayout.h"
#include "tests/engine/scene/TestGame.h"

namespace Engine {
namespace {

class Texts : public testing::Test {
 protected:
  BareGame game;
};

TEST_F(Texts, ReadOnlyTheTagsOfTheirMarkup) {
  struct Case {
    TextMarkup markup;
    const char* text;
    const char* shown;
  };
  // Only tags that the chosen markup knows are taken out. An unknown tag, one without its closing
  // bracket and those of the other kind stay letter for letter.
  const Case cases[] = {
      {TextMarkup::Tags, "<b>A</b><br><color=#FF0000AA>B</color><size=#50px>C</size><#00FF00>D", "A\nBCD"},
      {TextMarkup::Tags, "<i><alpha=#88><size=80%>gone</size><alpha=#FF></i>", "gone"},
      {TextMarkup::Tags, "a < b > c <unknown> <b", "a < b > c <unknown> <b"},
      {TextMarkup::Tags, "[FF0000]x[-]", "[FF0000]x[-]"},
      {TextMarkup::Brackets, "[66ff00]+5[-] [B]x[/B] [sub]pm[/sub] [1] <b>", "+5 x pm [1] <b>"},
      {TextMarkup::Both, "[fe070f]<b>-5</b>[-]", "-5"},
      {TextMarkup::None, "<b>[b]", "<b>[b]"},
      // What a player typed stays as it is, with a coloured name in its middle.
      {TextMarkup::Tags,
       "<noparse><b>hi</b> "
       "</noparse><color=#FFFFFFFF><mark=#00000000><noparse>@<i></noparse></mark></color><noparse>!</noparse>",
       "<b>hi</b> @<i>!"},
  };
  for (const Case& c : cases) EXPECT_EQ(WithoutMarkup(c.text, c.markup), c.shown) << c.text;
}

TEST_F(Texts, TintOnlyTheSpritesThatAskForIt) {
  const TextLayout layout(
      R"(<color=#FF0000>a<sprite name="Emoji_People"><sprite name="Emoji_People", color=#00FF00FF></color>)",
      TextFormat());
  const auto colorOf = [&](std::size_t glyph) { return layout.Styles()[layout.Glyphs()[glyph].style].color; };
  ASSERT_EQ(layout.Glyphs().size(), 3u);
  EXPECT_EQ(colorOf(0), Color::FromRgba(0xFF0000FF));
  // The first sprite stands inside the red tag but has no colour attribute, so its style holds no
  // colour at all instead of the inherited red.
  EXPECT_EQ(colorOf(1), std::nullopt);
  EXPECT_EQ(colorOf(2), Color::FromRgba(0x00FF00FF));
  EXPECT_TRUE(layout.Styles()[layout.Glyphs()[2].style].sprite);
}

TEST_F(Texts, ShowSpritesForTheirSymbols) {
  TextFormat format;
  format.markup = TextMarkup::Brackets;
  // Colons make a symbol only if the name between them is known, so 12:30: and :none: stay. A
  // known one becomes a sprite and adds nothing to the plain text, where 7 directly follows the
  // space.
  const TextLayout layout("at 12:30: :tc:7 :none: [b]:star-gold:[/b]", format);
  EXPECT_EQ(layout.PlainText(), "at 12:30: 7 :none: ");
  std::vector<std::string> sprites;
  for (const TextLayout::Style& style : layout.Styles()) {
    if (style.sprite) sprites.push_back(style.sprite->Name());
  }
  EXPECT_EQ(sprites, (std::vector<std::string>{"Emoji_TravelCards", "Common_Star_Gold"}));

  format.markup = TextMarkup::Tags;
  EXPECT_EQ(TextLayout(":tc:", format).PlainText(), ":tc:");
}

TEST_F(Texts, FitTheWidthThatTheyAskFor) {
  const TextFormat format;
  for (const char* text :
       {"Buy", "Saint-Denis de La Réunion", "1,234,567 <sprite name=\"Emoji_Dollars\">", "日本語 العربية"}) {
    const Vector2 size = PreferredSize(text, format);
    // The measured size, given back as the box, has to hold the text on one line, so measuring and
    // laying out must agree to the last fraction.
    EXPECT_EQ(TextLayout(text, format, size).Lines().size(), 1u) << text;
    const Vector2 narrow = PreferredSize(text, format, size.x * 0.7f);
    EXPECT_LE(narrow.x, size.x * 0.7f) << text;
    EXPECT_GT(narrow.y, size.y) << text;
  }
  EXPECT_EQ(PreferredSize("", format), Vector2());
}

TEST_F(Texts, SurviveWhatIsNoText) {
  TextFormat format;
  format.ellipsis = true;
  format.smallestSize = 10;
  // No result is compared: the test passes if no call crashes or throws. The explicit length of 3
  // keeps the null character inside its string, which would otherwise end after the a.
  for (const std::string& text :
       {std::string(), std::string("\xFF\xC3 \xE2\x82"), std::string("a\0b", 3), std::string("\r\n\t"),
        std::string("<size=-5>x<size=nan>y<sprite name=>"), std::string(5000, '<')}) {
    for (const Vector2 box : {Vector2{}, Vector2{-10, 5}, Vector2{30, 30}}) {
      const TextLayout layout(text, format, box);
      layout.Selection(0, text.size() + 5);
      layout.Caret(text.size() + 5);
    }
  }
}

TEST_F(Texts, BreakBetweenWordsAndKeepNamesTogether) {
  TextFormat format;
  const auto linesOf = [&](std::string_view text, std::string_view widest) {
    // The extra unit keeps rounding from wrapping the widest text, and the unlimited height leaves
    // the width as the only limit.
    const TextLayout layout(text, format, {PreferredSize(widest, format).x + 1, Unlimited});
    std::vector<std::string> lines;
    for (const TextLayout::Line& line : layout.Lines())
      lines.push_back(layout.PlainText().substr(line.start, line.end - line.start));
    return lines;
  };
  using Lines = std::vector<std::string>;
  EXPECT_EQ(linesOf("to Paris and back", "Paris and"), (Lines{"to Paris", "and back"}));
  // The box is as wide as New York, so "to New" fits and York wraps. With the nobr tag in the next
  // case, both words move down together.
  EXPECT_EQ(linesOf("to New York", "New York"), (Lines{"to New", "York"}));
  EXPECT_EQ(linesOf("to <nobr>New York</nobr>", "New York"), (Lines{"to", "New York"}));
  EXPECT_EQ(linesOf("for 1\u00A0000\u00A0$", "1\u00A0000\u00A0$"), (Lines{"for", "1\u00A0000\u00A0$"}));
  EXPECT_EQ(linesOf("one\n\ntwo\n", "one"), (Lines{"one", "", "two", ""}));
  EXPECT_EQ(linesOf("Llanfair", "Llan"), (Lines{"Llan", "fair"}));
}

TEST_F(Texts, ShrinkBetweenTwoSizesUntilTheyFit) {
  TextFormat format;
  format.size = 40;
  format.smallestSize = 20;
  const Vector2 whole = PreferredSize("Charles de Gaulle", format);
  EXPECT_EQ(TextLayout("Charles de Gaulle", format, whole).FontSize(), 40);
  // Three quarters of the width leave room for about 40 × 0.75 = 30 on one line; anything above 28
  // is near enough to the largest size that fits.
  const float shrunk = TextLayout("Charles de Gaulle", format, {whole.x * 0.75f, whole.y}).FontSize();
  EXPECT_GT(shrunk, 28);
  EXPECT_LE(shrunk, 30);
  EXPECT_EQ(TextLayout("Charles de Gaulle", format, {50, 20}).FontSize(), 20);
}

TEST_F(Texts, EndInAnEllipsisWhereTheyAreCut) {
  TextFormat format;
  format.ellipsis = true;
  format.maximumLines = 2;
  const TextLayout cut("one two three four five six seven", format, {160, Unlimited});
  EXPECT_TRUE(cut.Cut());
  ASSERT_EQ(cut.Lines().size(), 2u);
  EXPECT_LE(cut.Size().x, 160);
  EXPECT_FALSE(TextLayout("one", format, {160, Unlimited}).Cut());
}

TEST_F(Texts, KnowWhereEachCharacterStands) {
  TextFormat format;
  format.markup = TextMarkup::None;
  const std::string text = "fé 👩‍✈️x\nsecond <b>";
  const TextLayout layout(text, format, {1000, Unlimited});
  std::size_t position = 0;
  int steps = 0;
  // Steps from character to character and back, so no step may end inside a character of several
  // bytes. In UTF-8 é takes 2 and the woman 4 + 3 + 3 + 3 = 13, which leads from offset 4 to 17.
  for (; position < text.size(); ++steps) {
    const Rectangle caret = layout.Caret(position);
    EXPECT_EQ(layout.PositionAt({caret.x + 1, caret.Center().y}), position);
    const std::size_t next = layout.Next(position);
    EXPECT_EQ(layout.Previous(next), position);
    position = next;
  }
  EXPECT_EQ(steps, 5 + 1 + 10);  // the woman is one character, the line feed another
  // Right of the first line the answer is the offset of its line feed; one more would already be
  // the second line.
  EXPECT_EQ(layout.PositionAt({5000, 0}), text.find('\n'));
  EXPECT_EQ(layout.PositionAt({5000, 5000}), text.size());
  EXPECT_EQ(layout.Selection(1, text.size()).size(), 2u);
  EXPECT_GT(TextLayout("", format, {100, 50}).Caret(0).height, 0);
}

TEST_F(Texts, FindTheLinkUnderAFinger) {
  const TextLayout layout("See <link=\"a\">www.example.com now</link> or [url=b]this[/url]",
                          [] {
                            TextFormat format;
                            format.markup = TextMarkup::Both;
                            return format;
                          }(),
                          {330, Unlimited});
  ASSERT_EQ(layout.Links().size(), 2u);
  EXPECT_EQ(layout.Links()[0].text, "www.example.com now");
  for (const TextLayout::Link& link : layout.Links()) {
    ASSERT_FALSE(link.rectangles.empty());
    for (const Rectangle& place : link.rectangles) EXPECT_EQ(layout.LinkAt(place.Center())->id, link.id);
  }
  EXPECT_EQ(layout.LinkAt({2, 2}), nullptr);
}

TEST_F(Texts, ComplainOnceAboutWhatTheLookLacks) {
  EXPECT_EQ(FindColor("nonsense"), Color::White());
  EXPECT_EQ(FindColor("nonsense"), Color::White());
  EXPECT_EQ(FindTextStyle("nonsense").size, FindTextStyle("body").size);
  // Three failed lookups leave two records, because the colour is reported once although it is
  // asked for twice.
  EXPECT_EQ(game.log.Take().size(), 2u);
  EXPECT_FLOAT_EQ(FindColor("panel 50%").a, 0.5f);
  EXPECT_EQ(FindColor("#FF000080").ToRgba(), 0xFF000080u);
}

}  // namespace
}  // namespace Engine
