/*
 * Fills the settings from a text file of "name = value" lines, matching names to members through
 * the reflected field table. A first pass assigns the values, a second one refuses gaps, so a
 * constructed object is complete except for the teamChat entries. UseServer may then turn the
 * addresses to another server.
 */
#include "game/foundation/settings/ConnectionSettings.h"

#include <stdexcept>

// A member has to be listed here to be found by its name, and has to be a std::string, as the
// constructor casts to that.
FIELDS_DEFINED(ConnectionSettings, void, authenticationUrl, commonImagesUrlOnProd, commonImagesUrlOnPreprod, bundlesUrl,
               accountServiceUrl, proServerName, proServerAddress, magnateServerName, magnateServerAddress,
               guestMailDomain, clientId, clientSecret, requestSigningText, passwordSigningText, liverySigningText,
               prodServerKey, preprodServerKey, loginPassPhrase, loginVector, advertsKey, pushAppId, gamePackage,
               liveryAppPackage, storePage, linkScheme, shortLink, testAccountPassword, testMailDomain,
               teamChatBuildHook, teamChatDebugHook, teamChatUploadUrl, teamChatUploadChannel, teamChatToken)

ConnectionSettings::ConnectionSettings() : ConnectionSettings("assets/settings/connection.txt") {}

ConnectionSettings::ConnectionSettings(const Engine::Path& file) {
  const auto content = Engine::ReadFile(file);
  if (!content) throw std::runtime_error("The settings can't be read: " + file.string());

  const Engine::Table& table = Engine::TableOf<ConnectionSettings>();
  for (const std::string& line : Split(*content, "\n")) {
    const std::size_t equals = line.find('=');
    if (IsBlank(line) || line.starts_with('#')) continue;
    // Without "=" this is the whole line, which the check below refuses. The first "=" divides, so
    // a value may contain more of them, and a repeated name keeps its last value.
    const std::string name = Trim(line.substr(0, equals));
    const Engine::FoundField setting = Engine::FindField(table, this, name);
    if (!setting || equals == std::string::npos) throw std::runtime_error("Unknown setting: " + name);
    *static_cast<std::string*>(setting.value) = Trim(line.substr(equals + 1));
  }
  for (const Engine::Field& field : table.fields) {
    if (std::string_view(field.name).starts_with("teamChat")) continue;
    // A name with nothing behind its "=" counts as missing too.
    if (static_cast<std::string*>(Engine::FindField(table, this, field.name).value)->empty()) {
      throw std::runtime_error("Missing setting: " + std::string(field.name));
    }
  }
}

void ConnectionSettings::UseServer(const std::string& url) {
  const auto host = [](const std::string& address) { return address.substr(address.find("://") + 3); };
  // A copy, because the loop overwrites authenticationUrl first and the other addresses still have
  // to be compared with the old one.
  const std::string former = authenticationUrl;
  for (std::string* address : {&authenticationUrl, &commonImagesUrlOnProd, &commonImagesUrlOnPreprod, &bundlesUrl,
                               &accountServiceUrl, &proServerAddress, &magnateServerAddress}) {
    *address = ReplaceAll(ReplaceAll(*address, former, url), host(former), host(url));
  }
}
