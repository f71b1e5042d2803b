/*
 * Tests two generations of text fields that propose entries while searching: the older one through
 * a small CityInput defined here, the newer one through StringAutoCompleteDataHolder. The first
 * tests call the highlighting and ordering functions directly, without a game. The others show a
 * field with the fixture's Show, enter text with Search, and compare all texts on the screen
 * through Seen, so a stray suggestion fails them as surely as a missing one. The two fields differ
 * in what they do with a search that leads nowhere: the older one falls back, the newer one keeps
 * the text.
 */
#include "engine/ui/Reading.h"
#include "game/ui/pickers/AutoCompleteList.h"
#include "game/ui/pickers/AutocompleteInput.h"
#include "tests/support/GameTest.h"

namespace {

using Names = std::vector<std::string>;

TEST(Suggestions, MarkWhatWasTypedLiterally) {
  // The marks go round every match and keep the spelling of the text, not that of the search: PAR
  // marks both Par and par.
  EXPECT_EQ(AutocompleteInputBase::HighlightMatchingSearch("Paris-paris", "PAR"), "[FEC00D]Par[-]is-[FEC00D]par[-]is");
  // Dot, parenthesis and plus would mean something else in a regular expression; here a.b is
  // marked and axb is not.
  EXPECT_EQ(AutocompleteInputBase::HighlightMatchingSearch("a.b (c+) axb", ".b (c+"), "a[FEC00D].b (c+[-]) axb");
  EXPECT_EQ(AutocompleteInputBase::HighlightMatchingSearch("Paris", "par", false), "Paris");
  EXPECT_EQ(AutocompleteInputBase::RemoveHighlight("[FEC00D]Par[-]is"), "Paris");
  EXPECT_EQ(AutoCompleteInputDataHandlerBase::HighlightMatchingSearch("Москва", "мос"),
            "<color=#FEC00DFF>Мос</color>ква");
}

TEST(Suggestions, TheExactMatchComesFirst) {
  Names names = {"Parisian", "PARIS", "Le Paris", "paris-Nord", "Paris"};
  // PARIS and Paris equal the search apart from case and lead. The others follow alphabetically
  // without regard to case, which puts paris-Nord before Parisian because the hyphen sorts before
  // the i.
  Suggestions::Order(names, "paris", std::identity());
  EXPECT_EQ(names, (Names{"PARIS", "Paris", "Le Paris", "paris-Nord", "Parisian"}));
}

class CityInput : public AutocompleteInput<std::string> {
 public:
  Names chosen;
  FIELDS(CityInput, AutocompleteInput<std::string>)

 private:
  std::vector<Entry> CreateItemsFromInput(const std::string& input) override {
    Names cities = {"Paris", "Paramaribo", "Москва"};
    std::erase_if(cities, [&](const std::string& city) { return !Engine::ContainsIgnoringCase(city, input); });
    return Suggestions::From(cities, [&](const std::string& city) { return CreateTextFromData(city, input); });
  }
  void OnItemSelected(const std::string& text, const std::string& city) override {
    // The base still gets the choice; the override only adds a record of it, in which a cleared
    // field shows up as an empty string.
    AutocompleteInput::OnItemSelected(text, city);
    chosen.push_back(city);
  }
};
COMPONENT(CityInput)

struct AutoComplete : testing::Test {
  template <class T>
  T& Show(const std::string& field) {
    // Elsewhere carries an icon and no text, so it offers a place to tap without turning up in
    // Seen.
    Object& screen = game.ShowWritten(Format(R"(<object at="fill" color="ground">
      <button name="Elsewhere" at="bottom right 20 20" icon="flight"/>{0}</object>)",
                                             field));
    game.Frames(2);
    return screen.RequireDownward<T>();
  }
  void Search(std::string_view text) {
    game.Type("Field", text);
    // Enter ends the typing. Type alone leaves the field in use, and then nothing is proposed
    // however long the text is.
    game.Player().PressKey(Engine::Key::Enter);
    game.Seconds(0.3);
  }
  Names Seen() {
    // The wait lets a list that is opening or closing finish, so no half-gone text is read.
    game.Seconds(0.3);
    Names texts;
    for (const Engine::VisibleText& one : Engine::VisibleTexts()) {
      if (!one.text.empty()) texts.push_back(one.text);
    }
    return texts;
  }

  static constexpr const char* Older =
      R"(<object name="Field" template="ui/pickers/autocomplete" at="top" placeholder="City"><CityInput/></object>)";
  static constexpr const char* Newer =
      R"(<object name="Field" template="ui/pickers/search" at="top"><StringAutoCompleteDataHolder/></object>)";
  GameTest game;
};

TEST_F(AutoComplete, ProposesOnceTheFieldIsLeftWithThreeLetters) {
  const auto& input = Show<CityInput>(Older);
  // Two letters are too few even though Москва would match; the field drops them and shows its
  // placeholder again.
  Search("мо");
  EXPECT_EQ(Seen(), Names{"City"});
  game.Type("Field", "par");
  EXPECT_EQ(Seen(), Names{"par"});
  game.Tap("Elsewhere");
  EXPECT_EQ(Seen(), (Names{"par", "Paris", "Paramaribo"}));
  game.Tap("Paramaribo");
  EXPECT_EQ(Seen(), Names{"Paramaribo"});
  EXPECT_EQ(input.chosen, Names{"Paramaribo"});
}

TEST_F(AutoComplete, TheLastChoiceComesBackUnlessItIsCleared) {
  auto& input = Show<CityInput>(Older);
  input.SetInput("Par", "Paris");
  Search("мос");
  game.Tap("Elsewhere");
  EXPECT_EQ(Seen(), Names{"Paris"});
  Search("x");
  EXPECT_EQ(Seen(), Names{"Paris"});
  // Tapping the field itself, rather than elsewhere, gives up the last choice as well, so Paris
  // doesn't return this time.
  Search("мос");
  game.Tap("Field");
  EXPECT_EQ(Seen(), Names{"City"}) << "ready for the next try";
  Search("");
  EXPECT_EQ(Seen(), Names{"City"});
  input.SetInput("Par", "Paris");
  Search("xyz");
  game.Tap("No results");
  EXPECT_EQ(Seen(), Names{"City"});
  // A single empty entry for the whole test: neither SetInput nor the return of the last choice is
  // reported as choosing Paris.
  EXPECT_EQ(input.chosen, Names{""});
}

TEST_F(AutoComplete, ASuggestionIsWrittenIntoTheField) {
  auto& holder = Show<StringAutoCompleteDataHolder>(Newer);
  Names chosen;
  holder.Choices() | Subscribe(holder.Lifetime(), [&](const std::string& city) { chosen.push_back(city); });
  Search("PAR");
  game.Tap("No results");
  EXPECT_EQ(Seen(), Names{}) << "there were no candidates yet";

  holder.SetListOfPotentialElements({"Paris", "Lyon", "paramaribo"});
  Search("PA");
  // Too short to propose anything, but unlike the older field this one keeps what was typed.
  EXPECT_EQ(Seen(), Names{"PA"});
  Search("PAR");
  // The candidates were given with Paris first; the list sorts them without regard to case.
  EXPECT_EQ(Seen(), (Names{"PAR", "paramaribo", "Paris"}));
  game.Tap("InputBlocker");
  EXPECT_EQ(Seen(), Names{"PAR"});
  Search("PAR");
  game.Tap("Paris");
  EXPECT_EQ(Seen(), Names{"Paris"});
  EXPECT_EQ(Engine::ReadText("Field"), "Paris");
  // Neither PA nor PAR is among the choices: typed text alone is not published.
  EXPECT_EQ(chosen, (Names{"", "Paris"}));
}

TEST_F(AutoComplete, ProposesTwentyFiveAtMost) {
  auto& holder = Show<StringAutoCompleteDataHolder>(Newer);
  Names gates;
  // Forty gates, given from 49 down to 10. Sorted first and cut afterwards, the list holds 10 to
  // 34, so the last of its 25 is Gate 34; cutting first would have kept the high numbers.
  for (int i = 49; i >= 10; --i) gates.push_back(Format("Gate {0}", i));
  holder.SetListOfPotentialElements(gates);
  Search("gate");
  const auto& list = holder.Object()->RequireDownward<AutoCompleteListAdapter>();
  ASSERT_EQ(list.Count(), 25);
  EXPECT_EQ(list.GetItemAt(24).As<AutoCompleteElement>()->Text, "<color=#FEC00DFF>Gate</color> 34");
}

}  // namespace
