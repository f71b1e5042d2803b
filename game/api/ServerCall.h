#pragma once

#include <string_view>
#include <tuple>
#include <type_traits>
#include <utility>

#include "game/api/CallTemplate.h"
#include "game/api/WebRequest.h"

namespace Api {

// What most calls have in common is the default.
struct CallOptions {
  bool unique = true;                      // a second one while the first is running does nothing
  bool loader = true;                      // full-screen
  int loaderWhen = -1;                     // the loader only when this argument is true
  std::string_view loadingText;            // its key
  bool resources = true;                   // balances are taken from the reply
  bool achievements = true;                // and finished objectives
  int timeout = ServerConstants::Timeout;  // seconds
  int attempts = 1;
  int airline = -1;     // this argument is the airline in the address, else it is the player's own
  bool funnel = false;  // tells the server of the teaching funnel's step
  bool outlivesLogout = false;
};
inline constexpr CallOptions Standard;

// "GET /line/{0}", "POST /hub/buy"
class RequestLine {
 public:
  constexpr RequestLine() = default;
  constexpr explicit RequestLine(std::string_view text)
      : _method(text.starts_with("POST ") ? Engine::HttpMethod::Post : Engine::HttpMethod::Get),
        _path(text.substr(text.find(' ') + 1)) {
    if (!text.starts_with("GET /") && !text.starts_with("POST /")) throw "a call begins with GET or POST and a path";
  }

  constexpr Engine::HttpMethod Method() const { return _method; }
  constexpr const CallTemplate& Path() const { return _path; }

 private:
  Engine::HttpMethod _method = Engine::HttpMethod::Get;
  CallTemplate _path;
};

WebRequest::Request PrepareRequest(std::string_view id, const RequestLine& request, const CallTemplate& form,
                                   const CallOptions& options, const CallArguments& arguments);

// One row in the table of a server domain: what the call gives and takes, then its name, its request and its form.
//
//   inline constexpr ServerCall<HubSell(std::string hubID, std::string assignAircraftToHubId)>
//       Sell{"HUBS_SellHub", "POST /hub/sell", "hubId={0}&assignAircraftToHubId={1}"};
//
// Api::HubCalls::Sell(hub, other) is the observable of its reply. Options that differ from the Standard come next, and
// last a function that runs on each successful reply before whoever called hears of it.
template <class Signature>
struct ServerCall;

template <class T>
using Passed = std::conditional_t<std::is_scalar_v<T>, T, const T&>;

template <class Reply, class... Arguments>
struct ServerCall<Reply(Arguments...)> {
  using Then = void (*)(const Reply& reply, Passed<Arguments>... arguments);

  // A text whose places all have their arguments.
  template <class Text>
  struct Checked : Text {
    consteval Checked(const char* text) : Text(text) {
      if (!CallTemplate::Fits(text, {std::is_same_v<Arguments, bool>...})) throw "a place that no argument fits";
    }
  };

  std::string_view id;
  Checked<RequestLine> request;
  Checked<CallTemplate> form = "";
  CallOptions options = {};
  Then then = nullptr;

  // Not sent yet: for those who send it themselves.
  WebRequest::Call<Reply> Prepare(Passed<Arguments>... arguments) const {
    return PrepareRequest(id, request, form, options, {arguments...});
  }

  Observable<Reply> operator()(Passed<Arguments>... arguments) const {
    Observable<Reply> replies = WebRequest::AsObservable(Prepare(arguments...));
    if (options.attempts > 1) replies = replies | Engine::Retry(options.attempts);
    if (!then) return replies;
    return replies | Do([step = then, all = std::tuple(arguments...)](const Reply& reply) {
             std::apply([&](const auto&... each) { step(reply, each...); }, all);
           });
  }
};

}  // namespace Api
