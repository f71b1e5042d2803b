/*
 * Drives the two drop-downs, CustomDropdown with plain texts and RecycledDropdown with models
 * shown by views, by taps and by direct calls. Each test shows a control, lets a few frames pass
 * so that it is laid out, and compares value, caption and list. The value is a zero-based index
 * into the options, and the caption is expected to follow both the index and the options. The list
 * opens on a tap and closes again on a choice or a tap beside it.
 */
#include "game/ui/inputs/Dropdowns.h"

#include "engine/ui/Group.h"
#include "tests/game/ui/recycler/ListTest.h"

namespace {

// The pointer belongs to the shown scene and is null until ShowDropdown has run, so List may be
// called after that only. After DestroyNow it dangles until the next ShowDropdown sets it again.
struct DropdownTest : LayoutTest {
  void ShowDropdown(const std::string& attributes, const std::string& inside = "") {
    // The attributes are pasted into the opening tag and the inside text goes between the tags, so
    // both have to be valid layout text.
    dropdown = Show(R"(<object name="Choice" template="ui/lists/dropdown" options="One, Two, Three" )" + attributes +
                    ">" + inside + "</object>")
                   ->Get<CustomDropdown>();
    game.Frames(2);
  }
  Engine::Rect& List() const { return Engine::Rect::Of(*dropdown->Object()->FindBelow("Options")); }

  CustomDropdown* dropdown = nullptr;
};

TEST_F(DropdownTest, ChoosesAnOption) {
  ShowDropdown(R"(at="top")");
  EXPECT_EQ(Engine::ReadText("Choice"), "One");
  game.Tap("Choice").Frames(20);
  EXPECT_EQ(List().Object()->Get<Engine::Group>()->Alpha(), 1);
  // Three options give four rows of 88, so the list is one row higher than its options need.
  EXPECT_EQ(List().Height(), 4 * 88);
  game.Tap("Two").Frames(1);
  EXPECT_EQ(dropdown->Value().Value(), 1);
  EXPECT_FALSE(dropdown->IsExpanded().Value());
  EXPECT_EQ(Engine::ReadText("Choice"), "Two");

  game.Tap("Choice").Frames(20).Tap("InputBlocker").Frames(2);
  EXPECT_FALSE(dropdown->IsExpanded().Value()) << "any tap elsewhere closes it";
  EXPECT_EQ(dropdown->Value().Value(), 1);
}

TEST_F(DropdownTest, OpensToWhereThereIsRoom) {
  for (const auto& [attributes, goesUp] : {
           std::pair(R"(at="top")", false),
           std::pair(R"(at="bottom")", true),
           std::pair(R"(at="top" forceOrientation="true" forcedOrientationIsUp="true")", true),
       }) {
    // The third case stands at the top, where there is room below, and still has to open upwards
    // because the forced orientation wins over the room.
    ShowDropdown(attributes);
    game.Tap("Choice").Frames(2);
    EXPECT_EQ(dropdown->IsUpDropdown(), goesUp) << attributes;
    // A greater y is higher on the screen, so the list has to lie above the control exactly when
    // it goes up.
    EXPECT_EQ(List().Bounds().Center().y > Engine::Rect::Of(*dropdown).Bounds().Center().y, goesUp) << attributes;
    dropdown->Object()->DestroyNow();
  }
}

TEST_F(DropdownTest, ShowsWhatItsValueStandsForNow) {
  ShowDropdown("");
  // An index beyond the three options is accepted and gives an empty caption instead of the
  // nearest option.
  dropdown->SetValue(5);
  EXPECT_EQ(dropdown->GetCaptionText(), "");
  dropdown->SetValue(1);
  // The value is 1 before and after this call, so the caption has to change from Two to B without
  // any change of value.
  dropdown->SetOptions({"A", "B"}, false, 1);
  EXPECT_EQ(Engine::ReadText("Choice"), "B");
  dropdown->ClearOptions();
  EXPECT_EQ(dropdown->GetCaptionText(), "");
  dropdown->SetIsInteractable(false);
  EXPECT_FALSE(dropdown->Object()->Get<Engine::Button>()->Interactable());
}

TEST_F(DropdownTest, TranslatesOptionsThatAreKeys) {
  ShowDropdown("", R"(<CustomDropdownLocalizer/><CustomDropdown options="Lists/Buy, Anything"/>)");
  // The options of the inner element win over the One, Two, Three that ShowDropdown writes. The
  // text that is a key becomes its translation, and the one that is none stays as it is.
  EXPECT_EQ(dropdown->Options(), (std::vector<std::string>{"Buy", "Anything"}));
}

TEST_F(DropdownTest, ShowsItsOptionsByViews) {
  // The row is registered before the layout below, whose adapter asks for it by the name option.
  game.AddAsset(
      "option",
      R"(<object size="400 88"><ModelHolder/><ReactiveViewHolder/><Image/><Button/><DropdownListElementButton/>
                       <text bind="Text"/></object>)");
  auto* hubs = Show(R"(<object name="Hubs" size="400 88"><Image/><Button/><RecycledDropdown captionElement="#Caption"/>
                         <object name="Caption" at="fill"><ModelHolder/><text name="Chosen" bind="Text"/></object>
                         <object name="Options" at="top wide" height="600"><UICanvas/>
                             <DropdownListView viewport="#Viewport"/>
                           <object name="Viewport" at="fill 0 88 0 0">
                             <list at="fill"><RecycledDropdownAdapter itemViewHolder="option"/></list>
                           </object>
                         </object>
                       </object>)")
                   ->Get<RecycledDropdown>();
  hubs->SetOptions({Make<Item>(Item{1, "CDG"}), Make<Item>(Item{2, "NCE"})}, false, 1);
  game.Frames(1);
  EXPECT_EQ(Engine::ReadText("Chosen"), "NCE");
  game.Tap("Hubs").Frames(2).Tap("CDG").Frames(1);
  // The value counts places and not ids: CDG has id 1 but stands at place 0.
  EXPECT_EQ(hubs->Value().Value(), 0);
  EXPECT_EQ(hubs->GetCaptionElement().As<Item>()->id, 1);

  // Given a model instead of an index, SetValue looks for its place. An item that is not among the
  // options, such as LYS, gives -1 and an empty caption.
  hubs->SetValue(hubs->Options()[1]);
  EXPECT_EQ(hubs->Value().Value(), 1);
  hubs->SetValue(AnyModel::Of(Item{3, "LYS"}));
  EXPECT_EQ(hubs->Value().Value(), -1);
  EXPECT_EQ(Engine::ReadText("Hubs"), "");

  game.Tap("Hubs");
  const auto& list = Engine::Rect::Of(*hubs->Object()->FindBelow("Options"));
  // Two options and two further rows make four rows of 88. With the options gone, the two further
  // rows remain, and the open list shrinks at once, without a frame in between.
  EXPECT_EQ(list.Height(), 4 * 88);
  hubs->ClearOptions();
  EXPECT_EQ(list.Height(), 2 * 88);
}

}  // namespace
