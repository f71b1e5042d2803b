#pragma once

#include <string>
#include <string_view>
#include <type_traits>

#include "engine/assets/Asset.h"
#include "engine/assets/Layout.h"
#include "game/foundation/Engine.h"
#include "game/foundation/text/FeatureExceptions.h"

struct AssetBundleCustomException : FeatureException {
  using FeatureException::FeatureException;
};

// One bundle that was asked for: co_await Until([load] { return load.IsDone(); }).
class AssetBundleOperationsLoaded {
 public:
  AssetBundleOperationsLoaded(std::string folder, RoutineHandle loading)
      : _folder(std::move(folder)), _loading(std::move(loading)) {}

  bool IsDone() const { return !_loading.Running(); }
  // A data asset, or an Object: a layout. Null until it is there.
  template <class T>
  T* GetAsset(const std::string& assetName) const {
    if (!IsDone() || _folder.empty()) return nullptr;
    if constexpr (std::is_same_v<T, Object>) {
      return Engine::FindLayout(_folder + "/" + assetName);
    } else {
      return Engine::FindAsset<T>(_folder + "/" + assetName);
    }
  }

 private:
  std::string _folder;  // none: it couldn't be had
  RoutineHandle _loading;
};

// Screens that are loaded when they open and let go when they close: Single<AssetBundleManager>(). A bundle is a folder
// of assets/: "popups/shop". Its "popups/shop.hd" and "popups/shop.sd" are the same, for what is drawn suits each
// device.
class AssetBundleManager {
 public:
  static constexpr const char* BUNDLE_VERSION = "V_3_06_92";

  // A missing one is logged; the next attempt looks for it anew.
  AssetBundleOperationsLoaded LoadAssetBundleAsync(std::string_view assetBundleName);
  // At once, however many have asked for it. One with "integration" in its name stays until the last of them lets go.
  void UnloadAssetBundle(std::string_view assetBundleName);

 private:
  struct LoadedAssetBundle {
    RoutineHandle loading;
    int referencedCount = 0;
  };
  OrderedMap<std::string, LoadedAssetBundle> _bundles;  // by folder
};

// Whether a device gets what needs a large screen and much memory.
namespace HdChecker {

bool IsHd();
bool IsDeviceLowInRam();
bool IsForcedTablet();  // by its model

}  // namespace HdChecker

// Which version of the application ran here last.
namespace VersionChecker {

std::string SavedVersion();
void SaveCurrentVersion();
bool HasVersionChanged();  // also on the first run

}  // namespace VersionChecker
