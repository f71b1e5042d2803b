/*
 * Tests how web calls behave from sending to reply: guarding against doubles, showing the loader,
 * sorting failures, renewing tokens, ending at a logout, retrying and applying what the server
 * says to the game's state. The fixture signs in with the access token "old" and the refresh token
 * "first" and counts open loaders. A test scripts the server's answers, sends calls whose results
 * collect in an Outcome, and runs frames or seconds so that replies can arrive. Where order
 * matters, it holds replies back and releases them later. The expectations then look at the
 * Outcome, the requests the server has seen and the stored state.
 */
#include "game/api/WebRequest.h"

#include <gtest/gtest.h>

#include <optional>
#include <string>
#include <typeinfo>
#include <vector>

#include "engine/reflect/Json.h"
#include "game/api/AuthenticationCalls.h"
#include "game/api/ConsumeCalls.h"
#include "game/api/Doors.h"
#include "game/api/DuvCalls.h"
#include "game/api/GuidanceCalls.h"
#include "game/api/HubCalls.h"
#include "game/api/LineCalls.h"
#include "game/foundation/settings/API_CV_Info.h"
#include "game/foundation/settings/Connection.h"
#include "game/foundation/storage/DatabaseHandler.h"
#include "game/foundation/text/Clocks.h"
#include "game/foundation/text/Texts.h"
#include "game/services/Records.h"
#include "game/world/AirlineInfo.h"
#include "game/world/DUVContainer.h"
#include "game/world/ResourcesContainer.h"
#include "tests/support/GameTest.h"

using namespace Api;
using APIJSON::GLOBAL::BaseMessage;
using APIJSON::USER::AuthenticatedUser;

namespace {

constexpr const char* Ok = R"({"status":1})";
constexpr const char* Expired = R"({"errorCode":11})";
constexpr const char* NewToken =
    R"({"access_token":"new","refresh_token":"next","airlineId":42,"gameServer":"game.example","locale":"en"})";

// What has come of one call.
struct Outcome {
  // Counts values rather than keeping them, so a test can tell a call that was dropped (completed
  // with 0 values) from one that was answered.
  int values = 0;
  bool completed = false;
  std::exception_ptr error;

  // Rethrows the kept error so that the catch clause does the type test; a base class as E
  // therefore matches derived errors too. Null comes back both when nothing failed and when the
  // failure is of another type.
  template <class E>
  const E* Failure() {
    try {
      if (error) std::rethrow_exception(error);
    } catch (const E& e) {
      return &e;
    } catch (...) {
    }
    return nullptr;
  }
};

class Requests : public testing::Test {
 protected:
  // The access token is put both in the settings and in the database, and the tests of refused
  // refreshes check that neither store moves away from these starting values.
  Requests() {
    API_CV_Info& info = Single<API_CV_Info>();
    info.ROOT_URL = "https://game.example";
    info._id_player = 42;
    info._access_token = "old";
    DatabaseHandler::SetAccessToken("old");
    DatabaseHandler::SetRefreshToken("first");
    // Each opened loader counts up and counts down again when its own lifetime ends, so loaders is
    // the number showing now, not the number ever shown.
    Doors::StartLoading.Open(lifetime, [this](Lifetime& running, const std::string&) {
      ++loaders;
      running.OnEnd([this] { --loaders; });
    });
  }

  // The id serves twice, as the name the double-call guard compares and as the path of the
  // address, which lets tests count requests by "/one". Url is a function, so an address built for
  // a second sending can carry the token that is valid by then.
  static WebRequest::Call<BaseMessage> CallOf(const std::string& id, bool unique = true) {
    WebRequest::Call<BaseMessage> call;
    call.RequestIdentifier = id;
    call.Unique = unique;
    call.Url = [id] { return APIHandler::MakeURL("/" + id); };
    return call;
  }
  Subscription Send(const std::string& id, Outcome& outcome, bool unique = true) {
    return Follow(WebRequest::AsObservable(CallOf(id, unique)), outcome);
  }
  template <class T>
  Subscription Follow(const Observable<T>& observable, Outcome& outcome) {
    // The callbacks write straight into the caller's Outcome, so it has to live until the call is
    // over or the subscription has ended.
    return observable.Subscribe(
        lifetime, [&] { ++outcome.values; }, [&](const std::exception_ptr& error) { outcome.error = error; },
        [&] { outcome.completed = true; });
  }
  int Events(const std::string& name) { return Single<AnalyticsService>().Count(name); }

  GameTest game;
  int loaders = 0;
  // Declared last and so destroyed first: what ends with it, such as the countdown of loaders,
  // still finds the members above alive.
  Lifetime lifetime;
};

// ---------------------------------------------------------------- Guard and loader

TEST_F(Requests, ASecondCallOfTheSameNameDoesNothing) {
  game.Server().Answer("", Ok);
  // Keeps the reply back so that the first "buy" is still running when the second is sent.
  game.Server().Hold();
  game.ExpectError("Double call to buy detected");
  Outcome first, second, third, other;
  Send("buy", first);
  Send("buy", second);
  // The second call completes at once, without a value and without an error, and the loader count
  // of 1 shows that it never opened one of its own.
  EXPECT_TRUE(second.completed);
  EXPECT_EQ(loaders, 1);
  // A call with another reply is another call.
  WebRequest::Call<APIJSON::USER::ServerList> sameName(CallOf("buy"));
  // Same name but a different reply type, and it gets its value in the end: the guard goes by both
  // together.
  Follow(WebRequest::AsObservable(sameName), other);
  game.Server().Release();
  game.Frames(3);
  // The first call is over by now, so the name is free again and the third goes through.
  Send("buy", third);
  game.Frames(3);
  EXPECT_EQ(first.values, 1);
  EXPECT_EQ(second.values, 0);
  EXPECT_EQ(third.values, 1);
  EXPECT_EQ(other.values, 1);
  EXPECT_EQ(loaders, 0);
}

TEST_F(Requests, WhoeverLeavesFreesTheNameAndTheLoader) {
  game.Server().Answer("", Ok);
  game.Server().Hold();
  Outcome left, next;
  // Ends the subscription while its reply is still held. The loader has to go in the same moment,
  // not when the reply comes.
  Send("buy", left).End();
  EXPECT_EQ(loaders, 0);
  game.Server().Release();
  // Would be taken for a double if ending the first had left its name in the guard.
  Send("buy", next);
  game.Frames(3);
  EXPECT_EQ(left.values, 0);
  EXPECT_EQ(next.values, 1);
}

// Has no expectations of its own: it passes when the teardown gets through with a call still open,
// whose subscription ends only after the guard is gone.
TEST_F(Requests, TheGameCanEndWhileOneRuns) {
  struct Holder {
    Lifetime lifetime;
  };
  Holder& older = Single<Holder>();  // than the guard, and so ended after it
  game.Server().Hold();
  WebRequest::AsObservable(CallOf("buy")).Subscribe(older.lifetime, [] {});
  game.Frames(2);
}

// ---------------------------------------------------------------- Failures

TEST_F(Requests, EachKindOfFailureIsToldApart) {
  using namespace WebRequest;
  // The error code weighs more than the HTTP status in some rows: 12 means maintenance even with
  // status 500, and 3012 is unauthorized even with 202. Code 7 with a 404 stays a plain HTTP
  // failure.
  const struct {
    const char* body;
    int status;
    const std::type_info& error;
    int events;  // whether the server has answered the question
  } cases[] = {
      {R"({"status":0,"errorCode":5})", 200, typeid(ApiException), 1},
      {R"({"errorCode":12})", 500, typeid(MaintenanceException), 0},
      {R"({"errorCode":3012})", 202, typeid(UnauthorizedException), 0},  // a new token can't help
      {"<html>Bad gateway</html>", 502, typeid(HttpException), 1},
      {R"({"errorCode":7})", 404, typeid(HttpException), 1},
      {"no JSON", 200, typeid(Engine::JsonError), 1},
      {"", 200, typeid(Engine::JsonError), 1},
  };
  for (const auto& one : cases) {
    // The event count runs on through the whole table, so each row compares with the count just
    // before it.
    const int before = Events("Requested_ask_me");
    game.Server().AnswerOnce("", one.body, one.status);
    Outcome outcome;
    Send("ask me", outcome);
    game.Frames(3);
    ASSERT_TRUE(outcome.error) << one.body;
    try {
      std::rethrow_exception(outcome.error);
    } catch (const std::exception& e) {
      // typeid of the caught reference gives the exact class thrown. A catch clause per type would
      // also accept derived classes and blur the rows.
      EXPECT_EQ(typeid(e), one.error) << one.body << ": " << e.what();
    }
    EXPECT_EQ(Events("Requested_ask_me") - before, one.events) << one.body;
    EXPECT_EQ(loaders, 0);
  }
}

// Two roads lead to the same exception: a connection that fails, and a server that stays silent
// for too long.
TEST_F(Requests, NoAnswerIsATimeOut) {
  game.Server().FailOnce("");
  game.ExpectError("Network error in request");
  Outcome unreachable, silent;
  Send("buy", unreachable);
  game.Frames(3);
  EXPECT_TRUE(unreachable.Failure<Engine::TimeoutException>());

  game.Server().Answer("", Ok);
  game.Server().Hold();
  Send("buy", silent);
  // No error after 17 seconds but one after 17 + 2 = 19 pins the limit between the two without
  // fixing it to a frame.
  game.Seconds(17);
  EXPECT_FALSE(silent.error);
  game.Seconds(2);
  EXPECT_TRUE(silent.Failure<Engine::TimeoutException>());
  EXPECT_EQ(loaders, 0);
}

TEST_F(Requests, ARefusedReplySetsTheClocksAndNothingElse) {
  // A start value other than the 5 in the reply, so that a refusal which was applied after all
  // would show.
  Single<ResourcesContainer>().Dollars.SetValueWithoutNotifyNorAnimation(100);
  int completedObjectives = 0;
  Doors::CheckForAchievements.Open(lifetime, [&](const BaseMessage&) { ++completedObjectives; });
  // Closes the object that each reply opens, so the refused and the accepted reply differ only in
  // their status and error code.
  const std::string rest = R"(,"ressources":{"dollar":5},"irlDateTime":{"date":"2030-01-02 03:04:05"}})";
  Outcome outcome;
  game.Server().AnswerOnce("", R"({"status":0,"errorCode":5)" + rest);
  Send("buy", outcome);
  game.Frames(3);
  // The clock is taken from the refused reply as well, while the dollars stay at 100 and no
  // achievement is checked.
  EXPECT_EQ(Single<ServerTime>().Time().Year(), 2030);
  EXPECT_EQ(Single<ResourcesContainer>().Dollars.Value(), 100);
  EXPECT_EQ(completedObjectives, 0);

  // The same payload with status 1 is the counter-check: now the dollars become 5 and the
  // achievement check runs once.
  game.Server().AnswerOnce("", R"({"status":1)" + rest);
  Send("buy", outcome);
  game.Frames(3);
  EXPECT_EQ(Single<ResourcesContainer>().Dollars.Value(), 5);
  EXPECT_EQ(completedObjectives, 1);
}

TEST_F(Requests, ARefusalBringsTheWholeReply) {
  game.Server().Answer("", R"({"status":0,"errorCode":11103,"nameExample":"Air Ada"})");
  Outcome outcome;
  Follow(WelcomeCalls::CompanyName("Air"), outcome);
  game.Frames(3);
  // Beside the common part, the exception carries the reply as a whole, and As gives it back in
  // the type that the call reads. That is how a caller gets at fields such as the suggested name.
  const auto* refusal = outcome.Failure<WebRequest::ApiException>();
  ASSERT_TRUE(refusal);
  EXPECT_EQ(refusal->BaseMessage.errorCode, ServerConstants::RequestErrorNameNickNameIncorrect);
  EXPECT_EQ(refusal->Reply.As<APIJSON::WELCOME::Company>()->nameExample, "Air Ada");
}

// ---------------------------------------------------------------- Tokens

TEST_F(Requests, CallsWithAnOldTokenShareOneRefreshAndAreSentOnceMore) {
  // Differs from the "en" in NewToken, so a refresh that took over the account's language would be
  // noticed.
  Single<Texts>().SetLanguage("German");
  game.Server().Answer("oauth", NewToken);
  // The server answers by the token in the address: both calls are refused with "old", and both
  // succeed once they are sent again with "new".
  game.Server().Answer("access_token=old", Expired);
  game.Server().Answer("access_token=new", Ok);
  Outcome first, second;
  Send("one", first);
  Send("two", second);
  game.Frames(8);
  EXPECT_EQ(first.values, 1);
  EXPECT_EQ(second.values, 1);
  // Two refusals, one refresh: the second call waits for the refresh that the first one started
  // instead of spending the refresh token again.
  EXPECT_EQ(game.Server().Count("oauth"), 1);
  EXPECT_EQ(game.Server().Last("oauth").Query("refresh_token"), "first");
  EXPECT_EQ(DatabaseHandler::GetRefreshToken(), "next");
  EXPECT_EQ(AuthenticatedUser::Instance()->access_token, "new");
  EXPECT_EQ(Single<Texts>().Language(), "German") << "the account's is taken at a login only";
}

TEST_F(Requests, ATokenThatIsRefusedAgainIsAFailure) {
  game.Server().Answer("oauth", NewToken);
  // Refuses whatever token is sent, so the refresh succeeds but doesn't help.
  game.Server().Answer("game.example", Expired);
  Outcome outcome;
  Send("one", outcome);
  game.Frames(8);
  EXPECT_TRUE(outcome.Failure<WebRequest::UnauthorizedException>());
  // One sending with the old token and one with the new, then the failure is reported. Without
  // that bound the call would go round between refusal and refresh.
  EXPECT_EQ(game.Server().Count("/one"), 2);
  EXPECT_EQ(game.Server().Count("oauth"), 1);
}

// The refusal of the refresh reaches the caller as one of two errors: InvalidTokenException when a
// new login is needed, ApiException otherwise. The last row also carries an access token, which
// must not be stored because an error code stands beside it.
TEST_F(Requests, ARefusedRefreshChangesNothingThatIsStored) {
  const struct {
    const char* body;
    int status;
    bool loginIsLost;
  } cases[] = {{R"({"errorCode":3009})", 200, true},
               {R"({"errorCode":3016})", 400, true},
               {R"({"errorCode":3018})", 202, true},
               {R"({"errorCode":3002,"access_token":"bad"})", 200, false}};
  // The rows share one game. That works because no row may change what is stored, so each starts
  // again from "first" and "old".
  for (const auto& refusal : cases) {
    game.Server().Answer("oauth", refusal.body, refusal.status);
    game.Server().Answer("game.example", Expired);
    Outcome outcome;
    Send("one", outcome);
    game.Frames(8);
    // Both checks together also show that an InvalidTokenException isn't caught as an
    // ApiException; code that handles only one of them misses the other.
    EXPECT_EQ(outcome.Failure<WebRequest::InvalidTokenException>() != nullptr, refusal.loginIsLost) << refusal.body;
    EXPECT_EQ(outcome.Failure<WebRequest::ApiException>() != nullptr, !refusal.loginIsLost) << refusal.body;
    EXPECT_EQ(DatabaseHandler::GetRefreshToken(), "first");
    EXPECT_EQ(Single<API_CV_Info>()._access_token, "old");
    EXPECT_FALSE(AuthenticatedUser::Instance());
  }
}

TEST_F(Requests, ANewTokenOfAnAccountThatWasLeftIsDropped) {
  game.Server().Answer("oauth", NewToken);
  game.Server().Answer("game.example", Expired);
  // Holds only the refresh. The refusal of "/one" comes through and starts it.
  game.Server().Hold("oauth");
  Outcome outcome;
  Send("one", outcome);
  game.Frames(4);
  // Makes sure that the refresh is under way before the logout; otherwise the rest would pass
  // without testing anything.
  ASSERT_EQ(game.Server().Count("oauth"), 1);
  // From here the token on its way belongs to an account that has been left. Storing it would mix
  // that account into the next login.
  Connection::LogoutSubject().Next();
  game.Server().Release();
  game.Frames(5);
  EXPECT_EQ(DatabaseHandler::GetRefreshToken(), "first");
  EXPECT_TRUE(outcome.completed) << "nobody waits for it any more";
  EXPECT_EQ(loaders, 0);
}

TEST_F(Requests, ALateRefusalOfTheOldTokenNeedsNoSecondRefresh) {
  game.Server().Answer("oauth", NewToken);
  // Decides by the token that a request was sent with, not by the one valid when the reply is
  // released.
  game.Server().AnswerWith("game.example/api", [](const Engine::ScriptedWebClient::Sent& sent) {
    return Engine::ScriptedWebClient::Reply(sent.Query("access_token") == "old" ? Expired : Ok);
  });
  // "/slow" leaves with the old token, but its refusal arrives only after "/quick" has brought the
  // new one. The call has to be repeated with the token already there; another refresh would make
  // the count 2.
  game.Server().Hold("/slow");
  Outcome quick, slow;
  Send("quick", quick);
  Send("slow", slow);
  game.Frames(10);
  game.Server().Release();
  game.Frames(10);
  EXPECT_EQ(quick.values + slow.values, 2);
  EXPECT_EQ(game.Server().Count("oauth"), 1);
}

TEST_F(Requests, ALoginNeedsItsTokenAndItsServer) {
  // Nothing at all, a token without a server, and a server without a token: each counts as a
  // broken reply, although it is valid JSON.
  for (const char* reply : {"{}", R"({"access_token":"new"})", R"({"gameServer":"game.example"})"}) {
    game.Server().Answer("oauth", reply);
    Outcome outcome;
    Follow(AuthenticationCalls::Authenticate("ada", "secret", false), outcome);
    game.Frames(3);
    EXPECT_TRUE(outcome.Failure<Engine::JsonError>()) << reply;
    // The check comes before anything is stored, so a half login leaves neither a new refresh
    // token nor a login name.
    EXPECT_EQ(DatabaseHandler::GetRefreshToken(), "first");
    EXPECT_EQ(DatabaseHandler::GetCurrentLogin(), "");
  }
}

TEST_F(Requests, AReplyBelongsToItsLogin) {
  game.Server().Answer("", R"({"status":1,"ressources":{"dollar":500}})");
  game.Server().Hold();
  Outcome dropped, lasting, late;
  Send("dropped", dropped);
  auto call = CallOf("lasting");
  // Keeps this call running through the logout, and it is the one loader still counted afterwards.
  call.OutlivesLogout = true;
  Follow(WebRequest::AsObservable(call), lasting);
  // Made before the logout but subscribed to after it. The login that counts is the one of the
  // making, so no request is sent at all.
  const auto madeBefore = WebRequest::AsObservable(CallOf("late"));
  Connection::LogoutSubject().Next();
  EXPECT_EQ(loaders, 1);
  Follow(madeBefore, late);
  game.Server().Release();
  game.Frames(3);
  EXPECT_EQ(dropped.values + late.values, 0);
  EXPECT_EQ(game.Server().Count("/late"), 0);
  EXPECT_EQ(lasting.values, 1);
  // The lasting call gets its value, but the 500 dollars in its reply belong to the login that has
  // ended and must not reach the new one.
  EXPECT_EQ(Single<ResourcesContainer>().Dollars.Value(), 0);
}

// After a lost reply nobody knows whether the order was carried out. A successful second try
// settles it; a refusal or a closed screen leaves it open, and then the airline is fetched to see
// what is true.
TEST_F(Requests, AnOrderWhoseReplyWasLostBringsTheAirlineAgain) {
  AirlineInfo::Airline airline;
  airline.profile = Make<AirlineInfo::Profile>();
  airline.profile->id = 42;
  Single<AirlineInfo>().RefreshAirlineInfo(airline);
  std::function<void()> retry;
  Doors::ShowRequestDialog.Open(lifetime, [&](const RequestDialog& dialog) { retry = dialog.onButton; });
  game.Server().Answer("/airline", R"({"status":1,"profile":{"id":42},"ressources":{"dollar":500}})");
  game.ExpectError("unreachable");
  const struct {
    const char* secondAnswer;  // none: the screen is closed instead
    // A running total, as the server's count isn't reset between rows: 0 after the success, 1
    // after the refusal, 2 after the closed screen.
    int fetches;
  } cases[] = {{Ok, 0}, {R"({"status":0})", 1}, {nullptr, 2}};
  for (const auto& one : cases) {
    Lifetime screen;
    game.Server().FailOnce("/hub/buy");
    WebRequest::Subscribe(screen, HubCalls::RequestBuyHub.Prepare("CDG"), {}, [](const std::exception_ptr&) {});
    // Gives the failure time to arrive and the dialog to open, which is what fills retry.
    game.Seconds(1);
    if (one.secondAnswer) {
      game.Server().Answer("/hub/buy", one.secondAnswer);
      retry();
    } else {
      screen.End();
    }
    game.Seconds(1);
    EXPECT_EQ(game.Server().Count("/airline"), one.fetches);
  }
  EXPECT_EQ(Single<ResourcesContainer>().Dollars.Value(), 500);
}

TEST_F(Requests, ARouteWithoutTheNewDistanceKeepsTheOld) {
  Single<AirlineInfo>().UpdateAirlineKm(900);
  // No new total is handed over here, and that must not be read as a total of 0.
  Single<AirlineInfo>().RemoveRoute({}, 1);
  EXPECT_EQ(Single<AirlineInfo>().RouteKm(), 900);
}

TEST_F(Requests, NoLogShowsATokenOrASecret) {
  struct Lines : Engine::LogListener {
    bool OnLine(const Engine::LogLine& line) override {
      text += line.text + "\n";
      return true;
    }
    std::string text;
  } lines;
  // The refresh fails too, so the addresses and errors of both requests have a chance to be
  // logged.
  game.Server().Answer("oauth", "{}", 500);
  game.Server().Answer("game.example", Expired);
  Outcome outcome;
  Send("one", outcome);
  game.Frames(8);
  WebRequest::HandleDefaultError(outcome.error);
  // The tokens are looked for with their equals sign, as they stand in an address; the bare words
  // "old" and "first" could turn up in harmless lines.
  for (const std::string& secret : {std::string("=old"), std::string("=first"), API_CV_Info::CLIENT_SECRET()}) {
    EXPECT_EQ(lines.text.find(secret), std::string::npos) << lines.text;
  }
}

// ---------------------------------------------------------------- Consuming

TEST_F(Requests, ATimeOutAsksWhetherToTryAgain) {
  std::vector<RequestDialog> dialogs;
  Doors::ShowRequestDialog.Open(lifetime, [&](const RequestDialog& dialog) { dialogs.push_back(dialog); });
  game.Server().FailOnce("");
  game.ExpectError("Network error in request");
  int bought = 0;
  WebRequest::AsObservable(CallOf("buy")) | SubscribeWithDefaultErrorAndRetryPopup(lifetime, [&] { ++bought; });
  game.Frames(3);
  ASSERT_EQ(dialogs.size(), 1u);
  // The question can't be dismissed; the button is the way on.
  EXPECT_FALSE(dialogs[0].canBeLeft);

  game.Server().Answer("", R"({"status":0,"message":"Too expensive"})");
  game.ExpectError("Too expensive");
  // Presses the button of the first dialog, which sends the call again. This time the server
  // answers with a refusal.
  dialogs[0].onButton();
  game.Frames(5);
  EXPECT_EQ(bought, 0);
  ASSERT_EQ(dialogs.size(), 2u) << "a refusal is told, not tried again";
  EXPECT_EQ(dialogs[1].message.ToString(), "Too expensive");
}

TEST_F(Requests, AnOrderKeepsItsNumberHoweverOftenItIsSent) {
  std::function<void()> retry;
  Doors::ShowRequestDialog.Open(lifetime, [&](const RequestDialog& dialog) { retry = dialog.onButton; });
  game.ExpectError("Network error in request");
  game.Server().Answer("", Ok);
  game.Server().Answer("/oauth", NewToken);
  // The first order meets a failed connection, its second sending an expired token, and everything
  // after that the general answer.
  game.Server().FailOnce("/hub/buy");
  game.Server().AnswerOnce("/hub/buy", Expired);
  // Calls RequestBuyHub anew for each tap. The number belongs to that call and stays the same for
  // every sending of it, so the server can tell a repetition from a second order.
  const auto buy = [&] { HubCalls::RequestBuyHub("CDG") | SubscribeWithDefaultErrorAndRetryPopup(lifetime); };
  buy();
  game.Frames(3);
  retry();
  game.Frames(9);
  buy();
  game.Frames(3);
  std::vector<std::string> numbers;
  // Goes through all requests, the refresh included. Exactly four header values show that the four
  // sendings of orders carry one each and the refresh none.
  for (const auto& sent : game.Server().All()) {
    for (const auto& [name, value] : sent.headers) numbers.push_back(value);
  }
  ASSERT_EQ(numbers.size(), 4u);
  EXPECT_EQ(numbers[1], numbers[0]) << "tried again";
  EXPECT_EQ(numbers[2], numbers[0]) << "with a new token";
  EXPECT_NE(numbers[3], numbers[0]) << "tapped again";
}

TEST_F(Requests, ALogoutTakesTheQuestionWhetherToTryAgainAway) {
  // Takes the dialog but never presses its button, so the question stays open until the logout.
  Doors::ShowRequestDialog.Open(lifetime, [](const RequestDialog&) {});
  game.Server().FailOnce("");
  game.ExpectError("Network error in request");
  Outcome outcome;
  Follow(WebRequest::AsObservable(CallOf("buy")) | RetryWithDefaultPopup(), outcome);
  game.Frames(3);
  EXPECT_TRUE(IsAskingForRetry());
  Connection::LogoutSubject().Next();
  EXPECT_FALSE(IsAskingForRetry());
  EXPECT_TRUE(outcome.completed);
}

TEST_F(Requests, SomeAreTriedThreeTimes) {
  // Two failures in a row, then an answer: the third sending brings the value without asking the
  // player.
  game.Server().FailOnce("/duv/world");
  game.Server().FailOnce("/duv/world");
  game.Server().Answer("/duv/world", R"({"status":1,"airportList":[{"id":3}]})");
  game.ExpectError("Network error in request");
  Outcome outcome;
  Follow(DuvCalls::Airports(), outcome);
  game.Frames(9);
  EXPECT_EQ(outcome.values, 1);
  EXPECT_TRUE(Single<DUVContainer>().GetAirportWithId(3));
}

// ---------------------------------------------------------------- Purchases

TEST_F(Requests, ABoughtHubIsInTheWorldBeforeTheCallerHears) {
  game.Server().Answer("/hub/buy", R"({"status":1,"hub":{"id":7,"isF":true}})");
  // Optional, so that a callback that never ran can't be mistaken for one that found no hubs. The
  // size is read inside the callback because a later look couldn't prove the order.
  std::optional<int> hubsWhenHeard;
  HubCalls::RequestBuyHub("CDG").Subscribe([&] { hubsWhenHeard = Single<DUVContainer>().Hubs().Value().size(); });
  game.Frames(3);
  EXPECT_EQ(hubsWhenHeard, 1);
  EXPECT_EQ(Single<DUVContainer>().FavoriteHubs().size(), 1u);
  EXPECT_EQ(Events("hub purchased"), 1);

  game.Server().Answer("/hub/buy", R"({"status":0})");
  Outcome refused;
  Follow(HubCalls::RequestBuyHub("JFK"), refused);
  game.Frames(3);
  EXPECT_TRUE(refused.error);
  // Still the one hub bought above: the refused order adds nothing.
  EXPECT_EQ(Single<DUVContainer>().Hubs().Value().size(), 1u);

  Outcome nowhere;
  Follow(HubCalls::RequestHubsToPurchase(""), nowhere);
  // No frame is run before this check, as the wrong argument is reported on subscribing.
  EXPECT_TRUE(nowhere.Failure<std::invalid_argument>());
}

TEST_F(Requests, AnOpenedRouteStaysOpenedWhenItsAirportIsntKnown) {
  game.Server().Answer("/duv/hub", R"({"status":1,"hubList":[{"id":3,"a1":1}]})");
  game.Server().Answer("/line/open",
                       R"({"status":1,"line":{"id":9,"distance":900},"lineDistance":{"airlineTotal":1500}})");
  Outcome hubs, opened;
  // Hub 3 has to be known first, since opening the route updates its distance.
  Follow(DuvCalls::Hubs(), hubs);
  game.Frames(3);
  Follow(LineCalls::OpenLine(3, "XXX"), opened);
  game.Frames(3);
  // The airport "XXX" isn't in the world, yet the order succeeded on the server. It must not turn
  // into a failure, and the hub still gets its 900 and the airline its total of 1500.
  EXPECT_EQ(opened.values, 1);
  EXPECT_EQ(Single<DUVContainer>().GetHubWithId(3)->dist, 900);
  EXPECT_EQ(Single<AirlineInfo>().RouteKm(), 1500);
}

}  // namespace
