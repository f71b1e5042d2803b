// What screens are put together from, beside their stack.
#include "engine/ui/Pointer.h"
#include "engine/ui/Toggle.h"
#include "game/ui/navigation/Animator.h"
#include "game/ui/navigation/CanvasActivator.h"
#include "game/ui/navigation/Canvases.h"
#include "game/ui/navigation/InputBlocker.h"
#include "game/ui/navigation/ReactiveComponents.h"
#include "game/ui/navigation/SkeletonLoading.h"
#include "game/ui/navigation/TypeWriterEffect.h"
#include "tests/game/ui/navigation/TestScreens.h"

using namespace Virazaz;
using Animation::AnimationEvent;
using Animation::AnimationType;

namespace {

using ScreensTest = TestScreens;

// ---------------------------------------------------------------- Animations

TEST_F(ScreensTest, AnAnimatorOutsideAScreenSaysWhatItLacks) {
  // Announced before Show, since the error may come as soon as the scene is built.
  game.ExpectError("IScreenDisplayer");
  Show("<group><AnimatorComponent/></group>");
  game.Seconds(0.5);
}

TEST_F(ScreensTest, AnAnimationShowsTheScreenAndReportsItsEnd) {
  // The fade runs from 0.2 to 0.5 seconds and is half done at 0.35. The empty variable changes
  // nothing but keeps the animation going for a full second, so at 0.55 the alpha is 1 while the
  // screen still counts as animated, and at 1.15 it is over.
  game.AddAsset("moves",
                "<assets><AlphaAnimationVariable name='fade' delay='0.2' duration='0.3'/>"
                "<EmptyAnimationVariable name='wait' duration='1'/>"
                "<AnimationData name='in' variables='moves/fade, moves/wait'/></assets>");
  Engine::Object& screen = Show(
      "<group alpha='0.6'><ScreenDisplayer element='nav/P'/>"
      "<AnimatorComponent opening='moves/in'/></group>");
  const auto& group = *screen.Get<Engine::Group>();
  Element("P").Open(ScreenLayer::FullScreen, {}, true);
  // The start value applies at once, even during the delay; otherwise the screen would flash at
  // its own alpha of 0.6 first.
  EXPECT_FLOAT_EQ(group.Alpha(), 0);
  game.Seconds(0.35);
  EXPECT_GT(group.Alpha(), 0.2f);
  EXPECT_LT(group.Alpha(), 0.8f);
  game.Seconds(0.2);
  EXPECT_FLOAT_EQ(group.Alpha(), 1);
  EXPECT_TRUE(Element("P").IsCurrentlyInAnimation());
  game.Seconds(0.6);
  EXPECT_FALSE(Element("P").IsCurrentlyInAnimation());

  // Without a description it is over at once, from where the screen was at first.
  Element("P").Close();
  EXPECT_FALSE(Element("P").IsCurrentlyInAnimation());
  EXPECT_FLOAT_EQ(group.Alpha(), 0.6f);
}

TEST_F(ScreensTest, ANewAnimationTakesThePlaceOfTheRunningOne) {
  game.AddAsset("moves",
                "<assets><AnchoredPositionAnimationVariable name='up' endPosition='0 100'/>"
                "<AnimationData name='in' variables='moves/up'/></assets>");
  Engine::Object& object = Show("<object at='center 0 50'/>");
  Engine::Rect& rect = Engine::Rect::Of(object);
  Animation::Animator animator;
  const Ref in = Engine::FindAsset<Animation::AnimationData>("moves/in");
  // Opening and closing use the same movement here, so both start from 50 and lead 100 further, to
  // 150.
  animator.Init(rect, in, in, nullptr);
  bool opened = false;
  bool closed = false;
  std::vector<AnimationEvent> events;
  animator.StateProperty().Subscribe([&](const Animation::AnimationState& state) { events.push_back(state.second); });
  animator.StartOpeningAnimation([&] { opened = true; });
  game.Seconds(0.5);
  animator.StartClosingAnimation([&] { closed = true; });
  // The interrupted animation is undone before the new one starts. If it were not, the closing
  // would set out from somewhere on the way and miss 150.
  EXPECT_FLOAT_EQ(rect.AnchoredPosition().y, 50);
  game.Seconds(1.1);
  EXPECT_FALSE(opened);
  EXPECT_TRUE(closed);
  EXPECT_FLOAT_EQ(rect.AnchoredPosition().y, 150);
  using enum AnimationEvent;
  // The first None is the state at the time of subscribing. The opening is cut off and goes back
  // to None without an End, which is why its callback never runs; only the closing passes through
  // End.
  EXPECT_EQ(events, (std::vector{None, Start, Running, None, Start, Running, End, None}));
}

// ---------------------------------------------------------------- Blocked input

struct BlockerTest : ScreensTest {
  // Puts a canvas below one with the given order and returns the order it has once the handler is
  // added. The canvas is there before the handler, so the handler finds it on its own object.
  int OrderUnder(int order) {
    Engine::Object& parent =
        Show(Format("<canvas ownOrder='true' order='{0}'><object name='Guarded'/></canvas>", order));
    Engine::Object& guarded = *parent.FindChild("Guarded");
    auto* canvas = guarded.Add<Engine::UICanvas>();
    guarded.Add<InputBlockerHandler>();
    return canvas->Order();
  }
};

TEST_F(BlockerTest, ItsCanvasComesAboveAllOthers) {
  // 30000 is the least the canvas gets. Under a higher parent it goes one above, 31000 to 31001,
  // and it stops at 32767, the largest signed 16-bit number, where one more would overflow such a
  // field.
  EXPECT_EQ(OrderUnder(120), 30000);
  EXPECT_EQ(OrderUnder(31000), 31001);
  EXPECT_EQ(OrderUnder(32767), 32767);
}

TEST_F(BlockerTest, EachGuardsItsOwnCanvas) {
  Engine::Object& screen =
      Show("<object at='fill'><canvas name='A' size='100'/><canvas name='B' size='100'/></object>");
  const auto guard = [&](const char* name) { return screen.FindChild(name)->Add<InputBlockerHandler>(); };
  int touchesOutside = 0;
  auto* first = guard("A");
  // Disabling the first handler leaves its blocker idle just when the second one is created. If
  // the two shared it, enabling the first again would mix up whose canvas is guarded.
  first->SetEnabled(false);
  auto* second = guard("B");  // it must not take the idle blocker of the first
  first->SetEnabled(true);
  second->ClickOnBlocker().Subscribe([&] { ++touchesOutside; });
  // From here on only the second handler blocks, so the touch counted below can only be its own.
  first->SetEnabled(false);
  game.Frames(1);

  // Asks what lies under a point near the corner: the blocker if one is up, otherwise nothing.
  const auto blocker = [] { return Single<Engine::Pointers>().At({5, 5}); };
  ASSERT_TRUE(blocker());
  EXPECT_EQ(blocker()->Name(), "InputBlocker");
  game.Tap("InputBlocker").Frames(1);
  EXPECT_EQ(touchesOutside, 1);
  EXPECT_FALSE(blocker());  // a touch takes it away
  // A blocker that a touch has removed can be called back on demand.
  second->Block();
  EXPECT_TRUE(blocker());
  // Destroying the guarded object must take the blocker along, or it would go on catching touches
  // for nobody.
  second->Object()->Destroy();
  game.Frames(1);
  EXPECT_FALSE(blocker());
}

// Looks only at the first object under the tap and takes the button at or above it. Without such a
// button the lookup has nothing to dereference, so the test taps buttons only.
class Swallower : public Component, public IInputModulePreventer {
 public:
  const ReadOnlyProperty<bool>& IsEnabled() const override { return enabled; }
  bool PreventInputs(const std::vector<Engine::Object*>& clicked) override {
    return clicked.front()->GetUpward<Engine::Button>()->Object()->Name() == "Forbidden";
  }
  Property<bool> enabled;
  FIELDS(Swallower, Component)
};
COMPONENT(Swallower)

TEST_F(ScreensTest, APreventerSwallowsTapsWhileItIsEnabled) {
  Engine::Object& screen = Show(
      "<row><Swallower/><PreventableInputModule/>"
      "<button name='Forbidden' text='No'/><button name='Free' text='Yes'/></row>");
  int taps = 0;
  // Both buttons raise the same counter. "Forbidden" gets through while the preventer is off,
  // making 1; once it is on, only "Free" adds to that, making 2.
  for (auto* button : screen.GetAllDownward<Engine::Button>()) button->Clicked().Add([&] { ++taps; });
  game.Tap("Forbidden").Frames(1);
  EXPECT_EQ(taps, 1);
  screen.Get<Swallower>()->enabled.SetValue(true);
  game.TapNow("Forbidden").Tap("Free").Frames(1);
  EXPECT_EQ(taps, 2);
}

// Has no behaviour of its own; the test only watches whether it is enabled.
class Worker : public Component, public ICanvasEnableListener {
  FIELDS(Worker, Component)
};
COMPONENT(Worker)

TEST_F(ScreensTest, BehavioursPauseWhileAnyCanvasAboveThemIsOff) {
  Engine::Object& screen = Show(
      "<object><CanvasActivatorsManager/><canvas name='Outer'><CanvasActivator/>"
      "<canvas name='Inner'><CanvasActivator/><object name='Row'><Worker/></object></canvas></canvas></object>");
  auto& outer = *screen.FindBelow("Outer")->Get<Engine::UICanvas>();
  auto& inner = *screen.FindBelow("Inner")->Get<Engine::UICanvas>();
  const auto works = [&] { return screen.GetDownward<Worker>()->Enabled(); };
  const auto show = [&](Engine::UICanvas& canvas, bool shown) {
    canvas.SetEnabled(shown);
    // The change of a canvas takes frames to reach the components below it.
    game.Frames(2);
  };
  EXPECT_TRUE(works());
  show(outer, false);
  EXPECT_FALSE(works());
  // Switching the inner canvas off and on while the outer one is off must not wake the worker:
  // every canvas above it has to be on.
  show(inner, false);
  show(inner, true);
  EXPECT_FALSE(works());
  show(outer, true);
  EXPECT_TRUE(works());
}

// ---------------------------------------------------------------- Skeletons

using SkeletonLoading::AppendWithSkeleton;
using SkeletonLoading::ReplaceWithSkeleton;
using SkeletonLoading::SkeletonExtensions::SkeletonBuilder;

TEST_F(ScreensTest, ItemsTakeThePlacesOfTheirSkeletons) {
  // Yields three placeholders whatever number it is given, so each list grows by exactly 3 until
  // the reply arrives.
  const SkeletonBuilder<std::string> threeSkeletons = [](int) { return std::vector<std::string>(3, "..."); };
  struct Case {
    std::vector<std::string> before;
    std::vector<std::string> reply;
    std::vector<std::string> after;
  };
  // The replies are shorter than the skeletons, overlap the list, are longer than the skeletons,
  // and are empty. An item that is already listed is not added twice: "a, b" and a reply of "b, c"
  // give "a, b, c".
  const Case cases[] = {
      {{"a", "b"}, {"c", "d"}, {"a", "b", "c", "d"}},
      {{"a", "b"}, {"b", "c"}, {"a", "b", "c"}},
      {{"a"}, {"b", "c", "d", "e", "f"}, {"a", "b", "c", "d", "e", "f"}},
      {{"a"}, {}, {"a"}},
  };
  for (const Case& one : cases) {
    Collection<std::string> list(one.before);
    const Subject<std::vector<std::string>> replies;
    std::vector<std::string> passedOn;
    AppendWithSkeleton(list, false, threeSkeletons, replies).Subscribe([&](const auto& later) { passedOn = later; });
    EXPECT_EQ(list.Count(), one.before.size() + 3);
    replies.Next(one.reply);
    EXPECT_EQ(list.All(), one.after);
    // Only the first reply fills the list. Later ones leave it alone and go on to the subscriber.
    replies.Next({"later"});
    EXPECT_EQ(list.All(), one.after);
    EXPECT_EQ(passedOn, (std::vector<std::string>{"later"}));
  }
}

TEST_F(ScreensTest, AFailureLeavesTheSkeletons) {
  Collection<int> list{1, 2};
  bool failed = false;
  ReplaceWithSkeleton(
      list, [](int) { return std::vector{0}; }, Fail<std::vector<int>>(std::runtime_error("no")))
      .Subscribe([] {}, [&](const std::exception_ptr&) { failed = true; });
  EXPECT_TRUE(failed);
  // The old items 1 and 2 gave way to the skeleton before the failure arrived, and the failure
  // does not bring them back. It is passed on to the subscriber, who has to deal with it.
  EXPECT_EQ(list.All(), std::vector{0});
}

TEST_F(ScreensTest, ASkeletonCoversTheMarkedPartsInLayers) {
  game.AddAsset("grey", "<SkeletonElementConfig color='line'/>");
  Engine::Object& row = Show(
      "<row at='center' size='600 100'><SkeletonRootView/>"
      "<object name='Late' size='200 80'><SkeletonElementView sortingOrder='2' config='grey'/></object>"
      "<object name='Flag' size='100 80'><SkeletonElementView config='grey' padding='10 20'/></object>"
      "<object name='Name' size='200 80'><SkeletonElementView config='grey'/></object></row>");
  auto& status = row.Get<SkeletonLoading::SkeletonRootView>()->Status();
  status.SetVisible(true);
  Engine::Object* layer = row.FindChild("[Skeleton] Layer 0");
  ASSERT_TRUE(layer);
  // The three children are the shapes of "Flag" and "Name" and the nested layer 2. "Late" belongs
  // to that layer because of its sorting order, although it comes first in the row.
  ASSERT_EQ(layer->ChildCount(), 3);
  EXPECT_EQ(layer->Child(1)->Name(), "[Skeleton] Name");
  EXPECT_TRUE(layer->FindChild("[Skeleton] Layer 2/[Skeleton] Late"));
  const Rectangle shape = Engine::Rect::Of(*layer->FindChild("[Skeleton] Flag")).Bounds();
  const Rectangle flag = Engine::Rect::Of(*row.FindChild("Flag")).Bounds();
  // The padding takes 10 from the left and right and 20 from the top and bottom, so a part of 100
  // by 80 is covered by a shape of 80 by 40.
  EXPECT_NEAR(shape.x, flag.x + 10, 0.01);
  EXPECT_NEAR(shape.y, flag.y + 20, 0.01);
  EXPECT_NEAR(shape.width, flag.width - 20, 0.01);
  EXPECT_NEAR(shape.height, flag.height - 40, 0.01);
  status.SetVisible(false);
  game.Frames(1);
  // Hiding removes the layer object itself, which leaves the row with its own three children.
  EXPECT_EQ(row.ChildCount(), 3);
}

// ---------------------------------------------------------------- Bases

class Level : public TextDisplayWithReactiveProperty<int> {
 public:
  Property<int> level{1};
  std::vector<int> shown;
  FIELDS(Level, TextDisplayWithReactiveProperty<int>)

 private:
  // The subscription lasts from enabling to disabling, so values set in between go unheard until
  // the next enabling.
  DisposableLifecycleMode DisposeLifecycle() const override { return DisposableLifecycleMode::EnableDisable; }
  ReadOnlyProperty<int> PropertyToObserve() override { return level; }
  void UpdateComponent(const int& value) override { shown.push_back(value); }
};
COMPONENT(Level)

TEST_F(ScreensTest, AReactiveComponentHearsTheValueEachTimeItIsEnabled) {
  auto& level = *Show("<text><Level/></text>").Get<Level>();
  level.SetEnabled(false);
  level.level.SetValue(2);
  level.SetEnabled(true);
  level.level.SetValue(3);
  // 1 comes at the start and 2 only when the component is enabled again, though it was set before.
  // A subscription left over from the first time would make 2 or 3 appear twice.
  EXPECT_EQ(level.shown, (std::vector{1, 2, 3}));
}

TEST_F(ScreensTest, TheTypeWriterShowsLetterByLetter) {
  Engine::Object& object = Show("<text><TypeWriterEffect/></text>");
  const auto& label = *object.Get<Engine::Label>();
  auto& writer = *object.Get<TypeWriterEffect>();
  int ends = 0;
  writer.TextFullyDisplayed().Add([&] { ++ends; });
  writer.StartTextPlay("Hello");
  game.Seconds(0.3);
  // Starting anew hides all letters at once and drops the end of "Hello", so the count of ends
  // reaches 1 and not 2.
  writer.StartTextPlay("Jets");  // the first one never ends
  EXPECT_EQ(label.VisibleCharacters(), 0);
  game.Seconds(0.3);
  EXPECT_EQ(label.VisibleCharacters(), 2);
  game.Seconds(0.25);
  EXPECT_EQ(label.VisibleCharacters(), 4);
  // All four letters are visible by now, but the end is reported only a little after the last one.
  EXPECT_EQ(ends, 0);
  game.Seconds(0.2);
  EXPECT_EQ(ends, 1);
}

TEST_F(ScreensTest, ARectangleTakesThePlaceOfAnother) {
  Engine::Object& parent = Show("<object size='400'><object at='fill 10 20 30 40'/><object size='5'/></object>");
  const Engine::Rect& wanted = Engine::Rect::Of(*parent.Child(0));
  Engine::Rect& rect = Engine::Rect::Of(*parent.Child(1));
  // Copies how the rectangle hangs on its parent, not just its present bounds. That is why both
  // still match after the parent grows from 400 by 400 to 800 by 600.
  Extensions::RectTransforms::Copy(rect, wanted);
  EXPECT_EQ(rect.Bounds(), wanted.Bounds());
  Engine::Rect::Of(parent).SetSize({800, 600});
  EXPECT_EQ(rect.Bounds(), wanted.Bounds());
}

TEST_F(ScreensTest, TheRootCanvasIsTheOutermostOne) {
  Engine::Object& inner = Show("<object><canvas name='Inner'/></object>");
  // The search starts at an object that has a canvas of its own and must go on past it, up to the
  // canvas in which the scene is shown.
  const Engine::UICanvas* root = Extensions::Canvases::GetRootCanvas(*inner.FindChild("Inner"));
  ASSERT_TRUE(root);
  EXPECT_EQ(root->Object()->Name(), "Canvas");
}

}  // namespace
