#include "engine/scene/Game.h"

#include <sanitizer/allocator_interface.h>

#include "engine/base/Text.h"
#include "engine/rx/Observable.h"
#include "engine/scene/Door.h"
#include "engine/scene/SceneSingle.h"
#include "tests/engine/scene/TestGame.h"

using namespace Engine;

namespace {

struct Journal {
  std::string text;
};

class Hooks : public Component {
 protected:
  void OnStart() override { Single<Journal>().text += "start "; }

 private:
  void OnFixedStep() override { Single<Journal>().text += "fixed "; }
  void OnUpdate() override { Single<Journal>().text += "update "; }
  void OnLateUpdate() override { Single<Journal>().text += "late "; }
};

class Quiet : public Component {
 public:
  int updates = 0;

 private:
  void OnUpdate() override { ++updates; }
};

TEST(Game, AFrameHasItsOrder) {
  BareGame game;
  Object::New("A")->Add<Hooks>();
  // The reference stays good for the whole test because the singleton lives as long as the game;
  // the text is cleared between frames, not replaced.
  std::string& text = Single<Journal>().text;
  Lifetime lifetime;
  const char* names[] = {"input", "fixed'", "update'", "routines'", "late'", "layout", "draw", "end'"};
  // Listeners are added from the last phase back to the first, so the order in the text can't come
  // from the order of adding. The index is cast to Phase, so `names` must follow the order of its
  // values. A trailing ' marks a listener where a hook or routine writes a similar word.
  for (int i = 7; i >= 0; --i)
    game->EachFrame(static_cast<Phase>(i), lifetime, [&, i] { text += names[i] + std::string(" "); });
  game->Start([&]() -> Routine {
    co_await Frames(1);
    text += "routine ";
    co_await EndOfFrame();
    text += "end ";
  });
  // The numbers of fixed steps fit a step of 0.02: 0.03 gives one and leaves 0.01, then 0.01 +
  // 0.05 gives three. The last frame of 0.001 is too short for another.
  game->Frame(0.03);
  EXPECT_EQ(text, "input start fixed fixed' update update' routine routines' late late' layout draw end end' ");
  text.clear();
  game->Frame(0.05);
  EXPECT_EQ(text, "input fixed fixed' fixed fixed' fixed fixed' update update' routines' late late' layout draw end' ");
  text.clear();
  lifetime.Clear();
  game->Frame(0.001);
  EXPECT_EQ(text, "update late ");
}

// Global because the hook below is a plain function pointer and its lambda can't capture anything.
int allocations = 0;

TEST(Game, AFrameInWhichNothingChangesTakesNoMemory) {
  BareGame game;
  for (int i = 0; i < 20; ++i) Object::New("A")->Add<Quiet>();
  game->Start([]() -> Routine { co_await Until([] { return false; }); });
  game->Start([]() -> Routine { co_await Seconds(1000); });
  Lifetime lifetime;
  game->EachFrame(Phase::Layout, lifetime, [] {});
  // Lets first starts and growing buffers take their memory before the counting begins.
  game.Frames(3);
  // Nothing here removes the hooks again, so they may touch only what outlives the test.
  __sanitizer_install_malloc_and_free_hooks([](const volatile void*, std::size_t) { ++allocations; },
                                            [](const volatile void*) {});
  allocations = 0;
  // Proves that the hook really counts; without this, the zero below could also mean that it was
  // not installed.
  Object::New("B");
  EXPECT_GT(std::exchange(allocations, 0), 0);
  game.Frames(3);
  EXPECT_EQ(std::exchange(allocations, 0), 0);
}

TEST(Game, TheClocksPassWithItsFrames) {
  BareGame game;
  Clock& clock = game->Clock();
  clock.SetUtcNow(DateTime(2024, 2, 29));
  clock.SetScale(2);
  game->Frame(0.1);
  EXPECT_DOUBLE_EQ(clock.Time(), 0.2);
  EXPECT_DOUBLE_EQ(clock.RealTime(), 0.1);
  // Real time takes the whole minute, while the scaled delta is capped: at scale 2 it would
  // otherwise be 120. UTC follows real time, so 0.1 + 60 seconds give 00:01:00.100.
  game->Frame(60);  // the app was in the background
  EXPECT_DOUBLE_EQ(clock.UnscaledDelta(), 60);
  EXPECT_LT(clock.Delta(), 1);
  EXPECT_EQ(clock.UtcNow(), DateTime(2024, 2, 29, 0, 1, 0, 100));
  EXPECT_EQ(clock.Frame(), 2);
}

struct Lower {};
// Asks for Lower while it is being built, so Lower is complete first and has to be destroyed after
// it. The destructor runs when the game ends and would notice a Lower that was gone or built anew.
struct Upper {
  Lower& lower = Single<Lower>();
  ~Upper() { EXPECT_EQ(&Single<Lower>(), &lower); }  // what it was built on is still there
};
// Needs itself to be built, which must give a logic_error instead of endless recursion.
struct Endless {
  Endless() { Single<Endless>(); }
};

TEST(Game, OwnsItsSingletons) {
  const Lower* first = nullptr;
  {
    BareGame game;
    first = &Single<Upper>().lower;
    EXPECT_EQ(&Single<Lower>(), first);
    EXPECT_THROW(Single<Endless>(), std::logic_error);
    // Left behind on purpose: the second game has to start with a fresh Journal, not with this
    // text.
    Single<Journal>().text = "old";
  }
  EXPECT_FALSE(Game::Running());
  BareGame game;
  EXPECT_EQ(Single<Journal>().text, "");
}

class Manager : public Component {};

TEST(SceneSingle, TheFirstOrTheLatestWins) {
  BareGame game;
  using Managers = SceneSingle<Manager>;
  EXPECT_EQ(Managers::Get(), nullptr);
  Manager* a = Object::New("A")->Add<Manager>();
  // Found by a search, as nothing is registered yet.
  EXPECT_EQ(Managers::Get(), a);
  EXPECT_TRUE(Managers::Register(a, Wins::First));
  Manager* b = Object::New("B")->Add<Manager>();
  EXPECT_FALSE(Managers::Register(b, Wins::First));
  EXPECT_EQ(Managers::Get(), a);
  EXPECT_TRUE(Managers::Register(b, Wins::Latest));
  EXPECT_EQ(Managers::Get(), b);
  // With the registered one gone, Get falls back to searching and finds `a`, which lost its place
  // earlier but still exists.
  b->Object()->DestroyNow();
  EXPECT_EQ(Managers::Registered(), nullptr);
  EXPECT_EQ(Managers::Get(), a);
}

TEST(SceneSingle, AnInactiveCopyOnlyStandsIn) {
  BareGame game;
  Manager* inactive = Object::New("A")->Add<Manager>();
  inactive->Object()->SetActive(false);
  EXPECT_EQ(SceneSingle<Manager>::Get(), inactive);
  Manager* active = Object::New("B")->Add<Manager>();
  // Having been found by Get doesn't make the inactive one the first, so Wins::First still accepts
  // the active one.
  EXPECT_TRUE(SceneSingle<Manager>::Register(active, Wins::First));
  EXPECT_EQ(SceneSingle<Manager>::Get(), active);
}

TEST(Door, AnswersForWhoeverOpenedItLast) {
  Door<std::string(int)> door{"nobody"};
  Lifetime house;
  {
    Lifetime guest;
    door.Open(house, [](int i) { return "house " + std::to_string(i); });
    // This handler ends its own lifetime, and so its own opening, while it runs. The call must
    // still finish and return its text; only the next call goes to the house.
    door.Open(guest, [&](int) {
      guest.Clear();
      return std::string("guest, leaving");
    });
    EXPECT_EQ(door(1), "guest, leaving");
    EXPECT_EQ(door(2), "house 2");
  }
  house.End();
  EXPECT_EQ(door(3), "nobody");
}

struct ScenesTest : testing::Test {
  BareGame game;

  ScenesTest() {
    // Stands in for reading a scene: it fails before making anything, or makes one root, reports
    // half way and takes two frames. The final 1 in the progress is not reported here, so it comes
    // from the scenes themselves.
    game->Scenes().SetReader([](SceneLoad& load) -> Routine {
      if (load.name == "missing") throw std::runtime_error("No such scene");
      // The root goes below `load.objects`, which keeps it out of the current scene while loading
      // goes on.
      Object::New(load.name + " root", load.objects)->Add<Hooks>();
      co_await Frames(1);
      load.progress(0.5f);
      co_await Frames(1);
    });
  }
  std::string Roots() {
    std::string names;
    for (const Scene* scene : game->Scenes().All()) {
      for (const Object* root : scene->Roots()) names += (names.empty() ? "" : ", ") + root->Name();
    }
    return names;
  }
  std::string Progress(const Observable<float>& loading) {
    // Shared with the handlers, because the subscription is not ended here and they may outlive
    // this call.
    auto text = std::make_shared<std::string>();
    loading.Subscribe([text](float f) { *text += WriteNumber(f) + " "; },
                      [text](const std::exception_ptr& error) { *text += Describe(error); },
                      [text] { *text += "done"; });
    // Five frames are more than the reader's two waits, so a load is over by then.
    game.Frames(5);
    return *text;
  }
};

TEST_F(ScenesTest, OneTakesThePlaceOfAllButWhatIsKept) {
  Object::New("old");
  // The call is made on the child, yet its root survives with it.
  Object::New("child", Object::New("kept"))->KeepAcrossScenes();
  std::string notices;
  game->Scenes().Loaded().Subscribe([&](const std::string& name) {
    // Loaded is told only after the new objects have had their OnStart.
    EXPECT_EQ(Single<Journal>().text.substr(0, 6), "start ");
    notices += "+" + name;
  });
  game->Scenes().Unloaded().Subscribe([&](const std::string& name) { notices += "-" + name; });

  const Observable<float> loading = game->Scenes().Load("map");
  // The old scene stays whole until the new one is ready.
  EXPECT_EQ(Roots(), "old, kept");
  EXPECT_EQ(Progress(loading), "0.5 1 done");
  EXPECT_EQ(Roots(), "map root, kept");
  EXPECT_TRUE(game->Scenes().IsLoaded("map"));
  EXPECT_EQ(game->Scenes().Active().Name(), "map");
  EXPECT_EQ(notices, "+map");

  EXPECT_EQ(Progress(game->Scenes().Load("menu", LoadMode::Additive)), "0.5 1 done");
  EXPECT_EQ(Roots(), "map root, menu root, kept");
  // An additive scene joins the others without becoming the active one.
  EXPECT_EQ(game->Scenes().Active().Name(), "map");
}

TEST_F(ScenesTest, OneThatCantBeHadLeavesEverythingAsItWas) {
  Object::New("old");
  EXPECT_EQ(Progress(game->Scenes().Load("missing")), "No such scene");
  EXPECT_EQ(Roots(), "old");
}

TEST_F(ScenesTest, UnloadingWhatIsntLoadedIsDoneAtOnce) {
  Progress(game->Scenes().Load("map"));
  bool done = false;
  // Nothing has to be waited for, so completion comes during Subscribe; a real unloading needs the
  // next frame.
  game->Scenes().Unload("menu").Subscribe([&] { done = true; });
  EXPECT_TRUE(done);
  done = false;
  game->Scenes().Unload("map").Subscribe([&] { done = true; });
  EXPECT_FALSE(done);
  game.Frames();
  EXPECT_TRUE(done);
  EXPECT_EQ(Roots(), "");
  // Even after the last loaded scene is gone, new objects have a scene to go to.
  Object::New("new");
  EXPECT_EQ(Roots(), "new");
}

}  // namespace
