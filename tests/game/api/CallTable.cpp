#include "tests/game/api/CallTable.h"

#include <gtest/gtest.h>

#include "game/foundation/settings/API_CV_Info.h"
#include "game/world/AirlineInfo.h"
#include "tests/support/GameTest.h"
#include "tests/support/Replies.h"

std::string ReplyOf(const CallCase& call) {
  if (call.sample.empty()) return ReadSample("Envelope");
  return call.hasEnvelope ? ReadSampleInEnvelope(call.sample) : ReadSample(call.sample);
}

namespace {

// Below the player's own part of the address, without the token.
std::string Written(const Engine::ScriptedWebClient::Sent& sent) {
  std::string address = ReplaceAll(sent.url, "http://game.example/api/42", "");
  address = address.substr(0, address.rfind("access_token=") - 1);
  std::string written = (sent.method == Engine::HttpMethod::Get ? "GET " : "POST ") + address;
  const char* separator = " ";
  for (const auto& [name, value] : sent.form.fields) {
    written += separator + name + "=" + value;
    separator = "&";
  }
  return written;
}

}  // namespace

void CheckCalls(const std::vector<CallCase>& cases) {
  for (const CallCase& call : cases) {
    SCOPED_TRACE(call.asked);
    GameTest game;
    API_CV_Info& info = Single<API_CV_Info>();
    info.ROOT_URL = "http://game.example";
    info._id_player = 42;
    info._access_token = "secret";
    AirlineInfo::Airline airline;
    airline.profile = Make<AirlineInfo::Profile>();
    airline.profile->id = 42;
    Single<AirlineInfo>().RefreshAirlineInfo(airline);

    const std::string reply = ReplyOf(call);
    game.Server().Answer("", reply);
    bool answered = false;
    call.send([&] { answered = true; });
    game.Frames(3);
    ASSERT_FALSE(game.Server().All().empty());
    EXPECT_EQ(Written(game.Server().All().back()), call.asked);
    EXPECT_TRUE(answered);

    const auto differences = call.readStrictly(reply);
    EXPECT_TRUE(differences.Empty()) << call.sample << "\n" << differences.Text();
  }
}
