/*
 * Sends requests and turns the answers into typed replies or exceptions. Send builds the chain:
 * SendAndRead waits for the web client, ReadReply sorts the outcome, Exchange adds the timeout and
 * applies clocks and balances, ThrowIfRefused rejects refusals, and WithTokenRefresh tries again
 * after an expired token. Callers whose token has run out share one refresh through TokenRefresh.
 * The login number and the logout signal keep what belongs to one login from reaching the next.
 */
#include "game/api/WebRequest.h"

#include <memory>
#include <optional>
#include <set>
#include <utility>

#include "engine/base/Random.h"
#include "engine/reflect/Json.h"
#include "game/api/Analytics.h"
#include "game/api/ApiLogs.h"
#include "game/api/AuthenticationCalls.h"
#include "game/api/Doors.h"
#include "game/api/LostReplies.h"
#include "game/api/OlderRequests.h"
#include "game/api/Orders.h"
#include "game/foundation/logging/Logs.h"
#include "game/foundation/settings/API_CV_Info.h"
#include "game/foundation/settings/Connection.h"
#include "game/foundation/text/Clocks.h"
#include "game/world/ResourcesContainer.h"

using APIJSON::USER::AuthenticatedUser;

namespace Api::WebRequest {

namespace {

Engine::WebClient& Web() { return Game::Current().Platform().web; }

// ---------------------------------------------------------------- Guard

// The same request id with another class of reply is another call.
class CallsInProgress {
 public:
  using Call = std::pair<AnyModel (*)(), std::string>;

  static Call Of(const Request& request) { return {request.NewReply, request.RequestIdentifier}; }

  bool Has(const Call& call) const { return _calls->contains(call); }
  // The entry goes when the call's lifetime ends, so it needs no separate care for success,
  // failure or cancelling.
  void AddUntilEndOf(Lifetime& lifetime, const Call& call) {
    _calls->insert(call);
    lifetime.OnEnd([calls = _calls, call] { calls->erase(call); });
  }

 private:
  // Shared with the calls: at the end of the game some outlive this object.
  std::shared_ptr<std::set<Call>> _calls = std::make_shared<std::set<Call>>();
};

struct OrdersUnderWay {
  std::shared_ptr<int> count = std::make_shared<int>();  // shared with the calls, too
};

bool DoubleCallDetected(const Request& request) {
  if (!request.Unique || !Single<CallsInProgress>().Has(CallsInProgress::Of(request))) return false;
  Logs::Web.Error().Write("Double call to " + request.RequestIdentifier + " detected");
  return true;
}

// ---------------------------------------------------------------- Reply

std::optional<BaseMessage> EnvelopeOf(const AnyModel& reply, const std::string& body) {
  // A reply class without the envelope would hide the server's error code, so the body is then
  // read a second time for the envelope alone.
  if (const auto message = reply.As<BaseMessage>()) return *message;
  return Engine::TryFromJson<BaseMessage>(body);
}

// Looks at the answer in a fixed order, so that an error page which says "maintenance" counts as maintenance.
AnyModel ReadReply(const Request& request, const Engine::WebRequest& exchange, double seconds) {
  if (exchange.Result() == Engine::WebResult::ConnectionFailure) {
    APILogs::Error("Network error in request: " + exchange.Error(), exchange.Url());
    throw ConnectionLost(exchange.Error());
  }

  const std::string& body = exchange.Body();
  const AnyModel reply = request.NewReply();
  // A parse error is kept back until the codes and the status have been judged. Otherwise an HTML
  // page with status 500 would be reported as bad JSON and not as an HttpException.
  std::exception_ptr unreadable;
  std::optional<BaseMessage> envelope;
  try {
    // Fills the new reply in place. The cast is needed because AnyModel gives out its address as
    // const; nobody else holds this reply yet.
    Engine::ReadJson(body, *reply.TheType(), const_cast<void*>(reply.Address()));
    envelope = EnvelopeOf(reply, body);
  } catch (const Engine::JsonError&) {
    unreadable = std::current_exception();
  }

  const int errorCode = envelope ? envelope->errorCode : 0;
  if (errorCode == ServerConstants::AuthMaintenanceCode) throw MaintenanceException(*envelope);
  // Both signs of a bad token end in the one exception that WithTokenRefresh catches.
  if (exchange.Status() == ServerConstants::UnauthorizedCode || errorCode == ServerConstants::TokenExpiredCode) {
    throw UnauthorizedException(body);
  }
  // Answers that ended in maintenance or a bad token never get here, but HTTP errors and
  // unreadable bodies are still measured.
  CV::SendRequestEvent(request.RequestIdentifier, seconds);
  if (exchange.Result() == Engine::WebResult::HttpError) throw HttpException(body, exchange.Status(), exchange.Url());
  if (unreadable) std::rethrow_exception(unreadable);
  return reply;
}

Observable<AnyModel> SendAndRead(const std::shared_ptr<const Request>& request) {
  // Deferred, so each subscription sends anew and asks for the address again. The repeat in
  // WithTokenRefresh depends on this.
  return Defer([request] {
    const std::string url = request->Url();
    APILogs::WithUrl("Call : ", url);
    const auto exchange = Web().Send({request->Method, url, request->Form, request->Headers});
    const Engine::Clock& clock = Game::Current().Clock();
    const double start = clock.UnscaledTime();
    // Looks once a frame until the exchange is done. A subscriber who leaves earlier cancels it.
    return EveryFrame() | Where([exchange] { return exchange->IsDone(); }) | First() |
           Map([=, &clock] { return ReadReply(*request, *exchange, clock.UnscaledTime() - start); }) |
           Engine::DoOnCancel([exchange] { exchange->Cancel(); });
  });
}

// ---------------------------------------------------------------- Checks

void SaveServerTime(const BaseMessage& message) {
  if (message.irlDateTime) Single<ServerTime>().SetTime(message.irlDateTime.date);
  if (message.inGameDateTime) Single<GameTime>().SetTime(message.inGameDateTime.date);
}

// Also a refused reply sets the clocks.
void OnSuccessChecks(const Request& request, const BaseMessage& message) {
  const bool succeeded = message.status == ServerConstants::RequestSuccessStatus;
  if (request.UpdateResources && succeeded) Single<ResourcesContainer>().SaveResources(message.ressources);
  if (request.UpdateAchievements && succeeded) Doors::CheckForAchievements(message);
  SaveServerTime(message);
}

void ThrowIfRefused(const AnyModel& reply) {
  const auto message = reply.As<BaseMessage>();
  if (!message) return;
  // Logins have no status.
  const auto user = reply.As<AuthenticatedUser>();
  // For other replies only the error status is a refusal. A status that is neither success nor
  // error passes here, though OnSuccessChecks saves no balances for it.
  const bool refused = user ? message->errorCode > 0 : message->status == ServerConstants::RequestErrorStatus;
  if (refused) throw ApiException(*message, reply);
  // Comes after the refusal, because a refused login may well lack both. An accepted one can't be
  // used without them.
  if (user && (user->access_token.empty() || user->gameServer.empty())) {
    throw Engine::JsonError("A login without its token or its server");
  }
}

// With what every reply changes: clocks, balances, objectives.
Observable<AnyModel> Exchange(const std::shared_ptr<const Request>& request) {
  return SendAndRead(request) | Timeout(RealSeconds(request->TimeoutTime)) |
         Do([request, login = Connection::LoginNumber()](const AnyModel& reply) {
           const auto message = reply.As<BaseMessage>();
           // The number was taken when the call was built. A reply that arrives under another
           // login is still passed on, but it must not overwrite that login's clocks and balances.
           if (message && login == Connection::LoginNumber()) OnSuccessChecks(*request, *message);
         });
}

// Once more when the token has run out. Another call may have brought a new one while this was on its way.
Observable<AnyModel> WithTokenRefresh(const Observable<AnyModel>& attempt) {
  // Deferred so that `sentWith` is the token in force at the moment of sending, not at the moment
  // of building.
  return Defer([attempt] {
    return attempt | Catch<UnauthorizedException>(
                         [attempt, sentWith = Single<API_CV_Info>()._access_token](const UnauthorizedException& error) {
                           // Three ways out: an error that a refresh can't cure is passed on, a
                           // token that has changed since is simply used, and only an unchanged
                           // one is refreshed. The second attempt stands outside the catch, so
                           // another rejection reaches the caller instead of starting a loop.
                           if (!error.IsRefreshTokenRelatedException()) return Fail<AnyModel>(error);
                           if (sentWith != Single<API_CV_Info>()._access_token) return attempt;
                           return RefreshTokenObservable() | FlatMap([attempt] { return attempt; });
                         });
  });
}

}  // namespace

Observable<AnyModel> Send(Request sent) {
  if (DoubleCallDetected(sent)) return {};

  // By its number the server knows an order that comes again. The game's dice wouldn't do: they may fall alike.
  if (sent.Method == HttpMethod::Post) sent.Headers.push_back({"Idempotency-Key", Engine::NewGuid()});
  // Fixed from here on: a repeat after a token refresh sends the same request with the same
  // Idempotency-Key.
  const auto request = std::make_shared<const Request>(std::move(sent));
  Observable<AnyModel> replies = WatchForLostReply(*request, WithTokenRefresh(Exchange(request) | Do(&ThrowIfRefused)));
  if (!request->OutlivesLogout) replies = replies | TakeUntil(Connection::OnLogout());
  const int login = Connection::LoginNumber();
  return Create<AnyModel>([request, replies, login](const Observer<AnyModel>& observer, Lifetime& lifetime) {
    // Whoever subscribes only after the login has changed gets an empty end, and nothing is sent.
    if (!request->OutlivesLogout && login != Connection::LoginNumber()) return observer.Complete();
    // The guard, the loading display and the order count are all set up before the subscription
    // below, so they are in place before anything is sent and are undone when the lifetime ends.
    if (request->Unique) Single<CallsInProgress>().AddUntilEndOf(lifetime, CallsInProgress::Of(*request));
    if (request->ShouldDisplayLoading) Doors::StartLoading(lifetime, request->LoadingText.ToString());
    // Only orders that show the loading display are counted. A silent POST therefore doesn't make
    // IsOrderUnderWay true.
    if (request->ShouldDisplayLoading && request->Method == HttpMethod::Post) {
      const std::shared_ptr<int> orders = Single<OrdersUnderWay>().count;
      ++*orders;
      lifetime.OnEnd([orders] { --*orders; });
    }
    replies.Subscribe(lifetime, observer);
  });
}

bool IsOrderUnderWay() { return *Single<OrdersUnderWay>().count > 0; }

// ---------------------------------------------------------------- Token

namespace {

// A refusal may come with any status of HTTP.
[[noreturn]] void ThrowAsRefusal(const std::exception_ptr& error) {
  // Thrown again only to sort it by its class. Errors without a handler here, such as a lost
  // connection, leave unchanged.
  try {
    std::rethrow_exception(error);
  } catch (const ApiException& e) {
    if (IsInvalidGrant(e.BaseMessage.errorCode)) throw InvalidTokenException();
    throw;
  } catch (const UnauthorizedException& e) {
    if (IsInvalidGrant(e.Error->errorCode)) throw InvalidTokenException();
    throw;
  } catch (const HttpException& e) {
    if (IsInvalidGrant(e.BaseMessage->errorCode)) throw InvalidTokenException();
    // An HTTP error that carries a positive error code is treated as the server's refusal; with
    // code 0 it stays an HttpException.
    if (e.BaseMessage->errorCode > 0) throw ApiException(*e.BaseMessage);
    throw;
  }
}

Observable<AuthenticatedUser> RefreshToken() {
  // Without a stored token it fails at once and sends nothing.
  if (!API_CV_USER::IsPreviousTokenExisting()) return Fail<AuthenticatedUser>(InvalidTokenException());
  const auto request = std::make_shared<const Request>(AuthenticationCalls::RefreshToken());
  // Leaves out WithTokenRefresh on purpose: a refresh that was itself rejected would otherwise
  // wait for a refresh. Accept comes last and sees only logins that have passed the checks.
  return RepliesOf<AuthenticatedUser>(Exchange(request) | Do(&ThrowIfRefused)) |
         Catch([](const std::exception_ptr& error) {
           // The Defer turns what is thrown inside it into a failed Observable. It never returns
           // one, as ThrowAsRefusal always throws.
           return Defer([error]() -> Observable<AuthenticatedUser> { ThrowAsRefusal(error); });
         }) |
         Do(&AuthenticationCalls::Accept);
}

// It goes on when those who asked have gone: the server may have replaced the stored refresh token already. A logout
// ends it: what it would bring belongs to the account that was left.
class TokenRefresh {
 public:
  TokenRefresh() {
    // Held by `_wholeLife`, because Drop clears `_lifetime` and would otherwise remove this
    // listener at the first logout.
    Connection::OnLogout() | Subscribe(_wholeLife, [this] { Drop(); });
  }

  Observable<AuthenticatedUser> Join() {
    if (_running) return *_running;
    // Replays its last value, so those who subscribe after the refresh has finished still get the
    // user.
    const ReplaySubject<AuthenticatedUser> running(1);
    // Must be set before the subscription. A refresh can fail at once, and its handler then
    // empties the field; set afterwards, it would keep a finished refresh that later callers would
    // join.
    _running = running;
    RefreshToken().Subscribe(
        _lifetime,
        [this, running](const AuthenticatedUser& user) {
          // Emptied before anyone is told, so that a caller who reacts by asking again starts a
          // new refresh.
          _running.reset();
          running.Next(user);
          running.Complete();
        },
        [this, running](const std::exception_ptr& error) {
          _running.reset();
          running.Fail(error);
        });
    // The local copy, since `_running` may be empty again by now.
    return running;
  }

 private:
  void Drop() {
    // Stops the refresh first, so neither handler can fire any more. Those who wait then see an
    // end without a user, and their calls aren't repeated.
    _lifetime.Clear();
    if (const auto dropped = std::exchange(_running, std::nullopt)) dropped->Complete();
  }

  // Set only while a refresh is under way.
  std::optional<ReplaySubject<AuthenticatedUser>> _running;
  Lifetime _lifetime;
  Lifetime _wholeLife;
};

}  // namespace

// Nothing is refreshed until someone subscribes.
Observable<AuthenticatedUser> RefreshTokenObservable() {
  return Defer([] { return Single<TokenRefresh>().Join(); });
}

// ---------------------------------------------------------------- Ping

Observable<Unit> PingServerObservable() {
  return Defer([] {
           const auto exchange = Web().Send(Engine::WebCall::Get(AuthenticationCalls::PingUrl()));
           // Only success matters, and the body isn't read. Whatever the failure was, the caller
           // gets a TimeoutException with its text.
           return EveryFrame() | Where([exchange] { return exchange->IsDone(); }) | First() | Do([exchange] {
                    if (exchange->Succeeded()) return;
                    Logs::Web.Error().Write("No Internet");
                    throw TimeoutException(exchange->Error());
                  }) |
                  Engine::DoOnCancel([exchange] { exchange->Cancel(); });
         }) |
         Timeout(RealSeconds(ServerConstants::Timeout));
}

}  // namespace Api::WebRequest
