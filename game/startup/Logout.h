#pragma once

#include <string>

#include "game/foundation/settings/Connection.h"

// Every way out of a login goes through here.
namespace Connection {

struct LogoutOptions {
  bool deleteLoginAndPassword = false;
  bool unregisterPushToken = false;
};

// Resets what the game holds of the account, then announces the logout, on which everybody resets his own state. The
// credentials of a guest always stay on the device: nobody knows them.
void Logout(int id, const std::string& logoutBaseURL, const std::string& token, LogoutOptions options = {});

// Of a login that another one is about to replace: once its push token is unregistered, its tokens are deleted on the
// server.
void SaveAccountDetails(int id, const std::string& baseURL, const std::string& token);

}  // namespace Connection
