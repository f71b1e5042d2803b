/*
 * Checks that layout files become controls of the right place, size and behaviour. Show writes a
 * piece of layout to a file, loads it into the canvas and runs frames, so sizes can be read as
 * soon as it returns. The tests then measure rects or tap and type as a player would.
 */
#include "engine/ui/Parts.h"

#include "engine/assets/AssetStore.h"
#include "engine/assets/Layout.h"
#include "engine/ui/Button.h"
#include "engine/ui/InputField.h"
#include "engine/ui/ScrollView.h"
#include "tests/engine/ui/TestScreen.h"

namespace Engine {
namespace {

struct Parts : TestScreen {
  // The asset store reads from one folder, so the look and the sprites are copied next to the
  // layouts that Show writes there. The copy takes its sources from the working directory.
  Parts() {
    for (const char* needed : {"look", "sprites"}) {
      std::filesystem::copy(Path("assets") / needed, _folder / needed, std::filesystem::copy_options::recursive);
    }
    Single<AssetStore>().SetFolder(_folder.Path());
  }
  Object* Show(const std::string& layout) {
    // A new name for each call, since one test shows many layouts.
    const std::string name = "layout" + std::to_string(++_count);
    WriteFile(_folder / (name + ".xml"), layout);
    Object* shown = ShowLayout(name, canvas);
    game.Frames();
    return shown;
  }

 private:
  TemporaryFolder _folder;
  int _count = 0;
};

// In a canvas of 1920 x 1080; from the upper left corner, as one reads a layout.
TEST_F(Parts, AreWhereTheirAttributesSay) {
  struct Case {
    std::string attributes;
    Rectangle place;
  };
  // Offsets run inwards from the named edge: "top right 24 8" with a width of 200 gives x = 1920 -
  // 24 - 200 = 1696. From the center they run right and up, so 20 turns 490 into 470. One pair
  // differs just in the order of its attributes, which must not matter.
  for (const auto& [attributes, place] : {
           Case{R"(size="200 100")", {860, 490, 200, 100}},
           Case{R"(size="200 100" at="left 24 0")", {24, 490, 200, 100}},
           Case{R"(size="200 100" at="top right 24 8")", {1696, 8, 200, 100}},
           Case{R"(at="bottom left 10 20" size="100")", {10, 960, 100, 100}},
           Case{R"(size="200 100" at="center 10 20")", {870, 470, 200, 100}},
           Case{R"(at="top wide 40 12" height="96")", {40, 12, 1840, 96}},
           Case{R"(height="96" at="top wide 40 12")", {40, 12, 1840, 96}},
           Case{R"(at="right tall 0 10" width="300")", {1620, 10, 300, 1060}},
           Case{R"(at="fill")", {0, 0, 1920, 1080}},
           Case{R"(at="fill 10 20 30 40")", {10, 20, 1880, 1020}},
       }) {
    const Rectangle found = Rect::Of(*Show("<object " + attributes + "/>")).Bounds();
    // Bounds count from the bottom of the screen and the table from the top. For "top right 24 8"
    // Bottom() is 1072, the upper edge as seen, and 1080 - 1072 = 8.
    EXPECT_EQ(Rectangle(found.x, 1080 - found.Bottom(), found.width, found.height), place) << attributes;
  }
}

TEST_F(Parts, AreAsLargeAsTheirTextUntilTheyGetASize) {
  const Object* text = Show(R"(<text text="A text of some length"/>)");
  const Vector2 natural = Rect::Of(*text->Get<Label>()).Size();
  EXPECT_GT(natural.x, 200);
  EXPECT_LT(natural.y, 60);
  const Object* narrow = Show(R"(<text text="A text of some length" width="150"/>)");
  EXPECT_EQ(Rect::Of(*narrow->Get<Label>()).Width(), 150);
  // More than 200 units of text do not fit into 150, so the text wraps and needs at least two
  // lines. The 5 leaves room for line spacing.
  EXPECT_GT(Rect::Of(*narrow->Get<Label>()).Height(), 2 * natural.y - 5);

  Object* button = Show(R"(<button text="Buy"/>)");
  // The button has no size of its own, so it has to grow with the new text.
  SetTextOf(*button, "Buy all of them at once");
  game.Frames();
  EXPECT_GT(Rect::Of(*button).Width(), 400);
  EXPECT_GE(Rect::Of(*button).Height(), 88);
  EXPECT_EQ(Rect::Of(*Show(R"(<button icon="close"/>)")).Size(), Vector2(88, 88));
}

TEST_F(Parts, WorkTogether) {
  Object* form = Show(R"(
    <column at="fill" spacing="10" stretch="width">
      <input name="Airline" placeholder="Name" characterLimit="5"/>
      <button text="Clear" onClick="#Airline.Unfocus"/>
      <scroll height="300"><column><object size="100 200"/><object size="100 200"/></column></scroll>
      <row height="100"><object size="10"/><space/><object name="Last" size="10"/></row>
    </column>)");
  // The space takes up what the two small objects leave, which pushes the last one to the right
  // edge.
  EXPECT_EQ(Rect::Of(*form->FindBelow("Last")).Bounds().Right(), 1920);
  Tap(FindTarget("Airline").place);
  Hand().AddText("Skyways");
  game.Frames(2);
  // The field takes 5 of the 7 letters.
  EXPECT_EQ(ReadText("Airline"), "Skywa");
  auto* view = form->GetDownward<ScrollView>();
  // Two objects of 200 make a content 400 high in a view of 300, so the bar shows less than the
  // whole.
  EXPECT_EQ(view->Content()->Size(), Vector2(1920, 400));
  EXPECT_LT(view->Bar(Axis::Vertical)->Part(), 1);
}

}  // namespace
}  // namespace Engine
