/*
 * Checks that two immediate taps on a button that posts to the server send one request, while a
 * button without a request counts both.
 */
#include "engine/ui/Button.h"
#include "tests/support/GameTest.h"

namespace {

TEST(DoubleTap, AsksTheServerOnceButCountsTwiceElsewhere) {
  GameTest game;
  game.Server().Answer("/pay", "{}");
  const Object& page = game.ShowWritten("<column><button text='Pay'/><button text='Plus'/></column>");
  std::vector<std::shared_ptr<Engine::WebRequest>> payments;
  int steps = 0;
  page.Child(0)->Require<Engine::Button>().Clicked().Add(
      [&] { payments.push_back(game.Server().Send(Engine::WebCall::Post("http://game/pay", {}))); });
  page.Child(1)->Require<Engine::Button>().Clicked().Add([&] { ++steps; });

  game.TapNow("Pay").TapNow("Pay");
  EXPECT_EQ(payments.size(), 1u);
  // The block is temporary: half a second later the same button sends again.
  game.Seconds(0.5).TapNow("Pay");
  EXPECT_EQ(payments.size(), 2u);
  game.TapNow("Plus").TapNow("Plus");
  EXPECT_EQ(steps, 2);
}

}  // namespace
