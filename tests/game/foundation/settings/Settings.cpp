/*
 * Checks the settings for talking to the server: the shape of the built-in values, the refusal of
 * incomplete setting files, the building of request addresses, and how the speed multiplier
 * decides the kind of server. The last two work on the shared API_CV_Info, so its fields are set
 * before each call that reads them.
 */
#include <fstream>
#include <regex>

#include "game/foundation/settings/API_CV_Info.h"
#include "game/foundation/settings/ConnectionSettings.h"
#include "tests/support/GameTest.h"

namespace {

TEST(ConnectionSettings, HaveTheFormsThatBothSidesExpect) {
  const ConnectionSettings settings;
  const std::vector<std::pair<std::string, std::string>> forms = {
      {settings.clientId, "[0-9]_[a-z0-9]{50}"},
      {settings.clientSecret, "[a-z0-9]{50}"},
      {settings.requestSigningText, "[0-9A-F]{29}"},
      {settings.passwordSigningText, "[A-Za-z0-9]{31}"},
      {settings.liverySigningText, "[A-Za-z0-9]{12}:"},
      {settings.prodServerKey, "[0-9A-F]{64}"},
      {settings.preprodServerKey, "[0-9A-F]{64}"},
      {settings.loginPassPhrase, "[A-Za-z0-9.]{15}"},
      {settings.loginVector, "[a-z0-9]{16}"},
      {settings.guestMailDomain, ".*ridiridoguest.*"},
      {settings.proServerAddress, R"((\d{1,3}\.){3}\d{1,3}\b.*)"},
      {settings.magnateServerAddress, R"((\d{1,3}\.){3}\d{1,3}\b.*/magnate)"},
  };
  // regex_match has to cover the whole value, so a stray space or a missing character fails unless
  // the form allows for it.
  for (const auto& [value, form] : forms) EXPECT_TRUE(std::regex_match(value, std::regex(form))) << value;
}

TEST(ConnectionSettings, MustAllBeThere) {
  const Engine::TemporaryFolder folder;
  // The temporary stream closes at the end of the statement, so the text is on disk before the
  // constructor reads it.
  std::ofstream(folder / "one.txt") << "clientId = 1\n";
  EXPECT_THROW(ConnectionSettings(folder / "one.txt"), std::runtime_error);
  std::ofstream(folder / "unknown.txt") << "clientid = 1\n";
  EXPECT_THROW(ConnectionSettings(folder / "unknown.txt"), std::runtime_error);
}

// The airline comes from API_CV_Info unless a second argument names one. Slashes in the path stay,
// while # becomes %23 and a space %20. A path that already has a query gets the token after &
// instead of ?, and an empty token still leaves its parameter in place.
TEST(MakeURL, HasAirlinePathAndToken) {
  GameTest game;
  auto& info = Single<API_CV_Info>();
  info.ROOT_URL = "http://127.0.0.1:1/pro";
  info._id_player = 42;
  EXPECT_EQ(APIHandler::MakeURL("/hub/buy"), "http://127.0.0.1:1/pro/api/42/hub/buy?access_token=");
  info._access_token = "t";
  EXPECT_EQ(APIHandler::MakeURL("/line/#12 x", 7), "http://127.0.0.1:1/pro/api/7/line/%2312%20x?access_token=t");
  EXPECT_EQ(APIHandler::MakeURL("/loading/1?deviceId=abc"),
            "http://127.0.0.1:1/pro/api/42/loading/1?deviceId=abc&access_token=t");
}

TEST(API_CV_Info, TellsTheServerKindByItsSpeed) {
  GameTest game;
  auto& info = Single<API_CV_Info>();
  info.SetMultiplier(7);
  EXPECT_TRUE(API_CV_Info::IsSpeed());
  EXPECT_EQ(API_CV_Info::GetCurrentServerName(), "Magnate");
  info.SetMultiplier(1);
  EXPECT_FALSE(API_CV_Info::IsSpeed());
}

}  // namespace
