/*
 * Checks when routines go on, when they end and where their errors go. A routine runs up to its
 * first wait inside Start and then continues during frames, each of which lasts 1/30 of a second
 * here. Routines started on the game have no object to end with, while those started on the actor
 * end with its object or its deactivation. Errors that nobody catches end the routine and arrive
 * in the log, where the test must take them or fail.
 */
#include "engine/scene/Routine.h"

#include "engine/base/Text.h"
#include "engine/scene/Waiting.h"
#include "tests/engine/scene/TestGame.h"

using namespace Engine;

namespace {

class Actor : public Component {
 public:
  std::string seen;
};

struct RoutinesTest : testing::Test {
  BareGame game;
  // Objects need a running game, so this member has to come after `game`.
  Actor* actor = Object::New("Actor")->Add<Actor>();
  int resumedAt = -1;

  // In which of the following frames `wait` is over: 0 when it doesn't wait at all.
  template <class W>
  int FramesOf(W wait, Phase phase = Phase::EndOfFrame) {
    bool over = false;
    Lifetime lifetime;
    bool seenAtPhase = false;
    // Looks at the flag only when the given phase comes. A wait that ends later in the same frame
    // is therefore seen one frame later: EndOfFrame counts as 1 at the end of the frame but as 2
    // in Draw.
    game->EachFrame(phase, lifetime, [&] { seenAtPhase = over; });
    const RoutineHandle handle = game->Start([&over, wait]() -> Routine {
      co_await wait;
      over = true;
    });
    if (over) return 0;
    for (int frame = 1; frame < 100; ++frame) {
      game.Frames();
      if (seenAtPhase) return frame;
    }
    return -1;
  }
};

TEST_F(RoutinesTest, FrameCountsAreExact) {
  EXPECT_EQ(FramesOf(Frames(1)), 1);
  EXPECT_EQ(FramesOf(Frames(2)), 2);
  EXPECT_EQ(FramesOf(Frames(30)), 30);
  EXPECT_EQ(FramesOf(Frames(1), Phase::LateUpdate), 1);
  EXPECT_EQ(FramesOf(EndOfFrame(), Phase::EndOfFrame), 1);
  EXPECT_EQ(FramesOf(EndOfFrame(), Phase::Draw), 2);
  // Half a second is 15 frames of 1/30. At half speed game time needs 30, while real time still
  // needs 15.
  EXPECT_EQ(FramesOf(Seconds(0.5)), 15);
  game->Clock().SetScale(0.5);
  EXPECT_EQ(FramesOf(Seconds(0.5)), 30);
  EXPECT_EQ(FramesOf(RealSeconds(0.5)), 15);
}

TEST_F(RoutinesTest, WaitsInsideAFrameCountFromThatFrame) {
  std::vector<std::int64_t> frames;
  Lifetime once;
  game->EachFrame(Phase::Update, once, [&] {
    // Ends the listener from inside its first call, so only one routine is started.
    once.Clear();
    game->Start([&]() -> Routine {
      frames.push_back(game->Clock().Frame());
      co_await Frames(1);
      frames.push_back(game->Clock().Frame());
      co_await EndOfFrame();
      frames.push_back(game->Clock().Frame());
      co_await EndOfFrame();
      frames.push_back(game->Clock().Frame());
      co_await Frames(2);
      frames.push_back(game->Clock().Frame());
    });
  });
  game.Frames(10);
  // Begun in the update of frame 1, Frames(1) leads to 2, whose end is still ahead, so EndOfFrame
  // stays in 2. Asked for at that very end, it means the end of 3, and Frames(2) then gives 5.
  EXPECT_EQ(frames, (std::vector<std::int64_t>{1, 2, 2, 3, 5}));
}

TEST_F(RoutinesTest, AConditionThatHoldsDoesNotWait) {
  bool open = true;
  EXPECT_EQ(FramesOf(Until([&open] { return open; })), 0);
  int asked = 0;
  // Asked once immediately and then once a frame, so the fourth question falls in the third frame.
  EXPECT_EQ(FramesOf(Until([&asked] { return ++asked == 4; })), 3);
}

TEST_F(RoutinesTest, OneWaitsForAnotherAndGetsItsError) {
  std::string seen;
  const auto inner = [&](bool fails) -> Routine {
    seen += "a";
    co_await Frames(2);
    if (fails) throw std::runtime_error("Ouch");
    seen += "b";
  };
  game->Start([&]() -> Routine {
    // Going from one routine to the next costs no frame: after two frames "b", "c" and the "a" of
    // the second call all come in one step.
    co_await inner(false);
    seen += "c";
    try {
      co_await inner(true);
    } catch (const std::exception& error) {
      seen += error.what();
    }
    // This error is not caught, so it ends the outer routine and goes to the log.
    co_await inner(true);
    seen += "never";
  });
  EXPECT_EQ(seen, "a");
  game.Frames(2);
  EXPECT_EQ(seen, "abca");
  game.Frames(2);
  EXPECT_EQ(seen, "abcaOucha");
  game.Frames(10);
  EXPECT_EQ(seen, "abcaOucha");
  EXPECT_EQ(game.log.Take(), std::vector<std::string>{"Ouch"});
}

TEST_F(RoutinesTest, AHandleCanBeWaitedFor) {
  const RoutineHandle handle = game->Start([]() -> Routine { co_await Frames(3); });
  EXPECT_EQ(FramesOf(handle), 3);
  // The handle's routine is over by now, and waiting for it takes no time.
  EXPECT_EQ(FramesOf(handle), 0);
}

TEST_F(RoutinesTest, TheyEndWithTheirObjectOrItsDeactivation) {
  const std::vector<std::function<void()>> ends = {
      [&] { actor->Object()->SetActive(false); },
      [&] { actor->Object()->DestroyNow(); },
      [&] { actor->StopRoutines(); },
  };
  for (const auto& end : ends) {
    // A new actor for each round, since the previous end may have destroyed the old one. The
    // functions above read the member and so act on the new one.
    actor = Object::New("Parent/Actor")->Add<Actor>();
    const Ref<Actor> alive = actor;
    bool released = false;
    const RoutineHandle handle = actor->Start([&]() -> Routine {
      const Subscription local([&] { released = true; });
      Lifetime lifetime;
      // The loop has no end of its own, so `released` can only be set when stopping destroys the
      // routine's locals.
      lifetime.Add(local);
      for (;;) co_await Frames(1);
    });
    game.Frames(2);
    // Disabling the component alone doesn't stop its routines.
    actor->SetEnabled(false);
    game.Frames(2);
    EXPECT_TRUE(handle.Running());
    end();
    EXPECT_TRUE(released);
    EXPECT_FALSE(handle.Running());
    game.Frames(2);
  }
}

TEST_F(RoutinesTest, OneThatEndsItsOwnObjectFinishesItsStep) {
  std::string seen;
  const Ref<Object> object = actor->Object();
  actor->Start([&]() -> Routine {
    co_await Frames(1);
    // The running step goes on to its next wait and is not resumed after that.
    object->DestroyNow();
    seen += "still here";
    co_await Frames(1);
    seen += ", never";
  });
  // Declared before Start so that the routine can refer to it and stop itself.
  RoutineHandle handle;
  handle = game->Start([&]() -> Routine {
    co_await Frames(1);
    handle.Stop();
    seen += "!";
    // After a stop, a routine that is waited for doesn't even begin.
    co_await [&]() -> Routine {
      seen += "never";
      co_return;
    }();
  });
  game.Frames(5);
  EXPECT_EQ(seen, "still here!");
  EXPECT_FALSE(object);
}

TEST_F(RoutinesTest, OnAnInactiveObjectNoneBegins) {
  actor->Object()->SetActive(false);
  EXPECT_FALSE(actor->Start([this]() -> Routine {
    actor->seen = "begun";
    co_return;
  }));
  EXPECT_EQ(actor->seen, "");
  // The refusal is logged; taking the line keeps the log watch from failing the test.
  EXPECT_EQ(game.log.Take().size(), 1u);
}

TEST_F(RoutinesTest, ErrorsAreLoggedWithTheObjectsPath) {
  const RoutineHandle handle = actor->Start([]() -> Routine {
    co_await Frames(1);
    // The condition throws when it is asked, which counts as an error of the waiting routine.
    co_await Until([]() -> bool { throw std::runtime_error("No answer"); });
  });
  game.Frames(3);
  EXPECT_FALSE(handle.Running());
  EXPECT_EQ(game.log.Take(), std::vector<std::string>{"Actor: No answer"});
}

TEST_F(RoutinesTest, StreamsAreWaitedFor) {
  const Subject<std::string> source;
  std::string seen;
  game->Start([&]() -> Routine {
    seen += co_await First(source);
    seen += co_await First(Just(std::string("b")));
    co_await Finished(source);
    try {
      co_await First(Fail<int>(std::runtime_error("d")));
    } catch (const std::exception& error) {
      seen += error.what();
    }
  });
  game.Frames(2);
  source.Next("a");
  source.Next("ignored");
  // A value doesn't resume the routine on the spot; it is kept until the next frame. Just has its
  // value ready, so "b" follows "a" in that same frame.
  EXPECT_FALSE(seen.ends_with("a"));
  game.Frames(1);
  EXPECT_EQ(seen, "ab");
  source.Next("ignored");
  source.Complete();
  game.Frames(1);
  EXPECT_EQ(seen, "abd");
}

TEST_F(RoutinesTest, ARoutineCanBeAStream) {
  const Observable<int> count = FromRoutine<int>([](Observer<int> observer) -> Routine {
    for (int i = 1; i < 4; ++i) {
      observer.Next(i);
      co_await Frames(1);
    }
  });
  int sum = 0;
  bool completed = false;
  count.Subscribe([&](int i) { sum += i; }, [] {}, [&] { completed = true; });
  Subscription cancelled = count.Subscribe([&](int i) { sum += 100 * i; });
  cancelled.End();
  game.Frames(2);
  // Each subscription runs a routine of its own. Both got 1 at once, making 1 + 100; the second
  // was then cancelled, and two frames added 2 and 3.
  EXPECT_EQ(sum, 106);
  EXPECT_FALSE(completed);
  // Completion comes when the routine returns, one wait after the last value.
  game.Frames(1);
  EXPECT_TRUE(completed);
}

}  // namespace
