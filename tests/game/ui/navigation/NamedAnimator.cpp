/*
 * Plays named animator states on a small written scene and checks the scale and rotation of a box
 * at chosen moments. States are started directly, by a trigger, by enabling an object or by a
 * click, and a sign that the "Grow" state switches off at its end tells whether it ran through.
 * Show must come before the accessors, which dereference the root it sets.
 */
#include "game/ui/navigation/NamedAnimator.h"

#include "tests/support/GameTest.h"

namespace {

struct NamedAnimatorTest : testing::Test {
  NamedAnimatorTest() {
    // Both curves run straight, so half the time gives half the way: "grow" is at scale 2 after
    // 0.5 of its 1 second.
    game.AddAsset("moves", R"(<assets>
        <ScaleAnimationVariable name="grow" duration="1" startScale="1 1" endScale="3 3" curve="0 0 1 1, 1 1 1 1"/>
        <AnimationData name="grows" variables="moves/grow"/>
        <RotationAnimationVariable name="turn" duration="2" endAngle="100" curve="0 0 1 1, 1 1 1 1"/>
        <AnimationData name="turns" variables="moves/turn"/>
        <AnimatorTriggerData name="growing" trigger="Grow"/><AnimatorTriggerData name="turning" trigger="Turn"/>
      </assets>)");
  }
  void Show(const std::string& more = "") {
    root = &game.ShowWritten(R"(<object size="400">)" + more + R"x(<NamedAnimator/>
        <AnimatorState name="Grow" onEnd="#Sign.SetActive(false)">
          <tracks><item target="#Box" animation="moves/grows"/></tracks>
        </AnimatorState>
        <AnimatorState name="Turn" loops="true"><tracks><item target="#Box" animation="moves/turns"/></tracks></AnimatorState>
        <object name="Box" size="100"/><object name="Sign"/>
        <button text="Go"><AnimatorTriggerOnClick trigger="moves/growing"/></button>
      </object>)x");
  }
  NamedAnimator& Animator() const { return root->Require<NamedAnimator>(); }
  Engine::Rect& Box() const { return Engine::Rect::Of(*root->FindBelow("Box")); }
  bool HasEnded() const { return !root->FindBelow("Sign")->Active(); }

  GameTest game;
  Object* root = nullptr;
};

TEST_F(NamedAnimatorTest, PlaysAStateToItsEndAndStaysThere) {
  Show();
  EXPECT_EQ(Animator().GetLength("Grow"), 1);
  Animator().Play("Grow");
  game.Seconds(0.5);
  EXPECT_NEAR(Box().Scale().x, 2, 0.1);
  // An unknown trigger is logged and leaves the running state alone.
  game.ExpectError("has no animation \"Fly\"");
  Animator().SetTrigger("Fly");
  EXPECT_FALSE(HasEnded());
  game.Seconds(1);
  EXPECT_EQ(Box().Scale().x, 3);
  EXPECT_TRUE(HasEnded());
}

TEST_F(NamedAnimatorTest, UndoesAStateThatIsCutShort) {
  Show();
  Animator().Play("Grow");
  game.Seconds(0.5);
  Animator().Play("Turn");
  // Starting another state puts the box back at once, without waiting for a frame.
  EXPECT_EQ(Box().Scale().x, 1);
  game.Seconds(3);
  // One round takes 2 seconds, so after 3 the second is half done: 50 of 100 degrees.
  EXPECT_NEAR(Box().Rotation(), 50, 3) << "in its second round";
  EXPECT_FALSE(HasEnded());
  Animator().SetEnabled(false);
  EXPECT_EQ(Box().Rotation(), 0);
}

TEST_F(NamedAnimatorTest, IsTriggeredByEnablingAndByAClick) {
  Show(R"(<AnimatorTriggerSetterOnEnable trigger="moves/turning"/>)");
  EXPECT_TRUE(Animator().IsPlaying("Turn"));
  game.Tap("Go").Seconds(1.1);
  EXPECT_TRUE(HasEnded());
  root->SetActive(false);
  root->SetActive(true);
  EXPECT_TRUE(Animator().IsPlaying("Turn"));
}

}  // namespace
