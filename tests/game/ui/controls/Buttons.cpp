/*
 * Tests the older buttons and what hangs on them: locks, grouped checkboxes, styles, submenus,
 * section selectors and analytics. A test writes a layout whose "#" references wire the parts
 * together, taps by name and then looks at the objects, at the component's state or at what a
 * service recorded. The waits between tap and check give changes and animations time to arrive.
 */
#include "engine/ui/Group.h"
#include "game/foundation/text/LocalizedString.h"
#include "game/services/Records.h"
#include "game/ui/Doors.h"
#include "game/ui/controls/ButtonLooks.h"
#include "game/ui/controls/Checkboxes.h"
#include "game/ui/controls/OlderButtons.h"
#include "game/ui/controls/ScrollingButtonSelectors.h"
#include "tests/game/ui/controls/ControlScreen.h"

namespace {

struct Buttons : ControlScreen {};

TEST_F(Buttons, LockWhatIsNotThereYet) {
  std::string shown;
  Lifetime lifetime;
  // Listening at the door catches the title and the content as one string, without a dialog on the
  // screen.
  Doors::ShowInformation.Open(
      lifetime, [&](const std::string& title, const std::string& content) { shown = title + ": " + content; });
  // The literal needs the x delimiter because SetActive(true)" contains the two characters that
  // would end a plain raw string.
  Show(R"x(<column at="fill">
    <button name="Alliance" text="Alliance" onClick="#Secret.SetActive(true)">
      <NotInCLE buttonLabel="#Label" badgeNotification="#Badge"/></button>
    <text name="Badge" text="3"/><text name="Secret" active="false"/></column>)x");
  game.Tap("Alliance").Frames(1);
  EXPECT_EQ(shown, "Alliance: " + Translation("ComingSoonPopup/Content"));
  EXPECT_FALSE(The<Engine::Rect>("Badge").Object()->Active());
  // The button's own onClick would have shown Secret, so the lock must hold the press back and not
  // just add a message.
  EXPECT_FALSE(The<Engine::Rect>("Secret").Object()->Active());
}

// Two rows of a list and the box that checks them all.
struct Row final : IReactiveCheckboxData {
  // The master reads and follows this property, so a row changed directly counts as much as one
  // changed by tapping the box.
  ReadOnlyProperty<bool> CheckboxDataState() const override { return state; }
  void SetCheckboxDataState(bool isEnabled) override { state.SetValue(isEnabled); }
  Property<bool> state;
};

TEST_F(Buttons, CheckAllOrNone) {
  // The layout below refers to keys/all and keys/none, so the assets are added first.
  game.AddAsset("keys", R"(<assets><StringVariable name="all" value="BaseTranslation/Yes"/>
    <StringVariable name="none" value="BaseTranslation/No"/></assets>)");
  Show(R"(<object at="fill"><object template="ui/controls/checkbox" name="All">
    <GroupedCheckboxesMaster checkSprite="#Mark" name="#Name" enabledNameKey="keys/all" disabledNameKey="keys/none"/>
    </object><text name="Name" at="top"/></object>)");
  auto& master = The<GroupedCheckboxesMaster>("All");
  const std::vector<Ptr<IReactiveCheckboxData>> rows = {Make<Row>(), Make<Row>()};
  // With no rows there is nothing to check, and the box is locked until a list with rows is
  // linked.
  master.LinkAllCheckboxes({});
  EXPECT_FALSE(The<Engine::Button>("All").Interactable());
  master.LinkAllCheckboxes(rows);
  const auto isMarked = [&] { return The<Engine::Rect>("Mark").Object()->Active(); };
  // Read while no row is checked, to compare with the name shown once they all are.
  const std::string enabledName = The<Engine::Label>("Name").Text();

  rows[0]->SetCheckboxDataState(true);
  // One row of two isn't enough for the mark. The tap that follows checks the missing row instead
  // of clearing the one that is set.
  EXPECT_FALSE(isMarked());
  game.Tap("All").Frames(1);
  EXPECT_TRUE(rows[1]->CheckboxDataState().Value());
  EXPECT_TRUE(isMarked());
  EXPECT_NE(The<Engine::Label>("Name").Text(), enabledName);
  game.Tap("All").Frames(1);
  EXPECT_FALSE(rows[0]->CheckboxDataState().Value());
  EXPECT_FALSE(isMarked());
}

TEST_F(Buttons, ChangeTheirStyles) {
  Show(
      R"(<object at="fill"><image name="Tab" sprite="rounded"><Button/><UISpriteStyleApplier style="ui/controls/styles/normal"/>
    <ButtonSelector normalStyle="ui/controls/styles/normal" selectedStyle="ui/controls/styles/selected"/></image>
    <object name="Switcher"><UIStateSwitcher><stateObjects><item sceneObject="#Free" state="Normal"/>
      <item sceneObject="#Shut" state="Locked"/></stateObjects></UIStateSwitcher>
      <text name="Free"/><text name="Shut"/></object></object>)");
  auto& tab = The<ButtonSelector>("Tab");
  EXPECT_FALSE(tab.IsSelected());
  tab.Toggle();
  EXPECT_TRUE(tab.IsSelected());
  // The colour comes from the selected style, so the toggle changed the look and not just the
  // flag.
  EXPECT_EQ(The<Engine::Image>("Tab").GradientTop(), Engine::FindColor("action"));

  auto& switcher = The<UIStateSwitcher>("Switcher");
  switcher.SetState(UIStateSwitcher::State::Locked);
  EXPECT_FALSE(The<Engine::Rect>("Free").Object()->Active());
  // A state without an entry hides the object of the state before, but CurrentState stays Locked,
  // so it doesn't tell what is on the screen.
  switcher.SetState(UIStateSwitcher::State::Detail);  // nobody has it
  EXPECT_FALSE(The<Engine::Rect>("Shut").Object()->Active());
  EXPECT_EQ(switcher.CurrentState(), UIStateSwitcher::State::Locked);
}

TEST_F(Buttons, PopOutOneSetAtATime) {
  // The word in brackets after PopoutButtons must match a subMenuCategory. Those brackets before a
  // quote are also why the literal has a delimiter.
  Show(R"x(<column at="fill">
    <HandleSubMenu><subMenus>
      <item subMenuCategory="Reseau"><buttons><item value="#Hubs"/></buttons></item>
      <item subMenuCategory="Finance"><buttons><item value="#Banks"/></buttons></item></subMenus></HandleSubMenu>
    <button name="Network" onClick="#HandleSubMenu.PopoutButtons(Reseau)"/>
    <button name="Money" onClick="#HandleSubMenu.PopoutButtons(Finance)"/>
    <group name="Hubs" active="false" alpha="0"><text text="Hubs"/></group>
    <group name="Banks" active="false" alpha="0"><text text="Banks"/></group>
    <button name="What" onClick="#HandleSubMenu.ShowDescription(#Text)"/><text name="Text" active="false"/></column>)x");
  const auto isOut = [&](const char* name) { return The<Engine::Group>(name).Object()->Active(); };
  game.Tap("Network").Seconds(0.3);
  EXPECT_TRUE(isOut("Hubs"));
  // Opening Banks closes Hubs, and a second tap on the same button closes Banks. The 0.3 seconds
  // let the groups finish fading before they are checked.
  game.Tap("Money").Seconds(0.3);
  EXPECT_FALSE(isOut("Hubs"));
  EXPECT_TRUE(isOut("Banks"));
  game.Tap("Money").Seconds(0.3);
  EXPECT_FALSE(isOut("Banks"));
  game.Tap("What");
  EXPECT_TRUE(The<Engine::Label>("Text").Object()->Active());
}

TEST_F(Buttons, ScrollAListToItsSections) {
  Show(R"(<object name="Selectors" at="fill"><ScrollingButtonSelectors scrollView="#List"/>
    <row at="top" height="88" fit="width">
      <button name="One"><ButtonSelector/></button><button name="Two"><ButtonSelector/></button></row>
    <object name="List" size="400 200"><ScrollView horizontal="true" vertical="false"/>
      <object name="Long" at="left" size="2000 200"/></object>
    </object>)");
  auto& selectors = The<ScrollingButtonSelectors>("Selectors");
  auto& list = The<Engine::ScrollView>("List");
  // Positions are in units of the content. The list can travel 2000 - 400 = 1600, so the separator
  // at 800 is place 0.5.
  selectors.InitializeSeparatorPositions({0, 800});
  selectors.InitializeSelectors({&The<ButtonSelector>("One"), &The<ButtonSelector>("Two")});
  game.Tap("Two").Seconds(0.5);
  EXPECT_NEAR(list.Place().x, 0.5, 0.01);
  EXPECT_TRUE(The<ButtonSelector>("Two").IsSelected());
  // Place 0.2 is 320 units along, before the separator at 800, so the selection follows the
  // scrolling back to One.
  list.SetPlace({0.2f, 0});
  game.Frames(1);
  EXPECT_TRUE(The<ButtonSelector>("One").IsSelected());
}

TEST_F(Buttons, TellTheAnalyticsServiceOfPresses) {
  game.AddAsset("events", R"(<assets><StringVariable name="open" value="bank_open"/>
    <FirebaseIntParamData name="level" parameterName="level" parameterValue="3"/></assets>)");
  Show(
      R"(<column at="fill"><button name="Plain"><FirebaseEventAndValueButton key="events/open" value="home"/></button>
    <button name="Level"><FirebaseEventIntParamView key="events/open" parameters="events/level"/></button></column>)");
  game.Tap("Plain").Tap("Level").Frames(1);
  const auto& events = Single<AnalyticsService>().Events();
  // An assertion and not an expectation, because the lines below index both events.
  ASSERT_EQ(events.size(), 2u);
  EXPECT_EQ(events[0].name, "bank_open");
  EXPECT_EQ(events[0].parameters, (AnalyticsParameters{{"value", "home"}}));
  // The parameter goes out as the number 3 and not as text.
  EXPECT_EQ(events[1].parameters, (AnalyticsParameters{{"level", 3}}));
}

}  // namespace
