/*
 * Checks the engine's rotations and the camera's projection against results that can be worked out
 * by hand. The rotation tests stand alone and compare vectors through one tolerant matcher. The
 * camera test builds a small scene on the 1920 x 1080 screen of TestScreen and goes from world to
 * screen and back.
 */
#include "engine/ui/Camera.h"
#include "tests/engine/ui/TestScreen.h"

namespace Engine {
namespace {

MATCHER_P(IsAbout, wanted, "") {
  *result_listener << arg.x << ' ' << arg.y << ' ' << arg.z;
  return Distance(arg, wanted) < 0.01f;
}

TEST(Rotations, RollThenPitchThenYaw) {
  EXPECT_THAT(Quaternion::Euler(0, 90, 0) * Vector3(0, 0, 1), IsAbout(Vector3(1, 0, 0)));
  EXPECT_THAT(Quaternion::Euler(90, 0, 0) * Vector3(0, 0, 1), IsAbout(Vector3(0, -1, 0)));
  // Roll takes x to y, pitch takes y to z and yaw takes z back to x, so another order would give
  // another vector.
  EXPECT_THAT(Quaternion::Euler(90, 90, 90) * Vector3(1, 0, 0), IsAbout(Vector3(1, 0, 0)));
  EXPECT_THAT(Quaternion::Euler(-30, 400, 180).EulerAngles(), IsAbout(Vector3(330, 40, 180)));
}

TEST(Rotations, LookAlongADirection) {
  const Quaternion look = Quaternion::LookRotation({2, 0, 0}, {1, 0, 1});
  EXPECT_THAT(look * Vector3(0, 0, 1), IsAbout(Vector3(1, 0, 0)));
  EXPECT_THAT(look * Vector3(0, 1, 0), IsAbout(Vector3(0, 0, 1)));
  EXPECT_THAT(Quaternion::LookRotation({0, 1, 0}, {0, 1, 0}) * Vector3(0, 0, 1), IsAbout(Vector3(0, 1, 0)));
  EXPECT_EQ(Quaternion::LookRotation({}, {0, 1, 0}), Quaternion());
}

TEST(Rotations, AreMixedTheShortWay) {
  const Quaternion from = Quaternion::Euler(0, 350, 0);
  const Quaternion to = Quaternion::Euler(0, 30, 0);
  EXPECT_NEAR(Angle(from, to), 40, 0.01);
  EXPECT_NEAR(Slerp(from, to, 0.5f).EulerAngles().y, 10, 0.01);
  // Direction and length are mixed apart: half way from length 1 to 3 is 2, and 2 at 45 degrees is
  // 1.414 on both axes.
  EXPECT_THAT(Slerp(Vector3(1, 0, 0), Vector3(0, 3, 0), 0.5f), IsAbout(Vector3(1.414f, 1.414f, 0)));
  EXPECT_NEAR(Slerp(Vector3(1, 0, 0), Vector3(-1, 0, 0), 0.5f).Length(), 1, 0.001);
}

using Cameras = TestScreen;

TEST_F(Cameras, ProjectAndCastBack) {
  Pose* rig = Object::New("Rig")->Add<Pose>();
  Object* eye = Object::New("Eye", rig->Object());
  eye->Add<Pose>();
  Camera* camera = eye->Add<Camera>();
  camera->SetFieldOfView(90);
  rig->SetLocalRotation(Quaternion::Euler(0, 90, 0));

  const Sight sight = camera->Sight();
  // The eye looks along +x, so the point is 10 deep, 10 up and 5 to the right. At 90 degrees 540
  // dots span 10 units there: 960 + 5 * 54 = 1230.
  EXPECT_THAT(sight.WorldToScreenPoint({10, 10, -5}), IsAbout(Vector3(1230, 1080, 10)));
  EXPECT_THAT(sight.ScreenPointToRay({1230, 1080}).direction, IsAbout(Vector3(10, 10, -5) / 15));
  const Ray middle = sight.ScreenPointToRay({960, 540});
  EXPECT_THAT(middle.HitOnSphere({10, 0, 0}, 2, 100).value(), IsAbout(Vector3(8, 0, 0)));
  EXPECT_FALSE(middle.HitOnSphere({10, 0, 0}, 2, 7));
  EXPECT_FALSE(middle.HitOnSphere({10, 3, 0}, 2, 100));
  EXPECT_FALSE(middle.HitOnSphere({-10, 0, 0}, 2, 100));
}

}  // namespace
}  // namespace Engine
