/*
 * Checks what calls do with a reply, or instead of sending, before their subscriber hears of it:
 * filling containers, holding back requests and letting doors change a form. The fixture's
 * Answered scripts a reply, subscribes and runs the frames, and the tests then read the shared
 * containers and settings. Some tests open doors first, since these are consulted during the call.
 */
#include <gtest/gtest.h>

#include <string>
#include <vector>

#include "game/api/AgendaCalls.h"
#include "game/api/Doors.h"
#include "game/api/DuvCalls.h"
#include "game/api/EventCalls.h"
#include "game/api/LoadingCalls.h"
#include "game/foundation/settings/API_CV_Info.h"
#include "game/foundation/storage/StoredPreferences.h"
#include "game/services/Records.h"
#include "game/world/AirlineInfo.h"
#include "game/world/DataContainer.h"
#include "game/world/LoadingContainer.h"
#include "game/world/UserInfoContainer.h"
#include "tests/support/GameTest.h"

using namespace Api;

// What calls do with their replies before anybody hears of them.
namespace {

class CallSteps : public testing::Test {
 protected:
  // Tells whether the call brought a value within three frames. An error is swallowed and gives
  // false, just as a call that was never sent does; tests that must tell the two apart count the
  // requests.
  template <class T>
  bool Answered(const Observable<T>& call, const std::string& path, const std::string& reply, int status = 200) {
    game.Server().Answer(path, reply, status);
    bool answered = false;
    call.Subscribe([&] { answered = true; }, [](const std::exception_ptr&) {});
    game.Frames(3);
    return answered;
  }

  GameTest game;
  // Declared after the game, so it ends first and closes the doors while the game still exists.
  Lifetime lifetime;
};

TEST_F(CallSteps, TheFirstPayloadSpreadsOverTheContainers) {
  Single<API_CV_Info>()._id_player = 42;
  ASSERT_TRUE(Answered(LoadingCalls::Loading1(), "/loading/1", R"({
      "status": 1, "irlDateTime": {"date": "2024-03-05 10:00:00"}, "stepTuto": {"status": 1}, "rankingMagnate": true,
      "profile": {"id": 42, "maxStars": 4}, "list": [{"id": 5}], "lineDistance": {"airlineTotal": 900}})"));
  EXPECT_EQ(Single<AirlineInfo>().MaxStars(), 4);
  EXPECT_EQ(Single<AirlineInfo>().RouteKm(), 900);
  EXPECT_EQ(Single<DataContainer>().DeliveryList().Count(), 1u);
  // Ten o'clock on 5 March 2024, read as UTC, in seconds since 1970.
  EXPECT_EQ(CVPlayerPrefs::LastAirlineCall(), "1709632800");
  EXPECT_TRUE(Single<API_CV_Info>().IsInTuto);
  EXPECT_TRUE(Single<UserInfoContainer>().PremiumStatus());
  EXPECT_FALSE(API_CV_Info::IsRankingAvailable()) << "only Magnate has seasons";
  EXPECT_EQ(Single<AnalyticsService>().Last("Mode_Pro")->Find("maxStars")->Text(), "4");

  // An empty status ends the tutorial, but must leave alone what the first payload said about
  // premium.
  LoadingCalls::UpdateTutorialStatus({});
  EXPECT_FALSE(Single<API_CV_Info>().IsInTuto);
  EXPECT_TRUE(Single<UserInfoContainer>().PremiumStatus()) << "the end of the tutorial says nothing about it";
  ASSERT_TRUE(Answered(LoadingCalls::Loading2(), "/loading/2", R"({"status":1,"premium":{"status":3}})"));
  EXPECT_FALSE(Single<UserInfoContainer>().PremiumStatus());
}

TEST_F(CallSteps, HubsThatAreAllNormalAreShownOnTheMap) {
  // Starts from false so that the change below can be seen. One hub with "s":2 among two is enough
  // to keep it false; a list whose hub has no such mark turns it on.
  SettingsPlayerPrefs::EnableUnfrozenHubsSettings.SetValue(false);
  ASSERT_TRUE(Answered(DuvCalls::Hubs(), "/duv/hub", R"({"status":1,"hubList":[{"id":1},{"id":2,"s":2}]})"));
  EXPECT_FALSE(SettingsPlayerPrefs::EnableUnfrozenHubsSettings.Value());
  ASSERT_TRUE(Answered(DuvCalls::Hubs(), "/duv/hub", R"({"status":1,"hubList":[{"id":1}]})"));
  EXPECT_TRUE(SettingsPlayerPrefs::EnableUnfrozenHubsSettings.Value());
}

TEST_F(CallSteps, TheWaitingListIsAskedOnceASecond) {
  // The call returns an optional: nothing is there when the last request is less than a second
  // old. After 0.5 seconds it is empty, after 0.5 + 0.7 = 1.2 it is filled again.
  EXPECT_TRUE(EventCalls::EventList());
  game.Seconds(0.5);
  EXPECT_FALSE(EventCalls::EventList());
  game.Seconds(0.7);
  EXPECT_TRUE(EventCalls::EventList());
}

TEST_F(CallSteps, AFunnelChoosesWhatIsValidated) {
  int next = 0, restarted = 0;
  // The funnel's events replace those that the caller passes: 4 and 9 go in, 7 and 8 are sent.
  Doors::EventsThatFunnelValidates.Open(lifetime, [] { return std::vector<int>{7, 8}; });
  Doors::CompleteFormForFunnel.Open(lifetime, [](Engine::WebForm& form) { form.Add("stepId", "3"); });
  Doors::NextFunnelStep.Open(lifetime, [&] { ++next; });
  Doors::RestartFunnelStep.Open(lifetime, [&] { ++restarted; });
  EXPECT_TRUE(Answered(EventCalls::Validate({4, 9}), "/event/validate", R"({"status":1,"eventIds":[7,8]})"));
  EXPECT_EQ(game.Server().Last("/event/validate").Fields("eventId[]"), (std::vector<std::string>{"7", "8"}));
  EXPECT_EQ(game.Server().Last("/event/validate").Field("stepId"), "3");
  EXPECT_EQ(next, 1);
  // Status 0 is a failure, so the subscriber gets no value and the funnel repeats its step instead
  // of moving on.
  EXPECT_FALSE(Answered(EventCalls::Validate({4}), "/event/validate", R"({"status":0})"));
  EXPECT_EQ(restarted, 1);
}

TEST_F(CallSteps, ObjectivesAreAskedForWhenTheyMatter) {
  Single<API_CV_Info>().IsInTuto = true;
  EXPECT_FALSE(Answered(AgendaCalls::ObjectiveList(true), "/agenda", R"({"status":1})"));
  // Only one name has an objective. The sponsorship route isn't it, so nothing is sent, which the
  // count of 0 confirms together with the list held back by the tutorial.
  Doors::AgendaHasObjective.Open(lifetime, [](std::string_view name) { return name == "workshop_dashboard"; });
  EXPECT_FALSE(Answered(AgendaCalls::RouteIfNeeded("sponsorship_dashboard"), "/agenda", R"({"status":1})"));
  EXPECT_EQ(game.Server().Count("/agenda"), 0);
  // The door knows "workshop_dashboard" alone, so this request goes out only because the shop's
  // call name is translated to it.
  EXPECT_TRUE(Answered(AgendaCalls::RouteIfNeeded("cv_api_shop_workshopofferlist"), "/agenda", R"({"status":1})"));
}

}  // namespace
