/*
 * Builds the popup frame for the tests and puts small layouts in the place of the game's own
 * popups. Two component classes stand behind those layouts: one takes its text or a failure from
 * the parameters, the other switches between categories. The constructor first adds the layouts as
 * assets, then shows the frame, and last points entries of the popup manager at the "test" bundle,
 * so a popup opened by its usual name loads a layout written here.
 */
#include "tests/game/ui/popups/PopupScreen.h"

#include "engine/assets/Layout.h"
#include "engine/ui/Group.h"
#include "game/ui/popups/CVPopupStandard.h"
#include "game/ui/popups/CVPopupWithCat.h"

namespace {

class TestPopup : public CVPopupStandard {
 public:
  void InitWithParams(const Parameters& hash) override {
    CVPopupStandard::InitWithParams(hash);
    if (hash.Has("text"))
      Engine::Rect::Of(*this).Object()->FindChild("Content")->Get<Engine::Label>()->SetText(
          hash.Get<std::string>("text"));
    // Thrown after the standard setup and the text, so the popup fails when it is already partly
    // set up.
    if (hash.Has("fails")) throw std::runtime_error("a popup that fails");
  }
  FIELDS(TestPopup, CVPopupStandard)
};
COMPONENT(TestPopup)

class TestPagesPopup : public CVPopupWithCat {
 public:
  void InitWithParams(const Parameters& hash) override {
    CVPopupWithCat::InitWithParams(hash);
    // The base class has to be initialised first; then the same parameters decide which category
    // is shown.
    SwitchCat(hash);
  }
  FIELDS(TestPagesPopup, CVPopupWithCat)
};
COMPONENT(TestPagesPopup)

constexpr const char* Plain = R"(
<object name="{0}" at="fill">
  <TestPopup><headerMenuInfo icon="Picto_Banque" mainCategory="Finances" title="{0}" illustration="Picto_Banque"
    help="Help/{0}" {1}/></TestPopup>
  <text name="Content" at="center" text="The {0}"/>
</object>)";

// Each category names the root object it shows. The second root starts inactive, so the two texts
// don't stand there together from the beginning.
constexpr const char* Pages = R"(
<object name="Hub" at="fill">
  <TestPagesPopup popupCategories="#First, #Second"/>
  <object name="First">
    <CVPopupCat categoryName="Fleet" rootObject="#FirstRoot"><headerMenuInfo title="Fleet"/></CVPopupCat>
    <text name="FirstRoot" text="Aircraft here"/></object>
  <object name="Second">
    <CVPopupCat categoryName="Staff" rootObject="#SecondRoot"><headerMenuInfo title="Staff"/></CVPopupCat>
    <text name="SecondRoot" text="People here" active="false"/></object>
</object>)";

}  // namespace

PopupScreen::PopupScreen() {
  // "{0}" is replaced before "{1}", so a "{0}" inside the added attributes would stay as it is.
  const auto write = [&](const std::string& name, std::string_view more) {
    game.AddAsset("test/" + name, ReplaceAll(ReplaceAll(Plain, "{0}", name), "{1}", more));
  };
  write("Bank", "helpInMagnate=\"Help/FastBank\"");
  write("Services", "");
  game.AddAsset("test/Hub", Pages);

  game.Show("ui/popups/frame");
  manager = CVPopupManager::Instance();
  // The manager is taken from the frame just shown, so this can't come earlier. "Hub Details"
  // differs from its layout name "Hub", hence the pairs.
  for (const auto& [popup, layout] : {std::pair{"Bank", "Bank"}, {"Services", "Services"}, {"Hub Details", "Hub"}}) {
    manager->GetPopup(popup)->assetBundleName = "test";
    manager->GetPopup(popup)->assetName = layout;
  }
}

// The alphas are compared with exactly 1, so a frame that is still fading in or out doesn't count
// as shown.
bool PopupScreen::FrameIsShown() const {
  return manager->Object()->FindBelow("Header")->FindChild("Bar")->Active() &&
         manager->Object()->FindBelow("Footer")->Get<Engine::Group>()->Alpha() == 1 &&
         manager->Object()->FindBelow("Background")->Get<Engine::Group>()->Alpha() == 1;
}
