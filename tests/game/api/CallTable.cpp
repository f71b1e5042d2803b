/*
 * Runs a table of calls and compares what each one sends, and how the game behaves meanwhile, with
 * its row. CheckCalls sets up a game per case, sends twice, writes the request as text and lets
 * Signs put the observed behaviour into words. The sample that served as the reply is then read
 * strictly against its record.
 */
#include "tests/game/api/CallTable.h"

#include <gtest/gtest.h>

#include "game/api/Doors.h"
#include "game/foundation/settings/API_CV_Info.h"
#include "game/services/Records.h"
#include "game/world/AirlineInfo.h"
#include "game/world/ResourcesContainer.h"
#include "tests/support/GameTest.h"
#include "tests/support/Replies.h"

// Without a sample the bare envelope answers. A record that derives from the envelope gets its
// sample wrapped in one; others are sent as they are.
std::string ReplyOf(const CallCase& call) {
  if (call.sample.empty()) return ReadSample("Envelope");
  return call.hasEnvelope ? ReadSampleInEnvelope(call.sample) : ReadSample(call.sample);
}

namespace {

// Below the player's own part of the address, without the token.
std::string Written(const Engine::ScriptedWebClient::Sent& sent) {
  // Another airline's address doesn't match this prefix and stays whole in the row.
  std::string address = ReplaceAll(sent.url, "http://game.example/api/42", "");
  // Cuts at the last token, together with the ? or & before it: "/hub/sell?access_token=secret"
  // becomes "/hub/sell".
  address = address.substr(0, address.rfind("access_token=") - 1);
  std::string written = (sent.method == Engine::HttpMethod::Get ? "GET " : "POST ") + address;
  const char* separator = " ";
  for (const auto& [name, value] : sent.form.fields) {
    written += separator + name + "=" + value;
    separator = "&";
  }
  return written;
}

// What the game notices of a call's options.
class Signs : public Engine::LogListener {
 public:
  Signs() {
    Doors::StartLoading.Open(_lifetime, [this](Lifetime&, const std::string&) { _hasLoader = true; });
    Doors::CheckForAchievements.Open(_lifetime, [this](const auto&) { _checksObjectives = true; });
    Doors::CompleteFormForFunnel.Open(_lifetime, [this](Engine::WebForm&) { _tellsFunnel = true; });
  }

  bool OnLine(const Engine::LogLine& line) override {
    const std::vector<std::string> parts = Split(line.text, "Double call to ");
    // A guarded call logs its id when it is asked again too early, which gives the id in full.
    if (parts.size() > 1) _guardedId = Split(parts[1], " detected")[0];
    return parts.size() > 1;
  }

  std::string Row(bool hasEnvelope, bool wasSentTwice) const {
    std::string row;
    for (const auto& event : Single<AnalyticsService>().Events()) {
      // The last such event wins.
      if (event.name.starts_with("Requested_")) row = ReplaceAll(event.name, "Requested_", "");
    }
    if (!_guardedId.empty()) row = _guardedId;  // the names of events are cut short
    if (!_hasLoader) row += ", no loader";
    if (wasSentTwice) row += ", repeats";
    if (hasEnvelope && Single<ResourcesContainer>().Dollars.Value() == 0) row += ", no balances";
    if (hasEnvelope && !_checksObjectives) row += ", no objectives";
    if (_tellsFunnel) row += ", funnel";
    return row;
  }

 private:
  bool _hasLoader = false;
  std::string _guardedId;
  bool _checksObjectives = false;
  bool _tellsFunnel = false;
  // Declared last and so destroyed first: the doors close before the members that they write to
  // are gone.
  Lifetime _lifetime;
};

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
    // Any address is answered, so a wrong one shows up as a difference in the text below and not
    // as a missing reply.
    game.Server().Answer("", reply);
    bool answered = false;
    Signs signs;
    call.send([&] { answered = true; });
    const std::size_t sentOnce = game.Server().All().size();
    // Sent again before a frame has run, while the first is still under way. A guarded call drops
    // it; one that may repeat adds a request.
    call.send([] {});
    const bool wasSentTwice = game.Server().All().size() > sentOnce;
    game.Frames(3);
    // The next line takes the last request, which an empty list doesn't have.
    ASSERT_FALSE(game.Server().All().empty());
    EXPECT_EQ(Written(game.Server().All().back()), call.asked);
    EXPECT_TRUE(answered);
    EXPECT_EQ(signs.Row(call.hasEnvelope, wasSentTwice), call.row);

    const auto differences = call.readStrictly(reply);
    EXPECT_TRUE(differences.Empty()) << call.sample << "\n" << differences.Text();
  }
}
