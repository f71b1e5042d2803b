#pragma once

#include <string>

#include "engine/reflect/Json.h"
#include "game/foundation/settings/ConnectionSettings.h"
#include "game/world/records/Account.h"
#include "localserver/LocalServer.h"

// A client of the local server, in its process. Its calls are those of the airline that it logged in to.
class Visitor {
 public:
  explicit Visitor(std::string_view state = "", const Engine::Path& file = {})
      : server({.file = file, .now = [this] { return now; }}) {
    if (!state.empty()) server.SetState(state);
  }

  Engine::WebReply Ask(Engine::HttpMethod method, const std::string& path, const Engine::WebForm& form = {}) {
    LocalServer::Request request{method, base + path, base + path, {{"access_token", token}}, form, {}};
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

  DateTime now{2024, 3, 7, 14, 5, 9};
  LocalServer server;
  std::string base;
  std::string token;
  int lastStatus = 0;
  std::string lastBody;

 private:
  APIJSON::USER::AuthenticatedUser TakeToken(Engine::WebForm form) {
    const ConnectionSettings settings;
    form.Add("client_id", settings.clientId).Add("client_secret", settings.clientSecret);
    const std::string game = std::exchange(base, "");
    const auto user = Post<APIJSON::USER::AuthenticatedUser>("/oauth/v2/token", form);
    base = game;
    if (user.errorCode != 0) return user;
    token = user.access_token;
    base = Format("{0}/api/{1}", user.gameServer.substr(user.gameServer.find('/')), user.airlineId);
    return user;
  }
};
