/*
 * Checks the operators joined with | and the functions that combine several streams. Cases with
 * fixed input compare AllOf, which writes out what a stream gives and then done or its error.
 * Cases where the order of events matters push values through a Subject by hand and read a Heard
 * between the steps. Numbers and Failing begin anew for each subscription, so one source can serve
 * several expectations.
 */
#include <memory>

#include "tests/engine/rx/Heard.h"

namespace Engine {
namespace {

struct Vehicle {
  virtual ~Vehicle() = default;
  std::string name;
};
struct Plane : Vehicle {};

Observable<int> Numbers(int count) {
  std::vector<int> numbers;
  for (int i = 1; i <= count; ++i) numbers.push_back(i);
  return Each(numbers);
}

// Gives 1 and then the error, so a test can tell whether values before an error get through.
const auto Failing = Concat(Just(1), Fail<int>(Lost()));
const auto IsOdd = [](int value) { return value % 2 == 1; };

TEST(Operators, OnTheValuesOfOneStream) {
  const auto sum = [](int before, int value) { return before + value; };
  EXPECT_EQ(AllOf(Numbers(3) | Map([](int value) { return "v" + Told(value); })), "v1 v2 v3 done");
  EXPECT_EQ(AllOf(Numbers(4) | Where(IsOdd)), "1 3 done");
  EXPECT_EQ(AllOf(Each(std::vector{1, 1, 2, 1}) | Distinct()), "1 2 1 done");
  // Neighbours are compared by the key, not the value: 3 is odd like the 1 before it and is
  // dropped, 2 changes the key, and 5 changes it back.
  EXPECT_EQ(AllOf(Each(std::vector{1, 3, 2, 5}) | DistinctBy(IsOdd)), "1 2 5 done");
  EXPECT_EQ(AllOf(Numbers(3) | Scan(10, sum)), "11 13 16 done");
  EXPECT_EQ(AllOf(Numbers(3) | Pairs()), "1&2 2&3 done");
  EXPECT_EQ(AllOf(Numbers(2) | StartWith(0)), "0 1 2 done");
  EXPECT_EQ(AllOf(Numbers(9) | Take(2)), "1 2 done");
  EXPECT_EQ(AllOf(Numbers(9) | Take(0)), "done");
  EXPECT_EQ(AllOf(Numbers(3) | First()), "1 done");
  EXPECT_EQ(AllOf(Empty<int>() | First()), "done");
  EXPECT_EQ(AllOf(Numbers(4) | Skip(2)), "3 4 done");
  EXPECT_EQ(AllOf(Numbers(4) | Last()), "4 done");
  // The 2 ends the stream, so the odd 3 after it is not heard, unlike with Where.
  EXPECT_EQ(AllOf(Numbers(4) | TakeWhile(IsOdd)), "1 done");
  EXPECT_EQ(AllOf(Each(std::vector<std::optional<int>>{1, {}, 0}) | NotNull()), "1 0 done");
}

TEST(Operators, ScanStartsAnewForEverySubscription) {
  // The running sum belongs to a subscription, not to the operator. Were it shared, the second run
  // would go on from 3 and give 4 and 6.
  const auto sums = Numbers(2) | Scan(0, [](int before, int value) { return before + value; });
  EXPECT_EQ(AllOf(sums), "1 3 done");
  EXPECT_EQ(AllOf(sums), "1 3 done");
}

TEST(Operators, OfTypeGivesTheClassAskedFor) {
  const auto plane = Make<Plane>();
  plane->name = "plane";
  // The plain vehicle and the null pointer both have to be dropped before Map reads the name.
  const auto all = Each(std::vector<Ptr<Vehicle>>{Make<Vehicle>(), plane, nullptr});
  EXPECT_EQ(AllOf(all | OfType<Plane>() | Map(&Plane::name)), "plane done");
}

TEST(Operators, TakeCountsBeforeItDelivers) {
  Heard heard;
  Subject<int> subject;
  subject | Take(2) | Subscribe([&](int value) {
    heard.Add(Told(value));
    // The handler for 1 pushes 2 and the handler for 2 pushes 3. The 3 is refused only because the
    // count goes up before the handler runs; counting afterwards would let this go on without end.
    subject.Next(value + 1);
  });
  subject.Next(1);
  EXPECT_EQ(heard.Take(), "1 2");
  EXPECT_FALSE(subject.Listened());
}

TEST(Operators, AnExceptionInAStageIsTheErrorOfThatSubscription) {
  Heard heard;
  Subject<int> subject;
  // The exception ends only the subscription that went through Map. The subject and its direct
  // listener go on to 3.
  const auto mapped = subject | Map([](int value) { return value == 2 ? throw Lost() : value; });
  heard.To(mapped, "a");
  heard.To(subject, "b");
  for (int i = 1; i <= 3; ++i) subject.Next(i);
  EXPECT_EQ(heard.Take(), "a1 b1 aerror:lost b2 b3");
  EXPECT_EQ(AllOf(Numbers(2) | FlatMap([](int) -> Observable<int> { throw Lost(); })), "error:lost");
  EXPECT_EQ(AllOf(Defer([]() -> Observable<int> { throw Lost(); })), "error:lost");
}

TEST(Operators, MergeAndConcat) {
  Heard heard;
  Subject<int> a;
  Subject<int> b;
  Subscription merged = heard.To(Merge(a, b), "m");
  // Concat listens to b only after a has completed, so it misses the 2 that Merge hears. Both need
  // the completion of b to be done.
  heard.To(Concat(a, b), "c");
  a.Next(1);
  b.Next(2);
  a.Complete();
  b.Next(3);
  EXPECT_EQ(heard.Take(), "m1 c1 m2 m3 c3");
  b.Complete();
  EXPECT_EQ(heard.Take(), "mdone cdone");

  // The error of one input ends the merged stream at once, before any value of the other is heard.
  EXPECT_EQ(AllOf(Merge(Failing, Numbers(2))), "1 error:lost");
  EXPECT_EQ(AllOf(Merge(std::vector<Observable<int>>())), "done");
  EXPECT_EQ(AllOf(Concat(std::vector{Numbers(2), Numbers(1)})), "1 2 1 done");
}

TEST(Operators, FlatMapRunsNoMoreThanItsLimitAndBuildsLate) {
  Heard heard;
  Subject<int> jobs;
  std::vector<Subject<int>> running(4);
  // With a limit of 2, jobs 2 and 3 wait as plain values, and the function runs for them only when
  // a place is free. Completing job 1 starts job 2; completing 0 and 2 frees two places, but just
  // job 3 is left.
  heard.To(jobs | FlatMap(
                      [&](int job) {
                        heard.Add("start" + Told(job));
                        return running[static_cast<std::size_t>(job)];
                      },
                      2));
  for (int job = 0; job < 4; ++job) jobs.Next(job);
  // The end of the jobs does not end the result, since queued and running ones still have to
  // finish.
  jobs.Complete();
  EXPECT_EQ(heard.Take(), "start0 start1");
  running[1].Next(11);
  running[1].Complete();
  EXPECT_EQ(heard.Take(), "11 start2");
  running[0].Complete();
  running[2].Complete();
  EXPECT_EQ(heard.Take(), "start3");
  running[3].Complete();
  EXPECT_EQ(heard.Take(), "done");
}

TEST(Operators, FlatMapKeepsTheOrderOfWhatComesFromInside) {
  Heard heard;
  Subject<int> jobs;
  Subject<int> first;
  heard.To(jobs | FlatMap(
                      [&](int job) -> Observable<int> {
                        // Job 1 is built while job 2 is still queued, so the 4 pushed here must
                        // line up behind 2. The result is "1 2 4", not "1 4 2".
                        if (job == 1) jobs.Next(4);
                        return job == 0 ? Observable<int>(first) : Just(job);
                      },
                      1));
  for (int job = 0; job < 3; ++job) jobs.Next(job);
  first.Complete();
  EXPECT_EQ(heard.Take(), "1 2 4");
}

TEST(Operators, ALongQueueThatCompletesAtOnceIsNoDeepStack) {
  Subject<int> first;
  int count = 0;
  Numbers(20000) | FlatMap([&](int value) { return value == 1 ? Observable<int>(first) : Just(value); }, 1) |
      Subscribe([&] { ++count; });
  // The first job holds back 19999 others, each of which completes while it is being subscribed
  // to. Starting the next from within the completion of the last would nest that deep; the queue
  // has to be worked off in a loop. The first job gives no value, hence one less than 20000.
  first.Complete();
  EXPECT_EQ(count, 19999);
}

TEST(Operators, SwitchHearsTheLatestOnly) {
  Heard heard;
  Subject<int> choice;
  std::vector<Subject<std::string>> streams(2);
  heard.To(choice | SwitchMap([&](int index) { return streams[static_cast<std::size_t>(index)]; }));
  choice.Next(0);
  streams[0].Next("a");
  // Choosing stream 1 drops stream 0, so "b" is lost. The completion of choice further down leaves
  // the latest stream running, and "done" waits for that one.
  choice.Next(1);
  streams[0].Next("b");
  streams[1].Next("c");
  choice.Complete();
  streams[1].Next("d");
  EXPECT_EQ(heard.Take(), "a c d");
  streams[1].Complete();
  EXPECT_EQ(heard.Take(), "done");
}

TEST(Operators, CombineLatestWaitsForAll) {
  Heard heard;
  Subject<int> a;
  Property<std::string> b("x");
  heard.To(CombineLatest(a, b));
  EXPECT_EQ(heard.Take(), "");
  a.Next(1);
  b.SetValue("y");
  // A completed input keeps its last value in play, which is why "z" is still paired with 1.
  a.Complete();
  b.SetValue("z");
  EXPECT_EQ(heard.Take(), "1&x 1&y 1&z");
  // An input that completes without a value makes any pair impossible, so the whole is done at
  // once.
  EXPECT_EQ(AllOf(CombineLatest(b, Empty<int>())), "done");
  EXPECT_EQ(AllOf(CombineLatest(std::vector{Numbers(1), Numbers(2)})), "[1,1] [1,2] done");
  EXPECT_EQ(AllOf(CombineLatest(std::vector<Observable<int>>())), "done");
}

TEST(Operators, CombineLatestTellsOfASetInsideInOrder) {
  Heard heard;
  Property<int> a(1);
  Property<int> b(10);
  CombineLatest(a, b) | Subscribe([&](int x, int y) {
    heard.Add(Told(x + y));
    // This set happens inside the delivery of 2 + 10. The sum 13 must come after 12, with no pair
    // lost or told twice.
    if (x == 2) a.SetValue(3);
  });
  a.SetValue(2);
  EXPECT_EQ(heard.Take(), "11 12 13");
}

TEST(Operators, WhenAllGivesTheLastOfEach) {
  // A stream without a value contributes a default one, here 0. No streams at all give one empty
  // list, whereas CombineLatest of none gives nothing but the end.
  EXPECT_EQ(AllOf(WhenAll(std::vector{Numbers(2), Empty<int>(), Numbers(3)})), "[2,0,3] done");
  EXPECT_EQ(AllOf(WhenAll(std::vector<Observable<int>>())), "[] done");
  EXPECT_EQ(AllOf(WhenAll(Numbers(2), Just(std::string("a")))), "2&a done");
  EXPECT_EQ(AllOf(WhenAll(Numbers(2), Failing)), "error:lost");
}

TEST(Operators, FirstOfEndsTheOthers) {
  Heard heard;
  Subject<int> a;
  Subject<int> b;
  heard.To(FirstOf(a, b));
  // b speaks first and wins, so a is let go at once and b alone decides when it is done.
  b.Next(1);
  EXPECT_FALSE(a.Listened());
  b.Next(2);
  b.Complete();
  EXPECT_EQ(heard.Take(), "1 2 done");
  EXPECT_EQ(AllOf(FirstOf(Numbers(2), Numbers(3))), "1 2 done");
}

TEST(Operators, TakeUntilAnotherSpeaks) {
  Heard heard;
  Subject<int> subject;
  Subject<Unit> end;
  heard.To(subject | TakeUntil(end));
  subject.Next(1);
  end.Next();
  subject.Next(2);
  EXPECT_EQ(heard.Take(), "1 done");
  EXPECT_FALSE(subject.Listened());
  // The stream that ends it is listened to first; otherwise the numbers would be out before it
  // could speak.
  EXPECT_EQ(AllOf(Numbers(3) | TakeUntil(Just(1))), "done");
}

TEST(Operators, CatchGoesOnAfterAnErrorOfItsClass) {
  const auto instead = [](const std::exception& error) {
    return Just(static_cast<int>(std::string(error.what()).size()));
  };
  // Lost counts as a runtime_error but not as a logic_error, so the second Catch lets it pass. The
  // 4 is the length of "lost".
  EXPECT_EQ(AllOf(Failing | Catch<std::runtime_error>(instead)), "1 4 done");
  EXPECT_EQ(AllOf(Failing | Catch<std::logic_error>(instead)), "1 error:lost");
  EXPECT_EQ(AllOf(Failing | Catch([] { return Empty<int>(); })), "1 done");
  // The replacement is not guarded in turn: its error goes through, and so does one thrown while
  // building it.
  EXPECT_EQ(AllOf(Failing | Catch([] { return Failing; })), "1 1 error:lost");
  EXPECT_EQ(AllOf(Failing | Catch([]() -> Observable<int> { throw std::logic_error("worse"); })), "1 error:worse");
}

TEST(Operators, RetryCountsAllAttempts) {
  int attempts = 0;
  // Defer runs this for each subscription, so attempts counts how often Retry asks. The first two
  // attempts fail after their 1 and the third gives 7.
  const auto source = Defer([&] {
    ++attempts;
    return attempts < 3 ? Failing : Just(7);
  });
  EXPECT_EQ(AllOf(source | Retry(3)), "1 1 7 done");
  attempts = 0;
  // The number includes the first attempt: 2 means one repetition, not two.
  EXPECT_EQ(AllOf(source | Retry(2)), "1 1 error:lost");
}

TEST(Operators, ShareListensOnceWhileSomebodyListens) {
  Heard heard;
  Subject<int> subject;
  int subscriptions = 0;
  const auto shared = subject | DoOnSubscribe([&] { ++subscriptions; }) | Share();
  Subscription a = heard.To(shared, "a");
  Subscription b = heard.To(shared, "b");
  subject.Next(1);
  EXPECT_EQ(heard.Take(), "a1 b1");
  a.End();
  EXPECT_TRUE(subject.Listened());
  b.End();
  EXPECT_FALSE(subject.Listened());
  // The last listener has left, so this one makes Share subscribe to the subject a second time.
  heard.To(shared, "c");
  subject.Next(2);
  EXPECT_EQ(heard.Take(), "c2");
  EXPECT_EQ(subscriptions, 2);
}

TEST(Operators, ReplayKeepsAFinishedAnswer) {
  int requests = 0;
  const auto answer = Numbers(3) | DoOnSubscribe([&] { ++requests; }) | Replay(1);
  EXPECT_EQ(AllOf(answer), "1 2 3 done");
  // The first listener hears everything live, a later one only the last value and the end, without
  // a new request.
  EXPECT_EQ(AllOf(answer), "3 done");
  EXPECT_EQ(requests, 1);
}

TEST(Operators, BesideTheValues) {
  Heard heard;
  // The callbacks stand in the order of the chain, so their words show who is told first: a side
  // effect comes before the value or end it belongs to reaches the listener, and Finally comes
  // after both.
  const auto watched = [&](const Observable<int>& source) {
    return source | DoOnSubscribe([&] { heard.Add("begin"); }) | Do([&](int value) { heard.Add("do" + Told(value)); }) |
           DoOnError([&](const std::exception_ptr&) { heard.Add("failed"); }) |
           DoOnCompleted([&] { heard.Add("completed"); }) | DoOnCancel([&] { heard.Add("cancelled"); }) |
           Finally([&] { heard.Add("finally"); });
  };
  heard.To(watched(Just(1)));
  EXPECT_EQ(heard.Take(), "begin do1 1 completed done finally");
  heard.To(watched(Failing));
  EXPECT_EQ(heard.Take(), "begin do1 1 failed error:lost finally");
  heard.To(watched(Never<int>()));
  heard.Stop();
  heard.Stop();
  EXPECT_EQ(heard.Take(), "begin cancelled finally");
  // First is done after one value while its source still has more, so for the source this is a
  // cancellation, not a completion.
  heard.To(watched(Numbers(3)) | First());
  EXPECT_EQ(heard.Take(), "begin do1 1 done cancelled finally");
}

TEST(Operators, ARunningStreamKeepsNothingAliveButItself) {
  const auto captured = std::make_shared<int>(1);
  {
    Subject<int> a;
    Subject<int> b;
    CombineLatest(a | Map([captured](int value) { return value; }), b) |
        SwitchMap([captured, &b](int, int) { return b; }) | Finally([captured] {}) | Subscribe([captured] {});
    a.Next(1);
    // Shows that the chain does hold the captures while it runs; without this the last check would
    // prove nothing. Once both subjects are gone the count must fall to 1, which a cycle of
    // references inside the chain would prevent.
    EXPECT_GT(captured.use_count(), 1);
  }
  EXPECT_EQ(captured.use_count(), 1);
}

TEST(Operators, RetryAsksASharedSourceAgain) {
  for (const int replayed : {0, 1}) {
    Subject<int> first;
    int asked = 0;
    Heard heard;
    // Retry comes back while the shared source is still passing on its failure. It must reach a
    // new source then, not the old error again, with and without a replayed value; asked would
    // stay at 1 otherwise.
    heard.To(Defer([&] { return ++asked == 1 ? Observable<int>(first) : Just(7); }) | Replay(replayed) | Retry(2));
    first.Fail(std::make_exception_ptr(std::runtime_error("once")));
    EXPECT_EQ(asked, 2);
  }
}

}  // namespace
}  // namespace Engine
