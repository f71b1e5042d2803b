/*
 * Writes request lines twice: in full for the web log, and without the address for the release
 * log.
 */
#include "game/api/ApiLogs.h"

#include "engine/base/Text.h"
#include "game/foundation/logging/Logs.h"
#include "game/foundation/logging/WithoutSecrets.h"

void APILogs::Error(std::string_view message, std::string_view url) {
  const std::string address = url.empty() ? "" : "\n" + WithoutSecrets(url);
  Logs::Web.Error().Write(WithoutSecrets(message) + address);
  Logs::WebRelease.Error().Write(WithoutSecrets(message));
}

void APILogs::WithUrl(std::string_view message, std::string_view url) {
  // "mock" anywhere in the message picks the mock channel; the release log gets the line either
  // way.
  const LogBuilder& channel = Contains(message, "mock") ? Logs::Mock : Logs::Web;
  channel.Write(std::string(message) + WithoutSecrets(url));
  Logs::WebRelease.Write(message);
}
