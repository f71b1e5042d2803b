/*
 * Checks how a particle set bears, moves, ages, clips and draws its particles. Show builds a set
 * from field names and texts, Wait moves time on in steps of a tenth of a second, and Seen draws
 * the display and reads one dot. Some tests look at the particles themselves, others at the
 * colours on the screen.
 */
#include "engine/ui/Particles.h"

#include <gtest/gtest.h>

#include "engine/assets/Layout.h"
#include "engine/assets/LayoutEvents.h"
#include "engine/draw/Window.h"
#include "engine/ui/Group.h"
#include "tests/engine/ui/TestScreen.h"

namespace Engine {
namespace {

const Color Red{1, 0, 0, 1};
const Color Blue{0, 0, 1, 1};

struct ParticlesTest : TestScreen {
  // Of 200 x 100 units, in a clip of 400 x 400.
  ParticleSet& Show(std::initializer_list<std::pair<std::string_view, std::string_view>> fields) {
    auto* set = Add<ParticleSet>("Set", {200, 100}, {}, Add<Clip>("Clip", {400, 400})->Object());
    for (const auto& [name, text] : fields) {
      const FoundField field = FindField(*set, name);
      ReadValue(text, *field.type, field.value);
    }
    return *set;
  }
  void Wait(int tenthsOfSeconds) {
    for (int i = 0; i < tenthsOfSeconds; ++i) game->Frame(0.1);
  }
  // What is seen there, from the middle of the screen.
  Color Seen(Vector2 place) {
    const Picture picture = window.Capture(1, [](Canvas& canvas) { Single<Display>().Draw(canvas); });
    // Places count upwards from the middle and picture rows downwards from the top, so {0, 40} is
    // read at dot (960, 500).
    return picture.At(960 + static_cast<int>(place.x), 540 - static_cast<int>(place.y));
  }

  Window window{{.onScreen = false}};
};

TEST_F(ParticlesTest, AreBornWithinTheirRangesAndDie) {
  ParticleSet& set = Show({{"shape", "Box"},
                           {"direction", "90 90"},
                           {"speed", "100 200"},
                           {"particleSize", "8 16"},
                           {"life", "1 2"},
                           {"maximum", "50"}});
  // 80 are asked for, but the maximum of 50 holds.
  set.Emit(80);
  ASSERT_EQ(set.Particles().size(), 50u);
  for (const Particle& particle : set.Particles()) {
    EXPECT_TRUE(Rectangle(-100, -50, 200, 100).Contains(particle.place.XY()));
    // The speed range of 100 to 200 lies wholly along x, hence 150 give or take 50. The size of 8
    // to 16 is checked in the same way.
    EXPECT_NEAR(particle.velocity.x, 150, 50);
    EXPECT_NEAR(particle.size, 12, 4);
  }
  const Particle first = set.Particles()[0];
  // Born with at most 2 seconds, the others are gone after 2.1. This one still has about 0.9 left.
  set.Edit()[0].remainingLife = 3;
  Wait(21);
  ASSERT_EQ(set.Particles().size(), 1u) << "remaining life may be above the start life";
  EXPECT_NEAR(set.Particles()[0].place.x, first.place.x + first.velocity.x * 2.1f, 8);
  set.Edit()[0].remainingLife = 0;
  game.Frames(1);
  EXPECT_FALSE(set.IsAlive());
}

TEST_F(ParticlesTest, ComeSteadilyUntilTheyAreStopped) {
  // A burst of 5 and one second at 10 a second make 15. A life of 3 seconds outlasts both waits,
  // so none has died when they are counted.
  ParticleSet& set = Show({{"burst", "5"}, {"rate", "10"}, {"life", "3 3"}});
  set.Play();
  Wait(10);
  set.Stop();
  Wait(10);
  EXPECT_EQ(set.Particles().size(), 15u);
  set.Clear();
  EXPECT_FALSE(set.IsAlive());

  // Half a second at 10 a second makes 5, and the set then stops by itself.
  ParticleSet& timed = Show({{"rate", "10"}, {"duration", "0.5"}, {"life", "3 3"}});
  timed.Play();
  Wait(10);
  EXPECT_EQ(timed.Particles().size(), 5u);
  EXPECT_FALSE(timed.IsPlaying());
}

TEST_F(ParticlesTest, PlacedOnesStayAndObeyTheClip) {
  ParticleSet& set = Show({{"placed", "true"}, {"sprite", "circle"}});
  const Color ground = Seen({});
  // The red one has a speed but must not move, because the set is placed. Its radius is 20: (-100,
  // 65) is 15 from its centre, while (-118, 68) is about 25 away and only inside its square. The
  // blue one spans 180 to 220 and the clip ends at 200, so 190 is seen and 210 is not.
  set.SetParticles(std::vector<Particle>{{.place = {-100, 50}, .velocity = {90, 0}, .size = 40, .color = Red},
                                         {.place = {200, 0}, .size = 40, .color = Blue}});
  Wait(20);
  EXPECT_EQ(Seen({-100, 65}), Red);
  EXPECT_EQ(Seen({-118, 68}), ground) << "round";
  EXPECT_EQ(Seen({190, 0}), Blue);
  EXPECT_EQ(Seen({210, 0}), ground);
  set.SetAboveEverything(true);
  EXPECT_EQ(Seen({210, 0}), Blue);
}

TEST_F(ParticlesTest, ChangeWithTheirAge) {
  ParticleSet& set =
      Show({{"sheetColumns", "2"}, {"particleSize", "100 100"}, {"life", "2 2"}, {"sizeOverLife", "0 1, 1 0"}});
  Picture sheet(64, 32);
  for (int i = 0; i < 64 * 32; ++i) sheet.Set(i % 64, i / 64, i % 64 < 32 ? Red : Blue);
  set.SetTexture(Make<Texture>(sheet));
  set.Emit(1);
  EXPECT_EQ(Seen({0, 40}), Red);
  // At 1.1 of 2 seconds the particle is past half its life, so it shows the second, blue column.
  // It has shrunk from 100 to about 45, so 40 above the centre is now outside it.
  Wait(11);
  EXPECT_EQ(Seen({0, 0}), Blue);
  EXPECT_NE(Seen({0, 40}), Blue);
}

TEST_F(ParticlesTest, ThousandsAreOneBatch) {
  ParticleSet& set =
      Show({{"sprite", "icon/star"}, {"shape", "Circle"}, {"startRotation", "0 360"}, {"particleSize", "2 4"}});
  Seen({});
  const Window::Counts before = window.Drawn();
  set.Emit(2'000);
  Seen({});
  EXPECT_EQ(window.Drawn().batches - before.batches, 1);
  // Two triangles for each of the 2,000 particles.
  EXPECT_GE(window.Drawn().triangles - before.triangles, 4'000);
}

}  // namespace
}  // namespace Engine
