#include "game/foundation/logging/Logs.h"

#include "game/foundation/logging/LogsSettings.h"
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

}  // namespace
