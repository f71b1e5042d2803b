/*
 * Gives the tests of the lists a canvas, a list of known size and an adapter that counts what
 * happens to its rows. A test may first replace the "row" layout, then calls ShowList, fills the
 * adapter and lets a frame pass before it reads positions or texts. The measuring methods work on
 * the list shown last.
 */
#pragma once

#include <filesystem>
#include <string>
#include <vector>

#include "engine/assets/Layout.h"
#include "engine/ui/Reading.h"
#include "engine/ui/UICanvas.h"
#include "game/ui/recycler/RecyclerView.h"
#include "game/ui/recycler/TypedAdapters.h"
#include "tests/support/GameTest.h"

// Layouts of a test's own beside those of the game.
struct LayoutTest : testing::Test {
  LayoutTest() {
    canvas = Object::New("Canvas");
    canvas->Add<Engine::UICanvas>();
  }
  // The asset is called "screen" each time, so a further call replaces the layout but not the
  // objects already on the canvas.
  Object* Show(const std::string& layout) {
    game.AddAsset("screen", layout);
    return Engine::ShowLayout("screen", canvas);
  }

  GameTest game;
  Object* canvas = nullptr;
};

struct Item {
  int id = 0;
  std::string Text;
  FIELDS(Item, void, id, Text)
};

// Counts the calls the list makes to it. Making and destroying a row are counted apart from
// recycling, so a test can tell a reused row from a new one.
class ItemAdapter : public RidiridoRV::SingleViewTypeAdapter<Ptr<Item>> {
 public:
  // A test can turn this off to see the list work without ids.
  bool stableIds = true;
  bool HasStableIds() const override { return stableIds; }
  void OnBindViewHolder(RidiridoRV::ViewHolder& row, int position) override {
    // Counted before the base class binds, so a binding that fails is counted too.
    ++bindings;
    SingleViewTypeAdapter::OnBindViewHolder(row, position);
  }
  void OnViewAttached(RidiridoRV::ViewHolder&) override { ++made; }
  void OnViewRecycled(RidiridoRV::ViewHolder&) override { ++recycled; }
  void OnViewDetached(RidiridoRV::ViewHolder&) override { ++destroyed; }

  int bindings = 0;
  int made = 0;
  int recycled = 0;
  int destroyed = 0;

  FIELDS(ItemAdapter, SingleViewTypeAdapter<Ptr<Item>>)
};

// Makes new objects at each call, so two calls give equal contents under different pointers.
// Items(20, 60) has the ids 20 to 79; a count of 0 gives an empty list.
inline std::vector<Ptr<Item>> Items(int first, int count) {
  std::vector<Ptr<Item>> items;
  for (int i = first; i < first + count; ++i) items.push_back(Make<Item>(Item{i, "Item " + std::to_string(i)}));
  return items;
}

// A list of 800 x 1000 with rows of 100 units.
struct ListTest : LayoutTest {
  ListTest() {
    game.AddAsset("row", R"(<object size="800 100"><ModelHolder/><ReactiveViewHolder/><text bind="Text"/></object>)");
  }
  // The element is the tag, "list" or "gridlist", and the attributes go into it as written. Both
  // pointers are replaced here and no longer hold once the list's object is destroyed.
  void ShowList(const std::string& element = "list", const std::string& attributes = "") {
    list = Show("<" + element + R"( size="800 1000" )" + attributes + R"(><ItemAdapter itemViewHolder="row"/></)" +
                element + ">")
               ->Get<RecyclerView>();
    adapter = list->Object()->Get<ItemAdapter>();
    game.Frames(1);
  }
  // From the top of the list, in its units; -1 for one that has no row.
  float TopOf(int position) const {
    const auto* row = list->Layout().GetViewHolderForAdapterPosition(position);
    // y counts upwards, so Bottom(), the larger y, is the upper edge on the screen. In an
    // unscrolled list with rows of 100, position 9 gives 900.
    return row ? Engine::Rect::Of(*list).Bounds().Bottom() - row->Rect().Bounds().Bottom() : -1;
  }
  // Counts the children of "Content", which include rows just outside the view and spare ones, not
  // merely those that can be seen.
  int RowsAlive() const {
    return static_cast<int>(Engine::Rect::Of(*list).Object()->FindChild("Content")->ChildCount());
  }
  // Reads the texts of the whole screen; they are the list's own as long as nothing else is shown.
  std::vector<std::string> Shown() const {
    std::vector<std::string> texts;
    for (const Engine::VisibleText& text : Engine::VisibleTexts()) texts.push_back(text.text);
    return texts;
  }

  RecyclerView* list = nullptr;
  ItemAdapter* adapter = nullptr;
};
