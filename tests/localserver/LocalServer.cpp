#include "localserver/LocalServer.h"

#include <gmock/gmock.h>

#include <algorithm>

#include "game/api/PayloadEncryption.h"
#include "game/foundation/settings/ConnectionSettings.h"
#include "game/world/records/Account.h"
#include "game/world/records/Audits.h"
#include "game/world/records/HubTrade.h"
#include "game/world/records/StartUp.h"
#include "localserver/World.h"
#include "tests/localserver/Visitor.h"
#include "tests/support/Replies.h"

using namespace APIJSON;
using testing::HasSubstr;
using testing::Not;

namespace {

constexpr const char* Ada = R"({"accounts":[{"email":"ada@example.com","password":"secret","server":8}]})";

TEST(LocalServer, RegistersGuestsAndLogsThemIn) {
  const ConnectionSettings settings;
  Visitor visitor;
  const auto registration = [&](const std::string& key) {
    const USER::RegisterData data{"guest1@ridiridoguest.example", "pa55word", "fr", 8, ""};
    return Engine::WebForm().Add("data", OpenSSLEncryptionWebAPIUtils::GetEncryptedFullHash(Engine::ToJson(data), key));
  };
  EXPECT_EQ(visitor.Post<GLOBAL::BaseMessage>("/register", registration(settings.preprodServerKey)).status, 0);
  EXPECT_EQ(visitor.Post<GLOBAL::BaseMessage>("/register", registration(settings.prodServerKey)).status, 1);
  EXPECT_EQ(visitor.Post<GLOBAL::BaseMessage>("/register", registration(settings.prodServerKey)).status, 0);

  const USER::AuthenticatedUser user = visitor.LogIn("guest1@ridiridoguest.example", "pa55word");
  EXPECT_EQ(user.errorCode, 0);
  EXPECT_EQ(user.multiplier, 7);
  EXPECT_EQ(user.gameServer, "127.0.0.1:8780/magnate");
  EXPECT_EQ(visitor.Get<LOADING::Loading1>("/loading/1").profile->id, user.airlineId);
}

TEST(LocalServer, RefusesWrongLoginsAsOAuthDoes) {
  Visitor visitor(Ada);
  EXPECT_EQ(visitor.LogIn("ada@example.com", "Secret").errorCode, 3003);
  EXPECT_EQ(visitor.lastStatus, 202);
  EXPECT_EQ(visitor.LogIn("eve@example.com", "secret").errorCode, 3003);
  EXPECT_EQ(visitor.LogIn("Ada@Example.com", "secret").errorCode, 0);
  EXPECT_EQ(visitor.Refresh("anything").errorCode, 3009);
}

TEST(LocalServer, TokensRunOutAndAreRefreshed) {
  Visitor visitor(Ada);
  const USER::AuthenticatedUser user = visitor.LogIn("ada@example.com", "secret");
  visitor.now += TimeSpan(1, 0, 1);
  EXPECT_EQ(visitor.Get<GLOBAL::BaseMessage>("/event").errorCode, 11);
  EXPECT_EQ(visitor.lastStatus, 202);
  EXPECT_NE(visitor.Refresh(user.refresh_token).access_token, user.access_token);
  EXPECT_EQ(visitor.Get<GLOBAL::BaseMessage>("/event").status, 1);

  visitor.Post<GLOBAL::BaseMessage>("/account/deleteTokens");
  EXPECT_EQ(visitor.Get<GLOBAL::BaseMessage>("/event").errorCode, 11);
  EXPECT_EQ(visitor.Refresh(user.refresh_token).errorCode, 3009);
}

TEST(LocalServer, KeepsTheLanguageOfAPlayer) {
  Visitor visitor(Ada);
  const std::string refreshToken = visitor.LogIn("ada@example.com", "secret").refresh_token;
  visitor.Post<GLOBAL::BaseMessage>("/account/update/locale", Engine::WebForm().Add("locale", "ru"));
  EXPECT_EQ(visitor.Refresh(refreshToken).locale, "ru");
}

TEST(LocalServer, KeepsAirlinesApart) {
  Visitor visitor(Ada);
  visitor.LogIn("ada@example.com", "secret");
  for (const char* base : {"/magnate/api/1", "/pro/api/1001"}) {
    visitor.base = base;
    visitor.Get<GLOBAL::BaseMessage>("/event");
    EXPECT_EQ(visitor.lastStatus, 403) << base;
  }
}

TEST(LocalServer, ABoughtHubIsInEveryLaterAnswer) {
  Visitor visitor(Ada);
  visitor.LogIn("ada@example.com", "secret");
  const auto offers = [&] { return visitor.Get<HUBS::HubToBuy>("/hubtobuy/LU").hubs; };
  ASSERT_EQ(offers().size(), 1u);
  const HUBS::HubToBuyHub offer = offers()[0];
  const std::int64_t before = visitor.Get<GLOBAL::BaseMessage>("/event").ressources.dollar;

  const auto buy = [&] { return visitor.Post<HUBS::HubBuy>("/hub/buy", Engine::WebForm().Add("iata", offer.iata)); };
  const HUBS::HubBuy bought = buy();
  EXPECT_EQ(bought.hub->a1, offer.id);
  EXPECT_EQ(bought.ressources.dollar, before - offer.priceToPay);

  EXPECT_EQ(visitor.Get<DUV_HUBS::HubsListResult>("/duv/hub").hubList.at(0)->id, bought.hub->id);
  EXPECT_EQ(visitor.Get<LOADING::Loading1>("/loading/1").profile->network.hub.count, 1);
  EXPECT_EQ(visitor.Get<HUBS::HubToBuy>("/hubtobuy/LU").errorCode, 306);
  EXPECT_EQ(buy().status, 0);
  EXPECT_EQ(visitor.Get<GLOBAL::BaseMessage>("/event").ressources.dollar, before - offer.priceToPay);
}

TEST(LocalServer, WhatIsTooDearChangesNothing) {
  Visitor visitor(R"({"accounts":[{"email":"a@b","password":"secret","airline":{"dollars":1000,"freeAudits":0}}]})");
  visitor.LogIn("a@b", "secret");
  EXPECT_EQ(visitor.Post<HUBS::HubBuy>("/hub/buy", Engine::WebForm().Add("iata", "LUX")).status, 0);
  EXPECT_EQ(visitor.Post<AUDIT::ExternalAuditHubResult>("/audit/external/new/5").status, 0);
  EXPECT_EQ(visitor.Get<GLOBAL::BaseMessage>("/event").ressources.dollar, 1000);
  EXPECT_TRUE(visitor.Get<DUV_HUBS::HubsListResult>("/duv/hub").hubList.empty());
}

TEST(LocalServer, AnAuditUsesAFreeOneAndStays) {
  Visitor visitor(Ada);
  visitor.LogIn("ada@example.com", "secret");
  const auto offer = [&] { return visitor.Get<HUBS::HubToBuy>("/hubtobuy/LU").hubs.at(0); };
  const HUBS::HubToBuyHub before = offer();
  EXPECT_FALSE(before.auditPercentiles.HasBeenMade());
  const auto audit = visitor.Post<AUDIT::ExternalAuditHubResult>(Format("/audit/external/new/{0}", before.id)).audit;
  EXPECT_EQ(offer().auditPercentiles.eco, audit.demandPercentiles.eco);
  EXPECT_EQ(offer().countFreeAudit, before.countFreeAudit - 1);
  EXPECT_EQ(offer().tax, audit.tax);
}

TEST(LocalServer, RoutesOfAStateAreAudited) {
  Visitor visitor(R"({"accounts":[{"email":"a@b","password":"secret","airline":{
                      "hubs":[{"id":7,"iata":"CDG"}],"routes":[{"from":"CDG","to":"JFK"}]}}]})");
  visitor.LogIn("a@b", "secret");
  const auto route = visitor.Get<ALL_ROUTES::AllRoutesResult>("/duv/route").lineList.at(0);
  EXPECT_EQ(route->h, 7);
  EXPECT_NEAR(route->dis, 5830, 30);
  EXPECT_EQ(visitor.Get<DUV_HUBS::HubsListResult>("/duv/hub").hubList.at(0)->dist, route->dis);
  EXPECT_EQ(visitor.Get<LOADING::Loading1>("/loading/1").lineDistance.airlineTotal, route->dis);
  const auto audit = visitor.Post<AUDIT::ExternalAuditLineResult>(Format("/audit/external/new/{0}/7", route->a2)).audit;
  EXPECT_GT(audit.demand.eco, audit.demand.bus);
  EXPECT_LT(audit.reliability, 10);
}

using Engine::JsonValue;

// The first key that the sample hasn't, as a path; empty when there is none.
std::string UnknownKey(const JsonValue& answer, const JsonValue& sample) {
  for (const auto& [key, value] : answer.Object()) {
    const auto& known = sample.Object();
    const bool isKnown = std::any_of(known.begin(), known.end(), [&](const auto& entry) { return entry.first == key; });
    const std::string inner = isKnown ? UnknownKey(value, sample[key]) : "unknown";
    if (!inner.empty()) return key + "/" + inner;
  }
  for (const JsonValue& element : answer.Elements()) {
    if (std::string inner = UnknownKey(element, sample[0]); !inner.empty()) return inner;
  }
  return "";
}

// It writes by the field tables that the client reads by: a misspelt key would suit them both.
TEST(LocalServer, WritesTheKeysOfTheSamples) {
  Visitor visitor(R"({"accounts":[{"email":"a@b","password":"secret","airline":{
                      "hubs":[{"id":7,"iata":"CDG"}],"routes":[{"from":"CDG","to":"JFK"}],"events":[{"id":3}]}}]})");
  const auto expectKeysOf = [&](const std::string& sample) {
    EXPECT_EQ(UnknownKey(JsonValue::Parse(visitor.lastBody), JsonValue::Parse(ReadSampleInEnvelope(sample))), "")
        << sample;
  };
  visitor.LogIn("a@b", "secret");
  expectKeysOf("USER.AuthenticatedUser");

  constexpr auto get = Engine::HttpMethod::Get, post = Engine::HttpMethod::Post;
  const struct {
    Engine::HttpMethod method;
    const char* path;
    const char* sample;
  } calls[] = {
      {get, "/duv/world", "DUV_WORLD.AirportList"},
      {get, "/duv/model", "DUV_MODEL.ModelsListResult"},
      {get, "/duv/aircraft/skin", "DUV_SKINS.SkinsListResult"},
      {get, "/duv/hub", "DUV_HUBS.HubsListResult"},
      {get, "/duv/route", "ALL_ROUTES.AllRoutesResult"},
      {get, "/event", "EVENT.EventList"},
      {get, "/loading/1", "LOADING.Loading1"},
      {get, "/loading/2", "LOADING.Loading2"},
      {get, "/airline", "AIRLINE.Airline"},
      {get, "/airline/1798277819", "AIRLINE.Airline"},
      {get, "/hubtobuy/LU", "HUBS.HubToBuy"},
      {post, "/hub/buy", "HUBS.HubBuy"},
      {post, "/audit/external/new/5", "AUDIT.ExternalAuditHubResult"},
      {post, "/audit/external/new/5/7", "AUDIT.ExternalAuditLineResult"},
  };
  for (const auto& [method, path, sample] : calls) {
    visitor.Ask(method, path, Engine::WebForm().Add("iata", "LUX"));
    EXPECT_EQ(JsonValue::Parse(visitor.lastBody)["status"].ToInteger(), 1) << path;
    expectKeysOf(sample);
  }
  visitor.GetOutside<USER::ServerList>("/server/list");
  expectKeysOf("USER.ServerList");
}

TEST(LocalServer, GoesWrongOnDemand) {
  using Engine::WebResult;
  Visitor visitor(Ada);
  visitor.LogIn("ada@example.com", "secret");
  struct {
    const char* with;
    WebResult result;
    int status;
    int errorCode;
  } const cases[] = {
      {"500", WebResult::HttpError, 500, -1},   {"202", WebResult::Success, 202, 11},
      {"11", WebResult::Success, 200, 11},      {"12", WebResult::Success, 200, 12},
      {"garbage", WebResult::Success, 200, -1}, {"drop", WebResult::ConnectionFailure, 0, -1},
      {"hang", WebResult::InProgress, 0, -1},
  };
  for (const auto& [with, result, status, errorCode] : cases) {
    ASSERT_TRUE(visitor.server.Fail("/duv", with, 1));
    const Engine::WebReply reply = visitor.Ask(Engine::HttpMethod::Get, "/duv/hub");
    EXPECT_EQ(reply.result, result) << with;
    EXPECT_EQ(reply.status, status) << with;
    const auto body = Engine::TryFromJson<GLOBAL::BaseMessage>(reply.body);
    EXPECT_EQ(body ? body->errorCode : -1, errorCode) << with;
    EXPECT_EQ(visitor.Get<GLOBAL::BaseMessage>("/duv/hub").status, 1) << with;
  }
  EXPECT_FALSE(visitor.server.Fail("/duv", "thunder"));
  visitor.server.Fail("/duv/hu", "500");
  EXPECT_EQ(visitor.Get<GLOBAL::BaseMessage>("/duv/hub").status, 1);
}

TEST(LocalServer, ACrashLosesNothingAndTheFileTellsNoSecret) {
  const Engine::TemporaryFolder folder;
  const Engine::Path file = folder / "server.json";
  std::string token;
  {
    Visitor visitor(Ada, file);
    token = visitor.LogIn("ada@example.com", "secret").access_token;
    visitor.Post<HUBS::HubBuy>("/hub/buy", Engine::WebForm().Add("iata", "LUX"));
  }
  const std::string stored = Engine::ReadFile(file).value();
  EXPECT_THAT(stored, Not(HasSubstr("secret")));
  EXPECT_THAT(stored, Not(HasSubstr(token)));

  Visitor later("", file);
  later.LogIn("ada@example.com", "secret");
  EXPECT_EQ(later.Get<DUV_HUBS::HubsListResult>("/duv/hub").hubList.size(), 1u);
}

TEST(LocalServer, MaintenanceOfOneGameLeavesTheOther) {
  Visitor visitor(R"({"servers":[{"id":8,"status":2}],"accounts":[
      {"email":"pro@b","password":"secret","server":1},{"email":"magnate@b","password":"secret","server":8}]})");
  EXPECT_EQ(visitor.LogIn("magnate@b", "secret").errorCode, 12);
  EXPECT_EQ(visitor.LogIn("pro@b", "secret").errorCode, 0);
  const auto servers = visitor.GetOutside<USER::ServerList>("/server/list").serveurList;
  EXPECT_EQ(servers.at(0)->name, "prod_amazon");
  EXPECT_EQ(servers.at(0)->status, 0);
  EXPECT_EQ(servers.at(1)->name, "prod_magnate_amazon");
  EXPECT_TRUE(servers.at(1)->ServerIsInMaintenance());
}

TEST(LocalServer, TheMagnateGameRunsSevenTimesAsFast) {
  Visitor visitor(Ada);
  visitor.LogIn("ada@example.com", "secret");
  const GLOBAL::BaseMessage before = visitor.Get<GLOBAL::BaseMessage>("/event");
  visitor.now += TimeSpan(0, 10, 0);
  const GLOBAL::BaseMessage after = visitor.Get<GLOBAL::BaseMessage>("/event");
  const auto minutes = [](const GLOBAL::DateTime& a, const GLOBAL::DateTime& b) {
    return (*DateTime::Parse(b.date) - *DateTime::Parse(a.date)).TotalMinutes();
  };
  EXPECT_EQ(minutes(before.irlDateTime, after.irlDateTime), 10);
  EXPECT_EQ(minutes(before.inGameDateTime, after.inGameDateTime), 70);
}

TEST(World, IsTheRealOneWithCategories) {
  const auto& places = Local::TheWorld().Places();
  EXPECT_EQ(places.size(), 3214u);
  int counts[11] = {};
  for (const Local::Place& place : places) {
    ASSERT_TRUE(place.airport->cat >= (place.isLarge ? 6 : 1) && place.airport->cat <= (place.isLarge ? 10 : 5));
    ++counts[place.airport->cat];
  }
  for (int category = 1; category <= 10; ++category) EXPECT_GT(counts[category], 80) << category;

  const Local::Place& heathrow = *Local::TheWorld().Find("LHR");
  const Local::Place& easterIsland = *Local::TheWorld().Find("IPC");
  EXPECT_EQ(heathrow.airport->cat, 10);
  EXPECT_GT(Local::HubPrice(heathrow), Local::HubPrice(easterIsland) * 10);
  EXPECT_EQ(Local::TheWorld().Find(heathrow.airport->id), &heathrow);

  const auto& countries = Local::TheWorld().Airports().countryList;
  const auto fiji = std::find_if(countries.begin(), countries.end(), [](const auto& one) { return one->n == "Fiji"; });
  EXPECT_NEAR((*fiji)->lg, 179, 2);  // on both sides of the date line
}

}  // namespace
