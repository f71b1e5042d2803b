/*
 * Drops a ball of radius 10 from height 100 in a small physics world and checks its height, its
 * velocity and the contacts that are told. The fixture puts further colliders into the same world,
 * and a listener component turns contact callbacks into words in one shared list. Tests set up the
 * scene, run frames and then compare.
 */
#include "engine/physics/Physics.h"

#include "tests/engine/ui/TestScreen.h"

namespace Engine {
namespace {

struct Listening : Component, ContactHandler {
  void OnCollisionEnter(Collider2D& other) override { hear("hit " + other.Object()->Name()); }
  void OnTriggerEnter(Collider2D& other) override { hear("through " + other.Object()->Name()); }
  std::function<void(std::string)> hear;
};

// A length is 100 units.
struct Physics : TestScreen {
  Physics() { ball.Object()->Add<CircleCollider2D>(); }
  template <class Collider>
  Collider& Put(std::string name, Vector2 size, Vector2 place, bool isTrigger = false) {
    Collider& collider = *Add<Collider>(std::move(name), size, place, world.Object());
    collider.SetIsTrigger(isTrigger);
    return collider;
  }
  void Listen(const Component& to, std::function<void()> then = {}) {
    // The function must be set before the first contact, because calling an empty std::function
    // throws. The word is noted before "then" runs, since "then" may destroy the object that owns
    // the listener.
    to.Object()->Add<Listening>()->hear = [this, then](std::string what) {
      events.push_back(std::move(what));
      if (then) then();
    };
  }
  float Height() const { return Rect::Of(ball).LocalPosition().y; }

  PhysicsWorld& world = *Add<PhysicsWorld>("World", {1000, 1000});
  Body2D& ball = *Add<Body2D>("Ball", {20, 20}, {0, 100}, world.Object());
};

TEST_F(Physics, FallsEvenlyAlthoughFramesAndStepsDiffer) {
  game.Frames(4);
  float way = 0;
  for (int frame = 0; frame < 12; ++frame) {
    const float before = Height();
    game.Frames();
    // Under even gravity the way per frame grows by g * t * t, here 981 / 900 = 1.09 units. The
    // first frame has no earlier way to compare with.
    if (frame > 0) EXPECT_NEAR(before - Height() - way, 981.f / 30 / 30, 0.15);
    way = before - Height();
  }
}

TEST_F(Physics, TellsBothAfterTheStepEvenIfOneIsDestroyed) {
  auto& ticket = Put<CircleCollider2D>("Ticket", {30, 30}, {0, 50}, true);
  Put<BoxCollider2D>("Floor", {200, 2}, {});
  // The ticket destroys itself inside its own callback, and the ball must still hear of the same
  // contact.
  Listen(ticket, [&] { ticket.Object()->DestroyNow(); });
  Listen(ball);
  game.Frames(30);
  std::ranges::sort(events);
  EXPECT_EQ(events, (std::vector<std::string>{"hit Floor", "through Ball", "through Ticket"}));
  // The ball rests at 1 for half the floor plus 10 for its radius.
  EXPECT_NEAR(Height(), 11, 0.5);
  EXPECT_EQ(world.BodyCount(), 2);
}

TEST_F(Physics, NothingPassesThroughAThinFloor) {
  Put<BoxCollider2D>("Floor", {200, 2}, {});
  ball.SetVelocity({0, -30});
  game.Frames(10);
  EXPECT_GT(Height(), 0);
}

TEST_F(Physics, AForceOrAVanishedFloorWakesARestingBody) {
  auto& floor = Put<BoxCollider2D>("Floor", {200, 20}, {});
  game.Frames(90);
  ball.AddForce({0, 200});
  game.Frames(5);
  // At rest the height is 10 + 10 = 20, so anything above 30 shows that the force lifted the ball.
  EXPECT_GT(Height(), 30);
  game.Frames(90);
  EXPECT_EQ(ball.Velocity(), Vector2());
  floor.SetEnabled(false);
  game.Frames(15);
  EXPECT_LT(Height(), -20);
}

TEST_F(Physics, ABodyThatIsNotSimulatedFollowsItsObjectAndTouchesNothing) {
  Put<CircleCollider2D>("Ticket", {30, 30}, {300, 0}, true);
  Listen(ball);
  game.Frames(5);
  ball.SetSimulated(false);
  // This places the ball right on the ticket. The height staying 0 shows that gravity is off, and
  // the contact is told only once simulation is back on.
  Rect::Of(ball).SetLocalPosition({300, 0});
  game.Frames(10);
  EXPECT_EQ(Height(), 0);
  EXPECT_TRUE(events.empty());
  ball.SetSimulated(true);
  game.Frames(2);
  EXPECT_EQ(events, std::vector<std::string>{"through Ticket"});
}

TEST_F(Physics, FindsAllCollidersUnderAPointTheNearestFirst) {
  ball.SetSimulated(false);
  auto& wide = Put<BoxCollider2D>("Wide", {400, 40}, {});
  auto& near = Put<CircleCollider2D>("Near", {40, 40}, {0, 150}, true);
  Rect::Of(world).SetAnchoredPosition({0, -200});
  EXPECT_TRUE(world.CollidersAt({960, 490}).size() == 1);
  // Lying flat, Wide reaches only 20 above its centre and misses the point. Turned upright it
  // reaches 200 and covers it, but Near's centre is closer and so comes first.
  Rect::Of(wide).SetRotation(90);
  EXPECT_EQ(world.CollidersAt({960, 490}), (std::vector<Collider2D*>{&near, &wide}));
}

}  // namespace
}  // namespace Engine
