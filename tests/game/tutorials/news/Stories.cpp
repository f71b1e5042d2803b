/*
 * Tests a story told in pictures, each with a gauge that fills while it is on screen. Making the
 * teller active asks the server for the story and its pictures, and the telling starts only if all
 * of them are there. Taps, a held finger, the end of the time and a logout steer or end it. After
 * a telling, the next one has to wait for the interval that the server named.
 */
#include <gmock/gmock.h>

#include "game/foundation/settings/Connection.h"
#include "game/foundation/storage/StoredPreferences.h"
#include "game/foundation/text/Clocks.h"
#include "game/services/Records.h"
#include "game/ui/home/AndroidExit.h"
#include "tests/support/PopupTest.h"

namespace {

// The gauges exist only while a story is on screen, so finding them is the test for it.
bool IsTold() { return static_cast<bool>(Engine::FindTarget("Gauges").object); }

struct StoryTest : PopupTest {
  StoryTest() {
    // Answers for every path below /stories/, so a test can spoil a single picture afterwards.
    game.Server().Answer("/stories/", Engine::Picture(16, 9).ToPng());
    // Three pictures of 5 seconds make a story of 15 seconds, and 3600 seconds must pass before
    // the next telling.
    game.Server().Answer("/story/alliance", R"({"status":1,"story":{"key":"alliance","timeBetweenImages":5,
      "timeBetweenDisplay":3600,"images":["/stories/1.png","/stories/2.png","/stories/3.png"]}})");
    screen = &game.ShowWritten(R"(<object at="fill"><object name="Teller" active="false">
      <AlliancesStoryDisplayConditionOnBoarding/><StoryController storyData="tutorials/news/alliance"/>
      <StoryImageCacheHandler/><StoryInstantiator model="tutorials/news/story"/></object></object>)");
  }
  void Visit() {
    // Switching the teller off first makes each visit a fresh activation, also when it is still
    // active from the last one.
    Object& teller = *screen->Children().front();
    teller.SetActive(false);
    teller.SetActive(true);
    game.Seconds(0.5);
  }
  // How far the gauge of that picture has come.
  static float Gauge(std::size_t number) {
    // Gives -1 for a gauge without an image, to tell it from an empty one at 0. The gauges are
    // used unchecked, so call this only while the story is told.
    return Engine::FindTarget("Gauges").object->Children()[number]->GetDownward<Engine::Image>(true) == nullptr
               ? -1
               : Engine::FindTarget("Gauges")
                     .object->Children()[number]
                     ->Children()
                     .front()
                     ->Require<Engine::Image>()
                     .Fill();
  }

  Object* screen;
};

TEST_F(StoryTest, TellsOnePictureAfterAnotherAndLetsTheBackKeyGo) {
  Visit();
  ASSERT_TRUE(IsTold());
  EXPECT_TRUE(AndroidExit::BackButtonDisabled());
  // With the half second from Visit(), 5.5 seconds have gone: the first gauge is full, the second
  // has begun and the third is empty. Ten more go past the 15 seconds.
  game.Seconds(5);
  EXPECT_EQ(Gauge(0), 1);
  EXPECT_GT(Gauge(1), 0);
  EXPECT_EQ(Gauge(2), 0);
  game.Seconds(10);
  EXPECT_FALSE(IsTold() || AndroidExit::BackButtonDisabled());

  // A visit straight after the end is too early. Two hours on the server's clock go beyond the
  // 3600 seconds.
  Visit();
  EXPECT_FALSE(IsTold());
  Single<ServerTime>().SetTime(Single<ServerTime>().Time() + TimeSpan(2, 0, 0));
  Visit();
  EXPECT_TRUE(IsTold());
}

TEST_F(StoryTest, WaitsUnderAFingerAndGoesWhereATapPoints) {
  Visit();
  const float before = Gauge(0);
  // Running on for 2 of 5 seconds would add 0.4 to the gauge, so a change below 0.1 shows that it
  // stood still.
  game.Player().Hold("NextArea", 2);
  EXPECT_NEAR(Gauge(0), before, 0.1);
  game.Tap("NextArea");
  EXPECT_EQ(Gauge(0), 1);
  // A second on the first picture fills 0.2 of its gauge. A value below 0.1 after the second tap
  // means that the picture began again.
  game.Tap("PreviousArea").Seconds(1).Tap("PreviousArea");
  EXPECT_LT(Gauge(0), 0.1);
  EXPECT_EQ(Gauge(1), 0);
  game.Tap("NextPicture").Tap("NextPicture").Tap("NextPicture").WaitUntilGone("Gauges");
}

TEST_F(StoryTest, EndsWithTheLogin) {
  Visit();
  Connection::LogoutSubject().Next();
  game.Frames(2);
  EXPECT_FALSE(IsTold() || AndroidExit::BackButtonDisabled());
}

TEST_F(StoryTest, IsNotShownInParts) {
  const std::function<void()> faults[] = {
      [this] { game.Server().Answer("/stories/2.png", "none"); },
      [this] { game.Server().Answer("/stories/2.png", "", 404); },
      [this] { game.Server().Hold("/stories/2.png"); },
      [this] { game.Server().Answer("/story/", R"({"status":1,"story":{"key":"alliance","images":[]}})"); },
      [this] { game.Server().Answer("/story/", R"({"status":1})"); },
  };
  for (const auto& fault : faults) {
    fault();
    Visit();
    // Outlasts the picture that never arrives, and also the 15 seconds of a whole story.
    game.Seconds(20);
    EXPECT_FALSE(IsTold());
  }
  // No failed attempt may store the time of the next telling, or the player would wait for a story
  // that was never shown.
  EXPECT_FALSE(StoredPreferences().Has("NextAllianceStory"));
}

}  // namespace
