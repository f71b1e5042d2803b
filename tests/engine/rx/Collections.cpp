/*
 * Checks that collections and dictionaries tell their observers of each change in the right order.
 * Handlers turn events into short words, and a test compares the whole sentence with Heard::Take,
 * which also empties it for the next step. Besides the events, the tests cover failed calls,
 * changes made from inside a handler, and arguments that refer to the collection's own items.
 */
#include "tests/engine/rx/Heard.h"

namespace Engine {
namespace {

// Everything that a collection says, in words.
void Follow(Heard& heard, const ReadOnlyCollection<std::string>& items, Lifetime& lifetime) {
  using Text = std::string;
  // A word gives the value and then its index: "+a0" is an add, "b0to2" a move, and "#1" the new
  // count. The handlers refer to the caller's Heard, so it must outlive the lifetime. The tests
  // declare it first for that reason.
  items.ObserveAdd().Subscribe(lifetime,
                               [&](const CollectionAdd<Text>& e) { heard.Add("+" + e.value + Told(e.index)); });
  items.ObserveRemove().Subscribe(lifetime,
                                  [&](const CollectionRemove<Text>& e) { heard.Add("-" + e.value + Told(e.index)); });
  items.ObserveReplace().Subscribe(
      lifetime, [&](const CollectionReplace<Text>& e) { heard.Add(e.oldValue + ">" + e.newValue + Told(e.index)); });
  items.ObserveMove().Subscribe(lifetime, [&](const CollectionMove<Text>& e) {
    heard.Add(e.value + Told(e.oldIndex) + "to" + Told(e.newIndex));
  });
  items.ObserveReset().Subscribe(lifetime, [&] { heard.Add("reset"); });
  items.ObserveCountChanged().Subscribe(lifetime, [&](std::size_t count) { heard.Add("#" + Told(count)); });
}

TEST(Collection, TellsWhatHappens) {
  Heard heard;
  Lifetime lifetime;
  Collection<std::string> items;
  const ReadOnlyCollection<std::string> view = items;
  Follow(heard, view, lifetime);

  items.Add("a");
  items.Insert(0, "b");
  items.Add("c");
  EXPECT_EQ(heard.Take(), "+a0 #1 +b0 #2 +c2 #3");
  // The target index counts after the item is taken out: b a c without b is a c, and b at 2 gives
  // a c b.
  items.Move(0, 2);
  EXPECT_EQ(view.All(), (std::vector<std::string>{"a", "c", "b"}));
  items.Move(2, 1);
  EXPECT_EQ(view.All(), (std::vector<std::string>{"a", "b", "c"}));
  items.Set(1, "d");
  // Setting an equal value is still told, as "d>d1".
  items.Set(1, "d");
  EXPECT_TRUE(items.Remove("a"));
  EXPECT_FALSE(items.Remove("a"));
  items.RemoveAt(1);
  EXPECT_EQ(heard.Take(), "b0to2 b2to1 b>d1 d>d1 -a0 #2 -c1 #1");
  items.Clear();
  // Clearing an empty collection tells a reset again but no count, since the count didn't change.
  items.Clear();
  EXPECT_EQ(heard.Take(), "reset #0 reset");
  EXPECT_THROW(items.RemoveAt(0), std::out_of_range);
  // The collection is empty, so 0 is the only valid place to insert. Calls that throw must tell
  // nothing.
  EXPECT_THROW(items.Insert(1, "x"), std::out_of_range);
  EXPECT_EQ(heard.Take(), "");
}

TEST(Collection, AChangeInsideADeliveryWaitsUntilAllHaveHeard) {
  Heard heard;
  Lifetime lifetime;
  Collection<std::string> items;
  items.ObserveAdd().Subscribe(lifetime, [&](const CollectionAdd<std::string>& e) {
    // Clears while the add is still being delivered. The later subscribers must hear the add and
    // still see one item, and only then comes the reset.
    if (e.value == "a") items.Clear();
  });
  Follow(heard, items, lifetime);
  items.ObserveAdd().Subscribe(lifetime, [&] { heard.Add("sees" + Told(items.Count())); });
  items.Add("a");
  EXPECT_EQ(heard.Take(), "+a0 sees1 #1 reset #0");
}

TEST(Collection, ItsOwnItemMayBeGivenBack) {
  Collection<std::string> items{"one that is too long to be kept in place", "b"};
  // The argument refers to storage that may move when the list grows, so it must not be read after
  // that. The long text lies outside the string object, which makes a stale reference more likely
  // to show.
  items.Add(items[0]);
  items.Remove(items[0]);
  items.Set(0, items[1]);
  EXPECT_EQ(items[0], items[1]);
}

TEST(Dictionary, TellsWhatHappensInOrderOfInsertion) {
  using Numbers = Dictionary<std::string, int>;
  Heard heard;
  Lifetime lifetime;
  Numbers numbers;
  numbers.ObserveAdd().Subscribe(
      lifetime, [&](const DictionaryAdd<std::string, int>& e) { heard.Add("+" + e.key + Told(e.value)); });
  numbers.ObserveRemove().Subscribe(
      lifetime, [&](const DictionaryRemove<std::string, int>& e) { heard.Add("-" + e.key + Told(e.value)); });
  numbers.ObserveReplace().Subscribe(lifetime, [&](const DictionaryReplace<std::string, int>& e) {
    heard.Add(e.key + Told(e.oldValue) + ">" + Told(e.newValue));
  });
  numbers.ObserveReset().Subscribe(lifetime, [&] { heard.Add("reset"); });
  numbers.ObserveCountChanged().Subscribe(lifetime, [&](std::size_t count) { heard.Add("#" + Told(count)); });

  numbers.Set("z", 1);
  numbers.Add("a", 2);
  // The key exists, so this is told as a replacement and "z" keeps its place before "a". Add
  // throws in the same situation.
  numbers.Set("z", 3);
  EXPECT_EQ(heard.Take(), "+z1 #1 +a2 #2 z1>3");
  EXPECT_THROW(numbers.Add("a", 9), std::invalid_argument);
  for (const auto& [key, value] : numbers) heard.Add(key + Told(value));
  EXPECT_EQ(heard.Take(), "z3 a2");
  EXPECT_TRUE(numbers.Remove("z"));
  EXPECT_FALSE(numbers.Remove("z"));
  numbers.Clear();
  numbers.Clear();
  EXPECT_EQ(heard.Take(), "-z3 #1 reset #0 reset");
}

}  // namespace
}  // namespace Engine
