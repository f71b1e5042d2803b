/*
 * Tests the older list helpers: a sortable grid, a day selector, a page locator and the weekday
 * keys. The grid and the selector are records inside a component, so ListOwner carries them and
 * the layout fills in their references. The selector is then driven by taps or by AddDay and
 * compared through its timestamps.
 */
#include "game/ui/controls/Lists.h"

#include "game/foundation/text/Dates.h"
#include "game/foundation/text/LocalizedString.h"
#include "game/ui/controls/DateSelector.h"
#include "game/ui/controls/ListEntries.h"
#include "game/ui/controls/WeekDayHelper.h"
#include "tests/game/ui/controls/ControlScreen.h"

namespace {

struct OlderLists : ControlScreen {};

// A screen that keeps the records as fields, as all do.
class ListOwner : public Component {
 public:
  Helper::Grid list;
  DateSelector dateSelector;
  // Listing the records here is what lets the layout set them with the tags list and dateSelector.
  FIELDS(ListOwner, Component, list, dateSelector)
};
COMPONENT(ListOwner)

TEST_F(OlderLists, ExchangeSortAndClear) {
  Show(R"(<object name="Owner" at="fill"><ListOwner><list items="#Items"/></ListOwner>
    <column name="Items"><object name="1"/><object name="2"/><object name="3"/><object name="4"/></column></object>)");
  Helper::Grid& list = The<ListOwner>("Owner").list;
  // Reads the names from the scene's children, so a sort has to move the objects themselves.
  const auto order = [&] {
    std::string names;
    for (const Object* child : list.SceneObject().Children()) names += child->Name();
    return names;
  };
  // Indexes count from 0: the third and the first change places, and 1234 becomes 3214.
  list.Swap(2, 0);
  EXPECT_EQ(order(), "3214");
  list.SetCustomSorting([](const Object& a, const Object& b) { return a.Name() > b.Name(); });
  list.Sort();
  EXPECT_EQ(order(), "4321");
  // Choosing a mode puts the custom comparison out of use.
  list.SetSortingMode(Helper::SortableList::Sorting::Alphabetic);
  list.Sort();
  EXPECT_EQ(order(), "1234");
  list.Clear();
  EXPECT_TRUE(list.IsEmpty());
}

struct DaySelection : OlderLists {
  DaySelection() {
    Show(R"(<object name="Owner" at="fill"><ListOwner><dateSelector currentDate="#Date" shortDate="#Offset">
      <previousButton button="#PreviousDay"/><nextButton button="#NextDay"/>
      <todayButton button="#Today"/></dateSelector>
      </ListOwner><object template="ui/controls/dayselector"/></object>)");
    selector = &The<ListOwner>("Owner").dateSelector;
  }
  // Ten in the morning, so that hours before and after it on the same day can be tested.
  static std::int64_t DayOf(int day) { return CVTools::TimeStamp(DateTime(2026, 6, day, 10, 0, 0)); }
  std::string Offset() { return The<Engine::Label>("Offset").Text(); }
  // Points into the component on the screen, so it is valid as long as that layout stands.
  DateSelector* selector = nullptr;
};

TEST_F(DaySelection, GoesSixDaysAhead) {
  int changes = 0;
  selector->Init(DayOf(1), false);
  // Added after Init, so that the count covers the taps alone: six on NextDay and one on Today
  // make 7.
  selector->OnDayChanged.Add([&] { ++changes; });
  for (int i = 0; i < 6; ++i) game.Tap("NextDay");
  game.Frames(1);
  EXPECT_EQ(selector->Timestamp(), DayOf(7));
  EXPECT_TRUE(Offset().ends_with("+6"));
  EXPECT_FALSE(The<Engine::Button>("NextDay").Interactable());
  game.Tap("Today").Frames(1);
  EXPECT_EQ(selector->Timestamp(), DayOf(1));
  EXPECT_TRUE(The<Engine::Label>("Date").Text().starts_with(Translation("WeekDays/Today/Text")));
  EXPECT_FALSE(The<Engine::Button>("Today").Interactable());
  EXPECT_EQ(changes, 7);
}

TEST_F(DaySelection, ShowsTheNextWeekForAFrozenHub) {
  selector->Init(DayOf(1), true);
  // For a frozen hub today is shown as the same weekday a week later, the 8th instead of the 1st.
  // Hours before ten on that day count as past.
  EXPECT_EQ(selector->Timestamp(), DayOf(8));
  EXPECT_TRUE(selector->IsDateInTheFakePast(DateTime(2026, 6, 8, 9, 0, 0)));
  EXPECT_FALSE(selector->IsDateInTheFakePast(DateTime(2026, 6, 8, 11, 0, 0)));
  selector->AddDay(1);
  // One day on from the 8th is the 2nd, not the 9th: the week shown is the 2nd to the 8th, with
  // today at its end.
  EXPECT_EQ(selector->Timestamp(), DayOf(2));
  EXPECT_FALSE(selector->IsDateInTheFakePast(DateTime(2026, 6, 2, 9, 0, 0)));
  selector->AddDay(-2);
  // Two back from the 2nd goes over the 8th to the 7th, so the days run in a circle.
  EXPECT_EQ(selector->Timestamp(), DayOf(7));
}

TEST_F(OlderLists, LocateThePage) {
  Show("<object at=\"fill\"><object template=\"ui/controls/pages\"/></object>");
  auto& pages = The<PageLocator>("Pages");
  const auto place = [&](const char* name) { return The<Engine::Rect>(name).Position().x; };
  pages.DisplayPageIcons(3);
  // The icons are laid out in this frame; the marker's place depends on theirs.
  game.Frames(1);
  pages.Reset();
  pages.MoveToNextPage();
  game.Seconds(0.3);
  EXPECT_NEAR(place("Current"), place("Page2"), 0.5);
  EXPECT_FALSE(The<Engine::Rect>("Page4").Object()->Active());
  pages.MoveToPreviousPage();
  // Announced before the call that logs it, as the marker is back on the first page by now.
  game.ExpectError("already at the first page");
  pages.MoveToPreviousPage();
  game.ExpectError("greater than page icons count");
  pages.DisplayPageIcons(9);
  pages.DisplayPageIcons(1);
  // With a single page there is nothing to locate, and the marker is hidden.
  EXPECT_FALSE(The<Engine::Rect>("Current").Object()->Active());
}

TEST(WeekDays, BeginOnMonday) {
  // Indexes run from 0 for Monday to 6 for Sunday, while the keys count from 1. An index of 7 is
  // outside the week and gives an empty key.
  EXPECT_EQ(WeekDayHelper::GetDayIndex(DayOfWeek::Sunday), 6);
  EXPECT_EQ(WeekDayHelper::GetDayTranslationKey(DayOfWeek::Monday), "WeekDays/Day1");
  EXPECT_EQ(WeekDayHelper::GetDayTranslationKeyShort(7), "");
}

}  // namespace
