/*
 * Covers small shared pieces of the interface: input rules, text keys, key tables, the vibration
 * setting, translated layouts and a state machine. Most tests declare assets or a layout as text,
 * look them up by name and check one rule. The state machine tests record enter, update and exit
 * calls in one string, so that their order is checked as well as their number.
 */
#include "engine/assets/Layout.h"
#include "engine/ui/InputField.h"
#include "engine/ui/Reading.h"
#include "game/foundation/text/LocalizationHelper.h"
#include "game/ui/shared/Bindings.h"
#include "game/ui/shared/CustomInputValidator.h"
#include "game/ui/shared/ReactiveStateMachine.h"
#include "game/ui/shared/ResetFiltersButton.h"
#include "game/ui/shared/SharedAssets.h"
#include "game/ui/shared/VibrationsSettings.h"
#include "tests/game/ui/navigation/TestScreens.h"

namespace {

using SharedTest = TestScreens;

TEST_F(SharedTest, AValidatorTakesWhatAnyOfItsRulesAllows) {
  game.AddAsset("rules",
                "<assets><CustomInputValidator name='usual'/>"
                "<CustomInputValidator name='roman' anyLetter='false' digit='false' romanLetters='true'/>"
                "<CustomInputValidator name='code' anyLetter='false' allowSpace='true' otherAllowedCharacters='-é'/>"
                "</assets>");
  const auto accepted = [](const char* rules, std::u32string_view typed) {
    std::u32string taken;
    // Validate moves this position forward when it accepts a character and leaves it alone
    // otherwise, so at the end it equals the number taken.
    std::size_t place = 0;
    for (const char32_t character : typed) {
      if (Engine::FindAsset<CustomInputValidator>(rules)->Validate("", place, character)) taken += character;
    }
    EXPECT_EQ(place, taken.size());
    return taken;
  };
  EXPECT_EQ(accepted("rules/usual", U"Aé Ж-7!"), U"AéЖ7");
  EXPECT_EQ(accepted("rules/roman", U"Aé Ж-7!"), U"A");
  // Rules add up: the listed characters, the space and the digits, which stay allowed by default,
  // pass one by one, while A and Ж are refused with anyLetter off.
  EXPECT_EQ(accepted("rules/code", U"Aé Ж-7!"), U"é -7");
}

TEST_F(SharedTest, KeysWithTheSameTextAreEqual) {
  game.AddAsset("keys",
                "<assets><StringVariable name='a' value='Home'/>"
                "<StringVariable name='b' value='Home'/><StringVariable name='c'/></assets>");
  const auto key = [](const char* name) -> StringVariable& { return *Engine::FindAsset<StringVariable>(name); };
  EXPECT_TRUE(key("keys/a").Equals(key("keys/b")));
  EXPECT_FALSE(key("keys/a").Equals(key("keys/c")));
}

TEST_F(SharedTest, ATableKnowsEachKeyOnce) {
  HashtableBinding binding;
  binding.entries = {{"catName", "Workshop"}, {"tab", "2"}};
  EXPECT_EQ(binding.hash().Get<std::string>("tab"), "2");
  // The table is built from the entries on each call, so the duplicate is noticed by the next call
  // to hash and not when the entry is added.
  binding.entries.push_back({"tab", "3"});
  EXPECT_THROW(binding.hash(), std::invalid_argument);
}

TEST_F(SharedTest, VibrationsAreOnUntilThePlayerSaysNo) {
  auto& settings = Single<VibrationsSettings>();
  EXPECT_TRUE(settings.VibrationsEnabled().Value());
  settings.SetVibrationsEnabled(false);
  EXPECT_FALSE(settings.VibrationsEnabled().Value());
  // The preference is stored the other way round: 1 means muted, and a missing entry counts as on.
  EXPECT_EQ(game.Preferences().GetInt("MuteVibrations", 0), 1);
  EXPECT_FALSE(VibrationsSettings().VibrationsEnabled().Value());  // in the next run
}

TEST_F(SharedTest, TextsOfLayoutsFollowTheLanguage) {
  Engine::Object& screen = Show(
      "<column><button name='Button' key='BaseTranslation/Yes'/>"
      "<input name='Field' key='BaseTranslation/No'/></column>");
  EXPECT_EQ(Engine::ReadText(*screen.FindChild("Button")), "Yes");
  LocalizationHelper::ChangeLanguage(LanguageEnum::Language::French);
  EXPECT_EQ(Engine::ReadText(*screen.FindChild("Button")), "Oui");
  // For an input field the key fills the placeholder; the text the player types must stay empty.
  EXPECT_EQ(screen.FindChild("Field")->Get<Engine::InputField>()->Placeholder()->Text(), "Non");
  EXPECT_EQ(screen.FindChild("Field")->Get<Engine::InputField>()->Text(), "");
}

// ---------------------------------------------------------------- State machine

struct StateMachineTest : SharedTest {
  StateMachineTest() : machine({Make<ReactiveState>("A"), Make<ReactiveState>("B")}) {
    for (const char* name : {"A", "B"}) {
      // Each handler appends a sign and the state's name: "+A " on entering, ".A " on updating,
      // "-A " on leaving.
      const auto note = [this, name](const char* what) {
        return [this, name, what] { said += Format("{0}{1} ", what, name); };
      };
      machine.GetState(name).OnEnter().Subscribe(note("+"));
      machine.GetState(name).OnUpdate().Subscribe(note("."));
      machine.GetState(name).OnExit().Subscribe(note("-"));
    }
  }
  // Reading also empties the record, so each expectation covers just what happened since the one
  // before.
  std::string Said() { return std::exchange(said, ""); }
  std::string said;
  ReactiveStateMachine machine;
};

TEST_F(StateMachineTest, StatesSayWhatHappensToThem) {
  machine.StartState("A");
  EXPECT_EQ(Said(), "+A ");
  game.Frames(3);
  // Three frames give two updates: one of the frames after the start passes without one.
  EXPECT_EQ(Said(), ".A .A ");
  machine.ChangeState("B");
  EXPECT_EQ(Said(), "-A +B ");
  EXPECT_FALSE(machine.StateIsRunning("A"));
}

TEST_F(StateMachineTest, SeveralRunAtOnce) {
  machine.StackState("A");
  machine.StackState("B");
  machine.StackState("A");
  machine.UnstackState("B");
  machine.UnstackState("B");
  // Stacking a running state and unstacking a stopped one do nothing, hence one "+A" and one "-B".
  // No frame has passed, so there are no updates.
  EXPECT_EQ(Said(), "+A +B -B ");
  machine.StackState("B");
  machine.Stop();
  game.Frames(2);
  // Stop leaves the states in the order they were stacked, A before B, and the frames afterwards
  // bring no updates.
  EXPECT_EQ(Said(), "+B -A -B ");
  EXPECT_THROW(machine.StartState("C"), std::invalid_argument);
  EXPECT_THROW(ReactiveStateMachine({Make<ReactiveState>("A"), Make<ReactiveState>("A")}), std::invalid_argument);
}

}  // namespace
