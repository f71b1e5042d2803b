/*
 * Checks what can be read and tapped on the screen: the order of the visible texts, the reason why
 * a tap would miss, and which of several matches is chosen. Lines and ProblemOf run frames before
 * they look, so a test may change the screen and ask at once. The last test checks that a still
 * screen allocates nothing and asks for no drawing.
 */
#include <gmock/gmock.h>
#include <sanitizer/allocator_interface.h>

#include "engine/draw/Window.h"
#include "engine/ui/Arrange.h"
#include "engine/ui/Button.h"
#include "engine/ui/Motion.h"
#include "engine/ui/Parts.h"
#include "engine/ui/ScrollView.h"
#include "tests/engine/ui/TestScreen.h"

namespace Engine {
namespace {

using testing::ElementsAre;

struct Readings : TestScreen {
  Button* AddButton(std::string name, std::string_view text, Vector2 place, Object* parent = nullptr) {
    auto* button = Add<Button>(std::move(name), {300, 100}, place, parent);
    AddLabel(*button->Object(), text);
    return button;
  }
  std::vector<std::string> Lines() {
    game.Frames();
    std::vector<std::string> lines;
    // A text and the name it is listed under, as in "first@Left". A button without a label gives
    // an empty text.
    for (const VisibleText& item : VisibleTexts()) lines.push_back(item.text + "@" + item.name);
    return lines;
  }
  std::string ProblemOf(std::string_view what) {
    game.Frames();
    return FindTarget(what).problem;
  }
};

TEST_F(Readings, GoLineByLine) {
  // Added first and 5 units higher, yet read second: so small a difference still counts as one
  // line, and within a line the order is from left to right.
  AddButton("Right", "second", {300, 205});
  AddButton("Left", "first", {-300, 200});
  AddLabel(*canvas, "<b>third</b>");
  Add<Button>("IconOnly", {100, 100}, {0, -300});
  EXPECT_THAT(Lines(), ElementsAre("first@Left", "second@Right", "third@Label", "@IconOnly"));
}

TEST_F(Readings, LeaveOutWhatCantBeSeen) {
  // Three ways to be out of sight: under the image that is added later, at alpha 0, and beyond the
  // edge of the screen.
  AddButton("Covered", "covered", {});
  AddButton("Faded", "faded", {0, 300})->Object()->Add<Group>()->SetAlpha(0);
  AddButton("Off", "off", {3000, 0});
  Add<Image>("Screen", {400, 200})->SetColor("panel");
  AddButton("Front", "front", {0, -300});
  EXPECT_THAT(Lines(), ElementsAre("front@Front"));
}

TEST_F(Readings, SayWhyATapWouldMiss) {
  AddButton("Buy", "Buy now", {});
  AddButton("Sell", "Sell", {0, 300})->SetInteractable(false);
  AddButton("Far", "Far away", {3000, 0});
  EXPECT_EQ(ProblemOf("Buy"), "");
  // Upper and lower case make no difference to the search.
  EXPECT_EQ(ProblemOf("buy NOW"), "");
  EXPECT_EQ(ProblemOf("Sell"), "disabled");
  EXPECT_EQ(ProblemOf("Far"), "off the screen");
  EXPECT_FALSE(FindTarget("Nowhere").object);

  auto* shade = Add<Image>("Shade", {1920, 1080});
  shade->SetColor("shade");
  EXPECT_EQ(ProblemOf("Buy now"), "covered by Shade");
  EXPECT_TRUE(FindTarget("Buy now").object);  // still to be read
  // The shade still lies on top, but touches now pass through it, so the button can be tapped
  // again.
  shade->SetCatchesTouches(false);
  EXPECT_EQ(ProblemOf("Buy now"), "");
}

TEST_F(Readings, PreferWholeTextsAndWhatCanBeTapped) {
  AddButton("Long", "Buy all", {0, 300});
  // Two buttons say exactly "Buy", and the one that can be tapped has to win although it was added
  // later. "Buy all" merely contains the word.
  AddButton("Dead", "Buy", {0, 150})->SetInteractable(false);
  Button* alive = AddButton("Alive", "Buy", {});
  game.Frames();
  // The object found is the label, hence the step up to its button.
  EXPECT_EQ(FindTarget("Buy").object->Parent(), alive->Object());
  EXPECT_EQ(ReadText("Long"), "Buy all");
}

int allocations = 0;
// Called by the sanitizer's allocator for each allocation, so it must not allocate anything
// itself.
void CountAllocation(const volatile void*, std::size_t) { ++allocations; }
void IgnoreFree(const volatile void*) {}

TEST_F(Readings, StillScreensAreNotDrawnAndAllocateNothing) {
  auto* view = Add<ScrollView>("View", {800, 600});
  auto* column = Add<ColumnLayout>("Column", {800, 2000}, {}, view->Object());
  for (int i = 0; i < 20; ++i) AddButton("Row", "Row " + std::to_string(i), {}, column->Object());
  Display& display = Single<Display>();
  Window window(WindowOptions{.width = 1920, .height = 1080, .onScreen = false});
  const auto draw = [&] { window.Draw(1, [&](Canvas& onto) { display.Draw(onto); }); };
  // Building, the first layout and the first drawing may allocate, so they are done before the
  // counting starts.
  game.Frames(3);
  draw();

  __sanitizer_install_malloc_and_free_hooks(&CountAllocation, &IgnoreFree);
  // Set to zero after the hooks are in, so that just the ten frames below count.
  allocations = 0;
  game.Frames(10);
  EXPECT_EQ(allocations, 0);
  EXPECT_FALSE(display.NeedsDrawing());

  column->Object()->GetDownward<Label>()->SetText("New");
  EXPECT_TRUE(display.NeedsDrawing());
  // Drawing settles the change before. Without it the next check of NeedsDrawing would pass on the
  // old change.
  draw();
  column->Object()->Child(3)->SetActive(false);
  EXPECT_TRUE(display.NeedsDrawing());
  draw();
  view->Object()->Add<Group>()->SetAlpha(0.5f);
  draw();
  view->Object()->Get<Group>()->SetAlpha(0);
  EXPECT_TRUE(display.NeedsDrawing());
  // At alpha 0 the rows are not merely undrawn, they can't be found as targets either.
  EXPECT_FALSE(FindTarget("Row 1").object);
}

}  // namespace
}  // namespace Engine
