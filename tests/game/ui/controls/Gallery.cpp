// The older screens' controls as pictures, for eyes: build/looks/.
#include "game/ui/controls/GraphBarDisplay.h"
#include "game/ui/controls/ListEntries.h"
#include "game/ui/controls/Sliders.h"
#include "game/ui/controls/UIGauge.h"
#include "tests/game/ui/controls/ControlScreen.h"

namespace {

struct ControlGallery : ControlScreen {};

// Nothing is expected here: the result is the picture. The test still fails if a control is
// missing, since The throws for a name it can't find with that component.
TEST_F(ControlGallery, ShowsThem) {
  Show(R"(
<object at="fill" color="ground">
  <row at="fill 64 56" spacing="64">
    <column size="864 960" spacing="40">
      <object template="ui/controls/gauge" name="Fuel" width="864"/>
      <object template="ui/controls/doublegauge" name="Profit" width="864"/>
      <object template="ui/controls/slider" width="864"/>
      <object template="ui/controls/dayselector" name="Days"/>
      <object template="ui/controls/weekgraph"/>
      <object template="ui/controls/pages"/>
    </column>
    <column size="864 960" spacing="16">
      <object template="ui/controls/listentry">
        <part name="Icon" icon="Picto_Banque"/><part name="Title" text="National Bank"/>
        <part name="Detail" text="3 loans, 2.4 % interest"/><part name="Value" text="$ 1,250,000"/></object>
      <object template="ui/controls/listentry">
        <part name="Icon" icon="Picto_Personnel"/><part name="Title" text="Ground staff"/>
        <part name="Detail" text="128 people"/><part name="Value" text="92 %"/></object>
      <object template="ui/controls/checkbox"><part name="Mark" active="true"/></object>
    </column>
  </row>
</object>)");
  // The controls are filled after Show because The finds them in the scene, and to give the
  // picture something other than empty bars.
  The<UIGauge>("Fuel").SetGaugeFill(64, "64 %");
  The<UIDoubleGauge>("Profit").SetGaugeFill(35, {.isRight = true});
  The<BetterUISlider>("Slider").Set(0.4f);
  The<Engine::Label>("Date").SetText("Today 06/01/2026");
  The<Engine::Label>("Offset").SetText("D+2");
  // One value for each of the seven days; a shorter list would be ignored.
  The<GraphBarDisplay>("WeekGraph").Init({120, 180, 90, 240, 260, 310, 200});
  The<PageLocator>("Pages").DisplayPageIcons(5);
  // The chosen page icons need frames to be laid out before the marker is put on one of them.
  game.Frames(2);
  The<PageLocator>("Pages").Reset();
  The<PageLocator>("Pages").MoveToNextPage();
  // The marker slides to the second page, so the picture waits until it has arrived.
  game.Seconds(0.5);
  game.SavePicture("controls-older");
}

}  // namespace
