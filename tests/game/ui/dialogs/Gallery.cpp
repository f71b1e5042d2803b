// The dialogs as pictures, for eyes: build/looks/.
#include "engine/assets/Layout.h"
#include "game/ui/dialogs/Loader.h"
#include "game/ui/dialogs/Popup.h"
#include "tests/support/GameTest.h"

namespace {

using Vudide::LocalizedString;

// Every test runs once for each screen size. The size is set before the common demo is shown, and
// that demo stays as the background of the dialogs.
struct DialogGallery : testing::TestWithParam<Vector2> {
  DialogGallery() {
    game.Device().screen.size = GetParam();
    game.Device().screen.safeArea = {0, 0, GetParam().x, GetParam().y};
    game.Show("ui/demo/common");
  }
  // Half a second lets a dialog finish opening before the picture is taken. The width at the end
  // of the name keeps the two runs from overwriting each other.
  void Save(std::string name) {
    game.Seconds(0.5);
    game.SavePicture(Format("{0}-{1}", name, GetParam().x));
  }
  GameTest game;
};
// A wide screen of 16:9 and a tablet-like one of 4:3, since the height left for a dialog differs.
INSTANTIATE_TEST_SUITE_P(Screens, DialogGallery, testing::Values(Vector2(1920, 1080), Vector2(2048, 1536)));

LocalizedString Text(const char* text) { return LocalizedString::FromText(text); }

TEST_P(DialogGallery, ShowsCommonParts) { Save("common"); }

TEST_P(DialogGallery, ShowsAnError) {
  Popup::Create(PopupModels::Instance().ErrorModel())
      .SetTitle(Text("Problem"))
      .SetMessage(Text("The connection was lost. Check that your device is online and try again."))
      .SetPositiveButton(Text("Try again"))
      .SetCancellable(false)
      .Show();
  Save("dialog-error");
}

TEST_P(DialogGallery, ShowsAConfirmation) {
  // Uses all three buttons at once, which makes this the fullest row of buttons among the
  // pictures.
  Popup::Create(PopupModels::Instance().ConfirmationModel())
      .SetTitle(Text("Leave \"Route planning\"?"))
      .SetMessage(Text("What you have changed on this screen will be lost."))
      .SetPositiveButton(Text("Leave"))
      .SetNeutralButton(Text("Save first"))
      .SetNegativeButton(Text("Stay"))
      .Show();
  Save("dialog-confirmation");
}

TEST_P(DialogGallery, ShowsAReward) {
  Popup::CreateReward(Popups::RewardPopupType::SmallReward)
      .SetTitle(Text("Objective reached"))
      .SetMessage(Text("Your airline flies to ten countries."))
      .SetPositiveButton(Text("Collect"))
      .Show();
  Save("dialog-reward");
}

TEST_P(DialogGallery, ShowsABigReward) {
  Popup::CreateReward(Popups::RewardPopupType::BigRewardWithRedirection)
      .SetTitle(Text("Paris is yours"))
      .SetMessage(Text("Open a first route from your new hub, or buy an aircraft for it."))
      .SetImage(Ref(Engine::FindSprite("flag/FR")))
      .SetPositiveButton(Text("First route"))
      .SetNegativeButton(Text("Aircraft"))
      .Show();
  Save("dialog-bigreward");
}

TEST_P(DialogGallery, ShowsWhatIsMissing) {
  Popup::CreateMissingResource(1'250'000, CurrencyType::Dollars).Show();
  Save("dialog-missing");
}

TEST_P(DialogGallery, ShowsTheLoader) {
  // The loader is a local object, so it has to live until the picture is saved at the end of the
  // test.
  LoaderScreen loader;
  loader.Open("Preparing your flights");
  Save("loader");
}

}  // namespace
