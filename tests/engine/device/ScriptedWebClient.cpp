/*
 * Checks the web client that answers from a script instead of a network. Tests register answers by
 * a part of the address, send calls, and call Poll, which is when requests get done. Sent calls
 * are recorded and can be counted and taken apart.
 */
#include "engine/device/ScriptedWebClient.h"

#include <gtest/gtest.h>

#include "tests/engine/device/ExpectedErrors.h"

using namespace Engine;

TEST(ScriptedWebClient, AnswersOnTheChosenFrame) {
  ScriptedWebClient web;
  web.Answer("/hub/buy", "bought");
  // Holding "/hub" also covers "/hub/buy". Release alone finishes nothing; the next Poll does.
  web.Hold("/hub");
  const auto request = web.Send(WebCall::Post("https://x/api/7/hub/buy?access_token=t", WebForm().Add("iata", "CDG")));
  web.Poll();
  EXPECT_FALSE(request->IsDone());
  web.Release();
  EXPECT_FALSE(request->IsDone());
  web.Poll();
  EXPECT_EQ(request->Body(), "bought");

  EXPECT_EQ(web.Count("/hub/buy"), 1);
  const auto& sent = web.Last("/hub/buy");
  EXPECT_EQ(sent.path, "/api/7/hub/buy");
  EXPECT_EQ(sent.Query("access_token"), "t");
  EXPECT_EQ(sent.Field("iata"), "CDG");
}

TEST(ScriptedWebClient, PicksTheAnswerThatWasMeant) {
  ScriptedWebClient web;
  const auto body = [&](const char* url) {
    const auto request = web.Send(WebCall::Get(url));
    web.Poll();
    return request->Succeeded() ? request->Body() : "status " + std::to_string(request->Status());
  };
  web.Answer("/a", "old");
  web.Answer("/a", "new");
  web.Answer("", "anything");
  // Answers for one time go first, in the order given. Then the newest lasting one counts, and
  // "/a" wins over the empty pattern, though that came later.
  web.AnswerOnce("/a", "first");
  web.FailOnce("/a", WebResult::HttpError);
  EXPECT_EQ(body("/a"), "first");
  EXPECT_EQ(body("/a"), "status 500");
  EXPECT_EQ(body("/a"), "new");
  EXPECT_EQ(body("/b"), "anything");
}

TEST(ScriptedWebClient, ComplainsAboutTheUnexpected) {
  ScriptedWebClient web;
  ExpectedErrors errors;
  const auto request = web.Send(WebCall::Get("/forgotten"));
  const auto cancelled = web.Send(WebCall::Get("/cancelled"));
  cancelled->Cancel();
  web.Poll();
  EXPECT_EQ(request->Status(), 404);
  // The cancelled call has no answer either, but isn't complained about.
  EXPECT_EQ(errors.texts, std::vector<std::string>{"No answer was given for /forgotten"});
}
