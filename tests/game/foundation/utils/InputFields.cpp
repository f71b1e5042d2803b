/*
 * Tests an input field tied to a reactive variable, with a button that clears it and a hint that
 * shows while it holds text. Typed text reaches the data holder when the field loses its focus,
 * and from there the variable, the button and the hint. The other way round, a value set on the
 * variable appears in the field.
 */
#include "game/foundation/utils/InputFields.h"

#include "engine/ui/Selectable.h"
#include "tests/support/GameTest.h"

namespace {

struct SearchField : testing::Test {
  SearchField() {
    // The controller names this variable in the layout, and FindAsset below returns the same one,
    // so the tests can watch and set it.
    game.AddAsset("searched", "<StringReactiveVariable/>");
    game.AddAsset("search", R"(
      <column at="fill">
        <input name="Search">
          <InputFieldDataHolder/>
          <InputFieldController inputFieldDataHolder="#Search" inputFieldValueReactiveVariable="searched"/>
          <InputFieldPlaceholderTranslator translationKeys="BaseTranslation/Free, BaseTranslation/Completed"/>
        </input>
        <button name="Clear" text="Clear">
          <ClearInputFieldButton inputField="#Search"/>
          <DisableSelectableWhenInputFieldIsEmpty inputFieldDataHolder="#Search"/>
        </button>
        <text name="Hint" text="Results"><DisableGameObjectWhenInputFieldIsEmpty inputFieldDataHolder="#Search"/></text>
      </column>)");
    game.Show("search");
    holder = Engine::FindFirst<InputFieldDataHolder>();
    searched = Engine::FindAsset<StringReactiveVariable>("searched");
  }
  // Starts from the column around the input, since button and hint are its neighbours there.
  Object* Find(const char* name) { return holder->Object()->Parent()->FindChild(name); }

  GameTest game;
  InputFieldDataHolder* holder = nullptr;
  StringReactiveVariable* searched = nullptr;
};

TEST_F(SearchField, TellsWhatWasTypedWhenItIsLeft) {
  // The translated keys are joined with a slash.
  EXPECT_EQ(holder->Object()->Get<Engine::InputField>()->Placeholder()->Text(), "Free/Completed");
  EXPECT_FALSE(Find("Clear")->Get<Engine::Selectable>()->Interactable());
  EXPECT_FALSE(Find("Hint")->Active());

  game.Type("Search", "Nice");
  // Typing alone leaves the holder as it was; the text is handed over on Unfocus.
  EXPECT_EQ(holder->Data().Value(), "");
  holder->Object()->Get<Engine::InputField>()->Unfocus();
  EXPECT_EQ(holder->Data().Value(), "Nice");
  EXPECT_EQ(searched->Value(), "Nice");
  EXPECT_TRUE(Find("Hint")->Active());

  // The tap empties the variable as well, and the button then switches itself off.
  game.Tap("Clear").Frames(1);
  EXPECT_EQ(searched->Value(), "");
  EXPECT_FALSE(Find("Clear")->Get<Engine::Selectable>()->Interactable());
}

TEST_F(SearchField, ShowsItsVariableAndEmptiesItWhenItGoes) {
  searched->SetValue("Oslo");
  EXPECT_EQ(holder->Object()->Get<Engine::InputField>()->Text(), "Oslo");
  // The holder is gone after this line, so what follows reads the variable, which outlives the
  // field.
  holder->Object()->DestroyNow();
  EXPECT_EQ(searched->Value(), "");
}

}  // namespace
