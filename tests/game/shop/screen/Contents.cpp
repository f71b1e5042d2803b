// Which places of a card show the contents of its offer.
#include "game/foundation/reactive/ModelHolder.h"
#include "tests/game/shop/cards/ShopOffers.h"

namespace {

// The smallest model of a content: its size, which the layouts read by the name of the field.
struct Miniature {
  std::string ContentSize;
  FIELDS(Miniature, void, ContentSize)
};
struct CardWithContents {
  std::vector<AnyModel> Contents;
  ENTRIES(CardWithContents, void, Contents)
};

AnyModel CardOf(const std::string& sizes) {
  CardWithContents card;
  for (const std::string& size : Engine::Split(sizes, " ")) {
    // An empty text must give a card without contents, so an empty piece from Split is skipped.
    if (!size.empty()) card.Contents.push_back(AnyModel::Of(Miniature{size}));
  }
  return AnyModel::Of(card);
}

// The names of the objects that are shown, those of a row side by side.
std::string ShownIn(const Engine::Object& rows) {
  std::string shown;
  for (const Engine::Object* row : rows.Children()) {
    // A row that is switched off leaves no trace, while one that is on but empty still leaves its
    // bar. So "ab||" means two rows with nothing in the second, and "ab|" means one row.
    if (!row->Active()) continue;
    for (const Engine::Object* place : row->Children()) {
      if (place->Active()) shown += place->Name();
    }
    shown += "|";
  }
  return shown;
}

struct CardContents : testing::Test {
  std::string Place(Engine::Object& card, const std::string& sizes) {
    // The same card is filled again for each case, so a case also checks that the places of the
    // one before are cleared. The frames give the layout time to follow, and the first child of
    // the card is the object that holds the rows.
    card.Require<ModelHolder>().SetModel(CardOf(sizes));
    game.Frames(4);
    return ShownIn(*card.Children().front());
  }
  GameTest game;
};

TEST_F(CardContents, FillTwoRowsEvenly) {
  // Five places for a row: a, b and c for small contents, B for a big one and W for a wide one.
  // They start switched off, so what is shown was switched on by the layout.
  const std::string places = R"(<object name="a" active="false"><ModelHolder/></object>
      <object name="b" active="false"><ModelHolder/></object><object name="c" active="false"><ModelHolder/></object>
      <object name="B" active="false"><ModelHolder/></object><object name="W" active="false"><ModelHolder/></object>)";
  const auto row = [&](const char* name, int size) {
    return Format(
        R"(<object name="{0}">{1}<ShopContentsHorizontalLayoutSceneObjectsHolder size="{2}" small="#a, #b, #c" big="#B" wide="#W"/></object>)",
        name, places, size);
  };
  Engine::Object& card = game.ShowWritten(
      "<object><ModelHolder/><object><ShopOfferContentsEnabler/><ShopOfferContentsSceneObjectOrganizer rows=\"#One, "
      "#Two\"/>" +
      row("One", 3) + row("Two", 3) + "</object></object>");
  // Places are listed in the order of the row and not of the contents, hence "aB" although the 2x2
  // comes first. Three small ones split into two and one, five into three and two. A 3x1 fills a
  // row of size 3 alone. The size 4x4 has no place of its own and gets a small one.
  const std::pair<const char*, const char*> cases[] = {{"1x1 1x1 1x1", "ab|a|"},
                                                       {"1x1 1x1 1x1 1x1", "ab|ab|"},
                                                       {"2x2 1x1 1x1", "aB|a|"},
                                                       {"3x1 1x1", "W|a|"},
                                                       {"1x1 1x1 1x1 1x1 1x1", "abc|ab|"},
                                                       {"4x4 1x1", "ab||"},
                                                       {"", "||"}};
  for (const auto& [sizes, shown] : cases) EXPECT_EQ(Place(card, sizes), shown) << sizes;

  Engine::Object& narrow = game.ShowWritten(
      "<object><ModelHolder/><object><ShopOfferContentsEnabler/><ShopOfferContentsSceneObjectOrganizer rows=\"#One, "
      "#Two\"/>" +
      row("One", 3) + row("Two", 0) + "</object></object>");
  // The same three contents stood as two and one above. Now the first row takes them all, up to
  // its size of 3.
  EXPECT_EQ(Place(narrow, "1x1 1x1 1x1"), "abc||") << "a row of size 0 gets none";
}

TEST_F(CardContents, OfABigOfferStandInRowsOfTheirSize) {
  const auto row = [](const char* name) {
    return Format(R"(<object name="{0}"><object name="a"><ModelHolder/></object><object name="b"><ModelHolder/></object>
        <object name="c"><ModelHolder/></object><object name="d"><ModelHolder/></object>
        <SpecialOfferShopContentRawDataSetter modelHolders="#a, #b, #c, #d"/></object>)",
                  name);
  };
  Engine::Object& card = game.ShowWritten(
      R"(<object><ModelHolder/><object><SpecialOfferShopContentOrganizer bigRows="#Big" smallRows="#One, #Two"/>)" +
      row("Big") + row("One") + row("Two") + "</object></object>");
  // Contents of 2x2 go to the big row and those of 1x1 to the small rows, whatever their order: a
  // 2x2 between two 1x1 gives "a|ab|". Unused rows are switched off and leave no bar. Five small
  // ones stand as three and two, six as four and two.
  const std::pair<const char*, const char*> cases[] = {{"2x2 2x2", "ab|"},
                                                       {"1x1 1x1 1x1 1x1 1x1", "abc|ab|"},
                                                       {"1x1 1x1 1x1 1x1 1x1 1x1", "abcd|ab|"},
                                                       {"1x1 2x2 1x1", "a|ab|"}};
  for (const auto& [sizes, shown] : cases) EXPECT_EQ(Place(card, sizes), shown) << sizes;
}

}  // namespace
