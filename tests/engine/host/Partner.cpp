/*
 * Connects two partners through a pair of sockets, one on a second thread, and checks that frames,
 * passed time and errors of one side reach the other.
 */
#include "engine/host/Partner.h"

#include <gtest/gtest.h>

#include <stdexcept>
#include <thread>

using Engine::Partner;

TEST(Partner, WhoeverActsTakesTheOtherAlong) {
  const auto [here, there] = Partner::MakeSockets();
  int framesHere = 0, framesThere = 0;
  double passedThere = 0;
  std::thread second([&, socket = there] {
    Partner first(
        socket, [&] { ++framesThere; }, [&](double seconds) { passedThere += seconds; });
    first.Follow([&](int step) {
      for (int i = 0; i < step; ++i) first.Frame();
      if (step == 3) throw std::runtime_error("The button isn't there");
    });
  });
  {
    Partner other(
        here, [&] { ++framesHere; }, [](double) {});
    other.WaitUntilReady();
    other.Frame();
    other.PassTime(60);
    EXPECT_EQ(framesThere, 1);
    EXPECT_EQ(passedThere, 60);
    other.Play(2);
    EXPECT_EQ(framesHere, 2);
    EXPECT_THROW(other.Play(3), std::runtime_error);
    // The two frames of the first step and the three that step 3 runs before it throws: the error
    // arrives only after them.
    EXPECT_EQ(framesHere, 5);
  }
  second.join();
}
