/*
 * Plays adverts on a home screen and pins down what a subscriber hears from the request to the
 * end. Show lays out a button with an AdsDisplayer, subscribes to it and gathers the run in heard,
 * so that a whole course is compared as one string such as "146.". Some tests use the house
 * provider, whose supply can be made to fail; others put ScriptedAdverts in its place and steer
 * it. Around that string they check consent, the loader, the back key and the log sent to the
 * server.
 */
#include "game/foundation/settings/API_CV_Info.h"
#include "game/foundation/text/Texts.h"
#include "game/services/Records.h"
#include "game/services/providers/HouseAdverts.h"
#include "game/ui/adverts/AdsDisplayer.h"
#include "game/ui/dialogs/Loader.h"
#include "game/ui/home/AndroidExit.h"
#include "tests/game/ui/home/HomeScreens.h"
#include "tests/support/ScriptedAdverts.h"

namespace {

namespace AdsManager = Rurodoru::AdsManager;

struct Adverts : testing::Test, HomeScreens {
  Adverts() {
    // The address and the answer to the log are in place before the home is shown, so that nothing
    // is requested without them.
    Single<API_CV_Info>().ROOT_URL = "http://game";
    game.Server().Answer("/videoLog", R"({"status":1})");
    ShowHome();
  }
  void StartProviders() {
    Engine::ShowLayout("services/providers");
    game.Seconds(1);
  }
  // What is heard: the statuses as digits, then "." or "!".
  Subscription Show(const std::string& tag = "test", const std::string& unit = "services/adverts/rewarded") {
    // Without this a "!" left by an earlier round would let the next one pass in the test of
    // failures.
    heard.clear();
    Object& button =
        game.ShowWritten(Format(R"(<object><AdsDisplayer adUnit="{0}" webLogTag="{1}"/></object>)", unit, tag));
    // The back key must already work when the end reaches the subscriber; if it doesn't, "still
    // deaf" lands in heard and spoils the comparison.
    const auto end = [this](const char* mark) { heard += AndroidExit::BackButtonDisabled() ? "still deaf" : mark; };
    return button.Require<AdsDisplayer>().Show().Subscribe(
        lifetime, [this](const Rurodoru::AdResponse& step) { heard += WriteNumber(static_cast<int>(step.Status)); },
        [end](const std::exception_ptr& error) {
          // The mark is written before the popup opens, so the state of the back key is the one
          // the advert left.
          end("!");
          AdsErrorHandler::DisplayErrorPopup(error);
        },
        [end] { end("."); });
  }

  std::string heard;
  // Declared after heard and so destroyed before it: the subscriptions bound to it write into that
  // string.
  Lifetime lifetime;
};

TEST_F(Adverts, TheFirstOneAsksForConsentAndShowsWhateverTheAnswer) {
  StartProviders();
  Show();
  // Back doesn't get past the question: Validate is still there a second later, and disabled until
  // an answer is chosen.
  game.Seconds(1).BackNow().Seconds(1).SavePicture("adverts-consent");
  EXPECT_EQ(Engine::FindTarget("Validate").problem, "disabled");
  EXPECT_FALSE(LoaderUtil::AnyLoading());
  // The later tap replaces the earlier one, so the answer given is a refusal, and the advert comes
  // all the same.
  game.Tap("Accept").Tap("Refuse").Tap("Validate").WaitFor("Advertisement");
  EXPECT_FALSE(AdsManager::HasUserGivenHisConsent());
  EXPECT_EQ(Single<AnalyticsService>().Last("gdpr_applovin")->Find("accepted")->Text(), "False");

  game.Seconds(2);
  EXPECT_FALSE(CanRead("Skip"));
  game.Tap("Skip").Seconds(1.5);
  EXPECT_EQ(heard, "146.");
  EXPECT_EQ(game.Server().Last("/videoLog").Field("partner"), "house");
  EXPECT_EQ(game.Server().Last("/videoLog").Field("fromWhere"), "test");
  // The second advert comes without a tap on the consent dialog, since the answer is kept.
  Show();
  game.WaitFor("Advertisement");
}

TEST_F(Adverts, TheHousesOwnRewardsTenWatchedSecondsAndKeepsItsLoaderForAnyTime) {
  Show(" ");
  game.Seconds(5).SavePicture("adverts-house").Tap("AdvertPicture");
  game.Game().SetFocus(false);
  // Time without focus doesn't count as watched: 5 seconds before and 30 away still leave "145",
  // and the 7 comes after the focus is back.
  game.Seconds(30);
  EXPECT_EQ(heard, "145");
  game.Game().SetFocus(true);
  game.WaitFor("Reward earned").BackNow().Seconds(1).SavePicture("adverts-earned");
  // Back doesn't close the earned advert. The loader stays until CloseAdvert is tapped, however
  // long that takes.
  EXPECT_TRUE(LoaderUtil::AnyLoading());
  EXPECT_TRUE(game.Device().openedAddresses.empty());
  game.Tap("CloseAdvert").Seconds(2);
  EXPECT_EQ(heard, "14576.");
  EXPECT_FALSE(LoaderUtil::AnyLoading());
  EXPECT_EQ(game.Server().Count("/videoLog"), 0) << "its tag is blank";
}

TEST_F(Adverts, AnInterstitialLastsThreeSeconds) {
  // The asset file "test" and the unit's name "between" make up the address "test/between" used
  // below.
  game.AddAsset("test", R"(<assets><InterstitialAdUnit name="between" androidId="i"/></assets>)");
  Show("test", "test/between");
  game.Seconds(3.5);
  EXPECT_FALSE(CanRead("Reward earned"));
  game.TapNow("CloseAdvert").Frames(2);
  EXPECT_EQ(heard, "16.");
}

TEST_F(Adverts, EachFailureHasItsWords) {
  using enum HouseAdverts::Supply;
  const std::string noVideo = Translation("MenuRoot/ErrorPopup/AdError");
  for (const auto& [supply, words] : {std::pair<HouseAdverts::Supply, std::string>(NoFill, noVideo),
                                      {Broken, noVideo},
                                      {Hang, Translation("BaseTranslation/LostConnection")}}) {
    Single<HouseAdverts>().SetSupply(supply);
    Show();
    // The 31 seconds are for Hang, which gives no answer and has to run out of time before its
    // words appear.
    game.Seconds(31).WaitFor(words).Back().Seconds(1);
    EXPECT_TRUE(heard.ends_with("!")) << heard;
    EXPECT_FALSE(CanRead(words));
  }
  AdsErrorHandler::DisplayErrorPopup(std::make_exception_ptr(Rurodoru::AdLoadingFailedException("r", {})));
  // An exception of another type shows its own message and is logged too, so the error is
  // announced before the call.
  game.WaitFor(noVideo).Back().Seconds(1).ExpectError("Out of film");
  AdsErrorHandler::DisplayErrorPopup(std::make_exception_ptr(std::runtime_error("Out of film")));
  game.WaitFor("Out of film");
  EXPECT_EQ(game.Server().Count("/videoLog"), 0);
}

TEST_F(Adverts, LoaderAndBackKeyAreFreedWhenTheLastSubscriberGoes) {
  // The advert doesn't end by itself here, so the loader and the back key are freed by the ended
  // subscription and not by a completion.
  ScriptedAdverts::Use().outcome = ScriptedAdverts::ByHand;
  Show();
  Subscription second = Show();
  game.Seconds(1);
  EXPECT_TRUE(AndroidExit::BackButtonDisabled() && LoaderUtil::AnyLoading());
  second.End();
  game.Seconds(1);
  EXPECT_FALSE(AndroidExit::BackButtonDisabled() || LoaderUtil::AnyLoading());
}

TEST_F(Adverts, TheSettingsAskAgainOrLetTheProviderAsk) {
  ScriptedAdverts& service = ScriptedAdverts::Use();
  game.Tap("Settings").Player().ScrollTo("AdvertsConsent");
  game.Tap("AdvertsConsent").Tap("Accept").Tap("Validate").Seconds(1).SavePicture("adverts-settings");
  EXPECT_TRUE(service.hasConsent);

  // Where the provider has a consent form of its own for this geography, that form is shown and
  // the game's dialog with Validate stays away.
  service.geography = Rurodoru::ConsentFlowGeography::Gdpr;
  service.hasCmp = true;
  game.Tap("AdvertsConsent").Seconds(1);
  EXPECT_EQ(service.formsShown, 1);
  EXPECT_FALSE(CanRead("Validate"));
}

TEST_F(Adverts, TheDebuggerListsTheUnitsAndChoosesHowLoadsGo) {
  StartProviders();
  AdsManager::ShowDebugger();
  game.WaitFor("house-rewarded (rewarded): ready")
      .Tap("No answer")
      .WaitFor("not loaded")
      .SavePicture("adverts-debugger");
  EXPECT_EQ(Single<HouseAdverts>().CurrentSupply().Value(), HouseAdverts::Supply::Hang);
  game.Tap("Close").WaitUntilGone("No answer");
}

}  // namespace
