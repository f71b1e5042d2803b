/*
 * Follows a list from the controls that narrow it to the rows that are shown. Drop-downs and a
 * search field offer values, ListFilterGroup turns them into a filtered and sorted view of a
 * model, and FilterGroupController gathers them into one result. Changes are collected for a few
 * frames before the view is published, so the tests let frames pass before they read it. The last
 * test switches between two layouts of a list and expects the choice to be kept in the stored
 * preferences.
 */
#include <gmock/gmock.h>

#include "game/foundation/storage/StoredPreferences.h"
#include "game/ui/filters/FilterData.h"
#include "game/ui/lists/CardsLinesViewSwitcher.h"
#include "game/ui/lists/ListFilterGroup.h"
#include "tests/game/ui/recycler/ListTest.h"

namespace {

using testing::ElementsAre;

// ---------------------------------------------------------------- Drop-downs

TEST(CategoriesFilterDropdown, LetsCategoriesPass) {
  // Writes one character for each category from 1 to 10: its last digit if it passes, so 10
  // becomes 0, and a dash if not.
  const auto passing = [](int value) {
    std::string categories;
    for (int category = 1; category <= 10; ++category) {
      const bool passes =
          CategoriesFilterDropdown::FilterByCategory(category, static_cast<CategoriesFilterValues>(value));
      categories += passes ? static_cast<char>('0' + category % 10) : '-';
    }
    return categories;
  };
  // Beside 0 for all, the checked values follow a pattern: an even 2k lets k + 1 and above pass,
  // an odd 2k + 1 lets k + 1 and below pass. So 2 means from 2 up, 3 means up to 2, and 18 leaves
  // 10 alone.
  EXPECT_EQ(passing(0), "1234567890");
  EXPECT_EQ(passing(1), "1---------");
  EXPECT_EQ(passing(2), "-234567890");
  EXPECT_EQ(passing(3), "12--------");
  EXPECT_EQ(passing(17), "123456789-");
  EXPECT_EQ(passing(18), "---------0");
}

enum class Key { Id, Name, Default };

class KeyDropdown : public SortDropdown<Key> {
 public:
  FIELDS(KeyDropdown, Component)

 protected:
  // The direction is false here and true in all three items, so the tests can tell the default
  // from a picked option even when the key is the same.
  std::pair<Key, bool> DefaultValue() const override { return {Key::Id, false}; }
  std::vector<Item> GetOrderedItemList() const override {
    // The texts are keys. Filters/10 is shown as Category 10 and Lists/Buy as Buy, which are the
    // captions the tests tap.
    return {SortItem(Key::Id, true, "Filters/1"), SortItem(Key::Name, true, "Filters/10", ArrowUp),
            SortItem(Key::Default, true, "Lists/Buy")};
  }
};
COMPONENT(KeyDropdown)

struct ControlsTest : LayoutTest {
  ControlsTest() {
    Show(R"(<object size="1800 900">
              <object template="ui/lists/dropdown" name="Categories" at="top left"><CategoriesFilterDropdown/>
                  </object>
              <object template="ui/lists/dropdown" name="Sort" at="top right"><KeyDropdown/></object>
              <object template="ui/lists/search" at="left"><InputFieldDataHolder/></object>
            </object>)");
    game.Frames(2);
  }
  template <class T>
  T& The() const {
    // Takes the first component of the type below the canvas. The layout above has one of each
    // kind, and asking for a type it lacks would dereference null.
    return *canvas->GetDownward<T>();
  }
};

TEST_F(ControlsTest, OfferTheValueOfThePickedOption) {
  auto& sort = The<KeyDropdown>();
  EXPECT_EQ(sort.Filter().Value(), std::pair(Key::Id, false)) << "until somebody picks one";
  game.Tap("Sort").Tap("Category 10");
  EXPECT_EQ(sort.Filter().Value(), std::pair(Key::Name, true));

  auto& categories = The<CategoriesFilterDropdown>();
  game.Tap("Categories").Tap("Category 2 and above");
  EXPECT_EQ(static_cast<int>(categories.Filter().Value()), 2);
  // A reset has to bring back both the value and the caption.
  categories.ResetFilter();
  EXPECT_EQ(categories.Filter().Value(), CategoriesFilterValues::All);
  EXPECT_EQ(Engine::ReadText("Categories"), "All categories");
}

// ---------------------------------------------------------------- What is shown of a list

bool CategoryPasses(const Ptr<Item>& item, CategoriesFilterValues value) {
  return CategoriesFilterDropdown::FilterByCategory(item->id, value);
}

TEST_F(ControlsTest, ChooseAndSortAList) {
  ListFilterGroup<Ptr<Item>> shown;
  // The three controls are joined to the group first, and Start then ties it to the model and to a
  // lifetime.
  shown
      .Search(
          The<InputFieldDataHolder>(),
          [](const Ptr<Item>& item, const std::string& text) { return Engine::ContainsIgnoringCase(item->Text, text); })
      .Filter(The<CategoriesFilterDropdown>(), &CategoryPasses)
      .Sort(The<KeyDropdown>(), [](Key key) -> ListFilterGroup<Ptr<Item>>::Comparison {
        // Any key but Name sorts by id, so Id and Default give the same order here.
        if (key == Key::Name) return Comparing(&Item::Text);
        return Comparing(&Item::id);
      });
  Property<std::vector<Ptr<Item>>> model(
      {Make<Item>(Item{1, "Paris"}), Make<Item>(Item{2, "Lyon"}), Make<Item>(Item{3, "Nice"})});
  Lifetime lifetime;
  shown.Start(lifetime, model);
  int changes = 0;
  shown.ViewList().Changes() | Subscribe(lifetime, [&] { ++changes; });
  const auto texts = [&] {
    std::vector<std::string> all;
    for (const Ptr<Item>& item : shown.ViewList().Value()) all.push_back(item->Text);
    return all;
  };
  game.Frames(6);
  // Nobody has picked a sort yet, so the default of Id with false counts: ids downwards, 3, 2, 1.
  EXPECT_THAT(texts(), ElementsAre("Nice", "Lyon", "Paris"));
  EXPECT_EQ(changes, 1);

  // Two changes fall into the same moment and make one new view. The letter i is in Nice and Paris
  // but not in Lyon.
  The<InputFieldDataHolder>().SetValue("  ");
  The<InputFieldDataHolder>().SetValue("i");
  game.Frames(5);
  EXPECT_THAT(texts(), ElementsAre("Nice", "Paris"));
  EXPECT_EQ(changes, 2) << "once for all changes of a moment";

  game.Tap("Sort").Tap("Category 10").Frames(5);
  // A search of blanks counts as no search, so Lyon comes back, and the names now run upwards.
  The<InputFieldDataHolder>().SetValue(" ");
  game.Frames(5);
  EXPECT_THAT(texts(), ElementsAre("Lyon", "Nice", "Paris"));
  game.Tap("Categories").Tap("Category 2 and below").Frames(5);
  // Ids 1 and 2 pass, which removes Nice, while the order by name stays.
  EXPECT_THAT(texts(), ElementsAre("Lyon", "Paris"));
}

class KeyController : public FilterGroupController<Key> {
 public:
  FIELDS(KeyController, Component)
};
class KeyReset : public ResetInputFieldOnDefaultSortValue<Key> {
 public:
  FIELDS(KeyReset, Component)
};

TEST_F(ControlsTest, SayTogetherWhatIsAskedFor) {
  auto* controller = canvas->Add<KeyController>();
  // This component clears the search field when the sort goes to Default. That is why the text nic
  // is gone from the second result although nobody deleted it.
  canvas->Add<KeyReset>();
  game.Frames(3);
  The<InputFieldDataHolder>().SetValue("nic");
  game.Tap("Sort").Tap("Category 10").Frames(3);
  EXPECT_EQ(controller->FilterResultProperty().Value(), (FilterResult<Key>{Key::Name, true, "nic"}));
  game.Tap("Sort").Tap("Buy").Frames(3);
  EXPECT_EQ(controller->FilterResultProperty().Value(), (FilterResult<Key>{Key::Default, true, ""}));
}

TEST(FilterData, GoesBackToTheWholeList) {
  FilterData<int> data({1, 2, 3});
  // The view is narrowed beside the full data, which must survive for Reset to return to.
  data.SetView({3});
  EXPECT_THAT(data.ViewDataList(), ElementsAre(3));
  data.Reset();
  EXPECT_THAT(data.ViewDataList(), ElementsAre(1, 2, 3));
}

// ---------------------------------------------------------------- Cards or lines

TEST_F(ListTest, ChangesBetweenCardsAndLines) {
  const auto show = [&](const std::string& cardIsDefault) {
    return Show(R"(<object size="1000"><CardsLinesViewSwitcher prefKey="Layout" cardIsDefault=")" + cardIsDefault +
                R"(" cards="#Cards" lines="#Lines" cardRecyclerView="#Cards" linesRecyclerView="#Lines"/>
                     <object template="ui/lists/viewswitch" at="bottom"/>
                     <list name="Cards" at="top" size="800 500"><UICanvas/><ItemAdapter itemViewHolder="row"/></list>
                     <list name="Lines" at="top" size="800 500"><UICanvas/><ItemAdapter itemViewHolder="row"/></list>
                   </object>)");
  };
  const Object* screen = show("true");
  auto* cards = screen->FindChild("Cards");
  cards->Get<ItemAdapter>()->Replace(Items(0, 50));
  game.Frames(2);
  // The fallback is the opposite of what is expected, so the check fails if nothing was stored.
  // The same holds for the later check with true.
  EXPECT_TRUE(PlayerPrefsUtils::GetBool("Layout", false));
  cards->Get<RecyclerView>()->ScrollToPosition(20);
  game.Frames(1);
  EXPECT_EQ(Shown()[0], "Item 20");

  game.Tap("ViewSwitch").Frames(1);
  // The cards are hidden by their canvas and keep their items, so switching back needs no new
  // Replace.
  EXPECT_FALSE(cards->Get<Engine::UICanvas>()->Enabled());
  EXPECT_FALSE(PlayerPrefsUtils::GetBool("Layout", true));
  game.Tap("ViewSwitch").Frames(2);
  EXPECT_EQ(Shown()[0], "Item 0") << "the list that was left goes back to its beginning";

  // Leaves the switch on lines before a new screen is made. That screen again names cards as its
  // default, and the stored choice has to win.
  game.Tap("ViewSwitch").Frames(1);
  screen = show("true");
  game.Frames(1);
  EXPECT_FALSE(screen->Get<CardsLinesViewSwitcher>()->IsCard().Value()) << "as the player left it";
}

}  // namespace
