// Rows and the controls of lists as pictures, for eyes: build/looks/.
#include "engine/draw/Fonts.h"
#include "game/ui/views/Samples.h"
#include "tests/game/ui/recycler/ListTest.h"

namespace {

struct Screen {
  const char* name;
  Vector2 size;
};

// Every test runs once for each screen. The size is set in the constructor, before anything is
// shown, and googletest has the parameter ready by then.
struct ListGallery : LayoutTest, testing::WithParamInterface<Screen> {
  ListGallery() {
    game.Device().screen.size = GetParam().size;
    game.Device().screen.safeArea = {0, 0, GetParam().size.x, GetParam().size.y};
    // The flag is drawn from an emoji, so a row that asks the server for it gets a real picture
    // without a file.
    game.Server().Answer("/images/flags/FR.png", Engine::TheFonts().EmojiPicture("🇫🇷").ToPng());
  }
  // Waits a moment so that what was just opened or loaded can settle, and adds the screen to the
  // name, as in hubcard-phone.
  void Save(const std::string& name) {
    game.Seconds(0.4);
    game.SavePicture(Format("{0}-{1}", name, GetParam().name));
  }
};
// One screen is 16:9 and the other 4:3, so a layout that fits just one shape shows it.
INSTANTIATE_TEST_SUITE_P(Screens, ListGallery,
                         testing::Values(Screen{"phone", {1920, 1080}}, Screen{"tablet", {2048, 1536}}));

TEST_P(ListGallery, ShowsRows) {
  for (const char* row : {"hubcard", "hubline"}) {
    ShowLayoutWithSample(std::string("ui/views/") + row);
    Save(row);
  }
}

TEST_P(ListGallery, ShowsAnOpenDropdown) {
  Show(R"(<object at="fill" color="ground">
            <object template="ui/lists/search" at="top left 48 48"/>
            <object template="ui/lists/dropdown" name="Categories" at="top 0 48"><CategoriesFilterDropdown/>
                </object>
            </object>)");
  game.Frames(2).Tap("Categories");
  Save("list-controls");
}

TEST_P(ListGallery, SaysWhyAListIsEmpty) {
  Show(R"(<object at="fill" color="ground"><object template="ui/lists/empty"/></object>)");
  Save("list-empty");
}

}  // namespace
