/*
 * Checks the operators and timers that depend on frames and seconds. A ManualScheduler takes the
 * place of a running game: nothing moves until a test begins a frame and runs its timers, so
 * results can be compared frame by frame. Within a frame the order is fixed steps, frame timers,
 * then the end of the frame. Work on other threads comes back through the same frames.
 */
#include <atomic>
#include <thread>

#include "tests/engine/rx/Heard.h"

namespace Engine {
namespace {

// Runs frames and writes down what came in which: "3:a" came in the third frame.
class Times : public testing::Test {
 protected:
  template <class T>
  void Hear(const Observable<T>& source) {
    // Only values get the frame number in front; done and errors are heard without it.
    heard.To(source | Map([this](const T& value) { return Told(time.Frame()) + phase + ":" + Told(value); }));
  }

  ManualScheduler time;
  Heard heard;
  std::string phase;
};

// What comes out for the values 1, 2, 3 in frames 1, 2 and 6.
struct Pacing {
  const char* name;
  Rx::Operation operation;
  const char* result;
};

// Lets a failing test show the name; the test library would otherwise print the bytes of the
// struct.
void PrintTo(const Pacing& pacing, std::ostream* out) { *out << pacing.name; }

class FramePacing : public Times, public testing::WithParamInterface<Pacing> {};

TEST_P(FramePacing, Passes) {
  Subject<int> subject;
  Hear(subject | GetParam().operation);
  for (int frame = 1; frame <= 12; ++frame) {
    phase = "";
    // Both clocks advance by a thirtieth of a second, so 0.1 seconds are three frames. Values are
    // pushed after the frame begins and before its timers run, as game code would do in between.
    time.BeginFrame(frame / 30.0, frame / 30.0);
    if (frame == 1) subject.Next(1);
    if (frame == 2) subject.Next(2);
    if (frame == 6) subject.Next(3);
    time.RunFrameTimers();
    phase = "end";
    time.RunEndOfFrame();
  }
  EXPECT_EQ(heard.Take(), GetParam().result);
}

// Debounce waits for quiet: with 3 frames, the 2 of frame 2 replaces the 1 and comes in frame 5,
// the 3 of frame 6 in frame 9. Sample looks every fourth frame and stays silent in frame 12,
// having nothing new. FirstThenIgnore lets the 1 out and swallows the 2 that follows within four
// frames. DelaySubscription starts listening with the timers of frame 1, just after the 1 was
// pushed, and so misses it.
INSTANTIATE_TEST_SUITE_P(All, FramePacing,
                         testing::Values(Pacing{"Debounce1", Debounce(Frames(1)), "3:2 7:3"},
                                         Pacing{"Debounce3", Debounce(Frames(3)), "5:2 9:3"},
                                         Pacing{"LastOfFrame", LastOfFrame(), "1end:1 2end:2 6end:3"},
                                         Pacing{"Sample4", Sample(Frames(4)), "4:2 8:3"},
                                         Pacing{"FirstThenIgnore4", FirstThenIgnore(Frames(4)), "1:1 6:3"},
                                         Pacing{"Delay2", Delay(Frames(2)), "3:1 4:2 8:3"},
                                         Pacing{"Delay0", Delay(Frames(0)), "1:1 2:2 6:3"},
                                         Pacing{"DelayToNextEnd", Delay(EndOfFrames(1)), "2end:1 3end:2 7end:3"},
                                         Pacing{"DebounceTime", Debounce(Seconds(0.1)), "5:2 9:3"},
                                         Pacing{"DelaySubscription", DelaySubscription(Frames(1)), "2:2 6:3"}),
                         [](const auto& info) { return std::string(info.param.name); });

TEST_F(Times, FrameTimersAndTheEndOfTheFrameAreToldApart) {
  const auto at = [&](const char* name) { return [this, name] { heard.Add(Told(time.Frame()) + name); }; };
  time.After(EndOfFrame(), at("end"));
  time.After(Frames(1), at("one"));
  // Asked for before the first frame, this means the end of frame 1, the same as the plain
  // EndOfFrame above.
  time.After(EndOfFrames(1), at("endOfNext"));
  time.After(Frames(2), at("two"));
  time.BeginFrame(0, 0);
  time.After(Frames(0), at("now"));
  time.After(EndOfFrame(), at("thisEnd"));
  time.RunFrameTimers();
  EXPECT_EQ(heard.Take(), "1one 1now");
  // The timers of this frame have already run, so even a wait of 0 frames goes to the next one.
  // There it comes before "two", although that was scheduled earlier.
  time.After(Frames(0), at("again"));
  time.RunEndOfFrame();
  EXPECT_EQ(heard.Take(), "1end 1endOfNext 1thisEnd");
  time.RunFrames(1);
  EXPECT_EQ(heard.Take(), "2again 2two");
}

TEST_F(Times, WhatIsScheduledMeanwhileWaitsItsTurn) {
  Subscription second;
  time.After(Frames(1), [&] {
    heard.Add("a");
    second.End();
    // A wait of 0 frames set from inside a timer is left for the next frame; serving it at once
    // could keep a frame from ever ending.
    time.After(Frames(0), [&] { heard.Add("next"); });
  });
  second = time.After(Frames(1), [&] { heard.Add("ended"); });
  time.RunFrames(1);
  EXPECT_EQ(heard.Take(), "a");
  time.RunFrames(1);
  EXPECT_EQ(heard.Take(), "next");
}

TEST_F(Times, ACallThatThrowsEndsOnlyItself) {
  Logged log;
  // The exception ends this run but not the repetition: two frames give two log lines, and the
  // other call is not disturbed.
  time.EveryFrame([] { throw Lost(); });
  time.EveryFrame([&] { heard.Add("b"); });
  time.RunFrames(2);
  EXPECT_EQ(heard.Take(), "b b");
  EXPECT_EQ(log.lines.size(), 2u);
}

TEST_F(Times, ScaledAndRealTime) {
  Hear(Timer(Seconds(1)));
  Hear(Timer(RealSeconds(1)) | Map([] { return std::string("real"); }));
  // The first number is the scaled time and the second the real one, so only the real timer is due
  // here.
  time.BeginFrame(0.5, 1);
  time.RunFrameTimers();
  EXPECT_EQ(heard.Take(), "1:real done");
  time.BeginFrame(1, 2);
  time.RunFrameTimers();
  EXPECT_EQ(heard.Take(), "2:. done");
  // A time that has already passed is answered while subscribing, with no frame in between.
  Hear(Timer(Seconds(-3)));
  EXPECT_EQ(heard.Take(), "2:. done") << "nothing left to wait for";
}

TEST_F(Times, AnIntervalKeepsItsBeat) {
  // Beats are due at 0, 1, 2 and so on, counted from the start and not from the frame that served
  // the last one. The frames end at 1.5, 4 and 5 seconds, so the second one has to catch up with
  // beats 2, 3 and 4.
  Hear(Interval(Seconds(0), Seconds(1)) | Take(6));
  EXPECT_EQ(heard.Take(), "0:0");
  time.RunFrames(1, 1.5);
  time.RunFrames(1, 2.5);
  time.RunFrames(1, 1);
  EXPECT_EQ(heard.Take(), "1:1 2:2 2:3 2:4 3:5 done");
  Hear(Interval(Frames(2)));
  time.RunFrames(5);
  EXPECT_EQ(heard.Take(), "5:0 7:1");
  heard.Stop();
  Hear(Interval(Frames(1), Seconds(0.1)) | Take(2));
  time.RunFrames(5);
  EXPECT_EQ(heard.Take(), "9:0 12:1 done");
}

TEST_F(Times, EveryFrameAndEveryFixedStep) {
  Hear(EveryFrame() | Take(2));
  // Both fixed steps come before the frame timers. The third value in frame 2 shows that RunFrames
  // makes a fixed step too.
  Hear(EveryFixedStep() | Map([] { return 1; }) | Take(3));
  time.BeginFrame(0, 0);
  time.RunFixedStep();
  time.RunFixedStep();
  time.RunFrameTimers();
  time.RunFrames(2);
  EXPECT_EQ(heard.Take(), "1:1 1:1 1:. 2:1 done 2:. done");
}

TEST_F(Times, TimeoutCountsFromTheLastValue) {
  Subject<int> subject;
  Hear(subject | Timeout(Frames(3)));
  time.RunFrames(2);
  subject.Next(1);
  // Counted from the start, the limit would have been reached in frame 3. The value in frame 2
  // restarts it, so all is quiet up to frame 4.
  time.RunFrames(2);
  EXPECT_EQ(heard.Take(), "2:1");
  time.RunFrames(2);
  EXPECT_EQ(heard.Take(), "error:The operation has timed out.");
  EXPECT_FALSE(subject.Listened());
}

TEST_F(Times, ACompletionLetsTheLastValueOutAndAnErrorDropsIt) {
  for (const Rx::Operation& operation : {Debounce(Frames(3)), Sample(Frames(3))}) {
    // No frame runs here: the completion itself has to push the waiting value out, while an error
    // throws it away.
    EXPECT_EQ(AllOf(Just(1) | operation), "1 done");
    EXPECT_EQ(AllOf(Concat(Just(1), Fail<int>(Lost())) | operation), "error:lost");
  }
  Hear(Just(1) | Delay(Frames(2)));
  time.RunFrames(3);
  EXPECT_EQ(heard.Take(), "2:1 done");
}

TEST_F(Times, BatchGathersAFrame) {
  Subject<int> subject;
  Hear(subject | Batch(Frames(1)));
  time.RunFrames(1);
  subject.Next(1);
  subject.Next(2);
  // The values of frame 1 come together in frame 2, and the empty frames after that give no empty
  // lists. The completion below sends out the 3 without waiting.
  time.RunFrames(3);
  subject.Next(3);
  subject.Complete();
  EXPECT_EQ(heard.Take(), "2:[1,2] 4:[3] done");
}

TEST_F(Times, EndedWaitsAreQuiet) {
  const auto captured = std::make_shared<int>();
  Subscription subscription =
      Just(1) | Delay(Seconds(100)) | Map([captured](int value) { return value; }) | Subscribe([captured] {});
  // The captures must be freed now, not when the 100 seconds are over. Running past that moment
  // then shows that nothing is left to fire.
  subscription.End();
  EXPECT_EQ(captured.use_count(), 1);
  time.RunFrames(1, 200);
}

TEST_F(Times, LongWaitsThatWereEndedDontPileUp) {
  const std::int64_t before = time.Living();
  // Each wait is ended at once but would be due only in an hour. Some may linger for a while, yet
  // not in proportion to how many were made.
  for (int i = 0; i < 10'000; ++i) time.After(Seconds(3600), [] {}).End();
  EXPECT_LT(time.Living() - before, 100);
}

TEST_F(Times, AWorkerBringsItsResultBack) {
  const auto mainThread = std::this_thread::get_id();
  Hear(OnWorker([mainThread] { return std::this_thread::get_id() != mainThread; }));
  Hear(OnWorker([]() -> int { throw Lost(); }));
  // A result is never handed over in the middle of a frame's work: it stays hidden until the next
  // frame runs, even if the worker is long finished.
  EXPECT_EQ(heard.Take(), "");
  time.RunFrames(1);
  EXPECT_EQ(heard.Take(), "1:true done error:lost");
}

TEST_F(Times, AWorkerThatNobodyWaitsFor) {
  // Holds the worker back until the subscription has ended, so its result surely comes too late.
  // The worker reads this by reference and has to be released before the frame runs.
  std::atomic<bool> go = false;
  const auto captured = std::make_shared<int>();
  Subscription subscription = OnWorker([&go, captured] {
                                while (!go) std::this_thread::yield();
                                return 1;
                              }) |
                              Subscribe([this] { heard.Add("heard"); });
  subscription.End();
  go = true;
  time.RunFrames(1);
  EXPECT_EQ(heard.Take(), "");
  EXPECT_EQ(captured.use_count(), 1);
}

}  // namespace
}  // namespace Engine
