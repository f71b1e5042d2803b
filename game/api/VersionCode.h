#pragma once

#include <string>

#include "engine/assets/Asset.h"

// Which version of the server's API this client speaks.
struct ApiVersionData : Engine::Asset {
  std::string VersionCode;

  FIELDS(ApiVersionData, Engine::Asset, (VersionCode, "versionCode"))
};

namespace CV {
std::string GetVersionCode();
}
