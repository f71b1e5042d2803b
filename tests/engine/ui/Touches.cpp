/*
 * Plays touches, keys and text into the controls of a canvas and checks what they report. Buttons
 * write their names into the shared list of events, so the list shows who answered and in which
 * order. Scrolling and Typing build on the same fixture, with a list of rows in a scroll view and
 * with a text field. Input is queued and takes effect when frames run, which the helpers see to,
 * while tests that queue touches themselves must run the frames too.
 */
#include <gmock/gmock.h>

#include "engine/draw/Window.h"
#include "engine/ui/Button.h"
#include "engine/ui/DropDown.h"
#include "engine/ui/Group.h"
#include "engine/ui/InputField.h"
#include "engine/ui/ScrollView.h"
#include "engine/ui/Slider.h"
#include "engine/ui/Toggle.h"
#include "tests/engine/ui/TestScreen.h"

namespace Engine {
namespace {

using testing::ElementsAre;

// The centre of the test screen, where a control lands that is added without a place.
constexpr Vector2 Middle{960, 540};

struct Touches : TestScreen {
  Button* AddButton(std::string name, Vector2 place = {}, Object* parent = nullptr) {
    auto* button = Add<Button>(name, {200, 100}, place, parent);
    // The name is captured by value, since the handler runs long after this call has returned.
    button->Clicked().Add([this, name] { events.push_back(name); });
    return button;
  }
};

TEST_F(Touches, ReachTheTopmostControlOnly) {
  AddButton("Below");
  // Covers 910 to 1110 across while the other covers 860 to 1060, so both lie under 960 but only
  // the lower one under 880.
  AddButton("Above", {50, 0});
  Tap(Middle);
  EXPECT_THAT(events, ElementsAre("Above"));

  // Where it isn't, the one below answers.
  Tap(Middle - Vector2{80, 0});
  EXPECT_THAT(events, ElementsAre("Above", "Below"));
}

TEST_F(Touches, FollowDrawingOrderNotTreeOrder) {
  auto* high = Add<Panel>("High", {400, 400});
  // The depth lifts the panel with its button above the one added later, which would otherwise be
  // on top as the last in the tree.
  high->SetDepth(1);
  AddButton("InHighPanel", {}, high->Object());
  AddButton("Later");
  Tap(Middle);
  auto* raised = Add<UICanvas>("Raised", {400, 400});
  raised->SetOwnOrder(true);
  raised->SetOrder(5);
  // As the first sibling the canvas would be the lowest by tree order, so its button can win only
  // through the canvas's own order of 5.
  raised->Object()->SetAsFirstSibling();
  AddButton("InRaisedCanvas", {}, raised->Object());
  Tap(Middle);
  raised->SetEnabled(false);
  Tap(Middle);
  EXPECT_THAT(events, ElementsAre("InHighPanel", "InRaisedCanvas", "InHighPanel"));
}

TEST_F(Touches, FollowTheDepthOfGraphics) {
  // The depth is that of an image on the button's own object, and it outweighs that the second
  // button was added later.
  AddButton("First")->Object()->Add<Image>()->SetDepth(1);
  AddButton("Second")->Object()->Add<Image>();
  Tap(Middle);
  EXPECT_THAT(events, ElementsAre("First"));
}

TEST_F(Touches, DisabledControlsCoverButDontAnswer) {
  AddButton("Below");
  Button* above = AddButton("Above");
  above->SetInteractable(false);
  Tap(Middle);
  above->SetInteractable(true);
  // A group on the canvas governs the buttons beneath it, even though it was added after them.
  auto* group = canvas->Add<Group>();
  group->SetInteractable(false);
  Tap(Middle);
  // Neither tap may reach the lower button: a control that is switched off still catches the
  // touch.
  EXPECT_THAT(events, ElementsAre());
  group->SetInteractable(true);
  Tap(Middle);
  EXPECT_THAT(events, ElementsAre("Above"));
}

TEST_F(Touches, PassThroughGroupsAndGatesThatLetThem) {
  AddButton("Below");
  auto* group = Add<Group>("Group", {200, 100});
  AddButton("Above", {}, group->Object());
  auto* gate = group->Object()->Add<TouchGate>();
  group->SetCatchesTouches(false);
  Tap(Middle);
  group->SetCatchesTouches(true);
  // A disabled gate lets touches through even though the group catches them again, so the second
  // tap also lands below.
  gate->SetEnabled(false);
  Tap(Middle);
  gate->SetEnabled(true);
  Tap(Middle);
  EXPECT_THAT(events, ElementsAre("Below", "Below", "Above"));
}

TEST_F(Touches, ThatLeaveBeforeTheyEndAreNoTaps) {
  AddButton("Button");
  Press(Middle);
  Move(Middle + Vector2{400, 0});
  Release(Middle + Vector2{400, 0});
  EXPECT_THAT(events, ElementsAre());
}

TEST_F(Touches, BothWithinOneFrameStillTap) {
  AddButton("Button");
  // Both touches are queued before any frame runs, so the press and the release are handled
  // together and the tap must not get lost.
  Hand().Add(Touch{0, TouchPhase::Began, Middle, {}});
  Hand().Add(Touch{0, TouchPhase::Ended, Middle, {}});
  game.Frames(2);
  EXPECT_THAT(events, ElementsAre("Button"));
}

TEST_F(Touches, MayDestroyWhatTheyTouch) {
  Button* button = AddButton("Button");
  // Runs after the handler that notes the name, hence one event. The button is gone while its own
  // click is still being handled, and the second tap finds nothing there.
  button->Clicked().Add([button] { button->Object()->DestroyNow(); });
  Tap(Middle);
  Tap(Middle);
  EXPECT_THAT(events, ElementsAre("Button"));
}

TEST_F(Touches, CanBeTakenOverForALifetime) {
  Button* button = AddButton("Own");
  const auto say = [this](const char* what) { return [this, what] { events.push_back(what); }; };
  Lifetime first;
  Lifetime only;
  Lifetime newest;
  button->BeforeClicks(first, say("First"));
  button->TakeOverClicks(only, say("Only"));
  // The newest takeover wins over the earlier one. It calls Clicked itself, which is why "Own"
  // follows "Newest"; a takeover that doesn't do so, like "Only", keeps the button's own handlers
  // silent.
  button->TakeOverClicks(newest, [button, say] { say("Newest")(), button->Clicked()(); });
  Tap(Middle);
  EXPECT_THAT(events, ElementsAre("First", "Newest", "Own"));
  events.clear();

  // With the newest gone the earlier takeover is in force again, so takeovers may end in any
  // order. Once that has ended as well, the click reaches the button's handlers.
  newest.End();
  first.End();
  Tap(Middle);
  only.End();
  Tap(Middle);
  EXPECT_THAT(events, ElementsAre("Only", "Own"));
  events.clear();

  Lifetime last;
  // What runs before a click may destroy the button, and then the click itself must not be told
  // any more.
  button->BeforeClicks(last, [button] { button->Object()->DestroyNow(); });
  Tap(Middle);
  EXPECT_THAT(events, ElementsAre());
}

TEST_F(Touches, HooksSwallowPressesAndTaps) {
  Button* button = AddButton("Button");
  auto& pointers = Single<Pointers>();
  // False from a hook means that the press goes no further, so no click can follow from it.
  button->SetPressHook([] { return false; });
  Tap(Middle);
  button->SetPressHook({});

  std::vector<bool> hooked;
  Lifetime replaced;
  pointers.SetPressHook(replaced, [](Object&, bool) { return true; });
  Lifetime hooking;
  pointers.SetPressHook(hooking, [&](Object&, bool pressed) {
    hooked.push_back(pressed);
    return false;
  });
  // Ending the lifetime of a hook that was replaced must not take away the one that came after it.
  replaced.End();
  Tap(Middle);
  // The hook heard of the press alone: as it swallowed that, the release isn't passed to it.
  EXPECT_THAT(hooked, ElementsAre(true));
  hooking.End();

  Lifetime guarded;
  // Unlike a press hook, a guard that returns true stops the tap after the button was pressed, so
  // the button has to get out of its pressed state without a click.
  pointers.AddTapGuard(guarded, [&](Object& touched) { return touched.Name() == "Button"; });
  Tap(Middle);
  EXPECT_EQ(button->State(), ControlState::Selected);  // not left pressed
  EXPECT_THAT(events, ElementsAre());
  guarded.End();
  Tap(Middle);
  EXPECT_THAT(events, ElementsAre("Button"));
}

TEST_F(Touches, BackGoesToWhoeverListens) {
  int backs = 0;
  Single<Pointers>().Back().Add([&] { ++backs; });
  Hand().Add(KeyPress{Key::Back});
  game.Frames();
  EXPECT_EQ(backs, 1);
}

// A view of 400 x 400 over a content 1000 high that hangs from the view's top edge, at 540 + 200 =
// 740. Row i has its centre at 690 - 100 * i, so Row2 is at 490, just below the middle.
struct Scrolling : Touches {
  Scrolling() {
    view->Object()->Add<Clip>();
    Rect& content = Rect::Of(*Add("Content", {400, 1000}, {}, view->Object()));
    content.SetPivot({0.5f, 1});
    content.SetAnchors({0.5f, 1}, {0.5f, 1});
    content.SetAnchoredPosition({});
    for (int i = 0; i < 10; ++i) {
      Rect::Of(*AddButton("Row" + std::to_string(i), {0, 450 - 100.f * static_cast<float>(i)}, content.Object()))
          .SetSize({400, 100});
    }
  }
  ScrollView* view = Add<ScrollView>("View", {400, 400});
};

TEST_F(Scrolling, DragsThroughButtonsAndTapsThem) {
  Tap(Middle - Vector2{0, 50});
  EXPECT_THAT(events, ElementsAre("Row2"));
  EXPECT_EQ(view->Place(), Vector2(0, 1));

  Drag(Middle, Middle + Vector2{0, 150});
  EXPECT_TRUE(view->Dragging());
  // 1000 - 400 = 600 dots can scroll, so 150 of them take the place from 1 at the top to about
  // 0.75.
  EXPECT_LT(view->Place().y, 0.85f);
  Release(Middle + Vector2{0, 150});
  EXPECT_THAT(events, ElementsAre("Row2"));  // a drag is no tap
}

TEST_F(Scrolling, GlidesOnAndComesBackFromBeyondItsEnd) {
  Drag(Middle, Middle + Vector2{0, 150});
  Release(Middle + Vector2{0, 150});
  const float left = view->Place().y;
  game.Frames(3);
  // The finger is up, so whatever movement there is now comes from the glide.
  EXPECT_LT(view->Place().y, left);
  game.Frames(300);
  EXPECT_FALSE(view->Moving());

  view->SetPlace({0, 1});
  Drag(Middle, Middle - Vector2{0, 150});
  // The content is pulled down although its top is in view already. The place may exceed 1 during
  // the drag and has to be back at exactly 1 some time after the release.
  EXPECT_GT(view->Place().y, 1);
  Release(Middle - Vector2{0, 150});
  game.Frames(60);
  EXPECT_FLOAT_EQ(view->Place().y, 1);
}

TEST_F(Scrolling, GoesWhereItIsSent) {
  std::vector<float> told;
  view->Changed().Add([&](Vector2 place) { told.push_back(place.y); });
  view->ScrollTo({0, 0}, 0.2);
  game.Frames(10);
  EXPECT_EQ(view->Place(), Vector2(0, 0));
  EXPECT_EQ(told.back(), 0);
  EXPECT_FALSE(view->Moving());

  const Object* third = canvas->FindBelow("Row3");
  view->Reveal(*third->Get<Rect>(), 0, 0);
  // The view reaches 200 dots to either side of 540, so the row ends right at its edge at 740.
  EXPECT_EQ(third->Get<Rect>()->Bounds().Bottom(), 540 + 200);

  // What lies outside the view can't be touched.
  Tap({960, 800});
  // The content has a row at 800 too, but that is beyond the edge at 740 and the view clips it.
  EXPECT_THAT(events, ElementsAre());
}

TEST_F(Scrolling, GoesOnWithoutAJumpWhenTheContentGrowsBeforeIt) {
  Drag(Middle, Middle + Vector2{0, 100});
  const float before = view->Content()->AnchoredPosition().y;
  view->ShiftContent({0, 100});
  Move(Middle + Vector2{0, 110});
  // The shift by 100 and the 10 dots that the finger moved on add up. If the drag still counted
  // from where it began, the move would undo the shift.
  EXPECT_NEAR(view->Content()->AnchoredPosition().y, before + 110, 0.01);
}

struct Controls : Touches {};

TEST_F(Controls, TellOnlyWhatIsNewAndOnlyWhenAsked) {
  auto* toggle = Add<Toggle>("Toggle", {100, 100});
  auto* slider = Add<Slider>("Slider", {400, 100}, {0, 200});
  auto* field = Add<InputField>("Field", {400, 100}, {0, -200});
  std::vector<std::string> told;
  toggle->Changed().Add([&](bool on) { told.push_back(on ? "on" : "off"); });
  slider->Changed().Add([&](float value) { told.push_back(WriteNumber(value)); });
  field->Changed().Add([&](const std::string& text) { told.push_back(text); });
  // The second round sets what is set already and must not be told again.
  for (int i = 0; i < 2; ++i) {
    toggle->SetOn(true);
    slider->SetValue(0.5f);
    field->SetText("x");
  }
  // These do change the values, but false as the second argument keeps the handlers from being
  // called.
  toggle->SetOn(false, false);
  slider->SetValue(1, false);
  field->SetText("", false);
  EXPECT_THAT(told, ElementsAre("on", "0.5", "x"));
}

TEST_F(Controls, OneOfAGroupIsOn) {
  auto* group = Add<ToggleGroup>("Group", {});
  auto* first = Add<Toggle>("First", {100, 100}, {-200, 0});
  auto* second = Add<Toggle>("Second", {100, 100}, {200, 0});
  // Is on before it joins, and gives way once another toggle of the group is tapped.
  first->SetOn(true);
  first->SetGroup(group);
  second->SetGroup(group);
  Tap(*second);
  EXPECT_FALSE(first->IsOn());
  Tap(*second);  // stays on: nothing else would be
  EXPECT_EQ(group->Active(), second);
  group->SetCanBeEmpty(true);
  Tap(*second);
  EXPECT_EQ(group->Active(), nullptr);
}

TEST_F(Controls, SliderGoesFromStepToStep) {
  auto* slider = Add<Slider>("Slider", {400, 100});
  slider->SetRange(10, 50);
  slider->SetSteps(5);
  Tap(Middle + Vector2{60, 0});
  // Five steps from 10 to 50 are 10, 20, 30, 40 and 50. The tap is at 260 of 400 dots, which is
  // 0.65 or 36, and 40 is nearest.
  EXPECT_EQ(slider->Value(), 40);
  Drag(Middle + Vector2{100, 0}, Middle - Vector2{400, 0});
  // The finger ends 200 dots beyond the slider's left end, and the value stops at the least of the
  // range.
  EXPECT_EQ(slider->Value(), 10);
}

struct Typing : Touches {
  Typing() {
    Object* text = Add("Text", {380, 60}, {}, field->Object());
    auto* label = text->Add<Label>();
    field->SetLabels(label, nullptr);
    // Switched off and on so that the field is enabled anew with its label in place.
    field->SetEnabled(false);
    field->SetEnabled(true);
    // Bound to the list itself rather than to the fixture. The list outlives the game, so a field
    // that ends while the game is torn down can still write to it.
    field->Ended().Add([&events = events](const std::string& text) { events.push_back("end " + text); });
    field->Submitted().Add([&events = events](const std::string& text) { events.push_back("submit " + text); });
  }
  void Type(std::string_view text) {
    Hand().AddText(text);
    game.Frames();
  }
  void Hit(Key key, bool shift = false, bool control = false) {
    Hand().Add(KeyPress{key, shift, control});
    game.Frames();
  }
  InputField* field = Add<InputField>("Field", {400, 100});
};

TEST_F(Typing, GoesToTheFocusedField) {
  Type("lost");
  Tap(*field);
  Type("Zürich");
  Hit(Key::Left);
  // The caret is before the h, so the c goes. Further down, one step to the right with shift
  // selects the whole ü, although it takes two bytes in UTF-8, and typing replaces it.
  Hit(Key::Backspace);
  EXPECT_EQ(field->Text(), "Zürih");
  Hit(Key::Home);
  Hit(Key::Right);
  Hit(Key::Right, true);
  Type("u");
  EXPECT_EQ(field->Text(), "Zurih");
  Hit(Key::Enter);
  Type("late");
  EXPECT_EQ(field->Text(), "Zurih");
  // Enter submits first and ends afterwards, and what is typed later finds no focused field.
  EXPECT_THAT(events, ElementsAre("submit Zurih", "end Zurih"));
}

TEST_F(Typing, EndsWithATapElsewhereAndWithTheBackKey) {
  int backs = 0;
  Single<Pointers>().Back().Add([&] { ++backs; });
  Tap(*field);
  Tap({100, 100});
  EXPECT_FALSE(field->Focused());
  Tap(*field);
  Hit(Key::Back);
  EXPECT_FALSE(field->Focused());
  // The focused field uses up the back key, so those who listen for it hear nothing. Both endings
  // are told as ends and not as submissions.
  EXPECT_EQ(backs, 0);
  EXPECT_THAT(events, ElementsAre("end ", "end "));
}

TEST_F(Typing, TheCaretGoesWithTheFocus) {
  Window window({.width = 64, .height = 64, .onScreen = false});
  field->Focus();
  // Draws the field while it is focused; losing the focus must then ask for another picture, or
  // the caret would stay visible.
  window.Draw(1, [](Canvas& onto) { Single<Display>().Draw(onto); });
  field->Unfocus();
  EXPECT_TRUE(Single<Display>().NeedsDrawing());
}

TEST_F(Typing, MayShowANameForANumber) {
  field->SetDisplay([](const std::string& text) {
    InputField::ShownText shown{text, {}};
    if (const std::size_t at = text.find("@42"); at != std::string::npos) {
      shown.text.replace(at, 3, "<b>@Zoé Lee</b>");
      // Gives the range in the real text, here 3 to 6, and the length of what is readable in its
      // place: 9 bytes, as é takes two and the tags don't count.
      shown.replaced.push_back({at, at + 3, std::string_view("@Zoé Lee").size()});
    }
    return shown;
  });
  Tap(*field);
  Type("to @42!");
  EXPECT_EQ(field->Text(), "to @42!");
  EXPECT_EQ(field->TextLabel()->PlainText(), "to @Zoé Lee!");
  Hit(Key::Left);
  EXPECT_EQ(field->CaretPlace(), 6u);
  Hit(Key::Left);  // over the whole name
  EXPECT_EQ(field->CaretPlace(), 3u);
  Type("you ");
  // Typing "you " has put the caret at 7, before the code. One step takes it to 10, past the code,
  // and one Backspace removes all three characters of it.
  Hit(Key::Right);
  Hit(Key::Backspace);
  EXPECT_EQ(field->Text(), "to you !");
}

TEST_F(Typing, GoesOnInTheNextFieldAfterTab) {
  // Lies between the two other fields and has to be skipped, as it can't be typed into. From the
  // last field Tab goes round to the first, and with shift it goes back again.
  Add<InputField>("Disabled", {400, 100}, {0, 200})->SetInteractable(false);
  auto* next = Add<InputField>("Next", {400, 100}, {0, 400});
  Tap(*field);
  Hit(Key::Tab);
  Type("next");
  EXPECT_EQ(next->Text(), "next");
  Hit(Key::Tab);
  EXPECT_TRUE(field->Focused());
  Hit(Key::Tab, true);
  EXPECT_TRUE(next->Focused());
}

TEST_F(Typing, AcceptsWhatFits) {
  struct Case {
    TextContent content;
    std::string_view typed;
    std::string_view taken;
  };
  for (const auto& [content, typed, taken] : {
           // A minus counts only at the start and the point is dropped, so the digits after it
           // join those before.
           Case{TextContent::Whole, "-12.5a-3", "-1253"},
           Case{TextContent::Decimal, "1.5.2", "1.52"},
           Case{TextContent::Alphanumeric, "a b_é9", "ab9"},
           Case{TextContent::Email, "a b@c@d.e", "ab@cd.e"},
           Case{TextContent::Pin, "12x4", "124"},
       }) {
    field->SetContent(content);
    field->SetText("", false);
    field->Focus();
    Type(typed);
    EXPECT_EQ(field->Text(), taken);
  }
  field->SetContent(TextContent::Any);
  field->SetText("", false);
  field->SetCharacterLimit(3);
  field->SetValidator([](const std::string&, std::size_t, char32_t c) { return c == 'x' ? U'\0' : c; });
  // The x is refused because the validator returns a zero character. 1 and the emoji make 1 + 2 =
  // 3, which is the limit, so the 2 no longer fits.
  Type("1x😀2");  // the emoji counts as two
  EXPECT_EQ(field->Text(), "1😀");
}

TEST_F(Typing, ReplacesTheNumberThatWasTapped) {
  // Tapping a field for numbers selects what is in it, so 28 takes the place of 40. A field for
  // any text keeps it and the typing is added: 4028.
  for (const auto& [content, text] : {std::pair(TextContent::Whole, "28"),
                                      {TextContent::Decimal, "28"},
                                      {TextContent::Amount, "28"},
                                      {TextContent::Any, "4028"}}) {
    field->SetContent(content);
    field->SetText("40", false);
    Tap(*field);
    Type("28");
    EXPECT_EQ(field->Text(), text);
    field->Unfocus();
  }
  field->SetContent(TextContent::Whole);
  Tap(*field);
  game.Frames(30);
  // The second tap finds the field focused already and leaves nothing selected, so the 0 is added
  // to the 4028 from the last round.
  Tap(*field);
  Type("0");
  EXPECT_EQ(field->Text(), "40280");
}

TEST_F(Typing, HidesPasswords) {
  field->SetContent(TextContent::Password);
  field->Focus();
  Type("sécret");
  EXPECT_EQ(field->TextLabel()->Text(), "••••••");
  Hit(Key::Left);
  Hit(Key::Left);
  Hit(Key::Left);
  Hit(Key::Left);
  // Six characters less four steps leave the caret after the é, which is removed whole.
  Hit(Key::Backspace);
  EXPECT_EQ(field->Text(), "scret");
  Hit(Key::A, false, true);
  Hit(Key::C, false, true);
  // Select all and copy must leave the clipboard empty, or the password could be pasted elsewhere.
  EXPECT_EQ(game->Platform().device.Clipboard(), "");
}

TEST_F(Controls, DropDownOpensAndCloses) {
  auto* dropDown = Add<DropDown>("DropDown", {400, 100});
  dropDown->SetOptions({"Paris", "Lyon", "Nice"});
  std::vector<int> chosen;
  dropDown->Changed().Add([&](int value) { chosen.push_back(value); });
  Tap(*dropDown);
  ASSERT_TRUE(dropDown->IsOpen());
  game.Frames(10);
  const Target lyon = FindTarget("Lyon");
  ASSERT_EQ(lyon.problem, "");
  Tap(lyon.place);
  EXPECT_FALSE(dropDown->IsOpen());
  EXPECT_EQ(dropDown->Caption(), "Lyon");

  Tap(*dropDown);
  // A tap outside closes the list without a choice, so the handler was called once, with index 1
  // for the second option.
  Tap({50, 50});
  EXPECT_FALSE(dropDown->IsOpen());
  EXPECT_THAT(chosen, ElementsAre(1));
}

}  // namespace
}  // namespace Engine
