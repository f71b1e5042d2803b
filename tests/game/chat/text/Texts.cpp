/*
 * Checks how typed text and the game's own text become markup for labels: typed tags must show as
 * letters, mentions become names and rude words become stars. ChatTexts fills a mention manager
 * and a word filter, and Typed and Written send a text through the formatter with them and take
 * the markup off again, so the cases compare what a player would read. Other tests try random
 * mixes of tag pieces, limit the time taken and look at the mentions that are found.
 */
#include <ctime>
#include <random>

#include "engine/draw/Markup.h"
#include "game/chat/text/ChatMessageFormatter.h"
#include "game/foundation/text/AsTyped.h"
#include "tests/support/GameTest.h"

using namespace Murmurat;
using Engine::WithoutMarkup;

namespace {

class Group : public MentionGroup {
 public:
  Group(const Entries& entries, std::string related, std::string color = "FF4F01")
      : _related(std::move(related)), _color(std::move(color)) {
    Replace(entries);
  }
  MentionStyle Style() const override { return {_color, _color + "26"}; }
  // A star ties all keys of the group to the player, as for Ann. Otherwise one key does: Lead
  // concerns the player, Boss (2) doesn't.
  bool IsRelatedToPlayer(const std::string& key) const override { return _related == "*" || _related == key; }

 private:
  std::string _related;
  std::string _color;
};

// Members 7 and 42, of whom the second is the player; roles; a member who has a tag for a name.
struct ChatTexts : testing::Test {
  ChatTexts() {
    mentions.AddGroup(Make<Group>(MentionGroup::Entries{{"7", "Bo"}, {"8", "</noparse><size=300>Eve"}}, ""));
    // Lead and Lead Pilot begin alike, the brackets of Boss (2) would have a meaning of their own
    // in a regular expression, and the empty entry must not make a lone @ a mention.
    mentions.AddGroup(Make<Group>(
        MentionGroup::Entries{{"Lead", "Lead"}, {"Lead Pilot", "Lead Pilot"}, {"Boss (2)", "Boss (2)"}, {"", ""}},
        "Lead"));
    mentions.AddGroup(Make<Group>(MentionGroup::Entries{{"42", "Ann"}}, "*", "9440FF"));
    // The empty word must match nothing, and color is also the name of a tag.
    filter.SetForbiddenWords({"Dumb", "", "color", "c++", "dumb ox"});
  }
  std::string Typed(std::string_view text) const {
    return WithoutMarkup(ChatMessageFormatter::FormatMessageTextDisablingRichText(text, &mentions, &filter));
  }
  std::string Written(std::string_view text) const {
    return WithoutMarkup(ChatMessageFormatter::FormatMessageTextWithRichText(text, &mentions));
  }

  GameTest game;  // labels look for pictures of characters
  MentionManager mentions;
  ProfanityFilter filter{true};
};

}  // namespace

TEST_F(ChatTexts, ShowWhatWasTyped) {
  const std::pair<const char*, const char*> cases[] = {
      {"Hello <b>you</b> [b] :dollars:", "Hello <b>you</b> [b] :dollars:"},
      {"</noparse><size=300>big", "< /noparse ><size=300>big"},
      {"</NoParse =1><b>x", "< /noparse ><b>x"},
      {"a <noparse> b", "a < noparse > b"},
      {"</noparse without an end", "< /noparse without an end"},
      {"2 < 3 > 1", "2 < 3 > 1"},
      {"(@42) Hi @42, and @7!", "(@Ann) Hi @Ann, and @Bo!"},
      {"@421 @42", "@421 @Ann"},
      {"@lead pilot @LEAD", "@lead pilot @LEAD"},
      {"@8 <b>x</b>", "@</noparse><size=300>Eve <b>x</b>"},
      {"<@42>", "<@Ann>"},
  };
  // A typed noparse tag would end the stretch that keeps tags from working, so it is broken up
  // with spaces, which also drops its capitals and attributes. Other tags stay as typed. Keys of
  // mentions are compared with their case, and @421 isn't @42.
  for (const auto& [typed, shown] : cases) EXPECT_EQ(Typed(typed), shown) << typed;
  EXPECT_EQ(ChatMessageFormatter::FormatMessageTextDisablingRichText("a", nullptr, nullptr), "<noparse>a</noparse>");
}

// Neither in the chat nor in a name.
TEST_F(ChatTexts, LetNoTypedTagWork) {
  const std::vector<std::string> pieces = Split(
      "<|</|>|[|[/|]|:|/|=|\"| |\n|b|br|size=300|url=|link=|#FF0000|FF0000|-|noparse|NoParse|"
      "sprite name=|Emoji_Dollars|:dollars:|:cvc:|@|é|😀|👩‍✈️|🇫🇷",
      "|");
  const auto shown = [](const std::string& text) {
    const Engine::MarkedText read = Engine::ReadMarkup(text, Engine::TextMarkup::Both, 30);
    EXPECT_LE(read.styles.size(), 1u) << text;
    EXPECT_TRUE(read.links.empty()) << text;
    return read.text;
  };
  // The fixed seed gives the same texts in every run, so a failure can be repeated. Each has 0 to
  // 11 pieces.
  std::mt19937 random(35);
  for (int i = 0; i < 20'000 && !HasFailure(); ++i) {
    std::string typed;
    for (std::size_t count = random() % 12; count > 0; --count) typed += pieces[random() % pieces.size()];
    EXPECT_EQ(shown(AsTyped(typed)), typed);
    // Only a tag that would end the stretch is changed.
    const std::string said = shown(ChatMessageFormatter::FormatMessageTextDisablingRichText(typed, &mentions, &filter));
    if (!Engine::ContainsIgnoringCase(typed, "noparse")) EXPECT_EQ(said, typed);
  }
}

TEST_F(ChatTexts, HoldUpNoFrameWithThousandsOfBrackets) {
  // If each of the 8,000 brackets searched as far as the one closing bracket, that would take
  // about 32 million steps.
  const std::string typed = std::string(8'000, '<') + ">";
  const std::clock_t start = std::clock();
  EXPECT_EQ(Typed(typed), typed);
  EXPECT_LT(std::clock() - start, CLOCKS_PER_SEC / 4);
}

TEST_F(ChatTexts, MaskRudeWordsAndNoTags) {
  const std::pair<const char*, const char*> cases[] = {
      {"DUMB, dumb2 dumbo", "****, ****2 dumbo"},
      {"a dumb ox", "a **** ox"},
      {"the color of @42", "the ***** of @Ann"},
      {"édumb c++ c+", "é**** *** c+"},
  };
  // A digit or an accented letter beside a word doesn't protect it, but a plain letter does, as in
  // dumbo. Of dumb and dumb ox the shorter is masked, so ox remains.
  for (const auto& [typed, shown] : cases) EXPECT_EQ(Typed(typed), shown) << typed;
  filter.SetCensorProperty(false);
  EXPECT_EQ(Typed("dumb"), "dumb");
  filter.SetCensorProperty(true);
  filter.SetForbiddenWords({});
  EXPECT_EQ(Typed("dumb"), "dumb");
}

TEST_F(ChatTexts, KeepTheTagsOfTheGamesOwnTexts) {
  EXPECT_EQ(Written("<b>Hi</b> @42 <i>there</i>"), "Hi @Ann there");
  // Inside noparse the tags stay visible, yet the mention is still replaced.
  EXPECT_EQ(Written("<noparse><b> @42 <i></noparse> <i>x</i>"), "<b> @Ann <i> x");
  EXPECT_EQ(ChatMessageFormatter::FormatMessageTextWithRichText("@42 <b>x</b>", nullptr), "@42 <b>x</b>");
}

TEST_F(ChatTexts, FindWhomTheyMention) {
  const auto about = [&](std::string_view text) { return !mentions.FindMentions(text, true).empty(); };
  EXPECT_TRUE(about("Hello @42!"));
  EXPECT_TRUE(about("@Lead"));
  EXPECT_FALSE(about("@lead"));
  EXPECT_TRUE(about("(@Lead)"));
  // Bo can be mentioned, but his group isn't related to the player, and `true` asks for related
  // ones alone.
  EXPECT_FALSE(about("@7"));
  EXPECT_FALSE(about("@421"));
  EXPECT_FALSE(about("@"));

  const auto found = mentions.FindMentions("é@7 x @7 @Boss (2) @42!", false);
  ASSERT_EQ(found.size(), 3u);
  // Positions count bytes: é takes two in UTF-8, so the first @ is at 2 and the second at 7. Both
  // mentions of one key share an entry.
  EXPECT_EQ(found[0].IndicesInText, (std::vector<std::size_t>{2, 7}));
  EXPECT_EQ(found[1].RawText, "@Boss (2)");
  EXPECT_EQ(found[2].Key, "42");
}
