// The home page and what lies over it as pictures, for eyes: build/looks/.
#include "game/foundation/text/Clocks.h"
#include "game/foundation/text/Texts.h"
#include "game/ui/micro/HubBuyMicroPopup.h"
#include "game/ui/micro/MissingResources.h"
#include "game/ui/popups/PopupOpener.h"
#include "tests/game/ui/home/HomeScreens.h"

namespace {

// One device to take pictures on. Its name ends up both in the test name and in the name of the
// picture.
struct Phone {
  const char* name;
  Vector2 size;
  float notch;
};

// Prepares the home page for one device with a fixed airline, clock and balances, so pictures from
// two runs can be compared.
struct HomeGallery : HomeScreens, testing::TestWithParam<Phone> {
  HomeGallery() {
    const auto [name, size, notch] = GetParam();
    game.Device().screen.size = size;
    // The notch is taken off both sides: 2436 wide with 132 leaves 2172. The 63 at the bottom is
    // taken off just for a device with a notch.
    game.Device().screen.safeArea = {notch, 0, size.x - 2 * notch, notch > 0 ? size.y - 63 : size.y};

    SetAirline("Sky Express", 8);
    Single<GameTime>().SetTime(DateTime(2026, 6, 1, 14, 5, 0));
    ResourcesContainer& resources = Single<ResourcesContainer>();
    resources.Dollars.SetValue(128'450'900);
    resources.ZuRedod.SetValue(1'250);
    resources.ResearchDollars.SetValue(84'300);
    resources.TravelCards.SetValue(36);
    // Comes after the screen size and the balances, so the page is laid out with them from the
    // start.
    ShowHome();
    game.Seconds(1.2);
  }
  void Save(std::string name) {
    // Lets running animations end before the picture is taken. "home" on the first device is saved
    // as "home-phone".
    game.Seconds(0.7);
    game.SavePicture(Format("{0}-{1}", name, GetParam().name));
  }
};
INSTANTIATE_TEST_SUITE_P(Screens, HomeGallery,
                         testing::Values(Phone{"phone", {1920, 1080}, 0}, Phone{"notch", {2436, 1125}, 132},
                                         Phone{"tablet", {2048, 1536}, 0}),
                         [](const auto& phone) { return phone.param.name; });

TEST_P(HomeGallery, ShowsTheHomePage) { Save("home"); }

TEST_P(HomeGallery, ShowsTheMenus) {
  for (const char* menu : {"Aircraft", "Network", "Planning", "Company"}) {
    game.Tap(menu);
    Save(Format("menu-{0}", menu));
    // The home page has to be back, recognised by "Settings", before the next menu can be tapped.
    game.Tap("Close").WaitFor("Settings").Seconds(0.5);
  }
  game.Tap("Aircraft").Seconds(1).Tap("New aircraft");
  Save("menu-acquisition");
  game.Tap("Back").Seconds(1).Tap("Liveries");
  Save("menu-liveries");
  game.Tap("Close").WaitFor("Settings").Seconds(0.5).Tap("Company").Seconds(1).Tap("Finances");
  Save("menu-finances");
}

TEST_P(HomeGallery, ShowsTheOptions) {
  PopupOpener::OpenOverlayOptions();
  Save("options");
  // Scrolls the panel to show its lower part, where "Credits" is tapped next.
  game.Drag("Vibrations", {0, 900});
  Save("options-below");
  game.Tap("Credits");
  Save("options-credits");
}

TEST_P(HomeGallery, ShowsSmallPopups) {
  // On the bare home page the back key asks whether to quit. Each popup here is closed before the
  // next opens, so no picture shows two.
  game.Back();
  Save("quit");
  game.Tap("No").Seconds(1);
  ErrorPopup::DisplayConnectionError([] {});
  Save("micro-error");
  game.Tap("Try again").Seconds(1);
  MissingRessourcesPopupManager::OpenedMissingResourcesOverlay(CurrencyType::TravelCards, 100);
  Save("micro-missing");
  MicroPopup::CurrentPopup()->Close();
  game.Seconds(1);
  SetAirline("Sky Express", 1);
  HubBuyMicroPopup::OpenBuyHub();
  Save("micro-hubbuy");
}

TEST_P(HomeGallery, ShowsTheLanguages) {
  // Set before the popup is created, so its texts are made in Russian from the beginning.
  Single<Texts>().SetLanguage("Russian");
  Put("ui/home/languagepopup", 30)->GetDownward<MicroPopup>()->Open();
  Save("languages");
}

}  // namespace
