#pragma once

#include <functional>
#include <string>
#include <utility>

#include "engine/device/WebRequest.h"
#include "game/api/RequestErrors.h"
#include "game/foundation/Engine.h"
#include "game/foundation/text/LocalizedString.h"
#include "game/world/records/Account.h"

// One request to a server, from the player's tap to the typed reply.
namespace Api::WebRequest {

using Engine::HttpMethod;

// Everything about a request but the class of its reply.
struct Request {
  std::string RequestIdentifier;  // for the duplicate guard and the analytics event
  HttpMethod Method = HttpMethod::Get;
  std::function<std::string()> Url;  // asked each time the request is sent: a new token gives a new address
  Engine::WebForm Form;
  std::vector<Engine::HttpHeader> Headers;
  bool Unique = true;
  bool ShouldDisplayLoading = true;
  Vudide::LocalizedString LoadingText;
  bool UpdateResources = true;
  bool UpdateAchievements = true;
  int TimeoutTime = ServerConstants::Timeout;  // seconds
  bool OutlivesLogout = false;                 // it goes on, but changes no balance, objective or clock then

  AnyModel (*NewReply)() = nullptr;
};

template <class T>
struct Call : Request {
  Call(Request request = {}) : Request(std::move(request)) {
    NewReply = [] { return AnyModel(Make<T>()); };
  }
};

// The whole road: guarded against a double call, with the loader, checked, and sent once more with a new token when the
// old one has run out. A refused double call completes without a value; so does one whose login has been left since it
// was made.
Observable<AnyModel> Send(Request request);

// The reply itself, without a copy.
template <class T>
Observable<T> RepliesOf(const Observable<AnyModel>& replies) {
  constexpr auto pass = [](void*, const void* reply, Engine::Rx::Stage& stage) {
    stage.Pass(static_cast<const AnyModel*>(reply)->Address());
  };
  return Observable<T>(Engine::Rx::Through(replies.Source(), {pass}));
}

template <class T>
Observable<T> AsObservable(Call<T> call) {
  return RepliesOf<T>(Send(std::move(call)));
}

// Fetches a new access token and stores it. Those who ask while one is on its way share it.
Observable<APIJSON::USER::AuthenticatedUser> RefreshTokenObservable();
// Whether the server can be reached: says so, or fails with TimeoutException.
Observable<Unit> PingServerObservable();

}  // namespace Api::WebRequest
