#pragma once

#include <string>

#include "engine/base/Files.h"
#include "game/foundation/Engine.h"

// What assets/settings/connection.txt says of the servers, each line under its name. The game reads it once:
// Single<ConnectionSettings>().
struct ConnectionSettings {
  ConnectionSettings();
  // A line that names no setting, and a setting without a line, throw std::runtime_error.
  explicit ConnectionSettings(const Engine::Path& file);

  // Another server, at that address, stands for all that the file names.
  void UseServer(const std::string& url);

  std::string authenticationUrl;
  std::string commonImagesUrlOnProd;
  std::string commonImagesUrlOnPreprod;
  std::string bundlesUrl;
  std::string accountServiceUrl;

  std::string proServerName;
  std::string proServerAddress;
  std::string magnateServerName;
  std::string magnateServerAddress;

  std::string guestMailDomain;
  std::string clientId;
  std::string clientSecret;

  std::string requestSigningText;
  std::string passwordSigningText;
  std::string liverySigningText;
  std::string prodServerKey;
  std::string preprodServerKey;
  std::string loginPassPhrase;
  std::string loginVector;

  std::string advertsKey;
  std::string pushAppId;

  std::string gamePackage;
  std::string liveryAppPackage;
  std::string storePage;
  std::string linkScheme;
  std::string shortLink;

  std::string testAccountPassword;
  std::string testMailDomain;
  // Only these may be empty.
  std::string teamChatBuildHook;
  std::string teamChatDebugHook;
  std::string teamChatUploadUrl;
  std::string teamChatUploadChannel;
  std::string teamChatToken;

  FIELDS_DECLARED(ConnectionSettings)
};
