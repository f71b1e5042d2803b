/*
 * Checks how Replace(), ReplaceByKey() and ReplaceItem() turn one collection into another, and
 * what the observers of collections and dictionaries hear. In the tests of differences, a listener
 * is attached after the collection is filled, so what it notes comes from the replacement alone.
 * Some tests compare those notes, others just the final content, which has to hold even when a
 * listener changes the collection halfway through.
 */
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <algorithm>
#include <random>

#include "game/foundation/reactive/Collections.h"
#include "tests/support/GameTest.h"

namespace {

using testing::ElementsAre;

// Equality covers both fields, yet the tests below expect a row with a known id and another text
// to be taken for the same record.
struct Row {
  int id = 0;
  std::string text;
  bool operator==(const Row&) const = default;
};

// What a collection of texts tells, as a person would write it down.
class Told {
 public:
  template <class T>
  explicit Told(const ReadOnlyCollection<T>& collection) {
    // Captured by copy in the handlers, because they run long after this constructor has returned.
    // They also hold this, so a Told must stay where it was built.
    const auto at = [](auto index) { return WriteNumber(index); };
    collection.ObserveAdd() |
        Subscribe(_lifetime, [=, this](const auto& e) { _events.push_back("add " + at(e.index)); });
    collection.ObserveRemove() |
        Subscribe(_lifetime, [=, this](const auto& e) { _events.push_back("remove " + at(e.index)); });
    collection.ObserveReplace() |
        Subscribe(_lifetime, [=, this](const auto& e) { _events.push_back("replace " + at(e.index)); });
    collection.ObserveMove() | Subscribe(_lifetime, [=, this](const auto& e) {
      _events.push_back("move " + at(e.oldIndex) + " " + at(e.newIndex));
    });
    collection.ObserveReset() | Subscribe(_lifetime, [this] { _events.push_back("reset"); });
  }

  std::vector<std::string> Take() { return std::exchange(_events, {}); }
  // Sorts as text, so expected lists must be in that order too: add, move, remove, replace.
  std::vector<std::string> TakeSorted() {
    std::sort(_events.begin(), _events.end());
    return Take();
  }

 private:
  std::vector<std::string> _events;
  // Declared after _events and therefore destroyed before it, so the subscriptions' owner goes
  // before the list they write to.
  Lifetime _lifetime;
};

using Texts = std::vector<std::string>;

// Kept items are told as replaced even when they are equal, since the new list may hold other
// instances. Indices are those at the moment of each event. From P, Q, R to Q, "remove 2" must
// come before "remove 0": once P is gone, two items are left and index 2 no longer exists. Three
// times "add 0" means that the new items go in from last to first.
TEST(Differences, TellAsLittleAsPossible) {
  GameTest game;
  const struct {
    Texts before, after;
    bool detectMoves;
    Texts events;  // in any order
  } cases[] = {
      {{"P", "Q", "R"}, {"P", "Q", "R"}, true, {"replace 0", "replace 1", "replace 2"}},
      {{"P", "Q", "R"}, {"R", "P", "Q"}, true, {"move 2 0", "replace 0", "replace 0", "replace 1"}},
      {{"P", "Q", "R"}, {"R", "P", "Q"}, false, {"add 0", "remove 2", "replace 0", "replace 1"}},
      {{}, {"P", "Q", "R"}, true, {"add 0", "add 0", "add 0"}},
      {{"P", "Q", "R"}, {"Q"}, true, {"remove 0", "remove 2", "replace 1"}},
      {{"P", "P"}, {"P", "Q", "P"}, true, {"add 1", "replace 0", "replace 1"}},
  };
  for (const auto& [before, after, detectMoves, events] : cases) {
    Collection<std::string> collection(before);
    Told told(collection);
    Replace(collection, after, detectMoves);
    EXPECT_EQ(collection.All(), after);
    EXPECT_EQ(told.TakeSorted(), events) << Join(before, "") << " to " << Join(after, "");
  }
}

template <class T>
std::vector<T> Shuffled(std::mt19937& random, int (*id)(int)) {
  std::vector<T> items;
  // Gives 0 to 11 items with ids from 0 to 11, so empty lists and duplicates both turn up.
  for (int i = static_cast<int>(random() % 12); i > 0; --i) items.push_back({id(static_cast<int>(random() % 12))});
  return items;
}

// Compares in its own way, so that it is looked for one by one.
struct Particular {
  int number = 0;
  bool SameAs(const Particular& other) const { return number == other.number; }
  bool operator==(const Particular&) const = default;
};

// The fixed seed makes a failing round repeatable. Even rounds look for moves and odd rounds
// don't, and the final list has to be the same either way.
TEST(Differences, LeadToTheNewListWhateverTheItems) {
  GameTest game;
  std::mt19937 random(7);
  const auto itself = [](int number) { return number; };
  for (int i = 0; i < 2000; ++i) {
    Collection<Row> rows(Shuffled<Row>(random, itself));
    const std::vector<Row> newRows = Shuffled<Row>(random, itself);
    Replace(rows, newRows, i % 2 == 0);
    ASSERT_EQ(rows.All(), newRows);

    Collection<Particular> others(Shuffled<Particular>(random, itself));
    const std::vector<Particular> newOthers = Shuffled<Particular>(random, itself);
    Replace(others, newOthers, i % 2 == 0);
    ASSERT_EQ(others.All(), newOthers);
  }
}

// The new record is another object with another text, and still it takes the place of the old one
// with id 2 at index 1. Take() keeps the order, so this also fixes that the replacement comes
// before the removal of index 0.
TEST(Differences, FindRecordsByTheirId) {
  GameTest game;
  Collection<Ptr<Row>> rows{Make<Row>(Row{1, "old"}), Make<Row>(Row{2, "old"})};
  Told told(rows);
  const auto fresh = Make<Row>(Row{2, "new"});
  Replace(rows, {fresh});
  EXPECT_EQ(told.Take(), Texts({"replace 1", "remove 0"}));
  EXPECT_EQ(rows[0], fresh);
}

TEST(Differences, ByKeyReplaceOnlyWhatIsDifferent) {
  GameTest game;
  Collection<Row> rows{{1, "a"}, {2, "b"}, {3, "c"}};
  Told told(rows);
  ReplaceByKey(rows, {{1, "a"}, {2, "B"}, {3, "c"}}, [](const Row& row) { return WriteNumber(row.id); });
  EXPECT_EQ(told.Take(), Texts({"replace 1"}));
}

// The inner Replace() starts while the outer one is still at work, and its list is the one that
// remains. First() keeps the listener from asking again when the second replacement removes items.
TEST(Differences, AskedForFromInsideOneFollowIt) {
  GameTest game;
  Collection<int> numbers{1, 2, 3};
  Lifetime lifetime;
  numbers.ObserveRemove() | First() | Subscribe(lifetime, [&] { Replace(numbers, {7, 8}); });
  Replace(numbers, {3, 4, 5});
  EXPECT_THAT(numbers.All(), ElementsAre(7, 8));
}

// The move turns 1, 2 into 2, 1 without a word, which shows later: setting index 0 to 5 gives 5,
// 1. Clearing an empty collection is silent as well.
TEST(Collections, TellTheWholeButNotOfMoves) {
  Collection<int> numbers{1, 2};
  std::vector<std::vector<int>> told;
  Lifetime lifetime;
  ObserveCollectionChanges(numbers) |
      Subscribe(lifetime, [&](const ReadOnlyCollection<int>& all) { told.push_back(all.All()); });
  numbers.Move(0, 1);
  numbers.Set(0, 5);
  numbers.Add(6);
  numbers.Clear();
  numbers.Clear();
  EXPECT_THAT(told, ElementsAre(ElementsAre(1, 2), ElementsAre(5, 1), ElementsAre(5, 1, 6), ElementsAre()));
}

TEST(Collections, TellWhatIsThereAndWhatComes) {
  Collection<int> numbers{1, 2};
  std::vector<int> told;
  Lifetime lifetime;
  ObserveAddStartingWithCurrentItems(numbers) |
      Subscribe(lifetime, [&](const auto& added) { told.push_back(added.value); });
  numbers.Insert(0, 3);
  EXPECT_THAT(told, ElementsAre(1, 2, 3));
}

// The value already there is told as an Add on subscribing. Update carries the new value, while
// Remove and Clear carry the one that was lost. Changes of other keys, and a Clear() without this
// key, are not told.
TEST(Collections, TellWhatHappensToOneKey) {
  Dictionary<std::string, int> dictionary{{"a", 1}};
  std::vector<std::pair<CollectionOperation, int>> told;
  Lifetime lifetime;
  ObserveValueChangeForKey(dictionary, "a") |
      Subscribe(lifetime, [&](CollectionOperation operation, int value) { told.emplace_back(operation, value); });
  dictionary.Set("a", 2);
  dictionary.Set("b", 9);
  dictionary.Remove("a");
  dictionary.Clear();  // it held no "a"
  dictionary.Set("a", 3);
  dictionary.Clear();
  using enum CollectionOperation;
  EXPECT_THAT(told, ElementsAre(std::pair(Add, 1), std::pair(Update, 2), std::pair(Remove, 2), std::pair(Add, 3),
                                std::pair(Clear, 3)));
}

TEST(Collections, ReplaceTheSameItem) {
  GameTest game;
  Collection<Row> rows{{1, "a"}, {2, "b"}};
  ReplaceItem(rows, {2, "new"});
  EXPECT_EQ(rows[1].text, "new");

  game.ExpectError("Couldn't replace element in collection. Element not found.");
  ReplaceItem(rows, {3, "c"});
  EXPECT_EQ(rows.Count(), 2u);
}

// The foreign 99 neither stops the replacement nor is swept away by it: the wanted items end up in
// front, in their order, and 99 behind them.
TEST(Differences, AreFinishedThoughAListenerAdds) {
  GameTest game;
  Collection<int> numbers{1, 2, 3};
  Lifetime lifetime;
  numbers.ObserveRemove() | First() | Subscribe(lifetime, [&] { numbers.Insert(0, 99); });
  Replace(numbers, {4, 5, 3});
  EXPECT_THAT(numbers.All(), ElementsAre(4, 5, 3, 99));
}

}  // namespace
