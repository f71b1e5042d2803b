/*
 * Loads and unloads asset bundles by folder, judges devices by memory, model and screen width, and
 * remembers the application version that was saved last. Each valid load raises a count for its
 * folder; the first one starts the routine, and later ones get the same handle. Unloading lowers
 * that count but heeds it just for some folders.
 */
#include "game/foundation/assets/AssetBundleManager.h"

#include <algorithm>

#include "engine/assets/Bundle.h"
#include "engine/device/Device.h"
#include "game/foundation/platform/ApplicationVersion.h"
#include "game/foundation/utils/PlayerPref.h"

namespace {

const PlayerPrefString LastVersion("SavedVersionKey", "");

std::string FolderOf(std::string_view assetBundleName) {
  // Both "popups/shop.hd" and "popups/shop" become the key "popups/shop", so they share one entry
  // and one count.
  for (const std::string_view variant : {".hd", ".sd"}) {
    if (assetBundleName.ends_with(variant)) assetBundleName.remove_suffix(variant.size());
  }
  return std::string(assetBundleName);
}

Engine::Device& TheDevice() { return Game::Current().Platform().device; }

}  // namespace

AssetBundleOperationsLoaded AssetBundleManager::LoadAssetBundleAsync(std::string_view assetBundleName) {
  const std::string folder = FolderOf(assetBundleName);
  const Engine::Bundle bundle(folder);
  if (folder.empty() || !bundle.Exists()) {
    LogError(Format("{0} is not a valid asset bundle.", assetBundleName));
    return {"", {}};
  }
  LoadedAssetBundle& loaded = _bundles[folder];
  // A count of 1 means that the entry is new, so nothing is loading for this folder yet.
  if (++loaded.referencedCount == 1) loaded.loading = Game::Current().Start(bundle.Load());
  return {folder, loaded.loading};
}

void AssetBundleManager::UnloadAssetBundle(std::string_view assetBundleName) {
  const std::string folder = FolderOf(assetBundleName);
  LoadedAssetBundle* loaded = _bundles.Find(folder);
  // The count falls before the name is looked at: from 2, an "integration" folder stays loaded
  // with 1 left, while another one goes on to be unloaded.
  if (!loaded || (--loaded->referencedCount > 0 && Contains(folder, "integration"))) return;
  loaded->loading.Stop();
  _bundles.Remove(folder);
  Engine::Bundle(folder).Unload();
}

bool HdChecker::IsDeviceLowInRam() { return TheDevice().facts.memoryMegabytes < 1025; }

bool HdChecker::IsForcedTablet() {
  constexpr const char* models[] = {"T719N", "T710", "T715", "T813N", "T819N", "T810",  "T815N", "T817W",
                                    "T719",  "T813", "T815", "T820",  "T825",  "T819Y", "T713",  "T819"};
  return std::ranges::any_of(models, [](const char* code) { return Contains(TheDevice().facts.model, code); });
}

bool HdChecker::IsHd() {
  // Little memory outweighs the rest: 1024 MB gives false even for a listed model.
  if (IsDeviceLowInRam()) return false;
  return IsForcedTablet() || TheDevice().screen.size.x > 1599;
}

std::string VersionChecker::SavedVersion() { return LastVersion.Value(); }
void VersionChecker::SaveCurrentVersion() { LastVersion.SetValue(ApplicationVersion); }
bool VersionChecker::HasVersionChanged() { return SavedVersion() != ApplicationVersion; }
