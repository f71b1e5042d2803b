#include "game/api/LiveryApp.h"

#include <gtest/gtest.h>

#include "engine/reflect/Json.h"
#include "game/foundation/settings/ConnectionSettings.h"
#include "game/foundation/text/Secrets.h"
#include "game/world/records/Account.h"
#include "tests/support/GameTest.h"

namespace {

class Lines : public Engine::LogListener {
 public:
  bool OnLine(const Engine::LogLine& line) override {
    all += line.text;
    return false;
  }
  std::string all;
};

TEST(LiveryApp, StartsLoggedInAndTellsNobodyElse) {
  GameTest game;
  const std::string app = Single<ConnectionSettings>().liveryAppPackage;
  ExternalAppDeepLinkingManager::OpenVazirudoz();
  EXPECT_EQ(game.Device().storePages, std::vector{app});
  EXPECT_TRUE(game.Device().openedApps.empty());

  APIJSON::USER::AuthenticatedUser user;
  user.access_token = "secret";
  APIJSON::USER::AuthenticatedUser::SetInstance(user);
  game.Device().installedApps = {app};
  const Lines lines;
  ExternalAppDeepLinkingManager::OpenVazirudoz();
  ASSERT_EQ(game.Device().openedApps.size(), 1u);
  const auto& [opened, link] = game.Device().openedApps[0];
  EXPECT_EQ(opened, app);
  const std::string prefix = "cvVazirudoz://loginInfos=";
  ASSERT_TRUE(link.starts_with(prefix));
  const std::string login = CVTools::Base64Decode(link.substr(prefix.size()));
  EXPECT_EQ(Engine::FromJson<APIJSON::USER::AuthenticatedUser>(login).access_token, "secret");
  EXPECT_EQ(lines.all.find(link.substr(prefix.size())), std::string::npos);
}

TEST(OtherApps, ThatAreMissingLeadToTheirStorePage) {
  GameTest game;
  game.ExpectError("Intent failed");
  ExternalAppDeepLinkingManager::OpenExternalApp("com.example.other", "other://x",
                                                 "market://details?id=com.example.other");
  EXPECT_EQ(game.Device().storePages, std::vector<std::string>{"com.example.other"});
  ExternalAppDeepLinkingManager::OpenApp("https://example.org/a?access_token=secret");
  EXPECT_EQ(game.Device().openedAddresses, std::vector<std::string>{"https://example.org/a"});
}

}  // namespace
