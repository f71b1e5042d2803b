/*
 * Checks components that sit on or below a control and follow it: colours and sprites that mirror
 * a toggle or button, texts that mirror a balance, a field that hears typing, and buttons that
 * forget a selection. Each test builds a small layout, changes the source by a call, a tap or
 * typing, and reads what the follower shows. The balances and the selected ids live in singletons,
 * so the tests set the values they rely on themselves.
 */
#include "engine/ui/Button.h"
#include "game/ui/inputs/BaseInputField.h"
#include "game/ui/inputs/DrivenLooks.h"
#include "game/world/DataFlowManager.h"
#include "game/world/ResourcesContainer.h"
#include "tests/game/ui/recycler/ListTest.h"

namespace {

// ---------------------------------------------------------------- Looks that follow a control

struct DrivenLooksTest : LayoutTest {
  DrivenLooksTest() {
    // Three clearly different colours, so that a wrong state shows up in the comparison. Both
    // assets exist before the layouts that name them are shown.
    game.AddAsset("palette", R"(<SelectableComponentColors normal="#111111" selected="#222222" disabled="#333333"/>)");
    game.AddAsset("on", R"(<SelectableComponentSprites sprite="circle"/>)");
  }
  // The name has to stand for an object below the canvas that has a graphic, since neither step
  // checks for null.
  std::string ColorOf(std::string_view name) const {
    return canvas->FindBelow(name)->Get<Engine::Graphic>()->GetColor().ToHex();
  }
};

TEST_F(DrivenLooksTest, FollowTheToggleAboveThem) {
  auto* toggle = Show(R"(<object size="100"><Image/><VezududToggle isOn="true"/>
                           <text name="Text" text="x"><TextColorDrivedByToggle colors="palette"/></text>
                           <image name="Image" sprite="square"><ImageColorDrivedByToggle colors="palette"/>
                             <ImageSpriteDrivenByToggle sprites="on"/></image>
                         </object>)")
                     ->Get<VezududToggle>();
  auto* image = canvas->FindBelow("Image")->Get<Engine::Image>();
  struct Case {
    bool isOn;
    bool interactable;
    const char* text;
    const char* image;
  };
  // The text puts disabled before on or off, while the image looks at on or off alone. A toggle
  // that is on but not interactable therefore gives 333333 for the text and 222222 for the image.
  for (const auto& [isOn, interactable, text, imageColor] : {
           Case{true, true, "222222", "222222"},
           Case{true, false, "333333", "222222"},
           Case{false, false, "333333", "111111"},
           Case{false, true, "111111", "111111"},
       }) {
    toggle->SetOn(isOn);
    toggle->SetInteractable(interactable);
    game.Frames(1);
    EXPECT_EQ(ColorOf("Text"), text) << isOn << interactable;
    EXPECT_EQ(ColorOf("Image"), imageColor) << isOn << interactable;
    // The sprites asset has just one sprite, for the on state. When off, the image has to go back
    // to the square it was laid out with.
    EXPECT_EQ(image->Sprite(), Engine::FindSprite(isOn ? "circle" : "square"));
  }

  // Whoever else listens to the toggle goes on when a look is gone.
  int heard = 0;
  // This listener joins after the looks did. Destroying them must take away their own
  // subscriptions and leave this one, so the tap below is counted once.
  toggle->Changed().Add([&] { ++heard; });
  canvas->FindBelow("Text")->DestroyNow();
  canvas->FindBelow("Image")->DestroyNow();
  // The last case left the toggle off and interactable. Starting from true, this turns false only
  // if the click is heard, and heard before the toggle flips.
  bool wasOnAtClick = true;
  toggle->OnClick() | Subscribe(toggle->Lifetime(), [&] { wasOnAtClick = toggle->IsOn(); });
  game.Tap("screen");
  EXPECT_EQ(heard, 1);
  EXPECT_FALSE(wasOnAtClick);
  EXPECT_TRUE(toggle->IsOn());
}

TEST_F(DrivenLooksTest, FollowTheButtonAboveThem) {
  auto* button = Show(R"(<object size="100"><Image/><Button/>
                           <image name="Image"><ImageColorDrivedBySelectable colors="palette"/></image></object>)")
                     ->Get<Engine::Button>();
  EXPECT_EQ(ColorOf("Image"), "111111");
  button->SetInteractable(false);
  // The button is followed with a frame of delay at most, so the colour is read after one.
  game.Frames(1);
  EXPECT_EQ(ColorOf("Image"), "333333");
}

// ---------------------------------------------------------------- Balances, fields, selections

TEST_F(LayoutTest, CountsABalance) {
  Object* view = Show(R"(<text><CurrencyView type="Dollars"/></text>)");
  CurrencyResource& dollars = Single<ResourcesContainer>().Dollars;
  dollars.AnimateToValue(1'250'000);
  game.Seconds(0.5);
  // Half a second in, the balance is still counting and its text is scaled. After two more seconds
  // both the number and the scale have settled.
  EXPECT_NE(Engine::Rect::Of(*view).Scale(), Vector3(1, 1, 1));
  game.Seconds(2);
  EXPECT_EQ(view->Get<Engine::Label>()->Text(), "1,250,000");
  EXPECT_EQ(Engine::Rect::Of(*view).Scale(), Vector3(1, 1, 1));
}

TEST_F(LayoutTest, HidesABalanceAtOnce) {
  // The content to hide is the object that carries the displayer itself. It still has to hear of
  // the balance while it is inactive, or it could never come back.
  const Object* view = Show(
      R"(<object name="Balance" size="200 80"><CurrencyDisplayer content="#Balance" currencyType="Dollars"/>
          </object>)");
  game.Frames(2);
  CurrencyResource& dollars = Single<ResourcesContainer>().Dollars;
  dollars.SetVisibility(false);
  // No frame passes between the call and the check, because hiding may not wait for the next
  // update.
  EXPECT_FALSE(view->Active());
  dollars.SetVisibility(true);
  EXPECT_TRUE(view->Active());
}

class NameField : public BaseInputField {
 public:
  std::string typed;
  FIELDS(NameField, BaseInputField)

 protected:
  // The text replaces what was kept, so typed holds the whole content of the field and not the
  // last letter.
  void OnValueChanged(const std::string& text) override { typed = text; }
};
// Registers the class, so that the layout in the next test can name it as an element.
COMPONENT(NameField)

TEST_F(LayoutTest, HearsWhatIsTyped) {
  const Object* field = Show(R"(<input name="Name" placeholder="Your name"><NameField/></input>)");
  game.Frames(1).Type("Name", "Ada");
  EXPECT_EQ(field->Get<NameField>()->typed, "Ada");
  EXPECT_EQ(field->Get<NameField>()->Placeholder()->Text(), "Your name");
}

TEST_F(LayoutTest, ForgetsTheSelectedHubAndRoute) {
  // Both ids start from the same value, so a button that resets the wrong one, or both, is
  // noticed.
  Single<DataFlowManager>().SelectedHubId = Single<DataFlowManager>().SelectedRouteId = 7;
  Show(R"(<row><button text="Hubs"><ResetSelectedHubDataRazezurudButton/></button>
               <button text="Routes"><ResetSelectedRouteDataRazezurudButton/></button></row>)");
  game.Frames(1).Tap("Hubs");
  EXPECT_EQ(Single<DataFlowManager>().SelectedHubId, -1);
  EXPECT_EQ(Single<DataFlowManager>().SelectedRouteId, 7);
  game.Tap("Routes");
  EXPECT_EQ(Single<DataFlowManager>().SelectedRouteId, -1);
}

}  // namespace
