/*
 * Tests the reactive containers, which keep fetched data for a set of parameters until it is too
 * old, and a queue that limits how many jobs run at once. The containers' fetches are subjects
 * that a test answers by hand, so it can look at the state before, between and after answers. What
 * subscribers get is recorded as words and compared in order. Age comes from the test game's
 * clock, which the tests move forward, so a game has to exist before a container is used.
 */
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <deque>

#include "game/foundation/reactive/ReactiveCollectionContainer.h"
#include "game/foundation/reactive/ReactiveCumulativeCollectionContainer.h"
#include "game/foundation/reactive/ReactiveObservableQueue.h"
#include "game/foundation/reactive/ReactivePropertyContainer.h"
#include "tests/support/GameTest.h"

namespace {

using testing::ElementsAre;
using testing::IsEmpty;

// Fetches wait until the test answers them.
template <class T>
struct Fetches {
  // Parameters and answers are added together, so both lists share their indexes until a test
  // clears begun.
  Observable<T> Begin(int parameters) {
    begun.push_back(parameters);
    return answers.emplace_back();
  }
  // Answers the newest fetch, so at least one must have begun. Tests that answer out of order,
  // without completion or with an error go to the subjects directly.
  void Answer(const T& value) {
    answers.back().Next(value);
    answers.back().Complete();
  }

  std::vector<int> begun;
  std::vector<Subject<T>> answers;
};

struct Price : ReactivePropertyContainer<int, int> {
  // The tests stay within these ten minutes or pass eleven to make a value stale.
  TimeSpan RefreshDelay() const override { return {0, 10, 0}; }
  Observable<int> FetchData(const int& parameters) override { return fetches.Begin(parameters); }
  Fetches<int> fetches;
};

struct Members : ReactiveCollectionContainer<int, int> {
  TimeSpan RefreshDelay() const override { return {0, 10, 0}; }
  Observable<std::vector<int>> FetchData(const int& parameters) override { return fetches.Begin(parameters); }
  Fetches<std::vector<int>> fetches;
};

// What one subscription heard: values, then "done" or "failed".
class Heard {
 public:
  template <class T>
  explicit Heard(const Observable<T>& source) {
    // The handlers hold this object's address, so it must stay where it was constructed.
    source | Subscribe(
                 _lifetime, [this](const T& value) { _words.push_back(Write(value)); },
                 [this](std::exception_ptr) { _words.push_back("failed"); }, [this] { _words.push_back("done"); });
  }
  const std::vector<std::string>& Words() const { return _words; }

 private:
  static std::string Write(int value) { return WriteNumber(value); }
  // Writes the items without separators: {1, 2} gives "12". An empty list gives "", which is still
  // a word and so differs from having heard nothing.
  static std::string Write(const ReadOnlyCollection<int>& values) {
    std::string text;
    for (const int value : values) text += WriteNumber(value);
    return text;
  }
  std::vector<std::string> _words;
  // Declared last, so it is destroyed before the words that the handlers write to.
  Lifetime _lifetime;
};

class PropertyContainer : public testing::Test {
 protected:
  // Forces the fetch, so the value is replaced and its age starts anew whatever was kept before.
  // Clearing begun lets a test count just its own fetches.
  void Keep(int value) {
    const Heard heard(price.GetValue(1, true));
    price.fetches.Answer(value);
    price.fetches.begun.clear();
  }
  GameTest game;
  Price price;
};

TEST_F(PropertyContainer, FetchesOnce) {
  const Heard first(price.GetCacheThenValue(1));
  price.fetches.Answer(5);
  // The kept value is given at once and the stream completes, without a second fetch.
  const Heard second(price.GetCacheThenValue(1));
  EXPECT_THAT(first.Words(), ElementsAre("5", "done"));
  EXPECT_THAT(second.Words(), ElementsAre("5", "done"));
  EXPECT_THAT(price.fetches.begun, ElementsAre(1));
}

TEST_F(PropertyContainer, FetchesWhatIsStaleForcedOrOfOtherParameters) {
  const struct {
    const char* when;
    int parameters;
    bool force;
    int minutes;
    std::vector<std::string> cacheThenValue;
  } cases[] = {
      {"forced", 1, true, 0, {"5", "6", "done"}},
      {"stale", 1, false, 11, {"5", "6", "done"}},
      {"other parameters", 2, false, 0, {"6", "done"}},
  };
  // With the same parameters GetCacheThenValue gives the old 5 ahead of the new 6. With other
  // parameters the 5 is left out, since it answers a different question. GetValue gives the 6
  // alone in all three cases.
  for (const auto& [when, parameters, force, minutes, cacheThenValue] : cases) {
    Keep(5);
    game.Game().Clock().BeginFrame(minutes * 60);
    const Heard both(price.GetCacheThenValue(parameters, force));
    price.fetches.Answer(6);
    EXPECT_EQ(both.Words(), cacheThenValue) << when;

    // The first half left a fresh 6 behind, so the starting state has to be made again.
    Keep(5);
    game.Game().Clock().BeginFrame(minutes * 60);
    const Heard one(price.GetValue(parameters, force));
    price.fetches.Answer(6);
    EXPECT_THAT(one.Words(), ElementsAre("6", "done")) << when;
  }
}

TEST_F(PropertyContainer, AgesWhateverTheDevicesDateSays) {
  Engine::Clock& clock = game.Game().Clock();
  Keep(5);
  // A date one day ahead does not make the value stale. With the date set back, eleven minutes of
  // frame time still do, and the new subscriber hears nothing because that fetch is unanswered.
  clock.SetUtcNow(clock.UtcNow().AddDays(1));
  EXPECT_THAT(Heard(price.GetValue(1)).Words(), ElementsAre("5", "done"));
  clock.SetUtcNow(clock.UtcNow().AddDays(-2));
  clock.BeginFrame(11 * 60);
  EXPECT_THAT(Heard(price.GetValue(1)).Words(), IsEmpty());
}

TEST_F(PropertyContainer, AnswersEachWithWhatHeAskedFor) {
  const Heard first(price.GetValue(1));
  const Heard second(price.GetValue(2));
  // Both fetches are open at once and each answer goes to its own subscriber. One value is enough
  // for "done", though the fetch itself has not completed. Afterwards the value for parameters 2
  // is the one kept.
  price.fetches.answers[0].Next(5);
  EXPECT_THAT(second.Words(), IsEmpty());
  price.fetches.answers[1].Next(6);
  EXPECT_THAT(first.Words(), ElementsAre("5", "done"));
  EXPECT_THAT(second.Words(), ElementsAre("6", "done"));
  EXPECT_THAT(Heard(price.GetValue(2)).Words(), ElementsAre("6", "done"));
}

TEST_F(PropertyContainer, ForgetsAnError) {
  const Heard first(price.GetValue(1));
  price.fetches.answers.back().Fail(std::make_exception_ptr(std::runtime_error("no answer")));
  EXPECT_THAT(first.Words(), ElementsAre("failed"));

  // The error was passed on but not kept, so this call begins a new fetch.
  const Heard second(price.GetValue(1));
  price.fetches.Answer(5);
  EXPECT_THAT(second.Words(), ElementsAre("5", "done"));
}

TEST_F(PropertyContainer, CanBeReplacedOnceItIsUsed) {
  // Nothing has been fetched yet, so the 9 is not kept and the next subscriber has to wait for the
  // fetch. Once 5 is there, the function turns it into 6, which is served as fresh.
  price.Replace(9);
  const Heard first(price.GetCacheThenValue(1));
  EXPECT_THAT(first.Words(), IsEmpty());
  price.fetches.Answer(5);

  price.Replace([](int value) { return value + 1; });
  EXPECT_THAT(Heard(price.GetValue(1)).Words(), ElementsAre("6", "done"));
}

TEST(CollectionContainer, IsFilledByOneFetch) {
  GameTest game;
  Members members;
  const Heard first(members.GetValue(1));
  // A second call during the first fetch does not wait: it gets the list as it stands, still
  // empty, and completes. The first subscriber gets the items when they arrive.
  const Heard second(members.GetValue(1));
  EXPECT_THAT(second.Words(), ElementsAre("", "done"));
  members.fetches.Answer({1, 2});
  EXPECT_THAT(first.Words(), ElementsAre("12", "done"));
  EXPECT_THAT(Heard(members.GetValue(1)).Words(), ElementsAre("12", "done"));
  EXPECT_THAT(members.fetches.begun, ElementsAre(1));
}

TEST(CollectionContainer, ShowsTheOldItemsOnlyWhenAsked) {
  GameTest game;
  Members members;
  const Heard first(members.GetValue(1));
  members.fetches.Answer({1, 2});

  // A forced refresh through GetCacheThenValue leaves the old items in place until the answer,
  // while GetValue empties the list at once. For other parameters the list is emptied either way.
  const Heard kept(members.GetCacheThenValue(1, true));
  EXPECT_THAT(members.Items().All(), ElementsAre(1, 2));
  members.fetches.Answer({2, 3});
  const Heard emptied(members.GetValue(1, true));
  EXPECT_THAT(members.Items().All(), IsEmpty());
  members.fetches.Answer({4});
  const Heard others(members.GetCacheThenValue(2));
  EXPECT_THAT(members.Items().All(), IsEmpty());
}

TEST(CollectionContainer, GoesOverToNewParameters) {
  GameTest game;
  Members members;
  const Heard first(members.GetValue(1));
  const Heard second(members.GetValue(2));
  // The late answer for parameters 1 is dropped, because the container has gone over to 2.
  members.fetches.answers[0].Next({1});
  EXPECT_THAT(members.Items().All(), IsEmpty());
  members.fetches.Answer({2});
  EXPECT_THAT(members.Items().All(), ElementsAre(2));

  // What came is the list of the new ones, not of those that the fetch began with.
  members.GetValue(2).Subscribe();
  EXPECT_THAT(members.fetches.begun, ElementsAre(1, 2));
  members.GetValue(1).Subscribe();
  EXPECT_THAT(members.fetches.begun, ElementsAre(1, 2, 1));
}

TEST(CollectionContainer, FetchesAgainAfterAFetchWithoutAnAnswer) {
  GameTest game;
  Members members;
  const Heard nothing(members.GetValue(1));
  // Completion without a value passes on "done" and no list. Neither this nor an error counts as
  // filled, so each of the three calls begins a fetch.
  members.fetches.answers.back().Complete();
  EXPECT_THAT(nothing.Words(), ElementsAre("done"));
  const Heard failed(members.GetValue(1));
  members.fetches.answers.back().Fail(std::make_exception_ptr(std::runtime_error("no answer")));
  EXPECT_THAT(failed.Words(), ElementsAre("failed"));
  const Heard last(members.GetValue(1));
  EXPECT_EQ(members.fetches.begun.size(), 3u);
}

TEST(ObservableQueue, RunsSoManyAtOnceInOrder) {
  GameTest game;
  const ReactiveObservableQueue<int> queue(2);
  std::vector<Subject<int>> jobs(4);
  // Marks the jobs that are subscribed to right now, so a finished job shows a dot just like a
  // waiting one.
  const auto begun = [&] {
    std::string all;
    for (const auto& job : jobs) all += job.Listened() ? "x" : ".";
    return all;
  };
  // A deque does not move its elements when it grows at the end, which the handlers' captured
  // addresses rely on.
  std::deque<Heard> heard;
  for (const auto& job : jobs) heard.emplace_back(queue.Enqueue(job));
  game.Frames(1);
  EXPECT_EQ(begun(), "xx..");

  // One value ends a job even without completion, and its place goes to job 2. The failure of job
  // 0 frees a place for job 3 in the same way. The places are filled at once, without another
  // frame.
  jobs[1].Next(1);
  EXPECT_EQ(begun(), "x.x.");
  jobs[0].Fail(std::make_exception_ptr(std::runtime_error("no picture")));
  jobs[2].Complete();
  EXPECT_EQ(begun(), "...x");
  EXPECT_THAT(heard[0].Words(), ElementsAre("failed"));
  EXPECT_THAT(heard[1].Words(), ElementsAre("1", "done"));
  EXPECT_THAT(heard[2].Words(), ElementsAre("done"));
  EXPECT_THAT(heard[3].Words(), IsEmpty());
}

TEST_F(PropertyContainer, NeverServesTheValueOfOtherParameters) {
  Keep(10);
  // This fetch leaves the container asked for parameters 2 while the last value it received, 10,
  // belongs to 1. The next call must not show that 10 as the cached value.
  const Heard failed(price.GetValue(2));
  price.fetches.answers.back().Fail(std::make_exception_ptr(std::runtime_error("offline")));
  const Heard again(price.GetCacheThenValue(2));
  price.fetches.Answer(20);
  EXPECT_THAT(again.Words(), ElementsAre("20", "done"));
}

struct Pages : ReactiveCumulativeCollectionContainer<int, int> {
  TimeSpan RefreshDelay() const override { return {0, 0, 1}; }
  Observable<std::vector<int>> FetchData(const int& page) override { return fetches.Begin(page); }
  // Items with the same last digit count as one, so 12 takes the place of 2.
  bool IsSameObject(const int& existing, const int& other) const override { return existing % 10 == other % 10; }
  Fetches<std::vector<int>> fetches;
};

TEST(CumulativeContainer, MergesPagesThatAreFreshEachByItself) {
  GameTest game;
  Pages pages;
  const Heard first(pages.GetValue(1));
  pages.fetches.Answer({1, 2});
  game.Seconds(0.7);
  const Heard second(pages.GetValue(2));
  pages.fetches.Answer({12, 3});
  // The 12 replaces the 2 where it stood and the 3 is added at the end.
  EXPECT_THAT(pages.Items().All(), ElementsAre(1, 12, 3));
  // Page 1 is now 1.4 s old and page 2 is 0.7 s old. With a delay of one second, just page 1 is
  // fetched again.
  game.Seconds(0.7);
  const Heard fresh(pages.GetValue(2));
  const Heard stale(pages.GetValue(1));
  EXPECT_THAT(pages.fetches.begun, ElementsAre(1, 2, 1));
}

}  // namespace
