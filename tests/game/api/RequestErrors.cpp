#include "game/api/RequestErrors.h"

#include <gtest/gtest.h>

#include <string>
#include <vector>

#include "game/api/CallTemplate.h"
#include "game/api/Doors.h"
#include "game/api/IdValuePayload.h"
#include "game/foundation/settings/API_CV_Info.h"
#include "game/foundation/text/Texts.h"
#include "game/services/Records.h"
#include "tests/support/GameTest.h"

using namespace Api;
using namespace Api::WebRequest;

namespace {

template <class E>
std::exception_ptr ErrorOf(const E& error) {
  return std::make_exception_ptr(error);
}

std::string TextOf(const std::exception_ptr& error) { return GetErrorMessage(error).ToString(); }

BaseMessage Refusal(int code, const std::string& message = "", const std::string& fullMessage = "") {
  BaseMessage reply;
  reply.errorCode = code;
  reply.message = message;
  reply.fullErrorMessage = fullMessage;
  return reply;
}

TEST(RequestErrors, HaveTheTextThatHelpsMost) {
  GameTest game;
  const std::string generic = Translation("BaseTranslation/GenericErrorMessage");
  const std::string url = "https://game.example";
  EXPECT_EQ(TextOf(ErrorOf(HttpException(R"({"errorCode":500})", 502, url))), Translation("HttpError/500"));
  EXPECT_EQ(TextOf(ErrorOf(HttpException("<html>", 404, url))), generic);
  EXPECT_EQ(TextOf(ErrorOf(HttpException("403", 403, url))), Translation("HttpError/403"));
  EXPECT_EQ(TextOf(ErrorOf(ApiException(Refusal(500, "Ignored")))), Translation("HttpError/500"));
  EXPECT_EQ(TextOf(ErrorOf(ApiException(Refusal(7, "No money")))), "No money");
  EXPECT_EQ(TextOf(ErrorOf(ApiException(Refusal(7, "No money", "You need more money")))), "You need more money");
  EXPECT_EQ(TextOf(ErrorOf(ApiException(Refusal(7, "42")))), Translation("Start/UnknownError") + ": 7");
  EXPECT_EQ(TextOf(ErrorOf(ApiException(Refusal(7)))), generic + " - 7");
  EXPECT_EQ(TextOf(ErrorOf(InvalidTokenException())), Translation("MenuRoot/ErrorPopup/SessionExpired"));
  EXPECT_EQ(TextOf(ErrorOf(ConnectionLost("transfer closed"))), Translation("BaseTranslation/LostConnection"));
}

TEST(RequestErrors, KnowWhetherANewTokenHelps) {
  GameTest game;
  const auto helps = [](int code) {
    return UnauthorizedException(Format("{\"errorCode\":{0}}", code)).IsRefreshTokenRelatedException();
  };
  for (const int code : {10, 3001, 3002, 3003, 3004, 3007, 3008, 3011, 3012, 3013, 3015, 3100})
    EXPECT_FALSE(helps(code));
  for (const int code : {11, 3005, 3006, 3009, 3010, 3014, 3016}) EXPECT_TRUE(helps(code));
  EXPECT_TRUE(UnauthorizedException("{}").IsRefreshTokenRelatedException());
  EXPECT_TRUE(IsInvalidGrant(3017));
  EXPECT_FALSE(IsInvalidGrant(3010));
}

TEST(RequestErrors, EndInTheDialogThatFits) {
  GameTest game;
  Lifetime lifetime;
  std::vector<RequestDialog> dialogs;
  std::vector<int> loggedOut;
  Doors::ShowRequestDialog.Open(lifetime, [&](const RequestDialog& dialog) { dialogs.push_back(dialog); });
  Doors::Logout.Open(lifetime, [&](const Doors::LogoutOrder& order) { loggedOut.push_back(order.airlineId); });
  Single<API_CV_Info>()._id_player = 42;
  game.ExpectError("No 'refresh_token' parameter found");
  game.ExpectError(Translation("MenuRoot/ErrorPopup/SessionExpired"));

  HandleDefaultError(ErrorOf(InvalidTokenException()));
  dialogs.back().onButton();
  EXPECT_EQ(loggedOut, std::vector<int>{42});
  EXPECT_FALSE(dialogs.back().canBeLeft);

  game.ExpectError("The server are in maintenance");
  HandleDefaultError(ErrorOf(MaintenanceException({})));
  dialogs.back().onClosed();
  EXPECT_TRUE(game.Game().Quitting());

  game.ExpectError("not handled!");
  game.ExpectError(Translation("Start/UnknownError"));
  HandleDefaultError(ErrorOf(std::logic_error("Strange")));

  game.ExpectError("Step");
  game.ExpectError("");  // the report itself has no text
  HandleDefaultError(ErrorOf(ApiException(Refusal(180007, "Step"))));
  EXPECT_EQ(Single<CrashReporter>().Exceptions().size(), 1u);
  EXPECT_EQ(dialogs.size(), 4u);
}

TEST(CallTemplate, WritesArgumentsIntoTheirPlaces) {
  const CallArguments arguments{7, std::string("a/b ü&c"), std::string(), std::vector<int>{3, 8}, -1, true, 2.5F, 0};
  const std::pair<const char*, const char*> addresses[] = {
      {"/hub/{0}/x", "/hub/7/x"},
      {"/a/{1}/", "/a/a%2Fb%20%C3%BC%26c/"},
      {"/a/{2|}", "/a"},
      {"/a/{4|null}/{0}", "/a/null/7"},
      {"/a/{7|}", "/a/0"},
      {"/a/{7+}", "/a"},
      {"/a?b={2|}&c={4|}&d={0}&e[]={3}", "/a?d=7&e[]=3&e[]=8"},
  };
  for (const auto& [text, written] : addresses) EXPECT_EQ(CallTemplate(text).WriteAddress(arguments), written);

  using Fields = Engine::UrlFields;
  EXPECT_EQ(
      CallTemplate("a={1}&n={2|default}&b={5}&c={5:True}&d={5:1}&e={6}&f=x").WriteFields(arguments),
      (Fields{{"a", "a/b ü&c"}, {"n", "default"}, {"b", "true"}, {"c", "True"}, {"d", "1"}, {"e", "2.5"}, {"f", "x"}}));
  EXPECT_EQ(CallTemplate("i[#]={3}&j={3.1}").WriteFields(arguments),
            (Fields{{"i[0]", "3"}, {"i[1]", "8"}, {"j", "8"}}));
}

TEST(IdValuePayload, IsAMapOfIds) {
  using Element = IdValuePayloadElement<std::int64_t>;
  EXPECT_EQ(IdValueArrayPayloadFormatter<std::int64_t>({}).GetForm(), "{}");
  EXPECT_EQ(IdValueArrayPayloadFormatter(std::vector{Element(12, 500), Element(7, 0)}).GetForm(),
            R"({"12":500,"7":0})");
}

TEST(CallTemplates, AreCheckedMarkByMark) {
  EXPECT_TRUE(CallTemplate::Fits("/a/{0|none}?b={1:True}&c={0.2}&d={0,}&e={0+}", {false, true}));
  for (const char* text : {"{2}", "{0", "0}", "{}", "{x}", "{0:1}", "{1:true}", "{0.}", "{0?}", "{0{1}}"}) {
    EXPECT_FALSE(CallTemplate::Fits(text, {false, true})) << text;
  }
}

TEST(RequestErrors, KeepNoSecretAndNoWholePage) {
  GameTest game;
  const HttpException page("No /a?access_token=s3cret here" + std::string(5000, '.'), 502, "/a?access_token=s3cret");
  const UnauthorizedException refusal(R"({"fullErrorMessage":"/t?client_secret=s3cret is wrong"})");
  for (const std::string& told : {std::string(page.what()), page.Url, page.TrackingMessage(),
                                  std::string(refusal.what()), refusal.TrackingMessage()}) {
    EXPECT_FALSE(Contains(told, "s3cret")) << told;
    EXPECT_LT(told.size(), 400u);
  }
  EXPECT_EQ(TextOf(ErrorOf(Engine::JsonError("Unreadable JSON"))), Translation("HttpError/520"));
}

}  // namespace
