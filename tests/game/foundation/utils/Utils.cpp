/*
 * Tests small helpers that are independent of each other: exceptions that log themselves, typed
 * preferences, text and sequence functions, hashes, a ring list, shared properties and a scene
 * singleton. Those that log errors or touch preferences and scene objects start with a GameTest,
 * the others are plain calls. Several tests change one list or property step by step, so their
 * lines depend on the order they stand in.
 */
#include <gmock/gmock.h>
#include "game/foundation/Doors.h"
#include "game/foundation/text/FeatureExceptions.h"
#include "game/foundation/utils/CircularLinkedList.h"
#include "game/foundation/utils/Components.h"
#include "game/foundation/utils/EnumDescription.h"
#include "game/foundation/utils/HashCode.h"
#include "game/foundation/utils/PlayerPref.h"
#include "game/foundation/utils/Sequences.h"
#include "game/foundation/utils/Strings.h"
#include "game/foundation/utils/WeakReferences.h"

#include "game/foundation/images/ImageNames.h"
#include "game/foundation/utils/Maths.h"
#include "tests/support/GameTest.h"

namespace {

using Ints = std::vector<int>;

TEST(CustomException, LogsItselfAndKeepsItsCause) {
  GameTest game;
  game.ExpectError("No hub");
  // The report is logged as it is made, hence the expected error before it. The message of the
  // cause follows its own after a blank line.
  const AircraftDetailCustomException report("No hub", std::make_exception_ptr(std::runtime_error("id 7")));
  EXPECT_THAT(report.what(), testing::StartsWith("No hub\n\nid 7\n\n"));
  EXPECT_THAT(report.StackTrace(), testing::HasSubstr("Utils.cpp:"));
  const CustomException copy = report;  // isn't logged again
}

TEST(PlayerPref, KeepsItsType) {
  GameTest game;
  const auto seen = PlayerPref::DateTime("seen", DateTime(2000, 1, 1));
  // The default shows until a value is stored, and asking for it stores nothing that matters to
  // the next line.
  EXPECT_EQ(seen.Value(), DateTime(2000, 1, 1));
  seen.SetValue(DateTime(2024, 3, 7, 14, 5, 9));
  EXPECT_EQ(game.Preferences().GetText("seen"), "03/07/2024 14:05:09");
  EXPECT_EQ(seen.Value(), DateTime(2024, 3, 7, 14, 5, 9));
  game.Preferences().SetText("seen", "yesterday");
  // A stored text that can't be read throws; the default doesn't step in for it.
  EXPECT_THROW(seen.Value(), FormatException);
  seen.Clear();
  EXPECT_FALSE(game.Preferences().Has("seen"));

  const auto on = PlayerPref::Bool("on", true);
  EXPECT_TRUE(on.Value());
  game.Preferences().SetInt("on", 2);
  // A stored 1 means true, while 2 reads as false even though the default is true.
  EXPECT_FALSE(on.Value());
  on.SetValue(true);
  EXPECT_EQ(game.Preferences().GetInt("on"), 1);
}

TEST(Strings, AreSimilarWhenEnoughLettersAgree) {
  using Zeduzoda::IsSimilar;
  EXPECT_TRUE(IsSimilar("abcd", "abcd", 1));
  EXPECT_TRUE(IsSimilar("abcdefghij", "abcdefghix", 0.9f));
  // A missing first letter costs one letter of ten. A comparison place by place would find no
  // match at all.
  EXPECT_TRUE(IsSimilar("bcdefghij", "abcdefghij", 0.9f));
  EXPECT_FALSE(IsSimilar("abcdefghij", "abc", 0.9f));
  // An empty text is like another empty one but unlike any letters, even with a threshold of 0.
  EXPECT_FALSE(IsSimilar("abc", "", 0));
  EXPECT_TRUE(IsSimilar("", "", 1));
}

TEST(Strings, CountEmptyWordsBetweenBlanks) {
  // The empty piece between the two blanks counts as a word; a text of blanks alone has none.
  EXPECT_EQ(Zeduzoda::NumberOfWords("a  b"), 3);
  EXPECT_EQ(Zeduzoda::NumberOfWords("   "), 0);
}

TEST(Lerp, StaysBetweenItsEnds) {
  // The share is held at 1, so the end isn't passed. Below, 7.5 is cut to 7.
  EXPECT_EQ(Zeduzoda::Lerp(0, 10, 1.5f), 10);
  EXPECT_EQ(Zeduzoda::Lerp(10, 0, 0.25f), 7);
}

TEST(Sequences, AreSearchedAndChangedInPlace) {
  Ints list{1, 2, 3, 2};
  const auto isTwo = [](int i) { return i == 2; };
  EXPECT_EQ(Zeduzoda::IndexOf(list, isTwo), 1);
  EXPECT_EQ(Zeduzoda::LastIndexOf(list, isTwo), 3);
  EXPECT_EQ(Zeduzoda::LastIndexOf(Ints{1}, isTwo), -1);
  // The first 2 becomes 7, the other 2 is removed, and with none left the 8 is appended. Of 9, 9
  // and 1 a single 9 is new, and 4 and 5 go in before index 1.
  Zeduzoda::AddOrReplace(list, isTwo, 7);
  Zeduzoda::RemoveFirst(list, isTwo);
  Zeduzoda::AddOrReplace(list, isTwo, 8);
  Zeduzoda::AddRangeUnique(list, Ints{9, 9, 1});
  Zeduzoda::InsertRange(list, 1, Ints{4, 5});
  EXPECT_EQ(list, (Ints{1, 4, 5, 7, 3, 8, 9}));
  EXPECT_THROW(Zeduzoda::InsertRange(list, -1, Ints{0}), std::out_of_range);
}

TEST(HashCode, TellsTheOrder) {
  EXPECT_EQ(HashCode::OfEach(Ints{}), 19);
  EXPECT_EQ(HashCode::Of(-1), -1);
  // Multiplication binds before the exclusive or: 66 ^ 3 = 65. The factor is what makes the order
  // of the parts count.
  EXPECT_EQ(HashCode::Of(2).And(3), 2 * 33 ^ 3);
  EXPECT_NE(HashCode::OfEach(Ints{1, 2}), HashCode::OfEach(Ints{2, 1}));
}

TEST(Apostrophes, ComeBackFromEachOfTheirForms) {
  EXPECT_EQ(CVTools::EscapeCharacters("l'avion"), "l&#39avion");
  // The forms with a semicolon must lose it too, or it would stay behind in the word.
  for (const char* text : {"l&#39avion", "l&#39;avion", "l&#039;avion"}) {
    EXPECT_EQ(CVTools::UnEscapeCharacters(text), "l'avion");
  }
}

TEST(FindValuesInDictionary, LooksAtEachEntryByItself) {
  const OrderedMap<int, std::string> names = {{3, "Zürich"}, {1, "Paris"}, {2, "ZURICH West"}};
  // Case and accents are ignored on both sides. The keys come in the order of the entries, not
  // sorted.
  EXPECT_EQ(CVTools::FindValuesInDictionary("ZURICH", names), (Ints{3, 2}));
  EXPECT_EQ(CVTools::FindValuesInDictionary("zü", names), (Ints{3, 2}));
}

TEST(GetImageNameFromURL, JoinsTheLastTwoPieces) {
  GameTest game;
  EXPECT_EQ(CVTools::GetImageNameFromURL("http://a/img/hub/12.jpg"), "hub-12.jpg");
  // An encoded slash separates pieces like a plain one, and a name without an ending gets .png.
  EXPECT_EQ(CVTools::GetImageNameFromURL("http://a/img%2Fb"), "img-b.png");
  game.ExpectError("Image path was probably not the right format    url:x");
  // A single piece has nothing to be joined with: it is reported and gives an empty name.
  EXPECT_EQ(CVTools::GetImageNameFromURL("x"), "");
}

TEST(Split, LeavesTheRestInTheLastPiece) {
  EXPECT_EQ(CVTools::Split(Ints{1, 2, 3, 4, 5}, 2), (std::vector<Ints>{{1, 2}, {3, 4}, {5}}));
}

TEST(CircularLinkedList, HasNoEnds) {
  CircularLinkedList<int> ring(Ints{1, 2, 3});
  EXPECT_EQ(ring.Tail().Next(), ring.Head());
  EXPECT_EQ(ring.Head().Previous(), ring.Tail());
  ring.AddFirst(2);
  ring.AddAfter(ring[2], 9);  // behind the second 2
  EXPECT_EQ(Ints(ring.begin(), ring.end()), (Ints{2, 1, 2, 9, 3}));
  // The neighbours wrap around, but the index doesn't: five nodes end at 4.
  EXPECT_THROW(ring[5], std::out_of_range);

  CircularLinkedList<int> other(Ints{1});
  // A node is accepted by its own ring alone.
  EXPECT_THROW(ring.AddBefore(other.Head(), 0), std::logic_error);
  EXPECT_TRUE(other.Remove(1));
  EXPECT_FALSE(other.Remove(1));
  EXPECT_FALSE(other.Head());
  other.AddLast(4);
  // A single node is its own neighbour.
  EXPECT_EQ(other.Head().Next().Value(), 4);
}

TEST(WeakRefReactiveProperty, GoesWithItsLastUser) {
  WeakRefReactivePropertyStorage<int, int> storage;
  const auto property = storage.GetOrAdd(7);
  EXPECT_EQ(storage.GetOrAdd(7), property);
  property->SetValue(5);
  Lifetime first;
  property->Subscribe(first, [] {});
  Subscription second = property->Subscribe([] {});
  first.End();
  // One of the users is still there: the subscription held in second keeps the property in the
  // storage.
  property->RefCountDisposable().End();
  EXPECT_EQ(storage[7], property);
  second.End();
  EXPECT_FALSE(storage[7]);
  // The test still holds the property, but its value went back to the default when the last user
  // left.
  EXPECT_EQ(property->Value(), 0);
  EXPECT_EQ(storage.GetOrAdd(7)->Value(), 0);
}

// Notes whether it was enabled, which must not happen to a second instance.
class OnlyOne : public SceneComponentSingleton<OnlyOne> {
 public:
  bool enabled = false;

 protected:
  void OnEnabled() override { enabled = true; }
};

TEST(SceneComponentSingleton, KeepsTheFirst) {
  GameTest game;
  EXPECT_FALSE(OnlyOne::Instance());
  auto* first = Object::New("A")->Add<OnlyOne>();
  game.ExpectError("Multiple instances of OnlyOne!");
  // Held through a Ref, since the second component is destroyed by the next frame and the test
  // still asks for it afterwards.
  const Ref<OnlyOne> second = Object::New("B")->Add<OnlyOne>();
  EXPECT_EQ(OnlyOne::Instance(), first);
  EXPECT_TRUE(first->enabled);
  EXPECT_FALSE(second && second->enabled);
  game.Frames(1);
  EXPECT_FALSE(second);
}

}  // namespace
