/*
 * Carries a log line from a channel to the engine's log functions. Each step of a chain copies the
 * builder and changes the copy, so the shared constants in Logs stay as they are. Write ends the
 * chain: it looks up the channel's LogConfig by key and prints only if the flag for the line's
 * level is set. OnEnabled fills the lookup table, which Write reaches through Settings().
 */
#include "game/foundation/logging/LogBuilder.h"

#include "game/foundation/logging/LogsSettings.h"

ASSET(LogsSettings)

const LogConfig* LogsSettings::Find(std::string_view key) const {
  const auto found = _configByKey.find(key);
  return found == _configByKey.end() ? nullptr : found->second;
}

void LogsSettings::OnEnabled() {
  // The table points into Configs, so that vector mustn't grow or shrink afterwards without
  // another OnEnabled.
  _configByKey.clear();
  for (const LogConfig& config : Configs) _configByKey[config.Key] = &config;
}

namespace {

struct LoadedSettings {
  Ref<LogsSettings> asset = Engine::FindAsset<LogsSettings>("settings/logs");
};

// Null while no game runs; Separate and Introduce then use their own texts.
const LogsSettings* Settings() { return Game::Running() ? Single<LoadedSettings>().asset.Get() : nullptr; }

LogDisplayability FlagOf(LogType type) {
  switch (type) {
    case LogType::Error: return LogDisplayability::ErrorRelease;
    case LogType::Warning: return LogDisplayability::WarningRelease;
    case LogType::Exception: return LogDisplayability::ExceptionRelease;
    // Log and Assert share this flag, but Write still drops an Assert in its last switch.
    default: return LogDisplayability::DefaultRelease;
  }
}

}  // namespace

LogBuilder LogBuilder::At(LogType type) const {
  LogBuilder copy = *this;
  copy._logType = type;
  return copy;
}

LogBuilder LogBuilder::Exception(std::exception_ptr exception) const {
  LogBuilder copy = At(LogType::Exception);
  copy._exception = std::move(exception);
  return copy;
}

LogBuilder LogBuilder::Append(std::string_view text) const {
  LogBuilder copy = *this;
  copy._message += text;
  return copy;
}

LogBuilder LogBuilder::Separate() const {
  const LogsSettings* settings = Settings();
  return Append(settings ? settings->Constants.Separate : " | ");
}

LogBuilder LogBuilder::Introduce() const {
  const LogsSettings* settings = Settings();
  return Append(settings ? settings->Constants.Introduce : ": ");
}

LogBuilder LogBuilder::Context(const Object* object) const {
  LogBuilder copy = *this;
  copy._context = object ? object->Path() : "";
  return copy;
}

void LogBuilder::Write(std::string_view message) const {
  const LogsSettings* settings = Settings();
  if (!settings) return LogError("Can't log without a _logsSettings asset.");
  const LogConfig* config = settings->Find(_key);
  if (!config || !LogDisplayabilityExtensions::HasFlagFast(config->Displayability, FlagOf(_logType))) return;

  // With the tag "Web" and the default constants, Logs::Web.Error().Write("No answer") gives
  // "[Web]: No answer" and a line break; a context follows as "at " and its path.
  std::string line = "[" + config->TagName + "]" + settings->Constants.Introduce + _message;
  line.append(message).append("\n");
  if (!_context.empty()) line += "at " + _context;
  switch (_logType) {
    case LogType::Error: return LogError(line);
    case LogType::Warning: return LogWarning(line);
    case LogType::Log: return LogInformation(line);
    case LogType::Exception: return LogException(_exception, _context);
    case LogType::Assert: return;
  }
}
