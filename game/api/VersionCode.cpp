/*
 * Reads the version code from an asset, empty if none is found.
 */
#include "game/api/VersionCode.h"

ASSET(ApiVersionData)

std::string CV::GetVersionCode() {
  const ApiVersionData* data = Engine::FindAsset<ApiVersionData>("settings/api");
  return data ? data->VersionCode : "";
}
