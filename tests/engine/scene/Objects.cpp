/*
 * Follows objects and components through their lives: creation, switching on and off, destruction,
 * order among siblings, searching and copying. Witness notes each hook in the Diary singleton as a
 * line like "P:enabled" and then runs the action that a test has set for that very line, so tests
 * can act from inside a hook. Take empties the diary, which means that each expectation covers
 * only what happened since the previous Take. Diary and actions belong to the fixture's game and
 * don't carry over from test to test.
 */
#include "engine/scene/Object.h"

#include <functional>

#include "engine/base/Text.h"
#include "tests/engine/scene/TestGame.h"

using namespace Engine;

namespace {

// What happened, in order.
struct Diary {
  std::vector<std::string> lines;
  // Gives an empty string when nothing was noted, which tests use to show that no hook ran.
  std::string Take() { return Join(std::exchange(lines, {}), " "); }
};

class Witness : public Component {
 public:
  // What the test does inside a hook.
  static void During(const std::string& hook, std::function<void(Witness&)> action) {
    // The key is the full diary line, such as "A:update". A second call for the same key replaces
    // the action, so tests pass an empty function to switch one off.
    Single<Actions>()[hook] = std::move(action);
  }

  int updates = 0;

 protected:
  void OnCreated() override { Note("created"); }
  void OnEnabled() override { Note("enabled"); }
  void OnStart() override { Note("start"); }
  void OnDisabled() override { Note("disabled"); }
  void OnDestroyed() override { Note("destroyed"); }
  void OnFocusChanged(bool focused) override { Note(focused ? "focused" : "blurred"); }

 private:
  // A type of its own, since singletons are told apart by type.
  struct Actions : OrderedMap<std::string, std::function<void(Witness&)>> {};

  void OnUpdate() override {
    ++updates;
    Note("update");
  }

  void Note(const std::string& hook) {
    const std::string line = Object()->Name() + ":" + hook;
    // Noted before the action runs, so that hooks caused by the action come later in the diary.
    // The line is made first of all because the action may destroy the object.
    Single<Diary>().lines.push_back(line);
    if (const auto* action = Single<Actions>().Find(line)) (*action)(*this);
  }
};

class Idle : public Component {};

struct ObjectsTest : testing::Test {
  BareGame game;
  std::string Take() { return Single<Diary>().Take(); }

  // Parent with a child, not placed yet.
  Object* Tree(const std::string& parent = "P", const std::string& child = "C") {
    // Hooks stay silent for a template and everything below it until SetParent places it, so a
    // test can still change the tree before it comes to life.
    Object* object = Object::NewTemplate(parent);
    object->Add<Witness>();
    Object::New(child, object)->Add<Witness>();
    return object;
  }
};

TEST_F(ObjectsTest, ATreeComesToLifeParentsFirstAndHookByHook) {
  Object* tree = Tree();
  EXPECT_EQ(Take(), "");
  tree->SetParent(nullptr);
  // All of the tree is created before any of it is enabled, so OnEnabled can rely on components
  // further down.
  EXPECT_EQ(Take(), "P:created C:created P:enabled C:enabled");
  game.Frames();
  EXPECT_EQ(Take(), "P:start C:start P:update C:update");
  tree->Destroy();
  EXPECT_EQ(Take(), "");
  // Destroy only marks the tree: both still get this frame's update, and the teardown comes at its
  // end, parents first again.
  game.Frames();
  EXPECT_EQ(Take(), "P:update C:update P:disabled C:disabled P:destroyed C:destroyed");
}

TEST_F(ObjectsTest, WhatIsInactiveFromTheStartIsCreatedWhenItIsShown) {
  Object* tree = Tree();
  tree->Child(0)->SetActive(false);
  tree->SetParent(nullptr);
  game.Frames();
  EXPECT_EQ(Take(), "P:created P:enabled P:start P:update");
  // Creation was put off, not skipped. It happens inside this call, and only the first time: the
  // next switching gives just disabled and enabled.
  tree->Child(0)->SetActive(true);
  EXPECT_EQ(Take(), "C:created C:enabled");
  tree->Child(0)->SetActive(false);
  tree->Child(0)->SetActive(true);
  EXPECT_EQ(Take(), "C:disabled C:enabled");

  Object* neverShown = Tree("N", "M");
  neverShown->SetActive(false);
  neverShown->SetParent(nullptr);
  // What was never created gets no disabled or destroyed hook either.
  neverShown->DestroyNow();
  EXPECT_EQ(Take(), "");
}

TEST_F(ObjectsTest, AComponentsOwnSwitchCallsHooksOnlyWhenSomethingChanges) {
  Witness* witness = Object::New("A")->Add<Witness>();
  Take();
  witness->SetEnabled(true);
  EXPECT_EQ(Take(), "");
  // The switch has already changed when the hook runs.
  Witness::During("A:disabled", [](Witness& w) { EXPECT_FALSE(w.Enabled()); });
  witness->SetEnabled(false);
  witness->SetEnabled(false);
  game.Frames();
  EXPECT_EQ(Take(), "A:disabled");
  Witness::During("A:disabled", [](Witness&) {});
  witness->Object()->SetActive(false);
  // The object is inactive, so the component's own switch alone calls nothing; both must be on.
  witness->SetEnabled(true);
  EXPECT_EQ(Take(), "");
  witness->Object()->SetActive(true);
  // OnStart waited all this time, because no frame had yet passed with the component enabled.
  game.Frames();
  EXPECT_EQ(Take(), "A:enabled A:start A:update");
}

TEST_F(ObjectsTest, InsideItsCreationAComponentIsNotYetEnabled) {
  Witness::During("P:created", [](Witness& w) {
    EXPECT_FALSE(w.ActiveAndEnabled());
    // Switching off here cancels the coming OnEnabled, and with no enabled there is no disabled.
    w.SetEnabled(false);
  });
  Witness::During("C:created", [](Witness& w) {
    w.Object()->SetActive(false);
    // Off and on again during creation still leads to a single enabled hook, not two.
    w.Object()->SetActive(true);
  });
  Tree()->SetParent(nullptr);
  EXPECT_EQ(Take(), "P:created C:created C:enabled");
}

TEST_F(ObjectsTest, WhatIsDestroyedStaysUntilTheEndOfTheFrame) {
  Object* parent = Object::New("Parent");
  // Ref turns empty when its target is gone, so the test can ask about objects whose plain
  // pointers would dangle.
  const Ref<Witness> witness = Object::New("Child", parent)->Add<Witness>();
  const Ref<Object> object = witness->Object();
  bool ended = false;
  witness->Lifetime().OnEnd([&] {
    ended = true;
    // Lifetimes end while the component can still be reached.
    EXPECT_TRUE(witness);
  });
  object->Destroy();
  // The parent lets go at once, while the object still knows its path and references to it hold
  // until the frame is over.
  EXPECT_EQ(parent->ChildCount(), 0);
  EXPECT_TRUE(object->Destroyed());
  EXPECT_EQ(object->Path(), "Parent/Child");
  EXPECT_FALSE(ended);
  game.Frames();
  EXPECT_TRUE(ended);
  EXPECT_FALSE(object);
  EXPECT_FALSE(witness);
}

TEST_F(ObjectsTest, DestroyNowIsDoneWhenItReturns) {
  const Ref<Witness> witness = Object::New("A")->Add<Witness>();
  Take();
  Witness::During("A:update", [&](Witness& w) {
    // The disabled and destroyed hooks run inside this call, in the middle of the component's own
    // update, and references are empty right after it. The second frame shows that no update
    // follows.
    w.Object()->DestroyNow();
    EXPECT_FALSE(witness);
    ++w.updates;  // its memory is good until the end of the frame
  });
  game.Frames(2);
  EXPECT_EQ(Take(), "A:start A:update A:disabled A:destroyed");
}

// Each hook does each of these to the tree around it; the sanitizers watch.
TEST_F(ObjectsTest, EverythingIsAllowedInsideEveryHook) {
  // With 12 actions, 6 hooks and 3 objects there are 216 rounds, each with a new tree.
  const std::vector<std::function<void(Witness&)>> actions = {
      [](Witness& w) { w.Object()->Destroy(); },
      [](Witness& w) { w.Object()->DestroyNow(); },
      [](Witness& w) {
        if (Object* parent = w.Object()->Parent()) parent->DestroyNow();
      },
      [](Witness& w) { w.Object()->SetActive(!w.Object()->Active()); },
      [](Witness& w) {
        if (Object* parent = w.Object()->Parent()) parent->SetActive(!parent->Active());
      },
      [](Witness& w) { w.SetEnabled(!w.Enabled()); },
      [](Witness& w) { w.Destroy(); },
      [](Witness& w) { w.Object()->Add<Idle>(); },
      [](Witness& w) { Object::New("New", w.Object())->Add<Idle>(); },
      [](Witness& w) { w.Object()->SetParent(nullptr); },
      [](Witness& w) { w.Object()->SetAsFirstSibling(); },
      [](Witness& w) {
        // The name check keeps a copy from being copied again.
        if (w.Object()->Name() != "New") w.Object()->Copy()->SetName("New");
      },
  };
  for (const char* hook : {"created", "enabled", "start", "update", "disabled", "destroyed"}) {
    for (const char* who : {"P", "C", "D"}) {
      for (const auto& action : actions) {
        const std::string moment = std::string(who) + ":" + hook;
        int calls = 0;
        Witness::During(moment, [&](Witness& w) {
          // Acts only the first time, since many actions bring about the same hook again, as a
          // copy or a switch does, and would go on without end.
          if (++calls == 1) action(w);
        });
        Object* tree = Tree();
        Object::New("D", tree)->Add<Witness>();
        // The action may destroy the tree, so from here on only the reference can tell whether it
        // is still there.
        const Ref<Object> root = tree;
        tree->SetParent(nullptr);
        game.Frames(2);
        if (root) root->Destroy();
        game.Frames(2);
        EXPECT_GE(calls, 1) << moment;
        EXPECT_FALSE(root);
        // The action set above refers to `calls`, which ends with this round, so it must be
        // replaced before then.
        Witness::During(moment, [](Witness&) {});
        // Actions can leave copies and moved objects at the top. The loop walks a copy of the list
        // because Destroy changes the list itself.
        for (Object* left : std::vector<Object*>(game->Scenes().Active().Roots())) left->Destroy();
        game.Frames();
        EXPECT_TRUE(game->Scenes().Active().Roots().empty());
      }
    }
  }
}

TEST_F(ObjectsTest, WhatEscapesFromAHookIsLoggedWithItsPlaceAndEndsOnlyThatCall) {
  Witness::During("C:enabled", [](Witness&) { throw std::runtime_error("Ouch"); });
  // Using an empty Ref throws, and the message names the missing type.
  Witness::During("C:update", [](Witness&) { Ref<Object>()->Name(); });
  Tree()->SetParent(nullptr);
  game.Frames();
  // The failed OnEnabled costs the component nothing: it is still started and updated.
  EXPECT_EQ(Take(), "P:created C:created P:enabled C:enabled P:start C:start P:update C:update");
  EXPECT_EQ(game.log.Take(), (std::vector<std::string>{"P/C: Ouch", "P/C: missing reference to Engine::Object"}));
}

TEST_F(ObjectsTest, EnabledLifetimesEndWithEachDisabling) {
  Witness* witness = Object::New("A")->Add<Witness>();
  int ended = 0;
  witness->EnabledLifetime().OnEnd([&] { ++ended; });
  witness->SetEnabled(false);
  EXPECT_EQ(ended, 1);
  // While the component is disabled its lifetime is already over, so the callback runs at once.
  witness->EnabledLifetime().OnEnd([&] { ++ended; });
  EXPECT_EQ(ended, 2);
  witness->SetEnabled(true);
  witness->EnabledLifetime().OnEnd([&] { ++ended; });
  witness->Object()->ActiveLifetime().OnEnd([&] { ++ended; });
  EXPECT_EQ(ended, 2);
  // Deactivating the object ends both the component's lifetime and the object's, hence 2 + 2.
  witness->Object()->SetActive(false);
  EXPECT_EQ(ended, 4);

  // Enabled again from inside: what is new stays.
  witness->Object()->SetActive(true);
  // The disabling is still under way when the hook enables the component again. It may end only
  // the lifetime that was current before, not the one that OnEnabled gets.
  Witness::During("A:disabled", [](Witness& w) { w.SetEnabled(true); });
  bool newOneEnded = false;
  Witness::During("A:enabled", [&](Witness& w) { w.EnabledLifetime().OnEnd([&] { newOneEnded = true; }); });
  witness->SetEnabled(false);
  EXPECT_TRUE(witness->ActiveAndEnabled());
  EXPECT_FALSE(newOneEnded);
  witness->Object()->DestroyNow();
  EXPECT_TRUE(newOneEnded);
}

TEST_F(ObjectsTest, ChildrenKeepTheirOrderAndCanBeMoved) {
  Object* parent = Object::New("Parent");
  for (const char* name : {"A", "B", "C", "D"}) Object::New(name, parent);
  const auto order = [&] {
    std::string names;
    for (const Object* child : parent->Children()) names += child->Name();
    return names;
  };
  parent->FindChild("D")->SetSiblingIndex(1);
  EXPECT_EQ(order(), "ADBC");
  parent->FindChild("A")->SetAsLastSibling();
  EXPECT_EQ(order(), "DBCA");
  // An index beyond the end is clamped, so B becomes the last.
  parent->FindChild("B")->SetSiblingIndex(99);
  EXPECT_EQ(order(), "DCAB");
  EXPECT_EQ(parent->FindChild("A")->SiblingIndex(), 2);

  Object* inner = Object::New("Inner", parent->FindChild("A"));
  EXPECT_EQ(parent->FindChild("A/Inner"), inner);
  EXPECT_EQ(parent->FindBelow("Inner"), inner);
  // A move below its own descendant would close a loop, so it is refused.
  EXPECT_THROW(parent->SetParent(inner), std::invalid_argument);
}

TEST_F(ObjectsTest, AreFoundByClassOrInterface) {
  Object* parent = Object::New("Parent");
  Witness* upper = parent->Add<Witness>();
  Object* middle = Object::New("Middle", parent);
  Object* hidden = Object::New("Hidden", middle);
  Witness* lower = hidden->Add<Witness>();
  hidden->SetActive(false);

  EXPECT_EQ(middle->GetUpward<Witness>(), upper);
  // The search begins at the object itself but passes over inactive ones unless told otherwise, so
  // `lower` is skipped and `upper` found.
  EXPECT_EQ(hidden->GetUpward<Witness>(), upper);
  EXPECT_EQ(hidden->GetUpward<Witness>(true), lower);
  EXPECT_EQ(middle->GetDownward<Witness>(), nullptr);
  // Asking for a base class finds derived components too.
  EXPECT_EQ(middle->GetDownward<Component>(true), lower);
  EXPECT_EQ(FindAll<Witness>().size(), 1u);
  EXPECT_EQ(FindAll<Witness>(true).size(), 2u);
  EXPECT_EQ(FindFirst<Idle>(true), nullptr);
}

struct Link {
  Ref<Object> object;
  Ref<Component> component;
  // FIELDS names what a copy takes along. In Linked, `unnamed` is left out and so falls back to
  // its initial 0.
  FIELDS(Link, void, object, component)
};

class Linked : public Component {
 public:
  std::string text;
  std::vector<Link> links;
  Nested<Link> nested;
  int unnamed = 0;
  FIELDS(Linked, Component, text, links, nested)
};

TEST_F(ObjectsTest, ReferencesInsideACopyPointIntoTheCopy) {
  Object* outside = Object::New("Outside");
  Object* original = Object::New("Original");
  Object* child = Object::New("Child", original);
  child->SetActive(false);
  child->tag = "mark";
  Linked* linked = original->Add<Linked>();
  linked->text = "hello";
  linked->unnamed = 5;
  // One link points into the tree that is copied and one outside it: the first must lead to the
  // copy's own child, the second must stay as it is.
  linked->links = {{child, linked}, {outside, nullptr}};
  linked->nested = Link{original, nullptr};
  linked->SetEnabled(false);

  // Copies the whole object with its children and returns the component that matches the one
  // given.
  Linked* copy = Copy(*linked);
  ASSERT_NE(copy, linked);
  EXPECT_EQ(copy->text, "hello");
  EXPECT_EQ(copy->unnamed, 0);
  EXPECT_FALSE(copy->Enabled());
  EXPECT_EQ(copy->links[0].object.Get(), copy->Object()->Child(0));
  EXPECT_EQ(copy->links[0].component.Get(), copy);
  EXPECT_EQ(copy->links[1].object.Get(), outside);
  EXPECT_EQ(copy->nested->object.Get(), copy->Object());
  EXPECT_FALSE(copy->Object()->Child(0)->Active());
  EXPECT_EQ(copy->Object()->Child(0)->tag, "mark");
  EXPECT_EQ(linked->links[0].object.Get(), child);
}

TEST_F(ObjectsTest, TheApplicationsFocusIsToldOnce) {
  Object::New("A")->Add<Witness>();
  Take();
  // The game counts as focused from the beginning, so this changes nothing and calls no hook.
  game->SetFocus(true);
  game->SetFocus(false);
  game->SetFocus(false);
  EXPECT_EQ(Take(), "A:blurred");
}

}  // namespace
