/*
 * Checks that a gradient is read from text and gives the right colours between and beyond its
 * keys.
 */
#include "engine/draw/Gradient.h"
#include "tests/engine/scene/TestGame.h"

namespace Engine {
namespace {

TEST(Gradients, AreEvenBetweenTheirKeysAndHeldAtTheEnds) {
  BareGame game;
  Gradient gradient;
  ASSERT_TRUE(TextForm<Gradient>::Read("0.75 white 50%, 0.25 #000000", gradient));
  EXPECT_EQ(gradient.At(0), Color::Black());
  // Halfway between the keys at 0.25 and 0.75, though they were written in reverse. Black and
  // white give 0.5, and opacities of 1 and 0.5 give 0.75.
  EXPECT_EQ(gradient.At(0.5f), (Color{0.5f, 0.5f, 0.5f, 0.75f}));
  EXPECT_EQ(gradient.At(2), Color::White().WithAlpha(0.5f));
  for (const char* wrong : {"white", "half white", "0 #12"}) EXPECT_FALSE(TextForm<Gradient>::Read(wrong, gradient));
}

}  // namespace
}  // namespace Engine
