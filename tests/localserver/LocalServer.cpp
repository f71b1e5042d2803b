/*
 * Drives a whole local server through a Visitor, which logs in, sends calls and keeps the last
 * status and body. The tests cover accounts and tokens, purchases and audits, the keys of the
 * replies, failures made on demand, repeated orders, refused input and work that falls due later.
 * The clock is the visitor's own: a test moves it by hand or with Wait, so nothing here depends on
 * real time. A change is mostly checked by asking again with another call, since the reply that
 * made it could be right while the state is wrong.
 */
#include "localserver/LocalServer.h"

#include <gmock/gmock.h>

#include <algorithm>

#include "game/api/PayloadEncryption.h"
#include "game/foundation/settings/ConnectionSettings.h"
#include "game/world/records/Account.h"
#include "game/world/records/Audits.h"
#include "game/world/records/HubTrade.h"
#include "game/world/records/Routes.h"
#include "game/world/records/StartUp.h"
#include "localserver/ground/Dues.h"
#include "tests/localserver/Visitor.h"
#include "tests/support/Replies.h"

using namespace APIJSON;
using testing::HasSubstr;

namespace {

// An account without details of its airline, which thus starts without a hub.
constexpr const char* Ada = R"({"accounts":[{"email":"ada@example.com","password":"secret","server":8}]})";

TEST(LocalServer, TakesNoNameThatItCouldNotReadAgain) {
  Visitor visitor;
  visitor.PlayAirline("");
  // The bytes FF and FE occur in no valid UTF-8 text. The space after them matters too: a letter A
  // in its place would be read as part of the second hex escape.
  const auto form = Engine::WebForm().Add("companyName", "\xFF\xFE Air");
  EXPECT_EQ(visitor.Post<GLOBAL::BaseMessage>("/welcome/companyname", form).status, 0);
}

TEST(LocalServer, RegistersGuestsAndLogsThemIn) {
  const ConnectionSettings settings;
  Visitor visitor;
  // The data is encrypted with the given key, so that a registration with the wrong one can be
  // sent as well.
  const auto registration = [&](const std::string& key) {
    const USER::RegisterData data{"guest1@ridiridoguest.example", "pa55word", "fr", 8, ""};
    return Engine::WebForm().Add("data", OpenSSLEncryptionWebAPIUtils::GetEncryptedFullHash(Engine::ToJson(data), key));
  };
  // The order separates the two reasons for a refusal. The address is still free when the wrong
  // key fails, and the key is right when the address fails for being taken.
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
  // Passwords depend on case and addresses don't. An unknown address gets the same code as a wrong
  // password.
  EXPECT_EQ(visitor.LogIn("ada@example.com", "Secret").errorCode, 3003);
  EXPECT_EQ(visitor.lastStatus, 202);
  EXPECT_EQ(visitor.LogIn("eve@example.com", "secret").errorCode, 3003);
  EXPECT_EQ(visitor.LogIn("Ada@Example.com", "secret").errorCode, 0);
  EXPECT_EQ(visitor.Refresh("anything").errorCode, 3009);
}

TEST(LocalServer, TokensRunOutAndAreRefreshed) {
  Visitor visitor(Ada);
  const USER::AuthenticatedUser user = visitor.LogIn("ada@example.com", "secret");
  // One hour and one second, just past the life of the access token. The refresh token outlives
  // it.
  visitor.now += TimeSpan(1, 0, 1);
  EXPECT_EQ(visitor.Get<GLOBAL::BaseMessage>("/event").errorCode, 11);
  EXPECT_EQ(visitor.lastStatus, 202);
  EXPECT_NE(visitor.Refresh(user.refresh_token).access_token, user.access_token);
  EXPECT_EQ(visitor.Get<GLOBAL::BaseMessage>("/event").status, 1);

  // This ends both tokens, so a refresh can't bring the session back.
  visitor.Post<GLOBAL::BaseMessage>("/account/deleteTokens");
  EXPECT_EQ(visitor.Get<GLOBAL::BaseMessage>("/event").errorCode, 11);
  EXPECT_EQ(visitor.Refresh(user.refresh_token).errorCode, 3009);
}

TEST(LocalServer, KeepsTheLanguageOfAPlayer) {
  Visitor visitor(Ada);
  const std::string refreshToken = visitor.LogIn("ada@example.com", "secret").refresh_token;
  visitor.Post<GLOBAL::BaseMessage>("/account/update/locale", Engine::WebForm().Add("locale", "ru"));
  // The refresh reads the language from the account, not from the login that issued the token.
  EXPECT_EQ(visitor.Refresh(refreshToken).locale, "ru");
}

TEST(LocalServer, KeepsAirlinesApart) {
  Visitor visitor(Ada);
  visitor.LogIn("ada@example.com", "secret");
  // The token is good, but the first address names another airline and the second another game;
  // both are forbidden with 403.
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
  // Copied, because the list it comes from is gone at the end of this line.
  const HUBS::HubToBuyHub offer = offers()[0];
  const std::int64_t before = visitor.Get<GLOBAL::BaseMessage>("/event").ressources.dollar;

  const auto buy = [&] { return visitor.Post<HUBS::HubBuy>("/hub/buy", Engine::WebForm().Add("iata", offer.iata)); };
  const HUBS::HubBuy bought = buy();
  EXPECT_EQ(bought.hub->a1, offer.id);
  EXPECT_EQ(bought.ressources.dollar, before - offer.priceToPay);

  EXPECT_EQ(visitor.Get<DUV_HUBS::HubsListResult>("/duv/hub").hubList.at(0)->id, bought.hub->id);
  EXPECT_EQ(visitor.Get<LOADING::Loading1>("/loading/1").profile->network.hub.count, 1);
  // The country's one hub has been bought, so the list is now an error and not an empty reply.
  EXPECT_EQ(visitor.Get<HUBS::HubToBuy>("/hubtobuy/LU").errorCode, 306);
  EXPECT_EQ(buy().status, 0);
  // The refused second purchase has cost nothing: the price was taken once.
  EXPECT_EQ(visitor.Get<GLOBAL::BaseMessage>("/event").ressources.dollar, before - offer.priceToPay);
}

TEST(LocalServer, WhatIsTooDearChangesNothing) {
  // Without free audits, the audit below has to be paid for, and 1000 dollars are too few for it
  // as for the hub.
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
  // The offer is asked for anew, so these figures come from the stored audit and not from the
  // reply that made it.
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
  // With a single route, the total of the hub and that of the airline both equal its length.
  EXPECT_EQ(visitor.Get<DUV_HUBS::HubsListResult>("/duv/hub").hubList.at(0)->dist, route->dis);
  EXPECT_EQ(visitor.Get<LOADING::Loading1>("/loading/1").lineDistance.airlineTotal, route->dis);
  const auto audit = visitor.Post<AUDIT::ExternalAuditLineResult>(Format("/audit/external/new/{0}/7", route->a2)).audit;
  EXPECT_GT(audit.demand.eco, audit.demand.bus);
  EXPECT_LT(audit.reliability, 10);
}

using Engine::JsonValue;

// The first key that the sample hasn't, as a path; empty when there is none.
std::string UnknownKey(const JsonValue& answer, const JsonValue& sample) {
  // Goes down both values side by side and stops at the first unknown key. For {"a":{"b":1}}
  // against {"a":{}}, the inner call gives "b/unknown" and the outer one "a/b/unknown". Keys that
  // the sample has and the answer lacks are not reported.
  for (const auto& [key, value] : answer.Object()) {
    const auto& known = sample.Object();
    const bool isKnown = std::any_of(known.begin(), known.end(), [&](const auto& entry) { return entry.first == key; });
    // The sample is entered only for a key that it has.
    const std::string inner = isKnown ? UnknownKey(value, sample[key]) : "unknown";
    if (!inner.empty()) return key + "/" + inner;
  }
  for (const JsonValue& element : answer.Elements()) {
    // Elements are compared with the sample's first one, which must therefore show the keys that
    // they may have. The path doesn't say which element it was.
    if (std::string inner = UnknownKey(element, sample[0]); !inner.empty()) return inner;
  }
  return "";
}

// It writes by the field tables that the client reads by: a misspelt key would suit them both.
TEST(LocalServer, WritesTheKeysOfTheSamples) {
  // The state has something for each kind of reply to list: a hub, a route, an aircraft and two
  // orders, one of which /event/validate uses up.
  Visitor visitor(R"({"accounts":[{"email":"a@b","password":"secret","airline":{
                      "hubs":[{"id":7,"iata":"CDG"}],"routes":[{"from":"CDG","to":"JFK"}],"aircraft":[{}],
                      "orderedAircraft":[{"model":"A320"},{"model":"A320"}]}}]})");
  const auto expectKeysOf = [&](const std::string& sample) {
    // Compares the raw body of the last call, so it must directly follow that call. A decoded
    // reply wouldn't do, since it is read by the very field tables under test.
    EXPECT_EQ(UnknownKey(JsonValue::Parse(visitor.lastBody), JsonValue::Parse(ReadSampleInEnvelope(sample))), "")
        << sample;
  };
  visitor.LogIn("a@b", "secret");
  expectKeysOf("USER.AuthenticatedUser");

  const int route = visitor.Get<ALL_ROUTES::AllRoutesResult>("/duv/route").lineList.at(0)->id;
  const int event = visitor.Get<EVENT::EventList>("/event").list.at(0).id;

  constexpr auto get = Engine::HttpMethod::Get, post = Engine::HttpMethod::Post;
  // The order counts: /hubtobuy/LU comes before /hub/buy, because once LUX is bought that list is
  // an error.
  const struct {
    Engine::HttpMethod method;
    std::string path;
    const char* sample;
  } calls[] = {
      {get, "/duv/world", "DUV_WORLD.AirportList"},
      {get, "/duv/model", "DUV_MODEL.ModelsListResult"},
      {get, "/duv/aircraft/skin", "DUV_SKINS.SkinsListResult"},
      {get, "/duv/hub", "DUV_HUBS.HubsListResult"},
      {get, "/duv/route", "ALL_ROUTES.AllRoutesResult"},
      {get, "/duv/route/7", "DUV_LINE.RouteListResult"},
      {get, Format("/line/{0}/updateProfile", route), "LINE.UpdateProfileResult"},
      {get, "/event", "EVENT.EventList"},
      {get, "/loading/1", "LOADING.Loading1"},
      {get, "/loading/2", "LOADING.Loading2"},
      {get, "/airline", "AIRLINE.Airline"},
      {get, "/airline/1798277819", "AIRLINE.Airline"},
      {get, "/hubtobuy/LU", "HUBS.HubToBuy"},
      {post, "/event/validate", "EVENT.ValidatedEventResponse"},
      {post, "/event/validateended", "EVENT.ValidateEndedEventResponse"},
      {post, "/event/validateall", "EVENT.ValidateAllEvent"},
      {post, "/hub/buy", "HUBS.HubBuy"},
      {post, "/audit/external/new/5", "AUDIT.ExternalAuditHubResult"},
      {post, "/audit/external/new/5/7", "AUDIT.ExternalAuditLineResult"},
  };
  for (const auto& [method, path, sample] : calls) {
    // The same form goes with each call; a call takes the fields it needs.
    visitor.Ask(method, path, Engine::WebForm().Add("iata", "LUX").Add("eventId[]", WriteNumber(event)));
    // A refusal has few keys and could pass the comparison below, so success is checked first.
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
  // An errorCode of -1 marks a body that can't be read as a message. The case "202" differs from
  // "11" just in its HTTP status.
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
    // The 1 limits the fault to one call, which is why the second request at the end of the loop
    // must succeed.
    ASSERT_TRUE(visitor.server.Fail("/duv", with, 1));
    const Engine::WebReply reply = visitor.Ask(Engine::HttpMethod::Get, "/duv/hub");
    EXPECT_EQ(reply.result, result) << with;
    EXPECT_EQ(reply.status, status) << with;
    const auto body = Engine::TryFromJson<GLOBAL::BaseMessage>(reply.body);
    EXPECT_EQ(body ? body->errorCode : -1, errorCode) << with;
    EXPECT_EQ(visitor.Get<GLOBAL::BaseMessage>("/duv/hub").status, 1) << with;
  }
  EXPECT_FALSE(visitor.server.Fail("/duv", "thunder"));
  // A fault applies to whole pieces of a path: "/duv" covers "/duv/hub", but "/duv/hu" doesn't.
  visitor.server.Fail("/duv/hu", "500");
  EXPECT_EQ(visitor.Get<GLOBAL::BaseMessage>("/duv/hub").status, 1);
}

TEST(LocalServer, ActsOnACallWhoseReplyIsLostOrLate) {
  Visitor visitor;
  visitor.PlayAirline("");
  // Orders are given as one line of words, and the answer comes back as text, even for numbers.
  const auto obey = [&](const std::string& order) { return visitor.server.Obey(Engine::SplitWords(order)); };
  const auto buy = [&](const char* iata) {
    return visitor.Ask(Engine::HttpMethod::Post, "/hub/buy", Engine::WebForm().Add("iata", iata));
  };
  // A dropped call doesn't reach the game, so nothing is booked.
  obey("fail /hub/buy with drop times 1");
  buy("GIB");
  EXPECT_EQ(obey("bookings /hub/buy"), "0");
  // Here the purchase is carried out and its reply is lost. The client sees the same failure as
  // with a drop, but one booking is there, and repeating the purchase doesn't add a second.
  obey("fail /hub/* with lost times 1");
  EXPECT_EQ(buy("GIB").result, Engine::WebResult::ConnectionFailure);
  EXPECT_EQ(obey("bookings /hub/buy"), "1");
  buy("GIB");
  EXPECT_EQ(obey("bookings /hub/buy"), "1");

  // Without a number of times, the fault lasts until "mend".
  obey("fail /hub with slow");
  const Engine::WebReply late = buy("LUX");
  EXPECT_EQ(late.headers.at(0).name, LocalServer::HoldHeader);
  // The balance already matches the reply that is being held back: the purchase is made at once,
  // and just the answer is late.
  EXPECT_EQ(obey(Format("balance dollars {0}", visitor.airline)),
            WriteNumber(Engine::FromJson<HUBS::HubBuy>(late.body).ressources.dollar));
  obey("mend");
  EXPECT_TRUE(buy("BOD").headers.empty());
  // Failed and refused calls count too: GIB three times, LUX and BOD.
  EXPECT_EQ(obey("calls /hub/buy"), "5");

  visitor.Get<GLOBAL::BaseMessage>("/duv/route");
  visitor.Get<GLOBAL::BaseMessage>("/duv/route/5");
  visitor.Get<GLOBAL::BaseMessage>("/duv/route/6");
  // A path also counts the calls below it, here one plus two; the dollar sign restricts it to the
  // path itself.
  EXPECT_EQ(obey("calls /duv/route"), "3");
  EXPECT_EQ(obey("calls /duv/route$"), "1");
  // Repeated calls appear once, and the numbers 5 and 6 become the same star. The first entry is
  // the login.
  EXPECT_EQ(obey("asked"), "POST /oauth/v2/token\nPOST /hub/buy\nGET /duv/route\nGET /duv/route/*");
  EXPECT_THROW(obey("fail /hub with lost times often"), std::runtime_error);
}

TEST(LocalServer, CarriesOutAnOrderOnceHoweverOftenItComes) {
  // Declared before the visitors and so destroyed after them, when the database in it is no longer
  // open.
  const Engine::TemporaryFolder folder;
  const auto buy = [](Visitor& visitor, const char* number, const char* iata) {
    // The number in this header identifies the order; the same number means the same order sent
    // again.
    visitor.headers = {{"Idempotency-Key", number}};
    return visitor.Post<HUBS::HubBuy>("/hub/buy", Engine::WebForm().Add("iata", iata));
  };
  HUBS::HubBuy first, last;
  {
    Visitor visitor("", folder / "server.db");
    visitor.PlayAirline(R"("dollars":100000000)", 8);
    first = buy(visitor, "one", "GIB");
    last = buy(visitor, "two", "LUX");
    // A new number makes this a new order, so it is refused because the hub is already owned.
    EXPECT_EQ(buy(visitor, "three", "GIB").status, 0) << "another order for the same hub";
  }
  // The first visitor is gone, so what this one knows of earlier orders comes from the file. It
  // must log in again before it can repeat one.
  Visitor visitor("", folder / "server.db");
  visitor.LogIn("a@b", "secret");
  visitor.now += TimeSpan(0, 10, 0);
  const HUBS::HubBuy again = buy(visitor, "one", "GIB");
  EXPECT_EQ(again.status, 1);
  EXPECT_EQ(again.hub->id, first.hub->id);
  // The repeated reply has the hub of the first purchase but today's balance, which is that after
  // the second purchase. A balance from the time of the order would set the client back.
  EXPECT_EQ(again.ressources.dollar, last.ressources.dollar);
  EXPECT_EQ(again.GetIrlDateTime() - first.GetIrlDateTime(), TimeSpan(0, 10, 0));
  // The clocks are current as well: ten minutes have passed, which are 70 in a game that runs
  // seven times as fast.
  EXPECT_EQ(again.GetInGameDateTime() - first.GetInGameDateTime(), TimeSpan(0, 70, 0));
}

TEST(LocalServer, ARefusedOrderMayComeAgain) {
  Visitor visitor;
  visitor.PlayAirline(R"("dollars":0)");
  // Both attempts below use this number. A refusal is not remembered under it, so the order can
  // succeed once there is money.
  visitor.headers = {{"Idempotency-Key", "one"}};
  const auto buy = [&] { return visitor.Post<HUBS::HubBuy>("/hub/buy", Engine::WebForm().Add("iata", "GIB")); };
  EXPECT_EQ(buy().status, 0);
  visitor.WithAirline([](Local::State& state, const Local::Airline& airline) {
    Local::PayCapital(state, airline, {.dollars = 100'000'000});
  });
  EXPECT_EQ(buy().status, 1);
}

TEST(LocalServer, RefusesBadInputWithAMessageAndWritesNothing) {
  Visitor visitor(R"({"accounts":[
      {"email":"a@b","password":"secret","airline":{"hubs":[{"id":7,"iata":"CDG"}],"orderedAircraft":[{"model":"A320"}]}},
      {"email":"c@d","password":"secret","airline":{"hubs":[{"id":8,"iata":"LAX"}],"routes":[{"to":"NAN"}]}}]})");
  // Logs in as the other player first, to learn the id of a route that the second login doesn't
  // own.
  visitor.LogIn("c@d", "secret");
  const int route = visitor.Get<ALL_ROUTES::AllRoutesResult>("/duv/route").lineList.at(0)->id;
  visitor.LogIn("a@b", "secret");
  const std::string event = WriteNumber(visitor.Get<EVENT::EventList>("/event").list.at(0).id);
  const auto written = [&] {
    std::int64_t rows = 0;
    // Counts rows written rather than comparing contents, so even a write that changes nothing
    // would show.
    visitor.server.WithState([&](Local::State& state) { rows = state.RowsWritten(); });
    return rows;
  };
  // Taken after the logins and the first reads, so that whatever those write isn't counted.
  const std::int64_t before = written();

  constexpr auto get = Engine::HttpMethod::Get, post = Engine::HttpMethod::Post;
  // A number beyond the range of an int is refused like a word. The last case names one delivery
  // twice: the first mention is valid and the second is not, so the call must fail as a whole.
  const struct {
    Engine::HttpMethod method;
    std::string path;
    Engine::UrlFields form;
    const char* message;
  } cases[] = {
      {get, "/duv/route/8", {}, "This hub isn't yours"},
      {get, "/duv/route/seven", {}, "number"},
      {get, "/duv/route/99999999999", {}, "number"},
      {get, Format("/line/{0}/updateProfile", route), {}, "This route isn't yours"},
      {get, "/line/7/updateProfile", {}, "This route isn't yours"},
      {post, "/hub/favorite/8", {}, "This hub isn't yours"},
      {post, "/hub/buy", {}, "lacks iata"},
      {post, "/hub/buy", {{"iata", "???"}}, "no airport"},
      {post, "/hub/buy", {{"iata", "AUR"}}, "closed"},
      {post, "/audit/external/new/-1", {}, "no airport"},
      {post, "/account/update/locale", {{"locale", "xx"}}, "language"},
      {post, "/event/validate", {}, "lacks eventId[]"},
      {post, "/event/validate", {{"eventId[]", event}, {"eventId[]", event}}, "This has been delivered already"},
  };
  for (const auto& [method, path, form, message] : cases) {
    const auto reply = Engine::FromJson<GLOBAL::BaseMessage>(visitor.Ask(method, path, {form}).body);
    EXPECT_EQ(reply.status, 0) << path;
    EXPECT_THAT(reply.message, HasSubstr(message)) << path;
  }
  // Had the first mention of the delivery been kept, the fleet would count one aircraft.
  EXPECT_EQ(visitor.Get<AIRLINE::Airline>("/airline").profile->fleet.count, 0);
  EXPECT_EQ(visitor.Post<GLOBAL::BaseMessage>("/hub/favorite/7").status, 1);  // as it is already
  EXPECT_EQ(written(), before);
}

TEST(LocalServer, SaysWhichCallsItAnswers) {
  using Engine::HttpMethod;
  // A path may be given as a pattern with {0} for a number, and what follows a question mark is
  // left aside. The method counts, and /loading is answered for certain numbers, not for a
  // pattern.
  EXPECT_TRUE(Local::IsAnswered(HttpMethod::Post, "/hub/favorite/{0}"));
  EXPECT_TRUE(Local::IsAnswered(HttpMethod::Get, "/loading/1?deviceId={0}"));
  EXPECT_TRUE(Local::IsAnswered(HttpMethod::Get, "/server/list"));
  EXPECT_FALSE(Local::IsAnswered(HttpMethod::Get, "/hub/favorite/{0}"));
  EXPECT_FALSE(Local::IsAnswered(HttpMethod::Get, "/loading/{0}"));
}

TEST(LocalServer, MaintenanceOfOneGameLeavesTheOther) {
  Visitor visitor(R"({"servers":[{"id":8,"status":2}],"accounts":[
      {"email":"pro@b","password":"secret","server":1},{"email":"magnate@b","password":"secret","server":8}]})");
  // The maintenance is set for server 8 alone, so the same moment gives code 12 to one account and
  // a normal login to the other.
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
    // The replies carry dates as text, so they are parsed before subtracting. A text that isn't a
    // date would leave nothing to dereference.
    return (*DateTime::Parse(b.date) - *DateTime::Parse(a.date)).TotalMinutes();
  };
  EXPECT_EQ(minutes(before.irlDateTime, after.irlDateTime), 10);
  EXPECT_EQ(minutes(before.inGameDateTime, after.inGameDateTime), 70);
}

// The second of them fails in an airline without cargo.
void GiveDueStar(Local::State& state, const Local::Due& due) {
  const auto& airline = state.Get<Local::Airline>(due.airline);
  // The star is given before the failure, so the test can see whether a change made halfway is
  // undone.
  state.Change(airline, [](Local::Airline& changed) { ++changed.stars; });
  if (due.subject == 2 && !airline.hasCargo) throw std::logic_error("There is no such star");
}
// Ties a name to the function above; At then plans one for an airline, with a subject and a time.
const Local::DueKind DueStars{"test.star", &GiveDueStar};

TEST(LocalServer, WhatFailsWhenItIsDueIsTriedAgainAndHoldsUpNothingElse) {
  Visitor visitor;
  visitor.PlayAirline(R"("stars":1)");
  visitor.WithAirline([](Local::State& state, const Local::Airline& airline) {
    // They fall due one minute apart, so the failing second comes before the third and could hold
    // it up.
    for (const int star : {1, 2, 3}) DueStars.At(state, airline, star, state.Now() + star * Local::Minute);
  });
  const auto expectStars = [&](int stars) {
    visitor.WithAirline([&](Local::State&, const Local::Airline& airline) { EXPECT_EQ(airline.stars, stars); });
  };
  visitor.Wait(Local::Hour);
  // One at the start plus the first and the third: the star that the second gave before it threw
  // has been taken back.
  expectStars(3);
  visitor.WithAirline([](Local::State& state, const Local::Airline& airline) {
    state.Change(airline, [](Local::Airline& changed) { changed.hasCargo = true; });
  });
  // Having cargo doesn't bring the star by itself; the failed one waits until time passes and it
  // is tried again.
  expectStars(3);
  visitor.Wait(Local::Hour);
  // One more and no further: the first and the third, which succeeded, have not been repeated.
  expectStars(4);
}

}  // namespace
