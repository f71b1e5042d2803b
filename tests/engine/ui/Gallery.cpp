// The controls as pictures, for eyes: build/looks/.
#include "engine/assets/Layout.h"
#include "engine/draw/Window.h"
#include "engine/ui/Arrange.h"
#include "engine/ui/Graphic.h"
#include "tests/engine/ui/TestScreen.h"

namespace Engine {
namespace {

struct UIGallery : TestScreen {
  // Draws the whole display into a hidden window of the pretended device's size, so a test that
  // wants another screen has to call SetScreen before this. The picture goes to a path relative to
  // the working directory and replaces one of the same name. No pixel is compared: a person has to
  // look.
  void Save(const std::string& name) {
    const DeviceScreen& screen = game->Platform().device.screen;
    Window window(WindowOptions{
        .width = static_cast<int>(screen.size.x), .height = static_cast<int>(screen.size.y), .onScreen = false});
    const Picture picture = window.Capture(1, [](Canvas& onto) { Single<Display>().Draw(onto); });
    std::filesystem::create_directories("build/looks");
    WriteFile("build/looks/" + name + ".png", picture.ToPng());
  }
};

TEST_F(UIGallery, ShowsEveryControl) {
  ASSERT_TRUE(ShowLayout("ui/demo/controls", canvas));
  game.Frames(2);
  Save("controls");
  Tap(FindTarget("Cities").place);
  game.Frames(10);
  Save("controls-open");
}

TEST_F(UIGallery, ShowsTypingOnATablet) {
  SetScreen({2048, 1536}, {0, 0, 2048, 1536});
  ASSERT_TRUE(ShowLayout("ui/demo/controls", canvas));
  game.Frames(2);
  Tap(FindTarget("Filled").place);
  // The text goes to the field that the tap has just focused, so the tap has to come first.
  Hand().AddText(" and a name that is longer than its field");
  game.Frames(2);
  Hand().Add(KeyPress{Key::Left, true, false});
  Hand().Add(KeyPress{Key::Left, true, false});
  Hand().Add(KeyPress{Key::Left, true, false});
  Hand().Add(KeyPress{Key::Left, true, false});
  Hand().Add(KeyPress{Key::Left, true, false});
  game.Frames(2);
  // Stops one text after 50 characters, so that the picture also shows a text that is only partly
  // out.
  for (Label* label : canvas->GetAllDownward<Label>()) {
    if (label->Text().starts_with("A longer text")) label->SetVisibleCharacters(50);
  }
  Save("controls-typing");
  Press(FindTarget("BuyButton").place);
  game.Frames(5);
  Save("controls-tablet");
}

TEST_F(UIGallery, ShowsAListOfAircraft) {
  Object* list = Add("List", {1840, 1000});
  list->Add<ColumnLayout>()->SetSpacing(12);
  auto* column = list->Get<ColumnLayout>();
  column->SetFit(Axis::Horizontal, true);
  column->SetFill(Axis::Horizontal, true);
  for (int i = 0; i < 6; ++i) ShowLayout("ui/demo/fleetrow", list);
  // The loop ignores what ShowLayout returns. This count of rects is what notices a row that came
  // up empty.
  EXPECT_GE(list->Child(0)->GetAllDownward<Rect>(true).size(), 30u);
  game.Frames(2);
  Save("fleet");
}

}  // namespace
}  // namespace Engine
