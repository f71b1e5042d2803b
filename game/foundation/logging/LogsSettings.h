#pragma once

#include <string>
#include <string_view>
#include <unordered_map>
#include <vector>

#include "engine/assets/Asset.h"
#include "game/foundation/Engine.h"

// Flags. Those without "Release" are for a development tool and not asked here.
enum class LogDisplayability {
  Default = 1,
  DefaultRelease = 4,
  Warning = 8,
  WarningRelease = 16,
  Error = 32,
  ErrorRelease = 64,
  Exception = 128,
  ExceptionRelease = 256,
};

namespace LogDisplayabilityExtensions {
constexpr bool HasFlagFast(int value, LogDisplayability flag) { return (value & static_cast<int>(flag)) != 0; }
}  // namespace LogDisplayabilityExtensions

// What stands between the parts of a line.
struct LogConstants {
  std::string Introduce = ": ";
  std::string Separate = " | ";
  std::string Cut = "...";
  FIELDS(LogConstants, void, (Introduce, "introduce"), (Separate, "separate"), (Cut, "cut"))
};

struct LogConfig {
  std::string Key;
  std::string TagName;
  int Displayability = 0;  // flags of LogDisplayability
  FIELDS(LogConfig, void, (Key, "key"), (TagName, "tagName"), (Displayability, "displayability"))
};

class LogsSettings : public Engine::Asset {
 public:
  LogConstants Constants;
  std::vector<LogConfig> Configs;  // of two with the same key the later one counts

  // None: the channel is silent.
  const LogConfig* Find(std::string_view key) const;

  FIELDS(LogsSettings, Engine::Asset, (Constants, "constants"), (Configs, "configs"))

 protected:
  void OnEnabled() override;

 private:
  std::unordered_map<std::string, const LogConfig*, Engine::KeyHash<std::string>, std::equal_to<>> _configByKey;
};
