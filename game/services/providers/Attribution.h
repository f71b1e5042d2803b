#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "game/services/Records.h"
#include "game/services/providers/Providers.h"

// Learns which advertisement has brought which player. An event is nothing but its token.
class AttributionService {
 public:
  enum class Environment { Sandbox, Production };
  enum class LogLevel { Verbose, Debug, Info, Warning, Error, Suppress };
  struct Configuration {
    std::string appToken;
    Environment environment = Environment::Sandbox;
    LogLevel logLevel = LogLevel::Info;
  };

  virtual ~AttributionService() = default;
  virtual void Start(const Configuration& configuration) = 0;
  virtual void TrackEvent(std::string_view token) = 0;
};

// It only keeps what it is told: Single<HouseAttribution>().
struct HouseAttribution : AttributionService {
  void Start(const Configuration& configuration) override { starts.push_back(configuration); }
  void TrackEvent(std::string_view token) override { tokens.Add(std::string(token)); }

  std::vector<Configuration> starts;
  LatestRecords<std::string> tokens;
};

inline AttributionService& AttributionProvider() { return ProviderOr<AttributionService, HouseAttribution>(); }
