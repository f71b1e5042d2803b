#include "game/api/ApiLogs.h"

#include "engine/base/Text.h"
#include "engine/base/Url.h"
#include "game/foundation/logging/Logs.h"

std::string APILogs::WithoutCredentials(std::string_view url) {
  return Engine::MaskQuery(url, {"access_token", "refresh_token", "client_secret"});
}

void APILogs::Error(std::string_view message, std::string_view url) {
  const std::string address = url.empty() ? "" : "\n" + WithoutCredentials(url);
  Logs::Web.Error().Write(std::string(message) + address);
  Logs::WebRelease.Error().Write(message);
}

void APILogs::WithUrl(std::string_view message, std::string_view url) {
  const LogBuilder& channel = Contains(message, "mock") ? Logs::Mock : Logs::Web;
  channel.Write(std::string(message) + WithoutCredentials(url));
  Logs::WebRelease.Write(message);
}
