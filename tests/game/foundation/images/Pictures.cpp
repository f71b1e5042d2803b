/*
 * Follows pictures from an address through the download and the cache on disk into a widget. The
 * fixture's server knows two pictures; Load asks for one and frames must pass before it is there,
 * unless it is still in memory. A switched-off widget lets its picture go, which is how tests
 * force the next load to come from the disk. The number of requests the server has seen tells a
 * cached picture from a downloaded one. The last tests take the storage's start, keys, addresses
 * and named textures one by one.
 */
#include <gtest/gtest.h>

#include <filesystem>
#include <string>

#include "game/foundation/images/ImageStorage.h"
#include "game/foundation/images/ImageStorageExtensions.h"
#include "game/foundation/images/TextureData.h"
#include "game/foundation/images/TexturesStorage.h"
#include "game/foundation/settings/API_CV_Info.h"
#include "game/foundation/settings/ConnectionSettings.h"
#include "tests/support/GameTest.h"

using Engine::Image;
using Engine::RawImage;
using Tilemint::ImageStorage;

namespace {

constexpr const char* Red = "http://pictures.example/liveries/red.png";
// The query belongs to the address, yet the server's answers and counts go by "blue.png" alone.
constexpr const char* Blue = "http://pictures.example/liveries/blue.png?size=2";

std::string PngOf(const Color& color) {
  Engine::Picture picture(3, 2);
  // Six pixels, three to a row: i = 4 lands at column 1, row 1.
  for (int i = 0; i < 6; ++i) picture.Set(i % 3, i / 3, color);
  return picture.ToPng();
}

// A game with its picture cache, and a server that has two pictures.
class Pictures : public testing::Test {
 protected:
  Pictures() {
    // The answers are in place before the cache opens.
    game.Server().Answer("red.png", PngOf(Color(1, 0, 0)));
    game.Server().Answer("blue.png", PngOf(Color(0, 0, 1)));
    Open();
  }
  // Called again by tests that change the database, as a restart of the game would do.
  void Open() { Single<ImageStorage>().Init(Database(), 5, 1) | Subscribe(); }
  Engine::Path Database() const { return game.Folder() / "ImageStorage.db"; }
  Engine::Path FolderOfPictures() const { return game.Folder() / "ILImages"; }

  RawImage& NewWidget() {
    auto* widget = Object::New("Widget")->Add<RawImage>();
    // The container ties the picture to the widget: switching the widget off releases it.
    Tilemint::ToTextureContainer(*widget, ImageStorageExtensions::LifecycleEvent::Disabled);
    return *widget;
  }
  void Load(const std::string& url, RawImage& widget) {
    ImageStorageExtensions::DisplayImageFromUrl(url, widget, ImageStorageExtensions::LifecycleEvent::Disabled);
  }
  static Color ColorOf(const RawImage& widget) {
    // A widget without a texture gives a clear colour, so a comparison fails instead of reading
    // from null.
    return widget.Texture() ? widget.Texture()->Content().At(1, 1) : Color(0, 0, 0, 0);
  }
  // Collects the removed names, each with a blank after it, so the result shows what was removed
  // and in which order.
  std::string RemoveUnused(TimeSpan threshold) {
    std::string names;
    Single<ImageStorage>().ClearUnusedImages(threshold) |
        Subscribe([&](const std::string& name) { names += name + " "; });
    game.Frames(10);
    return names;
  }

  GameTest game;
};

TEST_F(Pictures, AreDownloadedOnceAndShared) {
  RawImage& first = NewWidget();
  RawImage& second = NewWidget();
  Load(Red, first);
  // Asked for while the first request is still under way, so both widgets must share one download
  // and one texture.
  Load(Red, second);
  game.Frames(10);
  EXPECT_EQ(ColorOf(first), Color(1, 0, 0));
  EXPECT_EQ(first.Texture(), second.Texture());
  EXPECT_EQ(game.Server().Count("red.png"), 1);
}

TEST_F(Pictures, FromTheCacheAreThereOnTheNextFrame) {
  RawImage& widget = NewWidget();
  Load(Red, widget);
  game.Frames(10);
  widget.Object()->SetActive(false);  // nobody shows it now
  // With its last user switched off the texture leaves memory, and just the file remains.
  game.Frames(3);
  EXPECT_FALSE(widget.Texture());
  widget.Object()->SetActive(true);

  Load(Red, widget);
  // Reading the file takes until the next frame, so the widget is still empty here.
  EXPECT_FALSE(widget.Texture());
  game.Frames(1);
  EXPECT_EQ(ColorOf(widget), Color(1, 0, 0));

  RawImage& another = NewWidget();
  Load(Red, another);  // it is in memory
  EXPECT_EQ(ColorOf(another), Color(1, 0, 0));
  EXPECT_EQ(game.Server().Count("red.png"), 1);
}

TEST_F(Pictures, ThatComeLateDontReplaceNewerOnes) {
  RawImage& widget = NewWidget();
  // Red is held back so that it arrives after Blue, though it was asked for first.
  game.Server().Hold("red.png");
  Load(Red, widget);
  game.Frames(2);
  Load(Blue, widget);
  game.Frames(10);
  game.Server().Release();
  game.Frames(10);
  EXPECT_EQ(ColorOf(widget), Color(0, 0, 1));

  // Nor what was put into the widget by hand.
  const auto byHand = Make<Engine::Texture>(Engine::Picture(2, 2));
  Load(Red, widget);
  // Setting a texture by hand makes the load that is under way give way to it.
  widget.SetTexture(byHand);
  game.Frames(10);
  EXPECT_EQ(widget.Texture(), byHand);

  // That is its own look from now on.
  Load(Red, widget);
  game.Frames(10);
  EXPECT_EQ(ColorOf(widget), Color(1, 0, 0));
  widget.Object()->SetActive(false);
  // A loaded picture is merely lent: when the widget is switched off, the texture set by hand
  // comes back.
  EXPECT_EQ(widget.Texture(), byHand);
}

TEST_F(Pictures, OfAnEmptyPathSwitchTheWidgetOff) {
  auto* image = Object::New("Image")->Add<Image>();
  // Still loading when the empty path comes, and must not switch the image on afterwards.
  ImageStorageExtensions::DownloadImageObservable(*image, nullptr, Red) | Subscribe();
  bool isShown = true;
  ImageStorageExtensions::DownloadImageObservable(*image, nullptr, "") |
      Subscribe([&](bool shown) { isShown = shown; });
  game.Frames(10);
  // An empty path is no error: the result is false and the image is off until a later load
  // succeeds.
  EXPECT_FALSE(isShown);
  EXPECT_FALSE(image->Enabled());

  ImageStorageExtensions::DownloadImageObservable(*image, nullptr, Red) |
      Subscribe([&](bool shown) { isShown = shown; });
  game.Frames(10);
  EXPECT_TRUE(isShown && image->Enabled());
  ASSERT_TRUE(image->Sprite());
  EXPECT_EQ(image->Sprite()->Texture()->Content().At(0, 0), Color(1, 0, 0));
}

TEST_F(Pictures, WhoseFileIsGoneAreDownloadedAgain) {
  RawImage& widget = NewWidget();
  Load(Red, widget);
  game.Frames(10);
  widget.Object()->SetActive(false);
  game.Frames(3);
  // The database still lists the picture, but its file is missing; the load must notice this and
  // ask the server again.
  std::filesystem::remove_all(FolderOfPictures());

  widget.Object()->SetActive(true);
  Load(Red, widget);
  game.Frames(15);
  EXPECT_EQ(ColorOf(widget), Color(1, 0, 0));
  EXPECT_EQ(game.Server().Count("red.png"), 2);
}

TEST_F(Pictures, ThatAreBrokenAreLoggedAndForgotten) {
  // The log-in page of somebody's network.
  game.Server().Answer("broken.png", Engine::ReadFile("tests/engine/draw/hostile/login-page.html").value());
  game.ExpectError("http://pictures.example/broken.png");
  RawImage& widget = NewWidget();
  Load("http://pictures.example/broken.png", widget);
  game.Frames(100);
  EXPECT_FALSE(widget.Texture());
  // What can't be read as a picture must leave no file, or later loads would find it in the cache
  // instead of asking the server.
  EXPECT_TRUE(std::filesystem::is_empty(FolderOfPictures()));

  game.Server().Answer("broken.png", PngOf(Color(1, 0, 0)));
  Load("http://pictures.example/broken.png", widget);
  game.Frames(10);
  EXPECT_EQ(ColorOf(widget), Color(1, 0, 0));
}

TEST_F(Pictures, ThatTheServerHasntGotAreLogged) {
  game.Server().Answer("missing.png", "", 404);
  game.ExpectError("404");
  RawImage& widget = NewWidget();
  Load("http://pictures.example/missing.png", widget);
  // Long enough for the failure to be final; the widget then stays empty.
  game.Frames(60);
  EXPECT_FALSE(widget.Texture());
}

TEST_F(Pictures, ThatFailedOnceAreAskedForAgain) {
  // One failure isn't logged, just tried again. Both widgets wait for the same second request,
  // hence a count of 2 and not 3.
  game.Server().FailOnce("red.png");
  RawImage& first = NewWidget();
  RawImage& second = NewWidget();
  Load(Red, first);
  Load(Red, second);
  game.Frames(20);
  EXPECT_EQ(ColorOf(first), Color(1, 0, 0));
  EXPECT_EQ(ColorOf(second), Color(1, 0, 0));
  EXPECT_EQ(game.Server().Count("red.png"), 2);
}

TEST_F(Pictures, ThatHangAreAskedForAgain) {
  game.Server().Hold("red.png");
  Load(Red, NewWidget());
  // A request without an answer is given up within this time and sent once more.
  game.Seconds(32);
  EXPECT_EQ(game.Server().Count("red.png"), 2);
}

TEST_F(Pictures, ThatFailLateLeaveWhatIsShownByThen) {
  // Every attempt fails, so the error comes after the widget has been given another texture.
  game.Server().Fail("red.png");
  game.ExpectError("timed out");
  RawImage& widget = NewWidget();
  Tilemint::ImageLoader::Into({Red},
                              Tilemint::ToTextureContainer(widget, ImageStorageExtensions::LifecycleEvent::Disabled)) |
      Subscribe();
  const auto other = Single<Tilemint::TexturesStorage>().GetOrCreateSharedTexture("other", "other");
  widget.SetTexture(other);
  game.Frames(30);
  // Asking again under the same name gives the same object, so the late failure has neither
  // replaced nor released it.
  EXPECT_EQ(widget.Texture(), Single<Tilemint::TexturesStorage>().GetOrCreateSharedTexture("other", "other"));
  // Nor may the failure switch the widget off.
  EXPECT_TRUE(widget.Enabled());
}

TEST_F(Pictures, MayHaveABlankInTheirPath) {
  RawImage& widget = NewWidget();
  // The blank is sent as %20, since an address can't hold it as it is.
  Load("http://pictures.example/dark red.png", widget);
  game.Frames(10);
  EXPECT_EQ(game.Server().Last("red.png").url, "http://pictures.example/dark%20red.png");
  EXPECT_EQ(ColorOf(widget), Color(1, 0, 0));
}

TEST_F(Pictures, HaveAPlaceholderThatShimmersUntilTheyAreThere) {
  // Without a name it holds back all answers, which keeps the placeholder on view.
  game.Server().Hold();
  auto* image = Object::New("Image")->Add<Image>();
  auto& container = Tilemint::ToTextureContainer(*image, ImageStorageExtensions::LifecycleEvent::Destroyed);
  const Tilemint::ImageLoadingIntent intent{Red, {.sprite = Engine::FindSprite("icon/flight"), .shimmers = true}};
  Tilemint::ImageLoader::Into(intent, container.WithBorder({1, 0, 1, 0})) | Subscribe();
  game.Seconds(0.5);
  // The shimmer works through the group's alpha, which must be back at 1 once the picture is
  // there.
  EXPECT_LT(image->Object()->Require<Engine::Group>().Alpha(), 0.8f);
  game.Server().Release();
  game.Frames(10);
  EXPECT_EQ(image->Object()->Require<Engine::Group>().Alpha(), 1);
  // The border given with the container reaches the sprite made from the download.
  EXPECT_EQ(image->Sprite()->Border().left, 1);
}

TEST_F(Pictures, OfARawImageMayHaveAPlaceholderOfLayers) {
  game.Server().Hold();
  const RawImage& widget = NewWidget();
  const Tilemint::ImageLoadingIntent intent{Red, {.sprite = Engine::FindSprite("icon/flight")}};
  Tilemint::ImageLoader::Into(intent, *widget.Object()->Get<Tilemint::TextureContainer>()) | Subscribe();
  EXPECT_TRUE(widget.Enabled());
  // Checked without a frame in between: the placeholder is there at once.
  EXPECT_TRUE(widget.Texture());
}

TEST_F(Pictures, ThatNobodyLooksAtAreClearedAway) {
  Load(Red, NewWidget());
  Load(Blue, NewWidget());
  game.Frames(10);
  const DateTime start = game.Game().Clock().UtcNow();
  // Sixteen days on, Blue is used again and Red isn't, so a limit of 15 days removes Red alone.
  game.Game().Clock().SetUtcNow(start.AddDays(16));
  RawImage& widget = NewWidget();
  Load(Blue, widget);
  game.Frames(10);
  EXPECT_EQ(RemoveUnused(TimeSpan::FromDays(15)), "red.png ");
  // The second sweep finds nothing, as Red has been forgotten already.
  EXPECT_EQ(RemoveUnused(TimeSpan::FromDays(15)), "");

  Load(Blue, widget);
  Load(Red, NewWidget());
  game.Frames(10);
  EXPECT_EQ(game.Server().Count("blue.png"), 1);
  // Blue still comes from the cache, while Red had to be downloaded a second time.
  EXPECT_EQ(game.Server().Count("red.png"), 2);
}

TEST_F(Pictures, OfAnotherVersionAreThrownAway) {
  Load(Red, NewWidget());
  game.Frames(10);
  // The number in the database no longer fits, so opening it drops the pictures along with it.
  SqliteConnection(Database()).Run("PRAGMA user_version = 2");
  Open();
  EXPECT_FALSE(std::filesystem::exists(FolderOfPictures()));

  // And so is what isn't a database at all.
  Engine::WriteFile(Database(), std::string(5000, 'x'));
  Open();
  // Loading still works after the unreadable file, which shows that a new database has taken its
  // place.
  Load(Blue, NewWidget());
  game.Frames(10);
  EXPECT_EQ(game.Server().Count("blue.png"), 1);
}

TEST(PictureCache, OpensWithAScene) {
  GameTest game;
  game.Server().Answer("red.png", PngOf(Color(1, 0, 0)));
  game.ExpectError("Attempt to load an image before ImageStorage initialization.");
  Tilemint::ImageStorage& storage = Single<ImageStorage>();
  // Too early: no storage is open, so this is logged and brings no picture.
  storage.LoadImageInfo(Red) | Subscribe();

  // Adding the component opens the storage, and the same request now succeeds.
  Object::New("Cache")->Add(*Engine::FindComponentClass("ImageStorageInitializer"));
  std::string name;
  storage.LoadImageInfo(Red) | Subscribe([&](const Ptr<Tilemint::SavedImageInfo>& info) { name = info->Name(); });
  game.Frames(10);
  EXPECT_EQ(name, "red.png");
}

TEST(PictureKeys, StayTheSame) {
  const std::string key = Tilemint::ToStorageKey("http://a.example/img/l'avion/skin_0123456789.png?v=1");
  // The key ends with the last 16 characters of the file's name after an underscore. Changing this
  // would orphan the pictures already stored.
  EXPECT_TRUE(key.ends_with("_n_0123456789.png")) << key;
  // The query counts: another version of a picture needs a key of its own.
  EXPECT_NE(key, Tilemint::ToStorageKey("http://a.example/img/l'avion/skin_0123456789.png?v=2"));
  // An encoded slash may not come out as a real one, since keys serve as file names.
  EXPECT_EQ(Tilemint::ToStorageKey("http://a.example/..%2F..%2Fb").find('/'), std::string::npos);
}

TEST(PictureAddresses, AreCompleted) {
  const GameTest game;
  const ConnectionSettings& settings = Single<ConnectionSettings>();
  Single<API_CV_Info>().ROOT_URL = "http://game.example";
  using ImageStorageExtensions::FixUrlImageIfNecessary;

  // An empty address stays empty and a full one stays as it is; just a path gets a server put in
  // front.
  EXPECT_EQ(FixUrlImageIfNecessary(""), "");
  EXPECT_EQ(FixUrlImageIfNecessary("https://other.example/a.png"), "https://other.example/a.png");
  EXPECT_EQ(FixUrlImageIfNecessary("/img/a.png"), "http://game.example/img/a.png");
  // An unknown server has the pictures of production.
  EXPECT_EQ(FixUrlImageIfNecessary("common/images/a.png"), settings.commonImagesUrlOnProd + "/common/images/a.png");
  Lifetime lifetime;
  // Once the server is known to be the preprod one, common images come from its own address. The
  // path may start with a slash or not.
  Doors::CurrentServerId.Open(lifetime, [] { return ServerConstants::ServerPreprodProId; });
  EXPECT_EQ(FixUrlImageIfNecessary("/common/images/a.png"), settings.commonImagesUrlOnPreprod + "/common/images/a.png");
}

TEST(NamedTextures, AreFoundByTheirName) {
  const std::vector<Helper::TextureData> datas{{"a", nullptr, false}, {"b", nullptr, true}, {"b", nullptr, false}};
  // Two entries are called "b", and the first one wins.
  EXPECT_EQ(Extensions::GetElement(datas, "b"), &datas[1]);
  EXPECT_FALSE(Extensions::Contains(datas, "c"));
}

}  // namespace
