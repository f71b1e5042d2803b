/*
 * Tests how XML files become objects, components, data assets, scenes and bundles. The classes at
 * the top exist for these tests and declare their fields, operations, elements and attributes with
 * the engine's macros, which makes them known to the loader by name. The fixture writes files into
 * a temporary folder that the AssetStore reads from; a test then loads them and checks both the
 * result and the logged messages. Mistakes in a file are expected to be logged with their place,
 * while the rest still loads.
 */
#include "engine/assets/Layout.h"

#include "engine/assets/Asset.h"
#include "engine/assets/AssetStore.h"
#include "engine/assets/Bundle.h"
#include "engine/base/Text.h"
#include "engine/rx/Signal.h"
#include "engine/scene/Waiting.h"
#include "tests/engine/scene/TestGame.h"

using namespace Engine;

namespace {

// The values are separate bits, so they can be combined: "Left|Right" gives 1 | 2 = 3, which has
// no name of its own.
enum class Side { None = 0, Left = 1, Right = 2 };
ENUM_NAMES(Side, None, Left, Right)

class Dialog : public Asset {
 public:
  std::string title;
  int size = 3;
  Ref<Dialog> next;
  Ref<Object> layout;
  // Collects the title each time OnEnabled runs. A hook that ran before the fields were set would
  // add nothing, and one that ran twice would double the title. It isn't listed in FIELDS, so no
  // file can set it.
  std::string hooks;
  FIELDS(Dialog, Asset, title, size, next, layout)

 protected:
  void OnEnabled() override { hooks += title; }
};
ASSET(Dialog)
class Unused : public Asset {};

// A plain struct for nested values; the void in FIELDS stands where the other types name their
// base class.
struct Column {
  std::string title;
  float width = 100;
  Ref<Object> header;
  FIELDS(Column, void, title, width, header)
};

// Its operations write to said, which lets a test see which ones ran, in which order and with
// which constant. said itself isn't a field, and a test below relies on the message this causes.
// Fail throws, to show what becomes of an exception in an operation.
class Panel : public Component {
 public:
  std::string said;
  void Say(const std::string& text) { said += text; }
  void Turn(Side side) { said += side == Side::Right ? "right" : "?"; }
  void Open(const Ref<Dialog>& dialog) { said += dialog->title; }
  void Fail() { throw std::runtime_error("Ouch"); }
  OPERATIONS(Panel, Say, Turn, Open, Fail)
};
COMPONENT(Panel)

class Grid final : public Panel {
 public:
  void Clear() { said.clear(); }

  Vector2 cell;
  Side sides = Side::None;
  std::vector<Column> columns;
  std::vector<int> numbers;
  std::array<float, 2> pair{};
  OrderedMap<std::string, Column> byName;
  Nested<Column> extra;
  Ref<Panel> panel;
  Ref<Grid> grid;
  std::vector<Ref<Engine::Object>> objects;
  Ref<Dialog> dialog;
  // Files call it onPress, the name given to it in FIELDS.
  Signal<> pressed;
  Signal<int> moved;
  FIELDS(Grid, Panel, cell, sides, columns, numbers, pair, byName, extra, panel, grid, objects, dialog,
         (pressed, "onPress"), moved)
  OPERATIONS(Grid, Clear)
};
COMPONENT(Grid)

const LayoutElement gridElement("grid", [](Object& object) { object.Add<Grid>(); });
// An attribute that an object's tag can carry without naming a component: it adds the Panel if
// there is none. It sets one field through the context by its name, and its LayoutError is logged
// with the file and line of the tag.
const LayoutAttribute tagAttribute("mark", [](Object& object, std::string_view text, LayoutContext& context) {
  if (text == "bad") throw LayoutError("no such mark");
  Panel* panel = object.GetOrAdd<Panel>();
  panel->said = text;
  context.SetField(*panel, "enabled", "false");
});

struct LayoutsTest : testing::Test {
  BareGame game;
  TemporaryFolder folder;

  // Each test gets a folder of its own, so the store finds nothing but the files that the test
  // writes.
  LayoutsTest() { Single<AssetStore>().SetFolder(folder / "assets"); }
  // The name is the one by which the store knows the file, with folders but without the ending.
  // Missing folders are created.
  void File(const std::string& name, const std::string& text) {
    const Path path = folder / ("assets/" + name + ".xml");
    std::filesystem::create_directories(path.parent_path());
    WriteFile(path, text);
  }
  Object* Show(const std::string& text) {
    File("screens/test", text);
    // The same name is used for every text. Without forgetting it, a second Show in one test could
    // get the earlier layout from the store.
    Single<AssetStore>().Forget("screens/test");
    return ShowLayout("screens/test");
  }
  // Without the folder's path.
  std::vector<std::string> Errors() {
    // Take empties the log, so a call returns just the messages since the one before. Tests with
    // several calls depend on that.
    std::vector<std::string> lines = game.log.Take();
    // The folder's place differs from run to run; without it the messages can be compared as fixed
    // text.
    for (std::string& line : lines) line = ReplaceAll(line, (folder / "assets/").generic_string(), "");
    return lines;
  }
};

// The references point both backwards and forwards: "#Row" is used before the object of that name
// appears, so names can't be resolved until the tree is complete.
TEST_F(LayoutsTest, ATreeOfObjectsWithTheirComponentsAndFields) {
  File("dialogs/quit", "<Dialog title='Quit?'/>");
  const Object* root = Show(R"(
<object name="Screen" layer="3" tag="main">
  <object name="Search"><Panel/></object>
  <object name="List" active="false">
    <Grid cell="880 96.5" sides="Left|Right" numbers="1, 2,3" pair="1, 2" panel="#Search" grid="#List" objects="#Search, #Row"
          dialog="dialogs/quit" enabled="false">
      <columns><item title="Name" width="200" header="#Row"/><item title="Price"/></columns>
      <byName><item key="a" title="A"/></byName>
      <extra title="Extra"/>
    </Grid>
    <object name="Row"/>
  </object>
</object>)");
  ASSERT_TRUE(root);
  EXPECT_EQ(root->Path(), "Screen");
  EXPECT_EQ(root->layer, 3);
  EXPECT_EQ(root->tag, "main");
  const Object* list = root->FindChild("List");
  EXPECT_FALSE(list->Active());
  const Grid* grid = list->Get<Grid>();
  EXPECT_FALSE(grid->Enabled());
  EXPECT_EQ(grid->cell, (Vector2{880, 96.5f}));
  EXPECT_EQ(static_cast<int>(grid->sides), 3);
  EXPECT_EQ(grid->numbers, (std::vector<int>{1, 2, 3}));
  EXPECT_EQ(grid->pair, (std::array<float, 2>{1, 2}));
  // The file names an object, but the field wants a Panel, so the reference leads to that object's
  // component.
  EXPECT_EQ(grid->panel.Get(), root->FindChild("Search")->Get<Panel>());
  EXPECT_EQ(grid->grid.Get(), grid);
  ASSERT_EQ(grid->objects.size(), 2u);
  EXPECT_EQ(grid->objects[1].Get(), list->FindChild("Row"));
  EXPECT_EQ(grid->dialog->title, "Quit?");
  ASSERT_EQ(grid->columns.size(), 2u);
  EXPECT_EQ(grid->columns[0].width, 200);
  EXPECT_EQ(grid->columns[0].header.Get(), list->FindChild("Row"));
  // The second item gives no width and keeps the default of the struct.
  EXPECT_EQ(grid->columns[1].width, 100);
  EXPECT_EQ(grid->byName.At("a").title, "A");
  EXPECT_EQ(grid->extra->title, "Extra");
}

TEST_F(LayoutsTest, TheNearestOfAName) {
  const Object* root = Show(R"(
<object name="Screen">
  <object name="Search"/>
  <object name="A"><object name="Search"><Panel/></object><grid panel="#Search"/></object>
  <object name="B"><grid panel="#Search"/><object><Panel/></object></object>
  <object name="C"><grid panel="#Panel"/></object>
</object>)");
  // An element registered for a component makes an object that is named after the element, here
  // "grid". Its own sibling called Search wins over the one further up.
  EXPECT_EQ(root->FindChild("A/grid")->Get<Grid>()->panel.Get(), root->FindChild("A/Search")->Get<Panel>());
  // The Search directly under Screen is nearer to B, but has no Panel, so it is passed over for
  // the one in A.
  EXPECT_EQ(root->FindChild("B/grid")->Get<Grid>()->panel.Get(), root->FindChild("A/Search")->Get<Panel>());
  // No object is called Panel here. The name then stands for the class, and the first such
  // component in the tree is taken, before the one in B.
  EXPECT_EQ(root->FindChild("C/grid")->Get<Grid>()->panel.Get(), root->FindChild("A/Search")->Get<Panel>());
}

TEST_F(LayoutsTest, EventsCallOperations) {
  File("dialogs/quit", "<Dialog title='Quit?'/>");
  // Shows a new tree for each call, fires the signal and returns what the Panel on Pages was told,
  // with "hidden" added if that object was switched off. Nothing said before can therefore leak
  // into the next expectation.
  const auto press = [this](const std::string& call) {
    Object* root =
        Show("<object><object name='Pages'><Panel/></object><grid name='Grid' onPress=\"" + call + "\"/></object>");
    root->FindChild("Grid")->Get<Grid>()->pressed();
    return root->FindChild("Pages")->Get<Panel>()->said + (root->FindChild("Pages")->Active() ? "" : "hidden");
  };
  // The comma and the inner parentheses belong to the constant; it ends at the last parenthesis.
  EXPECT_EQ(press("#Pages.Say(Hello, (you))"), "Hello, (you)");
  // Calls separated by a semicolon run from left to right, so "right" comes before "!".
  EXPECT_EQ(press("#Pages.Turn(Right); #Pages.Say(!)"), "right!");
  EXPECT_EQ(press("#Pages.Open(dialogs/quit)"), "Quit?");
  EXPECT_EQ(press("#Pages.SetActive(false)"), "hidden");
  EXPECT_EQ(press("#Grid.Clear"), "");
  // The exception doesn't reach the caller. It is logged with the object's path and the operation,
  // and the path starts with "test", the last part of the layout's name, as the root has none.
  EXPECT_EQ(press("#Pages.Fail"), "");
  EXPECT_EQ(Errors(), std::vector<std::string>{"test/Pages, Fail: Ouch"});

  // These calls are wrong in the file itself, so their messages carry a line number. The results
  // are ignored, and the five messages are compared in order below.
  press("#Pages.Turn(Up)");
  press("#Pages.Turn");
  press("#Pages.Fail(2)");
  press("#Pages.Vanish");
  press("Pages.Say(x)");
  EXPECT_EQ(Errors(),
            (std::vector<std::string>{
                "screens/test.xml:1: onPress: \"Up\" is no name of this enumeration",
                "screens/test.xml:1: onPress: Turn needs a constant",
                "screens/test.xml:1: onPress: Fail takes no constant",
                "screens/test.xml:1: onPress: \"#Pages\" is nothing that fits here",
                "screens/test.xml:1: onPress: \"Pages.Say(x)\" should be like #Name.Operation or #Name.Operation(2)",
            }));
}

TEST_F(LayoutsTest, AnotherLayoutCanBeIncludedAndSetUpDifferently) {
  // The raw string needs the delimiter x, because the text contains a parenthesis followed by a
  // quotation mark, which would end a plain one.
  File("rows/badge", R"x(
<object name="Badge" tag="old">
  <Panel said="x"/>
  <object name="Label"><grid name="Inner" numbers="1" cell="1 2" panel="#Badge" onPress="#Badge.Say(old)"/></object>
</object>)x");
  const Object* root = Show(R"x(
<object>
  <object template="rows/badge" tag="new">
    <part name="Inner" numbers="2, 3" onPress="#Badge.Say(new)"><object name="Added"/></part>
  </object>
  <object template="rows/badge" name="Second"/>
</object>)x");
  const Object* first = root->Child(0);
  const Object* second = root->FindChild("Second");
  EXPECT_EQ(first->tag, "new");
  Grid* inner = first->FindChild("Label/Inner")->Get<Grid>();
  // The part replaces the numbers of the template instead of adding to them, while the cell, which
  // it doesn't mention, stays as it was.
  EXPECT_EQ(inner->numbers, (std::vector<int>{2, 3}));
  EXPECT_EQ(inner->cell, (Vector2{1, 2}));
  EXPECT_EQ(inner->panel->Object(), first);
  EXPECT_TRUE(inner->Object()->FindChild("Added"));
  // The new onPress takes the place of the old one: if both were called, the Panel would have been
  // told "oldnew".
  inner->pressed();
  EXPECT_EQ(inner->panel->said, "new");
  // This copy is called Second, yet "#Badge" inside it still leads to its own root and not to the
  // first copy. References are thus bound to the copy they are in, even if its root is renamed.
  EXPECT_EQ(second->FindChild("Label/Inner")->Get<Grid>()->panel->Object(), second);
  EXPECT_EQ(Errors(), std::vector<std::string>{"rows/badge.xml:3: there is no field \"said\""});
}

TEST_F(LayoutsTest, ShortAttributesReachComponents) {
  const Object* root = Show("<object mark='hello'><object name='A' mark='bad'/></object>");
  // The attribute set this by the name of the field; the Panel wasn't written in the file at all.
  EXPECT_EQ(root->Get<Panel>()->Enabled(), false);
  EXPECT_EQ(Errors(), std::vector<std::string>{"screens/test.xml:1: no such mark"});
}

TEST_F(LayoutsTest, MistakesAreToldAndTheRestShows) {
  const Object* root = Show(R"(<object name="Screen">
  <object activ="true"/>
  <Grid cell="1" numbers="1,x" pair="1,2,3" panel="#Nobody" dialog="dialogs/none" objects="screens/test"><colums/></Grid>
  <Gird/>
  <object active="yes" template="screens/test"/>
  <object template="rows/none"/>
  <part name="None"/>
  <object name="Last"/>
</object>)");
  ASSERT_TRUE(root);
  EXPECT_TRUE(root->FindChild("Last"));
  EXPECT_EQ(root->Get<Grid>()->objects.size(), 1u);  // a layout may refer to itself as a template
  EXPECT_EQ(Errors(), (std::vector<std::string>{
                          "screens/test.xml:5: \"screens/test\" contains itself",
                          "screens/test.xml:5: active: \"yes\" is no \"true\" or \"false\"",
                          "screens/test.xml:6: there is no layout \"rows/none\"",
                          "screens/test.xml:7: there is no part \"None\"",
                          "screens/test.xml:2: \"activ\" is unknown here",
                          "screens/test.xml:3: cell: \"1\" is no value of this kind",
                          "screens/test.xml:3: numbers: \"x\" is no whole number of this size",
                          "screens/test.xml:3: pair: there is room for 2 only",
                          "screens/test.xml:3: panel: \"#Nobody\" is nothing that fits here",
                          "screens/test.xml:3: dialog: there is no asset or layout \"dialogs/none\"",
                          "screens/test.xml:3: Grid has no field \"colums\"",
                          "screens/test.xml:4: \"Gird\" is unknown here",
                      }));
  // A file that isn't well-formed gives no layout at all, unlike the mistakes above, and a single
  // message.
  EXPECT_EQ(Show("<object><object></object>"), nullptr);
  EXPECT_EQ(Errors().size(), 1u);
  // A name that leads out of the assets folder is answered like one that doesn't exist.
  EXPECT_EQ(ShowLayout("../../secret"), nullptr);
  EXPECT_EQ(Errors(), std::vector<std::string>{"There is no asset or layout \"../../secret\""});
}

TEST_F(LayoutsTest, DataAssetsAreSharedAndMayReferInCircles) {
  // One file can hold several assets, which are then found under the file's name followed by their
  // own. These two refer to each other, so loading must not follow the references endlessly.
  File(
      "dialogs",
      R"(<assets><Dialog name="a" title="A" next="dialogs/b"/><Dialog name="b" title="B" next="dialogs/a"/></assets>)");
  File("dialogs/c", R"(<Dialog title="C" size="7" next="dialogs/a" layout="rows/row"/>)");
  File("rows/row", R"(<object name="Row"><Grid dialog="dialogs/c"/></object>)");
  const Dialog* c = FindAsset<Dialog>("dialogs/c");
  ASSERT_TRUE(c);
  EXPECT_EQ(c->size, 7);
  EXPECT_EQ(c->Name(), "dialogs/c");
  // From c the way goes to a, then b, then a again. Comparing pointers shows that it is the same
  // asset and not a second copy.
  EXPECT_EQ(c->next->next->next.Get(), FindAsset<Dialog>("dialogs/a"));
  EXPECT_EQ(c->next->size, 3);
  // OnEnabled ran once, after the title was set, although the asset was reached through several
  // references.
  EXPECT_EQ(c->next->hooks, "A");
  EXPECT_EQ(c->layout->Get<Grid>()->dialog.Get(), c);
  EXPECT_EQ(TheAsset<Dialog>(), c);
  // The name exists, but belongs to a layout. Asking for it as a Dialog gives null and a message
  // of its own, not the one for a missing name.
  EXPECT_EQ(FindAsset<Dialog>("rows/row"), nullptr);
  EXPECT_EQ(Errors(), std::vector<std::string>{"assets/rows/row is of another class"});
}

TEST_F(LayoutsTest, AllFilesCanBeCheckedAtOnce) {
  File("settings", "<assets><Dialog name='a' size='many'/></assets>");
  File("scenes/map", "<scene><object name='A'/><objet/></scene>");
  File("look/colors", "<look><color/></look>");
  File("rows/a", "<Nothing/>");
  File("rows/b", "<object>");
  // Nothing has asked for these files by name; LoadAll reads them all, so mistakes show up without
  // opening each layout.
  Single<AssetStore>().LoadAll();
  EXPECT_EQ(Errors().size(), 4u);
}

TEST_F(LayoutsTest, AnAssetOfAClassIsFoundWithoutItsName) {
  File("other/nothing", "<object/>");
  File("settings", "<assets><Dialog name='only' title='Only'/></assets>");
  EXPECT_EQ(TheAsset<Dialog>()->title, "Only");
  // Asking for the base class finds an asset of a derived one, and the layout in other/nothing
  // isn't taken for an asset.
  EXPECT_EQ(TheAsset<Asset>()->Name(), "settings/only");
  EXPECT_EQ(TheAsset<Unused>(), nullptr);
  // Asked a second time on purpose: the answer stays null, but the log still holds one message.
  EXPECT_EQ(TheAsset<Unused>(), nullptr);
  EXPECT_EQ(Errors().size(), 1u);
}

TEST_F(LayoutsTest, ScenesAreLayouts) {
  File("rows/row", "<object name='Row'><Panel/></object>");
  File("scenes/map", R"(<scene>
  <object name="Canvas"><Grid panel="#Other" objects="rows/row"/></object>
  <object name="Other"><Panel/></object>
</scene>)");
  bool done = false;
  // Loading goes on over several frames, so the result can be checked only after some have run.
  // The error handler must not be called here.
  game->Scenes().Load("map").Subscribe([](float) {}, [] { ADD_FAILURE(); }, [&] { done = true; });
  game.Frames(3);
  EXPECT_TRUE(done);
  const std::vector<Object*>& roots = game->Scenes().Find("map")->Roots();
  ASSERT_EQ(roots.size(), 2u);
  EXPECT_EQ(roots[0]->Parent(), nullptr);
  // The children of a scene become roots of their own, and a reference can lead from one root to
  // another, even to a later one.
  EXPECT_EQ(roots[0]->Get<Grid>()->panel->Object(), roots[1]);
  EXPECT_TRUE(roots[0]->ActiveInHierarchy());

  std::string error;
  // A missing scene is reported through the error handler during a later frame, not thrown by
  // Load.
  game->Scenes().Load("none").Subscribe([](float) {}, [&](std::exception_ptr e) { error = Describe(e); });
  game.Frames(2);
  EXPECT_EQ(error, "There is no scene \"none\"");
}

TEST_F(LayoutsTest, ABundleIsAFolder) {
  File("popups/shop/main", "<object name='Shop'/>");
  File("popups/shop/offer", "<Dialog/>");
  const Bundle shop("popups/shop");
  EXPECT_TRUE(shop.Exists());
  EXPECT_FALSE(Bundle("popups/none").Exists());
  const std::string hash = shop.Hash();
  // The routine is still running right after the start and needs frames to finish.
  const RoutineHandle loading = game->Start(shop.Load());
  EXPECT_TRUE(loading.Running());
  game.Frames(2);
  EXPECT_FALSE(loading.Running());

  const Ref<Object> layout = FindLayout("popups/shop/main");
  const Ref<Dialog> offer = FindAsset<Dialog>("popups/shop/offer");
  // The copy has to outlive the bundle: unloading removes the layout it was made from, but not
  // what is already shown.
  Object* shown = layout->Copy();
  shop.Unload();
  game.Frames();
  EXPECT_FALSE(layout);
  EXPECT_TRUE(offer) << "it may hold state";
  EXPECT_EQ(shown->Name(), "Shop");
  // Other content in a file of the folder must give another hash, even though the names stay the
  // same.
  File("popups/shop/offer", "<Dialog size='5'/>");
  EXPECT_NE(shop.Hash(), hash);
}

}  // namespace
