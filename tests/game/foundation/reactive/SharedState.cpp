/*
 * Checks state that several parts of the game share: singletons emptied at logout, variables read
 * from asset files, selections that follow a list, models handed down to views, and operators
 * steered by flags. Most tests subscribe first, then change the source and compare the whole
 * sequence heard, so a missing, doubled or misplaced value fails as much as a wrong one. Where
 * timing matters, game.Frames() moves the game on by hand.
 */
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "game/foundation/reactive/ModelHolder.h"
#include "game/foundation/reactive/Operators.h"
#include "game/foundation/reactive/ReactiveSingleton.h"
#include "game/foundation/reactive/ReactiveVariables.h"
#include "game/foundation/settings/Connection.h"
#include "tests/support/GameTest.h"

namespace {

using testing::ElementsAre;

// Drop() calls the base first and then clears its own field; a singleton with more fields has to
// clear them here too. The using line makes Disposables() public for the test.
struct Account : ReactiveSingleton {
  Account() : ReactiveSingleton(true) {}
  void Drop() override {
    ReactiveSingleton::Drop();
    name.clear();
  }
  using ReactiveSingleton::Disposables;
  std::string name;
};

TEST(ReactiveSingleton, ForgetsAtEveryLogout) {
  GameTest game;
  Account& account = Single<Account>();
  // The second round uses the same reference, so the object outlives a logout, and endings
  // registered after the first logout must run at the next one.
  for (int i = 0; i < 2; ++i) {
    account.name = "Ada";
    bool ended = false;
    account.Disposables().OnEnd([&] { ended = true; });
    Connection::LogoutSubject().Next();
    EXPECT_EQ(account.name, "");
    EXPECT_TRUE(ended);
  }
}

// A single variable takes its initialValue just when useInitialValue is set, so "page" starts at 0
// and not at 3. The collection needs no such flag for its values.
TEST(ReactiveVariables, StartAsTheirFilesSay) {
  GameTest game;
  game.AddAsset("shared", R"(<assets>
    <StringReactiveVariable name="search" useInitialValue="true" initialValue="Par"/>
    <IntReactiveVariable name="page" initialValue="3"/>
    <IntReactiveCollectionVariable name="pages" initialValues="1, 2"/>
  </assets>)");
  EXPECT_EQ(Engine::FindAsset<StringReactiveVariable>("shared/search")->Value(), "Par");
  EXPECT_EQ(Engine::FindAsset<IntReactiveVariable>("shared/page")->Value(), 0);
  using Roraroze::ReactiveVariables::IntReactiveCollectionVariable;
  EXPECT_EQ(Engine::FindAsset<IntReactiveCollectionVariable>("shared/pages")->Count(), 2u);
}

struct Member {
  int id = 0;
  std::string name;
  FIELDS(Member, void, id, name)
};
// A second model type, for a holder whose listeners wait for a Member.
struct Guest {
  int id = 0;
  FIELDS(Guest, void, id)
};

// The replacement brings new objects, so the selection has to be matched by id: it goes from Bo to
// Bob, both with id 2. Once that item leaves the list, the selection is null.
TEST(SelectedItem, FollowsTheSameItemThroughTheList) {
  GameTest game;
  ReactiveCollectionVariable<Ptr<Member>> members;
  members.AddRange({Make<Member>(Member{1, "Ada"}), Make<Member>(Member{2, "Bo"})});
  SelectedItem<Ptr<Member>> selected;
  Lifetime lifetime;
  selected.SetSelection(members.Collection()[1]);
  selected.LinkToReactiveCollection(lifetime, members.Collection());

  members.Replace({Make<Member>(Member{2, "Bob"}), Make<Member>(Member{3, "Cy"})});
  EXPECT_EQ(selected.Value()->name, "Bob");
  members.RemoveAt(0);
  EXPECT_EQ(selected.Value(), nullptr);
}

// The selected item serves to find the one in the list, and its own stale name is never told.
// While the list has no match, observers get a default Member, hence the empty names at both ends.
TEST(SelectedItem, IsReadAsTheListHasIt) {
  GameTest game;
  SelectableReactiveCollectionVariable<Member> members;
  std::vector<std::string> names;
  Lifetime lifetime;
  members.SetSelectedItem({2, "an old name"});
  members.SelectedItemObservable() | Subscribe(lifetime, [&](const Member& member) { names.push_back(member.name); });
  members.AddRange({{2, "Bo"}});
  members.ClearSelectedItem();
  EXPECT_THAT(names, ElementsAre("", "Bo", ""));
}

// The order of the fields matters: the game comes first, and view needs holder's object as its
// parent.
class ModelHolders : public testing::Test {
 protected:
  GameTest game;
  ModelHolder* holder = Engine::Object::New("Card")->Add<ModelHolder>();
  Engine::Object* view = Engine::Object::New("Name", holder->Object());
  Component* component = view->Add<ModelHolder>();
  Lifetime lifetime;
};

TEST_F(ModelHolders, HandTheirModelToTheViewsBelow) {
  // Without a holder of its own, the view has to find the one on its parent. Setting the same
  // model twice is told once, and the Guest doesn't get past the cast and NotNull().
  component->Destroy();
  game.Frames(1);
  const Engine::Object* const below = view;
  std::vector<std::string> names;
  GetModelHolder(below).Cast<Member>().ModelObservable() | NotNull() |
      Subscribe(lifetime, [&](const Ptr<Member>& member) { names.push_back(member->name); });
  const auto ada = Make<Member>(Member{1, "Ada"});
  holder->SetModel(ada);
  holder->SetModel(ada);
  holder->SetModel(Make<Guest>());
  holder->SetModel(Make<Member>(Member{2, "Bo"}));
  EXPECT_THAT(names, ElementsAre("Ada", "Bo"));
}

// Three models are set before a frame passes, so ids 1 and 2 are skipped and just 3 is heard.
TEST_F(ModelHolders, TellOnlyTheLastModelOfAFrame) {
  std::vector<int> ids;
  GetModelObservableNotNull<Member>(component, OnlyOncePerFrame::Yes) |
      Subscribe(lifetime, [&](const Ptr<Member>& member) { ids.push_back(member->id); });
  for (int id = 1; id <= 3; ++id) GetModelHolder(component).SetModel(Make<Member>(Member{id, ""}));
  game.Frames(1);
  EXPECT_THAT(ids, ElementsAre(3));
}

TEST_F(ModelHolders, AreMissedLoudly) { EXPECT_THROW(GetModelHolder(Engine::Object::New("Alone")), MissingReference); }

TEST(Operators, SwitchAndDelayByFlags) {
  GameTest game;
  Property<bool> isOpen(false);
  Subject<int> scroll;
  std::vector<int> heard;
  Lifetime lifetime;
  // While closed, 1 and 3 are dropped. While open, 10 is above 9 and waits for a frame, so 2
  // overtakes it.
  isOpen | SwitchWhenTrue(scroll) | DelayIf([](int value) { return value > 9; }, Engine::Frames(1)) |
      Subscribe(lifetime, [&](int value) { heard.push_back(value); });
  scroll.Next(1);
  isOpen.SetValue(true);
  scroll.Next(10);
  scroll.Next(2);
  game.Frames(1);
  isOpen.SetValue(false);
  scroll.Next(3);
  EXPECT_THAT(heard, ElementsAre(2, 10));
}

TEST(Operators, CombineFlags) {
  Property<bool> a(false);
  Property<bool> b(false);
  std::string heard;
  Lifetime lifetime;
  // Tells the present state on subscribing and again at each change of a flag, even if the result
  // stays true. That is why three plus signs stand between the two minus signs.
  Any({a, b}) | SubscribeWithTwoActions(
                    lifetime, [&] { heard += "+"; }, [&] { heard += "-"; });
  b.SetValue(true);
  a.SetValue(true);
  b.SetValue(false);
  a.SetValue(false);
  EXPECT_EQ(heard, "-+++-");
}

}  // namespace
