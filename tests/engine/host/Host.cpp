#include <SDL.h>
#include <gtest/gtest.h>

#include "engine/draw/Window.h"
#include "engine/host/Options.h"
#include "engine/host/Road.h"
#include "engine/host/WindowInput.h"
#include "engine/ui/Display.h"
#include "engine/ui/Reading.h"
#include "tests/support/GameTest.h"

using namespace Engine;

namespace {

TEST(HostOptions, AreReadOrRefused) {
  const char* const words[] = {"--size", "2436x1125", "--safe-area", "132,0,132,63", "--fast", "--road", "a.road"};
  const HostOptions options = HostOptions::Read(words);
  EXPECT_EQ(options.width, 2436);
  EXPECT_EQ(options.height, 1125);
  EXPECT_EQ(options.safeArea, (Rectangle{132, 0, 132, 63}));
  EXPECT_TRUE(options.fast);
  EXPECT_EQ(options.road, "a.road");

  const std::vector<std::vector<const char*>> mistakes = {
      {"--size", "big"}, {"--size", "0x5"}, {"--size"}, {"--sise", "1x1"}, {"--layout", "ui/views/hub"}};
  for (const auto& mistake : mistakes) EXPECT_THROW(HostOptions::Read(mistake), std::invalid_argument) << mistake[0];
}

struct RoadTest : testing::Test {
  bool Play(const std::string& steps, int firstLine = 1) {
    WriteFile(game.Folder() / "test.road", steps);
    return PlayRoad(
        game.Folder() / "test.road", firstLine,
        {[this] { game.Frames(1); }, [this](const std::string& name) { shots.push_back(name); },
         [this](auto words) { orders.assign(words.begin(), words.end()); }, [this](int line) { restartedAt = line; }});
  }
  GameTest game;
  std::vector<std::string> shots;
  std::vector<std::string> orders;
  int restartedAt = 0;
};

TEST_F(RoadTest, DrivesTheScreenLikeAPerson) {
  game.Show("ui/demo/controls");
  EXPECT_TRUE(
      Play("# a comment\n"
           "tap \"Notify me\"\n"
           "type \"Filled\" \"Air \\\"One\\\"\"\n"
           "expect Filled \"Air \\\"One\\\"\"\n"
           "server fail /hub/buy with 500 times 2\n"
           "restart\n"
           "shot done\n"));
  EXPECT_EQ(orders, (std::vector<std::string>{"fail", "/hub/buy", "with", "500", "times", "2"}));
  EXPECT_EQ(restartedAt, 7);
  EXPECT_EQ(shots, std::vector<std::string>{"done"});
}

TEST_F(RoadTest, FailsWhereAPersonWouldBeStuck) {
  game.Show("ui/demo/controls");
  for (const char* step : {"tap \"Disabled\"", "tap \"No such thing\"", "gone \"Buy\" 1", "expect Filled \"Other\""}) {
    shots.clear();
    testing::internal::CaptureStdout();
    EXPECT_FALSE(Play("frames 1\n" + std::string(step))) << step;
    const std::string told = testing::internal::GetCapturedStdout();
    EXPECT_NE(told.find("test.road:2: "), std::string::npos) << told;
    EXPECT_NE(told.find("Take off"), std::string::npos) << told;
    EXPECT_EQ(shots, std::vector<std::string>{"failed-line-2"});
  }
  EXPECT_THROW(Play("fly away"), std::runtime_error);
  EXPECT_THROW(Play("tap \"open"), std::runtime_error);
}

TEST(WindowInput, ComesThroughTheWindowSystemsQueue) {
  GameTest game;
  Window window({.title = "", .width = 1920, .height = 1080, .onScreen = false});
  WindowInput input(window);
  game.Show("ui/demo/controls");
  const Vector2 place = FindTarget("Filled").place;

  SDL_Event event{};
  event.type = SDL_MOUSEBUTTONDOWN;
  event.button.button = SDL_BUTTON_LEFT;
  event.button.x = static_cast<int>(place.x);
  event.button.y = 1080 - static_cast<int>(place.y);
  SDL_PushEvent(&event);
  event.type = SDL_MOUSEBUTTONUP;
  SDL_PushEvent(&event);
  input.Serve();
  game.Frames(3);

  event = {};
  event.type = SDL_TEXTINPUT;
  event.text.text[0] = '!';
  SDL_PushEvent(&event);
  input.Serve();
  game.Frames(2);
  EXPECT_NE(ReadText("Filled").find('!'), std::string::npos) << ReadText("Filled");

  event = {};
  event.type = SDL_QUIT;
  SDL_PushEvent(&event);
  input.Serve();
  EXPECT_TRUE(game.Game().Quitting());
}

}  // namespace
