/*
 * Inspects the sources and assets of the whole game, and then the inspection itself. AllFindings
 * runs every check listed in it on a folder and gathers what they report; the real project must
 * yield nothing, while small projects written to temporary folders must yield exactly the fault
 * put into them. WholeGame makes unknown classes count as mistakes, and with it all assets are
 * loaded and each layout that has a sample is shown and proofread. The paths are relative, so the
 * tests have to be started in the folder that holds the assets.
 */
#include "engine/assets/AssetStore.h"
#include "engine/assets/Layout.h"
#include "engine/ui/Proofreading.h"
#include "game/foundation/storage/PathHolder.h"
#include "game/ui/views/Samples.h"
#include "tests/house/Inspection.h"

using Engine::AssetStore;
using testing::IsEmpty;

namespace {

Inspection::Findings AllFindings(const Engine::Path& root) {
  const Inspection inspection(root);
  Inspection::Findings all;
  // A check takes effect in both House and Inspection once it is listed here. The list needs one
  // common type, so all checks must share the same signature.
  for (const auto check :
       {&Inspection::ShutDoors, &Inspection::UnansweredCalls, &Inspection::MissingTexts, &Inspection::UnfinishedTexts,
        &Inspection::MissingSprites, &Inspection::MissingSounds, &Inspection::UpwardIncludes,
        &Inspection::PopupsWithoutLayout, &Inspection::ExchangedScreens, &Inspection::ForgottenPieces}) {
    all.merge((inspection.*check)());
  }
  return all;
}

// Here every class of the game is known.
struct WholeGame : GameTest {
  // GameTest is built first, so these settings replace those it may have made.
  WholeGame() {
    Single<AssetStore>().SetPassesOverUnknownClasses(false);
    Single<AssetStore>().Forget("app/residents");
    Single<PathHolder>().SetLocalDir(Folder());
  }
};

TEST(House, LacksNothing) {
  GameTest game;
  EXPECT_THAT(AllFindings("."), IsEmpty());
}

TEST(House, UnderstandsAllItsAssets) {
  WholeGame game;
  // Nothing is compared here; the test is about loading itself, with unknown classes no longer
  // passed over.
  Single<AssetStore>().LoadAll();
}

std::vector<std::string> LayoutsWithSamples() {
  std::vector<std::string> layouts;
  for (const auto& entry : std::filesystem::recursive_directory_iterator("assets")) {
    // The name is taken relative to assets and with forward slashes on every platform, so
    // assets/shop/page.sample.json gives shop/page, the form in which layouts are asked for.
    const std::string name = entry.path().lexically_relative("assets").generic_string();
    if (name.ends_with(".sample.json")) layouts.push_back(ReplaceAll(name, ".sample.json", ""));
  }
  // Directories are read in no fixed order; sorting gives the tests the same order on every
  // machine.
  std::sort(layouts.begin(), layouts.end());
  return layouts;
}

using Sample = testing::TestWithParam<std::string>;

TEST_P(Sample, BindsAndReadsWell) {
  WholeGame game;
  game.Server().Hold("");  // pictures
  ShowLayoutWithSample(GetParam());
  game.Seconds(1);
  // ADD_FAILURE doesn't stop the test, so one run shows all reports on a layout.
  for (const std::string& report : Engine::Proofread()) ADD_FAILURE() << report;
}

// The layouts are listed while tests are registered, before any of them runs. GoogleTest accepts
// only letters, digits and underscores in these names, and they must be unique, so two layouts
// that differ only in a slash and a dash would clash.
INSTANTIATE_TEST_SUITE_P(House, Sample, testing::ValuesIn(LayoutsWithSamples()),
                         [](const auto& info) { return ReplaceAll(ReplaceAll(info.param, "/", "_"), "-", "_"); });

// ---------------------------------------------------------------- The checks themselves

TEST(Inspection, FindsEachFaultThatIsPutIn) {
  const std::string allButEnglish = "fr = a\nes = a\nde = a\nit = a\npt = a\nid = a\nru = a\n";
  // A small project without faults that also holds traps for the checks. The separator in 1'000
  // and the quote character must not upset the reading of strings, and the key in the trailing
  // comment must not be reported as a missing text. Hermit is used by no layout and passes because
  // alone.txt names it.
  const std::map<std::string, std::string> sound = {
      {"CMakeLists.txt", "room(game/ui)\ninclude(localserver/localserver.cmake)\nroom(game/shop)\n"},
      {"game/ui/Doors.h", "inline Door<std::vector<int>()>\n Offers{};"},
      {"game/shop/Shop.cpp", R"(#include "game/ui/Doors.h"
          Doors::Offers.Open(l, f); Translation("Shop/" + name); SetSprite("card"); Call{"POST /hub/buy"};
          Play("event:/open", 1'000, '"');  // "Shop/Forgotten")"},
      {"assets/texts/shop.txt", "[Shop/Title]\nen = a\n" + allButEnglish},
      {"assets/sounds/shop.xml", R"(<sounds><sound event="event:/open"/></sounds>)"},
      {"assets/popups/shop.xml", R"(<a><list><item name="Shop" assetBundleName="shop" assetName="page"/></list></a>)"},
      {"assets/shop/page.xml", R"(<text key="Shop/Title"/>)"},
      {"game/shop/Cart.cpp", "COMPONENT(Cart) COMPONENT(Hermit) ASSET(Price) ASSET(Tax) using T = Tax; TheAsset<T>();"},
      {"assets/shop/cart.xml", R"(<object name=""><Cart price="shop/low"/></object>)"},
      {"assets/screens/shop.xml", R"(<a vezududUIScreens="shop/stand" screenNames="shop/first"/>)"},
      {"assets/shop/stand.xml", R"(<ScreenDisplayer element="shop/first"/>)"},
      {"tests/house/alone.txt", "Why:\n  Hermit\n"}};
  // Each entry writes one file, new or in place of a sound one, and names the single finding
  // expected. An empty finding means that nothing may be reported, and the first entry proves this
  // way that the sound project is sound.
  const struct {
    std::string file, content, finding;
  } faults[] = {
      {"game/ui/More.h", "", ""},
      {"game/ui/More.h", "inline Door<void()> Help; // Doors::Help.Open(l, f);", "door Help"},
      {"game/ui/More.h", R"("GET /hub/buy?id={0}")", "call GET /hub/buy"},
      {"game/ui/More.h", R"(Show("Shop/Price");)", "text Shop/Price"},
      {"game/ui/More.h", R"(PlayerPrefBool seen("Shop/Seen");)", ""},
      {"game/ui/More.h", R"(Translation("Shop");)", "text Shop"},
      {"assets/shop/page.xml", R"(<text key="Shop/Tit"/>)", "text Shop/Tit"},
      {"assets/texts/more.txt", "[More]\nen = a\n", "translations more.txt"},
      {"assets/texts/more.txt", "[More]\nen = a\n" + ReplaceAll(allButEnglish, "de = a", "de = #N"),
       "placeholders More de"},
      {"game/ui/More.h", R"({"Picto_Nothing"})", "sprite Picto_Nothing"},
      {"game/ui/More.h", R"(SetSprite("carp");)", "sprite carp"},
      {"game/ui/More.h", R"(Play("event:/close");)", "sound event:/close"},
      {"game/ui/More.h", R"(#include "game/shop/Shop.h")", "include game/shop/Shop.h in game/ui/More.h"},
      {"game/shop/More.h", R"(#include "localserver/A.h")", "include localserver/A.h in game/shop/More.h"},
      {"assets/popups/more.xml", R"(<a><list><item name="Bank"/></list></a>)", "popup Bank"},
      {"assets/popups/more.xml", R"(<a><list><item name="Menu" alwaysLoaded="true"/></list></a>)", "popup Menu"},
      {"assets/screens/more.xml", R"(<a vezududUIScreens="shop/stand" screenNames="shop/second"/>)",
       "screen shop/stand"},
      {"assets/screens/more.xml", R"(<a vezududUIScreens="shop/stand, shop/cart" screenNames="shop/first"/>)",
       "screen shop/cart"},
      {"assets/screens/more.xml", R"(<a vezududUIScreens="shop/stand" screenNames="shop/first, shop/third"/>)",
       "screen shop/third"},
      {"assets/screens/more.xml", R"(<a vezududUIScreens="shop/cart" screenNames="shop/low"/>)", "screen shop/cart"},
      {"game/ui/More.cpp", "COMPONENT(Shop::Wheel)", "component Wheel"},
      {"game/ui/More.cpp", "COMPONENT(Wheel) COMPONENT(Car) class Car : public Shop::Wheel {}; Add<Car>();", ""},
      {"tests/house/alone.txt", "Why:\n  Hermit Cart\n", "not alone Cart"},
      {"assets/shop.xml", R"(<assets><Price name="high"/><Price name="low"/></assets>)", "asset shop/high"},
      {"assets/shop/price.xml", "<Price/>", "asset shop/price"},
      {"assets/shop/tax.xml", "<Tax/>", ""}};

  GameTest game;
  for (const auto& [file, content, finding] : faults) {
    // A new folder for each fault keeps the files of one from reaching the next.
    const Engine::TemporaryFolder root;
    auto files = sound;
    files[file] = content;
    for (const auto& [path, text] : files) {
      std::filesystem::create_directories((root / path).parent_path());
      Engine::WriteFile(root / path, text);
    }
    // The whole set is compared, so a fault that sets off a second check fails the test too.
    EXPECT_EQ(AllFindings(root.Path()), finding.empty() ? Inspection::Findings() : Inspection::Findings{finding});
  }
}

TEST(Inspection, OnlyTheWholeGameComplainsOfAnUnknownClass) {
  const char* layout = R"(<object><object name="Cart" price="3"><ShopCart/></object>
                          <button onClick="#Cart.Empty"><PopupValidationButton text="#ShopCart"/></button></object>)";
  {
    // The braces end this game before WholeGame is built, so the two never exist together. The
    // same layout loads here although nobody knows its ShopCart.
    GameTest lowerFloor;
    lowerFloor.AddAsset("cart", layout);
    EXPECT_TRUE(Engine::FindLayout("cart"));
  }
  WholeGame game;
  // The errors have to be announced before FindLayout, which is what sets them off.
  for (const char* mistake : {"\"ShopCart\" is unknown", "\"price\" is unknown", "#Cart", "#ShopCart"}) {
    game.ExpectError(mistake);
  }
  game.AddAsset("cart", layout);
  Engine::FindLayout("cart");
}

}  // namespace
