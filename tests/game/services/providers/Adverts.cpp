/*
 * Checks the life of an advert from loading to its end, together with the consent question and the
 * start of the providers. A scripted service stands in for the real one: tests feed it events or a
 * fixed outcome and move the game's clock by hand. Show collects the statuses and the ending of an
 * advert in one string, so a single comparison covers content, order and completion. Loads and
 * shows are counted by the service, which reveals retries and preloading that the subscriber never
 * hears of.
 */
#include <gmock/gmock.h>

#include "engine/assets/Layout.h"
#include "game/services/Records.h"
#include "game/services/providers/AdsManager.h"
#include "game/services/providers/Attribution.h"
#include "tests/support/GameTest.h"
#include "tests/support/ScriptedAdverts.h"

namespace Rurodoru {
namespace {

struct AdsLibrary : testing::Test {
  AdsLibrary() {
    // A load stays unanswered until the test tells an event, which keeps each step under its
    // control.
    service.outcome = ScriptedAdverts::ByHand;
    game.AddAsset("test", R"(<assets><RewardedAdUnit name="rewarded" androidId="r"/>
                             <InterstitialAdUnit name="between" androidId="i"/></assets>)");
  }
  // The statuses as digits, then "." or the error.
  Subscription Show(std::string& heard, const char* unit = "test/rewarded", int maxRetry = 3) {
    // The 30 is the time in seconds that a load may take, and maxRetry limits how often an advert
    // is tried.
    return AdsManager::ShowAd(Engine::FindAsset<AdUnit>(unit), 30, maxRetry)
        .Subscribe(
            lifetime, [&](const AdResponse& response) { heard += WriteNumber(static_cast<int>(response.Status)); },
            [&](const std::exception_ptr& error) { heard += Engine::Describe(error); }, [&] { heard += "."; });
  }
  void Tell(std::initializer_list<AdEvent::Kind> kinds) const {
    for (const AdEvent::Kind kind : kinds) service.Tell(kind);
  }

  GameTest game;
  ScriptedAdverts& service = ScriptedAdverts::Use();
  std::string heard;
  // Declared last and so destroyed first: its subscriptions end while the heard text and the game
  // still exist.
  Lifetime lifetime;
};

TEST_F(AdsLibrary, ARewardedAdvertWaitsASecondForItsRewardAndLoadsTheNext) {
  service.isReady = true;
  Show(heard);
  // The advert was ready, so showing it needs no load. Its subscriber still hears the loaded
  // status, the 1 that opens the text below.
  EXPECT_EQ(service.loads, 0);
  Tell({AdEvent::Displayed, AdEvent::Clicked, AdEvent::Hidden});
  game.Seconds(0.5);
  // The reward comes half a second after the advert was hidden and still counts. The end follows
  // once a full second has passed, here after 0.5 and 0.6 seconds.
  Tell({AdEvent::ReceivedReward});
  EXPECT_EQ(heard, "14567");
  game.Seconds(0.6);
  EXPECT_EQ(heard, "14567.");
  EXPECT_EQ(service.loads, 1);
}

TEST_F(AdsLibrary, AnInterstitialTellsLessAndEndsAtOnce) {
  Show(heard, "test/between");
  Tell({AdEvent::Loaded, AdEvent::Displayed, AdEvent::Clicked, AdEvent::Hidden});
  // Being displayed and clicked is not passed on for this kind, and with no reward to wait for the
  // end follows the 6 directly.
  EXPECT_EQ(heard, "16.");
  // One load was for this advert and the other fetches the next.
  EXPECT_EQ(service.loads, 2);
  // A missing unit throws from the call itself instead of reaching the error callback.
  EXPECT_THROW(AdsManager::ShowAd(nullptr, 30, 3), std::invalid_argument);
}

TEST_F(AdsLibrary, LoadsAreTriedAfterTwoSecondsAndAfterFourMore) {
  service.outcome = ScriptedAdverts::NoFill;
  Show(heard);
  // The waits add up to 1.8, 2.2, 5.8, 6.3 and 66.3 seconds. The second load thus falls at 2
  // seconds and the third at 6, and with a limit of 3 none follows.
  for (const auto& [wait, loads] : {std::pair(1.8, 1), {0.4, 2}, {3.6, 2}, {0.5, 3}, {60, 3}}) {
    game.Seconds(wait);
    EXPECT_EQ(service.loads, loads) << wait;
  }
  // This text has "couldnt" where the one after failed displays has "couldn't", so the comparison
  // also tells which of the two ways led to the end.
  EXPECT_THAT(heard, testing::EndsWith("Ad from the AdUnit r couldnt be load."));
}

TEST_F(AdsLibrary, ALoadWithoutAnswerTimesOutButAShownAdvertDoesNot) {
  Show(heard);
  game.Seconds(29);
  EXPECT_EQ(heard, "");
  game.Seconds(2);
  EXPECT_THAT(heard, testing::EndsWith("Ad load process timeout."));

  std::string second;
  Show(second);
  // The load is answered, so its time limit no longer applies. A full minute later the advert is
  // still open and nothing more was heard.
  Tell({AdEvent::Loaded});
  game.Seconds(60);
  EXPECT_EQ(second, "1");
}

TEST_F(AdsLibrary, AfterADisplayFailureTheReloadedAdvertIsShownAndThreeEndIt) {
  Show(heard);
  // Each failed display loads again, and each load shows again: three shows and three times the
  // status 1. The next failure uses up the limit of 3.
  Tell({AdEvent::Loaded, AdEvent::DisplayFailed, AdEvent::Loaded, AdEvent::DisplayFailed, AdEvent::Loaded});
  EXPECT_EQ(service.shows, 3);
  EXPECT_EQ(heard, "111");
  Tell({AdEvent::DisplayFailed});
  EXPECT_THAT(heard, testing::EndsWith("Ad from the AdUnit r couldn't be load."));
}

TEST_F(AdsLibrary, ASecondAdvertEndsTheFirstAndNeitherGetsTheOthersReward) {
  Show(heard);
  Tell({AdEvent::Loaded});
  std::string second;
  Show(second);
  // The reward and the hiding arrive before the second advert has loaded and belong to the
  // replaced one, so neither subscriber hears them. Only the load counts for the second.
  Tell({AdEvent::ReceivedReward, AdEvent::Hidden, AdEvent::Loaded});
  // The events that follow come from a different unit, and the second advert must ignore them.
  service.lastUnit = "another";
  Tell({AdEvent::ReceivedReward, AdEvent::Hidden});
  game.Seconds(40);
  EXPECT_EQ(heard, "1.");
  EXPECT_EQ(second, "1");
}

TEST_F(AdsLibrary, NothingGoesOnAfterItsSubscriptionHasEnded) {
  Subscription advert = Show(heard);
  Tell({AdEvent::LoadFailed});
  // Ends while a retry is due in two seconds. Neither that load nor a show after the late event
  // may happen.
  advert.End();
  game.Seconds(40);
  Tell({AdEvent::Loaded});
  EXPECT_EQ(service.loads, 1);
  EXPECT_EQ(service.shows, 0);
}

TEST_F(AdsLibrary, ConsentIsAskedOnceAndOnlyWhereTheProviderDoesNot) {
  using enum ConsentFlowGeography;
  // The question is put only under Gdpr without a consent flow of the provider's own. Elsewhere
  // consent can be manual without being asked for, as in the first row.
  for (const auto& [geography, hasCmp, asks, isManual] :
       {std::tuple(Other, true, false, true), {Gdpr, true, false, false}, {Gdpr, false, true, true}}) {
    service.geography = geography;
    service.hasCmp = hasCmp;
    EXPECT_EQ(AdsManager::ShouldAskConsent(), asks);
    EXPECT_EQ(AdsManager::HasManualConsent(), isManual);
  }
  service.hasConsent = true;
  // The loop has left the service at Gdpr without its own flow, so the question is still open and
  // showing an advert takes the consent back.
  Show(heard);
  EXPECT_FALSE(service.hasConsent) << "he was never asked";

  std::vector<bool> told;
  AdsManager::ConsentChangedObservable() | Subscribe(lifetime, [&](bool consent) { told.push_back(consent); });
  AdsManager::SetUserConsent(false);
  // A refusal is an answer too, so the question does not come again.
  EXPECT_FALSE(AdsManager::ShouldAskConsent());
  EXPECT_EQ(game.Preferences().GetText("ConsentAppLovin"), "False");
  // One entry only: a new subscriber is not told the state from before.
  EXPECT_EQ(told, std::vector{false});
  game.ExpectError("CMP service is not supported");
  EXPECT_FALSE(AdsManager::ShowConsentNativePrompt());
}

TEST_F(AdsLibrary, ItsStartPreloadsAndStartsTheAttribution) {
  Engine::ShowLayout("services/providers");
  game.Seconds(19);
  const HouseAttribution& attribution = Single<HouseAttribution>();
  EXPECT_TRUE(attribution.starts.empty());
  service.OnInitialized.Next({});
  // The repeated signal must not start anything twice, hence the single load and the single start
  // below.
  service.OnInitialized.Next({});
  game.Seconds(5);
  EXPECT_TRUE(AdsManager::Initialized().Value());
  EXPECT_EQ(service.loads, 1);
  ASSERT_EQ(attribution.starts.size(), 1u);
  EXPECT_EQ(attribution.starts[0].appToken, "rezurivapp01");
  EXPECT_EQ(attribution.starts[0].environment, AttributionService::Environment::Production);
  EXPECT_EQ(attribution.starts[0].logLevel, AttributionService::LogLevel::Error);
  EXPECT_THAT(attribution.tokens.All(), testing::ElementsAre("appact"));
}

TEST_F(AdsLibrary, AStartThatComesTooLateLeavesAllOff) {
  Engine::ShowLayout("services/providers");
  game.ExpectError("timed out");
  // The wait for the provider ends between 19 seconds, where the test above still succeeds, and
  // these 21. A signal after that is ignored.
  game.Seconds(21);
  service.OnInitialized.Next({});
  EXPECT_FALSE(AdsManager::Initialized().Value());
  EXPECT_TRUE(Single<HouseAttribution>().starts.empty());
}

}  // namespace
}  // namespace Rurodoru
