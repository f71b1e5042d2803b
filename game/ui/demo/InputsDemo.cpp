/*
 * Prepares input controls that can't simply stand in a layout. Small components install the world
 * before adding a drop-down, limit a slider, open the hub popup on a click, or supply the model of
 * a tooltip. They share no state with each other apart from the world that the routes need.
 */
#include "game/ui/controls/SpritesLibrary.h"
#include "game/ui/demo/DemoWorld.h"
#include "game/ui/inputs/DataDropdowns.h"
#include "game/ui/inputs/GenericSlider.h"
#include "game/ui/inputs/HubChoicePopup.h"
#include "game/ui/inputs/Tooltips.h"
#include "game/ui/navigation/BaseControls.h"

namespace {

// The drop-down would ask the server for a world that isn't there yet.
class DemoRoutes : public Component {
  void OnStart() override {
    DemoWorldOf(*this).Install();
    Object()->Add<ReferenceRouteFilterDropdown>();
  }
};
COMPONENT(DemoRoutes)

class DemoLimiters : public Component {
  void OnStart() override {
    auto& slider = Object()->Require<GenericSlider>();
    // The range comes first, then the limiters inside it, then a value that lies between them: 50
    // is within 20 to 80, and that within 0 to 100.
    slider.SetMinMax(0, 100, {});
    slider.SetMaxLimiterValue(80);
    slider.SetMinLimiterValue(20);
    slider.SetValue(50, true);
  }
};
COMPONENT(DemoLimiters)

class DemoHubChoiceButton : public BaseButton {
  void OnClick() override {
    // The callback drops the chosen number, so picking a hub changes nothing in the demo.
    VezududUIPopup::Generics::HubChoicePopup::ShowForAircraftLocation("", [](int) {});
  }
};
COMPONENT(DemoHubChoiceButton)

struct DemoTooltip : Tooltips::ITooltip {
  std::string Title = "Category 10";
  std::string TooltipText = "The longest runways: every aircraft can land here.";
  std::string ImagePath;
  Color TextColor = Color::White();
  // Runs for each new tooltip, so the sprites library must be available by the time one is made.
  Ref<Engine::Sprite> LayoutSprite = SpritesLibrary::Instance().MetalCommon();

  const Object& TooltipSceneObjectModel() const override {
    return Tooltips::TooltipsModelsScriptable::Instance().Generic();
  }
  ENTRIES(DemoTooltip, void, Title, TooltipText, ImagePath, TextColor, LayoutSprite)
};
struct DemoTooltipContainer {
  // The view is made from a DemoTooltip, which reaches it as an ITooltip.
  Tooltips::TooltipView Tooltip = Make<DemoTooltip>();
  ENTRIES(DemoTooltipContainer, void, Tooltip)
};

class DemoTooltips : public Component {
  void OnCreated() override { Object()->Require<ModelHolder>().SetModel(Make<DemoTooltipContainer>()); }
};
COMPONENT(DemoTooltips)

}  // namespace
