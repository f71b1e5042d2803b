/*
 * Draws into windows that aren't shown and looks at single pixels of the result. Most tests hand a
 * painting function to Draw, which captures it as a picture, and then check points chosen well
 * inside or just outside a shape. Others go at the parts below: the atlas that gathers pictures
 * into textures, the decoding of pictures, and the reading of sprite files with its error
 * messages.
 */
#include <gtest/gtest.h>

#include <thread>

#include "engine/assets/AssetStore.h"
#include "engine/base/Text.h"
#include "engine/draw/Atlas.h"
#include "engine/draw/Window.h"
#include "tests/engine/scene/TestGame.h"

namespace Engine {
namespace {

const Color Red{1, 0, 0, 1};
const Color Blue{0, 0, 1, 1};

class Screens : public testing::Test {
 protected:
  Picture Draw(const std::function<void(Canvas&)>& paint, float scale = 1) { return window.Capture(scale, paint); }

  BareGame game;
  Window window{{.width = 200, .height = 100, .onScreen = false}};
};

Picture Filled(int width, int height, const Color& color) {
  Picture picture(width, height);
  for (int i = 0; i < width * height; ++i) picture.Set(i % width, i / width, color);
  return picture;
}

TEST(HalvedPicture, WhatCannotBeSeenLeavesNoColor) {
  // Four pixels become one, and colours count by their opacity. On the left, opacity is (255 + 85)
  // / 4 = 85, red 200 * 255 / 340 = 150 and green 100 * 85 / 340 = 25. The two unset pixels add
  // nothing to the colour. On the right nothing is visible, which gives white with no opacity.
  Engine::Picture whole(4, 2);
  whole.Set(0, 0, Engine::Color::FromBytes(200, 0, 0, 255));
  whole.Set(1, 1, Engine::Color::FromBytes(0, 100, 0, 85));
  const Engine::Picture half = whole.Resized(2, 1);
  EXPECT_EQ(half.Bytes(), (std::vector<std::uint8_t>{150, 25, 0, 85, 255, 255, 255, 0}));
}

TEST_F(Screens, LeaveNoGapsBetweenNeighbours) {
  const Sprite& rounded = *FindSprite("rounded");
  const Picture picture = Draw(
      [&](Canvas& canvas) {
        // At a scale of 0.97 each strip is 9.991 pixels high, so the edges fall between pixels,
        // where a gap would let the black through. Nine strips end at 89.9, hence the check of
        // rows 0 to 88.
        for (int i = 0; i < 9; ++i) canvas.DrawRectangle({0, static_cast<float>(i) * 10.3f, 200, 10.3f}, Red);
        canvas.DrawSprite(rounded, {10.4f, 5.2f, 170, 80}, Blue);
      },
      0.97f);
  for (int y = 0; y < 89; ++y) EXPECT_EQ(picture.At(1, y), Red) << y;
  // These two lines keep away from the rounded corners and cross the places where the sprite's
  // stretched parts meet.
  for (int x = 20; x < 170; ++x) EXPECT_EQ(picture.At(x, 40), Blue) << x;
  for (int y = 15; y < 75; ++y) EXPECT_EQ(picture.At(90, y), Blue) << y;
}

// Each quarter of a round shape ends where the next one begins.
TEST_F(Screens, StretchGlowsWithoutASeam) {
  const Sprite& glow = *FindSprite("glowRound");
  // Even and odd sizes put the middle on or between pixels, so a seam may show at some sizes only.
  for (int size = 60; size < 100; ++size) {
    const float side = static_cast<float>(size);
    const Picture picture = Draw([&](Canvas& canvas) {
      canvas.DrawSprite(glow, {0, 0, side, side}, Red.WithAlpha(0.3f));
    });
    const int middle = size / 2;
    EXPECT_NEAR(picture.At(middle, middle).r, picture.At(middle - 4, middle - 4).r, 0.03f) << size;
  }
}

TEST_F(Screens, ClipFadeAndMoveWithinWhatIsAround) {
  const Picture picture = Draw([](Canvas& canvas) {
    canvas.PushClip({0, 0, 100, 100});
    canvas.PushTransform({50, 20}, {2, 2});
    // The clip of 100 by 100 as seen from inside the transform: (0 - 50) / 2 = -25, (0 - 20) / 2 =
    // -10, and half the size. Its right edge is at 25, so a rectangle that begins there is just
    // out of sight.
    EXPECT_EQ(canvas.Visible(), Rectangle({-25, -10, 50, 50}));
    EXPECT_FALSE(canvas.IsVisible({25, 0, 10, 10}));
    // On the window this is 50 to 250 across and 20 to 40 down. The outer clip cuts it at 100, and
    // the points checked below lie on either side of these edges.
    canvas.PushClip({0, 0, 100, 10});
    canvas.PushOpacity(0.5f);
    canvas.DrawRectangle({0, 0, 100, 100}, Red);
    canvas.PopOpacity();
    canvas.PopClip();
    canvas.PopTransform();
    canvas.PopClip();
    // Lies outside both clips and shows in full red, which proves that every push has been undone.
    canvas.DrawRectangle({150, 0, 10, 10}, Red);
  });
  EXPECT_NEAR(picture.At(60, 30).r, 0.5f, 0.01f);
  EXPECT_EQ(picture.At(99, 39).b, 0);
  EXPECT_EQ(picture.At(60, 41), Color::Black());
  EXPECT_EQ(picture.At(101, 30), Color::Black());
  EXPECT_EQ(picture.At(49, 30), Color::Black());
  EXPECT_EQ(picture.At(155, 5), Red);
}

TEST_F(Screens, FillGaugesFromTheirStart) {
  const auto filled = [&](FillDirection direction, float amount) {
    const Picture picture = Draw([&](Canvas& canvas) {
      canvas.DrawSprite(*FindSprite("square"), {0, 0, 100, 100}, Red, SpriteFill{direction, amount});
    });
    std::string quarters;  // top left, top right, bottom left, bottom right
    // One point in each quarter, row by row, so "#.#." means that the left half is filled.
    for (const int y : {20, 80}) {
      for (const int x : {20, 80}) quarters += picture.At(x, y).r > 0.5f ? '#' : '.';
    }
    return quarters;
  };
  EXPECT_EQ(filled(FillDirection::Right, 0.5f), "#.#.");
  EXPECT_EQ(filled(FillDirection::Left, 0.5f), ".#.#");
  EXPECT_EQ(filled(FillDirection::Down, 0.5f), "##..");
  EXPECT_EQ(filled(FillDirection::Up, 0.5f), "..##");
  // The round fill begins at the top: a quarter covers the top right, and three quarters leave
  // only the top left empty.
  EXPECT_EQ(filled(FillDirection::Clockwise, 0.25f), ".#..");
  EXPECT_EQ(filled(FillDirection::Clockwise, 0.75f), ".###");
  EXPECT_EQ(filled(FillDirection::Counterclockwise, 0.5f), "#.#.");
  EXPECT_EQ(filled(FillDirection::Right, 0), "....");
}

TEST_F(Screens, ShowTheNewContentOfATexture) {
  auto texture = Make<Texture>(Filled(8, 8, Red));
  const auto shown = [&] {
    return Draw([&](Canvas& canvas) {
             if (texture) canvas.DrawTexture(*texture, {0, 0, 50, 50});
           })
        .At(25, 25);
  };
  EXPECT_EQ(shown(), Red);
  // The same texture with a larger picture: neither the old pixels nor the old size may be kept
  // from the drawing before.
  texture->SetContent(Filled(400, 300, Blue));
  EXPECT_EQ(shown(), Blue);
  texture = Make<Texture>(Filled(8, 8, Red));  // perhaps at the same address
  EXPECT_EQ(shown(), Red);
  texture = nullptr;
  EXPECT_EQ(shown(), Color::Black());
}

TEST_F(Screens, RepeatAndMirrorTextures) {
  Picture halves(2, 1);
  halves.Set(0, 0, Red);
  halves.Set(1, 0, Blue);
  const Texture texture(halves);
  const Picture picture = Draw([&](Canvas& canvas) {
    // A source two wide repeats the picture twice across 200, so red and blue take turns every 50.
    canvas.DrawTexture(texture, {0, 0, 200, 40}, {}, {0, 0, 2, 1});
    // Starting at 1 with a width of -1 reads the picture from right to left, so blue comes first.
    canvas.DrawTexture(texture, {0, 50, 200, 40}, {}, {1, 0, -1, 1});
  });
  EXPECT_EQ(picture.At(10, 20), Red);
  EXPECT_EQ(picture.At(90, 20), Blue);
  EXPECT_EQ(picture.At(110, 20), Red);
  EXPECT_EQ(picture.At(10, 70), Blue);
  EXPECT_EQ(picture.At(190, 70), Red);
}

// Everything on one screen comes from few textures.
TEST_F(Screens, AreDrawnInOneGo) {
  const TextLayout text("Paris <sprite name=\"Emoji_Dollars\">", TextFormat());
  const auto paint = [&](Canvas& canvas) {
    for (int i = 0; i < 20; ++i) {
      canvas.DrawSprite(*FindSprite("card"), {10, 10, 100, 50});
      canvas.DrawSprite(*FindSprite("icon/flight"), {10, 10, 30, 30});
      canvas.DrawText(text, {40, 10}, Red);
      canvas.DrawRectangle({0, 0, 5, 5}, Blue);
    }
  };
  // The first drawing gives the pictures a chance to get into the atlas. Only the second is
  // counted, by the difference, as the counter runs on.
  window.Draw(1, paint);
  const int before = window.Drawn().batches;
  window.Draw(1, paint);
  EXPECT_EQ(window.Drawn().batches - before, 1);
}

// Its textures are large: one more at every change of screen would fill a phone.
TEST(Atlas, GrowsOnlyForAScreenThatNeedsIt) {
  // A software renderer on a tiny surface is enough, as nothing is looked at here.
  SDL_Surface* surface = SDL_CreateRGBSurfaceWithFormat(0, 8, 8, 32, SDL_PIXELFORMAT_RGBA32);
  SDL_Renderer* renderer = SDL_CreateSoftwareRenderer(surface);
  Atlas atlas(renderer);
  const auto fill = [&atlas, picture = Filled(Atlas::LargestPicture, Atlas::LargestPicture, Red)] {
    int pictures = 0;
    // Adds the largest allowed picture until the atlas says it is too full; the number of them
    // measures its room.
    for (; !atlas.Overfull(); ++pictures) atlas.Add(picture);
    return pictures;
  };
  const int room = fill();
  // Clearing with false keeps the room as it was, with true it makes more.
  atlas.Clear(false);
  EXPECT_EQ(fill(), room);
  atlas.Clear(true);
  EXPECT_GT(fill(), room);
  SDL_DestroyRenderer(renderer);
  SDL_FreeSurface(surface);
}

// SDL's software renderer dies of large pictures that are clipped or turned.
TEST_F(Screens, SurviveWithoutOpenGL) {
  Window software({.width = 1920, .height = 1080, .onScreen = false, .software = true});
  const Texture texture(Filled(3000, 2000, Red));
  const Picture picture = software.Capture(1, [&](Canvas& canvas) {
    canvas.PushClip({10, 10, 1900, 1000});
    canvas.PushTransform({0, 0}, {1, 1}, 5);
    canvas.DrawTexture(texture, {0, 0, 1920, 1080});
  });
  EXPECT_EQ(picture.At(900, 600), Red);
  // The clip ends at 1010, so this point stays black although the texture reaches over it.
  EXPECT_EQ(picture.At(900, 1020), Color::Black());
}

TEST_F(Screens, TakeBrokenPicturesForNone) {
  const std::string png = Filled(3, 2, Red).ToPng();
  EXPECT_EQ(Picture::Decode(png), Filled(3, 2, Red));
  EXPECT_FALSE(Picture::Decode(png.substr(0, png.size() / 2)));
  EXPECT_FALSE(Picture::Decode("<html>"));
  EXPECT_FALSE(Picture::Decode(""));
  // JPEG changes the colours slightly, so only the width is compared.
  EXPECT_EQ(Picture::Decode(Filled(30, 20, Blue).ToJpeg())->Width(), 30);
  std::thread([] { EXPECT_FALSE(Picture::Decode("<html>")); }).join();  // and leave nothing behind with the thread
}

// Each of these files once ended the game, filled the memory or was read for ever.
TEST_F(Screens, RefuseHostilePicturesAtOnce) {
  for (const char* name : {"login-page.html", "minimal.svg", "cut-after-text.png", "enormous.png", "enormous.jpg",
                           "slow.pcx", "drawing-in-a-comment.jpg"}) {
    // Reading must succeed: value() throws without a content, or an absent file could pass for a
    // refused picture.
    EXPECT_FALSE(Picture::Decode(ReadFile(Path("tests/engine/draw/hostile") / name).value())) << name;
  }
}

// A few kilobytes each may unpack to 8 MB, at every start again.
TEST_F(Screens, TakeOnlySoManyCompressedTextsWithAPicture) {
  // The length is given because the bytes contain zeros, at the first of which the text would
  // otherwise end.
  constexpr std::string_view text("\0\0\0\x0BzTXta\0\0\x78\x9C\x03\0\0\0\0\x01\xCB\xF6#\xE1", 23);
  std::string png = Filled(3, 2, Red).ToPng();
  // A PNG begins with 8 bytes of signature and 25 of header; other chunks may only follow after
  // these.
  constexpr std::size_t endOfHeader = 33;
  for (int i = 0; i < 8; ++i) png.insert(endOfHeader, text);
  EXPECT_EQ(Picture::Decode(png), Filled(3, 2, Red));
  // Eight such texts are accepted; this puts a ninth into the same file.
  EXPECT_FALSE(Picture::Decode(png.insert(endOfHeader, text)));
}

TEST_F(Screens, NameWhatIsWrongWithASprite) {
  TemporaryFolder folder;
  // The look is copied along, since the new folder replaces the whole asset folder below.
  std::filesystem::copy("assets/look", folder / "look");
  std::filesystem::create_directories(folder / "sprites");
  WriteFile(folder / "sprites/new.xml", R"(<sprites>
<sprite name="good" icon="flight"/>
<sprite name="bad" icon="no_such_icon"/>
<sprite name="none"/>
<sprite name="odd"><shape radius="big"/></sprite>
<sprite name="misspelt" icon="flight" colour="action"/>
<sprite name="purple" icon="flight" color="no colour"/>
<sprite name="unsized" picture="lost.png"/>
<sprite name="lost" picture="lost.png" size="48"/>
</sprites>)");
  Single<AssetStore>().SetFolder(folder.Path());
  EXPECT_TRUE(HasSprite("good"));
  EXPECT_EQ(FindSprite("missing"), nullptr);
  // Asked twice on purpose: the number of errors below would tell if each question were logged
  // anew.
  EXPECT_EQ(FindSprite("missing"), nullptr);
  EXPECT_EQ(FindSprite(""), nullptr);
  EXPECT_FALSE(HasSprite("icon/no_such_icon"));
  EXPECT_TRUE(HasSprite("flag/fr"));
  EXPECT_TRUE(FindSprite("lost")->Texture());
  const std::vector<std::string> errors = game.log.Take();
  ASSERT_EQ(errors.size(), 8u);
  for (std::size_t i = 0; i < 6; ++i) EXPECT_TRUE(Contains(errors[i], Format("new.xml:{0}: ", i + 3))) << errors[i];
}

TEST(Windows, OutliveAGame) {
  Window window({.width = 100, .height = 100, .onScreen = false});
  // The window stays while each round brings a new game. The second round has to show its own
  // sprite and letter in blue, not what was kept from the first.
  for (const Color& color : {Color::White(), Blue}) {
    BareGame game;
    const TextLayout text("M", [] {
      TextFormat format;
      format.size = 300;
      return format;
    }());
    const Picture picture = window.Capture(1, [&](Canvas& canvas) {
      canvas.DrawSprite(*FindSprite("square"), {0, 0, 50, 50}, color);
      // At size 300, moved up by 200, the stem of the "M" covers the point 60, 60 that is checked
      // below.
      canvas.DrawText(text, {20, -200}, color);
    });
    EXPECT_EQ(picture.At(10, 10), color);
    EXPECT_EQ(picture.At(60, 60), color);
  }
}

}  // namespace
TEST(Windows, DrawRedLettersLighterThanRedShapes) {
  Window window({.width = 100, .height = 100, .onScreen = false});
  BareGame game;
  TextFormat format;
  format.size = 300;
  const TextLayout text("M", format);
  const Picture picture = window.Capture(1, [&](Canvas& canvas) {
    canvas.DrawSprite(*FindSprite("square"), {0, 0, 50, 50}, Red);
    canvas.DrawText(text, {20, -200}, Red);
  });
  EXPECT_EQ(picture.At(10, 10), Red);
  // Text in plain red is drawn in the colour "badText", while the square with the same red keeps
  // it.
  EXPECT_EQ(picture.At(60, 60), FindColor("badText"));
}

}  // namespace Engine
