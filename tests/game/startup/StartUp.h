/*
 * Sets up the start of the game for tests: an initialised database, a server list, a login that
 * succeeds, and a loading that is held at its first request. Tests may replace an answer
 * afterwards by giving another one for the same address, and read the outcome from the login
 * form's variables or from the requests that the server has received.
 */
#pragma once

#include <string>

#include "engine/reflect/Json.h"
#include "engine/ui/Reading.h"
#include "game/foundation/reactive/ReactiveVariables.h"
#include "game/foundation/settings/API_CV_Info.h"
#include "game/foundation/storage/DatabaseHandler.h"
#include "game/foundation/storage/StoredPreferences.h"
#include "game/world/records/Account.h"
#include "tests/support/GameTest.h"
#include "tests/support/Screens.h"

// A device on which the game has just been started, and servers that let everybody in.
struct StartUp {
  StartUp() {
    DatabaseHandler::InitDatabaseIfNeeded();
    AnswerServerList(0, 0);
    AnswerLogin(1);
    game.Server().Hold("/loading/1");  // no test goes further
  }

  // The server with id 8 comes first in the list and takes the first status, the one with id 1
  // takes the second.
  void AnswerServerList(int magnateStatus, int proStatus) {
    APIJSON::USER::ServerList list;
    list.status = 1;
    for (const auto& [id, status] : {std::pair(8, magnateStatus), std::pair(1, proStatus)}) {
      auto server = Make<APIJSON::USER::Server>();
      server->id = id;
      server->status = status;
      list.serveurList.push_back(server);
    }
    game.Server().Answer("/server/list", Engine::ToJson(list));
  }
  void AnswerLogin(int multiplier) {
    APIJSON::USER::AuthenticatedUser user;
    user.access_token = "access";
    user.airlineId = 42;
    user.gameServer = "127.0.0.1";
    user.locale = "en";
    user.multiplier = multiplier;
    game.Server().Answer("/oauth/v2/token", Engine::ToJson(user));
  }
  // Reads the name from the latest token request, so a login must have been sent before.
  std::string LoggedInAs() { return game.Server().Last("/oauth/v2/token").Field("username"); }

  // The password is "stored" for every login. The database has to be initialised, which the
  // constructor does.
  static void Store(const std::string& login, bool isSpeed) {
    API_CV_Info::SetIsSpeed(isSpeed);
    DatabaseHandler::SaveCredentialsIntoLocalDB(login, "stored");
  }
  // The variable is an asset found by its path, so a test that writes to it changes what the login
  // form shares.
  static StringReactiveVariable& Email() { return *Engine::FindAsset<StringReactiveVariable>("startup/login/email"); }
  static StringReactiveVariable& Password() {
    return *Engine::FindAsset<StringReactiveVariable>("startup/login/password");
  }

  // Built before the constructor's body runs, which already needs its server.
  GameTest game;
};
