/*
 * Acts as a player's client against a LocalServer held in the same object. A state is loaded
 * first; then LogIn or Refresh fetches tokens, and TakeToken keeps them and builds the path prefix
 * in base. Ask puts that prefix and the token on its requests, and Get and Post parse the bodies.
 * The server reads its time from the field now, so a test moves time itself.
 */
#pragma once

#include <string>

#include "engine/base/Url.h"
#include "engine/reflect/Json.h"
#include "game/foundation/settings/ConnectionSettings.h"
#include "game/world/records/Account.h"
#include "localserver/LocalServer.h"

// A client of the local server, in its process. Its calls are those of the airline that it logged in to.
class Visitor {
 public:
  // The clock lambda holds this, so the Visitor must stay where it was built.
  explicit Visitor(std::string_view state = "", const Engine::Path& file = {})
      : server({.file = file, .now = [this] { return now; }}) {
    if (!state.empty()) server.SetState(state);
  }

  // As the first account of that state.
  void Play(std::string_view state) {
    server.LoadState(state);
    const auto [email, password] = Local::FirstLogin(Local::NamedState(state));
    LogIn(email, password);
  }
  // As the one account of a state whose airline has these keys.
  void PlayAirline(std::string_view keys, int game = 1) {
    // Game 8 with the keys "dollars":5000000000 gives "server":8,"airline":{"dollars":5000000000}.
    // Empty keys give an empty airline object.
    server.SetState(
        Format(R"({{"accounts":[{{"email":"a@b","password":"secret","server":{0},"airline":{{{1}}}}}]}})", game, keys));
    LogIn("a@b", "secret");
  }
  // Real time passes, and the player stays logged in.
  void Wait(Local::Time seconds) {
    // The clock moves first, so the refresh is already answered at the new time.
    now += TimeSpan(0, 0, seconds);
    Refresh(_refreshToken);
  }
  // Looks into the server, or changes it, as an answer to this airline could.
  void WithAirline(const std::function<void(Local::State&, const Local::Airline&)>& work) {
    server.WithState([&](Local::State& state) { work(state, state.Get<Local::Airline>(airline)); });
  }

  // The token joins the parsed query but not the url. A path without a question mark stays whole,
  // since substr takes npos as the end.
  Engine::WebReply Ask(Engine::HttpMethod method, const std::string& path, const Engine::WebForm& form = {}) {
    const std::string url = base + path;
    LocalServer::Request request{method, url, url.substr(0, url.find('?')), Engine::QueryOf(url), form, headers};
    request.query.emplace_back("access_token", token);
    Engine::WebReply reply = server.Answer(request);
    lastStatus = reply.status;
    lastBody = reply.body;
    return reply;
  }
  template <class T>
  T Get(const std::string& path) {
    return Engine::FromJson<T>(Ask(Engine::HttpMethod::Get, path).body);
  }
  template <class T>
  T Post(const std::string& path, const Engine::WebForm& form = {}) {
    return Engine::FromJson<T>(Ask(Engine::HttpMethod::Post, path, form).body);
  }
  template <class T>
  T GetOutside(const std::string& path) {
    base = "";
    return Get<T>(path);
  }

  APIJSON::USER::AuthenticatedUser LogIn(const std::string& email, const std::string& password) {
    return TakeToken(Engine::WebForm()
                         .Add("grant_type", "password")
                         .Add("username", email)
                         .Add("password", password)
                         .Add("locale", "en"));
  }
  APIJSON::USER::AuthenticatedUser Refresh(const std::string& refreshToken) {
    return TakeToken(Engine::WebForm().Add("grant_type", "refresh_token").Add("refresh_token", refreshToken));
  }

  DateTime now{2024, 3, 7, 14, 5, 9};  // a Thursday
  LocalServer server;
  int airline = 0;
  std::string base;
  std::string token;
  std::vector<Engine::HttpHeader> headers;
  int lastStatus = 0;
  std::string lastBody;

 private:
  APIJSON::USER::AuthenticatedUser TakeToken(Engine::WebForm form) {
    const ConnectionSettings settings;
    form.Add("client_id", settings.clientId).Add("client_secret", settings.clientSecret);
    // The token path lies outside the airline's prefix, so that is set aside for this post. It is
    // back before the error check: a refused login leaves the session as it was.
    const std::string game = std::exchange(base, "");
    const auto user = Post<APIJSON::USER::AuthenticatedUser>("/oauth/v2/token", form);
    base = game;
    if (user.errorCode != 0) return user;
    airline = user.airlineId;
    token = user.access_token;
    _refreshToken = user.refresh_token;
    // Keeps what follows the host: "host/g8" with airline 5 becomes "/g8/api/5". With no slash at
    // all, substr would throw.
    base = Format("{0}/api/{1}", user.gameServer.substr(user.gameServer.find('/')), user.airlineId);
    return user;
  }

  std::string _refreshToken;
};
