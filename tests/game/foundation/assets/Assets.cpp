/*
 * Checks how the game finds and shows its assets: bundles, sprites, scenes and layouts for notched
 * screens, along with touch input and countdowns. Each test builds its own GameTest, with its
 * device, clock, input and log, and lets frames pass before it looks, since loading, layout and
 * input take effect over frames. Tests that need asset files of their own write them to a
 * temporary folder first and then start the game on it. An error that a test provokes is announced
 * with ExpectError before the step that causes it.
 */
#include <gtest/gtest.h>

#include "engine/device/Device.h"
#include "engine/draw/Markup.h"
#include "engine/ui/Display.h"
#include "engine/ui/UICanvas.h"
#include "game/foundation/assets/AssetBundleManager.h"
#include "game/foundation/assets/CategoryTextures.h"
#include "game/foundation/assets/DeviceLayouts.h"
#include "game/foundation/assets/SceneManagerUtils.h"
#include "game/foundation/assets/SpriteHelpers.h"
#include "game/foundation/platform/InputsProcessor.h"
#include "game/foundation/text/Clocks.h"
#include "game/foundation/text/CountdownUtils.h"
#include "game/foundation/text/LabelWithDots.h"
#include "game/foundation/utils/ListElement.h"
#include "game/foundation/utils/SceneObjects.h"
#include "tests/support/GameTest.h"

using Engine::Image;
using Engine::Rect;
using Engine::Touch;
using Engine::TouchPhase;

namespace {

class Bundles : public testing::Test {
 protected:
  // The name is cut at its last dot, so "bazaar/main.xml" becomes the asset "bazaar/main".
  void Write(const std::string& name) { game.AddAsset(name.substr(0, name.rfind('.')), "<object/>"); }
  // Five frames must be enough for a load, be it successful or not.
  AssetBundleOperationsLoaded Load(std::string_view name) {
    const auto load = Single<AssetBundleManager>().LoadAssetBundleAsync(name);
    game.Frames(5);
    EXPECT_TRUE(load.IsDone());
    return load;
  }

  GameTest game;
};

// A failed load must not be remembered: once the asset exists, the same name finds it. The ".hd"
// ending isn't part of the asset's folder.
TEST_F(Bundles, ThatWereMissingAreLookedForAnew) {
  game.ExpectError("popups/shop.hd is not a valid asset bundle.");
  EXPECT_FALSE(Load("popups/shop.hd").GetAsset<Object>("main"));
  Write("popups/shop/main.xml");
  EXPECT_TRUE(Load("popups/shop.hd").GetAsset<Object>("main"));
}

TEST_F(Bundles, AreLetGoAtOnceUnlessTheyAreIntegrated) {
  Write("bazaar/main.xml");
  Write("bazaar_integration/main.xml");
  for (const std::string name : {"bazaar", "bazaar_integration"}) {
    // Loaded twice in all, so that one unload leaves a count of one behind.
    Load(name);
    const Ref<Object> layout = Load(name).GetAsset<Object>("main");
    Single<AssetBundleManager>().UnloadAssetBundle(name);
    game.Frames(1);
    // The first unload already removes the plain bundle, however often it was loaded; the
    // integrated one goes with the second.
    EXPECT_EQ(static_cast<bool>(layout), name == "bazaar_integration");
    Single<AssetBundleManager>().UnloadAssetBundle(name);
    game.Frames(1);
    EXPECT_FALSE(layout);
  }
}

TEST(HdChecker, LooksAtMemoryScreenAndModel) {
  struct {
    int memory;
    float width;
    const char* model;
    // Too little memory rules HD out even on a wide screen. With enough of it, 1600 is wide enough
    // and 1280 isn't, unless the model is listed.
    bool isHd;
  } const devices[] = {{1024, 2560, "SM-T819", false},
                       {2048, 1600, "", true},
                       {2048, 1280, "SM-T819", true},
                       {2048, 1280, "SM-A52", false}};
  GameTest game;
  for (const auto& device : devices) {
    game.Device().facts.memoryMegabytes = device.memory;
    game.Device().facts.model = device.model;
    game.Device().screen.size.x = device.width;
    EXPECT_EQ(HdChecker::IsHd(), device.isHd) << device.memory << " " << device.width << " " << device.model;
  }
}

TEST(VersionChecker, NoticesTheFirstRun) {
  const GameTest game;
  // With nothing saved yet, a first run counts as a changed version.
  EXPECT_TRUE(VersionChecker::HasVersionChanged());
  VersionChecker::SaveCurrentVersion();
  EXPECT_FALSE(VersionChecker::HasVersionChanged());
}

TEST(Sprites, ChangeByName) {
  GameTest game;
  auto* image = Object::New("Image")->Add<Image>();
  CVTools::ApplySprite(*image, "icon/flight_takeoff");
  Engine::Sprite* takeoff = image->Sprite();
  EXPECT_TRUE(takeoff && image->Enabled());
  game.ExpectError("no_such_sprite");
  CVTools::ApplySprite(*image, "no_such_sprite");
  // An unknown name clears the sprite and switches the image off, so no old picture stays; a known
  // one switches it on again.
  EXPECT_FALSE(image->Sprite() || image->Enabled());
  CVTools::ApplySprite(*image, "icon/flight_takeoff");
  // A blank name hides the image too, but isn't logged as an error.
  CVTools::ApplySprite(*image, " ");
  EXPECT_FALSE(image->Enabled());
}

TEST(Sprites, GiveTheirShapeAndStandForCharacters) {
  const Engine::TemporaryFolder folder;
  Engine::MakePrivateFolder(folder / "sprites");
  Engine::WriteFile(folder / "sprites/test.xml",
                    R"(<sprites><sprite name="a-b-1F4B0" size="40 20" icon="paid"/></sprites>)");
  // The sprite file has to be in the folder before the game starts on it.
  GameTest game(folder.Path());
  Object& image = game.ShowWritten(R"(<image size="100 100"><AspectKeeper mode="WidthDecides"/></image>)");
  CVTools::ApplySprite(image.Require<Image>(), "a-b-1F4B0");
  game.Frames(2);
  // The width of 100 decides: 100 × 20 / 40 = 50.
  EXPECT_EQ(Rect::Of(image).Height(), 50);

  // The last part of a name is read as a character code in hex; "coin" has none and must do no
  // harm.
  DizaduzSpriteAssetExtension::SetUnicodeFromNames({"coin", "a-b-1F4B0"});
  const Engine::MarkedText marked = Engine::ReadMarkup("é\U0001F4B0", Engine::TextMarkup::Tags, 10);
  // The character is gone from the plain text and lives on as a second stretch whose style names
  // the sprite.
  EXPECT_EQ(marked.text, "é");
  EXPECT_EQ(Engine::FindSprite(marked.styles[marked.stretches.at(1).style].sprite), Engine::FindSprite("a-b-1F4B0"));
}

TEST(Sprites, TabletsAreLarge) {
  GameTest game;
  game.Device().screen.size = {1080, 1920};
  // At 320 dots per inch the screen measures 3.4 by 6 inches, about 6.9 across; at 480 the same
  // pixels make about 4.6.
  game.Device().screen.dotsPerInch = {320, 320};
  EXPECT_TRUE(CVTools::isTablet());
  game.Device().screen.dotsPerInch = {480, 480};
  EXPECT_FALSE(CVTools::isTablet());
}

TEST(Sprites, StandForCategories) {
  const Engine::TemporaryFolder folder;
  Engine::WriteFile(folder / "hubs.xml",
                    R"(<HubOrLineCategoryTexture textures="icon/flight_takeoff, icon/flight_land"/>)");
  Engine::WriteFile(folder / "banner.xml", R"(
      <object name="Banner">
        <image name="Category"/>
        <HubAndLineCategoryTextureAdapter texture="#Category" textures="hubs"/>
      </object>)");
  GameTest game(folder.Path());
  const Engine::Sprite* land = Engine::FindSprite("icon/flight_land");
  game.Show("banner");
  auto* adapter = Engine::FindFirst<HubAndLineCategoryTextureAdapter>();
  const auto* image = Engine::FindFirst<Image>();
  // Categories count from 0, so 1 is the second texture; 2 lies past the end and switches the
  // image off.
  adapter->SetCategoryTexture(1);
  EXPECT_EQ(image->Sprite(), land);
  adapter->SetCategoryTexture(2);
  EXPECT_FALSE(image->Enabled());
}

class Fingers : public testing::Test {
 protected:
  // Queues a touch that the next frame will read.
  void Send(TouchPhase phase, Vector2 place = {}, int finger = 0) {
    Single<Engine::Display>().Input().Add(Touch{finger, phase, place, {}});
  }
  void Tap() {
    Send(TouchPhase::Began);
    // Beginning and end need a frame each, so that the press is seen before the release.
    game.Frames(1);
    Send(TouchPhase::Ended);
    game.Frames(1);
  }

  GameTest game;
  InputsProcessor* hand = Object::New("Globe")->Add<InputsProcessor>();
};

TEST_F(Fingers, DragUntilTheyLeaveOrTheTouchIsCancelled) {
  for (const TouchPhase end : {TouchPhase::Ended, TouchPhase::Cancelled}) {
    Send(TouchPhase::Began);
    game.Frames(1);
    EXPECT_TRUE(hand->DragProperty().Value());
    Send(TouchPhase::Moved, {3, 4});
    game.Frames(1);
    EXPECT_EQ(hand->DeltaSlideProperty().Value(), Vector2(3, 4));
    Send(end, {3, 4});
    game.Frames(1);
    EXPECT_FALSE(hand->DragProperty().Value());
    // One more frame lets the finished touch go before the second round begins.
    game.Frames(1);
  }
}

TEST_F(Fingers, Pinch) {
  Send(TouchPhase::Began, {100, 0}, 0);
  Send(TouchPhase::Began, {200, 0}, 1);
  game.Frames(2);
  Send(TouchPhase::Moved, {90, 0}, 0);
  Send(TouchPhase::Moved, {210, 0}, 1);
  game.Frames(1);
  // The distance grows from 100 to 120 and the value is old minus new: fingers moving apart give a
  // negative number.
  EXPECT_FLOAT_EQ(hand->DeltaPinchMagnitudeProperty().Value(), -20);
}

TEST_F(Fingers, AreAWheelOfWhichEachNotchCounts) {
  float pinched = 0;
  hand->DeltaPinchMagnitudeProperty() | Subscribe(hand->Lifetime(), [&](float delta) { pinched += delta; });
  for (int notch = 0; notch < 2; ++notch) {
    Single<Engine::Display>().Input().AddWheel({}, {0, 1});
    game.Frames(2);
  }
  // Each notch is worth -40. Two equal values in a row must both arrive, or the sum would stop at
  // -40.
  EXPECT_EQ(pinched, -80);
}

TEST_F(Fingers, TapTwice) {
  int doubleTaps = 0;
  hand->DoubleTapProperty() | Subscribe(hand->Lifetime(), [&] { ++doubleTaps; });
  Tap();
  Tap();
  EXPECT_EQ(doubleTaps, 1);
  // The third tap may not pair with the second, which already belongs to a double tap.
  Tap();  // begins anew
  EXPECT_EQ(doubleTaps, 1);
  // After 0.3 seconds the earlier tap is too old to pair with the next one.
  game.Seconds(0.3);
  Tap();
  EXPECT_EQ(doubleTaps, 1);
}

TEST_F(Fingers, SendHintsAway) {
  Object* hint = Object::New("Hint");
  hint->Add(*Engine::FindComponentClass("GameObjectDestroyItselfOnAnyKey"));
  game.Frames(2);
  EXPECT_FALSE(hint->Destroyed());
  // The raw pointer can't be asked once the object is gone; the Ref turns false then.
  const Ref<Object> reference = hint;
  Tap();
  EXPECT_FALSE(reference);
}

class CountdownView : public ICountdownDisplayer {
 public:
  void OnCountdownTick(TimeSpan timeLeft) override { left = timeLeft; }
  void OnCountdownExpires() override {
    isOver = true;
    // The date is taken out before the countdown starts, so when that one expires in turn it
    // doesn't start itself again.
    if (next) CountdownUtils::StartCountdown(*this, *std::exchange(next, std::nullopt));
  }
  TimeSpan left;
  bool isOver = false;
  std::optional<DateTime> next;
};

struct Gauge : Engine::Anchored, IGauge {
  void SetGaugeFill(float fill, std::optional<std::string>, bool ofOne) override {
    // Brings both scales to percent: a fill given as a part of one is multiplied by 100.
    percent = ofOne ? fill * 100 : fill;
  }
  float percent = -1;
};

TEST(Countdowns, FollowTheServersClock) {
  GameTest game;
  Single<ServerTime>().SetTime(DateTime(2030, 1, 1));
  CountdownView view;
  Gauge gauge;
  const DateTime due(2030, 1, 1, 0, 0, 5);
  // The span runs from ten seconds before the due time, and the clock stands at its middle: 5
  // seconds left, gauge at 50.
  CountdownUtils::StartCountdownWithGauge(view, Ref(&gauge), due.AddSeconds(-10), due);
  EXPECT_EQ(view.left, TimeSpan(0, 0, 5));
  EXPECT_FLOAT_EQ(gauge.percent, 50);
  game.Seconds(6);
  EXPECT_TRUE(view.isOver);

  gauge.percent = -1;
  // A total of 0 would mean dividing by zero, so the gauge is left alone and keeps its -1.
  CountdownUtils::UpdateGauge(gauge, TimeSpan(0, 0, 5), 0);
  EXPECT_EQ(gauge.percent, -1);
}

TEST(Countdowns, MayLeadToTheNext) {
  GameTest game;
  Single<ServerTime>().SetTime(DateTime(2030, 1, 1));
  CountdownView view;
  view.next = DateTime(2030, 1, 1, 0, 0, 5);
  // Already past, so it expires at once and the view starts the next one from within that call.
  CountdownUtils::StartCountdown(view, DateTime(2029, 1, 1));
  game.Seconds(2.5);
  // 2.5 of the 5 seconds have gone, and the view still counts 3.
  EXPECT_EQ(view.left, TimeSpan(0, 0, 3));
}

TEST(ListElements, AppearOnceTheirListStands) {
  GameTest game;
  Object* row = Object::New("Row");
  auto* text = Object::New("Text", row)->Add<Engine::Label>();
  // Set before the helper comes, which hides the text and has to remember 0.5 as the value to
  // return to.
  text->SetAlpha(0.5f);
  auto* helper = row->Add<LoadWithoutClippingHelper>();
  EXPECT_EQ(text->Alpha(), 0);
  helper->ShowWidgets();
  game.Seconds(0.5);
  EXPECT_EQ(text->Alpha(), 0.5f);
}

TEST(Scenes, ThatFailAreLoggedThoughNobodyListens) {
  GameTest game;
  game.Game().Scenes().SetReader([](Engine::SceneLoad&) -> Routine {
    co_await Frames(1);
    throw std::runtime_error("torn");
  });
  // Nobody subscribes to the load below, yet its failure must reach the log.
  game.ExpectError("torn");
  SceneManagerUtils::LoadSceneAsync("Chat", Engine::LoadMode::Additive);
  game.Frames(8);
}

TEST(Scenes, AreLoadedUnderTheLoader) {
  GameTest game;
  game.Game().Scenes().SetReader([](Engine::SceneLoad&) -> Routine { co_await Frames(2); });
  Lifetime ui;
  int shown = 0;
  Doors::ShowSceneLoader.Open(ui, [&](Lifetime& whileRunning) {
    // Goes up while a loader is asked for and down when that ends, so 0 means the game is visible.
    ++shown;
    whileRunning.OnEnd([&] { --shown; });
  });
  int done = 0;
  const auto wait = [&](const Observable<Unit>& work) {
    work | Subscribe([&] { ++done; });
    // The loader must be there as soon as somebody waits, before a frame has passed.
    EXPECT_EQ(shown, 1);
    game.Frames(8);
    EXPECT_EQ(shown, 0);
  };

  SceneManagerUtils::TryUnloadSceneAsync("Chat") | Subscribe([&] { ++done; });
  // A scene that isn't open has nothing to unload, so the work is done at once.
  EXPECT_EQ(done, 1);
  wait(SceneManagerUtils::LoadSceneAsync("Chat", Engine::LoadMode::Additive));
  EXPECT_TRUE(SceneManagerUtils::IsSceneOpened("Chat"));
  wait(SceneManagerUtils::SwitchScenesAsync("Chat", "Shop", Engine::LoadMode::Additive));
  EXPECT_TRUE(SceneManagerUtils::IsSceneOpened("Shop"));
  EXPECT_FALSE(SceneManagerUtils::IsSceneOpened("Chat"));
  EXPECT_EQ(done, 3);

  // Whoever doesn't wait any longer sees the game again; the scene still comes.
  Subscription waiting = SceneManagerUtils::LoadSceneAsync("Chat", Engine::LoadMode::Additive) | Subscribe();
  // Ending the subscription takes the loader away but doesn't stop the load itself.
  waiting.End();
  EXPECT_EQ(shown, 0);
  game.Frames(8);
  EXPECT_TRUE(SceneManagerUtils::IsSceneOpened("Chat"));
}

TEST(DeviceLayouts, GiveTheNotchedScreenOtherMargins) {
  const Engine::TemporaryFolder folder;
  Engine::WriteFile(folder / "bar.xml", R"(
      <object name="Bar" at="fill">
        <iPhoneXLayoutHandler><iPhoneXLayout left="40" right="-40"/><standardLayout left="5"/></iPhoneXLayoutHandler>
        <object name="Icon" at="fill"><iPhoneXMicroManagement iPhoneXLayout="#Bar" from="Left" to="Top"/></object>
      </object>)");
  struct {
    Vector2 screen;
    float left;
    // Just 2436 by 1125 counts as notched; the upright screen and one a pixel lower get the
    // standard margin.
    float top;
  } const cases[] = {{{2436, 1125}, 40, 40}, {{1125, 2436}, 5, 0}, {{2436, 1124}, 5, 0}};
  for (const auto& [screen, left, top] : cases) {
    GameTest game(folder.Path());
    game.Device().screen.size = screen;
    game.Show("bar");
    EXPECT_EQ(Rect::Of(*Engine::FindFirst<iPhoneXLayoutHandler>()).OffsetMin().x, left);
    const Object* icon = Engine::FindFirst<iPhoneXLayoutHandler>()->Object()->FindChild("Icon");
    // The icon takes the bar's left margin for its top, and 0 under the standard layout.
    EXPECT_EQ(icon->Get<Rect>()->OffsetMax().y, top);
  }
}

}  // namespace
