/*
 * Tests two ways of showing help: the panel that gets its texts through Doors::ShowHelp, and the
 * card that buttons open from help assets. The tests of the panel cover its pages, its replacement
 * by a second one, its close actions and the help that a popup hands to the header. Those of the
 * card go through buttons with fixed help, and through a shared button whose help is set by the
 * screens.
 */
#include <gmock/gmock.h>

#include "game/foundation/text/Texts.h"
#include "game/services/CrashlyticsCustomKeys.h"
#include "game/services/Records.h"
#include "game/tutorials/help/HelpPanel.h"
#include "game/ui/Doors.h"
#include "game/ui/dialogs/HighlanderCanvas.h"
#include "game/ui/popups/CVPopupWithCat.h"
#include "tests/support/PopupTest.h"
#include "tests/support/Screens.h"

namespace {

using testing::ElementsAre;

struct OlderHelp : PopupTest {
  OlderHelp() { Put("tutorials/popups", 60); }
};

TEST_F(OlderHelp, TurnsItsPagesWithinTheirBounds) {
  Doors::ShowHelp({"First", "Second"}, "");
  game.WaitFor("First");
  EXPECT_FALSE(CanRead("PreviousPage"));
  // The arrow is out of sight on the first page, so its handler is called directly. Had it moved
  // below the first page, the next tap would lead to "First" and not to "Second".
  // RightArrowClicked is tried in the same way on the last page.
  HelpPanel::Instance()->LeftArrowClicked();
  game.Tap("NextPage").WaitFor("Second");
  EXPECT_FALSE(CanRead("NextPage"));
  HelpPanel::Instance()->RightArrowClicked();
  game.Tap("PreviousPage").WaitFor("First");
  EXPECT_FALSE(CanRead("PreviousPage"));

  Doors::ShowHelp({"Alone"}, "");
  game.WaitFor("Alone");
  EXPECT_FALSE(CanRead("NextPage") || CanRead("PreviousPage") || CanRead("Current"));
}

TEST_F(OlderHelp, ASecondOneTakesThePlaceOfTheFirst) {
  std::vector<bool> shown;
  Lifetime lifetime;
  // Subscribed before any help opens, so the first value is the closed state and the last one
  // comes from closing. The lifetime is declared after the vector it fills and is therefore
  // destroyed before it.
  Doors::HelpPanelShown() | Subscribe(lifetime, [&](bool isShown) { shown.push_back(isShown); });
  CrashlyticsCustomKeys::SetScreenKey("Bank");
  Doors::ShowHelp({"First"}, "banks");
  Doors::ShowHelp({"Second"}, "");
  // The suffix appears once although two panels were opened, and closing brings back the plain
  // "Bank".
  EXPECT_EQ(CrashlyticsCustomKeys::GetCurrentScreenKey(), "Bank_HelpPanel");
  Single<Texts>().SetLanguage("Spanish");
  // The address has the language but no topic: "banks" belonged to the first help and must not
  // survive it.
  game.Tap("MoreHelp");
  EXPECT_THAT(game.Device().openedAddresses, ElementsAre("https://help.rezuriv.example/?lang=es"));

  std::string closed;
  // Close actions run in reverse order, the last added first, hence "21". The second close finds
  // nothing open, returns false and doesn't run them again.
  HelpPanel::Instance()->AddCloseAction([&] { closed += "1"; });
  HelpPanel::Instance()->AddCloseAction([&] { closed += "2"; });
  EXPECT_TRUE(Doors::CloseHelpPanel());
  EXPECT_FALSE(Doors::CloseHelpPanel());
  EXPECT_EQ(closed, "21");
  EXPECT_EQ(CrashlyticsCustomKeys::GetCurrentScreenKey(), "Bank");
  EXPECT_FALSE(shown.front() || shown.back());
}

TEST_F(OlderHelp, APageCanBeGivenItsHelpBeforeItIsShown) {
  Object& page = game.ShowWritten(
      R"(<object><CVPopupCat><headerMenuInfo title="Page" help="Theirs"/></CVPopupCat><HelpPlatformRelatedOverrider androidHelpKeys="Mine"/></object>)");
  game.Frames(2);
  MenuHeaderHandler::DisplayHeaderStatic();
  game.Tap("Help");  // has nothing to say yet, as when the last popup is on its way out
  // Hands the popup's help to the header that is already on display. The overrider's key for
  // Android takes the place of "Theirs", so "Mine" is what can be read.
  page.GetDownward<CVPopupCat>(true)->ApplyHeader();
  game.Player().DoubleTap("Help");  // the second tap closes nothing
  game.Seconds(1);
  EXPECT_TRUE(CanRead("Mine"));
}

TEST_F(OlderHelp, ShowsNothingOfTooMuch) {
  game.ExpectError("more messages than the help panel can handle");
  // Too many pages open nothing and leave only an error, whereas an empty list opens the panel
  // with a placeholder text.
  Doors::ShowHelp(std::vector<std::string>(7, "Page"), "");
  EXPECT_FALSE(HelpPanel::IsOpen());
  game.ExpectError("missing translation keys");
  Doors::ShowHelp({}, "");
  game.WaitFor(Translation("Info/Placeholder"));
}

struct NewerHelp : PopupTest {
  NewerHelp() {
    // Pages are keys in one text, separated by commas. "two" differs by platform, with two pages
    // for Android and one for iOS.
    game.AddAsset("test/help", R"(<assets>
      <GenericHelpProperties name="three" helpName="Three" helpWebUrl="three" keyTextPages="Help/Wheel, Help/Slot, Help/Repairs"/>
      <SpecificPlatformHelpProperties name="two" helpName="Two" androidKeyTextPages="Help/Wheel, Help/Slot" iosKeyTextPages="Help/Wheel"/>
    </assets>)");
    // Both setters write to the same current help, first "three" and then "two". The button
    // "Current" opens what it holds at the time of the tap.
    game.ShowWritten(R"(<column>
      <button name="Three"><OpenHelpButton helpFactory="tutorials/help/factory" properties="test/help/three"/></button>
      <button name="Current"><OpenReactiveHelpButton helpFactory="tutorials/help/factory" currentHelp="tutorials/help/ofChat"/></button>
      <object><HelpSetter help="test/help/three" currentHelp="tutorials/help/ofChat"/></object>
      <object><HelpSetter help="test/help/two" currentHelp="tutorials/help/ofChat"/></object>
    </column>)");
  }
};

TEST_F(NewerHelp, TurnsItsPagesAndGoesWithTheBackKey) {
  // A double tap must still leave the card on its first page.
  game.Player().DoubleTap("Three");
  game.Seconds(1).WaitFor(Translation("Help/Wheel"));
  EXPECT_FALSE(CanRead("PreviousPage"));
  game.Tap("NextPage").WaitFor(Translation("Help/Slot"));
  EXPECT_TRUE(CanRead("PreviousPage") && CanRead("NextPage"));
  game.Tap("NextPage").WaitFor(Translation("Help/Repairs"));
  EXPECT_FALSE(CanRead("NextPage"));
  game.Tap("CloseHelp").WaitUntilGone("HelpCard");
}

TEST_F(NewerHelp, TheScreenThatCameLastSaysWhatTheSharedButtonOpens) {
  // The setter of "two" came last, so "Help/Slot" is the final page. With "three" there would be
  // another one after it, and the list for iOS would not have reached this page.
  game.Tap("Current").Tap("NextPage").WaitFor(Translation("Help/Slot"));
  EXPECT_FALSE(CanRead("NextPage"));
}

TEST_F(NewerHelp, AReportOutlivesIt) {
  // The card is gone before the question is answered, so the report can't depend on it.
  game.Tap("Three").Tap("ReportBug").WaitUntilGone("HelpCard");
  game.Tap(Translation("BaseTranslation/Yes")).Seconds(1);
  EXPECT_EQ(game.Device().openedAddresses.size(), 1u);
}

}  // namespace
