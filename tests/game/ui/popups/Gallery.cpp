// The full-screen popups as pictures, for eyes: build/looks/.
#include "engine/assets/Layout.h"
#include "game/foundation/text/Clocks.h"
#include "game/ui/popups/HeaderHandler.h"
#include "game/ui/popups/MainRouter.h"
#include "game/world/ResourcesContainer.h"
#include "tests/game/ui/popups/PopupScreen.h"

namespace {

// The test parameter is the screen size in pixels. The base constructor has already shown the
// frame when the size is set here, so the frame has to follow a change of screen.
struct PopupGallery : PopupScreen, testing::WithParamInterface<Vector2> {
  PopupGallery() {
    game.Device().screen.size = GetParam();
    game.Device().screen.safeArea = {0, 0, GetParam().x, GetParam().y};
    // Applies to the 2436 wide screen alone: 132 are cut off at either side and 63 of the height,
    // which leaves 2172 x 1062.
    if (GetParam().x > 2400) game.Device().screen.safeArea = {132, 0, GetParam().x - 264, GetParam().y - 63};
    auto& balances = Single<ResourcesContainer>();
    balances.Dollars.SetValue(128'450'900);
    balances.ZuRedod.SetValue(1'250);
    balances.ResearchDollars.SetValue(84'300);
    balances.TravelCards.SetValue(36);
    balances.ActualizeResources();
    // A fixed time keeps the clock in the header the same from one run to the next.
    Single<GameTime>().SetTime(DateTime(2026, 6, 1, 14, 5, 0));
  }
  // The width in the name keeps the three screens from overwriting each other's pictures.
  void Save(std::string_view name) { game.SavePicture(Format("{0}-{1}", name, GetParam().x)); }
};
INSTANTIATE_TEST_SUITE_P(Screens, PopupGallery,
                         testing::Values(Vector2(1920, 1080), Vector2(2436, 1125), Vector2(2048, 1536)));

TEST_P(PopupGallery, ShowsAPopupWithItsFrame) {
  Open("Bank", {{"text", "What the popup has to say stands here."}});
  Save("popup");
  MenuHeaderHandler::Instance()->SetHeaderSubtitle("3 loans");
  MenuHeaderHandler::Instance()->SetClockState(true);
  MainRouter::InGameNotifHandler().NotifySuccess(InGameNotifHandler::Type::SELLHUB);
  game.Seconds(1);
  Save("popup-banner");
}

}  // namespace
