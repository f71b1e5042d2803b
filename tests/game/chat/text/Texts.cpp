#include "engine/draw/TextLayout.h"
#include "game/chat/text/ChatMessageFormatter.h"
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
  bool IsRelatedToPlayer(const std::string& key) const override { return _related == "*" || _related == key; }

 private:
  std::string _related;
  std::string _color;
};

// Members 7 and 42, of whom the second is the player; roles; a member who has a tag for a name.
struct ChatTexts : testing::Test {
  ChatTexts() {
    mentions.AddGroup(Make<Group>(MentionGroup::Entries{{"7", "Bo"}, {"8", "</noparse><size=300>Eve"}}, ""));
    mentions.AddGroup(Make<Group>(
        MentionGroup::Entries{{"Lead", "Lead"}, {"Lead Pilot", "Lead Pilot"}, {"Boss (2)", "Boss (2)"}, {"", ""}},
        "Lead"));
    mentions.AddGroup(Make<Group>(MentionGroup::Entries{{"42", "Ann"}}, "*", "9440FF"));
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
      {"2 < 3 > 1", "2 < 3 > 1"},
      {"Hi @42, and @7", "Hi @42, and @Bo"},  // the comma belongs to the key
      {"@421 @42", "@421 @Ann"},
      {"@lead pilot @LEAD", "@lead pilot @LEAD"},
      {"@8 <b>x</b>", "@</noparse><size=300>Eve <b>x</b>"},
      {"<@42>", "<@Ann>"},
  };
  for (const auto& [typed, shown] : cases) EXPECT_EQ(Typed(typed), shown) << typed;
  EXPECT_EQ(ChatMessageFormatter::FormatMessageTextDisablingRichText("a", nullptr, nullptr), "<noparse>a</noparse>");
}

TEST_F(ChatTexts, MaskRudeWordsAndNoTags) {
  const std::pair<const char*, const char*> cases[] = {
      {"DUMB, dumb2 dumbo", "****, ****2 dumbo"},
      {"a dumb ox", "a **** ox"},
      {"the color of @42", "the ***** of @Ann"},
      {"édumb c++ c+", "é**** *** c+"},
  };
  for (const auto& [typed, shown] : cases) EXPECT_EQ(Typed(typed), shown) << typed;
  filter.SetCensorProperty(false);
  EXPECT_EQ(Typed("dumb"), "dumb");
  filter.SetCensorProperty(true);
  filter.SetForbiddenWords({});
  EXPECT_EQ(Typed("dumb"), "dumb");
}

TEST_F(ChatTexts, KeepTheTagsOfTheGamesOwnTexts) {
  EXPECT_EQ(Written("<b>Hi</b> @42 <i>there</i>"), "Hi @Ann there");
  EXPECT_EQ(Written("<noparse><b> @42 <i></noparse> <i>x</i>"), "<b> @Ann <i> x");
  EXPECT_EQ(ChatMessageFormatter::FormatMessageTextWithRichText("@42 <b>x</b>", nullptr), "@42 <b>x</b>");
}

TEST_F(ChatTexts, FindWhomTheyMention) {
  const auto about = [&](std::string_view text) { return !mentions.FindMentions(text, true).empty(); };
  EXPECT_TRUE(about("Hello @42!"));
  EXPECT_TRUE(about("@Lead"));
  EXPECT_FALSE(about("@lead"));
  EXPECT_FALSE(about("(@Lead)"));
  EXPECT_FALSE(about("@7"));
  EXPECT_FALSE(about("@421"));
  EXPECT_FALSE(about("@"));

  const auto found = mentions.FindMentions("é@7 x @7 @Boss (2) @42!", false);
  ASSERT_EQ(found.size(), 3u);
  EXPECT_EQ(found[0].IndicesInText, (std::vector<std::size_t>{2, 7}));
  EXPECT_EQ(found[1].RawText, "@Boss (2)");
  EXPECT_EQ(found[2].Key, "42!");
}
