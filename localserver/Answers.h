#pragma once

#include <cstdint>
#include <functional>
#include <limits>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <type_traits>
#include <utility>
#include <vector>

#include "engine/device/ScriptedWebClient.h"
#include "localserver/accounts/Accounts.h"

// A call's path stands beside the function that answers it, which gives the record that the client reads:
//
//   HUBS::HubBuy BuyHub(Visit& visit) { ... }
//   ANSWER("POST /hub/buy", BuyHub)
//
// The path is the one below the airline's address. "*" stands for one word, "**" at the end for any rest; where two
// paths fit, the one whose first "*" comes later answers. A function that returns nothing answers with a bare success.
#define ANSWER(call, function) AT_SERVER_START(::Local::AddAnswer(call, ::Local::Caller::Airline, function))
// For whoever asks, without a login. Such a function may also give a whole Engine::WebReply.
#define ANSWER_ANYBODY(call, function) AT_SERVER_START(::Local::AddAnswer(call, ::Local::Caller::Anybody, function))

namespace Local {

using APIJSON::GLOBAL::BaseMessage;
using Request = Engine::ScriptedWebClient::Sent;

// Clients write some ids with 64 bits. One that has no room here is nobody's.
constexpr int AsId(std::int64_t id) { return std::in_range<int>(id) ? static_cast<int>(id) : 0; }

struct Bounds {
  int min = std::numeric_limits<int>::min();
  int max = std::numeric_limits<int>::max();
};

// Where this server is.
struct Site {
  std::string address;
  Engine::Path pictures;
  int chatPort = 0;
  std::string chatKey;
};

// One call while it is answered. Whatever it is asked for and doesn't hold is a refusal.
struct Visit {
  const Request& request;
  const Site& site;
  State& state;
  int caller = 0;                  // the airline's id; 0 without a login
  int addressed = 0;               // in whose name he asks: another's for /airline only
  std::vector<std::string> words;  // those in the place of each "*" and of "**"

  const Local::Airline& Airline() const { return state.Get<Local::Airline>(caller); }
  const Local::Account& Account() const { return state.Get<Local::Account>(caller); }

  // Of the form or the query, whichever has it.
  std::string Text(std::string_view name) const;
  std::string TextOrEmpty(std::string_view name) const;
  int Number(std::string_view name, Bounds bounds = {}) const;
  int NumberOr(std::string_view name, int otherwise, Bounds bounds = {}) const;  // when it isn't sent
  std::vector<int> Numbers(std::string_view name) const;                         // at least one
  std::vector<int> NumbersOrNone(std::string_view name) const;
  bool IsOn(std::string_view name) const;  // clients write "true" and "True"
  // Of the path.
  int Number(std::size_t word, Bounds bounds = {}) const;

  // The caller's hub, route, aircraft ...
  template <class T>
  const T& Own(int id) const {
    const T* const row = state.Find<T>(id);
    if (!row || row->airline != caller) RefuseStranger(Engine::TypeOf<T>());
    return *row;
  }

  APIJSON::GLOBAL::DateTime InGame(Time real) const { return Date(state.GameTime(Airline(), real)); }

 private:
  [[noreturn]] static void RefuseStranger(const Engine::Type& type);
};

// Before each answer to an airline.
inline constinit Hook<Visit&> Visiting;
// What an action costs its caller now: a teaching funnel may have a price of its own.
inline constinit Hook<const Visit&, Money& /*price*/> PricingAction;
// A room's share of another room's reply: HOOK(Replying<LOADING::Loading1>, AddDeliveries). Replying<BaseMessage> is
// called last, for every reply that succeeds.
template <class Reply>
inline constinit Hook<Visit&, Reply&> Replying;
// In every reply to an airline: what it has besides its own balances.
inline constinit Hook<const State&, const Airline&, APIJSON::GLOBAL::Resources&> TellingBalances;

// A refusal whose reply has more to tell than a message.
struct RefusalWith : Refusal {
  template <class Reply>
  RefusalWith(int code, const std::string& message, Reply content)
      : Refusal(code, message), type(Engine::TypeOf<Reply>()), reply(std::make_shared<Reply>(std::move(content))) {}

  const Engine::Type& type;
  std::shared_ptr<BaseMessage> reply;
};

// ---------------------------------------------------------------- For the server itself

enum class Caller { Airline, Anybody };

struct Answer {
  Engine::HttpMethod method;
  std::string path;
  Caller caller;
  std::function<Engine::WebReply(Visit&)> give;
};

// None when the server doesn't know that call.
const Answer* FindAnswer(Engine::HttpMethod method, std::string_view path, Caller caller);
// Whether a path has that pattern, and the words that stand for its stars.
bool Matches(std::string_view pattern, std::string_view path, std::vector<std::string>* words = nullptr);
// For a path as the client's tables write it: "/hub/favorite/{0}?name={1}".
bool IsAnswered(Engine::HttpMethod method, std::string_view path);

Engine::WebReply Accept(Visit& visit, const Engine::Type& type, BaseMessage& reply);
Engine::WebReply Refuse(const Visit& visit, const Refusal& refusal);
// An order that comes again, as after a lost reply, gets the first one, with the clocks and balances of now.
std::optional<Engine::WebReply> FindReply(const Visit& visit);
void KeepReply(const Visit& visit, const Engine::WebReply& reply);
void AddAnswerTo(std::string_view call, Caller caller, std::function<Engine::WebReply(Visit&)> give);

template <class Reply>
void AddAnswer(std::string_view call, Caller caller, Reply (*function)(Visit&)) {
  AddAnswerTo(call, caller, [function](Visit& visit) {
    if constexpr (std::is_same_v<Reply, Engine::WebReply>) {
      return function(visit);
    } else if constexpr (std::is_void_v<Reply>) {
      function(visit);
      BaseMessage reply;
      return Accept(visit, Engine::TypeOf<BaseMessage>(), reply);
    } else {
      Reply reply = function(visit);
      if constexpr (!std::is_same_v<Reply, BaseMessage>) Replying<Reply>(visit, reply);
      return Accept(visit, Engine::TypeOf<Reply>(), reply);
    }
  });
}

}  // namespace Local
