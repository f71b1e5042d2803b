/*
 * Checks how the program takes orders from outside: options from the command line, and mouse,
 * keys, text and quitting from SDL. The input test pushes events into SDL's own queue, lets
 * WindowInput::Serve pass them on, and then runs a few frames so that the game can act on them
 * before the outcome is read.
 */
#include <SDL.h>
#include <gtest/gtest.h>

#include "engine/draw/Window.h"
#include "engine/host/Options.h"
#include "engine/host/WindowInput.h"
#include "engine/ui/Display.h"
#include "engine/ui/Pointer.h"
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
      {"--size", "big"}, {"--size", "0x5"}, {"--size"}, {"--sise", "1x1"}, {"--shot", "hub.png"}};
  for (const auto& mistake : mistakes) EXPECT_THROW(HostOptions::Read(mistake), std::invalid_argument) << mistake[0];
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
  // SDL counts y from the top of the window, the game from the bottom, so the place is mirrored in
  // the height of 1080.
  event.button.y = 1080 - static_cast<int>(place.y);
  SDL_PushEvent(&event);
  event.type = SDL_MOUSEBUTTONUP;
  SDL_PushEvent(&event);
  input.Serve();
  game.Frames(3);

  // SDL_Event is a union, so the bytes of the mouse event would otherwise be read as part of the
  // text.
  event = {};
  event.type = SDL_TEXTINPUT;
  event.text.text[0] = '!';
  SDL_PushEvent(&event);
  input.Serve();
  game.Frames(2);
  EXPECT_NE(ReadText("Filled").find('!'), std::string::npos) << ReadText("Filled");

  int backs = 0;
  Single<Pointers>().Back().Add([&] { ++backs; });
  event = {};
  event.type = SDL_KEYDOWN;
  event.key.keysym.sym = SDLK_ESCAPE;
  SDL_PushEvent(&event);
  // The first press leaves the text field. The repeat arrives when no field is left to leave, and
  // still mustn't count as the back key.
  event.key.repeat = 1;
  SDL_PushEvent(&event);
  input.Serve();
  game.Frames(3);
  EXPECT_EQ(backs, 0) << "a key that is held leaves the field, and no more";

  event = {};
  event.type = SDL_QUIT;
  SDL_PushEvent(&event);
  input.Serve();
  EXPECT_TRUE(game.Game().Quitting());
}

}  // namespace
