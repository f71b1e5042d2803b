/*
 * Lets components do random things to each other from inside their own hooks, to show that the
 * scene survives any mix of creating, copying, moving, disabling and destroying. One Dice, shared
 * through Single, supplies all decisions and the nesting depth, so a seed decides the course of a
 * run. The test keeps at least ten components alive and plays 1000 frames for each of ten seeds.
 */
#include "engine/base/Random.h"
#include "engine/scene/Waiting.h"
#include "tests/engine/scene/TestGame.h"

using namespace Engine;

namespace {

struct Dice {
  std::uint32_t state = 1;
  int Roll(int sides) {
    // The unsigned state wraps around without harm. The roll uses the upper 16 bits, as the low
    // ones of such a generator repeat quickly.
    state = state * 1664525 + 1013904223;
    return static_cast<int>((state >> 16) % static_cast<std::uint32_t>(sides));
  }
  int depth = 0;
};

// Does something to anybody in each of its hooks.
class Chaos : public Component {
 public:
  // However it came to its end, a component must have been switched off before it is destroyed.
  ~Chaos() override { EXPECT_FALSE(ActiveAndEnabled()); }

  void Act() {
    Dice& dice = Single<Dice>();
    // Actions trigger hooks that act again, so at most five may be nested; a third of the rolls do
    // nothing.
    if (dice.depth > 4 || dice.Roll(3) == 0) return;
    ++dice.depth;
    const std::vector<Chaos*> all = FindAll<Chaos>(true);
    Chaos* other = all.empty() ? this : all[static_cast<std::size_t>(dice.Roll(static_cast<int>(all.size())))];
    Engine::Object& object = *other->Object();
    switch (dice.Roll(16)) {
      case 0: object.Destroy(); break;
      case 1: object.DestroyNow(); break;
      case 2: object.SetActive(!object.Active()); break;
      case 3: other->SetEnabled(!other->Enabled()); break;
      case 4:
        // Neither object may stand above the other, or the tree would become a loop.
        if (!object.IsChildOf(Object()) && !Object()->IsChildOf(&object)) object.SetParent(Object(), dice.Roll(2) == 0);
        break;
      case 5: object.SetParent(nullptr); break;
      case 6:
        if (all.size() < 100) Engine::Object::New("New", &object)->Add<Chaos>();
        break;
      case 7:
        // A copy brings the whole subtree along, so its limit is lower than the one for single new
        // objects.
        if (all.size() < 50) object.Copy(dice.Roll(2) ? Object() : nullptr, dice.Roll(2) == 0);
        break;
      case 8: other->Destroy(); break;
      case 9:
        if (object.Components().size() < 5) object.Add<Chaos>();
        break;
      case 10:
        if (object.ActiveInHierarchy())
          other->Start([other]() -> Routine {
            for (;;) {
              other->Act();
              // This wait may be 0 frames, but the one for the end of the frame makes each round
              // pause.
              co_await Frames(Single<Dice>().Roll(3));
              other->Act();
              co_await EndOfFrame();
            }
          });
        break;
      case 11: other->StopRoutines(); break;
      case 12: other->Lifetime().OnEnd([other] { other->Act(); }); break;
      case 13: other->EnabledLifetime().OnEnd([other] { other->Act(); }); break;
      case 14:
        // The object can stay active after this component is gone, so a plain pointer would not do
        // as in the two cases above.
        object.ActiveLifetime().OnEnd([one = Ref<Chaos>(other)] {
          if (one) one->Act();
        });
        break;
      case 15: object.SetSiblingIndex(dice.Roll(5)); break;
    }
    --dice.depth;
  }

 protected:
  void OnCreated() override { Act(); }
  void OnEnabled() override { Act(); }
  void OnStart() override { Act(); }
  void OnDisabled() override { Act(); }
  void OnDestroyed() override { Act(); }
  void OnChildrenChanged() override {
    // Moves, copies and new objects lead here often, so only one call in eight acts.
    if (Single<Dice>().Roll(8) == 0) Act();
  }

 private:
  void OnUpdate() override { Act(); }
  void OnLateUpdate() override { Act(); }
};

TEST(Scene, SurvivesWhateverHooksDo) {
  for (std::uint32_t seed = 1; seed <= 10; ++seed) {
    BareGame game;
    Single<Dice>().state = seed * 7919;
    for (int frame = 0; frame < 1000; ++frame) {
      while (FindAll<Chaos>(true).size() < 10) Object::New("A")->Add<Chaos>();
      game.Frames();
    }
    // Depth 100 is over the limit, so hooks called while the game is taken down no longer act.
    Single<Dice>().depth = 100;  // enough
    game.log.Take();             // routines that inactive objects refused
  }
}

}  // namespace
