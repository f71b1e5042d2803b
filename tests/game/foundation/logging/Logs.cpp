/*
 * Checks log output, channel settings and the masking of secrets. The first test writes through
 * several builders and then compares everything its listener collected in one go, so a silenced
 * write shows as a line that is absent. The other tests look up channels in the settings asset and
 * compare texts before and after masking.
 */
#include "game/foundation/logging/Logs.h"

#include "game/foundation/logging/LogsSettings.h"
#include "game/foundation/logging/WithoutSecrets.h"
#include "tests/support/GameTest.h"

namespace {

class Lines : public Engine::LogListener {
 public:
  bool OnLine(const Engine::LogLine& line) override {
    all.push_back(line.text);
    return true;
  }
  std::vector<std::string> all;
};

TEST(Logs, PrintWhatTheirChannelMay) {
  GameTest game;
  Lines lines;
  // The appended text stays in the builder, so the later write gives "a | b!". The exception
  // arrives as its bare what() text, without channel name or line end.
  const LogBuilder web = Logs::Web.Append("a").Separate().Append("b");
  web.Error().Write("!");
  Logs::Web.Warning().Write("only this");
  Logs::Web.Assert().Write("never");
  Logs::Web.Exception(std::runtime_error("why")).Write("not this");
  LogBuilder("CV.Unknown").Error().Write("silent");
  EXPECT_EQ(lines.all, (std::vector<std::string>{"[Web]: a | b!\n", "[Web]: only this\n", "why"}));
}

TEST(Logs, EachChannelHasItsSettings) {
  GameTest game;
  const auto* settings = Engine::FindAsset<LogsSettings>("settings/logs");
  ASSERT_TRUE(settings);
  for (const char* key : {"CV.AccessToken", "CV.WebRelease", "Zeduzoda.Singleton", "Vidozezav.Debug"}) {
    ASSERT_TRUE(settings->Find(key)) << key;
    EXPECT_TRUE(
        LogDisplayabilityExtensions::HasFlagFast(settings->Find(key)->Displayability, LogDisplayability::ErrorRelease));
  }
}

TEST(Secrets, AreMaskedWhereverTheyStand) {
  // A plain value ends at &, # or <, while a quoted one may hold spaces. An empty value is masked
  // too, but a name without a value of its own, as in grant_type=refresh_token, stays.
  const std::pair<const char*, const char*> cases[] = {
      {"https://x/a?id=1&access_token=s3&b=2#end", "https://x/a?id=1&access_token=***&b=2#end"},
      {"<p>No /t?client_secret=s1&amp;refresh_token=s2</p>", "<p>No /t?client_secret=***&amp;refresh_token=***</p>"},
      {R"({"access_token": "s 3","expires_in":1})", R"({"access_token": "***","expires_in":1})"},
      {"next=%2Fa%3Faccess_token%3Ds3", "next=%2Fa%3Faccess_token%3D***"},
      {"grant_type=refresh_token&password=", "grant_type=refresh_token&password=***"},
      {"No 'refresh_token' found. Wrong password: again", "No 'refresh_token' found. Wrong password: again"},
  };
  for (const auto& [text, masked] : cases) EXPECT_EQ(WithoutSecrets(text), masked);
  // Here the whole field goes, and the question mark with it when no field is left.
  EXPECT_EQ(WithoutSecretFields("https://x/a?access_token=s&b=2#c"), "https://x/a?b=2#c");
  EXPECT_EQ(WithoutSecretFields("https://x/a?access_token=s"), "https://x/a");
}

}  // namespace
