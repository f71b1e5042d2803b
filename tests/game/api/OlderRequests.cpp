#include "game/api/OlderRequests.h"

#include <gtest/gtest.h>

#include <string>
#include <vector>

#include "engine/base/Log.h"
#include "game/api/ABTestingEvents.h"
#include "game/foundation/settings/API_CV_Info.h"
#include "game/services/Records.h"
#include "tests/support/GameTest.h"

namespace {

using State = APIResponse::State;

class OlderRequests : public testing::Test {
 protected:
  void Send(const std::string& name) {
    CV::API().Send(name, Engine::WebCall::Get("https://game.example/" + name),
                   [this](const APIResponse& response, const Parameters&) { responses.push_back(response); });
  }

  GameTest game;
  std::vector<APIResponse> responses;
};

TEST_F(OlderRequests, AnswerExactlyOnce) {
  game.Server().AnswerOnce("", "body");
  Send("ask");
  game.ExpectError("Double call to ask detected");
  Send("ask");
  game.Frames(3);
  ASSERT_EQ(responses.size(), 1u);
  EXPECT_EQ(responses[0].ResponseState, State::Ok);
  EXPECT_EQ(responses[0].ResponseMessage, "body");

  game.Server().AnswerOnce("", "details", 202);
  Send("ask");
  game.Frames(3);
  EXPECT_EQ(responses[1].ResponseState, State::HttpError);
  EXPECT_EQ(responses[1].ResponseCode, 202);

  game.Server().Answer("", "too late");
  game.Server().Hold();
  Send("ask");
  game.Seconds(19);
  game.Server().Release();
  game.Frames(3);
  ASSERT_EQ(responses.size(), 3u);
  EXPECT_EQ(responses[2].ResponseCode, 408);
  EXPECT_EQ(Single<AnalyticsService>().Last("Timeout")->Find("request")->Text(), "ask");
}

TEST_F(OlderRequests, APushTokenIsTakenBackAtEveryLogout) {
  game.Server().Answer("", R"({"status":1})");
  int unregistered = 0;
  CV::API().User.OnPushTokenUnregistered.Add([&] { ++unregistered; });
  for (const bool isInTuto : {false, true}) {
    Single<API_CV_Info>().IsInTuto = isInTuto;
    CV::API().User.UnregisterPushToken(42, "https://game.example/api", "token");
    game.Frames(6);
  }
  EXPECT_EQ(unregistered, 2);
  EXPECT_EQ(game.Server().Last("/device/update").url,
            "https://game.example/api/42/device/update/" + API_CV_Info::DeviceId() + "?access_token=token");
}

TEST_F(OlderRequests, FailWithoutTellingTheLogAToken) {
  struct Lines : Engine::LogListener {
    bool OnLine(const Engine::LogLine& line) override {
      all += line.text;
      return false;
    }
    std::string all;
  } const lines;
  Single<API_CV_Info>()._access_token = "secret";
  game.Server().Answer("/device/update", "", 500);
  game.ExpectError("access_token=***");
  game.ExpectError("HttpError: True");
  CV::API().User.RegisterPushToken("push");
  game.Frames(3);
  game.Server().Fail("/device/update");
  game.ExpectError("Network error in request");
  CV::API().User.RegisterPushToken("push");
  game.Frames(3);
  EXPECT_EQ(lines.all.find("secret"), std::string::npos);
}

TEST_F(OlderRequests, APasswordRequestTellsHowItEnded) {
  std::string heard;
  API_CV_USER& user = CV::API().User;
  user.OnPasswordRegen.Add([&] { heard += "done "; });
  user.OnPasswordRegenFailedWithInfos.Add([&] { heard += "explained "; });
  user.OnPasswordRegenFailed.Add([&] { heard += "failed "; });
  user.OnBadConnection.Add([&] { heard += "offline "; });
  const struct {
    const char* body;
    int status;
    const char* heard;
  } cases[] = {{R"({"status":1})", 200, "done "},
               {R"({"status":0})", 200, "done "},
               {"no JSON", 200, "failed "},
               {R"({"message":"unknown"})", 202, "explained "},
               {"", 500, "failed "}};
  game.Server().Answer("/ping", "");
  for (const auto& one : cases) {
    heard.clear();
    game.Server().AnswerOnce("/regenPassword", one.body, one.status);
    if (one.status == 500) game.ExpectError("HttpError: True");
    user.RegenPassword("ada@example");
    game.Frames(6);
    EXPECT_EQ(heard, one.heard) << one.status << " " << one.body;
  }
  EXPECT_EQ(game.Server().Last("/regenPassword").Field("regenEmail"), "ada@example");

  heard.clear();
  game.Server().Fail("/ping");
  game.ExpectError("No Internet");
  user.RegenPassword("ada@example");
  game.Frames(6);
  EXPECT_EQ(heard, "offline ");
  EXPECT_FALSE(Single<API_CV_Info>().internetReachable);
}

TEST(ABTesting, FollowsWhatTheServerSays) {
  GameTest game;
  ABTestingEvents& events = Single<ABTestingEvents>();
  events.Update({{"a", true}, {"b", true}, {"a", true}});
  events.Update({{"b", false}});
  events.Update({});
  EXPECT_EQ(events.Events().All(), std::vector<std::string>{"a"});
  EXPECT_TRUE(events.IsRegisteredToEvent("a"));
}

}  // namespace
